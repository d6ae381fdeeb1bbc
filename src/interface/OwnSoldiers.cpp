#include "interface/OwnSoldiers.h"

#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"

bool IsHere(const SoldierRecord& soldier)
{
    return soldier.SoldierKind == SOLDIER_OWN && soldier.Present != 0 && soldier.Dead == 0;
}

bool Obeys(const SoldierRecord& soldier)
{
    return soldier.Victim == 0 && soldier.Panicking == 0;
}

int SeenSprite(const SoldierRecord& soldier)
{
    return soldier.CarrierCreature != -1 ? g_lpMonster->m_Records[soldier.CarrierCreature].hSprite
                                         : soldier.hSprite;
}

uint16_t SelectedUnits()
{
    uint16_t units = 0;
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    for (size_t unit = 0; unit < soldiers.size(); unit++)
    {
        const SoldierRecord& soldier = soldiers[unit];
        const bool isCompanion = soldier.SoldierKind == SOLDIER_COMPANION && soldier.Present && !soldier.Dead;
        if (soldier.Selected && (IsHere(soldier) || isCompanion))
            units |= 1 << unit;
    }
    return units;
}
