#pragma once

#include "map/ZoneMap.h"

// The game above a map on which nobody stands.
struct NoUnits : MapHost
{
    WorldPoint GetSpritePosition(int) const override { return {}; }
};
