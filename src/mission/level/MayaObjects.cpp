// What guards the temples: doors of stone, statues that fall, boulders that roll, bridges that come and go.

#include "mission/level/DoorMotion.h"

#include "map/ZoneMap.h"
#include "mission/level/Level.h"
#include "mission/level/LevelVariables.h"
#include "mission/weapons/Hits.h"
#include "render/Sprite.h"

#include <algorithm>
#include <array>

namespace
{

struct Way
{
    int dx;
    int dy;
};
// By the phase of a boulder.
constexpr std::array<Way, 4> WAYS = {{{-1, 0}, {0, 1}, {1, 0}, {0, -1}}};

constexpr int BOULDER_SIZE = 3;

CellPoint CellNow(const DoorRecord& door)
{
    return TruncatedCell(g_lpSprite->GetPosition(door.slot));
}

// Turns the model as it rolls one way.
void Roll(const DoorRecord& boulder, float degrees)
{
    // Rolling along x turns the model about z, rolling along y about x; the sign of the way gives
    // the sense.
    const int instance = g_lpSprite->Slot(boulder.slot).instance;
    const auto& angles = g_lpDirect3D->Instance(instance).secondRotation.angles;
    const Way way = WAYS.at(boulder.phase);
    if (way.dx != 0)
        g_lpDirect3D->SetSecondAngleZ(instance, angles[2] + degrees * static_cast<float>(way.dx));
    else
        g_lpDirect3D->SetSecondAngleX(instance, angles[0] + degrees * static_cast<float>(way.dy));
}

// Only the cells that it enters or leaves change. Whoever is in its way is crushed.
void FillCells(const CellPoint& before, const CellPoint& now, int size)
{
    // A corner is the lowest x and y of the square. When a boulder of 3 goes from x 10 to 11,
    // column 13 is crushed and filled and column 10 emptied; 11 and 12 are already crushing.
    const auto isIn = [size](const CellPoint& corner, int x, int y)
    { return x >= corner.x && x < corner.x + size && y >= corner.y && y < corner.y + size; };
    MapGrid& grid = g_lpZoneMap->grid;
    for (int i = 0; i < size * size; i++)
    {
        // The cells lie one level above the sprite's own, so the tests for a free way, which look
        // at the sprite's level, do not meet the boulder itself.
        const CellPoint entered{now.x + i % size, now.y + i / size, now.z + 1};
        if (grid.GetCellType(entered.x, entered.y, entered.z) != CELL_CRUSHING)
            CrushIn(entered);
        grid.SetCellType(entered.x, entered.y, entered.z, CELL_CRUSHING);
        const CellPoint left{before.x + i % size, before.y + i / size, before.z + 1};
        if (!isIn(now, left.x, left.y))
            grid.SetCellType(left.x, left.y, left.z, CELL_EMPTY);
    }
}

// Marks in the floor stop a boulder once it has rolled for a while.
bool IsAtItsEnd(DoorRecord& boulder, const WorldPoint& ahead)
{
    constexpr int FIRST_MARK = 21, LAST_MARK = 25;
    // A start from 32 ignores the marks for 31 turns, so the boulder can leave the one on which it
    // rests; from the 32nd on each turn looks.
    if (boulder.counter > 0 && --boulder.counter > 0)
        return false;
    const MapCell& cell = g_lpZoneMap->grid.At(CellOf(ahead.x), CellOf(ahead.y), TruncatedLevel(ahead.z));
    return cell.object && cell.kind >= FIRST_MARK && cell.kind <= LAST_MARK;
}

// --- Statues

void FallOn(const CellPoint& cell, float heading)
{
    constexpr int DAMAGE = 20;
    const OccupancyCell occupants = g_lpZoneMap->occupancy.At(cell.x, cell.y);
    for (int i = 0; i < occupants.count; i++)
        TakeHit({.slot = occupants.occupants[i].slot,
            .damage = DAMAGE,
            .direction = heading,
            .kind = DAMAGE_TEARING});
    g_lpZoneMap->grid.SetCellType(cell.x, cell.y, cell.z, CELL_SOLID);
}

void LandStatue(DoorRecord& statue)
{
    constexpr SoundEffectId CRASH = 304;
    constexpr int LENGTH = 5;
    PlayAtDoor(statue, CRASH);
    ShakeAround(g_lpSprite->GetPosition(statue.slot));
    statue.state = STATUE_FALLEN;
    statue.counter = 0;

    // A quarter turn back from the sprite's heading, rounded to the nearest of four ways: 80
    // becomes 350, and (350 + 45) / 90 % 4 is 0, towards lower y.
    const int heading = (static_cast<int>(g_lpSprite->Slot(statue.slot).heading) + 270) % 360;
    constexpr std::array<Way, 4> FALLS = {{{0, -1}, {1, 0}, {0, 1}, {-1, 0}}};
    const Way way = FALLS.at((heading + 45) / 90 % 4);
    CellPoint cell = CellNow(statue);
    // Five cells in a row from the statue's own, and one more on each side of the last: seven
    // cells in the form of a T.
    for (int i = 0; i < LENGTH; i++, cell.x += way.dx, cell.y += way.dy)
    {
        FallOn(cell, static_cast<float>(heading));
        if (i + 1 == LENGTH) // its head
            for (const int side : {-1, 1})
                FallOn({cell.x + side * way.dy, cell.y + side * way.dx, cell.z}, static_cast<float>(heading));
    }
}

// Thirty turns of 3 degrees lay the statue down by 90; the turn after them lands it. Requests
// while it tips or lies are dropped, so it falls only once.
void TipStatue(DoorRecord& statue)
{
    constexpr int TURNS = 30;
    constexpr float DEGREES = 3, BELOW_ALL = -100000000;
    if (statue.requestPending)
    {
        statue.requestPending = false;
        if (statue.state != STATUE_TIPPING && statue.state != STATUE_FALLEN)
        {
            statue.state = STATUE_TIPPING;
            statue.counter = TURNS;
        }
    }
    SpriteSlot& shown = g_lpSprite->Slot(statue.slot);
    if (statue.state == STATUE_FALLEN)
        shown.depthBias = BELOW_ALL;
    if (statue.state != STATUE_TIPPING)
        return;
    if (--statue.counter < 0)
        return LandStatue(statue);
    const float angle = g_lpDirect3D->Instance(shown.instance).rotation.angles[2];
    g_lpDirect3D->SetAngleZ(shown.instance, angle + DEGREES);
}

} // namespace

// --- Boulders

static bool RollsThrough(const DoorRecord& boulder, const CellPoint& cell)
{
    // True when the cell lies in the lane of a rolling boulder, ahead or behind, with nothing
    // between them.
    const bool isBoulder = boulder.kind == MAYA_BOULDER || boulder.kind == MAYA_SMALL_BOULDER;
    const bool rolls = boulder.state >= BOULDER_ROLLING && boulder.state <= BOULDER_RACING;
    if (!isBoulder || !rolls || boulder.phase >= std::ssize(WAYS))
        return false;
    const Way way = WAYS.at(boulder.phase);
    const int size = boulder.kind == MAYA_BOULDER ? BOULDER_SIZE : 1;
    CellPoint at = CellNow(boulder);
    // How far the cell lies across the lane from the boulder's corner. For a boulder of 3 at y 20
    // that rolls along x, 20 to 22 are in its lane and 23 is not.
    const int beside = way.dx != 0 ? cell.y - at.y : cell.x - at.x;
    if (std::abs(cell.z - at.z - 1) > DOOR_HEIGHT || beside < 0 || beside >= size)
        return false;
    // To and fro, as far as nothing stops it.
    (way.dx != 0 ? at.y : at.x) += beside;
    // Refers into at, so each step of the loop moves the cell that is tested. The goal itself is
    // not tested.
    int& along = way.dx != 0 ? at.x : at.y;
    const int goal = way.dx != 0 ? cell.x : cell.y;
    for (const int step = goal < along ? -1 : 1; along != goal; along += step)
        if (g_lpZoneMap->grid.GetCellType(at.x, at.y, at.z) != CELL_EMPTY)
            return false;
    return true;
}

bool CDoors::IsOnBouldersWay(const CellPoint& cell) const
{
    return g_lpLevel->m_nLevelType == LEVEL_MAYA &&
           std::ranges::any_of(
               m_Records, [&](const DoorRecord& boulder) { return RollsThrough(boulder, cell); });
}

// True when it has met a wall and turns.
bool CDoors::BoulderStep(DoorRecord& boulder, const WorldPoint& ahead)
{
    // Only BOULDER_ROLLING heeds the marks, racing boulders do not. A boulder stopped here still
    // takes this last step if the way is free.
    if (boulder.state == BOULDER_ROLLING && IsAtItsEnd(boulder, ahead))
    {
        boulder.state = DOOR_AT_REST;
        StopDoorLoop(boulder);
    }
    const Way way = WAYS.at(boulder.phase);
    const CellPoint cell = TruncatedCell(ahead);
    bool isFree = true;
    // The point ahead is the middle of the boulder after the step, so one cell further on is its
    // front; all three cells of that side must be empty.
    for (int side = -1; side <= 1; side++)
        isFree &= g_lpZoneMap->grid.GetCellType(cell.x + (way.dx != 0 ? way.dx : side),
                      cell.y + (way.dy != 0 ? way.dy : side), cell.z) == CELL_EMPTY;
    if (isFree)
        return false;
    // Usually the way goes round by quarters, 0, 1, 2, 3 and back to 0. A racing boulder ends up
    // going to and fro between 1 and 3, along y.
    constexpr std::array<int16_t, 4> TURNS = {1, 2, 3, 0}, TURNS_OF_RACING = {1, 3, 3, 1};
    // The next way may turn the model about the other axis, and an angle left from the old one
    // would tilt it.
    g_lpDirect3D->ResetSecondRotation(g_lpSprite->Slot(boulder.slot).instance);
    boulder.phase = (boulder.state == BOULDER_RACING ? TURNS_OF_RACING : TURNS).at(boulder.phase);
    return true;
}

void CDoors::RollBoulder(DoorRecord& boulder)
{
    constexpr int TURNS_WITHOUT_END = 32;
    constexpr float STEP = 2, DEGREES = 2;
    constexpr std::array<float, 4> BIASES = {2097152, 2097152, -262144, 1048576};
    if (boulder.requestPending)
    {
        boulder.requestPending = boulder.openRequest = false;
        if (boulder.state == DOOR_AT_REST)
        {
            boulder.counter = TURNS_WITHOUT_END;
            boulder.state = BOULDER_ROLLING;
            StartLoopAt(boulder.slot, ROLLING_LOOP);
        }
    }
    const CellPoint before = CellNow(boulder);
    const bool rolls = boulder.state >= BOULDER_ROLLING && boulder.state <= BOULDER_RACING;
    // A phase beyond the four ways would make WAYS.at throw; it is set to 1, and the boulder moves
    // from the next turn on.
    if (rolls && boulder.phase >= std::ssize(WAYS))
        boulder.phase = 1;
    else if (rolls)
    {
        const Way way = WAYS.at(boulder.phase);
        SpriteSlot& shown = g_lpSprite->Slot(boulder.slot);
        // From the corner to the middle of its three cells.
        const WorldPoint ahead{shown.x + CELL_SIZE + STEP * static_cast<float>(way.dx),
            shown.y + CELL_SIZE + STEP * static_cast<float>(way.dy), shown.z};
        if (!BoulderStep(boulder, ahead))
        {
            shown.x += STEP * static_cast<float>(way.dx);
            shown.y += STEP * static_cast<float>(way.dy);
            shown.depthBias = BIASES.at(boulder.phase);
            Roll(boulder, DEGREES);
        }
    }
    // Also done at rest, so the nine cells stay crushing.
    FillCells(before, CellNow(boulder), BOULDER_SIZE);
}

void CDoors::RollSmallBoulder(DoorRecord& boulder)
{
    constexpr float STEP = 4, DEGREES = 8;
    // Walls send it to and fro along x: 0 and 2 change places, and 1 and 3 lead into that pair.
    constexpr std::array<int16_t, 4> TURNS = {2, 2, 0, 0};
    if (boulder.state != BOULDER_PLACED_ROLLING || boulder.phase >= std::ssize(WAYS))
        return;
    const Way way = WAYS.at(boulder.phase);
    SpriteSlot& shown = g_lpSprite->Slot(boulder.slot);
    const WorldPoint to{
        shown.x + STEP * static_cast<float>(way.dx), shown.y + STEP * static_cast<float>(way.dy), shown.z};
    if (g_lpZoneMap->grid.GetCellType(CellOf(to.x), CellOf(to.y), TruncatedLevel(to.z)) != CELL_EMPTY)
    {
        g_lpDirect3D->ResetSecondRotation(shown.instance);
        boulder.phase = TURNS.at(boulder.phase);
        return;
    }
    // Read before the sprite moves, or FillCells would not know which cells to empty.
    const CellPoint before = CellNow(boulder);
    shown.x = to.x;
    shown.y = to.y;
    FillCells(before, CellNow(boulder), 1);
    Roll(boulder, DEGREES);
}

// --- The level

void CDoors::ApplyTempleRules()
{
    constexpr int FOR_DOOR = 4, LAST_DOOR = 8;
    CLevel& level = *g_lpLevel;
    level.TurnTempleExits();
    int32_t& plates = level.m_aLevelVars[MAYA_TEMPLE_PLATES];
    // The 4 becomes 5, so the door is opened only once, and only while the squad is in the zone
    // behind the temples.
    if (plates == FOR_DOOR && level.m_nZone == ZONE_BEHIND_TEMPLES)
    {
        SetOpen(LAST_DOOR, true);
        plates++;
    }
}

void CDoors::UpdateMaya()
{
    ApplyTempleRules();
    for (DoorRecord& door : m_Records)
        if (door.kind <= LAST_DOOR_KIND)
            UpdateDoor(door);
        else if (door.kind == MAYA_STATUE)
            TipStatue(door);
        else if (door.kind == MAYA_BOULDER)
            RollBoulder(door);
        else if (door.kind == MAYA_SMALL_BOULDER)
            RollSmallBoulder(door);
        else if (door.kind == MAYA_PLATFORM)
        {
            if (door.requestPending)
                StartPlatform(door);
            MovePlatform(door);
        }
}
