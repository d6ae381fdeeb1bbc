#pragma once

#include "places/Cavern.h"

// Snow and ice, and the small things that stand on them.

constexpr Material SNOW = {{156, 172, 190}, Grain::Asphalt};
constexpr Material SNOW_CAP = {{176, 190, 206}, Grain::Plaster};
constexpr Material BLUE_ICE = {{104, 148, 180}, Grain::Hide};
constexpr Material BARE_ICE = {{134, 160, 186}, Grain::Plain};
constexpr Material ORANGE = {{206, 92, 38}, Grain::Panels};
constexpr Material RED_PAINT = {{164, 48, 40}, Grain::Metal};
constexpr Material HAZARD = {{206, 166, 56}, Grain::Concrete};
constexpr Material WARNING = {{250, 70, 50}, Grain::Plain, true};

constexpr CavernStyle ICE = {
    .floor = SNOW, .wall = BLUE_ICE, .top = SNOW_CAP, .liquid = {{14, 40, 60}, Grain::Plain}};

BlockModel BuildSnow();
// Cliffs around whatever the plan leaves open: high at the back, low in front, and broken off unevenly.
BlockModel BuildIce(const Cavern& plan);

// What is left where floes push each other up: lumps, blocks, and piles along x or y.
enum class Floe
{
    Lump,
    Block,
    PileX,
    PileY,
};
void AddFloe(BlockModel& model, Cell cell, Floe kind);
void AddFlag(BlockModel& model, Cell cell);
void AddWarmLight(BlockModel& model, Cell cell, int size, int level = GROUND + 5);
// A lamp on a pole that stands in a drum.
void AddLantern(BlockModel& model, Cell cell);
void AddRedLamp(BlockModel& model, float x, float y, float z);

// Adds boxes by where they lie along a way and across it.
inline auto BoxesAlong(BlockModel& model, bool alongX)
{
    return [&model, alongX](float from, float to, float left, float right, float low, float high,
               const Material& material, Body body = Body::Solid)
    {
        if (alongX)
            model.AddBox({from, left, low}, {to, right, high}, material, body);
        else
            model.AddBox({left, from, low}, {right, to, high}, material, body);
    };
}
