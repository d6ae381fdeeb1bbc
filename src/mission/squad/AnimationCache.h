#pragma once

#include "mission/squad/AnimationTable.h"
#include "mission/units/AnimationSlot.h"

#include <cstdint>
#include <map>
#include <tuple>

// Every animation that the squad has needed stays loaded until the mission ends, so that no turn waits for a
// file that was read before.
class CAnimationCache
{
public:
    const AnimationSlot& Get(int animation, bool female, int heldWeaponClass);
    // Whatever a soldier may need at once when it gets an order.
    void LoadCommon(bool female, int heldWeaponClass);

private:
    std::map<std::tuple<int, bool, AnimationHold>, AnimationSlot> m_Slots;
};
