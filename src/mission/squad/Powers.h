#pragma once

#include "map/Geometry.h"
#include "mission/squad/SoldierAction.h"
#include "render/SpriteGame.h"

#include <cstdint>

// What soldiers do with the power of their minds. Who can do what stands in PowerTable.h.

bool IsFreeForPower(int soldier); // and for a speciality that works like one
// Starts it and takes its price, or ends the one at work. The target is a creature's sprite.
void UsePower(int soldier, int level, int target);
bool EndPower(int soldier);      // false while it has to go on, until there is room for its end
void BreakOffPower(int soldier); // at once, wherever the soldier is
void UpdatePowerTimer(int soldier);

// The actions ACTION_POWER_EFFECT and ACTION_POWER_RELEASE.
void BeginPowerAction(int soldier, SoldierAction action);
void StepPowerAction(int soldier);      // in every turn
void FinishPowerAnimation(int soldier); // its animations have ended
void EndPowerAction(int soldier);

bool CanBeStunned(int sprite);
void OnPowerStrikes(int sprite, ScriptEvent event);
void SpawnPowerEffect(const WorldPoint& at);
constexpr uint8_t MOST_FADED = 3; // who hides or is unseen
