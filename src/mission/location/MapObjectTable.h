#pragma once

#include "map/Geometry.h"
#include "map/MapCell.h"
#include "render/MapEventClass.h"

#include <array>
#include <cstdint>
#include <span>

// What the codes in the cells of a map stand for, as rows of data. Cells count from the cell with the code,
// and what a row calls its wall cell is where the walls begin that hide it.

constexpr int NO_EDGE = 9999;
// Blocks of the map's picture outside which a leaf is not seen: left, right, top and bottom, counted from the
// block of its cell.
using BoxEdges = std::array<int, 4>;
constexpr BoxEdges NO_BOX{NO_EDGE, NO_EDGE, NO_EDGE, NO_EDGE};
constexpr CellPoint NO_WALL{NO_EDGE, NO_EDGE, NO_EDGE};

// --- Doors: code 0.

struct DoorLeaf
{
    int kind = 0; // of the table of doors
    CellPoint cell{0, 0, 0};
    WorldPoint move{}; // from the corner of that cell
    CellPoint wall{0, 0, 0};
    BoxEdges box = NO_BOX;
    float depthBias = 0;
};
struct DoorShape
{
    bool isGate;
    bool alongX; // the way in which its cells lie
    bool isLong; // four cells, not two
    bool isTall; // there is a wall above it
    int leafCount;
    std::array<DoorLeaf, 2> leaves;
};
// The one that fits, or null.
const DoorShape* FindDoorShape(int levelType, bool alongX, bool isLong, bool isTall);
// The leaf as it hangs in places of that type, whose zones look in several ways.
DoorLeaf AdjustLeaf(const DoorShape& shape, int leaf, int levelType, int variant);

// --- Bridges that come and go: code 27.

struct PlatformRow
{
    TypeSet levelTypes;
    TypeSet links; // of the cell
    int16_t phase;
    float heading;
    CellPoint cell;
    WorldPoint move;
    CellPoint wall;
    bool startsHidden;
    float depthBias;
    int stretchedAxis; // -1: none
    float scale;
};
const PlatformRow* FindPlatform(int levelType, int link);

// --- All else that is one object or a few.

struct ObjectPart
{
    int code;
    TypeSet levelTypes;
    int kind; // of the table of doors
    CellPoint cell{0, 0, 0};
    float heading = 0;
    WorldPoint move{};
    float scale = 1;
    CellPoint stands{0, 0, 0}; // where it says that it is
    CellPoint wall = NO_WALL;  // without one it is found by its place
    int loop = -1;             // that is heard there
    MapEventClass target = EVENT_CLASS_NONE;
    float depthBias = 0;
    float roll = 0; // models of beams and lamps lie on their sides
};
std::span<const ObjectPart> ObjectParts();
