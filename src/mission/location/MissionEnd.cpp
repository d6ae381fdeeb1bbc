/*
 * Reads the end of a mission from m_bObjectivesLost, and lets a command bring it about: operand 0
 * marks the mission lost, others raise g_bAbortToHQ.
 */
#include "mission/location/MissionEnd.h"

#include "campaign/GameState.h"
#include "services/GameFlags.h"

TickResult CheckMissionEnd()
{
    const bool ended = g_lpGameState->m_bObjectivesLost != 0;
    return ended ? TICK_OVER : TICK_GOES_ON;
}

void EndMissionByCommand(const CommandRecord& command)
{
    if (command.operands[0] != 0)
    {
        g_bAbortToHQ = true;
        return;
    }
    g_lpGameState->m_bObjectivesDone = 0;
    g_lpGameState->m_bSuccess = 0;
    g_lpGameState->m_bObjectivesLost = 1;
}
