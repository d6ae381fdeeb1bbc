#pragma once

#include "network/Commands.h"

struct MonsterRecord;

void LetCreatureDie(const CommandRecord& command);
void BringBackGroup(const CommandRecord& command);

// Whoever falls may leave his gun to the squad.
void PostWeaponDrop(const MonsterRecord& creature, int killer);
void DropWeapon(const CommandRecord& command);
