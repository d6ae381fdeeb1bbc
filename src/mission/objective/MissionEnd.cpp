#include "mission/objective/MissionEnd.h"

#include "campaign/GameState.h"
#include "mission/squad/PlayerCharacter.h"
#include "services/GameFlags.h"

TickResult CheckMissionEnd()
{
    CGameState& game = *g_lpGameState;
    if (game.m_bObjectivesLost)
        return TICK_OVER;

    int players = 0, dead = 0, onMap = 0;
    for (const SoldierRecord& soldier : g_lpPlayerCharacter->Soldiers())
        if (IsPlayersSoldier(soldier.SoldierKind))
        {
            players++;
            dead += soldier.Dead != 0;
            onMap += !soldier.Dead && soldier.Present;
        }
    if (players == 0)
        return TICK_GOES_ON;
    if (dead == players)
    {
        const bool isDecisive = game.m_MissionEndValues[0] != 0;
        game.m_bObjectivesDone = game.m_bSuccess = 0;
        return isDecisive ? TICK_OVER_AT_ONCE : TICK_OVER;
    }
    // The last one is seen to fall before the mission ends.
    if (!game.m_bMustLeave && game.m_bObjectivesDone && game.m_bSuccess && --game.m_nEndCountdown <= 0)
        return TICK_OVER;
    return onMap > 0 ? TICK_GOES_ON : TICK_OVER;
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
