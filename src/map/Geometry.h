#pragma once

#include <cmath>
#include <cstdint>

#include "display/blit/SurfaceGeometry.h"

// World units: 32 to a cell, 16 to a level. Headings are degrees: 0 towards -y, 90 towards +x.
constexpr int CELL_SIZE = 32;
constexpr int LEVEL_HEIGHT = 16;
constexpr int WORLD_SIZE = 4160;

// Where the world's corner lies in the picture of the whole map.
constexpr int PLAYFIELD_X = 1280;
constexpr int PLAYFIELD_Y = -640;

struct WorldPoint
{
    float x = 0;
    float y = 0;
    float z = 0;
};

struct CellPoint
{
    int x = -1;
    int y = -1;
    int z = -1;

    bool operator==(const CellPoint&) const = default;
};

struct ScreenPoint
{
    int x = 0;
    int y = 0;
};

// World and cells. Which of the two level functions holds is part of each rule: what a sprite stands on is
// rounded, what a line passes through is truncated.
constexpr int CellOf(float world)
{
    return static_cast<int>(world) / CELL_SIZE;
}
constexpr int TruncatedLevel(float z)
{
    return static_cast<int>(z) / LEVEL_HEIGHT;
}
inline int RoundedLevel(float z)
{
    return static_cast<int>(std::round(z / LEVEL_HEIGHT));
}
constexpr CellPoint TruncatedCell(const WorldPoint& at)
{
    return {CellOf(at.x), CellOf(at.y), TruncatedLevel(at.z)};
}
inline CellPoint RoundedCell(const WorldPoint& at)
{
    return {CellOf(at.x), CellOf(at.y), RoundedLevel(at.z)};
}
// Commands hold the column of a cell in one word.
constexpr uint16_t PackedCell(const CellPoint& cell)
{
    return static_cast<uint16_t>(256 * cell.x + cell.y);
}
constexpr CellPoint UnpackedCell(uint16_t column, int z)
{
    return {column >> 8, column & 0xFF, z};
}
constexpr int CellCentre(int cell)
{
    return cell * CELL_SIZE + CELL_SIZE / 2;
}
constexpr WorldPoint CellCorner(const CellPoint& cell)
{
    return {static_cast<float>(cell.x * CELL_SIZE), static_cast<float>(cell.y * CELL_SIZE),
        static_cast<float>(cell.z * LEVEL_HEIGHT)};
}
// Where a unit in the middle of the cell has its feet.
constexpr WorldPoint FloorCentre(const CellPoint& cell)
{
    return {static_cast<float>(CellCentre(cell.x)), static_cast<float>(CellCentre(cell.y)),
        static_cast<float>(cell.z * LEVEL_HEIGHT)};
}

// The isometric mapping and its inverse.
constexpr ScreenPoint WorldToIso(int x, int y)
{
    return {x - y + 32, (x + y) / 2};
}
constexpr ScreenPoint IsoToWorld(int sx, int sy)
{
    const int half = (sx - 32) / 2;
    return {half + sy, sy - half};
}
constexpr void WorldToIsoF(float x, float y, float& sx, float& sy)
{
    sx = x - y + 32;
    sy = (x + y) / 2;
}
constexpr void IsoToWorldF(float sx, float sy, float& x, float& y)
{
    const float half = (sx - 32) / 2;
    x = half + sy;
    y = sy - half;
}
// Where a world point lies in the picture of the map.
constexpr ScreenPoint WorldToPlayfield(int x, int y, int z)
{
    const ScreenPoint iso = WorldToIso(x, y);
    return {iso.x + PLAYFIELD_X, iso.y + PLAYFIELD_Y - z};
}
constexpr ScreenPoint WorldToPlayfield(const WorldPoint& at)
{
    return WorldToPlayfield(static_cast<int>(at.x), static_cast<int>(at.y), static_cast<int>(at.z));
}

// Far enough inside the picture to stand, to be walked to, to be aimed at.
bool IsOnPlayfield(const WorldPoint& at);
bool IsOnPlayfieldBelowTop(const WorldPoint& at);

// Headings up to a whole turn outside 0 to 360 come back into it.
constexpr float NormaliseHeading(float heading)
{
    return heading < 0 ? heading + 360 : heading >= 360 ? heading - 360 : heading;
}
// The smaller way round from one heading to the other: 0 to 180.
inline float HeadingDifference(float a, float b)
{
    const float difference = std::abs(a - b);
    return difference > 180 ? 360 - difference : difference;
}
// The heading of a way that leads dx and dy on.
float HeadingOf(double dx, double dy);
float AngleBetweenPoints(float x1, float y1, float x2, float y2);
// Whole units; both differences are truncated first.
int DistanceBetweenPoints(float x1, float y1, float x2, float y2);
// Whole units of the exact distance.
int RoundedDistance2D(float x1, float y1, float x2, float y2);
// The same from one point to another, whatever their heights.
inline float AngleBetweenPoints(const WorldPoint& from, const WorldPoint& to)
{
    return AngleBetweenPoints(from.x, from.y, to.x, to.y);
}
inline int DistanceBetweenPoints(const WorldPoint& from, const WorldPoint& to)
{
    return DistanceBetweenPoints(from.x, from.y, to.x, to.y);
}
inline int RoundedDistance2D(const WorldPoint& from, const WorldPoint& to)
{
    return RoundedDistance2D(from.x, from.y, to.x, to.y);
}
// The point at a heading and distance from (x, y).
void PolarOffset(float x, float y, float heading, float distance, float& outX, float& outY);

// Whether a cell's centre lies inside the picture with room to spare. Nobody walks outside these margins.
constexpr bool IsInsideMargins(int x, int y, int level)
{
    const ScreenPoint point = WorldToPlayfield(CellCentre(x), CellCentre(y), level * LEVEL_HEIGHT);
    return point.x >= -15 && point.x < 2575 && point.y >= 6 && point.y < 2220;
}

// Into the cells where units can be: x and y 1 to 129, standing level 1 to 26.
void ClampCell(int* x, int* y, int* z);
