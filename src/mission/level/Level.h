#pragma once

#include "mission/level/ZoneRecord.h"
#include "services/StateHash.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

constexpr int LEVEL_TYPES = 28;

// The place of a mission: its zones, and what they have in common. It is made before the location, which
// reads all that it needs from it, and stays when the squad walks from zone to zone.
class CLevel
{
public:
    CLevel();
    ~CLevel();
    CLevel(const CLevel&) = delete;
    CLevel& operator=(const CLevel&) = delete;

    // Chooses the maps, builds every zone and leaves it in its file. False, with a report, when there is no
    // place where the mission could be played.
    bool LoadLevel(int32_t levelType);
    void Hash(StateHash& hash) const;

    ZoneRecord& Zone() { return m_Zones[m_nZone]; }
    const ZoneRecord& Zone() const { return m_Zones[m_nZone]; }

    int32_t m_nLevelType = 0; // 0 to 27
    int32_t m_nZone = 0;      // where the squad is
    // What switches, doors and rules have to remember from zone to zone.
    std::array<int32_t, 20> m_aLevelVars{};
    std::vector<ZoneRecord> m_Zones;
    // By the variant of a zone; each ends with a slash.
    std::array<std::string, 3> m_DataFolders;
    std::array<std::string, 3> m_GraphicsFolders;
    int32_t m_nHive = 0; // which of the three of its kind
};

extern CLevel* g_lpLevel;
