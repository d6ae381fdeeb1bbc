#pragma once

#include "campaign/Campaign.h"

// Services on the city map: ways, sites that move, marks of battles won, and the hives of the last stages.

// Fills m_TravelDistances from the last active command post on. A way costs 1024 for each brood cell that it
// enters and 1 for any other; NEVER where there is no way or no post.
void ComputeTravelDistances();
int32_t CityStepCost(CityCell cell);

// Marks the cell and some of those around it; the same campaign always marks the same ones.
void MarkHighlights(CityCell cell);
void LoseSite(CitySite& site);
// After a loss: the first command post left takes over. Without any base of a kind the campaign is lost.
void CountSites();
// To some other place. False when none is free.
bool RelocateSite(CitySite& site);

// Finds lairs for the hives from this number on. There may be fewer than eight if the city has no room.
void PlaceStageSixObjectives(int first);
int CountMetObjectives();
// The hive on that cell, if there is one, is done and gets the value.
void MeetObjectiveAt(CityCell cell, int32_t value);

// Tells the player about one more portal hive that he has not cleared yet.
void RevealPortalHive();

int CountGrownLairs();
void ScrollToGrownLair(int number); // counted from 1

int CountActiveTableEntries(); // attacks that are not finished
// An attack as the host of a session tells it.
void StoreBroodAttack(int index, const BroodAttack& attack);
