#include "mission/squad/PlayerCharacter.h"
#include "services/GameFlags.h"

void CPlayerCharacter::UpdateThreats() {}

void CPlayerCharacter::CheckLiftPlatform() {}

void CPlayerCharacter::ReactToCreature(int /*sprite*/, const CellPoint& /*from*/, int /*value*/) {}

void CPlayerCharacter::AutoTarget(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (!record.Present || record.Dead || record.Victim || record.Panicking || g_bPaused ||
        record.SoldierKind == SOLDIER_SHADOW || record.SoldierKind == SOLDIER_SHADOW_OF_ALLY ||
        record.CurrentAction == ACTION_DYING)
        return;
    if (record.Selected)
    {
        record.TargetSpare = -1;
        return;
    }
    if (record.StairPhase != 0 || IsStairApproach(record.CurrentAction))
        return;
    if (record.DeferredTarget == -1)
    {
        ClearTarget(soldier);
        KeepToGoal(soldier);
    }
}
