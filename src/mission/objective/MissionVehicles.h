#pragma once

#include "map/Geometry.h"
#include "mission/objective/MissionProgress.h"

// The large things that a mission is about, as records of MissionProgress::vehicles.

// Puts it there, intact, and closes the cells that it takes.
void PlaceVehicle(VehicleRecord& vehicle, int type, const CellPoint& cell);
// The same for totems and generators that the map itself shows. On a later visit it is as it was left.
void PlaceVehicleOfMap(VehicleRecord& vehicle, int type, const CellPoint& cell);

// Damage to van or armoured car, which break in stages. True when it is a wreck now.
bool DamageVehicle(VehicleRecord& vehicle, int damage, int sprite);
void DestroyVehicle(VehicleRecord& vehicle);
void UpdateVehicleDamage(VehicleRecord& vehicle); // once a turn: stages of damage, and the end
VehicleRecord* FindVehicle(int sprite);           // null for none
bool IsVehicleLeft();                             // whether one still has its sprite
