#include "map/RouteFinder.h"

#include <algorithm>
#include <bit>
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
    StandingUnits(ZoneMap& map, int moverSlot) : m_footing(map.footing)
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
                const int place = column + (level - 1) * LEVEL_CELLS;
                if (!m_footing.holds[place].body)
                    continue;
                m_footing.holds[place].body = 0;
                m_taken.push_back(place);
                MarkSteps(place, STEPS_NEAR_UNIT);
            }
        }
    }
    ~StandingUnits()
    {
        for (const int place : m_taken)
        {
            m_footing.holds[place].body = 1;
            MarkSteps(place, 0);
        }
    }
    StandingUnits(const StandingUnits&) = delete;
    StandingUnits& operator=(const StandingUnits&) = delete;

private:
    void MarkSteps(int place, unsigned mark)
    {
        for (const StepOffset& step : STEP_OFFSETS)
            if (const int near = place + step.Places(); near >= 0 && near < MAP_CELLS)
            {
                uint16_t& steps = m_footing.steps[near];
                steps = static_cast<uint16_t>((steps & ~STEPS_NEAR_UNIT) | mark);
            }
    }

    Footing& m_footing;
    std::vector<int> m_taken;
};

} // namespace

void CRouteFinder::BeginWave(const CellPoint& origin)
{
    m_map.footing.Refresh(m_map.grid);
    m_marks.NewSearch();
    m_usedLinks.clear();
    m_queue.clear();
    Put(PlaceOf(origin.x, origin.y, origin.z), 1);
}

CRouteFinder::WaveEnd CRouteFinder::RunWave(const CellPoint& target, const WaveRules& rules, int limit,
    int generations, std::vector<ReachedCell>* ends)
{
    std::optional<StandingUnits> units;
    if (m_bCheckOccupants)
        units.emplace(m_map, m_nMoverSlot);

    const bool plain = rules.size == 1 && rules.height == 4 && rules.clearance <= 1 && rules.openFloors;
    const int targetPlace = target.x < 0 ? -1 : PlaceOf(target.x, target.y, target.z);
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
            reached = at.place == targetPlace;
            if (reached)
                continue;
            const size_t count = m_queue.size();
            if (plain)
                TakePlainSteps(at, rules);
            else
                TakeSteps(at, rules);
            if (ends && m_queue.size() == count)
                ends->push_back({.cell = CellOfPlace(at.place), .kind = REACHED_END});
        }
        if (static_cast<int>(m_queue.size()) + 10 > limit)
            return WaveEnd::OVER_LIMIT;
        if (reached || next == m_queue.size())
        {
            m_queue.erase(m_queue.begin(), m_queue.begin() + static_cast<std::ptrdiff_t>(next));
            return reached ? WaveEnd::REACHED : WaveEnd::EXHAUSTED;
        }
    }
    m_queue.erase(m_queue.begin(), m_queue.begin() + static_cast<std::ptrdiff_t>(next));
    return WaveEnd::STOPPED;
}

// From the nine cells around a place, row by row, to the steps that lead to them.
static constexpr std::array<uint8_t, 512> STEPS_TO = []
{
    std::array<uint8_t, 512> table{};
    for (unsigned around = 0; around < table.size(); ++around)
        for (size_t i = 0; i < STEP_OFFSETS.size(); ++i)
            if (around >> (4 + STEP_OFFSETS[i].dx + 3 * STEP_OFFSETS[i].dy) & 1)
                table[around] |= static_cast<uint8_t>(1 << i);
    return table;
}();

// What TakeSteps does, for the plain body that most searches are made for.
void CRouteFinder::TakePlainSteps(const QueueEntry& at, const WaveRules& rules)
{
    const unsigned steps = m_map.footing.steps[at.place];
    const unsigned stairs = steps >> STEPS_STAIRS_SHIFT & STEPS_STAIRS_MASK;
    unsigned fresh = (steps & STEPS_MASK) | stairs;
    if (fresh == 0)
        return;
    fresh &= ~unsigned{STEPS_TO[m_marks.SeenAround(at.place)]};
    for (; fresh != 0; fresh &= fresh - 1)
    {
        const int i = std::countr_zero(fresh);
        const int place = at.place + STEP_OFFSETS[i].Places();
        if (stairs >> i & 1)
            StepNearStairs(at, STEPS[i], rules, m_map.footing.holds[place].body);
        else if (!(steps & STEPS_NEAR_UNIT) || IsFreeOfUnits(at.place, STEP_OFFSETS[i]))
            Put(place, at.generation + 1);
    }
}

bool CRouteFinder::IsFreeOfUnits(int place, const StepOffset& step) const
{
    const std::vector<Foothold>& holds = m_map.footing.holds;
    return holds[place + step.Places()].body &&
           (step.dx == 0 || step.dy == 0 ||
               (holds[place + step.dx].body && holds[place + step.dy * MAP_WIDTH].body));
}

bool CRouteFinder::Fits(int x, int y, int z, const WaveRules& rules) const
{
    const std::vector<Foothold>& holds = m_map.footing.holds;
    if (rules.size == 1)
        return rules.height == 4 ? holds[PlaceOf(x, y, z)].body : CanStand(x, y, z, 1, rules.height);
    for (int row = y; row < std::min(y + rules.size, MAP_DEPTH); ++row)
        for (int column = x; column < std::min(x + rules.size, MAP_WIDTH); ++column)
            if (holds[PlaceOf(column, row, z)].headroom < rules.height)
                return false;
    return true;
}

void CRouteFinder::TakeSteps(const QueueEntry& at, const WaveRules& rules)
{
    const auto [atX, atY, z] = CellOfPlace(at.place);
    if (atX < 1 || atX > 128 || atY < 1 || atY > 128)
        return;
    const std::vector<Foothold>& holds = m_map.footing.holds;
    for (size_t i = 0; i < STEP_OFFSETS.size(); ++i)
    {
        const auto [dx, dy] = STEP_OFFSETS[i];
        const int x = atX + dx;
        const int y = atY + dy;
        const int place = PlaceOf(x, y, z);
        const Foothold hold = holds[place];
        if (m_marks.IsSeen(place) || hold.clearance + 1 < rules.clearance)
            continue;
        if (i < std::size(STEPS))
        {
            if (hold.stairs)
                StepNearStairs(at, STEPS[i], rules, Fits(x, y, z, rules));
            else if (hold.floor && (hold.open || !rules.openFloors) && Fits(x, y, z, rules))
                Put(place, at.generation + 1);
            continue;
        }
        if (!hold.floor || !hold.open || y == 0 || !Fits(x, y, z, rules))
            continue;
        // Towards greater x and y any mover squeezes past like a plain body.
        static constexpr WaveRules PLAIN;
        const WaveRules& sides = rules.plainSides || (dx > 0 && dy > 0) ? PLAIN : rules;
        if (Fits(atX, y, z, sides) && Fits(x, atY, z, sides))
            Put(place, at.generation + 1);
    }
}

void CRouteFinder::StepNearStairs(const QueueEntry& at, const Step& step, const WaveRules& rules, bool fits)
{
    const MapGrid& grid = m_map.grid;
    const CellPoint from = CellOfPlace(at.place);
    const int x = from.x + step.dx;
    const int y = from.y + step.dy;
    const int place = PlaceOf(x, y, from.z);
    const MapCell& floor = grid.At(x, y, from.z - 1);
    const int below = grid.GetCellType(x, y, from.z - 2);
    if (fits && !IsFreeType(floor.type) && floor.type != CELL_LADDER_EXIT && below != step.descend)
    {
        if (IsSolidFloorType(floor.type) && (floor.passage != 0 || !rules.openFloors))
            Put(place, at.generation + 1);
        return;
    }
    if (!rules.stairs || grid.At(from.x, from.y, from.z - 1).passage != 1)
        return;

    const int ahead = grid.GetCellType(x, y, from.z);
    const bool climbs = ahead == step.climb || (ahead == CELL_LADDER && step.climbsLadders);
    const bool descends = below == step.descend || (floor.type == CELL_LADDER_EXIT && !step.climbsLadders);
    CellPoint partner;
    if ((!climbs && !descends) || !FindLink(from, step, climbs, partner) ||
        !grid.IsCellWalkable(partner.x, partner.y, partner.z))
        return;
    const int partnerPlace = PlaceOf(partner.x, partner.y, partner.z);
    if (m_marks.IsSeen(partnerPlace))
        return;
    Put(partnerPlace, at.generation + std::abs(partner.z - from.z) + 2);
    m_marks.See(place);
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
                    const int reached = m_marks.Distance({other.x, other.y, z});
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
    int distance = m_marks.Distance(cell);
    std::vector<CellPoint> path{cell};
    const auto stepDown = [&](int neighbours)
    {
        for (int i = 0; i < neighbours; ++i)
        {
            const CellPoint next{cell.x + NEIGHBOURS[i][0], cell.y + NEIGHBOURS[i][1], cell.z};
            if (m_marks.Distance(next) == distance - 1)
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
        for (const QueueEntry& waiting : m_queue)
            cells.push_back({.cell = CellOfPlace(waiting.place)});
    cells.resize(std::min(cells.size(), end == WaveEnd::OVER_LIMIT ? size_t{1} : MOST_REACHED));
    for (ReachedCell& reached : cells)
        reached.heading =
            static_cast<int>(AngleBetweenPoints(static_cast<float>(start.x), static_cast<float>(start.y),
                static_cast<float>(reached.cell.x), static_cast<float>(reached.cell.y)));
    return cells;
}
