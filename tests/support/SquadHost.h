#pragma once

#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierAction.h"
#include "mission/weapons/WorldItems.h"
#include "support/MissionHost.h"

// A mission on a small map, with orders as a click would give them.
class SquadHost : public MissionHost
{
protected:
    static MapRows OpenYard() // with the squad in it
    {
        MapRows rows(10, "..............");
        rows[4] = ".....E........";
        return rows;
    }
    CPlayerCharacter& Squad() const { return *m_pLocation->m_pSquad; }
    SoldierRecord& Soldier(int soldier = 0) const { return Squad().Soldiers()[soldier]; }
    SpriteSlot& SpriteOf(int soldier = 0) const { return m_pSprites->Slot(Soldier(soldier).hSprite); }
    static CellPoint At(int column, int row)
    {
        return {SmallMap::LEFT + column, SmallMap::TOP + row, SmallMap::GROUND};
    }
    static ItemRecord& Item(int index) { return g_lpWorldItems->m_Items[index]; }
    // A cell as commands name it.
    static uint16_t Packed(const CellPoint& cell) { return static_cast<uint16_t>(256 * cell.x + cell.y); }
    static uint16_t Floor(const CellPoint& cell) { return static_cast<uint16_t>(cell.z - 1); }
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
    // A minute's turns are enough for most things; false: it did not happen.
    bool RunUntil(const std::function<bool()>& isSo, int longest = 1200)
    {
        for (int turn = 0; turn < longest && !isSo(); turn++)
            Run(1);
        return isSo();
    }
    void TakeOffVest(int soldier = 0) const
    {
        Squad().RemoveInventoryItem(soldier, Soldier(soldier).ArmourItem);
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
