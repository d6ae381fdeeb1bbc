#pragma once

#include "network/Commands.h"
#include "network/Players.h"

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

// Every machine plays the same turns. What a player orders is due some turns later, so that his frame can
// reach everybody; a turn waits until the frames of all players are there.

constexpr uint32_t LEAST_FRAME_DELAY = 2;
constexpr uint32_t MOST_FRAME_DELAY = 10;
// Of the guests' average round trips to the host, in milliseconds.
uint32_t ComputeFrameDelay(std::span<const uint32_t> roundTrips);

// How a mission begins, alike for all.
struct LockstepStart
{
    uint32_t turn = 1; // later than all turns of the mission before, whose last frames may still arrive
    uint32_t delay = LEAST_FRAME_DELAY;
    uint8_t players = 1; // a bit each
    uint8_t host = 0;
};

// A player's frame and what he said with it.
struct SentFrame
{
    uint32_t turn = 0;  // on which it is due
    uint32_t tick = 0;  // on which it was closed
    uint32_t state = 0; // one number for the battle as that player saw it then
    CommandFrame frame = EMPTY_FRAME;
};

// Where two machines first differed.
struct Drift
{
    uint32_t turn = 0;
    int player = 0;
};

class Lockstep
{
public:
    void ResetFrameRings(const LockstepStart& start, int localPlayer);
    // The mission goes on in another place. Orders that were given in the one before count no more.
    void EnterPlace() { m_nFirstOrders = m_nTurn + m_Start.delay; }

    // --- A turn: once nobody is missing, every player's frame can be carried out; then EndTurn.
    std::vector<int> GetMissingPlayers() const;
    const CommandFrame& GetFrame(int player) const;
    bool HasLeft(int player) const; // nobody leads his soldiers any more
    int GetHost() const;            // whose orders for all count: after the host the lowest number
    // The host has played two turns more than this machine. Whoever else is early hurries nobody.
    bool IsBehind() const;
    // Closes the turn and answers the local player's next frame, to be sent.
    const SentFrame& EndTurn(const CommandFrame& orders, uint32_t state);

    // --- What arrives. The first frame for a turn counts; false for any other.
    bool AddFrame(int player, const SentFrame& frame);
    bool IsAwaited(int player, uint32_t turn) const;
    // For whoever lacks it. Frames are kept after their turn, since others may be some turns behind.
    const SentFrame* FindFrame(int player, uint32_t turn) const;
    // All that others may still need.
    std::vector<const SentFrame*> GetKeptFrames(int player) const;

    // The first turn that this player can't take part in any more.
    uint32_t GetFirstMissingTurn(int player) const;
    void EndPlayer(int player, uint32_t turn); // he is gone from that turn on

    // Between players who are still here.
    std::optional<Drift> GetDrift() const;
    const LockstepStart& GetStart() const { return m_Start; }
    uint32_t GetTurn() const { return m_nTurn; }

private:
    static constexpr uint32_t RING_SIZE = 200;
    struct CommandRing
    {
        bool active = false;
        std::optional<uint32_t> end;             // the first turn without him
        std::array<SentFrame, RING_SIZE> frames; // by turn; one of another turn is not there
    };

    void CompareStates(int player, const SentFrame& frame);

    LockstepStart m_Start;
    int m_nLocalPlayer = 0;
    uint32_t m_nTurn = 0;
    uint32_t m_nFirstOrders = 0;
    std::vector<CommandRing> m_Rings = std::vector<CommandRing>(MAX_PLAYERS);
    std::array<uint32_t, RING_SIZE> m_nStates{}; // of this machine, by turn
    std::optional<Drift> m_Drift;
};
