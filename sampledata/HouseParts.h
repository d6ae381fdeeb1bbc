#pragma once

#include "CityDesigns.h"

// What the quarter's houses are put together from.

struct Rectangle
{
    int x1, y1, x2, y2; // the outer walls, inclusive
};

enum class Front
{
    Windows,
    WideWindows,
    TallWindows,
};

struct Style
{
    Material wall;
    Material trim;
    Material foot; // of the ground floor
    Front front{};
};

// One face of a house that the player sees: towards +x or +y.
struct Face
{
    BlockModel& model;
    bool towardsX;
    float plane; // where the wall's cells end

    // `along` runs over the face, `depth` counts from its plane inwards.
    void Add(float from, float to, float low, float high, float deep, float shallow,
        const Material& material) const
    {
        if (towardsX)
            model.AddBox({plane - deep, from, low}, {plane - shallow, to, high}, material);
        else
            model.AddBox({from, plane - deep, low}, {to, plane - shallow, high}, material);
    }
    void Cut(float from, float to, float low, float high, float deep, float shallow) const
    {
        if (towardsX)
            model.CutBox({plane - deep, from, low}, {plane - shallow, to, high});
        else
            model.CutBox({from, plane - deep, low}, {to, plane - shallow, high});
    }
    CellNote& Note(int along, int z) const
    {
        const int wall = static_cast<int>(plane) / 32 - 1;
        return towardsX ? model.Note(wall, along, z) : model.Note(along, wall, z);
    }
};

// Along one side of a slot; depth counts from that side inwards.
struct SlotEdge
{
    BlockModel& model;
    RoadSide side;

    // Those at the back may be high without hiding anybody.
    bool IsBack() const { return side == ROAD_UP || side == ROAD_LEFT; }
    void Add(float from, float to, float low, float high, float outer, float inner,
        const Material& material) const;
    void Cut(float from, float to, float low, float high, float outer, float inner) const;
    CellNote& Note(int along) const;

private:
    Shape Place(float from, float to, float low, float high, float outer, float inner) const;
};

void AddWindow(const Face& face, int cell, int cells, int base, const Style& style, bool lit, bool tall);
// In a row, with room for the door at that cell.
void AddWindows(const Face& face, int first, int last, int base, const Style& style, float lit, Dice& dice,
    int doorCell = -9);
// An opening two cells wide and four levels high, without a leaf.
void AddDoor(const Face& face, int cell, int base, const Style& style, bool hasLamp);
void AddSign(const Face& face, int first, int last, int base, const Colour& colour);

void AddWalls(BlockModel& model, const Rectangle& house, int base, const Material& wall);
// The ceiling of one storey and the floor of the next, seen from outside as a band.
void AddSlab(BlockModel& model, const Rectangle& house, int level, const Material& top, const Material& band);
// Steps towards -y, two levels up with each cell, and the hole that they need in the slab above. Towards -x
// the two places change their roles.
void AddStairs(BlockModel& model, int x, int bottom, int base, const Material& material, int cells = 3,
    bool towardsX = false);
// Up to the standing level above the roof's floor, in the wall of column (x, y), seen from +x.
void AddLadder(BlockModel& model, int x, int y, int foot, int roof);
void AddParapet(
    BlockModel& model, const Rectangle& house, int level, const Material& material, const Material& rim);
void AddRoofThings(BlockModel& model, const Rectangle& house, int level, Dice& dice);
