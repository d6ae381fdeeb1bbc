/*
 * Collects the shapes of a model and the notes on its cells. Boxes, columns, balls and cuts go
 * into one list in the order of the calls, each kept as its two outer corners, and a flag marks
 * the cuts. The cell methods count in whole cells and pass through Corner to the box methods. Move
 * shifts shapes and notes together so that they keep matching.
 */
#include "BlockModel.h"

#include <algorithm>

void BlockModel::AddBox(const Place& low, const Place& high, const Material& material, Body body)
{
    shapes.push_back({Form::Box, low, high, material, body, false});
}

void BlockModel::AddColumn(
    float x, float y, float radius, float bottom, float top, const Material& material, Body body)
{
    shapes.push_back({Form::Column, {x - radius, y - radius, bottom}, {x + radius, y + radius, top}, material,
        body, false});
}

void BlockModel::AddBall(const Place& centre, const Place& radii, const Material& material, Body body)
{
    shapes.push_back({Form::Ball, {centre.x - radii.x, centre.y - radii.y, centre.z - radii.z},
        {centre.x + radii.x, centre.y + radii.y, centre.z + radii.z}, material, body, false});
}

void BlockModel::CutBox(const Place& low, const Place& high)
{
    shapes.push_back({Form::Box, low, high, {}, Body::Loose, true});
}

static Place Corner(int x, int y, int z)
{
    return {static_cast<float>(x * 32), static_cast<float>(y * 32), static_cast<float>(z * 16)};
}

void BlockModel::AddCells(int x1, int y1, int z1, int x2, int y2, int z2, const Material& material)
{
    // The last cell is included, hence the 1 added. Cells 0, 0, 0 to 1, 0, 2 make a box from the
    // origin to 64, 32, 48.
    AddBox(Corner(x1, y1, z1), Corner(x2 + 1, y2 + 1, z2 + 1), material);
}

void BlockModel::CutCells(int x1, int y1, int z1, int x2, int y2, int z2)
{
    CutBox(Corner(x1, y1, z1), Corner(x2 + 1, y2 + 1, z2 + 1));
}

void BlockModel::Move(int cellsX, int cellsY, int levels)
{
    const Place way = Corner(cellsX, cellsY, levels);
    for (Shape& shape : shapes)
        for (Place* corner : {&shape.low, &shape.high})
            *corner = {corner->x + way.x, corner->y + way.y, corner->z + way.z};
    for (CellNote& note : m_Notes)
    {
        note.x += cellsX;
        note.y += cellsY;
        note.z += levels;
    }
    // Notes pushed below level 0 are dropped for good, so moving back up does not restore them.
    // Shapes are kept.
    std::erase_if(m_Notes, [](const CellNote& note) { return note.z < 0; });
}

const CellNote* BlockModel::FindNote(int x, int y, int z) const
{
    const auto found = std::find_if(m_Notes.begin(), m_Notes.end(),
        [&](const CellNote& note) { return note.x == x && note.y == y && note.z == z; });
    return found == m_Notes.end() ? nullptr : &*found;
}

// Gives the first match, or null if no deployment note has this kind.
CellNote* BlockModel::FindPoint(int kind)
{
    const auto point = std::ranges::find_if(
        m_Notes, [kind](const CellNote& note) { return note.deployment && note.kind == kind; });
    return point == m_Notes.end() ? nullptr : &*point;
}

CellNote& BlockModel::Note(int x, int y, int z)
{
    // Finds or creates, so a cell has one note at most when made here. A new note may move the
    // whole list in memory, which ends earlier references and pointers to notes.
    if (const CellNote* note = FindNote(x, y, z))
        return m_Notes[note - m_Notes.data()];
    CellNote note;
    note.x = x;
    note.y = y;
    note.z = z;
    return m_Notes.emplace_back(note);
}
