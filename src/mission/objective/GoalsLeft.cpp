/*
 * Collects the points at which the squad still has something to do. FindGoalsLeft asks one source
 * after another and puts what it finds into a single Goals list, as the centre of a floor cell or
 * the middle of a larger thing. Flares, the way home and the nest come first, because they count
 * even when the mission is no longer open. Everything after that is left out once it is closed.
 */
#include "mission/objective/GoalsLeft.h"

#include "campaign/GameState.h"
#include "mission/level/Cars.h"
#include "mission/level/DoorMotion.h"
#include "mission/level/Level.h"
#include "mission/level/SwitchRules.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/LongMissions.h"
#include "mission/objective/MissionObjects.h"
#include "mission/objective/Nests.h"
#include "mission/objective/Objective.h"
#include "mission/objective/SquadVehicle.h"
#include "mission/objective/Verdict.h"
#include "mission/objective/WantedItems.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/WorldItems.h"

namespace
{

// A plain number is taken as a sprite and -1 is passed over, so callers can hand in slots that may
// be empty. A cell is always added. The same place may appear twice, as nothing looks for
// duplicates.
class Goals
{
public:
    // A thing stands in its cell. Its position is only where its picture begins.
    void Add(int sprite)
    {
        if (sprite != -1)
            Add(g_lpSprite->GetCell(sprite));
    }
    void Add(const CellPoint& cell) { m_Points.push_back(FloorCentre(cell)); }

    std::vector<WorldPoint> m_Points;
};

void AddWantedItems(Goals& goals)
{
    // Without a wanted item the loop adds nothing. Things that somebody carries are left out,
    // since only lying ones match.
    const std::optional<MissionItem> wanted = FindWantedItem();
    for (const ItemRecord& item : g_lpWorldItems->m_Items)
        if (wanted && item.ItemState == ITEM_LYING && wanted->Matches(item))
            goals.Add(item.hSprite);
}

void AddThingsOfMonastery(Goals& goals)
{
    constexpr int FIRST_HALL = 0, MARKS = 4;
    for (const DoorRecord& machine : g_lpDoors->m_Records)
        if (machine.kind == GENERATOR && IsDoorShown(machine))
            goals.Add(machine.slot);
    for (const CellPoint& mark : FindMarksWithoutStone())
        goals.Add(mark);
    // More stones than anybody needs lie where the halls begin.
    const auto& items = g_lpWorldItems->m_Items;
    const auto isCarried = [](const ItemRecord& item)
    { return item.ItemState == ITEM_CARRIED && PRAYER_STONE.Matches(item); };
    // With three stones carried the lying ones are still shown. With the fourth, one for each
    // mark, they vanish from the list.
    if (g_lpLevel->m_nZone == FIRST_HALL && std::ranges::count_if(items, isCarried) < MARKS)
        for (const ItemRecord& item : items)
            if (item.ItemState == ITEM_LYING && PRAYER_STONE.Matches(item))
                goals.Add(item.hSprite);
}

// What has to be wrecked, defended or brought home.
void AddThings(Goals& goals)
{
    const MissionProgress& progress = Progress();
    // Vehicles are asked for in every mission, before the switch. From FALLING on they no longer
    // count.
    for (const VehicleRecord& vehicle : progress.vehicles)
        if (vehicle.state < VehicleRecord::FALLING)
            goals.Add(vehicle.sprite);
    switch (g_lpGameState->m_nMission)
    {
    case MISSION_CHARGED_CELLS:
    case MISSION_SHIELDED_EGGS:
    case MISSION_STREET_EGGS:
    case MISSION_STREET_CELLS:
    case MISSION_GUARDED_DEVICE:
        for (const int marker : progress.markers)
            goals.Add(marker);
        return;
    case MISSION_UNBORN:
        for (const int embryo : g_lpObjective->m_Targets.Sprites())
            goals.Add(embryo);
        return;
    case MISSION_CARS:
        for (const auto& car : g_lpCars->m_Cars)
            if (car->IsWhole())
                goals.Add(car->Middle());
        return;
    case MISSION_CONTACT:
        if (const std::optional<CellPoint> contact = FindContactOnMap())
            goals.Add(*contact);
        return;
    case MISSION_MONASTERY:
        return AddThingsOfMonastery(goals);
    default:
        return;
    }
}

} // namespace

std::vector<WorldPoint> FindGoalsLeft()
{
    Goals goals;
    for (const int flare : FindFlares())
        goals.Add(flare);
    const MissionProgress& progress = Progress();
    // The car may be far away by then.
    if (const bool isOver = IsOnlyWayHomeLeft(); isOver && progress.squadVehicle != -1)
        goals.Add(FindMiddleOfVehicle());
    else if (!isOver && progress.nest != -1)
        goals.Add(FindMiddleOfMouth());
    if (!IsMissionOpen())
        return goals.m_Points;

    for (const MissionProgress::UsePoint& point : progress.usePoints)
        if (!point.isUsed)
            goals.Add(point.cell);
    // Here the records of creatures are listed, not their sprites, so the cell has to be looked up
    // through the record.
    for (const int creature : FindLastFew())
        goals.Add(CellOfSprite(g_lpMonster->m_Records[creature].hSprite));
    for (const CellPoint& plate : FindPlatesLeft())
        goals.Add(plate);
    AddWantedItems(goals);
    AddThings(goals);
    return goals.m_Points;
}
