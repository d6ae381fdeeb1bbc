/*
 * Plays doors, bridges, colossi and other moving objects in real missions and keeps pictures of
 * them. A test starts a mission, enters the location, puts or sends soldiers, runs some turns and
 * then checks the grid, the door records or the soldiers' cells. LeaveLocation closes each visit
 * before the next Start. The last two tests make pictures for the eye and run only when SHOWCASE
 * is set in the environment.
 */
#include "devices/DirectInput.h"
#include "interface/InGameInterface.h"
#include "map/RouteFinder.h"
#include "map/SearchMarks.h"
#include "mission/level/DoorTable.h"
#include "mission/units/Placement.h"
#include "places/MapNames.h"
#include "support/SquadHost.h"

#include "support/Showcase.h"
#include <set>

// Doors of the sample places, as a player sees them open.
class DoorViewTest : public SquadHost
{
protected:
    // Ends the mission while the interface is still alive, as members are destroyed only after
    // this body.
    ~DoorViewTest() override { End(); }

    // A plate of that number, where somebody stands on it.
    static CellPoint FindPlate(int number)
    {
        const std::span<const MapCell> cells = g_lpZoneMap->grid.Cells();
        // Takes the first raised switch with that link. The number has to be on the map, and
        // nobody may stand on the plate yet if a pressed one changes its type.
        const auto plate = std::ranges::find_if(
            cells, [&](const MapCell& cell) { return cell.type == CELL_SWITCH_UP && cell.link == number; });
        const int index = static_cast<int>(plate - cells.begin());
        return CellOfPlace(index);
    }

    CDirectInput m_Input;
    CInGameInterface m_Interface;
};

TEST_F(DoorViewTest, GatesOfWorksRiseWhenSomebodyStandsBeforeThem)
{
    for (const int levelType : {11, 12})
    {
        Start({.levelType = levelType}, &m_Interface);
        m_Interface.EnterLocation();
        ASSERT_FALSE(g_lpDoors->m_Records.empty());
        std::set<int> kinds;
        for (const DoorRecord& door : g_lpDoors->m_Records)
        {
            // Only the first door of each kind is looked at, since insert reports false for a kind
            // seen before.
            if (!kinds.insert(door.kind).second)
                continue;
            const CellPoint plate = FindPlate(door.id);
            const CellPoint cell{CellOf(door.at.x), CellOf(door.at.y), TruncatedLevel(door.at.z)};
            const std::string name = "door-" + std::to_string(levelType) + "-" + std::to_string(door.kind);
            // The soldier waits two cells before the gate, along y for kind 2 and along x for the
            // others, so that the shut gate is in view.
            Put(0, {cell.x - (door.kind == 2 ? 0 : 2), cell.y - (door.kind == 2 ? 2 : 0), cell.z});
            m_Interface.ShowUnit(0);
            Run(3);
            KeepPicture(name + "-shut", BackBuffer());
            // Being put straight on the plate spares the walk, so the turns that follow belong to
            // the gate: the half picture comes after 20 and the open one after 50.
            Put(0, plate);
            Run(20);
            KeepPicture(name + "-half", BackBuffer());
            Run(30);
            KeepPicture(name + "-open", BackBuffer());
            // An open gate has to be gone twice over: its cell is free to walk through and its
            // sprite is no longer drawn.
            EXPECT_EQ(g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z), CELL_EMPTY);
            EXPECT_TRUE(g_lpSprite->Slot(door.slot).hidden) << "rolled up";
        }
        m_Interface.LeaveLocation();
    }
}

TEST_F(DoorViewTest, OneClickSendsTheSquadThroughAShutter)
{
    constexpr int CROSSWAYS = 6, OUTSIDE = -2;
    for (const int kind : {2, CROSSWAYS})
    {
        // Steps away from the wall, inside the hall or outside.
        CellPoint first;
        // Turns a place along the wall and a number of steps through it into a cell. With the gate
        // at (10, 20), at(1, 3) is (11, 23) for kind 2 and (13, 21) for CROSSWAYS; negative steps
        // lie outside.
        const auto at = [&](int along, int steps)
        {
            return kind == CROSSWAYS ? CellPoint{first.x + steps, first.y + along, first.z}
                                     : CellPoint{first.x + along, first.y + steps, first.z};
        };
        // Sets first as a side effect, even for gates that do not fit. As any_of stops at the
        // first match, first still holds the right gate when the search succeeds.
        const auto hasYardBefore = [&](const DoorRecord& gate)
        {
            first = {CellOf(gate.at.x), CellOf(gate.at.y), TruncatedLevel(gate.at.z)};
            bool hasRoom = gate.kind == kind;
            // All four soldiers need a cell of their own side by side outside the gate.
            for (int soldier = 0; soldier < 4; soldier++)
                hasRoom = hasRoom && m_pLocation->CanSquadReach(at(soldier, OUTSIDE));
            return hasRoom;
        };
        bool isFound = false;
        // Starts up to nine maps until one has a gate with room before it. The mission of the last
        // Start is the one played, so the loop must end as soon as a gate is found.
        for (uint32_t seed = 1; seed < 10 && !isFound; seed++) // pipes stand before some
        {
            Start({.levelType = 11, .seed = seed}, &m_Interface);
            isFound = std::ranges::any_of(g_lpDoors->m_Records, hasYardBefore);
        }
        ASSERT_TRUE(isFound);
        m_Interface.EnterLocation();
        for (int soldier = 0; soldier < 4; soldier++)
            Put(soldier, at(soldier, OUTSIDE));
        Run(5);
        // The goal lies three steps beyond the gate, so that the way leads through it.
        const CellPoint goal = at(1, 3);
        Post(COMMAND_MOVE, {15, static_cast<uint16_t>(goal.x), static_cast<uint16_t>(goal.y), Floor(goal)});
        // Inside means past the gate's own line; a soldier standing in the gateway does not count
        // yet.
        const auto isInside = [&](int soldier)
        {
            const CellPoint cell = Squad().Cell(soldier);
            return kind == CROSSWAYS ? cell.x > first.x : cell.y > first.y;
        };
        EXPECT_TRUE(RunUntil([&] { return isInside(0) && isInside(1) && isInside(2) && isInside(3); }, 400))
            << kind;
        m_Interface.LeaveLocation();
    }
}

TEST_F(DoorViewTest, StoresOfLaboratoriesOpenToWhoeverComes)
{
    Start({.levelType = LEVEL_LAB, .squad = {0, 1}}, &m_Interface);
    m_Interface.EnterLocation();
    ASSERT_FALSE(g_lpDoors->m_Records.empty());
    // A reference, so that openRequest below is read afresh each turn. It stays good only while
    // the records are not moved.
    const DoorRecord& door = g_lpDoors->m_Records.front();
    const CellPoint cell{CellOf(door.at.x), CellOf(door.at.y), TruncatedLevel(door.at.z)};
    // The two cells lie on opposite sides of the door along y, three cells before it and two
    // behind.
    const CellPoint before{cell.x, cell.y - 3, cell.z}, inside{cell.x + 1, cell.y + 2, cell.z};
    Put(0, before);
    m_Interface.ShowUnit(0);
    Run(3);
    KeepPicture("store-shut", BackBuffer());
    Send(0, inside);
    EXPECT_TRUE(RunUntil([&] { return Squad().Cell(0) == inside; }, 400));
    KeepPicture("store-open", BackBuffer());
    // The way back begins only when the door has come to rest and nobody asks it to open, so that
    // it has to serve the soldier from within as well.
    EXPECT_TRUE(RunUntil([&] { return g_lpDoors->IsIdle(door.id) && !door.openRequest; }, 200));
    Send(0, before);
    EXPECT_TRUE(RunUntil([&] { return Squad().Cell(0) == before; }, 400)) << "nobody is shut in";
    m_Interface.LeaveLocation();
}

TEST_F(DoorViewTest, WhoeverHoldsABridgeOutFollowsTheOthers)
{
    // The plate beyond a bridge has the next number: 11 goes with 12, and 9 with 10.
    constexpr int ABYSS = 8, ALONG_Y = 11, ALONG_X = 9;
    Start({.mission = MISSION_MAYA, .levelType = LEVEL_MAYA, .zone = ABYSS}, &m_Interface);
    m_Interface.EnterLocation();
    Run(5);
    // Both bridges are crossed in one mission, so the squad starts for the second from where the
    // first crossing left it.
    for (const int bridge : {ALONG_Y, ALONG_X})
    {
        SCOPED_TRACE(bridge);
        const std::string name = "bridge-" + std::to_string(bridge);
        const CellPoint plate = FindPlate(bridge), beyond = FindPlate(bridge + 1);
        Route route;
        // Asks the route finder instead of walking. The bridge thus counts as out exactly when a
        // way from the first soldier to the far plate exists.
        const auto canCross = [&] {
            return m_pLocation->m_pRouteFinder->FindRoute(
                {.start = Squad().FindFoothold(0), .goal = beyond}, route);
        };
        const auto isOn = [&](int soldier, const CellPoint& cell) { return Squad().Cell(soldier) == cell; };
        EXPECT_FALSE(canCross());
        Send(0, plate);
        ASSERT_TRUE(RunUntil([&] { return isOn(0, plate); }, 4000));
        m_Interface.ShowUnit(0);
        Run(1);
        KeepPicture(name + "-starts", BackBuffer());
        Run(30);
        KeepPicture(name + "-half", BackBuffer());
        Run(40);
        KeepPicture(name + "-out", BackBuffer());
        EXPECT_TRUE(canCross());
        // One step off the plate is enough to let the bridge go. After 100 turns the way must be
        // closed again.
        Send(0, {plate.x, plate.y - 1, plate.z});
        Run(100);
        EXPECT_FALSE(canCross()) << "it slides back";
        // The bridge has to be out again before the others are sent, hence the 120 turns between.
        Send(0, plate);
        Run(120);
        Send(1, beyond);
        Send(2, {beyond.x, beyond.y - 1, beyond.z});
        Send(3, {beyond.x - 1, beyond.y - 1, beyond.z});
        // Only soldier 1 is waited for, because he stands on the far plate and can hold the bridge
        // from there when soldier 0 leaves the near one.
        ASSERT_TRUE(RunUntil([&] { return isOn(1, beyond); }, 4000));
        KeepPicture(name + "-crossed", BackBuffer());
        // Soldier 0 goes beside the far plate, as soldier 1 is still standing on it.
        const CellPoint beside{beyond.x - 1, beyond.y, beyond.z};
        Send(0, beside);
        EXPECT_TRUE(RunUntil([&] { return isOn(0, beside); }, 1000));
    }
    m_Interface.LeaveLocation();
}

TEST_F(DoorViewTest, ColossiFallForWhoeverStepsOnTheirPlateAndBarNoWay)
{
    constexpr int MAZE = 7, PANTHEON = 9, ROOM = 9;
    for (const auto& [number, zone] : {std::pair{5, MAZE}, {6, PANTHEON}, {7, PANTHEON}})
    {
        SCOPED_TRACE(number);
        Start({.mission = MISSION_MAYA, .levelType = LEVEL_MAYA, .zone = zone}, &m_Interface);
        m_Interface.EnterLocation();
        const CellPoint plate = FindPlate(number);
        // Finds the record by the number that its plate carries too. The iterator is read through
        // the whole fall, so the records must not be moved meanwhile.
        const auto colossus = std::ranges::find(g_lpDoors->m_Records, number, &DoorRecord::id);
        ASSERT_TRUE(colossus != g_lpDoors->m_Records.end());
        // Noted before the fall, to be compared with what can be reached after it. The square is 2
        // * 9 + 1 = 19 cells wide.
        std::vector<CellPoint> open; // all around it
        for (int x = plate.x - ROOM; x <= plate.x + ROOM; x++)
            for (int y = plate.y - ROOM; y <= plate.y + ROOM; y++)
                if (m_pLocation->CanSquadReach({x, y, plate.z}))
                    open.push_back({x, y, plate.z});
        // The soldier first stands two cells off on both axes, so that the colossus is seen
        // upright before he steps on the plate.
        Put(0, {plate.x + 2, plate.y + 2, plate.z});
        m_Interface.ShowUnit(0);
        const std::string name = "colossus-" + std::to_string(number);
        Run(5);
        KeepPicture(name + "-stands", BackBuffer());
        Send(0, plate);
        ASSERT_TRUE(RunUntil([&] { return colossus->state == STATUE_TIPPING; }));
        Run(15);
        KeepPicture(name + "-tips", BackBuffer());
        ASSERT_TRUE(RunUntil([&] { return colossus->state == STATUE_FALLEN; }));
        Run(5);
        KeepPicture(name + "-fallen", BackBuffer());
        // Each cell that was open before must now be blocked, in itself or in the cell above, or
        // still be within reach of the place where the squad arrived. An empty cell that is cut
        // off fails.
        const auto isNobodyShutIn = [&]
        {
            const std::vector<bool> reach =
                m_pLocation->m_pRouteFinder->FindReachable(m_pLocation->m_Deployed);
            const MapGrid& grid = g_lpZoneMap->grid;
            return std::ranges::all_of(open,
                [&](const CellPoint& cell)
                {
                    return grid.GetCellType(cell.x, cell.y, cell.z) != CELL_EMPTY ||
                           grid.GetCellType(cell.x, cell.y, cell.z + 1) != CELL_EMPTY ||
                           reach[PlaceOf(cell.x, cell.y, cell.z)];
                });
        };
        // Asked again for up to 200 turns, since a way that is barred for a moment may open later.
        EXPECT_TRUE(RunUntil(isNobodyShutIn, 200)) << "though a stone rolls behind one of them";
        m_Interface.LeaveLocation();
    }
}

TEST_F(DoorViewTest, GuardiansOfTheMonasteryAreShotToPieces)
{
    constexpr int GATE_OF_FOUR = 2, GUARDIANS = 3;
    Start({.mission = MISSION_MONASTERY, .levelType = LEVEL_MONASTERY, .zone = GATE_OF_FOUR}, &m_Interface);
    m_Interface.EnterLocation();
    std::vector<int> guardians;
    for (int slot = 0; slot < SPRITE_SLOTS; slot++)
        if (g_lpSprite->Slot(slot).inUse && g_lpSprite->Slot(slot).spriteClass == EVENT_CLASS_STATUE)
            guardians.push_back(slot);
    // The indexing of guardians[1] below needs this check, which ends the test if the number is
    // wrong.
    ASSERT_EQ(guardians.size(), size_t{GUARDIANS});
    const CellPoint cell = g_lpSprite->GetCell(guardians[1]);
    // The watcher stands two levels below the guardian's cell, a little to the side.
    Put(0, {cell.x + 2, cell.y + 3, cell.z - 2});
    m_Interface.ShowUnit(0);
    Run(5);
    KeepPicture("guardians", BackBuffer());
    for (const int guardian : guardians)
    {
        const CellPoint at = g_lpSprite->GetCell(guardian);
        EXPECT_EQ(g_lpZoneMap->grid.GetCellType(at.x, at.y, at.z), CELL_CLOSED);
        // No turn runs between the hit and the next check, so the cell has to be freed within
        // TakeHit itself.
        TakeHit({.slot = guardian, .damage = 200, .kind = DAMAGE_TEARING});
        EXPECT_EQ(g_lpZoneMap->grid.GetCellType(at.x, at.y, at.z), CELL_EMPTY);
    }
    Run(10);
    KeepPicture("guardians-gone", BackBuffer());
    m_Interface.LeaveLocation();
}

// Every model of every theme beside the squad.
TEST_F(DoorViewTest, AllThatMovesOnItsOwn)
{
    if (!std::getenv("SHOWCASE"))
        GTEST_SKIP() << "Only to be looked at";
    struct Theme
    {
        const char* name;
        int levelType;
        int variant;
        std::vector<int> kinds;
    };
    const Theme themes[] = {{"base", 0, 0, {0, 3, 8, 10}}, {"ice", 1, 0, {0, 3, 8, 9}}, {"lab", 4, 0, {0, 3}},
        {"monastery", 15, 0, {0, 3, 8, 9}}, {"temple", 17, 0, {0, 3, 8, 9, 10, 11}},
        {"lair", 18, 0, {0, 3, 8, 9}}, {"hive", 20, 0, {0, 3, 8}}, {"machines", 20, 1, {3, 22}}};
    for (const Theme& theme : themes)
    {
        Start({.levelType = 5}, &m_Interface);
        m_Interface.EnterLocation();
        Run(5);
        // The level is started as type 5 and only then given the theme's type and variant, so that
        // Load sees the theme while the surroundings remain those of type 5.
        m_pLevel->m_nLevelType = theme.levelType;
        m_pLevel->Zone().variant = theme.variant;
        const WorldPoint squad = Squad().Position(0);
        // The models stand in a slanting row: with along at -110 the y offset is 7, with -35 it is
        // -30.5, and so on in steps of 75.
        float along = -110;
        for (const int kind : theme.kinds)
        {
            const int slot =
                g_lpDoors->Load(kind, {}, {squad.x + along, squad.y - 48 - along / 2, squad.z}, 180);
            EXPECT_NE(slot, -1) << theme.name << " " << kind;
            if (theme.levelType == 17 && kind == 8)
                g_lpDirect3D->SetScale(g_lpSprite->Slot(slot).instance, 2.7F);
            along += 75;
        }
        // Put back before the next turns run, so that the level goes on as what it was started as.
        m_pLevel->m_nLevelType = 5;
        m_pLevel->Zone().variant = 0;
        Run(2);
        KeepPicture(std::string("moving-") + theme.name, BackBuffer());
        m_Interface.LeaveLocation();
    }
}

// The objects of nests where their maps have put them, one of each kind.
TEST_F(DoorViewTest, NestsAtWork)
{
    if (!std::getenv("SHOWCASE"))
        GTEST_SKIP() << "Only to be looked at";
    struct Nest
    {
        int levelType;
        int zones;
    };
    for (const auto& [levelType, zones] : {Nest{18, 1}, {20, 5}, {21, 5}, {22, 5}})
        for (int zone = 0; zone < zones; zone++)
        {
            // Has to be set before Start, and anew for each zone. It is a global, so it is cleared
            // after the loops to keep it out of other tests.
            g_DebugChoice = {.mission = true, .map = zone, .squadUnhurt = true};
            Start({.levelType = levelType}, &m_Interface);
            m_Interface.EnterLocation();
            std::set<int> kinds;
            for (const DoorRecord& door : g_lpDoors->m_Records)
            {
                // Takes the level on which the squad arrived and not the door's own, because a
                // soldier has to stand there.
                const CellPoint cell{CellOf(door.at.x), CellOf(door.at.y), m_pLocation->m_Deployed.z};
                // From behind one sees the plague's generator whole.
                const auto place = FindClearSpot(*g_lpZoneMap,
                    door.kind >= HIVE_PLAGUE_BASE ? CellPoint{cell.x - 3, cell.y - 5, cell.z}
                                                  : CellPoint{cell.x + 3, cell.y + 3, cell.z},
                    6, 2);
                // The order matters: a door without a clear spot near it is skipped before its
                // kind is noted, so that a later door of that kind still gets its picture.
                if (!place || !kinds.insert(door.kind).second)
                    continue;
                Put(0, *place);
                m_Interface.ShowUnit(0);
                Run(25);
                KeepPicture("nest-" + std::to_string(levelType) + "-" + std::to_string(zone) + "-" +
                                std::to_string(door.kind),
                    BackBuffer());
            }
            m_Interface.LeaveLocation();
        }
    g_DebugChoice = {};
}
