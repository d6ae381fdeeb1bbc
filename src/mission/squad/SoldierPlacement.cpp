// What puts soldiers elsewhere, or to rest, from outside their own actions.

#include "map/RouteFinder.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/PowerTable.h"
#include "mission/squad/Powers.h"
#include "mission/turn/TurnView.h"
#include "mission/units/UnaskedPlaces.h"
#include "render/Sprite.h"

#include <algorithm>

// Halts soldiers, sets them down, takes them off the map, brings them back and shows or hides
// their doubles, without going through the soldiers' own actions. The forced moves share LeaveWay,
// which wipes stairs, route and orders in the record, while MoveSprite shifts the drawn body
// separately, so callers need both. Whatever depends on the old cell, such as a plate or a view,
// is dealt with before the soldier is moved. A soldier off the map stays in its place in the
// squad, with its sprite hidden and parked at this point.
constexpr WorldPoint OUT_OF_THE_WAY{32, 32, 32};

// Changes the sprite slot alone; tile, level and place in the record are up to the caller.
static void MoveSprite(int sprite, const WorldPoint& to)
{
    SpriteSlot& moved = g_lpSprite->Slot(sprite);
    moved.x = to.x;
    moved.y = to.y;
    moved.z = to.z;
}

// Refuses with false for -1, on stairs, in a climb or under ActionLock. The creature whose shape
// it wears is halted before that, but deferred order and power survive a refusal.
bool CPlayerCharacter::StopSoldier(int soldier)
{
    if (soldier == -1)
        return false;
    SoldierRecord& record = m_Soldiers[soldier];
    if (record.CarrierCreature != -1 && !g_lpMonster->IsOnStairsOrLadder(record.CarrierCreature))
        g_lpMonster->HaltAtOnce(record.CarrierCreature);
    if (record.CurrentAction != ACTION_IDLE)
    {
        if (record.StairPhase != 0 || IsClimbing(record.CurrentAction) || record.ActionLock)
            return false;
        record.CurrentAction = ACTION_IDLE;
        ResetRoute(soldier);
        SetActions(soldier, NO_ACTIONS);
        StartAnimation(
            soldier, record.Stance == STANCE_CROUCH ? ANIMATION_RISE : RestingAnimation(record.Stance));
    }
    // Reached by an idle soldier too: it has no action to break off, but still loses its deferred
    // order and its power.
    record.DeferredOrder = {};
    EndPower(soldier);
    return true;
}

// Never refuses, unlike StopSoldier, so it also breaks off a climb. Stance stays as it is and
// picks the resting animation.
void CPlayerCharacter::HaltAndStand(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (record.CurrentAction != ACTION_IDLE)
    {
        record.CurrentAction = ACTION_IDLE;
        SetAnimation(soldier, RestingAnimation(record.Stance));
    }
    LeaveWay(soldier, Cell(soldier));
    CancelPendingOrder(soldier);
    ClearTarget(soldier);
}

// Nothing is left of where the soldier was going, on stairs or elsewhere.
void CPlayerCharacter::LeaveWay(int soldier, const CellPoint& cell)
{
    SoldierRecord& record = m_Soldiers[soldier];
    ReleaseStairLink(soldier);
    record.StairPhase = 0;
    record.StairWait = 0;
    record.WaitingForCell = 0;
    ResetRoute(soldier);
    // Goal and place become the same cell, so nothing is left to walk to.
    record.TileX = record.ResetCellX = cell.x;
    record.TileY = record.ResetCellY = cell.y;
    record.TileLevel = record.ResetCellLevel = record.Level = cell.z;
    record.DeferredOrder = {};
    SetActions(soldier, NO_ACTIONS);
}

// Takes the floor's cell, not the standing one: floor level 4 puts the soldier at level 5. Present
// and visibility stay as they were.
void CPlayerCharacter::PlaceSoldierAtCell(int soldier, const CellPoint& floor)
{
    const CellPoint cell{floor.x, floor.y, floor.z + 1};
    SoldierRecord& record = m_Soldiers[soldier];
    record.CurrentAction = ACTION_IDLE;
    LeaveWay(soldier, cell);
    MoveSprite(record.hSprite, FloorCentre(cell));
}

bool CPlayerCharacter::RemoveSoldierFromMap(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (!record.Present)
        return false;
    if (g_lpLocation->m_lpView)
        g_lpLocation->m_lpView->DropUnit(soldier, Position(soldier));
    BreakOffPower(soldier);
    // Read before LeaveWay overwrites the tile with 0, 0, 0; the plate lies one level below the
    // standing cell.
    const CellPoint cell = Cell(soldier);
    ReleasePlate(soldier, {cell.x, cell.y, cell.z - 1});
    ForgetOrders(soldier);
    record.CurrentAction = ACTION_IDLE;
    LeaveWay(soldier, {0, 0, 0});
    StartAnimation(soldier, ANIMATION_STAND);
    g_lpSprite->SetVisible(record.hSprite, 0);
    MoveSprite(record.hSprite, OUT_OF_THE_WAY);
    // LeaveWay has just set this to 0; it has to match the height of the parked sprite again.
    record.Level = RoundedLevel(OUT_OF_THE_WAY.z);
    record.Present = 0;
    record.Selected = 0;
    record.SavedPosX = record.SavedPosY = record.SavedPosZ = 0;
    // Present is already 0, so the new lead is chosen with this soldier gone.
    if (g_lpLocation->m_nLeadUnit == soldier)
        g_lpLocation->ChooseLeadUnit();
    return true;
}

// HomeLevel is already a standing level, so nothing is added here. Dead is cleared as well, but
// health is not touched.
void CPlayerCharacter::ReturnSoldierToMap(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const CellPoint home{record.HomeX, record.HomeY, record.HomeLevel};
    record.CurrentAction = ACTION_IDLE;
    LeaveWay(soldier, home);
    MoveSprite(record.hSprite, FloorCentre(home));
    SetPlace(soldier, FloorCentre(home));
    g_lpSprite->SetVisible(record.hSprite, 1);
    StartAnimation(soldier, ANIMATION_STAND);
    record.Present = 1;
    record.Dead = 0;
    record.Selected = 0;
}

// The lowest index wins, not the nearest level. Tolerant, a cell at level 10 matches soldiers from
// 6 to 14. The dead count as long as they are Present.
int CPlayerCharacter::FindSoldierAtTile(const CellPoint& cell, bool tolerant) const
{
    const int levels = tolerant ? 4 : 0;
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
        if (m_Soldiers[soldier].Present && m_nTileX[soldier] == cell.x && m_nTileY[soldier] == cell.y &&
            std::abs(m_nTileLevel[soldier] - cell.z) <= levels)
            return soldier;
    return -1;
}

// In ever wider squares, beside the soldier rather than behind him.
bool CPlayerCharacter::FindStandingCellNear(int soldier, CellPoint& cell) const
{
    constexpr int WIDEST = 5;
    CRouteFinder& finder = *g_lpLocation->m_pRouteFinder;
    const CellPoint centre = Cell(soldier);
    const auto take = [&](int x, int y)
    {
        // Only the soldier's own level is searched, and the flag is looked up on the floor below
        // it. The caller's cell is written on success alone.
        if (!finder.CanStand(x, y, centre.z, 1, 4) || !g_lpZoneMap->grid.IsCellFlagged(x, y, centre.z - 1) ||
            !MayComeUnasked({x, y, centre.z}))
            return false;
        cell = {x, y, centre.z};
        return true;
    };
    for (int ring = 1; ring <= WIDEST; ring++)
    {
        // Clamped at the map's edge, where a side falls back onto cells nearer the soldier.
        const int left = std::max(centre.x - ring, 0);
        const int right = std::min(centre.x + ring, MAP_WIDTH - 1);
        const int top = std::max(centre.y - ring, 0);
        const int bottom = std::min(centre.y + ring, MAP_DEPTH - 1);
        // Around 10, 10 the first ring has its sides at 9 and 11, and 9, 11 is tried first.
        for (int x = left; x < right; x++)
            if (take(x, bottom) || take(x, top))
                return true;
        for (int y = top; y < bottom; y++)
            if (take(left, y) || take(right, y))
                return true;
    }
    return false;
}

void CPlayerCharacter::ToggleDecoy(int soldier)
{
    // The double sits PLACES_TO_DOUBLE further on: in a squad of 8, soldier 3 has 7, while 4 would
    // need 8 and is turned away.
    if (soldier + PLACES_TO_DOUBLE >= std::ssize(Soldiers()))
        return;
    SoldierRecord& record = m_Soldiers[soldier];
    SoldierRecord& shadow = m_Soldiers[soldier + PLACES_TO_DOUBLE];
    // The owner's PendingPower decides and is not changed here: 0 brings the double on, anything
    // else takes it off.
    const bool appears = !record.PendingPower;
    WorldPoint at = OUT_OF_THE_WAY;
    if (appears)
    {
        CellPoint cell;
        // Without a free cell nothing has been changed yet, not even the timer.
        if (!FindStandingCellNear(soldier, cell))
            return;
        at = FloorCentre(cell);
        record.PowerTimer = record.PowerDuration = LONGEST_POWER;
    }
    else
    {
        const CellPoint cell = Cell(soldier + PLACES_TO_DOUBLE);
        ReleasePlate(soldier + PLACES_TO_DOUBLE, {cell.x, cell.y, cell.z - 1});
    }
    if (!appears && g_lpLocation->m_lpView && shadow.SoldierKind == SOLDIER_SHADOW)
        g_lpLocation->m_lpView->CloseUnitPanels(soldier + PLACES_TO_DOUBLE);
    // Comes before the move, since it works with the cell that the double still holds.
    HaltAndStand(soldier + PLACES_TO_DOUBLE);
    MoveSprite(shadow.hSprite, at);
    SetPlace(soldier + PLACES_TO_DOUBLE, at);
    g_lpSprite->SetVisible(shadow.hSprite, appears);
    // The owner's skin, so that the double looks like him.
    g_lpDirect3D->SetInstanceTexture(g_lpSprite->Slot(shadow.hSprite).instance, record.SpriteSkinName);
    shadow.Present = appears;
    shadow.Dead = !appears;
    shadow.Selected = 0;
    if (appears)
    {
        SetGunModel(soldier + PLACES_TO_DOUBLE);
        StartAnimation(soldier + PLACES_TO_DOUBLE, ANIMATION_STAND);
    }
}
