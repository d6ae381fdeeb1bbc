/*
 * Lays roads and streets over the plan. A road is traced as a mask of slots, given pieces by the
 * shape of its neighbours, matched with the roads it crosses and closed at its ends; only then
 * does it reach m_buildings. A street is written slot by slot as it goes, with houses beside it,
 * so a failed attempt leaves its buildings behind. Both draw through Pick and share its budget and
 * its record of unique buildings.
 */
#include "map/SlotPlan.h"

#include <algorithm>
#include <cstdlib>

#include "services/Random.h"

static constexpr int ATTEMPTS = 20;
static constexpr int MARKED = 1;

// Roads and streets end where they leave these slots: the outermost column and row belong to neither.
static bool IsRoadSlot(Slot slot)
{
    return slot.x >= 1 && slot.x < MAP_SLOTS && slot.y >= 1 && slot.y < MAP_SLOTS;
}

static bool IsHeading(int heading)
{
    return heading >= HEADING_MINUS_Y && heading <= HEADING_MINUS_X;
}

static bool IsAlongY(int heading)
{
    return heading == HEADING_MINUS_Y || heading == HEADING_PLUS_Y;
}

// False means a bad request or no course that can cross what stands there. Running out of
// buildings gives true with failed set, because another attempt wouldn't help.
bool SlotPlan::LayRoad(const RoadRequest& request)
{
    if (!request.start.IsInside() || !request.target.IsInside() || !IsHeading(request.heading) ||
        request.set < 0 || request.set >= static_cast<int>(m_layout.roads.size()))
        return false;
    for (int attempt = 0; attempt < ATTEMPTS; ++attempt)
    {
        Slot end{-1, -1};
        const RoadMask marks = TraceRoad(request, end);
        RoadMask road = marks;
        if (!PaveRoad(request.set, marks, road))
        {
            failed = true;
            return true;
        }
        // Only a steered road can take another course on the next attempt, since TraceRoad uses no
        // chance otherwise.
        if (!CrossRoads(request.set, road))
            continue;
        // Ends come after the crossings and so replace a crossing piece in the same slot. A road
        // that left the map before its target has no end inside, and nothing is closed there.
        if ((request.startPiece && !CloseRoad(request.set, marks, request.start, road)) ||
            (request.endPiece && end.IsInside() && !CloseRoad(request.set, marks, end, road)))
        {
            failed = true;
            return true;
        }
        for (size_t i = 0; i < road.size(); ++i)
            if (road[i] >= 0)
                m_buildings[i] = road[i];
        return true;
    }
    return false;
}

// The heading that brings a road closer to its target; chance decides how soon it turns.
static int Steer(Slot at, Slot target, int heading)
{
    // The distance still to go across the present heading. From (3,4) heading +x to (9,10) it is
    // 10 - 4 = 6, and the road turns to +y at once.
    const int away = IsAlongY(heading) ? target.x - at.x : target.y - at.y;
    int wanted = heading;
    if (heading == HEADING_PLUS_X && away != 0)
        wanted = away > 0 ? HEADING_PLUS_Y : HEADING_MINUS_Y;
    else if (IsAlongY(heading) && away > 0)
        wanted = HEADING_PLUS_X;
    // With at most two slots to go it turns in about one case of three, so roads to the same
    // target differ.
    if (wanted == heading || std::abs(away) > 2)
        return wanted;
    return GameRand() % 3 == 2 ? wanted : heading;
}

RoadMask SlotPlan::TraceRoad(const RoadRequest& request, Slot& end) const
{
    RoadMask road;
    road.fill(-1);
    // The start is marked without the test for road slots, so a road may begin in column or row 0.
    road[request.start.Index()] = MARKED;
    int heading = request.heading;
    Slot at = request.start.Next(heading);
    while (true)
    {
        if (at == request.target)
        {
            road[at.Index()] = MARKED;
            end = at;
            return road;
        }
        int steps = 1;
        // Not on top of what stands there: roads cross straight.
        if (request.steer && Get(at) == -1)
            if (const int turned = Steer(at, request.target, heading); turned != heading)
            {
                heading = turned;
                // The slot of the bend and the one after it are both marked before the road may
                // turn again.
                steps = 2;
            }
        for (; steps > 0; --steps)
        {
            if (!IsRoadSlot(at))
                return road;
            road[at.Index()] = MARKED;
            at = at.Next(heading);
        }
    }
}

int SlotPlan::PickOtherThan(const BuildingList& list, int previous)
{
    // A list may hold nothing else.
    int building = Pick(list);
    // After 256 more draws the same building is accepted. Each draw counts against m_drawsLeft: a
    // list with a single repeatable building costs 257 for every slot after the first, so 200000
    // draws last for some 778 slots.
    for (int i = 0; i < 256 && building != -1 && building == previous && !m_layout.unique[building]; ++i)
        building = Pick(list);
    return building;
}

// Where a road leads on from a slot.
enum RoadSides : unsigned
{
    ABOVE = 1,
    RIGHT = 2,
    BELOW = 4,
    LEFT = 8,
};

static unsigned FindRoadSides(const RoadMask& marks, Slot slot)
{
    unsigned sides = 0;
    // The bits follow the headings: HEADING_PLUS_X is 2 and gives 1 << 1 = 2, which is RIGHT.
    // Changing either enum alone breaks this.
    for (int heading = HEADING_MINUS_Y; heading <= HEADING_MINUS_X; ++heading)
        if (const Slot next = slot.Next(heading); next.IsInside() && marks[next.Index()] != -1)
            sides |= 1u << (heading - 1);
    return sides;
}

// -1 where no piece fits.
static int FindRoadPiece(unsigned sides)
{
    switch (sides)
    {
    case ABOVE:
    case BELOW:
    case ABOVE | BELOW:
        return MapLayout::ROAD_ALONG_Y;
    case LEFT:
    case RIGHT:
    case LEFT | RIGHT:
        return MapLayout::ROAD_ALONG_X;
    case ABOVE | RIGHT:
        return MapLayout::ROAD_BENDS + 0;
    case ABOVE | LEFT:
        return MapLayout::ROAD_BENDS + 1;
    case BELOW | RIGHT:
        return MapLayout::ROAD_BENDS + 2;
    case BELOW | LEFT:
        return MapLayout::ROAD_BENDS + 3;
    case ABOVE | RIGHT | BELOW | LEFT:
        return MapLayout::ROAD_CROSSING;
    default:
        return -1;
    }
}

// Shapes come from the marks of this road only; other roads beside it don't count. Previous is the
// last slot in reading order, which is the neighbour along any straight stretch.
bool SlotPlan::PaveRoad(int set, const RoadMask& marks, RoadMask& road)
{
    int previous = -1;
    for (int y = 0; y < MAP_SLOTS; ++y)
        for (int x = 0; x < MAP_SLOTS; ++x)
        {
            const Slot slot{x, y};
            const int piece = marks[slot.Index()] == -1 ? -1 : FindRoadPiece(FindRoadSides(marks, slot));
            if (piece == -1)
                continue;
            previous = PickOtherThan(m_layout.roads[set][piece], previous);
            if (previous == -1)
                return false;
            road[slot.Index()] = previous;
        }
    return true;
}

bool SlotPlan::CloseRoad(int set, const RoadMask& marks, Slot slot, RoadMask& road) const
{
    const unsigned sides = FindRoadSides(marks, slot);
    if (sides == 0)
        return true;
    // The end piece is named for the side where the road goes on. A start at (3,4) that leads to
    // (4,4) has RIGHT and takes ROAD_ENDS + 1. PickAny neither claims the building nor uses up
    // draws.
    const int piece = sides & LEFT ? 2 : sides & BELOW ? 3 : sides & RIGHT ? 1 : 0;
    const int building = PickAny(m_layout.roads[set][MapLayout::ROAD_ENDS + piece]);
    road[slot.Index()] = building;
    return building != -1;
}

// The two lists run in parallel: a road piece found at position 3 of the first becomes the
// building at position 3 of the second. Anything that isn't in the first list can't be crossed.
// This has to run before the road is written, while m_buildings still shows the old state.
bool SlotPlan::CrossRoads(int set, RoadMask& road) const
{
    const BuildingList& existing = m_layout.crossings[set][0];
    const BuildingList& crossings = m_layout.crossings[set][1];
    for (size_t i = 0; i < road.size(); ++i)
    {
        if (road[i] == -1 || m_buildings[i] == -1)
            continue;
        const auto pair = static_cast<size_t>(std::ranges::find(existing, m_buildings[i]) - existing.begin());
        if (pair >= existing.size() || pair >= crossings.size())
            return false;
        road[i] = crossings[pair];
    }
    return true;
}

bool SlotPlan::LayStreet(const StreetRequest& request)
{
    if (!request.start.IsInside() || !request.turn.IsInside() || !IsHeading(request.heading) ||
        request.set < 0 || request.set >= static_cast<int>(m_layout.streets.size()))
        return false;
    for (int attempt = 0; attempt < ATTEMPTS; ++attempt)
        if (TryLayStreet(request))
            return true;
    return false;
}

// Lists of the buildings for the corner of a street, and for the street behind it.
struct Bend
{
    int from, to; // headings
    int corner, after;
};
// All eight quarter turns are here. Going straight on or back has no row, so such a request fails
// in every attempt.
static constexpr Bend BENDS[] = {
    {HEADING_MINUS_Y, HEADING_PLUS_X, 4, 0},
    {HEADING_MINUS_Y, HEADING_MINUS_X, 5, 6},
    {HEADING_PLUS_X, HEADING_MINUS_Y, 3, 1},
    {HEADING_PLUS_X, HEADING_PLUS_Y, 2, 7},
    {HEADING_PLUS_Y, HEADING_PLUS_X, 2, 6},
    {HEADING_PLUS_Y, HEADING_MINUS_X, 3, 0},
    {HEADING_MINUS_X, HEADING_MINUS_Y, 5, 7},
    {HEADING_MINUS_X, HEADING_PLUS_Y, 4, 1},
};

static const Bend* FindBend(int heading, int newHeading)
{
    constexpr int BY_CHANCE = 5;
    if (newHeading == BY_CHANCE)
    {
        // One draw decides, and either result is a quarter turn, so a bend by chance is found for
        // any valid heading.
        const bool odd = (GameRand() & 1) != 0;
        newHeading = IsAlongY(heading) ? (odd ? HEADING_MINUS_X : HEADING_PLUS_X)
                                       : (odd ? HEADING_MINUS_Y : HEADING_PLUS_Y);
    }
    const auto bend =
        std::ranges::find_if(BENDS, [&](const Bend& b) { return b.from == heading && b.to == newHeading; });
    return bend == std::end(BENDS) ? nullptr : bend;
}

// The start is laid before the first test for road slots. A street whose line misses the turn runs
// straight to the edge and still counts as laid.
bool SlotPlan::TryLayStreet(const StreetRequest& request)
{
    const auto& lists = m_layout.streets[request.set];
    int heading = request.heading;
    int list = IsAlongY(heading) ? MapLayout::STREET_ALONG_Y : MapLayout::STREET_ALONG_X;
    Slot at = request.start;
    do
    {
        const bool isCorner = at == request.turn;
        const Bend* const bend = isCorner ? FindBend(heading, request.newHeading) : nullptr;
        if (isCorner && !bend)
            return false;
        const int building = Pick(lists[bend ? bend->corner : list]);
        if (building == -1)
        {
            failed = true;
            return false;
        }
        Set(at, building);
        FillSide(request, at, heading);
        if (bend)
        {
            // The outer side of the bend.
            Slot beyond = at.Next(heading);
            // Houses on the new stretch begin only at the corner, so the strip straight ahead of
            // it would stay bare. It is filled up to sideCount slots deep, or until something
            // stands in the way.
            for (int i = 0; i < request.sideCount && beyond.IsInside() && Get(beyond) == -1; ++i)
            {
                FillSide(request, beyond, heading);
                beyond = beyond.Next(heading);
            }
            FillSide(request, at, bend->to);
            heading = bend->to;
            list = bend->after;
        }
        at = at.Next(heading);
    } while (IsRoadSlot(at));
    return true;
}

void SlotPlan::FillSide(const StreetRequest& request, Slot slot, int heading)
{
    if (!request.fillSide || (request.exactSide && request.sideCount < 1))
        return;
    // The side depends on the axis, not the direction: a street along x has its houses at greater
    // y whether it goes left or right. With sideCount 2, the slot (3,4) gets houses at (3,5) and
    // (3,6).
    const int side = IsAlongY(heading) ? HEADING_PLUS_X : HEADING_PLUS_Y;
    const BuildingList& list = m_layout.streets[request.set][MapLayout::STREET_SIDE];
    int filled = 0;
    for (Slot next = slot.Next(side); next.IsInside(); next = next.Next(side))
    {
        if (!request.exactSide && Get(next) != -1)
            return;
        const int building = Pick(list);
        if (building == -1)
        {
            failed = true;
            return;
        }
        Set(next, building);
        // Without exactSide a sideCount of 0 never matches, so houses go on until the edge or the
        // first slot that is taken.
        if (++filled == request.sideCount)
            return;
    }
}
