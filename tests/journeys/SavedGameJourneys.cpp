/*
 * Closes the window at various points of a campaign, loads the game again through the menus, and
 * compares what comes back with what was left. Closing writes the quick save, so the tests read
 * that file before and after to see whether it was replaced. It must not be when an older game was
 * only looked at, when the war is lost, or when the disk is full. Texts about lost sites have to
 * outlast a saved game as well, and to be told once.
 */
#include "journeys/HqJourney.h"

#include "campaign/CitySites.h"
#include "campaign/NewsEvents.h"
#include "campaign/SaveSlots.h"
#include "campaign/SavedGame.h"
#include "frontend/BriefingScreen.h"
#include "platform/Files.h"
#include "strategic/MapPage.h"
#include "strategic/OptionsPage.h"
#include "support/FullDisk.h"

namespace
{

// The player goes away and comes back on another day.
class SavedGameJourney : public HqJourney
{
protected:
    ~SavedGameJourney() override { g_DebugChoice = {}; }

    // Rows are 15 high from 142 on, and 7 more hits their middle, so row 2 is clicked at y = 179.
    void ClickRow(int row) { ClickAt(300, 142 + 15 * row + 7); }
    std::vector<std::string> Rows() const
    {
        // The cast is to a reference, so it throws if the widget is no list.
        return dynamic_cast<const TextList&>(*g_lpFrontEnd->FindWidget("files")).m_Rows;
    }
    // Hides the inherited WaitFor. The state is looked at again after two more passes, so one that
    // only flashes by does not count.
    bool WaitFor(int32_t state)
    {
        for (int pass = 0; pass < 200 && g_nGameState != state; pass++)
            Pass();
        Pass(2);
        return g_nGameState == state;
    }
    // From the title page.
    void OpenCampaignFolder()
    {
        Click("new game");
        Click("load game");
        ClickRow(1);
    }
    // Row 2 holds because the folder lists the way back and the briefings first.
    void LoadQuickSave()
    {
        OpenCampaignFolder();
        ClickRow(2);
        Click("load");
        ASSERT_TRUE(WaitFor(STATE_HQ));
    }
};

TEST_F(SavedGameJourney, TheHeadquartersWaitAsTheyWereLeft)
{
    Strike(SCAN_RETURN);
    // Makes sure that there is a mission among what is compared later.
    WaitForJob();
    const int32_t clock = g_lpGameState->m_nStrategicClock;
    const auto missions = g_lpCampaign->m_Missions;
    const auto tiles = g_lpCampaign->m_Tiles;
    CloseWindow();
    Click("new game");
    for (int click = 0; click < 2; click++)
        ClickAt(258, 168); // on "load game", and on the first folder of the page that it opens
    Keep("load-folders");
    // The second click, at y = 168, fell on row 1, as (168 - 142) / 15 is 1.7. The folders still
    // show, so it did not open one by accident.
    EXPECT_EQ(Rows(), (std::vector<std::string>{"<back>", "[PELLMOOR]"}));
    Click("back");
    OpenCampaignFolder();
    // OpenCampaignFolder has just clicked the same row. Taken as a new click it would open the
    // briefings.
    ClickRow(1);
    EXPECT_EQ(Rows(), (std::vector<std::string>{"<back>", "[BRIEFINGS]", "<quicksave>"})) << "a double click";
    ClickRow(2);
    Keep("load-games");
    Click("load");
    ASSERT_TRUE(WaitFor(STATE_HQ));
    // A few passes go by before closing and after loading, so the clock may differ a little.
    EXPECT_NEAR(g_lpGameState->m_nStrategicClock, clock, 10);
    EXPECT_EQ(g_lpCampaign->m_Missions, missions);
    EXPECT_EQ(g_lpCampaign->m_Tiles, tiles);
    Keep("load-headquarters");
}

TEST_F(SavedGameJourney, ABriefingAndADebriefingAreLeftInTheSameWay)
{
    OpenBriefing();
    const int32_t clock = g_lpGameState->m_nStrategicClock;
    CloseWindow();
    LoadQuickSave();
    EXPECT_NEAR(g_lpGameState->m_nStrategicClock, clock, 10);
    // A mission that got no further than its briefing is neither counted nor still taken.
    EXPECT_EQ(g_lpGameState->m_nMissionCount, 0);
    EXPECT_EQ(g_lpCampaign->m_nMissionSlot, -1);

    OpenBriefing();
    g_DebugChoice.skipMissions = true;
    Strike(SCAN_RETURN);
    ASSERT_TRUE(WaitFor(STATE_DEBRIEFING));
    const std::string paper = g_lpGameState->m_szSaveFolder + "Briefings/mission1.txt";
    const auto written = Platform::ReadFile(paper);
    ASSERT_TRUE(written);
    const float experience = g_lpGameState->m_fUnspentExperience;
    // With nothing gained, the comparison after loading would prove nothing.
    EXPECT_GT(experience, 0);
    ClickOn(::PlaceOf(BriefingAction::Automatic));
    ASSERT_TRUE(WaitFor(STATE_EXPERIENCE)); // where nothing is spent before it is accepted
    CloseWindow();
    // Deleted between closing and loading, so the paper can only come back out of the saved game.
    Platform::DeleteFile(paper);
    LoadQuickSave();
    EXPECT_EQ(g_lpGameState->m_nMissionCount, 1) << "a mission that was won need not be fought again";
    EXPECT_EQ(g_lpGameState->m_fUnspentExperience, experience);
    EXPECT_EQ(g_lpCampaign->m_nMissionSlot, -1);
    EXPECT_EQ(std::ranges::count(g_lpGameState->m_Kits, 1, &KitRecord::m_bOnMission), 0);
    EXPECT_EQ(Platform::ReadFile(paper), written);
}

TEST_F(SavedGameJourney, ALookAtAnOldGameDoesNotCostTheNewest)
{
    const std::string old = NewSavePath(4, "Old");
    const std::string quick = NewSavePath(QUICK_SAVE_SLOT, {});
    ASSERT_EQ(SaveGame(old), "");
    // Makes the game in hand differ from the one just saved as "Old". Closing then puts it into
    // the quick save as the newest.
    g_lpGameState->m_nMissionCount = 5;
    CloseWindow();
    const auto newest = Platform::ReadFile(quick);
    OpenCampaignFolder();
    EXPECT_EQ(Rows().back(), "<old (mission 0)>");
    // Saved games stand below the quick save, which makes this one row 3.
    ClickRow(3);
    Click("load");
    ASSERT_TRUE(WaitFor(STATE_HQ));
    g_lpGameState->m_nStrategicClock += DAY;
    Pass(3);
    Strike(SCAN_RETURN); // the news
    Strike(SCAN_F4);
    ClickOn(OptionsPage::RowPlace(4));
    // The day just added is in no file, so loading another game has to ask first. This answer
    // declines, and the clock below shows that the game in hand stayed.
    PostAnswer(Answer::Cross, 100);
    Strike(SCAN_L);
    Pass(2);
    EXPECT_GT(g_lpGameState->m_nStrategicClock, DAY) << "nothing has kept the day that would be lost";
    CloseWindow();
    // Looking at the old game, even for a day, has not touched the newest one.
    EXPECT_EQ(Platform::ReadFile(quick), newest);

    OpenCampaignFolder();
    ClickRow(3);
    Click("load");
    ASSERT_TRUE(WaitFor(STATE_HQ));
    Strike(SCAN_RETURN); // the news
    ProvideJob();
    const auto setOut = [this](uint8_t answer)
    {
        if (!static_cast<MapPage&>(g_lpStrategicScreen->Page()).m_Panel.IsOpen())
            Strike(SCAN_RETURN);
        // The answer is dated 100 milliseconds ahead, so that it arrives after the Return below
        // has brought up the question. Without the delay it would be used up before anything was
        // asked.
        const uint32_t later = Platform::Milliseconds() + 100;
        Platform::PostEvent({.kind = Platform::EventKind::KeyDown, .time = later, .scanCode = answer});
        Platform::PostEvent({.kind = Platform::EventKind::KeyUp, .time = later + 10, .scanCode = answer});
        Strike(SCAN_RETURN);
        Pass(2);
        // The strategic screen is gone once the squad has set out, so true means that the mission
        // was accepted.
        return g_lpStrategicScreen == nullptr;
    };
    EXPECT_FALSE(setOut(SCAN_ESCAPE));
    EXPECT_EQ(Platform::ReadFile(quick), newest);
    // Only setting out turns the older game into the one that is kept.
    EXPECT_TRUE(setOut(SCAN_RETURN));
    EXPECT_NE(Platform::ReadFile(quick), newest) << "now the older one is the player's game";
}

TEST_F(SavedGameJourney, WhatFellWhileThePlayerLookedElsewhereIsToldOnTheMap)
{
    const auto lose = [](std::initializer_list<int> sites)
    {
        for (const int site : sites)
            LoseSite(g_lpCampaign->m_Sites[site]);
    };
    // Only 11 and 12 are made active here. Of the four sites lost below, the text therefore counts
    // two friends and one headquarters, and does not mention 13.
    g_lpCampaign->m_Sites[11].m_bActive = g_lpCampaign->m_Sites[12].m_bActive = 1;
    Strike(SCAN_RETURN); // the news
    Strike(SCAN_F2);
    lose({1, 11, 12, 13});
    Pass(3);
    // Nothing is told on another page; the text waits for the map.
    EXPECT_EQ(g_lpStrategicScreen->Told(), "");
    Strike(SCAN_F1);
    EXPECT_EQ(g_lpStrategicScreen->Told(), "We have lost a headquarters and 2 friends who paid for us.");
    Keep("hq-lost-houses");

    // While one text shows, the next one waits, also in a saved game.
    lose({8});
    Pass(3);
    CloseWindow();
    LoadQuickSave();
    Pass();
    // The first text was already shown and does not return after loading. Only the one that was
    // waiting does.
    EXPECT_EQ(g_lpStrategicScreen->Told(), "We have lost a command post.");
    Pass(100);
    EXPECT_EQ(g_lpStrategicScreen->Told(), "") << "once is enough";

    // That a newer game waits is read before.
    lose({9});
    ASSERT_EQ(SaveGame(NewSavePath(4, "Old")), "");
    // Makes the quick save newer than "Old", which is what the warning after loading depends on.
    g_lpGameState->m_nMissionCount = 5;
    CloseWindow();
    OpenCampaignFolder();
    ClickRow(3);
    Click("load");
    ASSERT_TRUE(WaitFor(STATE_HQ));
    EXPECT_TRUE(g_lpStrategicScreen->Told().starts_with("An older game"));
    Pass(100);
    EXPECT_EQ(g_lpStrategicScreen->Told(), "We have lost a command post.");
}

TEST_F(SavedGameJourney, AWarThatIsLostIsNotKept)
{
    const std::string quick = NewSavePath(QUICK_SAVE_SLOT, {});
    const auto before = Platform::ReadFile(quick);
    ASSERT_TRUE(before);
    // The event is only queued when the window closes, and that must be enough to stop the saving.
    QueueNewsEvent(NEWS_CAMPAIGN_LOST);
    CloseWindow();
    EXPECT_EQ(Platform::ReadFile(quick), before);
}

TEST_F(SavedGameJourney, WhoeverLeavesIsAskedWhenNothingCouldBeSaved)
{
    const std::string quick = NewSavePath(QUICK_SAVE_SLOT, {});
    const auto before = Platform::ReadFile(quick);
    ASSERT_EQ(SaveGame(NewSavePath(1, "Old")), "");
    Strike(SCAN_RETURN); // the news
    Strike(SCAN_F4);
    ClickOn(OptionsPage::RowPlace(1));
    // A mark that no file has. It is lost if the other game is loaded after all.
    g_lpCampaign->m_nVictoryPoints = 7;
    {
        // Far too little room for a saved game. The passes belong inside the block, because the
        // question comes up only while saving fails.
        const FullDisk disk(1000);
        PostAnswer(Answer::Cross, 100);
        Strike(SCAN_L);
        Pass(2);
    }
    EXPECT_EQ(g_lpCampaign->m_nVictoryPoints, 7) << "he has thought better of it";
    EXPECT_EQ(Platform::ReadFile(quick), before);
}

} // namespace
