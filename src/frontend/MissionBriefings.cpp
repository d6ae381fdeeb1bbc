#include "frontend/MissionBriefings.h"

#include "campaign/GameState.h"
#include "campaign/LevelType.h"

#include <algorithm>
#include <span>

namespace
{

using enum TextTokens;

constexpr BriefingObject EGG{0, 660, 180, 8};
constexpr BriefingObject NEST_MOUTH{116, 600, 95, 3};
constexpr BriefingObject FLAG{75, 635, 150, 3};
constexpr BriefingObject TEAM_SYMBOL{84, 620, 140, 3};

// One row a line, however long.
// clang-format off
constexpr MissionBriefing MISSIONS[] = {
    {0, 1, "objectives faithful general", None, 4},
    {2, 2, "objectives faithful deacon", None, 4, 1, {42, 660, 200}},
    {3, 3, "objONEa", None, 3, 1, {8, 660, 220, 12}},
    {4, 4, "objONEb", Quantity, 3, 1, {53, 650, 170}},
    {5, 5, "objONEd", None, 3, 1, {67, 660, 230, 13, false}},
    {6, 6, "objONEe", Quantity, 3, 1, {105, 593, 90, 13}},
    {7, 7, "objONEf", None, 3, 1, {BriefingObject::OBJECTIVE, 640, 150}},
    {8, 8, "objTWOa", None, 3, 1, EGG},
    {9, 9, "objTWOb", None, 3, 1, {107, 598, 90, 13}},
    {10, 10, "objTWOc", Quantity, 3, 1, {60, 660, 220, 10}},
    {11, 11, "objTWOd", Quantity, 1, 1, EGG},
    {12, 12, "objFOURa", None, 3, 1, EGG},
    {13, 13, "objFOURb", Quantity, 3, 1, {4, 660, 220, 17}},
    {14, 14, "objFOURc", Device, 3, 1, {BriefingObject::OBJECTIVE, 660, 220, 18}},
    {15, 15, "objFOURdMALE", Contact, 3, 1, {BriefingObject::CONTACT, 660, 200}},
    {16, 16, "objFOURe", Quantity, 3},
    {17, 17, "objFOURf", FirstSoldier, 3, 1, {43, 660, 200}},
    {18, 18, "ObjFOURg", Artifact, 3, 1, {BriefingObject::OBJECTIVE, 645, 170}},
    {19, 19, "objFOURhone", Development, 3, 1, {62, 660, 220, 3}},
    {20, 20, "objFOURhmulti", Developments, 3, 1, {62, 660, 220, 3}},
    {21, 21, "ObjFOURi", None, 3, 1, {8, 660, 220, 24, false}},
    {22, 22, "ObjFOURk", CrashItem, 3, 1, {BriefingObject::OBJECTIVE, 645, 170}},
    {23, 23, "objFOURl", None, 3, 1, {106, 615, 98, 10}},
    {24, 24, "objFOURmfaith", None, 3, 1, {45, 660, 220}},
    {25, 25, "objFOURn", None, 3, 1, {108, 598, 105}},
    {26, 26, "objFOURp", None, 3, 1, {68, 660, 200, 10}},
    {27, 27, "objFOURq", Quantity, 3, 1, {103, 600, 90, 1, false}},
    {28, 28, "objFOURr", None, 3, 1, {104, 593, 90, 1, false}},
    {29, 29, "objFOURs", None, 3, 1, {54, 630, 115}},
    {30, 30, "objFOURt", None, 3, 1, {109, 650, 170}},
    {31, 31, "objFOURu", None, 3, 1, {5, 660, 200, 14}},
    {32, 32, "objFOURv", Quantity, 3, 1, {70, 660, 220, 9}},
    {33, 33, "uplink", None, 1, 1, {7, 660, 220}},
    {34, 34, "Objpheromone", None, 3, 1, {20, 645, 155}},
    {35, 35, "transport", None, 1, 1, EGG},
    {36, 36, "city-Umbilical", None, 3, 1, {115, 600, 95, 3}},
    {40, 40, "objectives faithful general", None, 0, 1, {62, 630, 80, 2}}, // but the sewers have their own text
    {41, 41, "HQ"},
    {42, 42, "FCP"},
    {43, 43, "hqpickup"},
    {44, 44, "hqsupply", Quantity, 1, 1, {117, 630, 140}},
    {46, 46, "lair-entrance", Quantity, 3, 1, NEST_MOUTH},
    {47, 47, "lair-inside", None, 3},
    {48, 48, "hive-entrance", Quantity, 3, 1, NEST_MOUTH},
    {50, 50, "hive-inside", None, 3},
    {51, 51, "hive-entrance", Quantity, 3, 1, NEST_MOUTH},
    {53, 53, "hive portal", None, 3},
    {54, 54, "hive-entrance", Quantity, 3, 1, NEST_MOUTH},
    {56, 56, "hive-inside", None, 3},
    {MISSION_TRAINING, MISSION_TRAINING, "training", None, 0, 1, {40, 660, 200}},
    {58, 58, "cstrong", None, 2},
    {59, 59, "bstrong", None, 2, 1, EGG},
    {60, 61, "lab"},
    {62, 62, "HQ"},
    {63, 63, "FCP"},
    {64, 64, "mind"},
    {66, 66, "ctf", None, 1, 1, FLAG},
    {67, 67, "ctf", None, 1, 4, FLAG},
    {68, 68, "arena", Minutes, 1},
    {69, 69, "arena", Minutes, 1, 4},
    {70, 70, "hold", Minutes, 1, 1, TEAM_SYMBOL},
    {71, 71, "hold", Minutes, 1, 4, TEAM_SYMBOL},
    {72, 72, "survive", None, 1},
    {73, 73, "survive", None, 1, 4},
    {74, 74, "LR Runner", Minutes, 1, 4},
    {75, 75, "LR Runner", Minutes, 1},
};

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

constexpr MissionBriefing UNKNOWN_MISSION{-1, -1, {}};

template <class Row> const Row* FindRow(std::span<const Row> rows, int32_t number)
{
    const auto row = std::ranges::find_if(rows,
        [number](const Row& candidate) { return candidate.first <= number && number <= candidate.last; });
    return row == rows.end() ? nullptr : &*row;
}

} // namespace

const MissionBriefing& BriefingOf(int32_t mission)
{
    const MissionBriefing* const row = FindRow<MissionBriefing>(MISSIONS, mission);
    return row ? *row : UNKNOWN_MISSION;
}

std::string MissionTextPath(int32_t mission, int32_t variant)
{

    std::string_view file = BriefingOf(mission).file;
    if (mission == MISSION_CONTACT && variant != 0)
        file = "objFOURdFEMALE";
    if (mission == MISSION_PEOPLE_IN_NEED && g_lpGameState->m_nCampaignStage > 1)
        file = "objFOURmbrood";
    const auto isOwnRunner = [](const KitRecord& kit)
    { return kit.m_bOnMission && kit.m_bLocal && kit.m_nOwner == g_lpGameState->m_nRunnerPlayer; };
    if (IsRunnerGame(mission) && std::ranges::none_of(g_lpGameState->m_Kits, isOwnRunner))
        file = "LR Hunter";
    return file.empty() ? std::string() : std::string("data/levels/text/").append(file) + ".txt";
}

const PlaceBriefing* BriefingOfPlace(int32_t locationKind)
{
    return FindRow<PlaceBriefing>(PLACES, locationKind);
}
