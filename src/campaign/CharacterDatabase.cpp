/*
 * Holds the records of creatures, people, weapons and equipment and finds them by id. The
 * constructor loads them, adds places for recruits, adjusts the numbers, builds the indexes and
 * only then publishes itself in g_lpCharacterDatabase. Lookups go through the indexes, which hold
 * positions in the vectors, so a change of ids or of the order of records calls for a new index.
 * Items are looked up as weapons first and as equipment otherwise.
 */
#include "campaign/CharacterDatabase.h"

#include "campaign/ItemNumber.h"

#include <algorithm>

CCharacterDatabase* g_lpCharacterDatabase = nullptr;

namespace
{

constexpr int LAST_RECRUIT = 31;
constexpr int FIRST_SKILL = 23;

template <class Record>
void BuildIndex(std::array<int32_t, CCharacterDatabase::IDS>& index, const std::vector<Record>& records)
{
    // Ids outside 0 to 255 get no entry, and of two records with the same id the later one is
    // found.
    index.fill(-1);
    for (size_t i = 0; i < records.size(); i++)
        if (records[i].m_nId >= 0 && records[i].m_nId < CCharacterDatabase::IDS)
            index[records[i].m_nId] = static_cast<int32_t>(i);
}

template <class Record>
Record* Find(const std::array<int32_t, CCharacterDatabase::IDS>& index, std::vector<Record>& records, int id)
{
    // The id is checked before it is used as an index. The pointer lasts only until the vector
    // grows.
    return id >= 0 && id < CCharacterDatabase::IDS && index[id] >= 0 ? &records[index[id]] : nullptr;
}

// Of the equipment of class 31, which missions are about, only what a soldier can carry home has a picture.
bool HasIcon(const EquipmentRecord& equipment)
{
    constexpr int WITH_ICON[] = {GEAR_SUPPLIES, GEAR_74, GEAR_BROOD_HEART, GEAR_UPLINK, GEAR_GREEN_CANISTER,
        GEAR_KEY, GEAR_BOX_OF_SAMPLES, GEAR_PRAYER_STONE};
    const int id = equipment.m_nId;
    // Mission items need an id in the range or in the list; other equipment needs only a class
    // other than 0.
    if (equipment.m_nClass == ITEM_OF_MISSION)
        return (id >= GEAR_MEDICAL_REPORT && id <= GEAR_SMALL_STATUE) ||
               std::ranges::count(WITH_ICON, id) > 0;
    return equipment.m_nClass != 0;
}

FramePtr LoadIcon(std::string_view folder, std::string_view kind, int id)
{
    return LoadImageFromDir(folder, std::string(kind) + std::to_string(id) + ".spr");
}

} // namespace

CCharacterDatabase::CCharacterDatabase(int32_t gameType)
{
    LoadStats(gameType);
    AddRecruits();
    // Runs after AddRecruits, so the recruits' places are changed too. A health of 120 becomes
    // 240, and that is also the maximum.
    for (MemberRecord& member : m_Members)
    {
        member.m_nHealth *= 2;
        member.m_nMaxHealth = member.m_nHealth;
        member.m_nSkill = FIRST_SKILL;
    }
    for (EquipmentRecord& equipment : m_Equipment)
        if (equipment.m_nClass == ITEM_MEDICINE)
            equipment.m_nAmount *= 2;
    BuildIndex(m_CreatureIndex, m_Creatures);
    BuildIndex(m_MemberIndex, m_Members);
    BuildIndex(m_WeaponIndex, m_Weapons);
    BuildIndex(m_EquipmentIndex, m_Equipment);
    LinkAmmunition();
    LoadTexts();
    g_lpCharacterDatabase = this;
}

CCharacterDatabase::~CCharacterDatabase()
{
    // A new database may be built before the old one goes; the pointer is then already the new
    // one's and must stay.
    if (g_lpCharacterDatabase == this)
        g_lpCharacterDatabase = nullptr;
}

// Places of the roster that the campaign's recruits will fill.
void CCharacterDatabase::AddRecruits()
{
    for (int id = FILE_CHARACTERS + 1; id <= LAST_RECRUIT; id++)
    {
        if (std::ranges::count(m_Members, id, &MemberRecord::m_nId) != 0)
            continue; // teams that fight each other bring people for all places
        MemberRecord& recruit = m_Members.emplace_back(NewMember());
        recruit.m_nId = id;
        recruit.m_bRecruit = 1;
    }
}

void CCharacterDatabase::LinkAmmunition()
{
    for (EquipmentRecord& equipment : m_Equipment)
        for (const WeaponRecord& weapon : m_Weapons)
            if (weapon.Fires(equipment.m_nId))
            {
                equipment.m_nLinkedWeapon = weapon.m_nId;
                equipment.m_nLinkedClass = weapon.m_nClass;
            }
}

std::string MemberRecord::PortraitName() const
{
    constexpr int NUMBERS[] = {3, 5, 1, 6, 2, 7, 4, 8}; // of those with faces of their own
    // Character 1 gets char3 and character 8 gets char8. Recruits and higher numbers share one
    // picture for each sex.
    if (!m_bRecruit && m_nId >= 1 && m_nId <= std::ssize(NUMBERS))
        return "char" + std::to_string(NUMBERS[m_nId - 1]);
    return m_bMale ? "genmale" : "genfemale";
}

void CCharacterDatabase::LoadIcons()
{
    for (WeaponRecord& weapon : m_Weapons)
        weapon.m_lpIcon = LoadIcon("Data/Graphics/16-Bit/New Interface/Weapons", "weapon", weapon.m_nId);
    for (EquipmentRecord& equipment : m_Equipment)
        if (HasIcon(equipment))
            equipment.m_lpIcon =
                LoadIcon("Data/Graphics/16-Bit/New Interface/Equipment", "equipment", equipment.m_nId);
}

void CCharacterDatabase::NumberRosterSlots()
{
    for (size_t i = 0; i < m_Members.size() && i < FILE_CHARACTERS; i++)
        m_Members[i].m_nId = static_cast<int32_t>(i + 1);
    // Without this, lookups would still go by the old numbers.
    BuildIndex(m_MemberIndex, m_Members);
}

CreatureStatRecord* CCharacterDatabase::GetCreatureById(int id)
{
    return Find(m_CreatureIndex, m_Creatures, id);
}
MemberRecord* CCharacterDatabase::GetMemberById(int id)
{
    return Find(m_MemberIndex, m_Members, id);
}
WeaponRecord* CCharacterDatabase::GetWeaponById(int id)
{
    return Find(m_WeaponIndex, m_Weapons, id);
}
EquipmentRecord* CCharacterDatabase::GetEquipmentById(int id)
{
    return Find(m_EquipmentIndex, m_Equipment, id);
}

bool CCharacterDatabase::IsWeaponOfClass(int id, int itemClass)
{
    const WeaponRecord* weapon = GetWeaponById(id);
    // If weapon 5 has class 2, then 5 with class 2 is that weapon, and 5 with another class is
    // looked up as equipment.
    return weapon && weapon->m_nClass == itemClass;
}

int32_t CCharacterDatabase::GetItemWeight(int id, int itemClass)
{
    // A yes also proves that the record exists, so the pointer needs no test of its own.
    if (IsWeaponOfClass(id, itemClass))
        return GetWeaponById(id)->m_nWeight;
    const EquipmentRecord* equipment = GetEquipmentById(id);
    return equipment ? equipment->m_nWeight : 0;
}

std::string CCharacterDatabase::GetItemName(int id, int itemClass)
{
    if (IsWeaponOfClass(id, itemClass))
        return GetWeaponById(id)->m_szName;
    const EquipmentRecord* equipment = GetEquipmentById(id);
    return equipment ? equipment->m_szName : std::string();
}

// The record keeps the picture; the caller only borrows it. Before LoadIcons has run there is
// none.
const SpriteFrame* CCharacterDatabase::GetItemIcon(int id, int itemClass)
{
    if (IsWeaponOfClass(id, itemClass))
        return GetWeaponById(id)->m_lpIcon.get();
    const EquipmentRecord* equipment = GetEquipmentById(id);
    return equipment ? equipment->m_lpIcon.get() : nullptr;
}

std::string CCharacterDatabase::BuildGeneratedName(uint16_t code) const
{
    // The top bit picks the list of first names, the next seven the name and the low eight the
    // surname. Code 0x8305 uses list 0; with 50 names there, 0x300 is 768 and 768 % 50 gives name
    // 18, and the surname comes from 5.
    const bool firstList = (code & 0x8000) != 0;
    const std::vector<std::string>& firstNames = m_NameLists[firstList ? 0 : 1];
    const std::vector<std::string>& surnames = m_NameLists[2];
    std::string name;
    // An empty list is passed over, as the remainder would divide by zero.
    if (!firstNames.empty())
        name = firstNames[(code & 0x7F00) % firstNames.size()] + ' ';
    if (!surnames.empty())
        name += surnames[(code & 0xFF) % surnames.size()];
    return name;
}
