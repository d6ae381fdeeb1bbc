#pragma once

#include <cstdint>

// Chance for drawing and sounding content: the same on every machine, so that the data set is too.
class Dice
{
public:
    explicit Dice(uint32_t seed) : m_nState(seed * 2654435761u + 1) {}

    float Between(float low, float high) { return low + (high - low) * Share(); }
    int Roll(int count) { return static_cast<int>(Share() * static_cast<float>(count)); } // 0 to count - 1
    bool Chance(float share) { return Share() < share; }

private:
    float Share()
    {
        m_nState = m_nState * 1664525 + 1013904223;
        return static_cast<float>(m_nState >> 8) / 16777216.0f;
    }

    uint32_t m_nState;
};

// Smooth hills and valleys from 0 to 1, about one of them in each unit of x and y.
float SmoothNoise(float x, float y, uint32_t seed);
// Such noise with finer and finer detail, as of clouds.
float CloudNoise(float x, float y, int octaves, uint32_t seed);
