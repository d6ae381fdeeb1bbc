#include "interface/AmbientSounds.h"

#include "services/Report.h"

constexpr int ANY = -1;

struct AmbientRange
{
    int levelType;
    int zoneVariant;
    SoundEffectId first;
    int32_t count;
};

constexpr AmbientRange RANGES[] = {
    {0, ANY, 210, 7},
    {1, ANY, 217, 1},
    {1, ANY, 221, 4},
    {1, ANY, 200, 4},
    {2, ANY, 131, 10},
    {5, ANY, 86, 10},
    {7, ANY, 151, 4},
    {7, ANY, 92, 4},
    {8, ANY, 151, 4},
    {8, ANY, 92, 4},
    {9, ANY, 151, 4},
    {9, ANY, 92, 4},
    {10, ANY, 151, 4},
    {10, ANY, 92, 4},
    {11, ANY, 96, 13},
    {14, ANY, 204, 5},
    {15, ANY, 199, 5},
    {16, ANY, 131, 10},
    {17, 0, 169, 12},
    {17, 0, 181, 18},
    {17, 1, 173, 4},
    {17, 1, 213, 4},
    {18, ANY, 42, 32},
};

void FillAmbientList(CAmbientSoundList& list, int levelType, int zoneVariant)
{
    list.Clear();
    for (const AmbientRange& range : RANGES)
        if (range.levelType == levelType && (range.zoneVariant == ANY || range.zoneVariant == zoneVariant))
            list.AddRange(range.first, range.count);
    if (list.m_Ids.empty())
        DebugPrint("WARNING: No ambient sounds for this location\n");
}
