// Groups of several kinds, in the mixes that the tuning file lists.

#include "campaign/GameState.h"
#include "campaign/Stages.h"
#include "mission/monsters/Monster.h"
#include "services/Random.h"
#include "services/Report.h"

#include <algorithm>

namespace
{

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
    return spread < 1 ? size.minimum : size.minimum + GameRand() % spread;
}

int AdjustCount(int count)
{
    const std::array adjustments = {g_Tweak.values.easy, g_Tweak.values.normal, g_Tweak.values.hard};
    const auto difficulty = static_cast<size_t>(g_lpGameState->m_nDifficulty);
    const int percent = difficulty < adjustments.size() ? adjustments[difficulty] : 0;
    return std::max(count + count * percent / 100, 1);
}

} // namespace

void CMonster::ComposeStageGroups()
{
    if (g_lpGameState->m_nCampaignStage <= 4)
        PickGroupComposition(
            g_Tweak.deployments[STAGE_TWO_DEPLOYMENTS], g_Tweak.stageTwoIntroduction, g_Tweak.stageTwoSizes);
    else
        PickGroupComposition(g_Tweak.deployments[STAGE_3_DEPLOYMENTS], g_Tweak.stageThreeIntroduction,
            g_Tweak.stageThreeSizes);
}

void CMonster::PickGroupComposition(
    std::span<const DeploymentGroup> mixes, const IntroductionRates& introduction, const GroupSizes& sizes)
{
    constexpr int MOST_DRAWS = 100;
    if (mixes.empty())
        return ReportError(" nNumberGroupElements == 0 ");
    const int progress = MissionProgressPercent();
    const auto isAllowed = [&](const DeploymentGroup& mix)
    {
        for (int kind = 0; kind < GROUP_KINDS; kind++)
            if (mix[kind] > 0 && (introduction[kind] == -1 || introduction[kind] > progress))
                return false;
        return true;
    };
    const DeploymentGroup* mix = mixes.size() == 1 ? mixes.data() : nullptr;
    for (int draw = 0; draw < MOST_DRAWS && !mix; draw++)
        if (const DeploymentGroup& drawn = mixes[GameRand() % mixes.size()]; isAllowed(drawn))
            mix = &drawn;
    if (!mix)
        return;

    for (int kind = 0; kind < GROUP_KINDS; kind++)
    {
        const GroupKindRow& row = KINDS[kind];
        const int groups = (*mix)[kind] > 0 ? AdjustCount((*mix)[kind]) : 0;
        for (int i = 0; i < groups; i++)
            CreateGroup({.type = row.type,
                .count = DrawSize(sizes[row.size]),
                .behaviourMode = 2,
                .deploymentMode = row.mode,
                .forcedVariant = row.forcedVariant});
    }
}
