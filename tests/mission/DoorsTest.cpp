/*
 * Checks what the table of moving parts does with doors, energy fields, generators, eggs, lifts
 * and moving floors. The tests mark cells while a map is furnished, the start of the map turns
 * these marks into records, and SetOpen, plates or passengers then set the records moving. The
 * type of the cells tells whether a part blocks the way, and the position of its sprite tells how
 * far it has moved. The two change at different moments, which many of the counts of turns below
 * depend on. Saving and restoring are tried with whole and with damaged data.
 */
#include "Fuzz.h"
#include "campaign/LevelType.h"
#include "mission/creatures/Faithful.h"
#include "mission/level/Cars.h"
#include "mission/level/DoorTable.h"
#include "mission/level/LevelVariables.h"
#include "mission/squad/PowerTable.h"
#include "platform/Files.h"
#include "services/ByteReader.h"
#include "services/ByteWriter.h"
#include "support/CreatureHost.h"

#include <gmock/gmock.h>

class DoorsTest : public CreatureHost
{
protected:
    // The first four are the codes with which cells are marked. A door needs 36 turns from shut to
    // open, and its cells are freed on the turn after that.
    static constexpr int DOOR = 0, FIELD = 2, LIFT = 3, MOVING_FLOOR = 4;
    static constexpr int DOOR_STEPS = 36;

    static int TypeAt(const CellPoint& cell) { return g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z); }
    static std::vector<int> Kinds()
    {
        std::vector<int> kinds;
        for (const DoorRecord& door : g_lpDoors->m_Records)
            kinds.push_back(door.kind);
        return kinds;
    }
    // If the map made no such record, at() throws, so a test can't go on with a door that isn't
    // there.
    static DoorRecord& Record(int index = 0) { return g_lpDoors->m_Records.at(index); }
    WorldPoint Place(int index = 0) const { return m_pSprites->GetPosition(Record(index).slot); }

    static void AddDoor(SmallMap& map)
    {
        // The door fills the two cells in column 6 that the wall leaves open, and has the number
        // 5.
        for (const int row : {2, 3})
            Mark(map, At(6, row), DOOR, 5);
    }
    // A wall across a yard, with one door in it, and no plates.
    void StartAtDoor(int levelType = LEVEL_LAB, std::vector<int> squad = {0})
    {
        // The callback stays set, so later starts of the same test furnish the map with this door
        // again.
        m_Furnish = AddDoor;
        const MapRows wall = {"......#.......", "......#.......", ".E............", "..............",
            "......#.......", "......#......."};
        // There are two equal zones, so that a test can leave for the other one and come back.
        StartOnZones({wall, wall}, {.levelType = levelType, .squad = std::move(squad)});
    }
};

TEST_F(DoorsTest, EachOpeningHasTheLeavesThatFit)
{
    struct Case
    {
        int levelType;
        bool alongX;
        int cells;
        bool isTall;
        std::vector<int> kinds;
    };
    // The kinds depend on the level type, the direction, the width and whether something solid
    // closes the opening above. In the submarine base, four low cells along x get two leaves, two
    // tall ones another pair, and two low ones a single leaf.
    const Case cases[] = {
        {LEVEL_SUBMARINE_BASE, true, 4, false, {2, 3}},
        {LEVEL_SUBMARINE_BASE, true, 2, true, {0, 1}},
        {LEVEL_SUBMARINE_BASE, true, 2, false, {3}},
        {LEVEL_SUBMARINE_BASE, false, 4, true, {6, 7}},
        {LEVEL_SUBMARINE_BASE, false, 2, true, {4, 5}},
        {LEVEL_SUBMARINE_BASE, false, 2, false, {6}},
        {LEVEL_STEELWORKS, true, 4, false, {2}},
        {LEVEL_INDUSTRIAL, false, 4, true, {6}},
        // Nothing would open these: they stay as they are.
        {LEVEL_SLUM_COMMERCIAL, true, 2, false, {}},
        {LEVEL_SLUM_RESIDENTIAL, true, 2, false, {}},
        {LEVEL_UPTOWN_RESIDENTIAL, false, 2, true, {}},
    };
    for (const Case& each : cases)
    {
        SCOPED_TRACE(testing::Message() << each.levelType << " " << each.alongX << " " << each.cells
                                        << (each.isTall ? " tall" : ""));
        const auto cell = [&](int i) { return each.alongX ? At(3 + i, 3) : At(3, 3 + i); };
        m_Furnish = [&](SmallMap& map)
        {
            for (int i = 0; i < each.cells; i++)
                Mark(map, cell(i), DOOR, 7);
            // One solid cell, four levels above the first cell of the opening, makes it count as
            // tall.
            if (each.isTall)
                map.Set(cell(0).x, cell(0).y, cell(0).z + 4, CELL_SOLID);
        };
        StartOnMap(OpenYard(), {.levelType = each.levelType, .squad = {}});
        EXPECT_EQ(Kinds(), each.kinds);
        // The loop also visits the cell before the first and the one after the last. These must
        // stay empty, or the door would block more than its opening.
        for (int i = -1; i <= each.cells; i++)
        {
            const bool isClosed = !each.kinds.empty() && i >= 0 && i < each.cells;
            for (const int height : {0, 3})
                EXPECT_EQ(TypeAt({cell(i).x, cell(i).y, cell(i).z + height}),
                    isClosed ? int{CELL_CLOSED} : int{CELL_EMPTY})
                    << i;
        }
    }
}

TEST_F(DoorsTest, GoBackTheWayTheyCame)
{
    StartAtDoor();
    const WorldPoint shut = Place();
    // Opening and shutting without a turn between them cancel each other, so three turns later it
    // must not have moved.
    g_lpDoors->SetOpen(5, true);
    g_lpDoors->SetOpen(5, false);
    Run(3);
    EXPECT_EQ(Place().y, shut.y) << "nobody is on the plate any more";

    g_lpDoors->SetOpen(5, true);
    Run(10);
    EXPECT_NE(Place().y, shut.y);
    EXPECT_EQ(TypeAt(At(6, 2)), CELL_CLOSED) << "until it is fully open";
    // Ten turns open and ten turns back bring the door exactly to its first place. It still counts
    // as busy there, and becomes idle with the turn after that.
    g_lpDoors->SetOpen(5, false);
    Run(10);
    EXPECT_EQ(Place().y, shut.y);
    EXPECT_FALSE(g_lpDoors->IsIdle(5));
    Run(1);
    EXPECT_TRUE(g_lpDoors->IsIdle(5));

    g_lpDoors->SetOpen(5, true);
    // After 36 turns the sprite has arrived but the cell is still closed, and turn 37 frees it.
    // Shutting isn't symmetric: the cell is closed with the first step, so nobody can walk in
    // while the leaf comes down the way.
    Run(DOOR_STEPS);
    EXPECT_EQ(TypeAt(At(6, 2)), CELL_CLOSED);
    Run(1);
    EXPECT_EQ(TypeAt(At(6, 2)), CELL_EMPTY);
    g_lpDoors->SetOpen(5, false);
    Run(1);
    EXPECT_EQ(TypeAt(At(6, 2)), CELL_CLOSED) << "from the first step on";
}

TEST_F(DoorsTest, AreNoPlaceToWhichAMateIsCalled)
{
    StartAtDoor(LEVEL_LAB, {0, 1, 2, 3});
    // The caller stands directly before the door, so places near him would also lie in it or
    // behind it. The mates have to gather in columns 3 to 5.
    Put(0, At(5, 2));
    for (const int mate : {1, 2, 3})
        Put(mate, At(0, mate));
    CallMates();
    for (const int mate : {1, 2, 3})
        EXPECT_THAT(Squad().Cell(mate).x, testing::AllOf(testing::Gt(At(2, 0).x), testing::Lt(At(6, 0).x)));
}

TEST_F(DoorsTest, KeepWhoeverIsSentDownAHoleBehindThem)
{
    StartAtDoor();
    const CellPoint hole = At(9, 2);
    // The way out is in the floor below the cell, three columns behind the closed door.
    g_lpZoneMap->grid.SetCellType(hole.x, hole.y, hole.z - 1, CELL_WAY_OUT);
    Post(COMMAND_LEAVE_BY_FLOOR,
        {1, static_cast<uint16_t>(hole.x), static_cast<uint16_t>(hole.y), Floor(hole)});
    // The wait has to run out after 200 turns, with the soldier still in play.
    EXPECT_FALSE(RunUntil([&] { return !Soldier().IsInPlay(); }, 200));
}

TEST_F(DoorsTest, WaitForWhoeverStandsInThem)
{
    StartAtDoor();
    g_lpDoors->SetOpen(5, true);
    Run(DOOR_STEPS + 1);
    const WorldPoint open = Place();
    Put(0, At(6, 2));
    Run(2);
    // The order to shut comes while he is in the doorway. Fifty turns are more than the door
    // needs, so only he can be holding it.
    g_lpDoors->SetOpen(5, false);
    Run(50);
    EXPECT_EQ(Place().y, open.y);
    EXPECT_EQ(TypeAt(At(6, 2)), CELL_EMPTY);
    Put(0, At(9, 2));
    // No new order is given: the door remembers the last one and shuts once the doorway is free.
    Run(DOOR_STEPS + 2);
    EXPECT_EQ(TypeAt(At(6, 2)), CELL_CLOSED);
}

// What waits behind a door comes out when the squad opens it.
TEST_F(DoorsTest, HoldCreaturesBack)
{
    StartAtDoor();
    const int cultist = AddCultist(At(10, 2));
    ASSERT_NE(cultist, -1);
    Put(0, At(1, 5));
    // A closed door doesn't make the route fail. The creature walks up to it and waits there,
    // which lets it come out later without a new request.
    ASSERT_EQ(Creatures().RequestRoute(cultist, At(1, 0), HUNTER_WALKS, HUNTER_IDLE), RouteAnswer::Found);
    const auto column = [&] { return CellOfCreature(cultist).x - SmallMap::LEFT; };
    Run(400);
    EXPECT_GT(column(), 6);
    g_lpDoors->SetOpen(5, true);
    EXPECT_TRUE(RunUntil([&] { return column() < 6; }));
}

// The last step of a runner may lead into the doorway, but not through it.
TEST_F(DoorsTest, KeepOutWhoeverTriesAgain)
{
    StartAtDoor(LEVEL_LAB, {0, 1, 2, 3});
    for (int attempt = 0; attempt < 4; attempt++)
    {
        // The goals are the cells 9 and 10 in rows 2 and 3, so soldier 3 goes to 10, 3. Sending
        // them again and again gives each a new start directly at the door. The doorway in column
        // 6 is still allowed, the cells behind it aren't.
        for (const int soldier : {0, 1, 2, 3})
            Send(soldier, At(9 + soldier % 2, 2 + soldier / 2));
        Run(100);
        for (const int soldier : {0, 1, 2, 3})
            EXPECT_LE(Squad().Cell(soldier).x, At(6, 2).x) << soldier;
    }
}

TEST_F(DoorsTest, AreOnTheShortestWayOpenOrNot)
{
    m_Furnish = AddDoor;
    // Row 5 has no wall, so there is a way round. The soldier must not take it: he stays at the
    // door in his shortest way even while it is closed.
    StartOnMap({"......#.......", "......#.......", ".E............", "..............", "......#.......",
                   ".............."},
        {.levelType = LEVEL_LAB, .squad = {0}});
    Run(2);
    ASSERT_EQ(TypeAt(At(6, 2)), CELL_CLOSED);
    Send(0, At(9, 2));
    Run(200);
    EXPECT_LE(Squad().Cell(0).x, At(6, 2).x) << "it waits for a switch somewhere else";
    g_lpDoors->SetOpen(5, true);
    Run(60);
    Send(0, At(9, 2));
    EXPECT_TRUE(RunUntil([&] { return Squad().Cell(0) == At(9, 2); }, 200));
}

// Past the ends of the door, from one to the other, and before it round the pillar.
TEST_F(DoorsTest, StopNobodyWhoOnlyGoesAlongThem)
{
    m_Furnish = AddDoor;
    StartOnMap({"..............", "..............", ".E............", "..............", "....#.........",
                   ".............."},
        {.levelType = LEVEL_LAB, .squad = {0}});
    Run(2);
    ASSERT_EQ(TypeAt(At(6, 3)), CELL_CLOSED);
    // The door stands free, without a wall, so each of these ways leads close past it but not
    // through it. On the last one the pillar at 4, 4 blocks the direct diagonal.
    for (const auto& [from, to] : {std::pair{At(6, 4), At(5, 2)}, {At(6, 4), At(7, 2)}, {At(6, 4), At(6, 1)},
             {At(6, 1), At(6, 4)}, {At(3, 3), At(5, 5)}})
    {
        Put(0, from);
        Run(2);
        Send(0, to);
        EXPECT_TRUE(RunUntil([&, to = to] { return Squad().Cell(0) == to; }, 100)) << to.x << ", " << to.y;
    }
}

TEST_F(DoorsTest, StandStillInAPause)
{
    StartAtDoor();
    g_lpDoors->SetOpen(5, true);
    Run(5);
    const WorldPoint before = Place();
    // The flag is global and has to be taken back, or everything after it would stand still too.
    g_bPaused = true;
    Run(5);
    EXPECT_EQ(Place().y, before.y);
    g_bPaused = false;
}

// Four soldiers, two doors, one order: plates open each before them.
TEST_F(DoorsTest, OpenBeforeASquadOnItsWay)
{
    constexpr int TILE = 569;
    m_Furnish = [](SmallMap& map)
    {
        // Each door has its column as its number, and plates with that number lie on both sides of
        // it. So the squad can open it from either side.
        for (const int door : {6, 13})
            for (const int row : {2, 3})
            {
                Mark(map, At(door, row), DOOR, door);
                AddPlate(map, At(door - 1, row), door, TILE);
                AddPlate(map, At(door + 1, row), door, TILE);
            }
    };
    const MapRows rooms = {"......#......#.......", "......#......#.......", ".E...................",
        ".....................", "......#......#.......", "......#......#......."};
    StartOnMap(rooms, {.levelType = LEVEL_LAB});
    Run(5);
    const CellPoint goal = At(18, 2);
    // The 15 has one bit for each of the four soldiers.
    Post(COMMAND_MOVE, {15, static_cast<uint16_t>(goal.x), static_cast<uint16_t>(goal.y), Floor(goal)});
    EXPECT_TRUE(RunUntil(
        [&]
        {
            for (int soldier = 0; soldier < 4; soldier++)
                if (Squad().Cell(soldier).x < At(15, 0).x || Soldier(soldier).CurrentAction != ACTION_IDLE)
                    return false;
            return true;
        }));
    for (int soldier = 0; soldier < 4; soldier++)
        EXPECT_GT(Squad().Cell(soldier).x, At(13, 0).x) << soldier;
    // Twice the time of a whole movement is enough for both doors to shut once nobody stands on
    // their plates.
    Run(2 * DOOR_STEPS);
    for (const int door : {6, 13})
        EXPECT_EQ(TypeAt(At(door, 2)), CELL_CLOSED) << "behind them";

    TakeShape();
    Send(0, At(1, 2));
    EXPECT_TRUE(RunUntil([&] { return Squad().Cell(0) == At(1, 2); }, 3000)) << "in another shape, too";
}

TEST_F(DoorsTest, StayOpenWhileTheContactStandsBeforeThem)
{
    constexpr int CONTACT = 8, TILE = 122, NUMBER = 5;
    m_Furnish = [](SmallMap& map)
    {
        AddDoor(map);
        // Both plates work the same door. The soldier holds it open from column 7 while the
        // contact walks up to column 5.
        for (const int row : {2, 3})
            for (const int column : {5, 7})
                AddPlate(map, At(column, row), NUMBER, TILE);
    };
    const MapRows wall = {"......#.......", "......#.......", ".E............", "..............",
        "......#.......", "......#......."};
    StartOnMap(wall, {.mission = MISSION_CONTACT, .levelType = LEVEL_STEELWORKS, .squad = {0}});
    Put(CONTACT, At(2, 2));
    Send(0, At(7, 2));
    ASSERT_TRUE(RunUntil([&] { return Squad().Cell(0) == At(7, 2); }));
    Send(CONTACT, At(5, 2));
    ASSERT_TRUE(RunUntil([&] { return Squad().Cell(CONTACT) == At(5, 2); }));
    // Now only the contact is left on a plate. In 72 turns the door would have shut if his weight
    // didn't count.
    Send(0, At(11, 2));
    Run(2 * DOOR_STEPS);
    EXPECT_EQ(TypeAt(At(6, 2)), CELL_EMPTY);
}

TEST_F(DoorsTest, AreFoundAsTheyWereLeft)
{
    StartAtDoor();
    const std::string file = ZoneFilePath(0, "Data3d");
    // Leaves the zone, saves it, changes the file of the doors if asked to, and loads the zone
    // again. The file has to be changed between the saving and the loading, as each round writes
    // it anew.
    const auto leaveAndComeBack = [&](const std::function<void(std::vector<uint8_t>&)>& damage = {})
    {
        ASSERT_TRUE(ChangeZone(0, 6));
        ASSERT_TRUE(m_pLocation->SaveZone());
        if (damage)
        {
            std::vector<uint8_t> bytes = *Platform::ReadFile(file);
            damage(bytes);
            ASSERT_TRUE(Platform::WriteFile(file, bytes));
        }
        ASSERT_TRUE(m_pLocation->LoadZone(0, 6));
    };
    const WorldPoint shut = Place();
    g_lpDoors->SetOpen(5, true);
    Run(10);
    const WorldPoint halfOpen = Place();
    // The door comes back in the middle of its movement and still has to go on opening by itself.
    leaveAndComeBack();
    EXPECT_EQ(Place().y, halfOpen.y);
    EXPECT_TRUE(RunUntil([] { return TypeAt(At(6, 2)) == CELL_EMPTY; }, DOOR_STEPS)) << "it went on";

    // Each change makes the records disagree with the map or name something impossible. The whole
    // file must then be dropped. For the first change the door had been saved open, so finding it
    // shut shows that the map's own state was used.
    const std::function<void(std::vector<uint8_t>&)> damages[] = {
        [](std::vector<uint8_t>& bytes) { bytes.resize(40); },
        [](std::vector<uint8_t>& bytes) { bytes[0] = 9; },  // more records than there are
        [](std::vector<uint8_t>& bytes) { bytes[4] = 3; },  // of another kind
        [](std::vector<uint8_t>& bytes) { bytes[72] = 1; }, // not a model
        [](std::vector<uint8_t>& bytes)
        {
            bytes[76] = 255;
            bytes[75] = 255;
        }, // nowhere
    };
    for (const auto& damage : damages)
    {
        leaveAndComeBack(damage);
        EXPECT_EQ(Place().y, shut.y) << "as the map has it";
        Run(2);
    }
}

TEST_F(DoorsTest, MoveOnWhateverTheirFileSaid)
{
    for (const int levelType : {LEVEL_LAB, LEVEL_SUBMARINE_BASE, LEVEL_MAYA, LEVEL_FIRST_HIVE})
    {
        StartAtDoor(levelType);
        // Further kinds are added and set moving, so that the saved bytes contain more than a door
        // at rest.
        for (const int kind : {8, 9, 10, 11, 17, 18})
            g_lpDoors->Load(kind, {.id = 9}, CellCorner(At(9, 3)), 180);
        g_lpDoors->SetOpen(9, true);
        Run(3);
        ByteWriter file;
        g_lpDoors->Save(file);
        // Nothing is compared here. Restoring the bytes and three updates after it only have to
        // come to an end without a crash, whatever the records say.
        FuzzReader(file.Data(), 150,
            [](const std::vector<uint8_t>& bytes)
            {
                ByteReader in(bytes);
                g_lpDoors->Restore(in);
                for (int turn = 0; turn < 3; turn++)
                    g_lpDoors->Update();
            });
    }

    constexpr size_t WAY = 68;
    StartAtDoor(LEVEL_MAYA);
    // With the table emptied, the boulder is the first record, so byte 68 lies in it. The check of
    // the phase below confirms that the byte reaches that field.
    g_lpDoors->m_Records.clear();
    g_lpDoors->Load(MAYA_SMALL_BOULDER, {.id = 9}, CellCorner(At(9, 3)), 180);
    g_lpDoors->SetState(9, BOULDER_PLACED_ROLLING);
    ByteWriter file;
    g_lpDoors->Save(file);
    std::vector<uint8_t> bytes = file.TakeData();
    bytes.at(WAY) = 4;
    ByteReader in(bytes);
    g_lpDoors->Restore(in);
    ASSERT_EQ(Record().phase, 4);
    g_lpDoors->Update();
    EXPECT_EQ(Place().x, CellCorner(At(9, 3)).x) << "it cannot go that way";
}

TEST_F(DoorsTest, HaveRoomForSoManyAndNoMore)
{
    StartAtDoor();
    EXPECT_EQ(g_lpDoors->Load(30, {}, {}, 0), -1) << "no such row";
    // The doors of the map already take up room, so the last calls of this loop find the table
    // full. They must be refused with -1 instead of making it grow.
    for (int i = 0; i < MAX_DOORS; i++)
        g_lpDoors->Load(0, {}, {}, 0);
    EXPECT_LE(std::ssize(g_lpDoors->m_Records), MAX_DOORS);
    EXPECT_EQ(g_lpDoors->Load(0, {}, {}, 0), -1);
}

// --- Fields and generators

TEST_F(DoorsTest, FieldsFallWithTheLastGenerator)
{
    constexpr int GENERATOR_CODE = 85, HARD = 130;
    m_Furnish = [](SmallMap& map)
    {
        // Two generators feed one field, and the soldier is put between them.
        Mark(map, At(3, 1), GENERATOR_CODE);
        Mark(map, At(5, 1), GENERATOR_CODE);
        Mark(map, At(9, 1), FIELD);
    };
    StartOnMap(OpenYard(), {.levelType = LEVEL_MIND});
    EXPECT_EQ(TypeAt(At(9, 1)), CELL_SOLID);
    Run(2);
    const int first = Record(0).slot, second = Record(1).slot;
    ASSERT_EQ(Record(0).kind, GENERATOR);
    Put(0, At(4, 1));
    // His health is high enough to survive, so the loss can be measured. A generator burns with
    // several explosions, and a loss of at most 10 shows that they don't all count.
    Soldier().Health = Soldier().MaxHealth = 1000;
    // A hit of 126 isn't enough and one of 130 is. The field must stay solid when the first
    // generator has burnt out and may vanish only after the second.
    EXPECT_FALSE(g_lpDoors->TakeHit(first, 126));
    EXPECT_TRUE(g_lpDoors->TakeHit(first, HARD)) << "too much is enough";
    Run(110);
    EXPECT_LT(Soldier().Health, 1000);
    EXPECT_GE(Soldier().Health, 990) << "only the first of its explosions hurts";
    EXPECT_EQ(TypeAt(At(9, 1)), CELL_SOLID);
    EXPECT_TRUE(g_lpDoors->TakeHit(second, HARD));
    Run(110);
    EXPECT_EQ(TypeAt(At(9, 1)), CELL_EMPTY);
}

TEST_F(DoorsTest, EggsAreSafeUntilTheLastBrassGeneratorHasBurntOut)
{
    constexpr int EGG_CODE = 112, BRASS_CODE = 110, EGG_CHAMBERS = 1, HARD = 130;
    m_Furnish = [](SmallMap& map)
    {
        Mark(map, At(3, 1), BRASS_CODE);
        Mark(map, At(11, 1), BRASS_CODE); // out of reach of the other one
        Mark(map, At(7, 8), EGG_CODE);
    };
    StartOnMap(OpenYard(), {.levelType = LEVEL_FIRST_HIVE});
    m_pLevel->Zone().variant = EGG_CHAMBERS;
    ASSERT_EQ(g_lpCars->m_Cars.size(), 2);
    ASSERT_EQ(Kinds(), std::vector<int>{HIVE_EGG});
    // The egg is hit before each generator is destroyed, so the second attempt comes when one is
    // gone and the other still works. Only after both, and another 100 turns, may a hit succeed.
    for (const auto& generator : g_lpCars->m_Cars)
    {
        Run(100);
        EXPECT_FALSE(g_lpDoors->TakeHit(Record().slot, HARD));
        generator->Destroy();
    }
    Run(100);
    EXPECT_TRUE(g_lpDoors->TakeHit(Record().slot, HARD));
}

// --- Lifts and moving floors

class RidesTest : public DoorsTest
{
protected:
    // These are indexes of zones. The tests build six zones so that 5 is valid too.
    static constexpr int REACTOR = 5, CONTROL_ROOM = 2;
};

TEST_F(RidesTest, ALiftTakesAllWhoAreLeftUpAndDown)
{
    constexpr int UPPER = 8; // levels above the ground
    m_Furnish = [](SmallMap& map)
    {
        for (int y = 2; y <= 3; y++)
            for (int x = 5; x <= 6; x++)
            {
                const CellPoint cell = At(x, y);
                // The lift is part of the floor, so its four cells are marked one level below the
                // one on which people stand.
                Mark(map, {cell.x, cell.y, cell.z - 1}, LIFT, 12);
            }
        // The upper floor is two levels thick, GROUND + 6 and GROUND + 7, so people stand on
        // GROUND + 8. The four cells above the lift are left out as its shaft.
        for (int y = 0; y < 6; y++)
            for (int x = 0; x < 12; x++)
                for (int level = UPPER - 1; level <= UPPER && (x < 5 || x > 6 || y < 2 || y > 3); level++)
                    map.Set(At(x, y).x, At(x, y).y, SmallMap::GROUND - 1 + level, CELL_SOLID);
        MapCell& above = *map.map.grid.Edit(At(9, 1).x, At(9, 1).y, SmallMap::GROUND + UPPER);
        above.deployment = 1;
        above.kind = 1;
    };
    const MapRows hall(6, "............");
    MapRows entry = hall;
    entry[5] = ".E..........";
    StartOnZones(std::vector<MapRows>(6, entry), {.levelType = LEVEL_SUBMARINE_BASE, .squad = {0, 1, 2}});
    m_pLevel->m_nZone = REACTOR;
    Run(5);
    // The third soldier dies first. The lift must leave with the two who live, and not wait for
    // him.
    Squad().TakeDamage(2, 10000, -1, -1);
    Run(60);
    ASSERT_TRUE(Soldier(2).Dead);

    const CellPoint lift = At(5, 2);
    Post(COMMAND_MOVE, {3, static_cast<uint16_t>(lift.x), static_cast<uint16_t>(lift.y), Floor(lift)});
    ASSERT_TRUE(RunUntil([&] { return m_pLevel->m_aLevelVars[BASE_LIFT_IS_UP] == 1; }));
    const CellPoint away{At(9, 1).x, At(9, 1).y, SmallMap::GROUND + UPPER};
    Send(0, away); // an order on the way is kept
    ASSERT_TRUE(RunUntil([&] { return g_lpDoors->IsIdle(12); }));
    // The passenger who got no order is carried along. The cells of the lift move too: the upper
    // ones take its type, and the ones it left are empty.
    EXPECT_EQ(Squad().Cell(1).z, SmallMap::GROUND + UPPER);
    EXPECT_EQ(TypeAt({lift.x, lift.y, SmallMap::GROUND - 1 + UPPER}), CELL_LIFT);
    EXPECT_EQ(TypeAt({lift.x, lift.y, SmallMap::GROUND - 1}), CELL_EMPTY);
    EXPECT_TRUE(RunUntil([&] { return Squad().Cell(0) == away; }));

    // The other soldier is still on the lift, so it goes down only when this one has come back.
    Send(0, {lift.x, lift.y, away.z});
    EXPECT_TRUE(RunUntil([&] { return m_pLevel->m_aLevelVars[BASE_LIFT_IS_UP] == 0; }));
    EXPECT_TRUE(RunUntil([&] { return g_lpDoors->IsIdle(12); }));
    EXPECT_EQ(Squad().Cell(1).z, SmallMap::GROUND);
    // Firing makes them busy on the lift without leaving it. Once they have finished, it must go
    // up again. The column is in the high byte of the second value and the row in the low one.
    const CellPoint target = At(2, 5);
    Post(COMMAND_FIRE_AT_GROUND, {3, static_cast<uint16_t>(target.x * 256 + target.y),
                                     static_cast<uint16_t>(0x800 + SmallMap::GROUND - 1)});
    ASSERT_TRUE(RunUntil([&] { return m_pLevel->m_aLevelVars[BASE_LIFT_IS_UP] == 1; }))
        << "it leaves whenever they come to rest on it";
    ASSERT_TRUE(RunUntil([&] { return g_lpDoors->IsIdle(12); }));
    const auto height = [] { return g_lpSprite->GetPosition(g_lpDoors->m_Records.front().slot).z; };
    const float top = height();
    // The first round leaves for zone 0, where the lift isn't at the top. The second comes back to
    // the zone in which it had been left up, and the height must be exactly the same.
    for (const int zone : {0, REACTOR})
    {
        ASSERT_TRUE(m_pLocation->SaveZone());
        m_pLevel->Zone().links[0] = zone;
        ASSERT_TRUE(m_pLocation->LoadZone(0, 6));
        EXPECT_EQ(height() == top, zone == REACTOR) << "it is found where it was left";
    }
    EXPECT_EQ(TypeAt({lift.x, lift.y, SmallMap::GROUND - 1 + UPPER}), CELL_LIFT);
}

TEST_F(RidesTest, AFloorCarriesOneAcrossAndComesBackWhenCalled)
{
    constexpr int NUMBER = 63, TILE = 267;
    m_Furnish = [](SmallMap& map)
    {
        const CellPoint cell = At(5, 2);
        Mark(map, {cell.x, cell.y, cell.z - 1}, MOVING_FLOOR, NUMBER);
        AddPlate(map, At(4, 2), NUMBER, TILE);
        AddPlate(map, At(10, 2), NUMBER, TILE);
        MapCell& beyond = *map.map.grid.Edit(At(12, 2).x, At(12, 2).y, At(12, 2).z);
        beyond.deployment = 1;
        beyond.kind = 1;
    };
    // In row 2 the gap is from column 6 to 9. The floor starts in column 5, beside the plate in
    // column 4, and its other end is beside the plate in column 10.
    const MapRows banks = {
        "....       ....", "E...       ....", "......    .....", "....       ....", "....       ...."};
    StartOnZones(std::vector<MapRows>(6, banks), {.levelType = LEVEL_SUBMARINE_BASE, .squad = {0, 1}});
    m_pLevel->m_nZone = CONTROL_ROOM;
    Run(5);
    Send(0, At(5, 2));
    ASSERT_TRUE(RunUntil([&] { return g_lpDoors->IsRiding(Soldier(0).hSprite); }));
    // Nobody changes on the way, and nobody is called off it: the floor would go on without him.
    Soldier(0).PowerKind = POWER_CONFUSE;
    Soldier(1).PowerKind = POWER_DISPLACE;
    // Here the first value is the index of the soldier, not a set of bits as in the orders to
    // move.
    for (const uint16_t soldier : {0, 1})
    {
        Soldier(soldier).PowerEnergy.fill(FULL_ENERGY);
        Post(COMMAND_USE_POWER, {soldier, 0, 0xFFFF, 0});
    }
    PrepareForms();
    Run(50);
    // After 50 turns the rider must still be himself and on the floor, so neither his own power
    // nor the other soldier's took effect on him.
    EXPECT_EQ(Soldier(0).CarrierCreature, -1);
    EXPECT_TRUE(g_lpDoors->IsRiding(Soldier(0).hSprite));
    ASSERT_TRUE(RunUntil([&] { return Squad().Cell(0).x >= At(9, 2).x; }));
    ASSERT_TRUE(RunUntil([&] { return g_lpDoors->IsIdle(NUMBER); }));
    Send(0, At(13, 2));
    EXPECT_TRUE(RunUntil([&] { return Squad().Cell(0) == At(13, 2); }));
    // The floor is now on the far side. It has to come back empty, because the first soldier has
    // already walked off it.
    Send(1, At(4, 2));
    EXPECT_TRUE(RunUntil(
        [&] {
            return TypeAt({At(5, 2).x, At(5, 2).y, SmallMap::GROUND - 1}) == CELL_MOVING_FLOOR;
        }))
        << "the plate calls it back";
}
