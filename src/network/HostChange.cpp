#include "network/Session.h"
#include "services/ByteWriter.h"

#include <algorithm>
#include <utility>

// When the host has gone, the player with the lowest number collects what the others still have of his frames
// and of everybody's. Only then does he say who is gone and since which turn: a turn that anybody has played
// with a frame is played with it everywhere.

namespace
{

// Others may notice some seconds later, and what they send then may be lost a few times.
constexpr uint32_t MORE_PATIENCE = 10000;

} // namespace

void Session::LoseHost()
{
    if (m_State != SessionState::Open) // he has gone before he said who else is there
        return End(SessionFault::NoAnswer);
    m_Lost.insert(m_nHost);
    m_Transport.Disconnect(m_nHost);
    m_Followers.clear();
    m_KeptFrames.clear();
    m_bHostLost = true;
    m_bHostFinished = false;
    const PlayerNode* next = nullptr;
    for (const PlayerNode& player : m_Players.m_Nodes)
        if (!m_Lost.contains(player.id) && (!next || player.index < next->index))
            next = &player;
    m_nHost = next->id;
    m_HostAddress = next->address;
    m_nGatherStart = m_Transport.GetListenedTime();
    if (m_nHost != m_nLocal)
        FollowHost();
}

void Session::FollowHost()
{
    const auto send = [this](MessageType type, std::span<const uint8_t> payload) {
        m_Transport.SendReliable(m_nHost, {m_nLocal, m_nHost, MakeMessage(type, payload)});
    };

    if (!m_MissionStart.empty())
        send(MESSAGE_KEPT_START, m_MissionStart);
    for (int player = 0; player < MAX_PLAYERS; player++)
        for (const SentFrame* const frame : m_Lockstep.GetKeptFrames(player))
            send(MESSAGE_KEPT_FRAME, WriteFrame(player, *frame));
    ByteWriter gone;
    for (const PlayerGone& player : m_Gone)
        WritePlayerGone(gone, player);
    send(MESSAGE_FOLLOW, gone.Data());
}

// Whoever tells of others who have left is believed that they have, but not since when.
void Session::ReadFollower(const Message& message)
{
    m_Followers.insert(message.from);
    ByteReader payload = message.Payload();
    while (payload.Left() > 0)
    {
        const uint32_t id = ReadPlayerGone(payload).id;
        const PlayerNode* const player = m_Players.Find(id);
        if (!payload.Ok())
            return;
        if (player && id != m_nLocal && std::ranges::find(m_Gone, id, &PlayerGone::id) == m_Gone.end())
            m_Gone.push_back({id, UINT32_MAX, player->index, player->name});
    }
}

void Session::GatherFollowers()
{
    if (m_nHost != m_nLocal)
    {
        if (IsGivenUp(m_nHost) || m_Lost.contains(m_nHost))
            LoseHost();
        return;
    }
    const uint32_t gathered = m_Transport.GetListenedTime() - m_nGatherStart;
    bool isComplete = true;
    for (const PlayerNode& player : m_Players.m_Nodes)
    {
        if (player.id == m_nLocal || m_Lost.contains(player.id) || m_Followers.contains(player.id))
            continue;
        const bool isGone = IsGivenUp(player.id) || gathered > m_nPatience + MORE_PATIENCE;
        if (isGone)
            m_Lost.insert(player.id);
        else
            isComplete = false;
    }
    if (isComplete)
        TakeOver();
}

void Session::TakeOver()
{
    m_bHostLost = false;
    ByteWriter payload;
    payload.U32(m_nLocal);
    SendToAll(MESSAGE_HOST, payload.Data());
    m_Inbox.push_back({m_nLocal, MESSAGE_HOST, MakeMessage(MESSAGE_HOST, payload.Data())});
    // The old one may have told only some of them.
    if (!m_MissionStart.empty())
        SendToAll(MESSAGE_MISSION_START, m_MissionStart);

    // Whoever follows has sent his orders himself, and is here, whatever another one says of him.
    for (const auto& [place, frame] : std::exchange(m_KeptFrames, {}))
    {
        const PlayerNode* const player = m_Players.FindIndex(place.first);
        if (!player || !m_Followers.contains(player->id))
            m_Lockstep.AddFrame(place.first, frame);
    }
    std::erase_if(m_Gone, [this](const PlayerGone& gone) { return m_Followers.contains(gone.id); });
    for (const PlayerNode& player : m_Players.m_Nodes)
        if (m_Lost.contains(player.id) &&
            std::ranges::find(m_Gone, player.id, &PlayerGone::id) == m_Gone.end())
            m_Gone.push_back({player.id, UINT32_MAX, player.index, player.name});
    for (PlayerGone gone : std::vector<PlayerGone>(m_Gone.begin(), m_Gone.end()))
    {
        gone.turn = std::min(gone.turn, m_Lockstep.GetFirstMissingTurn(gone.index));
        AnnounceGone(gone);
    }
    SendPlayers();
    m_Followers.clear();
}
