/*
 * Plays small missions to their end and checks which tick result comes back and what is left of
 * the success flags. Some tests let turns pass with Run, which shows how long an end takes. Others
 * set the flags by hand, take soldiers off the map or kill them, and call CheckMissionEnd
 * directly, so that no turn can change the state in between. m_bSuccess and m_bObjectivesDone are
 * the shared state: they can be set long before the mission is over and are taken back when the
 * squad is lost or the wanted thing stays behind.
 */
#include "mission/objective/MissionEnd.h"
#include "campaign/Campaign.h"
#include "mission/creatures/Civilian.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterGroup.h"
#include "mission/squad/PlayerCharacter.h"
#include "services/TweakFile.h"
#include "support/CreatureHost.h"

#include <numeric>

namespace
{

class MissionEndTest : public CreatureHost
{
protected:
    static inline const MapRows YARD = {"E...........", "............", "............", "............"};
};

TEST_F(MissionEndTest, TheLastCultistsDeathWins)
{
    // The two kinds of mission are tried without a return, and 24 also with a group that may come
    // back once. That last round needs three deaths for two cultists.
    for (const auto& [mission, comesBack] : {std::pair{0, false}, {24, false}, {24, true}})
    {
        SCOPED_TRACE(testing::Message() << mission << (comesBack ? ", one has been called" : ""));
        StartOnMap(YARD, {.mission = mission, .squad = {0}});
        const int first = AddCultist(At(10, 1));
        const int last = AddCultist(At(10, 3));
        ASSERT_TRUE(first != -1 && last != -1);
        const CellPoint back = At(10, 2);
        // The place for the return lies in the same column as both cultists, on the row between
        // them, so the group that is called back has somewhere to appear.
        g_lpZoneMap->deployment.Add({.x = back.x, .y = back.y, .level = back.z, .kind = POINT_BROOD});
        MonsterGroup& group = *Creatures().FindGroupOfMonster(first);
        group.RespawnState = comesBack ? RESPAWN_ONCE : RESPAWN_NEVER;
        group.DeploymentMode = DEPLOY_ANYWHERE_AGAIN;
        Creatures().TakeDamage(first, 1000, 0, -1);
        EXPECT_EQ(Run(5), TICK_GOES_ON);
        EXPECT_FALSE(m_pGame->m_bSuccess);
        Creatures().TakeDamage(last, 1000, 0, -1);
        if (comesBack)
        {
            // Nobody is alive now, yet success must wait, because the first group still has its
            // one return. It comes back in the same creature record, which is why first can be
            // watched and then killed again.
            Run(5);
            EXPECT_FALSE(m_pGame->m_bSuccess);
            ASSERT_TRUE(RunUntil([&] { return Creature(first).InUse != 0; }, 100));
            Creatures().TakeDamage(first, 1000, 0, -1);
        }
        // Success is followed by a delay: the game still goes on 40 turns after the last death and
        // is over at most 20 turns later.
        EXPECT_EQ(Run(40), TICK_GOES_ON) << "nobody sees him fall";
        EXPECT_EQ(Run(20), TICK_OVER);
        EXPECT_TRUE(m_pGame->m_bSuccess && m_pGame->m_bObjectivesDone);
    }
}

TEST_F(MissionEndTest, TrainingEndsWithTheLastOpponentOrWithItsTime)
{
    constexpr int STEPS = 4;
    for (const bool theyReturn : {false, true})
    {
        SCOPED_TRACE(theyReturn);
        // The hook is set anew in each round, before StartOnMap. It captures theyReturn by
        // reference, so it may only be used while that round lasts.
        m_Furnish = [&](SmallMap&) { m_pGame->m_TrainingOptions = {STEPS, 1, 0, 1, theyReturn}; };
        StartOnMap(YARD, {.mission = MISSION_TRAINING, .squad = {0}});
        const int opponent = AddCultist(At(10, 3));
        ASSERT_NE(opponent, -1);
        Creatures().TakeDamage(opponent, 1000, 0, -1);
        EXPECT_EQ(Run(5), TICK_GOES_ON);
        // A single death wins when opponents do not return. When they do, the mission stays open
        // and only the time can end it.
        EXPECT_EQ(m_pGame->m_bSuccess != 0, !theyReturn);
        // Four steps of STEP_TURNS turns use up the training time, and 60 more turns leave room
        // for the delay before the end. Running out of time counts as success here.
        EXPECT_EQ(Run(STEPS * STEP_TURNS + 60), TICK_OVER);
        EXPECT_TRUE(m_pGame->m_bSuccess);
    }
}

TEST_F(MissionEndTest, TheLastSoldiersDeathLosesWhatWasWon)
{
    for (const bool isDecisive : {false, true})
    {
        StartOnMap(YARD, {.squad = {0, 1}});
        m_pGame->m_bDecidesWar = isDecisive;
        // Both flags are set first, since the check at the end would prove nothing if they had
        // been zero all along.
        m_pGame->m_bObjectivesDone = m_pGame->m_bSuccess = 1;
        Squad().KillSoldier(0);
        EXPECT_EQ(Run(5), TICK_GOES_ON);
        Squad().KillSoldier(1);
        // One soldier left is enough to go on. With the second one dead the result depends on
        // m_bDecidesWar alone: a decisive mission skips the usual end.
        EXPECT_EQ(Run(5), isDecisive ? TICK_OVER_AT_ONCE : TICK_OVER);
        EXPECT_FALSE(m_pGame->m_bSuccess || m_pGame->m_bObjectivesDone);
    }
}

enum Whereabouts
{
    HERE,
    GONE, // into the vehicle, or down a hole
    DEAD,
};
// One row describes the state before CheckMissionEnd and what it must make of it. squad has one
// entry for each soldier, and its length sets the size of the squad. isWon goes into both flags
// beforehand, while succeeds is what m_bSuccess must be afterwards, so a row with true and then no
// succeeds expects a victory to be taken back.
struct Ending
{
    int mission, levelType;
    std::vector<Whereabouts> squad;
    bool isWon;
    TickResult result;
    bool succeeds = false;
    // With -1 the follow-up is not checked.
    int nextMission = -1, nextPlace = -1;
};

TEST_F(MissionEndTest, FollowsFromWhoIsWhere)
{
    // In mission 9, {GONE, DEAD} and won gives TICK_OVER with success, as one survivor who got
    // away is enough. {DEAD, DEAD} and won gives TICK_OVER without it. {HERE, GONE} goes on,
    // because somebody is still on the map.
    const Ending cases[] = {
        // Home again, or not yet.
        {9, 7, {HERE, GONE}, true, TICK_GOES_ON, true},
        {9, 7, {GONE, GONE}, true, TICK_OVER, true},
        {9, 7, {GONE, DEAD}, true, TICK_OVER, true},
        {9, 7, {GONE, GONE}, false, TICK_OVER},
        {9, 7, {DEAD, DEAD}, true, TICK_OVER},
        // Down into the nest.
        {46, 7, {GONE, GONE}, true, TICK_NEXT_LOCATION, true, 47, 18},
        {46, 7, {GONE, DEAD}, true, TICK_NEXT_LOCATION, true, 47, 18},
        {46, 7, {GONE, HERE}, true, TICK_GOES_ON, true},
        {46, 7, {GONE, GONE}, false, TICK_OVER},
        {46, 7, {DEAD, DEAD}, true, TICK_OVER},
        {48, 7, {GONE, GONE}, true, TICK_NEXT_LOCATION, true, 50, 20},
        {51, 7, {GONE, GONE}, true, TICK_NEXT_LOCATION, true, 53, 21},
        {54, 7, {GONE, GONE}, true, TICK_NEXT_LOCATION, true, 56, 22},
        // Far away nobody comes back alone.
        {38, 1, {HERE, HERE, DEAD, DEAD}, false, TICK_GOES_ON},
        {38, 1, {HERE, DEAD, DEAD, DEAD}, false, TICK_OVER},
        {53, 21, {GONE, GONE}, false, TICK_NEXT_LOCATION, true, 37, 17},
        // But for the Mind one is enough.
        {64, 25, {HERE, DEAD}, false, TICK_GOES_ON},
        {64, 25, {HERE, DEAD}, true, TICK_OVER, true},
        {64, 25, {DEAD, DEAD}, false, TICK_OVER},
    };
    for (const Ending& ending : cases)
    {
        SCOPED_TRACE(testing::Message()
                     << "mission " << ending.mission << ", " << testing::PrintToString(ending.squad)
                     << (ending.isWon ? ", won" : ""));
        std::vector<int> squad(ending.squad.size());
        // Soldiers are numbered from 0 without gaps, so the same number serves as an index into
        // ending.squad below.
        std::iota(squad.begin(), squad.end(), 0);
        StartOnMap(YARD, {.mission = ending.mission, .levelType = ending.levelType, .squad = squad});
        Run(1);
        m_pGame->m_FollowUps.fill(17);
        // Being won does not end such a mission; the squad has to get away first.
        m_pGame->m_bMustLeave = 1;
        m_pGame->m_bObjectivesDone = m_pGame->m_bSuccess = ending.isWon;
        for (const int soldier : squad)
        {
            if (ending.squad[soldier] == GONE)
                Squad().RemoveSoldierFromMap(soldier);
            else if (ending.squad[soldier] == DEAD)
                Squad().KillSoldier(soldier);
        }
        EXPECT_EQ(CheckMissionEnd(), ending.result);
        EXPECT_EQ(m_pGame->m_bSuccess != 0, ending.succeeds);
        if (ending.nextMission != -1)
        {
            EXPECT_EQ(m_pGame->m_nMission, ending.nextMission);
            EXPECT_EQ(m_pGame->m_nLocationKind, ending.nextPlace);
        }
    }
}

TEST_F(MissionEndTest, ASpecimenTakenAtANestsMouthIsNotForgottenInIt)
{
    StartOnMap(YARD, {.mission = MISSION_LAIR_ENTRANCE, .levelType = 7, .squad = {0}});
    m_pGame->m_nSpecialOrder = ORDER_SPECIMEN;
    m_pGame->m_bOrderMet = m_pGame->m_bObjectivesDone = m_pGame->m_bSuccess = 1;
    Squad().RemoveSoldierFromMap(0);
    ASSERT_EQ(CheckMissionEnd(), TICK_NEXT_LOCATION);
    // The order matters: the outcome is cleared between the check and the move to the next place,
    // and the special order and its fulfilment have to outlast both.
    ClearMissionOutcome(); // by the briefing
    GoOnToNextPlace();
    EXPECT_EQ(m_pGame->m_nSpecialOrder, ORDER_SPECIMEN);
    EXPECT_TRUE(m_pGame->m_bOrderMet);
}

TEST_F(MissionEndTest, WhatIsWantedHasToComeAlong)
{
    // without is the result when the squad leaves empty-handed. Only mission 33 ends at once then.
    constexpr struct
    {
        int mission, variant, id;
        TickResult without;
    } CASES[] = {{7, 11, 211, TICK_OVER}, {18, 0, 199, TICK_OVER}, {33, 0, 188, TICK_OVER_AT_ONCE},
        {34, 0, 178, TICK_OVER}, {44, 0, 51, TICK_OVER}};
    for (const auto& [mission, variant, id, without] : CASES)
        for (const bool isCarried : {true, false})
        {
            SCOPED_TRACE(testing::Message() << "mission " << mission << (isCarried ? ", carried" : ""));
            StartOnMap(YARD, {.mission = mission, .squad = {0, 1}});
            m_pGame->m_bMustLeave = 1;
            m_pGame->m_nVariant = variant;
            m_pGame->m_nArtefactClass = ITEM_OF_MISSION;
            m_pGame->m_nArtefactType = id;
            // One marker keeps the list from being empty. Missions such as 7, 18 and 33 are won by
            // killing the brood when no goal was placed, which would be another test.
            m_pLocation->m_Progress.markers = {0};
            m_pGame->m_bObjectivesDone = m_pGame->m_bSuccess = !isCarried; // it was carried once
            // Soldier 1 carries it and is the last to leave, so the first check below still finds
            // it on the map.
            ASSERT_TRUE(!isCarried || g_lpWorldItems->PickUpItem(ITEM_OF_MISSION, id, 1, -1, false));
            const int led = AddCivilian(At(8, 1), CIVILIAN_POLICE);
            ASSERT_TRUE(led != -1 && AddCivilian(At(8, 3), CIVILIAN_POLICE) != -1);
            // Of the two civilians only this one gets an owner, so exactly one may be counted as
            // saved, whether the mission succeeds or not.
            Creature(led).OwnerPlayer = 0;
            Squad().RemoveSoldierFromMap(0);
            EXPECT_EQ(CheckMissionEnd(), TICK_GOES_ON);
            Squad().RemoveSoldierFromMap(1);
            EXPECT_EQ(CheckMissionEnd(), isCarried ? TICK_OVER : without);
            EXPECT_EQ(m_pGame->m_bSuccess != 0, isCarried);
            EXPECT_EQ(m_pGame->m_PeopleSaved[0], 1) << "whoever was led";
        }
}

// Who has lost drives home as well; only the player's own word ends it at once.
TEST_F(MissionEndTest, ALostMissionGoesOnUntilTheSquadHasLeft)
{
    StartOnMap(YARD, {.mission = 9, .squad = {0, 1}});
    m_pGame->m_bMustLeave = 1;
    m_pGame->m_bObjectivesLost = 1;
    // A hundred turns pass with the goals lost, and the two soldiers still on the map keep the
    // mission going.
    EXPECT_EQ(Run(100), TICK_GOES_ON);
    Post(COMMAND_END_MISSION, {0});
    EXPECT_EQ(Run(3), TICK_OVER);
    EXPECT_FALSE(m_pGame->m_bSuccess);
}

// Without anybody to kill a mission could never be won.
TEST_F(MissionEndTest, EveryMissionHasGroupsFarFromTheSquad)
{
    constexpr int FAR_AWAY = 500;
    LoadTweakFile();
    CCampaign campaign;
    // The global points to a local object, so it has to be cleared before this function returns.
    g_lpCampaign = &campaign;
    constexpr struct
    {
        int mission, stage;
    } CASES[] = {{0, 0}, {24, 0}, {24, 2}, {24, 6}, {43, 0}, {43, 6}};
    for (const auto& [mission, stage] : CASES)
    {
        SCOPED_TRACE(testing::Message() << "mission " << mission << ", stage " << stage);
        Start({.mission = mission, .levelType = 5, .stage = stage, .hasBrood = true});
        const auto isPeople = [](const MonsterGroup& group) { return group.Type == MONSTER_CIVILIAN; };
        const auto people = std::ranges::count_if(Creatures().m_Groups, isPeople);
        EXPECT_GE(people, 5);
        // At least two groups must be left once the civilians are taken away.
        EXPECT_GE(std::ssize(Creatures().m_Groups) - people, 2);
        for (const MonsterGroup& group : Creatures().m_Groups)
        {
            if (isPeople(group))
                continue; // they live there
            const DeploymentPoint& point = g_lpZoneMap->deployment.points[group.DeploymentPoint];
            const CellPoint& squad = m_pLocation->m_Deployed;
            // Both positions are in cells, and CELL_SIZE turns the distance into the unit of
            // FAR_AWAY. Levels are left out of it.
            EXPECT_GT(std::hypot(point.x - squad.x, point.y - squad.y) * CELL_SIZE, FAR_AWAY);
        }
    }
    // The checks above are EXPECTs, which do not leave the function, so a failed one still comes
    // by here and later tests find neither the campaign nor the tweaks.
    g_lpCampaign = nullptr;
    g_Tweak = {};
}

} // namespace
