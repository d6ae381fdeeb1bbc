#pragma once

#include "Canvas.h"

#include <string_view>
#include <vector>

// Words for pictures, in bold letters with smooth edges.
class SmoothText
{
public:
    // The gap is added behind each letter.
    SmoothText(std::string_view text, int pixels, int gap = 0);

    // From one colour at the letters' top to the other on their line.
    void Draw(Canvas& canvas, int x, int baseline, const Colour& top, const Colour& bottom) const;
    int Width() const { return m_nWidth; }

private:
    int m_nWidth = 0;
    int m_nAscent = 0;
    int m_nHeight = 0;
    std::vector<float> m_Coverage;
};
