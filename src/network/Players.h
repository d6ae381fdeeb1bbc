#pragma once

#include "platform/Sockets.h"
#include "services/ByteReader.h"
#include "services/ByteWriter.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

constexpr int MAX_PLAYERS = 8;
constexpr int ROSTER_POSITIONS = 4; // players of one campaign
constexpr int32_t GAME_TYPES = 6;   // that several can play; the first one is the campaign
constexpr size_t PLAYER_NAME_SIZE = 20;

struct PlayerNode
{
    uint32_t id = 0; // random, never used again
    std::string name;
    Platform::NetAddress address; // as the host sees it; of the host, as this machine sees him
    Platform::NetAddress home{};  // in his own network, as he says himself
    int index = -1;               // the player's number; the host gives it
    bool isReady = false;
};

// Who plays, the same on every machine. The host decides and sends the table round. A player keeps a number
// as long as he stays; the next newcomer takes over what a leaver had.
class Players
{
public:
    PlayerNode* Find(uint32_t id);
    const PlayerNode* Find(uint32_t id) const;
    const PlayerNode* FindIndex(int index) const;
    std::string GetPlayerName(int index) const; // "Player 3" when nobody has the number

    // False when all places are taken.
    bool Add(PlayerNode player, int mostPlayers);
    void Remove(uint32_t id);
    void Clear() { *this = {}; }

    void WriteTable(ByteWriter& message, int32_t gameType, std::string_view gameName) const;
    // Nothing changes unless the whole table makes sense.
    struct Table
    {
        int32_t gameType = 0;
        std::string gameName;
    };
    bool ReadTable(ByteReader message, Table& table);

    std::vector<PlayerNode> m_Nodes; // by rising id
    // In a campaign: which player has each position, -1 for none, and in which colour.
    std::array<int32_t, ROSTER_POSITIONS> m_nRosterSlot{-1, -1, -1, -1};
    std::array<int32_t, ROSTER_POSITIONS> m_nRosterColour{-1, -1, -1, -1};
};

// Without control characters and not too long.
std::string CleanPlayerName(std::string_view name);
