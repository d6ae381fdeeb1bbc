// What a mission finds in its place, and the time that it has.

#include "campaign/GameState.h"
#include "mission/location/Location.h"
#include "mission/objective/Objective.h"

void CObjective::DeployMissionObjects()
{
    const CGameState& game = *g_lpGameState;
    if (game.m_nMission == MISSION_TRAINING)
    {
        g_lpLocation->m_bTimeLimitArmed = true;
        g_lpLocation->m_nTimeLimit = game.m_TrainingOptions[TRAINING_TIME];
    }
}
