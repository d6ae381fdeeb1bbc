#pragma once

#include "services/StateHash.h"

// Doors, and what opens, hatches or works like them: eggs, generators, machines.
class CDoors
{
public:
    void Update();
    void Hash(StateHash& hash) const;
};

extern CDoors* g_lpDoors;
