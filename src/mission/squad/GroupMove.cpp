/*
 * Turns an order that sends several soldiers to one cell into a cell for each of them.
 * PlaceGroupMove lists the members by number, has FindFreePlaces search outward from the cell,
 * measures everybody's straight distance to each place found and lets ShareOutPlaces pick the
 * cheapest distribution. The helpers on top decide whether a cell will do: whether it has floor
 * and room, is somebody else's, or lies in a passage. No order is given here and no state is kept,
 * so the answer holds for the squad as it stands at the time of the call.
 */
#include "mission/squad/GroupMove.h"

#include "map/Geometry.h"
#include "map/RouteFinder.h"
#include "mission/location/Location.h"
#include "mission/location/PlayfieldCells.h"
#include "mission/objective/Nests.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierRecord.h"
#include "mission/units/Placement.h"
#include "mission/units/UnaskedPlaces.h"
#include "render/Sprite.h"

#include <algorithm>
#include <limits>

namespace
{

// Where the soldier is going to stand.
CellPoint FindDestination(int soldier)
{
    const SoldierRecord& record = g_lpPlayerCharacter->Soldiers()[soldier];
    // A pending order counts before the route; one without a place (OrderX is -1) is passed over.
    if (record.PendingOrder != -1 && record.OrderX != -1)
        return record.OrderCell();
    if (record.route.State == ROUTE_READY)
        return record.route.Goal();
    return g_lpPlayerCharacter->Cell(soldier);
}

// A soldier outside the group holds the cell he is going to, not the one he is leaving. Members of
// the group hold none, as all of them are about to move.
bool IsTaken(const CellPoint& cell, uint32_t group)
{
    const auto soldiers = g_lpPlayerCharacter->Soldiers();
    for (int soldier = 0; soldier < std::ssize(soldiers); soldier++)
        if ((group >> soldier & 1) == 0 && soldiers[soldier].IsInPlay() && FindDestination(soldier) == cell)
            return true;
    // Soldiers are left out here, or a cell that one is just leaving would still count as taken.
    // Everything else blocks where it is, provided that it is on the same level of the column.
    const OccupancyCell& column = g_lpZoneMap->occupancy.At(cell.x, cell.y);
    return std::any_of(column.occupants.begin(), column.occupants.begin() + column.count,
        [&](const Occupant& occupant)
        {
            return occupant.kind != OCCUPANT_SOLDIER &&
                   RoundedLevel(g_lpSprite->GetPosition(occupant.slot).z) == cell.z;
        });
}

// Whoever stayed here would stand in everybody's way.
bool IsPassage(const CellPoint& cell)
{
    const int type = g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z);
    if (type == CELL_OPENING_X || type == CELL_OPENING_Y)
        return true;
    const auto isHere = [&](const StairEnd& end) { return end.x == cell.x && end.y == cell.y; };
    return cell.z < MAP_LEVELS && (std::ranges::any_of(g_lpZoneMap->stairs.bottoms[cell.z], isHere) ||
                                      std::ranges::any_of(g_lpZoneMap->stairs.tops[cell.z], isHere));
}

// A cell's z is the level a soldier stands on; the floor that bears him is at z - 1.
bool HasRoom(const CellPoint& cell)
{
    return IsOpenFloor(g_lpZoneMap->grid, cell.x, cell.y, cell.z - 1) &&
           IsCellOnPlayfield(cell.x, cell.y, cell.z) && IsOnPlayfield(FloorCentre(cell)) &&
           g_lpLocation->m_pRouteFinder->CanStand(cell.x, cell.y, cell.z, 1, 4);
}

} // namespace

std::vector<CellPoint> FindFreePlaces(const CellPoint& centre, uint32_t group, size_t count)
{
    constexpr int FARTHEST = 15;
    CRouteFinder& finder = *g_lpLocation->m_pRouteFinder;
    std::vector<CellPoint> places;
    // The centre isn't tested with IsPassage or MayComeUnasked: a soldier may be sent into a
    // doorway, but nobody ends up in one just because he had to make room.
    if (HasRoom(centre) && !IsOnHole(centre) && !IsTaken(centre, group))
        places.push_back(centre);
    // A lift leaves when all are on it.
    const MapGrid& grid = g_lpZoneMap->grid;
    if (grid.GetCellType(centre.x, centre.y, centre.z - 1) == CELL_LIFT)
        for (const StepOffset& step : STEP_OFFSETS)
            if (const CellPoint beside{centre.x + step.dx, centre.y + step.dy, centre.z};
                grid.GetCellType(beside.x, beside.y, beside.z - 1) == CELL_LIFT && HasRoom(beside) &&
                !IsTaken(beside, group))
                places.push_back(beside);

    std::vector<CellPoint> seen{centre};
    for (int steps = 1; steps <= FARTHEST && places.size() < count; steps++)
    {
        // Each round floods anew from the centre with one step more, and what no earlier round saw
        // forms the ring. So a cell behind a wall comes late, however close it lies.
        std::vector<CellPoint> ring;
        for (const ReachedCell& reached :
            finder.FloodReachable({.start = centre, .generations = steps, .openFloors = true}))
            if (std::ranges::find(seen, reached.cell) == seen.end())
                ring.push_back(reached.cell);
        if (ring.empty())
            break;
        seen.insert(seen.end(), ring.begin(), ring.end());
        // Within a ring the straight distance decides: an offset of (1, 0) gives 1 and goes before
        // (1, 1) with 2. Equal ones keep the order of the flood.
        std::ranges::stable_sort(ring, {},
            [&](const CellPoint& cell)
            {
                const int dx = cell.x - centre.x;
                const int dy = cell.y - centre.y;
                return dx * dx + dy * dy;
            });
        // Cells of the lift may turn up again in a ring, so those already chosen are skipped, or
        // two soldiers would get the same one.
        std::ranges::copy_if(ring, std::back_inserter(places),
            [&](const CellPoint& cell)
            {
                return HasRoom(cell) && !IsPassage(cell) && MayComeUnasked(cell) && !IsTaken(cell, group) &&
                       std::ranges::find(places, cell) == places.end();
            });
    }
    // The lift or the last ring may have brought more than was asked for. PlaceGroupMove needs
    // this cut, because its rows have only `count` columns.
    places.resize(std::min(places.size(), count));
    return places;
}

// With the rows {1, 2} and {1, 5} the first takes place 0, which the second wants too. Sending the
// first on to place 1 makes 3 in all, against 6 if he stayed, so the answer is {1, 0}. The table
// must be square, or a newcomer might find no free place to end the chain.
std::vector<int> ShareOutPlaces(const std::vector<std::vector<int>>& ways)
{
    // One after the other joins in. The newcomer may send somebody off to another place, and that one the
    // next, along the chain that costs least until a place is free. `spared` and `price` keep what everybody
    // and every place have cost so far, so that only the differences count. 0 stands for nobody and nowhere.
    const int count = static_cast<int>(ways.size());
    std::vector<int> spared(count + 1);
    std::vector<int> price(count + 1);
    std::vector<int> owner(count + 1);
    for (int newcomer = 1; newcomer <= count; newcomer++)
    {
        std::vector<int> extra(count + 1, std::numeric_limits<int>::max());
        std::vector<int> sentFrom(count + 1);
        std::vector<bool> isLeft(count + 1);
        int place = 0;
        // The newcomer holds place 0 for the time being, so that the search can start from him as
        // from any other owner.
        owner[0] = newcomer;
        while (owner[place] != 0)
        {
            isLeft[place] = true;
            const int who = owner[place];
            int next = 0;
            for (int other = 1; other <= count; other++)
            {
                if (isLeft[other])
                    continue;
                const int cost = ways[who - 1][other - 1] - spared[who] - price[other];
                if (cost < extra[other])
                {
                    extra[other] = cost;
                    sentFrom[other] = place;
                }
                if (next == 0 || extra[other] < extra[next])
                    next = other;
            }
            // All who are on the search so far are shifted by the same amount, which keeps their
            // present places as good as before and makes the next one cost nothing extra.
            const int least = extra[next];
            for (int other = 0; other <= count; other++)
                if (isLeft[other])
                {
                    spared[owner[other]] += least;
                    price[other] -= least;
                }
                else
                    extra[other] -= least;
            place = next;
        }
        // Walks back from the free place: each place takes over the owner of the one before it,
        // until place 0 hands on the newcomer.
        for (; place != 0; place = sentFrom[place])
            owner[place] = owner[sentFrom[place]];
    }

    std::vector<int> places(count);
    for (int place = 1; place <= count; place++)
        places[owner[place] - 1] = place - 1;
    return places;
}

std::vector<SoldierPlace> PlaceGroupMove(uint32_t soldiers, const CellPoint& cell)
{
    std::vector<SoldierPlace> group;
    for (int soldier = 0; soldier < std::ssize(g_lpPlayerCharacter->Soldiers()); soldier++)
        if ((soldiers >> soldier & 1) != 0)
            group.push_back({soldier, {}});

    const std::vector<CellPoint> places = FindFreePlaces(cell, soldiers, group.size());
    std::vector<std::vector<int>> ways;
    for (const SoldierPlace& member : group)
    {
        const WorldPoint from = g_lpPlayerCharacter->Position(member.soldier);
        // Only as many columns are filled as there are places. With three soldiers and two places
        // the third column stays 0, and whoever gets it has nowhere to go.
        std::vector<int>& way = ways.emplace_back(group.size()); // to stay costs nothing
        std::ranges::transform(places, way.begin(),
            [&from](const CellPoint& to)
            {
                const WorldPoint at = FloorCentre(to);
                return RoundedDistance2D(from, at);
            });
    }
    const std::vector<int> shares = ShareOutPlaces(ways);
    for (size_t i = 0; i < group.size(); i++)
        if (shares[i] < std::ssize(places))
            group[i].cell = places[shares[i]];
    return group;
}
