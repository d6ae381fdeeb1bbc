#pragma once

#include <span>

// What flies when something is hit, by the type that SpawnGore is given.
struct GoreKind
{
    int type;
    const char* picture;
    int drops;
    float speed;  // the fastest drops, in units a turn
    float rise;   // the same
    float height; // above the point that is handed over
    bool isHit = false;
    bool stays = false; // as long as the place does
};

constexpr int GORE_PICTURES = 4; // in flight; as many again as they lie there

std::span<const GoreKind> GoreKinds();
// Every type that has no row of its own is rubble.
const GoreKind& FindGoreKind(int type);
