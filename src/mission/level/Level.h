#pragma once

#include "campaign/GameState.h"
#include "campaign/LevelType.h"
#include "mission/level/ZoneFile.h"
#include "mission/level/ZoneRecord.h"
#include "services/StateHash.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

class ByteReader;
class ByteWriter;
class CIniFile;
class CMapBuilder;
class CRouteFinder;
struct ZoneRow;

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

    // Chooses the maps, builds every zone and leaves it in its file, behind a loading screen where there is a
    // display. False, with a report, when there is no place where the mission could be played.
    bool LoadLevel(int32_t levelType, int32_t gameType = GAME_SINGLE);
    // The first half of it: what the zones are and how they hang together.
    bool ChooseZones(int32_t levelType, int32_t gameType);
    // Draws the things that lie around in the places of the brood. Elsewhere they are chosen with the
    // mission.
    static void SetUpLevelItems(int32_t levelType);
    // The builder's points, from slots onto cells where somebody can stand.
    static std::vector<ObjectivePoint> FixObjectivePoints(const CMapBuilder& builder, const MapGrid& grid);
    // Once two plates of the Maya temples are down, each leads to the place behind them in place of back.
    void TurnTempleExits();
    void Hash(StateHash& hash) const;

    // --- LevelSave.cpp
    // The same zones once more, before LoadLocations brings back what has become of them.
    bool ChooseZonesAgain(int32_t levelType, uint32_t levelSeed);
    void SaveLocations(ByteWriter& out) const;
    bool LoadLocations(ByteReader& in);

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
    // From which the same zones are chosen again: the state of the game's random numbers, and what had been
    // played before.
    uint32_t m_nLevelSeed = 0;
    decltype(CGameState::m_UsedMaps) m_MapsBefore{};
    decltype(CGameState::m_UsedHives) m_HivesBefore{};

private:
    void ChooseFolders();
    std::string ChooseMap(const ZoneRow& row, int& firstDraw) const;
    // A number from 1 that was not played yet. It counts as played from now on.
    static int ChooseNewMap(std::span<int32_t> played);

    // From "leveldata.ini".
    void ReadZoneSettings(const CIniFile& settings, ZoneRecord& zone, int32_t gameType) const;

    bool BuildZones(int32_t gameType);
    bool BuildZone(CMapBuilder& builder, ZoneMap& map, const ZoneRecord& zone) const;
    static bool WriteLocationFile(
        int zone, CRouteFinder& routes, const ZoneMap& map, const std::vector<ObjectivePoint>& points);
};

extern CLevel* g_lpLevel;
