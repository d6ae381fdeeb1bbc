#pragma once

#include <cstdint>

// The laboratories ask for a living creature of each kind, each up to six times. Whoever brings one home gets
// the remedy against all others.

// The first kind that is wanted in that stage; in the earliest and latest ones the first and the last of all.
int32_t SpecimenKindOfStage(int32_t stage);

// In the mission that is being set up one may be asked for, as the stage of the campaign has it.
void AskForSpecimen();
// The mission is over.
void SettleSpecimen(bool won);
