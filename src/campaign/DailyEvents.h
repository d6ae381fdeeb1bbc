#pragma once

// What each new day brings, beside the everyday jobs: supplies, convoys, crashes, and whatever the stage of
// the campaign asks for.
void RunDailyEvents();
