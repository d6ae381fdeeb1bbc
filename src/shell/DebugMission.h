#pragma once

// Puts what a tester chose in the place of what the HQ set up.
void ApplyDebugMissionChoice();
