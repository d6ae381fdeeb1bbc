#pragma once

#include "devices/SoundEffectTable.h"
#include "mission/level/DoorTable.h"

// What the objects of several themes have in common.

constexpr SoundEffectId MOTOR_STARTS = 19, MOTOR_STOPS = 20; // of doors and lifts
constexpr int ROLLING_LOOP = 305;                            // of boulders
constexpr int DOOR_HEIGHT = 4;                               // levels

CellPoint CellOfDoor(const DoorRecord& door); // where it was made
bool IsDoorShown(const DoorRecord& door);

// Heard where the object is now. A loop goes on until it is stopped or the sprite is gone.
void PlayAtDoor(const DoorRecord& door, SoundEffectId sound);
void StartLoopAt(int slot, int loop);
void StopDoorLoop(const DoorRecord& door);

void ShakeAround(const WorldPoint& at); // the view
void CrushIn(const CellPoint& cell);    // whoever is there, up to the height of a door

// The next picture of its animation; the last one is followed by the first.
void ShowNextFrame(const DoorRecord& door);

// A generator closes its cell while it stands.
void StepGenerator(const DoorRecord& generator);

// A floor that soldiers can ride on, and what it leaves behind.
void MakeFloor(const CellPoint& cell, int type, int link);
void RemoveFloor(const CellPoint& cell);
