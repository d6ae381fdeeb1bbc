#pragma once

#include "Lofts.h"
#include "Skeleton.h"

enum Sex : uint8_t
{
    MAN,
    WOMAN,
    LEFT_BARREL, // men whose left hand has become a gun,
    TWO_BARRELS, // or both
};

// Where the parts of a body lie on its texture of 128 x 64 texels. Each is wrapped around its part from the
// back over the outer side, the front and the inner side, from top to bottom.
constexpr int PERSON_TEXTURE_WIDTH = 128;
constexpr int PERSON_TEXTURE_HEIGHT = 64;
constexpr SkinPatch TRUNK_PATCH{4, 0, 56, 32};
constexpr SkinPatch HEAD_PATCH{62, 0, 40, 24};
constexpr SkinPatch HAIR_PATCH{104, 0, 24, 12};
constexpr SkinPatch ARM_PATCH{62, 26, 32, 38};
constexpr SkinPatch LEG_PATCH{4, 34, 32, 30};
constexpr SkinPatch BOOT_PATCH{38, 34, 22, 16};

// One body in several forms: the same triangles, so that each wears every uniform.
MeshFile MakePersonMesh(Sex sex);

PosedBody PosePerson(const Pose& pose, Sex sex);
