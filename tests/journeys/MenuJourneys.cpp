/*
 * Walks through the menus with clicks and typed text, then checks the page, the game state, the
 * pass count or the files in the player's folder. PostClick and PostAnswer only queue events, so
 * passes have to follow before a result can be seen. Answers carry a delay in milliseconds,
 * because a box holds up the pass that opened it and the test cannot act meanwhile.
 */
#include "journeys/Journey.h"

#include "platform/Clock.h"
#include "platform/Keys.h"
#include "services/GameFlags.h"

namespace
{

class MenuJourney : public Journey
{
protected:
    void AskForCampaign(std::string_view name)
    {
        Click("new game");
        Click("new campaign");
        Click("game name");
        // Twenty backspaces empty the field first, or the new name would be added to the one
        // standing there.
        Type(std::string(20, '\b'));
        Type(name);
        Click("start");
        Pass();
    }

    void LeaveHeadquarters()
    {
        Pass(CFrontEnd::LEAVE_PASSES + 5);
        PostClick(750, 30);
        // Due a second later than the click, so that the question is up when its answer comes.
        PostAnswer(Answer::Tick, 1000);
        Pass(60);
        EXPECT_EQ(g_nGameState, STATE_FRONT_END);
    }

    void PutSavedGame() const { PutFile("player/SaveGames/Harbour/old.asg", "a campaign"); }
    bool HasSavedGame() const { return std::filesystem::exists(Player("SaveGames/Harbour/old.asg")); }
};

TEST_F(MenuJourney, FromTheTitlePageToTheEnd)
{
    Click("quit");
    Click("no");
    EXPECT_EQ(g_lpFrontEnd->m_nPage, PageId::Title);
    Click("quit");
    Click("yes");
    EXPECT_FALSE(Pass(2));
}

TEST_F(MenuJourney, ANewCampaignGetsItsFolders)
{
    AskForCampaign("Harbour");
    LeaveHeadquarters();
    EXPECT_TRUE(std::filesystem::is_directory(Player("SaveGames/Harbour/Briefings")));
    EXPECT_TRUE(std::filesystem::is_directory(Player("Replays/Harbour")));
}

TEST_F(MenuJourney, AnOlderCampaignIsOnlyReplacedWhenThePlayerSaysYes)
{
    PutSavedGame();
    AskForCampaign("Harbour");
    PostAnswer(Answer::Cross, 100);
    Pass(60);
    EXPECT_EQ(g_nGameState, STATE_FRONT_END);
    EXPECT_TRUE(HasSavedGame());

    Click("start");
    PostAnswer(Answer::Tick, 100);
    Pass(60);
    EXPECT_FALSE(HasSavedGame());
}

TEST_F(MenuJourney, AnOptionSurvivesARestart)
{
    Click("options");
    Click("audio");
    ASSERT_TRUE(g_GameOptions.interfaceSpeech);
    Click("interface speech");
    EXPECT_FALSE(g_GameOptions.interfaceSpeech);
    End();
    // Cleared while the program is down, so the choice checked below must have been read back from
    // storage and not left in memory.
    g_GameOptions = {};
    Start();
    EXPECT_FALSE(g_GameOptions.interfaceSpeech);
}

TEST_F(MenuJourney, WhatCannotBeStoredIsSaidAndDoesNotStart)
{
    PutFile("player/SaveGames", "a file where the folder should be");
    constexpr uint32_t LATE = 10000;
    const uint32_t start = Platform::Milliseconds();
    // Posted ahead, since the box comes up inside AskForCampaign. The clicks alone take far less
    // than ten seconds, so a clock past start + LATE shows that a box stood waiting.
    PostAnswer(Answer::Alone, LATE);
    AskForCampaign("Harbour");
    EXPECT_GT(Platform::Milliseconds(), start + LATE) << "no box waited for its answer";
    EXPECT_EQ(g_nGameState, STATE_FRONT_END);
    EXPECT_EQ(g_lpFrontEnd->m_nPage, PageId::NewCampaign);
}

TEST_F(MenuJourney, TheFirstPictureComesEvenBehindAnotherWindow)
{
    End();
    ASSERT_EQ(Platform::Start(Options()), Platform::StartResult::Ready);
    m_pProgram = std::make_unique<Application>();
    ASSERT_TRUE(m_pProgram->Start({}));
    // Comes before the first pass. Four passes then give a count of 1: the page runs once and
    // stands still after that.
    Platform::PostEvent({.kind = Platform::EventKind::Deactivated});
    Pass(4);
    ASSERT_NE(g_lpFrontEnd, nullptr);
    EXPECT_EQ(g_lpFrontEnd->m_nPassCount, 1u);
}

TEST_F(MenuJourney, TheWindowCanBeClosedAnywhere)
{
    CloseWindowAt({
        {"the title page", [] {}},
        {"a page", [this] { Click("options"); }},
        {"a text field",
            [this]
            {
                Click("new game");
                Click("new campaign");
                Click("game name");
            }},
        {"the question",
            [this]
            {
                PutSavedGame();
                AskForCampaign("Harbour");
            }},
        {"the news", [this] { AskForCampaign("Elsewhere"); }},
        {"another window in front",
            [this]
            {
                Platform::PostEvent({.kind = Platform::EventKind::Deactivated});
                Pass(3);
            }},
    });
}

TEST_F(MenuJourney, ControlAndPWriteAScreenshot)
{
    // Both keys go down before a pass runs and neither is released, so Ctrl is held when P
    // arrives.
    for (const uint8_t scanCode : {SCAN_LEFT_CTRL, SCAN_P})
        Platform::PostEvent({.kind = Platform::EventKind::KeyDown, .scanCode = scanCode});
    Pass(2);
    EXPECT_TRUE(std::filesystem::exists(Player("Screenshot0.tga")));
}

TEST_F(MenuJourney, SinglePlayStandsStillBehindAnotherWindow)
{
    Platform::PostEvent({.kind = Platform::EventKind::Deactivated});
    // This pass takes in the event; only the count read after it has to stand still.
    Pass();
    const uint32_t pass = g_lpFrontEnd->m_nPassCount;
    Pass(5);
    EXPECT_EQ(g_lpFrontEnd->m_nPassCount, pass);
    Platform::PostEvent({.kind = Platform::EventKind::Activated});
    Pass(5);
    EXPECT_GT(g_lpFrontEnd->m_nPassCount, pass);
}

} // namespace
