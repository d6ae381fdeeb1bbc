/*
 * Builds the names of saved games and reads them back, so that a list can be shown without opening
 * a file. NewSavePath joins game, missions, date, description and slot with dashes; ListSaveSlots
 * finds such files and ReadSaveName takes them apart from both ends. The quick save stands outside
 * this scheme with one fixed name. A change to the order of the parts has to be made in the
 * writer, the reader and the search pattern alike.
 */
#include "campaign/SaveSlots.h"

#include "campaign/CampaignTexts.h"
#include "campaign/GameState.h"
#include "network/NetworkTexts.h"
#include "platform/Clock.h"
#include "platform/Files.h"
#include "services/Archive.h"
#include "services/FileHelpers.h"
#include "services/IniFile.h"

#include <algorithm>
#include <cstdio>

namespace
{

constexpr std::string_view ENDING = ".asg";

// 0 where a number should be and is none.
int32_t ReadNumber(std::string_view text)
{
    const bool isNumber = !text.empty() && text.front() >= '0' && text.front() <= '9';
    return isNumber ? TakeNumber(text).value_or(0) : 0;
}

} // namespace

std::string QuickSaveIn(const std::string& folder)
{
    // The folder is joined as it is, so it must bring its own closing slash.
    return (folder + NetworkText(TEXT_QUICK_SAVE)).append(ENDING);
}

bool IsQuickSaveName(std::string_view file)
{
    // An empty folder leaves the bare file name to compare with.
    return ArchiveNameCompare(file, QuickSaveIn({})) == 0;
}

// "GAME-MISSIONS-DATE-DESCRIPTION-SLOT". Both first and last may hold anything but the last two dashes.
std::optional<SaveName> ReadSaveName(std::string_view file)
{
    if (std::ranges::count(file, '-') < 2)
        return {};
    SaveName name;
    // "Alpha-7-DATE-Bridge-3.asg" gives 7 missions, slot 3 and the description "Bridge".
    name.missions = ReadNumber(file.substr(file.find('-') + 1));
    const size_t last = file.rfind('-');
    // Without a digit behind the last dash the slot stays -1, which ListSaveSlots passes over.
    if (const std::string_view slot = file.substr(last + 1); slot.find_first_of("0123456789") == 0)
        name.slot = ReadNumber(slot);
    // With the slot cut off, the last dash left is the one before the description. The description
    // is a view into the caller's text and lives no longer than that.
    file = file.substr(0, last);
    name.description = file.substr(file.rfind('-') + 1);
    return name;
}

SaveSlots ListSaveSlots(const std::string& folder, const std::string& game)
{
    constexpr size_t MISSIONS = 2; // the word before their number

    SaveSlots slots;
    for (SaveSlot& slot : slots)
        slot.label = NetworkText(TEXT_EMPTY_SLOT);
    slots[QUICK_SAVE_SLOT].label = NetworkText(TEXT_QUICK_SAVE);
    if (const std::string path = QuickSaveIn(folder); Platform::PathExists(path))
        slots[QUICK_SAVE_SLOT].path = path;
    for (const auto& entry : Platform::ListFolder(folder, game + "-*-*-*-*.asg"))
    {
        const std::optional<SaveName> name = ReadSaveName(entry.name);
        if (entry.isFolder || !name || name->slot < 0 || name->slot >= SAVE_SLOTS)
            continue;
        // If several files name the same slot, the one listed last is shown.
        slots[name->slot] = {std::string(name->description)
                                 .append(" - ")
                                 .append(TextAt(g_CampaignTexts.backTexts, MISSIONS))
                                 .append(" ")
                                 .append(std::to_string(name->missions)),
            folder + entry.name};
    }
    return slots;
}

std::string DateInNames()
{
    const Platform::LocalDate today = Platform::Today();
    char date[32];
    // Two digits are the least width, not the greatest: a year of four digits is written in full.
    std::snprintf(date, sizeof date, "%02d%02d%02d", today.day, today.month, today.year);
    return date;
}

std::string NewSavePath(int slot, std::string_view description)
{
    const CGameState& game = *g_lpGameState;
    if (slot == QUICK_SAVE_SLOT)
        return QuickSaveIn(game.m_szSaveFolder);
    // Missions and date are part of the name, so a later save to the same slot may get a new path
    // and leave the older file where it is.
    return (game.m_szSaveFolder + game.m_szGameName + '-' + std::to_string(game.m_nMissionCount) + '-' +
            DateInNames())
        .append("-")
        .append(description)
        .append("-" + std::to_string(slot))
        .append(ENDING);
}

bool IsDescriptionLetter(char letter)
{
    constexpr char NO_LETTER = 127;
    // The space is allowed here whatever IsGameName says of it, and 127 is refused before
    // IsGameName is asked.
    return letter != NO_LETTER && (letter == ' ' || IsGameName(std::string_view(&letter, 1)));
}

std::vector<std::string> ListCampaignFolders()
{
    constexpr size_t MOST_FOLDERS = 1024;
    std::vector<std::string> names;
    // Folders beyond the first 1024 valid names are passed over without a message.
    for (const auto& entry : Platform::ListFolder("SaveGames/"))
        if (entry.isFolder && IsGameName(entry.name) && names.size() < MOST_FOLDERS)
            names.push_back(entry.name);
    return names;
}
