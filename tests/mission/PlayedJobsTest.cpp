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

class PlayedJobsTest : public PlayerHost
{
protected:
    PlayedJobsTest() { g_DebugChoice.squadUnhurt = true; }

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
            game.m_nCampaignLength = static_cast<int32_t>(seed % 3);
            StartNewCampaign();
            CampaignPlayer player(Fortune::WinsAll, seed);
            while (player.m_End == CampaignPlayer::End::None && CampaignPlayer::Day() < LONGEST)
            {
                player.Step();
                for (const CityMission& mission : g_lpCampaign->m_Missions)
                    if (!mission.IsFree())
                        Note(jobs, mission);
            }
            for (const CampaignPlayer::Played& played : player.m_Missions)
                jobs.try_emplace({played.number, played.place}, Job{{.m_nX = 20,
                                                                        .m_nY = 15,
                                                                        .m_nMission = played.number,
                                                                        .m_nLocationKind = played.place},
                                                                    played.stage});
        }
        return jobs;
    }

    // Won, and the squad is home.
    void Play(const Job& job, uint32_t seed)
    {
        constexpr int HALF_A_SECOND = 10;
        constexpr int MINUTE_OF_TURNS = 1200;
        const int number = job.mission.m_nMission, place = job.mission.m_nLocationKind;
        SCOPED_TRACE(testing::Message() << "mission " << number << " in " << place << ", stage " << job.stage
                                        << ", seed " << seed);
        Start({.mission = number,
            .levelType = place,
            .seed = seed,
            .stage = job.stage,
            .hasBrood = true,
            .job = &job.mission});
        ASSERT_TRUE(FindPlan(number)) << "nobody knows what to do";
        CarefulPlayer player(*m_pLocation, *m_pNetwork, HALF_A_SECOND);
        const TickResult result = PlayOn(player, 15 * MINUTE_OF_TURNS);
        EXPECT_NE(result, TICK_GOES_ON) << "it has no end";
        EXPECT_TRUE(m_pGame->m_bSuccess);
        if (m_bAll)
        {
            std::printf("%2d in %2d, stage %d: %s after %3d s\n", number, place, job.stage,
                result == TICK_GOES_ON ? "OPEN"
                : m_pGame->m_bSuccess  ? "won "
                                       : "LOST",
                m_nTurns / 20);
            std::fflush(stdout);
        }
    }

    const bool m_bAll = std::getenv("LONG_MISSIONS") != nullptr;
};

TEST_F(PlayedJobsTest, EveryJobOfACampaignCanBeWon)
{
    if (!m_bAll)
        GTEST_SKIP() << "LONG_MISSIONS=1 plays them";
    const char* const asked = std::getenv("JOB");
    int number = -1, place = -1;
    if (asked)
        std::sscanf(asked, "%d,%d", &number, &place);
    const Jobs jobs = ListJobs();
    std::printf("%zu pairs of job and place\n", jobs.size());
    for (const auto& [pair, job] : jobs)
        if ((number == -1 || number == pair.first) && (place == -1 || place == pair.second))
            Play(job, static_cast<uint32_t>(pair.first + 1));
}

} // namespace
