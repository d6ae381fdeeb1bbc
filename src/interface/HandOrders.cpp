/*
 * Works out what a click on the map would order, as a pointer, a command and a text; nothing is
 * sent from here. PrepareErrand tries what lies at the target, PrepareItemUse what the selected
 * hold, and PrepareSkill their specialities. An empty optional means that a rule doesn't apply and
 * the next may be tried, while POINTER_NO_WAY is a final refusal with its reason. Most rules give
 * the errand to the nearest able unit, found by FindNearest. A smaller z is lower.
 */
#include "interface/HandOrders.h"

#include "campaign/KitRecord.h"
#include "interface/OwnSoldiers.h"
#include "map/ZoneMap.h"
#include "mission/level/SwitchRules.h"
#include "mission/objective/Nests.h"
#include "mission/squad/CarriedItems.h"
#include "mission/squad/CommandedSoldiers.h"
#include "mission/squad/CreatureForms.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/Specialities.h"
#include "mission/weapons/WorldItems.h"

#include <algorithm>
#include <bit>
#include <cstdlib>
#include <limits>

namespace
{

constexpr int MISSION_ITEM = 1; // to a place, as COMMAND_USE_HELD_ITEM has it

// Returns the unit number, or -1 if no selected unit passes the test.
template <class Test> int FindNearest(uint16_t units, const CellPoint& to, const Test& canDoIt)
{
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    int nearest = -1;
    int least = std::numeric_limits<int>::max();
    for (int unit = 0; unit < std::ssize(soldiers); unit++)
    {
        if ((units >> unit & 1) == 0 || !canDoIt(soldiers[unit]))
            continue;
        const CellPoint at = g_lpPlayerCharacter->Cell(unit);
        // Counts steps along the axes without regard to walls: from (2, 3, 1) to (5, 1, 1) it is 3
        // + 2 + 0 = 5.
        const int distance = std::abs(at.x - to.x) + std::abs(at.y - to.y) + std::abs(at.z - to.z);
        // Strictly less, so that of two equally near units the lower number goes.
        if (distance < least)
        {
            least = distance;
            nearest = unit;
        }
    }
    return nearest;
}
int FindNearest(uint16_t units, const CellPoint& to)
{
    return FindNearest(units, to, [](const SoldierRecord&) { return true; });
}

// The things that are searched rise above the cell that says so.
std::optional<MapOrder> PrepareSearch(const MapTarget& target, uint16_t units)
{
    constexpr int HIGHEST = 3;
    if (!target.seen)
        return {};
    CellPoint cell = *target.seen;
    // Goes down from the cell that was seen, at most HIGHEST cells. With z 5 it tries 5, 4, 3 and
    // 2, then gives up.
    while (g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z) != CELL_CACHE)
        if (--cell.z < target.seen->z - HIGHEST)
            return {};
    return MapOrder{POINTER_SEARCH,
        MakeCommand(COMMAND_SEARCH, FindNearest(units, cell), PackedCell(cell), cell.z), "Search"};
}

// Where enemies fell the ground is covered with their guns. Whoever leads several people through a fight
// there means the way.
bool IsInTheWay(const ItemRecord& thing, uint16_t units)
{
    const uint16_t attacked =
        UnitsWhere([](const SoldierRecord& soldier) { return soldier.UnderAttack != 0; });
    // All three must hold: more than one selected, one of them under attack, and a thing of a
    // class found in kits. Anything else can still be taken during a fight.
    return std::popcount(units) > 1 && (units & attacked) != 0 && IsClassOfKits(thing.ItemClass);
}

std::optional<MapOrder> PrepareTaking(const MapTarget& target, uint16_t units)
{
    int item = g_lpWorldItems->FindBySprite(target.object.slot);
    // A click beside the sprite still finds what lies in the cell.
    if (item == -1 && target.seen)
        item = g_lpWorldItems->FindWorldWeaponAt(*target.seen);
    if (item == -1)
        return {};
    constexpr int EVERYTHING = 0xFFFF;
    const ItemRecord& thing = g_lpWorldItems->m_Items[item];
    if (IsInTheWay(thing, units))
        return {};
    // The same command lays things down in PrepareItemUse; there its last value is the item, here
    // it is EVERYTHING.
    return MapOrder{POINTER_TAKE,
        MakeCommand(COMMAND_LAY_OR_TAKE, FindNearest(units, thing.cell), PackedCell(thing.cell), thing.cell.z,
            EVERYTHING),
        "Take: " + ItemName(thing)};
}

// Switches hang in walls that face +y or +x, as high as a hand reaches.
std::optional<MapOrder> PrepareSwitch(const MapTarget& target, uint16_t units)
{
    const MapGrid& grid = g_lpZoneMap->grid;
    if (!target.seen)
        return {};
    const auto& [x, y, z] = *target.seen;
    const int type = grid.GetCellType(x, y, z);
    // A cell that can be stood on is left to walking, even if its type is that of a switch.
    if ((type != CELL_SWITCH_UP && type != CELL_SWITCH_DOWN) || IsFloor(*target.seen))
        return {};
    constexpr int REACH = 5, TOWARDS_MINUS_Y = 1, TOWARDS_MINUS_X = 2;
    // Looks for the highest floor beside the wall, from just below the switch down to REACH cells.
    // For z 7 that is 6 to 2, for z 3 it is 2 to 0. At each height the cell at y + 1 comes before
    // the one at x + 1, and the side sent along tells which way the wall lies.
    for (int floor = z - 1; floor >= std::max(z - REACH, 0); floor--)
        for (const auto& [beside, side] : {std::pair{CellPoint{x, y + 1, floor}, TOWARDS_MINUS_Y},
                 {CellPoint{x + 1, y, floor}, TOWARDS_MINUS_X}})
            if (IsFloor(beside))
                return MapOrder{POINTER_SWITCH,
                    MakeCommand(
                        COMMAND_GO_TO_SWITCH, FindNearest(units, beside), PackedCell(beside), floor, side),
                    IsTeleporter(*target.seen) ? "Use the switch: it carries one of you across the room"
                                               : "Use the switch"};
    return {};
}

MapOrder HoldOutHeart(int holder)
{
    const CellPoint place = FindPlaceBeforeMouth();
    return {POINTER_PLACE,
        MakeCommand(COMMAND_USE_HELD_ITEM, holder, PackedCell(place), place.z, MISSION_ITEM),
        "Hold out the heart"};
}

// Standing there is not enough, and time runs out.
std::optional<MapOrder> PrepareHeart(const MapTarget& target, uint16_t units)
{
    // Applies only to a floor cell that belongs to a shut mouth; every other click is left to the
    // other rules.
    if (!target.floor || !IsShutMouth(*target.floor))
        return {};
    const CellPoint& mouth = *target.floor;
    const int holder =
        FindNearest(units, mouth, [](const SoldierRecord& soldier) { return IsHeart(soldier.ItemInHand); });
    // Whoever already has the heart in hand goes first, even if a carrier stands nearer, as that
    // saves a step.
    if (holder != -1)
        return HoldOutHeart(holder);
    const int carrier = FindNearest(units, mouth,
        [](const SoldierRecord& soldier) { return std::ranges::any_of(soldier.Inventory, IsHeart); });
    if (carrier == -1)
        return {};
    const auto& pack = g_lpPlayerCharacter->Soldiers()[carrier].Inventory;
    // Only the first of two clicks: once the heart is in hand, the next one finds a holder above.
    // The search in the pack can't fail, since the carrier was chosen for having one.
    return MapOrder{POINTER_TAKE,
        MakeCommand(COMMAND_HOLD_ITEM, carrier, *std::ranges::find_if(pack, IsHeart)),
        "Take the heart in hand"};
}

bool HoldsAnything(const SoldierRecord& soldier)
{
    return soldier.ItemInHand != -1;
}

// Nothing helps a double.
bool CanBeHealed(const SoldierRecord& patient)
{
    return !IsDouble(patient.SoldierKind) && patient.Health < patient.MaxHealth;
}

MapOrder PrepareTreatment(int patient, int helper)
{
    constexpr int ON_MATE = 4;
    const SoldierRecord& hurt = Soldier(patient);
    // Tested first, so that no medicine is spent on the healthy, nor on a double.
    if (!CanBeHealed(hurt))
        return {POINTER_NO_WAY, {}, "Not hurt"};
    // Own wounds are treated straight from the pack, while a mate needs the medicine in the
    // helper's hand.
    if (patient == helper)
        return {POINTER_GIVE, MakeCommand(COMMAND_USE_ITEM, helper, CPlayerCharacter::FindMedicine(hurt)),
            "Treat own wounds"};
    // Reached when the helper has medicine but no thing in hand. This click only takes it out; the
    // next one treats.
    if (!HoldsThing(Soldier(helper)))
        return {POINTER_TAKE,
            MakeCommand(COMMAND_HOLD_ITEM, helper, CPlayerCharacter::FindMedicine(Soldier(helper))),
            "First take the medicine in hand"};
    const CellPoint place = FloorOf(patient);
    return {POINTER_GIVE, MakeCommand(COMMAND_USE_HELD_ITEM, helper, PackedCell(place), place.z, ON_MATE),
        "Treat wounds"};
}

} // namespace

CellPoint FloorOf(int unit)
{
    CellPoint cell = g_lpPlayerCharacter->Cell(unit);
    // If the unit's own cell is not open, the one below is taken: z 4 becomes 3.
    if (g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z) != CELL_OPEN)
        cell.z--;
    return cell;
}

std::optional<MapOrder> PrepareErrand(const MapTarget& target, uint16_t units)
{
    // The first rule that applies wins, so a thing to search comes before one to take at the same
    // place.
    for (auto* const prepare : {PrepareSearch, PrepareTaking, PrepareSwitch, PrepareHeart})
        if (auto order = prepare(target, units))
            return order;
    return {};
}

MapOrder PrepareItemUse(const MapTarget& target, uint16_t units)
{
    // A click on a mate counts as his floor cell, even if no floor was hit behind him.
    const std::optional<CellPoint> near = target.unit != -1 ? FloorOf(target.unit) : target.floor;
    if (!near)
        return {POINTER_NO_WAY, {}, "No way there"};
    // Before the usual rules, which would lay the heart down in front of the mouth.
    if (const std::optional<MapOrder> heart = PrepareHeart(target, units))
        return *heart;
    const auto find = [&](bool (*canDoIt)(const SoldierRecord&))
    {
        // A mate is treated by another one, if there is any.
        const uint16_t others = target.unit != -1 ? units & ~(1 << target.unit) : units;
        // For a mate in place 2, units 0b0110 leave 0b0010. The patient gets a turn only when no
        // other unit passes.
        const int other = FindNearest(others, *near, canDoIt);
        return other != -1 ? other : FindNearest(units, *near, canDoIt);
    };
    // Who holds only a gun is not meant while others have more, and never lays it down for a mate.
    int unit = find(HoldsThing);
    // The second choice differs: for a mate it is medicine in the pack, for the ground anything in
    // hand, a gun included.
    if (unit == -1)
        unit = find(target.unit != -1 ? HasMedicine : HoldsAnything);
    if (unit == -1)
        return {POINTER_NO_WAY, {}, target.unit != -1 ? "No medicine" : "Nothing in hand"};

    // May be -1 when the unit was found by its medicine in the pack, so HoldsThing has to be
    // tested before this is used as an index.
    const int item = Soldier(unit).ItemInHand;
    const bool holdsMedicine =
        HoldsThing(Soldier(unit)) && g_lpWorldItems->m_Items[item].ItemClass == ITEM_MEDICINE;
    // Someone holding another thing is not a helper, even over a mate, and goes on to lay it down.
    if (target.unit != -1 && (!HoldsThing(Soldier(unit)) || holdsMedicine))
        return PrepareTreatment(target.unit, unit);
    if (holdsMedicine) // the mate may just have stepped aside
        return {POINTER_NO_WAY, {}, "Choose who is to be treated"};
    // All else is meant for the place, also when a mate hides it.
    const CellPoint place = target.floor.value_or(*near);
    return {POINTER_PLACE, MakeCommand(COMMAND_LAY_OR_TAKE, unit, PackedCell(place), place.z, item),
        "Lay down: " + ItemName(g_lpWorldItems->m_Items[item])};
}

// Charges and shields come where there is room, healers to a mate.
MapOrder PrepareSkill(const MapTarget& target, uint16_t units)
{
    // With nothing seen, distances run from cell (0, 0, 0). That only affects who is picked, not
    // whether somebody is.
    const CellPoint seen = target.seen.value_or(CellPoint{});
    // Taking a shape comes first, as its target is a creature that may stand where a charge could
    // go as well.
    if (const int unit = FindNearest(units, seen, IsShapeReady);
        unit != -1 && CanTakeShapeOf(target.object.slot))
        return {POINTER_ORDER, MakeCommand(COMMAND_USE_SKILL, unit, target.object.slot), "Take its shape"};
    if (target.unit == -1)
    {
        const auto makesThings = [](const SoldierRecord& soldier)
        { return IsSkillReady(soldier) && soldier.Speciality != SPECIALITY_HEALER; };
        const int unit = target.floor ? FindNearest(units, *target.floor, makesThings) : -1;
        // The reasons go from the special to the general: a selected unit ready to change shape
        // lacks a target, a floor means that only healers could be meant, and otherwise there is
        // no place.
        if (unit == -1)
            return {POINTER_NO_WAY, {},
                FindNearest(units, seen, IsShapeReady) != -1 ? "Nobody whose shape can be taken"
                : target.floor                               ? "Choose who is to be healed"
                                                             : "No way there"};
        const bool isShield = Soldier(unit).Speciality == SPECIALITY_SHIELD;
        const auto& [x, y, z] = *target.floor;
        // Only shields are tested for room; an x of -1 says that there is none.
        if (isShield && FindRoomForShield(unit, StandingCell(x, y, z)).x == -1)
            return {POINTER_NO_WAY, {}, "No room for a shield"};
        return {POINTER_PLACE, MakeCommand(COMMAND_USE_SKILL_AT, unit, PackedCell(*target.floor), z),
            isShield ? "Put up a shield" : "Put a charge there"};
    }
    if (!CanBeHealed(Soldier(target.unit)))
        return {POINTER_NO_WAY, {}, "Not hurt"};
    const CellPoint place = FloorOf(target.unit);
    // The patient is taken out of the choice: units 0b0101 with the patient in place 0 leave
    // 0b0100. A healer selected alone therefore can't heal himself and gets the refusal below.
    const int healer = FindNearest(units & ~(1 << target.unit), place, IsHealerReady);
    if (healer == -1)
        return {POINTER_NO_WAY, {}, "Healers heal others"};
    return {POINTER_GIVE, MakeCommand(COMMAND_USE_SKILL_AT, healer, PackedCell(place), place.z), "Heal"};
}
