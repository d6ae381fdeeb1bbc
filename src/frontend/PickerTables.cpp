#include "frontend/PickerTables.h"

// One row a line, however long.
// clang-format off
namespace
{

constexpr PickerPlace PLACES[] = {
    {"INTERNAL_SUB_BASE", 38, true, {{{"entrance.map"}, {"subpen.map"}, {"controlroom.map"}, {"esilo.map"}, {"wsilo.map"}, {"reactor.map"}}}},
    {"EXTERNAL_SUB_BASE", 38, true, {{{"ice level"}, {"outpost level"}, {"doors level"}}}},
    {"PLAYER_HQ", 41, false, {{{"milhq%d.map", 3}}}},
    {"PLAYER_FCP", 42, false, {{{"PCHQ%d.map", 2}}}},
    {"PLAYER_LAB", 60, false, {{{"lab%d.map", 3}}}},
    {"CITY_UP_RESIDENTIAL", ANY_PICKED, false, {{{"poshres%d.map", 30}}}},
    {"CITY_UP_COMMERCIAL", ANY_PICKED, false, {{{"upcomm%d.map", 25}}}},
    {"CITY_MID_RESIDENTIAL", ANY_PICKED, false, {{{"midres%d.map", 30}}}},
    {"CITY_MID_COMMERCIAL", ANY_PICKED, false, {{{"midcom%d.map", 30}}}},
    {"CITY_SLUM_COMMERCIAL", ANY_PICKED, false, {{{"generic%d.map", 25}, {"genericx.map"}}}},
    {"CITY_SLUM_RESIDENTIAL", ANY_PICKED, false, {{{"slumres%d.map", 25}}}},
    {"INDUSTRIAL_STEELWORKS", ANY_PICKED, false, {{{"steel%d.map", 9}}}},
    {"INDUSTRIAL_GENERAL", ANY_PICKED, false, {{{"indgen%d.map", 15}}}},
    {"DOCKS", ANY_PICKED, false, {{{"dock%d.map", 15}}}},
    {"EXTERNAL_ORIENTAL", 39, true, {{{"oriental1.map"}, {"oriental1a.map"}, {"oriental2.map"}, {"oriental3.map"}, {"oriental3a.map"}}}},
    {"INTERNAL_ORIENTAL", 39, true, {{{"budda.map"}, {"cave.map"}, {"chamber.map"}, {"chamber1.map"}, {"chamber2.map"}, {"dungeon.map"}, {"hall.map"}}}},
    {"SEWERS", 40, false, {{{"sewer%d.map", 9}}}},
    {"MAYA", 37, true, {{{"Maya Forest"}, {"Maya City N"}, {"Maya City E"}, {"Maya City S"}, {"Maya City W"}, {"Maya End Forest"}, {"Balls Level1"}, {"Maze"}, {"slide level"}, {"pantheon"}}}},
    {"BROOD_LAIR", ANY_PICKED, false, {{{"lair%d.map", 30}}}},
    {"XXXXXXXXXX", ANY_PICKED, false, {{{"LAIR TO HIVE"}}}},
    {"BROOD_HIVE_NORMAL", 50, false, {{{"Location %d.map", 5}}}},
    {"BROOD_HIVE_PORTAL", 53, false, {{{"Location %d.map", 5}}}},
    {"BROOD_HIVE_GENERATOR", 56, false, {{{"Location %d.map", 5}}}},
    {"EVENT_HOLD_POSITION", 71, true, {{{"Location.map"}}}},
    {"EVENT_CAPTURE_FLAG", 67, true, {{{"Location.map"}}}},
    {"BROOD_MIND_LEVEL", 64, true, {{{"Location 0.map"}}}},
    {"UFO_MAYA_LEVEL", 65, true, {{{"Location 0.map"}}}},
    {"UFO_SUB_LEVEL", 65, true, {{{"Location 0.map"}}}},
};

constexpr PickerHome HOMES[] = {
    {8, 13}, {9, 13}, {10, 13}, {11, 13}, {26, 16}, {41, 2}, {42, 3}, {47, 18}, {49, 19}, {60, 4},
    {61, 4}, {62, 2}, {63, 3}, {64, 25}, {65, 26}, {66, 24}, {67, 24}, {70, 23}, {71, 23},
};
// clang-format on

constexpr std::string_view MISSIONS[] = {
    "MISSION_DESTROY_FAITHFUL",
    "MISSION_DESTROY_FAITHFUL_FINAL_MISSION",
    "MISSION_DESTROY_FAITHFUL_DEACON",
    "MISSION_OBJECTIVE_1_A",
    "MISSION_OBJECTIVE_1_B",
    "MISSION_OBJECTIVE_1_D",
    "MISSION_OBJECTIVE_1_E",
    "MISSION_OBJECTIVE_1_F",
    "MISSION_OBJECTIVE_2_A",
    "MISSION_OBJECTIVE_2_B",
    "MISSION_OBJECTIVE_2_C",
    "MISSION_OBJECTIVE_2_D",
    "MISSION_OBJECTIVE_4_A",
    "MISSION_OBJECTIVE_4_B",
    "MISSION_OBJECTIVE_4_C",
    "MISSION_OBJECTIVE_4_D",
    "MISSION_OBJECTIVE_4_E",
    "MISSION_OBJECTIVE_4_F",
    "MISSION_OBJECTIVE_4_G",
    "MISSION_OBJECTIVE_4_H_SINGLE",
    "MISSION_OBJECTIVE_4_H_MULTI",
    "MISSION_OBJECTIVE_4_I",
    "MISSION_OBJECTIVE_4_K",
    "MISSION_OBJECTIVE_4_L",
    "MISSION_OBJECTIVE_4_M",
    "MISSION_OBJECTIVE_4_N",
    "MISSION_OBJECTIVE_4_P",
    "MISSION_OBJECTIVE_4_Q",
    "MISSION_OBJECTIVE_4_R",
    "MISSION_OBJECTIVE_4_S",
    "MISSION_OBJECTIVE_4_T",
    "MISSION_OBJECTIVE_4_U",
    "MISSION_OBJECTIVE_4_V",
    "MISSION_RECOVER_SATELITE_UP_LINK",
    "MISSION_RECOVER_PHEROMONE_KEY",
    "MISSION_TRANSPORTING",
    "MISSION_UMBILICAL",
    "MISSION_MAYA",
    "MISSION_SUB_BASE",
    "MISSION_ORIENTAL",
    "MISSION_AMBUSH",
    "MISSION_DEFEND_HQ",
    "MISSION_DEFEND_FCP",
    "MISSION_SUPPLY_OUT",
    "MISSION_SUPPLY_IN",
    "MISSION_SUPPLY_IN_AND_OUT",
    "MISSION_DESTROY_MATRIARCH",
    "MISSION_DESTROY_MATRIARCH_PART_2",
    "MISSION_DESTROY_MATRIARCH_NORMAL_HIVE",
    "XXXXXXXXXX",
    "MISSION_DESTROY_MATRIARCH_PART_3_ATTACK_NORMAL_HIVE",
    "MISSION_DESTROY_MATRIARCH_PORTAL_HIVE",
    "XXXXXXXXXX",
    "MISSION_DESTROY_MATRIARCH_PART_3_ATTACK_PORTAL_HIVE",
    "MISSION_DESTROY_MATRIARCH_GENERATOR_HIVE",
    "XXXXXXXXXX",
    "MISSION_DESTROY_MATRIARCH_PART_3_ATTACK_GENERATOR_HIVE",
    "MISSION_TRAINING",
    "MISSION_CULT_STRONGHOLD",
    "MISSION_BROOD_STRONGHOLD",
    "MISSION_ATTACK_LAB",
    "MISSION_ATTACK_LAB_FINAL",
    "MISSION_DEFEND_HQ_FINAL",
    "MISSION_DEFEND_FCP_FINAL",
    "MISSION_DESTROY_BROOD_MIND",
    "MISSION_UFO",
    "MISSION_MULTI_FLAG",
    "MISSION_MUTLI_TEAM_FLAG",
    "MISSION_MULTI_ARENA_TIME",
    "MISSION_MULTI_ARENA_KILLS",
    "MISSION_MULTI_HOLD_POSITION",
    "MISSION_MULTI_HOLD_POSITION_MULTI",
    "MISSION_MULTI_SURVIVE_DEPLOY",
    "MISSION_MULTI_SURVIVE_RANDOM",
    "MISSION_MULTI_RUNNER_RESPAWN",
    "MISSION_MULTI_RUNNER",
};
static_assert(std::size(MISSIONS) == 76);

constexpr std::string_view CONDITIONS[] = {
    "MISSION_SECONDARY_NONE",
    "MISSION_SECONDARY_RECOVER_SPECIMEN",
    "MISSION_SECONDARY_TIME_LIMIT",
    "MISSION_SECONDARY_STEALTH",
    "MISSION_SECONDARY_NO_EXP",
    "MISSION_SECONDARY_NO_COLLATERAL",
    "MISSION_SECONDARY_VIDEO_BEACON",
    "MISSION_SECONDARY_MINE_FIELD",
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

const std::span<const PickerPlace> PICKER_PLACES = PLACES;
const std::span<const PickerHome> PICKER_HOMES = HOMES;
const std::span<const std::string_view> PICKER_MISSIONS = MISSIONS;
const std::span<const std::string_view> PICKER_CONDITIONS = CONDITIONS;
const std::span<const std::string_view> PICKER_STAGES = STAGES;
