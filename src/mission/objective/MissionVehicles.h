#pragma once

#include "map/Geometry.h"
#include "mission/objective/MissionProgress.h"

// The large things that a mission is about, as records of MissionProgress::vehicles.

// Damage to van or armoured car, which break in stages. True when it is a wreck now.
bool DamageVehicle(VehicleRecord& vehicle, int damage, int sprite);
void DestroyVehicle(VehicleRecord& vehicle);
void UpdateVehicleDamage(VehicleRecord& vehicle); // once a turn: stages of damage, and the end
VehicleRecord* FindVehicle(int sprite);           // null for none
bool IsVehicleLeft();                             // whether one still has its sprite
