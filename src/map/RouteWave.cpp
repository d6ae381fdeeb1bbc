#include "map/RouteFinder.h"

#include <algorithm>
#include <cstdlib>
#include <optional>

// The wave that every search sends through the map, and the way back through it.

const CRouteFinder::Step CRouteFinder::STEPS[4] = {
    {-1, 0, CELL_STAIRS_MINUS_X, CELL_STAIRS_PLUS_X, true},
    {1, 0, CELL_STAIRS_PLUS_X, CELL_STAIRS_MINUS_X, false},
    {0, -1, CELL_STAIRS_MINUS_Y, CELL_STAIRS_PLUS_Y, true},
    {0, 1, CELL_STAIRS_PLUS_Y, CELL_STAIRS_MINUS_Y, false},
};

namespace
{

// Units in the way take the room of a body for as long as a search lasts.
class StandingUnits
{
public:
    StandingUnits(ZoneMap& map, int moverSlot)
    {
        for (const uint16_t column : map.occupancy.occupied)
        {
            const OccupancyCell& cell = map.occupancy.cells[column];
            for (int i = 0; i < cell.count; ++i)
            {
                const int slot = cell.occupants[i].slot;
                const int level = RoundedLevel(map.host.GetSpritePosition(slot).z);
                if (slot == moverSlot || level < 1 || level > MAP_LEVELS)
                    continue;
                Foothold& hold = map.footing.Level(level)[column];
                if (hold.body)
                    m_taken.push_back(&hold);
                hold.body = 0;
            }
        }
    }
    ~StandingUnits()
    {
        for (Foothold* hold : m_taken)
            hold->body = 1;
    }
    StandingUnits(const StandingUnits&) = delete;
    StandingUnits& operator=(const StandingUnits&) = delete;

private:
    std::vector<Foothold*> m_taken;
};

} // namespace

void CRouteFinder::Put(int x, int y, int z, int generation)
{
    m_marks.Level(z)[x + y * MAP_WIDTH] = m_marks.Visited();
    m_queue.push_back({static_cast<uint8_t>(x), static_cast<uint8_t>(y), static_cast<uint8_t>(z),
        static_cast<uint16_t>(generation)});
}

void CRouteFinder::BeginWave(const CellPoint& origin)
{
    m_map.footing.Refresh(m_map.grid);
    m_marks.NewSearch();
    m_usedLinks.clear();
    m_queue.clear();
    Put(origin.x, origin.y, origin.z, 1);
}

CRouteFinder::WaveEnd CRouteFinder::RunWave(const CellPoint& target, const WaveRules& rules, int limit,
    int generations, std::vector<ReachedCell>* ends)
{
    std::optional<StandingUnits> units;
    if (m_bCheckOccupants)
        units.emplace(m_map, m_nMoverSlot);

    const auto expand = [&](const QueueEntry& at)
    {
        const Foothold* holds = m_map.footing.Level(at.z);
        if (rules.size > 1)
            Expand(at, rules,
                [&](int x, int y)
                {
                    for (int row = y; row < std::min(y + rules.size, MAP_DEPTH); ++row)
                        for (int column = x; column < std::min(x + rules.size, MAP_WIDTH); ++column)
                            if (holds[column + row * MAP_WIDTH].headroom < rules.height)
                                return false;
                    return true;
                });
        else if (rules.height == 4)
            Expand(at, rules, [&](int x, int y) { return holds[x + y * MAP_WIDTH].body != 0; });
        else
            Expand(at, rules, [&](int x, int y) { return CanStand(x, y, at.z, 1, rules.height); });
    };

    size_t next = 0;
    for (int generation = 1; generation <= generations; ++generation)
    {
        bool reached = false;
        for (const size_t end = m_queue.size(); next < end && !reached; ++next)
        {
            const QueueEntry at = m_queue[next];
            if (at.generation != generation)
            {
                // Stairs take longer than a step: the cell waits for its turn.
                m_queue.push_back(at);
                continue;
            }
            m_marks.Level(at.z)[at.x + at.y * MAP_WIDTH] = m_marks.Visited(generation);
            reached = target == CellPoint{at.x, at.y, at.z};
            if (reached)
                break;
            const size_t count = m_queue.size();
            if (at.x >= 1 && at.x <= 128 && at.y >= 1 && at.y <= 128)
                expand(at);
            if (ends && m_queue.size() == count)
                ends->push_back({.cell = {at.x, at.y, at.z}, .kind = REACHED_END});
        }
        if (static_cast<int>(m_queue.size()) + 10 > limit)
            return WaveEnd::OVER_LIMIT;
        if (reached)
            return WaveEnd::REACHED;
        if (next == m_queue.size())
            return WaveEnd::EXHAUSTED;
    }
    return WaveEnd::STOPPED;
}

template <class Fits>
void CRouteFinder::Expand(const QueueEntry& at, const WaveRules& rules, const Fits& fits)
{
    const Foothold* holds = m_map.footing.Level(at.z);
    const uint32_t* marks = m_marks.Level(at.z);
    const int generation = at.generation + 1;

    for (const Step& step : STEPS)
    {
        const int x = at.x + step.dx;
        const int y = at.y + step.dy;
        const int index = x + y * MAP_WIDTH;
        const Foothold hold = holds[index];
        if (m_marks.IsVisited(marks[index]) || hold.clearance + 1 < rules.clearance)
            continue;
        if (hold.stairs)
            StepNearStairs(at, step, rules, fits(x, y));
        else if (hold.floor && (hold.open || !rules.openFloors) && fits(x, y))
            Put(x, y, at.z, generation);
    }

    static constexpr int DIAGONALS[4][2] = {{1, 1}, {-1, -1}, {1, -1}, {-1, 1}};
    for (const auto& [dx, dy] : DIAGONALS)
    {
        const int x = at.x + dx;
        const int y = at.y + dy;
        const int index = x + y * MAP_WIDTH;
        const Foothold hold = holds[index];
        if (m_marks.IsVisited(marks[index]) || !hold.floor || !hold.open ||
            hold.clearance + 1 < rules.clearance || y == 0 || !fits(x, y))
            continue;
        const bool plain = rules.plainSides || (dx > 0 && dy > 0);
        const bool sides = plain ? holds[at.x + y * MAP_WIDTH].body && holds[x + at.y * MAP_WIDTH].body
                                 : fits(at.x, y) && fits(x, at.y);
        if (sides)
            Put(x, y, at.z, generation);
    }
}

void CRouteFinder::StepNearStairs(const QueueEntry& at, const Step& step, const WaveRules& rules, bool fits)
{
    const MapGrid& grid = m_map.grid;
    const int x = at.x + step.dx;
    const int y = at.y + step.dy;
    const MapCell& floor = grid.At(x, y, at.z - 1);
    const int below = grid.GetCellType(x, y, at.z - 2);
    if (fits && !IsFreeType(floor.type) && floor.type != CELL_LADDER_EXIT && below != step.descend)
    {
        if (IsSolidFloorType(floor.type) && (floor.passage != 0 || !rules.openFloors))
            Put(x, y, at.z, at.generation + 1);
        return;
    }
    if (!rules.stairs || grid.At(at.x, at.y, at.z - 1).passage != 1)
        return;

    const int ahead = grid.GetCellType(x, y, at.z);
    const bool climbs = ahead == step.climb || (ahead == CELL_LADDER && step.climbsLadders);
    const bool descends = below == step.descend || (floor.type == CELL_LADDER_EXIT && !step.climbsLadders);
    CellPoint partner;
    if ((!climbs && !descends) || !FindLink({at.x, at.y, at.z}, step, climbs, partner) ||
        !grid.IsCellWalkable(partner.x, partner.y, partner.z) ||
        m_marks.IsVisited(m_marks.Level(partner.z)[partner.x + partner.y * MAP_WIDTH]))
        return;
    Put(partner.x, partner.y, partner.z, at.generation + std::abs(partner.z - at.z) + 2);
    m_marks.Level(at.z)[x + y * MAP_WIDTH] = m_marks.Visited();
}

// The other end of the stair that starts at a cell and leads on in the direction of the step.
bool CRouteFinder::FindLink(const CellPoint& from, const Step& step, bool climbs, CellPoint& partner)
{
    if (from.z >= MAP_LEVELS)
        return false;
    const StairTable& here = climbs ? m_map.stairs.bottoms : m_map.stairs.tops;
    const StairTable& there = climbs ? m_map.stairs.tops : m_map.stairs.bottoms;
    for (const StairEnd& end : here[from.z])
    {
        if (end.x != from.x || end.y != from.y || std::ranges::count(m_usedLinks, end.link) != 0)
            continue;
        for (int z = 1; z < MAP_LEVELS; ++z)
            for (const StairEnd& other : there[z])
                if (other.link == end.link && MapGrid::IsColumn(other.x, other.y) &&
                    (other.x - from.x) * step.dx + (other.y - from.y) * step.dy > 0)
                {
                    m_usedLinks.push_back(end.link);
                    partner = {other.x, other.y, z};
                    return true;
                }
    }
    return false;
}

// Goes to the other end of a stair at the cell, if the wave came that way.
bool CRouteFinder::FollowLink(CellPoint& cell, int& distance, bool first) const
{
    if (cell.z >= MAP_LEVELS)
        return false;
    const StairLinks& stairs = m_map.stairs;
    for (const auto& [here, there] :
        {std::pair(&stairs.tops, &stairs.bottoms), {&stairs.bottoms, &stairs.tops}})
        for (const StairEnd& end : (*here)[cell.z])
        {
            if (end.x != cell.x || end.y != cell.y)
                continue;
            for (int z = 1; z < MAP_LEVELS; ++z)
                for (const StairEnd& other : (*there)[z])
                {
                    const int reached = m_marks.Distance(other.x, other.y, z);
                    const bool nearer =
                        first ? reached == distance - std::abs(z - cell.z) - 2 : reached < distance - 1;
                    if (other.link == end.link && reached >= 1 && nearer)
                    {
                        cell = {other.x, other.y, z};
                        distance = reached;
                        return true;
                    }
                }
        }
    return false;
}

std::vector<CellPoint> CRouteFinder::TracePath(const CellPoint& from) const
{
    constexpr size_t LONGEST_PATH = 1000;
    static constexpr int NEIGHBOURS[8][2] = {
        {1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, -1}, {1, 1}, {-1, -1}, {-1, 1}};

    CellPoint cell = from;
    int distance = m_marks.Distance(cell.x, cell.y, cell.z);
    std::vector<CellPoint> path{cell};
    const auto stepDown = [&](int neighbours)
    {
        for (int i = 0; i < neighbours; ++i)
        {
            const CellPoint next{cell.x + NEIGHBOURS[i][0], cell.y + NEIGHBOURS[i][1], cell.z};
            if (m_marks.Distance(next.x, next.y, next.z) == distance - 1)
            {
                cell = next;
                --distance;
                return true;
            }
        }
        return false;
    };

    // A route that begins on a stair takes it, unless a straight step leads on as well.
    if (distance > 1 && (stepDown(4) || FollowLink(cell, distance, true)))
        path.push_back(cell);
    while (distance > 1)
    {
        if ((!stepDown(8) && !FollowLink(cell, distance, false)) || path.size() == LONGEST_PATH)
            return {};
        path.push_back(cell);
    }
    return path;
}

std::vector<ReachedCell> CRouteFinder::FloodReachable(const FloodRequest& request)
{
    constexpr size_t MOST_REACHED = 150;
    const CellPoint& start = request.start;
    if (!MapGrid::IsColumn(start.x, start.y) || start.z < 1 || start.z > MAP_LEVELS ||
        start == request.stop ||
        !IsOnPlayfield(static_cast<float>(CellCentre(start.x)), static_cast<float>(CellCentre(start.y)),
            static_cast<float>(start.z * LEVEL_HEIGHT)))
        return {};

    std::vector<ReachedCell> cells;
    BeginWave(start);
    const WaveRules rules{.clearance = request.clearanceSize,
        .size = request.bodySize,
        .height = request.bodyHeight,
        .stairs = request.allowStairs && request.clearanceSize == 1};
    const WaveEnd end = RunWave(request.stop, rules, LEVEL_CELLS, request.generations, &cells);
    if (end == WaveEnd::STOPPED || end == WaveEnd::REACHED)
        for (const QueueEntry& entry : m_queue)
            if (m_marks.Distance(entry.x, entry.y, entry.z) == 0)
                cells.push_back({.cell = {entry.x, entry.y, entry.z}});
    cells.resize(std::min(cells.size(), end == WaveEnd::OVER_LIMIT ? size_t{1} : MOST_REACHED));
    for (ReachedCell& reached : cells)
        reached.heading =
            static_cast<int>(AngleBetweenPoints(static_cast<float>(start.x), static_cast<float>(start.y),
                static_cast<float>(reached.cell.x), static_cast<float>(reached.cell.y)));
    return cells;
}
