#pragma once

#include "campaign/CharacterDatabase.h"
#include "shell/Screens.h"
#include "strategic/HqEntry.h"

#include <optional>

// What comes between two missions: the headquarters, or whatever sets up a mission that nobody plans there.
// The place is the player's in headquarters that are built anew.
ArenaPtr<Screen> MakeHq(
    int32_t gameType, ArenaPtr<CCharacterDatabase>& database, std::optional<OwnPlace>& place);
void StepStrategicClock();
