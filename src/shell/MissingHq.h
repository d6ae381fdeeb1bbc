#pragma once

#include "shell/Screens.h"

class CCharacterDatabase;

// Stands in for the headquarters: the clock runs, and message boxes tell the news and offer the missions.
ArenaPtr<Screen> MakeMissingHq(ArenaPtr<CCharacterDatabase>& database);
