#pragma once

#include "mission/creatures/Creature.h"

#include <memory>

// The class of a MonsterType; null for a type without one.
std::unique_ptr<CCreature> MakeCreatureClass(int type);
