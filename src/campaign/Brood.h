#pragma once

#include "campaign/Campaign.h"

// How the brood spreads over the city, grows lairs and attacks the sites.

// Streets and banks within the city that the brood has neither taken nor just lost.
bool IsCellOpenToBrood(CityCell cell);
bool IsBroodCell(CityCell cell);

// A new lair on the cell, and brood on the open cells around it. Jobs there end, sites fall.
void SpreadBrood(CityCell cell);
// A new lair somewhere between the two distances, in cells, from the nearest active site. False when there is
// no room for one.
bool PlantLair(int innerRadius, int outerRadius);
// Keeps the brood off a cell for the next growth cycles.
void MarkClearedCell(CityCell cell);
// One growth cycle.
void GrowLairs();

// Starts an attack on the nearest site from the given cell or, without one, from near some active site.
void LaunchBroodAttack(CityCell source = {}, int32_t type = 0);
// Starts one near a site of that kind, and on it.
void LaunchAttackOn(CitySiteKind target);
// To be called on every clock step: attacks whose time of day has come may become missions.
void ResolveBroodAttacks();
// Whether the player knows where the attack comes from, and may go there. He does once it has struck or can
// strike no more.
bool IsAttackKnown(const BroodAttack& attack);
// The player has cleared the source. False when no attack comes from there.
bool RemoveBroodAttackAt(CityCell source);
