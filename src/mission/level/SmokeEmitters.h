#pragma once

#include "services/StateHash.h"

// Smoke and fires that stay.
class CSmokeEmitters
{
public:
    void Update();
    void Hash(StateHash& hash) const;
};

extern CSmokeEmitters* g_lpSmokeEmitters;
