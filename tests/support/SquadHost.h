#pragma once

#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierAction.h"
#include "support/MissionHost.h"

// A mission on a small map, with orders as a click would give them.
class SquadHost : public MissionHost
{
protected:
    CPlayerCharacter& Squad() const { return *m_pLocation->m_pSquad; }
    SoldierRecord& Soldier(int soldier = 0) const { return Squad().Soldiers()[soldier]; }
    SpriteSlot& SpriteOf(int soldier = 0) const { return m_pSprites->Slot(Soldier(soldier).hSprite); }
    static CellPoint At(int column, int row)
    {
        return {SmallMap::LEFT + column, SmallMap::TOP + row, SmallMap::GROUND};
    }
    void Send(int soldier, const CellPoint& to)
    {
        Post(COMMAND_MOVE, {static_cast<uint16_t>(1 << soldier), static_cast<uint16_t>(to.x),
                               static_cast<uint16_t>(to.y), static_cast<uint16_t>(to.z - 1)});
    }
    // At once, wherever it was.
    void Put(int soldier, const CellPoint& cell) const
    {
        Squad().PlaceSoldierAtCell(soldier, {cell.x, cell.y, cell.z - 1});
    }
    // The turns until all of them stand where they were sent, or -1.
    int TurnsUntilAll(const std::vector<CellPoint>& cells, int longest)
    {
        for (int turn = 1; turn <= longest; turn++)
        {
            Run(1);
            bool rest = true;
            for (int soldier = 0; soldier < std::ssize(cells); soldier++)
                rest &= Squad().Cell(soldier) == cells[soldier] &&
                        Soldier(soldier).CurrentAction == ACTION_IDLE && Soldier(soldier).PendingOrder == -1;
            if (rest)
                return turn;
        }
        return -1;
    }
};
