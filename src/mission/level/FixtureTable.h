#pragma once

#include "map/Geometry.h"

#include <optional>
#include <string>

// Where the animated parts of the map come from and how they are placed, by the theme: the type of the level
// and the variant of its zone.

struct FixtureFiles
{
    std::string animations;
    std::string folder; // of their pictures
};
std::optional<FixtureFiles> FindFixtureFiles(); // of the present zone; nothing where nothing moves

struct FixturePlace
{
    ScreenPoint offset;      // in pixels
    CellPoint cell{0, 0, 0}; // away from its own; with a level it is the cell itself
    float depthBias = 0;
    bool shines = false;
    bool canBeHit = true;
};
std::optional<FixturePlace> FindFixturePlace(int animation); // nothing for what is left out

// A lamp: how far it reaches, and its colours as CPlayfield::BuildObjectLight takes them.
struct FixtureLight
{
    int size;
    int red;
    int green;
    int blue;
    bool isOn = false; // from the start; others are switched by their scripts
};
const FixtureLight* FindFixtureLight(int animation);
