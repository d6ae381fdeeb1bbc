#pragma once

#include "devices/AmbientSoundList.h"

// What is heard now and then in a zone; nothing in places that are quiet.
void FillAmbientList(CAmbientSoundList& list, int levelType, int zoneVariant);
