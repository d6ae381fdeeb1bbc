#pragma once

#include <cstdint>
#include <span>

enum class ShotLook : uint8_t
{
    Loop,       // one picture after the other, again and again
    Directions, // a picture for each heading, the first flies north
    Growth,     // ends with the last picture
};

enum class ShotTrail : uint8_t
{
    None,
    Thin,
    Smoke,
};

// What flies, by the type that FireShot is given.
struct ShotKind
{
    int firstType;
    int lastType;
    bool isArc; // flies over units and falls; all others fly straight
    const char* picture;
    int pictures;
    ShotLook look;
    ShotTrail trail;
    int light;     // around it; 0: it does not shine at all
    int explosion; // a row of the ExplosionTable; -1 for none
    int leaving;   // sounds; -1: whoever fires decides
    int bursting;
    int reach = 60; // turns, after which it bursts in the air
};

// Too fast to be seen flying: only its way is shown.
constexpr int SHOT_BULLET = 0;
// What Initiates throw over a wall.
constexpr int SHOT_LOBBED = 2;
// Something thrown that lies there before it bursts.
constexpr int SHOT_GRENADE = 6;
// It rolls along the ground and does not start from a hand.
constexpr int SHOT_FROM_POINT = 4;

std::span<const ShotKind> ShotKinds();
// Null for a type that nobody fires.
const ShotKind* FindShotKind(int type);
