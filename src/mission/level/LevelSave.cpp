// The zones of a level in a saved mission.

#include "mission/level/Level.h"

#include "platform/Files.h"
#include "services/ByteReader.h"
#include "services/ByteWriter.h"
#include "services/Random.h"
#include "services/SavedState.h"

#include <algorithm>

constexpr std::string_view TAG = "EVENT CLASS";

// The used maps and hives in the game state must be back to what they were before the level was
// first chosen, or other zones may come out. The items are drawn first, as in LoadLevel, because
// they use up random numbers too.
bool CLevel::ChooseZonesAgain(int32_t levelType, uint32_t levelSeed)
{
    SeedGameRand(levelSeed);
    m_nLevelSeed = levelSeed;
    m_MapsBefore = g_lpGameState->m_UsedMaps;
    m_HivesBefore = g_lpGameState->m_UsedHives;
    SetUpLevelItems(levelType);
    return ChooseZones(levelType, GAME_SINGLE);
}

void CLevel::SaveLocations(ByteWriter& out) const
{
    WriteTag(out, TAG);
    out.U32(static_cast<uint32_t>(m_Zones.size()));
    out.I32(m_nZone);
    out.I32(m_nHive);
    // All cells come first, then all lights, then all objects; LoadLocations relies on this order.
    for (const char* const ending : {ZONE_CELLS, ZONE_LIGHTS, ZONE_OBJECTS})
        for (int zone = 0; zone < std::ssize(m_Zones); zone++)
        {
            // An earlier mission may have left such a file of a zone that nobody has seen in this one.
            const bool isThere = ending == ZONE_CELLS || m_Zones[zone].visited;
            const auto file = isThere ? Platform::ReadFile(ZoneFilePath(zone, ending)) : std::nullopt;
            // A length of 0 stands for no file.
            out.U32(file ? static_cast<uint32_t>(file->size()) : 0);
            if (file)
                out.Bytes(*file);
        }
    out.I32(m_nLevelType);
    for (const int32_t value : m_aLevelVars)
        out.I32(value);
}

bool CLevel::LoadLocations(ByteReader& in)
{
    if (!ReadTag(in, TAG) || in.U32() != m_Zones.size())
        return false;
    const int32_t zone = in.I32();
    // The saved hive has to match the one chosen again.
    if (zone < 0 || zone >= std::ssize(m_Zones) || in.I32() != m_nHive)
        return false;
    m_nZone = zone;
    for (const char* const ending : {ZONE_CELLS, ZONE_LIGHTS, ZONE_OBJECTS})
        for (int i = 0; i < std::ssize(m_Zones); i++)
        {
            const auto file = in.Take(in.U32());
            // Lights are saved only for visited zones, so their presence tells which zones those
            // were.
            if (ending == ZONE_LIGHTS)
                m_Zones[i].visited = !file.empty();
            if (!in.Ok() || (!file.empty() && !WriteZoneParts(ZoneFilePath(i, ending), {file})))
                return false;
        }
    const bool isSameLevel = in.I32() == m_nLevelType;
    for (int32_t& value : m_aLevelVars)
        value = in.I32();
    // Exits are not saved; they follow from the plates, so the variables must be read first.
    TurnTempleExits();
    return in.Ok() && isSameLevel;
}
