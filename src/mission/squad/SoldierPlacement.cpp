#include "mission/squad/PlayerCharacter.h"
#include "render/Sprite.h"

bool CPlayerCharacter::StopSoldier(int soldier)
{
    if (soldier == -1)
        return false;
    SoldierRecord& record = m_Soldiers[soldier];
    if (record.CurrentAction == ACTION_IDLE)
        return true;
    const bool climbs = record.StairPhase != 0 ||
                        (record.CurrentAction >= ACTION_STAIRS_UP_APPROACH &&
                            record.CurrentAction <= ACTION_STAIRS_DOWN_OFF) ||
                        record.CurrentAction == ACTION_LADDER_UP_APPROACH ||
                        record.CurrentAction == ACTION_LADDER_DOWN_APPROACH;
    if (climbs || record.ActionLock)
        return false;

    record.route.State = ROUTE_EMPTY;
    record.CurrentAction = ACTION_IDLE;
    ResetRoute(soldier);
    const WorldPoint at = g_lpSprite->GetPosition(record.hSprite);
    record.TileX = CellOf(at.x);
    record.TileY = CellOf(at.y);
    record.TileLevel = record.Level;
    SetActions(soldier, NO_ACTIONS);
    StartAnimation(
        soldier, record.Stance == STANCE_CROUCH ? ANIMATION_RISE : RestingAnimation(record.Stance));
    return true;
}

void CPlayerCharacter::HaltAndStand(int) {}
void CPlayerCharacter::PlaceSoldierAtCell(int, const CellPoint&) {}
bool CPlayerCharacter::RemoveSoldierFromMap(int)
{
    return false;
}
void CPlayerCharacter::ReturnSoldierToMap(int) {}
int CPlayerCharacter::FindSoldierAtTile(const CellPoint&, bool) const
{
    return -1;
}
bool CPlayerCharacter::FindStandingCellNear(int, CellPoint&) const
{
    return false;
}
void CPlayerCharacter::ToggleDecoy(int) {}
