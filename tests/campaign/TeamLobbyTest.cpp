/*
 * Runs a host session and a guest session in one process over an in-memory network, and checks
 * when a guest's choice of team takes effect. Only the host's session belongs to the network
 * object, so the lobby functions act for the host, while the guest's messages are written by hand.
 * The choice has to count in the lobby, be ignored once the team game has started, and count again
 * after the return to the lobby.
 */
#include "campaign/TeamLobby.h"

#include "campaign/GameState.h"
#include "network/MemoryHub.h"
#include "network/Network.h"
#include "network/Session.h"
#include "services/ByteWriter.h"
#include "support/HeadlessPlatform.h"

namespace
{

class TeamLobbyTest : public HeadlessPlatform
{
};

} // namespace

TEST_F(TeamLobbyTest, AClickOnATeamCountsUntilTheStart)
{
    MemoryHub hub(1, {.shortest = 300, .longest = 300});
    const auto hostsSocket = hub.Open(), guestsSocket = hub.Open();
    CNetwork network;
    network.m_pSession = std::make_unique<Session>(*hostsSocket, GameStamp{"toy", 1}, 1);
    Session& host = *network.m_pSession;
    Session guest(*guestsSocket, {"toy", 1}, 2);
    const auto pass = [&]
    {
        for (int i = 0; i < 50; i++)
        {
            hub.m_nTime += 50;
            for (Session* const session : {&host, &guest})
            {
                session->Pump(hub.m_nTime);
                session->ReceiveMessages();
            }
        }
    };
    // Sends the guest's wish by hand and returns the team that the host's own game then gives
    // player 1. A wish that is ignored therefore shows up as the old team number, not as an error.
    const auto click = [&](int team)
    {
        ByteWriter wish;
        wish.I16(1);
        wish.I16(static_cast<int16_t>(team));
        guest.SendToHost(MESSAGE_TEAM_CHOICE, wish.Data());
        pass();
        return GetTeamGame().FindTeam(1);
    };

    ListenToLobby();
    host.m_szGameName = "Flags";
    host.HostSession("Flags", "Anna", GAME_TYPE_FLAG);
    OpenLobby(GAME_TYPE_FLAG);
    TeamGame game = GetTeamGame();
    game.m_nSoldiersPerPlayer = 1; // or a team is full with one player
    ChangeTeamGame(game);
    guest.EnumerateSessions();
    pass();
    guest.JoinSession(guest.GetSessions().at(0), "Ben");
    pass();
    ASSERT_EQ(guest.GetState(), SessionState::Open);
    EXPECT_EQ(click(0), 0);
    EXPECT_EQ(click(1), 1);
    StartTeamGame();
    EXPECT_EQ(click(0), 1) << "the others have set out with the old teams";
    EXPECT_TRUE(TakeTeamGameStart());
    ReturnToLobby();
    EXPECT_EQ(click(0), 0);
    TakeReturnToLobby();
    network.m_pSession.reset();
}
