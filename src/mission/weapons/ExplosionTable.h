#pragma once

#include <span>

// What an explosion looks and sounds like, by the type that CExplosions::Spawn is given.
struct ExplosionKind
{
    int type;
    const char* picture;
    int pictures;
    int smoke;  // the first picture without fire: it no longer shines by itself
    bool burns; // leaves a mark, which is the picture behind the last one
    int light;
    int sound; // -1 for none
};

std::span<const ExplosionKind> ExplosionKinds();
