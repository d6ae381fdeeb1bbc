#include "mission/squad/PlayerCharacter.h"
#include "render/Sprite.h"

void CPlayerCharacter::ResetRoute(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    g_lpSprite->SetVisible(record.DestinationMarker, 0);
    if (record.route.WaypointX[0] == -1)
        return;
    record.route = {};
    record.WaypointIndex = 0;
    record.TileX = record.ResetCellX = CellOf(m_fPosX[soldier]);
    record.TileY = record.ResetCellY = CellOf(m_fPosY[soldier]);
    record.TileLevel = record.ResetCellLevel = RoundedLevel(m_fPosZ[soldier]);
}

bool CPlayerCharacter::RequestRoute(int, SoldierAction, const CellPoint&, bool)
{
    return false;
}
bool CPlayerCharacter::FollowRoute(int)
{
    return true;
}
bool CPlayerCharacter::RerouteAroundSquad(int, const CellPoint&)
{
    return false;
}
bool CPlayerCharacter::RerouteToDestination(int, int)
{
    return false;
}
int CPlayerCharacter::FindFreeNeighbourCell(CellPoint&, int) const
{
    return -1;
}
void CPlayerCharacter::ShowDestinationMarker(int, const CellPoint&) {}
