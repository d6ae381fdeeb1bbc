/*
 * Plays campaigns that are shared over the network, from the joining and from the hosting side.
 * Two tests put a second Session on a socket of its own into the same program, where a pump step
 * keeps it going and the other side has to cope with what it leaves undone. Another loads an older
 * save as host and compares the quick save file. The last two belong together: the host's test
 * invites the guest's by name, both take the same way through a mission, and chat carries the
 * guest's experience over for the host to compare.
 */
#include "campaign/SaveSlots.h"
#include "campaign/SavedGame.h"
#include "campaign/SharedCampaign.h"
#include "journeys/SharedJourney.h"
#include "platform/Files.h"
#include "strategic/MapPage.h"

namespace
{

class FriendsJourney : public SharedJourney
{
protected:
    // The host raises the stock order at this index and the guest looks for the ordered item at
    // the same one, so both tests must use it.
    static constexpr int ORDERED = 1; // a kind of thing

    // Hides the Type of Journey that takes text. Press and release are posted together and share
    // one pass, and the key code goes along with the scan code.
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
    static bool HasRead(std::string_view words) { return CountRead(words) != 0; }

    // Accepts what there is to read, until everybody is at home.
    void WinAndComeHome()
    {
        g_DebugChoice.skipMissions = true;
        for (const int state : {STATE_VIEW_BRIEFING_TEXT, STATE_DEBRIEFING, STATE_HQ})
            EXPECT_TRUE(PassUntil(
                [this, state]
                {
                    // Return is held back in the state that is waited for, so its text is still
                    // there for the next round, and in the headquarters, where it would open the
                    // next job.
                    if (g_nGameState != state && g_nGameState != STATE_HQ)
                        Strike(SCAN_RETURN);
                    return g_nGameState == state;
                }));
        EXPECT_EQ(g_lpGameState->m_nMissionCount, 1);
        Pass(100);
    }
};

} // namespace

// Who is there, but whose program sends nothing.
TEST_F(FriendsJourney, NobodyWaitsForeverForACampaign)
{
    const auto socket = Platform::OpenSocket();
    ASSERT_TRUE(socket);
    Session host(*socket, g_lpNetwork->m_GameStamp, 1);
    static Session* const g_pHost = &host;
    // Runs whenever events are pumped, so the second session gets its turn while the program
    // waits.
    const PumpStep pump = [] { g_pHost->Pump(Platform::Milliseconds()); };
    AddPumpStep(pump);
    NameGame();
    host.m_szGameName = std::getenv("HOSTED_GAME");
    host.HostSession(host.m_szGameName, "Anna", GAME_COOPERATIVE);

    ASSERT_NO_FATAL_FAILURE(JoinSession(TEXT_SESSION_COOPERATIVE));
    // The joiner has to give up by itself: this host keeps its session open and does nothing but
    // pump.
    EXPECT_TRUE(PassUntil([] { return GetSession().GetState() == SessionState::Closed; }));
    RemovePumpStep(pump);
}

// He asks for it, and never fetches it.
TEST_F(FriendsJourney, NobodyWaitsForeverForWhoeverWantsTheCampaign)
{
    ASSERT_NO_FATAL_FAILURE(HostGame());
    const auto socket = Platform::OpenSocket();
    ASSERT_TRUE(socket);
    Session guest(*socket, g_lpNetwork->m_GameStamp, 1);
    static Session* const g_pGuest = &guest;
    const PumpStep pump = [] { g_pGuest->Pump(Platform::Milliseconds()); };
    AddPumpStep(pump);
    guest.EnumerateSessions();
    // Looked up by name at each call, so no iterator is kept across passes in which the list may
    // change.
    const auto findGame = [&]
    { return std::ranges::find(guest.GetSessions(), GetSession().m_szGameName, &FoundSession::name); };
    ASSERT_TRUE(PassUntil([&] { return findGame() != guest.GetSessions().end(); }));
    guest.JoinSession(*findGame(), "Eve");
    ASSERT_TRUE(PassUntil([&] { return guest.GetState() == SessionState::Open; }));
    guest.SendToHost(MESSAGE_SAVE_WANTED);
    Strike(SCAN_RETURN); // reads the news
    ASSERT_TRUE(PassUntil([] { return !FindSharedHeadquarters()->ListIdle().empty(); }));
    Pass(2);
    Keep("idle");
    const int32_t clock = g_lpGameState->m_nStrategicClock;
    // This box takes no keys.
    for (int click = 0; click < ANSWER_CLICKS; click++)
    {
        PostAnswerClick(Answer::Alone, click);
        Pass(2);
    }
    // A clock that runs on shows that the host is no longer held up, and the single player left is
    // the host himself.
    EXPECT_TRUE(PassUntil([&] { return g_lpGameState->m_nStrategicClock > clock + 10; }));
    EXPECT_EQ(GetSession().GetPlayers().m_Nodes.size(), 1u);
    RemovePumpStep(pump);
}

TEST_F(FriendsJourney, TheHostSaysWhetherAnOlderGameReplacesTheNewest)
{
    ASSERT_NO_FATAL_FAILURE(HostGame());
    ASSERT_EQ(SaveGame(NewSavePath(4, "Old")), "");
    const std::string quick = NewSavePath(QUICK_SAVE_SLOT, {});
    // The save in slot 4 was written before this, so it differs from the quick save that is read
    // after the window has closed.
    g_lpGameState->m_nMissionCount = 5;
    CloseWindow();
    const auto newest = Platform::ReadFile(quick);
    ASSERT_TRUE(newest);
    // Cross comes first because it leaves the quick save alone; after Tick the file would no
    // longer match what was read as the newest.
    for (const Answer answer : {Answer::Cross, Answer::Tick})
    {
        Click("multiplayer");
        Click("load campaign");
        // Rows are 15 pixels high and begin at 142; the 7 leads to their middle, so row 1 is
        // clicked at 164 and row 3 at 194.
        const auto clickRow = [this](int row) { ClickAt(300, 142 + 15 * row + 7); };
        clickRow(1); // the campaign's folder
        clickRow(3); // after that of its briefings and the quick save
        m_nAnswerKey = answer == Answer::Cross ? SCAN_ESCAPE : SCAN_RETURN;
        Click("load");
        ASSERT_TRUE(PassUntil(AreHeadquartersOpen));
        Pass(20);
        CloseWindow();
        EXPECT_EQ(Platform::ReadFile(quick) == newest, answer == Answer::Cross);
    }
}

// The prefix keeps the test framework from running this by itself, since it needs a host to join.
// The host's test below names it in its invitation.
TEST_F(FriendsJourney, DISABLED_TheGuest)
{
    ASSERT_NO_FATAL_FAILURE(JoinGame());
    EXPECT_TRUE(PassUntil([] { return HasRead(NetworkText(TEXT_SPEECH_1)); }));
    Keep("guest");
    // Space stops the clock for somebody who plays alone; a guest must not be able to stop it for
    // the host.
    Strike(SCAN_SPACE);
    EXPECT_NE(g_lpCampaign->m_nClockSpeed, 0) << "the host lets time pass";

    WinAndComeHome();
    EXPECT_TRUE(IsLedByHost());
    EXPECT_EQ(g_lpCampaign->m_OrderedItems[ORDERED], 1) << "the next supply run brings it";
    g_lpNetwork->SendChatText(CHAT_ALL, std::to_string(g_lpGameState->m_fUnspentExperience));
    EXPECT_TRUE(PassUntil([] { return !GetSession().GetPlayers().FindIndex(0); }))
        << "the host has closed his window";
}

TEST_F(FriendsJourney, TwoPlayersTalkAndComeHomeTogether)
{
    ASSERT_NO_FATAL_FAILURE(HostGame());
    ASSERT_NO_FATAL_FAILURE(Invite("FriendsJourney.DISABLED_TheGuest"));
    Strike(SCAN_RETURN); // reads the news
    Pass(100);
    SayFirstPhrase();
    EXPECT_TRUE(HasRead(NetworkText(TEXT_SPEECH_1)));
    Keep("host");

    ProvideJob();
    g_lpCampaign->m_StockOrders[ORDERED]++; // while supplies were on their way
    ClickOn(MapPage::CardPlace(0));
    EXPECT_TRUE(PassUntil([] { return FindSharedHeadquarters()->Job().squad.m_nTaken == 4; }));
    Keep("job");
    Strike(SCAN_RETURN);
    WinAndComeHome();
    // The guest sends his own value as chat text, so finding the same digits among what was read
    // here proves that both came home with the same experience.
    const std::string experience = std::to_string(g_lpGameState->m_fUnspentExperience);
    EXPECT_TRUE(PassUntil([&] { return HasRead(experience); })) << "both have the same campaign";

    LeaveToGuests();
}
