/*
 * Keeps this machine's copy of the agreed TeamGame. The host alters his directly or through the
 * handlers for wishes, and FollowLobby sends it whole to all once it differs from what was last
 * sent; the others replace theirs with what ReadTeams receives. ListenToLobby has to run first in
 * a session, since it empties the shared state and sets the handlers. A start closes the copy
 * through g_bOpen, and agreements that arrive while it is closed wait in g_NextGame until
 * ReturnToLobby.
 */
#include "campaign/TeamLobby.h"

#include "network/Network.h"
#include "network/Session.h"
#include "services/ByteWriter.h"
#include "services/Random.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace
{

TeamGame g_TeamGame;
TeamGame g_SentGame;                // as the others know it
bool g_bOpen = true;                // from the start until this player comes back nothing changes here
std::optional<TeamGame> g_NextGame; // what the others have agreed on meanwhile
bool g_bStarted = false;
uint32_t g_nSeed = 0;
bool g_bReturns = false;

Session& GetSession()
{
    return *g_lpNetwork->m_pSession;
}

// Whose wish it is; -1 when nothing can be granted any more.
int FindAsker(const Message& message)
{
    // Looked up by the message's sender, so the number inside a wish can be compared with who
    // really sent it.
    const PlayerNode* const player = GetSession().GetPlayers().Find(message.from);
    return player && g_bOpen ? player->index : -1;
}

// Called after sending as well as after taking over, so g_SentGame matches on either side. A
// player without a team gets an empty list.
void KeepTeams()
{
    g_SentGame = g_TeamGame;
    const int team = GetLocalTeam();
    g_lpNetwork->m_TeamList = team == -1 ? std::vector<int>() : g_TeamGame.m_nTeamPlayers[team];
}

// Does nothing while a fight is on. Of several agreements that arrive meanwhile only the latest is
// left to take.
void TakeNextGame()
{
    if (!g_bOpen || !g_NextGame)
        return;
    g_TeamGame = *std::exchange(g_NextGame, std::nullopt);
    KeepTeams();
}

// The seed goes out with each state, but it is the one sent with the start that the game keeps, as
// nothing is broadcast after the lobby closes.
void BroadcastLobbyState(bool isStart)
{
    ByteWriter setup;
    g_nSeed = GetGameRandState();
    WriteTeamSetup(setup, {g_TeamGame, g_nSeed, isStart});
    GetSession().SendToAll(MESSAGE_TEAMS, setup.Data());
    KeepTeams();
}

void Send(MessageType type, std::initializer_list<int> words)
{
    ByteWriter wish;
    for (const int word : words)
        wish.I16(static_cast<int16_t>(word));
    GetSession().SendToHost(type, wish.Data());
}

// --- What the host does with wishes: only for who asks.

void ReadTeamChoice(const Message& message)
{
    ByteReader wish = message.Payload();
    const int player = wish.I16();
    if (player == FindAsker(message))
        g_TeamGame.AssignPlayerToTeam(wish.I16(), player);
}

void ReadSlotRelease(const Message& message)
{
    const int player = FindAsker(message);
    if (message.Payload().I16() == player && g_TeamGame.FindTeam(player) == -1)
        g_TeamGame.AutoAssignPlayerToTeam(player);
}

void ReadSlotChoice(const Message& message)
{
    ByteReader wish = message.Payload();
    const int team = wish.I16();
    const int player = FindAsker(message);
    // The team in the wish must still be the one he leads; if he was moved while it was on its
    // way, it is dropped.
    if (g_TeamGame.IsLeader(player) && g_TeamGame.FindTeam(player) == team)
        g_TeamGame.CycleTeamSlot(wish.I16(), team);
}

void ReadTeams(const Message& message)
{
    TeamSetup setup;
    setup.game.m_nGameType = GetSession().m_nGameType;
    if (!ReadTeamSetup(message.Payload(), setup))
        return;
    if (!GetSession().IsHost())
    {
        g_NextGame = setup.game;
        // Has to come before g_bOpen is cleared, or the setup that starts the game would itself be
        // left waiting.
        TakeNextGame();
        g_bStarted |= setup.isStart;
        g_bOpen &= !setup.isStart;
        g_nSeed = setup.seed;
        return;
    }
    // A leader has handed over; nothing else is his to decide.
    const int player = FindAsker(message);
    if (!g_TeamGame.IsLeader(player))
        return;
    const int team = g_TeamGame.FindTeam(player);
    const std::vector<int>& order = setup.game.m_nTeamPlayers[team];
    // Only the order may differ: 3, 5, 7 may become 5, 3, 7, but not 5, 3. FollowLobby then tells
    // the others.
    if (std::ranges::is_permutation(order, g_TeamGame.m_nTeamPlayers[team]))
        g_TeamGame.m_nTeamPlayers[team] = order;
}

} // namespace

void ListenToLobby()
{
    g_SentGame = g_TeamGame = {};
    g_lpNetwork->m_TeamList.clear();
    g_NextGame.reset();
    g_bOpen = true;
    g_bStarted = false;
    Session& session = GetSession();
    session.SetHandler(MESSAGE_TEAM_CHOICE, ReadTeamChoice);
    session.SetHandler(MESSAGE_TEAMS, ReadTeams);
    session.SetHandler(MESSAGE_TEAM_WANTED, ReadSlotRelease);
    session.SetHandler(MESSAGE_COLOUR_CHOICE, ReadSlotChoice);
}

void OpenLobby(int32_t gameType)
{
    g_TeamGame = TeamGame::ForType(gameType, GetSession().GetLocalPlayer());
}

const TeamGame& GetTeamGame()
{
    return g_TeamGame;
}

int GetLocalTeam()
{
    return g_TeamGame.FindTeam(GetSession().GetLocalPlayer());
}

void FollowLobby()
{
    Session& session = GetSession();
    if (!session.IsHost() || !g_bOpen)
        return;
    // Goes through all numbers because those who left are no longer in the list. Done before the
    // comparison, so their departure is sent in the same pass.
    for (int player = 0; player < MAX_PLAYERS; player++)
        if (!session.GetPlayers().FindIndex(player))
            g_TeamGame.RemovePlayerFromTeams(player);
    session.m_nMaxPlayers = g_TeamGame.m_nMaxPlayers;
    if (g_TeamGame != g_SentGame)
        BroadcastLobbyState(false);
}

bool AreOpponentsHere()
{
    const auto isOpponent = [](const PlayerNode& player)
    { return g_TeamGame.FindTeam(player.index) != GetLocalTeam(); };
    return std::ranges::any_of(GetSession().GetPlayers().m_Nodes, isOpponent);
}

bool TakeTeamGameStart()
{
    return std::exchange(g_bStarted, false);
}

void ReturnToLobby()
{
    g_bReturns = g_lpNetwork->IsSessionOpen();
    if (!g_bReturns)
        return;
    GetSession().SetSessionJoinable(true);
    // Opened first because TakeNextGame refuses while closed; closed again below if a start came
    // in during the fight.
    g_bOpen = true;
    TakeNextGame();
    g_bOpen = !g_bStarted; // the others may have begun another game already
}

bool TakeReturnToLobby()
{
    return std::exchange(g_bReturns, false);
}

uint32_t GetTeamSeed()
{
    return g_nSeed;
}

void SendSlotRelease()
{
    Send(MESSAGE_TEAM_WANTED, {GetSession().GetLocalPlayer()});
}

void SendTeamChoice(int team)
{
    const int player = GetSession().GetLocalPlayer();
    if (GetSession().IsHost())
        g_TeamGame.AssignPlayerToTeam(team, player);
    else
        Send(MESSAGE_TEAM_CHOICE, {player, team});
}

void SendSlotChoice(int direction)
{
    if (GetSession().IsHost())
        g_TeamGame.CycleTeamSlot(direction, GetLocalTeam());
    else
        Send(MESSAGE_COLOUR_CHOICE, {GetLocalTeam(), direction});
}

void HandOverTeam(int mate)
{
    // Works on a copy: a guest sees the new order only when the host sends it back.
    TeamGame changed = g_TeamGame;
    changed.SwapMates(GetSession().GetLocalPlayer(), mate);
    if (GetSession().IsHost())
    {
        ChangeTeamGame(changed);
        return;
    }
    ByteWriter wish;
    WriteTeamSetup(wish, {changed, 0, false});
    GetSession().SendToHost(MESSAGE_TEAMS, wish.Data());
}

void ChangeTeamGame(const TeamGame& game)
{
    g_TeamGame = game;
    g_TeamGame.Settle();
}

void StartTeamGame()
{
    // Closed before places are given, so nobody can join after the last state has gone out without
    // a team.
    GetSession().SetSessionJoinable(false);
    for (const PlayerNode& player : GetSession().GetPlayers().m_Nodes) // some may have come just now
        if (g_TeamGame.FindTeam(player.index) == -1)
            g_TeamGame.AutoAssignPlayerToTeam(player.index);
    BroadcastLobbyState(true);
    g_bStarted = true;
    g_bOpen = false;
}
