/*
 * Loads the base numbers of weapons, members, equipment and creatures from a binary file picked by
 * the game type. LoadStats first turns each name that is not empty into a record, then walks the
 * same lists again to fill in the numbers, so the count and order of the names decide how the rest
 * of the file is read. Everything goes into local lists, which replace those of the database only
 * once the reader has come through without running short.
 */
#include "campaign/CharacterDatabase.h"

#include "platform/Files.h"
#include "services/ByteReader.h"
#include "services/Random.h"
#include "services/Report.h"

#include <algorithm>

namespace
{

constexpr size_t SHORTEST_FILE = 1000;
constexpr int NAME_ROWS = 500;
constexpr size_t NAME_SIZE = 30;

// Rules multiply two of these numbers at most: that always fits.
int32_t ReadWord(ByteReader& in)
{
    // At the limits 30000 * 30000 is 900 million, which fits into 32 bits; a third such factor
    // would overflow.
    return std::clamp(in.I32(), -30000, 30000);
}

void ReadWords(ByteReader& in, std::initializer_list<int32_t*> words)
{
    // The order of the pointers is the order in the file, so swapping two of them swaps their
    // values.
    for (int32_t* word : words)
        *word = ReadWord(in);
}

void ReadCreature(ByteReader& in, CreatureStatRecord& creature)
{
    ReadWords(in, {&creature.m_nId, &creature.m_nWord1, &creature.m_nAccuracy, &creature.m_nHealth,
                      &creature.m_nHealthMultiplier, &creature.m_nRangeClass, &creature.m_LastWords[0],
                      &creature.m_LastWords[1]});
}

void ReadMember(ByteReader& in, MemberRecord& member)
{
    ReadWords(in, {&member.m_nId, &member.m_nAccuracy, &member.m_nConcealment, &member.m_nThirdSkill,
                      &member.m_nHealth, &member.m_nView, &member.m_nSpeciality, &member.m_nSkill});
    in.Skip(20);
    member.m_bHired = 1;
}

void ReadWeapon(ByteReader& in, WeaponRecord& weapon)
{
    ReadWords(
        in, {&weapon.m_nId, &weapon.m_nClass, &weapon.m_nWord2, &weapon.m_AmmoIds[0], &weapon.m_AmmoIds[1],
                &weapon.m_AmmoIds[2], &weapon.m_nRangeClass, &weapon.m_nExtraDamage, &weapon.m_nWeight,
                &weapon.m_nAccuracy, &weapon.m_nNoise, &weapon.m_nBurstLength, &weapon.m_nLastWord});
}

void ReadEquipment(ByteReader& in, EquipmentRecord& equipment)
{
    ReadWords(in, {&equipment.m_nId, &equipment.m_nClass, &equipment.m_nCapacity, &equipment.m_nRange,
                      &equipment.m_nBoostTime, &equipment.m_nWeight, &equipment.m_nAmount,
                      &equipment.m_nDamage, &equipment.m_nWord8, &equipment.m_nPellets});
    in.Skip(4);
    const bool isAmmunition = equipment.m_nClass == ITEM_MAGAZINE || equipment.m_nClass == ITEM_OF_MISSION;
    // Damage is stored already multiplied: 10 with 8 pellets becomes 80. A count of zero or less
    // leaves it as read.
    if (isAmmunition && equipment.m_nPellets > 0)
        equipment.m_nDamage *= equipment.m_nPellets;
}

} // namespace

MemberRecord NewMember()
{
    constexpr int32_t FIRST_RANK = 20;

    MemberRecord member;
    member.m_nRankBase = FIRST_RANK;
    member.m_nPowerKind = GameRand() % 5;
    // 3 is folded into 0, so 0 comes up about twice as often as 1, 2 or 4.
    if (member.m_nPowerKind == 3)
        member.m_nPowerKind = 0;
    return member;
}

// The names of all things come first, in four columns that are filled from the top; then the numbers of each
// kind of thing in the same order.
void CCharacterDatabase::LoadStats(int32_t gameType)
{
    const auto bytes = Platform::ReadFile(
        IsSquadGame(gameType) ? "Data/Misc Data/PelPants.sta" : "Data/Misc Data/MPPants.sta");
    if (!bytes)
        return;
    if (bytes->size() < SHORTEST_FILE)
    {
        DebugPrint("You are trying to load an incorrect stats file");
        return;
    }

    ByteReader in(*bytes);
    std::vector<CreatureStatRecord> creatures;
    std::vector<MemberRecord> members;
    std::vector<WeaponRecord> weapons;
    std::vector<EquipmentRecord> equipment;
    // make runs only for a name that is not empty, so an unused place draws no random number for a
    // member.
    const auto readName = [&in](auto& records, auto&& make)
    {
        const std::string name = in.Text(NAME_SIZE).substr(0, NAME_SIZE - 1);
        if (!name.empty())
            records.emplace_back(make()).m_szName = name;
    };
    for (int row = 0; row < NAME_ROWS; row++)
    {
        readName(weapons, [] { return WeaponRecord(); });
        readName(members, NewMember);
        readName(equipment, [] { return EquipmentRecord(); });
        readName(creatures, [] { return CreatureStatRecord(); });
    }
    in.Skip(4);
    // The kinds follow each other differently here than in the name columns, which run weapons,
    // members, equipment, creatures.
    for (CreatureStatRecord& record : creatures)
        ReadCreature(in, record);
    for (MemberRecord& record : members)
        ReadMember(in, record);
    for (WeaponRecord& record : weapons)
        ReadWeapon(in, record);
    for (EquipmentRecord& record : equipment)
        ReadEquipment(in, record);
    // One check covers all the reads before it; on failure the lists of an earlier load stay as
    // they were.
    if (!in.Ok())
    {
        ReportError("The file of statistics ends too early");
        return;
    }
    m_Creatures = std::move(creatures);
    m_Members = std::move(members);
    m_Weapons = std::move(weapons);
    m_Equipment = std::move(equipment);
}
