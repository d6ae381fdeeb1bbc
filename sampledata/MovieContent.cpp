/*
 * Draws and scores three short films from one painted scene. BuildScene gives each pixel a
 * material, a brightness and the time at which the glow arrives; ColourAt turns that into a
 * palette index for any moment, so frames do not depend on each other. BuildPalette must use the
 * same runs of materials as ColourAt. Picture and sound share TITLE_AT, which keeps the chord
 * together with the turning point of each film. AddMovies builds the scene once and renders it for
 * all three endings.
 */
#include "AviFilm.h"
#include "Contents.h"
#include "DataSet.h"
#include "Noise.h"
#include "TitleLetters.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

// The film before the title page: something glows between the houses of a sleeping city and spreads over the
// sky, until it spells the game's name. A war that is won ends with the glow gone and the windows lit again,
// a lost one with a sky that burns.
namespace
{

constexpr int WIDTH = 640;
constexpr int HEIGHT = 480;
constexpr int FRAMES_PER_SECOND = 15;
constexpr float SECONDS = 9.0f;
constexpr float TITLE_AT = 4.6f;
constexpr float FADE_AT = 8.2f;

// Each material has a run of the palette, from unlit to fully in the glow.
struct Material
{
    uint8_t first;
    uint8_t levels;
    uint32_t colours[4]; // evenly spaced along the run
};
// The runs lie end to end and fill the 256 entries exactly, from 0 to 111 for the sky up to 208 to
// 255 for letters. Whoever lengthens one must move those behind it.
constexpr Material SKY = {0, 112, {0x050714, 0x0F2A38, 0x2F8A4A, 0xC8F06A}};
constexpr Material FAR_HOUSE = {112, 40, {0x0A0D1C, 0x0C1C26, 0x124030, 0x1F6A3C}};
constexpr Material NEAR_HOUSE = {152, 32, {0x030409, 0x040A0D, 0x081C16, 0x0E3020}};
// Level 0 is the lit window: the glow first dims it and then turns it green.
constexpr Material WINDOW = {184, 24, {0xE8B860, 0x5A4A28, 0x2A7040, 0x70D060}};
constexpr Material LETTER = {208, 48, {0x0B2418, 0x3C9A48, 0xB8F080, 0xF8FFE0}};

enum class Film
{
    Opening,
    Won,
    Lost
};

struct Pixel
{
    const Material* material = &SKY;
    float base = 0.0f;    // how light it is before anything happens, 0 to 1
    float glow = 0.0f;    // how much the glow adds in the end
    float arrival = 0.0f; // when the glow gets there, in seconds
    float letter = 0.0f;  // 1 in the middle of a stroke of the title, 0 outside
    float halo = 0.0f;
};

// Clamps first, so callers may pass times before the start or after the end of a change and get 0
// or 1.
float Smooth(float t)
{
    t = std::clamp(t, 0.0f, 1.0f);
    return t * t * (3.0f - 2.0f * t);
}

float Noise(float x, float y)
{
    const int left = static_cast<int>(std::floor(x));
    const int top = static_cast<int>(std::floor(y));
    // Smoothing the fractions flattens the slope at whole coordinates, which hides the grid of the
    // noise.
    const float u = Smooth(x - static_cast<float>(left));
    const float v = Smooth(y - static_cast<float>(top));
    return std::lerp(std::lerp(PlaceNoise(left, top), PlaceNoise(left + 1, top), u),
        std::lerp(PlaceNoise(left, top + 1), PlaceNoise(left + 1, top + 1), u), v);
}

float DistanceToTitle(float x, float y)
{
    constexpr float UNIT = 11.0f;
    constexpr float ADVANCE = 68.0f;
    // Centres eight letters, 7 advances and a last letter 4 units wide: 476 + 44 pixels leave 60
    // on either side.
    constexpr Spot ORIGIN = {(WIDTH - 7 * ADVANCE - 4 * UNIT) / 2, 118.0f};
    float nearest = 1000.0f;
    for (const TitleStroke& stroke : TITLE_STROKES)
    {
        const float left = ORIGIN.x + static_cast<float>(stroke.letter) * ADVANCE;
        const Spot from = {left + stroke.from.x * UNIT, ORIGIN.y + stroke.from.y * UNIT};
        const Spot along = {(stroke.to.x - stroke.from.x) * UNIT, (stroke.to.y - stroke.from.y) * UNIT};
        // Projects the point onto the stroke, 0 at one end and 1 at the other. The squared length
        // is the divisor, so a stroke must have two different ends.
        const float part =
            ((x - from.x) * along.x + (y - from.y) * along.y) / (along.x * along.x + along.y * along.y);
        const float t = std::clamp(part, 0.0f, 1.0f);
        nearest = std::min(nearest, std::hypot(x - from.x - along.x * t, y - from.y - along.y * t));
    }
    return nearest;
}

// Where a row of houses stands, and behind which of its windows somebody is awake.
struct HouseRow
{
    const Material* material;
    int seed;
    int width;
    int lowest, highest;
    float awake;
};

void BuildHouses(std::vector<Pixel>& pixels, const HouseRow& row)
{
    int left = -10;
    for (int house = 0; left < WIDTH; ++house)
    {
        // A noise of 0.5 in the far row gives a house 26 + 26 = 52 pixels wide and 90 + 62 = 152
        // high.
        const int width = row.width / 2 + static_cast<int>(PlaceNoise(house, row.seed) * row.width);
        const int height = row.lowest + static_cast<int>(PlaceNoise(house, row.seed + 1) *
                                                         static_cast<float>(row.highest - row.lowest));
        const bool mast = PlaceNoise(house, row.seed + 2) > 0.7f;
        const int top = HEIGHT - height;
        for (int y = top - (mast ? 26 : 0); y < HEIGHT; ++y)
            for (int x = std::max(left, 0); x < std::min(left + width, WIDTH); ++x)
            {
                // Above the roof only the middle column is drawn, as a mast 26 pixels high.
                if (y < top && std::abs(x - left - width / 2) > 0)
                    continue;
                // Only material and base are replaced. Glow, arrival, letter and halo stay those
                // of the sky behind, so houses light up along with it and the title can cross
                // them.
                Pixel& pixel = pixels[static_cast<size_t>(y) * WIDTH + x];
                pixel.material = row.material;
                pixel.base = 0.0f;
                const int inX = (x - left) % 9;
                const int inY = (y - top) % 12;
                // In cells of 9 by 12 pixels a window takes 4 by 5. The margins keep windows off
                // the edges of the house.
                const bool isWindow = y > top + 4 && x > left + 3 && x < left + width - 4 && inX >= 3 &&
                                      inX < 7 && inY >= 5 && inY < 10;
                // The noise is taken for the cell, not the pixel, so that a window is lit or dark
                // as a whole.
                if (isWindow &&
                    PlaceNoise((x - left) / 9 + house * 31, (y - top) / 12 + row.seed) < row.awake)
                    pixel.material = &WINDOW;
            }
        left += width;
    }
}

std::vector<Pixel> BuildScene()
{
    constexpr Spot NESTS[] = {{150, 400}, {395, 430}, {560, 390}};
    std::vector<Pixel> pixels(static_cast<size_t>(WIDTH) * HEIGHT);
    for (int y = 0; y < HEIGHT; ++y)
        for (int x = 0; x < WIDTH; ++x)
        {
            Pixel& pixel = pixels[static_cast<size_t>(y) * WIDTH + x];
            const auto fx = static_cast<float>(x);
            const auto fy = static_cast<float>(y);
            pixel.base = 0.22f * Smooth(fy / HEIGHT);
            // Stars. Their brightness takes the noise with the coordinates swapped, as the value
            // just tested is above 0.9992 for all of them.
            if (PlaceNoise(x, y) > 0.9992f && y < 330)
                pixel.base = 0.35f + 0.5f * PlaceNoise(y, x);

            // Stretched upwards, so that it climbs like smoke.
            const float cloud = 0.6f * Noise(fx / 46, fy / 90) + 0.3f * Noise(fx / 19, fy / 40) +
                                0.1f * Noise(fx / 8, fy / 14);
            float distance = 1000.0f;
            float late = 0.0f;
            for (const Spot& nest : NESTS)
            {
                // Heights count for less, so the glow climbs faster than it spreads sideways. Each
                // further nest starts 70 behind the one before, which is 0.7 seconds in the
                // arrival below.
                const float d = std::hypot(fx - nest.x, (fy - nest.y) * 0.8f) + late;
                distance = std::min(distance, d);
                late += 70.0f;
            }
            // A distance of 200 with a cloud of 0.5 is reached after 2 + 0.7 = 2.7 seconds, and
            // gets a glow of about 0.38.
            pixel.arrival = distance / 100.0f + 1.4f * cloud;
            pixel.glow = std::max(0.12f, 0.95f - distance / 420.0f) * (0.35f + 0.9f * cloud);

            // Spares the other rows the search through all strokes. If the title is moved or
            // enlarged, these bounds must follow.
            if (y > 90 && y < 220)
            {
                const float d = DistanceToTitle(fx, fy);
                // Full within 2 pixels of the stroke's line and gone at 7; the halo reaches out to
                // 26.
                pixel.letter = std::clamp((7.0f - d) / 5.0f, 0.0f, 1.0f);
                pixel.halo = 0.35f * std::max(0.0f, 1.0f - d / 26.0f);
            }
        }
    // The far row comes first, so that the near one covers it.
    BuildHouses(pixels, {&FAR_HOUSE, 11, 52, 90, 215, 0.16f});
    BuildHouses(pixels, {&NEAR_HOUSE, 47, 88, 40, 120, 0.10f});
    return pixels;
}

uint8_t ColourAt(Film film, const Pixel& pixel, float x, float seconds)
{
    const Material* material = pixel.material;
    // After a victory the glow's clock runs backwards, from 6.44 at the start to 0 at TITLE_AT:
    // what was reached last is freed first.
    const float spread = film == Film::Won ? 1.4f * (TITLE_AT - seconds) : seconds;
    float light = pixel.base + pixel.glow * Smooth((spread - pixel.arrival) / 1.8f);
    if (film == Film::Lost)
        light += (0.1f + 0.5f * pixel.glow) * Smooth((seconds - TITLE_AT) / 2.5f);
    // The name appears from left to right: the left edge changes from 4.6 to 5.3 seconds, the
    // right edge a second later.
    const float title = film == Film::Lost ? 0.0f : Smooth((seconds - TITLE_AT - x / WIDTH) / 0.7f);
    if (pixel.letter > 0.0f && title > 0.0f)
    {
        material = &LETTER;
        // Replaces the light instead of adding to it, since the run of the letters has its own
        // dark end to rise from.
        light = pixel.letter * title;
    }
    else
        light += pixel.halo * title;
    // The highest level is one less than the length of the run, so rounding cannot reach into the
    // next material: a full letter gives 208 + 47 = 255.
    const float level = std::clamp(light, 0.0f, 1.0f) * static_cast<float>(material->levels - 1);
    return static_cast<uint8_t>(material->first + static_cast<int>(level + 0.5f));
}

AviFilm::Palette BuildPalette()
{
    AviFilm::Palette palette{};
    for (const Material* material : {&SKY, &FAR_HOUSE, &NEAR_HOUSE, &WINDOW, &LETTER})
        for (int level = 0; level < material->levels; ++level)
        {
            const float place = 3.0f * static_cast<float>(level) / static_cast<float>(material->levels - 1);
            // The last level has place 3; capped at 2, it blends wholly to the fourth colour
            // instead of reading past it.
            const int from = std::min(static_cast<int>(place), 2);
            uint32_t colour = 0;
            for (const int shift : {16, 8, 0})
            {
                const auto a = static_cast<float>(material->colours[from] >> shift & 0xFF);
                const auto b = static_cast<float>(material->colours[from + 1] >> shift & 0xFF);
                colour |= static_cast<uint32_t>(std::lerp(a, b, place - static_cast<float>(from))) << shift;
            }
            palette[material->first + level] = colour;
        }
    return palette;
}

// A low hum that beats faster as the glow comes near, and a struck chord under the name.
std::vector<int16_t> BuildSound(Film film)
{
    constexpr int RATE = 22050;
    constexpr float TURN = 2.0f * std::numbers::pi_v<float>;
    std::vector<int16_t> sound(static_cast<size_t>(SECONDS * RATE));
    float wind = 0.0f;
    for (size_t i = 0; i < sound.size(); ++i)
    {
        const float t = static_cast<float>(i) / RATE;
        const float nearness = Smooth(t / TITLE_AT);
        const float swell = film == Film::Won ? 1.0f - nearness : nearness;
        // The two lowest tones are 0.7 Hz apart, which makes the hum swell and sink slowly by
        // itself.
        const float hum = std::sin(TURN * 55.0f * t) + 0.7f * std::sin(TURN * 55.7f * t) +
                          0.5f * std::sin(TURN * 82.4f * t) * swell +
                          0.3f * std::sin(TURN * 116.5f * t) * swell;
        // The square of the time speeds the beat up, from 0.8 a second at the start to about 1.9
        // at TITLE_AT.
        const float beat = 0.65f + 0.35f * std::sin(TURN * (0.8f * t + 0.12f * t * t));
        // Goes 4 percent of the way to a new random value with each sample, which takes the hiss
        // out of the noise. It carries over, so samples must be made in order.
        wind += 0.04f * (PlaceNoise(static_cast<int>(i), 5) * 2.0f - 1.0f - wind);
        float value = 0.14f * hum * beat * (0.3f + 0.7f * swell) + 0.9f * wind * swell;

        const float struck = t - TITLE_AT;
        if (struck > 0.0f)
            for (const float tone : {73.4f, 110.0f, 146.8f, 220.0f, 311.1f})
                value += 0.13f * std::exp(-struck * tone / 130.0f) * std::sin(TURN * tone * struck);
        value *= Smooth(t / 0.5f) * Smooth((SECONDS - t) / (SECONDS - FADE_AT));
        // Clamped before the conversion, as loud moments could otherwise leave the range of 16
        // bits.
        sound[i] = static_cast<int16_t>(std::clamp(value, -1.0f, 1.0f) * 30000.0f);
    }
    return sound;
}

} // namespace

void AddMovies(DataSet& set)
{
    const std::vector<Pixel> scene = BuildScene();
    const auto add = [&](Film kind, const char* path)
    {
        AviFilm film(WIDTH, HEIGHT, FRAMES_PER_SECOND, BuildPalette());
        std::vector<uint8_t> frame(scene.size());
        for (int i = 0; i < static_cast<int>(SECONDS * FRAMES_PER_SECOND); ++i)
        {
            const float seconds = static_cast<float>(i) / FRAMES_PER_SECOND;
            // The scene is stored row by row, so the remainder is the column, which the title's
            // sweep needs.
            for (size_t p = 0; p < scene.size(); ++p)
                frame[p] = ColourAt(kind, scene[p], static_cast<float>(p % WIDTH), seconds);
            film.AddFrame(frame);
        }
        set.AddLooseFile(path, film.Finish({BuildSound(kind)}));
    };
    add(Film::Opening, "data/FMV/logosinto.smk");
    add(Film::Won, "data/FMV/mix_win.smk");
    add(Film::Lost, "data/FMV/mix_losegame.smk");
}
