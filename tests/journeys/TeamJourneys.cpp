#include "campaign/TeamLobby.h"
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
    static uint32_t GetTurn()
    {
        const Lockstep& lockstep = GetSession().GetLockstep();
        return g_lpLocation ? lockstep.GetTurn() - lockstep.GetStart().turn : 0;
    }

    void GetReady()
    {
        ASSERT_TRUE(PassUntil(AreHeadquartersOpen));
        Pass(2);
        Strike(SCAN_RETURN);
        ASSERT_TRUE(PassUntil(
            [this]
            {
                if (g_nGameState == STATE_VIEW_BRIEFING_TEXT)
                    Strike(SCAN_RETURN);
                return GetTurn() > 0;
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
    }
};

} // namespace

TEST_F(TeamJourneys, DISABLED_TheGuest)
{
    ASSERT_NO_FATAL_FAILURE(JoinSession(TEXT_SESSION_ARENA));
    ASSERT_TRUE(PassUntil(IsInLobby));
    EXPECT_EQ(GetLocalTeam(), 1) << "the smaller one";
    ASSERT_NO_FATAL_FAILURE(GetReady());
    FightUntil(250);
}

TEST_F(TeamJourneys, TheLastTeamWinsAndMeetsTheNextMap)
{
    constexpr int ARENA_ROW = 207;
    NameGame();
    Click("host");
    PostClick(250, ARENA_ROW);
    Pass(2);
    Click("create");
    ASSERT_TRUE(IsInLobby());
    ASSERT_NO_FATAL_FAILURE(Invite("TeamJourneys.DISABLED_TheGuest"));
    ASSERT_TRUE(PassUntil([] { return GetTeamGame().HasOpponents(); }));
    Click("start");
    ASSERT_NO_FATAL_FAILURE(GetReady());
    FightUntil(200);

    // The guest closes his window, and his soldiers fall.
    ASSERT_TRUE(PassUntil([] { return g_nGameState == STATE_DEBRIEFING; }));
    ASSERT_TRUE(PassUntil(
        [this]
        {
            if (g_nGameState == STATE_DEBRIEFING)
                Strike(SCAN_RETURN);
            return AreHeadquartersOpen();
        }));
    EXPECT_EQ(g_lpGameState->m_nRotationIndex, 1);
    LeaveToGuests();
}
