#pragma once

// What the interface of one mission leaves to that of the next, and what was explained already. It lies in
// the campaign's state, where 0 is how everything begins.

void RecallInterface(bool& panelsHidden); // once the mission is set up
void RememberInterface(bool panelsHidden);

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
