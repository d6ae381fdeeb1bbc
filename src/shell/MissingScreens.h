#pragma once

#include "shell/Screens.h"

// Stand where what belongs to a mission is still to be built: as little as leads from one to the next.
ScreenFactories MakeMissingScreens();
