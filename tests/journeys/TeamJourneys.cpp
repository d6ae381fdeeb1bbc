/*
 * Runs matches between teams, with each guest in a process of his own. The path is to open a
 * lobby, invite, start, get ready in the headquarters, accept the briefing and fight; the helpers
 * follow this order, and most of them wait for the screen that the next one needs. Host and guests
 * are timed against each other by turn numbers: a guest stays for more turns than the host needs
 * for his checks, then ends his test, and the host waits for him to be gone.
 */
#include "campaign/Kits.h"
#include "campaign/TeamLobby.h"
#include "campaign/TeamSquads.h"
#include "frontend/DebriefingText.h"
#include "journeys/SharedJourney.h"
#include "mission/location/Location.h"
#include "mission/squad/PlayerCharacter.h"

namespace
{

// Two players meet in a lobby, arm their soldiers and fight.
class TeamJourneys : public SharedJourney
{
protected:
    static bool IsInLobby() { return g_lpFrontEnd && g_lpFrontEnd->m_nPage == PageId::Lobby; }
    // Counts from the start of the present map and gives 0 while there is no location, so a value
    // above 0 means that the fight is running. A session must exist even then, as its lockstep is
    // fetched first.
    static uint32_t GetTurn()
    {
        const Lockstep& lockstep = GetSession().GetLockstep();
        return g_lpLocation ? lockstep.GetTurn() - lockstep.GetStart().turn : 0;
    }

    // The row picks the kind of game: row 2 is clicked at 177 + 2 * 15 = 207, row 5 at 252. The
    // name has to be set before a guest is invited, since he looks for it in his environment.
    void OpenTeamLobby(int row)
    {
        constexpr int FIRST_ROW = 177, ROW_HEIGHT = 15;
        NameGame();
        Click("host");
        PostClick(250, FIRST_ROW + row * ROW_HEIGHT);
        Pass(2);
        Click("create");
        ASSERT_TRUE(IsInLobby());
    }
    void DoubleClickRow(int row)
    {
        constexpr int FIRST_ROW = 167, ROW_HEIGHT = 15;
        for (const uint32_t time : {0, 100})
            PostClick(250, FIRST_ROW + row * ROW_HEIGHT, time);
        Pass(20);
    }
    void StartWithGuests(int guests, const std::string& guestsTest)
    {
        for (int guest = 0; guest < guests; guest++)
            ASSERT_NO_FATAL_FAILURE(Invite(guestsTest));
        ASSERT_TRUE(PassUntil([] { return GetTeamGame().HasOpponents(); }));
        Click("start");
    }
    void GetReady()
    {
        ASSERT_TRUE(PassUntil(AreHeadquartersOpen));
        Pass(2);
        Strike(SCAN_SPACE);
        // The briefing may come up at any pass, so Return is struck whenever it is there, until
        // the first turn has been counted.
        ASSERT_TRUE(PassUntil(
            [this]
            {
                if (g_nGameState == STATE_VIEW_BRIEFING_TEXT)
                    Strike(SCAN_RETURN);
                return GetTurn() > 0;
            }));
    }
    void LeaveDebriefing()
    {
        ASSERT_TRUE(PassUntil(
            [this]
            {
                if (g_nGameState == STATE_DEBRIEFING)
                    Strike(SCAN_RETURN);
                return AreHeadquartersOpen();
            }));
    }
    void FightUntil(uint32_t turn)
    {
        ASSERT_TRUE(PassUntil([turn] { return GetTurn() >= turn; }));
        EXPECT_FALSE(GetSession().GetLockstep().GetDrift());
        const auto count = [](SoldierKind kind)
        { return std::ranges::count(g_lpPlayerCharacter->Soldiers(), kind, &SoldierRecord::SoldierKind); };
        EXPECT_EQ(count(SOLDIER_OWN), 4);
        EXPECT_EQ(count(SOLDIER_ALLY), 4);
        // Kits that stayed at home are passed over; one on the mission must still list at least
        // two groups.
        for (const KitRecord& kit : g_lpGameState->m_Kits)
            EXPECT_TRUE(!kit.m_bOnMission || ListKitGroups(kit).size() > 1) << "somebody has lost his gun";
        EXPECT_GT(g_lpGameState->m_LevelItems[0][0], 0) << "there is nothing to be found";
    }
};

} // namespace

TEST_F(TeamJourneys, WhoHasLeftOthersPlaysAloneUndisturbed)
{
    ASSERT_NO_FATAL_FAILURE(HostGame());
    Pass(5);
    // The constructor has chosen Escape. The change must come before the click, because AnswerBox
    // answers the box during the passes that follow.
    m_nAnswerKey = SCAN_RETURN;
    PostClick(750, 30);
    ASSERT_TRUE(PassUntil([] { return g_nGameState == STATE_FRONT_END; }));
    Pass(60);
    ASSERT_NO_FATAL_FAILURE(SetUpCampaign());
    EXPECT_TRUE(AreHeadquartersOpen());
}

TEST_F(TeamJourneys, DISABLED_TheGuest)
{
    ASSERT_NO_FATAL_FAILURE(JoinSession(TEXT_SESSION_ARENA));
    ASSERT_TRUE(PassUntil(IsInLobby));
    EXPECT_EQ(GetLocalTeam(), 1) << "the smaller one";
    ASSERT_NO_FATAL_FAILURE(GetReady());
    // The host makes his checks from turn 200 on, so the 50 turns more keep this player in the
    // fight meanwhile. Then the test ends and the process with it, which is the departure that the
    // host waits for.
    FightUntil(250);
}

TEST_F(TeamJourneys, TheLastTeamWinsAndComesBackToTheLobby)
{
    ASSERT_NO_FATAL_FAILURE(OpenTeamLobby(2));
    DoubleClickRow(2); // behind the first team and this player
    EXPECT_EQ(GetLocalTeam(), 1);
    // Going back leaves the second team empty, and the guest expects to be put there as in the
    // smaller one.
    DoubleClickRow(0);
    EXPECT_EQ(GetLocalTeam(), 0);
    ASSERT_NO_FATAL_FAILURE(StartWithGuests(1, "TeamJourneys.DISABLED_TheGuest"));
    ASSERT_NO_FATAL_FAILURE(GetReady());
    FightUntil(200);

    // The guest closes his window, and his soldiers fall. Nobody is left for the other maps.
    ASSERT_TRUE(PassUntil([] { return GetSession().GetPlayers().m_Nodes.size() == 1; }));
    // Set only after the guest has left: the score now speaks against the host, so he can win only
    // as the last one there.
    g_lpGameState->m_TeamPoints[2] = 10;
    ASSERT_TRUE(PassUntil([] { return g_nGameState == STATE_DEBRIEFING; }));
    EXPECT_TRUE(HasLocalPlayerWon()) << "the guest was ahead, but he has left";
    EXPECT_NE(ComposeDebriefing().m_Text.find("Whirlwind wins."), std::string::npos);
    ASSERT_TRUE(PassUntil(
        [this]
        {
            if (g_nGameState == STATE_DEBRIEFING)
                Strike(SCAN_RETURN);
            return IsInLobby();
        }));
    LeaveToGuests();
}

TEST_F(TeamJourneys, DISABLED_TheHunter)
{
    ASSERT_NO_FATAL_FAILURE(JoinSession(TEXT_SESSION_RUNNER));
    ASSERT_TRUE(PassUntil(IsInLobby));
    for (int map = 0; map < 2; map++)
    {
        ASSERT_NO_FATAL_FAILURE(GetReady());
        // On the second map the host makes his last checks after turn 150, so hunters who stay
        // beyond 200 are still counted then.
        ASSERT_TRUE(PassUntil([] { return GetTurn() > 200; }));
        EXPECT_FALSE(GetSession().GetLockstep().GetDrift());
        if (map == 0)
        {
            ASSERT_TRUE(PassUntil([] { return g_nGameState == STATE_DEBRIEFING; }));
            ASSERT_NO_FATAL_FAILURE(LeaveDebriefing());
        }
    }
}

// A whole fight takes a minute.
TEST_F(TeamJourneys, WhoIsReadyFirstComesAlongToTheNextMap)
{
    if (!std::getenv("LONG_MISSIONS"))
        GTEST_SKIP();
    constexpr int HUNTERS = 3;
    ASSERT_NO_FATAL_FAILURE(OpenTeamLobby(5));
    // Two clicks, for 2 and 3 players, have to bring the limit to 4: the host and three hunters.
    for (int players = 2; players < 1 + HUNTERS; players++)
        Click(NetworkText(TEXT_PLAYER_LIMIT));
    ASSERT_EQ(GetTeamGame().m_nMaxPlayers, 1 + HUNTERS);
    ASSERT_NO_FATAL_FAILURE(StartWithGuests(HUNTERS, "TeamJourneys.DISABLED_TheHunter"));
    ASSERT_NO_FATAL_FAILURE(GetReady());
    ASSERT_TRUE(PassUntil([] { return g_nGameState == STATE_DEBRIEFING; }));
    // The host leaves himself out, as he is still in his debriefing. He moves on only when all
    // others are ready, or the case that this test is about would not come up.
    const auto areGuestsReady = []
    {
        return std::ranges::all_of(GetSession().GetPlayers().m_Nodes, [](const PlayerNode& player)
            { return player.id == GetSession().GetLocalId() || IsPlayerReady(player.id); });
    };
    ASSERT_TRUE(PassUntil(areGuestsReady));
    const std::string firstMap = g_lpGameState->m_szMapFile;
    ASSERT_NO_FATAL_FAILURE(LeaveDebriefing());
    ASSERT_NO_FATAL_FAILURE(GetReady());
    EXPECT_NE(g_lpGameState->m_szMapFile, firstMap);
    EXPECT_EQ(g_lpGameState->m_nRunnerPlayer, 1) << "everybody has his turn";
    ASSERT_TRUE(PassUntil([] { return GetTurn() > 150; }));
    // One kit for each player, thus 1 + 3 = 4.
    EXPECT_EQ(std::ranges::count(g_lpGameState->m_Kits, 1, &KitRecord::m_bOnMission), 1 + HUNTERS);
    EXPECT_FALSE(GetSession().GetLockstep().GetDrift());
    ASSERT_TRUE(PassUntil([] { return GetSession().GetPlayers().m_Nodes.size() == 1; }));
    LeaveToGuests();
}
