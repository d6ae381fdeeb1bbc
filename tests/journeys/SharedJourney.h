#pragma once

#include "campaign/SharedCampaign.h"
#include "campaign/SharedHeadquarters.h"
#include "frontend/Widgets.h"
#include "journeys/HqJourney.h"
#include "network/Network.h"
#include "network/Session.h"
#include "platform/Sockets.h"
#include "strategic/MapPage.h"

#include <cstdlib>
#include <spawn.h>
#include <string>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

extern char** environ;

// Several copies of the program, which find each other as those of friends do. The host's test starts those
// of the guests, each in a process of its own. tests/CMakeLists.txt names the suites that do so.
class SharedJourney : public HqJourney
{
protected:
    static constexpr int PATIENCE = 300; // in real seconds: a busy machine needs some of them

    SharedJourney()
    {
        m_nAnswerKey = SCAN_ESCAPE;
        AddPumpStep(AnswerBox);
    }
    ~SharedJourney() override
    {
        RemovePumpStep(AnswerBox);
        g_DebugChoice = {};
    }

    void SetUp() override
    {
        Journey::SetUp();
        End();
        m_nClockSpeed = 4;
        Start();
        // Somebody else may be playing on this machine, on all ports that there are.
        for (int second = 0; second < 60 && !Platform::OpenSocket(); second++)
            Platform::Sleep(1000 * m_nClockSpeed);
        Click("multiplayer");
        // The clock runs faster, but nobody loads faster, and a busy machine may stand still for long.
        GetSession().m_nPatience *= 5 * m_nClockSpeed;
        g_lpFrontEnd->m_nPatience *= m_nClockSpeed;
    }

    template <class Condition> bool PassUntil(Condition condition, int seconds = PATIENCE)
    {
        const uint32_t start = Platform::Milliseconds();
        while (!condition() && Platform::Milliseconds() - start < seconds * 1000 * m_nClockSpeed)
        {
            if (!Pass())
                return false;
            ChooseSoldiers();
        }
        return condition();
    }
    // Nobody knows when a box opens here, and one that nobody has expected must not hold up the test.
    static void AnswerBox()
    {
        if (!g_lpNetwork || !g_lpNetwork->m_bBoxWaits)
            return;
        for (const auto kind : {Platform::EventKind::KeyDown, Platform::EventKind::KeyUp})
            Platform::PostEvent({.kind = kind, .scanCode = m_nAnswerKey});
    }
    static inline uint8_t m_nAnswerKey = 0; // Escape, unless a test wants Return

    static bool AreHeadquartersOpen() { return g_lpStrategicScreen != nullptr; }
    static Session& GetSession() { return *g_lpNetwork->m_pSession; }

    // As soon as a job is open everybody takes his share; what is left over is the host's.
    void ChooseSoldiers()
    {
        constexpr int SQUAD = 4;
        const SharedHeadquarters* const shared = FindSharedHeadquarters();
        if (!AreHeadquartersOpen() || !shared || !shared->Job().IsOpen())
            return;
        const auto* const map = dynamic_cast<const MapPage*>(&g_lpStrategicScreen->Page());
        if (map && !g_lpCampaign->m_News.empty())
            return Strike(SCAN_RETURN);
        const Session& session = GetSession();
        const auto friends = static_cast<int>(session.GetPlayers().m_Nodes.size());
        const int share = SQUAD / friends + (session.IsHost() ? SQUAD % friends : 0);
        if (!map || !map->m_Panel.IsOpen() ||
            shared->Job().squad.m_PerPlayer[session.GetLocalPlayer()] >= share)
            return;
        int row = 0;
        for (int member = 0; member < CCharacterDatabase::FILE_CHARACTERS; member++)
            if (shared->FindObjection(session.GetLocalId(), member, true).empty())
                return ClickOn(map->m_Panel.RowPlace(row));
            else
                row += !IsMemberGone(member);
    }

    void NameGame()
    {
        const std::string name = "Test " + std::to_string(getpid());
        setenv("HOSTED_GAME", name.c_str(), 1);
        g_lpFrontEnd->m_szGameName = name;
    }
    void HostGame()
    {
        NameGame();
        Click("host");
        Click("create");
        Click("start");
        ASSERT_TRUE(PassUntil(AreHeadquartersOpen));
    }
    void Invite(std::string guestsTest)
    {
        unsetenv("GTEST_TOTAL_SHARDS"); // the guest would leave his test to others
        unsetenv("GTEST_SHARD_INDEX");
        guestsTest.insert(0, "--gtest_filter=");
        char program[] = "/proc/self/exe";
        char all[] = "--gtest_also_run_disabled_tests";
        char* arguments[] = {program, guestsTest.data(), all, nullptr};
        m_Guests.emplace_back();
        ASSERT_EQ(posix_spawn(&m_Guests.back(), program, nullptr, nullptr, arguments, environ), 0);
        EXPECT_TRUE(
            PassUntil([this] { return GetSession().GetPlayers().m_Nodes.size() == 1 + m_Guests.size(); }));
    }
    void JoinGame()
    {
        ASSERT_NO_FATAL_FAILURE(JoinSession(TEXT_SESSION_COOPERATIVE));
        ASSERT_TRUE(PassUntil(AreHeadquartersOpen));
    }
    void JoinSession(NetworkTextId kind)
    {
        Click("join");
        Click("this network");
        // Other tests may be playing on this machine.
        const auto& games = dynamic_cast<const TextList&>(*g_lpFrontEnd->FindWidget("sessions"));
        const std::string name = NetworkText(kind) + std::getenv("HOSTED_GAME") + " (";
        const auto isHosted = [&](const std::string& text) { return text.starts_with(name); };
        // A busy host may answer so late that this player has to ask once more.
        ASSERT_TRUE(PassUntil(
            [&]
            {
                if (GetSession().GetState() != SessionState::Closed)
                    return GetSession().GetState() == SessionState::Open;
                const auto row = std::ranges::find_if(games.m_Rows, isHosted);
                if (row != games.m_Rows.end())
                    ChooseGame(games, row - games.m_Rows.begin(), kind == TEXT_SESSION_COOPERATIVE);
                return false;
            }));
    }
    void ChooseGame(const TextList& games, ptrdiff_t row, bool takesButton)
    {
        constexpr int ROW = 15;
        const int y = games.m_Place.y + static_cast<int>(row) * ROW + ROW / 2;
        const uint32_t start = Platform::Milliseconds();
        PostClick(250, y);
        Pass(2);
        if (takesButton)
            return Click("join");
        // A double click, however long the passes have taken.
        PostClick(250, y, start + 100 - Platform::Milliseconds());
        Pass(2);
    }
    static auto CountRead(std::string_view words)
    {
        return std::ranges::count_if(g_lpNetwork->m_ChatLines,
            [words](const ChatLine& line) { return line.text.find(words) != std::string::npos; });
    }
    // The host closes his window.
    void LeaveToGuests()
    {
        End();
        for (const pid_t guest : m_Guests)
        {
            int status = -1;
            waitpid(guest, &status, 0);
            EXPECT_EQ(status, 0) << "a guest has seen something else";
        }
    }

private:
    std::vector<pid_t> m_Guests;
};
