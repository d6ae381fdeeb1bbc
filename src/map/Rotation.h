#pragma once

#include <array>

// Rows of a 3 x 3 matrix; a point is a column, so A * B turns by B first.
struct Matrix3
{
    std::array<std::array<float, 3>, 3> rows{};

    Matrix3 operator*(const Matrix3& right) const;
};

// The product of the turns about the three axes, named from left to right.
enum RotationOrder
{
    ROTATION_XYZ = 0,
    ROTATION_ZXY = 1,
    ROTATION_YZX = 2,
    ROTATION_ZYX = 3,
    ROTATION_XZY = 4,
    ROTATION_YXZ = 5,
};

// Angles in degrees, in steps of 1/4096 turn.
Matrix3 BuildRotationMatrix(float angleX, float angleY, float angleZ, RotationOrder order);
