#pragma once

#include "interface/PlayerHand.h"
#include "interface/Pointer.h"
#include "map/Geometry.h"
#include "network/Commands.h"
#include "render/SpriteLooks.h"

#include <optional>
#include <string>

// What the mouse points at on the map.
struct MapTarget
{
    std::optional<CellPoint> floor{}; // near there, on which somebody can stand
    std::optional<CellPoint> seen{};  // exactly there
    bool isOnMap = false;
    int unit = -1;      // of the squad
    HitRecord object{}; // the foremost thing; without a sprite there is none
};

// What a click would do there, and how the pointer tells it.
struct MapOrder
{
    PointerShape pointer = POINTER_NORMAL;
    std::optional<CommandRecord> command;
    std::string words; // the same, for a tooltip
};

// What the player holds down or has chosen before the click.
struct OrderMood
{
    bool ctrl = false; // keep the place, or stay near whom or what is there
    bool alt = false;  // fire at it
    PendingAction action = PendingAction::None;
};

// As the operands of commands name them.
CommandRecord MakeCommand(CommandType type, int units, int first = 0, int second = 0, int third = 0);

bool IsFloor(const CellPoint& cell); // that somebody can reach

// The nearest floor within two cells, for clicks that miss the street by a wall's breadth.
std::optional<CellPoint> FindFloorNear(const CellPoint& cell);

// For those who are selected.
MapOrder PrepareOrder(const MapTarget& target, const OrderMood& mood);
// Everybody to that floor, selected or not.
MapOrder PrepareCall(const std::optional<CellPoint>& floor);
