#pragma once

#include "LineArt.h"
#include "interface/InterfacePictures.h"

// Orders of one kind have one colour.
constexpr Colour SIGN_PALE = {236, 240, 232};
constexpr Colour SIGN_BRASS = {255, 206, 110};
constexpr Colour SIGN_HEALTH = {128, 240, 132};
constexpr Colour SIGN_FIRE = {255, 140, 84};
constexpr Colour SIGN_ALARM = {255, 92, 80};
constexpr Colour SIGN_CALM = {140, 208, 255};
constexpr Colour SIGN_POWER = {214, 164, 255};

// The lines of the panels, by the look that the mission has.
struct SkinColours
{
    Colour line;
    Colour bright;
};
SkinColours ColoursOfSkin(size_t skin);

// What the buttons of a mission show, in a square of SIGN_SIZE.
constexpr float SIGN_SIZE = 16;

struct ButtonArt
{
    ButtonSign sign;
    Colour colour;
    LineArt art;
};
std::span<const ButtonArt> ButtonSigns();
// A sign that stands in for the letters of a button, so it is drawn in the middle.
bool StandsAlone(ButtonSign sign);
