#pragma once

#include "places/Place.h"

// Where the squad trains: a yard of the headquarters, whose tiles it shares.
SlotDesign DesignTrainingGround(char letter);
