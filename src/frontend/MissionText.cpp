/*
 * Reads the text files of missions, fills in what an asterisk and a digit stand for, and gathers
 * the result into one long text. ReadMissionTextRecords hands ReadTextRecords a line filter,
 * ExpandTokens, which asks GetTokenText for the words behind a digit. Those come from
 * g_lpGameState or from a further text file, so the game state must describe the mission before
 * its records are read. MissionText then cuts the gathered text into lines for the screen and
 * writes the whole of it to the save folder.
 */
#include "frontend/MissionText.h"

#include "campaign/CampaignTexts.h"
#include "campaign/TextRecords.h"
#include "platform/Files.h"
#include "services/Archive.h"
#include "services/IniFile.h"
#include "services/Random.h"
#include "services/Report.h"

#include <algorithm>

namespace
{

// An entry a line. A slash anywhere makes it a comment.
std::string DescribeObject(std::string_view file, int32_t firstObject)
{
    std::vector<std::string> entries = ReadTextLines(std::string("data/levels/text/").append(file) + ".txt");
    // Comments go before anything is counted, so that the index below counts entries alone.
    std::erase_if(entries, [](const std::string& entry) { return entry.find('/') != std::string::npos; });
    // Objects are numbered across files, entries from 0: variant 28 with a first object of 26 is
    // entry 2, the third that is left.
    const int32_t entry = g_lpGameState->m_nVariant - firstObject;
    if (entry >= 0 && entry < static_cast<int32_t>(entries.size()))
        return entries[entry];
    ReportError("Can't find object description");
    return {};
}

std::string DescribeCrashItem()
{
    return DescribeObject("crashitem", 26);
}

std::string DrawSpecialData(std::string_view folder, int digit)
{
    // Of "*2 some text" the entry is what follows the blank.
    constexpr size_t NUMBER_SIZE = 3; // '*', the digit and a blank

    std::vector<std::string> entries;
    const DataStreamPtr file = ArchiveOpen(std::string(folder) + "SpecialData.txt", "rt");
    for (std::string_view text = file ? file->Text() : std::string_view(); !text.empty();)
    {
        const std::string_view line = TakeLine(text);
        if (line.find("####") != std::string_view::npos)
            break;
        // The length is tested first, which keeps the two indexed characters within the line and
        // leaves no entry empty.
        if (line.size() > NUMBER_SIZE && line[0] == '*' && line[1] - '0' == digit)
            entries.emplace_back(line.substr(NUMBER_SIZE));
    }
    // The test for an empty list also keeps the remainder from dividing by zero. A repeated token
    // draws again and may get another text.
    return entries.empty() ? std::string() : entries[GameRand() % entries.size()];
}

std::string ExpandTokens(std::string_view line, TextTokens tokens, std::string_view folder)
{
    if (tokens == TextTokens::Raw)
        return std::string(line);
    std::string expanded;
    // An asterisk that no digit from 1 to 9 follows is dropped, and what comes after it stays:
    // "*0" becomes "0". The increment in the last branch skips the digit.
    for (size_t i = 0; i < line.size(); i++)
        if (line[i] != '*')
            expanded += line[i];
        else if (i + 1 < line.size() && line[i + 1] >= '1' && line[i + 1] <= '9')
            expanded += GetTokenText(line[++i] - '0', tokens, folder);
    return expanded;
}

} // namespace

std::string GetTokenText(int digit, TextTokens tokens, std::string_view folder)
{
    const CGameState& game = *g_lpGameState;
    switch (tokens)
    {
    case TextTokens::None:
    case TextTokens::Raw:
        return {};
    // Any digit but 1 gives the second name.
    case TextTokens::PlaceNames:
        return digit == 1 ? game.m_szPlaceName1 : game.m_szPlaceName2;
    case TextTokens::Quantity:
        return std::to_string(game.m_nMissionQuantity);
    // Whole minutes, rounded down: 150 seconds give 2.
    case TextTokens::Minutes:
        return std::to_string(game.m_nMissionQuantity / 60);
    case TextTokens::Condition:
        return std::to_string(game.m_nConditionCount);
    case TextTokens::FirstSoldier:
    {
        const auto soldier = std::ranges::find(game.m_Kits, 1, &KitRecord::m_bOnMission);
        return soldier == game.m_Kits.end() ? std::string() : soldier->m_szNickname;
    }
    case TextTokens::Contact:
        return digit == 1   ? game.m_szContactTitle
               : digit == 2 ? game.m_szContactSurname
               : digit == 3 ? DescribeCrashItem()
                            : std::string();
    case TextTokens::Device:
        return DescribeObject("four c objectives", 13);
    case TextTokens::Artifact:
        return DescribeObject("City ancient objects", 21);
    case TextTokens::CrashItem:
        return DescribeCrashItem();
    case TextTokens::Development:
        return DescribeObject("brooddev", 31);
    // The same file as for Development, but counted from 26: object 31 is entry 5 here and entry 0
    // there.
    case TextTokens::Developments:
        return DescribeObject("brooddev", 26);
    case TextTokens::SpecialData:
        return DrawSpecialData(folder, digit);
    }
    return {};
}

std::vector<std::string> ReadMissionTextRecords(const std::string& path, TextTokens tokens)
{
    // Keeps the slash, since DrawSpecialData appends a file name to it. Without a slash, npos + 1
    // is 0 and the folder is empty.
    const std::string_view folder = std::string_view(path).substr(0, path.find_last_of('/') + 1);
    std::vector<std::string> records =
        ReadTextRecords(path, [=](std::string_view line) { return ExpandTokens(line, tokens, folder); });
    // A failure is reported but still returns the empty list, so callers must test before they
    // take a record.
    if (records.empty())
        ReportError("Invalid mission selection - failed to load \"%s\"\n", path.c_str());
    for (std::string& record : records)
        std::ranges::replace(record, '\n', '\r');
    return records;
}

// The cut text stays in m_Text, because the briefing file is written from the whole. Called with
// nothing new appended, it adds an empty line.
void MissionText::AddTextLine(bool small)
{
    m_Lines.push_back({m_Text.substr(m_nCut), small});
    m_nCut = m_Text.size();
}

void MissionText::WriteMissionBriefingFile(int32_t mission, bool append) const
{
    const std::string& folder = g_lpGameState->m_szSaveFolder;
    // The test for an empty text also protects substr(1) below, which throws on an empty string.
    if (folder.empty() || g_lpGameState->m_nMission == MISSION_TRAINING || m_Text.empty())
        return;
    const std::string path = folder + "/Briefings/mission" + std::to_string(mission) + ".txt";
    std::vector<uint8_t> file;
    // Appending means reading the old file and writing all of it back; one that can't be read
    // counts as empty.
    if (append)
        file = Platform::ReadFile(path).value_or(std::vector<uint8_t>());
    std::string text = m_Text.substr(1) + '\n'; // begins with its title
    // Turns the carriage returns made for the fonts back into line feeds.
    std::ranges::replace(text, '\r', '\n');
    file.insert(file.end(), text.begin(), text.end());
    Platform::WriteFile(path, file);
}
