#include "campaign/SharedCampaign.h"
#include "journeys/HqJourney.h"
#include "journeys/SoleSession.h"
#include "mission/location/Location.h"
#include "mission/squad/PlayerCharacter.h"
#include "network/Network.h"
#include "network/Session.h"
#include "strategic/MapPage.h"

#include <cstdlib>
#include <spawn.h>
#include <string>
#include <sys/wait.h>
#include <unistd.h>

extern char** environ;

namespace
{

// Two copies of the program, which find each other as those of two players do. The host's test starts the
// guest's, in a process of its own.
class SessionJourneys : public HqJourney
{
protected:
    const uint32_t TURNS = std::getenv("LONG_MISSIONS") ? 3000 : 300;

    void SetUp() override
    {
        Journey::SetUp();
        End();
        m_nClockSpeed = 4;
        Start();
        Click("multiplayer");
    }

    template <class Condition> bool PassUntil(Condition condition, int seconds = 60)
    {
        const uint32_t start = Platform::Milliseconds();
        while (!condition() && Platform::Milliseconds() - start < seconds * 1000 * m_nClockSpeed)
            if (!Pass())
                return false;
        return condition();
    }

    static Session& GetSession() { return *g_lpNetwork->m_pSession; }
    static uint32_t GetTurnsPlayed()
    {
        const Lockstep& lockstep = GetSession().GetLockstep();
        return g_lpLocation ? lockstep.GetTurn() - lockstep.GetStart().turn : 0;
    }

    // Of the first job, which everybody gets to see.
    void SetOut()
    {
        for (int step = 0; step < 12 && g_nGameState == STATE_HQ; step++)
        {
            g_lpCampaign->m_nClockSpeed = 32;
            if (g_lpCampaign->m_News.empty())
                WaitForJob();
            for (CityMission& job : g_lpCampaign->m_Missions)
                if (!job.IsFree())
                    job.m_nMission = MISSION_DISGUISED_INITIATES; // nobody is ambushed on the way to it
            if (!g_lpCampaign->m_News.empty())
            {
                Strike(SCAN_RETURN);
                continue;
            }
            ClickOn(MapPage::CardPlace(0));
            Strike(SCAN_RETURN); // goes
            PassUntil([] { return g_nGameState != STATE_HQ; }, 5);
        }
    }

    // Reads the briefing, then sends the own soldiers here and there.
    void PlayMission()
    {
        ASSERT_TRUE(PassUntil(
            [this]
            {
                if (g_nGameState == STATE_VIEW_BRIEFING_TEXT)
                    Strike(SCAN_RETURN);
                return g_nGameState == STATE_MISSION;
            }));
        EXPECT_TRUE(PassUntil(
            [this]
            {
                const auto soldiers =
                    g_lpPlayerCharacter ? g_lpPlayerCharacter->Soldiers() : std::span<SoldierRecord>();
                for (size_t unit = 0; unit < soldiers.size(); unit++)
                    if (soldiers[unit].SoldierKind == SOLDIER_OWN && GetTurnsPlayed() % 50 == 10)
                    {
                        const CellPoint cell = g_lpLocation->m_Deployed;
                        g_lpNetwork->PostCommand(COMMAND_MOVE,
                            {static_cast<uint16_t>(1 << unit),
                                static_cast<uint16_t>(cell.x + GetTurnsPlayed() % 7),
                                static_cast<uint16_t>(cell.y), static_cast<uint16_t>(cell.z - 1)});
                    }
                return GetTurnsPlayed() >= TURNS;
            },
            120));
        EXPECT_FALSE(GetSession().GetLockstep().GetDrift());
        const auto isOwn = [](const SoldierRecord& soldier) { return soldier.SoldierKind == SOLDIER_OWN; };
        const auto isAlly = [](const SoldierRecord& soldier) { return soldier.SoldierKind == SOLDIER_ALLY; };
        EXPECT_EQ(std::ranges::count_if(g_lpPlayerCharacter->Soldiers(), isOwn), 2);
        EXPECT_EQ(std::ranges::count_if(g_lpPlayerCharacter->Soldiers(), isAlly), 2);
    }
};

} // namespace

TEST_F(SessionJourneys, DISABLED_TheGuest)
{
    Click("join");
    Click("this network");
    // Other tests may be playing on this machine.
    const auto& games = dynamic_cast<const TextList&>(*g_lpFrontEnd->FindWidget("sessions"));
    const std::string name = NetworkText(TEXT_SESSION_COOPERATIVE) + std::getenv("HOSTED_GAME");
    ASSERT_TRUE(PassUntil([&] { return std::ranges::count(games.m_Rows, name) == 1; }));
    constexpr int ROW = 15;
    const auto row = static_cast<int>(std::ranges::find(games.m_Rows, name) - games.m_Rows.begin());
    PostClick(250, games.m_Place.y + row * ROW + ROW / 2);
    Pass(2);
    Click("join");
    ASSERT_TRUE(PassUntil([] { return g_lpStrategicScreen != nullptr; }));
    EXPECT_TRUE(IsLedByHost());
    PlayMission();
    EXPECT_TRUE(PassUntil([] { return GetSession().IsHost(); })) << "the host has closed his window";
    const uint32_t turns = GetTurnsPlayed();
    EXPECT_TRUE(PassUntil([turns] { return GetTurnsPlayed() > turns + 50; }));
}

TEST_F(SessionJourneys, TwoPlayersFightSideBySide)
{
    const SoleSession onlyThis;
    const std::string name = "Test " + std::to_string(getpid());
    setenv("HOSTED_GAME", name.c_str(), 1);
    g_lpFrontEnd->m_szGameName = name;
    Click("host");
    Click("create");
    Click("start");
    ASSERT_TRUE(PassUntil([] { return g_lpStrategicScreen != nullptr; }));

    unsetenv("GTEST_TOTAL_SHARDS"); // the guest would leave his test to others
    unsetenv("GTEST_SHARD_INDEX");
    pid_t guest = 0;
    char program[] = "/proc/self/exe";
    char filter[] = "--gtest_filter=SessionJourneys.DISABLED_TheGuest";
    char all[] = "--gtest_also_run_disabled_tests";
    char* arguments[] = {program, filter, all, nullptr};
    ASSERT_EQ(posix_spawn(&guest, program, nullptr, nullptr, arguments, environ), 0);
    EXPECT_TRUE(PassUntil([] { return GetSession().GetPlayers().m_Nodes.size() == 2; }));
    Pass(50);
    SetOut();
    PlayMission();

    End();
    int status = -1;
    waitpid(guest, &status, 0);
    EXPECT_EQ(status, 0) << "the guest has seen something else";
}
