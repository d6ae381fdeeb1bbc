#pragma once

#include "mission/creatures/Creature.h"

// Animations on stairs. Whoever runs takes two levels with each of them, and the same one all the way.
struct Flight
{
    int start = 0; // onto the first step, without a level
    int step = 0;
    int end = 0;
    int levels = 1;
};

// The animations of a kind on ladders, and where its actions begin. Stairs take four of them up and four
// down: to the steps, on them, the last of them, and off. Ladders take four up and five down.
struct ClimbTable
{
    int stairsUp = 0;
    int ladderUp = -1; // -1: it climbs none
    int toLadderUp = 0;
    int ladderUpLevel = 0;
    int offLadderUp = 0;  // three levels
    int toLadderDown = 0; // three levels
    int ladderDownLevel = 0;
    int offLadderDown = 0;
    int turnAbout = 0;

    int StairsDown() const { return stairsUp + 4; }
    int LadderDown() const { return ladderUp + 4; }
};

// A kind that walks over stairs and ladders. It interrupts what the creature was doing.
class CClimber : public CCreature
{
protected:
    CClimber(const CreatureTable& table, const ClimbTable& climb) : CCreature(table), m_Climb(climb) {}

    virtual int WalkAnimation(int record) const = 0; // at its present pace
    virtual Flight StairsAnimations(int record, bool upward) const = 0;
    // Only for kinds that climb ladders. The gun on the back leaves both hands free; -1 for who has none.
    virtual void WalkToLadder(int /*record*/) {}
    virtual int StowAnimation(int /*record*/) const { return -1; }
    virtual int DrawAnimation(int /*record*/) const { return -1; }

    static int DistanceToLevelChange(int record); // the next one on its way, if there is any
    // Before each step of a route. False when the creature has to stand.
    bool ApproachLevelChange(int record);
    // Both are false when the action is no climb.
    bool StepClimb(int record);
    bool FinishClimb(int record); // its animation has ended

private:
    bool IsClimb(int action) const;
    void StartClimb(int record, int level);
    void SetLevel(int record, int level) const;
    void StepToStairs(int record, bool upward);
    void StepToLadder(int record, bool upward);
    void StepOff(int record);
    void FinishFlight(int record, bool upward);
    void FinishLadder(int record);

    const ClimbTable& m_Climb;
};
