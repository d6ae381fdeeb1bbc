/*
 * Draws the layers that the menu pictures are put together from: the title with its dim words, the
 * glass of a page, a lit word and the game's name. The two backgrounds come back as new canvases,
 * while DrawLitWord and DrawLogo paint on the one they are given, so the name has to be drawn
 * after the glass to lie on top of it.
 */
#include "FrontEndArt.h"

#include "SmoothText.h"
#include "TitleArt.h"
#include "TitleLetters.h"

#include <algorithm>

namespace
{

constexpr int WORDS_LEFT = 640;
constexpr int WORD_PIXELS = 18;

void DrawWord(Canvas& canvas, const MenuWord& word, const Colour& top, const Colour& bottom)
{
    SmoothText(word.text, WORD_PIXELS).Draw(canvas, WORDS_LEFT, word.line, top, bottom);
}

void DrawLetters(Canvas& canvas, const LogoLight& light, float width, const Colour& colour)
{
    constexpr float UNIT_X = 8.7f;
    constexpr float UNIT_Y = 8.6f;
    constexpr float ADVANCE = 53.5f;
    constexpr Spot ORIGIN = {PAGE_LEFT + 15, 16};
    for (const TitleStroke& stroke : TITLE_STROKES)
    {
        // The letter number sets the place and also picks the light, so it must be from 0 to 7.
        // Letter 7 starts at 161 + 7 * 53.5 = 535.5.
        const float left = ORIGIN.x + static_cast<float>(stroke.letter) * ADVANCE;
        const Spot path[] = {{left + stroke.from.x * UNIT_X, ORIGIN.y + stroke.from.y * UNIT_Y},
            {left + stroke.to.x * UNIT_X, ORIGIN.y + stroke.to.y * UNIT_Y}};
        canvas.DrawLine(
            path, width, width, Mix(MENU_DARK, colour, light[static_cast<size_t>(stroke.letter)]));
    }
}

} // namespace

Canvas DrawMenuBackground()
{
    Canvas canvas = TitleArt();
    for (const MenuWord& word : MENU_WORDS)
    {
        // The lamps behind a word would make it hard to read.
        const auto line = static_cast<float>(word.line);
        canvas.FillRectangle(616, line - 30, 800, line + 18, Faded(MENU_DARK, 0.85f));
        canvas.FillRectangle(616, line - 30, 619, line + 18, Faded(MENU_GREEN, 0.45f));
        DrawWord(canvas, word, MENU_DIM, Mix(MENU_DIM, MENU_GREEN, 0.3f));
    }
    return canvas;
}

void DrawLitWord(Canvas& canvas, const MenuWord& word)
{
    // The glow gets a canvas of its own, as blurring would otherwise smear the picture. The sharp
    // word is drawn last, over its own light.
    Canvas light(canvas.width, canvas.height);
    DrawWord(light, word, MENU_GREEN, MENU_GREEN);
    light.Blur(5);
    canvas.AddLight(light, 1.3f);
    const auto line = static_cast<float>(word.line);
    canvas.FillRectangle(616, line - 30, 619, line + 18, MENU_PALE);
    DrawWord(canvas, word, {255, 255, 240}, MENU_PALE);
}

Canvas DrawPageBackground(const Canvas& background)
{
    Canvas canvas = background;
    constexpr float LEFT = PAGE_LEFT;
    constexpr float RIGHT = PAGE_LEFT + PAGE_WIDTH;
    canvas.Paint(
        [](int x, int y)
        {
            if (x < PAGE_LEFT || x >= PAGE_LEFT + PAGE_WIDTH)
                return Colour{0, 0, 0, 0};
            // Clear behind the game's name, then dark enough to read on.
            const float depth = std::clamp(static_cast<float>(y - 30) / 70, 0.0f, 1.0f);
            // From 0.35 down to row 30 the cover grows to 0.85 at row 100; row 65 has 0.6.
            return Faded(MENU_DARK, 0.35f + 0.5f * depth);
        });
    canvas.FillRectangle(LEFT, 0, LEFT + 1, PAGE_HEIGHT, Faded(MENU_GREEN, 0.5f));
    canvas.FillRectangle(RIGHT - 1, 0, RIGHT, PAGE_HEIGHT, Faded(MENU_GREEN, 0.5f));
    return canvas;
}

void DrawLogo(Canvas& canvas, const LogoLight& light)
{
    Canvas glow(canvas.width, canvas.height);
    DrawLetters(glow, light, 9, MENU_GREEN);
    glow.Blur(7);
    // The dark rim keeps a steady strength whatever the light. The strokes get narrower from here
    // on, 11, 6.5 and 4, so each leaves a border of the one before.
    DrawLetters(canvas, STEADY_LOGO, 11, Faded(MENU_DARK, 0.8f));
    canvas.AddLight(glow, 0.9f);
    DrawLetters(canvas, light, 6.5f, MENU_GREEN);
    DrawLetters(canvas, light, 4.0f, MENU_PALE);
}
