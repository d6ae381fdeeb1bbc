#include "Canvas.h"
#include "Contents.h"
#include "DataSet.h"
#include "interface/Pointer.h"

#include <cmath>
#include <cstdio>
#include <numbers>
#include <string>

// The pointer of the menus, and what it becomes over the map of a mission.

namespace
{

constexpr float DETAIL = 4; // drawn larger, then shrunk

constexpr Colour INK = {4, 10, 14};
constexpr Colour BROOD = {120, 235, 90};
constexpr Colour LAMP = {255, 196, 92};
constexpr Colour PALE = {232, 246, 236};
constexpr Colour RED = {255, 92, 72};
constexpr Colour SKY = {116, 204, 255};
constexpr Colour GREY = {150, 160, 166};

std::vector<Spot> Enlarged(std::span<const Spot> path)
{
    std::vector<Spot> large;
    for (const Spot& spot : path)
        large.push_back({spot.x * DETAIL, spot.y * DETAIL});
    return large;
}

// A blade of dark glass; its tip is the hot spot. A light runs round its edge while `turn` goes from 0 to 1.
Canvas DrawBlade(int width, int height, const Colour& edge, const Colour& body, float turn)
{
    constexpr Spot BLADE[] = {{0.4f, 0.4f}, {17.5f, 15.5f}, {9.6f, 16.6f}, {4.6f, 24.5f}};
    constexpr Spot GLASS[] = {{2.4f, 4}, {13.6f, 14.2f}, {8.5f, 15}, {4.9f, 20.4f}};
    const std::vector<Spot> blade = Enlarged(BLADE);

    Canvas canvas(width * static_cast<int>(DETAIL), height * static_cast<int>(DETAIL));
    canvas.FillPolygon(blade, edge);
    const float place = turn * static_cast<float>(blade.size());
    const size_t side = static_cast<size_t>(place);
    const float share = place - static_cast<float>(side);
    const Spot& from = blade[side];
    const Spot& to = blade[(side + 1) % blade.size()];
    Canvas light(canvas.width, canvas.height);
    light.AddGlow(
        {from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share}, 8 * DETAIL, 8 * DETAIL, PALE);
    canvas.AddLight(light, 1);
    canvas.FillPolygon(Enlarged(GLASS), body);
    return canvas;
}

Picture DrawMenuPointer(float turn, bool lit)
{
    constexpr int WIDTH = 20;
    constexpr int HEIGHT = 28;
    const Colour edge = lit ? LAMP : BROOD;
    return DrawBlade(WIDTH, HEIGHT, lit ? Mix(edge, PALE, 0.4f) : Mix(edge, INK, 0.25f),
        Mix(INK, edge, lit ? 0.75f : 0.22f), turn)
        .Shrunk(WIDTH, HEIGHT)
        .ToPicture();
}

// --- Signs beside the blade, around the same middle.

constexpr Spot MIDDLE = {25, 25};
constexpr float STROKE = 2.2f;

// A part of a circle; angles go clockwise from the right, in turns.
std::vector<Spot> Arc(float radius, float from, float to)
{
    std::vector<Spot> path;
    constexpr int STEPS = 24;
    for (int i = 0; i <= STEPS; i++)
    {
        const float angle =
            (from + (to - from) * static_cast<float>(i) / STEPS) * 2 * std::numbers::pi_v<float>;
        path.push_back({MIDDLE.x + radius * std::cos(angle), MIDDLE.y + radius * std::sin(angle)});
    }
    return path;
}

struct Sign
{
    PointerShape shape;
    Colour colour;
    std::vector<std::vector<Spot>> strokes;
    std::vector<std::vector<Spot>> areas;
};
const Sign SIGNS[] = {
    {POINTER_GO, BROOD, {{{19, 18}, {25, 23}, {31, 18}}, {{19, 26}, {25, 31}, {31, 26}}}, {}},
    {POINTER_NO_WAY, RED, {Arc(6.5f, 0, 1), {{20.5f, 20.5f}, {29.5f, 29.5f}}}, {}},
    {POINTER_TURN, LAMP, {Arc(6, 0, 0.72f)}, {{{25, 14.5f}, {32, 19}, {25, 23.5f}}}},
    {POINTER_NOTHING, GREY, {{{21, 25}, {29, 25}}}, {}},
    {POINTER_KEEP_PLACE, SKY, {{{21, 18}, {21, 33}}}, {{{21, 17}, {32, 21}, {21, 25.5f}}}},
};

Picture DrawMissionPointer(const Sign& sign)
{
    constexpr int SIZE = 36;
    Canvas canvas = DrawBlade(SIZE, SIZE, Mix(sign.colour, INK, 0.25f), Mix(INK, sign.colour, 0.22f), 0);
    // Dark below bright, to be seen on snow and in cellars.
    for (const auto& [colour, margin] : {std::pair{INK, 1.3f}, {sign.colour, 0.0f}})
    {
        const float width = (STROKE + 2 * margin) * DETAIL;
        for (const std::vector<Spot>& stroke : sign.strokes)
            canvas.DrawLine(Enlarged(stroke), width, width, colour);
        for (std::vector<Spot> area : sign.areas)
        {
            canvas.FillPolygon(Enlarged(area), colour);
            area.push_back(area.front());
            if (margin > 0)
                canvas.DrawLine(Enlarged(area), 2 * margin * DETAIL, 2 * margin * DETAIL, colour);
        }
    }
    return canvas.Shrunk(SIZE, SIZE).ToPicture();
}

} // namespace

void AddPointers(DataSet& set)
{
    const std::string folder = "Data\\Graphics\\16-bit\\Sprites\\Cursors\\";
    constexpr int FRAMES = 16;
    for (int frame = 0; frame < FRAMES; frame++)
        for (const bool lit : {false, true})
        {
            char name[32];
            std::snprintf(name, sizeof name, "MainCursor%s%04d.spr", lit ? "lit" : "", frame);
            set.Add(DataSet::Archive::Sprites, folder + "MainCursor\\" + name,
                DrawMenuPointer(static_cast<float>(frame) / FRAMES, lit).ToFile());
        }
    for (const Sign& sign : SIGNS)
        set.Add(DataSet::Archive::Sprites, folder + "Mission\\cursor" + std::to_string(sign.shape) + ".spr",
            DrawMissionPointer(sign).ToFile());
}
