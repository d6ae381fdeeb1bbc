// What somebody does below the city and in places far away.

#include "campaign/GameState.h"
#include "campaign/LevelType.h"
#include "map/RouteFinder.h"
#include "map/SearchMarks.h"
#include "map/ZoneMap.h"
#include "mission/level/Cars.h"
#include "mission/level/DoorTable.h"
#include "mission/level/Level.h"
#include "mission/level/LevelVariables.h"
#include "mission/level/PlayfieldAnims.h"
#include "mission/location/Exits.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Nests.h"
#include "mission/objective/WantedItems.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/Hits.h"
#include "mission/weapons/WorldItems.h"
#include "support/CarefulPlayer.h"

#include <algorithm>

// --- Nests.

// Whoever has the heart goes to the nest with the others, and holds it out.
bool CarefulPlayer::OpenNest()
{
    constexpr int MISSION_ITEM = 1;
    // False means that there is nothing to do here, so a caller can turn to something else; true
    // means that the deed is under way, even on a call that gives no order. The other deeds below
    // answer in the same way.
    const MissionProgress& progress = m_Location.m_Progress;
    if (progress.isOpen || progress.nest == -1)
        return false;
    const auto carrier =
        std::ranges::find_if(m_Squad, [this](int soldier) { return FindHeart(soldier) != -1; });
    if (carrier == m_Squad.end())
        return false;
    const CellPoint floor = g_lpSprite->GetCell(progress.nest);
    // The nest's own cell is taken as the floor, and people stand one level above it. Orders name
    // the floor again, hence the z - 1 in the order below, as in the moves further down.
    const CellPoint place = FindPlaceNear({floor.x, floor.y, floor.z + 1}, {});
    if (!HasCome(m_Squad, place, 6) || !IsFree(*carrier))
        return true;
    const int heart = FindHeart(*carrier);
    // This takes at least two calls: one has him take the heart in hand, and a later one, which
    // finds it there, has him use it. Until the first order has been carried out, the same one is
    // given again whenever he is free.
    if (Soldier(*carrier).ItemInHand != heart)
        Post(COMMAND_HOLD_ITEM, {*carrier, heart});
    else
        WorkAt(*carrier, COMMAND_USE_HELD_ITEM, {place.x, place.y, place.z - 1}, MISSION_ITEM);
    return true;
}

// The number of the heart that he has, or -1. The one in his hand goes before any in his
// inventory, so OpenNest does not ask him to swap one heart for another.
int CarefulPlayer::FindHeart(int soldier) const
{
    const SoldierRecord& record = Soldier(soldier);
    const auto item = std::ranges::find_if(record.Inventory, IsHeart);
    return IsHeart(record.ItemInHand) ? record.ItemInHand : item == record.Inventory.end() ? -1 : *item;
}

// The nearest place from which somebody sees the giant and fires, but out of her reach.
CellPoint CarefulPlayer::FindPlaceBefore(const Enemy& giant) const
{
    // World units become whole cells here, rounded down. The square that is searched has corners
    // farther off than IN_SIGHT, so each cell is measured again below. Only her own level is
    // searched.
    constexpr int FARTHEST = IN_SIGHT / CELL_SIZE;
    const WorldPoint at = MiddleOfSprite(SpriteOf(giant));
    const CellPoint middle = PlaceOf(giant);
    std::vector<CellPoint> places;
    for (int y = middle.y - FARTHEST; y <= middle.y + FARTHEST; y++)
        for (int x = middle.x - FARTHEST; x <= middle.x + FARTHEST; x++)
        {
            const CellPoint cell{x, y, middle.z};
            const WorldPoint floor = FloorCentre(cell);
            const int distance = DistanceBetweenPoints(floor, at);
            // Both limits are strict: a cell exactly at the reach of the scythes, or exactly at
            // IN_SIGHT, is left out. The line of sight is asked last, only for cells that have
            // passed all the rest.
            if (distance > Scythes() && distance < IN_SIGHT && CMonster::CanStandOn(cell) &&
                m_Location.CanSquadReach(cell) && !IsDangerous(cell) && IsChestInView(floor, at))
                places.push_back(cell);
        }
    // With no fitting cell the answer is her own place, so KillRuler still has a goal to send them
    // to.
    return places.empty() ? middle : NearestOf(places);
}

// The Matriarch or a Tetrarch: all others are left alone as long as they keep away.
bool CarefulPlayer::KillRuler()
{
    const std::vector<Enemy> enemies = FindEnemies();
    const auto isRuler = [this](const Enemy& enemy)
    {
        const int type = m_Location.m_pMonsters->m_Records[enemy.record].MonsterType;
        return type == MONSTER_MATRIARCH || type == MONSTER_TETRARCH;
    };
    const auto ruler = std::ranges::find_if(enemies, isRuler);
    if (ruler == enemies.end())
        return false;
    // The place is worked out anew on each call, so the goal follows her when she moves.
    GoOn(m_Squad, FindPlaceBefore(*ruler));
    return true;
}

// One of them steps into the light before the Mind.
bool CarefulPlayer::StepIntoLight()
{
    // This is where somebody stands, so the order below names the floor at level 0.
    constexpr CellPoint LIGHT{75, 75, 1};
    constexpr int LAST_ZONE = 2;
    if (g_lpLevel->m_nZone != LAST_ZONE)
        return false;
    // Whoever already has a victim is left to his fight. In the last zone the answer is true even
    // when nobody gets an order.
    if (HasCome(m_Squad, LIGHT, 6))
        if (const int soldier = Nearest(m_Squad, LIGHT); IsFree(soldier) && !Soldier(soldier).Victim)
            Post(COMMAND_MOVE, {Bit(soldier), LIGHT.x, LIGHT.y, LIGHT.z - 1});
    return true;
}

// They take the old weapons from their shelf, and lay one on each side of whom these keep asleep. With the
// last one she wakes, so nobody else stands there.
bool CarefulPlayer::LayStones()
{
    constexpr int SHELVES = 0, TEMPLE = 1, MARKS = 4;
    if (g_lpLevel->m_nLevelType != LEVEL_MONASTERY_INSIDE)
        return false;
    if (g_lpLevel->m_nZone == SHELVES)
    {
        // Some have gone ahead with theirs.
        const auto squad =
            std::ranges::count_if(m_Location.m_pSquad->Soldiers(), [](const SoldierRecord& soldier)
                { return IsPlayersSoldier(soldier.SoldierKind) && !soldier.Dead; });
        // Each takes his share, rounded up so that the shares cover all four marks: with three
        // soldiers (4 + 3 - 1) / 3 = 2 each, with four 7 / 4 = 1. The lower bound of 1 keeps an
        // empty count from dividing by zero.
        if (TakeSupplies((MARKS + squad - 1) / std::max<std::ptrdiff_t>(squad, 1)))
            return true;
    }
    const std::vector<CellPoint> marks = FindMarksWithoutStone();
    const auto carrier =
        std::ranges::find_if(m_Squad, [this](int soldier) { return FindSupply(soldier) != -1; });
    const int here = g_lpLevel->m_nZone;
    // In the temple the work ends when no mark is left bare. Elsewhere it waits until the temple
    // has been visited.
    if (here == TEMPLE ? marks.empty() : !g_lpLevel->m_Zones[TEMPLE].visited)
        return false;
    // This has to come before the carrier is used below, since there may be none. At the shelves
    // themselves there is nowhere to go back to, so the answer is false.
    if (carrier == m_Squad.end()) // somebody has fallen with his
        return here != SHELVES && GoToZone([](int zone) { return zone == SHELVES; });
    if (here != TEMPLE)
        return GoToZone([](int zone) { return zone == TEMPLE; });
    constexpr int AWAY = 12;
    const CellPoint mark = NearestOf(marks);
    Team others = m_Squad;
    // Only those within 12 cells of the mark are sent off. The carrier stays, and those who are
    // farther away get no order.
    std::erase_if(others, [&](int soldier) { return soldier == *carrier || !IsNear(soldier, mark, AWAY); });
    if (!others.empty())
        GoOn(others, m_Location.m_Deployed);
    // Only the carrier has to come near; to wait for the whole squad would bring back those who
    // were just sent away.
    if (HasCome({*carrier}, mark, 6))
        WorkAt(*carrier, COMMAND_LAY_OR_TAKE, {mark.x, mark.y, mark.z - 1}, FindSupply(*carrier));
    return true;
}

// --- From zone to zone.

static bool IsInSubmarineBase()
{
    return g_lpLevel->m_nLevelType == LEVEL_SUBMARINE_BASE;
}

// Whatever they are for, he tries each of them once. Where two lie side by side, two step on them; in the
// base everybody takes one of the same number.
bool CarefulPlayer::StepOnPlates()
{
    constexpr TypeSet PLATES{CELL_SWITCH_UP, CELL_SWITCH_DOWN};
    std::vector<CellPoint> plates;
    const MapGrid& grid = m_Location.m_pZoneMap->grid;
    for (int i = 0; i < MAP_CELLS; i++)
        if (const CellPoint place = CellOfPlace(i);
            PLATES.Has(grid.Cells()[i].type) && std::ranges::find(m_Tried, place) == m_Tried.end())
            plates.push_back(place);
    // A plate behind a closed door is passed over but not noted as tried, so it is looked at again
    // once the way is open.
    std::erase_if(plates, [this](const CellPoint& plate) { return IsShut(plate); });
    if (plates.empty())
        return false;
    const CellPoint first = NearestOf(plates);
    if (!HasCome(m_Squad, first, 6))
        return true;
    const auto distance = [&](const CellPoint& plate)
    { return std::abs(plate.x - first.x) + std::abs(plate.y - first.y); };
    const auto number = [&](const CellPoint& plate) { return grid.At(plate.x, plate.y, plate.z - 1).link; };
    constexpr int ONE_ROOM = 6;
    // Distance is counted along x and y together. With the first plate at (10, 10), one at (11,
    // 10) stays and one at (14, 10) goes, unless this is the base and both have the same number:
    // then 4 is within the 6 of one room.
    std::erase_if(plates,
        [&](const CellPoint& plate)
        {
            const bool isForAll = IsInSubmarineBase() && number(plate) == number(first);
            return distance(plate) > (isForAll ? ONE_ROOM : 1) || plate.z != first.z;
        });
    // The first plate has distance 0 and so stays in front. The cut below then drops the farthest
    // ones when there are more plates than soldiers; those remain untried for a later call.
    std::ranges::stable_sort(plates, {}, distance);
    plates.resize(std::min(plates.size(), m_Squad.size()));
    bool areDown = true;
    Team free = m_Squad;
    for (const CellPoint& plate : plates)
    {
        // Each plate takes its nearest soldier out of the team, so nobody gets two. The team
        // cannot run out, as there are no more plates than soldiers.
        const int soldier = Nearest(free, plate);
        std::erase(free, soldier);
        const bool isThere = Cell(soldier) == plate;
        areDown &= isThere;
        if (!isThere && IsFree(soldier))
            Post(COMMAND_MOVE, {Bit(soldier), plate.x, plate.y, plate.z - 1});
    }
    // The plates count as tried only when one call finds somebody on each of them. Whoever arrives
    // early gets no new order from here and waits for the others.
    if (areDown)
        m_Tried.insert(m_Tried.end(), plates.begin(), plates.end());
    return true;
}

// One stands on the plate that holds it out, until somebody has reached the plate beyond.
bool CarefulPlayer::CrossBridges()
{
    constexpr int FIRST_PLATE = 9;
    const std::span<const MapCell> cells = m_Location.m_pZoneMap->grid.Cells();
    const auto findPlate = [&cells](int number)
    {
        const auto plate = std::ranges::find_if(cells,
            [number](const MapCell& cell) {
                return cell.link == number && (cell.type == CELL_SWITCH_UP || cell.type == CELL_SWITCH_DOWN);
            });
        const auto index = static_cast<int>(plate - cells.begin());
        return CellOfPlace(index);
    };
    for (const DoorRecord& bridge : g_lpDoors->m_Records)
    {
        // Two plates share one variable: bridge 9 reads the first, (9 - 9) / 2 = 0, and bridge 11
        // the second, (11 - 9) / 2 = 1. The kind is checked before that, so the number of some
        // other door is not used for it. A bridge whose variable is set needs no more work.
        if (g_lpLevel->m_nLevelType != LEVEL_MAYA || bridge.kind != MAYA_PLATFORM ||
            g_lpLevel->m_aLevelVars[MAYA_BRIDGES_OUT + (bridge.id - FIRST_PLATE) / 2] != 0)
            continue;
        const CellPoint plate = findPlate(bridge.id), beyond = findPlate(bridge.id + 1);
        // Some may have crossed it while somebody held it out.
        if (std::ranges::none_of(m_Squad, [&](int soldier) { return CanWalk(soldier, plate); }))
            continue;
        if (!HasCome(m_Squad, plate, 6))
            return true;
        const int holder = Nearest(m_Squad, plate);
        const bool isHeld = Cell(holder) == plate;
        Team others = m_Squad;
        std::erase(others, holder);
        // Until the plate is held, the holder himself is the one to walk. After that it is whoever
        // of the others is nearest to the far plate, while the holder gets no order that would
        // take him off. Somebody alone stays the holder.
        const int walker = isHeld && !others.empty() ? Nearest(others, beyond) : holder;
        const CellPoint& goal = walker == holder ? plate : beyond;
        // The far plate can be walked to only when the bridge is out, so the walker gets no order
        // before that.
        if (IsFree(walker) && Cell(walker) != goal && CanWalk(walker, goal))
            Post(COMMAND_MOVE, {Bit(walker), goal.x, goal.y, goal.z - 1});
        return true;
    }
    return false;
}

// The places where somebody stands on such cells, one level above the cells themselves, in the
// order of the map. To read a cell's link, a caller has to go down one level again, as ThrowSwitch
// does.
std::vector<CellPoint> CarefulPlayer::FindFloors(int type) const
{
    std::vector<CellPoint> floors;
    const std::span<const MapCell> cells = m_Location.m_pZoneMap->grid.Cells();
    for (int i = 0; i < MAP_CELLS; i++)
        if (cells[i].type == type)
            floors.push_back(CellOfPlace(i));
    return floors;
}

// Only whether there is a route counts, from where the soldier has his foothold; the route itself
// is dropped. CrossBridges and ThrowSwitch use this to tell who is on which side.
bool CarefulPlayer::CanWalk(int soldier, const CellPoint& goal) const
{
    CRouteFinder finder(*m_Location.m_pZoneMap);
    Route route;
    return finder.FindRoute({.start = m_Location.m_pSquad->FindFoothold(soldier), .goal = goal}, route);
}

// One of them floats over, throws it until the way is open, and comes back.
bool CarefulPlayer::ThrowSwitch()
{
    constexpr int REACTOR = 10, PLATES = 11, HAND = 4;
    constexpr int TOWARDS_MINUS_Y = 1;
    const auto& variables = g_lpLevel->m_aLevelVars;
    const std::vector<CellPoint> floors = FindFloors(CELL_MOVING_FLOOR);
    if (!IsInSubmarineBase() || floors.empty() || variables[BASE_SILO_PLATES] < PLATES)
        return false;
    std::vector<CellPoint> switches = FindFloors(CELL_SWITCH_UP);
    std::erase_if(switches, [this](const CellPoint& place)
        { return m_Location.m_pZoneMap->grid.At(place.x, place.y, place.z - 1).link != REACTOR; });
    if (switches.empty())
        return true; // it is being thrown
    // He stands one cell further along y than the switch, facing minus y, and four levels below
    // the place found for it. A switch found at (20, 30, 6) gives (20, 31, 2), which the order
    // below packs as 256 * 20 + 31 = 5151.
    const CellPoint before{switches[0].x, switches[0].y + 1, switches[0].z - HAND};
    const auto there = std::ranges::find_if(m_Squad, [&](int soldier) { return CanWalk(soldier, before); });
    const bool isDone = variables[BASE_REACTOR_OPEN] != 0;
    // An open reactor is not enough: the deed goes on until nobody is left on the far side.
    if (isDone && there == m_Squad.end())
        return false;

    // Whoever is already across does the work, so that no second one is sent. Only when nobody is
    // there does the first of the squad go, after all have gathered at the floor.
    const int soldier = there == m_Squad.end() ? m_Squad.front() : *there;
    if (there == m_Squad.end() && !HasCome(m_Squad, floors[0], 6))
        return true;
    if (!IsFree(soldier))
        return true;
    // Whoever has come back with the floor has to leave it first.
    const auto rider = std::ranges::find(m_Squad, floors[0], [this](int mate) { return Cell(mate); });
    if (rider != m_Squad.end() && *rider != soldier)
    {
        GoOn({*rider}, m_Location.m_Deployed);
        return true;
    }
    SelectAll();
    // The move to the floor serves both ways: over, when nobody is there yet, and back, when the
    // switch has been thrown.
    if (!isDone && there != m_Squad.end())
        Post(COMMAND_GO_TO_SWITCH, {soldier, 256 * before.x + before.y, 1, TOWARDS_MINUS_Y});
    else
        Post(COMMAND_MOVE, {Bit(soldier), floors[0].x, floors[0].y, floors[0].z - 1});
    return true;
}

// Brings all to the lift and gives each a cell of his own: the first soldier the first cell, the
// second the second. The pairs stay the same from call to call as long as the squad and the cells
// do, so nobody is sent to and fro.
bool CarefulPlayer::RideLift()
{
    std::vector<CellPoint> floors = FindFloors(CELL_LIFT);
    if (floors.empty() || !CanWalk(m_Squad.front(), floors[0]))
        return false;
    if (!HasCome(m_Squad, floors[0], 6))
        return true;
    for (size_t i = 0; i < m_Squad.size(); i++)
        if (const CellPoint& place = floors.at(i); IsFree(m_Squad[i]) && Cell(m_Squad[i]) != place)
            Post(COMMAND_MOVE, {Bit(m_Squad[i]), place.x, place.y, place.z - 1});
    return true;
}

// What the place itself has put there, to keep a way shut.
bool CarefulPlayer::Demolish()
{
    constexpr int GOOD_DISTANCE = 7;
    const auto isObstacle = [](int slot)
    {
        const SpriteSlot& sprite = g_lpSprite->Slot(slot);
        const bool feedsField = g_lpGameState->m_nMission == MISSION_SHIP &&
                                sprite.spriteClass == EVENT_CLASS_FIXTURE &&
                                g_lpPlayfieldAnims->IsFirstAnimation(slot);
        return sprite.inUse && !sprite.hidden &&
               (sprite.spriteClass == EVENT_CLASS_DOOR_OBJECT ||
                   sprite.spriteClass == EVENT_CLASS_MISSION_OBJECT || feedsField);
    };
    std::vector<int> things;
    for (const auto& car : g_lpCars->m_Cars)
        if (car->m_Shape.type == BRASS_GENERATOR && car->IsWhole())
            things.push_back(car->FirstSprite());
    // The search ends with the first slot that fits, so the choice of the nearest below matters
    // only among several generators.
    for (int slot = 0; slot < SPRITE_SLOTS && things.empty(); slot++) // they shield all else
        if (isObstacle(slot))
            things.push_back(slot);
    if (things.empty())
        return false;
    const auto distance = [this](int slot)
    { return DistanceBetweenSprites(Soldier(m_Squad.front()).hSprite, slot); };
    const int thing = *std::ranges::min_element(things, {}, distance);
    CellPoint place = CellOfSprite(thing);
    place.z = std::min(place.z, g_lpSprite->GetCell(thing).z); // some hang over everybody's head
    const CellPoint beside = FindPlaceNear(place, {});         // it fills its own cell
    if (!HasCome(m_Squad, beside, GOOD_DISTANCE))
        return true;
    SelectAll();
    const HitRow& row = FindHitRow(g_lpSprite->Slot(thing).spriteClass);
    // Cars are aimed at by their number among the cars, all else by its sprite slot.
    const int target = row.attack == COMMAND_FIRE_AT_CAR ? g_lpCars->FindBySprite(thing) : thing;
    // Target and tolerance share one number, the target in the upper part: 3 and 2 would make 256
    // * 3 + 2 = 770.
    for (const int soldier : m_Squad)
        if (IsFree(soldier))
            Post(row.attack, {Bit(soldier), 256 * row.target + row.tolerance, target});
    return true;
}

// Nobody gets through a door before something has opened it, but for airlocks: they open before whoever
// comes.
bool CarefulPlayer::IsShut(const CellPoint& goal) const
{
    // In the base some are alone beyond a chasm.
    return std::ranges::all_of(std::span(m_Squad).first(IsInSubmarineBase() ? 1 : m_Squad.size()),
        [&](int soldier) { return IsShut(soldier, goal); });
}

// Follows the soldier's route cell by cell and looks for a closed one. No route at all counts as
// shut too.
bool CarefulPlayer::IsShut(int soldier, const CellPoint& goal) const
{
    const MapGrid& grid = m_Location.m_pZoneMap->grid;
    Route route;
    CellPoint at = m_Location.m_pSquad->FindFoothold(soldier);
    int plate = -1; // the number of that on which he would step
    if (!FindWay(at, goal, route))
        return true;
    for (int node = 0; node < ROUTE_WAYPOINTS && route.WaypointX[node] != -1; node++)
    {
        const CellPoint next = route.Waypoint(node);
        // The longer side gives the number of steps, so no cell on the way is jumped over. From
        // (10, 10) to (13, 11) there are 3, through (11, 10) and (12, 10). The 1 avoids a division
        // by zero when the waypoint has the same x and y.
        const int steps = std::max({std::abs(next.x - at.x), std::abs(next.y - at.y), 1});
        int lastX = at.x, lastY = at.y; // nobody squeezes past the end of a door
        for (int step = 0; step <= steps; step++)
        {
            const int x = at.x + (next.x - at.x) * step / steps, y = at.y + (next.y - at.y) * step / steps;
            const MapCell& floor = grid.At(x, y, next.z - 1);
            // Matters on a slanting step: from (12, 10) to (13, 11) it looks at (12, 11) and (13,
            // 10). On a straight step these are the cell itself and the one before.
            const bool isCorner =
                !IsInSubmarineBase() && (grid.GetCellType(lastX, y, next.z) == CELL_CLOSED ||
                                            grid.GetCellType(x, lastY, next.z) == CELL_CLOSED);
            lastX = x;
            lastY = y;
            // Each open cell sets the number anew, to -1 where there is no plate. In the base a
            // closed cell is passed only when its link is the number of the plate just before it.
            // Closed cells leave the number as it is, so a door may be several cells thick.
            if (grid.GetCellType(x, y, next.z) != CELL_CLOSED && !isCorner)
                plate = floor.type == CELL_SWITCH_UP || floor.type == CELL_SWITCH_DOWN ? floor.link : -1;
            else if (!IsInSubmarineBase() || grid.At(x, y, next.z).link != plate)
                return true;
        }
        at = next;
    }
    return false;
}

// Nothing when there is none, or a door before it.
std::optional<CellPoint> CarefulPlayer::FindWayOut(int exit) const
{
    std::vector<CellPoint> cells;
    const MapGrid& grid = m_Location.m_pZoneMap->grid;
    for (const DeploymentPoint& point : m_Location.m_pZoneMap->deployment.OfKind(exit))
        if (const CellPoint cell{point.x, point.y, point.level}; FindExit(grid, cell) == exit)
            cells.push_back(cell);
    // Only the nearest cell of the exit is tried: if that one is shut, the exit counts as shut.
    if (cells.empty() || IsShut(NearestOf(cells)))
        return {};
    return NearestOf(cells);
}

// False only when FindWayOut finds nothing. While the squad is still gathering, or all are busy,
// the answer is true and no order to leave is given.
bool CarefulPlayer::LeaveBy(int exit)
{
    const std::optional<CellPoint> way = FindWayOut(exit);
    if (!way)
        return false;
    if (!HasCome(m_Squad, *way, 6))
        return true;
    SelectAll();
    for (const int soldier : m_Squad)
        if (IsFree(soldier))
            Post(COMMAND_LEAVE_BY_EXIT, {Bit(soldier), way->x, way->y, way->z - 1});
    return true;
}

bool CarefulPlayer::LeavePlace()
{
    if (LeaveBy(EXIT_OF_PLACE))
        return true;
    // Reached only when the exit could not be used. A zone that has one is noted, so that Explore
    // can bring them back; a zone without one is not.
    if (!m_Location.m_pZoneMap->deployment.OfKind(EXIT_OF_PLACE).empty())
        m_ShutIn.insert(g_lpLevel->m_nZone);
    return false;
}

// To the nearest such zone behind those that he knows.
bool CarefulPlayer::GoToZone(const std::function<bool(int)>& isRight)
{
    const std::vector<ZoneRecord>& zones = g_lpLevel->m_Zones;
    const int here = g_lpLevel->m_nZone;
    struct Way
    {
        int zone;
        int firstExit;
    };
    // This list is both the queue of the search and the record of the zones found. It grows at its
    // end, so zones stand in the order of how many passages away they are.
    std::vector<Way> ways{{here, NO_EXIT}};
    const auto isKnown = [&ways](int zone) { return std::ranges::count(ways, zone, &Way::zone) != 0; };
    for (size_t i = 0; i < ways.size(); i++)
        for (int link = 0; link < ZONE_LINKS; link++)
        {
            // A copy, because the push_back below may move the list's contents while they are
            // still needed.
            const auto [from, firstExit] = ways[i];
            const int to = zones[from].links[link], exit = zones[from].exitCodes[link];
            // A zone not yet visited can be a goal but not a way through: nothing is followed
            // beyond it.
            if (to == -1 || isKnown(to) || (from != here && !zones[from].visited))
                continue;
            // Doors can be checked only in the zone where they are now. A shut one is noted for
            // Explore, whoever called, and its zone may still be found by another way.
            if (from == here && !FindWayOut(exit))
                m_ShutIn.insert(here);
            else
                ways.push_back({to, from == here ? exit : firstExit});
        }
    const auto way =
        std::ranges::find_if(ways, [&](const Way& to) { return to.zone != here && isRight(to.zone); });
    // Takes them one zone further at most; the search starts afresh from there on a later call.
    return way != ways.end() && LeaveBy(way->firstExit);
}

// Where he has not been yet; else back to where he has stood before a door.
bool CarefulPlayer::Explore()
{
    // The second search runs only when the first gets nobody on the way. By then the first has
    // already noted this zone if one of its exits is shut.
    return GoToZone([](int zone) { return !g_lpLevel->m_Zones[zone].visited; }) ||
           GoToZone([this](int zone) { return m_ShutIn.contains(zone); });
}
