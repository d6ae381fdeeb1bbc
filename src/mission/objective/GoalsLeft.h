#pragma once

#include "render/Sprite.h"

#include <vector>

// Where the present mission still wants something from the squad. Nobody should search the whole place for
// it: the map shows these points. Only those who hide among people have to be found.
std::vector<WorldPoint> FindGoalsLeft();
