#pragma once

#include "Canvas.h"

#include <array>

// What the pictures of the menus have in common.
constexpr Colour MENU_DARK = {4, 13, 16};
constexpr Colour MENU_DIM = {134, 166, 146};
constexpr Colour MENU_PALE = {222, 250, 206};
constexpr Colour MENU_GREEN = {120, 235, 90};
constexpr Colour MENU_AMBER = {255, 196, 72};

// Pages lie over the title picture between these columns.
constexpr int PAGE_LEFT = 146;
constexpr int PAGE_WIDTH = 440;
constexpr int PAGE_HEIGHT = 600;
constexpr int LOGO_HEIGHT = 79;

// How brightly each letter of the game's name shines.
using LogoLight = std::array<float, 8>;
constexpr LogoLight STEADY_LOGO = {1, 1, 1, 1, 1, 1, 1, 1};

// The title picture with the words of the menu but without the game's name,
Canvas DrawMenuBackground();
// the same with the glass of a page over it,
Canvas DrawPageBackground(const Canvas& background);
// and the name, which stands in the same place on both.
void DrawLogo(Canvas& canvas, const LogoLight& light);

struct MenuWord
{
    const char* file;
    const char* text;
    int line;                     // on which the letters stand
    int left, top, width, height; // of the lit picture
};
constexpr MenuWord MENU_WORDS[] = {
    {"newgamebtn", "NEW GAME", 376, 631, 341, 168, 58},
    {"optionsbtn", "OPTIONS", 441, 613, 409, 180, 52},
    {"multiplayerbtn", "MULTIPLAYER", 506, 621, 475, 178, 50},
    {"quitbtn", "QUIT", 571, 593, 544, 170, 46},
};
void DrawLitWord(Canvas& canvas, const MenuWord& word);
