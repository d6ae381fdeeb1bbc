#pragma once

#include "display/PixelView.h"

#include <array>
#include <cstdint>

// The whole map in small, without whoever lives in it and whatever lies around.
class COverview
{
public:
    void BuildOverview(); // draws on the back buffer

    PixelView Picture() { return {m_Pixels.data(), WIDTH, DEPTH, WIDTH * 2}; }

    static constexpr int WIDTH = 256;
    static constexpr int DEPTH = 224;

private:
    std::array<uint16_t, size_t{WIDTH} * DEPTH> m_Pixels{};
};

// Of the 9 x 9 pixels from that point on, a little darker than they are.
uint16_t AverageBlockColour(int x, int y, const PixelView& surface);
