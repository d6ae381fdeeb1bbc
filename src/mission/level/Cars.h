#pragma once

#include "services/StateHash.h"

// The cars, lorries and trains of a zone.
class CCars
{
public:
    void Update();
    void Hash(StateHash& hash) const;
};

extern CCars* g_lpCars;
