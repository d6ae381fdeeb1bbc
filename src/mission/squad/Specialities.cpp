// Specialities that are used on oneself: hiding, and taking the shape of somebody else.

#include "mission/squad/PlayerCharacter.h"
#include "render/Sprite.h"

void CPlayerCharacter::UseSpeciality(int soldier, int target)
{
    constexpr int TURNS_A_POINT = 20;
    SoldierRecord& record = m_Soldiers[soldier];
    if (record.ActivePower)
    {
        EndPower(soldier);
        return;
    }
    if (record.Skill < record.PowerBase || !IsFreeForPower(soldier))
        return;
    if (record.Speciality == SPECIALITY_HIDER)
    {
        record.ActivePower = 1;
        record.PowerTimer = record.PowerDuration = TURNS_A_POINT * record.Skill;
        g_lpSprite->Slot(record.hSprite).fadeLevel = MOST_FADED;
    }
    else if (record.Speciality == SPECIALITY_SHAPES && CanTakeShapeOf(target))
    {
        CancelPendingOrder(soldier);
        ClearTarget(soldier);
        StopSoldier(soldier);
        StartTransmute(soldier, target);
    }
}

bool CPlayerCharacter::EndSpecialityPower(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (!HasStandingRoom(soldier))
        return false;
    record.SpendSkill(record.Skill);
    if (record.Speciality == SPECIALITY_HIDER)
        g_lpSprite->Slot(record.hSprite).fadeLevel = 0;
    else if (record.Speciality == SPECIALITY_SHAPES)
        RevertTransform(soldier);
    return true;
}
