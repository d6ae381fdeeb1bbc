#pragma once

#include <array>
#include <cstdint>
#include <string>

class ByteReader;
class ByteWriter;

// Weapons and equipment share these classes.
enum ItemClass : int
{
    ITEM_PISTOL = 1,
    ITEM_RIFLE = 2,
    ITEM_HEAVY_GUN = 3,
    ITEM_LAUNCHER = 4,
    ITEM_GRENADE = 5,
    ITEM_ARMOUR = 6,
    ITEM_MAGAZINE = 7,
    ITEM_TOOL = 8,
    ITEM_MEDICINE = 9,
    ITEM_DEVICE = 11, // also the guns that are grown
    ITEM_CANISTER = 12,
    ITEM_CARGO = 30,
    ITEM_OF_MISSION = 31, // also ammunition that is built into its gun
};
// Whether things of that class can be stored and taken along. Those above it belong to a mission.
constexpr bool IsClassOfKits(int itemClass)
{
    return itemClass > 0 && itemClass < 30;
}

struct KitItem
{
    uint8_t m_nClass = 0;
    uint8_t m_nId = 0;
    bool operator==(const KitItem&) const = default;
};

// How a member fares, as KitRecord::m_nStatus.
enum MemberStatus : int32_t
{
    STATUS_AT_HOME = 0,
    STATUS_ON_MISSION = 3,
    STATUS_DEAD = 4,
    STATUS_GONE_AHEAD = 5, // through the portal, to the Mind
    STATUS_ON_LEAVE = 7,
};

// What a soldier has done for his team.
enum TeamTally
{
    TALLY_POINTS,
    TALLY_HUNTERS_SHOT, // by the runner
    TALLY_RUNNERS_SHOT,
    TALLY_FLAGS_RETURNED,
    TALLY_POSTS_TAKEN,
    TALLY_FLAGS_CAPTURED,
    TALLY_SOLDIERS_SHOT,
};

// What one member of the roster takes along, and what else of the member travels with the kit.
struct KitRecord
{
    static constexpr int MAX_ITEMS = 62; // the last one stays empty and ends the list
    static constexpr size_t STORED_SIZE = 264;

    void Reset(int member); // empty, for the member of that place, 0 to 23
    void Save(ByteWriter& out) const;
    void Load(ByteReader& in);

    int32_t m_bFemale = 0;
    int32_t m_nVoiceSetBase = 352;
    int32_t m_nCarried = 0;
    int32_t m_bOnMission = 0;
    int32_t m_bLocal = 0; // the player of this machine gives the orders
    int32_t m_nTeam = 8;  // counted from 1; 8: none yet
    int32_t m_nCarriedToo = 0;
    int32_t m_bRunner = 0; // whom the others hunt, in missions 74 and 75
    int32_t m_nStatus = STATUS_AT_HOME;
    int32_t m_nShotsFired = 0; // these three in the mission
    int32_t m_nShotsHit = 0;
    int32_t m_nKills = 0;
    std::array<int32_t, 8> m_TeamScores{}; // by TeamTally
    uint16_t m_nOwner = 0;                 // player
    std::array<KitItem, MAX_ITEMS> m_Items{};
    std::array<KitItem, 3> m_QuickItems{}; // class and id 255: none
    uint8_t m_nSquadSlot = 0;              // counted from 1
    std::string m_szTexture;               // of the member's model, at most 39 characters
    std::string m_szNickname;              // at most 9 characters
};
