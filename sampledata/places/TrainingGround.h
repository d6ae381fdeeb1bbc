#pragma once

#include "places/Place.h"

void AddYard(BlockModel& model); // its floor
// Where the squad trains: a yard of the headquarters, whose tiles it shares.
SlotDesign DesignTrainingGround(char letter);
