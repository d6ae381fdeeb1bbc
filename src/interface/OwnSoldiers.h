#pragma once

#include "mission/squad/SoldierRecord.h"

// The squad as the player of this machine sees and commands it.

// On the map and able to go on.
bool IsHere(const SoldierRecord& soldier);
// Whoever is beside itself, or seized by the brood, obeys nobody.
bool Obeys(const SoldierRecord& soldier);
// Its own sprite, or that of the creature that carries it; -1: none.
int SeenSprite(const SoldierRecord& soldier);

// A bit for each soldier that takes orders now, the companion with them.
uint16_t SelectedUnits();
