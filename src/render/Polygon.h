#pragma once

#include "display/PixelView.h"

#include <array>

// Triangles filled row by row. They keep to their target and to their texture. Corners run clockwise on the
// screen; a triangle wound the other way shows its back and is left out. Right and lower edges are open, so
// that triangles which share an edge neither overlap nor leave gaps.

struct PolygonVertex
{
    int x = 0; // pixels
    int y = 0;
    int u = 0; // texels
    int v = 0;
};
using PolygonCorners = std::array<PolygonVertex, 3>;

enum class TexturePaint
{
    Plain, // every texel as it is
    Keyed, // without the texels of the transparent colour
    Lit,   // brightened, as by a flash nearby
};

// Textures are 8 to 1024 texels wide, in powers of two; others draw nothing.
void FillTexturedPolygon(
    const PixelView& target, const PolygonCorners& corners, const SpriteFrame& texture, TexturePaint paint);
void FillFlatPolygon(const PixelView& target, const PolygonCorners& corners, uint16_t colour);
