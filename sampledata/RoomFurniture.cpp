/*
 * Paints props for rooms and the view of the street, using strips, ellipses and lines at fixed
 * pixel positions. Most painters draw into the caller's canvas from back to front, so later shapes
 * cover earlier ones and the order of the calls inside them matters. Their colours are mostly
 * mixed from near black towards a tone of the room's look or a fixed paint. The street is
 * different: it makes its own canvas, twice as large in both directions, and returns it shrunk.
 * Nothing is kept from one call to the next.
 */
#include "RoomFurniture.h"

#include "StreetArt.h"

#include <array>
#include <cmath>
#include <vector>

static constexpr int HEIGHT = 600;
static constexpr Colour BLACK = {0, 0, 0};
static constexpr Colour DARK = {5, 8, 11};

// Builds the pipe from strips one pixel thick, laid along its longer side; a square place counts
// as upright. Right and bottom belong to the place, hence the + 1 at the far ends.
void PaintPipe(Canvas& canvas, const ScreenRect& place, const Colour& colour)
{
    const bool across = place.Width() > place.Height();
    const int thickness = across ? place.Height() : place.Width();
    for (int i = 0; i < thickness; i++)
    {
        // Half a pixel is added so that the two edge strips are not fully dark. With a thickness
        // of 10 the first strip gets a sine of 0.16 and the fifth 0.99.
        const float round =
            std::sin((static_cast<float>(i) + 0.5f) / static_cast<float>(thickness) * 3.1416f);
        // Dims the far side, so the light seems to come from above or from the left. With a
        // thickness of 10 the first strip is mixed at 0.26, the fifth at 0.80 and the last at
        // 0.18.
        const float side = static_cast<float>(i) / static_cast<float>(thickness);
        const Colour shade = Mix(BLACK, colour, 0.12f + 0.9f * round * (1 - 0.6f * side));
        const auto first = static_cast<float>((across ? place.top : place.left) + i);
        if (across)
            canvas.FillRectangle(
                static_cast<float>(place.left), first, static_cast<float>(place.right + 1), first + 1, shade);
        else
            canvas.FillRectangle(
                first, static_cast<float>(place.top), first + 1, static_cast<float>(place.bottom + 1), shade);
    }
}

void PaintListener(Canvas& canvas, float x, float size, int hair, const Colour& rim)
{
    // Draws the whole figure in one colour. It runs twice: first in the rim colour, a little to
    // the right and up, then in the dark colour on top, which leaves a thin lit edge. The other
    // order would hide the dark figure under the rim.
    const auto paint = [&](float shiftX, float shiftY, const Colour& colour)
    {
        // Takes places in units of the figure's size, with up counted from the bottom of the
        // picture: at size 200, up 0.74 is row 600 - 148 = 452.
        const auto at = [&](float across, float up) {
            return Spot{x + across * size + shiftX, HEIGHT - up * size + shiftY};
        };
        canvas.FillEllipse(at(0, 0.02f), 0.62f * size, 0.4f * size, colour);
        canvas.DrawLine(std::array{at(0, 0.3f), at(0, 0.56f)}, 0.26f * size, 0.22f * size, colour);
        canvas.FillEllipse(at(0, 0.74f), 0.2f * size, 0.25f * size, colour);
        if (hair == 1) // a bun
            canvas.FillEllipse(at(0.03f, 1.02f), 0.1f * size, 0.09f * size, colour);
        if (hair == 2) // long
            canvas.FillEllipse(at(0, 0.62f), 0.23f * size, 0.3f * size, colour);
        if (hair == 3) // a cap
            canvas.FillEllipse(at(0.03f, 0.86f), 0.24f * size, 0.14f * size, colour);
    };
    paint(1.6f, -1.2f, rim);
    paint(0, 0, DARK);
}

void PaintProjector(Canvas& canvas, const HqLook& look)
{
    constexpr Spot LENS = {659, 316};
    constexpr float TOP = 90;
    const Colour light = Mix(look.box.line, look.box.glint, 0.3f);
    canvas.Paint(
        [&](int column, int row)
        {
            const float x = static_cast<float>(column) + 0.5f - LENS.x;
            const float y = static_cast<float>(row) + 0.5f;
            // Cuts off what lies outside the beam at its widest, 62, before the finer test below.
            if (y < TOP || y > LENS.y || std::abs(x) > 62)
                return Colour{0, 0, 0, 0};
            const float rise = (LENS.y - y) / (LENS.y - TOP);
            // The beam is 30 wide to each side at the lens and reaches 62 at a rise of 0.625, then
            // stays so up to the top.
            const float reach = 30 + 32 * std::min(1.0f, rise * 1.6f);
            const float across = std::abs(x) / reach;
            if (across > 1)
                return Colour{0, 0, 0, 0};
            const float beam = (1 - across * across * across) * (0.34f - 0.24f * rise);
            // One row in three keeps its full strength, which gives the light its scan lines.
            return Faded(light, std::max(0.0f, beam) * (row % 3 == 0 ? 1.0f : 0.8f));
        });
    // From large to small, as the smaller and brighter discs must lie on top of the larger ones.
    for (const float size : {1.0f, 0.8f, 0.55f})
    {
        const float shade = 1 - size;
        canvas.FillEllipse(
            {LENS.x, LENS.y + 3}, 54 * size, 15 * size, Mix(DARK, light, 0.12f + 0.5f * shade));
        canvas.FillEllipse({LENS.x, LENS.y}, 52 * size, 13 * size, Mix(DARK, light, 0.22f + 0.9f * shade));
    }
    canvas.AddGlow(LENS, 66, 26, Faded(light, 0.7f));
    for (int i = 0; i < 5; i++)
        canvas.FillEllipse(
            {619 + 20 * static_cast<float>(i), 361}, 2, 2, Mix(DARK, light, i == 1 ? 0.9f : 0.35f));
}

// A bag that has seen many evenings.
void PaintPunchingBag(Canvas& canvas, const HqLook& look)
{
    const float x = 500;
    // The straps end at row 168, just below the bag's upper edge there, so the bag painted later
    // covers their ends.
    for (const float side : {-14.0f, 14.0f})
        canvas.DrawLine(
            std::array{Spot{x, 96}, Spot{x + side, 168}}, 1.6f, 1.6f, Mix(DARK, look.box.line, 0.5f));
    canvas.FillEllipse({x + 4, 345}, 34, 7, Faded(BLACK, 0.5f));
    constexpr float RADIUS = 25;
    // The bag is painted column by column. The half pixel keeps across between -0.98 and 0.98, so
    // the root for the bulge never meets a negative number.
    for (int column = -25; column < 25; column++)
    {
        const float across = (static_cast<float>(column) + 0.5f) / RADIUS;
        const float bulge = 7 * std::sqrt(1 - across * across);
        // Brightest left of the middle, at -0.45. On the right the square grows beyond 1, so the
        // maximum with 0 is needed before the root; there 0.2 of the light remains.
        const float light = 0.2f + 0.8f * std::sqrt(std::max(0.0f, 1 - (across + 0.45f) * (across + 0.45f)));
        const auto left = x + static_cast<float>(column);
        canvas.FillRectangle(left, 172 - bulge, left + 1, 318 + bulge, Mix(BLACK, {112, 78, 54}, light));
        for (const float strap : {196.0f, 288.0f})
            canvas.FillRectangle(left, strap + bulge * 0.6f, left + 1, strap + 9 + bulge * 0.6f,
                Mix(BLACK, {46, 40, 38}, light));
        if (std::abs(column) < 13) // mended
            canvas.FillRectangle(
                left, 236 + bulge * 0.6f, left + 1, 250 + bulge * 0.6f, Mix(BLACK, {150, 146, 132}, light));
    }
}

// What nobody carries on the way back.
void PaintShelf(Canvas& canvas, const HqLook& look)
{
    const Colour board = Mix(DARK, look.box.line, 0.5f);
    canvas.FillRectangle(428, 432, 574, 437, board);
    canvas.FillRectangle(428, 498, 574, 503, board);
    for (const float x : {430.0f, 568.0f})
        canvas.FillRectangle(x, 372, x + 4, 506, board);
    for (int i = 0; i < 4; i++)
    {
        const float x = 448 + 33 * static_cast<float>(i);
        const Colour paint = i == 1 ? Colour{134, 108, 76} : Colour{92, 110, 124};
        canvas.FillEllipse({x, 425}, 13, 12, Mix(paint, BLACK, 0.35f)); // helmets
        canvas.FillRectangle(x - 14, 427, x + 14, 432, Mix(paint, BLACK, 0.2f));
        canvas.FillEllipse({x - 4, 419}, 5, 3, Mix(paint, {255, 255, 255}, 0.25f));
        canvas.FillRectangle(x - 12, 468, x - 2, 498, Mix(paint, BLACK, 0.5f)); // boots
        canvas.FillRectangle(x + 1, 468, x + 11, 498, Mix(paint, BLACK, 0.5f));
        // Feet of the boots, two pixels further left than the shafts and darker, painted over
        // their lower ends.
        canvas.FillRectangle(x - 14, 491, x - 2, 498, Mix(paint, BLACK, 0.62f));
        canvas.FillRectangle(x - 1, 491, x + 11, 498, Mix(paint, BLACK, 0.62f));
    }
}

Canvas DrawWayHome(int skin)
{
    // The skin is used as an index unchecked, so it must lie from 0 to HQ_SKINS - 1. A field that
    // a row leaves out keeps the default of StreetMood.
    constexpr StreetMood MOODS[HQ_SKINS] = {
        {.skyAbove = {58, 78, 116},
            .skyBelow = {242, 178, 122},
            .wall = {84, 84, 90},
            .haze = {176, 142, 124},
            .hazeReach = 60,
            .lit = 0.14f,
            .lamps = false,
            .rim = {255, 214, 160},
            .seed = 12},
        {.skyAbove = {104, 116, 118},
            .skyBelow = {168, 174, 162},
            .wall = {78, 86, 84},
            .haze = {140, 150, 142},
            .hazeReach = 17,
            .lit = 0.1f,
            .growth = 0.15f,
            .rim = {206, 220, 200},
            .seed = 12},
        {.skyAbove = {10, 24, 24},
            .skyBelow = {84, 142, 78},
            .wall = {50, 64, 58},
            .haze = {46, 92, 58},
            .hazeReach = 30,
            .lit = 0.03f,
            .lamps = false,
            .growth = 1,
            .rim = {170, 240, 130},
            .seed = 12},
    };
    StreetView street(STAGE.Width() * 2, STAGE.Height() * 2, MOODS[skin]);
    street.AddWalker(Walker::Soldier, 0.95f, 9, 1);
    street.AddWalker(Walker::Soldier, -0.75f, 7.8f, 0);
    street.AddWalker(Walker::Soldier, 0.6f, 6.3f, 1);
    street.AddWalker(Walker::Soldier, -0.55f, 5.2f, 0);
    // The haze comes after the walkers, so that it is laid over them too; the first skin has none.
    if (skin > 0)
        street.AddHaze(skin == 1 ? 0.55f : 0.3f, 6);
    return street.canvas.Shrunk(STAGE.Width(), STAGE.Height());
}
