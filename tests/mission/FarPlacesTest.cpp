/*
 * Plays whole missions in far-off places without a screen, posting the same commands a player's
 * clicks would give, running turns and then checking the map, the level variables and the squad. A
 * table of journeys drives one parameterised walk from zone to zone, while the single tests below
 * pick out one mechanism each, such as airlocks, bridges, teleporters or lifts. Both lean on one
 * fixture, whose helpers shoot what bars the way, press plates and leave by an exit. Every test
 * calls Start first, since the helpers read the location, level and sprites of the mission that is
 * running. Orders take effect only while turns run, so each Post needs a Run behind it.
 */
#include "campaign/ItemNumber.h"
#include "campaign/LevelType.h"
#include "campaign/MissionNumber.h"
#include "interface/MapOrders.h"
#include "map/RouteFinder.h"
#include "mission/level/Cars.h"
#include "mission/level/DoorTable.h"
#include "mission/level/LevelTypes.h"
#include "mission/level/LevelVariables.h"
#include "mission/level/SwitchRules.h"
#include "mission/location/Exits.h"
#include "mission/location/MissionSave.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/GoalsLeft.h"
#include "mission/objective/WantedItems.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierLifts.h"
#include "mission/weapons/Hits.h"
#include "mission/weapons/WorldItems.h"
#include "services/GameFlags.h"
#include "support/MissionHost.h"

namespace
{

// A place of the sample data far from home: by which exits the squad goes, and where it is in the end.
struct Journey
{
    int mission;
    int levelType;
    uint32_t seed;
    // Kinds of deployment point, handed to LeaveBy one after the other. Only the last may end the
    // stay in the place, because the test demands TICK_GOES_ON before each further exit.
    std::vector<int> exits;
    // What the last exit yields. TICK_GOES_ON means that the journey ends in another zone of the
    // same place.
    TickResult result;
    // Compared with the game's location kind at the end. It equals levelType where the squad has
    // not gone on to another location, as in the temple row with 17 and 17.
    int nextType;
};
const Journey JOURNEYS[] = {
    {MISSION_SUBMARINE_BASE, 1, 1, {19, 19, 19, 20, EXIT_OF_PLACE}, TICK_NEXT_LOCATION, 0},
    {MISSION_SUBMARINE_BASE, 1, 2, {19, 20, 20, 20, EXIT_OF_PLACE}, TICK_NEXT_LOCATION, 0},
    // Into temples and out again: their doors close behind the squad and open as before.
    {MISSION_MAYA, 17, 1, {19, 23, 27, 23, 27, 19, 20, 24, 28, 20}, TICK_GOES_ON, 17},
    {MISSION_MONASTERY, 14, 1, {21, 21, 19, 20, EXIT_OF_PLACE}, TICK_NEXT_LOCATION, 15},
    {MISSION_MONASTERY, 15, 1, {23, 24, 25, 25, 26, 26, 27}, TICK_GOES_ON, 15},
    {MISSION_SHIP, 26, 1, {EXIT_OF_PLACE}, TICK_OVER, 26},
    {MISSION_SHIP, 27, 2, {EXIT_OF_PLACE}, TICK_OVER, 27},
};

// Adds to the host what a squad needs to get through a zone. The helpers report failures through
// EXPECT or ASSERT, and an ASSERT in a helper leaves only that helper, so the calling test goes
// on.
class FarPlaces : public MissionHost
{
protected:
    // The walks take thousands of turns among hostile creatures, and a dead soldier would fail
    // them for reasons that have nothing to do with the way.
    FarPlaces() { g_DebugChoice.squadUnhurt = true; }
    // The choices are global and would outlive the test, so all of them go back to their defaults
    // here.
    ~FarPlaces() override { g_DebugChoice = {}; }

    // Totems, generators and projectors, which hold up force fields and doors.
    void ShootAtThings()
    {
        // The damage is meant to finish a thing with one hit. The turns afterwards let it vanish
        // and let the level react before anybody walks on.
        constexpr int TOO_MUCH = 1000, TURNS_TO_FADE = 130;
        bool isAny = false;
        // Each slot is hit at most once in a call, so something that appears behind a destroyed
        // layer may need another call. Fixtures count as targets only on the ship; elsewhere they
        // are left alone.
        for (int slot = 0; slot < SPRITE_SLOTS; slot++)
            if (const int target = m_pSprites->Slot(slot).spriteClass;
                m_pSprites->Slot(slot).inUse &&
                (target == EVENT_CLASS_DOOR_OBJECT || target == EVENT_CLASS_MISSION_OBJECT ||
                    (target == EVENT_CLASS_FIXTURE && m_pGame->m_nMission == MISSION_SHIP)))
                isAny |= TakeHit({.slot = slot, .damage = TOO_MUCH, .kind = DAMAGE_TEARING});
        // Without a hit nothing has changed, and no turns are spent waiting.
        if (isAny)
            Run(TURNS_TO_FADE);
    }

    // All plates that open a way. Of two side by side each needs somebody.
    void PressPlates()
    {
        // Plates are told apart by the link number of their cell. Numbers up to 4 are pressed
        // everywhere, and 8 only in the Maya level; a plate with link 9 or 11, say, is left to the
        // test that wants it.
        constexpr int MOST_TURNS = 1500, LAST_DOOR = 4, BOULDER = 8;
        const MapGrid& grid = m_pLocation->m_pZoneMap->grid;
        for (int i = 0; i < MAP_CELLS; i++)
        {
            const CellPoint cell = MapGrid::PointAt(i);
            const bool isOfBoulder = m_pLevel->m_nLevelType == LEVEL_MAYA && grid.Cells()[i].link == BOULDER;
            // Plates already down or used are passed over, so a second call does nothing until a
            // plate has come up again.
            if (grid.Cells()[i].type != CELL_SWITCH_UP || (grid.Cells()[i].link > LAST_DOOR && !isOfBoulder))
                continue;
            // Neighbours in the grid's order differ by one in x. For plates at x 10 and 11 soldier
            // 0 goes to 10 and soldier 1 to 11, both before any waiting, as one alone might not be
            // enough. When the scan reaches the second, it is skipped if it is no longer up.
            const bool isPair = grid.Cells()[i + 1].type == CELL_SWITCH_UP;
            for (int soldier = 0; soldier <= int{isPair}; soldier++)
                Post(COMMAND_MOVE,
                    {static_cast<uint16_t>(1 << soldier), static_cast<uint16_t>(cell.x + soldier),
                        static_cast<uint16_t>(cell.y), static_cast<uint16_t>(cell.z)});
            // In the yards some only ask whether all is ready.
            const auto isPressed = [&]
            {
                // A plate normally has to become used, which is more than being stood upon. For
                // the monastery's yards and the boulder's plate, being down is enough.
                return grid.Cells()[i].type == CELL_SWITCH_USED ||
                       ((m_pLevel->m_nLevelType == LEVEL_MONASTERY || isOfBoulder) &&
                           grid.Cells()[i].type == CELL_SWITCH_DOWN);
            };
            // Stops at the first turn on which the plate is pressed, so the limit costs time only
            // when the way is blocked.
            for (int turn = 0; turn < MOST_TURNS && !isPressed(); turn++)
                Run(1);
            // An EXPECT, so that the scan goes on and the other plates are tried as well.
            EXPECT_TRUE(isPressed()) << "no way to the plate at " << cell.x << ", " << cell.y;
        }
    }

    // The first word of the command is a mask with one bit for each soldier: soldier 2 is sent
    // with 4. The z is that of the floor, one less than the z the squad reports for a soldier's
    // cell.
    void Send(int soldier, const CellPoint& floor)
    {
        Post(COMMAND_MOVE, {static_cast<uint16_t>(1 << soldier), static_cast<uint16_t>(floor.x),
                               static_cast<uint16_t>(floor.y), static_cast<uint16_t>(floor.z)});
    }
    // In the order of the map.
    std::vector<CellPoint> FindCells(int type, int link = -1)
    {
        // Holds copies of the points, so a list stays usable when the cells change type
        // afterwards. With link -1 the type alone decides.
        std::vector<CellPoint> found;
        const std::span<const MapCell> cells = m_pLocation->m_pZoneMap->grid.Cells();
        for (int i = 0; i < MAP_CELLS; i++)
            if (cells[i].type == type && (link == -1 || cells[i].link == link))
                found.push_back(MapGrid::PointAt(i));
        return found;
    }
    // Four soldiers on as many cells.
    void SpreadOver(const std::vector<CellPoint>& floors)
    {
        // Soldier i takes floors[i], so any other number of cells would leave somebody without a
        // place or a cell without a soldier.
        ASSERT_EQ(floors.size(), 4u);
        for (int i = 0; i < 4; i++)
            Send(i, floors[i]);
        Run(900);
    }

    // One click, and another now and then.
    TickResult LeaveBy(int kind)
    {
        // The order is given at turns 0, 300, 600 and so on, at most 20 times, because a soldier
        // may be held up or lose his order on the way.
        constexpr int MOST_TURNS = 6000, PATIENCE = 300;
        const std::span<const DeploymentPoint> points = m_pLocation->m_pZoneMap->deployment.OfKind(kind);
        EXPECT_FALSE(points.empty()) << "no way " << kind << " on " << m_pLevel->Zone().mapName;
        // TICK_OVER makes callers that expect the game to go on stop here, instead of walking on
        // from the wrong zone.
        if (points.empty())
            return TICK_OVER;
        // A change of zone does not show in the tick result, which stays TICK_GOES_ON, so the old
        // number is kept for comparison. The loop ends as soon as it differs, before the points of
        // the old zone are used again.
        const int zone = m_pLevel->m_nZone;
        TickResult result = TICK_GOES_ON;
        for (int turn = 0; turn < MOST_TURNS && result == TICK_GOES_ON && m_pLevel->m_nZone == zone; turn++)
        {
            // 15 is the mask of all four soldiers. Exit points carry the level above the floor,
            // hence the minus one.
            if (turn % PATIENCE == 0)
                Post(COMMAND_LEAVE_BY_EXIT,
                    {15, static_cast<uint16_t>(points[0].x), static_cast<uint16_t>(points[0].y),
                        static_cast<uint16_t>(points[0].level - 1)});
            result = Run(1);
        }
        // A squad that is stuck also returns TICK_GOES_ON. This check is what tells it from one
        // that has reached the next zone.
        EXPECT_TRUE(result != TICK_GOES_ON || m_pLevel->m_nZone != zone)
            << "nobody gets out by " << kind << " of " << m_pLevel->Zone().mapName;
        return result;
    }
};

// Joins the helpers to a Journey as parameter, so that the single tests can use FarPlaces without
// one.
class FarPlacesTest : public FarPlaces, public testing::WithParamInterface<Journey>
{
};

// In each zone things are shot before plates are pressed, as force fields and doors may stand
// between the squad and a plate. Only then does the squad leave.
TEST_P(FarPlacesTest, TheSquadFindsItsWayThrough)
{
    const Journey& journey = GetParam();
    Start({.mission = journey.mission, .levelType = journey.levelType, .seed = journey.seed});
    TickResult result = TICK_GOES_ON;
    for (const int exit : journey.exits)
    {
        ASSERT_EQ(result, TICK_GOES_ON);
        ShootAtThings();
        PressPlates();
        result = LeaveBy(exit);
        // Nobody may be lost on a change of zone. After an exit that ends the stay the squad is
        // not looked at any more.
        for (int i = 0; i < 4 && result == TICK_GOES_ON; i++)
            ASSERT_TRUE(m_pLocation->m_pSquad->Soldiers()[i].Present) << "left behind before " << exit;
    }
    EXPECT_EQ(result, journey.result);
    EXPECT_EQ(m_pGame->m_nLocationKind, journey.nextType);
}

using SubmarineBaseTest = FarPlaces;
// Number of the zone in which the airlock and teleporter tests start directly, without walking
// through the pen.
constexpr int CONTROL_ROOM = 2;

// Plays the base from its gate to the lift, with each step depending on the one before, so most
// checks are ASSERTs that end the test at the first closed way.
TEST_F(SubmarineBaseTest, OpensStepByStep)
{
    constexpr int GATE = 2, REACTOR_SWITCH = 10;
    Start({.mission = MISSION_SUBMARINE_BASE, .levelType = LEVEL_SUBMARINE_BASE});
    SpreadOver(FindCells(CELL_SWITCH_UP, GATE));
    ASSERT_EQ(LeaveBy(19), TICK_GOES_ON);
    for (const int exit : {20, 21, 21, 22, 22}) // through the pen, and into both silos
    {
        // Plates are pressed only before exit 20 and in zones above 2. In the other zones passed
        // here the squad simply walks on.
        if (exit == 20 || m_pLevel->m_nZone > 2)
            PressPlates();
        ASSERT_EQ(LeaveBy(exit), TICK_GOES_ON);
    }

    // One goes over the chasm and throws the switch twice.
    const std::vector<CellPoint> floor = FindCells(CELL_MOVING_FLOOR);
    const std::vector<CellPoint> hand = FindCells(CELL_SWITCH_UP, REACTOR_SWITCH);
    // The indices below rely on exactly one moving floor and one switch with that number.
    ASSERT_EQ(floor.size(), 1u);
    ASSERT_EQ(hand.size(), 1u);
    Send(0, floor[0]);
    Run(900);
    for (int i = 0; i < 2; i++)
    {
        constexpr uint16_t TOWARDS_MINUS_Y = 1;
        // He stands one cell further in y than the switch and therefore faces towards minus y.
        // Level 1 is given twice, here and as the third word of the command.
        const CellPoint below{hand[0].x, hand[0].y + 1, 1};
        Post(COMMAND_GO_TO_SWITCH, {0, static_cast<uint16_t>(PackedCell(below)), 1, TOWARDS_MINUS_Y});
        Run(500);
    }
    // Checked after both throws, so it is the state they leave together that counts.
    EXPECT_EQ(m_pLevel->m_aLevelVars[BASE_REACTOR_OPEN], 1);
    // The moving floor is looked up again instead of taken from the list above, which holds its
    // place from before the switch was thrown.
    Send(0, FindCells(CELL_MOVING_FLOOR)[0]);
    Run(900);
    ASSERT_EQ(LeaveBy(23), TICK_GOES_ON);

    // All four have to stand on the lift before the exit of the place will take them to the next
    // location.
    SpreadOver(FindCells(CELL_LIFT));
    EXPECT_EQ(LeaveBy(EXIT_OF_PLACE), TICK_NEXT_LOCATION);
}

// Eggs behind shields, or the plague's generator behind its shells: when the last one is gone, a door opens
// in the zone from which all ways lead.
using HivesTest = FarPlaces;
// Runs the same steps for three hives, each with a fresh Start. The variable for the door must
// stay 0 while shields hold and become 1 after the last egg or shell.
TEST_F(HivesTest, OpenTheWayToTheirTetrarch)
{
    constexpr int EGG_ROOM = 1, PLAGUE_ROOM = 5; // groups of creatures
    for (const int levelType : {20, 21, 22})
    {
        SCOPED_TRACE(levelType);
        Start({.mission = MISSION_HIVE, .levelType = levelType});
        const ZoneRecord& first = m_pLevel->m_Zones[0];
        // links and exitCodes run in parallel: if the third link leads to a zone with the wanted
        // group, the way there is exitCodes[2]. It reads zone 0, from which the squad starts.
        const auto wayTo = [&](int group)
        {
            const auto link = std::ranges::find_if(
                first.links, [&](int zone) { return m_pLevel->m_Zones[zone].monsterGroup == group; });
            return first.exitCodes[link - first.links.begin()];
        };
        // Looks for door 13 among the doors of the zone that is loaded, and then at the map cell
        // where it stands. The answer makes sense only in the first zone, so it is asked before
        // leaving and after coming back.
        const auto isDoorOpen = [&]
        {
            const auto door = std::ranges::find(g_lpDoors->m_Records, 13, &DoorRecord::id);
            return m_pLocation->m_pZoneMap->grid.GetCellType(
                       CellOf(door->at.x), CellOf(door->at.y), TruncatedLevel(door->at.z)) == CELL_EMPTY;
        };
        EXPECT_FALSE(isDoorOpen());
        const int toRoom = wayTo(levelType == LEVEL_LAST_HIVE ? PLAGUE_ROOM : EGG_ROOM);
        ASSERT_EQ(LeaveBy(toRoom), TICK_GOES_ON);
        ShootAtThings();
        EXPECT_EQ(m_pLevel->m_aLevelVars[HIVE_TETRARCH_DOOR], 0) << "in spite of the shields";
        // With these gone the shields have nothing to feed them; the turns that follow give them
        // time to go down before the next shots.
        for (const auto& generator : g_lpCars->m_Cars)
            generator->Destroy();
        Run(150);
        // Two rounds, because one round hits each sprite once and the plague's generator sits
        // behind shells.
        for (int layer = 0; layer < 2; layer++)
            ShootAtThings();
        EXPECT_EQ(m_pLevel->m_aLevelVars[HIVE_TETRARCH_DOOR], 1);
        // The same exit kind is used at both ends of the passage, so the number that led into the
        // room also leads back.
        ASSERT_EQ(LeaveBy(toRoom), TICK_GOES_ON);
        Run(50);
        EXPECT_TRUE(isDoorOpen());
        EXPECT_EQ(LeaveBy(wayTo(TETRARCH_GROUP)), TICK_GOES_ON);
    }
}

using LairTest = FarPlaces;
// Follows the ambush groups through three stages: they come out, a killed one is not sent out of
// the walls again, and with both plates used their number no longer grows.
TEST_F(LairTest, InitiatesComeOutOfItsWallsUntilTwoPlatesAreDown)
{
    constexpr int TURNS_BETWEEN = 64;
    Start({.mission = MISSION_LAIR, .levelType = LEVEL_LAIR, .hasBrood = true});
    const auto countOutside = []
    {
        return std::ranges::count_if(g_lpMonster->m_Groups,
            [](const MonsterGroup& group) { return group.Active && group.Trigger == TRIGGER_AMBUSH; });
    };
    Run(10 * TURNS_BETWEEN);
    EXPECT_GE(countOutside(), 2);

    // The dead sleep somewhere else in the lair, and don't come out of the walls once more.
    MonsterGroup& first = *std::ranges::find_if(g_lpMonster->m_Groups,
        [](const MonsterGroup& group) { return group.Active && group.Trigger == TRIGGER_AMBUSH; });
    // The group is held by reference, so the checks below see what the game makes of it after the
    // death of its member.
    g_lpMonster->TakeDamage(first.Members.front().Record, 10000, DAMAGE_TEARING, -1);
    Run(20);
    // One is alive again, but at a brood point and no longer at a wall.
    EXPECT_EQ(first.AliveCount, 1);
    EXPECT_EQ(g_lpZoneMap->deployment.points[first.DeploymentPoint].kind, POINT_BROOD);
    // Copied, since the group's own field is what might change. Five more intervals would be time
    // enough for another ambush.
    const int point = first.DeploymentPoint;
    Run(5 * TURNS_BETWEEN);
    EXPECT_EQ(first.DeploymentPoint, point);

    const std::vector<CellPoint> plates = FindCells(CELL_SWITCH_UP);
    ASSERT_EQ(plates.size(), 2u);
    const auto isOpen = [](const DoorRecord& door) { return door.openRequest; };
    EXPECT_TRUE(std::ranges::none_of(g_lpDoors->m_Records, isOpen));
    // Blows throw them back again and again.
    for (int tries = 0; tries < 50 && FindCells(CELL_SWITCH_USED).size() < 2; tries++)
    {
        for (int soldier = 0; soldier < 2; soldier++)
        {
            const CellPoint& plate = plates[soldier];
            m_pLocation->m_pSquad->PlaceSoldierAtCell(soldier, {plate.x + 1, plate.y + 1, plate.z});
            Send(soldier, plate);
        }
        Run(TURNS_BETWEEN);
    }
    EXPECT_TRUE(std::ranges::all_of(g_lpDoors->m_Records, isOpen));
    const auto outside = countOutside();
    Run(3 * TURNS_BETWEEN);
    // Fewer is allowed, as groups may still fall or leave; only a rise would mean that new ones
    // come out.
    EXPECT_LE(countOutside(), outside) << "the dead come back";
}

// Walks the whole squad through both doors of the lock with a single order and checks that
// everybody arrives behind the second one.
TEST_F(SubmarineBaseTest, AirlocksOpenToASquadForGood)
{
    constexpr int REACTOR_GATE = 10, CLEAR = 4;
    Start({.mission = MISSION_SUBMARINE_BASE, .levelType = LEVEL_SUBMARINE_BASE, .zone = CONTROL_ROOM});
    // The lock's doors stand one behind the other, each four cells wide.
    const std::vector<DoorRecord>& doors = g_lpDoors->m_Records;
    std::vector<CellPoint> leaves;
    // The gate to the reactor is of the same kind but no part of the lock, so it is left out by
    // its id. The order of the records matters: leaves[0] is taken as the near door and leaves[1]
    // as the far one.
    for (const DoorRecord& door : doors)
        if (door.kind == 6 && door.id != REACTOR_GATE)
            leaves.push_back({CellOf(door.at.x), CellOf(door.at.y), TruncatedLevel(door.at.z)});
    ASSERT_EQ(leaves.size(), 2u);
    const auto areShut = [&]
    {
        return std::ranges::all_of(leaves, [](const CellPoint& leaf)
            { return g_lpZoneMap->grid.GetCellType(leaf.x, leaf.y, leaf.z) == CELL_CLOSED; });
    };
    // Four cells before the near door, side by side in y to match its width. With the door at x 20
    // they stand at x 16.
    for (int soldier = 0; soldier < 4; soldier++)
        m_pLocation->m_pSquad->PlaceSoldierAtCell(
            soldier, {leaves[0].x - CLEAR, leaves[0].y + soldier, leaves[0].z - 1});
    Run(5);
    // Proves that the squad's mere presence at that distance does not open the lock; otherwise the
    // walk would show nothing.
    ASSERT_TRUE(areShut());
    const CellPoint beyond{leaves[1].x + CLEAR, leaves[1].y + 1, leaves[1].z - 1};
    Post(COMMAND_MOVE, {15, static_cast<uint16_t>(beyond.x), static_cast<uint16_t>(beyond.y),
                           static_cast<uint16_t>(beyond.z)});
    Run(400);
    for (int soldier = 0; soldier < 4; soldier++)
        EXPECT_GT(m_pLocation->m_pSquad->Cell(soldier).x, leaves[1].x + 1) << soldier;
    // areShut asks for both leaves, so this holds as soon as one of them is open.
    EXPECT_FALSE(areShut());
}

// Throws the first switch, expects the soldier in front of the second, and throws that one from
// where he has arrived. He is not placed anew in between, so the second check depends on the
// first.
TEST_F(SubmarineBaseTest, TeleportersLeadToEachOther)
{
    // The switch cells lie this many levels above the floor on which the soldier stands: a switch
    // at z 5 is thrown from floor 1.
    constexpr int HAND = 4;
    enum
    {
        TOWARDS_MINUS_Y = 1,
        TOWARDS_MINUS_X = 2
    };
    Start({.mission = MISSION_SUBMARINE_BASE, .levelType = LEVEL_SUBMARINE_BASE, .zone = CONTROL_ROOM});
    const CellPoint first = FindCells(CELL_SWITCH_UP, 8).at(0), second = FindCells(CELL_SWITCH_UP, 9).at(0);
    // The side on which he stands fits the heading: one cell further in y looks towards minus y,
    // and for the second switch one further in x looks towards minus x.
    const CellPoint beforeFirst{first.x, first.y + 1, first.z - HAND};
    const CellPoint beforeSecond{second.x + 1, second.y, second.z - HAND};
    m_pLocation->m_pSquad->PlaceSoldierAtCell(0, {beforeFirst.x, beforeFirst.y + 3, beforeFirst.z});
    Run(5);
    const auto throwSwitch = [&](const CellPoint& floor, uint16_t heading)
    {
        Post(COMMAND_GO_TO_SWITCH,
            {0, static_cast<uint16_t>(PackedCell(floor)), static_cast<uint16_t>(floor.z), heading});
        Run(300);
        const CellPoint cell = m_pLocation->m_pSquad->Cell(0);
        // The squad's cell is one level above the floor, so it is lowered by one to be comparable
        // with the floors computed above.
        return CellPoint{cell.x, cell.y, cell.z - 1};
    };
    EXPECT_EQ(throwSwitch(beforeFirst, TOWARDS_MINUS_Y), beforeSecond);
    EXPECT_EQ(throwSwitch(beforeSecond, TOWARDS_MINUS_X), beforeFirst);
}

// Asks the route finder instead of walking, so that a closed way shows at once and not after
// thousands of turns.
TEST_F(FarPlaces, ABoulderBarsTheWayUntilItsPlateSendsItOff)
{
    constexpr int TOMB = 6, INNERMOST = 27;
    Start({.mission = MISSION_MAYA, .levelType = LEVEL_MAYA, .zone = TOMB});
    Run(5);
    const DeploymentPoint& exit = m_pLocation->m_pZoneMap->deployment.OfKind(INNERMOST)[0];
    const auto isOpen = [&]
    {
        Route route;
        // Starts from soldier 1, as soldier 0 is the one sent to the plate. The goal keeps the
        // exit's own level, without the minus one that movement orders need.
        return m_pLocation->m_pRouteFinder->FindRoute(
            {.start = m_pLocation->m_pSquad->FindFoothold(1), .goal = {exit.x, exit.y, exit.level}}, route);
    };
    EXPECT_FALSE(isOpen());
    PressPlates();
    Run(150);
    EXPECT_TRUE(isOpen());
    // Whoever has missed it steps on the plate once more.
    constexpr int ONE_ROUND = 1500;
    Run(ONE_ROUND);
    EXPECT_FALSE(isOpen());
    const CellPoint cell = m_pLocation->m_pSquad->Cell(0);
    // He has to step off first: PressPlates passes over any plate that is not up, and would
    // otherwise do nothing.
    Send(0, {cell.x, cell.y + 2, cell.z - 1});
    Run(100);
    PressPlates();
    Run(150);
    EXPECT_TRUE(isOpen());
}

// Crosses by two plates, leaves the zone and returns, to show that the state of the bridges is
// kept with the zone and not made afresh.
TEST_F(FarPlaces, ABridgeIsFoundAsItWasLeft)
{
    constexpr int ABYSS = 8, PLATE = 11, BEYOND = 12, WAY_OUT = 29, WAY_IN = 25;
    Start({.mission = MISSION_MAYA, .levelType = LEVEL_MAYA, .zone = ABYSS});
    Run(5);
    // Fetched while the plate is still up. Once it is pressed, a search for raised plates no
    // longer finds it.
    const CellPoint beyond = FindCells(CELL_SWITCH_UP, BEYOND).at(0);
    const auto canCross = [&]
    {
        Route route;
        return m_pLocation->m_pRouteFinder->FindRoute(
            {.start = m_pLocation->m_pSquad->FindFoothold(2), .goal = {beyond.x, beyond.y, beyond.z + 1}},
            route);
    };
    EXPECT_FALSE(canCross());
    // The order counts: soldier 1 can reach the plate beyond only after soldier 0 has stepped on
    // the first one. Soldier 2, from whom the route is searched, stays where he is.
    for (const int soldier : {0, 1})
    {
        constexpr int MOST_TURNS = 2000, TO_SLIDE = 70;
        const int number = soldier == 0 ? PLATE : BEYOND;
        Send(soldier, FindCells(CELL_SWITCH_UP, number).at(0));
        for (int turn = 0; turn < MOST_TURNS && !FindCells(CELL_SWITCH_UP, number).empty(); turn += TO_SLIDE)
            Run(TO_SLIDE);
        Run(TO_SLIDE);
    }
    // The first argument is the index of a link in the present zone and the second its exit code,
    // so the way back uses the numbers of the neighbouring zone.
    ASSERT_TRUE(ChangeZone(0, WAY_OUT));
    ASSERT_TRUE(ChangeZone(1, WAY_IN));
    ASSERT_EQ(m_pLevel->m_nZone, ABYSS);
    Run(5);
    EXPECT_TRUE(canCross());
}

// His mates have crossed both bridges while he kept his place on the first plate, and have left.
TEST_F(FarPlaces, WhoeverHeldABridgeFollowsTheOthers)
{
    // MATES is the mask 2 + 4 + 8, that is soldiers 1 to 3, without soldier 0 on the plate.
    constexpr int ABYSS = 8, WAY_OUT = 29, MATES = 14, MOST_TURNS = 3000, TO_SLIDE = 70;
    constexpr int FIRST_BRIDGE = 11, SECOND_BRIDGE = 9;
    Start({.mission = MISSION_MAYA, .levelType = LEVEL_MAYA, .zone = ABYSS});
    // Waits until the plate is down, gives the bridge time to slide, and then looks again, so that
    // a plate which has sprung up meanwhile counts as a failure.
    const auto stepOn = [&](int number)
    {
        Send(0, FindCells(CELL_SWITCH_UP, number).at(0));
        for (int turn = 0; turn < MOST_TURNS && FindCells(CELL_SWITCH_DOWN, number).empty(); turn++)
            Run(1);
        Run(TO_SLIDE);
        return !FindCells(CELL_SWITCH_DOWN, number).empty();
    };
    ASSERT_TRUE(stepOn(FIRST_BRIDGE));
    EXPECT_TRUE(IsBridgeHeld());
    const CellPoint plate = m_pLocation->m_pSquad->Cell(0);
    Post(COMMAND_GOAL_CELL, {1, PackedCell(plate), static_cast<uint16_t>(plate.z - 1)});

    const DeploymentPoint& exit = m_pLocation->m_pZoneMap->deployment.OfKind(WAY_OUT)[0];
    const CellPoint way{exit.x, exit.y, exit.level - 1};
    // The mates are set down near the exit, in a row from x - 1 to x + 1, instead of walking over
    // the bridges.
    for (int mate = 1; mate < 4; mate++)
        m_pLocation->m_pSquad->PlaceSoldierAtCell(mate, {way.x - 2 + mate, way.y - 2, way.z});
    Post(COMMAND_LEAVE_BY_EXIT,
        {MATES, static_cast<uint16_t>(way.x), static_cast<uint16_t>(way.y), static_cast<uint16_t>(way.z)});
    Run(300);
    for (int mate = 1; mate < 4; mate++)
        ASSERT_FALSE(m_pLocation->m_pSquad->Soldiers()[mate].Present);
    EXPECT_FALSE(IsBridgeHeld()) << "it stays by itself";
    Post(COMMAND_SELECT_UNIT, {1, 0});
    ASSERT_TRUE(stepOn(SECOND_BRIDGE));
    // LeaveBy still orders all four, but soldier 0 is the only one left here, so the zone changes
    // when he alone gets out.
    EXPECT_EQ(LeaveBy(WAY_OUT), TICK_GOES_ON);
}

// The game was quit there and goes on from its file.
TEST_F(FarPlaces, TheWayBehindTheTemplesStaysOpen)
{
    constexpr int TEMPLE = 1;
    Start({.mission = MISSION_MAYA, .levelType = LEVEL_MAYA, .zone = TEMPLE});
    // Set by hand in place of walking through both temples; the two turns let the level's rules
    // act on it.
    m_pLevel->m_aLevelVars[MAYA_TEMPLE_PLATES] = 2;
    Run(2);
    for (SoldierRecord& soldier : m_pLocation->m_pSquad->Soldiers())
        soldier.SavedPosX = 0; // walked out
    // The zone is stored first, so that the saved game written next contains its present state.
    ASSERT_TRUE(m_pLocation->SaveZone());
    const auto part = ReadMissionPart(SaveMidMissionGame(0, m_pLevel->Zone().exitCodes[0], false));
    ASSERT_TRUE(part && MakeLevelAgain(*part));
    // Destroyed before the new one is made. A plain assignment would build the new location while
    // the old one still exists.
    m_pLocation.reset();
    m_pLocation = MakeArena<CLocation>(nullptr);
    ASSERT_TRUE(m_pLocation->GoOn(*part));
    EXPECT_EQ(m_pLevel->m_nZone, ZONE_BEHIND_TEMPLES);
}

// The guide sits at index 8, behind the squad's own four. He must be visible before anyone chooses
// him, and selecting him by his bit, 256, makes him present.
TEST_F(FarPlaces, TheMountainGuideIsSeenAndJoinsWhoeverChoosesHim)
{
    constexpr int YARD = 3, GUIDE = 8;
    Start({.mission = MISSION_MONASTERY, .levelType = LEVEL_MONASTERY, .zone = YARD});
    const SoldierRecord& guide = m_pLocation->m_pSquad->Soldiers()[GUIDE];
    EXPECT_NE(m_pSprites->Slot(guide.hSprite).visibility, 0);
    Post(COMMAND_SELECT_UNIT, {1 << GUIDE, 0});
    Run(2);
    EXPECT_TRUE(guide.Present && guide.Selected);
}

TEST_F(FarPlaces, TheMonasteryTellsWhatItsWaysNeed)
{
    constexpr int HIGH_YARD = 2, GUIDES_HALL = 3, INNERMOST = 1, YARD_DOOR = 2;
    constexpr size_t GENERATORS = 2, TOTEMS_AND_STONES = 2 + 9, MARKS = 4;
    // Every call starts the mission anew, so nothing shot or pressed in one part of the test
    // affects the next.
    const auto enter = [this](int levelType, int zone)
    { Start({.mission = MISSION_MONASTERY, .levelType = levelType, .zone = zone}); };
    enter(LEVEL_MONASTERY, HIGH_YARD);
    EXPECT_FALSE(IsHighGateBarred());
    SpreadOver(FindCells(CELL_SWITCH_UP, YARD_DOOR));
    // The answer turns only when the four plates are occupied, so it is asked both before and
    // after.
    EXPECT_TRUE(IsHighGateBarred());

    enter(LEVEL_MONASTERY, GUIDES_HALL);
    EXPECT_EQ(FindGoalsLeft().size(), GENERATORS);
    ShootAtThings();
    EXPECT_TRUE(FindGoalsLeft().empty());

    enter(LEVEL_MONASTERY_INSIDE, 0);
    EXPECT_EQ(FindGoalsLeft().size(), TOTEMS_AND_STONES);
    enter(LEVEL_MONASTERY_INSIDE, INNERMOST);
    EXPECT_EQ(FindGoalsLeft().size(), MARKS);
}

// Whoever waits in a zone is made anew when the squad comes back.
TEST_F(FarPlaces, WhomTheStonesHaveWokenStaysAwake)
{
    constexpr int INNERMOST = 1;
    Start({.mission = MISSION_MONASTERY,
        .levelType = LEVEL_MONASTERY_INSIDE,
        .hasBrood = true,
        .zone = INNERMOST});
    const auto isAwake = []
    {
        return std::ranges::any_of(g_lpMonster->m_Groups,
            [](const MonsterGroup& group) { return group.Type == MONSTER_MATRIARCH && group.Active; });
    };
    // The list of marks is made once, before the first stone is laid, so it does not shrink during
    // the loop. The check at the top runs before each stone, the last included: all are needed to
    // wake her.
    for (const CellPoint& mark : FindMarksWithoutStone())
    {
        EXPECT_FALSE(isAwake());
        const CellPoint floor{mark.x, mark.y, mark.z - 1};
        // The stone is first created as a stored item and then put on the floor by its index, one
        // level below the mark.
        const int stone =
            g_lpWorldItems->AddWorldWeapon(GEAR_PRAYER_STONE, ITEM_OF_MISSION, floor, ITEM_STORED);
        g_lpWorldItems->AddItem({.soldier = 0, .floor = floor, .item = stone});
        Run(1);
    }
    EXPECT_TRUE(isAwake());

    ASSERT_TRUE(ChangeZone(0, m_pLevel->Zone().exitCodes[0]));
    const ZoneRecord& before = m_pLevel->Zone();
    // The position of the innermost zone among the links serves both as link index and as index of
    // the exit code.
    const auto back = std::ranges::find(before.links, INNERMOST) - before.links.begin();
    ASSERT_TRUE(ChangeZone(static_cast<int>(back), before.exitCodes[back]));
    ASSERT_EQ(m_pLevel->m_nZone, INNERMOST);
    Run(1);
    EXPECT_TRUE(isAwake());
}

// Adds up the plates found in the zones one by one and compares the sum with the count for the
// whole place. That count is asked for while only the last zone is loaded, so it cannot rest on
// the current map alone.
TEST_F(FarPlaces, PlatesAreCountedAsTheyLieThere)
{
    const auto count = [this](int mission, int levelType, std::initializer_list<int> zones)
    {
        size_t plates = 0;
        for (const int zone : zones)
        {
            Start({.mission = mission, .levelType = levelType, .zone = zone});
            EXPECT_FALSE(FindPlatesLeft().empty()) << zone;
            plates += FindPlatesLeft().size();
        }
        EXPECT_EQ(plates, CountPlates().all);
    };
    count(MISSION_SUBMARINE_BASE, LEVEL_SUBMARINE_BASE, {3, 4});
    count(MISSION_MAYA, LEVEL_MAYA, {6, 7, 8, 9});
}

TEST_F(SubmarineBaseTest, ALiftLeadsToItsExit)
{
    constexpr int REACTOR = 5;
    Start({.mission = MISSION_SUBMARINE_BASE, .levelType = LEVEL_SUBMARINE_BASE, .zone = REACTOR});
    // Of the reactor's ways out, only the one that leaves the place needs the lift; the way back
    // by 23 must not claim to.
    for (const int kind : {23, EXIT_OF_PLACE})
        for (const DeploymentPoint& exit : m_pLocation->m_pZoneMap->deployment.OfKind(kind))
            EXPECT_EQ(IsLiftNeeded({exit.x, exit.y, exit.level - 1}), kind == EXIT_OF_PLACE);
    EXPECT_FALSE(IsLiftAwaited());
    // One soldier on the lift is enough for it to be awaited, as his mates are still missing.
    Send(0, FindCells(CELL_LIFT).at(0));
    Run(900);
    EXPECT_TRUE(IsLiftAwaited());
}

// Makes one test of each row, numbered from 0 in the table's order, so a failure ending in /2
// belongs to the temples. New rows are best added at the end to keep these numbers.
INSTANTIATE_TEST_SUITE_P(Places, FarPlacesTest, testing::ValuesIn(JOURNEYS));

} // namespace
