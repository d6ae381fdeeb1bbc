/*
 * Turns a mission number and a variant into the text of the mission's objective.
 * BuildObjectiveText deals with the hives first, whose wording comes from the network texts. For
 * the others FileOf picks a file below data/levels/text, and the first record in it is the answer.
 * A mission without a file, or one whose file yields no records, gets a general order instead.
 */
#include "campaign/ObjectiveTexts.h"

#include "campaign/GameState.h"
#include "campaign/TextRecords.h"
#include "network/NetworkTexts.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <string_view>
#include <vector>

namespace
{

// Both ends are inclusive: the row with 60 and 61 gives two missions the same file.
struct ObjectiveFile
{
    int32_t first;
    int32_t last;
    std::string_view file;
};
// The ranges must not overlap, since FileOf takes the first row that fits. Gaps are allowed: 11 is
// in no row and gets the general order, while 15 and 24 are left out because FileOf answers for
// them before it looks here.
constexpr ObjectiveFile FILES[] = {
    {0, 1, "objectives faithful general"},
    {2, 2, "objectives faithful deacon"},
    {3, 3, "objONEa"},
    {4, 4, "objONEb"},
    {5, 5, "objONEd"},
    {6, 6, "objONEe"},
    {7, 7, "objONEf"},
    {8, 8, "objTWOa"},
    {9, 9, "objTWOb"},
    {10, 10, "objTWOc"},
    {12, 12, "objFOURa"},
    {13, 13, "objFOURb"},
    {14, 14, "objFOURc"},
    {16, 16, "objFOURe"},
    {17, 17, "objFOURf"},
    {18, 18, "ObjFOURg"},
    {19, 19, "objFOURhone"},
    {20, 20, "objFOURhmulti"},
    {21, 21, "ObjFOURi"},
    {22, 22, "ObjFOURk"},
    {23, 23, "objFOURl"},
    {25, 25, "objFOURn"},
    {26, 26, "objFOURp"},
    {27, 27, "objFOURq"},
    {28, 28, "objFOURr"},
    {29, 29, "objFOURs"},
    {30, 30, "objFOURt"},
    {31, 31, "objFOURu"},
    {32, 32, "objFOURv"},
    {33, 33, "uplink"},
    {34, 34, "Objpheromone"},
    {35, 35, "transport"},
    {36, 36, "city-Umbilical"},
    {40, 40, "objectives faithful general"},
    {41, 41, "HQ"},
    {42, 42, "FCP"},
    {43, 43, "hqpickup"},
    {44, 44, "hqsupply"},
    {46, 46, "lair-entrance"},
    {47, 47, "lair-inside"},
    {58, 58, "cstrong"},
    {59, 59, "bstrong"},
    {60, 61, "lab"},
    {62, 62, "HQ"},
    {63, 63, "FCP"},
    {66, 67, "ctf"},
    {68, 69, "arena"},
    {70, 71, "hold"},
    {72, 73, "survive"},
    {74, 75, "lr runner"},
};

std::string_view FileOf(int32_t mission, int32_t variant)
{
    constexpr int32_t CONTACT = 15;
    constexpr int32_t INFESTED = 24;
    if (mission == CONTACT)
        return variant == 0 ? "objFOURdMALE" : "objFOURdFEMALE";
    // Here the variant is ignored and the stage of the campaign decides: up to 1 it is the first
    // file, from 2 on the second.
    if (mission == INFESTED)
        return g_lpGameState->m_nCampaignStage <= 1 ? "objFOURmfaith" : "objFOURmbrood";
    const auto* const row = std::ranges::find_if(
        FILES, [=](const ObjectiveFile& file) { return file.first <= mission && mission <= file.last; });
    // The empty name makes BuildObjectiveText skip reading a file.
    return row == std::end(FILES) ? std::string_view() : row->file;
}

bool IsHive(int32_t mission)
{
    return mission == 48 || mission == 51 || mission == 54;
}

} // namespace

std::string BuildObjectiveText(int32_t mission, int32_t variant)
{
    // The order must match the variants that OwnMissions.cpp stores as the site of a hive's
    // mission: 0 to 2 for the kinds, 3 for a hive that is not known yet. Anything else is clamped,
    // so 7 counts as 3 and -1 as 0.
    constexpr std::array HIVES = {TEXT_BREEDING_HIVE, TEXT_PLAGUE_HIVE, TEXT_PORTAL_HIVE, TEXT_UNKNOWN_HIVE};
    if (IsHive(mission))
        return NetworkText(HIVES[std::clamp(variant, 0, static_cast<int32_t>(HIVES.size()) - 1)]) + '\n';
    const std::string_view file = FileOf(mission, variant);
    const std::vector<std::string> records =
        file.empty() ? std::vector<std::string>()
                     : ReadTextRecords(std::string("data/levels/text/").append(file) + ".txt");
    return records.empty() ? "Leave no enemy alive.\n" : records.front();
}
