#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The saved games of a campaign, as its folder holds them. Their names tell all that a list has to show.

struct SaveSlot
{
    std::string label;
    std::string path; // empty while nothing is saved there
};
constexpr int SAVE_SLOTS = 11;
constexpr int QUICK_SAVE_SLOT = 0; // has no description
using SaveSlots = std::array<SaveSlot, SAVE_SLOTS>;
SaveSlots ListSaveSlots(const std::string& folder, const std::string& game);

std::string QuickSaveIn(const std::string& folder);
bool IsQuickSaveName(std::string_view file);
struct SaveName
{
    int32_t missions = 0;
    std::string_view description;
    int32_t slot = -1;
};
// Of a file that is no quick save; nothing if it has not enough parts.
std::optional<SaveName> ReadSaveName(std::string_view file);

std::string DateInNames(); // today, as the names of saved games, replays and turns have it
// Where the present campaign goes, today.
std::string NewSavePath(int slot, std::string_view description);
constexpr size_t LONGEST_DESCRIPTION = 40;
bool IsDescriptionLetter(char letter);

// Their names, which are also those of the games.
std::vector<std::string> ListCampaignFolders();
