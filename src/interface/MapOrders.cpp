#include "interface/MapOrders.h"

#include "campaign/GameState.h"
#include "interface/OwnSoldiers.h"
#include "mission/location/Location.h"
#include "mission/location/UnitGeometry.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterRecord.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/turn/CommandTable.h"
#include "mission/turn/MissionEvents.h"
#include "mission/weapons/WorldItems.h"

#include <algorithm>
#include <limits>

namespace
{

bool IsFloor(const CellPoint& cell)
{
    const MapGrid& grid = g_lpZoneMap->grid;
    return MapGrid::IsInside(cell.x, cell.y, cell.z) && grid.IsCellFlagged(cell.x, cell.y, cell.z) &&
           grid.At(cell.x, cell.y, cell.z).passage != 0;
}

// How to fire at the things that lie and stand about.
struct ObjectRow
{
    MapEventClass object;
    CommandType attack;
    int tolerance; // in cells, of the place from which to fire
};
constexpr ObjectRow OBJECTS[] = {
    {EVENT_CLASS_TARGET, COMMAND_FIRE_AT_OBJECT, 1},
    {EVENT_CLASS_LIT_CHARGE, COMMAND_FIRE_AT_ITEM, 1},
    {EVENT_CLASS_THROWABLE, COMMAND_FIRE_AT_ITEM, 1},
    {EVENT_CLASS_DOOR_OBJECT, COMMAND_FIRE_AT_OBJECT, 1},
    {EVENT_CLASS_MARKER, COMMAND_FIRE_AT_OBJECT, 1},
    {EVENT_CLASS_OBJECT_PART, COMMAND_FIRE_AT_OBJECT, 4},
    {EVENT_CLASS_MISSION_OBJECT, COMMAND_FIRE_AT_OBJECT, 1},
    {EVENT_CLASS_EGG, COMMAND_FIRE_AT_OBJECT, 1},
    {EVENT_CLASS_WORM, COMMAND_FIRE_AT_OBJECT, 1},
    {EVENT_CLASS_WORM_MINE, COMMAND_FIRE_AT_OBJECT, 1},
    {EVENT_CLASS_FIXTURE, COMMAND_FIRE_AT_DEVICE, 1},
    {EVENT_CLASS_ITEM_MARKER_2, COMMAND_NONE, 0},
    {EVENT_CLASS_EXPLODING_WEAPON_1, COMMAND_NONE, 0},
    {EVENT_CLASS_EXPLODING_WEAPON_2, COMMAND_NONE, 0},
    {EVENT_CLASS_INERT_1, COMMAND_NONE, 0},
    {EVENT_CLASS_STATUE, COMMAND_FIRE_AT_OBJECT, 1},
};

bool IsHydrant(const MapTarget& target)
{
    constexpr int HYDRANT_POINT = 6;
    return target.object.spriteClass == EVENT_CLASS_HYDRANT && target.floor &&
           g_lpZoneMap->grid.At(target.floor->x, target.floor->y, target.floor->z).kind == HYDRANT_POINT;
}

CommandRecord Command(CommandType type, int units, int first = 0, int second = 0, int third = 0)
{
    const auto operand = [](int value) { return static_cast<uint16_t>(value); };
    return {.type = type, .operands = {operand(units), operand(first), operand(second), operand(third)}};
}

int Packed(const CellPoint& cell)
{
    return 256 * cell.x + cell.y;
}

std::optional<CommandRecord> FindAttack(const MapTarget& target, uint16_t units)
{
    const HitRecord& object = target.object;
    if (object.spriteClass == EVENT_CLASS_CREATURE)
    {
        const auto& creatures = g_lpMonster->m_Records;
        const auto creature = std::ranges::find(creatures, object.slot, &MonsterRecord::hSprite);
        if (creature != creatures.end())
            return Command(COMMAND_ATTACK_CREATURE, units, static_cast<int>(creature - creatures.begin()));
    }
    if (IsHydrant(target))
        return Command(
            COMMAND_FIRE_AT_POINT, units, Packed(*target.floor), 256 * target.floor->z + 1, object.slot);

    constexpr int FIRST_TEAM_GAME = 66, LAST_TEAM_GAME = 75;
    const int mission = g_lpGameState->m_nMission;
    if (object.spriteClass == EVENT_CLASS_SOLDIER && mission >= FIRST_TEAM_GAME && mission <= LAST_TEAM_GAME)
    {
        const int unit = g_lpPlayerCharacter->FindBySprite(object.slot);
        if (unit != -1 && g_lpPlayerCharacter->Soldiers()[unit].Team != g_lpPlayerCharacter->m_nLocalTeam)
            return Command(COMMAND_ATTACK_UNIT, units, unit);
    }

    const auto row = std::ranges::find(OBJECTS, object.spriteClass, &ObjectRow::object);
    if (row == std::end(OBJECTS) || row->attack == COMMAND_NONE)
        return {};
    return Command(row->attack, units, 256 * object.spriteClass + row->tolerance, object.slot);
}

// Whoever is nearest goes and takes what lies there.
std::optional<CommandRecord> FindTaking(const MapTarget& target, uint16_t units)
{
    const int item = g_lpWorldItems->FindBySprite(target.object.slot);
    if (item == -1)
        return {};
    const CellPoint& floor = g_lpWorldItems->m_Items[item].cell;
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    int nearest = -1;
    int least = std::numeric_limits<int>::max();
    for (int unit = 0; unit < std::ssize(soldiers); unit++)
    {
        const int distance = DistanceBetweenSprites(soldiers[unit].hSprite, target.object.slot);
        if ((units >> unit & 1) != 0 && distance < least)
        {
            least = distance;
            nearest = unit;
        }
    }
    constexpr int EVERYTHING = 0xFFFF;
    return Command(COMMAND_LAY_OR_TAKE, nearest, Packed(floor), floor.z, EVERYTHING);
}

MapOrder PrepareGoal(const MapTarget& target, uint16_t units)
{
    if (target.unit != -1)
    {
        const int others = units & ~(1 << target.unit); // nobody follows itself
        if (others == 0)
            return {};
        return {POINTER_KEEP_PLACE, Command(COMMAND_GOAL_UNIT, others, target.unit)};
    }
    if (IsHydrant(target) ||
        std::ranges::find(OBJECTS, target.object.spriteClass, &ObjectRow::object) != std::end(OBJECTS))
        return {POINTER_KEEP_PLACE, Command(COMMAND_GOAL_OBJECT, units, target.object.slot)};
    if (target.floor)
        return {
            POINTER_KEEP_PLACE, Command(COMMAND_GOAL_CELL, units, Packed(*target.floor), target.floor->z)};
    return {POINTER_NO_WAY, {}};
}

MapOrder PrepareMove(const CellPoint& floor, uint16_t units)
{
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    bool allLie = true;
    for (size_t unit = 0; unit < soldiers.size(); unit++)
        allLie &= !(units >> unit & 1) || soldiers[unit].Stance == STANCE_PRONE;
    return {POINTER_MOVE, Command(allLie ? COMMAND_CRAWL : COMMAND_MOVE, units, floor.x, floor.y, floor.z)};
}

} // namespace

std::optional<CellPoint> FindFloorNear(const CellPoint& cell)
{
    if (IsFloor(cell))
        return cell;
    constexpr int CELLS = 2, LEVELS = CELLS * CELL_SIZE / LEVEL_HEIGHT;
    std::optional<CellPoint> nearest;
    int least = std::numeric_limits<int>::max();
    for (int dx = -CELLS; dx <= CELLS; dx++)
        for (int dy = -CELLS; dy <= CELLS; dy++)
            for (int dz = -LEVELS; dz <= LEVELS; dz++)
            {
                const CellPoint beside{cell.x + dx, cell.y + dy, cell.z + dz};
                // Of two equally near ones the player sees the one in front of the wall.
                const int away =
                    16 * (dx * dx + dy * dy) * (CELL_SIZE / LEVEL_HEIGHT) * (CELL_SIZE / LEVEL_HEIGHT) +
                    16 * dz * dz - dx - dy;
                if (away < least && IsFloor(beside))
                {
                    least = away;
                    nearest = beside;
                }
            }
    return nearest;
}

MapOrder PrepareOrder(const MapTarget& target, bool ctrl, bool alt)
{
    const uint16_t units = SelectedUnits();
    if (!target.isOnMap && target.unit == -1)
        return {POINTER_NOTHING, {}};
    if (ctrl && units != 0)
        return PrepareGoal(target, units);
    if (units == 0 || (target.unit != -1 && !alt))
        return {};

    if (const auto taking = alt ? std::nullopt : FindTaking(target, units))
        return {POINTER_TAKE, taking};
    if (const auto attack = FindAttack(target, units))
        if (IsCarriedOut(static_cast<CommandType>(attack->type)))
            return {POINTER_ORDER, attack};
    if (!target.floor)
        return {POINTER_NO_WAY, {}};
    constexpr int AT_GROUND = 0x800;
    if (alt && IsCarriedOut(COMMAND_FIRE_AT_GROUND))
        return {POINTER_ORDER,
            Command(COMMAND_FIRE_AT_GROUND, units, Packed(*target.floor), AT_GROUND + target.floor->z)};
    return PrepareMove(*target.floor, units);
}
