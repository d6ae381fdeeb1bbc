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
    int soldier = -1; // who has it, or kneels beside it
    int item = -1;    // of CWorldItems
    bool isFound = false;
    bool wholeStack = false;
};

// What the player is about to do. Of this machine alone.
struct PlayerHand
{
    PendingAction action = PendingAction::None;
    DraggedItem item;
    bool IsEmpty() const { return action == PendingAction::None && item.item == -1; }
};
