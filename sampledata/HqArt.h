#pragma once

#include "BoxLooks.h"
#include "LineArt.h"
#include "strategic/HqPage.h"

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
