#pragma once

#include "map/Geometry.h"
#include "render/Direct3D.h"
#include "render/MapEventClass.h"
#include "services/EventReceiver.h"

#include <array>
#include <cstdint>
#include <span>

// The pictures of a sprite by frame number. Their owner keeps them while the sprite lives; missing ones are
// null.
using FrameTable = std::span<const SpriteFrame* const>;

// A frame script; its owner keeps the bytes while the script runs.
using FrameScript = std::span<const uint8_t>;

constexpr int NO_FRAME = 127;        // shows nothing
constexpr int ALTERNATE_FRAME = 126; // shows the frame that the slot's script names for it

constexpr uint8_t FADE_LEVELS = 4; // 0 is opaque

enum SpriteKind : uint8_t
{
    SPRITE_FLAT = 0,         // straight on the screen: pictures and markers
    SPRITE_WORLD = 1,        // behind walls: explosions, shots, gore, smoke, cars
    SPRITE_FIXTURE = 2,      // as before, a moving part of the map that the option "Playfield" can hide
    SPRITE_MODEL = 3,        // soldiers, creatures, map objects
    SPRITE_MODEL_PART = 4,   // the same
    SPRITE_MODEL_OBJECT = 5, // doors, eggs, generators and mission objects, which stand in wall openings
    SPRITE_POINTER = 6,      // drawn by the mouse pointer
    SPRITE_FREE = 254,
};
constexpr bool IsModelKind(SpriteKind kind)
{
    return kind >= SPRITE_MODEL && kind <= SPRITE_MODEL_OBJECT;
}

enum CoordinateSystem : int32_t
{
    SCREEN_COORDINATES = 0,
    WORLD_COORDINATES = 1,
};

struct SpriteBox
{
    int32_t x = 0;
    int32_t y = 0;
    int32_t width = 0;
    int32_t height = 0;
};
// The box of a frame that was not measured yet; the next step does it.
constexpr SpriteBox UNMEASURED_BOX{0, 0, 2560, 2240};

constexpr int SCRIPT_LABELS = 3;

struct ScriptState
{
    bool running = false;
    bool paused = false;
    bool finished = true;
    FrameScript script;
    size_t position = 0;
    std::array<size_t, SCRIPT_LABELS> labels{}; // where the script goes on after each label; 0 for none
    std::array<uint8_t, SCRIPT_LABELS> loops{};
    uint8_t delay = 0;
    uint8_t delayReload = 0;
    uint32_t started = 0; // differs for every script that was started on the slot
};

// One visible thing of the game. Its owner may change all fields that the script, the step and the drawing
// don't compute.
struct SpriteSlot
{
    bool inUse = false;
    SpriteKind kind = SPRITE_FLAT;
    int32_t spriteClass = EVENT_CLASS_NONE;
    CEventReceiver* owner = nullptr; // is told of blasts that reach the sprite
    int32_t view = 0;                // the type of the panels that draw it; 0: its owner draws it

    // Where it is. A free slot is at -1, -1, -1.
    float x = 0;
    float y = 0;
    float z = 0;
    float heading = 0;
    float pitch = 0;
    bool angleLocked = false;
    CoordinateSystem coordinates = SCREEN_COORDINATES;
    int32_t jitterX = 0;
    int32_t jitterY = 0;
    CellPoint cell;                   // where the owner says it stands
    CellPoint secondCell;             // the far corner of a large thing
    CellPoint occlusionCell{0, 0, 0}; // the walls in front of this cell hide it; x = 0: found by its position

    // What it shows.
    int32_t frameNumber = 0;
    int32_t alternateFrame = 0;
    FrameTable frames;
    const SpriteFrame* frame = nullptr;
    SpriteBox frameBox = UNMEASURED_BOX; // beside its point on the screen
    SpriteBox source;                    // the part of the frame that is drawn; all of it for a width of 0
    int32_t instance = -1;               // of the 3D layer
    SharedAnimation animation;
    bool moveForwards = false; // the next frame's root motion is applied even if its number does not change
    int32_t previous = -1;     // parts of one model; the last one of the chain, without a next, is its base
    int32_t next = -1;

    // How it shows it.
    bool hidden = false;
    int32_t visibility = 0; // the last value given to SetVisible; a model with 0 is not drawn
    bool alwaysProcess = false;
    bool fadingOut = false;
    bool fadingIn = false;
    int32_t fadeStart = 0; // the location's tick
    int32_t fadeStep = 0;
    uint8_t fadeLevel = 0; // up to FADE_LEVELS
    bool lightAllowed = true;
    int32_t lightSize = 0; // 1 to 6; all others are no light
    int32_t lightFrame = 0;
    float depthBias = 0;         // 1048576 draws it above everything around it
    int32_t wallMode = 0;        // 1: it shines by itself, the light of the map leaves it as it is
    int32_t compositionMode = 2; // seen through walls: 0 soldiers in green, 1 the brood in red, 2 others not
    int32_t detailClass = 0;     // fixtures of class 0 and 3 are drawn whatever the option says
    int32_t worldOffsetX = 0;
    int32_t worldOffsetY = 0;

    // How the mouse finds it. Without a rectangle of its own (x1 = -1) what was drawn counts.
    bool clickable = false;
    bool clickableToo = false;
    std::array<int32_t, 4> hitRect{-1, -1, -1, -1}; // x1, y1, x2, y2 beside its point on the screen

    // From the last step, taken before the scripts ran.
    int32_t playfieldX = 0; // the ground below it in the picture of the map, 32 left of what is drawn
    int32_t playfieldY = 0;
    int32_t placedHeight = 0; // how far it is drawn above that
    bool outsidePlayfield = false;
    int64_t sortKey = 0;

    // From the last PrepareView.
    int32_t screenX = 0;
    int32_t screenY = 0;
    bool drawn = false;

    // What was last left on the map's picture, see StampOf.
    std::array<int32_t, 6> stamp{-1, -1, -1, -1, -1, -1};

    ScriptState script;

    // Kept for saved games alone.
    int32_t slotFlag = 0;
    int32_t scriptMode = 0;
    int32_t lightValue = 0;
    int32_t centreX = 0;
    int32_t centreY = 0;
    int32_t selected = 0;
    std::array<int32_t, 5> clipOverride{0, 65535, 0, 65535, 0};
    std::array<int32_t, 6> reserved{0, 0, 0, 0, 0, -1};
};

constexpr bool IsMeasured(const SpriteSlot& slot)
{
    return slot.frameBox.width != UNMEASURED_BOX.width;
}
