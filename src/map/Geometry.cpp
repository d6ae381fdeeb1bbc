/*
 * Tells whether a world point lies well inside the map's picture, and works out headings,
 * distances and offset points on the ground. The calls that take two points cut the differences to
 * whole numbers before handing them to HeadingOf or RoundedDistance2D, except for
 * RoundedDistance2D itself.
 */
#include "map/Geometry.h"

#include <algorithm>
#include <cmath>

#include "services/Trigonometry.h"

bool IsOnPlayfield(const WorldPoint& at)
{
    const ScreenPoint point = WorldToPlayfield(at);
    return point.x >= 11 && point.x < 2550 && point.y >= 11 && point.y < 2220;
}

bool IsOnPlayfieldBelowTop(const WorldPoint& at)
{
    const ScreenPoint point = WorldToPlayfield(at);
    return point.x >= 11 && point.x < 2550 && point.y >= 151 && point.y < 2240;
}

float HeadingOf(double dx, double dy)
{
    if (dx == 0)
        return dy >= 0 ? 180.0f : 0.0f;
    if (dy == 0)
        return dx > 0 ? 90.0f : 270.0f;
    // For dy = -1, dx = 1 gives 45 and dx = -1 gives -45, which becomes 315. For dy = 1, dx = 1
    // gives -45 + 180 = 135.
    float heading = static_cast<float>(-GameAtan(dx / dy)) * 57.295775f;
    if (dy > 0)
        heading += 180.0f;
    if (heading < 0)
        heading += 360.0f;
    return heading;
}

float AngleBetweenPoints(float x1, float y1, float x2, float y2)
{
    // Units a hundredth apart count as being at the same x or y.
    return HeadingOf(static_cast<int>((x2 - x1) * 100), static_cast<int>((y2 - y1) * 100));
}

int DistanceBetweenPoints(float x1, float y1, float x2, float y2)
{
    // Differences of 3.9 and 4.9 count as 3 and 4, so the distance is 5.
    return RoundedDistance2D(0, 0, std::trunc(x2 - x1), std::trunc(y2 - y1));
}

int RoundedDistance2D(float x1, float y1, float x2, float y2)
{
    const float dx = x2 - x1;
    const float dy = y2 - y1;
    return static_cast<int>(std::sqrt(dx * dx + dy * dy) + 0.5f);
}

void PolarOffset(float x, float y, float heading, float distance, float& outX, float& outY)
{
    const double radians = heading * 0.017453292;
    outX = x + static_cast<float>(GameSin(radians)) * distance;
    outY = y - static_cast<float>(GameCos(radians)) * distance;
}

void ClampCell(int* x, int* y, int* z)
{
    // A null pointer leaves that coordinate out.
    if (x)
        *x = std::clamp(*x, 1, 129);
    if (y)
        *y = std::clamp(*y, 1, 129);
    if (z)
        *z = std::clamp(*z, 1, 26);
}
