// Soldiers on lifts and moving floors. Whoever rides waits until it stands.

#include "mission/squad/SoldierLifts.h"

#include "map/ZoneMap.h"
#include "mission/level/DoorTable.h"
#include "mission/level/Level.h"
#include "mission/level/LevelVariables.h"
#include "mission/level/SwitchRules.h"
#include "mission/squad/PlayerCharacter.h"

#include <algorithm>
#include <array>
#include <utility>

// Sets moving floors and the reactor lift going under soldiers who rest on them, and answers
// whether the lift is still needed or waited for. Where the lift stands is kept in the level
// variable BASE_LIFT_IS_UP: CheckLiftPlatform flips it at departure, and both questions read it
// through IsLiftBelow. Riders are entered with the doors by their sprites and lose ACTION_IDLE, so
// that the next check doesn't start them again.
static bool IsOnLift(const CellPoint& cell)
{
    return g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z - 1) == CELL_LIFT;
}

// The variable is read only on levels with this lift. As it changes at departure, a lift still
// rising already counts as up.
static bool IsLiftBelow()
{
    return HasReactorLift() && g_lpLevel->m_aLevelVars[BASE_LIFT_IS_UP] == 0;
}

bool IsLiftAwaited()
{
    if (!IsLiftBelow())
        return false;
    const std::span<const SoldierRecord> soldiers = std::as_const(*g_lpPlayerCharacter).Soldiers();
    int riders = 0;
    for (int soldier = 0; soldier < std::ssize(soldiers); soldier++)
        riders += soldiers[soldier].IsInPlay() && IsPlayersSoldier(soldiers[soldier].SoldierKind) &&
                  IsOnLift(g_lpPlayerCharacter->Cell(soldier));
    // False for an empty lift and for a full one: only a part of the squad on it means waiting.
    return riders > 0 && riders < OfAllSoldiers(MAX_SQUAD);
}

// Compares whole levels, and only with doors of the lift's own kind that lie lower than the floor
// asked about.
bool IsLiftNeeded(const CellPoint& floor)
{
    const auto isBelow = [&floor](const DoorRecord& door)
    { return door.kind == BASE_LIFT && TruncatedLevel(door.at.z) < floor.z; };
    return IsLiftBelow() && std::ranges::any_of(g_lpDoors->m_Records, isBelow);
}

// Whoever comes to rest on a moving floor is carried away from where he came.
void CPlayerCharacter::StartMovingFloor(int soldier)
{
    struct Bank
    {
        int dx;
        int dy;
        int direction; // away from it
    };
    constexpr std::array<Bank, 4> BANKS = {{{0, -1, FLOOR_TO_PLUS_Y}, {0, 1, FLOOR_TO_MINUS_Y},
        {1, 0, FLOOR_TO_MINUS_X}, {-1, 0, FLOOR_TO_PLUS_X}}};
    SoldierRecord& record = m_Soldiers[soldier];
    const MapGrid& grid = g_lpZoneMap->grid;
    const CellPoint cell = Cell(soldier);
    if (record.CurrentAction != ACTION_IDLE ||
        grid.GetCellType(cell.x, cell.y, cell.z - 1) != CELL_MOVING_FLOOR)
        return;
    // The first neighbour that isn't empty decides, in the order of the table. On a floor at (10,
    // 5) with something at (10, 4), the entry (0, -1) matches and the floor runs towards plus y.
    // Without a neighbour the direction is -1.
    const auto bank = std::ranges::find_if(BANKS, [&](const Bank& side)
        { return grid.GetCellType(cell.x + side.dx, cell.y + side.dy, cell.z - 1) != CELL_EMPTY; });
    const int floor = grid.At(cell.x, cell.y, cell.z - 1).link;
    g_lpDoors->SendFloor(floor, bank == BANKS.end() ? -1 : bank->direction);
    // Only idle soldiers pass the test above, so this also keeps the floor from being started
    // again in the next call.
    record.CurrentAction = ACTION_ON_LIFT;
    g_lpDoors->SetParam(floor, record.hSprite);
    g_lpDoors->SetOpen(floor, true);
}

// The lift leaves as soon as four rest on it, or all who are left.
void CPlayerCharacter::CheckLiftPlatform()
{
    constexpr int PLACES = 4;
    if (!HasReactorLift())
        return;
    std::vector<int> riders;
    bool isAnyBeside = false;
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
    {
        const SoldierRecord& record = m_Soldiers[soldier];
        if (!record.IsInPlay() || IsDouble(record.SoldierKind) || g_lpDoors->IsRiding(record.hSprite))
            continue;
        if (record.CurrentAction != ACTION_IDLE)
            continue;
        isAnyBeside |= record.CarrierCreature != -1 || !IsOnLift(Cell(soldier));
        if (!isAnyBeside)
            riders.push_back(soldier);
    }
    if (std::ssize(riders) != OfAllSoldiers(PLACES))
        return;

    int32_t& isUp = g_lpLevel->m_aLevelVars[BASE_LIFT_IS_UP];
    // Must read isUp before it is flipped below: a lift that is up sinks, one that is down rises.
    g_lpDoors->SetState(REACTOR_LIFT, isUp ? LIFT_SINKING : LIFT_RISING);
    g_lpDoors->SetOpen(REACTOR_LIFT, true);
    isUp = !isUp;
    // Each rider gets a place of his own, counted from 0, where the lift finds his sprite.
    for (int place = 0; place < std::ssize(riders); place++)
    {
        m_Soldiers[riders[place]].CurrentAction = ACTION_READY;
        g_lpDoors->SetParamAt(REACTOR_LIFT, place, m_Soldiers[riders[place]].hSprite);
    }
}
