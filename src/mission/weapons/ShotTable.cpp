/*
 * Lists what can be fired, with its look, its sounds and its end. FindShotKind turns a type into a
 * row. CWeaponSystem loads one series of pictures per row, in this order, and finds it again by
 * the row's index.
 */
#include "mission/weapons/ShotTable.h"

#include <algorithm>

using enum ShotLook;

// Both ends of a range of types belong to it. Ranges must not overlap, since the first row that
// fits counts. The flame has a reach of 5, as many turns as it has pictures; the other rows keep
// 60.
static constexpr ShotKind SHOTS[] = {
    // type, arc, picture, trail, light, explosion, sounds
    {0, 1, false, "plasma", 4, Loop, ShotTrail::None, 0, 1, 0, 1},
    {2, 3, true, "plasma", 4, Loop, ShotTrail::None, 0, 1, 0, 1},
    {4, 4, true, "grenade", 8, Loop, ShotTrail::None, 0, 10, -1, 6},
    {5, 5, false, "rocket", 16, Directions, ShotTrail::Smoke, 3, 6, -1, 7},
    {6, 6, true, "grenade", 8, Loop, ShotTrail::None, 0, 10, 42, 6},
    {7, 7, true, "canister", 8, Loop, ShotTrail::None, 0, 4, 42, 298},
    {8, 8, true, "shell", 4, Loop, ShotTrail::Thin, 0, 10, 206, 6},
    {9, 9, false, "dart", 16, Directions, ShotTrail::None, 4, 3, 223, 230},
    {10, 10, false, "lump", 8, Loop, ShotTrail::None, 0, 8, 205, 10},
    {12, 13, true, "lump", 8, Loop, ShotTrail::None, 0, 8, 205, 10},
    {14, 15, false, "dart", 16, Directions, ShotTrail::None, 4, 3, 223, 230},
    {16, 17, false, "spine", 16, Directions, ShotTrail::Thin, 2, 10, 82, 6},
    {18, 21, false, "dart", 16, Directions, ShotTrail::None, 4, 3, 223, 230},
    {24, 29, false, "plasma", 4, Loop, ShotTrail::None, 4, 3, 223, 230},
    {31, 31, false, "plasma", 4, Loop, ShotTrail::None, 4, -1, 223, 230},
    {32, 33, false, "ring", 4, Loop, ShotTrail::None, 4, 3, 223, 230},
    {40, 41, false, "flame", 5, Growth, ShotTrail::None, 3, 2, -1, -1, 5},
    {43, 43, false, "plasma", 4, Loop, ShotTrail::None, 4, 3, -1, 230},
    {44, 44, false, "borer", 6, Loop, ShotTrail::None, 0, 10, -1, 226},
    {45, 45, false, "violetball", 6, Loop, ShotTrail::Smoke, 3, 6, 82, 7},
    {47, 47, false, "fireball", 6, Loop, ShotTrail::Smoke, 3, 6, 82, 7},
    {54, 54, false, "venomball", 6, Loop, ShotTrail::Smoke, 3, 6, 82, 7},
};

std::span<const ShotKind> ShotKinds()
{
    return SHOTS;
}

// Type 13 falls into the row from 12 to 13. Type 11 lies between two rows and gives null, so
// callers have to check.
const ShotKind* FindShotKind(int type)
{
    const auto* const row = std::ranges::find_if(
        SHOTS, [type](const ShotKind& kind) { return type >= kind.firstType && type <= kind.lastType; });
    return row == std::end(SHOTS) ? nullptr : row;
}
