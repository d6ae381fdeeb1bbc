#pragma once

#include "services/StateHash.h"

// What is left of creatures that were hit. Nobody stumbles over it.
class CGore
{
public:
    void Update();
    void Hash(StateHash& hash) const;
};

extern CGore* g_lpGore;
