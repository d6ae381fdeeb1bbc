// Groups of several kinds, in the mixes that the tuning file lists.

#include "campaign/GameState.h"
#include "campaign/Stages.h"
#include "mission/monsters/Monster.h"
#include "services/Random.h"
#include "services/Report.h"

#include <algorithm>

namespace
{

// What a group of one kind is made of. The place of a row in KINDS is also the index into a mix
// and into the introduction table, so rows can't be moved without changing the order there.
struct GroupKindRow
{
    MonsterType type;
    int forcedVariant;
    GroupSizeKind size;
    DeploymentMode mode;
};
constexpr std::array<GroupKindRow, GROUP_KINDS> KINDS = {{
    {MONSTER_FAITHFUL, -1, SIZE_FAITHFUL, DEPLOY_FAR_AWAY},
    {MONSTER_INITIATE, -1, SIZE_INITIATE, DEPLOY_FAR_AWAY},
    {MONSTER_SATYR, -1, SIZE_SATYR, DEPLOY_FAR_AWAY},
    {MONSTER_KINDRED, 0, SIZE_KINDRED, DEPLOY_ON_MAIN_LEVEL},
    {MONSTER_KINDRED, 1, SIZE_KINDRED, DEPLOY_ON_MAIN_LEVEL},
    {MONSTER_KINDRED, 2, SIZE_KINDRED, DEPLOY_ON_MAIN_LEVEL},
    {MONSTER_SPAWN, 2, SIZE_SPAWN, DEPLOY_ON_MAIN_LEVEL},
    {MONSTER_SPAWN, 1, SIZE_SPAWN, DEPLOY_ON_MAIN_LEVEL},
    {MONSTER_SPAWN, 0, SIZE_SPAWN, DEPLOY_ON_MAIN_LEVEL},
    {MONSTER_TITAN, 2, SIZE_TITAN, DEPLOY_ON_MAIN_LEVEL},
    {MONSTER_TITAN, 1, SIZE_TITAN, DEPLOY_ON_MAIN_LEVEL},
    {MONSTER_TITAN, 0, SIZE_TITAN, DEPLOY_ON_MAIN_LEVEL},
}};

int DrawSize(const GroupSize& size)
{
    const int spread = size.maximum - size.minimum;
    // The maximum itself is never drawn: 2 to 5 gives 2, 3 or 4. When both are equal the minimum
    // is returned without drawing a random number.
    return spread < 1 ? size.minimum : size.minimum + GameRand() % spread;
}

int AdjustCount(int count)
{
    const std::array adjustments = {g_Tweak.values.easy, g_Tweak.values.normal, g_Tweak.values.hard};
    const auto difficulty = static_cast<size_t>(g_lpGameState->m_nDifficulty);
    // A difficulty outside the table changes nothing; a negative one turns into a huge index and
    // ends up here too.
    const int percent = difficulty < adjustments.size() ? adjustments[difficulty] : 0;
    // The share is cut to a whole number: 3 groups with 50 percent more become 4, as 150 / 100 is
    // 1. At least one group is left however large the reduction.
    return std::max(count + count * percent / 100, 1);
}

} // namespace

void CMonster::ComposeStageGroups(std::span<const int32_t> guarded, int trigger)
{
    if (g_lpGameState->m_nCampaignStage <= 4)
        PickGroupComposition({g_Tweak.deployments[STAGE_TWO_DEPLOYMENTS], &g_Tweak.stageTwoIntroduction,
                                 g_Tweak.stageTwoSizes},
            guarded, trigger);
    else
        PickGroupComposition({g_Tweak.deployments[STAGE_3_DEPLOYMENTS], &g_Tweak.stageThreeIntroduction,
                                 g_Tweak.stageThreeSizes},
            guarded, trigger);
}

// Without an introduction table every mix is allowed whatever the progress, and with trigger 0 the
// groups never respawn.
void CMonster::PickGroupComposition(DeploymentPlace place)
{
    PickGroupComposition({g_Tweak.deployments[place], nullptr, g_Tweak.stageThreeSizes}, {}, 0);
}

void CMonster::PickGroupComposition(const Mixes& place, std::span<const int32_t> guarded, int trigger)
{
    constexpr int MOST_DRAWS = 100;
    const std::span<const DeploymentGroup> mixes = place.mixes;
    if (mixes.empty())
        return ReportError(
            place.introduction ? " nNumberGroupElements == 0 " : " other nNumberGroupElements == 0 ");
    const int progress = place.introduction ? MissionProgressPercent() : 0;
    const auto isAllowed = [&](const DeploymentGroup& mix)
    {
        for (int kind = 0; kind < GROUP_KINDS && place.introduction; kind++)
            if (const int from = (*place.introduction)[kind];
                mix[kind] > 0 && (from == -1 || from > progress))
                return false;
        return true;
    };
    // A single mix is taken without asking whether it is allowed. Among several, a hundred refused
    // draws in a row mean that no groups are made at all.
    const DeploymentGroup* mix = mixes.size() == 1 ? mixes.data() : nullptr;
    for (int draw = 0; draw < MOST_DRAWS && !mix; draw++)
        if (const DeploymentGroup& drawn = mixes[GameRand() % mixes.size()]; isAllowed(drawn))
            mix = &drawn;
    if (!mix)
        return;

    DeploymentGroup left{};
    // Kinds missing from the mix must not reach AdjustCount, which would turn their 0 into 1.
    for (int kind = 0; kind < GROUP_KINDS; kind++)
        left[kind] = (*mix)[kind] > 0 ? AdjustCount((*mix)[kind]) : 0;

    // People alone are told to guard something, as long as there are any.
    for (const int32_t sprite : guarded)
    {
        const int drawn = GameRand() % 2 == 0 ? FAITHFUL : INITIATE;
        // A coin decides between the two kinds of people, and the other steps in when the drawn
        // one is used up. With one faithful group and no initiates left, the first sprite gets
        // that group and the loop ends at the second.
        const int kind = left[drawn] > 0 ? drawn : drawn == FAITHFUL ? INITIATE : FAITHFUL;
        if (left[kind] <= 0)
            break;
        // Guards come out of the mix's own count, so the loop below creates only what remains and
        // the total stays the same.
        left[kind]--;
        const GroupKindRow& row = KINDS[kind];
        PlaceGroupAtSprite(CreateGroup({.type = row.type,
                               .count = DrawSize(place.sizes[row.size]),
                               .behaviour = BEHAVIOUR_HOLD,
                               .behaviourMode = 2,
                               .deploymentMode = row.mode}),
            sprite);
    }

    for (int kind = 0; kind < GROUP_KINDS; kind++)
    {
        const GroupKindRow& row = KINDS[kind];
        for (int i = 0; i < left[kind]; i++)
            CreateGroup({.type = row.type,
                .count = DrawSize(place.sizes[row.size]),
                .respawnState = trigger == 0 ? RESPAWN_NEVER : RESPAWN_ONCE,
                .behaviourMode = 2,
                .trigger = trigger,
                .deploymentMode = row.mode,
                .forcedVariant = row.forcedVariant});
    }
}
