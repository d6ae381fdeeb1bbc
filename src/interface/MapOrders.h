#pragma once

#include "interface/Pointer.h"
#include "map/Geometry.h"
#include "network/Commands.h"
#include "render/SpriteLooks.h"

#include <optional>

// What the mouse points at on the map.
struct MapTarget
{
    std::optional<CellPoint> floor; // on which somebody can stand: the one that is seen there, or close to it
    bool isOnMap = false;
    int unit = -1;    // of the squad
    HitRecord object; // the foremost thing; without a sprite there is none
};

// What a click would do there, and how the pointer tells it.
struct MapOrder
{
    PointerShape pointer = POINTER_NORMAL;
    std::optional<CommandRecord> command;
};

// The nearest floor within two cells, for clicks that miss the street by a wall's breadth.
std::optional<CellPoint> FindFloorNear(const CellPoint& cell);

// For those who are selected. With Ctrl they keep the place, or stay near whom or what is there; with Alt
// they fire at it.
MapOrder PrepareOrder(const MapTarget& target, bool ctrl, bool alt);
