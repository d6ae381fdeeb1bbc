/*
 * Puts machines such as platforms, boulders, statues and drills into a small yard and watches how
 * they move, whom they hurt and how soldiers keep away from them. A marked cell of the map becomes
 * a record in the door table, and opening or closing its link is what starts or stops it. A test
 * therefore chooses squad and furnishing first, starts the map, places its soldiers, and then
 * switches the link and lets turns pass.
 */
#include "campaign/LevelType.h"
#include "mission/level/DoorMotion.h"
#include "mission/level/DoorTable.h"
#include "mission/units/UnitGeometry.h"
#include "support/SquadHost.h"

// What moves in temples, lairs and hives beside their doors.
class MachinesTest : public SquadHost
{
protected:
    // One object in a wide yard, and the squad far from it.
    void StartWith(int levelType, int code, const CellPoint& cell, int link = 0, int zoneVariant = 0)
    {
        // The values are copied because the function is kept in a member and outlives the
        // parameters of this call.
        m_Furnish = [=](SmallMap& map)
        {
            MapCell& marked = *map.map.grid.Edit(cell.x, cell.y, cell.z);
            marked.object = 1;
            marked.kind = static_cast<uint8_t>(code);
            marked.link = static_cast<uint16_t>(link);
        };
        // The entrance is in the corner of the last row, while the tests put their machines into
        // row 5.
        MapRows yard(14, "....................");
        yard[13] = "E...................";
        StartOnMap(yard, {.levelType = levelType, .squad = m_Members});
        m_pLevel->Zone().variant = zoneVariant;
    }
    // The only machine has the first record. If the marked cell made none, at() throws instead of
    // reading beyond the end.
    static DoorRecord& Record() { return g_lpDoors->m_Records.at(0); }
    WorldPoint Place() const { return m_pSprites->GetPosition(Record().slot); }
    static int TypeAt(const CellPoint& cell) { return g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z); }

    // Read when the map starts, so a test that wants four soldiers changes it before StartWith.
    std::vector<int> m_Members{0, 1}; // of the squad
};

TEST_F(MachinesTest, APlatformWaitsForWhoeverStandsOnItsWay)
{
    constexpr int BRIDGE = 27, LINK = 22, STEPS = 32; // this one goes twice as fast, towards +x
    StartWith(LEVEL_MAYA, BRIDGE, At(5, 5), LINK);
    ASSERT_EQ(Record().kind, MAYA_PLATFORM);
    const WorldPoint before = Place();
    Put(0, At(7, 5));
    Run(2);
    g_lpDoors->SetOpen(LINK, true);
    // The platform is told to go, but the soldier two cells along its way holds it for all these
    // turns.
    Run(20);
    EXPECT_EQ(Place().x, before.x);
    Put(0, At(1, 1));
    // No second order is given: the platform remembers the first one and leaves once he is gone.
    // Its 32 steps get 3 turns to spare.
    Run(STEPS + 3);
    EXPECT_GT(Place().x, before.x);
    EXPECT_TRUE(g_lpDoors->IsIdle(LINK));
    // The cell on its way is solid while the platform is out and closed again once it is back.
    EXPECT_EQ(TypeAt(At(7, 5)), CELL_SOLID);
    g_lpDoors->SetOpen(LINK, false);
    Run(STEPS + 3);
    EXPECT_EQ(Place().x, before.x);
    EXPECT_EQ(TypeAt(At(7, 5)), CELL_CLOSED);
}

TEST_F(MachinesTest, ABoulderRollsTurnsAndCrushes)
{
    constexpr int TOWARDS_PLUS_X = 23, LINK = 6;
    StartWith(LEVEL_MAYA, TOWARDS_PLUS_X, At(5, 5), LINK);
    ASSERT_EQ(Record().phase, 2);
    Put(1, At(9, 5));
    Run(2);
    g_lpDoors->SetOpen(LINK, true);
    Run(30);
    EXPECT_GT(Place().x, CellCorner(At(5, 5)).x);
    ASSERT_TRUE(RunUntil([&] { return Soldier(1).Dead != 0; })) << "it was in its way";
    // At the edge of the floor nothing holds it; a wall does.
    const CellPoint wall{CellOf(Place().x) + 5, CellOf(Place().y) + 1, SmallMap::GROUND};
    // The wall is seven cells wide and five cells ahead of where the boulder has got to by now, so
    // it cannot miss it.
    for (int y = wall.y - 3; y <= wall.y + 3; y++)
        g_lpZoneMap->grid.SetCellType(wall.x, y, wall.z, CELL_SOLID);
    ASSERT_TRUE(RunUntil([&] { return Record().phase == 3; }));
    // Counts over the whole map. Nine cells belong to the boulder where it lies; one that was not
    // restored along its way would make it 10.
    const auto filled = std::ranges::count(
        g_lpZoneMap->grid.Cells(), CELL_CRUSHING, [](const MapCell& cell) { return int{cell.type}; });
    EXPECT_EQ(filled, 9) << "it leaves no cells behind";
}

TEST_F(MachinesTest, NobodyWaitsOrStepsAsideWhereABoulderRolls)
{
    constexpr int SMALL_BOULDER = 26;
    m_Members = {0, 1, 2, 3};
    StartWith(LEVEL_MAYA, SMALL_BOULDER, At(9, 5));
    // Walls in its own row and on its own level hold the boulder between columns 7 and 12.
    for (const CellPoint& end : {At(6, 5), At(13, 5)})
        g_lpZoneMap->grid.SetCellType(end.x, end.y, TruncatedLevel(Place().z), CELL_SOLID);
    const CellPoint beside = At(10, 6);
    // 15 has the four lowest bits set, one for each of the four soldiers. The goal is in row 6,
    // right beside the row in which the boulder rolls.
    Post(COMMAND_MOVE, {15, static_cast<uint16_t>(beside.x), static_cast<uint16_t>(beside.y), Floor(beside)});
    Run(600);
    for (const int member : {0, 1}) // one of them has to give way
    {
        Put(member, beside);
        m_pSprites->SetAngles(Soldier(member).hSprite, 0, 0);
    }
    Run(600);
    for (int member = 0; member < 4; member++)
    {
        EXPECT_EQ(Soldier(member).Dead, 0);
        // Being alive is not enough: nobody may stand in row 5, even if the boulder happens to be
        // elsewhere.
        EXPECT_NE(CellOfSprite(Soldier(member).hSprite).y, At(0, 5).y);
    }
}

TEST_F(MachinesTest, AStatueFallsOnThoseBeforeIt)
{
    constexpr int STATUE = 18, LINK = 9;
    StartWith(LEVEL_MAYA, STATUE, At(8, 5), LINK);
    // Both soldiers are two cells from the statue, one on either side, so only the direction of
    // the fall tells them apart.
    Put(0, At(6, 5)); // it falls towards -x
    Put(1, At(10, 5));
    TakeOffVest(0);
    const int health = Soldier(0).Health;
    Run(2);
    g_lpDoors->SetOpen(LINK, true);
    // Nobody is hurt in the first 28 turns; the blow must come within the next 20.
    Run(28);
    EXPECT_EQ(Soldier(0).Health, health) << "not while it tips";
    Run(20);
    EXPECT_LT(Soldier(0).Health, health);
    EXPECT_EQ(Soldier(1).Health, Soldier(1).MaxHealth);
    EXPECT_EQ(TypeAt(At(5, 5)), CELL_SOLID);

    ASSERT_TRUE(m_pLocation->SaveZone());
    m_pLevel->Zone().links[0] = 0;
    ASSERT_TRUE(m_pLocation->LoadZone(0, 6));
    EXPECT_EQ(Record().state, STATUE_FALLEN) << "it lies there when they come back";
}

TEST_F(MachinesTest, MachinesKillAtTheirLowestAndStopWhileTheirPlateIsDown)
{
    constexpr int DRILL = 90, LINK = 4;
    StartWith(LEVEL_FIRST_HIVE, DRILL, At(8, 5), LINK, 2);
    ASSERT_EQ(Record().kind, HIVE_DRILL);
    // He stands diagonally beside the marked cell and is killed all the same, so the drill covers
    // more than that one cell.
    Put(0, At(7, 4));
    Run(10);
    EXPECT_FALSE(Soldier(0).Dead);
    Run(20);
    EXPECT_TRUE(Soldier(0).Dead);
    // An open link stops this machine, whereas it sets a platform going. It gets 60 turns to come
    // to rest before its height is compared.
    g_lpDoors->SetOpen(LINK, true);
    Run(60);
    const WorldPoint up = Place();
    Run(20);
    EXPECT_EQ(Place().z, up.z);
    g_lpDoors->SetOpen(LINK, false);
    Run(5);
    EXPECT_LT(Place().z, up.z);
}

TEST_F(MachinesTest, AGeneratorStaysDestroyedHoweverTheBladesBesideItAreDrawn)
{
    constexpr int BLADE = 91, GENERATOR = 102, BLADES = 4;
    m_Furnish = [](SmallMap& map)
    {
        // Blades go into columns 0, 2, 4 and 6 and the generator into column 8, so its record is
        // not the only one.
        for (int i = 0; i <= BLADES; i++)
        {
            MapCell& marked = *map.map.grid.Edit(At(2 * i, 1).x, At(2 * i, 1).y, At(2 * i, 1).z);
            marked.object = 1;
            marked.kind = i < BLADES ? BLADE : GENERATOR;
        }
    };
    StartOnZones({OpenYard(), OpenYard()}, {.levelType = LEVEL_FIRST_HIVE, .squad = {0}});
    // Searched by kind at each use, because the zone is left and entered again between the checks.
    const auto generator = []() -> const DoorRecord&
    { return *std::ranges::find(g_lpDoors->m_Records, int{HIVE_GENERATOR}, &DoorRecord::kind); };
    EXPECT_TRUE(g_lpDoors->TakeHit(generator().slot, 1000));
    Run(2);
    for (int visit = 0; visit < 3; visit++)
    {
        // There are two zones, so two changes lead back to the one where the generator was
        // destroyed.
        ASSERT_TRUE(ChangeZone(0, 6));
        ASSERT_TRUE(ChangeZone(0, 6));
        EXPECT_FALSE(IsDoorShown(generator()));
    }
}

// Only whoever is sent there himself.
TEST_F(MachinesTest, NobodyTakesHisPlaceBesideAMateUnderAMachine)
{
    constexpr int SAWS = 98, TURNS = 200;
    m_Members = {0, 1, 2, 3};
    StartWith(LEVEL_FIRST_HIVE, SAWS, At(5, 5), 4, 2);
    // With the cells on both sides of the goal shut, the mates must look further for a place, and
    // some of those places are under the saws.
    for (const CellPoint& wall : {At(7, 6), At(9, 6)}) // the nearest places are there
        g_lpZoneMap->grid.SetCellType(wall.x, wall.y, wall.z, CELL_SOLID);
    for (int soldier = 0; soldier < 4; soldier++)
        Put(soldier, At(6 + soldier, 9));
    Post(COMMAND_MOVE,
        {15, static_cast<uint16_t>(At(8, 6).x), static_cast<uint16_t>(At(8, 6).y), Floor(At(8, 6))});
    Run(TURNS);
    for (int soldier = 0; soldier < 4; soldier++)
        EXPECT_FALSE(Soldier(soldier).Dead);
}

TEST_F(MachinesTest, WhoeverFollowsAMateStaysOutFromUnderMachines)
{
    constexpr int DRILL = 90;
    StartWith(LEVEL_FIRST_HIVE, DRILL, At(8, 5), 4, 2);
    // Walls fill row 3 and columns 6 and 9, which leaves the pen open towards the soldiers. The
    // drill fills the inside, so whoever makes way for his mate by stepping in there dies.
    for (int row = 3; row <= 5; row++) // it stands in a pen
        for (int column = 6; column <= 9; column++)
            if (row == 3 || column == 6 || column == 9)
                g_lpZoneMap->grid.SetCellType(At(column, row).x, At(column, row).y, At(0, 0).z, CELL_SOLID);
    Put(0, At(7, 12));
    Put(1, At(7, 9)); // he will keep to that side
    Squad().SetMovementGoal(1, {0, -1, -1}, GOAL_SOLDIER);
    Send(0, At(7, 8));
    Run(300);
    EXPECT_FALSE(Soldier(1).Dead);
}
