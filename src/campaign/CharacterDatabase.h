#pragma once

#include "campaign/GameState.h"
#include "display/ImageFile.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// What the files know of creatures, people, weapons and equipment. Fields without a rule of their own keep
// the numbers of the file.

struct CreatureStatRecord
{
    int32_t m_nId = -1;
    int32_t m_nWord1 = 0;
    int32_t m_nAccuracy = 0; // per cent
    int32_t m_nHealth = 0;
    int32_t m_nHealthMultiplier = 0; // civilians do without it
    int32_t m_nRangeClass = 0;       // 0 and 1: 256, 2: 384, 3: 576 world units
    std::array<int32_t, 2> m_LastWords{};
    std::string m_szName; // at most 29 characters
};

// A soldier of the roster, or a recruit who waits to be hired.
struct MemberRecord
{
    // Return times of somebody who is not away on leave.
    static constexpr int32_t NO_RETURN = 2147483647;
    static constexpr int32_t AT_THE_MIND = 2147483646; // went ahead and waits there for the last battle
    static constexpr size_t LONGEST_NAME = 29;
    static constexpr size_t LONGEST_NICKNAME = 8;

    std::string PortraitName() const; // of the picture's file
    bool IsPresent() const
    {
        return m_bHired || (m_nReturnTime != NO_RETURN && m_nReturnTime != AT_THE_MIND);
    }
    bool operator==(const MemberRecord&) const = default;

    int32_t m_nId = -1;          // the character number; the roster's place is one less
    int32_t m_nAccuracy = -1;    // these three skills are per cents
    int32_t m_nConcealment = -1; // chance to escape a creature's notice
    int32_t m_nThirdSkill = -1;
    int32_t m_nHealth = -1; // 255 is 100 per cent, 510 the most
    int32_t m_nView = -1;
    int32_t m_nSpeciality = -1; // 1 to 8, or 9 to 13 for the weapon classes 1 to 5
    int32_t m_nSkill = -1;      // per cent, in the speciality
    std::string m_szName;
    std::string m_szNickname;
    int32_t m_bMale = 0;
    int32_t m_bHired = 0;
    int32_t m_bRecruit = 0;
    int32_t m_nVoiceBase = -1; // number of the voice's first sound effect
    int32_t m_nMaxHealth = -1;
    int32_t m_nStatus = 0; // 4 on leave
    int32_t m_nPicture = 0;
    int32_t m_nPowerKind = 0; // 0 confuse, 1 control, 2 displace, 4 assault
    int32_t m_nPowerSetting = 0;
    std::array<int32_t, 3> m_PowerEnergy{};
    int32_t m_bSpecialityUsed = 0;
    int32_t m_bLeaveTaken = 0;
    int32_t m_nReturnTime = NO_RETURN; // on the strategic clock
    int32_t m_nRankBase = 0;
};

// Someone whom nothing is known of yet but the power that sleeps in everybody.
MemberRecord NewMember();

struct WeaponRecord
{
    KitItem AsItem() const { return {static_cast<uint8_t>(m_nClass), static_cast<uint8_t>(m_nId)}; }
    bool Fires(int equipment) const { return std::ranges::count(m_AmmoIds, equipment) > 0; }

    int32_t m_nId = -1;
    int32_t m_nClass = 0;
    int32_t m_nWord2 = -1;
    std::array<int32_t, 3> m_AmmoIds{-1, -1, -1}; // equipment that it fires, the preferred first
    int32_t m_nRangeClass = -1;                   // 1: 256, 2: 384, 3: 576 world units
    int32_t m_nExtraDamage = -1;                  // on top of the ammunition's
    int32_t m_nWeight = -1;
    int32_t m_nAccuracy = -1;
    int32_t m_nNoise = -1;       // 1 silenced to 4
    int32_t m_nBurstLength = -1; // 1 to 20 shots
    int32_t m_nLastWord = -1;
    std::string m_szName; // at most 45 characters
    std::string m_szDescription;
    FramePtr m_lpIcon;
};

// Magazines, throwables, medicine, armour, devices: everything that is no gun.
struct EquipmentRecord
{
    KitItem AsItem() const { return {static_cast<uint8_t>(m_nClass), static_cast<uint8_t>(m_nId)}; }
    // Asked of ammunition: it comes and goes with its gun.
    bool IsBuiltIn() const { return m_nClass == ITEM_OF_MISSION; }

    int32_t m_nId = -1;
    int32_t m_nClass = 0;
    int32_t m_nCapacity = -1;  // rounds, uses or points of armour
    int32_t m_nRange = -1;     // in cells
    int32_t m_nBoostTime = -1; // in units of 20 turns
    int32_t m_nWeight = -1;
    int32_t m_nAmount = -1; // health that one use restores; ammunition with 1 tears and throws
    int32_t m_nDamage = -1;
    int32_t m_nWord8 = -1;
    int32_t m_nPellets = -1; // the damage above is already that of all of them
    std::string m_szName;    // at most 45 characters
    std::string m_szDescription;
    FramePtr m_lpIcon;
    int32_t m_nLinkedWeapon = -1; // a weapon that fires it
    int32_t m_nLinkedClass = 0;
};

// The people and things of a campaign. It is made anew for a new campaign and before one is loaded; in
// between the records change with what happens to their owners.
class CCharacterDatabase
{
public:
    static constexpr int IDS = 256;
    static constexpr int FILE_CHARACTERS = 8; // those with names, faces and voices of their own

    explicit CCharacterDatabase(int32_t gameType = GAME_SINGLE);
    ~CCharacterDatabase();
    CCharacterDatabase(const CCharacterDatabase&) = delete;
    CCharacterDatabase& operator=(const CCharacterDatabase&) = delete;

    void LoadIcons();
    // Gives the first eight records the numbers 1 to 8, whoever they hold.
    void NumberRosterSlots();

    // Null for an id that has no record.
    CreatureStatRecord* GetCreatureById(int id);
    MemberRecord* GetMemberById(int id);
    WeaponRecord* GetWeaponById(int id);
    EquipmentRecord* GetEquipmentById(int id);

    // Weapons and equipment number their ids apart. An item is a weapon if that id's weapon has its class.
    bool IsWeaponOfClass(int id, int itemClass);
    int32_t GetItemWeight(int id, int itemClass); // 0 for an item without a record
    std::string GetItemName(int id, int itemClass);
    const SpriteFrame* GetItemIcon(int id, int itemClass); // or null

    // "First name surname"; each code always gives the same one.
    std::string BuildGeneratedName(uint16_t code) const;

    std::vector<CreatureStatRecord> m_Creatures;
    std::vector<MemberRecord> m_Members;
    std::vector<WeaponRecord> m_Weapons;
    std::vector<EquipmentRecord> m_Equipment;

private:
    using Index = std::array<int32_t, IDS>; // from id to record; -1: none

    void LoadStats(int32_t gameType);
    void AddRecruits();
    void LinkAmmunition();
    void LoadTexts();
    void LoadCharacterNames();
    void LoadItemTexts(std::string_view path, int itemClass);
    void LoadNameLists();

    Index m_CreatureIndex{};
    Index m_MemberIndex{};
    Index m_WeaponIndex{};
    Index m_EquipmentIndex{};
    std::array<std::vector<std::string>, 3> m_NameLists; // two of first names, one of surnames
};

// The one database; set by its constructor.
extern CCharacterDatabase* g_lpCharacterDatabase;
