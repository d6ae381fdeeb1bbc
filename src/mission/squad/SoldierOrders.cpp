// Orders wait until a soldier can carry them out.

#include "mission/squad/PlayerCharacter.h"
#include "render/Sprite.h"

void CPlayerCharacter::DispatchOrders() {}

void CPlayerCharacter::ProcessOrders() {}

void CPlayerCharacter::CheckOrderReady(int /*soldier*/) {}

void CPlayerCharacter::ExecutePendingOrder(int /*soldier*/) {}

void CPlayerCharacter::CancelPendingOrder(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    record.OrderX = record.OrderY = record.OrderLevel = -1;
    record.OrderParam1 = record.OrderParam2 = -1;
    record.PendingOrder = -1;
    record.PendingOrderArg = 0;
    record.OrderReady = 0;
    g_lpSprite->SetMuzzleFlash(record.hSprite, false);
}

void CPlayerCharacter::GiveOrder(int soldier, int order, const CellPoint& to)
{
    ClearTarget(soldier);
    CancelPendingOrder(soldier);
    SoldierRecord& record = m_Soldiers[soldier];
    record.OrderDelay = 0;
    record.WaypointCount = 0;
    record.WaypointListIndex = -1;
    record.OrderX = to.x;
    record.OrderY = to.y;
    record.OrderLevel = to.z;
    record.PendingOrder = order;
}
