#pragma once

#include "BlockModel.h"
#include "Picture.h"

#include <array>
#include <span>
#include <vector>

constexpr float CELL_WIDTH = 32;
constexpr float LEVEL_RISE = 16;
constexpr float TILE_MARGIN = 11; // how far a cell sees its surroundings, for shadows in corners

// What lies at a place, holes cut out; null for air.
const Shape* FindShape(std::span<const Shape> shapes, const Place& place);

// Where a grain looks different from cell to cell, a tile exists in several variants.
bool IsVaried(Grain grain);

// The surroundings of one cell, relative to its low corner, ready to be asked many times.
class ShapeField
{
public:
    explicit ShapeField(const std::vector<Shape>& shapes);

    // Only for places inside the cell and its margin.
    const Shape* Find(const Place& place);
    // For a place in the air: how many more whole steps back along the line of sight lie in the air, too.
    // There may be more.
    int CountAir(const Place& place) const;

private:
    // Small blocks that mostly lie in one shape or in the air; worked out when first asked for.
    static constexpr float BLOCK = 4;
    static constexpr int WIDTH = 14;
    static constexpr int HEIGHT = 10;
    enum class State : uint8_t
    {
        Unknown,
        Uniform,
        Mixed,
    };
    struct Block
    {
        const Shape* shape = nullptr; // if mixed, the last one that reaches into it
        State state = State::Unknown;
    };
    Block Examine(int x, int y, int z) const;

    const std::vector<Shape>& m_Shapes;
    std::array<Block, static_cast<size_t>(WIDTH) * WIDTH * HEIGHT> m_Blocks;
};

struct PaintedTile
{
    Picture picture;                 // 64 x 48 pixels
    std::vector<Material> materials; // as they came into sight
    std::vector<uint8_t> made;       // of which of them each pixel is
};
// The cell as the map's picture shows it.
PaintedTile PaintTile(ShapeField& field, int variant);
