#pragma once

#include "display/SpriteFrame.h"
#include "map/Geometry.h"

#include <array>
#include <cstdint>

// What drawing has to know of the units beside their sprites. Nothing here may be changed by drawing.

struct SoldierLook
{
    int squadIndex = -1;
    int kind = 0; // 0 own, 1 a copy that shows another one's power, 3 a companion, 4 another player's
    int action = 0;
    int stance = 0;
    bool out = false;
    bool stepping = false; // leaves a footprint in this turn
    bool selected = false;
    bool isOpponent = false; // of the player who looks
    const SpriteFrame* nameLabel = nullptr;
    int nameLabelWidth = 0;
    int searchLeft = 0;    // rounds: a pixel of the bar for each
    bool hasPower = false; // one that is pending or at work
    int pendingPowerKind = -1;
    int powerLevel = 0;
    float charge = 0; // of kind 1: that of the soldier four places before it
    float maximumCharge = 0;
    int shots = 0;
    int clipCapacity = 0;
    int health = 0;
    int maximumHealth = 0;
};

struct CreatureLook
{
    int type = 0;   // MonsterType
    int offset = 0; // world units in x and y from the sprite to the middle of the body
    int variant = 0;
    bool allied = false;
    int carriedSlot = -1; // the sprite of the soldier that the creature carries or hides
};

class CSpriteLooks
{
public:
    virtual ~CSpriteLooks() = default;

    // False when the sprite is none of that kind; the look is then as it was made.
    virtual bool GetSoldier(int slot, SoldierLook& look) const = 0;
    virtual bool GetCreature(int slot, CreatureLook& look) const = 0;
    virtual int FindCarBySprite(int slot) const = 0; // -1 for none
    virtual int FindBigVehicle() const = 0;          // a sprite with others behind and in front of it, or -1
};

// What holds for all sprites of a frame; whoever draws the view keeps it right.
struct SpriteScene
{
    int levelType = 0;
    int displayMode = 0; // 1: bars of ammunition and health
    bool showUnitNames = false;
    bool orderPending = false;
    const SpriteFrame* barBackground = nullptr;
    std::array<const SpriteFrame*, 3> bars{}; // good, middling and bad
};

// A panel through which sprites are seen.
constexpr int MAIN_VIEW = 1;
constexpr int SPRITE_VIEWS = 10;
struct SpriteView
{
    int type = MAIN_VIEW;
    ScreenPoint camera; // the point of the map's picture in the panel's corner
    ScreenPoint origin; // the panel's corner on the screen
};

// What the mouse can find in a view.
struct HitRecord
{
    int32_t x1 = 0;
    int32_t y1 = 0;
    int32_t x2 = 0;
    int32_t y2 = 0;
    int32_t slot = -1;
    int32_t spriteClass = -1;
};
constexpr int HIT_RECORDS = 1000;
