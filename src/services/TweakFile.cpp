/*
 * Fills g_Tweak from tweak.ini. Small tables pair the enums and the fields with the words that
 * name them in the file, and the readers walk these tables and store what they find by index.
 * LoadTweakFile loads the file once and hands it to the readers in turn. A value that is absent or
 * out of range becomes the old value, -1 or 0, depending on the reader, so a file with gaps still
 * loads. If the file itself cannot be loaded, g_Tweak stays as it was.
 */
#include "services/TweakFile.h"

#include "services/IniFile.h"
#include "services/Report.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <iterator>
#include <string>

TweakTables g_Tweak;

namespace
{

// Indexed by GroupKind, so the order must follow that enum. No code is part of another one, which
// lets ReadDeploymentGroups look for each with a plain text search.
constexpr std::array<const char*, GROUP_KINDS> KIND_CODES = {
    "F", "I", "SA", "CK", "GK", "AK", "SC", "SG", "SM", "TH", "TG", "TR"};
constexpr std::array<const char*, GROUP_SIZE_KINDS> SIZE_KEYS = {
    "FAITHFUL", "INITIATE", "SATYR", "SPAWN", "TITAN", "KINDRED"};
// Indexed by DeploymentPlace. The words are looked up in the file as they stand here, odd
// spellings included.
constexpr std::array<const char*, DEPLOYMENT_PLACES> PLACE_SECTIONS = {"STAGE_TWO_DEPLOYMENTS",
    "STAGE_3_DEPLOYMENTS", "LAIR", "HIVE_ENTRANCE", "MACHINE_ROOM", "EGG_CHAMBER", "TETRARCH_CHAMBER",
    "PLAGUE_GENERATOR", "MAYAN_JUNGLE", "MAYAN_CITY", "MAYAN_INTERIOR", "TIBETIAN_EXTERIOR",
    "TIBETAN_INTERIOR", "RUSSIAN_EXTERIOR", "RUSSIAN_SILOS", "RUSSIAN_OTHER", "UFO", "MIND"};
constexpr const char* GROUP_KEYS[] = {"ONE", "TWO", "THREE", "FOUR", "FIVE", "SIX", "SEVEN", "EIGHT", "NINE",
    "TEN", "ELEVEN", "TWELVE", "THIRTEEN", "FOURTEEN", "FIFTEEN", "SIXTEEN", "SEVENTEEN", "EIGHTEEN",
    "NINETEEN", "TWENTY"};
constexpr int32_t MOST_GROUPS = std::size(GROUP_KEYS);
// More of one kind than any map can hold.
constexpr int32_t MOST_OF_A_KIND = 100;

struct NumberRow
{
    const char* section;
    const char* key;
    int32_t TuningValues::*value;
    // Keeps the divisors above zero: a stage one of 3 gives 3 * 3 - 6 = 3, while 2 would give 0.
    int32_t smallest;
};
// The campaign's progress is a share of three times stage one less six, and of stage two less one.
constexpr NumberRow NUMBERS[] = {
    {"EXPERIENCE", "MISSION", &TuningValues::mission, INT32_MIN},
    {"EXPERIENCE", "LOWKILL", &TuningValues::lowKill, INT32_MIN},
    {"EXPERIENCE", "ALLDEAD", &TuningValues::allDead, INT32_MIN},
    {"STAGE_DURATION", "STAGE_ONE", &TuningValues::stageOne, 3},
    {"STAGE_DURATION", "STAGE_TWO", &TuningValues::stageTwo, 2},
    {"STAGE_DURATION", "STAGE_THREE_SHORT", &TuningValues::stageThreeShort, 1},
    {"STAGE_DURATION", "STAGE_THREE_MEDIUM", &TuningValues::stageThreeMedium, 1},
    {"STAGE_DURATION", "STAGE_THREE_LONG", &TuningValues::stageThreeLong, 1},
    {"STAGE_DURATION", "LAIR_GROWTH_CYCLE", &TuningValues::lairGrowthCycle, 1},
    {"DIFFICULTY_ADJUSTMENT", "EASY", &TuningValues::easy, INT32_MIN},
    {"DIFFICULTY_ADJUSTMENT", "NORMAL", &TuningValues::normal, INT32_MIN},
    {"DIFFICULTY_ADJUSTMENT", "HARD", &TuningValues::hard, INT32_MIN},
    {"EXPERIENCE", "SINGLE_KILL", &TuningValues::singleKill, INT32_MIN},
    {"EXPERIENCE", "TEAM_KILL", &TuningValues::teamKill, INT32_MIN},
};

constexpr int32_t LARGEST = 10000; // rules multiply these numbers

void ReadValues(const CIniFile& file, TuningValues& values)
{
    for (const NumberRow& row : NUMBERS)
    {
        const auto number = file.GetNumber(row.section, row.key);
        // A number outside the range is dropped, not clamped, so the field keeps what it had.
        if (number && *number >= row.smallest && *number <= LARGEST)
            values.*row.value = *number;
    }
    // This one is a fraction and is read without limits. If the text is no number, from_chars
    // leaves bulletHit unchanged.
    if (const auto hit = file.GetValue("EXPERIENCE", "BULLET_HIT"))
        std::from_chars(hit->data(), hit->data() + hit->size(), values.bulletHit);
}

void ReadIntroductionRates(const char* section, const CIniFile& file, IntroductionRates& rates)
{
    // Starts at SATYR: the rates of FAITHFUL and INITIATE are not read and stay 0.
    for (int kind = SATYR; kind < GROUP_KINDS; kind++)
        rates[kind] = file.GetNumber(section, KIND_CODES[kind]).value_or(-1);
}

// "2 to 4", with any word between the numbers, or one number for a fixed size.
GroupSize ParseGroupSize(std::string_view text)
{
    const auto first = TakeNumber(text);
    // A size that is missing or unreadable is marked by -1 at both ends.
    if (!first)
        return {-1, -1};
    const auto isSpace = [](char c) { return std::isspace(static_cast<unsigned char>(c)) != 0; };
    // For "2 to 4" the first TakeNumber leaves " to 4"; the word ends after "to", and " 4" gives
    // the maximum. For "3" nothing is left, so both ends are 3.
    const auto word = std::find_if_not(text.begin(), text.end(), isSpace);
    const auto wordEnd = std::find_if(word, text.end(), isSpace);
    std::string_view rest = text.substr(wordEnd - text.begin());
    return {*first, TakeNumber(rest).value_or(*first)};
}

void ReadGroupSizes(const char* section, const CIniFile& file, GroupSizes& sizes)
{
    for (int kind = 0; kind < GROUP_SIZE_KINDS; kind++)
        sizes[kind] = ParseGroupSize(file.GetValue(section, SIZE_KEYS[kind]).value_or(""));
}

void ReadDeploymentGroups(const char* section, const CIniFile& file, std::vector<DeploymentGroup>& groups)
{
    const int32_t count = file.GetNumber(section, "NUM_GROUPS").value_or(0);
    if (count > MOST_GROUPS)
        ReportError("Too many groups in Tweak.ini file Section %s\n", section);

    // A negative count gives no groups, and of more than twenty the first twenty are kept. Each
    // group starts with 0 for all kinds, which stands for those its text does not name.
    groups.assign(std::clamp(count, 0, MOST_GROUPS), {});
    for (size_t i = 0; i < groups.size(); i++)
    {
        const std::string value = file.GetValue(section, GROUP_KEYS[i]).value_or("");
        for (int kind = 0; kind < GROUP_KINDS; kind++)
        {
            const std::string_view code = KIND_CODES[kind];
            // In "F2 SC1" the code "SC" is found at 3, and its number starts two characters on, at
            // "1". A code without a number counts as 0.
            const size_t place = value.find(code);
            if (place == std::string::npos)
                continue;
            std::string_view number = std::string_view(value).substr(place + code.size());
            groups[i][kind] = std::clamp(TakeNumber(number).value_or(0), 0, MOST_OF_A_KIND);
        }
    }
}

} // namespace

void LoadTweakFile()
{
    CIniFile file;
    if (!file.Load("data\\misc data\\tweak.ini"))
        return;
    ReadValues(file, g_Tweak.values);
    ReadIntroductionRates("STAGE_TWO_INTRODUCTION_RATE", file, g_Tweak.stageTwoIntroduction);
    ReadGroupSizes("STAGE_TWO_GROUP_SIZES", file, g_Tweak.stageTwoSizes);
    ReadIntroductionRates("STAGE_THREE_INTRODUCTION_RATE", file, g_Tweak.stageThreeIntroduction);
    ReadGroupSizes("STAGE_THREE_GROUP_SIZES", file, g_Tweak.stageThreeSizes);
    for (int place = 0; place < DEPLOYMENT_PLACES; place++)
        ReadDeploymentGroups(PLACE_SECTIONS[place], file, g_Tweak.deployments[place]);
}
