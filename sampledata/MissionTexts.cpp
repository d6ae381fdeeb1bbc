/*
 * Turns six lists of mission texts into text files of the data set, one for each text, with the
 * lines of every record joined, the marks between records kept and an end mark added.
 */
#include "MissionTexts.h"

#include "Contents.h"
#include "DataSet.h"
#include "FileTexts.h"

std::string JoinRecordLines(std::string_view records)
{
    constexpr std::string_view MARK = "\n**\n";
    std::string joined;
    for (size_t end = records.find(MARK); end != std::string_view::npos; end = records.find(MARK))
    {
        joined.append(JoinLines(records.substr(0, end))).append(MARK);
        records.remove_prefix(end + MARK.size());
    }
    // The last record has no mark behind it, so the loop leaves it over; text without a mark is a
    // single record.
    return joined.append(JoinLines(records)).append("\n####\n");
}

void AddMissionTexts(DataSet& set)
{
    for (const std::span<const MissionText> texts :
        {CultMissions(), StreetMissions(), BroodMissions(), NestMissions(), HouseMissions(), TeamMissions()})
        for (const MissionText& text : texts)
            set.AddText(
                "data\\levels\\text\\" + std::string(text.file) + ".txt", JoinRecordLines(text.records));
}
