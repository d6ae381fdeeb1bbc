/*
 * Carries out single deeds for a squad in a mission: a method looks up in the level's present
 * state what its deed needs, leads the squad there and posts the orders. Do picks the method. It
 * generally answers true while there is something left to do and false when it finds nothing, so a
 * deed is done by calling it again and again, a small step each time. Lists of targets are built
 * anew in each call, and only the chosen prey and thing are remembered. LayDown and BlowUp both
 * rely on TakeSupplies for what they lay.
 */
#include "campaign/GameState.h"
#include "campaign/ItemNumber.h"
#include "map/SearchMarks.h"
#include "map/ZoneMap.h"
#include "mission/level/Cars.h"
#include "mission/level/Level.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Objective.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/WorldItems.h"
#include "support/CarefulPlayer.h"

#include <algorithm>

// Stands in place of a single item in orders that take from a cell.
constexpr int EVERYTHING = 0xFFFF;

bool CarefulPlayer::Do(Deed deed)
{
    switch (deed)
    {
    case Deed::Kill:
        return Kill();
    case Deed::Destroy:
        return Destroy();
    case Deed::BlowUp:
        return BlowUp();
    case Deed::LayDown:
        return LayDown();
    case Deed::Fetch:
        return Fetch();
    case Deed::Search:
        return Search();
    case Deed::Press:
        return Press();
    case Deed::Meet:
        return Meet();
    case Deed::Stay:
        return Stay();
    case Deed::GoDown:
        return GoDown();
    case Deed::OpenNest:
        return OpenNest();
    case Deed::KillRuler:
        return KillRuler();
    case Deed::StepIntoLight:
        return StepIntoLight();
    case Deed::CrossBridges:
        return CrossBridges();
    case Deed::StepOnPlates:
        return StepOnPlates();
    case Deed::ThrowSwitch:
        return ThrowSwitch();
    case Deed::RideLift:
        return RideLift();
    case Deed::Demolish:
        return Demolish();
    case Deed::LayStones:
        return LayStones();
    case Deed::LeavePlace:
        return LeavePlace();
    case Deed::Explore:
        return Explore();
    // Always answers true, so going home is never reported as having nothing left to do.
    case Deed::GoHome:
        DriveHome();
        return true;
    default:
        return false;
    }
}

bool CarefulPlayer::Kill()
{
    const std::vector<Enemy> enemies = FindEnemies();
    if (enemies.empty())
        return false;
    // He keeps to one enemy as long as its record is listed, and otherwise takes the first. This
    // also makes sure that the search below finds something.
    if (std::ranges::count(enemies, m_nPrey, &Enemy::record) == 0)
        m_nPrey = enemies.front().record;
    GoOn(m_Squad, PlaceOf(*std::ranges::find(enemies, m_nPrey, &Enemy::record)));
    return true;
}

bool CarefulPlayer::Destroy()
{
    constexpr int GOOD_DISTANCE = 7;
    std::vector<int> things = m_Location.m_pObjective->m_Targets.Sprites();
    if (g_lpGameState->m_nMission != MISSION_UNBORN)
        things.clear(); // pods are of no concern
    for (const VehicleRecord& vehicle : m_Location.m_Progress.vehicles)
        things.push_back(vehicle.sprite);
    std::ranges::copy(m_Location.m_Progress.markers, std::back_inserter(things));
    if (g_lpGameState->m_nMission == MISSION_CARS)
        for (const auto& car : g_lpCars->m_Cars)
            things.push_back(car->IsWhole() ? car->FirstSprite() : -1);
    // The test for -1 comes first, so that Slot is never asked for it; cars that aren't whole drop
    // out this way. Things whose row names no attack go too.
    std::erase_if(things, [](int sprite)
        { return sprite == -1 || FindHitRow(g_lpSprite->Slot(sprite).spriteClass).attack == COMMAND_NONE; });
    if (things.empty())
        return false;

    const auto distance = [this](int sprite)
    { return DistanceBetweenSprites(Soldier(m_Squad.front()).hSprite, sprite); };
    // Another one may be nearer on the way round a house: he would turn back for ever.
    if (std::ranges::count(things, m_nThing) == 0)
        m_nThing = *std::ranges::min_element(things, {}, distance);
    const int thing = m_nThing;
    // From where he stands the way to a place for a shot may lead round the house.
    const auto isOnTheWay = [this](int soldier)
    { return Soldier(soldier).CurrentAction == ACTION_MOVE_TO_FIRE; };
    if (std::ranges::any_of(m_Squad, isOnTheWay))
        return true;
    if (!HasCome(m_Squad, g_lpSprite->GetCell(thing), GOOD_DISTANCE))
        return true;
    SelectAll();
    const HitRow& row = FindHitRow(g_lpSprite->Slot(thing).spriteClass);
    // Only free soldiers get the order, so nobody is interrupted. Target and tolerance share one
    // number: 3 and 5 become 256 * 3 + 5 = 773. For a car the order takes what FindBySprite gives
    // instead of the sprite.
    for (const int soldier : m_Squad)
        if (IsFree(soldier))
            Post(row.attack, {Bit(soldier), 256 * row.target + row.tolerance,
                                 row.attack == COMMAND_FIRE_AT_CAR ? g_lpCars->FindBySprite(thing) : thing});
    return true;
}

// --- Things to lay down.

bool CarefulPlayer::IsSupply(const ItemRecord& item) const
{
    // Without a plan nothing is a supply, nor is an item whose ItemId is 0 or less.
    return m_lpPlan && item.ItemId > 0 &&
           std::ranges::find(m_lpPlan->supplies, item.ItemId) != m_lpPlan->supplies.end();
}

// Gives an index into m_Items, or -1 if he has none. The thing in his hand goes before those in
// the inventory.
int CarefulPlayer::FindSupply(int soldier) const
{
    const SoldierRecord& record = Soldier(soldier);
    const auto isIt = [this](int item) { return item != -1 && IsSupply(g_lpWorldItems->m_Items[item]); };
    const auto item = std::ranges::find_if(record.Inventory, isIt);
    return isIt(record.ItemInHand) ? record.ItemInHand : item == record.Inventory.end() ? -1 : *item;
}

// One after the other takes what lies on one floor, until each has so many things.
bool CarefulPlayer::TakeSupplies(ptrdiff_t each)
{
    std::vector<CellPoint> heaps;
    // Armed items are left out, as they are charges already laid, and taking them up would undo
    // the work.
    for (const ItemRecord& item : g_lpWorldItems->m_Items)
        if (item.ItemState == ITEM_LYING && item.Zone == g_lpLevel->m_nZone && !item.IsArmed &&
            IsSupply(item))
            heaps.push_back(item.cell);
    // Supplies of all kinds count together. With two for each and a squad that holds 2, 1 and 0,
    // the second soldier is the next to take.
    const auto needsMore = [this, each](int soldier)
    {
        return std::ranges::count_if(g_lpWorldItems->m_Items,
                   [&](const ItemRecord& item) {
                       return item.ItemState == ITEM_CARRIED && item.OwnerSoldier == soldier &&
                              IsSupply(item);
                   }) < each;
    };
    const auto taker = std::ranges::find_if(m_Squad, needsMore);
    if (heaps.empty() || taker == m_Squad.end())
        return false;
    const CellPoint heap = NearestOf(heaps);
    const ItemRecord& thing = g_lpWorldItems->m_Items[g_lpWorldItems->FindWorldWeaponAt(heap)];
    // MakesRoom is asked only once the squad has come, and the order to take waits until it says
    // no.
    if (HasCome(m_Squad, StandingOn(heap), 6) && !MakesRoom(*taker, thing))
        WorkAt(*taker, COMMAND_LAY_OR_TAKE, heap, EVERYTHING);
    return true;
}

bool CarefulPlayer::LayDown()
{
    const int carrier = FindCarrier(m_Squad);
    // If nobody carries a supply, TakeSupplies gives the answer, so the deed ends when there is
    // nothing left to gather either.
    if (carrier == -1)
        return TakeSupplies();
    std::vector<CellPoint> places;
    for (const int marker : m_Location.m_Progress.markers)
        if (marker != -1)
            places.push_back(g_lpSprite->GetCell(marker));
    if (places.empty())
        return false;
    const CellPoint place = NearestOf(places);
    if (HasCome(m_Squad, place, 6))
        WorkAt(carrier, COMMAND_LAY_OR_TAKE, FloorBelow(place), FindSupply(carrier));
    return true;
}

std::array<CarefulPlayer::Team, 2> CarefulPlayer::Halves() const
{
    // The first half gets the odd one: five become 3 and 2, one becomes 1 and 0. The second may be
    // empty, so callers limit their count by the size of the squad.
    const auto middle = m_Squad.begin() + (std::ssize(m_Squad) + 1) / 2;
    return {Team(m_Squad.begin(), middle), Team(middle, m_Squad.end())};
}

int CarefulPlayer::FindCarrier(const Team& team) const
{
    const auto carrier =
        std::ranges::find_if(team, [this](int soldier) { return FindSupply(soldier) != -1; });
    return carrier == team.end() ? -1 : *carrier;
}

// Who took the heap has all of it.
void CarefulPlayer::ShareSupplies(const Team& receivers)
{
    // BlowUp calls this for a team without supplies, so the giver is in the other half. If room
    // must be made or the giver is busy, nothing is handed over and a later call tries again.
    const int giver = FindCarrier(m_Squad), supply = giver == -1 ? -1 : FindSupply(giver);
    if (giver != -1 && !MakesRoom(receivers.front(), g_lpWorldItems->m_Items[supply]) && IsFree(giver))
        Post(COMMAND_GIVE_ITEM, {giver, receivers.front(), supply});
}

// Both charges burn at the same time.
bool CarefulPlayer::BlowUp()
{
    std::vector<int> machines = m_Location.m_Progress.markers;
    for (const VehicleRecord& vehicle : m_Location.m_Progress.vehicles)
        machines.push_back(vehicle.sprite);
    std::erase_if(machines, [](int sprite)
        { return sprite == -1 || g_lpSprite->Slot(sprite).spriteClass != EVENT_CLASS_VEHICLE; });
    if (machines.empty())
        return false;
    if (TakeSupplies())
        return true;

    const std::array<Team, 2> teams = Halves();
    // Three machines and a squad of four give 2, a single soldier gives 1. This keeps
    // ShareSupplies from asking an empty team for its front.
    const size_t count = std::min({machines.size(), teams.size(), m_Squad.size()}); // alone one by one
    std::array<CellPoint, 2> places;
    std::array<int, 2> carriers{};
    bool isReady = true;
    for (size_t i = 0; i < count; i++)
    {
        places.at(i) = FindPlaceBeside(g_lpSprite->GetCell(machines[i]));
        carriers.at(i) = FindCarrier(teams.at(i));
        if (carriers.at(i) == -1)
        {
            // A team without a charge ends this call, since neither may lay one before both can.
            ShareSupplies(teams.at(i));
            return true;
        }
        // The right side of &= is evaluated even if isReady is already false, so the second team
        // is led on while the first is still under way.
        isReady &= HasCome(teams.at(i), places.at(i), 4) && IsFree(carriers.at(i));
    }
    for (size_t i = 0; i < count && isReady; i++)
        WorkAt(carriers.at(i), COMMAND_LAY_OR_TAKE, FloorBelow(places.at(i)), FindSupply(carriers.at(i)));
    return true;
}

// Nobody stays beside what will burst.
bool CarefulPlayer::LeaveCharges()
{
    constexpr int DANGER = 8;
    bool isAnyNear = false;
    for (const ItemRecord& item : g_lpWorldItems->m_Items)
        if (item.ItemState == ITEM_LYING && item.IsArmed &&
            (item.ItemId == GEAR_SATCHEL || item.ItemId == GEAR_BREACHING_CHARGE))
        {
            // Works on a copy, from which those far from this charge are struck, so that only
            // soldiers in danger are sent back to where the squad was deployed.
            Team team = m_Squad;
            std::erase_if(team, [&](int soldier) { return !IsNear(soldier, item.cell, DANGER); });
            if (!team.empty())
                GoOn(team, m_Location.m_Deployed);
            isAnyNear |= !team.empty();
        }
    return isAnyNear;
}

// --- Things to take.

bool CarefulPlayer::Fetch()
{
    std::vector<CellPoint> things;
    for (const ItemRecord& item : g_lpWorldItems->m_Items)
        if (item.ItemState == ITEM_LYING && item.ItemClass == ITEM_OF_MISSION)
            things.push_back(item.cell);
    if (things.empty())
        return false;
    const CellPoint thing = NearestOf(things);
    const int taker = Nearest(m_Squad, thing);
    if (HasCome(m_Squad, StandingOn(thing), 6) &&
        !MakesRoom(taker, g_lpWorldItems->m_Items[g_lpWorldItems->FindWorldWeaponAt(thing)]))
        WorkAt(taker, COMMAND_LAY_OR_TAKE, thing, EVERYTHING);
    return true;
}

bool CarefulPlayer::Search()
{
    std::vector<CellPoint> bins;
    for (const MissionProgress::UsePoint& point : m_Location.m_Progress.usePoints)
        if (!point.isUsed)
            bins.push_back(point.cell);
    if (bins.empty())
        return false;
    const CellPoint bin = NearestOf(bins);
    CellPoint beside = StandingOn(bin);
    // The squad gathers at a free cell beside the bin, while the order to search names the bin
    // itself.
    m_Location.m_pSquad->FindFreeNeighbourCell(beside, -1);
    if (HasCome(m_Squad, beside, 6))
        WorkAt(Nearest(m_Squad, bin), COMMAND_SEARCH, bin, 0);
    return true;
}

// --- Places to go to.

std::vector<CellPoint> CarefulPlayer::FindPlates() const
{
    constexpr int OF_MISSION = 10;
    std::vector<CellPoint> plates;
    const MapGrid& grid = m_Location.m_pZoneMap->grid;
    // A plate that is no longer CELL_SWITCH_UP drops out, which is how Press learns that it is
    // done. The scan has a fixed order, so each half keeps its plate as long as the list stays the
    // same.
    for (int i = 0; i < MAP_CELLS; i++)
        if (grid.Cells()[i].type == CELL_SWITCH_UP && grid.Cells()[i].link == OF_MISSION)
            plates.push_back(CellOfPlace(i));
    return plates;
}

// Somebody may step on the first one in a fight. The other can't wait until that is over.
bool CarefulPlayer::HurryToPlate()
{
    if (g_lpGameState->m_nMission != MISSION_TWO_SWITCHES || m_Location.m_Progress.uses != 1)
        return false;
    const std::vector<CellPoint> plates = FindPlates();
    if (plates.empty())
        return false;
    const int soldier = Nearest(m_Squad, plates[0]);
    // Without this check each call would post the same order again while he is walking.
    if (Soldier(soldier).CurrentAction != ACTION_MOVE)
        Post(COMMAND_MOVE, {Bit(soldier), plates[0].x, plates[0].y, plates[0].z - 1});
    return true;
}

bool CarefulPlayer::Press()
{
    const std::vector<CellPoint> plates = FindPlates();
    if (plates.empty())
        return false;
    const std::array<Team, 2> teams = Halves();
    const size_t count = std::min({plates.size(), teams.size(), m_Squad.size()}); // alone one by one
    bool isReady = true;
    // As in BlowUp, both halves are led on even if the first isn't ready. The front soldiers step
    // onto the plates only when both can.
    for (size_t i = 0; i < count; i++)
        isReady &= HasCome(teams.at(i), plates[i], 5) && IsFree(teams.at(i).front());
    for (size_t i = 0; i < count && isReady; i++)
        if (const int soldier = teams.at(i).front(); IsFree(soldier))
            Post(COMMAND_MOVE, {Bit(soldier), plates[i].x, plates[i].y, plates[i].z - 1});
    return true;
}

bool CarefulPlayer::Meet()
{
    const auto soldiers = m_Location.m_pSquad->Soldiers();
    const auto contact = std::ranges::find(soldiers, SOLDIER_COMPANION, &SoldierRecord::SoldierKind);
    if (contact == soldiers.end() || m_Location.m_Progress.isMet)
        return false;
    // His cell is read anew in each call, so the squad follows if he moves.
    GoOn(m_Squad, CellOfSprite(contact->hSprite));
    return true;
}

bool CarefulPlayer::Stay()
{
    const std::vector<int32_t>& markers = m_Location.m_Progress.markers;
    // Only the first marker counts, and a -1 in it ends the stay.
    if (markers.empty() || markers.front() == -1)
        return false;
    const CellPoint place = g_lpSprite->GetCell(markers.front());
    // Once it works, who stands back a little sees them gather round it.
    if (g_lpGameState->m_nMission == MISSION_GUARDED_DEVICE && m_Location.m_bTimeLimitArmed)
        HasCome(m_Squad, FindNextStop(FindPlaceBeside(place), m_Location.m_Deployed), 4);
    else
        HasCome(m_Squad, place, 5);
    // True even when all have arrived, since they are to remain as long as the marker is there.
    return true;
}

bool CarefulPlayer::GoDown()
{
    std::vector<CellPoint> holes;
    const MapGrid& grid = m_Location.m_pZoneMap->grid;
    for (int i = 0; i < MAP_CELLS; i++)
        if (grid.Cells()[i].type == CELL_WAY_OUT)
            holes.push_back(MapGrid::PointAt(i));
    if (holes.empty())
        return false;
    const CellPoint hole = NearestOf(holes);
    // One order carries the bits of the whole squad, so it waits until they have come together.
    // Only the first soldier is checked for being free.
    if (HasCome(m_Squad, StandingOn(hole), 6) && IsFree(m_Squad.front()))
        Post(COMMAND_LEAVE_BY_FLOOR, {Bits(m_Squad), hole.x, hole.y, hole.z});
    return true;
}
