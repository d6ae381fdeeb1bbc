#pragma once

#include "shell/Screens.h"

class CCharacterDatabase;

// Stand where the headquarters and what belongs to them are still to be built: as little as leads from one
// mission to the next. The database is made with each new campaign.
ScreenFactories MakeMissingScreens(ArenaPtr<CCharacterDatabase>& database);
