#include "journeys/Journey.h"

#include "campaign/CityMissions.h"
#include "campaign/GameState.h"
#include "campaign/NewsEvents.h"
#include "platform/Keys.h"
#include "services/GameFlags.h"
#include "strategic/MapPage.h"
#include "strategic/StrategicScreen.h"
#include "support/Showcase.h"

namespace
{

// A new campaign with all pictures and texts, from the title page on.
class HqJourney : public Journey
{
protected:
    HqJourney() : Journey(Contents::SampleData) {}

    void SetUp() override
    {
        Journey::SetUp();
        Click("new game");
        Click("new campaign");
        Click("start");
        for (int pass = 0; pass < 60 && !g_lpStrategicScreen; pass++)
            Pass();
        ASSERT_NE(g_lpStrategicScreen, nullptr);
        Pass(2);
    }

    void Strike(int key)
    {
        Platform::PostEvent({.kind = Platform::EventKind::KeyDown, .key = static_cast<uint8_t>(key)});
        Platform::PostEvent({.kind = Platform::EventKind::KeyUp, .key = static_cast<uint8_t>(key)});
        Pass(2);
    }
    void ClickAt(int x, int y)
    {
        PostClick(x, y);
        Pass(2);
    }
    void Keep(const std::string& name)
    {
        Pass();
        KeepPicture(name, BackBuffer());
    }
    void WaitForJob()
    {
        for (int pass = 0; pass < 400 && std::ranges::none_of(g_lpCampaign->m_Missions, HasStarted); pass++)
            Pass();
        Pass(12);
    }
};

TEST_F(HqJourney, NewsJobAndGoByMouse)
{
    Keep("hq1-news");
    ASSERT_FALSE(g_lpCampaign->m_News.empty());
    ClickAt(394, 300);
    EXPECT_TRUE(g_lpCampaign->m_News.empty());
    Keep("hq2-map");
    WaitForJob();
    Keep("hq3-job");
    ClickAt(60, 185); // the first card
    Keep("hq4-panel");
    ClickAt(400 + 8 + 2 * 72 + 30, 104 + 342 + 20);
    EXPECT_EQ(g_lpStrategicScreen, nullptr);
    EXPECT_NE(g_nGameState, STATE_HQ);
}

} // namespace
