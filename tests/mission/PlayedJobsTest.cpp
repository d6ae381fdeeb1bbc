/*
 * Plays whole missions under an automatic player and checks how they end. Jobs are gathered by
 * running simulated campaigns, completed from a fixed list, narrowed by the environment, and kept
 * once for each pair of mission and place. Begin starts a job; Win then lets a CarefulPlayer work
 * until the game reports an end, while LoseEverybody kills the squad by command and expects
 * defeat. Both start the mission anew, so they may follow each other in one test. The
 * parameterised samples need no environment variable and cover the same two endings.
 */
#include "campaign/CampaignStart.h"
#include "campaign/CityMissions.h"
#include "support/CampaignPlayer.h"
#include "support/PlayerHost.h"

#include <cstdlib>
#include <map>

// What the city offers, played from the first turn until the squad is home again. A dozen every time;
// LONG_MISSIONS=1 plays each job in each kind of place, JOB=14 or JOB=14,7 only those that are asked for.
namespace
{

struct Job
{
    CityMission mission;
    int stage;
};
using Jobs = std::map<std::pair<int, int>, Job>; // by mission and place

struct SampleJob
{
    int mission;
    int place;
    int stage;
};
// Builds a job as the campaign would offer it. Cell 20, 15 is also what ListJobs fills in for
// missions it knows only as played.
Job MakeJob(const SampleJob& sample)
{
    return {
        {.m_nX = 20, .m_nY = 15, .m_nMission = sample.mission, .m_nLocationKind = sample.place, .m_nSite = 1},
        sample.stage};
}

// What comes up when a campaign goes badly. Where squads come only from other missions, ChainsTest plays.
constexpr SampleJob RARE_JOBS[] = {
    {MISSION_RIPE_EGGS, LEVEL_STEELWORKS, 4},
    {MISSION_CRASH_ITEM, LEVEL_INDUSTRIAL, 3},
    {MISSION_SUPPLIES, LEVEL_MIDTOWN_COMMERCIAL, 2},
    {MISSION_HIVE_ENTRANCE, LEVEL_UPTOWN_RESIDENTIAL, 6},
    {MISSION_PLAGUE_HIVE_ENTRANCE, LEVEL_STEELWORKS, 6},
    {MISSION_LAST_LAB, LEVEL_LAB, 5},
    {MISSION_LAST_HQ, LEVEL_HQ, 5},
    {MISSION_LAST_FCP, LEVEL_FCP, 5},
};

class PlayedJobsTest : public PlayerHost
{
protected:
    // Set before each test, so a test that wants wounds has to clear it before it calls Begin.
    PlayedJobsTest() { g_DebugChoice.squadUnhurt = true; }

    // Taken by value because the number is rewritten: the key and the stored mission then agree.
    // The first sighting of a pair wins, and with it the stage of that day.
    static void Note(Jobs& jobs, CityMission mission)
    {
        mission.m_nMission = EffectiveMissionNumber(mission);
        jobs.try_emplace({mission.m_nMission, mission.m_nLocationKind}, Job{mission, g_lpCampaign->m_nStage});
    }
    // Whatever some campaigns have to offer.
    static Jobs ListJobs()
    {
        constexpr uint32_t CAMPAIGNS = 30;
        constexpr int LONGEST = 60; // days
        Jobs jobs;
        CGameState game;
        for (uint32_t seed = 1; seed <= CAMPAIGNS; seed++)
        {
            const CCharacterDatabase people;
            g_nCitySeed = seed;
            g_nGameSeed = seed * 7919;
            // Seeds 1, 2, 3 give lengths 1, 2, 0, so thirty campaigns try each of the three
            // lengths ten times.
            game.m_nCampaignLength = static_cast<int32_t>(seed % 3);
            StartNewCampaign();
            CampaignPlayer player(Fortune::WinsAll, seed);
            // A campaign that finds no end is left at day 60. Offers are noted after each step,
            // whether or not the player takes them up.
            while (player.m_End == CampaignPlayer::End::None && CampaignPlayer::Day() < LONGEST)
            {
                player.Step();
                for (const CityMission& mission : g_lpCampaign->m_Missions)
                    if (!mission.IsFree())
                        Note(jobs, mission);
            }
            // A mission may be offered and played within one step, and then the loop above has not
            // seen it. Pairs that were noted on offer keep their real cell and stage.
            for (const CampaignPlayer::Played& played : player.m_Missions)
                jobs.try_emplace({played.number, played.place}, Job{{.m_nX = 20,
                                                                        .m_nY = 15,
                                                                        .m_nMission = played.number,
                                                                        .m_nLocationKind = played.place},
                                                                    played.stage});
        }
        return jobs;
    }

    static Jobs ListJobsAskedFor()
    {
        // -1 means any. "14" fills in only the number and leaves the place open; "14,7" narrows
        // both.
        int number = -1, place = -1;
        if (const char* const asked = std::getenv("JOB"))
            std::sscanf(asked, "%d,%d", &number, &place);
        // The rare jobs come second, so that a pair some campaign really offers is played with
        // that campaign's cell and stage.
        Jobs jobs = ListJobs();
        for (const SampleJob& job : RARE_JOBS)
            jobs.try_emplace({job.mission, job.place}, MakeJob(job));
        std::printf("%zu pairs of job and place\n", jobs.size());
        std::erase_if(jobs,
            [&](const auto& job) {
                return (number != -1 && number != job.first.first) ||
                       (place != -1 && place != job.first.second);
            });
        // Without this a mistyped JOB would leave nothing to loop over, and the test would pass
        // without playing.
        EXPECT_FALSE(jobs.empty()) << "no campaign offers it";
        return jobs;
    }

    // Every job is checked for a plan first, because the automatic player could not work through a
    // mission that has none.
    void Begin(const Job& job, uint32_t seed)
    {
        const int number = job.mission.m_nMission;
        ASSERT_TRUE(FindPlan(number)) << "nobody knows what to do";
        Start({.mission = number,
            .levelType = job.mission.m_nLocationKind,
            .seed = seed,
            .stage = job.stage,
            .hasBrood = true,
            .job = &job.mission});
    }
    // Until the squad is home.
    void Win(const Job& job, uint32_t seed)
    {
        // The limit is 15 * 1200 = 18000 turns. Reaching it gives TICK_GOES_ON, which counts as a
        // failure of its own, apart from losing.
        Begin(job, seed);
        CarefulPlayer player(*m_pLocation, *m_pNetwork, HALF_A_SECOND);
        const TickResult result = PlayOn(player, 15 * MINUTE_OF_TURNS);
        EXPECT_NE(result, TICK_GOES_ON) << "it has no end";
        EXPECT_TRUE(m_pGame->m_bSuccess);
        if (!m_bAll)
            return;
        // Twenty turns are a second: a mission that ends after 3600 turns is printed as 180 s.
        std::printf("%2d in %2d, stage %d: %s after %3d s\n", job.mission.m_nMission,
            job.mission.m_nLocationKind, job.stage,
            result == TICK_GOES_ON ? "OPEN"
            : m_pGame->m_bSuccess  ? "won "
                                   : "LOST",
            m_nTurns / 20);
        // Long runs take their time, and a line still in the buffer would be lost if a later job
        // crashed.
        std::fflush(stdout);
    }
    void LoseEverybody(const Job& job, uint32_t seed)
    {
        Begin(job, seed);
        Run(5);
        // The soldier's number sits in the high byte of the word: soldier 3 is sent as 3 << 8 =
        // 768. The deaths go through the command queue like any order.
        for (uint16_t soldier = 0; soldier < 4; soldier++)
            Post(COMMAND_SOLDIER_DIES, {static_cast<uint16_t>(soldier << 8)});
        EXPECT_NE(Run(MINUTE_OF_TURNS), TICK_GOES_ON) << "nobody is left, and it goes on";
        EXPECT_FALSE(m_pGame->m_bSuccess);
    }

    // Durations are counted in turns, 20 to a second: 10 are half a second, 60 * 20 = 1200 a
    // minute.
    static constexpr int HALF_A_SECOND = 10;
    static constexpr int MINUTE_OF_TURNS = 1200;
    const bool m_bAll = std::getenv("LONG_MISSIONS") != nullptr;
};

TEST_F(PlayedJobsTest, EveryJobOfACampaignCanBeWon)
{
    if (!m_bAll)
        GTEST_SKIP() << "LONG_MISSIONS=1 plays them";
    for (const auto& [pair, job] : ListJobsAskedFor())
    {
        SCOPED_TRACE(testing::Message()
                     << "mission " << pair.first << " in " << pair.second << ", stage " << job.stage);
        // Fixed for each mission, so a failure can be played again; mission 0 gets seed 1.
        const auto seed = static_cast<uint32_t>(pair.first + 1);
        Win(job, seed);
        LoseEverybody(job, seed);
    }
}

// Beginners' kits, whatever the stage: later ones are hard with them.
TEST_F(PlayedJobsTest, MostJobsAreWonByPeopleWhoCanBeHurt)
{
    if (!m_bAll)
        GTEST_SKIP() << "LONG_MISSIONS=1 plays them";
    g_DebugChoice.squadUnhurt = false;
    struct Tally
    {
        int played = 0;
        int won = 0;
        int fallen = 0;
    };
    std::map<int, Tally> missions;
    Tally all;
    for (const auto& [pair, job] : ListJobsAskedFor())
        for (uint32_t seed = 1; seed <= 3; seed++)
        {
            Begin(job, seed);
            CarefulPlayer player(*m_pLocation, *m_pNetwork, HALF_A_SECOND);
            PlayOn(player, 15 * MINUTE_OF_TURNS);
            // Each game counts twice, for its mission's line and for the total that decides the
            // test.
            for (Tally* const tally : {&missions[pair.first], &all})
            {
                tally->played++;
                tally->won += m_pGame->m_bSuccess;
                tally->fallen += CountFallen();
            }
        }
    for (const auto& [mission, tally] : missions)
        std::printf(
            "mission %2d: won %2d of %2d, %2d fallen\n", mission, tally.won, tally.played, tally.fallen);
    // More than half over all missions together, so a hard one may be lost each time if others
    // make up for it. Of 9 games 5 are enough (10 > 9), 4 are not.
    EXPECT_GT(2 * all.won, all.played);
}

// One for each kind of rule.
class SampleJobs : public PlayedJobsTest, public testing::WithParamInterface<SampleJob>
{
};

constexpr SampleJob SAMPLE_JOBS[] = {
    {MISSION_CULTISTS, LEVEL_MIDTOWN_RESIDENTIAL, 0},
    {MISSION_TWO_SWITCHES, LEVEL_STEELWORKS, 2},
    {MISSION_SHIELDED_EGGS, LEVEL_MIDTOWN_COMMERCIAL, 2},
    {MISSION_GUARDED_DEVICE, LEVEL_UPTOWN_RESIDENTIAL, 3},
    {MISSION_DEVICE, LEVEL_UPTOWN_COMMERCIAL, 2},
    {MISSION_CONTACT, LEVEL_UPTOWN_RESIDENTIAL, 0},
    {MISSION_WAIT_FOR_BROOD, LEVEL_SLUM_RESIDENTIAL, 3},
    {MISSION_ARMOURED_CAR, LEVEL_MIDTOWN_RESIDENTIAL, 1},
    {MISSION_BINS, LEVEL_MIDTOWN_RESIDENTIAL, 1},
    {MISSION_WALKING_MACHINES, LEVEL_MIDTOWN_RESIDENTIAL, 4},
    {MISSION_HEART, LEVEL_UPTOWN_RESIDENTIAL, 5},
    {MISSION_PORTAL, LEVEL_STEELWORKS, 7},
    {MISSION_FCP, LEVEL_FCP, 1},
};

TEST_P(SampleJobs, AreWonAndLost)
{
    const Job job = MakeJob(GetParam());
    Win(job, 1);
    LoseEverybody(job, 1);
}
// Half of the squad has fallen on the way: what needs two places at once can still be done.
TEST_F(PlayedJobsTest, TwoAreEnough)
{
    for (const SampleJob& sample :
        {SampleJob{MISSION_TWO_SWITCHES, LEVEL_STEELWORKS, 2}, {MISSION_TWIN_GENERATORS, LEVEL_INDUSTRIAL, 2},
            {MISSION_WALKING_MACHINES, LEVEL_MIDTOWN_RESIDENTIAL, 4}})
    {
        SCOPED_TRACE(sample.mission);
        Begin(MakeJob(sample), 1);
        Run(5);
        // Numbers 1 and 3 fall, sent as 256 and 768; soldiers 0 and 2 have to finish the mission.
        for (const uint16_t fallen : {1, 3})
            Post(COMMAND_SOLDIER_DIES, {static_cast<uint16_t>(fallen << 8)});
        CarefulPlayer player(*m_pLocation, *m_pNetwork, HALF_A_SECOND);
        EXPECT_EQ(PlayOn(player, 15 * MINUTE_OF_TURNS), TICK_OVER);
        EXPECT_TRUE(m_pGame->m_bSuccess);
        // Exactly the two from above: squadUnhurt is still set, so nobody else may be lost.
        EXPECT_EQ(CountFallen(), 2);
    }
}
INSTANTIATE_TEST_SUITE_P(Kinds, SampleJobs, testing::ValuesIn(SAMPLE_JOBS));

// Whoever throws what lies ready gets one of each kind, though not every time.
TEST_F(PlayedJobsTest, TheLabCanHaveWhatItWants)
{
    constexpr int KINDRED = 4; // a place in m_SpecimenTries
    struct Wish
    {
        int kind;
        int stage;
        int place;
    };
    // Each row pairs a stage with the kind of specimen the lab asks for then; the assertion in the
    // loop holds the mission to it.
    constexpr Wish WISHES[] = {{MONSTER_INITIATE, 2, LEVEL_UPTOWN_COMMERCIAL},
        {MONSTER_SATYR, 3, LEVEL_MIDTOWN_COMMERCIAL}, {MONSTER_SPAWN, 4, LEVEL_MIDTOWN_RESIDENTIAL},
        {MONSTER_KINDRED, 5, LEVEL_STEELWORKS}, {MONSTER_TITAN, 5, LEVEL_SLUM_RESIDENTIAL}};
    for (const Wish& wish : WISHES)
    {
        constexpr int TRIES = 4;
        bool isMet = false;
        // Another seed is tried only while the wish is unmet, so one success in four is enough.
        for (uint32_t seed = 1; seed <= TRIES && !isMet; seed++)
        {
            // Both lines have to precede Begin, which settles the kind wanted. Kindred and Titan
            // share stage 5; the six tries in the Kindred's place are what turns the order to the
            // Titan.
            m_Campaign.m_SpecimenTries = {};
            m_Campaign.m_SpecimenTries[KINDRED] = wish.kind == MONSTER_TITAN ? 6 : 0; // they have one
            Begin(MakeJob({MISSION_ARTEFACT, wish.place, wish.stage}), seed);
            ASSERT_EQ(m_pGame->m_nSpecimenKind, wish.kind);
            CarefulPlayer player(*m_pLocation, *m_pNetwork, HALF_A_SECOND);
            // Stops as soon as the order is met; the way home is not played.
            for (int turn = 0; turn < 2 * MINUTE_OF_TURNS && !m_pGame->m_bOrderMet; turn++)
            {
                player.Think();
                Pass();
            }
            isMet = m_pGame->m_bOrderMet != 0;
        }
        EXPECT_TRUE(isMet) << wish.kind;
    }
}

TEST_F(PlayedJobsTest, APostThatNobodyDefendsFalls)
{
    Begin(MakeJob({MISSION_FCP, LEVEL_FCP, 4}), 13);
    // No player is created here, so the squad gets no orders at all for up to 12000 turns.
    for (int i = 0; i < 4; i++)
        Soldier(i).MoveSpeed = PACE_WALK; // and fires at nobody
    EXPECT_EQ(Run(10 * MINUTE_OF_TURNS), TICK_OVER);
    EXPECT_TRUE(m_pGame->m_bObjectivesLost);
}

// The works go up with whoever does not run.
TEST_F(PlayedJobsTest, WhoStaysInTheWorksHasLost)
{
    Begin(MakeJob({MISSION_TWO_SWITCHES, LEVEL_STEELWORKS, 2}), 1);
    CarefulPlayer player(*m_pLocation, *m_pNetwork, HALF_A_SECOND);
    for (int turn = 0; turn < 5 * MINUTE_OF_TURNS && !m_pGame->m_bSuccess; turn++)
    {
        player.Think();
        Pass();
    }
    // Success has to be reached first, or the last check would also hold for a mission that never
    // got that far. After this nobody gives orders, and the success is taken back when the mission
    // ends.
    ASSERT_TRUE(m_pGame->m_bSuccess);
    EXPECT_NE(Run(2 * MINUTE_OF_TURNS), TICK_GOES_ON);
    EXPECT_FALSE(m_pGame->m_bSuccess);
}

} // namespace
