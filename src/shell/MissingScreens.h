#pragma once

#include "shell/Screens.h"

// Stands where a screen is not built yet: it says so and leads back to the title page.
ScreenFactories MakeMissingScreens();
