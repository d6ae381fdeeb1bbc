// What a soldier does in every turn, and what follows when its animations have ended.

#include "mission/squad/PlayerCharacter.h"
#include "network/Network.h"
#include "render/Sprite.h"
#include "services/Random.h"

void CPlayerCharacter::WorkOutNextActions()
{
    for (SoldierRecord& soldier : Soldiers())
        if (soldier.hSprite != -1 && soldier.Present && soldier.CurrentAction == ACTION_CREATED)
            soldier.CurrentAction = ACTION_IDLE;
}

void CPlayerCharacter::FinishCurrentAction(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    record.ActionLock = 0;
    record.StairPhase = 0;
    if (record.CurrentAction == ACTION_IDLE)
        GameRand();
    ChooseIdleAnimation(soldier);
}

void CPlayerCharacter::StopMove(int soldier)
{
    SetAnimation(soldier, ANIMATION_PAUSE_STANDING);
    SetActions(soldier, NO_ACTIONS);
    m_Soldiers[soldier].CurrentAction = ACTION_IDLE;
    ResetRoute(soldier);
}

PlayerAnimation CPlayerCharacter::ContinuingPace(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    if (record.Victim || record.Panicking || record.MoveSpeed == PACE_JOG)
        return ANIMATION_JOG;
    if (record.MoveSpeed == PACE_RUN)
        return record.Wounded ? ANIMATION_JOG : ANIMATION_RUN;
    return ANIMATION_WALK;
}

// Those whom nobody watches look about now and then.
void CPlayerCharacter::ChooseIdleAnimation(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    int animation = RestingAnimation(record.Stance);
    if (!record.Selected)
    {
        constexpr int CHANCE = 6; // per cent
        const GameRandScope scope(g_nLastPostedSeed);
        if (GameRand() % 100 < CHANCE && record.Stance == STANCE_STAND)
            animation = ANIMATION_LOOK_ABOUT;
        else
            record.ActionLock = 0;
    }
    SetActions(soldier, {animation, -1, -1, -1, -1});
}
