// The submarine base under the ice, and what stands on the ice.

#include "mission/level/DoorMotion.h"

#include "campaign/LevelType.h"
#include "map/ZoneMap.h"
#include "mission/level/Level.h"
#include "mission/level/LevelVariables.h"
#include "mission/level/SwitchRules.h"
#include "render/Sprite.h"

#include <algorithm>
#include <array>

namespace
{

// Each turn the gate, doors, floors and lifts of the base are moved on, and outside on the ice the
// doors and fields. A ride exists twice, as a sprite that glides by STEP and as a cell of the map
// that can be stood on. The cell is taken away when the ride leaves and made again where it stops,
// and riders are carried along through param. SendFloor sets just the direction; a floor sets out
// once its request is pending as well.
constexpr int STEP = 2;

// A lift of several cells sounds like one.
void PlayAtRide(const DoorRecord& ride, SoundEffectId sound)
{
    // Only the first record with this id makes the sound. Records are compared by address, so the
    // ride has to be the element of m_Records itself, not a copy.
    if (&*std::ranges::find(g_lpDoors->m_Records, ride.id, &DoorRecord::id) == &ride)
        PlayAtDoor(ride, sound);
}

void MoveFloor(DoorRecord& floor)
{
    struct Way
    {
        int dx;
        int dy;
    };
    constexpr std::array<Way, 4> WAYS = {{{0, -1}, {0, 1}, {-1, 0}, {1, 0}}};
    SpriteSlot& shown = g_lpSprite->Slot(floor.slot);
    const CellPoint cell{CellOf(shown.x), CellOf(shown.y), TruncatedLevel(shown.z)};
    // The request stays pending for the whole ride of a floor and is cleared when the way ahead is
    // no longer empty.
    if (floor.requestPending)
    {
        // A floor that nobody has told where to go stays.
        const bool moves = floor.state >= FLOOR_TO_MINUS_Y && floor.state <= FLOOR_TO_PLUS_X;
        const Way way = moves ? WAYS.at(floor.state - FLOOR_TO_MINUS_Y) : Way{0, 0};
        // While its cell is still entered in the map the floor has not set out. So the motor
        // starts on the first step alone, and a floor blocked from the outset makes no sound of
        // stopping.
        const bool stands = g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z) == CELL_MOVING_FLOOR;
        const auto ahead = [](float at, int cellAt, int sign) {
            // The position is the low corner. Going up, the far edge enters the next cell at once;
            // going down, the corner enters it only when a step crosses the border. With no
            // direction this is the floor's own cell, which is not empty, so the floor stays.
            return sign > 0 ? cellAt + 1 : sign < 0 ? CellOf(at - STEP) : cellAt;
        };
        if (g_lpZoneMap->grid.GetCellType(
                ahead(shown.x, cell.x, way.dx), ahead(shown.y, cell.y, way.dy), cell.z) == CELL_EMPTY)
        {
            if (stands)
                PlayAtRide(floor, MOTOR_STARTS);
            RemoveFloor(cell);
            shown.x += static_cast<float>(way.dx * STEP);
            shown.y += static_cast<float>(way.dy * STEP);
        }
        else
        {
            if (!stands)
                PlayAtRide(floor, MOTOR_STOPS);
            MakeFloor(cell, CELL_MOVING_FLOOR, floor.id);
            floor.requestPending = floor.openRequest = false;
            floor.state = DOOR_AT_REST;
            floor.param[0] = NO_RIDER;
        }
    }
    if (floor.param[0] == NO_RIDER)
        return;
    SpriteSlot& rider = g_lpSprite->Slot(floor.param[0]);
    // Set anew from the floor each turn, so the rider stays in its middle. On arrival param is
    // cleared first, and the rider is free.
    rider.x = shown.x + CELL_SIZE / 2;
    rider.y = shown.y + CELL_SIZE / 2;
}

void MoveLift(DoorRecord& lift)
{
    constexpr int SHORTEST_WAY = 32; // steps
    constexpr int ALMOST_THERE = 13;
    const bool rises = lift.state == LIFT_RISING;
    const bool moves = rises || lift.state == LIFT_SINKING;
    SpriteSlot& shown = g_lpSprite->Slot(lift.slot);
    const int z = static_cast<int>(shown.z);
    const int x = CellOf(shown.x), y = CellOf(shown.y);
    if (lift.requestPending)
    {
        // Unlike that of a floor, the request of a lift is used up at the start; from then on its
        // state alone keeps it moving.
        lift.requestPending = lift.openRequest = false;
        // Nobody has told it where to go: it stays, and can be stood on.
        if (!moves)
            return;
        RemoveFloor({x, y, z / LEVEL_HEIGHT});
        lift.counter = SHORTEST_WAY;
        PlayAtRide(lift, MOTOR_STARTS);
    }
    if (!moves)
        return;

    const auto move = [rises](SpriteSlot& moved) { moved.z += static_cast<float>(rises ? STEP : -STEP); };
    move(shown);
    for (const int32_t rider : lift.param)
        if (rider != NO_RIDER)
            move(g_lpSprite->Slot(rider));
    // Keeps solid cells beside the starting level from stopping the lift at once. The first 32
    // steps skip the test, so it can stop on the 33rd at the earliest, after 66 units.
    if (lift.counter > 0)
    {
        lift.counter--;
        return;
    }
    const MapGrid& grid = g_lpZoneMap->grid;
    // A level counts only when the lift is well inside it: rising, from 13 units above its bottom;
    // sinking, once it is more than 13 below its top. One solid neighbour in x is then enough to
    // stop it.
    const int beside = (rises ? z - ALMOST_THERE : z + ALMOST_THERE) / LEVEL_HEIGHT;
    if (grid.GetCellType(x - 1, y, beside) != CELL_SOLID && grid.GetCellType(x + 1, y, beside) != CELL_SOLID)
        return;
    MakeFloor({x, y, TruncatedLevel(shown.z)}, CELL_LIFT, lift.id);
    lift.state = DOOR_AT_REST;
    lift.param.fill(NO_RIDER);
    PlayAtRide(lift, MOTOR_STOPS);
}

} // namespace

void CDoors::SendFloor(int id, int direction)
{
    // All cells of the ride share the id and get the same direction; -1 leaves them as they were.
    for (DoorRecord& floor : m_Records)
        if (floor.id == id && floor.kind == BASE_FLOOR && direction != -1)
            floor.state = direction;
}

bool CDoors::IsRiding(int sprite) const
{
    return sprite != -1 && g_lpLevel->m_nLevelType == LEVEL_SUBMARINE_BASE &&
           std::ranges::any_of(m_Records, [sprite](const DoorRecord& door)
               { return std::ranges::find(door.param, sprite) != door.param.end(); });
}

std::optional<CellPoint> CDoors::FindRide(int sprite) const
{
    // The sprite may also be that of a door, so the kind is tested after the search. The cell
    // comes from the sprite and so is right during a ride too.
    const auto ride = std::ranges::find(m_Records, sprite, &DoorRecord::slot);
    if (g_lpLevel->m_nLevelType != LEVEL_SUBMARINE_BASE || ride == m_Records.end() ||
        (ride->kind != BASE_FLOOR && ride->kind != BASE_LIFT))
        return {};
    return TruncatedCell(g_lpSprite->GetPosition(sprite));
}

void CDoors::UpdateSubBase()
{
    OpenBaseGate();
    for (DoorRecord& door : m_Records)
        if (door.kind <= LAST_DOOR_KIND)
            UpdateDoor(door);
        else if (door.kind == BASE_FLOOR)
            MoveFloor(door);
        else if (door.kind == BASE_LIFT)
            MoveLift(door);
}

void CDoors::UpdateExtSubBase()
{
    constexpr int LAST_ZONE = 2, LAST_DOOR = 4;
    int32_t& lastDoor = g_lpLevel->m_aLevelVars[ICE_LAST_DOOR];
    if (g_lpLevel->m_nZone == LAST_ZONE && lastDoor == 1)
    {
        SetOpen(LAST_DOOR, true);
        // The value 2 marks the request as carried out, or the door would be told to open again on
        // each turn.
        lastDoor = 2;
    }
    for (DoorRecord& door : m_Records)
        if (door.kind <= LAST_DOOR_KIND)
            UpdateDoor(door);
        else if (door.kind == ICE_FIELD)
            FadeField(door);
}
