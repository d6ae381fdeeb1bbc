#pragma once

#include "Canvas.h"
#include "Lofts.h"

#include <array>

// A beast of the brood: four legs under a low back, two arms that end in claws or guns, a sac that glows, and
// some have a sting.
enum BeastKind : uint8_t
{
    BEAST_CLAW,
    BEAST_GUN,
    BEAST_TAIL,
    BEAST_KINDS,
};

struct BeastPose
{
    Vector body{0, 2.1f, 0};
    Turn bodyTurn;
    Turn headTurn;
    std::array<Vector, 4> feet{
        {{-3.1f, 0, 2.5f}, {3.1f, 0, 2.5f}, {-3.2f, 0, -2.6f}, {3.2f, 0, -2.6f}}}; // left, right; front, rear
    std::array<Vector, 2> claws{{{-1.1f, 1.9f, 4.1f}, {1.1f, 1.9f, 4.1f}}};
    float sting = 0; // from 0, drawn back, to 1, striking over the head
    float yaw = 0;   // of the whole beast
    float lift = 0;
};
BeastPose Mix(const BeastPose& a, const BeastPose& b, float share);

MeshFile MakeBeastMesh(BeastKind kind);
PosedBody PoseBeast(const BeastPose& pose, BeastKind kind);
Picture PaintBeast(const Colour& back, const Colour& glow);
