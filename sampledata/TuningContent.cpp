/*
 * Writes three settings files into the data set: the balance of the game from a fixed text, and
 * the multiplayer maps and the levels' light and sound from tables. AddTuning is the way in; it
 * has each text built, passes it through WriteIniFile and adds the result as a loose file.
 * Sections refer to each other by name, so the helpers use one and the same string for an entry in
 * a list and for the heading it leads to. The folders of the city districts also appear as
 * sections of the level settings, and a renamed folder has to change in both tables.
 */
#include "Contents.h"

#include "DataSet.h"
#include "IniWriter.h"
#include "places/MapNames.h"

#include <span>
#include <string>
#include <vector>

namespace
{

// Counts in the groups are monster groups, not heads; the sizes say how many heads a group has. In the two
// stage sections a row comes only once all its kinds have appeared, so some rows need no more than the
// Faithful and the Initiates, who are there from the start.
constexpr const char* TWEAK = R"(; The balance of the game.

[EXPERIENCE]
MISSION = 40            ; for every mission that ends
LOWKILL = 20            ; more when there was little to kill
ALLDEAD = 10
SINGLE_KILL = 2         ; to the one who fired
TEAM_KILL = 1           ; to everybody
BULLET_HIT = 0.25

[STAGE_DURATION]        ; in missions, from the third stage on in days
STAGE_ONE = 4
STAGE_TWO = 4
STAGE_THREE_SHORT = 4
STAGE_THREE_MEDIUM = 6
STAGE_THREE_LONG = 8
LAIR_GROWTH_CYCLE = 14  ; hours

[DIFFICULTY_ADJUSTMENT] ; per cent more groups
EASY = -30
NORMAL = 0
HARD = 40

[STAGE_TWO_INTRODUCTION_RATE] ; per cent of the stage after which a kind appears
SA = 5
CK = 15
GK = 25
AK = 35
SC = 45
SG = 55
SM = 65
TH = 75
TG = 85
TR = 95

[STAGE_THREE_INTRODUCTION_RATE]
SA = 0
CK = 0
GK = 0
AK = 10
SC = 10
SG = 20
SM = 30
TH = 40
TG = 55
TR = 70

[STAGE_TWO_GROUP_SIZES]
FAITHFUL = 2 to 5
INITIATE = 2 to 4
SATYR = 2
SPAWN = 1
TITAN = 1
KINDRED = 3

[STAGE_THREE_GROUP_SIZES]
FAITHFUL = 3 to 6
INITIATE = 3 to 5
SATYR = 2 to 4
SPAWN = 1 to 3
TITAN = 1 to 3
KINDRED = 2 to 4

[STAGE_TWO_DEPLOYMENTS]
NUM_GROUPS = 18
ONE = F3
TWO = F2 I1
THREE = F1 I2
FOUR = F2 I1
FIVE = SA1 I2
SIX = F1 CK1
SEVEN = I1 GK1
EIGHT = AK1 I1
NINE = CK1 GK1
TEN = SA1 GK1
ELEVEN = AK1 CK1
TWELVE = GK1 F1
THIRTEEN = SC1 I2
FOURTEEN = SG1 F1 I1
FIFTEEN = SM1 CK1
SIXTEEN = TH1 I2
SEVENTEEN = TG1 F1
EIGHTEEN = TR1 I1

[STAGE_3_DEPLOYMENTS]
NUM_GROUPS = 18
ONE = F2 I2
TWO = I3
THREE = SA1 F1 I2
FOUR = CK2 I1
FIVE = GK2 CK1
SIX = AK2 GK1
SEVEN = CK2 AK1
EIGHT = GK2 CK1
NINE = AK1 GK1 CK1
TEN = CK3
ELEVEN = SA2 CK1
TWELVE = AK2 GK1
THIRTEEN = SC1 CK1 I1
FOURTEEN = SG1 I2
FIFTEEN = SM1 GK1
SIXTEEN = TH1 SC1
SEVENTEEN = TG1 AK1
EIGHTEEN = TR1 I2

[LAIR]
NUM_GROUPS = 4
ONE = I3
TWO = CK1 I1
THREE = GK1 I1
FOUR = CK1 I2

[HIVE_ENTRANCE]
NUM_GROUPS = 3
ONE = CK1 I2
TWO = CK2 GK1
THREE = SC1 I2

[MACHINE_ROOM]
NUM_GROUPS = 3
ONE = GK2 CK1
TWO = CK2 GK1
THREE = SM1 I2

[EGG_CHAMBER]
NUM_GROUPS = 3
ONE = I4
TWO = CK2 I1
THREE = SG1 I2

[TETRARCH_CHAMBER]
NUM_GROUPS = 2
ONE = CK1 I2
TWO = GK1 I2

[PLAGUE_GENERATOR]
NUM_GROUPS = 2
ONE = AK1 GK1 I1
TWO = CK3

[MAYAN_JUNGLE]
NUM_GROUPS = 3
ONE = F3
TWO = CK1 I1
THREE = I3

[MAYAN_CITY]
NUM_GROUPS = 3
ONE = I3
TWO = CK1 I1
THREE = GK1

[MAYAN_INTERIOR]
NUM_GROUPS = 2
ONE = CK1 I1
TWO = AK1

[TIBETIAN_EXTERIOR]
NUM_GROUPS = 2
ONE = I3
TWO = GK1

[TIBETAN_INTERIOR]
NUM_GROUPS = 2
ONE = I3
TWO = CK1 I1

[RUSSIAN_EXTERIOR]
NUM_GROUPS = 2
ONE = F3
TWO = GK1

[RUSSIAN_SILOS]
NUM_GROUPS = 2
ONE = CK1 I1
TWO = I3

[RUSSIAN_OTHER]
NUM_GROUPS = 2
ONE = F2 I1
TWO = GK1

[UFO]
NUM_GROUPS = 2
ONE = GK1 I1
TWO = SG1 I1

[MIND]
NUM_GROUPS = 2
ONE = AK1 GK1 CK1
TWO = TG1 SM1 CK1
)";

// These are played in the city. The game knows its districts by their place in this list and draws one of
// their maps.
constexpr const char* CITY_GAMES[] = {"ARENA", "SURVIVE", "LONERUNNER"};
// A part of the city with its one map. The folder does double duty: it is the directory of the
// level and also the name of the section that the games' lists point to.
struct TeamDistrict
{
    const char* name;
    const char* folder;
    const char* map;
};
// The place in this list becomes the number of the location, so Uptown shops are LOCATION01 and
// Factories LOCATION09. The 0 before the number is fixed text, which leaves room for nine.
constexpr TeamDistrict TEAM_DISTRICTS[] = {
    {"Uptown shops", "uptown commercial", "upcomm1.map"},
    {"Uptown homes", "uptown residential", "poshres1.map"},
    {"Midtown shops", "city midtown commercial", "midcom1.map"},
    {"Midtown homes", "city midtown residential", "midres1.map"},
    {"Slum homes", "city slum residential", "slumres1.map"},
    {"Slum shops", "city slum commercial", "Generic1.map"},
    {"Docks", "docks", "dock1.map"},
    {"Steelworks", "industrial steelworks", "steel1.map"},
    {"Factories", "industrial general", "indgen1.map"},
};

// Holds strings of its own, so that it doesn't matter where name and file come from or how long
// they last.
struct TeamMap
{
    std::string name;
    std::string file;
};
// Writes one whole section with the maps a location offers. The Docks become [docks] with
// LOCATIONDIR = "data/levels/docks/", NUMMAPS = 1 and MAP01 = "Docks" "dock1.map". With no maps it
// would still write the section, with NUMMAPS = 0.
std::string TeamLocation(const std::string& section, const std::string& name, const std::string& folder,
    std::span<const TeamMap> maps)
{
    std::string text = "[" + section + "]\nLOCATIONNAME = \"" + name + "\"\nLOCATIONDIR = \"data/levels/" +
                       folder + "/\"\nLOCATIONGFXDIR = \"data/graphics/16-Bit/levels/" + folder +
                       "/\"\nNUMMAPS = " + std::to_string(maps.size()) + '\n';
    // Raised before use, so the first map is MAP01.
    int number = 0;
    for (const TeamMap& map : maps)
        text += "MAP0" + std::to_string(++number) + " = \"" + map.name + "\" \"" + map.file + "\"\n";
    // The empty line sets the section apart from the next one.
    return text + '\n';
}

// Whoever cares chooses one ground for all fights, or they change.
std::string GarrisonMaps(const GarrisonGame& game)
{
    // Only the grounds made for as many teams as the game has are taken, in the order of their
    // table. That order decides the numbers below.
    std::vector<TeamMap> maps;
    for (const GarrisonGround& ground : GARRISON_GROUNDS)
        if (ground.teams == game.teams)
            maps.push_back({ground.name, ground.MapOf(game)});
    const std::string section = std::string("GARRISON ") + game.maps;
    // Two texts grow side by side: text is the game's own section with its list, locations the
    // sections it names. They are joined only at the end, since a location's lines must not get
    // into the middle of the list.
    std::string locations = TeamLocation(section, "Any map", "HQ", maps);
    // One location more than there are maps, because the first offers them all. Three fitting
    // grounds give NUMLOCATIONS = 4: LOCATION01 with all three maps, then 02 to 04 with one each.
    std::string text = std::string("[") + game.game + "]\nNUMLOCATIONS = " + std::to_string(maps.size() + 1) +
                       "\nLOCATION01 = \"" + section + "\"\n";
    // Number 1 is taken by the location with all the maps, so the first single one gets 2, in its
    // key as well as in the name of its section.
    int number = 1;
    for (const TeamMap& map : maps)
    {
        const std::string own = section + ' ' + std::to_string(++number);
        text += "LOCATION0" + std::to_string(number) + " = \"" + own + "\"\n";
        // The span points at this one map without copying it, which is enough as it is only read
        // during the call.
        locations += TeamLocation(own, map.name, "HQ", {&map, 1});
    }
    return text + '\n' + locations;
}

// The garrison games bring their own locations along. The city games all share the same districts,
// so each of them only lists the folders, and the district sections follow once after the last
// game; written inside the loop they would appear once for every game.
std::string MultiplayerMaps()
{
    std::string text;
    for (const GarrisonGame& game : GARRISON_GAMES)
        text += GarrisonMaps(game);
    for (const char* kind : CITY_GAMES)
    {
        text +=
            std::string("[") + kind + "]\nNUMLOCATIONS = " + std::to_string(std::size(TEAM_DISTRICTS)) + '\n';
        // Starts anew for each game, as every list begins with LOCATION01.
        int number = 0;
        for (const TeamDistrict& district : TEAM_DISTRICTS)
            text += "LOCATION0" + std::to_string(++number) + " = \"" + district.folder + "\"\n";
        text += '\n';
    }
    for (const TeamDistrict& district : TEAM_DISTRICTS)
    {
        // The map takes the name of its district, as there is just one to choose.
        const TeamMap map{district.name, district.map};
        text += TeamLocation(district.folder, district.name, district.folder, {&map, 1});
    }
    return text;
}

// What LevelSettings needs to know of a level. Rows are filled by position, and the last two flags
// may be left out, which means no.
struct LevelRow
{
    const char* folder;
    bool indoors;
    int soundEnvironment; // of the common list of reverberations: 2 room, 8 cave, 16 city, 21 sewer ...
    bool isPolar = false;
    bool hasYards = false; // teams fight there by day and by night
};
// HQ is the one row that is indoors and has yards as well. It is written as INDOORS = 1 but still
// gets its shades of daylight.
constexpr LevelRow LEVELS[] = {
    {"internal submarine base", true, 20},
    {"external submarine base", false, 17, true},
    {"HQ", true, 12, false, true},
    {"fcp", true, 12},
    {"lab", true, 12},
    {"uptown residential", false, 16},
    {"uptown commercial", false, 16},
    {"city midtown residential", false, 16},
    {"city midtown commercial", false, 16},
    {"city slum commercial", false, 14},
    {"city slum residential", false, 14},
    {"industrial steelworks", false, 16},
    {"industrial general", false, 16},
    {"docks", false, 16},
    {"oriental external", false, 17},
    {"oriental internal", true, 5},
    {"sewers", true, 21},
    {"external maya", false, 15},
    {"internal maya", true, 5},
    {"lair_new", true, 8},
    {"lair_old", true, 8},
    {"green", true, 8},
    {"blue", true, 8},
    {"yellow", true, 8},
    {"hive_old", true, 8},
    {"hive_purp", true, 8},
    {"mindentry", true, 8},
    {"mind", true, 8},
    {"ufo", true, 20},
};

// Light factors of red, green and blue; 8 leaves the tiles as they are drawn, lamps add to it.
struct Daylight
{
    const char* ground;
    const char* deep; // the least that levels below the ground get
    const char* water;
    const char* deepWater;
};
// The order is fixed: the place in the list, counted from 1, is the number in the keys, so dawn is
// written as 1 and night as 4.
constexpr Daylight DAYLIGHT[] = {
    {"9,8,9", "5,4,5", "9,8,9", "5,5,6"},    // dawn
    {"10,10,11", "6,6,7", "8,9,9", "6,7,7"}, // day
    {"9,7,7", "5,3,4", "9,7,8", "5,4,5"},    // dusk
    {"6,6,8", "4,4,6", "7,8,9", "4,5,6"},    // night
};
// On the ice the sun doesn't rise.
constexpr Daylight POLAR_NIGHT = {"5,6,8", "3,4,6", "6,7,9", "4,5,7"};

// The lamps of these are all the light they need.
constexpr const char* LIT_MAPS[] = {
    "milhq1.map", "milhq2.map", "milhq3.map", "holdposition/holdposT3T4N1.map"};

// Writes a section for each level. Indoor levels end after their sound with no shades at all; the
// others get four, one for each time of day.
std::string LevelSettings()
{
    std::string text;
    for (const LevelRow& level : LEVELS)
    {
        text += std::string("[") + level.folder + "]\nINDOORS = " + (level.indoors ? "1" : "0") +
                "\nEAX ENVIRONMENT = " + std::to_string(level.soundEnvironment) + '\n';
        // Yards are asked for before indoors. The other way round HQ would leave through the
        // branch for indoor levels and lose both its list of lit maps and its daylight.
        if (level.hasYards)
            for (const char* const map : LIT_MAPS)
                text += std::string("MAP ") + map + " = 1\n";
        else if (level.indoors)
        {
            // The section is complete here, with its empty line, and the shades below must not
            // follow a count of 0.
            text += "NUM SHADE LEVELS = 0\n\n";
            continue;
        }
        text += "NUM SHADE LEVELS = 4\n";
        // The 4 has to match both the count written above and the length of DAYLIGHT.
        for (int i = 0; i < 4; i++)
        {
            // Polar levels get the same night four times, so the time of day changes nothing
            // there.
            const Daylight& light = level.isPolar ? POLAR_NIGHT : DAYLIGHT[i];
            // Puts the number between the key and the value. For the docks by day, where i is 1,
            // the ground's line reads SHADE HIGH 2 = 10,10,11.
            const auto add = [&](const char* key, const char* value)
            { text.append(key).append(" " + std::to_string(i + 1) + " = ").append(value).append("\n"); };
            add("SHADE IS WATER", "1");
            add("SHADE LEVEL", "1");
            add("SHADE HIGH", light.ground);
            add("SHADE LOW", light.deep);
            add("WATER HIGH", light.water);
            add("WATER LOW", light.deepWater);
        }
        text += '\n';
    }
    return text;
}

} // namespace

// The texts are put together at each call, and nothing is kept between calls. The three files
// don't depend on each other, so their order is free.
void AddTuning(DataSet& set)
{
    set.AddLooseFile("data/misc data/tweak.ini", WriteIniFile(TWEAK));
    set.AddLooseFile("data/misc data/mpdata.ini", WriteIniFile(MultiplayerMaps()));
    set.AddLooseFile("data/misc data/leveldata.ini", WriteIniFile(LevelSettings()));
}
