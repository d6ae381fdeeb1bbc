#pragma once

#include "mission/weapons/WorldItems.h"
#include "network/Commands.h"
#include "render/MapEventClass.h"

#include <vector>

// What a thing is once it lies there. Some work then, if the squad has laid them down.
struct LaidKind
{
    int itemClass = 0;
    int id = -1;                              // -1: all others of the class
    int object = -1;                          // of OBJECT_TYPES
    MapEventClass armedAs = EVENT_CLASS_NONE; // what it is to blasts, and to its own script
};
const LaidKind* FindLaidKind(
    const ItemRecord& item); // null: it shows the picture of its class, and just lies

// Guns on a stand, which players turn by hand.
constexpr bool IsMountedGun(int spriteClass)
{
    return spriteClass == EVENT_CLASS_MOUNTED_GUN_1 || spriteClass == EVENT_CLASS_MOUNTED_GUN_2;
}

// Whatever hit it, or its time has come.
void BurstItem(int item);

// Command 94: another machine has seen it burst.
void RemoveBurstItem(const CommandRecord& command);

// Whether something that waits for somebody would go off, or cling to him. Teams don't know each other's.
bool WouldSetOffMine(const CellPoint& cell);
std::vector<CellPoint> FindPlacesAtMines(); // all where it would, some more than once

// Charges that cling to whoever steps on them. False when it is nobody who can be hurt.
bool ClingToUnit(int sprite);
void BurstClingingCharges(const WorldPoint& at, int count); // around whoever stands there
