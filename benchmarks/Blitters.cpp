/*
 * Times the drawing routines held in g_BlitterTable against SDL2, or against memcpy for a whole
 * screen, on pictures made in memory. A Picture owns its pixels and can lend them to SDL as a
 * surface, so that both halves of a sprite pair start from the same figure. The benchmarks that
 * draw through the table call SetUpBlitters first. Sprites move on by NextPlace after every blit.
 */
#include "display/PixelFormat.h"
#include "display/blit/BlitterTable.h"
#include "display/blit/SurfaceGeometry.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <cstring>
#include <memory>
#include <vector>

// The game's own drawing beside SDL2's for the same picture, in 565 pixels on a 640 x 480 surface.
namespace
{
constexpr int SCREEN_WIDTH = 640;
constexpr int SCREEN_HEIGHT = 480;
constexpr int SPRITE = 96;

using SurfacePtr = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// Rows follow each other without padding, so a row is width * 2 bytes long.
struct Picture
{
    int width;
    int height;
    std::vector<uint16_t> pixels = std::vector<uint16_t>(size_t(width) * height);

    uint16_t* At(int x, int y) { return pixels.data() + size_t(y) * width + x; }
    // The surface borrows the pixels and SDL does not free them, so the picture has to outlive it;
    // callers declare the picture first.
    SurfacePtr AsSurface()
    {
        return {SDL_CreateRGBSurfaceWithFormatFrom(
                    pixels.data(), width, height, 16, width * 2, SDL_PIXELFORMAT_RGB565),
            SDL_FreeSurface};
    }
};

void SetUpBlitters()
{
    ReadPixelFormat();
    BuildColourTables();
    FillBlitterTable();
    SetPrimarySurfacePitch(SCREEN_WIDTH * 2);
}

// Something like a figure: a spoked wheel, so that rows hold several opaque and transparent runs.
Picture Figure(bool opaque)
{
    Picture figure{SPRITE, SPRITE};
    for (int y = 0; y < SPRITE; y++)
        for (int x = 0; x < SPRITE; x++)
        {
            // Distances are squared: the rim lies between 1200 and 2000, about 35 to 45 pixels
            // from the middle. Where dx and dy have opposite signs the remainder is never above
            // zero, so those quarters are filled; the others get stripes.
            const int dx = x - SPRITE / 2, dy = y - SPRITE / 2, distance = dx * dx + dy * dy;
            const bool inside = distance < 2000 && (distance > 1200 || dx * dy % 97 < 40);
            *figure.At(x, y) = inside || opaque ? uint16_t(x * 577 + y * 31) | 0x20 : TRANSPARENT_PIXEL;
        }
    return figure;
}

// Each row is a count of the words that follow, then runs: a negative word skips that many
// transparent pixels, a positive one is followed by that many pixels. Three clear pixels, two
// drawn ones A and B and one clear become 5, -3, 2, A, B, -1, with negative values in two's
// complement.
std::vector<uint16_t> RunLengthRows(Picture& picture)
{
    std::vector<uint16_t> words;
    for (int y = 0; y < picture.height; y++)
    {
        const size_t rowStart = words.size();
        words.push_back(0);
        for (int x = 0; x < picture.width;)
        {
            const int start = x;
            const bool clear = *picture.At(x, y) == TRANSPARENT_PIXEL;
            while (x < picture.width && (*picture.At(x, y) == TRANSPARENT_PIXEL) == clear)
                x++;
            words.push_back(clear ? start - x : x - start);
            if (!clear)
                words.insert(words.end(), picture.At(start, y), picture.At(start, y) + (x - start));
        }
        // The row is reached by index, since the insertions may have moved the words.
        words[rowStart] = words.size() - rowStart - 1;
    }
    return words;
}

// Sprites land on changing places, odd and even, as they do in the game.
int NextPlace(int place)
{
    // There are 384 places along the diagonal, so a sprite at 383 still ends above row 480. 37
    // shares no factor with 384, hence all of them are visited, and odd and even alternate even
    // across the wrap: 370 goes to 23.
    return (place + 37) % (SCREEN_HEIGHT - SPRITE);
}

void BlitWithSdl(benchmark::State& state, SDL_Surface* source)
{
    Picture screen{SCREEN_WIDTH, SCREEN_HEIGHT};
    const SurfacePtr target = screen.AsSurface();
    int place = 0;
    for (auto _ : state)
    {
        // SDL writes the clipped rectangle back, so each blit gets a fresh one; width and height
        // are ignored on the way in.
        SDL_Rect to{place, place, 0, 0};
        SDL_BlitSurface(source, nullptr, target.get(), &to);
        place = NextPlace(place);
    }
}

// The slot is a member pointer, looked up in the table at each call. The last argument leads from
// the end of a sprite row to the next screen row in bytes: (640 - 96) * 2 = 1088.
void BlitWithSlot(benchmark::State& state, Picture& source, AreaBlitter BlitterTable::*slot)
{
    Picture screen{SCREEN_WIDTH, SCREEN_HEIGHT};
    int place = 0;
    for (auto _ : state)
    {
        (g_BlitterTable.*slot)(source.pixels.data(), source.width, source.height, 0, screen.At(place, place),
            (SCREEN_WIDTH - source.width) * 2);
        benchmark::ClobberMemory();
        place = NextPlace(place);
    }
}

void KeyedSpriteOurs(benchmark::State& state)
{
    SetUpBlitters();
    Picture figure = Figure(false);
    BlitWithSlot(state, figure, &BlitterTable::BlitSprite2BPP);
}

void KeyedSpriteSdl(benchmark::State& state)
{
    Picture figure = Figure(false);
    const SurfacePtr source = figure.AsSurface();
    SDL_SetColorKey(source.get(), SDL_TRUE, TRANSPARENT_PIXEL);
    BlitWithSdl(state, source.get());
}

void RunLengthSpriteOurs(benchmark::State& state)
{
    SetUpBlitters();
    Picture figure = Figure(false), screen{SCREEN_WIDTH, SCREEN_HEIGHT};
    const std::vector<uint16_t> rows = RunLengthRows(figure);
    int place = 0;
    for (auto _ : state)
    {
        g_BlitterTable.BlitCompressedSprite2BPP(
            rows.data(), 0, SPRITE, SPRITE, screen.At(place, place), (SCREEN_WIDTH - SPRITE) * 2);
        benchmark::ClobberMemory();
        place = NextPlace(place);
    }
}

void RunLengthSpriteSdl(benchmark::State& state)
{
    Picture figure = Figure(false);
    const SurfacePtr source = figure.AsSurface();
    SDL_SetColorKey(source.get(), SDL_TRUE, TRANSPARENT_PIXEL);
    // SDL encodes the rows itself at the first blit after this, inside the timed loop, while
    // RunLengthRows does so before the loop.
    SDL_SetSurfaceRLE(source.get(), SDL_TRUE);
    BlitWithSdl(state, source.get());
}

void HalfBlendOurs(benchmark::State& state)
{
    SetUpBlitters();
    Picture figure = Figure(true);
    BlitWithSlot(state, figure, &BlitterTable::BlitSpriteTrans2BPP);
}

void HalfBlendSdl(benchmark::State& state)
{
    Picture figure = Figure(true);
    const SurfacePtr source = figure.AsSurface();
    SDL_SetSurfaceBlendMode(source.get(), SDL_BLENDMODE_BLEND);
    // 565 pixels carry no alpha, so this factor alone sets the blend: 128 / 255 is just over one
    // half.
    SDL_SetSurfaceAlphaMod(source.get(), 128);
    BlitWithSdl(state, source.get());
}

void ScreenCopyOurs(benchmark::State& state)
{
    SetUpBlitters();
    Picture from = {SCREEN_WIDTH, SCREEN_HEIGHT}, to = from;
    for (auto _ : state)
    {
        g_BlitterTable.Blit640x480Screen2BPP(from.pixels.data(), 0, to.pixels.data(), 0);
        benchmark::ClobberMemory();
    }
}

void ScreenCopyMemcpy(benchmark::State& state)
{
    Picture from = {SCREEN_WIDTH, SCREEN_HEIGHT}, to = from;
    for (auto _ : state)
    {
        std::memcpy(to.pixels.data(), from.pixels.data(), from.pixels.size() * 2);
        // Without this the compiler could drop copies that nobody reads.
        benchmark::ClobberMemory();
    }
}

void LitTriangleOurs(benchmark::State& state)
{
    SetUpBlitters();
    Picture playfield{PLAYFIELD_WIDTH, 512};
    const Picture tile{16, 8, std::vector<uint16_t>(128, 0x7BEF)};
    const LightFactors light{6, 7, 9, 6, 7, 9, 6, 7, 9};
    int place = 0;
    for (auto _ : state)
    {
        g_BlitterTable.BlitRGBMixRightTriangle2BPP(tile.pixels.data(), playfield.At(place, place), light);
        benchmark::ClobberMemory();
        place = NextPlace(place);
    }
}

void LitTriangleSdl(benchmark::State& state)
{
    Picture tile{16, 15, std::vector<uint16_t>(16 * 15, TRANSPARENT_PIXEL)};
    // Rows grow from 2 pixels to 16 in the middle and shrink again, which makes 2 * 64 = 128
    // pixels, as many as the 16 x 8 tile of the other half holds.
    for (int y = 0; y < 15; y++)
        std::fill_n(tile.At(0, y), 2 * std::min(y + 1, 15 - y), 0x7BEF);
    const SurfacePtr source = tile.AsSurface();
    SDL_SetColorKey(source.get(), SDL_TRUE, TRANSPARENT_PIXEL);
    SDL_SetSurfaceColorMod(source.get(), 192, 224, 255);
    BlitWithSdl(state, source.get());
}

BENCHMARK(KeyedSpriteOurs)->Name("Keyed sprite/ours");
BENCHMARK(KeyedSpriteSdl)->Name("Keyed sprite/SDL2");
BENCHMARK(RunLengthSpriteOurs)->Name("Run-length sprite/ours");
BENCHMARK(RunLengthSpriteSdl)->Name("Run-length sprite/SDL2");
BENCHMARK(HalfBlendOurs)->Name("50 % blend/ours");
BENCHMARK(HalfBlendSdl)->Name("50 % blend/SDL2");
BENCHMARK(ScreenCopyOurs)->Name("Whole-screen copy/ours");
BENCHMARK(ScreenCopyMemcpy)->Name("Whole-screen copy/memcpy");
BENCHMARK(LitTriangleOurs)->Name("Lit triangle/ours");
BENCHMARK(LitTriangleSdl)->Name("Lit triangle/SDL2");
} // namespace
