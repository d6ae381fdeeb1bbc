#include "places/MapNames.h"

#include "campaign/GameState.h"
#include "campaign/LevelType.h"

#include <algorithm>
#include <cstring>

namespace
{

const char* FolderOf(int levelType, int variant)
{
    for (const FolderRow& row : LEVEL_FOLDERS)
        if (levelType >= row.firstType && levelType <= row.lastType && variant-- == 0)
            return row.data;
    return "";
}

int CountNumbers(int levelType, MapRule rule, int numbers)
{
    constexpr int SITES = 3; // of each base
    if (rule == MAP_OF_SITE)
        return SITES;
    for (const MapPool& pool : MAP_POOLS)
        if (rule == MAP_UNSEEN && pool.locationKind == levelType)
            return pool.maps;
    return numbers;
}

void AddMaps(std::vector<MapName>& maps, MapName map, const std::string& name, int numbers)
{
    const size_t place = name.find("%d");
    for (int number = 1; number <= std::max(numbers, 1); number++)
    {
        map.file = name;
        if (place != std::string::npos)
            map.file.replace(place, 2, std::to_string(number));
        const auto isSame = [&map](const MapName& other)
        { return other.folder == map.folder && other.file == map.file; };
        if (std::ranges::none_of(maps, isSame))
            maps.push_back(map);
    }
}

// Some ways have one number for each direction.
std::vector<int> FindArrivals(const ZoneRow& row, int zone, const std::vector<int>& exits)
{
    std::vector<int> codes;
    for (const ZoneRow& other : LEVEL_ZONES)
        if (other.levelType == row.levelType && other.hive == row.hive)
            for (const ZoneExit& exit : other.exits)
                if (exit.zone == zone && std::ranges::count(exits, exit.code) == 0 &&
                    std::ranges::count(codes, exit.code) == 0)
                    codes.push_back(exit.code);
    return codes;
}

} // namespace

std::string MapName::Stem() const
{
    return file.substr(0, file.find_first_of("0123456789."));
}

std::string GarrisonGround::MapOf(const GarrisonGame& game) const
{
    return std::string(game.folder) + game.maps + 'n' + std::to_string(number) + ".map";
}

std::vector<MapName> ListMaps()
{
    std::vector<MapName> maps;
    int zone = 0;
    const ZoneRow* previous = nullptr;
    for (const ZoneRow& row : LEVEL_ZONES)
    {
        const bool goesOn = previous && previous->levelType == row.levelType && previous->hive == row.hive;
        zone = goesOn ? zone + 1 : 0;
        previous = &row;
        if (row.rule == MAP_OF_LOBBY)
        {
            for (const GarrisonGame& game : GARRISON_GAMES)
                for (const GarrisonGround& ground : GARRISON_GROUNDS)
                    if (ground.teams == game.teams && std::strcmp(game.folder, row.maps[0]) == 0)
                        AddMaps(maps,
                            {.folder = FolderOf(row.levelType, 0), .file = {}, .levelType = row.levelType},
                            ground.MapOf(game), 0);
            continue;
        }
        MapName map{.folder = FolderOf(row.levelType, row.variant), .file = {}, .levelType = row.levelType};
        for (const ZoneExit& exit : row.exits)
            if (exit.zone != -1)
            {
                map.exits.push_back(exit.code);
                map.behindExits.push_back(&row + exit.zone - zone);
            }
        map.arrivals = FindArrivals(row, zone, map.exits);
        for (const char* name : row.maps)
            if (name)
                AddMaps(maps, map, name, CountNumbers(row.levelType, row.rule, row.numbers));
    }
    for (const MissionMapRow& row : MISSION_MAPS)
        AddMaps(maps,
            {.folder = FolderOf(row.levelType, 0),
                .file = {},
                .levelType = row.levelType,
                .mission = row.mission},
            row.map, CountNumbers(row.levelType, row.rule, row.numbers));
    return maps;
}
