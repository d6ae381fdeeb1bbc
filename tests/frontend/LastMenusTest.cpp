/*
 * Plays the last menus before a campaign starts, and the title page when nobody touches it. Tests
 * click widgets by name and then read the globals and game state that the menus filled in. The
 * resting title runs its picture show inside a single pass, so its tests measure how long a pass
 * takes and post events with a time in the future.
 */
#include "FrontEndFixture.h"
#include "Picture.h"
#include "campaign/CampaignCode.h"
#include "campaign/CampaignStart.h"
#include "platform/Settings.h"
#include "services/Random.h"

#include <algorithm>

namespace
{

class LastMenusTest : public FrontEndFixture
{
protected:
    ~LastMenusTest() override { g_nReplayMode = 0; }

    // Leaving is spread over several passes, so the request may come well after the click.
    bool Leaves()
    {
        for (int pass = 0; pass <= CFrontEnd::LEAVE_PASSES; pass++)
            if (Pass() == FRONT_END_CAMPAIGN)
                return true;
        return false;
    }
};

TEST_F(LastMenusTest, ACodeLeadsToTheSameCampaign)
{
    Open();
    const uint32_t city = g_nCitySeed;
    Click("new game");
    Click("new campaign");
    GameRand(); // the menus may draw as they like
    Click("start");
    EXPECT_TRUE(Leaves());
    const uint32_t campaign = g_nGameSeed;
    const CampaignCode code{city, g_lpGameState->m_nDifficulty, g_lpGameState->m_nCampaignLength};

    Open();
    // With the same city by chance, the code would prove nothing.
    ASSERT_NE(g_nCitySeed, city);
    Click("new game");
    Click("clone game");
    Click("game name");
    // The backspaces clear the name already in the field.
    Type("\b\b\b\b\b\b\b\bElsewhere");
    Click("start");
    EXPECT_FALSE(Leaves()) << "without a code";
    std::string text = WriteCampaignCode(code);
    // Adding 32 makes capital letters small and leaves digits alone, so the code must be accepted
    // in small letters too.
    std::ranges::transform(
        text, text.begin(), [](char c) { return c >= 'A' ? static_cast<char>(c + 32) : c; });
    Click("campaign code");
    Type(text);
    // Cleared, so that the right values can only come from the code.
    g_lpGameState->m_nDifficulty = g_lpGameState->m_nCampaignLength = 0;
    Click("start");
    EXPECT_TRUE(Leaves());
    EXPECT_EQ(g_nCitySeed, city);
    EXPECT_EQ(g_nGameSeed, campaign);
    EXPECT_EQ(g_lpGameState->m_nDifficulty, code.difficulty);
    EXPECT_EQ(g_lpGameState->m_nCampaignLength, code.length);
    EXPECT_EQ(g_lpGameState->m_szGameName, "Elsewhere");
}

TEST_F(LastMenusTest, TrainingTakesAtMostFour)
{
    Open();
    Click("new game");
    Click("training");
    const HitArea squad = m_FrontEnd->FindWidget("squad")->m_Hit;
    // Rows are 15 pixels high, and the click falls 5 below a row's top.
    const auto clickRow = [&](int row) { Click(squad.x1 + 20, squad.y1 + 5 + 15 * row); };
    clickRow(5); // a fifth
    clickRow(0);
    clickRow(4);
    Click("return");
    Click("time");
    Click("start");
    EXPECT_TRUE(Leaves());
    // Members 0 to 3 are chosen at first, so number 5 is refused. Once 0 has been taken out, there
    // is room for 4.
    EXPECT_EQ(g_lpGameState->m_TrainingSquad, (std::array<int32_t, 8>{0, 1, 1, 1, 1, 0, 0, 0}));
    EXPECT_EQ(g_lpGameState->m_TrainingOptions, (std::array<int32_t, 5>{600, 0, 0, 1, 0}));
    EXPECT_EQ(m_Network.m_nGameType, GAME_TRAINING);
    Open();
    EXPECT_EQ(m_Network.m_nGameType, GAME_SINGLE);
}

class RestingTitleTest : public LastMenusTest
{
protected:
    RestingTitleTest()
    {
        for (int number = 1; number <= 7; number++)
            PutFile("data/data/ads/screen" + std::to_string(number) + ".spr", Picture(8, 8).ToFile());
        Open();
    }
    // How long the title page showed something else. It stands for a minute first.
    uint32_t Rest()
    {
        // 2000 passes of 50 ms make 100 seconds, enough for the minute of waiting.
        for (int pass = 0; pass < 2000; pass++)
        {
            const uint32_t start = Platform::Milliseconds();
            m_Result = Pass();
            // An ordinary pass takes 50 ms, so a longer one means that something was shown within
            // it. Without any, the answer is 0.
            if (const uint32_t shown = Platform::Milliseconds() - start; shown > 100)
                return shown;
        }
        return 0;
    }
    FrontEndResult m_Result = FRONT_END_STAY;
};

TEST_F(RestingTitleTest, PicturesComeAfterAMinute)
{
    const uint32_t start = Platform::Milliseconds();
    EXPECT_NEAR(Rest(), 7000, 200);
    // One minute of waiting and about seven seconds for the seven pictures.
    EXPECT_NEAR(Platform::Milliseconds() - start, 67000, 500);

    // Space goes on to the next picture, another key back to the title.
    constexpr uint32_t SHOW = 60500;
    // The key's time lies ahead because the test gets no turn while the show runs. Space comes
    // half a second into it and Escape half a second later.
    const auto tap = [](uint8_t scanCode, uint32_t time)
    { Platform::PostEvent({.kind = Platform::EventKind::KeyDown, .time = time, .scanCode = scanCode}); };
    tap(SCAN_SPACE, Platform::Milliseconds() + SHOW);
    tap(SCAN_ESCAPE, Platform::Milliseconds() + SHOW + 500);
    EXPECT_LT(Rest(), 2000u);
    EXPECT_EQ(m_Result, FRONT_END_STAY);
}

TEST_F(RestingTitleTest, NobodyIsDisturbedOnAPage)
{
    Click("options");
    EXPECT_EQ(Rest(), 0u);
}

TEST_F(RestingTitleTest, TheDemonstrationFollows)
{
    // The number is too large for a signed 32-bit value, and the only replay there is must still
    // be found.
    RegWriteDword("CurrentReplay", 4'000'000'000);
    PutFile("data/save data/Demo 1/Replay11-5.RPL", "a replay");
    // Opened again, now that the setting and the replay are in place.
    Open();
    EXPECT_GT(Rest(), 1000u);
    EXPECT_EQ(m_Result, FRONT_END_CAMPAIGN);
    EXPECT_EQ(g_szLoadPath, "save data/Demo 1/Replay11-5.RPL");
    g_szLoadPath.clear();
}

TEST_F(RestingTitleTest, AClosedWindowEndsTheShow)
{
    // The request falls about a second into the show, which must stop well before its seven
    // seconds are over.
    Platform::PostEvent(
        {.kind = Platform::EventKind::CloseRequest, .time = Platform::Milliseconds() + 61000});
    EXPECT_LT(Rest(), 2000u);
}

} // namespace
