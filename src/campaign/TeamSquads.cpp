/*
 * Brings a team game from the agreed rules to a running fight. Each player announces his soldiers,
 * and once everybody has done so the host names a map and sends the seed for the launch. The named
 * map makes every machine send its squad again as final, and IsTeamLaunchDue holds back until
 * seed, map and the final squads of those in the fight are there. TakeTeamLaunch then sets up the
 * mission and seats all soldiers in one roster under the common seed. ListenToSquads and
 * EnterTeamHeadquarters set the handlers this depends on.
 */
#include "campaign/TeamSquads.h"

#include "campaign/Campaign.h"
#include "campaign/CampaignStart.h"
#include "campaign/CharacterDatabase.h"
#include "campaign/Depot.h"
#include "campaign/ItemNumber.h"
#include "campaign/Kits.h"
#include "campaign/LevelType.h"
#include "campaign/MissionSetUp.h"
#include "campaign/RecordedMission.h"
#include "campaign/SharedResults.h"
#include "campaign/StartingKits.h"
#include "campaign/TeamLobby.h"
#include "network/Network.h"
#include "network/Session.h"
#include "services/ByteWriter.h"
#include "services/MultiplayerLocations.h"
#include "services/Random.h"

#include <algorithm>
#include <map>
#include <optional>
#include <utility>

namespace
{

// Also the fixed number of kits in a squad message, however few soldiers the rules allow.
constexpr int MOST_OWN = 4; // soldiers of one player
// Bytes for each member in the message: 4 for his number, the other 131 are filler.
constexpr size_t MEMBER_SIZE = 135;

struct PlayerSquad
{
    std::vector<KitRecord> kits; // m_nSquadSlot says whose
    bool isFinal = false;        // for the map that is named; until then he may still change his mind
};
// Being sorted by number, it gives SeatSoldiers the same order on every machine.
std::map<int, PlayerSquad> g_Squads; // by the player's number; who is in it is ready
RosterAssignment g_Choice;           // this player's, from map to map
std::vector<uint8_t> g_OwnSquad;     // as the others were told of it
uint32_t g_nToldHost = 0;            // who passed it on

// Location and map are positions in GetLocations() and in that location's maps, so they mean
// something only together with the agreed rules. A runner of -1 is nobody.
struct NamedMap
{
    uint8_t location = 0;
    uint8_t map = 0;
    int32_t runner = -1;
};
std::optional<NamedMap> g_NamedMap;
std::optional<uint32_t> g_LaunchSeed;

// While a fight has other people in their places.
std::array<KitRecord, CGameState::MEMBERS> g_KitsAtHome;
std::vector<MemberRecord> g_MembersAtHome;

Session& GetSession()
{
    return *g_lpNetwork->m_pSession;
}

// An item without a kind counts as not offered, as does one whose availability is 0 or below.
bool IsOffered(KitItem item)
{
    const int kind = FindItemKind(item);
    return kind != -1 && g_lpCampaign->m_ItemAvailability[kind] > 0;
}

bool IsSquadFinal(int player)
{
    const auto squad = g_Squads.find(player);
    return squad != g_Squads.end() && squad->second.isFinal;
}

void ReadPlayerSetup(const Message& message)
{
    const int player = GetSession().FindNumber(message.from);
    // A final squad stays as it is until TakeMap clears the mark.
    if (player == -1 || IsSquadFinal(player))
        return;
    ByteReader payload = message.Payload();
    payload.Skip(sizeof(uint16_t)); // the host vouches for who has sent it
    PlayerSquad squad;
    // Final is meant for a named map; without one here the squad only counts as ready.
    squad.isFinal = payload.U16() != 0 && g_NamedMap;
    // All places are read, used or not, to get past them in the payload. A kit is kept only if it
    // is marked as on the mission, its number fits the roster and has not come before, and the
    // player's limit is not reached: with 2 soldiers each, a third is dropped.
    for (int place = 0; place < MOST_OWN; place++)
    {
        KitRecord kit;
        kit.Load(payload);
        const auto isSame = [&kit](const KitRecord& other) { return other.m_nSquadSlot == kit.m_nSquadSlot; };
        if (kit.m_bOnMission && kit.m_nSquadSlot <= CGameState::MEMBERS &&
            std::ranges::none_of(squad.kits, isSame) &&
            std::ssize(squad.kits) < GetTeamGame().m_nSoldiersPerPlayer)
            squad.kits.push_back(std::move(kit));
    }
    // Checked before anything is stored, so a message that is too short leaves the earlier squad
    // in place.
    if (!payload.Ok())
        return;
    if (squad.kits.empty())
        g_Squads.erase(player); // not ready any more
    else
        g_Squads[player] = std::move(squad);
}

void SendSquad(bool isReady, bool isFinal)
{
    std::vector<KitRecord> kits;
    // Without readiness no kit is collected, and the others take a message without usable kits as
    // a withdrawal.
    for (int member = 0; member < CGameState::MEMBERS && isReady; member++)
        if (g_Choice.m_State[member] == RosterAssignment::TAKEN)
        {
            kits.push_back(g_lpGameState->m_Kits[member]);
            kits.back().m_bOnMission = 1;
            // Numbers start at 1, so roster place 0 travels as 1. SeatSoldiers looks for the same
            // number among the members' ids.
            kits.back().m_nSquadSlot = static_cast<uint8_t>(member + 1);
        }
    const int local = GetSession().GetLocalPlayer();
    // Stored before the kits are filled up to MOST_OWN, so the own squad holds real soldiers only.
    if (isReady)
        g_Squads[local] = {kits, isFinal};
    else
        g_Squads.erase(local);

    ByteWriter payload;
    payload.U16(static_cast<uint16_t>(local));
    payload.U16(isFinal);
    kits.resize(MOST_OWN);
    for (const KitRecord& kit : kits)
        kit.Save(payload);
    for (const KitRecord& kit : kits) // of themselves only the numbers count
    {
        payload.U32(kit.m_nSquadSlot);
        payload.Fill(MEMBER_SIZE - sizeof(uint32_t));
    }
    g_OwnSquad = payload.TakeData();
    // Left at 0 while a host is awaited, so that FollowTeamLaunch notices the new one and sends
    // the squad again.
    g_nToldHost = GetSession().IsHostAwaited() ? 0 : GetSession().GetHostId();
    GetSession().SendToAll(MESSAGE_SQUAD, g_OwnSquad);
}

// Friends should not all bring the same people.
void ChooseFirstSoldiers()
{
    const int most = GetTeamGame().m_nSoldiersPerPlayer;
    const int first = GetSession().GetLocalPlayer() * most;
    // With 4 soldiers each, player 0 gets places 0 to 3 and player 2 gets 8 to 11. Beyond the end
    // of the roster it starts again at the front.
    for (int member = first; member < first + most; member++)
        g_Choice.Assign(member % CGameState::MEMBERS, 0, true);
}

// From now on nobody changes his mind, and all learn what he has chosen in the end. A new host may have to
// name another map, and everybody says it once more.
void TakeMap(const NamedMap& named)
{
    g_NamedMap = named;
    // ReadPlayerSetup turns away whoever is already final, so the marks must go before the new
    // answers can be taken.
    for (auto& [player, squad] : g_Squads)
        squad.isFinal = false;
    // Somebody who has chosen nobody gets the default, since an empty squad would be struck from
    // the others' lists.
    if (g_Choice.m_nTaken == 0)
        ChooseFirstSoldiers();
    SendSquad(true, true);
}

// --- The map

NamedMap DrawMap()
{
    const TeamGame& game = GetTeamGame();
    const std::vector<MpLocation>& locations = game.GetLocations();
    const bool isAnywhere = game.HasRandomMaps() && game.m_nMapChoice == 1;
    // Turns the choice, which counts from 1, into a position. With random maps 1 means anywhere,
    // so 2 gives 2 - 1 - 1 = 0; without them 1 already gives 0.
    const int chosen = game.m_nMapChoice - 1 - game.HasRandomMaps();
    std::vector<NamedMap> maps, newMaps; // than the one that all come from
    for (int place = 0; place < std::ssize(locations); place++)
        for (int map = 0; (isAnywhere || place == chosen) && map < std::ssize(locations[place].maps); map++)
        {
            maps.push_back({static_cast<uint8_t>(place), static_cast<uint8_t>(map)});
            if (g_lpGameState->m_szMapFile != locations[place].maps[map].file)
                newMaps.push_back(maps.back());
        }
    // The map just played is avoided as long as there is another; if it is the only one, it is
    // played again.
    const std::vector<NamedMap>& choice = newMaps.empty() ? maps : newMaps;
    return choice.at(GameRand() % choice.size());
}

// The next one after the last, so that everybody has his turn.
int NextRunner()
{
    const Players& players = GetSession().GetPlayers();
    // Starts behind the last runner and ends with himself, so a player left alone runs again. From
    // -1 the search begins with player 0.
    for (int step = 1; step <= MAX_PLAYERS; step++)
        if (const int player = (g_lpGameState->m_nRunnerPlayer + step) % MAX_PLAYERS;
            players.FindIndex(player))
            return player;
    return -1;
}

int32_t MissionOf(const TeamGame& game)
{
    switch (game.m_nGameType)
    {
    case GAME_TYPE_FLAG:
        return game.m_nMapSet ? GAME_FLAGS : GAME_ONE_FLAG;
    case GAME_TYPE_ARENA:
        return GAME_ARENA;
    case GAME_TYPE_HOLD:
        return game.m_nMapSet ? GAME_POSTS : GAME_POST;
    case GAME_TYPE_SURVIVAL:
        return GAME_SURVIVAL;
    default:
        return GAME_RUNNER_RETURNS;
    }
}

int32_t LocationKindOf(const TeamGame& game, int location)
{
    // In the order in which the city's districts are listed.
    constexpr std::array DISTRICTS = {LEVEL_UPTOWN_COMMERCIAL, LEVEL_UPTOWN_RESIDENTIAL,
        LEVEL_MIDTOWN_COMMERCIAL, LEVEL_MIDTOWN_RESIDENTIAL, LEVEL_SLUM_RESIDENTIAL, LEVEL_SLUM_COMMERCIAL,
        LEVEL_DOCKS, LEVEL_STEELWORKS, LEVEL_INDUSTRIAL};
    // Flags and posts have one kind of level each, whatever the location.
    if (game.m_nGameType == GAME_TYPE_FLAG)
        return LEVEL_CAPTURE_FLAG;
    if (game.m_nGameType == GAME_TYPE_HOLD)
        return LEVEL_HOLD_POSITION;
    // Further locations start over in the list of nine: location 10 is treated like 1,
    // LEVEL_UPTOWN_RESIDENTIAL.
    return DISTRICTS.at(static_cast<size_t>(location) % DISTRICTS.size());
}

void ReadMap(const Message& message)
{
    ByteReader payload = message.Payload();
    const uint16_t word = payload.U16();
    // The low byte is the location and the high one the map: 0x0203 is map 2 of location 3. The
    // braces guarantee that the runner is read last.
    NamedMap named{static_cast<uint8_t>(word & 255), static_cast<uint8_t>(word >> 8), payload.I16()};
    const std::vector<MpLocation>& locations = GetTeamGame().GetLocations();
    // The positions are checked against this machine's own list, because they are used as indices
    // later. A map that does not exist here is ignored.
    if (payload.Ok() && named.location < locations.size() &&
        named.map < locations[named.location].maps.size() && named.runner >= -1 && named.runner < MAX_PLAYERS)
        TakeMap(named);
}

// --- The launch

// The host has said whose frames the fight needs. Somebody may have left since: here earlier, there later.
bool IsInFight(int player)
{
    // One bit for each player: number 3 is tested with 8.
    return (GetSession().GetLockstep().GetStart().players & 1U << player) != 0;
}

// Everybody's soldiers take the first places of the roster, in the order of the players.
void SeatSoldiers()
{
    CGameState& game = *g_lpGameState;
    CCharacterDatabase& database = *g_lpCharacterDatabase;
    // Both are saved before the first seat changes; EnterTeamHeadquarters puts them back after the
    // fight.
    g_KitsAtHome = game.m_Kits;
    g_MembersAtHome = database.m_Members;
    for (int member = 0; member < CGameState::MEMBERS; member++)
        game.m_Kits[member].Reset(member);

    int place = 0;
    for (const auto& [player, squad] : g_Squads)
    {
        if (!IsInFight(player) || !squad.isFinal)
            continue;
        const int team = GetTeamGame().FindTeam(player);
        for (const KitRecord& sent : squad.kits)
        {
            // Searched among the saved members, not in the database, whose first places are
            // already being overwritten. Otherwise a soldier sent as number 2 could turn out to be
            // whoever was seated there a moment ago.
            const auto known = std::ranges::find(g_MembersAtHome, sent.m_nSquadSlot, &MemberRecord::m_nId);
            if (team == -1 || known == g_MembersAtHome.end() || known->m_szName.empty() ||
                place == CGameState::MEMBERS)
                continue;
            MemberRecord& seat = *database.GetMemberById(place + 1);
            // The seat keeps its own id while everything else is copied; GetMemberById would not
            // find the place again under the soldier's old number.
            const int32_t id = seat.m_nId;
            seat = *known;
            seat.m_nId = id;
            // Items are added one by one, so what the rules do not offer stays behind even if it
            // was sent.
            for (const KitItem& item : sent.m_Items)
                if (item.m_nClass != 0 && IsOffered(item))
                    AddKitItem(place, item.m_nId, item.m_nClass);
            // The team is passed on as its colour plus one, so colour 0 becomes 1.
            SendAlong(place, {.player = static_cast<uint16_t>(player),
                                 .isLocal = player == g_lpNetwork->m_nLocalPlayer,
                                 .team = GetTeamGame().FindColour(team) + 1});
            KitRecord& kit = game.m_Kits[place++];
            // Quick items come last, since they may only name what has really reached the kit.
            for (size_t i = 0; i < kit.m_QuickItems.size(); i++)
                if (KitHasItem(kit, sent.m_QuickItems[i]))
                    kit.m_QuickItems[i] = sent.m_QuickItems[i];
        }
    }
}

void SetUpTeamMission(const NamedMap& named)
{
    const TeamGame& rules = GetTeamGame();
    const MpLocation& location = rules.GetLocations().at(named.location);
    CGameState& game = *g_lpGameState;
    rules.TakeOver(game);
    game.m_nMission = MissionOf(rules);
    game.m_nLocationKind = LocationKindOf(rules, named.location);
    game.m_szMapFile = location.maps.at(named.map).file;
    game.m_MapTexts = {location.folder, location.graphicsFolder};
    game.m_szPlaceName1 = location.maps.at(named.map).name;
    // The host names a runner for every game; where there are teams he is ignored.
    game.m_nRunnerPlayer = rules.HasTeams() ? -1 : named.runner;
    game.m_nSpecialOrder = game.m_nCampaignStage = game.m_nMissionSkin = 0;
    // Counts the fights begun; IsAnotherMapDue compares it with the agreed length.
    game.m_nRotationIndex++;
    ClearMissionOutcome();
    SeatSoldiers();
    PickLevelItems();
}

// The least equipment lacks most of the usual guns. Their owners get the kit of somebody who may keep his.
void ReplaceForbiddenKits()
{
    // The standard item is let through by name, as StockByEquipmentLevel marks it as not offered.
    const auto isAllowed = [](const KitRecord& kit)
    {
        return std::ranges::all_of(ListKitGroups(kit),
            [](const KitGroup& group) { return group.item == STANDARD_ITEM || IsOffered(group.item); });
    };
    std::array<KitRecord, CGameState::MEMBERS>& kits = g_lpGameState->m_Kits;
    // The model needs more than one group, so that nobody is given a nearly empty kit. It is
    // allowed itself, so the loop never overwrites it; without a model all kits stay as they are.
    const auto model = std::ranges::find_if(
        kits, [&](const KitRecord& kit) { return ListKitGroups(kit).size() > 1 && isAllowed(kit); });
    for (int member = 0; member < CGameState::MEMBERS && model != kits.end(); member++)
        if (!isAllowed(kits[member]))
        {
            kits[member].m_Items = model->m_Items;
            kits[member].m_QuickItems = model->m_QuickItems;
            RememberKit(member);
        }
}

} // namespace

bool IsTeamGameType(int32_t gameType)
{
    return gameType >= GAME_TYPE_FLAG && gameType <= GAME_TYPE_RUNNER;
}

// --- The headquarters

void StockByEquipmentLevel(int level)
{
    constexpr int EVERYTHING = 3;
    constexpr int32_t PLENTY = 512;
    constexpr int32_t NOT_OFFERED = -1;
    constexpr int NEVER_OFFERED[] = {GEAR_CHOIR_PHIAL, GEAR_CENSER_TANK, GEAR_GISARME_ROCKET,
        GEAR_SPLINTER_GRENADE, GEAR_SATCHEL, GEAR_47, GEAR_SUPPLIES, GEAR_58, GEAR_TURRETS_ROCKET,
        GEAR_BREACHING_CHARGE, GEAR_74};
    constexpr int FIRST_OF_MISSIONS = GEAR_INITIATES_CLAW;
    CCampaign& campaign = *g_lpCampaign;
    // Starts from nothing offered and adds by level; the exclusions follow last, because the
    // highest level would otherwise let them in again.
    campaign.m_ItemAvailability.fill(NOT_OFFERED);
    // Levels build on each other: level 1 offers sets 0 and 1. EVERYTHING skips the sets and goes
    // through the records instead.
    for (int set = 0; set <= level && level < EVERYTHING; set++)
        OfferItemSet(set);
    if (level >= 0 && level < EVERYTHING)
        OfferEquipment(GEAR_ENSIGN); // of no use but to teams
    const auto offer = [&campaign](int kind, int32_t count)
    {
        if (kind != -1)
            campaign.m_ItemAvailability[kind] = count;
    };
    if (level == EVERYTHING)
    {
        for (const WeaponRecord& weapon : g_lpCharacterDatabase->m_Weapons)
            offer(FindWeaponKind(weapon.m_nId), PLENTY);
        for (const EquipmentRecord& equipment : g_lpCharacterDatabase->m_Equipment)
            if (IsClassOfKits(equipment.m_nClass))
                offer(FindEquipmentKind(equipment.m_nId), PLENTY);
    }
    offer(FindWeaponKind(STANDARD_ITEM_ID), NOT_OFFERED);
    for (const int id : NEVER_OFFERED)
        offer(FindEquipmentKind(id), NOT_OFFERED);
    for (const EquipmentRecord& equipment : g_lpCharacterDatabase->m_Equipment)
        if (equipment.m_nId >= FIRST_OF_MISSIONS)
            offer(FindEquipmentKind(equipment.m_nId), NOT_OFFERED);

    // The depot follows the final availability: what is -1 by now gets a stock of 0, the rest
    // PLENTY.
    const auto stock = [&campaign](int kind, KitItem item)
    { StockOf(item) = kind != -1 && campaign.m_ItemAvailability[kind] >= 0 ? PLENTY : 0; };
    for (const WeaponRecord& weapon : g_lpCharacterDatabase->m_Weapons)
        stock(FindWeaponKind(weapon.m_nId), weapon.AsItem());
    for (const EquipmentRecord& equipment : g_lpCharacterDatabase->m_Equipment)
        stock(FindEquipmentKind(equipment.m_nId), equipment.AsItem());
}

static void BeginTeamGame(ArenaPtr<CCharacterDatabase>& database)
{
    // Must be in force before the database is built, so that all machines draw the same people.
    const GameRandScope scope(GetTeamSeed()); // some of what is in people is left to chance
    database.reset();                         // never two at a time
    database = MakeArena<CCharacterDatabase>(g_lpNetwork->m_nGameType);
    StartNewCampaign();
    for (CityMission& job : g_lpCampaign->m_Missions)
        job = {};
    g_lpCampaign->m_News.clear();
    // Comes before the kits are checked, because IsOffered reads the availability set here.
    StockByEquipmentLevel(GetTeamGame().m_nEquipment);
    ReplaceForbiddenKits();
    GetTeamGame().TakeOver(*g_lpGameState);
    g_lpGameState->m_nRotationIndex = 0;
    g_Choice = {};
    g_Choice.m_nMembersPerPlayer = GetTeamGame().m_nSoldiersPerPlayer;
    ChooseFirstSoldiers();
}

void EnterTeamHeadquarters(ArenaPtr<CCharacterDatabase>& database)
{
    // A map or seed left from an earlier launch would make the next one due too soon.
    g_NamedMap.reset();
    g_LaunchSeed.reset();
    Session& session = GetSession();
    session.SetSessionJoinable(false); // nor by whoever may become the host
    session.SetHandler(
        MESSAGE_MISSION_START, [](const Message& message) { g_LaunchSeed = ReadMissionStart(message).seed; });
    // Only the first entry builds the database and the campaign. Later ones bring back the people
    // and kits that SeatSoldiers put aside.
    if (std::exchange(g_bStrategicScreenEntered, true))
    {
        g_lpGameState->m_Kits = g_KitsAtHome;
        database->m_Members = g_MembersAtHome;
    }
    else
        BeginTeamGame(database);
    g_lpGameState->m_nMissionSkin = 1; // the only look with pictures for it
}

// --- From the word "ready" to the fight

void ListenToSquads()
{
    ForgetSquads();
    Session& session = GetSession();
    session.SetHandler(MESSAGE_SQUAD, ReadPlayerSetup);
    session.SetHandler(MESSAGE_MAP, ReadMap);
}

void ForgetSquads()
{
    g_Squads.clear();
    // An empty own squad also stops FollowTeamLaunch from sending it again to a new host.
    g_OwnSquad.clear();
}

RosterAssignment& GetTeamChoice()
{
    return g_Choice;
}

void SendPlayerSetup(bool isReady)
{
    // Once a map is named the choice is final, and a late click on "ready" changes nothing.
    if (!g_NamedMap)
        SendSquad(isReady, false);
}

bool IsPlayerReady(uint32_t player)
{
    const PlayerNode* const node = GetSession().GetPlayers().Find(player);
    // Before the map is named any squad will do; afterwards it must be the final one.
    return node && (g_NamedMap ? IsSquadFinal(node->index) : g_Squads.contains(node->index));
}

void FollowTeamLaunch()
{
    Session& session = GetSession();
    // Everybody must know the same squads when the map is named, and those of players who have just left.
    session.ReceiveMessages();
    // What a host was told who then fell silent may have reached nobody.
    if (!g_OwnSquad.empty() && !session.IsHostAwaited() &&
        std::exchange(g_nToldHost, session.GetHostId()) != session.GetHostId())
        session.SendToAll(MESSAGE_SQUAD, g_OwnSquad);
    const bool areAllReady = std::ranges::all_of(session.GetPlayers().m_Nodes,
        [](const PlayerNode& player) { return g_Squads.contains(player.index); });
    // g_NamedMap, set by TakeMap below, also keeps the host from naming a second map in the next
    // pass.
    if (!session.IsHost() || !areAllReady || g_NamedMap)
        return;
    NamedMap named = DrawMap();
    named.runner = NextRunner();
    ByteWriter payload;
    payload.U16(static_cast<uint16_t>(named.map << 8 | named.location));
    payload.I16(static_cast<int16_t>(named.runner));
    // The map goes out before the start, and the host takes it himself through TakeMap. The seed
    // is read after the drawing, so it is the state that the draw left behind.
    session.SendToAll(MESSAGE_MAP, payload.Data());
    TakeMap(named);
    session.SendMissionStart(GetGameRandState(), 0, 0);
}

bool IsTeamLaunchDue()
{
    // Whoever is not in the fight is not waited for, nor is anybody who has left the list of
    // players.
    const auto isAwaited = [](const PlayerNode& player)
    { return IsInFight(player.index) && !IsSquadFinal(player.index); };
    return g_LaunchSeed && g_NamedMap && std::ranges::none_of(GetSession().GetPlayers().m_Nodes, isAwaited);
}

bool TakeTeamLaunch()
{
    if (!IsTeamLaunchDue())
        return false;
    // Set before the soldiers are seated, because SeatSoldiers uses it to tell which of them are
    // local.
    g_lpNetwork->m_nLocalPlayer = GetSession().GetLocalPlayer();
    g_LaunchRecord = {};
    g_LaunchRecord.seed = *std::exchange(g_LaunchSeed, std::nullopt);
    ForgetResults();
    // Everything drawn during the set-up comes from the common seed, so each machine arrives at
    // the same mission.
    const GameRandScope scope(g_LaunchRecord.seed);
    SetUpTeamMission(*std::exchange(g_NamedMap, std::nullopt)); // what is said now is for the next one
    return true;
}

bool IsAnotherMapDue()
{
    // With a length of 5 this holds until the fifth fight has been set up, which raises the index
    // from 4 to 5.
    return g_lpGameState->m_nRotationIndex < g_lpGameState->m_nMapRotationLength;
}
