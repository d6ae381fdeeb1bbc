/*
 * Searches the map breadth first from one standing place and reads routes and reachable cells off
 * the marks. BeginWave has to come before RunWave, since it refreshes the footing, empties marks
 * and queue and puts the origin in. RunWave takes places from m_queue, writes their generation
 * into m_marks and has TakePlainSteps or TakeSteps append the neighbours. TracePath follows those
 * distances back to the origin, so it must run before the next BeginWave.
 */
#include "map/RouteFinder.h"

#include <algorithm>
#include <bit>
#include <climits>
#include <cstdlib>

// The wave that every search sends through the map, and the way back through it.

const CRouteFinder::Step CRouteFinder::STEPS[4] = {
    {-1, 0, CELL_STAIRS_MINUS_X, CELL_STAIRS_PLUS_X, true},
    {1, 0, CELL_STAIRS_PLUS_X, CELL_STAIRS_MINUS_X, false},
    {0, -1, CELL_STAIRS_MINUS_Y, CELL_STAIRS_PLUS_Y, true},
    {0, 1, CELL_STAIRS_PLUS_Y, CELL_STAIRS_MINUS_Y, false},
};

namespace
{

// What stands in the way takes the room of a body for as long as a search lasts.
class TakenPlaces
{
public:
    explicit TakenPlaces(Footing& footing) : m_footing(footing) {}
    void TakeUnits(const ZoneMap& map, int moverSlot)
    {
        for (const uint16_t column : map.occupancy.occupied)
        {
            const OccupancyCell& cell = map.occupancy.cells[column];
            for (int i = 0; i < cell.count; ++i)
            {
                const int slot = cell.occupants[i].slot;
                const int level = RoundedLevel(map.host.GetSpritePosition(slot).z);
                if (slot != moverSlot && level >= 1 && level <= MAP_LEVELS)
                    Take(column + (level - 1) * LEVEL_CELLS);
            }
        }
    }
    // Undoes the changes to the map's shared footing on whichever return RunWave leaves by.
    ~TakenPlaces()
    {
        for (const int place : m_taken)
        {
            m_footing.holds[place].body = 1;
            MarkSteps(place, 0);
        }
    }
    TakenPlaces(const TakenPlaces&) = delete;
    TakenPlaces& operator=(const TakenPlaces&) = delete;

private:
    void Take(int place)
    {
        // Just places that had a body get into m_taken, so the destructor may write 1 back, and a
        // second unit on the same place adds nothing.
        if (!m_footing.holds[place].body)
            return;
        m_footing.holds[place].body = 0;
        m_taken.push_back(place);
        MarkSteps(place, STEPS_NEAR_UNIT);
    }
    // The neighbours carry the mark, since a step from there could run into the unit; it makes
    // TakePlainSteps test their steps one by one.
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

// A place at the end of a stair waits in the queue until as many generations have passed as the climb takes.
constexpr int WAITING = 1 << 30;
// Cells that a flood tells of.
constexpr size_t MOST_REACHED = 150;

void CRouteFinder::Put(int place)
{
    // Seen from the moment it is queued, so that two neighbours in one generation don't both queue
    // it.
    m_marks.See(place & ~WAITING);
    if (m_nQueued == static_cast<int>(m_queue.size()))
        m_queue.resize(m_queue.size() * 2 + 64);
    m_queue[m_nQueued++] = place;
}

void CRouteFinder::BeginWave(const CellPoint& origin)
{
    m_map.footing.Refresh(m_map.grid);
    m_marks.NewSearch();
    m_usedLinks.clear();
    m_nQueued = 0;
    Put(PlaceOf(origin.x, origin.y, origin.z));
}

CRouteFinder::WaveEnd CRouteFinder::RunWave(const CellPoint& target, const WaveRules& rules, int limit,
    int generations, std::vector<ReachedCell>* ends)
{
    // No place has the number -1, so without a target the wave runs until something else ends it.
    const int targetPlace = target.x < 0 ? -1 : PlaceOf(target.x, target.y, target.z);
    TakenPlaces taken(m_map.footing);
    if (rules.checkOccupants)
        taken.TakeUnits(m_map, rules.moverSlot);

    const bool plain = rules.size == 1 && rules.height == 4 && rules.clearance <= 1 && rules.openFloors;
    WaveEnd result = WaveEnd::STOPPED;
    int next = 0;
    for (m_nGeneration = 1; m_nGeneration <= generations && result == WaveEnd::STOPPED; ++m_nGeneration)
    {
        bool reached = false;
        // The end is fixed beforehand, so what these places append belongs to the next generation.
        for (const int end = m_nQueued; next < end && !reached; ++next)
        {
            int place = m_queue[next];
            if (place & WAITING)
            {
                // A stair from level 1 to 2 met in generation 5 gives its far end the distance 5 +
                // 1 + 2 = 8. Generations 6 and 7 put the entry back at the end of the queue, and
                // generation 8 goes through it. Each return takes another slot and counts towards
                // the limit.
                if (m_marks.Distance(place & ~WAITING) != m_nGeneration)
                {
                    Put(place);
                    continue;
                }
                place &= ~WAITING;
            }
            m_marks.SetDistance(place, m_nGeneration);
            reached = place == targetPlace;
            if (reached)
                continue;
            const int count = m_nQueued;
            if (plain)
                TakePlainSteps(place, rules);
            else
                TakeSteps(place, rules);
            if (ends && m_nQueued == count)
            {
                ends->push_back({.cell = CellOfPlace(place), .kind = REACHED_END});
                if (ends->size() == MOST_REACHED)
                    return WaveEnd::STOPPED;
            }
        }
        // Looked at once per generation and before the target: a wave that outgrows the limit
        // reports OVER_LIMIT even if it has just arrived. With a limit of 100 that begins at 91
        // entries.
        if (m_nQueued + 10 > limit)
            result = WaveEnd::OVER_LIMIT;
        else if (reached)
            result = WaveEnd::REACHED;
        else if (next == m_nQueued)
            result = WaveEnd::EXHAUSTED;
    }
    // What is still queued is the front of the wave. This may take `ends` past MOST_REACHED;
    // FloodReachable cuts it back.
    for (; ends && next < m_nQueued; ++next)
        ends->push_back({.cell = CellOfPlace(m_queue[next] & ~WAITING), .kind = REACHED_WAITING});
    return result;
}

namespace
{

// A set of steps, ready to be taken at once.
struct StepList
{
    std::array<int, 8> places{}; // from the place itself
    int count = 0;
    unsigned around = 0; // the same steps as bits of the nine places around, row by row
};

} // namespace

static constexpr std::array<StepList, 256> STEP_LISTS = []
{
    std::array<StepList, 256> lists{};
    for (unsigned steps = 0; steps < lists.size(); ++steps)
        for (size_t i = 0; i < STEP_OFFSETS.size(); ++i)
            if (steps >> i & 1)
            {
                lists[steps].places[lists[steps].count++] = STEP_OFFSETS[i].Places();
                // A step of dx 1 and dy -1 gives bit 4 + 1 - 3 = 2, the last of the upper row, in
                // the same order as SeenAround and SeeAround.
                lists[steps].around |= 1u << (4 + STEP_OFFSETS[i].dx + 3 * STEP_OFFSETS[i].dy);
            }
    return lists;
}();

// The other way round.
static constexpr std::array<uint8_t, 512> STEPS_TO = []
{
    std::array<uint8_t, 512> table{};
    // Entered with and without the centre bit, since SeenAround reports the place itself too.
    for (size_t steps = 0; steps < STEP_LISTS.size(); ++steps)
        for (const unsigned centre : {0u, 1u << 4})
            table[STEP_LISTS[steps].around | centre] = static_cast<uint8_t>(steps);
    return table;
}();

// What TakeSteps does, for the plain body that most searches are made for. The steps of an ordinary place are
// taken all at once: how many there are changes from place to place, and a loop would stumble over that.
void CRouteFinder::TakePlainSteps(int place, const WaveRules& rules)
{
    const unsigned steps = m_map.footing.steps[place];
    if (steps == 0)
        return;
    const unsigned seen = STEPS_TO[m_marks.SeenAround(place)];
    if ((steps & ~STEPS_MASK) == 0)
    {
        const StepList& list = STEP_LISTS[steps & ~seen];
        // The copy below has a fixed length, so there must be room for eight entries even if fewer
        // are new. With three new steps, eight slots are written but m_nQueued moves on by three,
        // and the next entries overwrite the rest.
        if (m_nQueued + list.places.size() > m_queue.size())
            m_queue.resize(m_queue.size() * 2 + 64);
        int* queue = &m_queue[m_nQueued];
        for (size_t i = 0; i < list.places.size(); ++i)
            queue[i] = place + list.places[i];
        m_nQueued += list.count;
        m_marks.SeeAround(place, list.around);
        return;
    }

    const unsigned stairs = steps >> STEPS_STAIRS_SHIFT & STEPS_STAIRS_MASK;
    for (unsigned fresh = ((steps & STEPS_MASK) | stairs) & ~seen; fresh != 0; fresh &= fresh - 1)
    {
        const int i = std::countr_zero(fresh);
        const int to = place + STEP_OFFSETS[i].Places();
        if (stairs >> i & 1)
            StepNearStairs(place, STEPS[i], rules, m_map.footing.holds[to].body);
        else if (!(steps & STEPS_NEAR_UNIT) || IsFreeOfUnits(place, STEP_OFFSETS[i]))
            Put(to);
    }
}

// A diagonal step also needs both places beside it free, so that nobody cuts the corner of a unit.
// The body flags tell of units because TakenPlaces has cleared them.
bool CRouteFinder::IsFreeOfUnits(int place, const StepOffset& step) const
{
    const std::vector<Foothold>& holds = m_map.footing.holds;
    return holds[place + step.Places()].body &&
           (step.dx == 0 || step.dy == 0 ||
               (holds[place + step.dx].body && holds[place + step.dy * MAP_WIDTH].body));
}

// For size 1 and height 4 the stored flag is the answer, units included once TakenPlaces has run;
// another height has to ask CanStand and the occupancy. A larger body needs headroom over its
// whole square, which spreads towards greater x and y and is cut off at the map's edge: size 2 at
// (5, 7) covers columns 5 and 6 and rows 7 and 8.
bool CRouteFinder::Fits(int x, int y, int z, const WaveRules& rules) const
{
    const std::vector<Foothold>& holds = m_map.footing.holds;
    if (rules.size == 1)
        return rules.height == 4 ? holds[PlaceOf(x, y, z)].body
                                 : CanStand(x, y, z, 1, rules.height) &&
                                       !(rules.checkOccupants && m_map.IsOccupied(x, y, z, rules.moverSlot));
    for (int row = y; row < std::min(y + rules.size, MAP_DEPTH); ++row)
        for (int column = x; column < std::min(x + rules.size, MAP_WIDTH); ++column)
            if (holds[PlaceOf(column, row, z)].headroom < rules.height)
                return false;
    return true;
}

void CRouteFinder::TakeSteps(int from, const WaveRules& rules)
{
    const auto [atX, atY, z] = CellOfPlace(from);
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
        // The stored clearance is one less than the mover it lets through: 1 is enough for a
        // clearance of 2, 0 isn't.
        if (m_marks.IsSeen(place) || hold.clearance + 1 < rules.clearance)
            continue;
        if (i < std::size(STEPS))
        {
            if (hold.stairs)
                StepNearStairs(from, STEPS[i], rules, Fits(x, y, z, rules));
            else if (hold.floor && (hold.open || !rules.openFloors) && Fits(x, y, z, rules))
                Put(place);
            continue;
        }
        // Diagonal steps ask for an open passage whatever openFloors says, and they don't look for
        // stairs.
        if (!hold.floor || !hold.open || y == 0 || !Fits(x, y, z, rules))
            continue;
        // Towards greater x and y any mover squeezes past like a plain body.
        static constexpr WaveRules PLAIN;
        const WaveRules& sides = rules.plainSides || (dx > 0 && dy > 0) ? PLAIN : rules;
        if (Fits(atX, y, z, sides) && Fits(x, atY, z, sides))
            Put(place);
    }
}

// Standing level z has its floor in cell level z - 1. From level 3, the floor ahead is in cell
// level 2, what lies under it in 1, and what the body would walk into in 3.
void CRouteFinder::StepNearStairs(int fromPlace, const Step& step, const WaveRules& rules, bool fits)
{
    const MapGrid& grid = m_map.grid;
    const CellPoint from = CellOfPlace(fromPlace);
    const int x = from.x + step.dx;
    const int y = from.y + step.dy;
    const int place = PlaceOf(x, y, from.z);
    const MapCell& floor = grid.At(x, y, from.z - 1);
    const int below = grid.GetCellType(x, y, from.z - 2);
    // Returns whether or not the place was queued: where there is ordinary floor to step on, no
    // stair is tried.
    if (fits && !IsFreeType(floor.type) && floor.type != CELL_LADDER_EXIT && below != step.descend)
    {
        if (SOLID_FLOORS.Has(floor.type) && (floor.passage != 0 || !rules.openFloors))
            Put(place);
        return;
    }
    if (!rules.stairs || grid.At(from.x, from.y, from.z - 1).passage != 1)
        return;

    const int ahead = grid.GetCellType(x, y, from.z);
    const bool climbs = ahead == step.climb || (ahead == CELL_LADDER && step.climbsLadders);
    const bool descends = below == step.descend || (floor.type == CELL_LADDER_EXIT && !step.climbsLadders);
    CellPoint partner;
    // FindLink comes after the test of direction because a link it finds is used up for this
    // search, even if the partner then proves unwalkable.
    if ((!climbs && !descends) || !FindLink(from, step, climbs, partner) ||
        !grid.IsCellWalkable(partner.x, partner.y, partner.z))
        return;
    const int partnerPlace = PlaceOf(partner.x, partner.y, partner.z);
    if (m_marks.IsSeen(partnerPlace))
        return;
    // The far end gets its generation of arrival now. RunWave waits for it, and FollowLink takes
    // the same level difference plus 2 off on the way back.
    m_marks.SetDistance(partnerPlace, m_nGeneration + std::abs(partner.z - from.z) + 2);
    Put(partnerPlace | WAITING);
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
        // The scalar product picks an end that lies ahead: for a step of +1 in x from x = 10, an
        // end at x = 12 gives 2 and is taken, one at x = 8 gives -2 and isn't.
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
                    // As the first step the distance must match the climb exactly, as 8 and 5 do
                    // across one level. Later, an end that the wave reached more than one
                    // generation earlier will do. The test for at least 1 leaves out places it
                    // hasn't reached.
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

// Walks from `from` down to the wave's origin, whose distance is 1, and returns the cells in that
// order with both ends. If the wave never came to `from`, its distance is 0 and the path is that
// single cell; an empty path means that the trace broke off or grew too long.
std::vector<CellPoint> CRouteFinder::TracePath(const CellPoint& from, const RouteRequest& request) const
{
    constexpr size_t LONGEST_PATH = 1000;
    static constexpr int NEIGHBOURS[8][2] = {
        {1, 0}, {0, 1}, {-1, 0}, {0, -1}, {1, -1}, {1, 1}, {-1, -1}, {-1, 1}};

    CellPoint cell = from;
    int distance = m_marks.Distance(cell);
    std::vector<CellPoint> path{cell};
    const auto stepDown = [&](int neighbours)
    {
        CellPoint found;
        for (int i = 0; i < neighbours; ++i)
        {
            const CellPoint next{cell.x + NEIGHBOURS[i][0], cell.y + NEIGHBOURS[i][1], cell.z};
            if (m_marks.Distance(next) != distance - 1)
                continue;
            const bool isShunned = request.shuns && request.shuns(next);
            // The first shunned neighbour is kept as a last resort; one that isn't shunned
            // replaces it and ends the search.
            if (!isShunned || found.x == -1)
                found = next;
            if (!isShunned)
                break;
        }
        if (found.x == -1)
            return false;
        cell = found;
        --distance;
        return true;
    };

    // A route that begins on a stair takes it, unless a straight step leads on as well.
    if (distance > 1 && (stepDown(4) || FollowLink(cell, distance, true)))
        path.push_back(cell);
    while (distance > 1)
    {
        // Checked while the origin is still ahead, so a path of exactly 1000 cells that ends there
        // is returned.
        if ((!stepDown(8) && !FollowLink(cell, distance, false)) || path.size() == LONGEST_PATH)
            return {};
        path.push_back(cell);
    }
    return path;
}

std::vector<bool> CRouteFinder::FindReachable(const CellPoint& start)
{
    std::vector<bool> reached(MAP_CELLS);
    if (!MapGrid::IsColumn(start.x, start.y) || start.z < 1 || start.z > MAP_LEVELS)
        return reached;
    // The marks keep 16 bits for a distance, and this is the highest generation that fits.
    constexpr int WHOLE_MAP = 0xffff;
    BeginWave(start);
    RunWave({}, {.openFloors = true, .plainSides = true, .stairs = true}, INT_MAX, WHOLE_MAP);
    for (int i = 0; i < m_nQueued; ++i)
        reached[m_queue[i] & ~WAITING] = true;
    return reached;
}

// Lists the cells from which the flood found nothing new and those still queued when it stopped,
// with the heading from the start to each. Empty if the start is off the map or the playfield, or
// is the stop itself.
std::vector<ReachedCell> CRouteFinder::FloodReachable(const FloodRequest& request)
{
    const CellPoint& start = request.start;
    if (!MapGrid::IsColumn(start.x, start.y) || start.z < 1 || start.z > MAP_LEVELS ||
        start == request.stop || !IsOnPlayfield(FloorCentre(start)))
        return {};

    std::vector<ReachedCell> cells;
    BeginWave(start);
    const WaveRules rules{.clearance = request.clearanceSize,
        .size = request.bodySize,
        .height = request.bodyHeight,
        .openFloors = request.openFloors,
        .stairs = request.allowStairs && request.clearanceSize == 1};
    const WaveEnd end = RunWave(request.stop, rules, LEVEL_CELLS, request.generations, &cells);
    // A flood that outgrew its limit leaves one cell at most; std::min keeps resize from adding
    // blank ones.
    cells.resize(std::min(cells.size(), end == WaveEnd::OVER_LIMIT ? size_t{1} : MOST_REACHED));
    for (ReachedCell& reached : cells)
        reached.heading =
            static_cast<int>(AngleBetweenPoints(static_cast<float>(start.x), static_cast<float>(start.y),
                static_cast<float>(reached.cell.x), static_cast<float>(reached.cell.y)));
    return cells;
}
