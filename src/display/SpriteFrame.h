#pragma once

#include <cstdint>

// A picture in memory. The pixels follow the record: plain rows, or run-length rows when the width field is
// above 32767 (it then holds 65536 minus the width).
struct SpriteFrame
{
    uint16_t storedWidth;
    uint16_t height;

    bool IsRunLength() const { return storedWidth > 32767; }
    int Width() const { return IsRunLength() ? 65536 - storedWidth : storedWidth; }
    int Height() const { return height; }
    uint16_t* Pixels() { return reinterpret_cast<uint16_t*>(this + 1); }
    const uint16_t* Pixels() const { return reinterpret_cast<const uint16_t*>(this + 1); }
};
static_assert(sizeof(SpriteFrame) == 4);
