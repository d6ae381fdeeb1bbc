// Every search for a place.

#include "mission/location/Location.h"
#include "mission/location/Placement.h"
#include "mission/location/PlayfieldCells.h"
#include "mission/monsters/Monster.h"

#include <algorithm>

bool CMonster::IsCellNearMonster(const CellPoint& cell, int radius) const
{
    return std::ranges::any_of(m_Records,
        [&](const MonsterRecord& creature)
        {
            if (!creature.InUse)
                return false;
            const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
            const int reach = std::max(radius, creature.FootprintWidth);
            return RoundedLevel(at.z) == cell.z && std::abs(CellOf(at.x) - cell.x) < reach &&
                   std::abs(CellOf(at.y) - cell.y) < reach;
        });
}

bool CMonster::FindStandingCellNear(WorldPoint& at, const Footprint& footprint) const
{
    constexpr int FARTHEST = 23;
    const CellPoint middle{CellOf(at.x), CellOf(at.y), TruncatedLevel(at.z)};
    if (at.x == 0 && at.y == 0 && at.z == 0)
        return true;
    CRouteFinder& finder = *g_lpLocation->m_pRouteFinder;
    finder.m_bCheckOccupants = false;
    const auto take = [&](int x, int y)
    {
        x = std::clamp(x, 0, MAP_WIDTH - 1);
        y = std::clamp(y, 0, MAP_DEPTH - 1);
        const MapGrid& grid = g_lpZoneMap->grid;
        if (!grid.IsCellFlagged(x, y, middle.z - 1) ||
            !grid.CellFitsSize(x, y, middle.z - 1, footprint.clearance) ||
            !finder.CanStand(x, y, middle.z, footprint.width, footprint.height) ||
            IsCellNearMonster({x, y, middle.z}, footprint.width))
            return false;
        at.x = static_cast<float>(x * CELL_SIZE);
        at.y = static_cast<float>(y * CELL_SIZE);
        return true;
    };

    if (take(middle.x, middle.y))
        return true;
    for (int ring = 1; ring <= FARTHEST; ring++)
    {
        for (int x = middle.x - ring; x < middle.x + ring; x++)
            if (take(x, middle.y - ring) || take(x, middle.y + ring))
                return true;
        for (int y = middle.y - ring; y < middle.y + ring; y++)
            if (take(middle.x - ring, y) || take(middle.x + ring, y))
                return true;
    }
    return false;
}

bool CMonster::HasRoomToFlyBack(int record, float heading, int distance, int levels) const
{
    constexpr int STEP = 2;
    const MapGrid& grid = g_lpZoneMap->grid;
    const WorldPoint at = g_lpSprite->GetPosition(m_Records[record].hSprite);
    const CellPoint own{CellOf(at.x), CellOf(at.y), RoundedLevel(at.z)};
    CellPoint cell = own;
    for (int way = 0; way <= distance; way += STEP)
    {
        float x = 0;
        float y = 0;
        PolarOffset(at.x, at.y, NormaliseHeading(heading), static_cast<float>(way), x, y);
        const CellPoint next{CellOf(x), CellOf(y), own.z};
        if (next == cell)
            continue;
        cell = next;
        if (cell == own)
            continue;
        if (!grid.IsCellBlocking(cell.x, cell.y, cell.z - 1) ||
            !IsOpenFloor(grid, cell.x, cell.y, cell.z - 1) || FindCellOccupant(cell, record) != -1)
            return false;
        for (int level = cell.z; level < std::min(cell.z + levels, MAP_LEVELS); level++)
            if (grid.GetCellType(cell.x, cell.y, level) != CELL_EMPTY)
                return false;
    }
    return IsCellOnPlayfield(cell.x, cell.y, cell.z);
}
