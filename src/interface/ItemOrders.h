#pragma once

#include "interface/PlayerHand.h"
#include "map/Geometry.h"
#include "network/Commands.h"

#include <optional>

// What becomes of an item when it is clicked, or let go somewhere.

struct DropPlace
{
    enum Kind
    {
        NOWHERE,
        PACK,
        HAND,
        HEAP, // what a soldier kneels at
        MATE,
        FLOOR,
    };
    Kind kind = NOWHERE;
    int soldier = -1; // whose pack, hand or heap, or the mate
    CellPoint floor{};
};

struct ItemOrder
{
    std::optional<CommandRecord> command;
    bool isRefused = false; // too heavy, no room, or of no use
};

bool CanCarry(int soldier, int item);
// The obvious: a gun into the hand, medicine on the soldier, a magazine into the gun, finds into the pack.
ItemOrder PrepareClick(const DraggedItem& item);
ItemOrder PrepareDrop(const DraggedItem& item, const DropPlace& place);
// At the soldier's feet.
ItemOrder PrepareLayingDown(const DraggedItem& item);
