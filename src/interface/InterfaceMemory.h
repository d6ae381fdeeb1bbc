#pragma once

#include <array>
#include <cstdint>

// What the interface of one mission leaves to that of the next, and what was explained already. It lies in
// the campaign's state, where 0 is how everything begins.

struct KeptInterface
{
    bool panelsHidden = false;
    std::array<uint8_t, 4> groups{}; // the soldiers that a key selects; only for the mission that is saved
};
KeptInterface RecallInterface(); // once the mission is set up
void RememberInterface(const KeptInterface& kept);

// What somebody in training is told the first time.
enum class TrainingHelp
{
    None,
    Selecting,
    Turning,
    Firing,
    FiringTogether,
};
// In a training mission a box tells it, once; the mission waits.
void ShowTrainingHelp(TrainingHelp help);
