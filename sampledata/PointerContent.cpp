/*
 * Paints the pointers and adds them to the sprites of the data set, without run-length rows. The
 * menus get the blade in 16 frames of a running light, each lit and unlit. A mission gets the
 * blade with a sign beside it, or one of two sights that have no blade. Each is painted on a
 * canvas DETAIL times too large and shrunk at the end, which smooths its edges, while the shapes
 * are given in pixels of the finished picture.
 */
#include "Canvas.h"
#include "Contents.h"
#include "DataSet.h"
#include "LineArt.h"
#include "interface/Pointer.h"

#include <cstdio>
#include <string>

// The pointer of the menus, and what it becomes over the map of a mission.

namespace
{

constexpr float DETAIL = LINE_ART_DETAIL;

constexpr Colour INK = {4, 10, 14};
constexpr Colour BROOD = {120, 235, 90};
constexpr Colour LAMP = {255, 196, 92};
constexpr Colour PALE = {232, 246, 236};
constexpr Colour RED = {255, 92, 72};
constexpr Colour SKY = {116, 204, 255};
constexpr Colour GREY = {150, 160, 166};

// A blade of dark glass; its tip is the hot spot. A light runs round its edge while `turn` goes from 0 to 1.
Canvas DrawBlade(int width, int height, const Colour& edge, const Colour& body, float turn)
{
    constexpr Spot BLADE[] = {{0.4f, 0.4f}, {17.5f, 15.5f}, {9.6f, 16.6f}, {4.6f, 24.5f}};
    constexpr Spot GLASS[] = {{2.4f, 4}, {13.6f, 14.2f}, {8.5f, 15}, {4.9f, 20.4f}};
    const std::vector<Spot> blade = Enlarged(BLADE);

    Canvas canvas(width * static_cast<int>(DETAIL), height * static_cast<int>(DETAIL));
    canvas.FillPolygon(blade, edge);
    // The whole part of place picks a side of the blade, the rest how far along it the light is: a
    // turn of 0.375 gives 1.5, the middle of the second side. The last side leads back to corner
    // 0. The turn has to stay below 1, or side would lie past the last corner; the frames go up to
    // 15/16, which gives 3.75.
    const float place = turn * static_cast<float>(blade.size());
    const size_t side = static_cast<size_t>(place);
    const float share = place - static_cast<float>(side);
    const Spot& from = blade[side];
    const Spot& to = blade[(side + 1) % blade.size()];
    Canvas light(canvas.width, canvas.height);
    light.AddGlow(
        {from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share}, 8 * DETAIL, 8 * DETAIL, PALE);
    canvas.AddLight(light, 1);
    // Filled after the light, so that it covers the glow in the middle and leaves it on the edge.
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

struct Sign
{
    PointerShape shape;
    Colour colour;
    LineArt art;
};

// What is taken leaves its tray upwards, what is laid down comes back.
const Path TRAY = {{18, 28}, {18, 33}, {32, 33}, {32, 28}};

// The signs are placed in a picture of 36 x 36 pixels, to the lower right of the blade, whose tip
// lies in the upper left corner. TRAY has to be defined above this table, since both are set up in
// the order in which they stand.
const Sign SIGNS[] = {
    {POINTER_MOVE, BROOD, {{{{19, 18}, {25, 23}, {31, 18}}, {{19, 26}, {25, 31}, {31, 26}}}, {}}},
    {POINTER_NO_WAY, RED, {{Arc(MIDDLE, 6.5f, 0, 1), {{20.5f, 20.5f}, {29.5f, 29.5f}}}, {}}},
    {POINTER_TURN, LAMP, {{Arc(MIDDLE, 6, 0, 0.72f)}, {{{25, 14.5f}, {32, 19}, {25, 23.5f}}}}},
    {POINTER_NOTHING, GREY, {{{{21, 25}, {29, 25}}}, {}}},
    {POINTER_KEEP_PLACE, SKY, {{{{21, 18}, {21, 33}}}, {{{21, 17}, {32, 21}, {21, 25.5f}}}}},
    {POINTER_SEARCH, LAMP, {{Arc({24, 22}, 5, 0, 1), {{28, 26}, {33, 32}}}, {}}},
    {POINTER_TAKE, LAMP, {{TRAY, {{25, 28}, {25, 21}}}, {{{25, 15}, {30, 21.5f}, {20, 21.5f}}}}},
    {POINTER_PLACE, LAMP, {{TRAY, {{25, 17}, {25, 23}}}, {{{25, 29}, {30, 22.5f}, {20, 22.5f}}}}},
    {POINTER_SWITCH, LAMP, {{{{18, 32}, {32, 32}}, {{24, 31}, {29, 21}}}, {Arc({30, 19}, 3, 0, 1)}}},
    {POINTER_LEAVE, SKY,
        {{{{23, 17}, {18, 17}, {18, 33}, {23, 33}}, {{22, 25}, {28, 25}}}, {{{34, 25}, {28, 30}, {28, 20}}}}},
    {POINTER_BOARD, SKY,
        {{{{28, 17}, {33, 17}, {33, 33}, {28, 33}}, {{17, 25}, {22, 25}}},
            {{{28.5f, 25}, {22.5f, 30}, {22.5f, 20}}}}},
    {POINTER_GIVE, BROOD,
        {{{{16, 26}, {19, 26}}},
            {{{23.5f, 26}, {18.5f, 30}, {18.5f, 22}}, Arc({29.5f, 18.5f}, 3, 0, 1),
                {{25, 33}, {25.5f, 25.5f}, {28, 23.5f}, {31, 23.5f}, {33.5f, 25.5f}, {34, 33}}}}},
};

Picture DrawMissionPointer(const Sign& sign)
{
    constexpr int SIZE = 36;
    Canvas canvas = DrawBlade(SIZE, SIZE, Mix(sign.colour, INK, 0.25f), Mix(INK, sign.colour, 0.22f), 0);
    DrawLineArt(canvas, sign.art, {.colour = sign.colour});
    return canvas.Shrunk(SIZE, SIZE).ToPicture();
}

// A ring around the target, with four lines that stop before they would hide it.
Picture DrawSight(PointerShape shape)
{
    const bool inReach = shape == POINTER_ORDER;
    const ScreenPoint hotSpot = PointerHotSpot(shape);
    const Spot middle = {static_cast<float>(hotSpot.x) + 0.5f, static_cast<float>(hotSpot.y) + 0.5f};
    const float outside = inReach ? 15 : 11;
    LineArt art;
    for (const auto& [x, y] : {std::pair{1.0f, 0.0f}, {-1, 0}, {0, 1}, {0, -1}})
        art.strokes.push_back(
            {{middle.x + x * 6, middle.y + y * 6}, {middle.x + x * outside, middle.y + y * outside}});
    constexpr int PIECES = 4;
    for (int i = 0; i < PIECES; i++)
    {
        // In reach the four arcs meet and close the ring. Out of reach each covers the middle 0.4
        // of its quarter, the second one from 0.325 to 0.425 of the circle.
        const float from = (static_cast<float>(i) + (inReach ? 0.0f : 0.3f)) / PIECES;
        const float to = (static_cast<float>(i) + (inReach ? 1.0f : 0.7f)) / PIECES;
        art.strokes.push_back(Arc(middle, 10, from, to));
    }
    // An odd size puts the hot spot on the central pixel: at 15 the picture is 31 wide and its
    // middle 15.5. Only x is used, so the hot spot needs the same y.
    const int size = 2 * hotSpot.x + 1;
    Canvas canvas(size * static_cast<int>(DETAIL), size * static_cast<int>(DETAIL));
    DrawLineArt(canvas, art, {.colour = inReach ? Colour{255, 128, 72} : GREY});
    return canvas.Shrunk(size, size).ToPicture();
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
    const auto add = [&](PointerShape shape, const Picture& picture)
    {
        // The file name holds the number of the shape, so renumbering PointerShape renames the
        // files.
        set.Add(DataSet::Archive::Sprites, folder + "Mission\\cursor" + std::to_string(shape) + ".spr",
            picture.ToFile());
    };
    for (const Sign& sign : SIGNS)
        add(sign.shape, DrawMissionPointer(sign));
    for (const PointerShape shape : {POINTER_ORDER, POINTER_OUT_OF_REACH})
        add(shape, DrawSight(shape));
}
