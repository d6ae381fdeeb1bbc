/*
 * Runs each blitter for 32 random rounds in two pixel formats and compares whole pictures
 * afterwards. A case pairs a call through the blitter table with a model built from a generic loop
 * and a small function for one pixel. Both worlds are prepared from the same seed, so they start a
 * round alike, and anything drawn outside the intended area shows up as a difference too. The
 * format, the clip rectangle and the pitch are globals: the fixture sets the first before the
 * tables are built, and each round sets the other two.
 */
#include "display/PixelFormat.h"
#include "display/blit/BlitterTable.h"
#include "display/blit/SurfaceGeometry.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <functional>
#include <random>
#include <vector>

// Every blitter draws into one world while a slow model, which knows only x, y and colour channels, draws the
// same into another; the two must stay equal to the last pixel.
namespace
{
constexpr int KEY = TRANSPARENT_PIXEL;

struct Picture
{
    int width = 0;
    int height = 0;
    // Sized from the two members above, which must therefore stay declared before it: Picture{820,
    // 610} gets 500200 pixels, all zero.
    std::vector<uint16_t> pixels = std::vector<uint16_t>(size_t(width) * height);

    // The models use this checked access, the blitters get the bare pointer from From. The check
    // covers the whole vector, so an x beyond the row lands in the next row unnoticed.
    uint16_t& At(int x, int y) { return pixels.at(size_t(y) * width + x); }
    uint16_t* From(int x, int y) { return pixels.data() + size_t(y) * width + x; }
    int Pitch() const { return width * 2; }
    // Bytes from the end of a drawn row to the start of the next: with 50 of 820 pixels drawn,
    // 1540.
    int Modulo(int drawn) const { return (width - drawn) * 2; }
};

struct World
{
    // The large screen is drawn at column 3 and row 2, so it reaches to 803 by 602 and still
    // leaves a margin in which stray pixels would show.
    Picture surface{820, 610};
    Picture scratch{SCRATCH_WIDTH, SCRATCH_DEPTH};
    Picture playfield{PLAYFIELD_WIDTH, PLAYFIELD_DEPTH};

    // New in every round: a picture and a tile triangle of exactly their size, and where they are drawn.
    Picture sprite;
    std::vector<uint16_t> triangle;
    LightFactors light{};
    int sourceX = 0, sourceY = 0, width = 0, height = 0, x = 0, y = 0;
    int playfieldX = 0, playfieldY = 0;
};

struct Channels
{
    int red, green, blue;
};

int GreenMax()
{
    return g_PixelFormat.Is565() ? 63 : 31;
}

Channels Split(int pixel)
{
    // Works by division, so one formula serves both formats: in 565 red is pixel / 2048, in 555 it
    // is pixel / 1024. The final remainder drops the unused top bit of 555.
    const int greens = GreenMax() + 1;
    return {pixel / 32 / greens % 32, pixel / 32 % greens, pixel % 32};
}

uint16_t Join(Channels c)
{
    // The inverse of Split. Channels must be within their range, as a value too large would run
    // into the channel above.
    return (c.red * (GreenMax() + 1) + c.green) * 32 + c.blue;
}

template <class Function> uint16_t Each(int a, int b, Function f)
{
    const Channels p = Split(a), q = Split(b);
    return Join({f(p.red, q.red), f(p.green, q.green), f(p.blue, q.blue)});
}

// Must give the same result for the same seed, since it is called once for each world. The globals
// at its end are thus set twice, to equal values.
void PrepareRound(World& world, unsigned seed)
{
    std::mt19937 random(seed);
    const auto number = [&](int from, int to) { return from + int(random() % unsigned(to - from + 1)); };
    const auto pixel = [&]() -> uint16_t
    {
        const unsigned bits = random();
        // Three in eight pixels are the key and one in eight is black, because many blitters treat
        // these specially. One in eight keeps just the bits of 0x0821, the lowest of each channel
        // in 565, which makes pixels dark enough for the special case in AddLight.
        const int kind = bits >> 16 & 7;
        const uint16_t colour = bits & (g_PixelFormat.Is565() ? 0xFFFF : 0x7FFF);
        return kind < 3 ? KEY : kind == 3 ? 0 : kind == 4 ? colour & 0x0821 : colour;
    };
    const auto fill = [&](Picture& picture, int left, int top, int size)
    {
        for (int y = top; y < std::min(top + size, picture.height); y++)
            for (int x = left; x < std::min(left + size, picture.width); x++)
                picture.At(x, y) = pixel();
    };

    world.sprite = Picture{number(1, 50), number(1, 30)};
    fill(world.sprite, 0, 0, 50);
    // Places go up to 40 and sizes up to 50, so 90 pixels each way hold all that a round draws by
    // place and size. Whatever lies beyond keeps its content from earlier rounds.
    fill(world.surface, 0, 0, 90);
    fill(world.scratch, 0, 0, 90);
    // A half-diamond has rows of 2, 4 and so on up to 16 pixels and back to 2: 128 in all.
    world.triangle.resize(128);
    // One kind is all key and one a single colour, which random pixels would hardly ever produce
    // but the tile type depends on. The other two kinds are mixed.
    const int triangleKind = number(0, 3);
    for (uint16_t& tile : world.triangle)
        tile = triangleKind == 0 ? KEY : triangleKind == 1 ? 0x1234 : pixel();
    // Light is applied in eighths: 8 leaves a channel as it is, and 15 nearly doubles it, so the
    // upper limit gets tested as well.
    for (uint8_t& factor : world.light)
        factor = number(0, 15);

    // The part that is drawn starts inside the sprite and never leaves it, and it is at least one
    // pixel in size.
    world.sourceX = number(0, world.sprite.width - 1);
    world.sourceY = number(0, world.sprite.height - 1);
    world.width = number(1, world.sprite.width - world.sourceX);
    world.height = number(1, world.sprite.height - world.sourceY);
    world.x = number(0, 40);
    world.y = number(0, 40);
    // Places lie around either edge of the playfield, so pictures are cut at all four sides; at
    // -60 even the widest, of 50, is wholly outside.
    world.playfieldX = number(0, 1) ? number(-60, 10) : number(PLAYFIELD_WIDTH - 60, PLAYFIELD_WIDTH + 10);
    world.playfieldY = number(0, 1) ? number(-40, 10) : number(PLAYFIELD_DEPTH - 40, PLAYFIELD_DEPTH + 10);

    // Often smaller than the picture, so that opposite sides are cut at once.
    const int left = number(0, 50), top = number(0, 50);
    g_BlitClipRect = {left, top, left + number(1, 50), top + number(1, 40)};
    // The green area and the lines are passed no pitch, so this global has to fit the surface they
    // draw on.
    m_dwPrimaryPitch = world.surface.Pitch();
}

using Draw = std::function<void(World&)>;
struct BlitterCase
{
    const char* name;
    Draw blitter;
    Draw model;
};

template <class Blitter> Draw Area(Blitter BlitterTable::*slot)
{
    // The slot is looked up when the case runs, so the call goes to whatever the table holds for
    // the current format.
    return [slot](World& w)
    {
        (g_BlitterTable.*slot)(w.sprite.From(w.sourceX, w.sourceY), w.width, w.height,
            w.sprite.Modulo(w.width), w.surface.From(w.x, w.y), w.surface.Modulo(w.width));
    };
}

// change(sprite pixel, surface pixel) for the columns that the blitter is meant to reach.
template <class Change> Draw AreaModel(Change change, int columnGroup = 1)
{
    return [=](World& w)
    {
        // Columns that do not fill a group are left alone: with groups of 4 and a width of 11, 8
        // columns change and 3 keep their pixels.
        for (int y = 0; y < w.height; y++)
            for (int x = 0; x < w.width / columnGroup * columnGroup; x++)
            {
                uint16_t& to = w.surface.At(w.x + x, w.y + y);
                to = change(w.sprite.At(w.sourceX + x, w.sourceY + y), to);
            }
    };
}

// Since the two parts of green are compared separately, the result can be lighter than both
// pixels: in 565, greens of 15 (parts 1 and 7) and 16 (parts 2 and 0) give parts 2 and 7, which is
// 23.
uint16_t LighterOf(int a, int b)
{
    // Green is compared in the parts that lie in the two bytes of a pixel; red takes whatever stands above
    // it.
    const int red = g_PixelFormat.Is565() ? 2048 : 1024;
    int lighter = std::max(a / red, b / red) * red;
    for (const auto& [place, values] : {std::pair{256, red / 256}, {32, 8}, {1, 32}})
        lighter += std::max(a / place % values, b / place % values) * place;
    return lighter;
}

// Encodes the sprite and draws a part of it. Each row is a count of the words that follow, then
// its runs: a negative length for clear pixels, a positive one with the pixels behind it. Two
// clear and three opaque pixels become 6, -2, 0, 3 and the three pixels. Rows above the part are
// skipped here by the pointer, while columns to its left are skipped by the blitter.
void DrawRunLength(World& w)
{
    std::vector<uint16_t> words;
    size_t firstRow = 0;
    for (int y = 0; y < w.sprite.height; y++)
    {
        const size_t rowStart = words.size();
        // Kept as an index, because the vector may move its data while it grows.
        if (y == w.sourceY)
            firstRow = rowStart;
        words.push_back(0);
        for (int x = 0; x < w.sprite.width;)
        {
            const int start = x;
            const bool clear = w.sprite.At(x, y) == KEY;
            while (x < w.sprite.width && (w.sprite.At(x, y) == KEY) == clear)
                x++;
            words.push_back(clear ? start - x : x - start);
            if (clear)
                words.push_back(0); // an empty run, which must not end the row
            else
                words.insert(words.end(), w.sprite.From(start, y), w.sprite.From(start, y) + (x - start));
        }
        words[rowStart] = words.size() - rowStart - 1;
    }
    // Asks for a buffer that ends with the last word, so that a read beyond it does not land in
    // spare capacity.
    words.shrink_to_fit();
    g_BlitterTable.BlitCompressedSprite2BPP(words.data() + firstRow, w.sourceX, w.width, w.height,
        w.surface.From(w.x, w.y), w.surface.Modulo(w.width));
}

Draw Scratch(ScratchBlitter BlitterTable::*slot)
{
    // Both pictures are passed by their first pixel, together with the places in them, so the
    // cutting at the clip rectangle is left to the blitter.
    return [slot](World& w)
    {
        (g_BlitterTable.*slot)(w.scratch.From(0, 0), w.surface.From(0, 0), w.sourceX, w.sourceY, w.width,
            w.height, w.x, w.y, w.scratch.Pitch());
    };
}

Draw ScratchOnPlayfield(ScratchBlitter BlitterTable::*slot)
{
    // Here the place may be negative or past the far edge; the borders of the playfield limit the
    // drawing instead of the clip rectangle.
    return [slot](World& w)
    {
        (g_BlitterTable.*slot)(w.scratch.From(0, 0), w.playfield.From(0, 0), w.sourceX, w.sourceY, w.width,
            w.height, w.playfieldX, w.playfieldY, w.scratch.Pitch());
    };
}

// change(scratch pixel, surface pixel) for the opaque pixels that appear inside the clip rectangle.
template <class Change> Draw ScratchModel(Change change)
{
    return [=](World& w)
    {
        const ClipRect& clip = g_BlitClipRect;
        for (int y = 0; y < w.height; y++)
            for (int x = 0; x < w.width; x++)
            {
                const int toX = w.x + x, toY = w.y + y;
                // A reference, since many of these changes write to the scratch picture and merely
                // read the surface. Clipped pixels must stay unchanged on both sides.
                uint16_t& from = w.scratch.At(w.sourceX + x, w.sourceY + y);
                if (from != KEY && toX >= clip.left && toX < clip.right && toY >= clip.top &&
                    toY < clip.bottom)
                    change(from, w.surface.At(toX, toY));
            }
    };
}

template <class Change> Draw PlayfieldModel(Change change)
{
    return [=](World& w)
    {
        for (int y = 0; y < w.height; y++)
            for (int x = 0; x < w.width; x++)
            {
                const int toX = w.playfieldX + x, toY = w.playfieldY + y;
                uint16_t& from = w.scratch.At(w.sourceX + x, w.sourceY + y);
                if (from != KEY && toX >= 0 && toX < PLAYFIELD_WIDTH && toY >= 0 && toY < PLAYFIELD_DEPTH)
                    change(from, w.playfield.At(toX, toY));
            }
    };
}

void MoveToSurface(World& w)
{
    ScratchModel([](uint16_t& from, uint16_t& to) { to = from; })(w);
    // The whole rectangle is cleared, including the pixels that were clipped and never copied. It
    // has to come after the copy, which still needs them.
    for (int y = 0; y < w.height; y++)
        for (int x = 0; x < w.width; x++)
            w.scratch.At(w.sourceX + x, w.sourceY + y) = KEY;
}

int BrighterBySix(int pixel)
{
    const Channels c = Split(pixel);
    // Green has twice as many levels in 565, so 12 there is the same share as 6 in the other
    // channels.
    const int green = g_PixelFormat.Is565() ? 12 : 6;
    return pixel == KEY ? KEY
                        : Join({std::min(c.red + 6, 31), std::min(c.green + green, GreenMax()),
                              std::min(c.blue + 6, 31)});
}

// Adds the surface to a scratch pixel, with the lowest bit of each channel dropped. Blue of 20 and
// 14 makes 34: it is capped at 31 and the carry raises green by one. That cannot overflow, because
// the sum of green is even and the maximum odd.
void AddLight(uint16_t& from, const uint16_t& surface)
{
    if (surface == KEY)
        return;
    const Channels a = Split(from), b = Split(surface);
    const auto sum = [](int p, int q) { return p / 2 * 2 + q / 2 * 2; };
    const int red = sum(a.red, b.red), green = sum(a.green, b.green), blue = sum(a.blue, b.blue);
    // What a channel carries over stays in the lowest bit above it, which the sum leaves free.
    const int greenCarry = green > GreenMax(), blueCarry = blue > 31;
    // In 555 the carry of red goes into the unused top bit; in 565 nothing lies above red, so it
    // is lost.
    const uint16_t spare = !g_PixelFormat.Is565() && red > 31 ? 0x8000 : 0;
    // Judged by the scratch pixel alone: if every channel is below 2 it becomes transparent,
    // however bright the surface is.
    const bool dark = a.red < 2 && a.green < 2 && a.blue < 2;
    from = dark ? KEY
                : spare | Join({red > 31 ? 31 : red + greenCarry, greenCarry ? GreenMax() : green + blueCarry,
                              std::min(blue, 31)});
}

// The half of the diamond that is drawn. RIGHT has its flat side at column 0 and its point to the
// right, LEFT is the mirror image with the flat side at column 15.
enum Side
{
    LEFT,
    RIGHT
};

// change(tile pixel, pixel of the target, x, y) over a half-diamond at the round's place.
template <class Change> Draw TriangleModel(Side side, Picture World::*target, Change change)
{
    return [=](World& w)
    {
        // Tiles hold just the pixels inside the shape, row by row, so this counter advances for
        // those and not for the rest of the 16 by 15 box.
        int stored = 0;
        for (int y = 0; y < 15; y++)
            for (int x = 0; x < 16; x++)
            {
                // Columns count in pairs, as each row is two pixels wider than the one before up
                // to the middle: row 3 holds columns 0 to 7 on the right side, row 7 all 16.
                const int fromFlatSide = (side == RIGHT ? x : 15 - x) / 2;
                if (fromFlatSide <= y && fromFlatSide <= 14 - y)
                    change(w, w.triangle[stored++], (w.*target).At(w.x + x, w.y + y), x, y);
            }
    };
}

template <class Blitter> Draw TriangleOn(Picture World::*target, Blitter BlitterTable::*slot)
{
    return [=](World& w)
    {
        uint16_t* const box = (w.*target).From(w.x, w.y);
        // The type of the slot decides which arguments the blitter takes. Of these kinds, the last
        // alone is told the pitch of its target.
        if constexpr (std::is_same_v<Blitter, TriangleBlitter>)
            (g_BlitterTable.*slot)(w.triangle.data(), box);
        else if constexpr (std::is_same_v<Blitter, ClearTriangleBlitter>)
            (g_BlitterTable.*slot)(box);
        else if constexpr (std::is_same_v<Blitter, LitTriangleBlitter>)
            (g_BlitterTable.*slot)(w.triangle.data(), box, w.light);
        else if constexpr (std::is_same_v<Blitter, RelightTriangleBlitter>)
            (g_BlitterTable.*slot)(box, w.light);
        else
            (g_BlitterTable.*slot)(w.triangle.data(), box, (w.*target).Pitch());
    };
}

uint16_t Relit(const World& w, Side side, int pixel, int x, int y)
{
    // One digit for each pixel of the right half, naming which of three triples of light factors
    // applies. The left half uses the same table turned by half a circle, so its last row reads
    // the first string backwards.
    static const char* const CLASSES[15] = {"31", "1323", "213132", "13232321", "3231313231", "132323232323",
        "21313131321231", "1323132313232322", "21312131213232", "132313131321", "3231212121", "13131213",
        "312123", "2312", "11"};
    const int triple = (side == RIGHT ? CLASSES[y][x] : CLASSES[14 - y][15 - x]) - '1';
    const Channels c = Split(pixel);
    const uint8_t* factors = &w.light[triple * 3];
    // With a factor of 12, a red of 20 becomes 30; with 15 it would be 37 and is held at 31.
    return Join({std::min(c.red * factors[0] / 8, 31), std::min(c.green * factors[1] / 8, GreenMax()),
        std::min(c.blue * factors[2] / 8, 31)});
}

Draw KeyedTriangle(Side side)
{
    return TriangleModel(side, &World::playfield,
        [](World&, int tile, uint16_t& to, int, int)
        {
            if (tile != KEY)
                to = tile;
        });
}

Draw LitTriangle(Side side)
{
    return TriangleModel(side, &World::playfield,
        [side](World& w, int tile, uint16_t& to, int x, int y)
        {
            if (tile != KEY)
                to = Relit(w, side, tile, x, y);
        });
}

Draw RelitTriangle(Side side)
{
    return TriangleModel(side, &World::scratch,
        [side](World& w, int, uint16_t& to, int x, int y)
        {
            // The scratch pixel is both source and target here, and the tile plays no part.
            // Transparent pixels stay transparent instead of being lit into a colour.
            if (to != KEY)
                to = Relit(w, side, to, x, y);
        });
}

Draw HiddenTriangle(Side side, bool always = false)
{
    return TriangleModel(side, &World::scratch,
        [always](World&, int tile, uint16_t& to, int, int)
        {
            // Cuts the opaque shape of the tile out of the scratch picture, or the whole
            // half-diamond if always is set.
            if (always || tile != KEY)
                to = KEY;
        });
}

enum Ghost
{
    GOOD,
    BAD
};

Draw GhostTriangle(Side side, Ghost ghost)
{
    return TriangleModel(side, &World::scratch,
        [ghost](World&, int tile, uint16_t& to, int x, int y)
        {
            if (tile == KEY || to == KEY)
                return;
            // The tile's colour replaces the scratch pixel at half brightness. Halved, the tinted
            // channel fits into the bits that are then set, so it always ends at 15, or at 31 for
            // green in 565.
            Channels c = Split(tile);
            c = {c.red / 2, c.green / 2, c.blue / 2};
            if (ghost == GOOD)
                c.green |= GreenMax() / 2;
            else
                c.red |= 15;
            // Every other pixel becomes transparent like a chessboard. The pattern is counted from
            // the corner of the triangle's box, so it moves with the triangle.
            to = (x + y) % 2 == 0 ? KEY : Join(c);
        });
}

Draw SolidGhostTriangle(Side side, Ghost ghost)
{
    return TriangleModel(side, &World::scratch,
        [ghost](World&, int tile, uint16_t& to, int, int)
        {
            if (tile == KEY || to == KEY)
                return;
            Channels c = Split(tile);
            c = {c.red / 2, c.green / 2, c.blue / 2};
            // No limit is needed: the most a channel can reach is 15 + 7 = 22, or 31 + 15 = 46 for
            // green in 565.
            if (ghost == GOOD)
                c.green += GreenMax() / 4;
            else
                c.red += 7;
            // The lowest bit of each channel is dropped after the tint: a red of 20 gives 10 + 7 =
            // 17 and ends as 16.
            to = Join({c.red / 2 * 2, c.green / 2 * 2, c.blue / 2 * 2});
        });
}

Draw Line(LineBlitter BlitterTable::*slot)
{
    return [slot](World& w)
    {
        g_BlitterTable.SetDottedLineColour2BPP(7, 238, 0, 250, 101, 99);
        (g_BlitterTable.*slot)(w.surface.From(w.x, w.y), w.width);
    };
}

Draw PlainLine(int stepX, uint16_t colour)
{
    return [=](World& w)
    {
        // stepX is 1 for a horizontal line and 0 for a vertical one, where i * (1 - stepX) moves
        // down instead.
        for (int i = 0; i < w.width; i++)
            w.surface.At(w.x + i * stepX, w.y + i * (1 - stepX)) = colour;
    };
}

// Each call moves the dashes on by one pixel.
Draw DottedLine(int stepX, int move)
{
    return [=, calls = 0](World& w) mutable
    {
        // Counted before drawing, so even the first call is shifted by one pixel. After 32 rounds
        // the dashes have moved by two full periods of 16 and stand as at the start, which fits a
        // count that begins anew in each test.
        calls++;
        for (int i = 0; i < w.width; i++)
        {
            // Dashes are 8 pixels long. 1600 is a multiple of the period, so it changes nothing
            // but keeps the sum positive when the dashes move backwards.
            const bool first = (i + 1600 + calls * move) / 8 % 2 == 0;
            // The colours set in Line, cut down to the bits of each channel: a green of 238 is 59
            // in 565 and 29 in 555.
            const Channels colour = first ? Channels{0, GreenMax() == 63 ? 59 : 29, 0}
                                          : Channels{31, GreenMax() == 63 ? 25 : 12, 12};
            w.surface.At(w.x + i * stepX, w.y + i * (1 - stepX)) = Join(colour);
        }
    };
}

Draw Screen(ScreenBlitter BlitterTable::*slot, int width)
{
    // The size is part of the blitter itself; it gets just the two modulos, which must be worked
    // out for that same width.
    return [=](World& w)
    {
        (g_BlitterTable.*slot)(w.playfield.From(w.x, w.y), w.playfield.Modulo(width), w.surface.From(3, 2),
            w.surface.Modulo(width));
    };
}

Draw ScreenModel(int width, int height)
{
    return [=](World& w)
    {
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
                w.surface.At(3 + x, 2 + y) = w.playfield.At(w.x + x, w.y + y);
    };
}

// Each value is halved before the sum, so two odd ones lose a level: 31 and 31 give 30.
const auto halfAndHalf = [](int p, int q) { return p / 2 + q / 2; };

std::vector<BlitterCase> BlitterCases()
{
    using T = BlitterTable;
    const auto keyed = [](int s, int d) { return s == KEY ? d : s; };
    const auto copy = [](int s, int) { return s; };
    // Black in the sprite leaves the surface alone instead of being compared with it.
    const auto light = [](int s, int d) { return s == 0 ? d : int(LighterOf(s, d)); };
    return {
        {"green area",
            [](World& w)
            { g_BlitterTable.BlitGreenArea2BPP(w.surface.From(0, 0), w.x, w.y, w.width, w.height); },
            AreaModel(
                [](int, int d) {
                    // Keeps the green of the surface and drops the rest. The sprite plays no part,
                    // and columns are handled in groups of four.
                    return Join({0, Split(d).green, 0});
                },
                4)},
        {"horizontal line", Line(&T::BlitHorizontalLine2BPP), PlainLine(1, 0x5959)},
        {"dots to the right", Line(&T::BlitHorizontalRightDottedLine2BPP), DottedLine(1, -1)},
        {"dots to the left", Line(&T::BlitHorizontalLeftDottedLine2BPP), DottedLine(1, 1)},
        {"dots up", Line(&T::BlitVerticalUpDottedLine2BPP), DottedLine(0, 1)},
        {"dots down", Line(&T::BlitVerticalDownDottedLine2BPP), DottedLine(0, -1)},
        {"vertical line", Line(&T::BlitVerticalLine2BPP), PlainLine(0, 0x0059)},
        {"area", Area(&T::BlitArea2BPP), AreaModel(copy, 2)},
        {"small screen", Screen(&T::Blit640x480Screen2BPP, 640), ScreenModel(640, 480)},
        {"large screen", Screen(&T::Blit800x600Screen2BPP, 800), ScreenModel(800, 600)},
        {"dark area",
            [](World& w) {
                g_BlitterTable.BlitDarkArea2BPP(
                    w.surface.From(w.x, w.y), w.width, w.height, w.surface.Modulo(w.width));
            },
            AreaModel([](int, int d) { return Each(d, 0, [](int c, int) { return c / 4; }); }, 4)},

        {"scratch over, 25 %", Scratch(&T::BlitAreaMaskClear25Trans2BPP),
            ScratchModel(
                [](uint16_t& s, int d) { s = Each(s, d, [](int p, int q) { return p / 2 + q / 4; }); })},
        {"scratch over, 50 %", Scratch(&T::BlitAreaMaskClear50Trans2BPP),
            ScratchModel([](uint16_t& s, int d) { s = Each(s, d, halfAndHalf); })},
        {"scratch over, 75 %", Scratch(&T::BlitAreaMaskClear75Trans2BPP),
            ScratchModel(
                [](uint16_t& s, int d) { s = Each(s, d, [](int p, int q) { return p / 4 + q / 2; }); })},
        {"scratch brightens", Scratch(&T::BlitAreaMaskClearLight2BPP),
            ScratchModel([](uint16_t& s, int d) { s = BrighterBySix(d); })},
        {"scratch darkens", Scratch(&T::BlitAreaMaskClearDark2BPP),
            ScratchModel([](uint16_t& s, int d)
                { s = d == KEY ? KEY : Each(d, 0, [](int c, int) { return c * 3 / 4; }); })},
        {"scratch to surface", Scratch(&T::BlitAreaMaskClear2BPP), MoveToSurface},
        {"scratch to playfield", ScratchOnPlayfield(&T::BlitAreaMaskPlayfield2BPP),
            PlayfieldModel([](int s, uint16_t& d) { d = s; })},
        {"scratch over playfield", ScratchOnPlayfield(&T::BlitAreaMaskPlayfieldTrans2BPP),
            PlayfieldModel([](uint16_t& s, int d) { s = Each(s, d, halfAndHalf); })},
        {"scratch adds light", Scratch(&T::BlitAreaMaskClearDynamic2BPP), ScratchModel(AddLight)},

        {"sprite", Area(&T::BlitSprite2BPP), AreaModel(keyed)},
        {"sprite without key", Area(&T::BlitSpriteNT2BPP), AreaModel(copy)},
        {"translucent sprite", Area(&T::BlitSpriteTrans2BPP),
            AreaModel([](int s, int d) { return s == KEY ? d : int(Each(s, d, halfAndHalf)); })},
        {"lightening sprite", Area(&T::BlitSpriteLighten16Bit2BPP), AreaModel(light)},
        {"masked lightening sprite",
            [](World& w)
            {
                // The mask clears blue and also bits 10 and 15. It applies to the finished pixel,
                // so the surface loses those bits as well, except where the sprite is black.
                g_BlitterTable.BlitSpriteHilightLighten2BPP(w.sprite.From(w.sourceX, w.sourceY), w.width,
                    w.height, w.sprite.Modulo(w.width), w.surface.From(w.x, w.y), w.surface.Modulo(w.width),
                    0x7BE0);
            },
            AreaModel([](int s, int d) { return s == 0 ? d : LighterOf(s, d) & 0x7BE0; })},
        {"run-length sprite", DrawRunLength, AreaModel(keyed)},

        {"left triangle", TriangleOn(&World::playfield, &T::BlitLeftTriangle2BPP), KeyedTriangle(LEFT)},
        {"right triangle", TriangleOn(&World::playfield, &T::BlitRightTriangle2BPP), KeyedTriangle(RIGHT)},
        {"clear left", TriangleOn(&World::scratch, &T::BlitClearLeftTriangle2BPP),
            HiddenTriangle(LEFT, true)},
        {"clear right", TriangleOn(&World::scratch, &T::BlitClearRightTriangle2BPP),
            HiddenTriangle(RIGHT, true)},
        {"mask left", TriangleOn(&World::scratch, &T::BlitLeftMaskTriangle2BPP), HiddenTriangle(LEFT)},
        {"mask right", TriangleOn(&World::scratch, &T::BlitRightMaskTriangle2BPP), HiddenTriangle(RIGHT)},
        {"lit left", TriangleOn(&World::playfield, &T::BlitRGBMixLeftTriangle2BPP), LitTriangle(LEFT)},
        {"lit right", TriangleOn(&World::playfield, &T::BlitRGBMixRightTriangle2BPP), LitTriangle(RIGHT)},
        {"relit left", TriangleOn(&World::scratch, &T::BlitRGBMixLeftTriangleOffScreen2BPP),
            RelitTriangle(LEFT)},
        {"relit right", TriangleOn(&World::scratch, &T::BlitRGBMixRightTriangleOffScreen2BPP),
            RelitTriangle(RIGHT)},
        {"green ghost left", TriangleOn(&World::scratch, &T::BlitLeftMaskTriangleGood2BPP),
            GhostTriangle(LEFT, GOOD)},
        {"green ghost right", TriangleOn(&World::scratch, &T::BlitRightMaskTriangleGood2BPP),
            GhostTriangle(RIGHT, GOOD)},
        {"red ghost left", TriangleOn(&World::scratch, &T::BlitLeftMaskTriangleBad2BPP),
            GhostTriangle(LEFT, BAD)},
        {"red ghost right", TriangleOn(&World::scratch, &T::BlitRightMaskTriangleBad2BPP),
            GhostTriangle(RIGHT, BAD)},
        {"solid green left", TriangleOn(&World::scratch, &T::BlitLeftMaskSolidTriangleGood2BPP),
            SolidGhostTriangle(LEFT, GOOD)},
        {"solid green right", TriangleOn(&World::scratch, &T::BlitRightMaskSolidTriangleGood2BPP),
            SolidGhostTriangle(RIGHT, GOOD)},
        {"solid red left", TriangleOn(&World::scratch, &T::BlitLeftMaskSolidTriangleBad2BPP),
            SolidGhostTriangle(LEFT, BAD)},
        {"solid red right", TriangleOn(&World::scratch, &T::BlitRightMaskSolidTriangleBad2BPP),
            SolidGhostTriangle(RIGHT, BAD)},
        {"tile type",
            [](World& w) { w.surface.At(0, 0) = g_BlitterTable.CalculateTileType2BPP(w.triangle.data()); },
            [](World& w)
            {
                // The answer is 2 for a tile that is all key, 1 for one without any and 0 for a
                // mixture. It is stored as a surface pixel so that the ordinary comparison checks
                // it.
                const size_t clear = std::count(w.triangle.begin(), w.triangle.end(), KEY);
                w.surface.At(0, 0) = clear == w.triangle.size() ? 2 : clear == 0 ? 1 : 0;
            }},
    };
}

class Blitters : public testing::TestWithParam<bool>
{
protected:
    void SetUp() override
    {
        // The plain call stands for the 565 layout, the masks for 555. The tables are rebuilt
        // after the format has changed, here and in TearDown, which leaves the usual format to the
        // tests that follow.
        if (GetParam())
            ReadPixelFormat();
        else
            ReadPixelFormat(Pixel555::RED_MASK, Pixel555::GREEN_MASK, Pixel555::BLUE_MASK);
        BuildColourTables();
        FillBlitterTable();
    }
    void TearDown() override
    {
        ReadPixelFormat();
        BuildColourTables();
        FillBlitterTable();
    }
};

TEST_P(Blitters, AgreeWithAModelOfSinglePixels)
{
    World drawn;
    // The product wraps at 32 bits and the shift leaves 15 of them, so the pixels look random and
    // fit both formats. The copy for the model is made after this.
    for (uint32_t i = 0; i < drawn.playfield.pixels.size(); i++)
        drawn.playfield.pixels[i] = i * 2654435761u >> 17;
    World expected = drawn;
    // The seed runs on through all cases, so a case added in the middle gives the later ones other
    // rounds.
    unsigned seed = 1;
    for (const BlitterCase& blitter : BlitterCases())
    {
        for (int round = 0; round < 32; round++, seed++)
        {
            PrepareRound(drawn, seed);
            PrepareRound(expected, seed);
            blitter.blitter(drawn);
            blitter.model(expected);
            // The test ends at the first difference: the pictures are only partly refilled, so
            // later rounds would fail for the same stray pixel.
            ASSERT_TRUE(drawn.surface.pixels == expected.surface.pixels)
                << blitter.name << ", round " << round;
            ASSERT_TRUE(drawn.scratch.pixels == expected.scratch.pixels)
                << blitter.name << ", round " << round;
        }
        // It is large, and nothing but the blitters writes to it: once after all rounds will do.
        ASSERT_TRUE(drawn.playfield.pixels == expected.playfield.pixels) << blitter.name;
    }
}

INSTANTIATE_TEST_SUITE_P(Formats, Blitters, testing::Bool(),
    [](const auto& format) { return format.param ? "Pixel565" : "Pixel555"; });
} // namespace
