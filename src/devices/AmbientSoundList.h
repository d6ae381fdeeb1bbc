#pragma once

#include "devices/SoundEffectTable.h"

#include <vector>

// The atmosphere effects of one place, of which one is heard now and then.
class CAmbientSoundList
{
public:
    // Numbers below 920 count from the start of the atmosphere block.
    void AddRange(SoundEffectId first, int32_t count)
    {
        for (SoundEffectId id = first; id < first + count; id++)
            m_Ids.push_back(id < FIRST_ATMOSPHERE ? id + FIRST_ATMOSPHERE : id);
    }
    void Clear() { m_Ids.clear(); }

    std::vector<SoundEffectId> m_Ids;
};
