// Soldiers on lifts and moving floors. Whoever rides waits until it stands.

#include "map/ZoneMap.h"
#include "mission/level/DoorTable.h"
#include "mission/level/Level.h"
#include "mission/level/LevelVariables.h"
#include "mission/level/SwitchRules.h"
#include "mission/squad/PlayerCharacter.h"

#include <array>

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
    const auto bank = std::ranges::find_if(BANKS, [&](const Bank& side)
        { return grid.GetCellType(cell.x + side.dx, cell.y + side.dy, cell.z - 1) != CELL_EMPTY; });
    const int floor = grid.At(cell.x, cell.y, cell.z - 1).link;
    g_lpDoors->SendFloor(floor, bank == BANKS.end() ? -1 : bank->direction);
    record.CurrentAction = ACTION_ON_LIFT;
    g_lpDoors->SetParam(floor, record.hSprite);
    g_lpDoors->SetOpen(floor, true);
}

// The lift leaves when all are on it.
void CPlayerCharacter::CheckLiftPlatform()
{
    constexpr int REACTOR = 5, LIFT = 12, PLACES = 4;
    CLevel& level = *g_lpLevel;
    if (level.m_nLevelType != LEVEL_SUBMARINE_BASE || level.m_nZone != REACTOR)
        return;
    std::vector<int> riders;
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
    {
        const SoldierRecord& record = m_Soldiers[soldier];
        if (!record.IsInPlay() || record.CurrentAction != ACTION_IDLE || IsDouble(record.SoldierKind))
            continue;
        const CellPoint cell = Cell(soldier);
        if (record.CarrierCreature != -1 ||
            g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z - 1) != CELL_LIFT)
            break;
        riders.push_back(soldier);
    }
    if (std::ssize(riders) != OfAllSoldiers(PLACES))
        return;

    int32_t& isUp = level.m_aLevelVars[BASE_LIFT_IS_UP];
    g_lpDoors->SetState(LIFT, isUp ? LIFT_SINKING : LIFT_RISING);
    g_lpDoors->SetOpen(LIFT, true);
    isUp = !isUp;
    for (int place = 0; place < std::ssize(riders); place++)
    {
        m_Soldiers[riders[place]].CurrentAction = ACTION_READY;
        g_lpDoors->SetParamAt(LIFT, place, m_Soldiers[riders[place]].hSprite);
    }
}
