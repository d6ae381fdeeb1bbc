#pragma once

#include "Skeleton.h"

#include <cstdint>

enum Hold : uint8_t
{
    EMPTY_HANDED,
    PISTOL,
    RIFLE,
    HOLDS,
};

// How a person stands, kneels and lies, by what is in the hands.
Pose Standing(Hold hold); // ready, the gun in front of the chest
Pose Kneeling(Hold hold);
Pose Lying(Hold hold);

// Arms only, for any stance but lying.
void Carry(Pose& pose, Hold hold);               // on the way
void Aim(Pose& pose, Hold hold, float rise = 0); // in degrees
void FreeHands(Pose& pose);
// The gun on the back, or on its way there.
void Sling(Pose& pose);
