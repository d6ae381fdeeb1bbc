#pragma once

#include "Canvas.h"

#include "map/MapCell.h"

#include <cstdint>
#include <vector>

// In world units: 32 to a cell across, 16 to a level up.
struct Place
{
    float x = 0, y = 0, z = 0;
};

enum class Grain : uint8_t
{
    Plain,
    Asphalt,
    Slabs,
    Cobbles,
    Bricks,
    Plaster,
    Concrete,
    Panels,
    Planks,
    Shutter,
    Gravel,
    Grass,
    Leaves,
    Water,
    Glass,
    Metal,
    Flesh,
    Tiles,
    Earth, // trodden, in patches
    Hide,  // what a brood has lined its walls with
};

struct Material
{
    Colour colour;
    Grain grain = Grain::Plain;
    bool shines = false; // as bright on every side

    bool operator==(const Material&) const = default;
};

// Whether a body can pass through what is drawn.
enum class Body : uint8_t
{
    Solid,
    Loose,
};

enum class Form : uint8_t
{
    Box,
    Column, // upright and round
    Ball,
};

struct Shape
{
    Form form = Form::Box;
    Place low, high; // the corners of its box
    Material material;
    Body body = Body::Solid;
    bool isHole = false;
};

// What the map says of a cell beside its look.
struct CellNote
{
    int x = 0, y = 0, z = 0;
    int type = -1; // -1 for what the shapes give
    bool object = false;
    bool deployment = false;
    bool water = false;
    uint8_t kind = 0;
    uint8_t light = 0;
    int tile = 0;     // the game knows some cells by the number of their tile
    uint8_t link = 0; // ties the cell to a switch, door or other object of the same number
};

// One building of the map: 10 x 10 cells. Later shapes cut into earlier ones.
class BlockModel
{
public:
    static constexpr int SIZE = 10;

    void AddBox(const Place& low, const Place& high, const Material& material, Body body = Body::Solid);
    void AddColumn(float x, float y, float radius, float bottom, float top, const Material& material,
        Body body = Body::Solid);
    void AddBall(const Place& centre, const Place& radii, const Material& material, Body body = Body::Solid);
    void CutBox(const Place& low, const Place& high);

    // Whole cells, from the first to the last inclusive.
    void AddCells(int x1, int y1, int z1, int x2, int y2, int z2, const Material& material);
    void CutCells(int x1, int y1, int z1, int x2, int y2, int z2);

    // All of it, by whole cells; what comes to lie below the map is gone.
    void Move(int cellsX, int cellsY, int levels);

    // The cell's note, made on first use.
    CellNote& Note(int x, int y, int z);
    const CellNote* FindNote(int x, int y, int z) const;
    CellNote* FindPoint(int kind); // the first deployment point of that kind

    std::vector<Shape> shapes;

private:
    std::vector<CellNote> m_Notes;
};
