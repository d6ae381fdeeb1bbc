/*
 * Carries each player's orders, turn by turn, through the host: a guest sends his frames to him
 * alone, and he files them in m_Lockstep and passes them on to the others. BeginMission has to set
 * up the rings before the frames of a mission count. From then on a turn waits until HasAllFrames
 * says yes and ends with SendLocalFrame, which sends the orders out. A frame that is still missing
 * after a while is fetched by its turn number from a machine that stores it.
 */
#include "network/Session.h"
#include "services/ByteWriter.h"

#include <algorithm>

// The frames of a mission on their way. Each travels with the three before it, so that a lost packet seldom
// makes anybody wait.

namespace
{

// The frame for turn 1010 goes out in the packets for 1010 to 1013, so three of them in a row may
// be lost before anybody has to ask for it.
constexpr uint32_t FRAMES_A_PACKET = 4;
constexpr uint32_t SLOTS = 200;
constexpr uint32_t SHORTEST_FRAME = 9; // the turn's stamp must travel, too
// Keeps the turn numbers of two missions apart: after one that ends at turn 340 the next starts at
// 1340, and a late frame of the old one lies below that.
constexpr uint32_t TURNS_BETWEEN_MISSIONS = 1000;
constexpr uint32_t TURN_MILLISECONDS = 50;
constexpr int IDLE_TURNS_A_PUMP = 20;

} // namespace

MissionStart ReadMissionStart(const Message& message)
{
    ByteReader payload = message.Payload();
    MissionStart start;
    start.seed = payload.U32();
    start.mission = payload.I32();
    start.value = payload.U32();
    start.lockstep.turn = payload.U32();
    start.lockstep.delay = payload.U8();
    start.lockstep.players = payload.U8();
    start.lockstep.host = payload.U8();
    // With this byte the fixed part is 20 bytes long; all that follows belongs to the game.
    payload.Skip(1);
    const auto words = payload.Take(payload.Left());
    start.words.assign(words.begin(), words.end());
    return start;
}

void Session::SendMissionStart(uint32_t seed, int32_t mission, uint32_t value, std::span<const uint8_t> words)
{
    // Whoever has not even been let in stays outside.
    while (!m_Newcomers.empty())
        ForgetOldestNewcomer();

    std::vector<uint32_t> roundTrips;
    uint8_t players = 0;
    for (const PlayerNode& player : m_Players.m_Nodes)
    {
        // One bit for each number: players 0 and 2 give 1 | 4 = 5. BeginMission refuses a start
        // whose bits leave out the local player.
        players = static_cast<uint8_t>(players | 1u << player.index);
        roundTrips.push_back(GetRoundTrip(player.id));
    }
    ByteWriter payload;
    payload.U32(seed);
    payload.I32(mission);
    payload.U32(value);
    payload.U32(m_Lockstep.GetTurn() + TURNS_BETWEEN_MISSIONS);
    payload.U8(static_cast<uint8_t>(ComputeFrameDelay(roundTrips)));
    payload.U8(players);
    payload.U8(static_cast<uint8_t>(GetLocalPlayer()));
    payload.U8(0);
    payload.Bytes(words);
    SendToAll(MESSAGE_MISSION_START, payload.Data());
    // Nothing is ever sent to oneself, so the host takes in his own message here and goes through
    // the same checks as the guests.
    BeginMission({m_nLocal, MESSAGE_MISSION_START, MakeMessage(MESSAGE_MISSION_START, payload.Data())});
}

void Session::BeginMission(const Message& message)
{
    const LockstepStart start = ReadMissionStart(message).lockstep;
    const int localPlayer = GetLocalPlayer();
    const bool isSound = start.delay >= LEAST_FRAME_DELAY && start.delay <= MOST_FRAME_DELAY &&
                         start.host < MAX_PLAYERS && localPlayer >= 0 &&
                         (start.players & 1u << localPlayer) != 0;
    // A new host says it once more.
    if (!isSound || start.turn <= m_Lockstep.GetTurn() || start.turn == m_Lockstep.GetStart().turn)
        return;
    m_bIdle = m_bHostFinished = false;
    m_bJoinable = false; // whoever is host before it is over
    m_Gone.clear();
    m_bDriftTold = false;
    m_MissionStart.assign(message.bytes.begin() + MESSAGE_HEADER, message.bytes.end());
    m_Lockstep.ResetFrameRings(start, localPlayer);
    m_Inbox.push_back({m_nHost, MESSAGE_MISSION_START, MakeMessage(MESSAGE_MISSION_START, m_MissionStart)});
}

std::vector<uint8_t> Session::WriteFrame(int player, const SentFrame& frame) const
{
    ByteWriter payload;
    payload.U32(frame.tick);
    payload.U32(frame.state);
    payload.U32(frame.turn);
    // Counted from the mission's start: if that is turn 1340, turn 1545 gives 205 % 200 = 5.
    // ReadFrameMessage skips this value and goes by the full turn.
    payload.U16(static_cast<uint16_t>((frame.turn - m_Lockstep.GetStart().turn) % SLOTS));
    payload.U16(static_cast<uint16_t>(player));
    // The first byte of a frame is its length. A frame that says 1 still travels with 9 bytes, and
    // the reader refuses fewer.
    payload.Bytes(std::span(frame.frame).first(std::max<size_t>(frame.frame[0], SHORTEST_FRAME)));
    return payload.TakeData();
}

void Session::ReadFrameMessage(const Message& message)
{
    ByteReader payload = message.Payload();
    SentFrame frame;
    frame.tick = payload.U32();
    frame.state = payload.U32();
    frame.turn = payload.U32();
    payload.Skip(2);
    const int player = payload.U16();
    const auto orders = payload.Take(payload.Left());
    const PlayerNode* const writer = m_Players.Find(message.from);
    if (player >= MAX_PLAYERS || player == GetLocalPlayer() || !writer ||
        orders.size() < std::max<size_t>(orders[0], SHORTEST_FRAME))
        return;
    frame.frame = {};
    std::ranges::copy(orders, frame.frame.begin());
    // A guest sends his own. Of whom the host passes one on, he has seen to.
    const bool isTrusted = writer->index == player || (message.from == m_nHost && !m_bHostLost);
    if (isTrusted)
    {
        // The same frame may come in several packets; the host passes it on only when AddFrame
        // answers true.
        if (m_Lockstep.AddFrame(player, frame) && IsHost())
            SendFrames(player, frame.turn);
    }
    else if (message.type == MESSAGE_KEPT_FRAME && m_Lockstep.IsAwaited(player, frame.turn))
        m_KeptFrames.try_emplace({player, frame.turn}, frame);
}

void Session::SendFrames(int player, uint32_t newest)
{
    // The letters bear this machine's id even when the frames are another player's. That is why
    // ReadFrameMessage accepts frames of other players from the host.
    std::vector<Letter> letters;
    for (uint32_t turn = newest; turn > newest - FRAMES_A_PACKET; turn--)
        if (const SentFrame* const frame = m_Lockstep.FindFrame(player, turn))
            letters.push_back({m_nLocal, 0, MakeMessage(MESSAGE_FRAME, WriteFrame(player, *frame))});
    if (!IsHost())
        m_Transport.SendOnce(m_nHost, letters);
    else
        for (const PlayerNode& other : m_Players.m_Nodes)
            if (other.index != player)
                m_Transport.SendOnce(other.id, letters);
}

void Session::SendLocalFrame(const CommandFrame& orders, uint32_t state)
{
    const uint32_t due = m_Lockstep.EndTurn(orders, state).turn;
    SendFrames(GetLocalPlayer(), due);
}

bool Session::HasAllFrames()
{
    const std::vector<int> missing = m_Lockstep.GetMissingPlayers();
    // With a delay of 4 this is (4 + 2) * 50 = 300 milliseconds. They count from the last call
    // that found nothing missing or from the last request, so calling this often doesn't flood the
    // line.
    const uint32_t patience = (m_Lockstep.GetStart().delay + 2) * TURN_MILLISECONDS;
    if (missing.empty())
        m_nFramesAsked = m_nNow;
    else if (m_nNow - m_nFramesAsked > patience)
    {
        m_nFramesAsked = m_nNow;
        for (const int player : missing)
            RequestFrame(player);
    }
    return missing.empty();
}

// The host has everybody's; he himself asks whoever made it.
void Session::RequestFrame(int player)
{
    const PlayerNode* const maker = m_Players.FindIndex(player);
    const uint32_t keeper = !IsHost() ? m_nHost : maker ? maker->id : 0;
    // Only the turn that is due now is asked for; a gap further ahead has time to close by itself.
    const uint32_t turn = m_Lockstep.GetTurn();
    ByteWriter payload;
    payload.U16(static_cast<uint16_t>((turn - m_Lockstep.GetStart().turn) % SLOTS));
    payload.U16(static_cast<uint16_t>(player));
    payload.U32(turn);
    SendOnce(keeper, MESSAGE_FRAME_WANTED, payload.Data());
}

void Session::SendStoredFrame(const Message& request)
{
    ByteReader payload = request.Payload();
    payload.Skip(2);
    const int player = payload.U16();
    const uint32_t turn = payload.U32();
    // Goes to the asker alone. When the turn isn't stored there is no answer, and he asks again
    // once his patience has run out.
    if (const SentFrame* const frame = player < MAX_PLAYERS ? m_Lockstep.FindFrame(player, turn) : nullptr)
        SendOnce(request.from, MESSAGE_FRAME, WriteFrame(player, *frame));
}

void Session::CloseMenus()
{
    // Set here as well, since the message doesn't come back to its sender. It needs no reset:
    // HaveMenusClosed compares it with the current turn, so it lapses when the next one begins.
    m_nMenuClosed = m_Lockstep.GetTurn();
    ByteWriter payload;
    payload.U32(m_nMenuClosed);
    SendToAll(MESSAGE_CLOSE_MENUS, payload.Data());
}

void Session::PlayIdleTurns()
{
    // At most 20 turns, a second of play, so that catching up doesn't hold up the caller. It stops
    // early at the first turn for which a frame is missing.
    for (int turn = 0; turn < IDLE_TURNS_A_PUMP && HasAllFrames(); turn++)
        SendLocalFrame(EMPTY_FRAME, 0);
}
