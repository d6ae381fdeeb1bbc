#pragma once

#include "network/Commands.h"

// Every machine hears again and again how its soldiers are, so that a lost blow does not stay lost.
void PostHealth();
void SetSoldierHealth(const CommandRecord& command);
