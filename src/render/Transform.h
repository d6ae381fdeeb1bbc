#pragma once

#include "map/Geometry.h"
#include "map/Rotation.h"
#include "render/Direct3D.h"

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

// Everything about a model but the camera.
inline Matrix3 ModelMatrix(const ModelInstance& model, float heading)
{
    ModelRotation rotation = model.rotation;
    rotation.angles[1] = heading - 180; // unturned, models look the way of heading 180
    return ScaleMatrix(model.scale) * model.secondRotation.Matrix() * model.turned * rotation.Matrix();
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
