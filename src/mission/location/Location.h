#pragma once

#include "map/Playfield.h"
#include "mission/level/ZoneFile.h"
#include "mission/location/WallPoints.h"
#include "mission/objective/MissionProgress.h"
#include "services/Memory.h"

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

class CCars;
class CDoors;
class CExplosions;
class CGore;
class CGunTraces;
class CMessageBanners;
class CMonster;
class CObjective;
class CPlayerCharacter;
class CPlayfieldAnims;
class CRouteFinder;
class CSmokeEmitters;
class CSpriteEvents;
class CWater;
class CWeaponSystem;
class CWorldItems;
class StateHash;
class TurnView;
struct MissionPart;
struct ZoneMap;

constexpr int STEP_TURNS = 21; // the mission clock counts steps of this many turns

enum class ObjectLevel
{
    Main, // only places that the level itself offers, on the location's main level
    Any,
    Other
};

// A cache that was emptied, and when it fills again.
struct MapMarker
{
    CellPoint cell;
    int32_t expiry = 0; // by the mission clock
};

// Something about a place that is over after some turns.
struct TimedEntry
{
    int32_t turns = 0;
    int32_t radius = 0;
    WorldPoint centre;
    std::array<int32_t, 3> values{}; // whatever it is about
};

// The place where a mission is played, with everything that lives in it. It stays while the squad goes from
// zone to zone; what belongs to the map of a zone is made anew.
class CLocation : public MapHost
{
public:
    // A mission without a view runs the same, unseen.
    explicit CLocation(TurnView* view = nullptr);
    ~CLocation() override;
    CLocation(const CLocation&) = delete;
    CLocation& operator=(const CLocation&) = delete;

    // Enters the first zone of the level and places squad, mission and creatures. False, with a report, when
    // the zone cannot be entered.
    bool SetUp();
    // Enters the zone to which the squad was on its way. False when it cannot go on.
    bool GoOn(const MissionPart& part);
    // Leaving a zone, and entering the one behind a link of it at a deployment point of that kind. Both are
    // false, with a report, when a file of the zone fails them; the mission cannot go on then.
    bool SaveZone();
    bool LoadZone(int link, int deploymentKind);
    // Both at once, with the whole squad. False when the mission cannot go on.
    bool MoveToZone(int link);

    // --- Places of the zone: Deployment.cpp and ObjectPoints.cpp.
    void CollectDeploymentPoints(); // whenever a map was loaded, once its walkable floors are known
    bool PlaceDeployments();        // the squad, at the start of a mission; false: a team has no start
    // Takes a point of a kind for somebody who comes later; objects keep the distance from the squad. Its
    // place in the table, or -1.
    int ChooseDeploymentPoint(int kind, int minimumDistance);
    // Takes a free place for a mission object that is farther than the distance from the world point (x, y).
    std::optional<CellPoint> PickObjectPoint(int minimumDistance, int x, int y, ObjectLevel level);
    // What is placed for a mission stands where the squad can go, and leaves the way to all other places
    // open.
    void FindReach(); // once the squad has entered a zone
    bool CanSquadReach(const CellPoint& cell) const;
    bool LeavesWayOpen(int size, const CellPoint& corner) const;
    bool HasRoomFor(int size, const CellPoint& corner) const; // and leaves it open
    // A clear area near such a place, away from where the squad entered: rather nearer to it than nowhere.
    std::optional<CellPoint> FindDeploySpot(int distance, ObjectLevel level, int radius, int size);
    // The same near a cell, on its level or on the highest one.
    std::optional<CellPoint> FindClearSpot(const CellPoint& near, int radius, int size) const;
    std::optional<CellPoint> FindDropSpot(int x, int y, int size) const;

    // --- MapMarkers.cpp
    std::vector<CellPoint> FindCaches() const;
    void AddMapMarker(const CellPoint& cell); // only in games in which caches fill again
    void UpdateMapMarkers();
    void AddTimedEntry(
        const CellPoint& cell, int turns, int size, const std::array<int32_t, 3>& values); // 0 to 3
    void UpdateTimedEntries();
    const TimedEntry* FindTimedEntryNear(const WorldPoint& at) const; // null for none

    // Hits whom the occupancy names first in the cell under the world point (x, y). False when nobody is
    // there.
    bool DamageOccupantAt(float x, float y, float heading, int damage, int kind, int attacker);

    // --- Steps of a turn.
    void StepClocks();         // the time limit, the mission clock and the pause allowance
    void BuildOccupancyGrid(); // who stands where

    // Whenever the last one is gone: the nearest to where it fell.
    void ChooseLeadUnit(int fallen = -1);
    WorldPoint GetSpritePosition(int slot) const override;
    void HashClocks(StateHash& hash) const;

    TurnView* m_lpView;

    // Until the first turn of the squad: events mean nothing yet, and effects stand still.
    bool m_bJustEntered = true;
    // What happened in this turn.
    bool m_bMenuAsked = false;
    bool m_bZoneEntered = false;
    bool m_bGivenUp = false; // the player has ended the mission

    // Clocks, in steps but for the counter of turns.
    int32_t m_nStepTurns = 0;
    int32_t m_nMissionClock = 0; // since the zone was entered
    int32_t m_nTimeLimit = 180;
    bool m_bTimeLimitArmed = false;
    int32_t m_nPauseAllowance = 0; // in turns; of this machine alone
    int32_t m_nPauseAllowanceMaximum = 0;

    int32_t m_nLeadUnit = -1;  // the first soldier of this machine; the view may follow another
    int32_t m_nMainLevel = 1;  // the standing level with most floor in view
    CellPoint m_Deployed;      // where the squad entered
    int32_t m_nExitTaken = -1; // by the first who has left the zone while others are still there

    MissionProgress m_Progress;
    // What the player of this machine has seen of each zone, as the view keeps it. No rule asks.
    std::vector<std::vector<uint32_t>> m_SeenByZone;
    std::vector<ObjectivePoint> m_ObjectivePoints;
    std::vector<MapMarker> m_MapMarkers;
    std::vector<TimedEntry> m_TimedEntries;
    WallPoints m_WallPoints;

    // The map of the zone; null until SetUp.
    ArenaPtr<ZoneMap> m_pZoneMap;
    ArenaPtr<CPlayfield> m_pPlayfield;
    ArenaPtr<CRouteFinder> m_pRouteFinder;

    ArenaPtr<CMessageBanners> m_pBanners;
    ArenaPtr<CPlayerCharacter> m_pSquad;
    ArenaPtr<CWorldItems> m_pItems;
    ArenaPtr<CSpriteEvents> m_pSpriteEvents;

    // Made anew for each zone.
    ArenaPtr<CMonster> m_pMonsters;
    ArenaPtr<CGore> m_pGore;
    ArenaPtr<CGunTraces> m_pGunTraces;
    ArenaPtr<CSmokeEmitters> m_pSmoke;
    ArenaPtr<CWater> m_pWater;
    ArenaPtr<CPlayfieldAnims> m_pAnims;
    ArenaPtr<CDoors> m_pDoors;
    ArenaPtr<CObjective> m_pObjective;
    ArenaPtr<CCars> m_pCars;
    ArenaPtr<CExplosions> m_pExplosions;
    ArenaPtr<CWeaponSystem> m_pWeapons;

private:
    void MakeMap();
    void MakeZoneObjects();
    bool LoadMap();
    bool NoteEntry(); // false when nobody of the squad is there
    void PlaceCompanion();
    void CreateMapObjects(); // from the codes in the cells
    void DeployCreatures();
    void CheckEquipmentCells();
    void PlaceStoredEquipment();
    void StepPauseAllowance();
    std::optional<CellPoint> FindFarthestSpot(int size, ObjectLevel level) const;

    std::vector<bool> m_Reach; // the standing places to which the squad can walk
};

extern CLocation* g_lpLocation;
