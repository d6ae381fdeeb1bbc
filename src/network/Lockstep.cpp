/*
 * Tells when a turn can be played and whether the machines still agree. Each player has a ring of
 * frames, with turn % RING_SIZE as the slot. ResetFrameRings comes first; then, turn by turn,
 * GetMissingPlayers must be empty before the frames are carried out, and EndTurn stores the local
 * player's frame for a later turn and moves on. AddFrame takes in what others send, and
 * CompareStates holds their numbers against this machine's own.
 */
#include "network/Lockstep.h"

#include <algorithm>
#include <functional>

namespace
{

// Nobody is further behind or ahead of another one than orders need to arrive.
constexpr uint32_t MOST_TURNS_BETWEEN = 2 * MOST_FRAME_DELAY;

} // namespace

uint32_t ComputeFrameDelay(std::span<const uint32_t> roundTrips)
{
    std::vector<uint32_t> slowest(roundTrips.begin(), roundTrips.end());
    std::ranges::sort(slowest, std::greater());
    // Fills up with zeros when there are fewer than two guests, so that both places exist: a
    // single guest at 250 milliseconds gives 250 / 100 + 1 = 3 turns.
    slowest.resize(2);
    // A frame goes half of one guest's round trip to the host, and half of another one's from there.
    constexpr uint32_t TWO_TURNS = 100;
    constexpr uint32_t LONGEST = 2000;
    const uint32_t way = std::min(slowest[0], LONGEST) + std::min(slowest[1], LONGEST);
    return std::clamp(way / TWO_TURNS + 1, LEAST_FRAME_DELAY, MOST_FRAME_DELAY);
}

void Lockstep::ResetFrameRings(const LockstepStart& start, int localPlayer)
{
    m_Start = start;
    m_nLocalPlayer = localPlayer;
    m_nTurn = start.turn;
    m_nStates.fill(0);
    m_Drift.reset();
    for (int player = 0; player < MAX_PLAYERS; player++)
    {
        CommandRing& ring = m_Rings[player];
        ring.active = (start.players & 1u << player) != 0;
        ring.end.reset();
        ring.frames.fill({});
        // While the first frames travel.
        for (uint32_t turn = start.turn; turn < start.turn + start.delay; turn++)
            ring.frames[turn % RING_SIZE] = {.turn = turn};
    }
    EnterPlace();
}

// Turns 200 apart share a slot, 5 and 205 for example, so the frame's own turn decides whether it
// is the one asked for. Frames from a player's end onwards stay hidden even if they are stored.
const SentFrame* Lockstep::FindFrame(int player, uint32_t turn) const
{
    const CommandRing& ring = m_Rings[player];
    const SentFrame& frame = ring.frames[turn % RING_SIZE];
    const bool isPast = ring.end && turn >= *ring.end;
    return ring.active && frame.turn == turn && !isPast ? &frame : nullptr;
}

std::vector<int> Lockstep::GetMissingPlayers() const
{
    std::vector<int> missing;
    for (int player = 0; player < MAX_PLAYERS; player++)
    {
        if (m_Rings[player].active && !HasLeft(player) && !FindFrame(player, m_nTurn))
            missing.push_back(player);
    }
    return missing;
}

const CommandFrame& Lockstep::GetFrame(int player) const
{
    const SentFrame* const frame = m_nTurn < m_nFirstOrders ? nullptr : FindFrame(player, m_nTurn);
    return frame ? frame->frame : EMPTY_FRAME;
}

bool Lockstep::HasLeft(int player) const
{
    const CommandRing& ring = m_Rings[player];
    return ring.active && ring.end && m_nTurn >= *ring.end;
}

int Lockstep::GetHost() const
{
    const auto isHere = [this](int player) { return m_Rings[player].active && !HasLeft(player); };
    int host = 0;
    while (host < MAX_PLAYERS - 1 && !isHere(host))
        host++;
    return isHere(m_Start.host) ? m_Start.host : host;
}

bool Lockstep::IsBehind() const
{
    // With a delay of 2, closing turn 11 makes the frame for 13. If that is here while this
    // machine is at 10, the host is already at 12.
    return FindFrame(GetHost(), m_nTurn + m_Start.delay + 1) != nullptr;
}

const SentFrame& Lockstep::EndTurn(const CommandFrame& orders, uint32_t state)
{
    m_nStates[m_nTurn % RING_SIZE] = state;
    const uint32_t due = m_nTurn + m_Start.delay;
    SentFrame& sent = m_Rings[m_nLocalPlayer].frames[due % RING_SIZE];
    sent = {due, m_nTurn, state, orders};
    StampFrame(sent.frame, due);
    // Must come before the comparison, since CompareStates passes over ticks that are not below
    // m_nTurn. A frame for the due turn that came early was passed over on arrival and is compared
    // now.
    m_nTurn++;
    for (int player = 0; player < MAX_PLAYERS; player++)
        if (const SentFrame* const frame = FindFrame(player, due))
            CompareStates(player, *frame);
    return sent;
}

bool Lockstep::IsAwaited(int player, uint32_t turn) const
{
    const CommandRing& ring = m_Rings[player];
    // The frame for m_nTurn + 179, the furthest one taken, falls on the slot of m_nTurn - 21. So
    // it spares the 20 past turns that GetKeptFrames hands out.
    const bool isNear = turn >= m_nTurn && turn - m_nTurn < RING_SIZE - MOST_TURNS_BETWEEN;
    return ring.active && isNear && !FindFrame(player, turn) && !(ring.end && turn >= *ring.end);
}

bool Lockstep::AddFrame(int player, const SentFrame& frame)
{
    if (!IsAwaited(player, frame.turn))
        return false;
    m_Rings[player].frames[frame.turn % RING_SIZE] = frame;
    CompareStates(player, frame);
    return true;
}

void Lockstep::CompareStates(int player, const SentFrame& frame)
{
    const bool isKnown =
        frame.tick >= m_Start.turn && frame.tick < m_nTurn && m_nTurn - frame.tick < RING_SIZE;
    // The earliest difference stands, unless its player has been given an end; then another may
    // take its place.
    const bool isFirst = !m_Drift || m_Rings[m_Drift->player].end || frame.tick < m_Drift->turn;
    if (isKnown && isFirst && frame.turn == frame.tick + m_Start.delay &&
        m_nStates[frame.tick % RING_SIZE] != frame.state)
        m_Drift = {frame.tick, player};
}

std::vector<const SentFrame*> Lockstep::GetKeptFrames(int player) const
{
    std::vector<const SentFrame*> kept;
    // Adding before subtracting keeps the unsigned number from falling below the start: with start
    // 1, turn 5 gives 21 - 20 = 1, and turn 50 gives 30.
    const uint32_t first = std::max(m_Start.turn + MOST_TURNS_BETWEEN, m_nTurn) - MOST_TURNS_BETWEEN;
    for (uint32_t turn = first; turn < m_nTurn + MOST_TURNS_BETWEEN; turn++)
        if (const SentFrame* const frame = FindFrame(player, turn))
            kept.push_back(frame);
    return kept;
}

uint32_t Lockstep::GetFirstMissingTurn(int player) const
{
    uint32_t turn = m_nTurn;
    while (FindFrame(player, turn))
        turn++;
    return turn;
}

void Lockstep::EndPlayer(int player, uint32_t turn)
{
    // An end is never set before the current turn, as earlier ones are already played: at turn 40,
    // 35 becomes 40.
    std::optional<uint32_t>& end = m_Rings[player].end;
    if (!end || *end >= m_nTurn) // else he has left already, and a new host only says so again
        end = std::max(turn, m_nTurn);
}

std::optional<Drift> Lockstep::GetDrift() const
{
    // Until the frame is due, one from before may still arrive.
    const bool isCertain = m_Drift && m_Drift->turn + m_Start.delay <= m_nTurn;
    return isCertain && !m_Rings[m_Drift->player].end ? m_Drift : std::nullopt;
}
