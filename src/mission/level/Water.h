#pragma once

#include "services/StateHash.h"

// Ripples and splashes on the water of a zone.
class CWater
{
public:
    void Update();
    void Hash(StateHash& hash) const;
};

extern CWater* g_lpWater;
