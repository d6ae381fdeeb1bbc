/*
 * Sets up the campaign state, starts it afresh, and writes it to and reads it from the block in
 * saved games. The Pass functions walk the fields in stored order and take either a FieldWriter or
 * a FieldReader, so one list of fields serves both directions; where the two differ, there is a
 * pair of overloads. Save and Load must call them in the same order, as nothing in the block names
 * a field. Load fills a copy, has IsSound check it and only then puts it in place of the current
 * state.
 */
#include "campaign/GameState.h"

#include "campaign/LevelType.h"
#include "campaign/SavedFields.h"
#include "services/Random.h"

#include <algorithm>
#include <cmath>

CGameState* g_lpGameState = nullptr;

namespace
{

// Places of the stored block that no rule uses.
constexpr size_t UNUSED_AFTER_RESULTS = 8;

// Older ones have no say in anything.
constexpr size_t STORED_EVENTS = 4;
constexpr size_t EVENT_WORDS = 9;

// --- Everything in the block that is stored and read in the same way, in its order.

// Three bits each, in which 0 means none; the lowest values of all settings, in their order.
constexpr std::array SETTINGS = {&SquadSettings::EndStance, &SquadSettings::MoveSpeed,
    &SquadSettings::EngageRange, &SquadSettings::AnswersWhom, &SquadSettings::HoldsPlace};
// Subtracted before storing, so that each setting fits its three bits. An EngageRange of 9 is 2
// steps above 7, is stored as 3, and is read back as 7 + 3 - 1 = 9.
constexpr std::array<int32_t, SETTINGS.size()> LOWEST = {0, 1, 7, 4, 0};
constexpr int SETTING_BITS = 3;
// Stored as steps + 1, so 6 becomes 7, the largest number three bits hold.
constexpr int32_t MOST_STEPS = 6;
using AllSettings = decltype(CGameState::m_SquadSettings);

void PassSquadSettings(const FieldWriter& pass, const AllSettings& squad)
{
    for (const SquadSettings& soldier : squad)
    {
        int32_t bits = 0;
        // A setting of -1, or one outside its range, leaves its bits at 0 and is read back as -1.
        // Five settings take 15 of the 16 bits.
        for (size_t i = 0; i < SETTINGS.size(); i++)
            if (const int32_t steps = soldier.*SETTINGS[i] - LOWEST[i]; IsWithin(steps, 0, MOST_STEPS))
                bits |= (steps + 1) << (SETTING_BITS * i);
        pass.out.U16(static_cast<uint16_t>(bits));
    }
}
void PassSquadSettings(const FieldReader& pass, AllSettings& squad)
{
    for (SquadSettings& soldier : squad)
    {
        const int32_t bits = pass.in.U16();
        for (size_t i = 0; i < SETTINGS.size(); i++)
        {
            const int32_t number = bits >> (SETTING_BITS * i) & 7;
            soldier.*SETTINGS[i] = number == 0 ? -1 : LOWEST[i] + number - 1;
        }
    }
}

// The order of these lines is the layout of the block: moving, adding or removing one shifts
// everything behind it and makes existing saved games unreadable.
template <class Pass, class State> void PassMission(const Pass& pass, State& state)
{
    pass(state.m_nLocationKind);
    pass(state.m_nMission);
    pass(state.m_nSpecialOrder);
    pass(state.m_nMissionsWon);
    pass(state.m_nMissionCount);
    pass(state.m_nDifficulty);
    pass(state.m_nCampaignLength);
    pass(state.m_nMissionSkin);
    pass(state.m_nCampaignStage);
    pass(state.m_nLevelArgument);
    pass(state.m_nTimeOfDay);
    pass(state.m_bMustLeave);
    pass(state.m_nArtefactType);
    pass(state.m_nArtefactClass);
    pass(state.m_nMissionQuantity);
    PassAll(pass, state.m_PeopleSaved);
    PassAll(pass, state.m_ArtifactsPlaced);
    PassAll(pass, state.m_CrashItemsPlaced);
    PassAll(pass, state.m_MissionItems);
    pass(state.m_bSkinAdvances);
    pass(state.m_bObjectivesDone);
    pass(state.m_bObjectivesLost);
    pass(state.m_bSuccess);
    pass(state.m_nEndCountdown);
    pass(state.m_bOrderMet);
    pass(state.m_nMissionResult);
    pass(state.m_bDecidesWar);
    pass.Unused(UNUSED_AFTER_RESULTS);
    PassSquadSettings(pass, state.m_SquadSettings);
}

// Blocks have room for 25 maps of a pool. What three pools have beyond is kept elsewhere, a bit a map.
constexpr int STORED_MAPS = 25;

void PassLastMaps(const FieldWriter& pass, const CGameState& state)
{
    for (size_t pool = 0; pool < MAP_POOLS.size(); pool++)
    {
        int32_t played = 0;
        // Bit 0 is map 25. In a pool of 30 with maps 26 and 29 played, the word is 2 + 16 = 18.
        // Smaller pools get no word at all, and the reader has to skip them by the same test.
        for (int map = STORED_MAPS; map < MAP_POOLS[pool].maps; map++)
            played |= (state.m_UsedMaps[pool][map] != 0) << (map - STORED_MAPS);
        if (MAP_POOLS[pool].maps > STORED_MAPS)
            pass(played);
    }
}
void PassLastMaps(const FieldReader& pass, CGameState& state)
{
    for (size_t pool = 0; pool < MAP_POOLS.size(); pool++)
    {
        int32_t played = 0;
        if (MAP_POOLS[pool].maps > STORED_MAPS)
            pass(played);
        for (int map = STORED_MAPS; map < MAP_POOLS[pool].maps; map++)
            state.m_UsedMaps[pool][map] = played >> (map - STORED_MAPS) & 1;
    }
}

template <class Pass, class State> void PassMaps(const Pass& pass, State& state)
{
    PassAll(pass, state.m_UsedHives[0]);
    PassAll(pass, state.m_UsedHives[1]);
    // The extra words lie between the second and the third row of hives, so the rows cannot be
    // passed in one loop.
    PassLastMaps(pass, state);
    PassAll(pass, state.m_UsedHives[2]);
    PassAll(pass, state.m_FollowUps);
}

template <class Pass, class State> void PassMapPools(const Pass& pass, State& state)
{
    // Pools with fewer than 25 maps store just as many words as they have maps, so a changed size
    // in MAP_POOLS changes the layout.
    for (size_t pool = 0; pool < MAP_POOLS.size(); pool++)
        for (int map = 0; map < std::min(MAP_POOLS[pool].maps, STORED_MAPS); map++)
            pass(state.m_UsedMaps[pool][map]);
}

void PassRecentEvents(const FieldWriter& pass, const CGameState& state)
{
    const auto& events = state.m_RecentMissionEvents;
    // Newest first, with zeros for the rest: events 100, 200, 300 are written as 300, 200, 100 and
    // six zeros. The test against the size also keeps the index from wrapping below 0.
    for (size_t i = 0; i < EVENT_WORDS; i++)
        pass(i < STORED_EVENTS && i < events.size() ? events[events.size() - 1 - i] : 0);
}
void PassRecentEvents(const FieldReader& pass, CGameState& state)
{
    state.m_RecentMissionEvents.clear();
    for (size_t i = 0; i < EVENT_WORDS; i++)
    {
        int32_t tick = 0;
        pass(tick);
        // Putting each one in front turns the order round again, so the newest ends up last. All
        // nine words are read even where they are ignored, to keep the reader in step.
        if (i < STORED_EVENTS && tick > 0)
            state.m_RecentMissionEvents.insert(state.m_RecentMissionEvents.begin(), tick);
    }
}

template <class Pass, class State> void PassCampaign(const Pass& pass, State& state)
{
    PassAll(pass, state.m_BroodTallies);
    pass(state.m_nNameStyle);
    pass(state.m_nVariant);
    pass(state.m_nSpecimenKind);
    pass.Unused(8);
    pass(state.m_nBroodValue);
    PassRecentEvents(pass, state);
    pass(state.m_nContactTitleKind);
    pass(state.m_nContactArgument);
    pass(state.m_nStrategicClock);
    pass(state.m_nMissionsPerDay);
}

// These numbers choose a row of some table or divide something.
bool IsSound(const CGameState& state)
{
    constexpr int PLAYERS = 8;
    for (const KitRecord& kit : state.m_Kits)
        if (kit.m_nSquadSlot > CGameState::MEMBERS || kit.m_nOwner >= PLAYERS ||
            !IsWithin(kit.m_nTeam, 1, PLAYERS))
            return false;
    // Both bounds are allowed values. The experience is read as a raw float, which could be
    // infinite or not a number, hence the last test.
    return IsWithin(state.m_nLocationKind, -1, LEVEL_UFO_SUBMARINE_BASE) &&
           IsWithin(state.m_nMission, 0, GAME_RUNNER) &&
           IsWithin(state.m_nSpecialOrder, ORDER_NONE, ORDER_LAY_AT_FLARE) && state.m_nMissionCount >= 0 &&
           IsWithin(state.m_nDifficulty, 0, 2) && IsWithin(state.m_nCampaignLength, 0, 2) &&
           IsWithin(state.m_nMissionSkin, 0, 2) && IsWithin(state.m_nCampaignStage, 0, 7) &&
           IsWithin(state.m_nTimeOfDay, 0, 3) && IsWithin(state.m_BroodTallies[2], 0, 13) &&
           IsWithin(state.m_nNameStyle, 0, 2) && IsWithin(state.m_nVariant, 0, 35) &&
           IsWithin(state.m_nArtefactType, 0, 255) && IsWithin(state.m_nSpecimenKind, 0, 6) &&
           IsWithin(state.m_nContactTitleKind, 0, 2) && state.m_nStrategicClock >= 0 &&
           IsWithin(state.m_nMissionsPerDay, 2, 4) && std::isfinite(state.m_fUnspentExperience);
}

} // namespace

CGameState::CGameState() : m_nBroodValue(GameRand() % 9)
{
    std::ranges::copy(OPERATION_NAMES, m_OperationNames.begin());
    Reset();
    SetGameName("Pellmoor");
    // Only this constructor sets the pointer; the defaulted copy constructor does not, so the copy
    // made in Load leaves it alone.
    g_lpGameState = this;
}

CGameState::~CGameState()
{
    // Copies end here as well, and the end of one must not clear the pointer to the real state.
    if (g_lpGameState == this)
        g_lpGameState = nullptr;
}

void CGameState::Reset(int32_t gameType)
{
    // The remaining tallies become 0.
    m_BroodTallies = {0, 1};
    m_nMissionSkin = 0;
    m_nCampaignStage = 0;
    m_UsedMaps = {};
    m_UsedHives = {};
    m_FollowUps = {1, 17, 14};
    m_InterfaceState = {};
    // 0 would not do here, as -1 is what marks an empty place.
    m_MissionItems.fill(-1);
    for (int member = 0; member < MEMBERS; member++)
        m_Kits[member].Reset(member);
    m_nMissionCount = 0;
    m_nMissionsWon = 0;
    m_bSkinAdvances = 0;
    m_nMissionResult = m_nKills = 0;
    // Squad games have no host to choose rules, so endless ammunition is switched off and friendly
    // fire on. In other games these options and the time of day stay as they were.
    if (IsSquadGame(gameType))
    {
        m_GameOptions[6] = 0;
        m_GameOptions[8] = 1;
        m_nTimeOfDay = 3;
    }
    m_TeamPoints = {};
    m_ArtifactsPlaced = {};
    m_CrashItemsPlaced = {};
    m_SquadSettings = {};
    m_bMustLeave = 1;
}

std::span<int32_t> CGameState::UsedMaps(int locationKind)
{
    // The span looks into m_UsedMaps itself, so writing to it marks a map as played. It is cut to
    // the size of the pool: kind 11 gets 9 entries of a row of 30.
    for (size_t pool = 0; pool < MAP_POOLS.size(); pool++)
        if (MAP_POOLS[pool].locationKind == locationKind)
            return std::span(m_UsedMaps[pool]).first(MAP_POOLS[pool].maps);
    return {};
}

void CGameState::SetGameName(std::string_view name)
{
    m_szGameName = name;
    m_szSaveFolder = "saveGames/" + m_szGameName + "/";
    m_szReplayFolder = "Replays/" + m_szGameName + "/";
}

void CGameState::Save(ByteWriter& out) const
{
    const FieldWriter pass{out};
    PassMission(pass, *this);
    PassMaps(pass, *this);
    PassMapPools(pass, *this);
    for (const KitRecord& kit : m_Kits)
        kit.Save(out);
    PassCampaign(pass, *this);
    out.F32(m_fUnspentExperience);
    // The events and the brood value are already in PassCampaign; the layout holds them twice, and
    // Load has to read both.
    PassRecentEvents(pass, *this);
    pass(m_nBroodValue);
    for (const auto& profile : m_ExperienceProfiles)
        PassAll(pass, profile);
}

bool CGameState::Load(ByteReader& in, int version)
{
    if (!IsWithin(version, 24, BLOCK_VERSION))
        return false;

    // Starting from a copy keeps what neither the block nor Reset touches, such as names and
    // folders. What Reset sets but the block lacks, such as the kills, goes back to its starting
    // value.
    CGameState loaded(*this);
    loaded.Reset(); // older blocks lack some of it
    // Reset leaves the profiles alone, so those of the current campaign would otherwise remain for
    // members the block does not cover.
    for (auto& profile : loaded.m_ExperienceProfiles)
        profile.fill(-1);
    const FieldReader pass{in};
    PassMission(pass, loaded);
    // Older blocks go straight on to the pools; hives, follow-ups and the maps beyond 25 then keep
    // the values from Reset.
    if (version > 26)
        PassMaps(pass, loaded);
    PassMapPools(pass, loaded);
    // Version 24 has kits for 16 members. The other eight stay as Reset made them and have to pass
    // IsSound, too.
    for (int member = 0; member < (version == 24 ? 16 : MEMBERS); member++)
        loaded.m_Kits[member].Load(in);
    PassCampaign(pass, loaded);
    loaded.m_fUnspentExperience = in.F32();
    // Clears the list before it reads, so this second copy replaces the one from PassCampaign
    // instead of adding to it.
    PassRecentEvents(pass, loaded);
    pass(loaded.m_nBroodValue);
    for (int member = 0; member < (version < 29 ? 16 : MEMBERS); member++)
        PassAll(pass, loaded.m_ExperienceProfiles[member]);
    // Asked once after all the reading; until here only the copy has changed, so a failure costs
    // nothing but the position of the reader.
    if (!in.Ok() || !IsSound(loaded))
        return false;
    *this = loaded;
    return true;
}
