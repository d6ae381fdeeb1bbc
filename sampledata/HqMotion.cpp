/*
 * Draws the films at the rim of the headquarters and stores them frame by frame as numbered
 * pictures. Tank and steam run in a circle: time goes up in equal steps and stops one short of 1,
 * which would look like 0 again. Diaphragms and glands are drawn from one end of their movement to
 * the other, both ends included, to be played to and fro. The small ones are drawn four times as
 * large and then shrunk, which smooths their edges.
 */
#include "Contents.h"
#include "DataSet.h"
#include "HqArt.h"
#include "Noise.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <numbers>
#include <string>

// What moves at the rim of the headquarters. Each film joins its own beginning, or swings back.

namespace
{

constexpr float TURN = 2 * std::numbers::pi_v<float>;
const std::string FOLDER = "interface\\map screen\\";

// The pattern must hold exactly one place for a whole number; with %04d frame 7 becomes 0007. A
// name longer than 63 characters would be cut off.
void AddFrame(DataSet& set, const char* pattern, int number, const Canvas& canvas)
{
    char name[64];
    std::snprintf(name, sizeof name, pattern, number);
    set.AddPicture(FOLDER + name, canvas.ToPicture());
}

void AddTank(DataSet& set)
{
    // The last frame has the time 26/27, so the step back to frame 0 is as long as all others. The
    // numbers start at 0 here, but at 1 in the other films.
    constexpr int FRAMES = 27;
    for (int frame = 0; frame < FRAMES; frame++)
        AddFrame(
            set, "mapbubbles2\\bubbles%04d", frame, DrawTank(100, 87, static_cast<float>(frame) / FRAMES));
}

// Steam from the pipes that nobody mends any more.
void AddSmoke(DataSet& set, const char* pattern, int width, int pipes)
{
    constexpr int FRAMES = 14;
    constexpr int HEIGHT = 87;
    constexpr int PUFFS = 7;
    for (int frame = 0; frame < FRAMES; frame++)
    {
        const float time = static_cast<float>(frame) / FRAMES;
        Canvas canvas(width, HEIGHT);
        PaintGlass(canvas, {3, width - 4, 3, HEIGHT - 4}, HqLook(1));
        for (int pipe = 0; pipe < pipes; pipe++)
        {
            // Each pipe stands in the middle of its equal share of the width: for 116 and 3 pipes
            // at about 19, 58 and 97.
            const float x =
                static_cast<float>(width) * (static_cast<float>(pipe) + 0.5f) / static_cast<float>(pipes);
            for (int i = 0; i < PUFFS; i++)
            {
                // Spreads the puffs evenly over the way up and shifts them from pipe to pipe, so
                // that the pipes do not puff in step. As time grows by 1 over the film, each puff
                // comes back to its own age.
                const float age =
                    std::fmod((static_cast<float>(i) + static_cast<float>(pipe) * 0.4f) / PUFFS + time, 1.0f);
                const float radius = 4 + 14 * age;
                const float drift = 7 * age * std::sin(TURN * (age + 0.3f * static_cast<float>(pipe)));
                // Zero at both ends of the way, so the leap from the top back to the pipe is not
                // seen. It grows during the first fifth, to 0.272 at an age of 0.2, and then
                // fades.
                const float light = std::min(1.0f, age * 5) * (1 - age) * 0.34f;
                canvas.AddGlow(
                    {x + drift, 62 - 66 * age}, radius * 1.5f, radius * 1.5f, {130, 150, 128, light});
            }
            // The pipe comes after the puffs and hides where they begin, at 62, behind its rim.
            canvas.FillRectangle(x - 8, 60, x + 8, HEIGHT - 3, {34, 44, 42});
            canvas.FillRectangle(x - 6, 60, x - 2, HEIGHT - 3, {70, 86, 78});
            canvas.FillRectangle(x - 10, 58, x + 10, 64, {54, 68, 62});
            canvas.FillRectangle(x - 10, 58, x + 10, 59, {104, 128, 112});
        }
        AddFrame(set, pattern, frame + 1, canvas);
    }
}

constexpr int SMALL = 24;
constexpr int SWING = 5;
constexpr float DETAIL = 4;

// An iris of steel that opens and closes over a lamp.
Canvas DrawDiaphragm(float open)
{
    constexpr int BLADES = 6;
    constexpr float MIDDLE = SMALL * DETAIL / 2;
    // Four times the final size, 96 by 96, in line with DETAIL, from which MIDDLE gets its 48.
    Canvas canvas(SMALL * 4, SMALL * 4);
    canvas.FillEllipse({MIDDLE, MIDDLE}, 46, 46, {12, 18, 23});
    canvas.FillEllipse({MIDDLE, MIDDLE}, 43, 43, BOX_LOOKS[0].line);
    canvas.FillEllipse({MIDDLE, MIDDLE}, 37, 37, Mix({255, 130, 80}, {255, 220, 160}, open));
    // The hole grows from 6 to 28, and the lamp has a radius of 37, so the blades cover its edge
    // even when wide open.
    const float hole = 6 + 22 * open;
    for (int i = 0; i < BLADES; i++)
    {
        const auto at = [&](float turn, float reach)
        {
            // Turn counts in blades, a sixth of a circle each. Adding open turns the whole iris by
            // up to one radian while it opens.
            const float angle = TURN * (static_cast<float>(i) + turn) / BLADES + open;
            return Spot{MIDDLE + reach * std::cos(angle), MIDDLE + reach * std::sin(angle)};
        };
        // A blade ends at the angle where the next one begins, so no gap is left between them.
        const Spot blade[] = {at(0, hole), at(0, 38), at(0.5f, 40), at(1, 38), at(1, hole)};
        // The number of blades is even, so the last differs in shade from the first as well.
        canvas.FillPolygon(blade, i % 2 == 0 ? Colour{52, 66, 76} : Colour{38, 50, 59});
    }
    return canvas.Shrunk(SMALL, SMALL);
}

} // namespace

// Every wave takes in whole turns of time, so 0 and 1 give the same picture. Lengths of the
// specimen follow the width, with one unit for each hundredth of it.
Canvas DrawTank(int width, int height, float time)
{
    const auto right = static_cast<float>(width);
    const auto bottom = static_cast<float>(height);
    Canvas canvas(width, height);
    canvas.Paint(
        [&](int column, int row)
        {
            const auto x = static_cast<float>(column);
            const auto y = static_cast<float>(row);
            // Half a wave across the width: dark at the sides and brightest in the middle, like a
            // round glass.
            const float round = std::sin(x / right * TURN / 2);
            const float ripple = 0.05f * std::sin(x / 9 + TURN * time) * std::sin(y / 13 - TURN * time);
            return Mix({3, 12, 17}, {26, 92, 92}, round * (0.25f + 0.45f * y / bottom) + ripple);
        });
    const float size = right / 100;
    const Spot body = {right / 2, bottom * 0.44f};
    const float sway = std::sin(TURN * time) * 2 * size;
    // The arms are drawn before the body, which covers their roots. Middle and end sway to
    // opposite sides, so the arms bend instead of shifting.
    for (int arm = 0; arm < 7; arm++)
    {
        const float side = (static_cast<float>(arm) - 3) * size;
        const Spot path[] = {{body.x + side * 3, body.y + 6 * size},
            {body.x + side * 6 + sway, body.y + 20 * size}, {body.x + side * 7 - sway, body.y + 34 * size}};
        canvas.DrawLine(path, 4 * size, size, {52, 120, 74});
    }
    canvas.FillEllipse(body, 15 * size, 13 * size, {44, 104, 66});
    canvas.FillEllipse({body.x - 3 * size, body.y - 3 * size}, 9 * size, 7 * size, {78, 150, 86});
    canvas.AddGlow({body.x, body.y + 2 * size}, 32 * size, 30 * size,
        {120, 235, 90, 0.3f + 0.12f * std::sin(TURN * time)});
    // The seed is fixed, so each frame draws the same numbers in the same order and every bubble
    // keeps its start, size and column. A draw that depended on time would make them jump.
    Dice dice(5);
    for (int i = 0; i < 22; i++)
    {
        const float start = dice.Between(0, 1);
        // Bubbles rise once or twice in a film, by whole numbers, so they end where they began:
        // from 0.7 at double speed, half the film leads back to 0.7.
        const float rise = std::fmod(start + time * static_cast<float>(1 + i % 2), 1.0f);
        const float radius = dice.Between(0.8f, 2.4f) * size;
        const float x = dice.Between(0.06f, 0.94f) * right + 2 * std::sin(TURN * (rise * 2 + start));
        const Spot place = {x, bottom - rise * (bottom + 4)};
        canvas.FillEllipse(place, radius, radius, {150, 214, 206, 0.55f});
        canvas.FillEllipse(
            {place.x - 0.3f, place.y - 0.4f}, radius * 0.4f, radius * 0.4f, {230, 255, 246, 0.9f});
    }
    return canvas;
}

Canvas DrawPulse(int size, float beat, uint32_t seed)
{
    const int detailed = size * static_cast<int>(DETAIL);
    const float middle = static_cast<float>(detailed) / 2;
    Canvas canvas(detailed, detailed);
    canvas.Paint(
        [&](int column, int row)
        {
            const float x = static_cast<float>(column) - middle;
            const float y = static_cast<float>(row) - middle;
            // The outline depends on the angle and the seed but not on the beat, so a gland swells
            // without changing its shape.
            const float lump = 0.8f + 0.4f * SmoothNoise(std::atan2(y, x) * 1.3f + 9, 2, seed);
            // 0 in the middle and 1 at the outline, which the beat widens by a fifth; beyond it
            // the picture stays clear.
            const float depth = std::hypot(x, y) / ((0.73f + 0.146f * beat) * middle * lump);
            if (depth > 1)
                return Colour{0, 0, 0, 0};
            // The glow reaches zero at half the depth when the beat is 0 and at five sixths when
            // it is 1.
            const float heat = std::clamp((0.75f + 0.5f * beat) - depth * 1.5f, 0.0f, 1.0f);
            const Colour skin = Mix({84, 140, 60}, {8, 20, 12}, depth * depth);
            return Mix(skin, {226, 250, 130}, heat);
        });
    return canvas.Shrunk(size, size);
}

void AddHqMotion(DataSet& set)
{
    AddTank(set);
    AddSmoke(set, "transpipesmke\\left3smke\\3smkestck%04d", 116, 3);
    AddSmoke(set, "transpipesmke\\optionssmoke\\3smkeoptions%04d", 68, 2);
    constexpr const char* DIAPHRAGMS[] = {"diaphragms\\tplftdphrgm%04d", "diaphragms\\tprghtphrgm%04d",
        "diaphragms\\btmlftdphrgm%04d", "diaphragms\\btmrghtphrgm%04d"};
    constexpr const char* PULSES[] = {"pulses\\botcent%02d", "pulses\\botright%02d", "pulses\\kidney%02d",
        "pulses\\topcent%02d", "pulses\\topleft%02d", "pulses\\topright%02d"};
    for (int frame = 0; frame < SWING; frame++)
    {
        // Divided by one less than the number of frames, to reach both ends: 0, 0.25, 0.5, 0.75
        // and 1.
        const float open = static_cast<float>(frame) / (SWING - 1);
        for (const char* const pattern : DIAPHRAGMS)
            AddFrame(set, pattern, frame + 1, DrawDiaphragm(open));
        // Starts anew with every frame, so each pattern keeps its seed and thus its outline
        // throughout the film. Changing the order of PULSES would exchange the shapes.
        uint32_t seed = 1;
        for (const char* const pattern : PULSES)
            AddFrame(set, pattern, frame + 1, DrawPulse(SMALL, open, seed++));
    }
}
