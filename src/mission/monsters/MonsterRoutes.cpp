// How creatures walk, wait and stand still.

#include "mission/location/Placement.h"
#include "mission/monsters/Monster.h"

#include <algorithm>

bool CMonster::HeadingsDiverge(int sprite, int other)
{
    constexpr float RIGHT_ANGLE = 90;
    return HeadingDifference(g_lpSprite->Slot(sprite).heading, g_lpSprite->Slot(other).heading) >=
           RIGHT_ANGLE;
}

int CMonster::FindCellOccupant(const CellPoint& cell, int record) const
{
    const MonsterRecord& creature = m_Records[record];
    const float height = g_lpSprite->GetPosition(creature.hSprite).z;
    const OccupancyCell& column = g_lpZoneMap->occupancy.At(cell.x, cell.y);
    for (int i = 0; i < column.count; i++)
    {
        const int sprite = column.occupants[i].slot;
        const float z = g_lpSprite->GetPosition(sprite).z;
        if (sprite != creature.hSprite &&
            (creature.RouteLocked ? std::abs(z - height) <= LEVEL_HEIGHT : RoundedLevel(z) == cell.z))
            return sprite;
    }
    return -1;
}

bool CMonster::HasStandingRoom(int record) const
{
    constexpr int RESERVED = 103; // by a group that walks there
    constexpr TypeSet ROOM{CELL_EMPTY, CELL_OPEN, CELL_LADDER_EXIT, RESERVED};
    const MonsterRecord& creature = m_Records[record];
    if (!creature.MovingAnimation || creature.WaitingForCell)
        return true;
    if (IsOnStairsOrLadder(record))
        return false;

    const MapGrid& grid = g_lpZoneMap->grid;
    const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
    const bool isRaised = creature.MonsterType == MONSTER_KINDRED ||
                          creature.MonsterType == MONSTER_SPAWN; // above small things
    const int top = std::min(creature.Level + creature.FootprintHeight, MAP_LEVELS);
    for (int y = CellOf(at.y); y < CellOf(at.y) + creature.FootprintWidth; y++)
        for (int x = CellOf(at.x); x < CellOf(at.x) + creature.FootprintWidth; x++)
        {
            for (int level = creature.Level + isRaised; level < top; level++)
                if (!ROOM.Has(grid.GetCellType(x, y, level)))
                    return false;
            if (!IsOpenFloor(grid, x, y, creature.Level - 1) ||
                IsStairType(grid.GetCellType(x, y, creature.Level - 1)) ||
                FindCellOccupant({x, y, creature.Level}, record) != -1)
                return false;
        }
    return true;
}

void CMonster::StopMonster(int record, bool clears)
{
    MonsterRecord& creature = m_Records[record];
    if (!HasStandingRoom(record) || !creature.MovingAnimation)
        return;
    ClassOf(record).Stop(record, clears);
    if (clears)
    {
        creature.NextActions = NO_ACTIONS;
        creature.AttackX = creature.AttackY = creature.AttackZ = -1;
    }
}

void CMonster::StandMonster(int record)
{
    if (!HasStandingRoom(record))
        return;
    m_Records[record].NextActions = NO_ACTIONS;
    ClassOf(record).Stand(record);
}

void CMonster::ClearRoute(int record, bool clearsQueue)
{
    MonsterRecord& creature = m_Records[record];
    if (IsOnStairsOrLadder(record))
        return;
    const bool hadRoute = creature.route.WaypointX[0] != -1;
    creature.route.State = ROUTE_EMPTY;
    if (!hadRoute)
        return;
    creature.route = {};
    creature.CellX = creature.CellY = creature.CellZ = -1;
    creature.RouteNode = 0;
    if (clearsQueue)
        creature.NextActions = NO_ACTIONS;
}
