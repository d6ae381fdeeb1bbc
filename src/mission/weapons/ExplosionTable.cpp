/*
 * Lists the look and sound of each kind of explosion; they are looked up by type, while the place
 * of a row also serves CExplosions as the index of its pictures.
 */
#include "mission/weapons/ExplosionTable.h"

static constexpr ExplosionKind EXPLOSIONS[] = {
    {EXPLOSION_FOUNTAIN, "fountain", 14, 0, false, 0, -1},
    {EXPLOSION_SPLASH, "splash", 12, 0, false, 0, -1},
    {EXPLOSION_FLAMES, "flames", 12, 9, true, 2, -1},
    {EXPLOSION_SPARKS, "sparks", 12, 10, false, 4, -1},
    {EXPLOSION_CLOUD, "cloud", 16, 0, false, 0, -1},
    {EXPLOSION_FIREBALL, "fireball", 16, 10, true, 3, 7},
    {EXPLOSION_COLUMN, "column", 16, 8, true, 3, 7},
    {EXPLOSION_FLESH, "flesh", 14, 0, false, 0, 10},
    {EXPLOSION_BLAST, "blast", 16, 8, true, 3, 6},
};

std::span<const ExplosionKind> ExplosionKinds()
{
    return EXPLOSIONS;
}
