#include "campaign/SharedCampaign.h"
#include "journeys/HqJourney.h"
#include "journeys/SoleSession.h"
#include "network/Network.h"
#include "network/Session.h"
#include "strategic/MapPage.h"

#include <cstdlib>
#include <spawn.h>
#include <sys/wait.h>

extern char** environ;

namespace
{

// The host's test starts that of his guest, in a process of its own.
class FriendsJourney : public HqJourney
{
protected:
    void SetUp() override
    {
        Journey::SetUp();
        End();
        m_nClockSpeed = 4;
        Start();
        Click("multiplayer");
    }

    template <class Condition> bool PassUntil(Condition condition)
    {
        constexpr uint32_t PATIENCE = 90000;
        const uint32_t start = Platform::Milliseconds();
        while (!condition() && Platform::Milliseconds() - start < PATIENCE * m_nClockSpeed)
            if (!Pass())
                return false;
        return condition();
    }
    static bool AreHeadquartersOpen() { return g_lpStrategicScreen != nullptr; }
    static const Players& GetPlayers() { return g_lpNetwork->m_pSession->GetPlayers(); }

    void Type(uint8_t scanCode, uint8_t key)
    {
        for (const auto kind : {Platform::EventKind::KeyDown, Platform::EventKind::KeyUp})
            Platform::PostEvent({.kind = kind, .key = key, .scanCode = scanCode});
        Pass();
    }
    void SayFirstPhrase()
    {
        Type(SCAN_RETURN, KEY_RETURN);
        Type(SCAN_DOWN, KEY_DOWN);
        Type(SCAN_RETURN, KEY_RETURN);
    }
    static bool HasRead(std::string_view words)
    {
        return std::ranges::any_of(g_lpNetwork->m_ChatLines,
            [words](const ChatLine& line) { return line.text.find(words) != std::string::npos; });
    }

    // Accepts what there is to read, until everybody is at home.
    void WinAndComeHome()
    {
        g_DebugChoice.skipMissions = true;
        for (const int state : {STATE_VIEW_BRIEFING_TEXT, STATE_DEBRIEFING, STATE_HQ})
            EXPECT_TRUE(PassUntil(
                [this, state]
                {
                    if (g_nGameState != state && g_nGameState != STATE_HQ)
                        Strike(SCAN_RETURN);
                    return g_nGameState == state;
                }));
        EXPECT_EQ(g_lpGameState->m_nMissionCount, 1);
        Pass(100);
    }
};

} // namespace

TEST_F(FriendsJourney, DISABLED_TheGuest)
{
    Click("join");
    Click("this network");
    ASSERT_TRUE(PassUntil([] { return !g_lpNetwork->m_pSession->GetSessions().empty(); }));
    Pass(2);
    PostClick(250, 165);
    Pass(2);
    Click("join");
    ASSERT_TRUE(PassUntil(AreHeadquartersOpen));
    EXPECT_TRUE(PassUntil([] { return HasRead(NetworkText(TEXT_SPEECH_1)); }));
    Keep("guest");
    const int32_t speed = g_lpCampaign->m_nClockSpeed;
    Strike(SCAN_SPACE);
    EXPECT_EQ(g_lpCampaign->m_nClockSpeed, speed) << "the host lets time pass";

    WinAndComeHome();
    EXPECT_TRUE(IsLedByHost());
    g_lpNetwork->SendChatText(CHAT_ALL, std::to_string(g_lpGameState->m_fUnspentExperience));
    EXPECT_TRUE(PassUntil([] { return !GetPlayers().FindIndex(0); })) << "the host has closed his window";
}

TEST_F(FriendsJourney, TwoPlayersTalkAndComeHomeTogether)
{
    const SoleSession onlyThis;
    Click("host");
    Click("create");
    Click("start");
    ASSERT_TRUE(PassUntil(AreHeadquartersOpen));

    unsetenv("GTEST_TOTAL_SHARDS"); // the guest would leave his test to others
    pid_t guest = 0;
    char program[] = "/proc/self/exe";
    char filter[] = "--gtest_filter=FriendsJourney.DISABLED_TheGuest";
    char all[] = "--gtest_also_run_disabled_tests";
    char* arguments[] = {program, filter, all, nullptr};
    ASSERT_EQ(posix_spawn(&guest, program, nullptr, nullptr, arguments, environ), 0);
    EXPECT_TRUE(PassUntil([] { return GetPlayers().m_Nodes.size() == 2; }));
    Strike(SCAN_RETURN); // reads the news
    Pass(100);
    SayFirstPhrase();
    EXPECT_TRUE(HasRead(NetworkText(TEXT_SPEECH_1)));
    Keep("host");

    WaitForJob();
    for (CityMission& job : g_lpCampaign->m_Missions)
        if (!job.IsFree())
            job.m_nMission = MISSION_DISGUISED_INITIATES; // nobody is ambushed on the way to it
    ClickOn(MapPage::CardPlace(0));
    Keep("job");
    Strike(SCAN_RETURN);
    WinAndComeHome();
    const std::string experience = std::to_string(g_lpGameState->m_fUnspentExperience);
    EXPECT_TRUE(PassUntil([&] { return HasRead(experience); })) << "both have the same campaign";

    End();
    int status = -1;
    waitpid(guest, &status, 0);
    EXPECT_EQ(status, 0) << "the guest has seen something else";
}
