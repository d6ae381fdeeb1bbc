#pragma once

#include "Picture.h"

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

struct FT_FaceRec_;

// Letters for the sample pictures, cut from a free typeface without shades of grey. Ends the program with a
// message when the typeface is not installed.
class Lettering
{
public:
    Lettering(bool bold, int pixels);

    // The ink of one Windows-1252 character, no wider than it needs to be.
    struct Letter
    {
        bool Ink(int x, int y) const { return ink[static_cast<size_t>(y) * width + x]; }

        int left = 0; // from the pen
        int top = 0;  // from the baseline's row, downwards; what stands on the line ends in row 0
        int width = 0;
        int height = 0;
        int advance = 0;
        std::vector<bool> ink; // row by row
    };
    Letter Cut(uint8_t code) const;

    int Width(std::string_view text) const;
    void Draw(Picture& picture, int x, int baseline, std::string_view text, uint16_t colour) const;

private:
    struct CloseFace
    {
        void operator()(FT_FaceRec_* face) const;
    };
    std::unique_ptr<FT_FaceRec_, CloseFace> m_Face;
};
