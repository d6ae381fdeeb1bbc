#include "map/ZoneMap.h"
#include "mission/squad/PlayerCharacter.h"
#include "render/Sprite.h"

#include <algorithm>

// What a wall of that many levels is worth: 1 hides all of the soldier, 2 a part.
static int CoverOf(int height, int stance)
{
    constexpr int FULL_HEIGHT = 4;
    if (stance == STANCE_PRONE)
        return height > 0 ? 1 : 0;
    const int least = stance == STANCE_CROUCH ? 1 : 2;
    return height >= FULL_HEIGHT ? 1 : height >= least ? 2 : 0;
}

void CPlayerCharacter::UpdateCoverSides(int soldier)
{
    constexpr int HIGHEST_WALL = 4;
    constexpr std::array<std::array<int, 2>, 4> SIDES = {{{0, -1}, {1, 0}, {-1, 0}, {0, 1}}};
    SoldierRecord& record = m_Soldiers[soldier];
    CellPoint cell = Cell(soldier);
    if (record.Stance == STANCE_PRONE)
    {
        // Whoever lies is covered by what stands before his head.
        float x = 0;
        float y = 0;
        const float heading = g_lpSprite->Slot(record.hSprite).heading;
        PolarOffset(m_fPosX[soldier], m_fPosY[soldier], heading, CELL_SIZE, x, y);
        cell.x = CellOf(x);
        cell.y = CellOf(y);
    }
    for (size_t side = 0; side < SIDES.size(); side++)
    {
        const auto& [dx, dy] = SIDES[side];
        int height = 0;
        while (height < HIGHEST_WALL &&
               g_lpZoneMap->grid.GetCellType(cell.x + dx, cell.y + dy, cell.z + height) != CELL_EMPTY)
            height++;
        record.NeighbourValues[side] = CoverOf(height, record.Stance);
    }
}

int CPlayerCharacter::StartEvasiveMove(int /*soldier*/, int /*move*/, bool /*now*/)
{
    return 0;
}
