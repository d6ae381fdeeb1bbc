/*
 * Works out what a click on the map would order: the pointer to show, the command to send and the
 * text of the tip. The code here posts nothing itself; it only hands back a MapOrder. PrepareOrder
 * decides in a fixed sequence: a pending action first, then Ctrl for goals and Alt for shots, then
 * units, enemies, errands, ways out and at last plain walking; the first that fits wins. An answer
 * without a command is a refusal or a mere hint. A selection travels as a bit mask, bit n for
 * soldier n.
 */
#include "interface/MapOrders.h"

#include "campaign/GameState.h"
#include "interface/GiftDeeds.h"
#include "interface/HandOrders.h"
#include "interface/OwnSoldiers.h"
#include "mission/level/Cars.h"
#include "mission/level/Level.h"
#include "mission/location/Exits.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterRecord.h"
#include "mission/objective/Nests.h"
#include "mission/objective/Objective.h"
#include "mission/squad/CommandedSoldiers.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierLifts.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/Hits.h"
#include "mission/weapons/WorldItems.h"
#include "network/Network.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <array>
#include <limits>

namespace
{

std::optional<CommandRecord> FindAttack(const MapTarget& target, uint16_t units)
{
    const HitRecord& object = target.object;
    const HitRow& row = FindHitRow(object.spriteClass);
    // The hit row names the command, and the command decides what the operands mean: a creature,
    // unit or car where one is looked up, else the sprite's slot. Where such a lookup finds
    // nothing, there is no attack.
    switch (row.attack)
    {
    case COMMAND_NONE:
        return {};
    case COMMAND_ATTACK_CREATURE:
        if (const int creature = g_lpMonster->FindRecord(object.slot); creature != -1)
            return MakeCommand(row.attack, units, creature);
        return {};
    case COMMAND_ATTACK_UNIT:
        // Soldiers can be attacked only in a team game, and then only those of another team.
        if (const int unit = g_lpPlayerCharacter->FindBySprite(object.slot);
            unit != -1 && IsTeamGame(g_lpGameState->m_nMission) &&
            Soldier(unit).Team != g_lpPlayerCharacter->m_nLocalTeam)
            return MakeCommand(row.attack, units, unit);
        return {};
    case COMMAND_FIRE_AT_POINT:
    {
        // Level and tolerance share one operand: level 3 with tolerance 20 is 3 * 256 + 20 = 788.
        // They stay apart only while the tolerance is below 256.
        const CellPoint cell = g_lpSprite->GetCell(object.slot);
        return MakeCommand(row.attack, units, PackedCell(cell), 256 * cell.z + row.tolerance, object.slot);
    }
    case COMMAND_FIRE_AT_CAR:
        if (const int car = g_lpCars->FindBySprite(object.slot); car != -1)
            return MakeCommand(row.attack, units, 256 * object.spriteClass + row.tolerance, car);
        return {};
    default:
        return MakeCommand(row.attack, units, 256 * object.spriteClass + row.tolerance, object.slot);
    }
}

bool IsAlive(const HitRecord& object)
{
    return object.spriteClass == EVENT_CLASS_CREATURE || object.spriteClass == EVENT_CLASS_CREATURE_SECTION ||
           object.spriteClass == EVENT_CLASS_CREATURE_UNCREDITED;
}

MapOrder KeepPlace(const std::optional<CellPoint>& floor, uint16_t units)
{
    if (!floor)
        return {POINTER_NO_WAY, {}, "No way there"};
    return {POINTER_KEEP_PLACE, MakeCommand(COMMAND_GOAL_CELL, units, PackedCell(*floor), floor->z),
        "Keep this place"};
}

MapOrder PrepareGoal(const MapTarget& target, uint16_t units)
{
    if (target.unit != -1)
    {
        // With units 1 and 2 selected and unit 1 clicked, mask 6 becomes 4 and only unit 2
        // follows. If nobody is left, the clicked unit keeps its own place.
        const int others = units & ~(1 << target.unit); // nobody follows itself
        if (others != 0)
            return {POINTER_KEEP_PLACE, MakeCommand(COMMAND_GOAL_UNIT, others, target.unit), "Follow"};
        return KeepPlace(FindFloorNear(FloorOf(target.unit)), units); // he hides the ground below him
    }
    // Tested before landmarks and floor, so that a click on a creature does not send anyone to the
    // ground behind it.
    if (IsAlive(target.object))
        return {POINTER_NOTHING, {}, {}};
    if (const int car = g_lpCars->FindBySprite(target.object.slot); car != -1)
        return {POINTER_KEEP_PLACE, MakeCommand(COMMAND_GOAL_CAR, units, car), "Stay near it"};
    if (FindHitRow(target.object.spriteClass).isLandmark)
        return {
            POINTER_KEEP_PLACE, MakeCommand(COMMAND_GOAL_OBJECT, units, target.object.slot), "Stay near it"};
    return KeepPlace(target.floor, units);
}

MapOrder PrepareMove(const CellPoint& floor, uint16_t units)
{
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    // One selected soldier who is not prone makes it a move for the whole group; the unselected do
    // not count. An empty mask would give a crawl, but PrepareOrder turns that away before.
    bool allLie = true;
    for (size_t unit = 0; unit < soldiers.size(); unit++)
        allLie &= !(units >> unit & 1) || soldiers[unit].Stance == STANCE_PRONE;
    return {POINTER_MOVE,
        MakeCommand(allLie ? COMMAND_CRAWL : COMMAND_MOVE, units, floor.x, floor.y, floor.z), "Go there"};
}

const char* TellHole()
{
    return g_lpGameState->m_nMission == MISSION_PORTAL_HIVE ? "Go through the portal" : "Go down there";
}

const char* TellWayHome()
{
    const CGameState& game = *g_lpGameState;
    if (game.m_nMission == MISSION_PORTAL_HIVE)
        return TellHole();
    if (IsMouthOpen() && Progress().isEntered)
        return "Get in. You follow the others down";
    const bool isOver = (game.m_bObjectivesDone && game.m_bSuccess) || game.m_bObjectivesLost;
    if (isOver && game.m_nMission == MISSION_AMBUSH)
        return "Drive on";
    return isOver ? "Drive home" : "Get in. All inside: mission ends";
}

bool IsExit(const CellPoint& floor)
{
    // IsFloor keeps the search inside the map. Exits are looked up one level above the floor,
    // where soldiers stand.
    return IsFloor(floor) && HasExits(g_lpGameState->m_nMission) &&
           FindExit(g_lpZoneMap->grid, {floor.x, floor.y, floor.z + 1}) != NO_EXIT;
}

bool IsHole(const CellPoint& floor)
{
    return IsFloor(floor) && g_lpZoneMap->grid.GetCellType(floor.x, floor.y, floor.z) == CELL_WAY_OUT;
}

// The signs before exits, and the rings around them, are wider than the cells that lead out.
std::optional<CellPoint> FindExitNear(const CellPoint& floor)
{
    // The cell itself comes first, then its four sides, then its corners, so that an exit straight
    // under the pointer wins over a neighbouring one.
    constexpr std::array<std::array<int, 2>, 9> AROUND = {
        {{0, 0}, {1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {-1, -1}, {1, -1}, {-1, 1}}};
    for (const auto& [dx, dy] : AROUND)
        if (const CellPoint cell{floor.x + dx, floor.y + dy, floor.z}; IsExit(cell))
            return cell;
    return {};
}

// Where many ways part, one easily takes the same one twice.
const char* TellWayOn(int exit)
{
    const int link = FindLink(exit);
    const int zone = link == -1 ? -1 : g_lpLevel->Zone().links[link];
    // An exit without a link gives -1, and the range is checked before m_Zones is read; such an
    // exit counts as not yet visited.
    return zone >= 0 && zone < std::ssize(g_lpLevel->m_Zones) && g_lpLevel->m_Zones[zone].visited
               ? "Leads back, once all have left"
               : "Leave. It goes on when all have left";
}

// Where the squad leaves the map: down a hole, into the next zone, or by what brought it here.
std::optional<MapOrder> PrepareLeaving(const MapTarget& target, uint16_t units)
{
    const CGameState& game = *g_lpGameState;
    const bool isWon = game.m_bObjectivesDone && game.m_bSuccess;
    // The way home is known by its sprite, before any floor is asked for. In an ambush it leads
    // out only once the mission is won; until then the click is judged by the floor seen there.
    if (target.object.spriteClass == EVENT_CLASS_WAY_HOME && (game.m_nMission != MISSION_AMBUSH || isWon))
        return MapOrder{POINTER_BOARD, MakeCommand(COMMAND_GO_HOME, units), TellWayHome()};
    if (!target.seen || !IsFloor(*target.seen))
        return {};
    if (const auto& [x, y, z] = *target.seen; IsHole(*target.seen))
        return MapOrder{POINTER_LEAVE, MakeCommand(COMMAND_LEAVE_BY_FLOOR, units, x, y, z), TellHole()};
    const std::optional<CellPoint> way = FindExitNear(*target.seen);
    if (!way)
        return {};
    if (IsLiftNeeded(*way))
        return MapOrder{POINTER_NO_WAY, {}, "First all on the lift: it leads up there"};
    const int exit = FindExit(g_lpZoneMap->grid, {way->x, way->y, way->z + 1});
    const int taken = g_lpLocation->m_nExitTaken;
    // The first to leave binds the rest: with exit 2 taken, exit 3 is refused, and exit 2 says to
    // follow the others.
    if (taken != NO_EXIT && taken != exit)
        return MapOrder{POINTER_NO_WAY, {}, "The others have left by another exit"};
    return MapOrder{POINTER_LEAVE, MakeCommand(COMMAND_LEAVE_BY_EXIT, units, way->x, way->y, way->z),
        taken == exit ? "Follow the others" : TellWayOn(exit)};
}

// Whoever lies fires only at what is before him.
std::string TellWhoMustTurn(uint16_t units, const WorldPoint& aim)
{
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    // Names just the first who must turn. AimAt adds the text to the tip but keeps the command, so
    // the order can still be given.
    for (int unit = 0; unit < std::ssize(soldiers); unit++)
        if ((units >> unit & 1) != 0 && soldiers[unit].Stance == STANCE_PRONE &&
            !g_lpPlayerCharacter->IsInFront(unit, aim))
            return ". Turn " + soldiers[unit].ShortName + " that way first";
    return {};
}

// In a pause only units can be aimed at: shots at places and things would be forgotten.
MapOrder AimAt(const CommandRecord& attack, int sprite, const WorldPoint& aim)
{
    const bool atUnit = attack.type == COMMAND_ATTACK_CREATURE || attack.type == COMMAND_ATTACK_UNIT;
    if (g_bPaused && !atUnit)
        return {POINTER_NO_WAY, {}, "Not in a pause"};
    const std::string turns = TellWhoMustTurn(attack.operands[0], aim);
    return {POINTER_ORDER, attack, (atUnit ? "Attack" : "Fire" + TellPod(sprite)) + turns};
}

MapOrder PrepareShot(const MapTarget& target, uint16_t units)
{
    constexpr int AT_GROUND = 0x800;
    if (const auto attack = FindAttack(target, units))
        return AimAt(*attack, target.object.slot, MiddleOfSprite(target.object.slot));
    if (!target.floor)
        return {POINTER_NO_WAY, {}, "Nothing to hit"};
    // There is no sprite to name, hence -1. Level 3 travels as 0x800 + 3 = 0x803.
    return AimAt(
        MakeCommand(COMMAND_FIRE_AT_GROUND, units, PackedCell(*target.floor), AT_GROUND + target.floor->z),
        -1, FloorCentre(*target.floor));
}

} // namespace

bool IsFloor(const CellPoint& cell)
{
    const MapGrid& grid = g_lpZoneMap->grid;
    // The bounds come first, since the other two tests read the grid at these coordinates.
    return MapGrid::IsInside(cell.x, cell.y, cell.z) && grid.IsCellFlagged(cell.x, cell.y, cell.z) &&
           grid.At(cell.x, cell.y, cell.z).passage != 0;
}

CommandRecord MakeCommand(CommandType type, int units, int first, int second, int third)
{
    // Each operand keeps its low 16 bits: -1 becomes 65535 and 65536 becomes 0, so larger values
    // must be packed or split by the caller.
    const auto operand = [](int value) { return static_cast<uint16_t>(value); };
    return {.type = type, .operands = {operand(units), operand(first), operand(second), operand(third)}};
}

std::optional<CellPoint> FindFloorNear(const CellPoint& cell)
{
    // No way ends at the edge of the picture.
    const auto isGoal = [](const CellPoint& floor)
    { return IsFloor(floor) && IsOnPlayfield(FloorCentre(StandingCell(floor.x, floor.y, floor.z))); };
    if (isGoal(cell))
        return cell;
    constexpr int CELLS = 2, LEVELS = CELLS * CELL_SIZE / LEVEL_HEIGHT;
    std::optional<CellPoint> nearest;
    int least = std::numeric_limits<int>::max();
    for (int dx = -CELLS; dx <= CELLS; dx++)
        for (int dy = -CELLS; dy <= CELLS; dy++)
            for (int dz = -LEVELS; dz <= LEVELS; dz++)
            {
                // Distances are squared, in level heights, times 16. Since dx + dy runs from -4 to
                // 4, it differs by at most 8 between two candidates, less than one step of 16, so
                // it only settles ties: of (1, 0) and (-1, 0) the first wins.
                const CellPoint beside{cell.x + dx, cell.y + dy, cell.z + dz};
                // Of two equally near ones the player sees the one in front of the wall.
                const int away =
                    16 * (dx * dx + dy * dy) * (CELL_SIZE / LEVEL_HEIGHT) * (CELL_SIZE / LEVEL_HEIGHT) +
                    16 * dz * dz - dx - dy;
                if (away < least && isGoal(beside))
                {
                    least = away;
                    nearest = beside;
                }
            }
    if (nearest)
        return nearest;
    // Nobody stops on the steps of a long staircase.
    const std::vector<CellPoint> ends = FindEndsOfStaircase(g_lpZoneMap->grid, cell);
    const auto end = std::ranges::find_if(ends, IsFloor);
    return end == ends.end() ? std::nullopt : std::optional(*end);
}

MapOrder PrepareCall(const std::optional<CellPoint>& floor)
{
    // The selection plays no part here: own soldiers and companions are called if they are in
    // play, obey and are not led by another player.
    const uint16_t everybody = UnitsWhere(
        [](const SoldierRecord& soldier)
        {
            return (soldier.SoldierKind == SOLDIER_OWN || soldier.SoldierKind == SOLDIER_COMPANION) &&
                   soldier.IsInPlay() && Obeys(soldier) &&
                   !IsLedBySomebodyElse(soldier, g_lpNetwork->m_nLocalPlayer);
        });
    if (!floor)
        return {POINTER_NO_WAY, {}, "No way there"};
    return {POINTER_MOVE, MakeCommand(COMMAND_CALL_GROUP, everybody, PackedCell(*floor), floor->z),
        "Everybody comes here"};
}

static MapOrder PrepareAction(const MapTarget& target, PendingAction action, uint16_t units)
{
    switch (action)
    {
    case PendingAction::CallEverybody:
        return PrepareCall(target.floor);
    case PendingAction::UseItem:
        // Items and skills need hands, so those without are dropped from the mask; powers and
        // shots keep the whole selection.
        return PrepareItemUse(target, WithHands(units));
    case PendingAction::UseSkill:
        return PrepareSkill(target, WithHands(units));
    case PendingAction::UsePower:
        return PreparePower(target, units);
    default:
        return PrepareShot(target, units);
    }
}

// What its bearer has lost hides it, but is not what the fight is about.
static std::optional<CellPoint> FindFlagBelow(const MapOrder& errand)
{
    if (!errand.command || errand.command->type != COMMAND_LAY_OR_TAKE)
        return {};
    // Here operand 0 is the number of one soldier, not a mask such as PrepareMove sends.
    const auto [unit, cell, floor, item] = errand.command->operands;
    const CellPoint place = StandingCell(cell, floor);
    const int ground = g_lpZoneMap->grid.GetCellType(place.x, place.y, place.z - 1);
    // Empty means the errand stands: no flag lies there, or it lies on ground of the soldier's own
    // flag type. Otherwise PrepareOrder sends the group to the flag's cell instead.
    if (ground == Soldier(unit).FlagCellType || g_lpObjective->m_Teams.FindFlagAt(place) == -1)
        return {}; // at home it stays where it is
    return UnpackedCell(cell, floor);
}

MapOrder PrepareOrder(const MapTarget& target, const OrderMood& mood)
{
    const uint16_t units = SelectedUnits();
    if (!target.isOnMap && target.unit == -1)
        return {POINTER_NOTHING, {}, {}};
    // A pending action goes first and may come with nobody selected; CallEverybody does not need a
    // selection.
    if (mood.action != PendingAction::None)
        return PrepareAction(target, mood.action, units);
    if (mood.ctrl && units != 0)
        return PrepareGoal(target, units);
    if (units != 0 && mood.alt)
        return PrepareShot(target, units);
    const uint16_t hands = WithHands(units);
    if (target.unit != -1)
    {
        // PrepareLeaving cannot come back empty below: a seen hole or exit gets past both of its
        // empty returns. The dereference relies on these tests.
        const SoldierRecord& soldier = Soldier(target.unit);
        // Whoever has stopped on an exit hides it.
        if (soldier.Selected && hands != 0 && target.seen && (IsHole(*target.seen) || IsExit(*target.seen)))
            return *PrepareLeaving(target, hands);
        const bool isSelected =
            soldier.Selected && !IsLedBySomebodyElse(soldier, g_lpNetwork->m_nLocalPlayer);
        return {POINTER_NORMAL, {}, isSelected ? soldier.ShortName : TellSelection(soldier)};
    }
    if (units == 0)
        return {};

    // A grenade that lies there is worth more than its bang.
    const bool isThing = g_lpWorldItems->FindBySprite(target.object.slot) != -1;
    const bool isAlive = IsAlive(target.object);
    // True if no selected soldier is anything but a double, so one real soldier is enough to allow
    // the attack. An empty selection would pass too, but has been turned away above.
    const bool areDoubles = (units & UnitsWhere([](const SoldierRecord& soldier)
                                         { return !IsDouble(soldier.SoldierKind); })) == 0;
    // Whoever has only borrowed a shape gives it up for an enemy, not for a lamp.
    const auto attack =
        isThing || (hands == 0 && !isAlive) ? std::nullopt : FindAttack(target, hands != 0 ? hands : units);
    if (attack && areDoubles)
        return {POINTER_OUT_OF_REACH, {}, "A double cannot fight"};
    if (attack)
        return AimAt(*attack, target.object.slot, MiddleOfSprite(target.object.slot));
    if (isAlive)
        return {POINTER_OUT_OF_REACH, {}, "Not an enemy"};
    if (target.object.spriteClass == EVENT_CLASS_SPARE_32)
        return {POINTER_NO_WAY, {}, {}};
    // What lies behind the squad's own car can wait.
    const bool isOwnCar = target.object.spriteClass == EVENT_CLASS_WAY_HOME;
    if (auto errand = hands != 0 && !isOwnCar ? PrepareErrand(target, hands) : std::nullopt)
    {
        const auto flag = FindFlagBelow(*errand);
        return flag ? PrepareMove(*flag, units) : *errand;
    }
    // Asked even when the mask of hands is 0: the answer then serves only to tell that there is a
    // way out, and its command is dropped.
    if (auto leaving = PrepareLeaving(target, hands))
        return hands != 0 ? *leaving : MapOrder{POINTER_NO_WAY, {}, "Not in this shape"};
    return target.floor ? PrepareMove(*target.floor, units) : MapOrder{POINTER_NO_WAY, {}, "No way there"};
}
