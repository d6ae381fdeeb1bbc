#pragma once

#include "Canvas.h"

#include <initializer_list>
#include <utility>
#include <vector>

using Path = std::vector<Spot>;

// A small sign of strokes and filled shapes. It is drawn enlarged, for the canvas to be shrunk afterwards.
struct LineArt
{
    std::vector<Path> strokes;
    std::vector<Path> areas;
};
constexpr int LINE_ART_DETAIL = 4;

Path Enlarged(std::span<const Spot> path, const Spot& corner = {}, float scale = 1);
// A part of a circle; angles go clockwise from the right, in turns.
Path Arc(const Spot& centre, float radius, float from = 0, float to = 1);

struct LineArtStyle
{
    Colour colour;
    float stroke = 2.2f;
    float rim = 1.3f; // dark below bright, to be seen on snow and in cellars
    Spot corner = {};
    float scale = 1; // of the places, not of the strokes
};
void DrawLineArt(Canvas& canvas, const LineArt& art, const LineArtStyle& style);

// Stands out from any ground by a rim: everything opaque is repeated in its colour at these distances.
Canvas WithRim(const Canvas& thing, std::initializer_list<std::pair<int, int>> sides, const Colour& colour);
