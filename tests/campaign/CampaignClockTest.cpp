/*
 * Tests what happens to jobs, news and points as the campaign's clock moves on. Most tests put
 * jobs straight into the table with Add, advance the clock from 0 with UpdateClock and look at the
 * slots again. PassingDays runs whole campaigns from a seed instead, to compare speeds and to see
 * that an idle player loses.
 */
#include "campaign/CampaignClock.h"

#include "campaign/CityMissions.h"
#include "campaign/NewsEvents.h"
#include "support/RunningCampaign.h"

#include <gmock/gmock.h>

using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Lt;

namespace
{

// A city without brood or everyday jobs.
class CampaignClockTest : public CampaignHost
{
protected:
    CampaignClockTest()
    {
        constexpr int32_t STREETS[] = {9, 13, 37}; // all that the first jobs are offered in
        for (int x = 0; x < CITY_WIDTH; x++)
            for (int y = 0; y < CITY_HEIGHT; y++)
                m_Campaign.m_Tiles[{x, y}] = STREETS[x % 3];
        // Each of these sites is active and sits in the slot numbered like its kind, 5 * kind
        // cells down.
        for (const CitySiteKind kind : {SITE_HQ, SITE_LAB, SITE_FCP, SITE_UPLINK})
            m_Campaign.m_Sites[kind] = {40, 5 * kind, kind, 1};
        m_Game.m_bGenerateCityMissions = false;
    }

    CityMission& Add(CityMission mission)
    {
        mission.m_nLocationKind = LEVEL_MIDTOWN_RESIDENTIAL;
        // The reference is to the slot itself, so a test sees through it when the clock moves or
        // frees the job.
        return m_Campaign.m_Missions[FindFreeCityMission()] = mission;
    }
};

TEST_F(CampaignClockTest, EverydayJobsComeAtFixedTimes)
{
    m_Game.m_bGenerateCityMissions = true;
    std::vector<int32_t> starts;
    for (int i = 0; i < DAY + 200; i++)
    {
        UpdateClock(1);
        // The clock passes each start once, so a job is counted in that one tick.
        for (const CityMission& mission : m_Campaign.m_Missions)
            if (!mission.IsFree() && mission.m_nStart == m_Game.m_nStrategicClock)
            {
                starts.push_back(mission.m_nStart);
                // The new start is already in the list here: the first two jobs last 17880 ticks,
                // the third 12120.
                EXPECT_EQ(mission.m_nDeadline - mission.m_nStart, starts.size() < 3 ? 17880 : 12120);
            }
    }
    EXPECT_THAT(starts, ElementsAre(100, 17380, 34660));
}

TEST_F(CampaignClockTest, MissionsStartRunOutAndMove)
{
    // The slot that the second Add fills. Its deadline is that of the missed job, but an attended
    // mission is not taken away.
    constexpr int32_t ATTENDED = 1;
    m_Campaign.m_nAttendedMission = ATTENDED;
    const CityMission& missed = Add({.m_nX = 1, .m_nY = 1, .m_nMission = 0, .m_nDeadline = 50});
    const CityMission& attended = Add({.m_nX = 2, .m_nY = 1, .m_nMission = 0, .m_nDeadline = 50});
    const CityMission& later =
        Add({.m_nX = 3, .m_nY = 1, .m_nMission = 35, .m_nDeadline = 50, .m_nStart = 5000, .m_bMoving = 1});
    const CityMission& convoy =
        Add({.m_nX = 4, .m_nY = 24, .m_nMission = 35, .m_nDeadline = 9999, .m_bMoving = 1});
    const CityMission& supplies =
        Add({.m_nX = 5, .m_nY = 1, .m_nMission = 44, .m_nDeadline = 9999, .m_nStart = 60});

    // The clock goes through 49, 50, 60, 540, 1080 and 5000. A deadline of 50 ends a job at 50 and
    // not at 49, and a start of 60 makes its news at 60.
    UpdateClock(49);
    EXPECT_FALSE(missed.IsFree());
    UpdateClock(1);
    EXPECT_TRUE(missed.IsFree());
    EXPECT_FALSE(attended.IsFree());
    EXPECT_THAT(m_Campaign.m_News, IsEmpty());
    UpdateClock(10);
    EXPECT_FALSE(supplies.IsFree());
    EXPECT_THAT(m_Campaign.m_News, ElementsAre(NEWS_SUPPLIES_ARRIVE, 5, 1));
    UpdateClock(480);
    EXPECT_EQ(convoy.m_nY, 25);
    // At 1080 the convoy is gone long before its deadline, while the mission that starts at 5000
    // has not moved yet.
    UpdateClock(540);
    EXPECT_TRUE(convoy.IsFree());
    EXPECT_EQ(later.m_nY, 1);
    UpdateClock(5000 - 1080);
    EXPECT_TRUE(later.IsFree()) << "its deadline has passed when it starts";
}

TEST_F(CampaignClockTest, MissingAJobCostsLessOnABusyDay)
{
    const struct
    {
        int events;
        bool quiet;
        int points;
    } cases[] = {{3, false, 2}, {4, false, 1}, {0, true, 1}};
    // The first two rows put the limit between three and four recent events; the last shows that a
    // quiet update counts 1 even without events.
    for (const auto& row : cases)
    {
        m_Campaign.m_nVictoryPoints = 0;
        m_Game.m_RecentMissionEvents.assign(row.events, m_Game.m_nStrategicClock);
        Add({.m_nX = 1, .m_nY = 1, .m_nMission = 0, .m_nDeadline = 1});
        UpdateClock(1, row.quiet);
        EXPECT_EQ(m_Campaign.m_nVictoryPoints, row.points) << row.events;
    }
}

TEST_F(CampaignClockTest, NothingHappensAfterTheEnd)
{
    Add({.m_nX = 1, .m_nY = 1, .m_nMission = 0, .m_nDeadline = 50});
    UpdateClock(10);
    QueueNewsEvent(NEWS_CAMPAIGN_LOST);
    const CCampaign end = m_Campaign;
    // A day is longer than the job's 50 ticks, so the job would run out if the clock still went
    // on.
    FastForwardClock(DAY);
    EXPECT_EQ(m_Campaign, end);
    EXPECT_EQ(m_Game.m_nStrategicClock, 10);
}

class PassingDays : public RunningCampaign
{
};

TEST_F(PassingDays, AWeekIsTheSameAtEverySpeed)
{
    constexpr uint32_t SURVIVES_A_WEEK = 1;
    const auto live = [this](int speed)
    {
        Start(SURVIVES_A_WEEK);
        std::vector<int32_t> news;
        // The speeds have to divide 7 * DAY without a rest, or the runs would end at different
        // times.
        for (int i = 0; i < 7 * DAY; i += speed)
        {
            UpdateClock(speed);
            news.insert(news.end(), m_Campaign.m_News.begin(), m_Campaign.m_News.end());
            m_Campaign.m_News.clear();
            // Called once per step, so 32 times as often at speed 1 as at speed 32; equal
            // campaigns show that these calls do not matter.
            GameRand(); // what a screen draws changes nothing
        }
        // Put back so that the comparison covers the news of the whole week, in their order.
        m_Campaign.m_News = std::move(news);
        return m_Campaign;
    };
    const CCampaign slow = live(1);
    EXPECT_GT(slow.m_nVictoryPoints, 0);
    EXPECT_THAT(slow.m_News, Each(Lt(FIRST_LAST_NEWS)));
    EXPECT_EQ(live(8), slow);
    EXPECT_EQ(live(32), slow);
}

TEST_F(PassingDays, WhoNeverPlaysLosesTheCity)
{
    for (int difficulty = 0; difficulty < 3; difficulty++)
        for (uint32_t seed = 0; seed < 20; seed++)
        {
            m_Game.m_nDifficulty = difficulty;
            Start(seed);
            for (int day = 0; day < 20 && !IsCampaignOver(); day++)
            {
                UpdateClock(DAY);
                // The news are kept once the campaign is over: in NothingHappensAfterTheEnd,
                // queueing the loss is what ends it.
                if (!IsCampaignOver())
                    m_Campaign.m_News.clear();
            }
            EXPECT_TRUE(IsCampaignOver()) << "difficulty " << difficulty << " seed " << seed;
        }
}

} // namespace
