#pragma once

#include "BoxLooks.h"
#include "LineArt.h"
#include "strategic/HqPage.h"

#include <span>
#include <string_view>

// How the headquarters look: a room of steel above the city, with dark glass to read on. The brood grows in
// from skin to skin.
constexpr int HQ_SKINS = 3;
constexpr Colour HQ_GLASS = {5, 11, 15};

enum class HqLight
{
    Off,
    On,
    Pressed,
};

struct HqLook
{
    explicit HqLook(int skin);

    const BoxLook& box;
    Colour words; // as the game's own texts on these screens
    Colour dim;
};

// Plates of brushed steel.
void PaintSteel(Canvas& canvas, const HqLook& look);
// A part of the city outside, with the frame that holds the pane.
void PaintWindow(
    Canvas& canvas, const ScreenRect& place, const Canvas& city, int left, int top, const HqLook& look);
// Where the brood comes through the walls, the first places first.
struct BroodRoot
{
    Spot place;
    float angle = 0;
};
void PaintGrowth(Canvas& canvas, int skin, std::span<const BroodRoot> roots);

// A specimen in a lit tank; bubbles rise past it. Time goes from 0 to 1 and begins anew.
Canvas DrawTank(int width, int height, float time);
// A gland of the brood that beats, from 0 to 1.
Canvas DrawPulse(int size, float beat, uint32_t seed);

// The room without what belongs to a single screen.
Canvas DrawHqRoom(int skin);
// A pane to read on, with bright corners.
void PaintGlass(Canvas& canvas, const ScreenRect& place, const HqLook& look);
// A place for one thing on a pane.
void PaintWell(Canvas& canvas, const ScreenRect& place, const HqLook& look);
void PaintWords(
    Canvas& canvas, float middle, int baseline, std::string_view text, int pixels, const Colour& colour);
// The art is drawn as large as asked for, around the middle.
void PaintArt(Canvas& canvas, const Spot& middle, float size, const LineArt& art, const Colour& colour);

// As long as the value is full, in notches of so many pixels; a screen shows a part of it.
Canvas DrawHqBar(int width, int height, int notch, const HqLook& look);
// A gusset that holds a pane: top left, top right, bottom left, bottom right.
Canvas DrawHqCorner(int size, int corner, const HqLook& look);

// What a button shows: a sign, a word or both.
struct HqFace
{
    std::string_view word{};
    LineArt art{};
};
void PaintHqButton(
    Canvas& canvas, const ScreenRect& place, const HqFace& face, const HqLook& look, HqLight light);

enum class HqAction : int;
HqFace FaceOf(HqAction action);
// The signs beside a soldier's skills: accuracy, health, concealment and awareness.
LineArt SkillSign(int row);
