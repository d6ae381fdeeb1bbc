#pragma once

// The campaign's clock: soldiers heal, the brood acts, jobs appear and run out. Nothing moves any more once
// the campaign is over.

// How many steps the next pass of the headquarters takes: none while the player has news to read.
int ClockStepsThisPass();
// Missions missed in a quiet time cost the brood's one victory point instead of two.
void UpdateClock(int steps, bool quiet = false);
// Quiet time passes at once, as during a mission.
void FastForwardClock(int steps);
