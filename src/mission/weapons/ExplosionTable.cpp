#include "mission/weapons/ExplosionTable.h"

static constexpr ExplosionKind EXPLOSIONS[] = {
    {0, "fountain", 14, 0, false, 0, -1},
    {1, "splash", 12, 0, false, 0, -1},
    {2, "flames", 12, 9, true, 2, -1},
    {3, "sparks", 12, 10, false, 4, -1},
    {4, "cloud", 16, 0, false, 0, -1},
    {6, "fireball", 16, 10, true, 3, 7},
    {7, "column", 16, 8, true, 3, 7},
    {8, "flesh", 14, 0, false, 0, 10},
    {10, "blast", 16, 8, true, 3, 6},
};

std::span<const ExplosionKind> ExplosionKinds()
{
    return EXPLOSIONS;
}
