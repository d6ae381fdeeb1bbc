/*
 * The car that takes the squad home is tested from the commands that send soldiers to it up to the
 * end of the mission. StartBesideVehicle builds an open yard with an entry code, and the tests
 * then place soldiers, hand out goods, post commands and run turns. Run tells whether the mission
 * goes on or is over. Much depends on who sits in the car, who still walks, who has fallen, and
 * where the goods are at that moment. Posted commands wait for the next turn, whereas KillSoldier
 * and TakeDamage are called directly, so the order of these calls decides what is tested.
 */
#include "mission/objective/SquadVehicle.h"
#include "campaign/ItemNumber.h"
#include "mission/objective/GoalsLeft.h"
#include "mission/objective/MissionEnd.h"
#include "mission/units/Placement.h"
#include "support/SquadHost.h"

namespace
{

class SquadVehicleTest : public SquadHost
{
protected:
    // As on every street map: a code in the cell where the squad gets off, with room around it.
    void StartBesideVehicle(int mission, int side, const std::vector<int>& squad = {0, 1})
    {
        // Kept in a member beyond this call, so side is captured by value. It has to be set before
        // StartOnMap builds the map.
        m_Furnish = [this, side](SmallMap& map)
        {
            const CellPoint entry = At(10, 9);
            MapCell& cell = *map.map.grid.Edit(entry.x, entry.y, entry.z);
            cell.object = 1;
            // Side 2, for instance, gives FIRST_ENTRY_CODE + 2.
            cell.kind = static_cast<uint8_t>(FIRST_ENTRY_CODE + side);
        };
        MapRows rows(20, "....................");
        rows[1] = ".E..................";
        StartOnMap(rows, {.mission = mission, .squad = squad});
    }
    // Is -1 when the mission has no vehicle.
    int Vehicle() const { return g_lpLocation->m_Progress.squadVehicle; }
    // Until shortly before he gets in: what is posted now happens in that very turn.
    void SendHome(int mission, int soldier)
    {
        // Played twice: first to count the turns until he sits in the car, then from a fresh start
        // to stop two turns short of that. If he gets in on turn 87, the second run ends after 85.
        // This relies on both runs taking the same course.
        const auto setOut = [&]
        {
            StartBesideVehicle(mission, 0);
            Put(soldier, At(2, 18));
            Post(COMMAND_GO_HOME, {static_cast<uint16_t>(1 << soldier)});
        };
        setOut();
        int turns = 0;
        for (; !IsInVehicle(Soldier(soldier)) && turns < 600; turns++)
            Run(1);
        setOut();
        Run(turns - 2);
    }
};

TEST_F(SquadVehicleTest, TakesTheSquadHome)
{
    for (int side = 0; side < 4; side++)
    {
        SCOPED_TRACE(side);
        StartBesideVehicle(MISSION_VAN, side);
        ASSERT_NE(Vehicle(), -1);
        EXPECT_TRUE(m_pGame->m_bMustLeave);
        m_pGame->m_bObjectivesDone = m_pGame->m_bSuccess = 1;
        // The yard's rows draw no wall, so a solid cell under the single mark speaks for the
        // vehicle.
        const std::vector<WorldPoint> marks = FindGoalsLeft();
        ASSERT_EQ(marks.size(), 1);
        EXPECT_EQ(
            g_lpZoneMap->grid.GetCellType(CellOf(marks[0].x), CellOf(marks[0].y), At(0, 0).z), CELL_SOLID)
            << "the map marks another place";
        for (const int soldier : {0, 1})
        {
            Send(soldier, At(2 + soldier, 17));
            RunUntil([&] { return Squad().Cell(soldier) == At(2 + soldier, 17); });
        }
        // One bit for each soldier: 1 sends soldier 0, and 3 further down sends both.
        Post(COMMAND_GO_HOME, {1});
        ASSERT_TRUE(RunUntil([&] { return IsInVehicle(Soldier(0)); }));
        Post(COMMAND_LEAVE_VEHICLE, {0});
        Run(3);
        EXPECT_TRUE(Soldier(0).Present);
        // Soldier 0 has to obey a second time after getting out, and the mission may end only with
        // both inside.
        Post(COMMAND_GO_HOME, {3});
        EXPECT_EQ(Run(1200), TICK_OVER);
        EXPECT_TRUE(m_pGame->m_bSuccess);
    }
}

TEST_F(SquadVehicleTest, WhoeverWaitsInItGetsOutWhenTheOthersHaveFallen)
{
    for (const bool isNestOpen : {false, true})
    {
        SCOPED_TRACE(isNestOpen);
        StartBesideVehicle(MISSION_LAIR_ENTRANCE, 0);
        Post(COMMAND_GO_HOME, {1});
        ASSERT_TRUE(RunUntil([&] { return IsInVehicle(Soldier(0)); }));
        Progress().isOpen = isNestOpen;
        m_pGame->m_bObjectivesDone = isNestOpen;
        Squad().KillSoldier(1);
        // Looked at before another turn runs: he must be out as soon as the last one outside is
        // dead, or nobody would be left to play.
        EXPECT_TRUE(Soldier(0).Present);
        EXPECT_EQ(Run(5), TICK_GOES_ON);
    }
}

// But nobody gets out again for what is done.
TEST_F(SquadVehicleTest, WithTheContactAndHisPapersTheOthersDriveHomeWithoutTheLastOne)
{
    constexpr int CONTACT = 8;
    for (const bool hasPapers : {false, true})
    {
        SCOPED_TRACE(hasPapers ? "he had the papers" : "they are in the car");
        StartBesideVehicle(MISSION_CONTACT, 0);
        Put(CONTACT, At(11, 12));
        Run(3);
        // The flag serves as the soldier's number: true gives the papers to soldier 1, who stays
        // outside and falls, false to soldier 0, who takes them into the car.
        ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_OF_MISSION, GEAR_FOLDER_OF_PAPERS, hasPapers, -1, false));
        // Bits 8 and 0, which makes 257: the contact and soldier 0.
        Post(COMMAND_GO_HOME, {1 << CONTACT | 1});
        ASSERT_TRUE(RunUntil([&] { return IsInVehicle(Soldier(0)) && Progress().isHandedOver; }));
        // When the papers fall with him, soldier 0 has to come out again and the mission goes on.
        // When they are in the car already, this death ends it with success.
        Squad().TakeDamage(1, 10000, 0, -1);
        EXPECT_EQ(Run(5), hasPapers ? TICK_GOES_ON : TICK_OVER);
        EXPECT_EQ(Soldier(0).Present != 0, hasPapers);
        EXPECT_EQ(m_pGame->m_bSuccess != 0, !hasPapers);
    }
}

TEST_F(SquadVehicleTest, WhatIsOrderedAsSomebodyGetsInIsForgotten)
{
    const CellPoint away = At(2, 17);
    SendHome(MISSION_VAN, 0);
    // The call comes first and the way home after it, so he still gets in. If the call were kept,
    // he would walk to the far cell once he is let out.
    Post(COMMAND_CALL_GROUP, {1, Packed(away), Floor(away)});
    Post(COMMAND_GO_HOME, {1});
    Run(2);
    ASSERT_TRUE(IsInVehicle(Soldier(0)));
    Post(COMMAND_LEAVE_VEHICLE, {0});
    Run(3);
    // Where he got out; he must still be there 100 turns later.
    const CellPoint door = Squad().Cell(0);
    Run(100);
    EXPECT_TRUE(Soldier(0).Present);
    EXPECT_EQ(Squad().Cell(0), door);
}

// In the turn in which he or his last mate gets in.
TEST_F(SquadVehicleTest, WhatAFallenCarrierHadLiesBesideIt)
{
    for (const int soldier : {0, 1})
    {
        SCOPED_TRACE(soldier == 0 ? "he" : "his mate");
        SendHome(MISSION_HEART, soldier);
        ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_OF_MISSION, GEAR_BROOD_HEART, 0, -1, false));
        // One turn for the carrier, none for the mate. With a walk of 87 turns, the carrier is hit
        // after 86, just before he would get in; the mate still has two turns to go when the
        // carrier falls.
        Run(soldier == 0); // he is at the door when he is hit
        Squad().TakeDamage(0, 10000, 0, -1);
        EXPECT_EQ(Run(10), TICK_GOES_ON);
        EXPECT_TRUE(Soldier(0).Dead && Soldier(1).Present);
        // The heart must not vanish with the dead man or into the car; it has to lie where soldier
        // 1 can fetch it.
        EXPECT_TRUE(std::ranges::any_of(g_lpWorldItems->m_Items, [](const ItemRecord& item)
            { return item.ItemId == GEAR_BROOD_HEART && item.ItemState == ITEM_LYING; }));
    }
}

TEST_F(SquadVehicleTest, WhatHasToBeLaidDownStaysWithThoseOutside)
{
    StartBesideVehicle(MISSION_INSTRUMENTS, 0);
    // Both values are compared, since an id may occur in more than one class.
    const auto isInstrument = [](const ItemRecord& item)
    { return item.ItemClass == ITEM_GRENADE && item.ItemId == GEAR_SATCHEL; };
    ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_GRENADE, GEAR_SATCHEL, 0, -1, false));
    Post(COMMAND_GO_HOME, {1});
    ASSERT_TRUE(RunUntil([&] { return IsInVehicle(Soldier(0)); }));
    const auto item = std::ranges::find_if(g_lpWorldItems->m_Items,
        [&](const ItemRecord& record) { return isInstrument(record) && record.ItemState == ITEM_LYING; });
    // Must hold before item is read below.
    ASSERT_NE(item, g_lpWorldItems->m_Items.end());
    EXPECT_FALSE(item->IsArmed);
    // An inventory holds numbers of item records, so the distance from the start of the table is
    // the value to look for. Getting in must both lay the item down and take it from him.
    EXPECT_EQ(std::ranges::count(Soldier(0).Inventory, item - g_lpWorldItems->m_Items.begin()), 0);
}

TEST_F(SquadVehicleTest, WhoeverIsOnHisWayHomeStaysWhenTheGoodsAreLost)
{
    constexpr std::pair<int, int> CASES[] = {
        {MISSION_HEART, GEAR_BROOD_HEART}, {MISSION_CONTACT, GEAR_FOLDER_OF_PAPERS}};
    for (const auto& [mission, id] : CASES)
    {
        SCOPED_TRACE(testing::Message() << "mission " << mission);
        StartBesideVehicle(mission, 0);
        // Both start far from the car, so five turns after the command they are still walking.
        Put(0, At(2, 18));
        Put(1, At(6, 18));
        Run(2);
        ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_OF_MISSION, id, 0, -1, false));
        Post(COMMAND_GO_HOME, {3});
        Run(5);
        Squad().KillSoldier(0);
        // Read before another turn runs, so the news must come from the death itself.
        EXPECT_EQ(m_pNetwork->m_ChatLines.front().text,
            "News: Nobody goes home without what " + Soldier(0).ShortName + " carried.");
        // Enough for soldier 1 to reach the car from there if his order still stood.
        EXPECT_EQ(Run(400), TICK_GOES_ON);
        EXPECT_FALSE(m_pGame->m_bSuccess);
        EXPECT_FALSE(IsInVehicle(Soldier(1)));
    }
}

// They would leave the contact behind, and nobody has been asked.
TEST_F(SquadVehicleTest, WhoeverIsOnHisWayHomeStaysWhenTheLastOfTheOthersFalls)
{
    for (const bool wasHeSentHome : {false, true})
    {
        SCOPED_TRACE(wasHeSentHome);
        StartBesideVehicle(MISSION_CONTACT, 0, {0, 1, 2});
        Put(0, At(2, 18));
        Put(1, At(6, 18));
        Run(2);
        // 3 sends soldiers 0 and 1, and 2 only soldier 1. Soldier 0, who falls later, has thus
        // been sent home in one case and not in the other. If he was, the player has already
        // settled that everybody leaves, and the mission may end; if not, soldier 1 has to stay.
        Post(COMMAND_GO_HOME, {static_cast<uint16_t>(wasHeSentHome ? 3 : 2)});
        Run(5);
        Post(COMMAND_GO_HOME, {4}); // one step from the car: he gets in as the other one falls
        Run(2);
        Squad().TakeDamage(0, 10000, 0, -1);
        EXPECT_EQ(Run(400), wasHeSentHome ? TICK_OVER : TICK_GOES_ON);
    }

    StartBesideVehicle(MISSION_CONTACT, 0);
    Run(2);
    // The command is still waiting when the blow falls, so both take effect around the same turn.
    // Soldier 1 must not end the mission by it.
    Post(COMMAND_GO_HOME, {2});
    Squad().TakeDamage(0, 10000, 0, -1);
    EXPECT_EQ(Run(400), TICK_GOES_ON) << "sent home in that very turn";
}

TEST_F(SquadVehicleTest, AContactWhoComesByHimselfIsWaitedFor)
{
    constexpr int CONTACT = 8;
    for (const bool arrives : {true, false})
    {
        SCOPED_TRACE(arrives);
        StartBesideVehicle(MISSION_CONTACT, 0);
        Put(CONTACT, At(2, 18));
        Put(0, At(4, 16));
        Run(3);
        ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_OF_MISSION, GEAR_FOLDER_OF_PAPERS, 0, -1, false));
        // After three turns near the contact, soldier 0 is set down by the car. He and soldier 1
        // then get in first, while the contact walks the long way.
        Put(0, At(12, 12));
        Soldier(CONTACT).MoveSpeed = PACE_WALK;
        Post(COMMAND_GO_HOME, {1 << CONTACT | 3});
        ASSERT_TRUE(RunUntil([&] { return IsInVehicle(Soldier(0)) && IsInVehicle(Soldier(1)); }, 200));
        EXPECT_EQ(Run(5), TICK_GOES_ON);
        if (!arrives)
        {
            // As if a fight had put his way home off. The order must not outlive him, or the
            // others would wait for a dead man.
            Soldier(CONTACT).DeferredOrder = Soldier(CONTACT).LastOrder(); // he was just fighting
            Squad().KillSoldier(CONTACT);
            // The end is held back for a while, so that the news can be read; within the next 400
            // turns it has to come, without success.
            EXPECT_EQ(Run(30), TICK_GOES_ON) << "nobody hears that he has fallen";
            EXPECT_EQ(
                m_pNetwork->m_ChatLines.front().text, "News: " + Soldier(CONTACT).ShortName + " has fallen.");
        }
        EXPECT_EQ(Run(400), TICK_OVER);
        EXPECT_EQ(m_pGame->m_bSuccess != 0, arrives);
    }
}

// The others sit in the car already, and the player clicks somewhere.
TEST_F(SquadVehicleTest, AContactWhoIsUnderWayGetsIn)
{
    constexpr int CONTACT = 8;
    constexpr uint16_t UNIT = 1 << CONTACT;
    const CellPoint aside = At(4, 12);
    struct Case
    {
        const char* name;
        // The first runs before the squad is sent home, the second once both soldiers sit in the
        // car.
        std::function<void()> before, after;
    };
    const Case cases[] = {
        {"he is let go",
            [&]
            {
                Post(COMMAND_SELECT_UNIT, {UNIT, 0});
                Send(CONTACT, aside);
            },
            [&] {
                // An empty choice: nobody is selected any more.
                Post(COMMAND_SELECT_GROUP, {0, 0});
            }},
        {"everybody is called", [&] { Post(COMMAND_GO_HOME, {UNIT}); },
            [&] {
                Post(COMMAND_CALL_GROUP, {UNIT, Packed(aside), Floor(aside)});
            }},
        {"he is sent away after he was sent home",
            [&]
            {
                Post(COMMAND_GO_HOME, {UNIT | 3});
                Run(3);
                Send(CONTACT, At(3, 17));
            },
            [&] { EXPECT_FALSE(Soldier(CONTACT).LastOrder().IsGiven()) << "he should have got there"; }},
        {"he only follows",
            [&] {
                Post(COMMAND_GOAL_UNIT, {UNIT, 0});
            },
            [] {}},
    };
    for (const Case& each : cases)
    {
        SCOPED_TRACE(each.name);
        StartBesideVehicle(MISSION_CONTACT, 0);
        Put(CONTACT, At(2, 18));
        Put(0, At(4, 16));
        Run(3);
        ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_OF_MISSION, GEAR_FOLDER_OF_PAPERS, 0, -1, false));
        // Close to the car, so that both are in it while the contact is still under way.
        for (const int soldier : {0, 1})
            Put(soldier, At(11 + soldier, 11));
        Soldier(CONTACT).MoveSpeed = PACE_WALK;
        each.before();
        Post(COMMAND_GO_HOME, {3});
        ASSERT_TRUE(RunUntil([&] { return IsInVehicle(Soldier(0)) && IsInVehicle(Soldier(1)); }, 200));
        each.after();
        // However he was led before, the contact has to find his way in, and only then is the
        // mission over.
        EXPECT_EQ(Run(1200), TICK_OVER);
        EXPECT_TRUE(m_pGame->m_bSuccess);
    }
}

// The others call one out, or the way opens again.
TEST_F(SquadVehicleTest, AContactWithoutAWayIsWaitedForAndDefendsHimself)
{
    constexpr int CONTACT = 8;
    StartBesideVehicle(MISSION_CONTACT, 0);
    Put(CONTACT, At(2, 18));
    Put(0, At(4, 16));
    Run(3);
    ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_OF_MISSION, GEAR_FOLDER_OF_PAPERS, 0, -1, false));
    // Changes row 14 across all twenty columns, which cuts the contact in row 18 off from the car.
    // Called with the types swapped, it opens the row again.
    const auto fence = [this](int from, int to)
    {
        for (int x = 0; x < 20; x++)
            ReplaceCellTypeInBox(g_lpZoneMap->grid, At(x, 14), 1, 1, 6, from, to);
    };
    fence(CELL_EMPTY, CELL_SOLID);
    for (const int soldier : {0, 1})
        Put(soldier, At(11 + soldier, 11));
    Post(COMMAND_GOAL_UNIT, {1 << CONTACT, 0});
    Post(COMMAND_GO_HOME, {3});
    ASSERT_TRUE(RunUntil([&] { return IsInVehicle(Soldier(0)) && IsInVehicle(Soldier(1)); }, 200));
    int busy = 0;
    for (int turn = 0; turn < 200; turn++)
    {
        EXPECT_EQ(Run(1), TICK_GOES_ON);
        // Counts the turns in which he is held by an order. Fewer than 20 of 200 may be: a contact
        // who kept trying a way that does not exist would have no time to defend himself.
        busy += Soldier(CONTACT).LastOrder().IsGiven();
    }
    EXPECT_LT(busy, 20);
    fence(CELL_SOLID, CELL_EMPTY);
    // With the row open he must try again without a new command.
    EXPECT_EQ(Run(1200), TICK_OVER);
    EXPECT_TRUE(m_pGame->m_bSuccess);
}

} // namespace
