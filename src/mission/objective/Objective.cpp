/*
 * Moves devices, brood and worms on unless the game is paused, team battles only in team games,
 * and feeds their state and MissionProgress into the hash.
 */
#include "mission/objective/Objective.h"

#include "campaign/GameState.h"
#include "mission/location/Location.h"
#include "services/GameFlags.h"

CObjective* g_lpObjective = nullptr;

void CObjective::Update()
{
    if (g_bPaused)
        return;
    m_Devices.Update();
    m_Targets.PressBrood();
    m_Worms.Update();
    if (g_lpGameState->IsTeamGame())
        m_Teams.Update();
}

void CObjective::Hash(StateHash& hash) const
{
    Progress().Hash(hash);
    m_Targets.Hash(hash);
    m_Worms.Hash(hash);
    m_Devices.Hash(hash);
    m_Teams.Hash(hash);
}
