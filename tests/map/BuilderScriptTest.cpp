/*
 * Checks the interpreter of builder scripts, which fills the slots of a map plan with buildings
 * from a layout. A table of short scripts runs against a layout whose lists hold one building
 * each, so that the number found in a slot tells which list was used. A second test feeds random
 * bytes to the interpreter and asks only that it comes to an end and keeps its points within their
 * limit.
 */
#include <gtest/gtest.h>
#include <random>

#include "map/BuilderScript.h"
#include "services/Random.h"

namespace
{

// Must differ from -1, which an empty slot gives, and from all numbers that MakeLayout hands out.
constexpr int NO_SCRIPT = -99; // the script stopped the build

// Runs a script on lists that hold single buildings and gives what then stands in a slot.
struct ScriptCase
{
    // A failure and a stop are different things: after a division by zero the script runs on,
    // leaves 9 in the slot and sets failed, while a loop without an end gives NO_SCRIPT and leaves
    // failed unset.
    const char* name;
    std::vector<uint8_t> code;
    Slot slot;
    int building;
    bool failed = false;
};

// Numbers run on from 100 through roads, streets and blocks in this order. With a single entry in
// each list a random choice has only one outcome, which lets the table name exact buildings.
MapLayout MakeLayout()
{
    MapLayout layout;
    int id = 100;
    for (auto& set : layout.roads)
        for (BuildingList& list : set)
            list = {id++};
    for (auto& set : layout.streets)
        for (BuildingList& list : set)
            list = {id++};
    for (auto& set : layout.blocks)
        for (BuildingList& list : set)
            list = {id++};
    // A pair of what is there and what it becomes: a road that crosses building 7 leaves 8 in that
    // slot, while one that meets a 9 stops the build.
    layout.crossings[0] = {BuildingList{7}, BuildingList{8}};
    layout.candidates[Slot{3, 3}.Index()] = {50};
    layout.candidates[Slot{4, 3}.Index()] = {50}; // may stand only once
    layout.fillers = {51};
    layout.unique[50] = layout.unique[51] = true;
    return layout;
}
// These follow from the sizes of the layout's arrays: 28 road lists take 100 to 127, and 26 street
// lists take 128 to 153. If an array grows, both must be changed.
constexpr int FIRST_STREET = 128;
constexpr int FIRST_BLOCK = 154;

class BuilderScriptTable : public testing::TestWithParam<ScriptCase>
{
};

TEST_P(BuilderScriptTable, FillsTheSlot)
{
    const MapLayout layout = MakeLayout();
    SlotPlan plan(layout);
    BuilderScript script(GetParam().code, plan);
    SeedGameRand(1);
    // The plan is read only after a complete run; what a stopped script has left in it does not
    // matter.
    const int building = script.RunBuilderScript() ? plan.Get(GetParam().slot) : NO_SCRIPT;
    EXPECT_EQ(building, GetParam().building);
    EXPECT_EQ(plan.failed, GetParam().failed);
}

// Slot (1, 1) receives variable 1.
#define SHOW 11, 0, 1, 0, 1, 1, 1, 255
// After the code come the slot to look at, the building expected there and, if the plan must be
// marked as failed, true. Several cases share a script and look at different slots of it: the same
// road gives 108 at its start, 101 along the way and 109 at its end.
const ScriptCase SCRIPTS[] = {
    {"Arithmetic", {0, 1, 250, 255, 1, 1, 1, 1, 3, 0, 4, 0, SHOW}, {1, 1}, -1}, // -6 / 4
    {"DivisionByZero", {0, 1, 9, 0, 1, 1, 1, 1, 3, 0, 0, 0, SHOW}, {1, 1}, 9, true},
    {"RandomBelowOneIsZero", {0, 1, 9, 0, 2, 1, 0, 0, 0, 0, 5, 0, SHOW}, {1, 1}, 0},
    {"RandomOfOneNumberChangesNothing", {0, 1, 9, 0, 2, 1, 0, 3, 0, 0, 3, 0, SHOW}, {1, 1}, 9},
    {"LoopCountsDown", {3, 2, 0, 5, 0, 0, 1, 0, 0, 255, 255, 1, 1, 1, 1, 0, 0, 1, 0, 4, 0, 2, SHOW}, {1, 1},
        5},
    {"LoopWithoutBeginning", {4, 0, 1, SHOW}, {1, 1}, 0, true},
    {"LoopWhile", {5, 1, 1, 1, 1, 0, 0, 2, 0, 6, 1, 4, 0, 7, 0, SHOW}, {1, 1}, 8},
    {"LoopWithoutEnd", {5, 6, 1, 1, 0, 0, 0, 255}, {1, 1}, NO_SCRIPT},
    // if 1 == 5 (if .. else .. end) else 1 = 3 end
    {"FailedIfSkipsTheInnerOne",
        {18, 1, 0, 0, 5, 0, 18, 1, 0, 0, 0, 0, 19, 0, 1, 1, 0, 20, 19, 0, 1, 3, 0, 20, SHOW}, {1, 1}, 3},
    {"IfWithoutEnd", {18, 1, 0, 0, 5, 0, SHOW}, {1, 1}, -1, true},
    {"InRange", {7, 1, 0, 9, 0, 11, SHOW}, {1, 1}, 1},
    {"OutOfRange", {7, 1, 0, 10, 0, 11, SHOW}, {1, 1}, 0},
    {"PickOfAKind", {22, 0, 1, 0, 1, 0, 15, 0, 1, 255}, {1, 1}, FIRST_BLOCK + 11},
    {"PickOfARoadEnd", {22, 0, 1, 0, 1, 0, 31, 0, 1, 255}, {1, 1}, 100 + 14 + 9},
    {"PickOfNoKind", {22, 0, 1, 0, 1, 0, 32, 0, 1, 255}, {1, 1}, -1},
    {"SlotOutside", {11, 0, 13, 0, 0, 0, 9, 0, 10, 1, 0, 200, 0, 1, SHOW}, {1, 1}, -1, true},
    {"VariableOutside", {0, 27, 1, 0, 0, 0, 1, 0, SHOW}, {1, 1}, 0, true},
    {"UnknownInstruction", {99, 0, 1, 4, 0, SHOW}, {1, 1}, 4, true},
    {"SkippedBytes", {15, 2, 99, 99, 0, 1, 4, 0, SHOW}, {1, 1}, 4},
    {"Candidates", {16, 255}, {3, 3}, 50, true}, // the second slot finds its building used
    {"FillersEnd", {17, 255}, {5, 5}, -1},       // the only one may stand but once
    {"BlockInterior", {12, 0, 2, 0, 2, 0, 4, 0, 4, 1, 1, 1, 1, 1, 0, 0, 255}, {3, 3}, FIRST_BLOCK + 8},
    {"BlockCorner", {12, 0, 2, 0, 2, 0, 4, 0, 4, 1, 1, 1, 1, 1, 0, 0, 255}, {5, 5}, FIRST_BLOCK + 6},
    {"BlockOverTheRim", {12, 0, 9, 0, 2, 0, 4, 0, 4, 1, 1, 1, 1, 1, 0, 0, 255}, {3, 3}, NO_SCRIPT},
    {"BlockOfNoWidth", {12, 0, 2, 0, 2, 0, 0, 0, 4, 1, 1, 1, 1, 1, 0, 0, 255}, {3, 3}, NO_SCRIPT},
    {"RoadAlongX", {13, 0, 2, 0, 5, 0, 8, 0, 5, 0, 2, 0, 1, 1, 0, 0, 255}, {5, 5}, 101},
    {"RoadStart", {13, 0, 2, 0, 5, 0, 8, 0, 5, 0, 2, 0, 1, 1, 0, 0, 255}, {2, 5}, 108},
    {"RoadEnd", {13, 0, 2, 0, 5, 0, 8, 0, 5, 0, 2, 0, 1, 1, 0, 0, 255}, {8, 5}, 109},
    {"RoadCrossesWhatItCan", {11, 0, 4, 0, 5, 0, 7, 0, 13, 0, 2, 0, 5, 0, 8, 0, 5, 0, 2, 0, 0, 0, 0, 0, 255},
        {4, 5}, 8},
    {"RoadEndsOnWhatItCrosses",
        {11, 0, 2, 0, 5, 0, 7, 0, 13, 0, 2, 0, 5, 0, 8, 0, 5, 0, 2, 0, 1, 0, 0, 0, 255}, {2, 5}, 108},
    {"RoadMeetsAHouse", {11, 0, 4, 0, 5, 0, 9, 0, 13, 0, 2, 0, 5, 0, 8, 0, 5, 0, 2, 0, 0, 0, 0, 0, 255},
        {4, 5}, NO_SCRIPT},
    {"StreetTurns", {14, 0, 1, 0, 5, 0, 6, 0, 5, 0, 1, 0, 2, 0, 3, 1, 1, 0, 0, 255}, {6, 5},
        FIRST_STREET + 2},
    {"StreetAfterTheTurn", {14, 0, 1, 0, 5, 0, 6, 0, 5, 0, 1, 0, 2, 0, 3, 1, 1, 0, 0, 255}, {6, 12},
        FIRST_STREET + 7},
    {"StreetHouses", {14, 0, 1, 0, 5, 0, 6, 0, 5, 0, 1, 0, 2, 0, 3, 1, 1, 0, 0, 255}, {3, 6},
        FIRST_STREET + 12},
    {"StreetTurnsBack", {14, 0, 1, 0, 5, 0, 6, 0, 5, 0, 1, 0, 2, 0, 4, 1, 1, 0, 0, 255}, {6, 5}, NO_SCRIPT},
};
#undef SHOW
// The name becomes part of the test's name, so GoogleTest needs it to be unique and free of blanks
// and punctuation.
INSTANTIATE_TEST_SUITE_P(Scripts, BuilderScriptTable, testing::ValuesIn(SCRIPTS),
    [](const auto& test) { return std::string(test.param.name); });

TEST(BuilderScriptTest, RandomScriptsEndAndKeepToTheMap)
{
    const MapLayout layout = MakeLayout();
    // A fixed seed gives the same 3000 scripts in each run, so a failure can be repeated.
    std::mt19937 random(1);
    for (int round = 0; round < 3000; ++round)
    {
        std::vector<uint8_t> code(1 + random() % 200);
        // Two bytes of three stay below 26 and the others may have any value, so small numbers are
        // frequent but wild ones turn up too.
        for (uint8_t& byte : code)
            byte = static_cast<uint8_t>(random() % 3 != 0 ? random() % 26 : random());
        SlotPlan plan(layout);
        BuilderScript script(code, plan);
        // The result is ignored, since random code may well be stopped. What counts is that the
        // call returns: a script that ran for ever would hang the test here.
        script.RunBuilderScript();
        EXPECT_LE(script.points.size(), MAX_BUILDER_POINTS);
    }
}

} // namespace
