/*
 * Adds names, descriptions and voices from text files to records that the database already holds;
 * an id without a record is passed over, so the numbers have to be loaded before LoadTexts runs.
 * Marks in a description are replaced by the record's numbers at load time, and a later change of
 * those numbers does not reach the text. LoadNameLists stands apart: it fills the lists of names
 * and touches no record.
 */
#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"

#include "campaign/TextRecords.h"
#include "services/Archive.h"
#include "services/IniFile.h"

#include <algorithm>

namespace
{

constexpr size_t MAX_NAMES = 139;
constexpr size_t LONGEST_ITEM_NAME = 45;
constexpr size_t LONGEST_DESCRIPTION = 4079;
// SetTexts prints this like any other number, so a mark without a value shows as -123456.
constexpr int32_t NO_VALUE = -123456;

struct ItemTextFile
{
    std::string_view word;
    int itemClass;
};
constexpr ItemTextFile ITEM_TEXT_FILES[] = {{"one", 1}, {"two", 2}, {"three", 3}, {"four", 4}, {"five", 5},
    {"six", 6}, {"seven", 7}, {"eight", 8}, {"nine", 9}, {"ten", 10}, {"eleven", 11}, {"twelve", 12},
    {"thirty", 30}, {"thirtyone", 31}};

// Texts give ranges in cells.
int32_t RangeInCells(int32_t rangeClass)
{
    // Class 2 gives CELLS[1], which is 12; a class outside 1 to 3 has no range to show.
    constexpr int32_t CELLS[] = {8, 12, 18};
    return rangeClass >= 1 && rangeClass <= 3 ? CELLS[rangeClass - 1] : NO_VALUE;
}

// The number that a mark in the description of a weapon stands for.
int32_t DescribedValue(CCharacterDatabase& database, const WeaponRecord& weapon, char mark)
{
    const EquipmentRecord* ammo = database.GetEquipmentById(weapon.m_AmmoIds[0]);
    const EquipmentRecord* otherAmmo =
        weapon.m_AmmoIds[1] > 0 ? database.GetEquipmentById(weapon.m_AmmoIds[1]) : nullptr;
    switch (mark)
    {
    case '1':
        return weapon.m_nAccuracy;
    case '2':
        return ammo ? ammo->m_nCapacity : NO_VALUE;
    case '3':
        return RangeInCells(weapon.m_nRangeClass);
    // The damage of a magazine already includes its pellets, see ReadEquipment: 80 with an extra 5
    // prints as 85.
    case '4':
        return ammo ? ammo->m_nDamage + weapon.m_nExtraDamage : NO_VALUE;
    case '5':
        return otherAmmo ? otherAmmo->m_nCapacity : NO_VALUE;
    case '6':
        return otherAmmo ? otherAmmo->m_nDamage + weapon.m_nExtraDamage : NO_VALUE;
    case '7':
        return ammo ? ammo->m_nBoostTime : NO_VALUE;
    case '8':
        return ammo ? ammo->m_nWeight : NO_VALUE;
    case '9':
        return weapon.m_nWeight;
    default:
        return NO_VALUE;
    }
}

int32_t DescribedValue(CCharacterDatabase&, const EquipmentRecord& equipment, char mark)
{
    // The digits mean something else here than for a weapon. Mark 2 prints the range as stored and
    // mark 3 converts it to cells: a range of 2 gives 2 and 12.
    switch (mark)
    {
    case '1':
        return equipment.m_nCapacity;
    case '2':
        return equipment.m_nRange;
    case '3':
        return RangeInCells(equipment.m_nRange);
    case '4':
        return equipment.m_nDamage;
    case '5':
    case '8':
        return equipment.m_nBoostTime;
    case '7':
        return equipment.m_nAmount;
    case '9':
        return equipment.m_nWeight;
    default:
        return NO_VALUE;
    }
}

template <class Record>
void SetTexts(CCharacterDatabase& database, Record& record, std::string_view name, std::string_view text)
{
    record.m_szName = name.substr(0, LONGEST_ITEM_NAME);
    record.m_szDescription.clear();
    // A star and the character after it are consumed together; a star at the very end has no mark
    // and is kept.
    for (size_t i = 0; i < text.size(); i++)
        if (text[i] == '*' && i + 1 < text.size())
            record.m_szDescription += std::to_string(DescribedValue(database, record, text[++i]));
        else
            record.m_szDescription += text[i];
    // Cut only after the marks are filled in, because a mark of two characters can grow to six, as
    // in -30000.
    record.m_szDescription.resize(std::min(record.m_szDescription.size(), LONGEST_DESCRIPTION));
}

struct Voice
{
    std::string_view tag;
    int32_t male;
    int32_t female;
};
// The first row whose tag occurs in the line wins, so the order counts: a line with both LA and CA
// gets 494 or 849.
constexpr Voice VOICES[] = {{"LA", 494, 849}, {"CA", 423, 778}, {"AA", 352, 707}, {"", 565, 636}};

bool Contains(std::string_view text, std::string_view part)
{
    return text.find(part) != std::string_view::npos;
}

} // namespace

void CCharacterDatabase::LoadTexts()
{
    LoadCharacterNames();
    for (const ItemTextFile& file : ITEM_TEXT_FILES)
        LoadItemTexts("data/levels/text/Class " + std::string(file.word) + " Equipment.txt", file.itemClass);
    LoadNameLists();
}

// Two lines for each: what the voice is chosen by, then the name.
void CCharacterDatabase::LoadCharacterNames()
{
    const DataStreamPtr file = ArchiveOpen("data/levels/text/charnames.txt", "rt");
    std::string_view text = file ? file->Text() : std::string_view();
    for (int id = 1; id <= CGameState::MEMBERS && !text.empty(); id++)
    {
        // Both lines are taken before any test, so a skipped member still uses up its pair and the
        // next id meets its own lines.
        const std::string_view tags = TakeLine(text);
        const std::string_view name = TakeLine(text).substr(0, MemberRecord::LONGEST_NAME);
        MemberRecord* member = GetMemberById(id);
        if (!member || member->m_bRecruit || name.empty())
            continue;
        member->m_bMale = !Contains(tags, "//F");
        const Voice& voice =
            *std::ranges::find_if(VOICES, [&](const Voice& v) { return Contains(tags, v.tag); });
        member->m_nVoiceBase = member->m_bMale ? voice.male : voice.female;
        member->m_szName = name;
        // The last word of the name: "Big Red" gives "Red". Without a space rfind returns npos,
        // adding 1 wraps to 0 and the whole name is used.
        member->m_szNickname = name.substr(name.rfind(' ') + 1, MemberRecord::LONGEST_NICKNAME);
    }
}

// A record is the item's id, its name and its description.
void CCharacterDatabase::LoadItemTexts(std::string_view path, int itemClass)
{
    for (const std::string& record : ReadTextRecords(path))
    {
        std::string_view text = record;
        std::string_view firstLine = TakeLine(text);
        const int id = TakeNumber(firstLine).value_or(0);
        const std::string_view name = TakeLine(text);
        if (id <= 0)
            continue;
        if (IsWeaponOfClass(id, itemClass))
            SetTexts(*this, *GetWeaponById(id), name, text);
        else if (EquipmentRecord* equipment = GetEquipmentById(id))
            SetTexts(*this, *equipment, name, text);
    }
}

void CCharacterDatabase::LoadNameLists()
{
    const DataStreamPtr file = ArchiveOpen("data/levels/text/Char_generator.txt", "rt");
    std::string_view text = file ? file->Text() : std::string_view();
    // A line with a slash closes a list only if that list holds a name, so several in a row leave
    // no list empty.
    for (size_t list = 0; !text.empty() && !text.starts_with('#');)
    {
        const std::string_view line = TakeLine(text);
        if (line.starts_with('/'))
            list += m_NameLists[list].empty() ? 0 : 1;
        else if (!line.empty() && m_NameLists[list].size() < MAX_NAMES)
            m_NameLists[list].emplace_back(line);
        // Checked before the next pass, which would index past the last list.
        if (list == m_NameLists.size())
            break;
    }
}
