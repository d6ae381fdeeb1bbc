// What the events of a mission mean for its outcome.

#include "campaign/GameState.h"
#include "mission/location/Objective.h"
#include "mission/monsters/Monster.h"

#include <algorithm>

// Who still waits for the squad counts, too, but nobody whose group has yet to enter play.
static bool IsBroodLeft()
{
    return std::ranges::any_of(g_lpMonster->m_Records, [](const MonsterRecord& creature)
        { return creature.InUse && creature.GroupId != -1 && creature.MonsterType != MONSTER_CIVILIAN; });
}

bool CObjective::OnMissionEvent(int /*sprite*/, MissionEvent event, int /*extra*/)
{
    CGameState& game = *g_lpGameState;
    if (event == MissionEvent::CreatureKilled && !game.m_bObjectivesLost && !IsBroodLeft())
        game.m_bObjectivesDone = game.m_bSuccess = 1;
    return false;
}
