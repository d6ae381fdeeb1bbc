/*
 * Checks which groups a mission deploys, where they stand and what they do there. Most tests enter
 * a mission on a yard made by hand, fill in its markers and objects, and only then deploy, because
 * deployment chooses by what it finds there. Global tables with the same mix in every entry leave
 * mission, stage and difficulty to make the difference. The arrival tests start missions in the
 * places of the sample data instead and measure how far brood points and creatures are from the
 * squad.
 */
#include "campaign/Campaign.h"
#include "mission/objective/ObjectTypes.h"
#include "mission/objective/Verdict.h"
#include "mission/units/UnitGeometry.h"
#include "services/TweakFile.h"
#include "support/PlayerHost.h"

#include <gmock/gmock.h>

#include <cmath>
#include <map>

class MissionDeploymentTest : public CreatureHost
{
protected:
    MissionDeploymentTest()
    {
        g_lpCampaign = &m_Campaign;
        // Three groups of cultists, two of Initiates and a Titan, also on the normal level.
        const DeploymentGroup mix{3, 2, 0, 0, 0, 0, 0, 0, 0, 1};
        // Every entry gets the same mix, so a difference between two missions cannot come from
        // these tables.
        g_Tweak.deployments.fill({mix});
        g_Tweak.stageTwoSizes.fill({2, 2});
        g_Tweak.stageThreeSizes.fill({2, 2});
        m_Furnish = [](SmallMap& map)
        {
            const auto put = [&map](int column, int row, int kind)
            {
                MapCell& cell =
                    *map.map.grid.Edit(SmallMap::LEFT + column, SmallMap::TOP + row, SmallMap::GROUND);
                cell.deployment = 1;
                cell.kind = static_cast<uint8_t>(kind);
            };
            // Six columns from 30 to 50 and six rows from 2 to 22, each four cells apart. For i =
            // 7 this gives column 34 and row 6.
            for (int i = 0; i < 36; i++)
                put(30 + i % 6 * 4, 2 + i / 6 * 4, POINT_BROOD);
            put(32, 3, POINT_CIVILIANS);
            // Of these two points it is the second, at column 40, where the test of the rulers
            // expects to find one.
            put(20, 20, POINT_MATRIARCH);
            put(40, 20, POINT_MATRIARCH);
        };
    }
    ~MissionDeploymentTest() override
    {
        // The campaign is a member and dies with the test, so the global pointer must not outlast
        // it. The tweaks are global too and would otherwise reach the next test.
        g_lpCampaign = nullptr;
        g_Tweak = {};
    }

    // May be called again and again within one test, each time for a new mission. The entrance is
    // at column 0, 30 columns from the nearest brood point. What a test changes in the game or its
    // progress has to come after this call.
    void Enter(const MissionChoice& choice)
    {
        MapRows yard(26, "........................................................");
        yard[1] = "E.......................................................";
        StartOnMap(yard, choice);
    }
    // Pictures of big things begin well beside them, here where nobody can stand.
    int PutWithPicture(const CellPoint& cell) const
    {
        const int sprite = PutObject(cell);
        // The sprite now begins five cells to the side and one level up. For a goal in column 44
        // it says 39, so whoever takes the sprite's position for the goal looks in the wrong
        // place.
        m_pSprites->Slot(sprite).x -= 5 * CELL_SIZE;
        m_pSprites->Slot(sprite).z += LEVEL_HEIGHT;
        return sprite;
    }
    // Who is there now: kind, number of the trigger that it waits for, and how many groups.
    std::string Groups() const
    {
        // The map sorts its keys as text, so the result does not depend on the order of
        // deployment: F comes before F10, and F10 before F2.
        std::map<std::string, int> groups;
        // The type picks a letter, and a trigger other than 0 is written behind it. Two groups of
        // type 0 that wait for trigger 2 give "F2:2 ", with a space at the end that the expected
        // texts need too. Civilians are left out and asked for separately.
        for (const MonsterGroup& group : Creatures().m_Groups)
            if (group.Type != MONSTER_CIVILIAN)
                groups["FIKSPTTMB"[group.Type] + (group.Trigger ? std::to_string(group.Trigger) : "")]++;
        std::string text;
        for (const auto& [kind, count] : groups)
            text += kind + ":" + std::to_string(count) + " ";
        return text;
    }
    bool ArePeopleThere() const
    {
        return std::ranges::any_of(
            Creatures().m_Groups, [](const MonsterGroup& group) { return group.Type == MONSTER_CIVILIAN; });
    }

    CCampaign m_Campaign;
};

TEST_F(MissionDeploymentTest, EachMissionHasItsOwnGroups)
{
    // Mission 0 shows the effect of difficulty: 4, 8 and 10 groups. In "F:6 F2:2 " eight groups
    // are there, two of which wait for trigger 2. An empty text means that nobody but civilians
    // may be deployed.
    constexpr struct
    {
        int mission, stage, difficulty;
        const char* groups;
        bool people;
    } CASES[] = {
        {0, 0, 0, "F:4 ", true},
        {0, 0, 1, "F:8 ", true},
        {0, 0, 2, "F:10 ", true},
        {1, 1, 1, "I:4 ", true},
        {2, 0, 1, "F:5 ", false},
        {4, 1, 1, "", false},
        {5, 0, 1, "F:6 F2:2 ", false},
        {5, 3, 1, "F:3 I:2 T:1 ", false},
        {7, 0, 1, "F:4 F1:1 F10:1 ", false},
        {11, 2, 1, "F:3 I:2 T:1 ", false},
        {13, 0, 1, "F:2 F1:4 ", false},
        {13, 2, 1, "F:3 F1:3 I:2 I1:3 T:1 ", false},
        {15, 6, 1, "F:3 I:2 T:1 ", false},
        {16, 2, 1, "F4:3 I4:2 T4:1 ", false},
        {17, 0, 1, "F:1 ", false},
        {19, 2, 1, "", false},
        {24, 5, 1, "F:3 I:2 T:1 ", true},
        {28, 0, 1, "F:4 F10:2 F11:2 ", false},
        {40, 0, 2, "F:8 ", false},
        {40, 3, 0, "I:4 ", false},
        {41, 0, 0, "F:2 F10:2 F11:2 ", true},
        {42, 0, 1, "F:4 F10:2 F11:2 F12:2 F13:2 ", false},
        {58, 0, 1, "F:7 ", false},
    };
    for (const auto& test : CASES)
    {
        SCOPED_TRACE(testing::Message() << "mission " << test.mission << ", stage " << test.stage
                                        << ", difficulty " << test.difficulty);
        Enter({.mission = test.mission, .levelType = 5, .squad = {0}, .stage = test.stage});
        // Set between entering and deploying: the mission has to be there already, and the groups
        // depend on it.
        m_pGame->m_nDifficulty = test.difficulty;
        const int marked = PutObject(At(34, 12));
        const int other = PutObject(At(34, 24));
        m_pLocation->m_Progress.markers = {marked};
        // There are two objects of type 60, and only one of them is marked; the third, of type 58,
        // shares its sprite with the unmarked one. Every case gets the same objects, whether its
        // mission looks at them or not.
        m_pLocation->m_Progress.vehicles = {
            {.type = 60, .sprite = marked}, {.type = 60, .sprite = other}, {.type = 58, .sprite = other}};
        Creatures().DeployMissionMonsters();
        EXPECT_EQ(Groups(), test.groups);
        EXPECT_EQ(ArePeopleThere(), test.people);
    }
}

TEST_F(MissionDeploymentTest, GoalsAreGuarded)
{
    constexpr struct
    {
        int mission, stage, guards;
    } CASES[] = {{9, 0, 2}, {14, 0, 2}, {14, 3, 1}, {18, 3, 2}, {23, 0, 4}, {31, 3, 1}};
    for (const auto& test : CASES)
    {
        SCOPED_TRACE(testing::Message() << "mission " << test.mission << ", stage " << test.stage);
        Enter({.mission = test.mission, .levelType = 5, .squad = {0}, .stage = test.stage});
        // Row 24 is below the last row of brood points, which is 22.
        const CellPoint goal = At(44, 24);
        const int sprite = PutWithPicture(goal);
        m_pLocation->m_Progress.markers = {sprite};
        m_pLocation->m_Progress.vehicles = {{.type = 37, .sprite = sprite}};
        Creatures().m_TrackedIds.clear();                  // what the mission itself has placed
        Creatures().AddTrackedSprite(PutObject(At(2, 2))); // the squad would run into its guards
        Creatures().AddTrackedSprite(sprite);
        // Two columns from the goal, so guards close to this one can still be within the distance
        // allowed below.
        Creatures().AddTrackedSprite(PutObject(At(46, 24)));
        Creatures().DeployMissionMonsters();
        int guards = 0;
        for (const MonsterGroup& group : Creatures().m_Groups)
        {
            // Only groups that hold their place and wait for no trigger count as guards. The
            // others may stand anywhere.
            if (group.CurrentBehaviour != BEHAVIOUR_HOLD || group.Trigger)
                continue;
            guards++;
            for (const GroupMember& member : group.Members)
            {
                const CellPoint cell = CellOfCreature(member.Record);
                // The larger of the two differences counts, so the guards must be in a square of 7
                // by 7 cells around the goal.
                EXPECT_LE(std::max(std::abs(cell.x - goal.x), std::abs(cell.y - goal.y)), 3);
            }
        }
        EXPECT_EQ(guards, test.guards);
    }
}

TEST_F(MissionDeploymentTest, AllWorshippersKneelBeforeTheirTotem)
{
    Enter({.mission = MISSION_TOTEM, .levelType = 5, .squad = {0}});
    const CellPoint totem = At(44, 12);
    m_pLocation->m_Progress.vehicles = {{.type = OBJECT_TOTEM, .sprite = PutWithPicture(totem)}};
    Creatures().DeployMissionMonsters();
    // The creatures get 30 turns to turn round and settle before their headings are read.
    Run(30);
    int worshippers = 0;
    for (const MonsterRecord& creature : Creatures().m_Records)
        if (creature.InUse)
        {
            worshippers++;
            const SpriteSlot& sprite = m_pSprites->Slot(creature.hSprite);
            // Measured from the middle of the creature to the cell of the totem, not to the
            // totem's sprite, which PutWithPicture has moved away.
            const float towards = AngleBetweenPoints(MiddleOfSprite(creature.hSprite), FloorCentre(totem));
            EXPECT_LT(HeadingDifference(sprite.heading, towards), 1);
            EXPECT_EQ(m_3D.Instance(sprite.instance).gunPlacement, GUN_CARRIED);
        }
    EXPECT_GE(worshippers, 18) << "those who guard it, and two more groups";
}

TEST_F(MissionDeploymentTest, TheHunterLooksAsInHisBriefing)
{
    constexpr int IN_BRIEFING = 43;
    Enter({.mission = MISSION_HUNTER, .levelType = 5, .squad = {0}});
    Creatures().DeployMissionMonsters();
    // The first record is taken to be the hunter. His skin must have the same name as the texture
    // of the object that stands for him in the briefing.
    EXPECT_EQ(Creature(0).SkinName, OBJECT_TYPES[IN_BRIEFING].texture);
}

TEST_F(MissionDeploymentTest, RulersWaitInTheirLairs)
{
    Enter({.mission = MISSION_LAIR, .levelType = LEVEL_LAIR, .squad = {0}});
    Creatures().DeployMissionMonsters();
    const auto ruler =
        std::ranges::find(Creatures().m_Records, MONSTER_MATRIARCH, &MonsterRecord::MonsterType);
    ASSERT_NE(ruler, Creatures().m_Records.end());
    // The search yields an iterator, but the cell is asked for by record number, which is its
    // distance from the beginning.
    const CellPoint cell = CellOfCreature(static_cast<int>(ruler - Creatures().m_Records.begin()));
    EXPECT_LE(std::hypot(cell.x - At(40, 20).x, cell.y - At(40, 20).y), 3) << "in her pit";
}

TEST_F(MissionDeploymentTest, GuardsWithoutAnythingToGuardStay)
{
    Enter({.mission = MISSION_TWIN_GENERATORS, .levelType = 5, .squad = {0}});
    // Emptied before deployment, so that the guards find no object to stand by.
    m_pLocation->m_Progress.vehicles.clear();
    Creatures().DeployMissionMonsters();
    const auto guards =
        std::ranges::find(Creatures().m_Groups, BEHAVIOUR_HOLD, &MonsterGroup::CurrentBehaviour);
    ASSERT_NE(guards, Creatures().m_Groups.end());
    // Woken by hand: a group that sleeps would stay at its post anyway, and the test would show
    // nothing.
    CMonster::ActivateGroup(*guards);
    const int guard = guards->Members.front().Record;
    const CellPoint post = CellOfCreature(guard);
    Run(300);
    EXPECT_EQ(CellOfCreature(guard), post);
}

// They are somewhere, and asleep: the squad has to look for them.
TEST_F(MissionDeploymentTest, AllAreThereWhomTheSquadWaitsFor)
{
    Enter({.mission = MISSION_WAIT_FOR_BROOD, .levelType = 5, .squad = {0}, .stage = 2});
    Creatures().DeployMissionMonsters();
    ArmTimeLimit(1);
    Squad().RemoveSoldierFromMap(0); // or somebody would wake
    bool areFewMarked = false;
    // Runs until each group has at least one living member, for 1000 turns at most. AliveCount is
    // used as a condition here, so 0 means that a group is not there yet.
    EXPECT_TRUE(RunUntil(
        [&]
        {
            // Asked in every turn and kept, because a mark that appears early may be gone by the
            // time all have arrived.
            areFewMarked |= !FindLastFew().empty();
            return std::ranges::all_of(Creatures().m_Groups, std::identity{}, &MonsterGroup::AliveCount);
        },
        1000));
    // All must have come without a single group waking up.
    EXPECT_TRUE(std::ranges::none_of(Creatures().m_Groups, std::identity{}, &MonsterGroup::Active));
    EXPECT_FALSE(areFewMarked) << "as if the first were the last";
}

TEST_F(MissionDeploymentTest, ASpecimenIsThereWhenTheClientWantsOne)
{
    for (const int kind : {1, 2, 3, 4, 6})
    {
        Enter({.mission = 19, .levelType = 5, .squad = {0}, .stage = 3});
        m_pGame->m_nSpecialOrder = 1;
        m_pGame->m_nSpecimenKind = kind;
        Creatures().DeployMissionMonsters();
        // Exactly one group, and it is of the kind that was ordered. The same mission has no
        // groups at all in stage 2 of the table above, where no order is set.
        ASSERT_EQ(Creatures().m_Groups.size(), 1u);
        EXPECT_EQ(Creatures().m_Groups.front().Type, kind);
    }
    // Not another one in every zone of the nest below.
    Enter({.mission = MISSION_HIVE, .levelType = 5, .squad = {0}, .stage = 3});
    m_pGame->m_nSpecialOrder = 1;
    m_pGame->m_nSpecimenKind = MONSTER_KINDRED;
    Creatures().DeployMissionMonsters();
    // The order is set here too, yet no group of that kind may appear.
    EXPECT_EQ(std::ranges::count(Creatures().m_Groups, MONSTER_KINDRED, &MonsterGroup::Type), 0);
}

// A cultist in training who is free to look round, and a soldier who only stands there.
TEST_F(MissionDeploymentTest, OpponentsInTrainingHaveTheSensesThatWereChosen)
{
    constexpr int SATYRS_COAT = 4, AHEAD = 6, BEHIND = -6;
    // From 0 to 3: notices only what is ahead, notices nothing, notices what is behind as well,
    // and notices even a soldier behind who wears the coat.
    constexpr struct
    {
        int senses;
        bool ahead, behind, behindInCoat;
    } CASES[] = {
        {0, true, false, false}, {1, false, false, false}, {2, true, true, false}, {3, true, true, true}};
    for (const auto& test : CASES)
    {
        // Enters a new mission for each question, so that nothing noticed before can affect the
        // answer. True means that the opponent has made the soldier his target within 200 turns;
        // when they run out it is false.
        const auto isNoticed = [&](int rows, int armour)
        {
            Enter({.mission = MISSION_TRAINING, .levelType = 5, .squad = {0}});
            Run(1);
            // The options must be written before deployment. With a count of 1 there is a single
            // group to look at.
            m_pGame->m_TrainingOptions[TRAINING_SENSES] = test.senses;
            m_pGame->m_TrainingOptions[TRAINING_COUNT] = 1;
            Creatures().DeployMissionMonsters();
            MonsterGroup& group = Creatures().m_Groups.front();
            // He is told to stay before he is woken, so he does not walk about and meet the
            // soldier by chance.
            group.CurrentBehaviour = BEHAVIOUR_STAY;
            CMonster::ActivateGroup(group);
            const int opponent = group.Members.front().Record;
            // A heading of 180 looks towards +y. Six rows added are therefore ahead of him and six
            // subtracted are behind him.
            m_pSprites->SetAngles(Creature(opponent).hSprite, 180, 0);
            CellPoint place = CellOfCreature(opponent);
            place.y += rows;
            Put(0, place);
            Soldier().AutoUse = 0;
            Soldier().ArmourVariant = armour;
            return RunUntil([&] { return Creature(opponent).TargetCreature == Soldier().hSprite; }, 200);
        };
        SCOPED_TRACE(testing::Message() << "senses " << test.senses);
        EXPECT_EQ(isNoticed(AHEAD, 0), test.ahead);
        EXPECT_EQ(isNoticed(BEHIND, 0), test.behind);
        EXPECT_EQ(isNoticed(BEHIND, SATYRS_COAT), test.behindInCoat);
    }
}

// In the places of the sample data, with the groups that are at home there.
class ArrivalTest : public PlayerHost
{
};

// The first attackers may begin at any of these points.
TEST_F(ArrivalTest, DefendersHaveTimeToLookRound)
{
    constexpr int IN_RANGE = 576; // of the farthest gun
    constexpr std::pair<int, int> BASES[] = {
        {MISSION_HQ, LEVEL_HQ}, {MISSION_FCP, LEVEL_FCP}, {MISSION_LAB, LEVEL_LAB}};
    for (const auto& [mission, place] : BASES)
        for (const uint32_t seed : {1, 2, 3}) // one map each, which the lab draws
        {
            // Handed over before Start, which begins the game that it changes. The seed is copied,
            // as the function is kept in a member beyond this round of the loop.
            m_Agree = [seed](CGameState& game) { game.m_nLevelArgument = static_cast<int32_t>(seed); };
            SCOPED_TRACE(testing::Message() << "mission " << mission << ", seed " << seed);
            Start({.mission = mission, .levelType = place, .seed = seed});
            const WorldPoint squad = FloorCentre(m_pLocation->m_Deployed);
            const std::span<DeploymentPoint> points = g_lpZoneMap->deployment.OfKind(POINT_BROOD);
            EXPECT_GE(points.size(), 18u) << "one for each group of the hardest level";
            for (const DeploymentPoint& point : points)
            {
                // Each point must be out of range from where the squad was put down and must still
                // have a way to it. Attackers who are shut in could neither come nor be reached.
                EXPECT_GT(DistanceBetweenPoints(FloorCentre(point.Cell()), squad), IN_RANGE);
                EXPECT_TRUE(m_pLocation->CanSquadReach(point.Cell()))
                    << "shut in at " << point.x << ", " << point.y;
            }
        }
}

TEST_F(ArrivalTest, NobodyWaitsWhereTheSquadComesIn)
{
    // The distance is kept by the point of a group, not by each member, and they spread around it.
    // So a creature may be up to four cells nearer than FAR_FROM_SQUAD.
    constexpr int AROUND_POINT = 4 * CELL_SIZE; // a group needs room
    // The last case names no mission and takes the default. Seeds and zones that are left out do
    // so too.
    const MissionChoice cases[] = {
        {.mission = MISSION_MAYA, .levelType = LEVEL_MAYA, .hasBrood = true, .zone = 2},
        {.mission = MISSION_PLAGUE_HIVE, .levelType = LEVEL_FIRST_HIVE, .seed = 2, .hasBrood = true},
        {.mission = MISSION_MONASTERY, .levelType = LEVEL_MONASTERY_INSIDE, .hasBrood = true},
        {.levelType = LEVEL_MIDTOWN_COMMERCIAL, .hasBrood = true},
    };
    for (const MissionChoice& choice : cases)
    {
        SCOPED_TRACE(testing::Message() << "mission " << choice.mission);
        Start(choice);
        int creatures = 0;
        for (const MonsterRecord& creature : Creatures().m_Records)
            for (const SoldierRecord& soldier : Squad().Soldiers())
                if (creature.InUse && creature.MonsterType != MONSTER_CIVILIAN &&
                    soldier.SoldierKind == SOLDIER_OWN)
                {
                    // Counts pairs, not creatures: 3 creatures and 4 soldiers make 12. It only has
                    // to be above 0, since a place without creatures would pass the distance check
                    // unseen.
                    creatures++;
                    EXPECT_GE(DistanceBetweenSprites(soldier.hSprite, creature.hSprite),
                        FAR_FROM_SQUAD - AROUND_POINT);
                }
        EXPECT_GT(creatures, 0);
    }
}
