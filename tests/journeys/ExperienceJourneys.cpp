/*
 * Plays from a first mission just won to the spending of its experience. WinMission starts a
 * campaign and brings it to the debriefing, and most tests go on from there to the experience
 * screen or straight home. Points given out on that screen reach g_lpCharacterDatabase only when
 * they are agreed to, so the tests compare LeastHealth before and after. Between steps PassUntil
 * waits for g_nGameState.
 */
#include "journeys/Journey.h"

#include "campaign/CharacterDatabase.h"
#include "frontend/BriefingScreen.h"
#include "frontend/CampaignPages.h"
#include "frontend/ExperienceScreen.h"
#include "platform/Keys.h"
#include "services/GameFlags.h"
#include "support/Showcase.h"

#include <algorithm>

namespace
{

// A first mission has just been won. It took no time.
class ExperienceJourney : public Journey
{
protected:
    ExperienceJourney() : Journey(Contents::SampleData) {}
    ~ExperienceJourney() override { g_DebugChoice = {}; }

    void SetUp() override
    {
        Journey::SetUp();
        WinMission();
    }
    void WinMission()
    {
        // Both choices must stand before the campaign starts, and they are reset once the
        // debriefing is reached, so that nothing later in the test runs under them.
        g_DebugChoice = {.mission = true, .skipMissions = true};
        StartCampaign(*g_lpFrontEnd, "Learners");
        ASSERT_TRUE(PassUntil(STATE_VIEW_BRIEFING_TEXT));
        Pass(2);
        // Set before the mission is played, so that there is enough to spend whatever the mission
        // itself brings.
        g_lpGameState->m_fUnspentExperience = 100;
        Strike(SCAN_RETURN);
        ASSERT_TRUE(PassUntil(STATE_DEBRIEFING));
        g_DebugChoice = {};
        Pass(3);
    }
    // Gives up at once when Pass reports that the game has ended, and otherwise after 100 passes.
    bool PassUntil(GameState state)
    {
        for (int pass = 0; pass < 100 && g_nGameState != state; pass++)
            if (!Pass())
                return false;
        return g_nGameState == state;
    }
    // Press and release get a pass each, so the game sees the key held before it goes up.
    void Strike(int key)
    {
        for (const auto kind : {Platform::EventKind::KeyDown, Platform::EventKind::KeyUp})
        {
            Platform::PostEvent({.kind = kind, .scanCode = static_cast<uint8_t>(key)});
            Pass();
        }
    }
    void ClickButton(BriefingAction action)
    {
        const ScreenRect place = PlaceOf(action);
        PostClick((place.left + place.right) / 2, (place.top + place.bottom) / 2);
        Pass(2);
    }
    void ClickPlus()
    {
        PostClick(366, 260);
        Pass(2);
    }
    // With 40, 35, 50 and 38 this gives 35. It rises only when all four are above the old least
    // value, so a gain for the strongest alone does not show.
    static int32_t LeastHealth() // of those who fought
    {
        int32_t least = 1000;
        for (int id = 1; id <= 4; id++)
            least = std::min(least, g_lpCharacterDatabase->GetMemberById(id)->m_nMaxHealth);
        return least;
    }
};

TEST_F(ExperienceJourney, TwoClicksMakeTheSquadBetter)
{
    const int32_t before = LeastHealth();
    ClickButton(BriefingAction::Automatic);
    ASSERT_TRUE(PassUntil(STATE_EXPERIENCE));
    Pass(3);
    KeepPicture("experience", BackBuffer());
    EXPECT_EQ(LeastHealth(), before) << "nothing is settled yet";
    PostClick(270, 480);
    ASSERT_TRUE(PassUntil(STATE_HQ));
    EXPECT_GT(LeastHealth(), before);
    // Less than 50 left of at least the 100 set before means that most of it was really spent.
    EXPECT_LT(g_lpGameState->m_fUnspentExperience, 50);
}

TEST_F(ExperienceJourney, WhoGoesHomeWithoutLearningIsAsked)
{
    const float experience = g_lpGameState->m_fUnspentExperience;
    // Posted before the click, because the question comes up while that click is being handled.
    PostAnswer(Answer::Tick, 200);
    ClickButton(BriefingAction::Done);
    ASSERT_TRUE(PassUntil(STATE_HQ));
    EXPECT_EQ(g_lpGameState->m_fUnspentExperience, experience);

    // The first half ended in headquarters, so the other answer needs a new game with a mission of
    // its own.
    End();
    Start();
    WinMission();
    PostAnswer(Answer::Cross, 200);
    ClickButton(BriefingAction::Done);
    ASSERT_TRUE(PassUntil(STATE_EXPERIENCE));
    Pass(40); // the rest of the clicks
    const int32_t health = LeastHealth();
    // A point is put on somebody first, so that Escape has something to throw away.
    ClickPlus();
    Strike(SCAN_ESCAPE);
    ASSERT_TRUE(PassUntil(STATE_HQ));
    EXPECT_EQ(LeastHealth(), health) << "nothing was agreed to";
}

TEST_F(ExperienceJourney, TheWindowCanBeClosed)
{
    ClickButton(BriefingAction::Points);
    ASSERT_TRUE(PassUntil(STATE_EXPERIENCE));
    Platform::PostEvent({.kind = Platform::EventKind::CloseRequest});
    EXPECT_FALSE(Pass(5));
    // Closing the window must also take down the open screen and clear its global pointer.
    EXPECT_EQ(g_lpExperienceScreen, nullptr);
}

// The rooms grow over, as the campaign does.
TEST_F(ExperienceJourney, ShowcaseOfTheThreeLooks)
{
    for (const int32_t skin : {0, 1, 2})
    {
        CExperienceScreen screen(skin);
        // Points are given out before the first pass, so the pictures show the screen with them in
        // place.
        screen.m_Points.AllocatePointsAutomatically();
        for (int pass = 0; pass < 3; pass++)
            EXPECT_EQ(screen.Run(), 0);
        KeepPicture("experience" + std::to_string(skin), BackBuffer());
    }
}

} // namespace
