#pragma once

#include "mission/creatures/LevelChange.h"

enum CivilianAction : int32_t
{
    CIVILIAN_STROLLS = 0,
    CIVILIAN_WALKS = 1, // the same, without a pause
    CIVILIAN_FLEES = 2,
    CIVILIAN_WAITS = 3, // for somewhere to go
    CIVILIAN_FIRES = 5,
    CIVILIAN_TAKES_COVER = 6, // and fires from there
    CIVILIAN_DIES = 7,
    CIVILIAN_HIDES = 8,
    CIVILIAN_FOLDS_ARMS = 9,
    CIVILIAN_STAIRS_UP = 10,
    CIVILIAN_STAIRS_DOWN = 14,
    CIVILIAN_LADDER_UP = 18,
    CIVILIAN_LADDER_DOWN = 22,
};

enum CivilianVariant : int32_t
{
    CIVILIAN_ARMED = 0,
    CIVILIAN_POLICE = 1,
    CIVILIAN_UNARMED = 2,
    CIVILIAN_ALLY = 3, // of the squad
};

// People of the quarter. They stroll until they see the brood, and run and hide from it; who has a gun fires
// as soon as he has got away far enough.
class CCivilian final : public CClimber
{
public:
    CCivilian();

    bool Create(int record, const NewCreature& request) override;
    bool Revive(int record, const WorldPoint& at) override;
    bool TakeDamage(int record, int damage, int kind, int attacker) override;
    void Stop(int record, bool clears) override;
    void Stand(int record) override;
    bool IsAllied(int record, bool attacking) const override;
    bool DropsTarget(int record) const override;
    bool TakesPosition(int record, const MonsterGroup& group, int soldier, CellPoint& cell) const override;

    // --- CivilianCombat
    void Attack(int record, int targetStance) override;
    void ReactToAttack(int record, int attacker, bool onlyIfSeen) override;

protected:
    // --- CivilianActions
    int DefaultAnimation(int record) const override;
    bool ChooseNextActions(int record) override;
    void WorkOutNextActions(int record) override;
    int WalkAnimation(int record) const override;
    Flight StairsAnimations(int record, bool upward) const override;
    void WalkToLadder(int record) override;
    int StowAnimation(int record) const override;
    int DrawAnimation(int record) const override;

private:
    static bool IsArmed(const MonsterRecord& person);

    // --- CivilianActions
    void StartPause(int record, int action, int animation); // which it repeats a few times
    void ContinuePause(int record, int animation, int end, int nextAction);
    void FollowRouteStep(int record);
    bool GoToTarget(int record, bool flees); // false: not yet
    void GoOn(int record, int action);

    // --- CivilianCombat
    bool FireAtTarget(int record);
    bool IsHidden(int record) const; // behind a wall that keeps the target from seeing it
    bool TakeCoverAndFire(int record);
    void WatchTarget(int record);
};
