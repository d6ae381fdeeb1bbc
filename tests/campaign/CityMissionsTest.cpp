/*
 * Checks which mission a city job creates and what its removal does to sites, news and victory
 * points. The fixture lays out the tiles and five sites, one of them inactive; the tests create
 * missions by job and end them by slot.
 */
#include "campaign/CityMissions.h"

#include "campaign/NewsEvents.h"
#include "support/CampaignHost.h"

#include <algorithm>
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace
{

class CityMissionsTest : public CampaignHost
{
protected:
    CityMissionsTest()
    {
        m_Campaign.m_Tiles.Fill(13); // homes, and a column of shops
        // Cells are stored column by column, so the first CITY_HEIGHT of them are the column x =
        // 0.
        std::fill_n(m_Campaign.m_Tiles.m_Cells.begin(), CITY_HEIGHT, 9);
        m_Campaign.m_Sites[0] = {5, 5, SITE_HQ, 1};
        m_Campaign.m_Sites[3] = {10, 5, SITE_LAB, 1};
        m_Campaign.m_Sites[6] = {15, 5, SITE_UPLINK, 1};
        m_Campaign.m_Sites[7] = {20, 5, SITE_FCP, 1};
        m_Campaign.m_Sites[11] = {30, 5, SITE_FUNDING, 0};
    }
};

TEST_F(CityMissionsTest, ALostCommandPostIsReplacedByAnotherOne)
{
    // An inactive spare, which takes over when the post at {20, 5} is lost.
    m_Campaign.m_Sites[9] = {25, 5, SITE_FCP, 0};
    ASSERT_TRUE(CreateCityMission(JOB_FCP_ATTACKED, 0, {20, 5}));
    EXPECT_EQ(m_Campaign.m_Missions[0].m_nMission, 42);
    RemoveCityMission(0, true, false);
    EXPECT_EQ(m_Campaign.m_Sites[9].m_bActive, 1);
    EXPECT_EQ(m_Campaign.m_Sites[11].m_bActive, 0);
    EXPECT_THAT(m_Campaign.m_News, IsEmpty());
    EXPECT_EQ(m_Campaign.m_nVictoryPoints, 1);

    // No spare is left now, so the same job gives mission 63 instead of 42, and its removal
    // reports the campaign lost.
    ASSERT_TRUE(CreateCityMission(JOB_FCP_ATTACKED, 0, {25, 5}));
    EXPECT_EQ(m_Campaign.m_Missions[0].m_nMission, 63);
    RemoveCityMission(0, true, false);
    EXPECT_THAT(m_Campaign.m_News, ElementsAre(NEWS_CAMPAIGN_LOST));
}

TEST_F(CityMissionsTest, AConvoyLeavesTheSitesItPasses)
{
    ASSERT_TRUE(CreateCityMission(JOB_CONVOY, 0, {5, 5}));
    RemoveCityMission(0, true, false);
    EXPECT_EQ(m_Campaign.m_Sites[0].m_nKind, SITE_HQ);
}

TEST_F(CityMissionsTest, WithoutRoomNothingIsCreated)
{
    for (int i = 0; i < CCampaign::OWN_MISSION; i++)
        EXPECT_TRUE(CreateCityMission(JOB_CONTACT));
    // The slot OWN_MISSION has to stay free even when those below it are full.
    EXPECT_FALSE(CreateCityMission(JOB_CONTACT));
    EXPECT_TRUE(m_Campaign.m_Missions[CCampaign::OWN_MISSION].IsFree());

    m_Campaign.m_Missions = {};
    m_Campaign.m_Tiles.Fill(0);
    EXPECT_FALSE(CreateCityMission(JOB_CONTACT));
    EXPECT_EQ(m_Campaign.m_Missions[0], CityMission());
}

} // namespace
