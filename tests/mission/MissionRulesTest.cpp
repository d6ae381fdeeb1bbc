/*
 * Tries the rules by which single missions are won or lost. Begin usually starts a mission on a
 * bare yard and throws away the goals it came with; a test then places its own, reports events
 * with Tell or changes the creatures, and lets turns pass before it asks Now for the outcome. The
 * goals live in the progress record of the location, which the tests fill by hand, so its lists
 * have to fit together as the game expects. Time is counted in steps of STEP_TURNS turns.
 */
#include "campaign/ItemNumber.h"
#include "mission/location/MessageBanners.h"
#include "mission/objective/GoalsLeft.h"
#include "mission/objective/MissionEnd.h"
#include "mission/objective/MissionObjects.h"
#include "mission/objective/MissionVehicles.h"
#include "mission/objective/Objective.h"
#include "mission/objective/Verdict.h"
#include "mission/objective/WantedItems.h"
#include "mission/squad/CommandedSoldiers.h"
#include "mission/squad/SquadCommands.h"
#include "support/CreatureHost.h"

namespace
{

enum Outcome
{
    OPEN,
    WON,
    LOST,
};

class MissionRulesTest : public CreatureHost
{
protected:
    // Eighteen equal rows without an entrance; those who use it put one into row 2 of their own
    // copy.
    static inline const MapRows YARD{18, "......................"};
    static constexpr int LONG_ENOUGH = 12; // turns in which something large falls

    // The variant is set through the hook, so it is known while the map is being furnished.
    // StartOnMap has to come before ForgetGoals, which removes what the start has placed.
    void Begin(int mission, int variant = 0)
    {
        MapRows rows = YARD;
        rows[2] = "..E...................";
        m_Furnish = [this, variant](SmallMap&) { m_pGame->m_nVariant = variant; };
        StartOnMap(rows, {.mission = mission, .squad = {0, 1}});
        ForgetGoals();
        m_pGame->m_bMustLeave = 1; // the mission goes on when it is won
        g_lpMessageBanners->Reset();
    }
    // Each test places its own.
    void ForgetGoals()
    {
        // The sprites go first, because the record cleared at the end holds the only numbers by
        // which they are found here.
        for (const int32_t marker : Progress().markers)
            m_pSprites->RemoveSprite(marker);
        for (const VehicleRecord& vehicle : Progress().vehicles)
            m_pSprites->RemoveSprite(vehicle.sprite);
        Progress() = {};
    }
    // Success outweighs a loss when both flags are set.
    Outcome Now() const { return m_pGame->m_bSuccess ? WON : m_pGame->m_bObjectivesLost ? LOST : OPEN; }
    // For damage, extra is its amount and the result tells whether the thing was destroyed by it.
    bool Tell(int sprite, MissionEvent event, int extra = -1) const
    {
        return g_lpObjective->OnMissionEvent(sprite, event, extra);
    }
    // Three stand in a row, five columns apart, and rows are six apart: number 4 goes to column 8
    // + 5 * 1 = 13 and row 4 + 6 * 1 = 10. The list gets its full size first, since PlaceVehicle
    // fills in the record it is given.
    void PlaceVehicles(int type, int count)
    {
        Progress().vehicles.resize(count);
        for (int i = 0; i < count; i++)
            PlaceVehicle(Progress().vehicles[i], type, At(8 + 5 * (i % 3), 4 + 6 * (i / 3)));
    }
    void PlaceFlares(int count)
    {
        for (int i = 0; i < count; i++)
            Progress().markers.push_back(PlaceFlare(At(6 + 4 * i, 6)));
    }
    // As if a soldier did it there.
    int LayDown(int itemClass, int id, const CellPoint& cell) const
    {
        // The item is made as a stored one and only then laid on the floor, in soldier 0's name.
        // The floor is one level below the cell that is passed in.
        const int item =
            g_lpWorldItems->AddWorldWeapon(id, itemClass, {cell.x, cell.y, cell.z - 1}, ITEM_STORED);
        return g_lpWorldItems->AddItem({.soldier = 0, .floor = {cell.x, cell.y, cell.z - 1}, .item = item});
    }
    void Drop(int item) const
    {
        // It has to leave the inventory before it is laid on the floor, or it would be in both
        // places.
        Squad().RemoveInventoryItem(0, item);
        const CellPoint cell = Squad().Cell(0);
        g_lpWorldItems->AddItem({.soldier = 0, .floor = {cell.x, cell.y, cell.z - 1}, .item = item});
    }
    void RunSteps(int steps) { Run(steps * STEP_TURNS); }
};

TEST_F(MissionRulesTest, TheLastWreckWins)
{
    // needsDeaths marks the missions that also ask for the last enemy's death once all objects are
    // wrecked.
    struct
    {
        int mission, type, count;
        bool needsDeaths = false;
    } const cases[] = {{9, OBJECT_TRUCK, 1}, {10, OBJECT_CRATE, 3}, {11, OBJECT_EGG, 4},
        {23, OBJECT_TOTEM, 1}, {25, OBJECT_ARMOURED_CAR, 1}, {26, OBJECT_PUMP, 3, true},
        {32, OBJECT_BROOD_MACHINE, 5}, {35, OBJECT_EGG, 2}, {40, OBJECT_ENERGY_DRAIN, 1},
        {58, OBJECT_TOTEM, 1, true}, {59, OBJECT_BROOD_MACHINE, 2, true}};
    for (const auto& [mission, type, count, needsDeaths] : cases)
    {
        SCOPED_TRACE(mission);
        Begin(mission);
        // He stays alive until the end, so a win after the last wreck cannot come from an empty
        // map.
        const int guard = AddCultist(At(20, 16));
        PlaceVehicles(type, count);
        for (int i = 0; i < count; i++)
        {
            Run(LONG_ENOUGH);
            EXPECT_EQ(Now(), OPEN) << i;
            const int sprite = Progress().vehicles[i].sprite;
            // A damage of 1 must not be taken for the end of the object, while 10000 is more than
            // any of them stands.
            EXPECT_FALSE(Tell(sprite, MissionEvent::ObjectDamaged, 1)) << "a scratch";
            EXPECT_TRUE(Tell(sprite, MissionEvent::ObjectDamaged, 10000));
        }
        Run(LONG_ENOUGH);
        EXPECT_EQ(Now(), needsDeaths ? OPEN : WON);
        // He falls in the other missions too, where it must not change a victory already won.
        Creatures().TakeDamage(guard, 1000, 0, -1);
        Run(LONG_ENOUGH);
        EXPECT_EQ(Now(), WON);
    }
}

TEST_F(MissionRulesTest, MarkedCellsBurst)
{
    for (const int mission : {3, 21})
    {
        SCOPED_TRACE(mission);
        Begin(mission);
        for (int i = 0; i < 2; i++)
        {
            // markers and markerHits run side by side: entry i of the second belongs to entry i of
            // the first, so both grow together.
            Progress().markers.push_back(PlaceObject(OBJECT_ENERGY_CELL, At(8 + 5 * i, 6), 0));
            Progress().markerHits.push_back(20);
            MakeTarget(Progress().markers[i], EVENT_CLASS_ENERGY_CELL);
        }
        const int first = Progress().markers[0];
        // A cell with 20 withstands exactly 20 and bursts with the next point. The second cell
        // takes 21 in one blow and bursts at once.
        EXPECT_FALSE(Tell(first, MissionEvent::ObjectDamaged, 20));
        EXPECT_TRUE(Tell(first, MissionEvent::ObjectDamaged, 1));
        Run(3);
        EXPECT_EQ(Now(), OPEN);
        EXPECT_TRUE(Tell(Progress().markers[1], MissionEvent::ObjectDamaged, 21));
        Run(3);
        EXPECT_EQ(Now(), WON);
    }
}

TEST_F(MissionRulesTest, AShieldFallsWithTheCellThatFeedsIt)
{
    constexpr int EGGS = 4;
    Begin(8);
    PlaceVehicles(OBJECT_EGG, EGGS);
    // An egg under a shield is no target. After the shield has fallen its sprite must have the
    // class of an egg again, which is checked below.
    for (const VehicleRecord& egg : Progress().vehicles)
        MakeUntouchable(egg.sprite);
    Progress().shields.resize(1);
    // Free slots of a shield hold -1. Only the first gets a sprite, and shield 0 belongs to marker
    // 0.
    Progress().shields[0].fill(-1);
    Progress().shields[0][0] = PlaceObject(OBJECT_SHIELD, At(2, 12), 0);
    Progress().markers = {PlaceObject(OBJECT_ENERGY_CELL, At(4, 12), 0)};
    Progress().markerHits = {20};

    EXPECT_TRUE(Tell(Progress().markers[0], MissionEvent::ObjectDamaged, 21));
    EXPECT_EQ(Progress().shields[0][0], -1);
    Run(3);
    // Losing the shield alone wins nothing; the four eggs still have to be destroyed.
    EXPECT_EQ(Now(), OPEN);
    for (int i = 0; i < EGGS; i++)
    {
        const int egg = Progress().vehicles[i].sprite;
        EXPECT_EQ(m_pSprites->Slot(egg).spriteClass, EVENT_CLASS_EGG);
        EXPECT_TRUE(Tell(egg, MissionEvent::ObjectDamaged, 10000));
    }
    Run(3);
    EXPECT_EQ(Now(), WON);
}

// Two things that have to go up within twenty steps.
TEST_F(MissionRulesTest, TheSecondOneMustFollowInTime)
{
    // 18 steps are within the limit and 23 are beyond it, for each of the three missions.
    struct
    {
        int mission;
        int stepsBetween;
        Outcome outcome;
    } const cases[] = {
        {5, 18, WON}, {5, 23, LOST}, {31, 18, WON}, {31, 23, LOST}, {6, 18, WON}, {6, 23, LOST}};
    for (const auto& [mission, stepsBetween, outcome] : cases)
    {
        SCOPED_TRACE(testing::Message() << "mission " << mission << ", " << stepsBetween << " steps");
        Begin(mission);
        // More than the 23 steps of the slowest row.
        m_pGame->m_nMissionQuantity = 30;
        // The switches have no sprite here and are reported with -1; the other two missions
        // replace both numbers.
        std::vector<int> sprites(2, -1);
        if (mission == MISSION_TWIN_GENERATORS)
        {
            PlaceVehicles(OBJECT_GENERATOR, 2);
            sprites = {Progress().vehicles[0].sprite, Progress().vehicles[1].sprite};
        }
        else if (mission == MISSION_WALKING_MACHINES)
        {
            // The address tells the first of the two from the second, which puts them in columns 8
            // and 13.
            for (int& sprite : sprites)
                sprite = PlaceObject(OBJECT_FALSE_NEIGHBOUR, At(&sprite == sprites.data() ? 8 : 13, 6), 0);
            Progress().markers = sprites;
        }
        const MissionEvent use =
            mission == MISSION_TWO_SWITCHES ? MissionEvent::SwitchUsed : MissionEvent::ObjectUsed;
        Tell(sprites[0], use);
        RunSteps(stepsBetween);
        // The loss must come from the time alone, before the second one is used.
        EXPECT_EQ(Now(), outcome == LOST ? LOST : OPEN);
        EXPECT_FALSE(Soldier(0).Dead) << "a late switch hurts nobody";
        // After 23 steps this comes too late and must not turn the loss into a win.
        Tell(sprites[1], use);
        Run(2);
        EXPECT_EQ(Now(), outcome);
    }
}

TEST_F(MissionRulesTest, WhoeverIsInTheWorksWhenTheyGoUpDies)
{
    Begin(MISSION_TWO_SWITCHES);
    m_pGame->m_nMissionQuantity = 5;
    Tell(-1, MissionEvent::SwitchUsed);
    Tell(-1, MissionEvent::SwitchUsed);
    // Four steps after both switches the mission is won and the squad still has time to get out.
    // With a quantity of 5 the works have gone up before eight have passed.
    RunSteps(4);
    EXPECT_EQ(Now(), WON);
    RunSteps(4);
    EXPECT_TRUE(Soldier(0).Dead && Soldier(1).Dead);
    // Victory is taken back when nobody is left to bring it home.
    EXPECT_FALSE(m_pGame->m_bSuccess);
}

TEST_F(MissionRulesTest, ThingsCountBesideTheirMarkersOnly)
{
    struct
    {
        int mission, variant;
        int itemClass, id;
    } const cases[] = {{4, 0, 5, 44}, {14, 13, 30, 170}, {14, 18, 30, 174}, {30, 0, 8, 48}, {30, 0, 8, 157}};
    for (const auto& [mission, variant, itemClass, id] : cases)
    {
        SCOPED_TRACE(testing::Message() << "mission " << mission << ", item " << id);
        Begin(mission, variant);
        const int flares = mission == MISSION_DEVICE ? 1 : 2;
        PlaceFlares(flares);
        // Neither of these two may count: the right thing lies four rows from the flare, and the
        // other lies right at it but is of the wrong kind.
        LayDown(itemClass, id, At(6, 10));
        LayDown(9, 33, At(6, 6));
        Run(2);
        // A marker that has been served becomes -1, so none may be yet.
        EXPECT_EQ(std::ranges::count(Progress().markers, -1), 0);
        for (int i = 0; i < flares; i++)
        {
            EXPECT_EQ(Now(), OPEN);
            EXPECT_EQ(std::ssize(FindFlares()), flares - i);
            // The flare is at column 6 + 4 * i and row 6, so this is the next cell diagonally,
            // which is near enough.
            LayDown(itemClass, id, At(7 + 4 * i, 7));
            Run(2);
        }
        EXPECT_EQ(Now(), WON);
    }
}

// needed is how many pieces have to be carried at the same time. Only variant 10 of mission 7 asks
// for two.
TEST_F(MissionRulesTest, WhatIsWantedWinsOnlyWhileSomebodyHasIt)
{
    struct
    {
        int mission, variant;
        int id;
        int needed = 1;
    } const cases[] = {{7, 10, 208, 2}, {7, 11, 211}, {7, 12, 194}, {18, 0, 199}, {22, 0, 195}, {33, 0, 188},
        {34, 0, 178}, {44, 0, 51}};
    for (const auto& [mission, variant, id, needed] : cases)
    {
        SCOPED_TRACE(testing::Message() << "mission " << mission << ", item " << id);
        Begin(mission, variant);
        m_pGame->m_nArtefactClass = ITEM_OF_MISSION;
        m_pGame->m_nArtefactType = id;
        int item = -1;
        for (int i = 0; i < needed; i++)
        {
            EXPECT_EQ(Now(), OPEN);
            item = LayDown(ITEM_OF_MISSION, id, At(6, 6));
            ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_OF_MISSION, id, 0, item, false));
        }
        EXPECT_EQ(Now(), WON);
        // Dropping one piece reopens the mission, also where the other of two is still carried.
        Drop(item);
        EXPECT_EQ(Now(), OPEN);
        // Another soldier takes it this time. What counts is what the squad has together: with two
        // pieces each of them now carries one.
        ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_OF_MISSION, id, 1, item, false));
        EXPECT_EQ(Now(), WON);
    }
}

// Some come later than all others, whether the squad is done by then or not.
TEST_F(MissionRulesTest, WhenTheTimeIsOverOthersCome)
{
    for (const auto& [mission, trigger] : {std::pair(11, 2), {16, 4}, {32, 4}})
    {
        SCOPED_TRACE(mission);
        Begin(mission);
        // The egg is never hit, so the goal stays open and the outcome says nothing about the
        // newcomers.
        PlaceVehicles(OBJECT_EGG, 1);
        m_pLocation->m_bTimeLimitArmed = true;
        m_pLocation->m_nTimeLimit = 3;
        AddCultist(At(2, 16)); // the last group would come by itself
        MonsterGroup& group = *Creatures().FindGroupOfMonster(AddCultist(At(20, 16)));
        // The group is put to sleep with one return left and a trigger, so only the end of the
        // time can call it.
        group.Trigger = trigger;
        group.RespawnState = RESPAWN_ONCE;
        group.Active = 0;
        // Two of the three steps are over, so nobody may have come. After three more the time is
        // up.
        RunSteps(2);
        EXPECT_FALSE(group.Active);
        RunSteps(3);
        EXPECT_TRUE(group.Active);
        // The clock is switched off when it has run out, so it does not call them a second time.
        EXPECT_FALSE(m_pLocation->m_bTimeLimitArmed);
        EXPECT_EQ(Now(), OPEN);
    }
}

TEST_F(MissionRulesTest, APostFallsWithItsLastGenerator)
{
    for (const int mission : {MISSION_FCP, MISSION_LAST_FCP})
    {
        Begin(mission);
        AddCultist(At(20, 16));
        PlaceVehicles(OBJECT_GENERATOR, 2);
        for (int i = 0; i < 2; i++)
        {
            Run(LONG_ENOUGH);
            EXPECT_EQ(Now(), OPEN) << i;
            // Using a generator up is what counts against the squad here: the first is borne, the
            // second loses the mission.
            Tell(Progress().vehicles[i].sprite, MissionEvent::ObjectUsed);
        }
        Run(LONG_ENOUGH);
        EXPECT_EQ(Now(), LOST);
    }
}

// They poison whoever has let them stand too long.
TEST_F(MissionRulesTest, TaintedCarsHaveToBurnInTime)
{
    for (const bool isInTime : {true, false})
    {
        SCOPED_TRACE(isInTime);
        Begin(MISSION_CARS);
        m_pLocation->m_bTimeLimitArmed = true;
        m_pLocation->m_nTimeLimit = 2;
        const int healthy = Soldier(0).Health;
        // A reference into the roster, so the check at the end sees the value as it is by then.
        const int32_t& accuracy = m_pDatabase->GetMemberById(Soldier(0).RosterSlot)->m_nAccuracy;
        // If it were 25 from the start, the last check could not tell the poisoned from the
        // healthy.
        ASSERT_GT(accuracy, 25);
        if (isInTime)
            Tell(-1, MissionEvent::CarBlownUp); // no other is there
        // Four steps are twice the limit, so the outcome depends only on whether the car was
        // reported before.
        RunSteps(4);
        EXPECT_EQ(Now(), isInTime ? WON : LOST);
        EXPECT_EQ(Soldier(0).Health < healthy, !isInTime);
        EXPECT_EQ(accuracy == 25, !isInTime);
    }
}

TEST_F(MissionRulesTest, WhereNoGoalHadRoomTheBroodIsOne)
{
    for (const int mission : {3, 7, 9, 18, 28, 29, 33, 59})
    {
        SCOPED_TRACE(mission);
        // Begin has removed all goals, which is the same as if none had found room. Both cultists
        // have to die then.
        Begin(mission);
        const std::vector<int> group = AddCultists(At(18, 14), 2);
        Creatures().TakeDamage(group[0], 1000, 0, -1);
        Run(5);
        EXPECT_EQ(Now(), OPEN);
        Creatures().TakeDamage(group[1], 1000, 0, -1);
        Run(5);
        EXPECT_EQ(Now(), WON);
    }
}

// Whoever leads the others counts, not how many are left, nor who of the squad falls in the same turn.
TEST_F(MissionRulesTest, ALeadersDeathIsEnough)
{
    struct
    {
        int mission;
        MonsterType type;
    } const cases[] = {{2, MONSTER_FAITHFUL}, {17, MONSTER_FAITHFUL}, {47, MONSTER_MATRIARCH},
        {50, MONSTER_TETRARCH}, {56, MONSTER_TETRARCH}};
    for (const auto& [mission, type] : cases)
    {
        SCOPED_TRACE(mission);
        Begin(mission);
        // Their kind has to be set up before a group of it can be added.
        ASSERT_TRUE(Creatures().InitialiseMonsters(type));
        const std::vector<int> others = AddCultists(At(18, 14), 2);
        const std::vector<int> leader = AddGroup(At(8, 8), {.type = type, .count = 1});
        ASSERT_TRUE(others.size() == 2 && leader.size() == 1);
        // Among the faithful the leader is known by variant 4. The others get 0, so none of them
        // can be taken for him by chance.
        Creature(others[0]).Variant = Creature(others[1]).Variant = 0;
        if (type == MONSTER_FAITHFUL)
            Creature(leader[0]).Variant = 4;
        Creatures().TakeDamage(others[0], 1000, 0, -1);
        Run(5);
        EXPECT_EQ(Now(), OPEN);
        // One of the others is still alive and a soldier dies in the same turn; neither may keep
        // the victory back.
        Creatures().TakeDamage(leader[0], 10000, 0, -1);
        Squad().TakeDamage(1, 10000, 0, -1);
        Run(5);
        EXPECT_EQ(Now(), WON);
    }
}

// Nothing else wakes her, not even whoever stands before her or has killed all others.
TEST_F(MissionRulesTest, AMatriarchSleepsUntilAStoneLiesInEachOfItsPlaces)
{
    constexpr int PLACE = 80;
    m_Furnish = [](SmallMap& map)
    {
        // Two single cells become places for the stones, by their deployment mark and their kind.
        for (const CellPoint& at : {At(4, 4), At(12, 4)})
        {
            MapCell& cell = *map.map.grid.Edit(at.x, at.y, at.z);
            cell.deployment = 1;
            cell.kind = PLACE;
        }
    };
    MapRows rows = YARD;
    rows[2] = "..E...................";
    StartOnZones({rows, rows}, {.mission = MISSION_MONASTERY, .levelType = LEVEL_MONASTERY_INSIDE});
    for (SoldierRecord& soldier : Squad().Soldiers())
        soldier.SavedPosX = 0; // all have gone through the exit
    ASSERT_TRUE(ChangeZone(0, 6));
    ASSERT_TRUE(Creatures().InitialiseMonsters(MONSTER_MATRIARCH));
    const MonsterGroup* const hers = Creatures().CreateGroupAt(
        {.type = MONSTER_MATRIARCH, .count = 1, .behaviour = BEHAVIOUR_STAY}, CellCorner(At(8, 12)));
    ASSERT_TRUE(hers);

    // He stands three cells in front of her for 30 turns, and she has to sleep on.
    Put(0, At(8, 9));
    Run(30);
    // Two stones lie beside the first place at (4, 4), but they cannot make up for the second. The
    // third is two columns away from (12, 4), which is too far.
    LayDown(ITEM_OF_MISSION, GEAR_PRAYER_STONE, At(5, 5));
    LayDown(ITEM_OF_MISSION, GEAR_PRAYER_STONE, At(4, 3));
    LayDown(ITEM_OF_MISSION, GEAR_PRAYER_STONE, At(14, 4));
    Run(30);
    EXPECT_FALSE(hers->Active);
    // One column from the second place is near enough, and a single turn wakes her.
    LayDown(ITEM_OF_MISSION, GEAR_PRAYER_STONE, At(13, 4));
    Run(1);
    EXPECT_TRUE(hers->Active);
    const int matriarch = hers->Members.front().Record;
    EXPECT_FALSE(m_pSprites->Slot(Creature(matriarch).hSprite).hidden);
    Creatures().TakeDamage(matriarch, 10000, 0, -1);
    Run(5);
    EXPECT_EQ(Now(), WON);
}

TEST_F(MissionRulesTest, ADefendedDeviceNeedsSomebodyNearIt)
{
    constexpr int MINUTE = 60;
    for (const bool isDefended : {true, false})
    {
        SCOPED_TRACE(isDefended);
        Begin(MISSION_GUARDED_DEVICE);
        // The quantity is in minutes here, and a minute has 60 steps.
        m_pGame->m_nMissionQuantity = 1;
        Progress().markers = {PlaceObject(OBJECT_DEVICE, At(18, 14), 0)};
        Run(5);
        EXPECT_FALSE(m_pLocation->m_bTimeLimitArmed) << "nobody is there yet";
        // Two columns and two rows away counts as near, and the time starts to run.
        Put(0, At(16, 12));
        Run(5);
        EXPECT_TRUE(m_pLocation->m_bTimeLimitArmed);
        if (!isDefended)
        {
            // With the defender in the far corner and four enemies close by, the device is lost at
            // once and not only when the time is up.
            Put(0, At(0, 0));
            // Stunned, they stay where they are, so only their place decides.
            for (const std::vector<int> group = AddCultists(At(17, 12), 4); const int cultist : group)
                Creature(cultist).Stunned = 1;
            Run(5);
            EXPECT_EQ(Now(), LOST);
            continue;
        }
        // One step more than the full minute.
        RunSteps(MINUTE + 1);
        EXPECT_EQ(Now(), WON);
        // The soldier leaves before the device goes up, since his death would cost the victory.
        // Afterwards its sprite is hidden and the win still stands.
        Put(0, At(0, 0)); // it goes up
        RunSteps(13);
        EXPECT_EQ(Now(), WON);
        EXPECT_TRUE(m_pSprites->Slot(Progress().markers[0]).hidden);
    }
}

// He comes along when he is met, and his proof with him.
TEST_F(MissionRulesTest, AContactIsBroughtHome)
{
    constexpr int CONTACT = 8;
    constexpr int FILES = 27;
    for (const bool survives : {true, false})
    {
        SCOPED_TRACE(survives);
        Begin(MISSION_CONTACT, FILES);
        Put(CONTACT, At(19, 15));
        Run(3);
        EXPECT_FALSE(Progress().isMet);
        // Two cells away in each direction is close enough to meet him; the mission starts with
        // him on the map but not met.
        Put(0, At(17, 13));
        Run(3);
        EXPECT_TRUE(Progress().isMet && Soldier(CONTACT).Present);
        const auto isHis = [](const WorldPoint& goal) { return RoundedCell(goal) == At(19, 15); };
        EXPECT_EQ(std::ranges::count_if(FindGoalsLeft(), isHis), 1) << "no map shows him";
        if (!survives)
        {
            Squad().KillSoldier(CONTACT);
            Run(3);
            EXPECT_EQ(Now(), LOST);
            EXPECT_EQ(
                m_pNetwork->m_ChatLines.front().text, "News: " + Soldier(CONTACT).ShortName + " has fallen.");
            continue;
        }
        // Being selected makes him follow, yet the goals are only reached when the files are with
        // them too.
        Soldier(CONTACT).Selected = 1;
        Run(3);
        EXPECT_FALSE(m_pGame->m_bObjectivesDone) << "without his files";
        // He may carry them himself.
        ASSERT_TRUE(g_lpWorldItems->PickUpItem(ITEM_OF_MISSION, GEAR_DISC, CONTACT, -1, false));
        Run(3);
        EXPECT_TRUE(m_pGame->m_bObjectivesDone);
        // He is released and put where the squad started, so that being near the way home cannot
        // be mistaken for going home.
        Soldier(CONTACT).Selected = 0;
        Put(CONTACT, {Soldier().HomeX, Soldier().HomeY, Soldier().HomeLevel}); // where he only walks past
        // The first operand is a mask with one bit for each soldier, here 1 << 8 = 256.
        Post(COMMAND_CALL_GROUP, {1 << CONTACT, Packed(At(2, 15)), Floor(At(2, 15))});
        Run(3);
        EXPECT_TRUE(Soldier(CONTACT).LastOrder().IsGiven());
        EXPECT_FALSE(IsOnlyWayHomeLeft()) << "he only comes to where he was called";
        Soldier(CONTACT).Selected = 1;
        EXPECT_TRUE(IsOnlyWayHomeLeft()) << "also when he is chosen in a pause";
        for (const int soldier : {0, 1})
            Squad().RemoveSoldierFromMap(soldier);
        EXPECT_EQ(Run(5), TICK_GOES_ON) << "they wait for him";
        // Only when he has left as well and is marked as handed over may the mission end.
        Squad().RemoveSoldierFromMap(CONTACT);
        Progress().isHandedOver = true;
        EXPECT_EQ(Run(5), TICK_OVER);
        EXPECT_EQ(Now(), WON);
    }
}

// Among friends he obeys whoever chose him last, whatever the others choose for themselves.
TEST_F(MissionRulesTest, AContactFollowsOneFriend)
{
    constexpr int CONTACT = 8, FILES = 27;
    Begin(MISSION_CONTACT, FILES);
    Put(CONTACT, At(17, 12));
    Put(0, At(17, 13));
    Run(3);
    // Kits are counted from 0 and roster slots from 1. Soldier 1 now belongs to player 1, and
    // soldier 0 stays with player 0.
    m_pGame->m_Kits.at(Soldier(1).RosterSlot - 1).m_nOwner = 1;
    struct Choice
    {
        int player;
        int soldier;
        int leader; // of the contact; -1: nobody
    };
    // Read in order, since each choice builds on the last. Player 0 takes him and keeps him while
    // player 1 chooses his own soldier. Then player 1 takes him over, and player 0's choice no
    // longer matters. When player 1 goes back to his own soldier, nobody leads the contact.
    constexpr Choice CHOICES[] = {{0, CONTACT, 0}, {1, 1, 0}, {1, CONTACT, 1}, {0, 0, 1}, {1, 1, -1}};
    for (const auto& [player, soldier, leader] : CHOICES)
        for (const bool byKey : {false, true}) // the second time it is chosen again, as a group
        {
            SCOPED_TRACE(std::to_string(player) + " chooses " + std::to_string(soldier));
            // The commands act for whichever player is set here, so it has to be set before each
            // choice and put back to NO_PLAYER after the last.
            g_lpNetwork->m_nExecutingPlayer = player;
            const CommandRecord choice{COMMAND_SELECT_UNIT, {static_cast<uint16_t>(1 << soldier), 0}};
            if (!byKey)
                SelectUnit(choice);
            else if (soldier != CONTACT)
                SelectGroup({COMMAND_SELECT_GROUP, choice.operands});
            EXPECT_EQ(Soldier(CONTACT).Selected ? OwnerOf(Soldier(CONTACT)) : -1, leader);
        }
    g_lpNetwork->m_nExecutingPlayer = NO_PLAYER;
}

// The lid opens for the heart, and for that only.
TEST_F(MissionRulesTest, ANestHasToBeOpenedInTime)
{
    for (const bool isInTime : {true, false})
    {
        SCOPED_TRACE(isInTime);
        Begin(MISSION_LAIR_ENTRANCE);
        // The time to open it, in steps; the late round waits 7 and loses.
        m_pGame->m_nMissionQuantity = 5;
        const CellPoint corner = At(16, 12);
        // Nest and lid lie in the same place. The hole below is taken one cell inwards from the
        // corner.
        Progress().nest = PlaceObject(OBJECT_CRATE, {corner.x - 2, corner.y + 2, corner.z - 1}, 0);
        Progress().lid = PlaceObject(OBJECT_CRATE, {corner.x - 2, corner.y + 2, corner.z - 1}, 0);
        ASSERT_TRUE(g_lpWorldItems->PickUpItem(HEART.itemClass, HEART.id, 0, -1, false));
        // Empty slots hold -1 and are passed over before Item is asked. The pick-up above has
        // succeeded, so the search finds the heart.
        Squad().HoldItem(0, *std::ranges::find_if(Soldier(0).Inventory,
                                [](int32_t item) { return item != -1 && Item(item).ItemId == HEART.id; }));
        // Soldier 0 has the heart in hand but has not been put near the mouth yet, so the lid
        // stays shut.
        Tell(Soldier(0).hSprite, MissionEvent::SpecialAction);
        EXPECT_FALSE(Progress().isOpen) << "nobody is near it";
        Put(0, At(12, 10));
        const CellPoint hole{corner.x + 1, corner.y + 1, corner.z};
        Put(1, hole);
        Run(2);
        if (!isInTime)
        {
            RunSteps(7);
            EXPECT_EQ(Now(), LOST);
        }
        // Now he is near it, and only the time decides: the same action must do nothing once the
        // mission is lost.
        Tell(Soldier(0).hSprite, MissionEvent::SpecialAction);
        EXPECT_EQ(Progress().isOpen, isInTime);
        if (!isInTime)
            continue;
        EXPECT_NE(Soldier(0).HeldWeaponClass, 0) << "nobody goes down there without a gun";
        // Soldier 1 stands in the open hole for 100 turns. Only the command below may take him
        // down.
        Run(100);
        EXPECT_TRUE(Soldier(1).Present) << "nobody is sent down by the mouth itself";
        // The mask 3 means soldiers 0 and 1. Both have to walk there and go down before the next
        // place begins.
        Post(COMMAND_LEAVE_BY_FLOOR,
            {3, static_cast<uint16_t>(hole.x), static_cast<uint16_t>(hole.y), Floor(hole)});
        EXPECT_EQ(Run(1200), TICK_NEXT_LOCATION);
        EXPECT_EQ(m_pGame->m_nMission, MISSION_LAIR);
    }
}

TEST_F(MissionRulesTest, TheWayToTheMindOpensWhenTheLastOfThemIsFoundAndFalls)
{
    Begin(MISSION_PORTAL);
    Progress().nest = PlaceObject(OBJECT_CRATE, At(12, 6), 0);
    const int last = AddCultist(At(20, 16));
    // Being the last, he must be listed for the squad to find. With his death the portal opens,
    // although no one uses an item on it.
    EXPECT_EQ(FindLastFew(), std::vector{last}) << "nobody is shown where he stands";
    EXPECT_FALSE(Progress().isOpen);
    Creatures().TakeDamage(last, 1000, 0, -1);
    Run(5);
    EXPECT_TRUE(Progress().isOpen);
}

TEST_F(MissionRulesTest, SuppliesComeDownWhereTheFlareBurns)
{
    Begin(MISSION_SUPPLIES);
    PlaceFlares(1);
    m_pLocation->m_bTimeLimitArmed = true;
    m_pLocation->m_nTimeLimit = 2;
    const CellPoint below = At(6, 6);
    const CellPoint floor{below.x, below.y, below.z - 1};
    // The time of two steps is over and the load is in the air, but nothing may lie on the floor
    // before it has landed.
    RunSteps(4);
    EXPECT_EQ(Progress().drop, MissionProgress::DROP_FALLS);
    EXPECT_EQ(g_lpWorldItems->FindWorldWeaponAt(floor), -1);
    EXPECT_TRUE(RunUntil([&] { return g_lpWorldItems->FindWorldWeaponAt(floor) != -1; }, 300));
    // Calling down the supplies is not the goal itself.
    EXPECT_EQ(Now(), OPEN);
}

TEST_F(MissionRulesTest, AttacksComeInWavesUntilNobodyFollows)
{
    constexpr int FIRST_TRIGGER = 10;
    constexpr int BETWEEN = 30; // steps
    constexpr int MOST_WAVES = 6;
    for (const int waves : {2, MOST_WAVES})
    {
        SCOPED_TRACE(waves);
        Begin(MISSION_HQ);
        Progress().areWavesPending = true;
        for (int wave = 0; wave < waves; wave++)
        {
            const int attacker = AddCultist(At(3 * wave, 14));
            ASSERT_NE(attacker, -1);
            // The group is looked up while the attacker still belongs to it, as he is taken out of
            // it on the next line.
            MonsterGroup& group = *Creatures().FindGroupOfMonster(attacker);
            Creatures().RemoveFromGroup(attacker, false); // out of play until he is called
            // Each wave has its own trigger, counted up from 10, so the groups are called one
            // after the other.
            group.Trigger = FIRST_TRIGGER + wave;
            group.RespawnState = RESPAWN_ONCE;
            group.Active = 0;
        }
        // With two waves this is 30 * 3 - 1 = 89 steps, and with six 209. The attacks are only
        // over at the call after the last wave, one step later.
        RunSteps(BETWEEN * (waves + 1) - 1);
        EXPECT_TRUE(Progress().areWavesPending);
        EXPECT_EQ(Now(), OPEN);
        RunSteps(2);
        EXPECT_FALSE(Progress().areWavesPending);
        // The call that nobody answers is marked as well: two waves leave three marks. With six
        // waves there is no seventh mark to set, so it stays at six.
        EXPECT_EQ(std::ranges::count(Progress().hasWaveCome, true), std::min(waves + 1, MOST_WAVES));
    }
}

} // namespace
