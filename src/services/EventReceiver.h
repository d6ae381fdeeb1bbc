#pragma once

#include <cstdint>

// A hit, a blast or a rule that strikes what one sprite shows.
struct MapEvent
{
    int32_t slot = -1; // of the sprite
    int32_t damage = 0;
    int32_t squaredDistance = 0; // from the centre of a blast
    float direction = -1;        // from which it came; -1 for none
    int32_t kind = 0;            // of the damage
    int32_t attacker = -1;       // in the squad
};

// A game object that can be told of what happens to its sprites, above all of a blast that reaches them.
class CEventReceiver
{
public:
    virtual ~CEventReceiver() = default;

    // True when nothing is left to hit: it is finished, or there was nothing to act on.
    virtual bool OnEvent(const MapEvent& event) = 0;
};
