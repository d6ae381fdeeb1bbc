#include "mission/squad/PlayerCharacter.h"

void CPlayerCharacter::SetMovementGoal(int /*soldier*/, const CellPoint& /*goal*/, GoalMode /*mode*/) {}

void CPlayerCharacter::UpdateFollowers(int /*leader*/, const CellPoint& /*to*/) {}

CellPoint CPlayerCharacter::PickRespawnPoint(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    return {record.HomeX, record.HomeY, record.HomeLevel};
}

void CPlayerCharacter::OnSoldierSelected(int /*soldier*/) {}
