#pragma once

#include <cstdint>

// The laboratories ask for a living creature of each kind, each up to six times. Whoever brings one home gets
// the remedy against all others.

// In the mission that is being set up one may be asked for, as the stage of the campaign has it.
void AskForSpecimen();
// The mission is over.
void SettleSpecimen(bool won);
