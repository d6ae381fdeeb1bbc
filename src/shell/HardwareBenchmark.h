#pragma once

#include "services/GameFlags.h"

#include <cstdint>

// What a machine of this memory in bytes and this clock rate shows by default.
DetailOptions ChooseDetails(uint64_t memory, uint32_t megahertz);

// Measures the machine at the game's first start and stores the details that suit it as the player's options.
void RunHardwareBenchmark();
// Whether that is still to be done.
bool IsHardwareBenchmarkDue();
