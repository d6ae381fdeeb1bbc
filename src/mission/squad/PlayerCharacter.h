#pragma once

#include "map/Geometry.h"
#include "mission/squad/AnimationCache.h"
#include "mission/squad/AnimationTable.h"
#include "mission/squad/SoldierRecord.h"
#include "mission/weapons/Hits.h"
#include "network/Commands.h"
#include "render/Direct3D.h"
#include "render/FrameLists.h"
#include "render/SpriteGame.h"
#include "services/StateHash.h"

#include <array>
#include <cstdint>
#include <functional>
#include <span>

class ByteReader;
class ByteWriter;
struct EquipmentRecord;
struct NewShot;

// Something to shoot at that is no unit.
struct FireOrder
{
    int kind = EVENT_CLASS_GROUND; // or the class of a sprite
    int object = -1;               // its sprite
    CellPoint cell{};              // of the ground
    int tolerance = 1;             // in cells
};

enum class StowWay
{
    Pack = 0,
    Hand = 1,
    Down = 2, // onto the ground
};

// What the squad knows beside its soldiers. Numbers only: saved games keep it whole.
struct SquadState
{
    int32_t m_nActive = 0;    // 1 once a soldier was created
    int32_t m_nLocalTeam = 0; // of the player of this machine

    // By soldier: the place of the sprite at the beginning of this turn's update, and where it last rested.
    std::array<float, MAX_SQUAD> m_fPosX{};
    std::array<float, MAX_SQUAD> m_fPosY{};
    std::array<float, MAX_SQUAD> m_fPosZ{};
    std::array<int32_t, MAX_SQUAD> m_nTileX{};
    std::array<int32_t, MAX_SQUAD> m_nTileY{};
    std::array<int32_t, MAX_SQUAD> m_nTileLevel{};
    std::array<int32_t, MAX_SQUAD> m_nIdleTileX{};
    std::array<int32_t, MAX_SQUAD> m_nIdleTileY{};
    std::array<int32_t, MAX_SQUAD> m_nIdleTileLevel{};
    std::array<int32_t, MAX_SQUAD> m_TurnsForgotten{}; // kneeling without a panel, on this machine
    std::array<int32_t, MAX_SQUAD> m_nLastKillTick = AllEmpty<MAX_SQUAD>(); // when its death was last posted

    // Where the squad entered, and the way it looked.
    CellPoint m_Deployed;
    int32_t m_nDeployDX = 0;
    int32_t m_nDeployDY = 0;

    int32_t m_nCueCooldown = 0; // turns in which nobody speaks
};

// The squad of one mission. Soldiers are named by their place in it.
class CPlayerCharacter : public CHitReceiver, public SquadState
{
public:
    explicit CPlayerCharacter(int size);

    void Update();
    void ForgetEvasions(); // before the turn's orders
    void Hash(StateHash& hash) const;

    // The records in use; a place without a soldier has the kind SOLDIER_NOBODY.
    std::span<SoldierRecord> Soldiers() { return std::span(m_Soldiers).first(m_nSize); }
    std::span<const SoldierRecord> Soldiers() const { return std::span(m_Soldiers).first(m_nSize); }
    int FindBySprite(int sprite) const; // -1: the sprite is no soldier's
    WorldPoint Position(int soldier) const { return {m_fPosX[soldier], m_fPosY[soldier], m_fPosZ[soldier]}; }
    CellPoint Cell(int soldier) const
    {
        return {m_nTileX[soldier], m_nTileY[soldier], m_nTileLevel[soldier]};
    }
    void SetPlace(int soldier, const WorldPoint& at);
    // The nearest place around a cell that is right, or none.
    static CellPoint FindNearbyStandingCell(
        const CellPoint& near, const std::function<bool(const CellPoint&)>& isRight);

    // --- SoldierCreation
    // Fills a place of the squad: the soldier stands that many cells beside a deployment point of the zone's
    // table, or wherever there is room for it with point -1.
    void CreateSoldier(int dx, int dy, const KitRecord& kit, int point, int slot, SoldierKind kind);
    // In the zone that was just entered: whoever walked off through the exit stands at the first point of
    // that kind again.
    void DeploySquad(int kind);

    // --- SquadSave: while the squad is between two zones
    void Save(ByteWriter& out) const;
    bool Load(ByteReader& in);
    // What SoldierState has beside that, and the names.
    void SaveWhole(ByteWriter& out) const;
    bool LoadWhole(ByteReader& in);

    // --- SquadSettings: soldiers behave as they did in the last mission
    void StoreSquadResults() const;
    void RestoreSquadSettings(int soldier);

    // --- SoldierAnimations
    // Starts an animation at once.
    void SetAnimation(int soldier, int animation);
    // What is played when the present animation has ended; the soldier turns to the headings.
    void SetActions(
        int soldier, const AnimationQueue& animations, const AnimationQueue& headings = NO_ACTIONS);
    void ProcessPendingAnimations();
    int CurrentAnimation(int soldier) const;
    void SetGunModel(int soldier);
    void SetMonsterGunModel(int creature) const; // from the same rack

    // --- SoldierActions
    void WorkOutNextActions();
    void FinishCurrentAction(int soldier);             // its animations have ended
    void StopMove(int soldier);                        // stands where it is, without a route
    PlayerAnimation ContinuingPace(int soldier) const; // walk, jog or run, once under way
    void ChooseIdleAnimation(int soldier);

    // --- SoldierOrders
    void DispatchOrders();
    void ProcessOrders();
    void CheckOrderReady(int soldier);
    void ExecutePendingOrder(int soldier); // sends the soldier to the place of its order
    void CancelPendingOrder(int soldier);
    void ForgetOrders(int soldier); // all that the soldier was told before
    // Instead of those; it starts with the squad's next update.
    void GiveOrder(int soldier, int order, const CellPoint& to);
    // What a fight has interrupted. False when there is nothing.
    bool TakeUpOrder(int soldier);

    // --- SoldierRoutes
    // Sends the soldier to a cell, where the action goes on. False when no walk begins: there is no way, or
    // it stands there already.
    bool RequestRoute(int soldier, SoldierAction action, const CellPoint& cell, bool checkStairs);
    // One turn of the walk. True when it has ended; the soldier is idle then.
    bool FollowRoute(int soldier);
    void ResetRoute(int soldier);
    // Other ways past mates that stand still. False, the route unchanged, when there is none.
    bool RerouteAroundSquad(int soldier, const CellPoint& cell);
    bool RerouteToDestination(int soldier, int longest);
    // Moves the cell to one beside it where somebody can stand, and answers how many levels lower that is.
    // -1: there is none. Without a soldier (-1) it may be taken.
    int FindFreeNeighbourCell(CellPoint& cell, int soldier) const;
    // From where it can walk on: its own cell, or one beside it after it has cut a corner.
    CellPoint FindFoothold(int soldier) const;
    void ShowDestinationMarker(int soldier, const CellPoint& cell); // not where it stands already

    // --- SoldierStairs: the actions from ACTION_STAIRS_UP_APPROACH to ACTION_LADDER_DOWN_OFF
    void StepClimb(int soldier);
    void FinishClimb(int soldier); // its animations have ended
    // The soldier stands still at the other end of the stairs that it is on. False when it is on none.
    bool StopBehindStairs(int soldier);

    // --- StairTraffic
    void FindStairLink(int soldier);     // that the route takes next
    bool CheckStairTraffic(int soldier); // false when the soldier had to give up
    void OccupyStairLink(int soldier, bool upward);
    void ReleaseStairLink(int soldier); // nothing happens to who holds none

    // --- SoldierPlacement
    bool StopSoldier(int soldier);  // false while it climbs or must not be interrupted
    void HaltAndStand(int soldier); // whatever it does; its order and its target are gone
    void PlaceSoldierAtCell(int soldier, const CellPoint& floor);
    bool RemoveSoldierFromMap(int soldier); // false when it wasn't there
    void ReturnSoldierToMap(int soldier);   // to its home
    // Who stands on a cell, or less than five levels above or below it when tolerant.
    int FindSoldierAtTile(const CellPoint& cell, bool tolerant = false) const;
    bool FindStandingCellNear(int soldier, CellPoint& cell) const;
    void ToggleDecoy(int soldier); // the double that a power shows

    // --- SoldierStance
    void SetStanceBySprite(int sprite, int stance);
    void ClearTarget(int soldier);
    bool HasStandingRoom(int soldier) const;
    bool MayStop(int soldier) const;               // on its way, for a fight
    static bool CanStandAt(const CellPoint& cell); // whoever is there now
    bool HasRoomAlongHeading(
        int soldier, float heading, int distance, int levels, int ignoredSprite = -1) const;
    bool MayMoveUnasked(int soldier, float heading, int distance) const; // a dodge or a blow
    // Both start at once, or when the present animation has ended. False when there is no room to go down.
    bool ChangeStance(int soldier, int stance, bool later = false); // to crouch or to lie
    void StandUp(int soldier, bool later = false);
    void CheckStanceChangeRoom(int soldier); // breaks off what would end in a wall
    void TurnSoldier(int soldier, int heading);
    float GetTurnAboutHeading(int soldier, bool right) const; // of who turns while lying
    void TurnByKeys(int soldier);

    // --- SoldierDodges and SoldierCrowding
    std::array<int32_t, 4> FindCover(int soldier, int stance) const; // as in NeighbourValues
    // Moves from 6 on; the action that began at once, 1 when the move waits for its turn, 0 when refused.
    int StartEvasiveMove(int soldier, int move, bool now);
    void StartOrderedEvasion(int soldier);
    bool ChooseEvasiveMove(
        int soldier); // of a fighting soldier's own accord; true when one waits for its turn
    void AvoidCollisions(int soldier);
    void StepAside(int soldier); // from a place where nobody can stay
    void StepOffHole(int soldier);

    // --- SoldierGoals
    // To a cell or near it; with GOAL_SOLDIER x is the place of the soldier to follow.
    void SetMovementGoal(int soldier, const CellPoint& goal, GoalMode mode);
    void UpdateFollowers(int leader, const CellPoint& to);
    void LoseFollowers(int leader);
    CellPoint PickRespawnPoint(int soldier) const;
    void OnSoldierSelected(int soldier);

    // --- SoldierSight
    // The first unit on a cell, by its sprite, other than the given soldier; -1: nobody.
    int IsCellOccupied(int x, int y, int level, int soldier) const;
    // For this soldier. On a ladder it needs a level of distance to whoever is above or below.
    bool IsCellClearOfSprites(const CellPoint& cell, int soldier, int ignoredSprite = -1) const;
    // A shot of the weapon in hand ends no more cells than that beside the point.
    bool CanHitPoint(const WorldPoint& point, int soldier, int tolerance, CellPoint* end = nullptr) const;
    // The first who sees the point that well and is nearer than the range; -1: nobody.
    int FindSoldierInView(const WorldPoint& point, int tolerance, int range) const;
    bool IsInFront(int soldier, const WorldPoint& point) const; // so that it can be fired at lying down
    int GetTargetSprite(int target) const;                      // -1 for none

    // --- SoldierTargets. A target is a creature, or a soldier from SOLDIER_ID on.
    void UpdateThreats();
    void CheckLiftPlatform();
    void StartMovingFloor(int soldier);
    void AutoTarget(int soldier);
    bool IsTargetInPlay(int target) const;
    bool IsHostile(int target, int team) const;
    void SetTargetMonster(int soldier, int target);
    void ForgetTarget(int creature); // it left play
    void ReleaseAttackersOf(int excepted, int target);
    // Something is up at that cell: whoever nobody leads looks for cover nearby.
    void ReactToCreature(int sprite, const CellPoint& threat, int minimumDistance);
    bool IsTargetInReach(int soldier, int target) const;
    static int GetTargetSizeAllowance(int target); // from its middle to where it can be hit

    // --- FireOrders
    // Fires, or gets ready to. Without an order nobody comes nearer for it.
    bool AttackTarget(int soldier, int target, bool ordered);
    void ExecuteFireOrder(int soldier, const FireOrder& order);

    // --- SoldierShots
    bool OnShotFired(int sprite); // false when it is no soldier's
    void EndAimedAction(int soldier);
    int ApplyExplosivesSkill(int value, int item) const; // of who laid it

    // --- SoldierDamage. The heading is that of the blow.
    // From creatures and from what happens to a cell; ignoredSprite doesn't stop who is thrown back.
    void ApplyDamage(int soldier, float heading, int damage, int kind, int ignoredSprite, int attacker);
    bool IsSpared(int soldier, int attacker) const;
    bool TakeDamage(int soldier, int damage, float heading, int attacker); // true when the soldier goes down
    void KnockBack(int soldier, float heading, int ignoredSprite);
    void GoOnAfterwards(int soldier); // to where it is going now
    void RespawnSoldier(int soldier, const CellPoint& cell);
    void WaitOffMap(int soldier); // until the runner has had his start
    void LetHuntersCome();
    void KillSoldier(int soldier);
    // Nobody leads them any more: they fall wherever they can be reached.
    void KillSoldiersOfPlayer(int player);
    void KillSoldiersOfDroppedPlayers();
    void DetonatePendingBlasts(int soldier);

    // --- SoldierSearch: what soldiers do with their hands at a place
    void StartSearch(int soldier);
    void StartPickUp(int soldier);
    void FinishSearch(int soldier);       // gets up
    void EndInventoryAction(int soldier); // the same after it has looked at its pack or at the ground
    void LeaveFinds(int soldier);         // gets up if it still kneels beside them
    void DrawSearchFinds(int soldier);    // from what is hidden in the mission
    void RemoveFromItemList(int soldier, int item);

    // --- SoldierKneeling
    // It has its hands on something, and waits for the player's choice.
    bool IsKneeling(int soldier) const;
    void EndKneeling(int soldier);                           // nothing happens to all others
    bool IsWithinReach(int soldier, int item) const;         // of who kneels there
    void SetItemsExpiry(const CellPoint& floor, bool never); // of what lies there
    // For who kneels beside the thing, or has just found it.
    void StowItem(int soldier, int item, StowWay way, bool wholeStack);
    bool OnPutDownEvent(int sprite); // false when it is no soldier's

    // --- SquadTallies
    void CreditKill(int soldier, int points);

    // --- SoldierVoice
    void PlayEngagedCue(int soldier);
    void PlayFiringCue(int soldier);
    void PlayHurtCue(int soldier);
    void PlayPainCry(int soldier);

    // --- SoldierItems
    void EquipHeldItem(int soldier);
    void RegroupInventory(int soldier); // equal things share a number in the pack
    void LoadFreshMagazine(int soldier, int item);
    void UpdateCarryCapacity(int soldier);
    void UpdateWoundedFlag(int soldier);
    void AutoUseMedikit(int soldier, bool ordered = false);
    static bool IsGunLoaded(int item);        // or needs no magazine
    bool Reload(int soldier, bool complains); // false when there is nothing to load
    bool AutoReload(int soldier);
    void SelectPreferredWeapon(int soldier);
    void SwitchToQuickWeapon(int soldier); // the next of those that it remembers
    void SwitchToThrowable(int soldier);   // or back to the gun
    void HealMate(int soldier);            // on the action's cell, by the healer's skill
    void GiveItem(int soldier);            // to the mate on the action's cell
    void HoldItem(int soldier, int item);  // from the pack; -1 empties the hand
    void UseItem(int soldier, int item);   // on itself, or in its gun
    bool Carries(int soldier, int item) const;
    bool SoldierCarriesItem(int soldier, int itemClass, int id) const;
    static int FindMedicine(const SoldierRecord& soldier); // the strongest that it carries, or -1
    void RemoveInventoryItem(int soldier, int item);       // wherever it carries it
    void UseUpThrownItem(int soldier);
    int GetAmmoFlag(int soldier) const; // the kind of damage that the loaded ammunition does
    void DisposeOfItem(int item);       // that is used up
    bool UsesAltShotSound(int soldier) const;

    FrameLists m_FrameLists; // by animation

private:
    // --- PlayerCharacter
    void UpdateCellsAndTimers();
    void UpdatePanic(int soldier);
    void CopyPositions();

    // --- SoldierCreation
    void TakeKit(int slot, const KitRecord& kit);
    void StandAt(int slot, const WorldPoint& corner);
    void Breathe(int slot);
    void Appear(int slot);

    // --- SoldierAnimations
    int ShownWeaponClass(int soldier) const;
    const AnimationSlot& SelectAnimation(int animation, int soldier);
    void StartAnimation(int soldier, int animation, int frameOffset = 0);
    void PlayNext(int soldier);
    void WaitForCell(int soldier);

    // --- SoldierRoutes
    PlayerAnimation StartPace(int soldier) const;
    bool PlanRoute(
        int soldier, const CellPoint& goal, bool aroundUnits, Route& route, int mostCells = -1) const;
    void TakeRoute(int soldier, const Route& route);
    void GiveUpMove(int soldier);
    void EndMove(int soldier);
    bool IsMateResting(const CellPoint& cell, int soldier) const;
    CellPoint CellAhead(int soldier) const;
    bool NearsMiddle(int soldier, const CellPoint& cell) const;
    bool IsStoppedByGround(int soldier) const;
    bool IsWaitingAtDoor(int soldier) const; // that opens
    bool FaceAwayFromCover(int soldier, bool turns);
    bool GoToWaypoint(int soldier); // true at the end of the way
    void FaceWaypoint(int soldier);
    void EaseIntoDestination(int soldier);

    // --- SoldierStairs
    bool CheckStairEntry(int soldier);
    void StartClimb(int soldier, int level);
    void SlowDownForLadder(int soldier);
    void StepStairApproach(int soldier);
    void StepLadderApproach(int soldier);
    void StepOff(int soldier);
    void FinishStairs(int soldier);
    void FinishLadder(int soldier);
    void SetClimbLevel(int soldier, int level);
    void FaceStairs(int soldier);

    // --- StairTraffic
    void WaitAtStairs(int soldier);
    bool FindDetour(int soldier, const std::array<CellPoint, 2>& ends, int longest);
    void ReleaseLeftStairLinks();

    // --- SoldierPlacement
    void LeaveWay(int soldier, const CellPoint& cell);

    // --- SoldierActions
    struct ActionRow
    {
        SoldierAction action;
        void (CPlayerCharacter::*step)(int soldier);   // in every turn
        void (CPlayerCharacter::*finish)(int soldier); // when its animations have ended
    };
    static const ActionRow* FindActionRow(int action);
    void PressPlates(int soldier);
    void ReleasePlate(int soldier, const CellPoint& floor); // unless a mate holds it down
    void LeaveByExit(int soldier);
    bool WalkOrStop(int soldier);
    void StepMove(int soldier);
    void StepWaypoints(int soldier);
    void StepGoExit(int soldier);
    void StepWalkOff(int soldier);
    void StepGoHome(int soldier);
    void FinishPace(int soldier);
    void StepCrawl(int soldier);
    void FinishCrawl(int soldier);
    void StepCreated(int soldier);
    void StepIdle(int soldier);
    void Release(int soldier);
    void FinishStanding(int soldier);
    void FinishIdle(int soldier);
    void FinishOnTheSpot(int soldier);
    CellPoint FindRoomAtHome(int soldier) const;
    void AwaitReturn(int soldier);
    void FinishDying(int soldier);
    void StepTurn(int soldier);
    void EndTurn(int soldier);
    void FinishTurnStep(int soldier);

    // --- SoldierOrders
    void DispatchOrder(int soldier);
    void ProcessOrder(int soldier);
    static CellPoint FindRoomToRise(const CellPoint& from);
    void RiseForOrder(int soldier);
    void StartCrawl(int soldier);
    void GoHome(int soldier);
    void ReportHome(int soldier);
    void FaceCell(int soldier, const CellPoint& cell);

    // --- SoldierStance
    static bool IsBelowCeiling(const CellPoint& cell);
    bool TakeEndStance(int soldier, bool later = false); // true when it is on its way there

    // --- SoldierDodges and SoldierCrowding
    int TurnByStep(int soldier, bool right);
    bool TryOneOf(int soldier, std::span<const EvasiveMove> moves, int mostTries);
    void AvoidMate(int soldier, int mate, const CellPoint& cell);
    void AvoidCreature(int soldier, int creature, const CellPoint& cell);
    void WaitFor(int soldier, const CellPoint& cell);
    bool CanRest(int soldier, const CellPoint& cell) const;

    // --- SoldierGoals
    void PostMove(int soldier, const CellPoint& to) const;
    void KeepToGoal(int soldier);

    // --- SoldierSight
    bool WouldLoseTargetLying(int soldier) const;
    bool IsMateBefore(int soldier, const WorldPoint& target, int distance) const;
    void CheckFriendlyFire(int soldier);

    // --- SoldierTargets
    void FaceThreat(int soldier) const;
    void DefendItself(int soldier);
    void FireOnTheMove(int soldier);
    bool AttackOnItsOwn(int soldier, int target);
    bool IsUnderAttack(int soldier) const; // from near enough to answer
    bool MoveToFiringPoint(int soldier, const CellPoint& threat, int minimumDistance = -1);
    bool IsWayShorterThan(int soldier, const CellPoint& to, int longest) const;
    bool IsSomebodysGoal(const CellPoint& cell) const;
    bool IsFiringPointFree(int soldier, const CellPoint& point) const;
    void EngageTarget(int soldier);
    static int FindAttacker(const SoldierRecord& soldier, int target); // its place in the list, or -1
    bool IsTargetInView(int soldier, int target) const;                // with no mate before it
    void ApproachTarget(int soldier, int target);
    CellPoint FindMeetingCell(int target) const;
    CellPoint FindCellBeforeGiant(int sprite) const;
    void OrderTowards(int soldier, const CellPoint& cell);
    void FollowTarget(int soldier, int target);
    void TireOfTarget(int soldier);
    void StepApproach(int soldier);

    // --- FireOrders
    void ComeNearer(int soldier, int target);
    void GiveUpDistantTarget(int soldier, int target);
    bool CanFireAtPlace(int soldier) const;
    CellPoint FindFiringCell(int soldier) const;
    void GoToFire(int soldier);
    void ContinueFireOrder(int soldier);
    void StepMoveToFire(int soldier);
    void Halt(int soldier);
    void HaltAndFire(int soldier);
    void FireWeapon(int soldier);
    void TakeAim(int soldier);
    bool FaceTarget(int soldier);
    WorldPoint GetAimPoint(int soldier) const;
    WorldPoint GetThrowPoint(int soldier) const; // where something that bursts is to land

    // --- SoldierBursts
    enum class AimPitch
    {
        Down,
        Level,
        Up,
    };
    AimPitch GetAimPitch(int soldier) const;
    void QueueBurst(int soldier, bool raisesGun);
    bool TakeStanceToFire(int soldier);
    bool StartFiring(int soldier);
    void ContinueFiring(int soldier);
    void LowerWeapon(int soldier);
    void StepFire(int soldier);
    void FinishFire(int soldier);

    // --- SoldierShots
    bool CanFire(int soldier) const; // the weapon in hand is loaded
    bool UseRound(int soldier);
    bool ReloadOrChange(int soldier);
    void FireOneShot(int soldier);
    bool RollHit(int soldier) const;
    int GetBulletDamage(int soldier) const;
    void ShootUnit(int soldier, bool hits);
    void ShootPlace(int soldier, bool hits);
    void ShowMiss(int soldier, const WorldPoint& near) const;
    int GetProjectileDamage(int soldier) const;
    NewShot MakeShot(int soldier, int type) const;
    float GetTargetHeight(int target) const;
    bool WouldBurstOnWall(int soldier, int target) const; // what flies straight from its launcher
    void FireProjectile(int soldier, int type, int sound);
    void FireLauncher(int soldier, int type, int sound);
    void FireGrenadeLauncher(int soldier, int type);
    void DropSpentTube(int soldier);
    bool IsReadyToLaunch(int soldier);
    void EndLaunch(int soldier, float heading);
    void RefuseThrow(int soldier);
    WorldPoint ClampThrow(int soldier, const WorldPoint& target) const;
    void Throw(int soldier, const WorldPoint& target);
    void LetGo(int soldier);
    void SwitchToLongerRangeWeapon(int soldier, int distance);

    // --- SoldierDamage
    int AbsorbWithArmour(int soldier, int damage);
    void RequestDeath(int soldier, int attacker);
    void DropEverything(int soldier, const CellPoint& floor);
    bool WasLastToStay(int soldier) const;
    void StopThoseGoingHome(const std::string& reason);
    void FinishKnockBack(int soldier);

    // --- SoldierSearch
    // Where things lie. In snow a soldier stands on the level of its floor.
    static CellPoint ActionFloor(const SoldierRecord& soldier);
    CellPoint FloorAtHand(int soldier) const; // where it lays things down and takes them
    void ProcessWorkOrder(int soldier);
    void TellPlayer(int soldier, const std::string& text) const;              // whose soldier it is
    int FindMateAtWork(int soldier, int order, const CellPoint& place) const; // -1 for nobody
    bool IsAtWork(int soldier, int order) const;
    void StepGoToWork(int soldier);
    void BeginWork(int soldier, int order);
    void PlayEmptyHanded(int soldier, int first, int second);
    void QueueAndDraw(int soldier, AnimationQueue animations);
    void EndAsIdle(int soldier);
    void FinishSearchStart(int soldier);
    void FinishSearchRound(int soldier);
    void StepSearching(int soldier);
    void ReturnFinds(int soldier);
    void FinishRise(int soldier);
    void FinishTake(int soldier);
    void FinishGroundSearch(int soldier);
    void FinishTakeRound(int soldier);
    void FinishPickUp(int soldier);
    void StartSwitchUse(int soldier);

    // --- SoldierKneeling
    void StepTake(int soldier);
    void OfferThings(int soldier) const;
    void PostEndOfKneeling(int soldier) const;
    void RaiseForgottenSoldiers();
    bool TakeUp(int soldier, int item, bool toHand); // false when it is too much for the soldier
    void LayDown(int soldier, int item, bool wholeStack);

    // --- SoldierVoice
    static constexpr int WORDS_TOO_MUCH = 20;
    void Say(int soldier, int words) const; // of the soldier's own voice
    static void PlayHandling();             // something changes hands
    bool TakeCue(int soldier, int32_t& calls, int32_t& played);

    // --- SoldierItems
    void UpdateArmourTexture(int soldier);
    void ChangeMagazine(int soldier, int magazine);
    void TakeInHand(int soldier, int item);
    bool HaltToChange(int soldier);

    // --- SoldierAmmunition
    void InsertMagazine(int soldier, int gun, int magazine);
    bool TopUp(int soldier, int magazine, int capacity);
    bool LoadAnother(int soldier, int gun);
    void StartReloadAnimation(int soldier);

    // --- SoldierMedicine
    void Treat(int patient, const EquipmentRecord& medicine);
    void ApplyMedicine(int soldier, int item, int patient);
    void TreatMate(int soldier); // on the action's cell, with what is in hand

    std::array<SoldierRecord, MAX_SQUAD> m_Soldiers;
    size_t m_nSize;
    CAnimationCache m_Animations;
    std::array<SharedGun, GUN_MODELS> m_GunModels;
    FramePtr m_MarkerFrame; // where soldiers are going
    std::array<const SpriteFrame*, 1> m_MarkerFrames{};
};

extern CPlayerCharacter* g_lpPlayerCharacter;
