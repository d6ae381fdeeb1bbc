#pragma once

#include "network/GameStamp.h"

// What this program was built from, and what it plays with.
GameStamp MakeGameStamp();
