#pragma once

#include <array>
#include <cstdint>
#include <span>

// What the kinds of place are made of: folders, maps and the ways between them.

struct GraphicsChoice
{
    const char* folder = nullptr; // below "data/graphics/16-Bit/levels/"
    int share = 1;                // how often it is taken, beside the others of its row
};

// Where the zones of one variant find their buildings and their tiles.
struct FolderRow
{
    int firstType; // for all level types from here
    int lastType;
    const char* data; // below "data/levels/"
    std::array<GraphicsChoice, 3> graphics;
};

enum MapRule : uint8_t
{
    MAP_DRAWN,    // one of the names, with one of the numbers if there are any
    MAP_AS_FIRST, // the same, by the draw of the level's first zone
    MAP_UNSEEN,   // a number that the campaign has not played yet
    MAP_OF_SITE,  // the number of the site that is attacked
    MAP_OF_LOBBY, // the name that the lobby chose
};

struct ZoneExit
{
    int zone = -1;
    int code = -1; // the kind of deployment point at which it is taken
};

constexpr int TETRARCH_GROUP = 3; // the creature group of the zones where a Tetrarch lives

struct ZoneRow
{
    int levelType;
    int hive; // 0 to 2; other places have one set of zones, 0
    int cdTrack;
    int variant;
    int monsterGroup;
    MapRule rule;
    std::array<const char*, 3> maps;
    int numbers; // for %d in the name, from 1
    std::array<ZoneExit, 4> exits;
};

// Some missions are played on maps of their own.
struct MissionMapRow
{
    int levelType;
    int mission;
    MapRule rule;
    const char* map;
    int numbers;
};
constexpr int ANY_MISSION = -1;

// All rows of one level stand together: folders by variant, zones in their order.
extern const std::span<const FolderRow> LEVEL_FOLDERS;
extern const std::span<const ZoneRow> LEVEL_ZONES;
extern const std::span<const MissionMapRow> MISSION_MAPS;
// In place of a name from the lobby, when a tester starts a team game's map alone.
extern const std::span<const MissionMapRow> TEST_MAPS;
