#pragma once

#include "TileMason.h"

#include "mission/level/LevelTypes.h"

#include <array>
#include <functional>
#include <span>
#include <vector>

// The places where missions are played. Each map is drawn as a plan of letters, and the place's look says
// what a letter stands for.

// The map is seen from a corner: only these slots show, and a plan names no others.
//
//      "   ..       "  the top of the picture
//      "  ....      "
//      " ......     "
//      "........    "  its right
//      ".........   "
//      " .........  "
//      "  ......... "  x runs to the right on the plan and to the lower right in the picture,
//      "   ........."  y down the plan and to the lower left.
//      "    ....... "
//      "     .....  "
//      "      ...   "
//      "       .    "  the bottom
constexpr int PLAN_ROWS = 12;
constexpr int PLAN_COLUMNS = 12;

struct Plan
{
    const char* maps; // the beginnings of the names that it is for; all that no other plan names if empty
    const char* landmark;
    std::array<const char*, PLAN_ROWS> slots;
};

// The digits 1 to 4 stand for the ways into other zones, in the order of the game's own table.
constexpr char LETTER_EXIT = '1';
// Where the squad comes by a way that has another number back.
constexpr char LETTER_ARRIVAL = '0';

// What a look is asked for. The same question has the same answer on all maps of the place.
struct SlotView
{
    char letter = ' ';
    int sides = 0;                    // RoadSide: where the neighbours belong together with it
    int halls = 0;                    // those of them where both are parts of one hall
    int pillars = 0;                  // the corners at which two of these meet around a slot that is not
    int code = -1;                    // the kind of deployment point at which a way to another zone is taken
    const ZoneRow* leadsTo = nullptr; // that zone
    int mission = -1;                 // for which alone the map is, where the look makes a difference
    bool isGoal = false;              // one of the ways that hold what this mission is about

    auto operator<=>(const SlotView&) const = default;
};

struct SlotDesign
{
    std::vector<BlockModel> buildings; // any of them may stand there
    // The standing levels at which missions may place what they are about: near cell (3, 3), on solid floor
    // under open sky.
    std::vector<int> goals;
    int id = 0; // for those that the game knows by their number
};

struct PlaceLook
{
    std::vector<const char*> ways; // the letters of each word open towards each other
    std::function<SlotDesign(const SlotView&)> design;
    const char* halls = "";  // the letters that make one room where they stand side by side
    bool hasPillars = false; // whether the design depends on what lies across a corner of a hall
    // Wide floors. Their tiles are made first, or those from beside a wall, with its shade, would stand in
    // for them.
    std::vector<BlockModel> floors{};
    // Places that need few tiles can have finer ones.
    int likeness = TileMason::LIKENESS;
    const char* missionLetters = ""; // those that look different in a mission with maps of its own
    int missionGoals = 0;            // how many straight ways hold what it is about
    // Where one place has several sets of tiles: what each does to the colours, in the order of the folders.
    std::array<Colour, 3> tints{{{1, 1, 1}, {1, 1, 1}, {1, 1, 1}}};
};

struct Scenery
{
    std::vector<const char*> folders; // of the level data; those that share their tiles stand together
    PlaceLook look;
    std::span<const Plan> plans;
};

// Each place has a file of its own and a line in Places.cpp.
const std::vector<Scenery>& AllScenery();
Scenery UptownHomes();
Scenery UptownShops();
Scenery MidtownHomes();
Scenery MidtownShops();
Scenery SlumShops();
Scenery SlumHomes();
Scenery Steelworks();
Scenery ChemicalWorks();
Scenery Docks();
Scenery Headquarters();
Scenery CommandPost();
Scenery Laboratory();
Scenery Lairs();
Scenery Hives();
Scenery BroodChambers();
Scenery Sewers();
Scenery MindEntry();
Scenery Mind();
Scenery Jungle();
Scenery Temples();
Scenery Monastery();
Scenery MonasteryHalls();
Scenery Ice();
Scenery Ships();
Scenery SubmarineBase();
