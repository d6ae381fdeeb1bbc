/*
 * Keeps at most one marker per base as it links them, in a fixed table where a base of -1 means a
 * free place.
 */
#include "mission/weapons/ItemMarkers.h"

#include <algorithm>

void CItemMarkers::LinkMarkedItem(int base, int item)
{
    // Frees the base's own place first, so linking it again works with all places taken. Its
    // heading starts at 0 again.
    RemoveItemMarker(base);
    if (const auto place = std::ranges::find(m_Markers, -1, &Marker::base); place != m_Markers.end())
        *place = {base, item};
}

void CItemMarkers::SetItemMarkerValue(int base, int32_t heading)
{
    // Without the test for -1, a free place would match.
    if (const auto marker = std::ranges::find(m_Markers, base, &Marker::base);
        base != -1 && marker != m_Markers.end())
        marker->heading = heading;
}

void CItemMarkers::RemoveItemMarker(int base)
{
    std::ranges::replace_if(
        m_Markers, [base](const Marker& marker) { return marker.base == base; }, Marker());
}

void CItemMarkers::Hash(StateHash& hash) const
{
    for (const Marker& marker : m_Markers)
        if (marker.base != -1)
            hash.Add(marker.base, marker.item, marker.heading);
}
