#pragma once

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "services/Random.h"

#include <array>
#include <cstdint>
#include <span>
#include <vector>

// --- Time, in ticks of CGameState::m_nStrategicClock.

constexpr int32_t MINUTE = 24;
constexpr int32_t HOUR = 60 * MINUTE;
constexpr int32_t DAY = 24 * HOUR;
constexpr int32_t NEVER = 2147483647;

// --- The last three of the eight stages, 0 to 7.

constexpr int32_t STAGE_OF_LAIRS = 5; // the brood spreads instead of attacking
constexpr int32_t STAGE_OF_HIVES = 6;
constexpr int32_t STAGE_OF_THE_MIND = 7;

// --- The city. x counts columns, y rows.

constexpr int CITY_WIDTH = 48;
constexpr int CITY_HEIGHT = 32;

struct CityCell
{
    int32_t x = -1;
    int32_t y = -1;
    bool operator==(const CityCell&) const = default;
};

constexpr bool IsInCity(CityCell cell)
{
    return cell.x >= 0 && cell.x < CITY_WIDTH && cell.y >= 0 && cell.y < CITY_HEIGHT;
}

constexpr int32_t SquaredDistance(CityCell a, CityCell b)
{
    return (a.x - b.x) * (a.x - b.x) + (a.y - b.y) * (a.y - b.y);
}

// One value a cell, stored column by column: grid[{x, y}].
template <class T> class CityGrid
{
public:
    T& operator[](CityCell cell) { return m_Cells[cell.x * CITY_HEIGHT + cell.y]; }
    const T& operator[](CityCell cell) const { return m_Cells[cell.x * CITY_HEIGHT + cell.y]; }
    void Fill(const T& value) { m_Cells.fill(value); }
    bool operator==(const CityGrid&) const = default;

    std::array<T, size_t{CITY_WIDTH} * CITY_HEIGHT> m_Cells{};
};

// States of CCampaign::m_BroodGrid. With each growth cycle a state moves on to the next: spreading brood to
// BROOD_HELD, a lair to LAIR_MATURE, cleared ground down to BROOD_FREE.
enum BroodState : int32_t
{
    BROOD_FREE = 0,
    BROOD_SPREADING = 1, // to 3
    BROOD_HELD = 4,
    LAIR_NEW = 5, // 6 and 7 grown, but not ready to spread
    LAIR_GROWN = 6,
    LAIR_MATURE = 8,
    CLEARED_LAST = 9, // free with the next cycle
    CLEARED_FIRST = 13,
};

enum CitySiteKind : int32_t
{
    SITE_HQ = 0,
    SITE_LAB = 1,
    SITE_FCP = 2, // forward command post
    SITE_UPLINK = 3,
    SITE_NONE = 4, // lost, or never there
    SITE_FUNDING = 5,
};

struct CitySite
{
    CityCell Cell() const { return {m_nX, m_nY}; }
    bool operator==(const CitySite&) const = default;

    int32_t m_nX = -1;
    int32_t m_nY = -1;
    int32_t m_nKind = SITE_NONE; // CitySiteKind
    int32_t m_bActive = 0;
};

// A job on the city map.
struct CityMission
{
    bool IsFree() const { return m_nX == -1; }
    CityCell Cell() const { return {m_nX, m_nY}; }
    bool operator==(const CityMission&) const = default;

    int32_t m_nX = -1;
    int32_t m_nY = -1;
    int32_t m_nMission = -1;
    int32_t m_nLocationKind = -1; // LevelType
    int32_t m_nSite = 0;          // of an attacked HQ: its place in the table of sites + 1
    int32_t m_nDeadline = 0;
    int32_t m_nStart = 0; // not shown before
    int32_t m_nMinimumSquad = 4;
    int32_t m_bMoving = 0; // a convoy: one row further every 540 ticks
};

// The brood's way to one of the sites. It may strike once a day, until somebody clears its source.
struct BroodAttack
{
    CityCell Source() const { return {m_nX, m_nY}; }
    CityCell Target() const { return {m_nTargetX, m_nTargetY}; }
    bool operator==(const BroodAttack&) const = default;

    int32_t m_nX = -1;
    int32_t m_nY = -1;
    int32_t m_nTargetX = -1;
    int32_t m_nTargetY = -1;
    int32_t m_nType = 0;
    int32_t m_nTime = 0;   // of day
    int32_t m_nActive = 0; // BroodAttackState
    int32_t m_bLate = 0;   // launched after the second stage had begun
};
enum BroodAttackState : int32_t
{
    ATTACK_FINISHED = 0,
    ATTACK_RUNNING = 1,
    ATTACK_KNOWN = 2, // has struck, or cannot any more: the player may go for its source
};

// One of the eight hives that the last but one stage is about. 0 to 2 are portal hives, 3 to 5 breeding
// hives, 6 and 7 plague hives.
struct HiveObjective
{
    CityCell Cell() const { return {m_nX, m_nY}; }
    bool operator==(const HiveObjective&) const = default;

    int32_t m_nX = -1;
    int32_t m_nY = -1;
    int32_t m_nValue = 0;  // once met: 1 for a portal hive, 2 for another
    int32_t m_nActive = 0; // HiveState
    int32_t m_bDone = 0;
};
enum HiveState : int32_t
{
    HIVE_NONE = 0, // the city had no room for it
    HIVE_PLACED = 1,
    HIVE_KNOWN = 2, // the player knows what it is
};

// A file that the headquarters point out as new.
struct NewFile
{
    bool operator==(const NewFile&) const = default;

    int32_t m_nTab = 0;
    int32_t m_nEntry = 0;
};

// --- The campaign.

// The war for the city, between the missions: all that is saved of it beside the roster and CGameState. A
// plain value, so that a copy can be kept and put back.
class CCampaign
{
public:
    static constexpr int SITES = 15;
    static constexpr int MISSIONS = 12;
    static constexpr int OWN_MISSION = 11; // the slot of ambushes and of what the player sets out for himself
    static constexpr int MAX_ATTACKS = 32;
    static constexpr int MAX_RECRUITS = 32;
    static constexpr int MAX_NEWS_WORDS = 128;
    static constexpr int MAX_NEW_FILES = 32;
    static constexpr int HIVES = 8;
    static constexpr int ITEM_KINDS = 512;

    // One number for each kind of item: the weapons in the order of the database, then the equipment.
    using ItemTable = std::array<int32_t, ITEM_KINDS>;
    // By item id.
    using StockTable = std::array<int32_t, CCharacterDatabase::IDS>;
    using KitList = decltype(KitRecord::m_Items);

    bool operator==(const CCampaign&) const = default;

    // The slot of the job on that cell, -1 for none. What the player set out for himself does not count.
    int FindMissionAt(CityCell cell) const;
    std::span<HiveObjective> PortalHives() { return std::span(m_Hives).first(3); }

    // Random numbers that belong to the campaign; see CampaignSeedScope and MomentSeed.
    uint32_t m_nCampaignSeed = 0;

    // Progress. CGameState::m_nCampaignStage is the stage as the last mission was set up in it.
    int32_t m_nStage = 0;           // 0 to 7
    int32_t m_nStageCounter = 0;    // missions, in stage 5 days
    int32_t m_nVictoryPoints = 0;   // the brood's
    int32_t m_bCountsVictories = 1; // 0: missing a mission costs nothing
    int32_t m_nWholeDay = 0;        // the last day that was accounted for when the HQ was entered

    // The map.
    CityGrid<int32_t> m_Tiles;
    CityGrid<int32_t> m_BroodGrid;  // BroodState
    CityGrid<uint8_t> m_Highlights; // 1 around places that were won back
    CityGrid<int32_t>
        m_TravelDistances; // from the command post: 1024 a brood cell, 1 any other; see CitySites.h
    std::array<CitySite, SITES> m_Sites;
    uint32_t m_nKnownSites = 0; // a bit for each that stood when the player last saw the map
    int32_t m_nScrollX = 0;     // pixels
    int32_t m_nScrollY = 0;

    // The brood.
    std::vector<BroodAttack> m_Attacks; // at most MAX_ATTACKS
    int32_t m_nPreferredTarget = -1;    // CitySiteKind; -1: none
    std::array<HiveObjective, HIVES> m_Hives;
    int32_t m_nHivesLeft = 0; // when the last crash was reported

    // Missions.
    std::array<CityMission, MISSIONS> m_Missions;
    std::array<int32_t, 4> m_RecentMissions{-1, -1, -1, -1}; // numbers, the newest first
    int32_t m_nAttendedMission = -1;                         // a slot, which then never expires
    int32_t m_nMissionSlot = -1;                             // of the mission being played
    int32_t m_bInterrupted = 0;                              // an ambush came before the mission of ...
    int32_t m_nInterruptedSlot = -1;                         // also when the ambush was beaten just now
    CityCell m_LastMissed;
    int32_t m_nSequence = -1;                 // 0 from stage 5 until the key of the lairs is found
    std::array<int32_t, 5> m_SpecimenTries{}; // Initiate, Satyr, Spawn, Titan, Kindred; at most 6 each
    int32_t m_nClockSpeed = 1;                // steps a pass

    // News for the player. A number below 128 stands alone, one below 256 is followed by x and y, a higher
    // one ends the campaign and stands alone.
    std::vector<int32_t> m_News; // at most MAX_NEWS_WORDS

    // Things.
    StockTable m_WeaponStock{};
    StockTable m_EquipmentStock{};
    ItemTable m_ItemAvailability = Filled(-1); // in the supply depot; -1: not to be had yet
    ItemTable m_StockOrders{};                 // not settled yet: ordered above 0, handed back below
    ItemTable m_OrderedItems{};                // come with the next supply mission
    ItemTable m_FoundCache{};                  // waits for the player's decision
    int32_t m_nFoundCacheExcess = 0;           // weight for which the budget has no room
    int32_t m_nSupplyReports = 0;
    int32_t m_bSuppliesHalted = 0;

    // People.
    std::array<KitList, CGameState::MEMBERS> m_RememberedKits{};
    std::vector<MemberRecord> m_Recruits;                  // who wait to be hired, at most MAX_RECRUITS
    std::array<int32_t, CGameState::MEMBERS> m_Uniforms{}; // which of their sex's those have who were hired

    // The personnel files: 1 for those that may be read.
    std::array<uint8_t, 53> m_IntelligenceFiles = Opened<53>(27);
    std::array<uint8_t, 16> m_CreatureFiles = Opened<16>(1);
    std::vector<NewFile> m_NewFiles; // at most MAX_NEW_FILES
    int32_t m_bFileOfTheDay = 0;     // today's new file has come

private:
    static constexpr ItemTable Filled(int32_t value)
    {
        ItemTable table{};
        table.fill(value);
        return table;
    }
    template <size_t FILES> static constexpr std::array<uint8_t, FILES> Opened(int count)
    {
        std::array<uint8_t, FILES> files{};
        for (int i = 0; i < count; i++)
            files[i] = 1;
        return files;
    }
};

// The one campaign; set by its owner.
extern CCampaign* g_lpCampaign;

// --- Chance.

// What draws from the game's generator in the same moment of a campaign.
enum CampaignMoment : uint32_t
{
    MOMENT_CLOCK_STEP,
    MOMENT_SET_UP,
    MOMENT_DEBRIEFING,
    MOMENT_SETTLEMENT,
    MOMENT_DECISION,
};
// For the GameRandScope around a clock step, the set-up or the settlement of a mission. What happens then
// depends on the campaign and its clock alone: neither on the clock's speed nor on what a mission has drawn.
uint32_t MomentSeed(CampaignMoment moment);

// Draws inside its life continue the campaign's own sequence and leave the game's as it was.
class CampaignSeedScope
{
public:
    CampaignSeedScope() : m_Scope(g_lpCampaign->m_nCampaignSeed) {}
    ~CampaignSeedScope() { g_lpCampaign->m_nCampaignSeed = GetGameRandState(); }
    CampaignSeedScope(const CampaignSeedScope&) = delete;
    CampaignSeedScope& operator=(const CampaignSeedScope&) = delete;

private:
    GameRandScope m_Scope;
};

// --- The headquarters' screen.

// Tiles, brood, sites or highlights have changed. The campaign says so, the screen that draws them takes
// note.
extern bool g_bCityMapOutdated;
