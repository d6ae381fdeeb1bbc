/*
 * Reads each soldier animation when it is first asked for and answers later requests for the same
 * animation, sex and hold from a map.
 */
#include "mission/squad/AnimationCache.h"

const AnimationSlot& CAnimationCache::Get(int animation, bool female, int heldWeaponClass)
{
    const AnimationHold hold = GetAnimationHold(heldWeaponClass);
    const auto [place, isNew] = m_Slots.try_emplace({animation, female, hold});
    AnimationSlot& slot = place->second;
    if (isNew)
    {
        slot.Number = animation;
        slot.Descriptor = g_lpDirect3D->LoadAnimation(
            GetAnimationFile(animation, female, hold), GetAnimationInfo(animation).Options());
    }
    // Nodes of a std::map never move, so this reference stays good while later calls add
    // animations.
    return slot;
}

void CAnimationCache::LoadCommon(bool female, int heldWeaponClass)
{
    struct Range
    {
        int first;
        int last;
    };
    // Rests and steps, stairs and ladders, stances, turns and dodges; then what a fight needs.
    constexpr Range COMMON[] = {{0, 9}, {19, 42}, {47, 57}, {78, 99}, {102, 106}, {113, 116}, {161, 169}};
    // Both ends count: {0, 9} loads ten animations.
    for (const Range& range : COMMON)
        for (int animation = range.first; animation <= range.last; animation++)
            Get(animation, female, heldWeaponClass);
}
