#include "campaign/CampaignTexts.h"

#include "campaign/TextRecords.h"

CampaignTexts g_CampaignTexts;

void LoadCampaignTexts()
{
    g_CampaignTexts = {
        .surnames = ReadTextLines("data/levels/text/surnames.txt"),
        .places = ReadTextLines("data/levels/text/City Location.txt"),
        .jobTitles = ReadTextLines("data/levels/text/Job Titles.txt"),
        .specialities = ReadTextLines("data/levels/text/weaponskill.txt"),
        .backTexts = ReadTextRecords("data/levels/text/files/backtext.txt"),
    };
}

std::string TextAt(const std::vector<std::string>& list, size_t number)
{
    return number < list.size() ? list[number] : std::string();
}
