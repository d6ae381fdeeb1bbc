#pragma once

#include <span>

enum ExplosionType : int
{
    EXPLOSION_FOUNTAIN = 0,
    EXPLOSION_SPLASH = 1,
    EXPLOSION_FLAMES = 2,
    EXPLOSION_SPARKS = 3,
    EXPLOSION_CLOUD = 4,
    EXPLOSION_FIREBALL = 6,
    EXPLOSION_COLUMN = 7,
    EXPLOSION_FLESH = 8,
    EXPLOSION_BLAST = 10,
};

// What an explosion looks and sounds like.
struct ExplosionKind
{
    ExplosionType type;
    const char* picture;
    int pictures;
    int smoke;  // the first picture without fire: it no longer shines by itself
    bool burns; // leaves a mark, which is the picture behind the last one
    int light;
    int sound; // -1 for none
};

std::span<const ExplosionKind> ExplosionKinds();
