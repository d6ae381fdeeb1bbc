/*
 * Paints the headquarters' room and the parts that lie on it: glass, wells, words, signs, bars,
 * corners and buttons. The skin number picks the colours once, in HqLook, and the painters take
 * them from there. DrawHqRoom works from back to front, first steel and seams, then the windows,
 * then the growth over both. DrawHqRoom, DrawHqBar and DrawHqCorner return a canvas of their own,
 * while the others paint on the one they are given, over what is there already.
 */
#include "HqArt.h"

#include "Noise.h"
#include "SmoothText.h"
#include "TitleArt.h"
#include "Veins.h"
#include "services/InterfaceColours.h"

#include <algorithm>
#include <cmath>

namespace
{

// The places of seams, windows and roots are written out for this size and don't follow if it is
// changed.
constexpr int WIDTH = 800;
constexpr int HEIGHT = 600;
constexpr Colour BLACK = {0, 0, 0};

// A ScreenRect includes its last column and row, the canvas wants the edge behind them, hence the
// + 1. So {131, 131, 76, 599} is a line one pixel wide. The order is left, right, top, bottom.
void FillRect(Canvas& canvas, const ScreenRect& place, const Colour& colour)
{
    canvas.FillRectangle(static_cast<float>(place.left), static_cast<float>(place.top),
        static_cast<float>(place.right + 1), static_cast<float>(place.bottom + 1), colour);
}

// A negative number shrinks, which is how a button gets its key.
ScreenRect Grown(const ScreenRect& place, int by)
{
    return {place.left - by, place.right + by, place.top - by, place.bottom + by};
}

void Frame(Canvas& canvas, const ScreenRect& place, const Colour& colour)
{
    FillRect(canvas, {place.left, place.right, place.top, place.top}, colour);
    FillRect(canvas, {place.left, place.right, place.bottom, place.bottom}, colour);
    FillRect(canvas, {place.left, place.left, place.top, place.bottom}, colour);
    FillRect(canvas, {place.right, place.right, place.top, place.bottom}, colour);
}

void PaintWalls(Canvas& canvas, const HqLook& look)
{
    PaintSteel(canvas, look);
    // A dark line with a faint light one beside it, to the right or below, looks like a groove.
    // The direction comes from the shape, so a seam has to be longer than it is thick.
    const auto seam = [&](const ScreenRect& place)
    {
        FillRect(canvas, place, Faded(BLACK, 0.6f));
        const bool across = place.Width() > place.Height();
        FillRect(canvas,
            across ? ScreenRect{place.left, place.right, place.top + 1, place.top + 1}
                   : ScreenRect{place.left + 1, place.left + 1, place.top, place.bottom},
            Faded(look.box.line, 0.16f));
    };
    seam({131, 131, 76, 599});
    seam({635, 635, 76, 599});
    seam({712, 712, 0, 599});
    seam({0, 799, 75, 75});
    seam({0, 711, 503, 503});
    // 28 rivets in each row, the last at 687: x stops short of the seam at 712.
    for (int x = 12; x < 712; x += 25)
        for (const int y : {81, 594})
            canvas.FillEllipse(
                {static_cast<float>(x), static_cast<float>(y)}, 1.3f, 1.3f, Faded(BLACK, 0.7f));
}

void PaintWindows(Canvas& canvas, int skin, const HqLook& look)
{
    // The two upper windows show the view at half size, so the city seems farther away there. What
    // is cut out should stay within the picture: the first window is 158 wide and takes columns
    // 236 to 393 of 400.
    const Canvas city = DrawCityView(skin);
    const Canvas far = city.Shrunk(WIDTH / 2, HEIGHT / 2);
    PaintWindow(canvas, {11, 168, 8, 67}, far, 236, 142, look);
    PaintWindow(canvas, {396, 704, 8, 67}, far, 16, 142, look);
    PaintWindow(canvas, {721, 793, 82, 253}, city, 470, 300, look);
}

Colour ToColour(const InterfaceColour& colour)
{
    return {
        static_cast<float>(colour.red), static_cast<float>(colour.green), static_cast<float>(colour.blue)};
}

} // namespace

// The skin is an index into both tables, so it has to be a valid one. The colour table has three
// entries for a skin and the third is taken, entry 5 for skin 1. dim is mixed from box and words,
// so the class must declare those two before it.
HqLook::HqLook(int skin)
    : box(BOX_LOOKS[skin]), words(ToColour(InterfaceColourTable[3 * skin + 2])),
      dim(Mix(HQ_GLASS, Mix(words, box.glint, 0.25f), 0.72f))
{
}

void PaintSteel(Canvas& canvas, const HqLook& look)
{
    const Colour steel = Mix({37, 43, 50}, {27, 42, 30}, look.box.growth);
    canvas.Paint(
        [&](int column, int row)
        {
            const auto x = static_cast<float>(column);
            const auto y = static_cast<float>(row);
            // The first noise changes slowly along x and quickly along y, which draws the steel
            // out into level streaks. The second adds broad patches.
            const float brushed =
                SmoothNoise(x / 34, y * 0.9f, 4) * 0.16f + CloudNoise(x / 130, y / 130, 3, 9) * 0.5f;
            // From 1.05 at the top down to 0.7 at the bottom. It counts with the room's height,
            // whatever canvas is given.
            const float fall = 1.05f - 0.35f * y / HEIGHT;
            // Without noise this is about 0.53 at the top and 0.35 at the bottom. The limit of 1.3
            // lets bright spots go a little beyond the plain steel.
            return Mix(BLACK, steel, std::clamp((0.5f + brushed) * fall, 0.0f, 1.3f));
        });
}

// The frame takes three pixels outside of the place, so these must be free. left and top say where
// in the city the view begins; its size is that of the place.
void PaintWindow(
    Canvas& canvas, const ScreenRect& place, const Canvas& city, int left, int top, const HqLook& look)
{
    FillRect(canvas, Grown(place, 3), Mix(BLACK, look.box.line, 0.1f));
    Frame(canvas, Grown(place, 3), Mix(BLACK, look.box.line, 0.42f));
    canvas.DrawCanvas(city.CutOut(left, top, place.Width(), place.Height()), place.left, place.top);
    // Has to come after the view, for it darkens the view's own outermost pixels.
    Frame(canvas, place, Faded(BLACK, 0.7f));
    // The room is seen in the pane.
    for (int i = 0; i < place.Height(); i++)
    {
        // A slanting band, one pixel further left with every second row. In the first window it
        // begins at 63 and has come to 34 in the last row.
        const int x = place.left + place.Width() / 3 - i / 2;
        FillRect(canvas,
            {std::max(x, place.left), std::min(x + place.Width() / 9, place.right), place.top + i,
                place.top + i},
            {200, 225, 235, 0.035f});
    }
}

void PaintGrowth(Canvas& canvas, int skin, std::span<const BroodRoot> roots)
{
    // How many roots grow for each skin, taken from the front of the list. Skin 0 stays bare.
    constexpr size_t COUNTS[HQ_SKINS] = {0, 6, 16};
    // The seed depends on the skin alone, so a skin looks the same whenever it is drawn. The roots
    // share these dice, and a root put in between changes those after it.
    Dice dice(static_cast<uint32_t>(skin) + 300);
    std::vector<Vein> veins;
    for (const BroodRoot& root : roots.first(std::min(COUNTS[skin], roots.size())))
        GrowVein(veins, dice, root.place, root.angle, skin == 1 ? 5.0f : 9.0f, skin == 1 ? 46.0f : 64.0f, 3);
    DrawVeins(canvas, veins, 1.6f);
}

Canvas DrawHqRoom(int skin)
{
    const HqLook look(skin);
    Canvas canvas(WIDTH, HEIGHT);
    PaintWalls(canvas, look);
    PaintWindows(canvas, skin, look);
    // The order counts: skin 1 gets the first six, skin 2 all sixteen.
    constexpr BroodRoot ROOTS[] = {{{0, 600}, -0.7f}, {{712, 600}, -2.2f}, {{0, 75}, 0.5f}, {{712, 75}, 2.6f},
        {{400, 600}, -2.9f}, {{800, 258}, 2.9f}, {{130, 600}, -1.4f}, {{635, 600}, -1.3f}, {{0, 300}, 0.1f},
        {{390, 76}, 0.3f}, {{800, 600}, -2.4f}, {{250, 600}, -0.4f}, {{175, 0}, 1.8f}, {{712, 0}, 1.3f},
        {{131, 90}, 1.5f}, {{635, 90}, 1.6f}};
    PaintGrowth(canvas, skin, ROOTS);
    return canvas;
}

// Reaches three pixels beyond the place on every side and covers what was there, so it comes
// before words and signs.
void PaintGlass(Canvas& canvas, const ScreenRect& place, const HqLook& look)
{
    FillRect(canvas, Grown(place, 3), Mix(HQ_GLASS, look.box.line, 0.16f));
    FillRect(canvas, place, HQ_GLASS);
    const int height = place.Height();
    // Thin lines from 0.075 in the first row down to almost nothing in the last.
    for (int i = 0; i < height; i++) // lit a little from above
        FillRect(canvas, {place.left, place.right, place.top + i, place.top + i},
            Faded(look.box.line, 0.075f * (1 - static_cast<float>(i) / static_cast<float>(height))));
    const ScreenRect edge = Grown(place, 1);
    Frame(canvas, edge, Mix(HQ_GLASS, look.box.line, 0.5f));
    Frame(canvas, Grown(place, 3), Faded(BLACK, 0.7f));
    constexpr int CORNER = 8;
    // The corner marks are two pixels thick, on the edge and just outside it. With a place from
    // 100 to 199 they cover 98 to 105 and 194 to 201, and leave the dark outer frame at 97 and 202
    // alone.
    for (const int x : {edge.left - 1, edge.right + 2 - CORNER})
        for (const int y : {edge.top - 1, edge.bottom})
            FillRect(canvas, ScreenRect::Sized(x, y, CORNER, 2), look.box.line);
    for (const int x : {edge.left - 1, edge.right})
        for (const int y : {edge.top - 1, edge.bottom + 2 - CORNER})
            FillRect(canvas, ScreenRect::Sized(x, y, 2, CORNER), look.box.line);
}

// The dark is translucent, so the ground has to be painted before. The outline lies one pixel
// outside of the place.
void PaintWell(Canvas& canvas, const ScreenRect& place, const HqLook& look)
{
    FillRect(canvas, place, Faded(BLACK, 0.45f));
    Frame(canvas, Grown(place, 1), Mix(HQ_GLASS, look.box.line, 0.28f));
}

// Nothing in here makes a long text fit; the caller has to pick the size, as PaintHqButton does.
void PaintWords(
    Canvas& canvas, float middle, int baseline, std::string_view text, int pixels, const Colour& colour)
{
    const SmoothText words(text, pixels, 1);
    words.Draw(canvas, static_cast<int>(middle) - words.Width() / 2, baseline, colour, colour);
}

// The sign is drawn larger and then shrunk, which smooths its edges. Stroke, corner and scale are
// given in final pixels. Size 26 makes a canvas of 32, a scale of 1.625 and a stroke of 2; below
// 19.5 the stroke stays at 1.5.
void PaintArt(Canvas& canvas, const Spot& middle, float size, const LineArt& art, const Colour& colour)
{
    constexpr float UNITS = 16; // of signs
    // Room for strokes and rim that go beyond the sign's own square.
    constexpr int MARGIN = 3;
    const int side = static_cast<int>(size) + 2 * MARGIN;
    Canvas sign(side * LINE_ART_DETAIL, side * LINE_ART_DETAIL);
    DrawLineArt(sign, art,
        {.colour = colour,
            .stroke = std::max(1.5f, size / 13),
            .rim = 0.8f,
            .corner = {MARGIN, MARGIN},
            .scale = size / UNITS});
    canvas.DrawCanvas(sign.Shrunk(side, side), static_cast<int>(middle.x) - side / 2,
        static_cast<int>(middle.y) - side / 2);
}

Canvas DrawHqBar(int width, int height, int notch, const HqLook& look)
{
    Canvas canvas(width, height);
    canvas.Paint(
        [&](int x, int y)
        {
            // Close to 1 in the middle and to 0 at both edges. The half makes it even: with height
            // 8 the rows 3 and 4 both get 0.875, the rows 0 and 7 both 0.125.
            const float middle =
                1 - std::abs(2 * (static_cast<float>(y) + 0.5f) / static_cast<float>(height) - 1);
            const Colour lit = Mix(look.words, look.box.glint, 0.35f * middle);
            // The last column of every notch is dark, with notch 10 the columns 9, 19 and so on.
            // notch must not be 0.
            return Mix(HQ_GLASS, lit, x % notch == notch - 1 ? 0.25f : 0.5f + 0.5f * middle);
        });
    return canvas;
}

Canvas DrawHqCorner(int size, int corner, const HqLook& look)
{
    Canvas canvas(size, size);
    canvas.Paint(
        [&](int column, int row)
        {
            // Mirrors the pixel into the upper left corner, so one drawing serves four. Odd
            // corners are on the right, 2 and 3 at the bottom.
            const int x = corner % 2 == 0 ? column : size - 1 - column;
            const int y = corner / 2 == 0 ? row : size - 1 - row;
            // Size 24 gives 16 - x - y: a filled triangle with a bright slanted edge where x + y
            // is 15 or 16. Beyond it just the two outermost rows and columns are kept, as bright
            // arms, and the rest is transparent.
            const int depth = size * 2 / 3 - x - y;
            if (depth < 0 && x > 1 && y > 1)
                return Colour{0, 0, 0, 0};
            return depth < 2 ? look.box.line : Mix(HQ_GLASS, look.box.line, 0.22f);
        });
    return canvas;
}

// Shows a sign, a word, or the sign above the word, depending on what the face has. A face without
// a word goes to PaintArt even if its art is empty.
void PaintHqButton(
    Canvas& canvas, const ScreenRect& place, const HqFace& face, const HqLook& look, HqLight light)
{
    const bool lit = light != HqLight::Off;
    const bool pressed = light == HqLight::Pressed;
    const ScreenRect key = Grown(place, -1);
    FillRect(canvas, place, Mix(BLACK, look.box.line, 0.08f));
    for (int i = 0; i < key.Height(); i++)
    {
        const float down = static_cast<float>(i) / static_cast<float>(key.Height());
        // A lit key is bright above, from 0.42 down to 0.18. A pressed one is turned over, from
        // 0.16 to 0.46, and so looks sunken. Unlit it goes from 0.15 to 0.04.
        const float shine =
            lit ? (pressed ? 0.16f + 0.3f * down : 0.42f - 0.24f * down) : 0.15f - 0.11f * down;
        FillRect(canvas, {key.left, key.right, key.top + i, key.top + i},
            Mix(HQ_GLASS, lit ? look.words : look.box.line, shine));
    }
    Frame(canvas, key, lit ? look.words : Mix(HQ_GLASS, look.box.line, 0.52f));

    const Colour colour = lit ? Mix(look.words, {255, 255, 255}, 0.62f) : look.dim;
    const auto width = static_cast<float>(key.Width());
    const auto height = static_cast<float>(key.Height());
    const float shift = pressed ? 1 : 0;
    const Spot middle = {
        static_cast<float>(key.left) + width / 2 + shift, static_cast<float>(key.top) + height / 2 + shift};
    const bool hasArt = !face.art.strokes.empty() || !face.art.areas.empty();
    // The 44 keeps signs on large keys from growing further: a key of 60 by 50 gets 27 pixels, one
    // of 30 by 40 gets 18.6.
    if (face.word.empty())
        return PaintArt(canvas, middle, std::min({width, height, 44.0f}) * 0.62f, face.art, colour);

    int pixels = 15;
    // Shrinks the word until three pixels are free on either side, but not below 8. A word that is
    // still too long at 8 is painted as it is.
    while (pixels > 8 && SmoothText(face.word, pixels, 1).Width() > key.Width() - 6)
        pixels--;
    if (!hasArt)
        return PaintWords(
            canvas, middle.x, static_cast<int>(middle.y) + pixels * 3 / 8, face.word, pixels, colour);
    // With both, the sign is smaller and moves up to make room for the word. On a key 50 high it
    // rises by 6 pixels, and the baseline is 5 above the key's last row.
    const float size = std::min(width, height) * 0.46f;
    PaintArt(canvas, {middle.x, middle.y - height * 0.12f}, size, face.art, colour);
    PaintWords(canvas, middle.x, key.bottom - static_cast<int>(height * 0.1f), face.word, pixels, colour);
}
