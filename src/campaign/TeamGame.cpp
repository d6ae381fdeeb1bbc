/*
 * Holds the rules for setting up a team game and for judging who has won it. Option tables say how
 * each setting reads and between which bounds it lies, and GetRange narrows those bounds by the
 * rest of the game. Settle repairs a game that doesn't fit them, while ReadTeamSetup turns such a
 * message down. WriteTeamSetup and ReadTeamSetup have to agree byte by byte. TakeOver copies the
 * settings into the game state, where the scores are found as well.
 */
#include "campaign/TeamGame.h"

#include "campaign/GameState.h"
#include "network/Network.h"
#include "network/Players.h"
#include "services/ByteReader.h"
#include "services/ByteWriter.h"
#include "services/MultiplayerLocations.h"

#include <algorithm>
#include <numeric>
#include <optional>
#include <utility>

namespace
{

constexpr int MOST_SOLDIERS = 8; // of all players together
constexpr int MOST_IN_TEAM = 4;  // soldiers

int LargestTeam(const TeamGame& game)
{
    return static_cast<int>(std::ranges::max(game.m_nTeamPlayers, {}, &std::vector<int>::size).size());
}

// --- How settings read

std::string SayNumber(const TeamGame& /*game*/, int value)
{
    return std::to_string(value);
}
std::string SayLevel(const TeamGame& /*game*/, int value)
{
    return std::to_string(value + 1);
}
std::string SaySwitch(const TeamGame& /*game*/, int value)
{
    return NetworkText(value ? TEXT_ON : TEXT_OFF);
}
std::string SayAmmunition(const TeamGame& /*game*/, int value)
{
    return NetworkText(value ? TEXT_UNLIMITED : TEXT_NORMAL);
}
std::string SayTimeOfDay(const TeamGame& /*game*/, int value)
{
    // The four times of day must follow each other in the texts as they do in the values 0 to 3.
    return NetworkText(TEXT_DAWN + value);
}
// The texts have to match the lengths that TakeOver works out. For a value outside 0 to 2, at()
// throws.
std::string SayTimeLimit(const TeamGame& game, int value)
{
    constexpr std::array MINUTES = {TEXT_NUMBER_5, TEXT_NUMBER_10, TEXT_NUMBER_15};
    constexpr std::array RUNNING_MINUTES = {TEXT_NUMBER_2, TEXT_NUMBER_4, TEXT_NUMBER_8};
    return NetworkText((game.HasTeams() ? MINUTES : RUNNING_MINUTES).at(static_cast<size_t>(value)));
}
std::string SayMapSet(const TeamGame& game, int value)
{
    switch (game.m_nGameType)
    {
    case GAME_TYPE_FLAG:
        return NetworkText(value ? TEXT_FLAG_EACH : TEXT_FLAG_CENTRAL);
    case GAME_TYPE_HOLD:
        return NetworkText(value ? TEXT_HOLD_MANY : TEXT_HOLD_ONE);
    default:
        return NetworkText(TEXT_NORMAL);
    }
}

constexpr TeamOption PLAYER_OPTIONS[] = {
    {&TeamGame::m_nSoldiersPerPlayer, TEXT_SOLDIERS_PER_PLAYER, 1, 4, SayNumber},
    {&TeamGame::m_nMaxPlayers, TEXT_PLAYER_LIMIT, 2, 8, SayNumber},
    {&TeamGame::m_nNumTeams, TEXT_TEAM_COUNT, 2, MAX_TEAMS, SayNumber},
    {&TeamGame::m_bReturn, TEXT_SOLDIERS_RETURN, 0, 1, SaySwitch},
    {&TeamGame::m_nMapRotationLength, TEXT_MAPS_IN_TURN, 1, 10, SayNumber},
};
constexpr TeamOption MAP_OPTIONS[] = {
    {&TeamGame::m_nTimeOfDay, TEXT_TIME_OF_DAY, 0, 3, SayTimeOfDay},
    {&TeamGame::m_nTimeOption, TEXT_TIME_LIMIT, 0, 2, SayTimeLimit},
    {&TeamGame::m_nMapSet, TEXT_GAME, 0, 1, SayMapSet},
};
constexpr TeamOption RULE_OPTIONS[] = {
    {&TeamGame::m_bCreatures, TEXT_MONSTERS, 0, 1, SaySwitch},
    {&TeamGame::m_bCreaturesReturn, TEXT_MONSTERS_RETURN, 0, 1, SaySwitch},
    {&TeamGame::m_nCreatureStrength, TEXT_MONSTER_LEVEL, 1, 4, SayNumber},
    {&TeamGame::m_bItems, TEXT_ITEMS_ON_MAP, 0, 1, SaySwitch},
    {&TeamGame::m_nEquipment, TEXT_EQUIPMENT_LEVEL, 0, 3, SayLevel},
    {&TeamGame::m_bFullHealth, TEXT_FULL_HEALTH, 0, 1, SaySwitch},
    {&TeamGame::m_bEndlessAmmunition, TEXT_AMMUNITION, 0, 1, SayAmmunition},
    {&TeamGame::m_bFriendlyFire, TEXT_FRIENDLY_FIRE, 0, 1, SaySwitch},
    {&TeamGame::m_bPlayOn, TEXT_PLAY_ON, 0, 1, SaySwitch},
    {&TeamGame::m_bNames, TEXT_NAMES_OF_ALL, 0, 1, SaySwitch},
};

// --- The message

constexpr uint16_t NO_TEAM = 0xFFFF;
constexpr uint32_t START_FLAG = 1U << 31;
// Each in a byte. What lies between them is not used.
constexpr int TeamGame::*SETTINGS[] = {&TeamGame::m_nNumTeams, &TeamGame::m_nMaxPlayers,
    &TeamGame::m_nSoldiersPerPlayer, &TeamGame::m_nMapRotationLength, &TeamGame::m_nTimeOfDay,
    &TeamGame::m_nMapSet, &TeamGame::m_nTimeOption, &TeamGame::m_nCreatureStrength, &TeamGame::m_nMapChoice};
// Each in a bit. The gap belongs to an option that nobody chooses.
constexpr int TeamGame::*SWITCHES[] = {&TeamGame::m_bReturn, &TeamGame::m_bCreatures,
    &TeamGame::m_bCreaturesReturn, &TeamGame::m_bItems, &TeamGame::m_bFullHealth,
    &TeamGame::m_bEndlessAmmunition, nullptr, &TeamGame::m_bFriendlyFire, &TeamGame::m_bPlayOn,
    &TeamGame::m_bNames};

// A setting that is on none of these pages is neither checked nor clamped. The map choice is such
// a one, and IsMapInList looks after it.
constexpr std::span<const TeamOption> OPTION_PAGES[] = {PLAYER_OPTIONS, MAP_OPTIONS, RULE_OPTIONS};

bool AreInRange(const TeamGame& game)
{
    for (const std::span<const TeamOption> page : OPTION_PAGES)
        for (const TeamOption& option : page)
        {
            const auto [lowest, highest] = GetRange(game, option);
            if (game.*option.member < lowest || game.*option.member > highest)
                return false;
        }
    return true;
}

// Each range comes from the game as it stands at that moment. Soldiers per player are clamped
// first, still by the player limit as it was.
void BringIntoRange(TeamGame& game)
{
    for (const std::span<const TeamOption> page : OPTION_PAGES)
        for (const TeamOption& option : page)
        {
            const auto [lowest, highest] = GetRange(game, option);
            game.*option.member = std::clamp(game.*option.member, lowest, highest);
        }
}

// Each team in play holds exactly one colour slot; a team out of play holds none and has no
// players. A free slot is -1.
bool HasSoundTeams(const TeamGame& game)
{
    for (int team = 0; team < MAX_TEAMS; team++)
    {
        const bool isInPlay = team < game.m_nNumTeams;
        if (std::ranges::count(game.m_nSlotTeam, team) != (isInPlay ? 1 : 0) ||
            (!isInPlay && !game.m_nTeamPlayers[team].empty()))
            return false;
    }
    return std::ranges::all_of(game.m_nSlotTeam, [](int team) { return team >= -1 && team < MAX_TEAMS; }) &&
           game.CountPlayers() <= game.m_nMaxPlayers;
}

bool IsMapInList(const TeamGame& game)
{
    // Where maps can be random, row 1 stands for that choice and the locations follow, so five
    // locations make six rows.
    const int rows = static_cast<int>(game.GetLocations().size()) + game.HasRandomMaps();
    return game.m_nMapChoice >= 1 && game.m_nMapChoice <= rows;
}

} // namespace

// --- Players and teams

TeamGame TeamGame::ForType(int32_t gameType, int host)
{
    TeamGame game;
    game.m_nGameType = gameType;
    if (!game.HasTeams())
    {
        game.m_nNumTeams = MAX_TEAMS;
        game.m_nSoldiersPerPlayer = 1;
    }
    std::iota(game.m_nSlotTeam.begin(), game.m_nSlotTeam.begin() + game.m_nNumTeams, 0);
    game.m_nTeamPlayers[0] = {host};
    return game;
}

bool TeamGame::HasTeams() const
{
    return m_nGameType != GAME_TYPE_RUNNER;
}

int TeamGame::CountPlayers() const
{
    return std::accumulate(m_nTeamPlayers.begin(), m_nTeamPlayers.end(), 0,
        [](int sum, const std::vector<int>& team) { return sum + static_cast<int>(team.size()); });
}

bool TeamGame::HasOpponents() const
{
    // If all teams but one are empty there is nobody to fight; fewer empty ones mean at least two
    // with players.
    return std::ranges::count(m_nTeamPlayers, std::vector<int>()) < MAX_TEAMS - 1;
}

int TeamGame::FindTeam(int player) const
{
    const auto team = std::ranges::find_if(m_nTeamPlayers, [player](const std::vector<int>& players)
        { return std::ranges::find(players, player) != players.end(); });
    return team == m_nTeamPlayers.end() ? -1 : static_cast<int>(team - m_nTeamPlayers.begin());
}

int TeamGame::FindColour(int team) const
{
    const auto colour = std::ranges::find(m_nSlotTeam, team);
    // As -1 also marks a free slot, searching for it would return a colour that belongs to nobody.
    return team == -1 || colour == m_nSlotTeam.end() ? -1 : static_cast<int>(colour - m_nSlotTeam.begin());
}

// The first in the list leads, so the order of players matters: AssignPlayerToTeam appends, and
// SwapMates can hand over the lead.
bool TeamGame::IsLeader(int player) const
{
    const int team = FindTeam(player);
    return team != -1 && m_nTeamPlayers[team].front() == player;
}

bool TeamGame::IsTeamFull(int team) const
{
    // Two soldiers each leave room for two players, three for just one, as 4 / 3 is 1.
    const int most = HasTeams() ? MOST_IN_TEAM / m_nSoldiersPerPlayer : 1;
    return static_cast<int>(m_nTeamPlayers[team].size()) >= most;
}

void TeamGame::AssignPlayerToTeam(int team, int player)
{
    // All this is checked before the player is taken out, so a refused move leaves him where he
    // was. A full team still accepts its own player, who goes to the end of the list.
    if (team < 0 || team >= m_nNumTeams || player < 0 || player >= MAX_PLAYERS ||
        (IsTeamFull(team) && FindTeam(player) != team))
        return;
    RemovePlayerFromTeams(player);
    m_nTeamPlayers[team].push_back(player);
}

void TeamGame::AutoAssignPlayerToTeam(int player)
{
    const auto inPlay = std::span(m_nTeamPlayers).first(static_cast<size_t>(m_nNumTeams));
    // Among equals the first wins: sizes of 2, 1 and 1 give team 1.
    const auto smallest = std::ranges::min_element(inPlay, {}, &std::vector<int>::size);
    AssignPlayerToTeam(static_cast<int>(smallest - inPlay.begin()), player);
}

void TeamGame::RemovePlayerFromTeams(int player)
{
    for (std::vector<int>& team : m_nTeamPlayers)
        std::erase(team, player);
}

void TeamGame::CycleTeamSlot(int direction, int team)
{
    const int start = FindColour(team);
    if (start == -1)
        return;
    // Going MAX_TEAMS - 1 forward is one step back around the circle, without a negative
    // remainder. When no slot is free, the search returns to the start and the swap changes
    // nothing.
    const int step = direction >= 0 ? 1 : MAX_TEAMS - 1;
    int colour = (start + step) % MAX_TEAMS;
    while (colour != start && m_nSlotTeam[colour] != -1)
        colour = (colour + step) % MAX_TEAMS;
    std::swap(m_nSlotTeam[start], m_nSlotTeam[colour]);
}

void TeamGame::SwapMates(int player, int mate)
{
    const int team = FindTeam(player);
    if (team == -1 || FindTeam(mate) != team)
        return;
    std::vector<int>& players = m_nTeamPlayers[team];
    std::iter_swap(std::ranges::find(players, player), std::ranges::find(players, mate));
}

void TeamGame::Settle()
{
    m_nMaxPlayers = std::max(m_nMaxPlayers, CountPlayers());
    // Has to come before players are moved, since the number of teams and of soldiers decides
    // where they fit. Six players leave 8 / 6 = 1 soldier each, so two teams have room for eight.
    BringIntoRange(*this);
    for (int team = m_nNumTeams; team < MAX_TEAMS; team++)
        for (const int player : std::exchange(m_nTeamPlayers[team], {}))
            AutoAssignPlayerToTeam(player);
    BringIntoRange(*this); // larger teams mean fewer soldiers

    // Frees the colours of dissolved teams first, so that teams without one find a slot below.
    std::ranges::replace_if(
        m_nSlotTeam, [this](int team) { return team >= m_nNumTeams; }, -1);
    for (int team = 0; team < m_nNumTeams; team++)
        if (FindColour(team) == -1)
            *std::ranges::find(m_nSlotTeam, -1) = team;
    // The list depends on the type, the number of teams and the map set, so an earlier choice may
    // lie past its end.
    if (!IsMapInList(*this))
        m_nMapChoice = 1;
}

OptionRange GetRange(const TeamGame& game, const TeamOption& option)
{
    // With a limit of 4 players and a largest team of 3, the least of 4, 8 / 4 = 2 and 4 / 3 = 1
    // counts. A team of five makes the upper bound 0, and AreInRange fails. The player limit must
    // not be 0 here.
    if (option.member == &TeamGame::m_nSoldiersPerPlayer)
        return {1, !game.HasTeams() ? 1
                                    : std::min({option.highest, MOST_SOLDIERS / game.m_nMaxPlayers,
                                          MOST_IN_TEAM / std::max(LargestTeam(game), 1)})};
    if (option.member == &TeamGame::m_nNumTeams && !game.HasTeams())
        return {MAX_TEAMS, MAX_TEAMS};
    if (option.member == &TeamGame::m_nNumTeams && !game.HasRandomMaps())
        return {option.lowest, 4}; // as many as the maps have bases
    if (option.member == &TeamGame::m_nMapSet && game.HasRandomMaps())
        return {0, 0};
    return {option.lowest, option.highest};
}

std::span<const TeamOption> PlayerOptions()
{
    return PLAYER_OPTIONS;
}

std::span<const TeamOption> MapOptions()
{
    return MAP_OPTIONS;
}

std::span<const TeamOption> RuleOptions()
{
    return RULE_OPTIONS;
}

// --- Maps

const std::vector<MpLocation>& TeamGame::GetLocations() const
{
    // Two, three and four teams give 0, 1 and 2; other numbers are held within that, so the index
    // stays in its group of lists.
    const int more = std::clamp(m_nNumTeams - 2, 0, 2);
    switch (m_nGameType)
    {
    case GAME_TYPE_FLAG:
        // Lists 0 to 2 belong to the first map set, 3 to 5 to the second.
        return g_MultiplayerLocations[more + (m_nMapSet ? 3 : 0)];
    case GAME_TYPE_HOLD: // two teams have only one post between them
        // Lists 6 to 8 serve the first set; the second uses 9 and 10 for three and four teams, and
        // two teams fall back to 6.
        return g_MultiplayerLocations[m_nMapSet && more ? 8 + more : 6 + more];
    case GAME_TYPE_ARENA:
        return g_MultiplayerLocations[11];
    case GAME_TYPE_SURVIVAL:
        return g_MultiplayerLocations[12];
    default:
        return g_MultiplayerLocations[13];
    }
}

bool TeamGame::HasRandomMaps() const
{
    return m_nGameType != GAME_TYPE_FLAG && m_nGameType != GAME_TYPE_HOLD;
}

bool TeamGame::HasMaps() const
{
    const std::vector<MpLocation>& locations = GetLocations();
    const auto hasMaps = [](const MpLocation& location) { return !location.maps.empty(); };
    // For the random row each location must have maps. An empty list is refused separately,
    // because all_of would accept it.
    if (HasRandomMaps() && m_nMapChoice == 1)
        return !locations.empty() && std::ranges::all_of(locations, hasMaps);
    // The row is checked before it serves as an index. With random maps, row 2 is location 0.
    return IsMapInList(*this) && hasMaps(locations[m_nMapChoice - 1 - HasRandomMaps()]);
}

std::string GetTeamName(int team)
{
    return std::string(OPERATION_NAMES.at(static_cast<size_t>(team)));
}

void TeamGame::TakeOver(CGameState& game) const
{
    constexpr int32_t FIVE_MINUTES = 300; // in steps of the mission clock
    constexpr int32_t SHORTEST_RUN = 120;
    game.m_nRunnerPlayer = -1;
    game.m_nMapRotationLength = m_nMapRotationLength;
    game.m_nTimeOfDay = m_nTimeOfDay;
    game.m_TeamOptions[0] = m_bReturn;
    // A time option of 2 gives 300 * 3 = 900 steps, or 120 * 4 = 480 in the game without teams.
    game.m_nMissionQuantity = HasTeams() ? FIVE_MINUTES * (m_nTimeOption + 1) : SHORTEST_RUN << m_nTimeOption;
    game.m_GameOptions = {m_nEquipment, m_bCreatures, m_bCreaturesReturn, m_nCreatureStrength, m_bItems,
        m_bFullHealth, m_bEndlessAmmunition, 1, m_bFriendlyFire, m_bPlayOn, m_bNames};
    // Names are stored by colour slot, not by team. A free slot is skipped, since GetTeamName
    // throws for -1.
    for (int colour = 0; colour < MAX_TEAMS; colour++)
        if (m_nSlotTeam[colour] != -1)
            game.m_OperationNames[colour] = GetTeamName(m_nSlotTeam[colour]);
    game.m_nDifficulty = 1;
    game.m_nCampaignLength = 0;
}

int32_t GetScoreThatCounts(const KitRecord& member)
{
    const CGameState& game = *g_lpGameState;
    return IsRunnerGame(game.m_nMission) ? member.m_TeamScores[TALLY_POINTS]
                                         : game.m_TeamPoints.at(static_cast<size_t>(member.m_nTeam));
}

bool CanWin(const KitRecord& member)
{
    return member.m_bOnMission && !g_lpNetwork->HasLeft(member.m_nOwner);
}

bool HasLocalPlayerWon()
{
    const CGameState& game = *g_lpGameState;
    if (!game.IsTeamGame())
        return game.m_bSuccess != 0;
    // Empty until a score is found, so that a negative one isn't beaten by an assumed 0. A tie for
    // the highest score is a win for all who share it, and without a soldier in the running nobody
    // matches a score that others have set.
    std::optional<int32_t> own, best;
    for (const KitRecord& kit : game.m_Kits)
        if (CanWin(kit))
        {
            const int32_t score = GetScoreThatCounts(kit);
            best = std::max(best.value_or(score), score);
            if (kit.m_bLocal)
                own = std::max(own.value_or(score), score);
        }
    return own == best;
}

// --- The message

void WriteTeamSetup(ByteWriter& message, const TeamSetup& setup)
{
    const TeamGame& game = setup.game;
    // Each player takes two bytes, the place in the team above and the team below: the third
    // player of team 1 is 2 << 8 | 1 = 0x0201.
    for (int player = 0; player < MAX_PLAYERS; player++)
    {
        const int team = game.FindTeam(player);
        if (team == -1)
            message.U16(NO_TEAM);
        else
        {
            const std::vector<int>& players = game.m_nTeamPlayers[team];
            const auto place = std::ranges::find(players, player) - players.begin();
            message.U16(static_cast<uint16_t>(place << 8 | team));
        }
    }
    // Signed, since a free slot is -1.
    for (const int team : game.m_nSlotTeam)
        message.I16(static_cast<int16_t>(team));
    for (const auto setting : SETTINGS)
        message.U8(static_cast<uint8_t>(game.*setting));
    message.U8(0);
    message.U8(static_cast<uint8_t>(game.m_nEquipment));
    message.U8(0);
    message.U32(0); // a city's seed; teams fight without one
    message.U32(setup.seed);
    uint32_t flags = setup.isStart ? START_FLAG : 0;
    for (size_t bit = 0; bit < std::size(SWITCHES); bit++)
        if (SWITCHES[bit] && game.*SWITCHES[bit])
            flags |= 1U << bit;
    message.U32(flags);
}

bool ReadTeamSetup(ByteReader message, TeamSetup& setup)
{
    // Everything is read into a copy, so setup keeps its old contents when false is returned.
    TeamSetup read;
    TeamGame& game = read.game;
    // The message doesn't carry the game type. It has to be known before the checks, whose ranges
    // and map lists depend on it.
    game.m_nGameType = setup.game.m_nGameType;
    for (int player = 0; player < MAX_PLAYERS; player++)
    {
        const uint16_t position = message.U16();
        if (position == NO_TEAM)
            continue;
        const size_t team = position & 0xFF;
        const size_t place = position >> 8;
        if (team >= MAX_TEAMS || place >= MAX_PLAYERS)
            return false;
        std::vector<int>& players = game.m_nTeamPlayers[team];
        // Players arrive by number, not by place, so places not seen yet hold -1: if place 2 comes
        // first, the list is -1, -1, player. Finding another player in the place means that two
        // claim it.
        players.resize(std::max(players.size(), place + 1), -1);
        if (std::exchange(players[place], player) != -1)
            return false;
    }
    for (int& team : game.m_nSlotTeam)
        team = message.I16();
    for (const auto setting : SETTINGS)
        game.*setting = message.U8();
    message.U8();
    game.m_nEquipment = message.U8();
    message.Skip(1 + sizeof(uint32_t));
    read.seed = message.U32();
    const uint32_t flags = message.U32();
    for (size_t bit = 0; bit < std::size(SWITCHES); bit++)
        if (SWITCHES[bit])
            game.*SWITCHES[bit] = flags >> bit & 1;
    read.isStart = (flags & START_FLAG) != 0;

    // A place still at -1 was claimed by nobody, as when a team has places 0 and 2 but not 1.
    const bool hasGaps = std::ranges::any_of(game.m_nTeamPlayers,
        [](const std::vector<int>& players) { return std::ranges::find(players, -1) != players.end(); });
    // The limit of players comes first: others divide by it.
    if (!message.Ok() || hasGaps || game.m_nMaxPlayers < 2 || !AreInRange(game) || !HasSoundTeams(game) ||
        !IsMapInList(game))
        return false;
    setup = std::move(read);
    return true;
}
