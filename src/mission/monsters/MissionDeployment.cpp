#include "campaign/GameState.h"
#include "campaign/LevelType.h"
#include "mission/creatures/Civilian.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>

// The number of groups that a mission without a rule of its own begins with.
static int CountGroups()
{
    const int count = g_lpGameState->m_nDebriefingTally + 4;
    switch (g_lpGameState->m_nDifficulty)
    {
    case 0:
        return std::min(count, 12);
    case 1:
        return std::min(count + count / 4, 15);
    case 2:
        return std::min(count + count / 2, 18);
    default:
        return count;
    }
}

void CMonster::DeployMissionMonsters()
{
    CGameState& game = *g_lpGameState;
    game.m_BroodTallies[0] = game.m_nMissionTally = 0;
    if (g_DebugChoice.creatures)
        return DeployFixedCounts();

    switch (game.m_nMission)
    {
    case MISSION_CULTISTS:
        DeployFaithfulGroups(8);
        return DeployCivilians();
    case MISSION_PEOPLE_IN_NEED:
        if (game.m_nCampaignStage < 2)
            DeployFaithfulGroups(5);
        else
            ComposeStageGroups();
        return DeployCivilians();
    case MISSION_TRAINING:
        return DeployOpponents();
    default:
        DeployRandomGroups(CountGroups() + 1);
        if (game.m_nLocationKind >= LEVEL_UPTOWN_RESIDENTIAL &&
            game.m_nLocationKind <= LEVEL_SLUM_RESIDENTIAL)
            DeployCivilians();
    }
}

void CMonster::DeployFaithfulGroups(int count)
{
    constexpr int MOST_GROUPS = 13;
    const int difficulty = g_lpGameState->m_nDifficulty;
    const int adjusted = difficulty == 0 ? count * 6 / 10 : difficulty == 2 ? count * 13 / 10 : count;
    const int groups = std::clamp(adjusted + g_lpGameState->m_BroodTallies[2], 1, MOST_GROUPS);
    for (int i = 0; i < groups; i++)
        CreateGroup(
            {.type = MONSTER_FAITHFUL, .count = 3 + GameRand() % (difficulty + 1), .behaviourMode = 1});
}

// In training: in small groups, as many as were asked for.
void CMonster::DeployOpponents()
{
    const std::array<int32_t, 5>& options = g_lpGameState->m_TrainingOptions;
    for (int left = options[TRAINING_COUNT]; left > 0;)
    {
        const int size = std::min(2 + GameRand() % 3, left);
        CreateGroup({.type = MONSTER_FAITHFUL,
            .count = size,
            .respawnState = options[TRAINING_RETURN] != 0 ? RESPAWN_ALWAYS : RESPAWN_NEVER,
            .behaviourMode = 1});
        left -= size;
    }
}

void CMonster::DeployRandomGroups(int count)
{
    struct Share
    {
        int below; // of a hundred draws
        MonsterType type;
        int fewest, sizes;
    };
    static constexpr Share FIRST_STAGES[] = {{100, MONSTER_FAITHFUL, 2, 4}};
    static constexpr Share STAGE_TWO[] = {{30, MONSTER_FAITHFUL, 2, 2}, {100, MONSTER_INITIATE, 5, 4}};
    static constexpr Share STAGE_THREE[] = {
        {20, MONSTER_FAITHFUL, 2, 2}, {40, MONSTER_SATYR, 2, 1}, {100, MONSTER_INITIATE, 2, 3}};
    static constexpr Share LATER_STAGES[] = {{10, MONSTER_FAITHFUL, 2, 2}, {40, MONSTER_SATYR, 2, 1},
        {65, MONSTER_SPAWN, 1, 1}, {100, MONSTER_INITIATE, 2, 3}};

    const int stage = g_lpGameState->m_nCampaignStage;
    const std::span<const Share> shares = stage < 2    ? std::span<const Share>(FIRST_STAGES)
                                          : stage == 2 ? std::span<const Share>(STAGE_TWO)
                                          : stage == 3 ? std::span<const Share>(STAGE_THREE)
                                                       : std::span<const Share>(LATER_STAGES);
    for (int i = 0; i < count; i++)
    {
        const int draw = GameRand() % 100;
        const Share& share = *std::ranges::find_if(shares, [draw](const Share& s) { return draw < s.below; });
        const int size = share.sizes == 1 ? share.fewest : share.fewest + GameRand() % share.sizes;
        CreateGroup({.type = share.type, .count = size, .behaviourMode = 1});
    }
}

void CMonster::DeployCivilians()
{
    constexpr int EVACUATED = 3; // a condition of the mission
    const CGameState& game = *g_lpGameState;
    if ((game.m_nLocationKind >= LEVEL_STEELWORKS && game.m_nLocationKind <= LEVEL_DOCKS) ||
        game.m_nSpecialOrder == EVACUATED)
        return;
    const auto deploy = [this](int groups, int size, CivilianVariant variant, DeploymentMode mode)
    {
        for (int i = 0; i < groups; i++)
            CreateGroup({.type = MONSTER_CIVILIAN,
                .count = size,
                .variant = variant,
                .behaviourMode = 1,
                .deploymentMode = mode});
    };
    switch (game.m_nMission)
    {
    case MISSION_PEOPLE_IN_NEED:
        deploy(2, 5, CIVILIAN_ARMED, DEPLOY_FAR_AWAY);
        return deploy(10 + GameRand() % 10, 1, CIVILIAN_UNARMED, DEPLOY_ANYWHERE);
    case MISSION_LAB:
    case MISSION_LAST_LAB:
        return deploy(10 + GameRand() % 10, 1, CIVILIAN_UNARMED, DEPLOY_ANYWHERE);
    case MISSION_HQ:
    case MISSION_LAST_HQ:
        deploy(5 + GameRand() % 5, 1, CIVILIAN_UNARMED, DEPLOY_ANYWHERE);
        return deploy(5 + GameRand() % 5, 1, CIVILIAN_ARMED, DEPLOY_ANYWHERE);
    default:
        break;
    }
    switch (GameRand() % 3)
    {
    case 0:
        deploy(1, 3, CIVILIAN_ARMED, DEPLOY_ANYWHERE);
        return deploy(7, 1, CIVILIAN_UNARMED, DEPLOY_ANYWHERE);
    case 1:
        deploy(2, 2, CIVILIAN_POLICE, DEPLOY_ANYWHERE);
        return deploy(3, 1, CIVILIAN_UNARMED, DEPLOY_ANYWHERE);
    default:
        return deploy(10, 1, CIVILIAN_UNARMED, DEPLOY_ANYWHERE);
    }
}

// Groups in the numbers that a tester asked for, and somebody of the people.
void CMonster::DeployFixedCounts()
{
    struct Kind // as the page lists them
    {
        MonsterType type;
        int fewest, sizes;
    };
    constexpr std::array<Kind, 6> KINDS = {{{MONSTER_FAITHFUL, 2, 3}, {MONSTER_INITIATE, 5, 4},
        {MONSTER_SATYR, 2, 1}, {MONSTER_TITAN, 1, 1}, {MONSTER_SPAWN, 1, 1}, {MONSTER_KINDRED, 3, 1}}};
    for (size_t i = 0; i < KINDS.size(); i++)
        for (int group = 0; group < g_DebugChoice.creatureCounts[i]; group++)
        {
            const Kind& kind = KINDS[i];
            const int size = kind.sizes == 1 ? kind.fewest : kind.fewest + GameRand() % kind.sizes;
            CreateGroup({.type = kind.type, .count = size, .behaviourMode = 1});
        }
    CreateGroup({.type = MONSTER_CIVILIAN,
        .count = 1,
        .variant = CIVILIAN_UNARMED,
        .behaviourMode = 1,
        .deploymentMode = DEPLOY_ANYWHERE});
}
