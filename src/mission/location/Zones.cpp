/*
 * Builds a location's first zone and carries the squad from one zone to the next. SetUp makes the
 * map, loads it and fills it with squad, objects, creatures and finds; LoadZone does the like for
 * a zone that is entered later. MoveToZone writes the old zone to its files, saves the running
 * mission, reads that save back and hands it to GoOn, which starts from an empty map. LoadMap
 * serves both ways in, and the zone's visited flag tells it whether to restore lights, doors and
 * ruins or to make them afresh. The steps lean on one another through the shared grid, so their
 * order matters.
 */
#include "map/RouteFinder.h"
#include "map/ScreenMarks.h"
#include "map/ZoneMap.h"
#include "mission/level/DoorTable.h"
#include "mission/level/Level.h"
#include "mission/level/PlayfieldAnims.h"
#include "mission/location/Exits.h"
#include "mission/location/LoadingPicture.h"
#include "mission/location/Location.h"
#include "mission/location/MissionSave.h"
#include "mission/location/WallPoints.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Objective.h"
#include "mission/squad/CreatureForms.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/turn/TurnView.h"
#include "mission/units/StairTraffic.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/WorldItems.h"
#include "platform/Files.h"
#include "render/Sprite.h"
#include "services/ByteReader.h"
#include "services/ByteWriter.h"
#include "services/GameFlags.h"
#include "services/Pacing.h"
#include "services/Random.h"
#include "services/Report.h"

#include <algorithm>
#include <tuple>

// How the location goes from zone to zone. The squad and what it carries come along; all else stays behind in
// the files of the zone, or is gone.

void CLocation::MakeMap()
{
    // Route finder and playfield are built on the zone map, so they go before it is replaced. The
    // global pointers have to be set again afterwards, or they would still lead to the old
    // objects.
    m_pRouteFinder.reset();
    m_pPlayfield.reset();
    m_pZoneMap = MakeArena<ZoneMap>(*this);
    m_pPlayfield = MakeArena<CPlayfield>(*m_pZoneMap);
    m_pRouteFinder = MakeArena<CRouteFinder>(*m_pZoneMap);
    g_lpZoneMap = m_pZoneMap.get();
    g_lpPlayfield = m_pPlayfield.get();
}

bool CLocation::SetUp()
{
    MakeMap();
    if (!LoadMap())
        return false;
    const bool isComplete = PlaceDeployments();
    if (!isComplete && !g_DebugChoice.mission) // testers try any map
        return false;
    // From here on the steps read the grid that LoadMap filled. CheckEquipmentCells may close
    // caches, so it runs ahead of PlaceStoredEquipment.
    m_WallPoints.FindWallPoints(m_pZoneMap->grid);
    FindReach();
    CheckEquipmentCells();
    m_pObjective->DeployMissionObjects();
    DeployCreatures();
    ChooseLeadUnit();
    PlaceStoredEquipment();
    m_pZoneMap->footing.Refresh(m_pZoneMap->grid); // or the first order would take its time

    // Maps and places differ from mission to mission, but each begins with the same random numbers.
    SeedGameRand(0);
    return true;
}

bool CLocation::LoadMap()
{
    const CLevel& level = *g_lpLevel;
    const ZoneRecord& zone = level.Zone();
    MapGrid& grid = m_pZoneMap->grid;
    if (!ReadZoneFile(level.m_nZone, *m_pZoneMap, m_ObjectivePoints))
        return false;
    MarkCellsOnScreen(grid);
    m_nMissionClock = 0;
    g_bPaused = false;

    m_pPlayfield->LoadTiles(level.m_GraphicsFolders[zone.variant] + "GraphicData.til");
    PumpEvents();
    m_pPlayfield->BuildBlockIndex();
    PumpEvents();
    CollectDeploymentPoints();
    // Lights of a zone that was left come from its file; a new zone has none yet, and its shading
    // is worked out.
    if (zone.visited)
        ReadZoneLights(level.m_nZone, *m_pPlayfield, zone.shading);
    else
        m_pPlayfield->BuildRegionShading(zone.shading);
    PumpEvents();
    m_nMainLevel = FindMainLevel(grid);
    if (m_lpView)
        m_pPlayfield->RenderPlayfield();

    // The cells of a zone that was left hold already what its objects changed in them.
    grid.editable = !zone.visited;
    CreateMapObjects();
    grid.editable = true;
    if (zone.visited)
        if (const auto file = Platform::ReadFile(ZoneFilePath(level.m_nZone, ZONE_OBJECTS)))
        {
            // Doors first, then ruins: both read from one stream, in the order in which SaveZone
            // wrote them. Without the file the zone keeps its objects as CreateMapObjects made
            // them.
            ByteReader in(*file);
            m_pDoors->Restore(in);
            m_pAnims->RestoreRuins(in);
        }
    return true;
}

bool CLocation::SaveZone()
{
    const int zone = g_lpLevel->m_nZone;
    // This comes before the zone is written, so that the file holds the map as these calls leave
    // it.
    FreeStairs(m_pZoneMap->stairs);
    m_pObjective->m_Targets.FreeCells();
    m_pObjective->m_Devices.FreeCells();
    ByteWriter objects;
    m_pDoors->Save(objects);
    m_pAnims->SaveRuins(objects);
    if (!WriteZoneFile(zone, *m_pZoneMap, m_ObjectivePoints) || !WriteZoneLights(zone, *m_pPlayfield) ||
        !WriteZoneParts(ZoneFilePath(zone, ZONE_OBJECTS), {objects.Data()}))
        return false;
    // Set only once all the files are written: LoadMap would otherwise look for files that a
    // failed save never finished.
    g_lpLevel->Zone().visited = true;

    MakeZoneObjects();
    m_Progress.ForgetSprites();
    g_lpSprite->RemoveViewSprites();
    // The view's sprites are gone, so no record may keep a handle to one; -1 stands for none.
    for (SoldierRecord& soldier : m_pSquad->Soldiers())
        soldier.hSprite = soldier.DestinationMarker = -1;
    for (ItemRecord& item : m_pItems->m_Items)
        item.hSprite = -1;
    return true;
}

bool CLocation::LoadZone(int link, int deploymentKind)
{
    CLevel& level = *g_lpLevel;
    // A link out of range becomes -1 and is refused together with links that lead to no zone,
    // before anything has changed.
    const int zone = link >= 0 && link < ZONE_LINKS ? level.Zone().links[link] : -1;
    if (zone < 0 || zone >= std::ssize(level.m_Zones))
    {
        ReportError("Zone %d has no exit %d", level.m_nZone, link);
        return false;
    }
    // LoadMap takes the zone record and the file names from this number, so it has to be set
    // first.
    level.m_nZone = zone;
    m_bZoneEntered = true;
    m_pZoneMap->occupancy = {};
    if (!LoadMap())
        return false;
    m_WallPoints.FindWallPoints(m_pZoneMap->grid);
    m_pSquad->DeploySquad(deploymentKind);
    NoteEntry();
    FindReach();
    m_pItems->RestoreAfterLoad();
    DeployCreatures();
    ChooseLeadUnit();
    CheckEquipmentCells();
    m_pZoneMap->footing.Refresh(m_pZoneMap->grid);
    CLevel::SetUpLevelItems(level.m_nLevelType);
    PlaceStoredEquipment();
    return true;
}

bool CLocation::MoveToZone(int link)
{
    const CLoadingPicture loading(m_lpView && !g_bSuppressDrawing);
    // Kept aside because the member is cleared before the mission is saved; the save gets it as
    // the way in which the squad will be deployed.
    const int32_t kind = m_nExitTaken;
    m_nExitTaken = NO_EXIT;
    // Some may have gone ahead in another way.
    const int32_t zone = g_lpLevel->Zone().links.at(link);
    for (SoldierRecord& soldier : m_pSquad->Soldiers())
        if (!soldier.Present)
            soldier.ZoneAtCreation = zone;
    if (!SaveZone())
        return false;
    // The move goes through a saved game: what was just written is read back, and GoOn rebuilds
    // the mission from it. SaveZone has to come first, so that the save knows the zone as visited
    // and holds no old sprite handles.
    const std::optional<MissionPart> part = ReadMissionPart(SaveMidMissionGame(link, kind, false));
    return part && GoOn(*part);
}

bool CLocation::GoOn(const MissionPart& part)
{
    MakeMap();
    m_MapMarkers.clear();
    m_TimedEntries.clear();
    m_bJustEntered = true;
    return LoadMission(part) && LoadZone(part.link, part.deploymentKind);
}

void CLocation::DeployCreatures()
{
    if (g_bMonstersEnabled)
        m_pMonsters->DeployMissionMonsters();
    PrepareForms();
    // Until somebody sees them.
    for (const MonsterRecord& creature : m_pMonsters->m_Records)
        g_lpSprite->SetVisible(creature.hSprite, 0);
}

void CLocation::ChooseLeadUnit(int fallen)
{
    const std::span<const SoldierRecord> soldiers = m_pSquad->Soldiers();
    // Whoever has lost all his own watches how his friends fare, and opponents only when nobody else is left.
    const auto preference = [&](int soldier)
    {
        const SoldierRecord& record = soldiers[soldier];
        const bool isOpponent = g_lpGameState->IsTeamGame() && record.Team != m_pSquad->m_nLocalTeam;
        const WorldPoint at = m_pSquad->Position(soldier);
        const WorldPoint from = fallen == -1 ? at : m_pSquad->Position(fallen);
        // Tuples compare from left to right and false comes before true: own soldiers, then others
        // of the team, then opponents, and distance decides only among equals. After a fall, an
        // own soldier at 500 is preferred to a friend at 100.
        return std::tuple(record.SoldierKind != SOLDIER_OWN, isOpponent, DistanceBetweenPoints(at, from));
    };
    m_nLeadUnit = -1;
    // When nobody has fallen all distances are from a soldier to himself, and the strict
    // comparison leaves the first of equals in the lead. With nobody in play the lead stays -1 and
    // the view is not told.
    for (int soldier = 0; soldier < std::ssize(soldiers); soldier++)
        if (IsPlayersSoldier(soldiers[soldier].SoldierKind) && soldiers[soldier].IsInPlay() &&
            (m_nLeadUnit == -1 || preference(soldier) < preference(m_nLeadUnit)))
            m_nLeadUnit = soldier;
    if (m_lpView && m_nLeadUnit != -1)
        m_lpView->ShowUnit(m_nLeadUnit);
}
