#pragma once

#include "BodySpace.h"

#include <array>
#include <cstdint>

// A person's bones, in file units: about six from the soles to the crown.
enum Bone : uint8_t
{
    HIPS,
    CHEST, // hangs between the shoulders
    HEAD,
    LEFT_UPPER_ARM,
    RIGHT_UPPER_ARM,
    LEFT_FOREARM,
    RIGHT_FOREARM,
    LEFT_HAND,
    RIGHT_HAND,
    LEFT_THIGH,
    RIGHT_THIGH,
    LEFT_SHIN,
    RIGHT_SHIN,
    LEFT_FOOT,
    RIGHT_FOOT,
    BONES,
};

enum Side : uint8_t
{
    LEFT,
    RIGHT,
};

struct Foot
{
    Vector ankle;
    float pitch = 0; // toes down
    float yaw = 0;
};

struct Hand
{
    Vector wrist;    // seen from between the shoulders, as the chest turns
    float elbow = 0; // 0 hangs down, 1 points outwards
};

// Everything else about a body follows from its trunk, hands and feet.
struct Pose
{
    Vector hips{0, 3.05f, 0};
    Turn hipsTurn;
    Turn chestTurn; // against the hips
    Turn headTurn;  // against the chest
    std::array<Foot, 2> feet;
    std::array<Hand, 2> hands;
    Vector knees{0, 0, 1};  // where they point
    Vector muzzle{0, 0, 1}; // where a gun in the right hand points, as the chest turns
    Turn whole;             // of the body with its feet, about the hips
    float lift = 0;         // of all of it
};
Pose Mix(const Pose& a, const Pose& b, float share);

struct Skeleton
{
    std::array<Axes, BONES> bones;
    std::array<Vector, 2> grips; // where the hands hold guns
    Vector muzzle;               // the way they point
    Vector back;                 // where a slung gun hangs
};
Skeleton PlaceBones(const Pose& pose, float shoulderWidth);
