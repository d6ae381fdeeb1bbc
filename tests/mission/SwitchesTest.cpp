/*
 * Checks the floor plates that open doors, count towards a goal, stop turrets or report to the
 * mission. The fixture builds a level with numbered plates, and most tests send or place soldiers
 * on them and watch the type of the plate's cell: up, down while somebody holds it, or used for
 * good. The rule tests leave out the walking. They set the zone, the level variables and the doors
 * by hand, make one plate act, and compare everything it changed with a table.
 */
#include "campaign/LevelType.h"
#include "mission/level/DoorTable.h"
#include "mission/level/Level.h"
#include "mission/level/PlayfieldAnims.h"
#include "mission/objective/Objective.h"
#include "mission/squad/PowerTable.h"
#include "support/SquadHost.h"

#include <gmock/gmock.h>

#include <map>

class SwitchesTest : public SquadHost
{
protected:
    // Along a lane, or a yard: every fourth column has a plate with one of these numbers.
    void Enter(int mission, int levelType, int tile, const std::vector<int>& links, char beside = '#')
    {
        // Has to be set before the start below, which builds the map. It is kept in a member, so
        // it captures the numbers by value and does not refer to arguments that are gone after
        // this call.
        m_Furnish = [=](SmallMap& map)
        {
            for (size_t i = 0; i < links.size(); i++)
            {
                // Two numbers give plates in columns 4 and 8. The lane is 18 cells long, so the
                // fourth plate, in column 16, is the last that fits. A plate is part of the floor,
                // one level below those who walk on it.
                MapCell& plate = *map.map.grid.Edit(
                    SmallMap::LEFT + 4 + 4 * static_cast<int>(i), SmallMap::TOP + 1, SmallMap::GROUND - 1);
                plate.type = CELL_SWITCH_UP;
                plate.tile = static_cast<uint16_t>(tile);
                plate.link = static_cast<uint16_t>(links[i]);
            }
        };
        const std::string side(18, beside);
        // With '#' beside it the lane is one cell wide and nobody can get round a plate; with '.'
        // there are three open rows.
        const MapRows lane = {side, "E.................", side};
        StartOnZones(
            std::vector<MapRows>(6, lane), {.mission = mission, .levelType = levelType, .squad = {0, 1}});
    }
    // Counts columns as the placing above does, so the first plate is column 4 and the second
    // column 8.
    int TypeAt(int column) const
    {
        return g_lpZoneMap->grid.GetCellType(
            SmallMap::LEFT + column, SmallMap::TOP + 1, SmallMap::GROUND - 1);
    }
};

TEST_F(SwitchesTest, TellTheMissionThatAsksForThem)
{
    // Stands in for the mission's objective and counts the reports of used switches; other events
    // are ignored.
    struct Listener : CObjective
    {
        bool OnMissionEvent(int /*sprite*/, MissionEvent event, int /*extra*/) override
        {
            used += event == MissionEvent::SwitchUsed;
            return false;
        }
        int used = 0;
    };
    // The mission wants number 10, which stays used. Number 9 goes down and comes up again like
    // any other and must not be reported.
    Enter(MISSION_TWO_SWITCHES, LEVEL_STEELWORKS, 287, {10, 9});
    Listener listener;
    g_lpObjective = &listener;
    Send(0, At(4, 1));
    ASSERT_TRUE(RunUntil([&] { return listener.used == 1; }));
    EXPECT_EQ(TypeAt(4), CELL_SWITCH_USED) << "for good";
    Send(0, At(8, 1));
    EXPECT_TRUE(RunUntil([&] { return TypeAt(8) == CELL_SWITCH_DOWN; }));
    Send(0, At(12, 1));
    EXPECT_TRUE(RunUntil([&] { return TypeAt(8) == CELL_SWITCH_UP; })) << "that one is for something else";
    EXPECT_EQ(listener.used, 1);
    // The listener is a local, so the global must not go on pointing to it.
    g_lpObjective = m_pLocation->m_pObjective.get();
}

TEST_F(SwitchesTest, ThatDecideAJobAreForThoseWhoAreSentThere)
{
    constexpr int OF_MISSION = 10;
    // The order matters: the yard comes last, and the steps after the loop need its open rows
    // beside the plate.
    for (const bool isNarrow : {true, false})
    {
        SCOPED_TRACE(isNarrow);
        Enter(MISSION_TWO_SWITCHES, LEVEL_STEELWORKS, 287, {OF_MISSION}, isNarrow ? '#' : '.');
        Put(0, At(1, 1));
        Send(0, At(8, 1));
        ASSERT_TRUE(RunUntil([&] { return Squad().Cell(0) == At(8, 1); }));
        // In the lane the way to column 8 leads over the plate and sets it off. In the yard a
        // soldier who is only passing must leave it alone.
        EXPECT_EQ(TypeAt(4), isNarrow ? CELL_SWITCH_USED : CELL_SWITCH_UP);
    }
    for (const CellPoint& beside : {At(3, 1), At(5, 1), At(4, 0), At(4, 2)})
    {
        // The mask 3 sends soldiers 0 and 1 together, so one of them has to find a place next to
        // the goal, and the plate is such a place.
        Post(COMMAND_MOVE,
            {3, static_cast<uint16_t>(beside.x), static_cast<uint16_t>(beside.y), Floor(beside)});
        Run(150);
        EXPECT_EQ(TypeAt(4), CELL_SWITCH_UP) << "two are sent beside it";
    }
    // The same plate still works when it is itself the goal.
    Send(0, At(4, 1));
    EXPECT_TRUE(RunUntil([&] { return TypeAt(4) == CELL_SWITCH_USED; }));
}

// What one plate makes of the variables of its level, and of its doors.
class SwitchRulesTest : public SwitchesTest
{
protected:
    using Variables = std::map<int, int>;
    // One row of the tables. Variables that are 0 are left out of both maps, so an empty result
    // also means that a variable fell back to 0.
    struct Case
    {
        int levelType;
        int zone;
        int tile;
        int number;
        Variables before;
        Variables after;
        // Has to be in ascending order, because the changed doors are gathered in the order of
        // their numbers.
        std::vector<int> doors;       // that open, or close when somebody leaves it
        int plate = CELL_SWITCH_USED; // what becomes of it
    };
    static constexpr int DOWN = CELL_SWITCH_DOWN, UP = CELL_SWITCH_UP, USED = CELL_SWITCH_USED;

    // Cases of one kind of place stand together: it is entered once.
    void Try(std::span<const Case> cases, bool isLeft)
    {
        int levelType = -1;
        for (const Case& each : cases)
        {
            SCOPED_TRACE(testing::Message() << "level " << each.levelType << ", zone " << each.zone
                                            << ", plate " << each.number);
            // The plate gets its tile only on entering, so all cases of a level that stand
            // together need the same tile; number and type are renewed for each case.
            if (each.levelType != std::exchange(levelType, each.levelType))
            {
                Enter(MISSION_TRAINING, each.levelType, each.tile, {each.number});
                // The level is built with six zones, but the cases go up to zone 8.
                m_pLevel->m_Zones.resize(9);
            }
            TryOne(each, isLeft);
        }
    }

private:
    void TryOne(const Case& each, bool isLeft)
    {
        // Only the number of the zone changes; no zone is loaded, so the same plate serves for all
        // of them.
        m_pLevel->m_nZone = each.zone;
        m_pLevel->m_aLevelVars = {};
        for (const auto& [variable, value] : each.before)
            m_pLevel->m_aLevelVars.at(variable) = value;
        g_lpDoors->m_Records.clear();
        // Doors start shut when somebody steps on the plate and open when he leaves it. Either
        // way, a door whose request differs from its start was changed by the plate. The 36
        // records cover the highest number in the tables, 31.
        for (int id = 0; id < 36; id++)
            g_lpDoors->m_Records.push_back({.id = static_cast<uint16_t>(id), .openRequest = isLeft});

        const CellPoint plate{At(4, 1).x, At(4, 1).y, SmallMap::GROUND - 1};
        MapCell& cell = *g_lpZoneMap->grid.Edit(plate.x, plate.y, plate.z);
        cell.link = static_cast<uint16_t>(each.number);
        // The plate has already moved when its rule is asked: down under a step, up after leaving.
        // A result of DOWN for a step therefore means that the rule left it alone, while UP or
        // USED was set by the rule.
        cell.type = isLeft ? UP : DOWN;
        if (isLeft)
            g_lpPlayfieldAnims->TriggerSwitchAt(plate);
        else
            g_lpPlayfieldAnims->UseSwitch(plate, 0);

        Variables after;
        // Only the first 20 variables are compared; a change beyond them would go unnoticed.
        for (int variable = 0; variable < 20; variable++)
            if (const int value = m_pLevel->m_aLevelVars.at(variable); value != 0)
                after[variable] = value;
        EXPECT_EQ(after, each.after);
        std::vector<int> changed;
        for (const DoorRecord& door : g_lpDoors->m_Records)
            if (door.openRequest != isLeft)
                changed.push_back(door.id);
        EXPECT_EQ(changed, each.doors);
        const auto moves = [](const DoorRecord& door) { return door.state != DOOR_AT_REST; };
        // In the submarine base the plate may only make the request; no door may be moving yet.
        // Other levels are not held to this.
        EXPECT_TRUE(
            each.levelType != LEVEL_SUBMARINE_BASE || std::ranges::none_of(g_lpDoors->m_Records, moves));
        EXPECT_EQ(TypeAt(4), each.plate);
    }
};

TEST_F(SwitchRulesTest, WhoeverStepsOnOne)
{
    // Each case starts from its own variables, so a plate that counts needs one row per step.
    // Number 10 in zone 2 of the base does nothing while variable 4 is 9. At 11 the first step
    // sets variable 3 to 1; the second makes it 2, sets variable 5 and opens door 10. Its plate
    // comes up each time, so that it can be stepped on again.
    const Case cases[] = {
        {LEVEL_LAB, 0, 569, 7, {}, {}, {7}, DOWN},
        {LEVEL_INDUSTRIAL, 0, 194, 3, {}, {}, {3}, DOWN},
        // The gate of the base needs four, or all who are left: here two.
        {LEVEL_SUBMARINE_BASE, 0, 267, 2, {}, {{0, 1}}, {}, DOWN},
        {LEVEL_SUBMARINE_BASE, 0, 267, 2, {{0, 1}}, {{0, 2}}, {2}, DOWN},
        {LEVEL_SUBMARINE_BASE, 1, 267, 4, {}, {}, {}, DOWN}, // half of a pair is no plate of the silos
        {LEVEL_SUBMARINE_BASE, 2, 267, 10, {{4, 9}}, {{4, 9}}, {}, UP},
        {LEVEL_SUBMARINE_BASE, 2, 267, 10, {{4, 11}}, {{3, 1}, {4, 11}}, {}, UP},
        {LEVEL_SUBMARINE_BASE, 2, 267, 10, {{3, 1}, {4, 11}}, {{3, 2}, {4, 11}, {5, 1}}, {10}, UP},
        {LEVEL_SUBMARINE_BASE, 2, 267, 20, {}, {}, {20}, DOWN}, // for a moving floor; doors don't go that way
        {LEVEL_SUBMARINE_BASE, 5, 267, 12, {{2, 6}}, {{2, 7}}, {}, USED},
        {LEVEL_SUBMARINE_BASE, 5, 267, 12, {{2, 7}}, {{2, 8}}, {12}, USED},
        {LEVEL_SUBMARINE_BASE, 3, 267, 1, {{4, 5}}, {{4, 6}}, {}, USED},
        {LEVEL_SUBMARINE_BASE, 4, 267, 1, {}, {{4, 1}}, {}, USED},
        {LEVEL_SOUTH_ICE, 1, 646, 2, {{1, 4}, {2, 1}}, {{1, 4}, {2, 2}}, {}, USED},
        {LEVEL_SOUTH_ICE, 1, 646, 2, {{1, 4}, {2, 3}}, {{1, 4}, {2, 5}}, {}, USED},
        {LEVEL_SOUTH_ICE, 1, 646, 3, {{1, 4}}, {{1, 4}}, {}, DOWN},
        {LEVEL_SOUTH_ICE, 2, 646, 4, {}, {}, {}, DOWN}, // half of a pair
        {LEVEL_SOUTH_ICE, 1, 646, 10, {}, {{3, 1}}, {10}, DOWN},
        {LEVEL_MONASTERY, 1, 985, 1, {{5, 2}}, {{5, 3}}, {}, USED},
        {LEVEL_MONASTERY, 1, 985, 1, {{5, 3}}, {{5, 4}}, {1}, USED},
        {LEVEL_MONASTERY, 2, 985, 2, {}, {}, {}, DOWN},
        {LEVEL_MONASTERY, 2, 985, 2, {{3, 1}, {4, 1}}, {{3, 1}, {4, 1}, {6, 1}}, {2}, DOWN},
        {LEVEL_MAYA, 0, 489, 3, {}, {}, {3}, USED},
        {LEVEL_MAYA, 1, 489, 23, {}, {{1, 1}}, {23}, USED},
        {LEVEL_MAYA, 6, 489, 25, {}, {}, {25, 31}, USED},
        {LEVEL_MAYA, 6, 489, 27, {}, {}, {7}, DOWN},
        {LEVEL_MAYA, 6, 489, 28, {}, {{12, 1}}, {27}, USED},
        {LEVEL_MAYA, 6, 489, 28, {{12, 1}}, {{12, 2}}, {28, 31}, DOWN},
        {LEVEL_MAYA, 8, 489, 17, {}, {}, {17}, USED},
        {LEVEL_MAYA, 8, 489, 9, {}, {{6, 1}}, {9}, DOWN},
        {LEVEL_MAYA, 8, 489, 10, {}, {}, {10}, DOWN},
        {LEVEL_MAYA, 8, 489, 10, {{6, 1}}, {{2, 1}, {6, 1}}, {10}, DOWN},
        {LEVEL_LAIR, 0, 316, 9, {}, {{0, 1}}, {}, USED},
        {LEVEL_LAIR, 0, 316, 9, {{0, 1}}, {{0, 2}}, {0, 1, 2, 3, 4, 5}, USED},
        {LEVEL_MIND, 0, 1, 1, {}, {{0, 1}}, {}, USED},
    };
    Try(cases, false);
}

TEST_F(SwitchRulesTest, WhoeverLeavesOne)
{
    // Leaving takes back a count but never below 0: at the gate 3 becomes 2, and 0 stays 0. In
    // zone 8 of the Maya level, leaving plate 9 clears variable 6 and shuts door 9, unless
    // variable 2 is set; then the door stays open and the plate is used for good.
    const Case cases[] = {
        {LEVEL_LAB, 0, 569, 7, {}, {}, {7}, UP},
        {LEVEL_SUBMARINE_BASE, 0, 267, 2, {{0, 3}}, {{0, 2}}, {}, UP},
        {LEVEL_SUBMARINE_BASE, 0, 267, 2, {}, {}, {}, UP},
        {LEVEL_SUBMARINE_BASE, 1, 267, 13, {}, {}, {13}, UP},
        {LEVEL_SUBMARINE_BASE, 2, 267, 7, {}, {}, {7}, UP},
        {LEVEL_SUBMARINE_BASE, 2, 267, 13, {}, {}, {}, UP},
        {LEVEL_SOUTH_ICE, 1, 646, 5, {}, {}, {5}, UP},
        {LEVEL_MONASTERY, 2, 985, 2, {{6, 1}}, {{6, 1}}, {}, UP},
        {LEVEL_MAYA, 6, 489, 27, {}, {}, {}, USED},
        {LEVEL_MAYA, 7, 489, 33, {}, {}, {}, USED},
        {LEVEL_MAYA, 7, 489, 27, {}, {}, {27}, UP},
        {LEVEL_MAYA, 8, 489, 9, {{6, 1}}, {}, {9}, UP},
        {LEVEL_MAYA, 8, 489, 9, {{2, 1}, {6, 1}}, {{2, 1}, {6, 1}}, {}, USED},
        {LEVEL_MAYA, 8, 489, 16, {{9, 1}}, {{9, 1}}, {16}, UP},
    };
    Try(cases, true);
}

TEST_F(SwitchesTest, HoldTheirDoorAsLongAsAnyOfThemIsDown)
{
    // Both plates carry number 7 and so share door 7.
    Enter(MISSION_TRAINING, LEVEL_LAB, 569, {7, 7});
    g_lpDoors->m_Records.push_back({.id = 7});
    const auto isOpen = [] { return g_lpDoors->m_Records.front().openRequest; };
    Send(0, At(4, 1));
    // He also has to be idle, so that his order is done before he is put elsewhere.
    ASSERT_TRUE(
        RunUntil([&] { return TypeAt(4) == CELL_SWITCH_DOWN && Soldier(0).CurrentAction == ACTION_IDLE; }));
    Put(1, At(8, 1));
    ASSERT_TRUE(RunUntil([&] { return TypeAt(8) == CELL_SWITCH_DOWN; }));
    Put(0, At(2, 1));
    ASSERT_TRUE(RunUntil([&] { return TypeAt(4) == CELL_SWITCH_UP; }));
    EXPECT_TRUE(isOpen()) << "the other one is still there";
    Put(1, At(12, 1));
    ASSERT_TRUE(RunUntil([&] { return TypeAt(8) == CELL_SWITCH_UP; }));
    EXPECT_FALSE(isOpen());

    Put(1, At(8, 1));
    ASSERT_TRUE(RunUntil([&] { return TypeAt(8) == CELL_SWITCH_DOWN; }));
    // Nobody steps off here: taking him from the map has to free the plate and shut the door
    // within the call, as no turn is run before the checks.
    Squad().RemoveSoldierFromMap(1);
    EXPECT_EQ(TypeAt(8), CELL_SWITCH_UP) << "nobody is on it any more";
    EXPECT_FALSE(isOpen());
}

TEST_F(SwitchesTest, KnowWhomAPowerMoves)
{
    constexpr int OLD = 4, NEW = 16; // columns
    // Fills the energy each time, so a second use cannot fail for want of it.
    const auto use = [this](int soldier, PowerKind kind, uint16_t level)
    {
        Soldier(soldier).PowerKind = kind;
        Soldier(soldier).PowerEnergy.fill(FULL_ENERGY);
        Post(COMMAND_USE_POWER, {static_cast<uint16_t>(soldier), level, 0xFFFF, 0});
    };
    // Each of the two is the caller once and the called one once, so the result must not depend on
    // who has the lower number.
    for (const int mate : {0, 1})
    {
        SCOPED_TRACE(mate);
        Enter(MISSION_TRAINING, LEVEL_LAB, 569, {7, 8, 8, 9});
        // The caller stands in column 17, right beside the last plate, so that the mate arrives on
        // it. The plates in between have other numbers than these two.
        Put(1 - mate, At(NEW + 1, 1));
        Put(mate, At(OLD, 1));
        ASSERT_TRUE(RunUntil([&] { return TypeAt(OLD) == CELL_SWITCH_DOWN; }));
        use(1 - mate, POWER_DISPLACE, 0);
        ASSERT_TRUE(RunUntil([&] { return Squad().Cell(mate) == At(NEW, 1); }));
        Run(2);
        EXPECT_EQ(TypeAt(OLD), CELL_SWITCH_UP) << "he was called away";
        EXPECT_EQ(TypeAt(NEW), CELL_SWITCH_DOWN) << "he was called there";
    }

    constexpr int DOUBLE = PLACES_TO_DOUBLE;
    Enter(MISSION_TRAINING, LEVEL_LAB, 569, {7});
    use(0, POWER_CONFUSE, CONFUSES_BY_DOUBLE);
    ASSERT_TRUE(RunUntil([&] { return Soldier(DOUBLE).IsInPlay(); }));
    Send(DOUBLE, At(OLD, 1));
    ASSERT_TRUE(RunUntil([&] { return TypeAt(OLD) == CELL_SWITCH_DOWN; }));
    // Using the power again while the double is there makes him vanish, and the plate under him
    // has to come up in the same turn.
    use(0, POWER_CONFUSE, CONFUSES_BY_DOUBLE);
    ASSERT_TRUE(RunUntil([&] { return !Soldier(DOUBLE).IsInPlay(); }));
    EXPECT_EQ(TypeAt(OLD), CELL_SWITCH_UP) << "the double has vanished";
}

TEST_F(SwitchesTest, KeepTurretsOffAsLongAsAnyOfThemIsDown)
{
    constexpr int GUNS = 5;
    Enter(MISSION_TRAINING, LEVEL_SOUTH_ICE, 646, {GUNS, GUNS});
    const int turret = g_lpDoors->Load(TURRET, {}, CellCorner(At(14, 1)), 90);
    ASSERT_NE(turret, -1);
    const std::vector<TurretPlace> places{{turret, GUNS}};
    // Ties the turret to the plates by their common number 5.
    g_lpPlayfieldAnims->SetUpHazards(places);
    // Each call runs one turn to see whether the heading changes, so asking also moves the mission
    // on.
    const auto turns = [&]
    {
        const float heading = m_pSprites->Slot(turret).heading;
        Run(1);
        return m_pSprites->Slot(turret).heading != heading;
    };
    EXPECT_TRUE(turns());
    for (const int soldier : {0, 1})
    {
        Put(soldier, At(4 + 4 * soldier, 1));
        ASSERT_TRUE(RunUntil([&] { return TypeAt(4 + 4 * soldier) == CELL_SWITCH_DOWN; }));
    }
    EXPECT_FALSE(turns());
    Put(0, At(2, 1));
    ASSERT_TRUE(RunUntil([&] { return TypeAt(4) == CELL_SWITCH_UP; }));
    // As with doors, one plate that is still down is enough; the turret starts again only when
    // both are up.
    EXPECT_FALSE(turns()) << "the other one is still there";
    Put(1, At(12, 1));
    ASSERT_TRUE(RunUntil([&] { return TypeAt(8) == CELL_SWITCH_UP; }));
    EXPECT_TRUE(turns());
}

TEST_F(SwitchesTest, OfAGateAskForNobodyWhoHasDied)
{
    Enter(MISSION_SUBMARINE_BASE, LEVEL_SUBMARINE_BASE, 267, {2});
    const int leaf = g_lpDoors->Load(0, {.id = 2}, CellCorner(At(12, 1)), 0);
    ASSERT_NE(leaf, -1);
    Send(0, At(4, 1));
    ASSERT_TRUE(RunUntil([&] { return TypeAt(4) == CELL_SWITCH_DOWN; }));
    Run(5);
    // The gate wants four soldiers or all who are left. One of two is not enough, even after a few
    // turns.
    EXPECT_FALSE(g_lpDoors->m_Records.front().openRequest);
    Squad().KillSoldier(1);
    // Nobody steps on the plate again. With one soldier left, the one already standing there is
    // enough, and the next turn has to notice it.
    Run(1);
    EXPECT_TRUE(g_lpDoors->m_Records.front().openRequest);
}

TEST_F(SwitchesTest, OfATempleThatWasLeftTooEarlyWorkAgain)
{
    Enter(MISSION_MAYA, LEVEL_MAYA, 489, {3, 8});
    g_lpDoors->m_Records.push_back({.id = 3});
    Send(0, At(4, 1));
    ASSERT_TRUE(RunUntil([&] { return TypeAt(4) == CELL_SWITCH_USED; }));
    EXPECT_TRUE(g_lpDoors->m_Records.front().openRequest);
    ASSERT_TRUE(ChangeZone(0, 6));
    ASSERT_TRUE(m_pLocation->SaveZone());
    // Cleared between saving and loading, so that the load finds no zone with a way on and has to
    // raise the used plate again.
    for (ZoneRecord& zone : m_pLevel->m_Zones)
        zone.links[0] = 0;
    ASSERT_TRUE(m_pLocation->LoadZone(0, 6));
    EXPECT_EQ(TypeAt(4), CELL_SWITCH_UP);
}

TEST_F(SwitchesTest, OfTwoTemplesOpenTheWay)
{
    Enter(MISSION_MAYA, LEVEL_MAYA, 489, {23, 34});
    // The first link of zones 1 to 4, in that order, tells where each temple leads.
    const auto ways = [this]
    {
        std::vector<int> links;
        for (int temple = 1; temple <= 4; temple++)
            links.push_back(m_pLevel->m_Zones[temple].links[0]);
        return links;
    };
    // The goal is one cell past the plate; in the narrow lane he cannot help stepping on it.
    Send(0, At(5, 1));
    ASSERT_TRUE(RunUntil([&] { return TypeAt(4) == CELL_SWITCH_USED; }));
    // After the first plate each temple leads to the next one. The second plate makes all four
    // lead to zone 5.
    EXPECT_THAT(ways(), testing::ElementsAre(2, 3, 4, 5));
    Send(0, At(9, 1));
    ASSERT_TRUE(RunUntil([&] { return TypeAt(8) == CELL_SWITCH_USED; }));
    Run(1);
    EXPECT_THAT(ways(), testing::Each(5));
}
