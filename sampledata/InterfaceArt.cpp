/*
 * Draws the pictures of the mission panels in code and adds them to a DataSet, one set for each
 * interface skin. AddInterfaceArt is the way in: it takes a skin's colours, darkens the line
 * colour and hands both to the drawing functions, which each return a finished Picture. Buttons
 * and heads draw line art enlarged and shrink it onto their ground, while strip signs are set
 * pixel by pixel. File names and head widths come from tables indexed by enum value, so the order
 * of those tables must follow the enums.
 */
#include "Contents.h"
#include "DataSet.h"
#include "InterfaceSigns.h"
#include "StripSigns.h"

#include <string>

// Buttons, signs, heads and frames of the panels in a mission: fine lines that lie over dark glass.

namespace
{

constexpr Colour INK = {4, 10, 14};
constexpr Colour WHITE = {255, 255, 255};
constexpr Colour GREY = {120, 124, 126};

// The right and bottom edges are exclusive: the far lines start one pixel inside them, so a box
// from 0 to the canvas size still shows all four sides.
void FrameBox(Canvas& canvas, float left, float top, float right, float bottom, const Colour& line)
{
    canvas.FillRectangle(left, top, right, top + 1, line);
    canvas.FillRectangle(left, bottom - 1, right, bottom, line);
    canvas.FillRectangle(left, top, left + 1, bottom, line);
    canvas.FillRectangle(right - 1, top, right, bottom, line);
}

// --- Buttons

// The signs leave the lower left corner to the key's letter.
constexpr Spot BESIDE_LETTER = {8.5f, 1};
constexpr Spot IN_MIDDLE = {4, 4};

Picture DrawButton(const ButtonArt& button, ButtonLook look, const SkinColours& skin)
{
    constexpr float SIZE = BUTTON_SIZE;
    const bool lit = look == ButtonLook::Lit, pressed = look == ButtonLook::Pressed,
               grey = look == ButtonLook::Grey;
    Canvas ground(BUTTON_SIZE, BUTTON_SIZE);
    // The other looks get no paint here, so between frame and sign their ground stays as a new
    // Canvas leaves it.
    if (lit || pressed)
        ground.Paint(
            [&](int, int y)
            {
                // The two slopes run against each other, which makes a pressed button look sunken:
                // row 0 gets 0.42 when lit and 0.3 when pressed, both get 0.36 at row 5, and by
                // row 10 the values have changed places.
                const float light =
                    pressed ? 0.3f + 0.012f * static_cast<float>(y) : 0.42f - 0.012f * static_cast<float>(y);
                return Mix(INK, skin.bright, light);
            });
    FrameBox(ground, 0, 0, SIZE, SIZE,
        grey             ? Mix(INK, GREY, 0.45f)
        : lit || pressed ? skin.bright
                         : skin.line);

    // A pressed sign also moves one step right and down, so that it seems to give way with the
    // ground.
    Spot corner = StandsAlone(button.sign) ? IN_MIDDLE : BESIDE_LETTER;
    if (pressed)
        corner = {corner.x + 1, corner.y + 1};
    // The enlarged canvas has the button's proportions, so after shrinking it fits at 0, 0 and the
    // sign's place is set by corner alone.
    Canvas sign(BUTTON_SIZE * LINE_ART_DETAIL, BUTTON_SIZE * LINE_ART_DETAIL);
    DrawLineArt(sign, button.art,
        {.colour = grey             ? GREY
                   : lit || pressed ? Mix(button.colour, WHITE, 0.6f)
                                    : button.colour,
            .stroke = 1.7f,
            .rim = 0.9f,
            .corner = corner,
            .scale = (StandsAlone(button.sign) ? 15 : 14) / SIGN_SIZE});
    ground.DrawCanvas(sign.Shrunk(BUTTON_SIZE, BUTTON_SIZE), 0, 0);
    return ground.ToPicture();
}

// --- Signs of the strips

Picture DrawSmallSign(const SmallSign& sign)
{
    // Each sign needs STRIP_SIGN_SIZE rows of as many characters. A space leaves the pixel alone,
    // '#' gives the full colour, and any other character gives a darker shade of it.
    Canvas canvas(STRIP_SIGN_SIZE, STRIP_SIGN_SIZE);
    for (int y = 0; y < STRIP_SIGN_SIZE; y++)
        for (int x = 0; x < STRIP_SIGN_SIZE; x++)
            if (const char mark = sign.rows[y][x]; mark != ' ')
                canvas.BlendPixel(x, y, mark == '#' ? sign.colour : Mix(INK, sign.colour, 0.45f));
    return canvas.ToPicture();
}

// --- Heads of panels

const LineArt& HeadSign(PanelHead head)
{
    static const LineArt GROUND = {
        {{{1, 9}, {1, 15}, {15, 15}, {15, 9}}, {{8, 1}, {8, 6}}}, {{{8, 12}, {12.5f, 6}, {3.5f, 6}}}};
    static const LineArt SEARCH = {{Arc({6.5f, 6.5f}, 5), {{10.5f, 10.5f}, {15, 15}}}, {}};
    // The return type has to be spelled out: without it the lambda would return a copy, and
    // HeadSign would hand out a reference to something already gone. As it is, the references
    // point into the static sign table or to the static drawings above.
    const auto ofButton = [](ButtonSign sign) -> const LineArt&
    {
        for (const ButtonArt& button : ButtonSigns())
            if (button.sign == sign)
                return button.art;
        // A sign that the table lacks falls back to the search drawing, so the caller still gets
        // something to draw.
        return SEARCH;
    };
    switch (head)
    {
    case PanelHead::Pack:
        return ofButton(ButtonSign::Pack);
    case PanelHead::Ground:
        return GROUND;
    case PanelHead::Orders:
        return ofButton(ButtonSign::Orders);
    case PanelHead::Menu:
        return ofButton(ButtonSign::Menu);
    default:
        return SEARCH;
    }
}

Picture DrawHead(PanelHead head, int width, const SkinColours& skin)
{
    constexpr float BOTTOM = PANEL_HEAD_HEIGHT;
    Canvas canvas(width, PANEL_HEAD_HEIGHT);
    // Light at the sign that fades towards the other end, on a fine line.
    canvas.Paint(
        [&](int x, int y)
        {
            const float away = static_cast<float>(x) / static_cast<float>(width);
            const float down = static_cast<float>(y) / BOTTOM;
            // The top left pixel gets 0.75 + 0.12 = 0.87 of the line colour. Further down the left
            // edge this sinks towards 0.62, and towards the right end each row nears 0.12, so the
            // head never goes fully dark.
            return Mix(INK, skin.line, (0.75f - 0.25f * down) * (1 - away) + 0.12f);
        });
    canvas.FillRectangle(0, BOTTOM - 1, static_cast<float>(width), BOTTOM, skin.bright);
    // Where a hand would hold it; the last pixels are for the sign that closes it.
    const bool isMoved = head != PanelHead::Menu;
    // Six dots, three pixels apart, run from width - 34 to width - 19, which keeps the last 18
    // columns free. A head narrower than 34 pixels would put dots left of the canvas.
    for (int row = 0; row < 3 && isMoved; row++)
        for (int dot = 0; dot < 6; dot++)
            canvas.BlendPixel(width - 34 + 3 * dot, 4 + 3 * row, skin.bright);

    Canvas sign(width * LINE_ART_DETAIL, PANEL_HEAD_HEIGHT * LINE_ART_DETAIL);
    DrawLineArt(sign, HeadSign(head),
        {.colour = WHITE, .stroke = 1.4f, .rim = 0.7f, .corner = {4, 1.5f}, .scale = 12 / SIGN_SIZE});
    canvas.DrawCanvas(sign.Shrunk(width, PANEL_HEAD_HEIGHT), 0, 0);
    return canvas.ToPicture();
}

// --- The edge of a camera window, with bright corners

Picture DrawCameraFrame(const SkinColours& skin)
{
    constexpr float RIGHT = CAMERA_FRAME_WIDTH, BOTTOM = CAMERA_FRAME_HEIGHT;
    constexpr float CORNER = 9;
    Canvas canvas(CAMERA_FRAME_WIDTH, CAMERA_FRAME_HEIGHT);
    FrameBox(canvas, 0, 0, RIGHT, BOTTOM, skin.line);
    // The dark second box lies directly inside the first, which sets the line off from the camera
    // picture.
    FrameBox(canvas, 1, 1, RIGHT - 1, BOTTOM - 1, INK);
    // These bars and the upright ones below overlap into an L of 9 pixels in each corner, two
    // pixels thick. They come after both boxes because they cover them there.
    for (const float x : {0.0f, RIGHT - CORNER})
        for (const float y : {0.0f, BOTTOM - 2})
            canvas.FillRectangle(x, y, x + CORNER, y + 2, skin.bright);
    for (const float x : {0.0f, RIGHT - 2})
        for (const float y : {0.0f, BOTTOM - CORNER})
            canvas.FillRectangle(x, y, x + 2, y + CORNER, skin.bright);
    return canvas.ToPicture();
}

} // namespace

void AddInterfaceArt(DataSet& set)
{
    // The same index picks the folder and the colours, so the folders must stand in the order of
    // the skins in the colour table.
    for (size_t i = 0; i < std::size(INTERFACE_SKIN_FOLDERS); i++)
    {
        SkinColours skin = ColoursOfSkin(i);
        // Only the line colour is toned down; the bright one stays as it is, so lit frames and
        // corners stand out from plain ones.
        skin.line = Mix(INK, skin.line, 0.6f);
        const std::string folder = std::string("interface\\ingame\\") + INTERFACE_SKIN_FOLDERS[i] + '\\';
        // A button's file name is found by its sign and not by its place in the list, but the look
        // is the plain index, so BUTTON_LOOK_FILES must follow the order of ButtonLook.
        for (const ButtonArt& button : ButtonSigns())
            for (size_t look = 0; look < std::size(BUTTON_LOOK_FILES); look++)
                set.AddPicture(folder + "button_" + BUTTON_FILES[static_cast<size_t>(button.sign)] +
                                   BUTTON_LOOK_FILES[look],
                    DrawButton(button, static_cast<ButtonLook>(look), skin));
        for (const SmallSign& sign : SMALL_SIGNS)
            set.AddPicture(
                folder + "strip_" + STRIP_FILES[static_cast<size_t>(sign.sign)], DrawSmallSign(sign));
        for (size_t head = 0; head < std::size(PANEL_HEAD_FILES); head++)
        {
            const PanelHeadFile& file = PANEL_HEAD_FILES[head];
            set.AddPicture(
                folder + "head_" + file.name, DrawHead(static_cast<PanelHead>(head), file.width, skin));
        }
        set.AddPicture(folder + "camera_frame", DrawCameraFrame(skin));
    }
}
