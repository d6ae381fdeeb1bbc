#pragma once

#include "Motions.h"
#include "PersonBody.h"

AnimationDescriptor MakePersonAnimation(const Motion& motion, Sex sex);
