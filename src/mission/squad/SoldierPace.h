#pragma once

#include "mission/squad/AnimationTable.h"
#include "mission/squad/SoldierRecord.h"

// How a walk begins and how it goes on. Whoever gives up walks off and then jogs.
constexpr PlayerAnimation GetStartPace(const SoldierRecord& soldier)
{
    if (soldier.Victim)
        return ANIMATION_JOG;
    if (soldier.Panicking || soldier.MoveSpeed == PACE_WALK)
        return ANIMATION_WALK;
    return soldier.MoveSpeed == PACE_JOG || soldier.Wounded ? ANIMATION_JOG : ANIMATION_RUN;
}
constexpr PlayerAnimation GetContinuingPace(const SoldierRecord& soldier)
{
    if (soldier.Victim || soldier.Panicking || soldier.MoveSpeed == PACE_JOG)
        return ANIMATION_JOG;
    if (soldier.MoveSpeed == PACE_RUN)
        return soldier.Wounded ? ANIMATION_JOG : ANIMATION_RUN;
    return ANIMATION_WALK;
}

// Between two actions.
constexpr PlayerAnimation PausingAnimation(int stance)
{
    return stance == STANCE_CROUCH  ? ANIMATION_PAUSE_KNEELING
           : stance == STANCE_PRONE ? ANIMATION_PAUSE_LYING
                                    : ANIMATION_PAUSE_STANDING;
}

// Has something in hand that needs both hands free before a climb or a search.
constexpr bool IsArmed(const SoldierRecord& soldier)
{
    return soldier.HeldWeaponClass >= 1 && soldier.HeldWeaponClass <= 15;
}
