/*
 * Makes two unrelated kinds of data: text files of numbered lines, and the pictures of message
 * boxes. AddNetworkTexts gathers the wordings by number and deals them out to the files of
 * NETWORK_TEXT_FILES. AddMessageBoxes takes each look in BOX_LOOKS, paints one small frame, cuts
 * it into its eight border tiles and adds a tick and a cross, plain and lit, to the same folder.
 */
#include "BoxLooks.h"
#include "Contents.h"
#include "DataSet.h"
#include "Noise.h"
#include "network/NetworkTexts.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <iterator>
#include <map>
#include <numbers>
#include <string>

// The game's numbered texts, and the frames and buttons of its message boxes.

namespace
{

constexpr int DETAIL = 4; // small shapes are drawn larger, then shrunk

constexpr Colour INK = {4, 10, 14};
constexpr Colour BROOD = {120, 235, 90};
constexpr Colour LAMP = {255, 196, 92};
constexpr Colour PALE = {232, 246, 236};

// Tiles repeat every 22 pixels between corners of 12 x 9.
constexpr int STEP = 22;
constexpr int CORNER_WIDTH = 12;
constexpr int CORNER_HEIGHT = 9;
// One step between two corners: 22 + 2 * 12 = 46 wide and 22 + 2 * 9 = 40 high. This is the least
// that holds each tile once.
constexpr int FRAME_WIDTH = STEP + 2 * CORNER_WIDTH;
constexpr int FRAME_HEIGHT = STEP + 2 * CORNER_HEIGHT;

struct FrameTile
{
    const char* file;
    int x, y, width, height;
};
constexpr FrameTile FRAME_TILES[] = {
    {"topleft", 0, 0, CORNER_WIDTH, CORNER_HEIGHT},
    {"top", CORNER_WIDTH, 0, STEP, CORNER_HEIGHT},
    {"topright", CORNER_WIDTH + STEP, 0, CORNER_WIDTH, CORNER_HEIGHT},
    {"left", 0, CORNER_HEIGHT, CORNER_WIDTH, STEP},
    {"right", CORNER_WIDTH + STEP, CORNER_HEIGHT, CORNER_WIDTH, STEP},
    {"botleft", 0, CORNER_HEIGHT + STEP, CORNER_WIDTH, CORNER_HEIGHT},
    {"bot", CORNER_WIDTH, CORNER_HEIGHT + STEP, STEP, CORNER_HEIGHT},
    {"botright", CORNER_WIDTH + STEP, CORNER_HEIGHT + STEP, CORNER_WIDTH, CORNER_HEIGHT},
};

// The smallest frame, from which all tiles are cut.
Canvas DrawFrame(const BoxLook& look)
{
    constexpr float RAIL = 3;
    Canvas frame(FRAME_WIDTH, FRAME_HEIGHT);
    frame.Paint(
        [&](int column, int row)
        {
            // Distances to the nearer edge, so the frame comes out mirrored; the smaller of the
            // two is the depth below the outer edge.
            const int depthX = std::min(column, FRAME_WIDTH - 1 - column);
            const int depthY = std::min(row, FRAME_HEIGHT - 1 - row);
            const auto depth = static_cast<float>(std::min(depthX, depthY));
            const bool corner = depthX < CORNER_WIDTH && depthY < CORNER_HEIGHT;

            // The growth swells in waves that join from tile to tile, and most in the corners.
            const int along = depthY < depthX ? column - CORNER_WIDTH : row - CORNER_HEIGHT;
            // Starts anew behind the corner. The half pixel makes the first and last of the 22
            // pixels equal, at about -0.99, with the crest between them, so repeated tiles meet at
            // the same thickness.
            const float wave =
                -std::cos((static_cast<float>(along) + 0.5f) * 2 * std::numbers::pi_v<float> / STEP);
            // Largest at the outer tip and less with each pixel inwards; below the wave's value
            // the wave takes over.
            const float bulge = corner ? 4.5f - 0.55f * static_cast<float>(std::max(depthX, depthY)) : 0;
            // Without growth the rail stays 3 pixels thick. With a growth of 1 it reaches about
            // 4.7 at the crest and falls back to 3 at the seams, where the negative swelling is
            // cut off.
            const float swelling = look.growth * std::max(0.4f + 1.3f * wave, bulge);
            const float thickness = RAIL + std::max(0.0f, swelling);
            if (depth >= thickness)
                return Colour{0, 0, 0, 0};

            // 1 on the rail's centre line and less towards its edges: a thickness of 3 gives 0.33,
            // 1 and 0.33, which makes it look round.
            const float middle = 1 - std::abs(depth + 0.5f - thickness / 2) / (thickness / 2);
            const Colour colour = Mix(look.line, look.glint, corner ? 0.55f : 0.25f * std::max(0.0f, wave));
            return Mix(INK, colour, std::clamp(middle * 1.25f, 0.1f, 1.0f));
        });
    return frame;
}

constexpr Spot TICK[] = {{4.2f, 8.4f}, {7, 11.4f}, {12, 4.6f}};
constexpr Spot CROSS_DOWN[] = {{4.8f, 4.8f}, {11.2f, 11.2f}};
constexpr Spot CROSS_UP[] = {{4.8f, 11.2f}, {11.2f, 4.8f}};

std::vector<Spot> Enlarged(std::span<const Spot> path)
{
    std::vector<Spot> large;
    for (const Spot& spot : path)
        large.push_back({spot.x * DETAIL, spot.y * DETAIL});
    return large;
}

void DrawStroke(Canvas& canvas, std::span<const Spot> path, const Colour& colour)
{
    canvas.DrawLine(Enlarged(path), 2.2f * DETAIL, 2.2f * DETAIL, colour);
}

Picture DrawButton(const BoxLook& look, bool tick, bool lit)
{
    constexpr int SIZE = 16;
    constexpr float MIDDLE = SIZE * DETAIL / 2.0f;
    const Colour sign = tick ? BROOD : Colour{255, 120, 84};
    Canvas button(SIZE * DETAIL, SIZE * DETAIL);
    button.FillEllipse({MIDDLE, MIDDLE}, MIDDLE, MIDDLE, lit ? look.glint : look.line);
    // Leaves a ring of 5 large pixels, 1.25 in the finished button.
    button.FillEllipse({MIDDLE, MIDDLE}, MIDDLE - 5, MIDDLE - 5, lit ? Mix(INK, sign, 0.4f) : INK);
    const Colour stroke = lit ? Mix(sign, PALE, 0.75f) : Mix(sign, INK, 0.15f);
    if (tick)
        DrawStroke(button, TICK, stroke);
    else
    {
        DrawStroke(button, CROSS_DOWN, stroke);
        DrawStroke(button, CROSS_UP, stroke);
    }
    return button.Shrunk(SIZE, SIZE).ToPicture();
}

void AddMessageBoxes(DataSet& set)
{
    for (const BoxLook& look : BOX_LOOKS)
    {
        const std::string folder = std::string("interface\\resizemessage\\") + look.folder + "\\";
        const auto add = [&](const char* file, const Picture& picture)
        { set.AddPicture(folder + file, picture); };
        // Cutting all tiles from one frame makes their edges match.
        const Canvas frame = DrawFrame(look);
        for (const FrameTile& tile : FRAME_TILES)
            add(tile.file, frame.CutOut(tile.x, tile.y, tile.width, tile.height).ToPicture());
        add("tick", DrawButton(look, true, false));
        add("tickhilite", DrawButton(look, true, true));
        add("cross", DrawButton(look, false, false));
        add("crosshilite", DrawButton(look, false, true));
    }
}

void AddNetworkTexts(DataSet& set)
{
    // The list is included with a macro that turns each entry into a pair of number and wording.
    // The map sorts them, so the list's own order does not matter; of two entries with one number
    // the first counts.
    const std::map<int, const char*> texts = {
#define NETWORK_TEXT(number, name, wording) {number, wording},
#include "network/NetworkTextList.h"
#undef NETWORK_TEXT
    };
    // One behind the highest number. The list must not be empty.
    const int end = texts.rbegin()->first + 1;
    for (size_t i = 0; i < std::size(NETWORK_TEXT_FILES); i++)
    {
        const NetworkTextFile& file = NETWORK_TEXT_FILES[i];
        // A file reaches up to the next one's first line, the last up to the end, so the table
        // must be sorted by firstLine. Starts of 0 and 100, say, would give the first file the
        // numbers 0 to 99.
        const int next = i + 1 < std::size(NETWORK_TEXT_FILES) ? NETWORK_TEXT_FILES[i + 1].firstLine : end;
        std::string lines;
        for (int number = file.firstLine; number < next; number++)
        {
            const auto text = texts.find(number);
            // A number without a text still gets an empty line. Otherwise all later texts would
            // move up, and a text's line is its number less firstLine.
            lines += (text == texts.end() ? std::string() : text->second) + "\n";
        }
        set.AddText(file.path, lines + "####\n");
    }
}

} // namespace

void AddMessages(DataSet& set)
{
    AddNetworkTexts(set);
    AddMessageBoxes(set);
}
