#pragma once

#include <cstdint>

// What a script can ask of the units and the mission, for the sprite that runs it. The numbers below 19 are
// the operand of the script's event command. "The soldier" is the squad member who owns the sprite; without
// one, nothing happens. The values of a shot are those of FireShot from its owner on, all at elevation 0.
enum ScriptEvent : uint8_t
{
    // A hit on this sprite that does no damage. In game mode 4 command 103 with
    // operand 0 goes out first, and the game state's flag of that command is cleared.
    EVENT_MAP = 1,
    // The creature that the soldier is linked to is stunned for 200 turns, and its sprite's script pauses.
    EVENT_STUN_CREATURE = 8,
    // From the soldier: owner 0, heading 180, shot type 33; then 10, 0, 100, 64, 1, 1, -1.
    EVENT_SHOT_AHEAD = 9,
    // Three from the soldier: owner the sprite, at its heading, 10 degrees more and 10 less, shot type 32;
    // then 10, 0, 100, 1, 1, 1, -1.
    EVENT_TRIPLE_SHOT = 10,
    // Creatures that are alive, at work and less than 257 units away, but no Tetrarch, Matriarch, Mind or
    // Civilian, in their order. Each costs its health and 5 more, and the first that 1000 can't pay ends it.
    // Each gets a shot (owner its own sprite, from 16 beside it in x and y, heading 0, shot type 31; then 10,
    // 0, 0, 0, 0, 1, -1), and the mission objects an OnEvent: its sprite, what it cost, 0, 0, 1, the squad
    // index.
    EVENT_STRIKE_CREATURES = 11,
    // For own soldiers (kind 0) and those of other players (4) who are not out. The soldier's third power
    // value grows by a quarter, the first takes the same value, and the skill falls by 5. The first other
    // soldier who idles on the action cell gains the second power value in percent of its full health, and
    // status 3; a map object of type 124 appears there, with a depth bias of 1048576.
    EVENT_HEAL_MATE = 12,
    EVENT_CREATURE_GUN = 13,  // the creature shows its gun
    EVENT_TAKE_OVER = 14,     // OnCreatureTakeOver: a creature takes the soldier's place
    EVENT_RELEASED = 15,      // OnReleasedByCreature: the carrier puts its soldier down
    EVENT_TRAP = 17,          // true when a trap of the mission went off
    EVENT_TURNED_VICTIM = 18, // OnTurnedVictim

    // A soldier or creature stands where a script strikes: one more on its hit counter, and the first one
    // sets its release to the location's tick and 3. False when the sprite is neither.
    EVENT_COUNT_HIT = 100,
    EVENT_PUT_DOWN = 101,      // OnPutDownEvent: the soldier puts down the item in hand
    EVENT_SHOT_FIRED = 102,    // OnShotFired: the shot of the weapon in hand leaves the barrel
    EVENT_STRIKE = 103,        // OnStrikeEvent: a blow lands
    EVENT_SCRIPTED_SHOT = 104, // FireScriptedShot: the creature's own shot
};

struct SquadSprite
{
    int squadIndex = -1; // -1: the sprite is no squad member's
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
    // For soldiers with a weapon of class 1 or 9 in hand that holds an item of class 1 with id 2, 3 or 4, or
    // of class 3 with id 20. The soldier remembers the answer.
    virtual bool UsesAltShotSound(int slot) = 0;
    virtual void SetUnitStance(int slot, int stance) = 0; // 0 standing, 1 crouching, 2 prone
    virtual bool RaiseEvent(int slot, ScriptEvent event) = 0;
};
