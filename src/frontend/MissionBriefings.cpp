/*
 * Answers which briefing belongs to a mission and which to a place, from two constant tables.
 * BriefingOf looks a mission up by its number, and MissionTextPath builds on it to name the text
 * file, with a few exceptions that depend on the variant or the state of the game. BriefingOfPlace
 * searches ranges of location kinds instead. The two lookups differ when nothing fits: a mission
 * gets an empty briefing, a place gets a null pointer.
 */
#include "frontend/MissionBriefings.h"

#include "campaign/GameState.h"
#include "campaign/LevelType.h"

#include <algorithm>
#include <iterator>

namespace
{

using enum TextTokens;

// These have names because several rows share them. A change to NEST_MOUTH, for one, shows at the
// lair entrance and at all three kinds of hive entrance.
constexpr BriefingObject EGG{0, 660, 180, 8};
constexpr BriefingObject NEST_MOUTH{116, 600, 95, 3};
constexpr BriefingObject FLAG{75, 635, 150, 3};
constexpr BriefingObject TEAM_SYMBOL{84, 620, 140, 3};

// One row a line, however long.
// clang-format off
constexpr MissionBriefing MISSIONS[] = {
    {MISSION_CULTISTS, "objectives faithful general", None, 4},
    {MISSION_DISGUISED_INITIATES, "objectives faithful general", None, 4},
    {MISSION_DEACON, "objectives faithful deacon", None, 4, 1, {42, 660, 200}},
    {MISSION_CHARGED_CELLS, "objONEa", None, 3, 1, {8, 660, 220, 12}},
    {MISSION_INSTRUMENTS, "objONEb", Quantity, 3, 1, {53, 650, 170}},
    {MISSION_TWIN_GENERATORS, "objONEd", None, 3, 1, {67, 660, 230, 13, false}},
    {MISSION_TWO_SWITCHES, "objONEe", Quantity, 3, 1, {105, 593, 90, 13}},
    {MISSION_LOST_ITEMS, "objONEf", None, 3, 1, {BriefingObject::OBJECTIVE, 640, 150}},
    {MISSION_SHIELDED_EGGS, "objTWOa", None, 3, 1, EGG},
    {MISSION_VAN, "objTWOb", None, 3, 1, {107, 598, 90, 13}},
    {MISSION_CRATES, "objTWOc", Quantity, 3, 1, {60, 660, 220, 10}},
    {MISSION_RIPE_EGGS, "objTWOd", Quantity, 1, 1, EGG},
    {MISSION_STREET_EGGS, "objFOURa", None, 3, 1, EGG},
    {MISSION_GUARDED_DEVICE, "objFOURb", Quantity, 3, 1, {4, 660, 220, 17}},
    {MISSION_DEVICE, "objFOURc", Device, 3, 1, {BriefingObject::OBJECTIVE, 660, 220, 18}},
    {MISSION_CONTACT, "objFOURdMALE", Contact, 3, 1, {BriefingObject::CONTACT, 660, 200}},
    {MISSION_WAIT_FOR_BROOD, "objFOURe", Quantity, 3},
    {MISSION_HUNTER, "objFOURf", FirstSoldier, 3, 1, {43, 660, 200}},
    {MISSION_ARTEFACT, "ObjFOURg", Artifact, 3, 1, {BriefingObject::OBJECTIVE, 645, 170}},
    {MISSION_DEVELOPMENT, "objFOURhone", Development, 3, 1, {62, 660, 220, 3}},
    {MISSION_DEVELOPMENTS, "objFOURhmulti", Developments, 3, 1, {62, 660, 220, 3}},
    {MISSION_STREET_CELLS, "ObjFOURi", None, 3, 1, {8, 660, 220, 24, false}},
    {MISSION_CRASH_ITEM, "ObjFOURk", CrashItem, 3, 1, {BriefingObject::OBJECTIVE, 645, 170}},
    {MISSION_TOTEM, "objFOURl", None, 3, 1, {106, 615, 98, 10}},
    {MISSION_PEOPLE_IN_NEED, "objFOURmfaith", None, 3, 1, {45, 660, 220}},
    {MISSION_ARMOURED_CAR, "objFOURn", None, 3, 1, {108, 598, 105}},
    {MISSION_SEWER_PUMPS, "objFOURp", None, 3, 1, {68, 660, 200, 10}},
    {MISSION_CARS, "objFOURq", Quantity, 3, 1, {103, 600, 90, 1, false}},
    {MISSION_BINS, "objFOURr", None, 3, 1, {104, 593, 90, 1, false}},
    {MISSION_UNBORN, "objFOURs", None, 3, 1, {54, 630, 115}},
    {MISSION_BEACONS, "objFOURt", None, 3, 1, {109, 650, 170}},
    {MISSION_WALKING_MACHINES, "objFOURu", None, 3, 1, {5, 660, 200, 14}},
    {MISSION_BROOD_MACHINES, "objFOURv", Quantity, 3, 1, {70, 660, 220, 9}},
    {MISSION_UPLINK, "uplink", None, 1, 1, {7, 660, 220}},
    {MISSION_HEART, "Objpheromone", None, 3, 1, {20, 645, 155}},
    {MISSION_CONVOY, "transport", None, 1, 1, EGG},
    {MISSION_PORTAL, "city-Umbilical", None, 3, 1, {115, 600, 95, 3}},
    {MISSION_AMBUSH, "objectives faithful general", None, 0, 1, {62, 630, 80, 2}}, // but the sewers have their own text
    {MISSION_HQ, "HQ"},
    {MISSION_FCP, "FCP"},
    {MISSION_SUPPLIES_OUT, "hqpickup"},
    {MISSION_SUPPLIES, "hqsupply", Quantity, 1, 1, {117, 630, 140}},
    {MISSION_LAIR_ENTRANCE, "lair-entrance", Quantity, 3, 1, NEST_MOUTH},
    {MISSION_LAIR, "lair-inside", None, 3},
    {MISSION_HIVE_ENTRANCE, "hive-entrance", Quantity, 3, 1, NEST_MOUTH},
    {MISSION_HIVE, "hive-inside", None, 3},
    {MISSION_PORTAL_HIVE_ENTRANCE, "hive-entrance", Quantity, 3, 1, NEST_MOUTH},
    {MISSION_PORTAL_HIVE, "hive portal", None, 3},
    {MISSION_PLAGUE_HIVE_ENTRANCE, "hive-entrance", Quantity, 3, 1, NEST_MOUTH},
    {MISSION_PLAGUE_HIVE, "hive-inside", None, 3},
    {MISSION_TRAINING, "training", None, 0, 1, {40, 660, 200}},
    {MISSION_CULT_STRONGHOLD, "cstrong", None, 2},
    {MISSION_BROOD_STRONGHOLD, "bstrong", None, 2, 1, EGG},
    {MISSION_LAB, "lab"},
    {MISSION_LAST_LAB, "lab"},
    {MISSION_LAST_HQ, "HQ"},
    {MISSION_LAST_FCP, "FCP"},
    {MISSION_MIND, "mind"},
    {GAME_ONE_FLAG, "ctf", None, 1, 1, FLAG},
    {GAME_FLAGS, "ctf", None, 1, 4, FLAG},
    {GAME_ARENA, "arena", Minutes, 1},
    {GAME_ARENA_KILLS, "arena", Minutes, 1, 4},
    {GAME_POST, "hold", Minutes, 1, 1, TEAM_SYMBOL},
    {GAME_POSTS, "hold", Minutes, 1, 4, TEAM_SYMBOL},
    {GAME_SURVIVAL, "survive", None, 1},
    {GAME_SURVIVAL_RANDOM, "survive", None, 1, 4},
    {GAME_RUNNER_RETURNS, "LR Runner", Minutes, 1, 4},
    {GAME_RUNNER, "LR Runner", Minutes, 1},
};

// Each row covers the kinds from first to last, both included, so it relies on the order of the
// level constants: a new constant between two others falls into the range around it. Ranges should
// not overlap, for the first that fits is taken. In parts, every pair begins where the one before
// ends: after {0, 3} and {3, 2} comes {5, 1}, as 3 + 2 = 5.
constexpr PlaceBriefing PLACES[] = {
    {.first = LEVEL_SUBMARINE_BASE, .last = LEVEL_SUBMARINE_BASE, .form = BriefingForm::Remote, .parts = {{{0, 3}, {3, 2}, {5, 1}}}},
    {.first = LEVEL_SOUTH_ICE, .last = LEVEL_SOUTH_ICE, .form = BriefingForm::Remote, .parts = {{{0, 3}, {3, 3}, {6, 1}}}},
    {.first = LEVEL_HQ, .last = LEVEL_LAB, .form = BriefingForm::Base},
    {.first = LEVEL_UPTOWN_RESIDENTIAL, .last = LEVEL_UPTOWN_RESIDENTIAL, .form = BriefingForm::City, .descriptions = {0, 6, 6}, .farewell = 9},
    {.first = LEVEL_UPTOWN_COMMERCIAL, .last = LEVEL_SLUM_RESIDENTIAL, .form = BriefingForm::City, .descriptions = {0, 3, 6}, .farewell = 9, .orderStandsApart = true},
    {.first = LEVEL_STEELWORKS, .last = LEVEL_DOCKS, .form = BriefingForm::City, .descriptions = {0, 0, 0}, .farewell = 3},
    {.first = LEVEL_MONASTERY, .last = LEVEL_MONASTERY_INSIDE, .form = BriefingForm::Remote, .parts = {{{0, 3}, {3, 3}, {6, 1}}}},
    {.first = LEVEL_SEWERS, .last = LEVEL_SEWERS, .form = BriefingForm::Remote, .parts = {{{0, 3}, {3, 3}}}},
    {.first = LEVEL_MAYA, .last = LEVEL_MAYA, .form = BriefingForm::Remote, .parts = {{{0, 3}, {3, 3}, {6, 1}}}},
    {.first = LEVEL_LAIR, .last = LEVEL_LAIR, .form = BriefingForm::Nest},
    {.first = LEVEL_FIRST_HIVE, .last = LEVEL_LAST_HIVE, .form = BriefingForm::Nest},
    {.first = LEVEL_HOLD_POSITION, .last = LEVEL_MIND, .form = BriefingForm::Single},
};
// clang-format on

constexpr MissionBriefing UNKNOWN_MISSION{-1, {}};

} // namespace

// Never fails: a number without a row yields UNKNOWN_MISSION, with mission -1 and no file. The
// reference points into constant data, so it may be kept. Should a number stand in two rows, the
// upper one counts.
const MissionBriefing& BriefingOf(int32_t mission)
{
    const auto* const row = std::ranges::find(MISSIONS, mission, &MissionBriefing::mission);
    return row == std::end(MISSIONS) ? UNKNOWN_MISSION : *row;
}

// Begins with the file from the table and lets the special cases below replace it. The game state
// is read here only for MISSION_PEOPLE_IN_NEED and for runner games, where it must exist.
std::string MissionTextPath(int32_t mission, int32_t variant)
{

    // A view is enough, as the names are literals that last as long as the program.
    std::string_view file = BriefingOf(mission).file;
    // The table holds the text for variant 0; any other variant, such as 1, gives
    // "data/levels/text/objFOURdFEMALE.txt".
    if (mission == MISSION_CONTACT && variant != 0)
        file = "objFOURdFEMALE";
    // Up to stage 1 the text from the table stays; from stage 2 on the other one takes its place.
    if (mission == MISSION_PEOPLE_IN_NEED && g_lpGameState->m_nCampaignStage > 1)
        file = "objFOURmbrood";
    // All three must hold for one and the same kit: it is on the mission, it is local, and its
    // owner is the runner.
    const auto isOwnRunner = [](const KitRecord& kit)
    { return kit.m_bOnMission && kit.m_bLocal && kit.m_nOwner == g_lpGameState->m_nRunnerPlayer; };
    // The table has the runner's text. Without a kit that passes the test the hunter's is used,
    // and that includes an empty list of kits, for which none_of is true.
    if (IsRunnerGame(mission) && std::ranges::none_of(g_lpGameState->m_Kits, isOwnRunner))
        file = "LR Hunter";
    // A mission without a file gives an empty path, not a bare ".txt" in the folder. MISSION_HQ
    // gives "data/levels/text/HQ.txt".
    return file.empty() ? std::string() : std::string("data/levels/text/").append(file) + ".txt";
}

// Null when no range holds the kind, so the caller has to test the result. A range of one kind has
// the same first and last, and fits that kind alone.
const PlaceBriefing* BriefingOfPlace(int32_t locationKind)
{
    const auto* const row = std::ranges::find_if(PLACES, [locationKind](const PlaceBriefing& place)
        { return place.first <= locationKind && locationKind <= place.last; });
    return row == std::end(PLACES) ? nullptr : row;
}
