// What all machines must agree on about the squad: everything but what SoldierRecord keeps for this machine.

#include "mission/squad/PlayerCharacter.h"

void CPlayerCharacter::Hash(StateHash& hash) const
{
    hash.Add(m_nActive, m_nCueCooldown);
    for (int place = 0; place < std::ssize(Soldiers()); place++)
    {
        const SoldierRecord& soldier = m_Soldiers[place];
        hash.Add(soldier.SoldierKind == SOLDIER_NOBODY);
        if (soldier.SoldierKind == SOLDIER_NOBODY)
            continue;
        hash.AddWhole<SoldierTask>(soldier);
        hash.AddWhole<SoldierState>(soldier);
        hash.Add(m_fPosX[place], m_fPosY[place], m_fPosZ[place], m_nIdleTileX[place], m_nIdleTileY[place],
            m_nIdleTileLevel[place], m_nLastKillTick[place]);
    }
}
