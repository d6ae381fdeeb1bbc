// What time and the events of a mission mean for its outcome.

#include "campaign/GameState.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Objective.h"
#include "services/GameFlags.h"

#include <algorithm>

static void Win()
{
    g_lpGameState->m_bObjectivesDone = g_lpGameState->m_bSuccess = 1;
}

// Who still waits for the squad counts, too, but nobody whose group has yet to enter play.
static bool IsBroodLeft()
{
    return std::ranges::any_of(g_lpMonster->m_Records, [](const MonsterRecord& creature)
        { return creature.InUse && creature.GroupId != -1 && creature.MonsterType != MONSTER_CIVILIAN; });
}

bool CObjective::OnMissionEvent(int /*sprite*/, MissionEvent event, int /*extra*/)
{
    const CGameState& game = *g_lpGameState;
    const bool willReturn =
        game.m_nMission == MISSION_TRAINING && game.m_TrainingOptions[TRAINING_RETURN] != 0;
    if (event == MissionEvent::CreatureKilled && !game.m_bObjectivesLost && !willReturn && !IsBroodLeft())
        Win();
    return false;
}

bool HasGoalOfItsOwn(int32_t mission)
{
    return mission == MISSION_TRAINING;
}

void CObjective::CheckMissionRules()
{
    if (g_bPaused)
        return;
    if (g_lpGameState->m_nMission == MISSION_TRAINING && g_lpLocation->m_nTimeLimit == 0)
        Win();
}
