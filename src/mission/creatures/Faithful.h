#pragma once

#include "mission/creatures/Hunter.h"

struct SoldierRecord;

// Beside those of all hunters.
enum FaithfulAction : int32_t
{
    FAITHFUL_STAIRS_UP = 9,
    FAITHFUL_STAIRS_DOWN = 13,
    FAITHFUL_LADDER_UP = 18,
    FAITHFUL_LADDER_DOWN = 22,
    FAITHFUL_PRAYS = 27, // its steps are in Frame
};

// Values of Frame.
enum FaithfulStep : int32_t
{
    STEP_DECIDES = 0,
    STEP_DODGES = 1,
    STEP_RUNS_TO_COVER = 2,
    STEP_LOST_TARGET = 3, // behind it, it looks back
    STEP_FIRED_RUNNING = 4,
    STEP_CROUCHES = 6,
    STEP_RISES = 7,
    STEP_SHOOTS_AT_CAR = 8,
    STEP_SHOOTS_AT_OBJECT = 11,
    STEP_FIRES_HEAVY_GUN = 12,
    STEP_PUTS_HEAVY_GUN_AWAY = 13,
    STEP_THROWS = 14,
    STEP_LOOKS_AROUND = 15, // on its way, since it saw a mate die
    STEP_LOOKS_FAR_AROUND = 16,
    STEP_STARTS_PRAYING = 17,
    STEP_PRAYS = 18,
    STEP_ENDS_PRAYER = 19,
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

// Models of guns, and what each is.
enum FaithfulGun : int32_t
{
    GUN_NONE = 0,
    GUN_RIFLE = 2,
    GUN_MACHINE_GUN = 3,
    GUN_ROCKETS = 6,
    GUN_SHOTGUN = 8,
    GUN_FLAMES = 11,
    FIRST_CLUB = 17,
};

// Cultists: people who took the side of the brood.
class CFaithful final : public CHunter
{
public:
    CFaithful();

    bool Create(int record, const NewCreature& creature) override;
    bool Revive(int record, const WorldPoint& at) override;
    bool TakeDamage(int record, int damage, int kind, int attacker) override;
    void Stop(int record, bool clears) override;
    void Stand(int record) override;
    bool IsAllied(int record, bool attacking) const override;
    int ChooseVariant(const NewGroup& group) const override;

    // --- FaithfulTargets
    bool Notices(int record, const Sighting& sighting) const override;
    bool DropsTarget(int record) const override;
    bool TakesPosition(int record, const MonsterGroup& group, int soldier, CellPoint& cell) const override;
    void Attack(int record, int targetStance) override;
    bool HasToAvoidWeapon(int record);
    static bool SeesCarOf(int record, const SoldierRecord& soldier, WorldPoint* end = nullptr);
    static int ObjectOf(const MonsterRecord& creature); // that it is to destroy, a sprite, or -1

    // --- FaithfulCombat
    void TakeCoverFrom(int record, const CellPoint& threat, bool isBlast) override;
    void GoToAlertPoint(int record) override;
    void Alarm(int record) override;

protected:
    // --- FaithfulActions
    FrameScript NextScriptOf(int animation) const override;
    int DefaultAnimation(int record) const override;
    bool ChooseNextActions(int record) override;
    void WorkOutNextActions(int record) override;
    int WalkAnimation(int record) const override;
    Flight StairsAnimations(int record, bool upward) const override;
    void WalkToLadder(int record) override;
    int StowAnimation(int record) const override;
    int DrawAnimation(int record) const override;
    int ReadyAnimation(int record) const override;
    int RiseAnimation() const override;
    bool GoToAttackPosition(int record, int action) override;

private:
    static bool IsArmed(const MonsterRecord& creature);
    static void Arm(MonsterRecord& creature, const NewCreature& request);
    int ChooseFall(int record) const; // -1: no room for any

    // --- FaithfulActions
    static int ChooseRunAnimation(int record);
    void QueueWalk(int record, bool runs); // as far as there is a route
    void ChooseOnRoute(int record);
    void LookAround(int record);
    void ChooseOnWayToTarget(int record);
    bool ChooseStanding(int record);
    bool ChooseInFight(int record);
    bool Decide(int record);
    void FireOnTheRun(int record);
    void ChooseAfterRunningShot(int record);
    void ChoosePrayer(int record);
    void EndStep(int record);
    bool SeesTargetSoldier(int record) const;
    void WorkOutFight(int record);
    void WorkOutRunToCover(int record);
    void RiseAtOnce(int record);

    // --- FaithfulCombat
    static int GunRange(const MonsterRecord& creature); // of the one in hand
    static int FiringAnimation(const MonsterRecord& creature);
    // What answers true has queued what it does.
    bool EngageTarget(int record); // from where it stands
    bool AttackInReach(int record);
    bool ShootNearSoldier(int record); // at a car, that is
    bool ThrowAt(int record, const WorldPoint& to);
    void FireAtTarget(int record);
    bool StrikeAdjacentTarget(int record);
    bool ReactUnderFire(int record);
    bool CrouchFire(int record);
    bool Evade(int record);
    bool Dodge(int record, int step); // an animation without a gun
    bool HasRoomToStep(int record, int step, int length) const;
    bool SeekCover(int record, const CellPoint& threat);
    void HurryToCover(int record);
    void ApproachTargetObject(int record); // until it can shoot at it
    static bool IsTotemHit();
    bool InterruptPrayer(int record);
};
