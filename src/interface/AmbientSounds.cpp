/*
 * Fills a sound list for a place by going through a fixed table of level types and zone variants.
 * Each matching row adds its range, so a level may draw on several rows.
 */
#include "interface/AmbientSounds.h"

#include "campaign/LevelType.h"
#include "services/Report.h"

constexpr int ANY = -1;

struct AmbientRange
{
    int levelType;
    int zoneVariant;
    SoundEffectId first;
    int32_t count;
};

// Rows with ANY fit every variant of their level. LEVEL_MAYA is told apart: variant 1 gets the
// ranges 173, 4 and 213, 4, and a variant other than 0 or 1 gets none.
constexpr AmbientRange RANGES[] = {
    {LEVEL_SUBMARINE_BASE, ANY, 210, 7},
    {LEVEL_SOUTH_ICE, ANY, 217, 1},
    {LEVEL_SOUTH_ICE, ANY, 221, 4},
    {LEVEL_SOUTH_ICE, ANY, 200, 4},
    {LEVEL_HQ, ANY, 131, 10},
    {LEVEL_UPTOWN_RESIDENTIAL, ANY, 86, 10},
    {LEVEL_MIDTOWN_RESIDENTIAL, ANY, 151, 4},
    {LEVEL_MIDTOWN_RESIDENTIAL, ANY, 92, 4},
    {LEVEL_MIDTOWN_COMMERCIAL, ANY, 151, 4},
    {LEVEL_MIDTOWN_COMMERCIAL, ANY, 92, 4},
    {LEVEL_SLUM_COMMERCIAL, ANY, 151, 4},
    {LEVEL_SLUM_COMMERCIAL, ANY, 92, 4},
    {LEVEL_SLUM_RESIDENTIAL, ANY, 151, 4},
    {LEVEL_SLUM_RESIDENTIAL, ANY, 92, 4},
    {LEVEL_STEELWORKS, ANY, 96, 13},
    {LEVEL_MONASTERY, ANY, 204, 5},
    {LEVEL_MONASTERY_INSIDE, ANY, 199, 5},
    {LEVEL_SEWERS, ANY, 131, 10},
    {LEVEL_MAYA, 0, 169, 12},
    {LEVEL_MAYA, 0, 181, 18},
    {LEVEL_MAYA, 1, 173, 4},
    {LEVEL_MAYA, 1, 213, 4},
    {LEVEL_LAIR, ANY, 42, 32},
};

void FillAmbientList(CAmbientSoundList& list, int levelType, int zoneVariant)
{
    // The list is emptied first, so nothing of the former place remains; without a match it stays
    // empty.
    list.Clear();
    for (const AmbientRange& range : RANGES)
        if (range.levelType == levelType && (range.zoneVariant == ANY || range.zoneVariant == zoneVariant))
            list.AddRange(range.first, range.count);
    if (list.m_Ids.empty())
        DebugPrint("WARNING: No ambient sounds for this location\n");
}
