#pragma once

#include "Skeleton.h"

#include <cstdint>

enum Hold : uint8_t
{
    EMPTY_HANDED,
    PISTOL,
    RIFLE,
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

// Another stance with the gun at the eye, kicked back by a shot.
Pose AimingFrom(Pose pose, Hold hold, float rise, float kick = 0);
Pose LyingKick(Hold hold, float kick);
Pose Hurt(Pose pose, float force);

// At work.
Pose Shouldering(); // the gun goes onto the back
Pose Reaching();    // down to the ground
Pose Rummaging(float side);
Pose Searching(float side); // standing, hands at the height of a shelf
Pose OnLadder(float phase);
Pose Gesture(float left, float right, float lean); // arms from hanging, 0, to high above the head, 1

// Falling and fallen.
Pose OnTheKnees(Hold hold);
Pose Crumpled(); // face down
Pose OnTheBack();
Pose Curled(); // for rolls, low over the ground
