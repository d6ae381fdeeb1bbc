#pragma once

#include <cstdint>

// What hurts somebody. Creatures are proof against some kinds and fall in another way of others.
enum DamageKind : int32_t
{
    DAMAGE_PLAIN = 0,        // above all bullets
    DAMAGE_TEARING = 1,      // explosions and heavy rounds
    DAMAGE_FAITHFUL_GUN = 2, // fired at machines
    DAMAGE_CHARGE = 4,       // laid against a machine
    DAMAGE_SLIME = 5,        // of eggs and of what worms lay
    DAMAGE_SPARE_6 = 6,      // nobody does the spare ones, but the rules know them
    DAMAGE_SPARE_7 = 7,
    DAMAGE_SATYR_BOLT = 8,
    DAMAGE_SPARE_9 = 9,
    DAMAGE_FAITHFUL_BLOW = 10,
    DAMAGE_INITIATE_BLOW = 11,
    DAMAGE_SATYR_BLOW = 12,
    DAMAGE_SPARE_13 = 13,
    DAMAGE_SHOVE = 14,        // throws off the feet
    DAMAGE_INITIATE_GAS = 15, // kills them at once
    DAMAGE_SPAWN_LUMP = 16,
    DAMAGE_SPAWN_BOLT = 17,
    DAMAGE_TITAN_ROCKET = 18,
    DAMAGE_TITAN_BOLT = 19,
    DAMAGE_SPAWN_BLOW = 20,
    DAMAGE_GIANT_BLOW = 21, // of a Titan or a Matriarch
    DAMAGE_KINDRED_BLOW = 22,
    DAMAGE_KINDRED_SHOT = 23,
    DAMAGE_MATRIARCH_BLAST = 24,
    DAMAGE_TETRARCH_FIRE = 25,
    DAMAGE_KINDRED_GAS = 26,
    DAMAGE_STUNNING_GAS = 27, // stops Titans
    DAMAGE_UNSEEN_BLAST = 28, // also reaches creatures that its source cannot see
    DAMAGE_SPARE_29 = 29,
    DAMAGE_ICY_WATER = 30, // and so does the water below thin ice
};

// Whoever dies of it does not fall, but bursts.
constexpr bool TearsApart(int kind)
{
    return kind == DAMAGE_TEARING || kind == DAMAGE_SPARE_29;
}
// What was made for the brood.
constexpr bool IsHarmlessToPeople(int kind)
{
    return kind == DAMAGE_INITIATE_GAS || kind == DAMAGE_STUNNING_GAS || kind == DAMAGE_ICY_WATER;
}

// A hit, a blast or a rule that strikes what one sprite shows.
struct MapEvent
{
    int32_t slot = -1; // of the sprite
    int32_t damage = 0;
    int32_t squaredDistance = 0; // from the centre of a blast
    float direction = -1;        // from which it came; -1 for none
    int32_t kind = DAMAGE_PLAIN;
    int32_t attacker = -1; // in the squad
};

// A game object that can be told of what happens to its sprites, above all of a blast that reaches them.
class CEventReceiver
{
public:
    virtual ~CEventReceiver() = default;

    // True when nothing is left to hit: it is finished, or there was nothing to act on.
    virtual bool OnEvent(const MapEvent& event) = 0;
};
