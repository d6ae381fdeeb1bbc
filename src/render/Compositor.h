#pragma once

#include "map/Playfield.h"

#include <array>
#include <optional>

// What moves is drawn into the playfield's scratch first, one frame at a time. From there it comes to the
// screen, or into the picture of the map for good: without what the walls in front of it hide, in the light
// of the floor it stands on. The scratch is transparent again afterwards.

struct ScratchFrame
{
    // Its box in the scratch, which may be as large as that.
    ScreenPoint scratch;
    int width = 0;
    int height = 0;

    ScreenPoint screen; // where its corner appears
    ScreenPoint scroll; // the point of the map's picture in the screen's corner
    CellPoint cell;     // walls in front of this cell hide it
    int lightLevel = 0; // whose floors light its lowest rows; the rows above take higher ones
    bool lit = true;    // false for what shines by itself
    // The blocks of the map's picture that show it: the first and last column and row.
    std::optional<std::array<int, 4>> box{};
};

enum ScratchBlend : uint8_t
{
    BLEND_NONE = 0,
    BLEND_QUARTER = 1, // so much of what is behind it shows through
    BLEND_HALF = 2,
    BLEND_THREE_QUARTERS = 3,
    BLEND_BRIGHTEN = 4,
    BLEND_DARKEN = 5,
    BLEND_ADD_LIGHT = 6,
};

// How what stands behind a wall shows through it.
enum class WallStyle
{
    Hidden,
    Good, // green on every second pixel
    Bad,  // red
    SolidGood,
    SolidBad,
    NoWalls, // it is not hidden at all
};

void BlitPlayfieldAnimsOffScreen(
    const ScratchFrame& frame, WallStyle walls = WallStyle::Hidden, uint8_t blend = BLEND_NONE);
// Moving parts of the map itself, which also hide behind cells that bodies pass.
void BlitPlayfieldAnimsMasked(const ScratchFrame& frame);
// Cars: lit from the blocks beside them.
void BlitPlayfieldAnimsToBackBuffer(const ScratchFrame& frame, int lightColumnOffset);

// Leaves the frame in the picture of the map. The screen point is then one of the picture too, and the scroll
// is 0.
void StampPlayfield(const ScratchFrame& frame, WallStyle walls, bool translucent);

// For what is too fine to be drawn as a frame.
bool IsBehindWall(const WorldPoint& at);

// What the cameras of soldiers show is green.
void GreenTintBackBufferRect(int x, int y, int width, int height);
