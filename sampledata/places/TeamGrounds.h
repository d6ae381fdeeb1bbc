#pragma once

#include "places/Place.h"

#include <vector>

// Where teams fight for flags and posts: yards of the headquarters, whose tiles they share.
std::vector<Plan> TeamGrounds();
// Nothing for a letter that stands for something else.
SlotDesign DesignTeamGround(char letter);
