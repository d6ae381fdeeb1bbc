/*
 * Holds the tables behind the tester's page: places with their maps, missions with a home, and the
 * names of missions, conditions and stages. Apart from the homes, the position in a table is the
 * number that the page stores, so a row can't be moved, inserted or dropped without changing what
 * later numbers mean. Places and missions refer to one another by such numbers. The arrays stay
 * private to this file and are reached through the spans at its end.
 */
#include "frontend/PickerTables.h"

// One row a line, however long.
// clang-format off
namespace
{

// A row gives the name, the mission that the place brings, whether the mission list is locked, and
// the maps. Numbers start at 0, so Docks is place 13, and its mission is left open. "dock%d.map"
// with 15 stands for dock1.map to dock15.map, while a name without a count is one map. Maya uses
// all ten slots, so an eleventh map needs a larger array in PickerPlace. The "-" row is place 19
// and keeps the later places at their numbers.
constexpr PickerPlace PLACES[] = {
    {"Internal sub base", 38, true, {{{"entrance.map"}, {"subpen.map"}, {"controlroom.map"}, {"esilo.map"}, {"wsilo.map"}, {"reactor.map"}}}},
    {"External sub base", 38, true, {{{"ice level"}, {"outpost level"}, {"doors level"}}}},
    {"Player HQ", 41, false, {{{"milhq%d.map", 3}}}},
    {"Player FCP", 42, false, {{{"PCHQ%d.map", 2}}}},
    {"Player lab", 60, false, {{{"lab%d.map", 3}}}},
    {"City up residential", ANY_PICKED, false, {{{"poshres%d.map", 30}}}},
    {"City up commercial", ANY_PICKED, false, {{{"upcomm%d.map", 25}}}},
    {"City mid residential", ANY_PICKED, false, {{{"midres%d.map", 30}}}},
    {"City mid commercial", ANY_PICKED, false, {{{"midcom%d.map", 30}}}},
    {"City slum commercial", ANY_PICKED, false, {{{"generic%d.map", 25}, {"genericx.map"}}}},
    {"City slum residential", ANY_PICKED, false, {{{"slumres%d.map", 25}}}},
    {"Industrial steelworks", ANY_PICKED, false, {{{"steel%d.map", 9}}}},
    {"Industrial general", ANY_PICKED, false, {{{"indgen%d.map", 15}}}},
    {"Docks", ANY_PICKED, false, {{{"dock%d.map", 15}}}},
    {"External oriental", 39, true, {{{"oriental1.map"}, {"oriental1a.map"}, {"oriental2.map"}, {"oriental3.map"}, {"oriental3a.map"}}}},
    {"Internal oriental", 39, true, {{{"budda.map"}, {"cave.map"}, {"chamber.map"}, {"chamber1.map"}, {"chamber2.map"}, {"dungeon.map"}, {"hall.map"}}}},
    {"Sewers", 40, false, {{{"sewer%d.map", 9}}}},
    {"Maya", 37, true, {{{"Maya Forest"}, {"Maya City N"}, {"Maya City E"}, {"Maya City S"}, {"Maya City W"}, {"Maya End Forest"}, {"Balls Level1"}, {"Maze"}, {"slide level"}, {"pantheon"}}}},
    {"Brood lair", ANY_PICKED, false, {{{"lair%d.map", 30}}}},
    {"-", ANY_PICKED, false, {{{"LAIR TO HIVE"}}}},
    {"Brood hive normal", 50, false, {{{"Location %d.map", 5}}}},
    {"Brood hive portal", 53, false, {{{"Location %d.map", 5}}}},
    {"Brood hive generator", 56, false, {{{"Location %d.map", 5}}}},
    {"Event hold position", 71, true, {{{"Location.map"}}}},
    {"Event capture flag", 67, true, {{{"Location.map"}}}},
    {"Brood mind level", 64, true, {{{"Location 0.map"}}}},
    {"UFO maya level", 65, true, {{{"Location 0.map"}}}},
    {"UFO sub level", 65, true, {{{"Location 0.map"}}}},
};

// Pairs of mission and place: {62, 2} takes "Defend HQ final" to "Player HQ". The search stops at
// the first match, so a mission can have one home, though a place may serve several missions, as
// Docks does for 8 to 11. A mission that isn't listed leaves the place as it is.
constexpr PickerHome HOMES[] = {
    {8, 13}, {9, 13}, {10, 13}, {11, 13}, {26, 16}, {41, 2}, {42, 3}, {47, 18}, {49, 19}, {60, 4},
    {61, 4}, {62, 2}, {63, 3}, {64, 25}, {65, 26}, {66, 24}, {67, 24}, {70, 23}, {71, 23},
};
// clang-format on

constexpr std::string_view MISSIONS[] = {
    "Destroy faithful",
    "Destroy faithful final mission",
    "Destroy faithful deacon",
    "Objective 1 A",
    "Objective 1 B",
    "Objective 1 D",
    "Objective 1 E",
    "Objective 1 F",
    "Objective 2 A",
    "Objective 2 B",
    "Objective 2 C",
    "Objective 2 D",
    "Objective 4 A",
    "Objective 4 B",
    "Objective 4 C",
    "Objective 4 D",
    "Objective 4 E",
    "Objective 4 F",
    "Objective 4 G",
    "Objective 4 H single",
    "Objective 4 H multi",
    "Objective 4 I",
    "Objective 4 K",
    "Objective 4 L",
    "Objective 4 M",
    "Objective 4 N",
    "Objective 4 P",
    "Objective 4 Q",
    "Objective 4 R",
    "Objective 4 S",
    "Objective 4 T",
    "Objective 4 U",
    "Objective 4 V",
    "Recover satellite up link",
    "Recover pheromone key",
    "Transporting",
    "Umbilical",
    "Maya",
    "Sub base",
    "Oriental",
    "Ambush",
    "Defend HQ",
    "Defend FCP",
    "Supply out",
    "Supply in",
    "Supply in and out",
    "Destroy matriarch",
    "Destroy matriarch part 2",
    "Destroy matriarch normal hive",
    "-",
    "Matriarch part 3 normal hive",
    "Destroy matriarch portal hive",
    "-",
    "Matriarch part 3 portal hive",
    "Destroy matriarch generator hive",
    "-",
    "Matriarch part 3 generator hive",
    "Training",
    "Cult stronghold",
    "Brood stronghold",
    "Attack lab",
    "Attack lab final",
    "Defend HQ final",
    "Defend FCP final",
    "Destroy brood mind",
    "UFO",
    "Multi flag",
    "Multi team flag",
    "Multi arena time",
    "Multi arena kills",
    "Multi hold position",
    "Multi hold position multi",
    "Multi survive deploy",
    "Multi survive random",
    "Multi runner respawn",
    "Multi runner",
};
// The "-" rows at 49, 52 and 55 count as well. This catches a row lost or added, but not two that
// changed places.
static_assert(std::size(MISSIONS) == 76);

// Row 0 has to stay the one without an objective, as the page falls back to 0 for a place with its
// own mission.
constexpr std::string_view CONDITIONS[] = {
    "No secondary objective",
    "Recover specimen",
    "Time limit",
    "Stealth",
    "No exp",
    "No collateral",
    "Video beacon",
    "Mine field",
};

constexpr std::string_view STAGES[] = {
    "STAGE 1 PHASE 1",
    "STAGE 1 PHASE 2",
    "STAGE 2 PHASE 1",
    "STAGE 2 PHASE 2",
    "STAGE 2 PHASE 3",
    "STAGE 3",
    "STAGE 4",
    "STAGE 5",
};

} // namespace

// The header's extern declarations give these constants external linkage, so it has to be included
// here. The arrays live as long as the program, and so the views stay valid.
const std::span<const PickerPlace> PICKER_PLACES = PLACES;
const std::span<const PickerHome> PICKER_HOMES = HOMES;
const std::span<const std::string_view> PICKER_MISSIONS = MISSIONS;
const std::span<const std::string_view> PICKER_CONDITIONS = CONDITIONS;
const std::span<const std::string_view> PICKER_STAGES = STAGES;
