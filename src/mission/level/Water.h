#pragma once

#include "mission/weapons/PictureSeries.h"
#include "services/StateHash.h"

#include <array>

// Ripples here and there on the water of a zone.
class CWater
{
public:
    CWater();

    void Update();
    void Hash(StateHash& hash) const;

private:
    struct Ripple
    {
        int sprite = -1;
        int x = 0; // its column of the map
        int y = 0;
    };
    void Place(Ripple& ripple);

    std::array<Ripple, 40> m_Ripples;
    PictureSeries m_Pictures;
};

extern CWater* g_lpWater;
