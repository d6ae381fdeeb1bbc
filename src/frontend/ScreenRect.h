#pragma once

// A part of the picture; all four bounds belong to it.
struct ScreenRect
{
    static constexpr ScreenRect Sized(int x, int y, int width, int height)
    {
        return {x, x + width - 1, y, y + height - 1};
    }
    constexpr bool Contains(int x, int y) const { return left <= x && x <= right && top <= y && y <= bottom; }
    constexpr int Width() const { return right - left + 1; }
    constexpr int Height() const { return bottom - top + 1; }

    int left = 0;
    int right = -1;
    int top = 0;
    int bottom = -1;
};
