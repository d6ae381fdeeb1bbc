/*
 * Drives the game from the briefing through mission, debriefing and experience screen back to
 * headquarters, with posted mouse and key events. The fixture leaves each test in an open briefing
 * with missions skipped, so accepting leads on to the debriefing without play. Input is followed
 * by passes, and PassUntil waits for g_nGameState to change before the next input goes out.
 * Results are read from the globals g_lpGameState and g_lpCharacterDatabase, and some tests set
 * these first to bring about a new skin or a final defeat.
 */
#include "journeys/HqJourney.h"

#include "campaign/Stages.h"
#include "frontend/BriefingScreen.h"
#include "frontend/ExperienceScreen.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <functional>
#include <utility>

namespace
{

// From the headquarters to the briefing of the first job. Missions last no time: they are won, or lost while
// Shift is held.
class BriefingJourney : public HqJourney
{
protected:
    void SetUp() override
    {
        HqJourney::SetUp();
        OpenBriefing();
        g_DebugChoice.skipMissions = true;
    }
    // The choice is global and outlives the fixture, so it is reset here; otherwise the next test
    // in the same process would skip its missions too.
    ~BriefingJourney() override { g_DebugChoice = {}; }

    // Stops after 100 passes, so a state that never comes fails the test instead of hanging it. If
    // the state is there already, no pass is run.
    bool PassUntil(GameState state)
    {
        for (int pass = 0; pass < 100 && g_nGameState != state; pass++)
            Pass();
        return g_nGameState == state;
    }
    void ClickButton(BriefingAction action) { ClickOn(::PlaceOf(action)); }
    // The answer is posted before Return brings up the question. The passes at the end use up what
    // is left of it, so that no late click lands on the next screen.
    void GoHome(Answer answer)
    {
        PostAnswer(answer, 200);
        Strike(SCAN_RETURN);
        Keep("debriefing-question");
        Pass(40); // the rest of the clicks
    }
    // Only the key going down is posted, so Shift stays held for all that follows, and the mission
    // is lost.
    void HoldShift()
    {
        Platform::PostEvent({.kind = Platform::EventKind::KeyDown, .scanCode = SCAN_LEFT_SHIFT});
        Pass();
    }
};

TEST_F(BriefingJourney, TheWayBackAndForthByMouseAndByKeys)
{
    // Each pair holds a way back and a way to accept: first by mouse, then by keys.
    const std::pair<std::function<void()>, std::function<void()>> ways[] = {
        {[this] { ClickButton(BriefingAction::Back); }, [this] { ClickButton(BriefingAction::Accept); }},
        {[this] { Strike(SCAN_ESCAPE); }, [this] { Strike(SCAN_RETURN); }},
    };
    int32_t missions = 0;
    for (const auto& [goBack, accept] : ways)
    {
        Keep("briefing" + std::to_string(missions));
        goBack();
        ASSERT_TRUE(PassUntil(STATE_HQ));
        // Going back counts no mission: 0 are expected in the first round, 1 in the second.
        EXPECT_EQ(g_lpGameState->m_nMissionCount, missions);
        OpenBriefing();
        accept();
        ASSERT_TRUE(PassUntil(STATE_DEBRIEFING));
        // The expected count is raised before it is compared, so from here on a value of 1 means
        // the first round.
        EXPECT_EQ(g_lpGameState->m_nMissionCount, ++missions);
        Pass(2);
        Keep("debriefing" + std::to_string(missions));
        if (missions == 1)
            GoHome(Answer::Tick);
        else
            for (int press = 0; press < 2; press++) // the second answers the question
                Strike(SCAN_RETURN);
        ASSERT_TRUE(PassUntil(STATE_HQ));
        Pass(2);
        // A round begins in an open briefing. After the second there is none left to prepare.
        if (missions == 1)
            OpenBriefing();
    }
}

// Whoever has learned nothing yet is asked before he leaves.
TEST_F(BriefingJourney, NewExperienceIsNotForgotten)
{
    Strike(SCAN_RETURN);
    ASSERT_TRUE(PassUntil(STATE_DEBRIEFING));
    Pass(2);
    GoHome(Answer::Cross);
    ASSERT_TRUE(PassUntil(STATE_EXPERIENCE));
    Keep("experience");
    // Both values are copied on arrival, so the comparison after the cancel would show anything
    // that was spent or learned in between.
    const float experience = g_lpGameState->m_fUnspentExperience;
    const std::vector<MemberRecord> members = g_lpCharacterDatabase->m_Members;
    Pass(2);
    ClickAt(190, 480); // cancel
    ASSERT_TRUE(PassUntil(STATE_HQ));
    EXPECT_EQ(g_lpGameState->m_fUnspentExperience, experience);
    EXPECT_TRUE(g_lpCharacterDatabase->m_Members == members);
}

TEST_F(BriefingJourney, TwoClicksMakeTheSquadBetter)
{
    Strike(SCAN_RETURN);
    ASSERT_TRUE(PassUntil(STATE_DEBRIEFING));
    Pass(2);
    const std::vector<MemberRecord> members = g_lpCharacterDatabase->m_Members;
    ClickButton(BriefingAction::Automatic);
    ASSERT_TRUE(PassUntil(STATE_EXPERIENCE));
    Pass(2);
    ClickAt(267, 480); // OK
    ASSERT_TRUE(PassUntil(STATE_HQ));
    EXPECT_FALSE(g_lpCharacterDatabase->m_Members == members);
}

TEST_F(BriefingJourney, ShowcaseOfTheTrainingRoom)
{
    for (const int32_t skin : {0, 1, 2})
    {
        // The screen is built and run by hand, without a mission before it, and is destroyed
        // before the next skin's screen is made.
        CExperienceScreen screen(skin);
        for (int pass = 0; pass < 3; pass++)
            EXPECT_EQ(screen.Run(), 0);
        KeepPicture("experience" + std::to_string(skin), BackBuffer());
    }
}

TEST_F(BriefingJourney, TheTextScrollsAsFarAsItGoes)
{
    // Copies the pixels of the text row by row. A copy is needed because later passes draw over
    // the back buffer.
    const auto window = []
    {
        const PixelView text = BackBuffer().Part(92, 100, 295, 330); // a tip may cover the rest
        std::vector<uint16_t> pixels;
        for (int y = 0; y < text.height; y++)
            pixels.insert(pixels.end(), text.At(0, y), text.At(text.width, y));
        return pixels;
    };
    const std::vector<uint16_t> start = window();
    Strike(SCAN_DOWN);
    EXPECT_NE(window(), start);
    Strike(SCAN_END);
    const std::vector<uint16_t> end = window();
    // At the end a page down must change nothing, and a single Up must then show at once. If the
    // position ran on past the end, that Up would leave the picture as it is.
    Strike(SCAN_PAGE_DOWN);
    EXPECT_EQ(window(), end);
    Strike(SCAN_UP);
    EXPECT_NE(window(), end);
    for (int page = 0; page < 4; page++)
        Strike(SCAN_PAGE_UP);
    EXPECT_EQ(window(), start);

    Strike(SCAN_DOWN);
    const std::vector<uint16_t> lower = window();
    // Home goes back to the top, so that one click on the button can be compared with one strike
    // of Down from the same place.
    Strike(SCAN_HOME);
    ClickButton(BriefingAction::ScrollDown);
    EXPECT_EQ(window(), lower) << "however short the click";
}

// The Return that sends the squad off is still held when the briefing opens.
TEST_F(BriefingJourney, NobodyAcceptsUnread)
{
    Strike(SCAN_ESCAPE);
    ASSERT_TRUE(PassUntil(STATE_HQ));
    Pass(2); // the job is still open
    // No KeyUp follows, so Return is still down while the briefing opens, and that must not count
    // as accepting.
    Platform::PostEvent({.kind = Platform::EventKind::KeyDown, .scanCode = SCAN_RETURN});
    Pass(3);
    ASSERT_EQ(g_nGameState, STATE_VIEW_BRIEFING_TEXT);
    Strike(SCAN_DOWN); // another key changes
    EXPECT_EQ(g_nGameState, STATE_VIEW_BRIEFING_TEXT);
}

// Nobody can press what he does not see yet.
TEST_F(BriefingJourney, ANewLookGrowsOverTheOldOneFirst)
{
    for (const int32_t skin : {1, 2})
    {
        const std::string name = "skin" + std::to_string(skin);
        // Set anew before each mission: the first one leads to skin 1, the second to skin 2.
        g_lpGameState->m_bSkinAdvances = 1;
        Strike(SCAN_RETURN);
        ASSERT_TRUE(PassUntil(STATE_DEBRIEFING));
        EXPECT_EQ(g_lpGameState->m_nMissionSkin, skin);
        for (int picture = 0; picture < 6; picture++)
        {
            Pass(picture == 0 ? 8 : 1);
            Keep(name + "-morph" + std::to_string(picture));
            // Return is pressed and released after each picture while the new look grows. Had one
            // of them counted, the debriefing would be gone by the check below.
            Platform::PostEvent({.kind = Platform::EventKind::KeyDown, .scanCode = SCAN_RETURN});
            Platform::PostEvent({.kind = Platform::EventKind::KeyUp, .scanCode = SCAN_RETURN});
        }
        Pass(3);
        EXPECT_EQ(g_nGameState, STATE_DEBRIEFING);
        Keep(name + "-debriefing");
        GoHome(Answer::Tick);
        ASSERT_TRUE(PassUntil(STATE_HQ));
        OpenBriefing();
        Keep(name + "-briefing");
    }
}

TEST_F(BriefingJourney, ADecisiveDefeatEndsTheCampaign)
{
    g_lpGameState->m_bDecidesWar = 1;
    HoldShift();
    Strike(SCAN_RETURN);
    ASSERT_TRUE(PassUntil(STATE_DEBRIEFING));
    EXPECT_EQ(g_lpGameState->m_nMissionCount, 0) << "the war is over, and nothing is counted any more";
    Pass(2);
    Keep("debriefing-defeat");
    // One Return is enough here: after the final defeat no question about experience comes
    // between.
    Strike(SCAN_RETURN);
    EXPECT_TRUE(PassUntil(STATE_FRONT_END));
}

TEST_F(BriefingJourney, TheWindowCanBeClosed)
{
    for (const GameState place : {STATE_VIEW_BRIEFING_TEXT, STATE_DEBRIEFING, STATE_EXPERIENCE})
    {
        // Each place lies further along: the briefing is open already, the debriefing needs a
        // Return, and the experience screen also a click on Points.
        if (place != STATE_VIEW_BRIEFING_TEXT)
            Strike(SCAN_RETURN);
        if (place == STATE_EXPERIENCE)
        {
            ASSERT_TRUE(PassUntil(STATE_DEBRIEFING));
            Pass(2);
            ClickButton(BriefingAction::Points);
        }
        ASSERT_TRUE(PassUntil(place));
        Platform::PostEvent({.kind = Platform::EventKind::CloseRequest});
        EXPECT_FALSE(Pass(5));
        // The close request has ended the game, so a new one is started and brought to the same
        // open briefing for the next place.
        End();
        Start();
        SetUpCampaign(true);
        OpenBriefing();
    }
}

} // namespace
