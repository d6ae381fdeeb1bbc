// What soldiers do that somebody counts.

#include "campaign/GameState.h"
#include "mission/squad/PlayerCharacter.h"

void CPlayerCharacter::CreditKill(int soldier, int points)
{
    g_lpGameState->m_fUnspentExperience += static_cast<float>(points);
    const int member = m_Soldiers[soldier].RosterSlot - 1; // the companion has none
    if (member >= 0 && member < CGameState::MEMBERS)
        g_lpGameState->m_Kits[member].m_nKills++;
}
