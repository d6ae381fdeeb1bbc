#pragma once

#include "services/StateHash.h"

// Explosions, from the first flash to the last smoke.
class CExplosions
{
public:
    void Update();
    void Hash(StateHash& hash) const;
};

extern CExplosions* g_lpExplosions;
