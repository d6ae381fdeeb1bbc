#pragma once

#include "map/Geometry.h"
#include "map/Rotation.h"

#include <array>

// Small arithmetic that placing and drawing models share.
inline WorldPoint Apply(const Matrix3& matrix, const WorldPoint& point)
{
    const auto row = [&](int i)
    { return matrix.rows[i][0] * point.x + matrix.rows[i][1] * point.y + matrix.rows[i][2] * point.z; };
    return {row(0), row(1), row(2)};
}

inline Matrix3 ScaleMatrix(const std::array<float, 3>& scale)
{
    return {{{{scale[0], 0, 0}, {0, scale[1], 0}, {0, 0, scale[2]}}}};
}

// Pixels; what is no number or too far away for any screen ends up at the limit, where products of two
// distances still fit an int.
constexpr int MAX_PIXEL_OFFSET = 4095;
inline float KeepNear(float pixels)
{
    constexpr float LIMIT = MAX_PIXEL_OFFSET;
    const float above = pixels > -LIMIT ? pixels : -LIMIT;
    return above < LIMIT ? above : LIMIT;
}
inline int TruncatePixel(float pixels)
{
    return static_cast<int>(KeepNear(pixels));
}
