#pragma once

#include <cstdint>

// What a script asks of the units and the mission, for the sprite that runs it.
enum ScriptEvent : uint8_t
{
    // Operands of SCRIPT_EVENT. Behind those with a condition stands what the script does when it isn't met.
    EVENT_USE_SWITCH = 0, // that the soldier stands before
    EVENT_GO_OFF = 1,     // what was laid down
    EVENT_IF_SOMEBODY_IS_NEAR = 2,
    EVENT_STUN_CREATURE = 8, // these four are the powers of assault
    EVENT_SHOT_AHEAD = 9,
    EVENT_TRIPLE_SHOT = 10,
    EVENT_STRIKE_CREATURES = 11,
    EVENT_HEAL_MATE = 12,
    EVENT_CREATURE_GUN = 13, // the creature shows its gun
    EVENT_TAKE_SHAPE = 14,   // the soldier takes that of another one,
    EVENT_LEAVE_SHAPE = 15,  // and is himself again
    EVENT_IF_SOMEBODY_IS_ON_IT = 16,
    EVENT_IF_HEARD = 17, // by creatures near a screamer
    EVENT_TURNED_VICTIM = 18,

    // These have commands of their own.
    EVENT_CLING = 100, // a charge to the unit that stands on it; false when it is none
    EVENT_PUT_DOWN = 101,
    EVENT_SHOT_FIRED = 102,
    EVENT_STRIKE = 103,
    EVENT_CREATURE_SHOT = 104,
};

struct SquadSprite
{
    int squadIndex = -1; // -1: the sprite is no squad member's
    int weaponClass = 0; // of the weapon in hand
};

// The game above the sprites, as scripts and blasts see it. Every call that changes it may free the sprite,
// start another script on it and create or remove others.
class CSpriteGame
{
public:
    virtual ~CSpriteGame() = default;

    virtual SquadSprite FindSquadSprite(int slot) const = 0;
    virtual int GetSquadSlot(int squadIndex) const = 0; // -1: no such member, or without a sprite
    virtual bool CanSeeCreature(int slot, int target) const = 0;
    virtual bool UsesAltShotSound(int slot) const = 0;    // some guns have a silencer
    virtual void SetUnitStance(int slot, int stance) = 0; // 0 standing, 1 crouching, 2 prone
    virtual bool RaiseEvent(int slot, ScriptEvent event) = 0;
};
