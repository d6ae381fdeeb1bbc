/*
 * Paints the pieces from which the menus are put together and adds them under their picture names:
 * box frames, arrow keys and scroll thumbs, check boxes, team icons and the brightness picture.
 * AddMenuParts calls one function for each group; these share nothing but the data set, so their
 * order is free. Each paints its canvases from back to front with constants or a small table and
 * hands them to Add, which turns them into pictures.
 */
#include "Contents.h"
#include "DataSet.h"
#include "FrontEndArt.h"
#include "TitleArt.h"

#include <string>

namespace
{

void Add(DataSet& set, const std::string& name, const Canvas& canvas)
{
    set.AddPicture(name, canvas.ToPicture());
}

// A frame lies one pixel around the part that the game darkens.
struct Box
{
    // The name is a file name without its folder. Position and size are those of the darkened part
    // within the picture, not of the frame.
    const char* file;
    int x, y, width, height;
};
constexpr Box BOXES[] = {
    {"listbox", 5, 7, 410, 98},
    {"editbox", 4, 7, 410, 28},
    {"smalllistbox", 3, 6, 196, 99},
    {"team roster", 5, 6, 411, 169},
    {"chatbox", 6, 6, 410, 75},
    {"advancedbox", 5, 6, 411, 225},
    {"playerconbox", 5, 6, 266, 99},
    {"characterbox", 20, 4, 98, 116},
};

void AddBoxes(DataSet& set)
{
    for (const Box& box : BOXES)
    {
        // The picture starts at 0, 0, so x and y become its margin. Three pixels are added behind
        // the box for the line, the corners' outer pixel and a free one: "listbox" becomes 5 + 410
        // + 3 = 418 wide and 7 + 98 + 3 = 108 high.
        Canvas canvas(box.x + box.width + 3, box.y + box.height + 3);
        // Right and bottom are ends, one behind the last pixel. For "listbox" the frame spans 4 to
        // 416 across and 6 to 106 down, and the lines are drawn inwards from there.
        const auto left = static_cast<float>(box.x - 1);
        const auto top = static_cast<float>(box.y - 1);
        const auto right = static_cast<float>(box.x + box.width + 1);
        const auto bottom = static_cast<float>(box.y + box.height + 1);
        const Colour line = Mix(MENU_DARK, MENU_GREEN, 0.42f);
        canvas.FillRectangle(left, top, right, top + 1, line);
        canvas.FillRectangle(left, bottom - 1, right, bottom, line);
        canvas.FillRectangle(left, top, left + 1, bottom, line);
        canvas.FillRectangle(right - 1, top, right, bottom, line);
        // Brighter corners, two pixels strong.
        constexpr float CORNER = 9;
        // The flat arms of the corners, then the upright ones. They begin one pixel outside the
        // line and cover it, so a box needs x and y of at least 2 to have room for them.
        for (const float x : {left - 1, right - CORNER + 1})
            for (const float y : {top - 1, bottom - 1})
                canvas.FillRectangle(x, y, x + CORNER, y + 2, MENU_GREEN);
        for (const float x : {left - 1, right - 1})
            for (const float y : {top - 1, bottom - CORNER + 1})
                canvas.FillRectangle(x, y, x + 2, y + CORNER, MENU_GREEN);
        Add(set, std::string("frontend\\logoanims\\boxes\\") + box.file, canvas);
    }
}

// A key with an arrow on it; the direction is where the arrow points.
Canvas DrawArrowKey(int width, int height, float directionX, float directionY)
{
    Canvas canvas(width, height);
    const auto right = static_cast<float>(width);
    const auto bottom = static_cast<float>(height);
    canvas.FillRectangle(0, 0, right, bottom, Mix(MENU_DARK, MENU_GREEN, 0.42f));
    // Filling the smaller area over the full one leaves an edge of one pixel.
    canvas.FillRectangle(1, 1, right - 1, bottom - 1, Mix(MENU_DARK, MENU_GREEN, 0.12f));
    const Spot middle = {right / 2, bottom / 2};
    const float size = std::min(right, bottom) * 0.28f;
    // The direction has to be of length 1. The tip lies one size ahead of the middle, the base one
    // size behind it and 1.4 sizes to either side, at right angles to the direction. The "up" key
    // of 17 x 14 has size 3.92: tip at (8.5, 3.08), base at y = 10.92 from x = 3.01 to 13.99.
    const Spot arrow[] = {{middle.x + directionX * size, middle.y + directionY * size},
        {middle.x - directionX * size + directionY * size * 1.4f,
            middle.y - directionY * size + directionX * size * 1.4f},
        {middle.x - directionX * size - directionY * size * 1.4f,
            middle.y - directionY * size - directionX * size * 1.4f}};
    canvas.FillPolygon(arrow, MENU_PALE);
    return canvas;
}

Canvas DrawThumb(int width, int height)
{
    Canvas canvas(width, height);
    const auto right = static_cast<float>(width);
    const auto bottom = static_cast<float>(height);
    canvas.FillRectangle(0, 0, right, bottom, MENU_GREEN);
    canvas.FillRectangle(1, 1, right - 1, bottom - 1, Mix(MENU_DARK, MENU_GREEN, 0.45f));
    // A lighter row just below the upper edge.
    canvas.FillRectangle(1, 1, right - 1, 2, Mix(MENU_GREEN, MENU_PALE, 0.5f));
    return canvas;
}

Canvas DrawCheckBox(bool ticked)
{
    constexpr float SIZE = 16;
    constexpr float TOP = 2; // in line with the label's letters
    // Two rows taller than the box itself, since it starts at TOP. Both states have the same size
    // and outline, so changing one for the other moves nothing.
    Canvas canvas(16, 18);
    canvas.FillRectangle(0, TOP, SIZE, TOP + SIZE, Mix(MENU_DARK, MENU_GREEN, 0.55f));
    canvas.FillRectangle(1, TOP + 1, SIZE - 1, TOP + SIZE - 1, MENU_DARK);
    const Spot tick[] = {{4, TOP + 8.5f}, {7, TOP + 11.5f}, {12.5f, TOP + 4}};
    if (ticked)
        canvas.DrawLine(tick, 2.4f, 2.4f, MENU_AMBER);
    return canvas;
}

void AddArrows(DataSet& set)
{
    const std::string folder = "frontend\\logoanims\\scroll arrows\\";
    Add(set, folder + "up", DrawArrowKey(17, 14, 0, -1));
    Add(set, folder + "down", DrawArrowKey(17, 14, 0, 1));
    Add(set, folder + "left", DrawArrowKey(14, 17, -1, 0));
    Add(set, folder + "right", DrawArrowKey(14, 17, 1, 0));
    Add(set, folder + "middle", DrawThumb(17, 11));
    Add(set, folder + "middlevert", DrawThumb(18, 17));
    // Named after the side on which their box lies.
    Add(set, folder + "skinboxarrowright", DrawArrowKey(26, 40, -1, 0));
    Add(set, folder + "skinboxarrowleft", DrawArrowKey(26, 40, 1, 0));
    Add(set, folder + "checkbox", DrawCheckBox(false));
    Add(set, folder + "checkboxchkd", DrawCheckBox(true));
}

struct TeamIcon
{
    const char* file = nullptr;
    Colour colour;
};
constexpr TeamIcon TEAM_ICONS[] = {
    {"dk_blusymb", {73, 122, 210}},
    {"dk_greensymb", {109, 186, 65}},
    {"l_blusymb", {0, 255, 255}},
    {"oransymb", {255, 156, 84}},
    {"pinksymb", {246, 144, 151}},
    {"purpsymb", {180, 170, 232}},
    {"redsymb", {230, 50, 40}},
    {"yelosymb", {255, 255, 0}},
};

void AddTeamIcons(DataSet& set)
{
    constexpr Spot SHIELD[] = {{8, 8}, {31.5f, 3}, {55, 8}, {53, 36}, {31.5f, 60}, {10, 36}};
    constexpr Spot INSIDE[] = {{13, 12}, {31.5f, 8}, {50, 12}, {48, 34}, {31.5f, 53}, {15, 34}};
    constexpr Spot CHEVRON[] = {{18, 36}, {31.5f, 22}, {45, 36}};
    for (const TeamIcon& icon : TEAM_ICONS)
    {
        Canvas canvas(63, 65);
        canvas.FillPolygon(SHIELD, icon.colour);
        // The inner shield covers all but a border of the full colour; the chevron comes last to
        // lie on top.
        canvas.FillPolygon(INSIDE, Mix(icon.colour, MENU_DARK, 0.75f));
        canvas.DrawLine(CHEVRON, 6, 6, icon.colour);
        Add(set, std::string("sprites\\teamicons\\") + icon.file, canvas);
    }
}

// On the video page the player sets the brightness by this picture: a street at night, and under it grey
// fields from black to white, of which the darkest should just be told apart.
void AddGammaPicture(DataSet& set)
{
    constexpr int WIDTH = 320;
    constexpr int HEIGHT = 240;
    constexpr int FIELDS = 16;
    // 320 / 16 = 20 pixels. FIELDS should divide WIDTH, or a strip at the right would keep the
    // street.
    constexpr int FIELD_WIDTH = WIDTH / FIELDS;
    constexpr int FIELD_TOP = 210;
    Canvas canvas = TitleArt().Shrunk(WIDTH, HEIGHT);
    for (int i = 0; i < FIELDS; i++)
    {
        // Divided by FIELDS - 1 so that the last field is full white: the levels go up by 17, from
        // 0 to 255.
        const float level = 255.0f * static_cast<float>(i) / (FIELDS - 1);
        canvas.FillRectangle(static_cast<float>(i * FIELD_WIDTH), FIELD_TOP,
            static_cast<float>((i + 1) * FIELD_WIDTH), HEIGHT, {level, level, level});
    }
    Add(set, "frontend\\gamma", canvas);
}

} // namespace

void AddMenuParts(DataSet& set)
{
    AddBoxes(set);
    AddArrows(set);
    AddTeamIcons(set);
    AddGammaPicture(set);
}
