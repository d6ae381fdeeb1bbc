#include "mission/location/WallPoints.h"

#include <algorithm>
#include <cstdlib>

namespace
{

struct Step
{
    int dx = 0;
    int dy = 0;
};

// A wall beside a place, and the two ways along it. Where the wall goes on and then ends, the place hides
// from the corner there; where it doesn't go on, from straight behind it.
struct WallRule
{
    Step wall;
    WallSide behind;
    struct End
    {
        Step along;
        WallSide corner;
    };
    std::array<End, 2> ends;
};
constexpr std::array<WallRule, 4> WALL_RULES{{
    {{0, -1}, SIDE_PLUS_Y, {{{{1, 0}, SIDE_MINUS_X_PLUS_Y}, {{-1, 0}, SIDE_PLUS_X_PLUS_Y}}}},
    {{0, 1}, SIDE_MINUS_Y, {{{{1, 0}, SIDE_MINUS_X_MINUS_Y}, {{-1, 0}, SIDE_PLUS_X_MINUS_Y}}}},
    {{1, 0}, SIDE_MINUS_X, {{{{0, 1}, SIDE_MINUS_X_MINUS_Y}, {{0, -1}, SIDE_MINUS_X_PLUS_Y}}}},
    {{-1, 0}, SIDE_PLUS_X, {{{{0, 1}, SIDE_PLUS_X_MINUS_Y}, {{0, -1}, SIDE_PLUS_X_PLUS_Y}}}},
}};

// The cells above one floor.
struct Storey
{
    const MapGrid& grid;
    int floor;

    bool HasWall(int x, int y) const
    {
        return MapGrid::IsColumn(x, y) && grid.GetCellType(x, y, floor + 1) != CELL_EMPTY &&
               grid.GetCellType(x, y, floor + 2) != CELL_EMPTY;
    }
    bool HasRoom(int x, int y) const
    {
        for (int level = floor + 1; level <= floor + 4; ++level)
            if (grid.GetCellType(x, y, level) != CELL_EMPTY)
                return false;
        return true;
    }
    // 0 when no wall hides the place. Of several walls the last one counts.
    uint8_t FindSide(int x, int y) const
    {
        uint8_t side = 0;
        for (const WallRule& rule : WALL_RULES)
        {
            const int wallX = x + rule.wall.dx;
            const int wallY = y + rule.wall.dy;
            if (!HasWall(wallX, wallY))
                continue;
            for (const auto& [along, corner] : rule.ends)
                if (!HasWall(wallX + along.dx, wallY + along.dy))
                    side = rule.behind;
                else if (HasRoom(wallX + 2 * along.dx, wallY + 2 * along.dy))
                    side = corner;
        }
        return side;
    }
};

} // namespace

void WallPoints::FindWallPoints(const MapGrid& grid)
{
    for (int floor = 0; floor + 1 < MAP_LEVELS; ++floor)
    {
        const Storey storey{grid, floor};
        std::vector<WallPoint>& points = m_Levels[floor + 1];
        points.clear();
        for (int y = 1; y < MAP_DEPTH; ++y)
            for (int x = 0; x < MAP_WIDTH; ++x)
            {
                const MapCell& cell = grid.At(x, y, floor);
                if (!cell.walkable || cell.passage == 0 || !storey.HasRoom(x, y))
                    continue;
                if (const uint8_t side = storey.FindSide(x, y))
                    points.push_back({static_cast<int16_t>(x), static_cast<int16_t>(y), side});
            }
    }
}

// One of the eight directions; the straight ones reach twice as far to each side as the slanting ones.
static int SideOf(int dx, int dy)
{
    if (dx == 0 && dy == 0)
        return 0;
    if (dx == 0 || std::abs(dy) / 2 > std::abs(dx))
        return dy < 0 ? SIDE_MINUS_Y : SIDE_PLUS_Y;
    if (dy == 0 || std::abs(dx) / 2 > std::abs(dy))
        return dx < 0 ? SIDE_MINUS_X : SIDE_PLUS_X;
    if (dy < 0)
        return dx < 0 ? SIDE_MINUS_X_MINUS_Y : SIDE_PLUS_X_MINUS_Y;
    return dx < 0 ? SIDE_MINUS_X_PLUS_Y : SIDE_PLUS_X_PLUS_Y;
}

// Whether a way to the place leads towards the enemy along this axis.
static bool LeadsCloser(int unit, int enemy, int place)
{
    return unit <= enemy ? place > unit : place < unit;
}

std::vector<CellPoint> WallPoints::FindPointsTowards(
    const CellPoint& unit, const CellPoint& enemy, size_t maximum) const
{
    struct Candidate
    {
        int squaredDistance;
        CellPoint cell;
    };
    std::vector<Candidate> nearest;
    if (unit.z < 0 || unit.z >= MAP_LEVELS)
        return {};
    for (const WallPoint& point : m_Levels[unit.z])
    {
        const int dx = point.x - enemy.x;
        const int dy = point.y - enemy.y;
        if ((SideOf(dx, dy) & point.side) == 0 ||
            (LeadsCloser(unit.x, enemy.x, point.x) && LeadsCloser(unit.y, enemy.y, point.y)))
            continue;
        const int squaredDistance = dx * dx + dy * dy;
        const auto place =
            std::ranges::upper_bound(nearest, squaredDistance, {}, &Candidate::squaredDistance);
        nearest.insert(place, {squaredDistance, {point.x, point.y, unit.z}});
        if (nearest.size() > maximum)
            nearest.pop_back();
    }
    std::vector<CellPoint> cells(nearest.size());
    std::ranges::transform(nearest, cells.begin(), &Candidate::cell);
    return cells;
}
