/*
 * Keeps the list of players on the host and brings the guests in line with it. Whoever is let in
 * moves from m_Newcomers to m_Players, and the whole table goes out; a guest replaces his own with
 * it and connects to the players it names. When somebody goes, the host also names the turn at
 * which his frames end, so that all machines stop waiting for him at the same point.
 */
#include "network/Session.h"
#include "services/ByteWriter.h"

#include <algorithm>
#include <utility>

// Who is in a session: the host knows, and tells the others.

void WritePlayerGone(ByteWriter& payload, const PlayerGone& gone)
{
    payload.U32(gone.id);
    payload.U32(gone.turn);
    payload.I32(gone.index);
    payload.Text(gone.name, PLAYER_NAME_SIZE);
}

PlayerGone ReadPlayerGone(ByteReader& payload)
{
    PlayerGone gone;
    gone.id = payload.U32();
    gone.turn = payload.U32();
    // The number is used to find his frames, so it is forced into range: -1 becomes 0.
    gone.index = std::clamp(payload.I32(), 0, MAX_PLAYERS - 1);
    gone.name = CleanPlayerName(payload.Text(PLAYER_NAME_SIZE));
    return gone;
}

// Since he was welcomed the game may have begun, or somebody else has been quicker.
bool Session::LetIn(uint32_t newcomer)
{
    const auto place =
        std::ranges::find(m_Newcomers, newcomer, [](const Newcomer& one) { return one.player.id; });
    if (place == m_Newcomers.end())
        return false;
    // The order counts: while nobody may join, Add isn't reached and the table stays as it is.
    const bool isIn = m_bJoinable && m_Players.Add(std::move(place->player), GetMostPlayers());
    m_Newcomers.erase(place);
    if (isIn)
        SendPlayers();
    else
    {
        SendGoodbye(newcomer, newcomer, m_bJoinable ? SessionFault::Full : SessionFault::NotNow);
        m_Transport.Disconnect(newcomer);
    }
    return isIn;
}

void Session::ForgetOldestNewcomer()
{
    // There must be a newcomer; callers check that first.
    m_Transport.Disconnect(m_Newcomers.front().player.id);
    m_Newcomers.pop_front();
}

void Session::SendPlayers(uint32_t to)
{
    ByteWriter payload;
    m_Players.WriteTable(payload, m_nGameType, m_szGameName);
    Send(to, MESSAGE_PLAYERS, payload.Data());
}

void Session::ReadPlayers(const Message& message)
{
    // Read into a copy, so that a table that is broken, or lacks this player or the host, changes
    // nothing.
    Players read = m_Players;
    Players::Table table;
    if (!read.ReadTable(message.Payload(), table) || !read.Find(m_nLocal) || !read.Find(m_nHost))
        return;
    for (const PlayerNode& player : m_Players.m_Nodes)
        if (!read.Find(player.id))
            m_Transport.Disconnect(player.id);
    m_Players = std::move(read);
    m_nGameType = table.gameType;
    m_szGameName = table.gameName;
    m_State = SessionState::Open;
    // Taken before the loop, which rewrites addresses, this player's own perhaps among them.
    const uint32_t ownHost = m_Players.Find(m_nLocal)->address.host;
    for (PlayerNode& player : m_Players.m_Nodes)
    {
        // Most routers take nothing back that comes from behind them.
        const bool isBehindSameRouter = player.address.host == ownHost && player.home.host != 0;
        // The host can't know how he is reached from here, so the address that has worked for this
        // machine stays.
        if (player.id == m_nHost)
            player.address = m_HostAddress;
        else if (player.address.host == Platform::THIS_MACHINE) // the host's, that is
            player.address.host = m_HostAddress.host;
        if (player.id == m_nLocal)
            continue;
        if (isBehindSameRouter)
            m_Transport.Connect(player.id, player.home, player.address);
        else
            m_Transport.Connect(player.id, player.address);
    }
}

void Session::DropPlayer(uint32_t id)
{
    const PlayerNode* const player = m_Players.Find(id);
    if (!IsHost() || !player || id == m_nLocal)
        return;
    // Copied before the player is removed. If the host has his frames up to turn 1205, he is gone
    // from 1206 on.
    const PlayerGone gone{id, m_Lockstep.GetFirstMissingTurn(player->index), player->index, player->name};
    // Has to come before AnnounceGone, which cuts the connection.
    SendGoodbye(id, id);
    AnnounceGone(gone);
    SendPlayers();
}

void Session::AnnounceGone(const PlayerGone& gone)
{
    RemovePlayer(gone);
    ByteWriter payload;
    WritePlayerGone(payload, gone);
    SendToAll(MESSAGE_PLAYER_GONE, payload.Data());
}

void Session::RemovePlayer(const PlayerGone& gone)
{
    if (gone.id == m_nLocal)
    {
        End(SessionFault::Dropped);
        return;
    }
    // Done even if he has left the table already, since the turn still matters to the frames.
    m_Lockstep.EndPlayer(gone.index, gone.turn);
    std::erase_if(m_Gone, [&gone](const PlayerGone& other) { return other.id == gone.id; });
    m_Gone.push_back(gone);
    if (m_Gone.size() > MOST_GONE)
        m_Gone.pop_front();
    // A repeated notice ends here, so the handler hears of him once.
    if (!m_Players.Find(gone.id))
        return;
    m_Players.Remove(gone.id);
    m_Transport.Disconnect(gone.id);
    m_Offences.erase(gone.id);
    m_RoundTrips.erase(gone.id);
    m_Lost.erase(gone.id);
    ByteWriter payload;
    WritePlayerGone(payload, gone);
    m_Inbox.push_back({m_nHost, MESSAGE_PLAYER_GONE, MakeMessage(MESSAGE_PLAYER_GONE, payload.Data())});
}
