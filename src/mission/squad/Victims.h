#pragma once

#include "map/Geometry.h"

// How the last battle is won: a soldier who steps into the light before the Mind becomes one of its victims,
// and is led to it.

// Whether the soldier stands in the light now. It does nothing of its own any more.
bool StepIntoLight(int soldier);
void OnTurnedVictim(int sprite); // the light is out
void LeadVictim(int soldier);    // whenever it rests

void SpawnTeleportEffect(const WorldPoint& at);
