#pragma once

#include "services/StateHash.h"

// Everything that flies: shots, grenades, and charges that were lit.
class CWeaponSystem
{
public:
    void Update();
    void Hash(StateHash& hash) const;
};

extern CWeaponSystem* g_lpWeaponSystem;
