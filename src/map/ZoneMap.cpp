#include "map/ZoneMap.h"

ZoneMap* g_lpZoneMap = nullptr;
