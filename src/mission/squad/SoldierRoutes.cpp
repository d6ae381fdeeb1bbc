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
