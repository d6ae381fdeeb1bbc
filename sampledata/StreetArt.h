#pragma once

#include "Canvas.h"

#include <cstdint>

// A street of the city as somebody who stands in it sees it, for pictures that tell what happens there.
// Lengths are in metres: x from the middle to the right, y up and z ahead.
struct StreetMood
{
    Colour skyAbove, skyBelow;
    Colour wall{64, 66, 74};
    Colour haze{40, 48, 56};
    float hazeReach = 60; // where it has swallowed two thirds
    float lit = 0.3f;     // share of the windows
    bool lamps = true;
    float growth = 0; // of the brood over the houses, 0 to 1
    Colour rim{150, 170, 190};
    uint32_t seed = 1;
};

enum class Walker : uint8_t
{
    Neighbour,
    Soldier,
    Cultist,
};

class StreetView
{
public:
    StreetView(int width, int height, const StreetMood& mood);

    Spot At(float x, float y, float z) const;
    float Scale(float z) const { return m_fFocus / z; } // pixels a metre

    // Seen from behind, or from ahead: in the dark there is no difference.
    void AddWalker(Walker kind, float x, float z, int step, float size = 1);
    void AddBeast(float x, float z, float size);
    void AddCar(float x, float z, const Colour& paint);
    void AddEgg(float x, float z, float size);
    void AddHaze(float strength, uint32_t seed);

    Canvas canvas;

private:
    Colour Seen(const Colour& colour, float z) const;
    void FillQuad(const Spot& a, const Spot& b, const Spot& c, const Spot& d, const Colour& colour);
    void PaintSky();
    void PaintRoad();
    void PaintHouse(float side, float near, float far, float height, uint32_t seed);
    void PaintLamp(float side, float z);
    void PaintVeins(float side, uint32_t seed);

    StreetMood m_Mood;
    float m_fFocus;
    Spot m_Vanishing;
};
