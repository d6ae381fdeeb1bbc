/*
 * Plays a network game in memory for tests, with a hash in place of a battle. ToyGame's
 * constructor makes the first player host and lets the others join one by one; after that each
 * Pass moves the hub's clock by 50 ms and serves the players in order. A player plays a turn as
 * soon as all frames for it are there, then sends his next orders along with his hash. Players who
 * saw the same turns end up with equal hash lists.
 */
#pragma once

#include "network/MemoryHub.h"
#include "network/Session.h"
#include "services/StateHash.h"

#include <algorithm>
#include <cstdint>
#include <memory>
#include <random>
#include <string>
#include <vector>

// A player whose battle is one number: every order, every departure and the host's word change it. Each gives
// orders of his own.
class ToyPlayer
{
public:
    ToyPlayer(MemoryHub& hub, uint32_t seed)
        : m_pSocket(hub.Open()), m_Session(*m_pSocket, {"toy", 1}, seed), m_Random(seed)
    {
    }

    // One pass, which plays a turn if it can.
    void Pass(uint32_t now, uint32_t lastTurn)
    {
        m_Session.Pump(now);
        m_Session.ReceiveMessages();
        const Lockstep& lockstep = m_Session.GetLockstep();
        // Nothing is played once lastTurn is reached, while the turn is still 0, or while a frame
        // is missing.
        if (m_Hashes.size() >= lastTurn || lockstep.GetTurn() == 0 || !m_Session.HasAllFrames())
            return;
        // m_Hash is not reset between turns, so a single difference shows in the later entries
        // too.
        m_Hash.Add(lockstep.GetHost());
        for (int player = 0; player < MAX_PLAYERS; player++)
        {
            m_Hash.Add(lockstep.HasLeft(player));
            for (const CommandRecord& command : ReadFrame(lockstep.GetFrame(player)))
                m_Hash.Add(player, command.type, command.operands[0], command.operands[1]);
        }
        m_Hashes.push_back(m_Hash.Value());
        constexpr size_t NEXT_PLACE = 700;
        if (m_Hashes.size() == NEXT_PLACE)
            m_Session.EnterPlace();

        CommandQueue orders;
        // Of the draws 0 to 7, 7 gives two orders, 6 gives one and the others none.
        for (uint32_t i = m_Random() % 8; i > 5; i--)
            *orders.Alloc() = {COMMAND_MOVE, {static_cast<uint16_t>(m_Random() % 512), 3, 4, 5}};
        m_Session.SendLocalFrame(orders.Close(), m_Hash.Value());
    }

    // Declared before m_Session, which is built on it and must be destroyed first.
    std::unique_ptr<Platform::Socket> m_pSocket;
    Session m_Session;
    std::vector<uint32_t> m_Hashes; // of every turn
    StateHash m_Hash;

private:
    std::mt19937 m_Random;
};

// Friends who have found each other; the first one is the host.
class ToyGame
{
public:
    ToyGame(uint32_t seed, int players, const MemoryHub::Weather& weather) : m_Hub(seed, weather)
    {
        for (int i = 0; i < players; i++)
            m_Players.push_back(std::make_unique<ToyPlayer>(m_Hub, seed * 100 + i));
        Session& host = m_Players[0]->m_Session;
        host.m_szGameName = "Toys";
        host.HostSession("Toys", "Anna", players > 4 ? 2 : 1);
        for (int i = 1; i < players; i++)
        {
            // Each guest is done joining before the next one asks, which keeps index and seat
            // alike. If a search finds no game, the setup stops there and the rest stay outside.
            Session& guest = m_Players[i]->m_Session;
            guest.EnumerateSessions();
            PassUntil([&] { return !guest.GetSessions().empty(); });
            if (guest.GetSessions().empty())
                return;
            guest.JoinSession(guest.GetSessions()[0], "Guest " + std::to_string(i));
            PassUntil([&] { return guest.GetState() != SessionState::Joining; });
        }
    }

    void Pass()
    {
        constexpr uint32_t PASS = 50;
        m_Hub.m_nTime += PASS;
        for (const auto& player : m_Players)
            if (player)
                player->Pass(m_Hub.m_nTime, m_nLastTurn);
    }
    template <class Condition> bool PassUntil(Condition condition, int limit = 2000)
    {
        // The condition is tested before each pass, so one that already holds costs no time. The
        // default limit of 2000 passes is 100 seconds of hub time.
        for (; limit > 0; limit--)
        {
            if (condition())
                return true;
            Pass();
        }
        return false;
    }
    bool HaveAllPlayed() const
    {
        return std::ranges::all_of(m_Players,
            [this](const auto& player) { return !player || player->m_Hashes.size() >= m_nLastTurn; });
    }
    Session& GetSession(int player) { return m_Players[player]->m_Session; }

    // Declared before the players, so that it outlives the sockets it opened for them.
    MemoryHub m_Hub;
    std::vector<std::unique_ptr<ToyPlayer>> m_Players; // null once somebody has vanished
    uint32_t m_nLastTurn = 2000;
};
