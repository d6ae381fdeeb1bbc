#pragma once

#include "mission/creatures/LevelChange.h"

enum FaithfulAction : int32_t
{
    FAITHFUL_WALKS = 0,
    FAITHFUL_WALKS_TO_PLACE = 1, // the same
    FAITHFUL_WALKS_TO_TARGET = 2,
    FAITHFUL_CREATED = 3,
    FAITHFUL_IDLE = 4,
    FAITHFUL_TURNS = 5,
    FAITHFUL_DIES = 6,
    FAITHFUL_FIGHTS = 7, // its steps are in Frame
    FAITHFUL_STAIRS_UP = 9,
    FAITHFUL_STAIRS_DOWN = 13,
    FAITHFUL_LADDER_UP = 18,
    FAITHFUL_LADDER_DOWN = 22,
    FAITHFUL_PRAYS = 27, // its steps are in Frame
};

// Steps of walkers whose group saw somebody die.
enum FaithfulStep : int32_t
{
    STEP_LOOKS_AROUND = 15,
};

enum FaithfulVariant : int32_t
{
    FAITHFUL_RIFLEMAN = 0,
    FAITHFUL_FIGHTER = 1, // with bare hands
    FAITHFUL_CLUBMAN = 2,
    FAITHFUL_GUNNER = 3,
    FAITHFUL_LEADER = 4,
    FAITHFUL_HEAVY_GUNNER = 7,
    FAITHFUL_ALLY = 8, // of the squad
};

// Cultists: people who took the side of the brood.
class CFaithful final : public CClimber
{
public:
    CFaithful();

    bool Create(int record, const NewCreature& creature) override;
    bool Revive(int record, const WorldPoint& at) override;
    bool TakeDamage(int record, int damage, int kind, int attacker) override;
    void Fall(int record, int animation, float heading) override;
    void Stop(int record, bool clears) override;
    void Stand(int record) override;
    bool DropsTarget(int record) const override;
    bool TakesPosition(int record, const MonsterGroup& group, int soldier, CellPoint& cell) const override;
    bool IsAllied(int record, bool attacking) const override;
    int ChooseVariant(const NewGroup& group) const override;

protected:
    FrameScript NextScriptOf(int animation) const override;
    int DefaultAnimation(int record) const override;
    bool ChooseNextActions(int record) override;
    void WorkOutNextActions(int record) override;
    int WalkAnimation(int record) const override;
    int StairsAnimation(int record, bool upward) const override;
    void WalkToLadder(int record) override;
    int StowAnimation(int record) const override;
    int DrawAnimation(int record) const override;

private:
    static bool IsArmed(const MonsterRecord& creature);
    static void Arm(MonsterRecord& creature, const NewCreature& request);
    int ChooseRunAnimation(int record) const;
    void FollowRouteStep(int record, int arrivalAction);
    void GoToAttackPosition(int record, int action); // walks there in that action
    bool IsAssigned(const MonsterGroup& group, int soldier) const;
    void LookAround(int record);
    static int ChooseFall(int record, float heading); // -1: no room for any
};
