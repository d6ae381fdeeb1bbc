#pragma once

#include "support/SquadHost.h"

// A mission on a small map where a test puts cultists.
class CreatureHost : public SquadHost
{
protected:
    CMonster& Creatures() const { return *m_pLocation->m_pMonsters; }
    MonsterRecord& Creature(int record) const { return Creatures().m_Records[record]; }
    CellPoint CellOfCreature(int record) const
    {
        const WorldPoint at = g_lpSprite->GetPosition(Creature(record).hSprite);
        return {CellOf(at.x), CellOf(at.y), RoundedLevel(at.z)};
    }
    // A group of one who is awake, stays where he is and looks north. His record, or -1.
    int AddCultist(const CellPoint& cell) const
    {
        MonsterGroup* const group =
            Creatures().CreateGroupAt({.type = MONSTER_FAITHFUL, .count = 1, .behaviour = BEHAVIOUR_STAY},
                {static_cast<float>(cell.x * CELL_SIZE), static_cast<float>(cell.y * CELL_SIZE),
                    static_cast<float>(cell.z * LEVEL_HEIGHT)});
        if (!group)
            return -1;
        CMonster::ActivateGroup(*group);
        const int record = group->Members.front().Record;
        g_lpSprite->SetAngles(Creature(record).hSprite, 0, 0);
        return record;
    }
};
