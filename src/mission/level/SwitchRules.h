#pragma once

#include "map/Geometry.h"
#include "network/Commands.h"

// Numbers in the submarine base.
constexpr int REACTOR_SWITCH = 10, REACTOR_LIFT = 12;

// A switch that is being used, or released.
struct SwitchUse
{
    CellPoint cell;
    int number = 0;               // of whatever it works
    int sprite = -1;              // seen while it is down
    int soldier = -1;             // -1 when a hand threw it
    bool isHeldElsewhere = false; // somebody stands on another of its number
};

// What each place makes of its switches. The answer: whether the objects of the same number open then, or
// close.
bool ApplySwitch(const SwitchUse& use);
bool ApplyRelease(const SwitchUse& use);

// Command 102: somebody beside it has thrown a switch in a wall.
void ThrowSwitch(const CommandRecord& command);

// Plates of this zone on which somebody has to step for the mission's sake.
std::vector<CellPoint> FindPlatesLeft();
// Where one stands on those that nobody may tread on in passing: the first one sets a time limit.
std::vector<CellPoint> FindSwitchesToAvoid();
// Those of temples and silos count together, from zone to zone.
struct PlateCount
{
    int down = 0;
    int all = 0; // none where nobody counts
};
PlateCount CountPlates();

// What a plate asks of many soldiers is asked of those who are left.
int OfAllSoldiers(int wanted);
// Whether a bridge of the Maya abyss would withdraw if somebody left his plate.
bool IsBridgeHeld();
// Somebody tries the high gate of the monastery before the generators are gone that keep it shut.
bool IsHighGateBarred();
// A switch in a wall of the submarine base that carries whoever uses it to another one.
bool IsTeleporter(const CellPoint& cell);
// Whether this is the zone of the submarine base where the squad rides on a lift.
bool HasReactorLift();
// Whether somebody stands on a plate with that number.
bool IsHeldDown(int number);
// Whoever was missing on the plates of the submarine base may have died elsewhere.
void OpenBaseGate();
