#pragma once

#include "services/StateHash.h"

#include <array>
#include <cstdint>

constexpr int ITEM_BASE_1 = 32; // classes of things on the ground that carry another one
constexpr int ITEM_BASE_2 = 33;

// Which thing was fitted to which base, and the way it looks.
class CItemMarkers
{
public:
    void LinkMarkedItem(int base, int item); // nothing happens once all places are taken
    void SetItemMarkerValue(int base, int32_t heading);
    void RemoveItemMarker(int base);
    void Hash(StateHash& hash) const;

    struct Marker
    {
        int32_t base = -1;
        int32_t item = -1;
        int32_t heading = 0;
    };
    std::array<Marker, 16> m_Markers;
};
