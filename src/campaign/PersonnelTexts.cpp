/*
 * Writes the texts on the team and on those who would join it, filling templates from
 * data/levels/text with the values of each member's record. BuildPersonnelTexts is the way in: it
 * joins the recruits into one text, builds the index of characters, and gives each hired member a
 * biography with a paragraph on his skill. Recruits and hired members share Biography, so a
 * recruit reads the same before and after he is hired as long as his record does.
 */
#include "campaign/PersonnelTexts.h"

#include "campaign/CampaignTexts.h"
#include "campaign/PersonnelFiles.h"
#include "campaign/Roster.h"

#include <algorithm>
#include <iterator>

namespace
{

constexpr std::string_view FOLDER = "data/levels/text/";
constexpr int FIRST_SPECIALITY = 9; // those of recruits are classes of weapons

// The picture picks the life. Picture 6 gives group 6 / 4 = 1, "gen", and text 6 % 4 = 2 in that
// file; from 12 on the group stays at 2, "police".
KeyedText Biography(const MemberRecord& recruit)
{
    constexpr std::string_view LIVES[] = {"army", "gen", "police"};
    constexpr int LIVES_IN_FILE = 4;
    constexpr int32_t WHOLE_HEALTH = 255;

    const size_t group = std::clamp(recruit.m_nPicture / LIVES_IN_FILE, 0, 2);
    // The place of each value is what counts, so the empty ones must stay. Health is shown as a
    // percentage, rounded down: 200 of 255 gives 78.
    const std::string arguments[] = {
        "",
        recruit.m_szName,
        "",
        std::to_string(recruit.m_nConcealment),
        std::to_string(recruit.m_nAccuracy),
        std::to_string(recruit.m_nMaxHealth * 100 / WHOLE_HEALTH),
        std::to_string(recruit.m_nThirdSkill),
        SpecialityName(recruit.m_nSpeciality),
        std::to_string(recruit.m_nSkill),
    };
    const std::string path =
        std::string(FOLDER).append(LIVES[group]).append(recruit.m_bMale ? "male.txt" : "female.txt");
    return LoadKeyedText(path, recruit.m_nPicture % LIVES_IN_FILE, arguments);
}

std::string SkillText(const MemberRecord& recruit)
{
    constexpr std::string_view FILES[] = {"handgunskill.txt", "Mediumweaponskill.txt", "Heavyweaponskill.txt",
        "Supportweaponskill.txt", "explosivesskill.txt"};

    // The subtraction is unsigned: a speciality below 9 wraps round to a huge number, and the
    // single test below turns it away along with those above 13.
    const auto number = static_cast<size_t>(recruit.m_nSpeciality) - FIRST_SPECIALITY;
    if (number >= std::size(FILES))
        return {};
    const std::vector<std::string> records = ReadTextRecords(
        std::string(FOLDER).append(recruit.m_bMale ? "male" : "female").append(FILES[number]));
    return records.empty() ? std::string() : '\r' + records[0];
}

// Each recruit becomes a link with his biography. The text ends before the first entry that would
// make it too long, so no entry is cut in half, and whoever comes later is left out too.
std::string RecruitsText()
{
    constexpr size_t LONGEST_TEXT = 7999;

    std::string text;
    for (const MemberRecord& recruit : g_lpCampaign->m_Recruits)
    {
        const KeyedText biography = Biography(recruit);
        const std::string entry = "@Recruits[" + biography.title + "]\n" + biography.body + '\n';
        if (text.size() + entry.size() > LONGEST_TEXT)
            break;
        text += entry;
    }
    return text;
}

KeyedText CharacterIndex()
{
    constexpr size_t TITLE = 6; // of the texts on backgrounds
    constexpr int NAMES = 8;

    // Place 0 stays empty, 1 to 8 take a name each, and 9 gathers the rest.
    std::vector<std::string> arguments(NAMES + 2);
    for (int i = 0; i < CGameState::MEMBERS - CCharacterDatabase::FILE_CHARACTERS; i++)
    {
        const int member = CCharacterDatabase::FILE_CHARACTERS + i;
        const MemberRecord* record = g_lpCharacterDatabase->GetMemberById(member + 1);
        const bool isHere = record && !IsMemberGone(member);
        if (i < NAMES)
            arguments[i + 1] = isHere ? record->m_szName : "junk"; // leads nowhere
        else if (isHere) // the last argument has whole lines for all others
            arguments.back() += '@' + record->m_szName + '[' + record->m_szName + "]\n";
    }
    KeyedText index = LoadKeyedText("data/levels/text/files/Charindex.txt", 0, arguments);
    // The title from the file gives way to one from the campaign's texts.
    index.title = TextAt(g_CampaignTexts.backTexts, TITLE);
    return index;
}

} // namespace

// Entries 1 to 9 and those of members who are gone stay empty.
PersonnelTexts BuildPersonnelTexts()
{
    PersonnelTexts texts{.recruits = RecruitsText(), .team = {}};
    texts.team[0] = CharacterIndex();
    for (int member = CCharacterDatabase::FILE_CHARACTERS; member < CGameState::MEMBERS; member++)
    {
        const MemberRecord* record = g_lpCharacterDatabase->GetMemberById(member + 1);
        if (!record || IsMemberGone(member))
            continue;
        // The same numbering as in MemberOfFile. ENTRIES must leave room for all members after the
        // starting characters: with 26 entries there can be 16.
        KeyedText& file = texts.team[FIRST_HIRED_FILE + member - CCharacterDatabase::FILE_CHARACTERS];
        file = Biography(*record);
        file.body += SkillText(*record);
    }
    return texts;
}
