/*
 * Fills the table of locations from an ini file in two steps. The section of each kind of game
 * counts and lists its locations, and the first quoted text of each entry names another section.
 * That section gives the names, the folders and the numbered maps of the location.
 */
#include "services/MultiplayerLocations.h"

#include "services/IniFile.h"

#include <algorithm>
#include <strings.h>

std::array<std::vector<MpLocation>, MULTIPLAYER_KINDS> g_MultiplayerLocations;

namespace
{

constexpr size_t LONGEST_NAME = 31;
constexpr size_t LONGEST_FOLDER = 127;
constexpr int MOST_ENTRIES = 99; // the keys have two digits

// Indexed by the kind of game, so the order must stay that of the kinds in the table of locations.
constexpr std::array<const char*, MULTIPLAYER_KINDS> KIND_SECTIONS = {
    "CAPTUREFLAG FPM TEAMS2",
    "CAPTUREFLAG FPM TEAMS3",
    "CAPTUREFLAG FPM TEAMS4",
    "CAPTUREFLAG FPT TEAMS2",
    "CAPTUREFLAG FPT TEAMS3",
    "CAPTUREFLAG FPM TEAMS4", // the data have no section of their own for this kind
    "HOLDPOSITION OBJECTIVES1 TEAMS2",
    "HOLDPOSITION OBJECTIVES1 TEAMS3",
    "HOLDPOSITION OBJECTIVES1 TEAMS4",
    "HOLDPOSITION OBJECTIVES2 TEAMS3",
    "HOLDPOSITION OBJECTIVES3 TEAMS4",
    "ARENA",
    "SURVIVE",
    "LONERUNNER",
};

// The n-th text between double quotes, counted from 0.
std::string Quoted(const std::string& value, int number, size_t longest)
{
    // Each text has two quotes, so the n-th begins after 2n more of them. In "Hill","hill.map"
    // number 1 starts at the third quote and gives hill.map. A missing quote gives an empty text,
    // and one that is too long is cut.
    size_t start = value.find('"');
    for (int quote = 0; quote < 2 * number && start != std::string::npos; quote++)
        start = value.find('"', start + 1);
    if (start == std::string::npos)
        return {};
    const size_t end = value.find('"', start + 1);
    return end == std::string::npos ? "" : value.substr(start + 1, std::min(end - start - 1, longest));
}

int Count(const CIniFile& ini, const std::string& section, const char* key)
{
    // A missing or negative count becomes 0, and 150 becomes 99.
    return std::clamp(ini.GetNumber(section, key).value_or(0), 0, MOST_ENTRIES);
}

// Two digits, or as many as it has.
std::string NumberedKey(const char* word, int number, bool twoDigits)
{
    return word + std::string(twoDigits && number < 10 ? "0" : "") + std::to_string(number);
}

MpLocation LoadLocation(const CIniFile& ini, const std::string& section)
{
    const auto text = [&](const char* key, size_t longest)
    { return Quoted(ini.GetValue(section, key).value_or(""), 0, longest); };
    MpLocation location;
    location.name = text("LOCATIONNAME", LONGEST_NAME);
    location.folder = text("LOCATIONDIR", LONGEST_FOLDER);
    location.graphicsFolder = text("LOCATIONGFXDIR", LONGEST_FOLDER);
    const int maps = Count(ini, section, "NUMMAPS");
    for (int number = 1; number <= maps; number++)
    {
        auto value = ini.GetValue(section, NumberedKey("MAP", number, true));
        // Map 7 is looked up as MAP07 and then as MAP7; from 10 on both keys are the same.
        if (!value)
            value = ini.GetValue(section, NumberedKey("MAP", number, false));
        // A gap in the numbering drops that map alone, and the later ones are still read.
        if (!value)
            continue;
        MpMap map{Quoted(*value, 0, LONGEST_FOLDER), Quoted(*value, 1, LONGEST_FOLDER)};
        // These two were never finished.
        if (strcasecmp(map.name.c_str(), "Wide Fortz") == 0 ||
            strcasecmp(map.name.c_str(), "Naval Yard") == 0)
            continue;
        location.maps.push_back(std::move(map));
    }
    return location;
}

} // namespace

void LoadMultiplayerLocations()
{
    // Emptied before the file is opened, so a failed load leaves no entries from an earlier one.
    g_MultiplayerLocations = {};
    CIniFile ini;
    if (!ini.Load("data\\misc data\\mpdata.ini"))
        return;
    for (int kind = 0; kind < MULTIPLAYER_KINDS; kind++)
    {
        const std::string section = KIND_SECTIONS[kind];
        const int locations = Count(ini, section, "NUMLOCATIONS");
        // Locations are looked up with two digits only, and a number without an entry is passed
        // over.
        for (int number = 1; number <= locations; number++)
            if (const auto value = ini.GetValue(section, NumberedKey("LOCATION", number, true)))
                g_MultiplayerLocations[kind].push_back(LoadLocation(ini, Quoted(*value, 0, LONGEST_FOLDER)));
    }
}
