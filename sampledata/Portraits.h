#pragma once

#include "PortraitFigure.h"

#include <span>
#include <string_view>

constexpr int PORTRAIT_WIDTH = 125;
constexpr int PORTRAIT_HEIGHT = 295;

// On a transparent ground. The light from behind is that of the city: the more the brood has grown, from 0 to
// 2, the greener.
Canvas DrawPortrait(const Sitter& sitter, int growth = 0);

struct NamedSitter
{
    std::string_view name; // of the picture, without what tells the looks of the interface apart
    Sitter sitter;
};
// The eight who begin a campaign, then a man and a woman for all recruits.
std::span<const NamedSitter> Sitters();
