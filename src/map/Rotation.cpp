/*
 * Builds a rotation matrix from three angles by multiplying one matrix per axis in the order asked
 * for. Sines and cosines come from a shared table, so angles are rounded to its steps.
 */
#include "map/Rotation.h"

#include "services/SineTable.h"

Matrix3 Matrix3::operator*(const Matrix3& right) const
{
    Matrix3 product;
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            product.rows[row][column] = rows[row][0] * right.rows[0][column] +
                                        rows[row][1] * right.rows[1][column] +
                                        rows[row][2] * right.rows[2][column];
    return product;
}

Matrix3 BuildRotationMatrix(float angleX, float angleY, float angleZ, RotationOrder order)
{
    const auto sine = [](float angle) { return g_SineTable[SineStep(angle)]; };
    // A cosine is the sine a quarter turn on, read further along the same table without wrapping
    // round.
    const auto cosine = [](float angle) { return g_SineTable[SineStep(angle) + COSINE_OFFSET]; };
    const float sx = sine(angleX), cx = cosine(angleX);
    const float sy = sine(angleY), cy = cosine(angleY);
    const float sz = sine(angleZ), cz = cosine(angleZ);
    // Positive angles turn x towards y about the z axis: 90 degrees take (1, 0, 0) to (0, 1, 0).
    const Matrix3 x{{{{1, 0, 0}, {0, cx, -sx}, {0, sx, cx}}}};
    const Matrix3 y{{{{cy, 0, sy}, {0, 1, 0}, {-sy, 0, cy}}}};
    const Matrix3 z{{{{cz, -sz, 0}, {sz, cz, 0}, {0, 0, 1}}}};
    switch (order)
    {
    case ROTATION_XYZ:
        return x * y * z;
    case ROTATION_ZXY:
        return z * x * y;
    case ROTATION_YZX:
        return y * z * x;
    case ROTATION_ZYX:
        return z * y * x;
    case ROTATION_XZY:
        return x * z * y;
    case ROTATION_YXZ:
        return y * x * z;
    }
    // Reached only by a value outside the enumeration, which counts as ROTATION_XYZ.
    return x * y * z;
}
