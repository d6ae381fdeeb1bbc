#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

// What soldiers and creatures have in common.

constexpr int MAX_SQUAD = 9; // eight, and the companion of some missions

enum UnitStance : int32_t
{
    STANCE_STAND = 0,
    STANCE_CROUCH = 1,
    STANCE_PRONE = 2,
};

// What comes after the present animation or action.
constexpr int ANIMATION_QUEUE = 5;
using AnimationQueue = std::array<int32_t, ANIMATION_QUEUE>;
constexpr AnimationQueue Animations(
    int first, int second = -1, int third = -1, int fourth = -1, int fifth = -1)
{
    return {first, second, third, fourth, fifth};
}
constexpr AnimationQueue NO_ACTIONS = Animations(-1);

template <size_t COUNT> constexpr std::array<int32_t, COUNT> AllEmpty()
{
    std::array<int32_t, COUNT> slots{};
    slots.fill(-1);
    return slots;
}
