#pragma once

#include "mission/creatures/Creature.h"

#include <array>
#include <memory>

// By MonsterType.
extern const std::array<CreatureBody, MONSTER_TYPES> CREATURE_BODIES;

// The class of a MonsterType; null for a type without one.
std::unique_ptr<CCreature> MakeCreatureClass(int type);
