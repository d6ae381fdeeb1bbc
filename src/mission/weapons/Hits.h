#pragma once

#include "mission/objective/SpecialOrders.h"
#include "network/Commands.h"
#include "render/MapEventClass.h"
#include "services/EventReceiver.h"

// All about hits on one class of things.
struct HitRow
{
    MapEventClass target = EVENT_CLASS_NONE;
    CommandType attack = COMMAND_NONE; // what a click on it orders
    int tolerance = 1;                 // of that order: in cells, of the place from which to fire
    bool isLandmark = false;           // the squad can be told to stay near it
    bool canBeMissed = false;
    SpecialOrder sparedBy = ORDER_NONE;           // the special order that hitting it breaks
    bool (*hit)(const MapEvent& event) = nullptr; // returns what TakeHit does; null: hits do nothing
};
const HitRow& FindHitRow(int spriteClass); // an empty one for EVENT_CLASS_NONE

// What a blast, a hit or a rule does to whatever the sprite shows. True when nothing is left to hit: it is
// finished, or there was nothing to act on.
bool TakeHit(const MapEvent& event);

// Commands 99 and 100: another machine has seen a thing of the mission fall. Whoever saw it, too, has nothing
// left to do.
void DestroyObject(const CommandRecord& command);
void UseObject(const CommandRecord& command);

// All who own sprites in a mission: what they are decides what a blast does to them, not whose they are.
class CHitReceiver : public CEventReceiver
{
public:
    bool OnEvent(const MapEvent& event) override { return TakeHit(event); }
};
