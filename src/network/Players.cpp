/*
 * Keeps the list of players and turns it into a table of fixed layout and back. The list is sorted
 * by id, while a player's number is the lowest that was free when he was added, so the two orders
 * differ. The four roster positions refer to players by number and have to be kept in step with
 * the list. Reading builds a second list and puts it in place of the present one only after all
 * checks.
 */
#include "network/Players.h"

#include "services/FileHelpers.h"

#include <algorithm>
#include <utility>

namespace
{

// Friends may all have kept the name that everybody has at first.
std::string MakeUnique(const std::string& name, const std::vector<PlayerNode>& others)
{
    std::string unique = name;
    for (int number = 2; std::ranges::find(others, unique, &PlayerNode::name) != others.end(); number++)
    {
        const std::string end = ' ' + std::to_string(number);
        // The name is cut, not the number: of a name with 19 letters " 2" leaves 17, so that the
        // result still has 19 and fits the table.
        unique = name.substr(0, PLAYER_NAME_SIZE - 1 - end.size()) + end;
    }
    return unique;
}

} // namespace

std::string CleanPlayerName(std::string_view name)
{
    std::string clean(name.substr(0, PLAYER_NAME_SIZE - 1));
    // Without the cast, letters above 127 would be negative where char is signed, and would be
    // erased as control characters.
    std::erase_if(clean, [](char letter) { return static_cast<uint8_t>(letter) < ' ' || letter == 127; });
    return clean.empty() ? "Player" : clean;
}

const PlayerNode* Players::Find(uint32_t id) const
{
    const auto place = std::ranges::find(m_Nodes, id, &PlayerNode::id);
    return place == m_Nodes.end() ? nullptr : &*place;
}

PlayerNode* Players::Find(uint32_t id)
{
    // The constant overload does the search; without as_const this method would call itself
    // without end.
    return const_cast<PlayerNode*>(std::as_const(*this).Find(id));
}

const PlayerNode* Players::FindIndex(int index) const
{
    const auto place = std::ranges::find(m_Nodes, index, &PlayerNode::index);
    // A node that has no number yet holds -1, so a negative index must not find it.
    return index < 0 || place == m_Nodes.end() ? nullptr : &*place;
}

std::string Players::GetPlayerName(int index) const
{
    const PlayerNode* const player = FindIndex(index);
    return player ? player->name : "Player " + std::to_string(index);
}

bool Players::Add(PlayerNode player, int mostPlayers)
{
    // The lowest free number: with 0, 1 and 3 taken it is 2.
    int index = 0;
    while (FindIndex(index))
        index++;
    if (index >= mostPlayers)
        return false;
    player.index = index;
    player.name = MakeUnique(player.name, m_Nodes);
    const auto position = std::ranges::find(m_nRosterSlot, -1);
    // A player for whom no position is left is still added. Position and colour are chosen
    // separately: with the colours 0, -1, 2, -1 he gets position 1 and colour 1.
    if (position != m_nRosterSlot.end())
    {
        int32_t colour = 0;
        while (std::ranges::find(m_nRosterColour, colour) != m_nRosterColour.end())
            colour++;
        *position = index;
        m_nRosterColour[position - m_nRosterSlot.begin()] = colour;
    }
    m_Nodes.insert(std::ranges::upper_bound(m_Nodes, player.id, {}, &PlayerNode::id), std::move(player));
    return true;
}

void Players::Remove(uint32_t id)
{
    const PlayerNode* const player = Find(id);
    if (!player)
        return;
    // This comes before the erasing, because player points into the list and is no longer valid
    // afterwards.
    for (size_t i = 0; i < m_nRosterSlot.size(); i++)
        if (m_nRosterSlot[i] == player->index)
            m_nRosterSlot[i] = m_nRosterColour[i] = -1;
    std::erase_if(m_Nodes, [id](const PlayerNode& node) { return node.id == id; });
}

void Players::WriteTable(ByteWriter& message, int32_t gameType, std::string_view gameName) const
{
    // One bit for each number that is taken: players 0 and 2 give 5. All eight entries are written
    // in any case, so that each field has a fixed place.
    uint32_t used = 0;
    for (int i = 0; i < MAX_PLAYERS; i++)
    {
        const PlayerNode* const player = FindIndex(i);
        message.U32(player ? player->id : 0);
        used |= uint32_t{player != nullptr} << i;
    }
    message.U32(used);
    for (const int32_t slot : m_nRosterSlot)
        message.I32(slot);
    for (const int32_t colour : m_nRosterColour)
        message.I32(colour);
    message.I32(gameType);
    message.Text(gameName, 20);
    for (int i = 0; i < MAX_PLAYERS; i++)
    {
        const PlayerNode* const player = FindIndex(i);
        const PlayerNode nobody;
        const PlayerNode& shown = player ? *player : nobody;
        message.U32(shown.address.host);
        message.U16(shown.address.port);
        message.U16(0);
        message.Text(shown.name, PLAYER_NAME_SIZE);
    }
    for (int i = 0; i < MAX_PLAYERS; i++)
    {
        const PlayerNode* const player = FindIndex(i);
        message.U32(player ? player->home.host : 0);
        message.U16(player ? player->home.port : 0);
        message.U16(0);
    }
}

// The answer in table is filled in before the checks and counts only when this returns true.
bool Players::ReadTable(ByteReader message, Table& table)
{
    std::array<uint32_t, MAX_PLAYERS> ids{};
    for (uint32_t& id : ids)
        id = message.U32();
    const uint32_t used = message.U32();
    Players read;
    for (int32_t& slot : read.m_nRosterSlot)
        slot = message.I32();
    for (int32_t& colour : read.m_nRosterColour)
        colour = message.I32();
    table.gameType = message.I32();
    table.gameName = message.Text(20);
    for (int i = 0; i < MAX_PLAYERS; i++)
    {
        PlayerNode player;
        player.id = ids[i];
        player.index = i;
        player.address.host = message.U32();
        player.address.port = message.U16();
        message.Skip(2);
        player.name = CleanPlayerName(message.Text(PLAYER_NAME_SIZE));
        // The entry has been read to its end by now, so that the next one starts at the right
        // place even when this one is left out.
        if ((used & 1u << i) == 0)
            continue;
        if (player.id == 0 || read.Find(player.id))
            return false;
        // The table does not carry this flag, so it is taken over from the present list; an
        // unknown id starts as not ready.
        if (const PlayerNode* const before = Find(player.id))
            player.isReady = before->isReady;
        read.m_Nodes.push_back(std::move(player));
    }
    for (int i = 0; i < MAX_PLAYERS; i++)
    {
        // The braces make sure that the host is read before the port; as arguments in parentheses
        // they could be read in either order.
        const Platform::NetAddress home{message.U32(), message.U16()};
        message.Skip(2);
        if (const auto player = std::ranges::find(read.m_Nodes, i, &PlayerNode::index);
            player != read.m_Nodes.end())
            player->home = home;
    }
    // From -1 for none up to 7.
    const auto isIndex = [](int32_t value) { return value >= -1 && value < MAX_PLAYERS; };
    const bool isKnownType = table.gameType >= 1 && table.gameType <= GAME_TYPES;
    if (!message.Ok() || !isKnownType || !std::ranges::all_of(read.m_nRosterSlot, isIndex) ||
        !std::ranges::all_of(read.m_nRosterColour, isIndex) || !IsGameName(table.gameName))
        return false;
    // The entries came by number, but the list has to be in the order of the ids, on which Add
    // relies for its insertion.
    std::ranges::sort(read.m_Nodes, {}, &PlayerNode::id);
    *this = std::move(read);
    return true;
}
