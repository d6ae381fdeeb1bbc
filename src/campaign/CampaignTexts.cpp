/*
 * Loads the word lists into g_CampaignTexts and builds short texts from them. Until
 * LoadCampaignTexts has run the lists are empty, and TextAt answers with empty text.
 */
#include "campaign/CampaignTexts.h"

#include "campaign/TextRecords.h"

#include <algorithm>

CampaignTexts g_CampaignTexts;

namespace
{

std::vector<std::string> ReadLabels(std::string_view path)
{
    std::vector<std::string> labels = ReadTextRecords(path);
    // Keeps the first line of each record; without a line break find gives npos, and the size
    // wins.
    for (std::string& label : labels)
        label.resize(std::min(label.find('\n'), label.size()));
    return labels;
}

} // namespace

void LoadCampaignTexts()
{
    g_CampaignTexts = {
        .surnames = ReadTextLines("data/levels/text/surnames.txt"),
        .places = ReadTextLines("data/levels/text/City Location.txt"),
        .jobTitles = ReadTextLines("data/levels/text/Job Titles.txt"),
        .specialities = ReadTextLines("data/levels/text/weaponskill.txt"),
        .backTexts = ReadLabels("data/levels/text/files/backtext.txt"),
    };
}

std::string TextAt(const std::vector<std::string>& list, size_t number)
{
    return number < list.size() ? list[number] : std::string();
}

std::string JoinNames(const std::vector<std::string>& names, size_t most)
{
    // Tries one name fewer each time. With at most 17 letters, Ash, Birch and Elm needs 18 and the
    // next try 21, so Ash and 2 more is returned. The last try is returned even if it is too long.
    for (size_t shown = names.size();; shown--)
    {
        std::string text;
        for (size_t i = 0; i < shown; i++)
            text += (i == 0 ? "" : i + 1 == names.size() ? " and " : ", ") + names[i];
        if (shown < names.size())
            text += " and " + std::to_string(names.size() - shown) + " more";
        if (shown <= 1 || text.size() <= most)
            return text;
    }
}

std::string SpecialityName(int32_t speciality)
{
    constexpr int32_t FIRST_GUNS = 9;
    constexpr int32_t GIFTS = 10; // the text before the first
    if (speciality < 1)
        return {};
    // Speciality 9 is the first line of its list, while 1 is entry 11 of the background texts.
    return speciality >= FIRST_GUNS
               ? TextAt(g_CampaignTexts.specialities, static_cast<size_t>(speciality - FIRST_GUNS))
               : TextAt(g_CampaignTexts.backTexts, static_cast<size_t>(GIFTS + speciality));
}
