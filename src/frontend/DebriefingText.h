#pragma once

#include "frontend/MissionText.h"

// How the mission went and what each soldier did. Only reads: what a mission changes in the campaign has been
// settled before.
MissionText ComposeDebriefing();
