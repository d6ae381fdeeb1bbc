#pragma once

#include "network/Commands.h"

// The points of a turn at which players' commands are carried out.
enum class CommandStep
{
    Selection, // first, so that everything else finds the right soldiers
    Location,
    Orders,
};

// Runs the commands of this turn that belong to the step, player by player.
void RunCommands(CommandStep step);
