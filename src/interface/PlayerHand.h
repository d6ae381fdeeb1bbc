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
    UsePower,      // B, when it needs a creature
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
    int powerLevel = 0; // that B starts, for whoever has it
    DraggedItem item;
    bool IsEmpty() const { return action == PendingAction::None && item.item == -1; }
    // Whoever was to do it is not selected any more. Only the call is for everybody.
    void ForgetSoldiers()
    {
        if (action != PendingAction::CallEverybody)
            action = PendingAction::None;
    }
    // Something else comes in hand. The next click is not to lay that down.
    void ForgetItemUse()
    {
        if (action == PendingAction::UseItem)
            action = PendingAction::None;
    }
};
