#pragma once

#include "mission/squad/AnimationTable.h"
#include "render/Direct3D.h"

#include <cstdint>
#include <map>
#include <tuple>

// A loaded animation. Its descriptor is null when the file is missing.
struct AnimationSlot
{
    int32_t Number = -1;
    SharedAnimation Descriptor;
};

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
