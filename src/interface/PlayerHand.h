#pragma once

#include "map/Geometry.h"

// An order that was chosen and waits for the click that says where.
enum class PendingAction
{
    None,
    FireAtPlace,   // F
    CallEverybody, // the button of T
    UseItem,       // U
    UseSkill,      // V
};

// An item that the mouse carries from one panel to another, to the map or to a mate.
struct DraggedItem
{
    int soldier = -1; // whose it is; -1: it lies on the ground
    int item = -1;    // its place in the pack, or its record in the world
    bool wholeStack = false;
};

// What the player is about to do. Of this machine alone.
struct PlayerHand
{
    PendingAction action = PendingAction::None;
    DraggedItem item;
    bool IsEmpty() const { return action == PendingAction::None && item.item == -1; }
};
