#pragma once

#include "services/ByteWriter.h"

#include <array>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <vector>

// Writes a film of 256 colours as an AVI file: each frame run-length coded against the one before, sound as
// plain 16-bit mono at 22050 Hz. Suits pictures made of flat areas.
class AviFilm
{
public:
    using Palette = std::array<uint32_t, 256>; // 0xRRGGBB

    AviFilm(int width, int height, int framesPerSecond, const Palette& palette);

    void AddFrame(std::span<const uint8_t> pixels); // rows from the top
    // With any number of sound tracks.
    std::vector<uint8_t> Finish(std::initializer_list<std::span<const int16_t>> sounds) const;

private:
    void EncodeRow(ByteWriter& out, const uint8_t* row, const uint8_t* before) const;

    int m_nWidth;
    int m_nHeight;
    int m_nFramesPerSecond;
    Palette m_Palette;
    std::vector<uint8_t> m_Before;
    std::vector<std::vector<uint8_t>> m_Frames;
};
