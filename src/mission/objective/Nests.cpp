/*
 * Turns squares of map cells into holes and back, and decides what happens when a soldier steps to
 * the rim. The state is in MissionProgress: nest and lid are sprites, isOpen is set by the two
 * opening functions, and isEntered by EnterNest. Cells and pictures change together here, because
 * the grid decides where a hole is while the sprite script only shows it. Floors are one level
 * below the cells in which soldiers stand, so several functions shift z by one.
 */
#include "mission/objective/Nests.h"

#include "campaign/GameState.h"
#include "map/ZoneMap.h"
#include "mission/location/Location.h"
#include "mission/objective/SquadVehicle.h"
#include "mission/objective/Verdict.h"
#include "mission/objective/WantedItems.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/WorldItems.h"
#include "render/ScriptCommands.h"
#include "render/Sprite.h"

#include <utility>

static constexpr int WIDTH = 4; // of a hole, in cells

// Corner is the lowest x and y, on one level: from (10, 20) it changes x 10 to 13 and y 20 to 23.
static void SetHole(const CellPoint& corner, int type)
{
    for (int y = corner.y; y < corner.y + WIDTH; y++)
        for (int x = corner.x; x < corner.x + WIDTH; x++)
            g_lpZoneMap->grid.SetCellType(x, y, corner.z, type);
}

// For a nest without a lid: its own sprite plays the script, and its own cell is the corner of the
// hole.
void OpenSmallNest()
{
    static constexpr uint8_t OPENS[] = {SCRIPT_DELAY, 2, SCRIPT_MODE, 0, 1, 2, 3, SCRIPT_CLOSE};
    const int nest = Progress().nest;
    g_lpSprite->StartScript(nest, OPENS, g_lpSprite->Slot(nest).frames);
    SetHole(g_lpSprite->GetCell(nest), CELL_WAY_OUT);
    Progress().isOpen = true;
    ShowNotice(BANNER_ENTER_NOW, CMessageBanners::FOR_EVER);
}

// The picture of a nest with a lid hangs from a corner of its mouth.
static CellPoint CornerOfMouth()
{
    const CellPoint cell = g_lpSprite->GetCell(Progress().nest);
    return {cell.x + 2, cell.y - 2, cell.z};
}

// A lid of -1 means that there is none. With the sprite at (10, 10) the middle is (12, 12) without
// a lid, and (14, 10) with one, as the corner is then (12, 8).
CellPoint FindMiddleOfMouth()
{
    const CellPoint corner = Progress().lid == -1 ? g_lpSprite->GetCell(Progress().nest) : CornerOfMouth();
    return {corner.x + WIDTH / 2, corner.y + WIDTH / 2, corner.z};
}

bool IsHeart(int item)
{
    // The test for -1 has to come first, since the number is used as an index.
    return item != -1 && HEART.Matches(g_lpWorldItems->m_Items[item]);
}

bool IsShutMouth(const CellPoint& floor)
{
    if (Progress().lid == -1 || Progress().isOpen)
        return false;
    const CellPoint corner = CornerOfMouth();
    const auto isWithin = [](int way) { return way >= 0 && way < WIDTH; };
    return isWithin(floor.x - corner.x) && isWithin(floor.y - corner.y) && floor.z == corner.z;
}

// The search works with standing cells, one above the floor, so z goes up on the way in and down
// again for the result. Ask before isOpen is set: afterwards IsShutMouth is false everywhere and
// keeps no cell out.
CellPoint FindPlaceBeforeMouth()
{
    const CellPoint corner = CornerOfMouth();
    const auto isBeside = [](const CellPoint& cell) { return !IsShutMouth({cell.x, cell.y, cell.z - 1}); };
    const CellPoint place = CPlayerCharacter::FindNearbyStandingCell(
        {corner.x + WIDTH / 2, corner.y + WIDTH / 2, corner.z + 1}, isBeside);
    return {place.x, place.y, place.z - 1};
}

bool IsMouthOpen()
{
    // GoAhead fills the hole but leaves isOpen set, so in this mission isEntered has to tell that
    // it is shut.
    const bool hasClosedAgain = g_lpGameState->m_nMission == MISSION_PORTAL && Progress().isEntered;
    return Progress().isOpen && !hasClosedAgain;
}

bool IsOnHole(const CellPoint& cell)
{
    return g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z - 1) == CELL_WAY_OUT;
}

void OpenNest()
{
    static constexpr uint8_t OPENS[] = {
        SCRIPT_DELAY, 0, SCRIPT_MODE, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, SCRIPT_CLOSE};
    MissionProgress& progress = Progress();
    SetHole(CornerOfMouth(), CELL_WAY_OUT);
    g_lpSprite->StartScript(progress.lid, OPENS, g_lpSprite->Slot(progress.lid).frames);
    progress.isOpen = true;
    ShowNotice(BANNER_ENTER_NOW, CMessageBanners::FOR_EVER);
}

// One of them goes ahead to the Mind; the hole closes behind him, and the others drive home.
static bool GoAhead(int soldier)
{
    // EnterNest sets isEntered after the first success, so nobody can follow him.
    if (Progress().isEntered || g_lpGameState->m_bSuccess)
        return false;
    CPlayerCharacter& squad = *g_lpPlayerCharacter;
    const std::span<const SoldierRecord> soldiers = std::as_const(squad).Soldiers();
    // Roster slots count from 1, and -1 is none: slot 1 is m_Kits[0].
    if (const int32_t member = soldiers[soldier].RosterSlot; member != -1)
        g_lpGameState->m_Kits.at(member - 1).m_nStatus = STATUS_GONE_AHEAD;
    const int nest = Progress().nest;
    g_lpSprite->StopScript(nest);
    SetHole(g_lpSprite->GetCell(nest), CELL_SOLID);
    WinMission();
    for (int mate = 0; mate < std::ssize(soldiers); mate++)
        if (mate != soldier && soldiers[mate].CurrentAction == ACTION_GO_EXIT && squad.HasStandingRoom(mate))
            squad.HaltAndStand(mate);
    return true;
}

bool EnterNest(int soldier)
{
    const int32_t mission = g_lpGameState->m_nMission;
    if (mission == MISSION_PORTAL && !GoAhead(soldier))
        return false;
    // Whoever waits in the vehicle has to come along.
    const std::span<const SoldierRecord> soldiers = std::as_const(*g_lpPlayerCharacter).Soldiers();
    const bool isWayDown = mission == MISSION_LAIR_ENTRANCE || IsHiveEntrance(mission);
    for (int mate = 0; isWayDown && mate < std::ssize(soldiers); mate++)
        if (IsInVehicle(soldiers[mate]))
            g_lpPlayerCharacter->ReturnSoldierToMap(mate);
    // Set only after GoAhead, which refuses once it is true.
    Progress().isEntered |= isWayDown || mission == MISSION_PORTAL;
    return true;
}
