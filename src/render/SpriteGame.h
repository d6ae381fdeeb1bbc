#pragma once

#include <cstdint>

// What a script can ask of the units and the mission, for the sprite that runs it. The numbers below 19 are
// the operand of the script's event command.
enum ScriptEvent : uint8_t
{
    // The playfield animations are told. In game mode 4 command 103 with operand 0 goes out first, and the
    // game state's flag of that command is cleared.
    EVENT_MAP = 1,
    // The creature that the soldier is linked to: for 200 turns, and its script pauses.
    EVENT_STUN_CREATURE = 8,
    // Shot type 33, heading 180, owner 0; further values 10, 0, 100, 64, 1, 1, -1.
    EVENT_SHOT_AHEAD = 9,
    // Shot type 32 at the sprite's heading, 10 degrees more and 10 less; 10, 0, 100, 1, 1, 1, -1.
    EVENT_TRIPLE_SHOT = 10,
    // Creatures within 256 units, until their health and 5 for each have used up 1000: shot type 31, a blow.
    EVENT_STRIKE_CREATURES = 11,
    EVENT_HEAL_MATE = 12,      // the idle soldier on the action cell, at the price of 5 points of skill
    EVENT_CREATURE_GUN = 13,   // the creature takes its gun
    EVENT_TAKE_OVER = 14,      // a creature takes the soldier's place
    EVENT_RELEASED = 15,       // the carrier puts its soldier down
    EVENT_TRAP = 17,           // true when a trap went off
    EVENT_TURNED_VICTIM = 18,  // the soldier becomes a victim
    EVENT_COUNT_HIT = 100,     // the unit stands where a script strikes; false when it is no unit
    EVENT_PUT_DOWN = 101,      // the soldier puts down the item in hand
    EVENT_SHOT_FIRED = 102,    // the shot of the soldier's weapon leaves the barrel
    EVENT_STRIKE = 103,        // a creature's blow lands
    EVENT_SCRIPTED_SHOT = 104, // the creature's own shot
};

struct SquadSprite
{
    int squadIndex = -1; // -1: the sprite is no squad member's
    bool own = false;    // commanded by the player of this machine
    int weaponClass = 0; // of the weapon in hand
};

// The game above the sprites, as scripts and blasts see it. Every call may free the sprite, start another
// script on it and create or remove others.
class CSpriteGame
{
public:
    virtual ~CSpriteGame() = default;

    virtual SquadSprite FindSquadSprite(int slot) const = 0;
    virtual int GetSquadSlot(int squadIndex) const = 0; // -1: no such member, or without a sprite
    virtual bool CanSeeCreature(int slot, int target) const = 0;
    virtual bool UsesAltShotSound(int slot) = 0;
    virtual void SetUnitStance(int slot, int stance) = 0; // 0 standing, 1 crouching, 2 prone
    virtual bool RaiseEvent(int slot, ScriptEvent event) = 0;
};
