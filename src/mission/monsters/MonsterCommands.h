#pragma once

#include "network/Commands.h"

void LetCreatureDie(const CommandRecord& command);
void BringBackGroup(const CommandRecord& command);
