#pragma once

#include "mission/creatures/LevelChange.h"

// A hunter of a man's size: it follows its target over stairs, and strikes whoever stands beside it.
class CHunter : public CClimber
{
protected:
    using CClimber::CClimber;

    virtual int ReadyAnimation(int record) const = 0; // a moment between two actions
    virtual int RiseAnimation() const = 0;            // from its knees
    // To the place around its target, with that action. False: it died of it.
    virtual bool GoToAttackPosition(int record, int action);
    virtual void GiveUpPlace(int /*record*/) {} // no way leads there

    bool BeginChoice(int record);   // of its next actions; false on stairs, which leave none
    bool HasLiveTarget(int record); // a dead one is forgotten
    void FollowRouteStep(int record, int arrivalAction);
    void GoOn(int record);         // in every turn, unless it fights or does what only its class knows
    void WaitToSetOut(int record); // while it is idle
    void QueueWalk(int record);    // as far as there is a route
    void ComeIntoRange(int record);
    void BecomeIdle(int record);
    // To another place around its target, with that action. False: it died of it.
    bool PlanAgain(int record, int walking);
    // Whether its place was chosen for a target about there.
    static bool IsSameArea(const MonsterRecord& creature, const CellPoint& target);
    // It turns to a target beside it, and the class queues the blow. False when there is none.
    bool StartBlow(int record);
    // Asked while it rests: nobody stays in a wall for ever.
    bool DiesInWall(int record);
};
