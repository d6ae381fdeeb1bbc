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

// From 0 to 1, without any likeness between neighbours.
inline float PlaceNoise(int x, int y, uint32_t seed = 0)
{
    uint32_t hash =
        static_cast<uint32_t>(x) * 374761393u + static_cast<uint32_t>(y) * 668265263u + seed * 2246822519u;
    hash = (hash ^ hash >> 13) * 1274126177u;
    return static_cast<float>((hash ^ hash >> 16) & 0xFFFF) / 65535.0f;
}
// Smooth hills and valleys from 0 to 1, about one of them in each unit of x and y.
float SmoothNoise(float x, float y, uint32_t seed);
// Such noise with finer and finer detail, as of clouds.
float CloudNoise(float x, float y, int octaves, uint32_t seed);
// Smooth hills that repeat after so many units.
float WrappedNoise(float x, float y, int period, uint32_t seed);
