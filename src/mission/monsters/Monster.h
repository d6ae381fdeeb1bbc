#pragma once

#include "map/Geometry.h"
#include "mission/creatures/Creature.h"
#include "mission/monsters/MonsterGroup.h"
#include "mission/monsters/MonsterRecord.h"
#include "mission/weapons/Hits.h"
#include "render/Sprite.h"
#include "services/StateHash.h"
#include "services/TweakFile.h"

#include <array>
#include <cstdint>
#include <list>
#include <memory>
#include <optional>
#include <span>
#include <vector>

struct SoldierRecord;

enum class RouteAnswer
{
    Found,
    None,
    Later, // ask again: too many others search in this turn, or it is busy
};

enum class StairAnswer
{
    Pass,
    Wait,
    Stopped, // it has given up its route
};

// Something that flies from a creature and bursts.
struct CreaturesShot
{
    int type = 0;       // a row of the ShotTable
    int ammunition = 0; // whose damage and range it has
    float heading = 0;
    float elevation = 0;
    float speed = 24;
    int reachOfCell = CELL_SIZE / 2; // of the range; 0: it reaches only whom it hits
    int damageKind = DAMAGE_TEARING;
    WorldPoint from{}; // beside the middle of the creature
    int rangeOf = 0;   // another ammunition whose range it has
    int delay = 0;     // turns before it leaves
};

int RollJitter(int range); // a whole number nearer to 0 than the range

// The creatures of a zone, and the civilians with them. A creature is named by its place in the table of
// records, or, where soldiers could be meant as well, by its sprite. What differs from kind to kind is told
// by the kinds' own classes, see CCreature.
class CMonster : public CHitReceiver
{
public:
    CMonster();
    ~CMonster() override;
    CMonster(const CMonster&) = delete;
    CMonster& operator=(const CMonster&) = delete;

    int FindRecord(int sprite) const; // -1: the sprite is no creature's that is in play
    MonsterRecord* FindCreature(int sprite);
    const MonsterRecord* FindCreature(int sprite) const;
    CCreature& ClassOf(int record) const { return *m_lpClassObjects[m_Records[record].MonsterType]; }
    const CreatureBody& BodyOf(const MonsterRecord& creature) const; // of whoever stands there
    bool IsMonsterAlive(int record) const;
    bool TakeDamage(int record, int damage, int kind, int attacker); // false when the creature dies of it
    // Of a creature or a soldier. False, the others unchanged, when it is out of play.
    bool GetCreatureInfo(
        int sprite, int* stance = nullptr, int* moving = nullptr, int* firing = nullptr) const;
    bool IsCreatureAlive(int sprite) const { return GetCreatureInfo(sprite); }
    void Hash(StateHash& hash) const;

    // --- MonsterTurn
    void ProcessMonsters(); // the turn of all
    void SetNextActions(int record, const AnimationQueue& animations = NO_ACTIONS);
    void Stun(int record); // for a while

    // --- MonsterCreation
    // Makes the class of a type, with all its files. False when there is none.
    bool InitialiseMonsters(int type);
    int CreateMonster(int type, const NewCreature& creature); // asleep and unseen; -1: not made
    void TakeForm(int record, int sprite);                    // another of its own
    // Back to life in its old record, near a deployment point, asleep again. False when there is no room.
    bool RecreateMonsterModel(int record, int point, int behaviourMode);

    // --- MonsterGroups
    int CreateGroup(const NewGroup& group); // its id, or -1
    // Around a corner of a cell, wherever that is. Null when nobody has room there.
    MonsterGroup* CreateGroupAt(const NewGroup& group, const WorldPoint& at);
    void RemoveFromGroup(int record, bool heard);
    void BringBackGroup(int slot); // that waits in this place of m_PendingSpawns
    void DeleteGroup(int id);
    MonsterGroup* FindGroup(int id);
    MonsterGroup* FindGroupOfMonster(int record) { return FindGroup(m_Records[record].GroupId); }
    void ClearGroupStates(); // nobody comes back any more but those who are on their way
    static void ActivateGroup(MonsterGroup& group);
    static bool IsSpellbound(const MonsterGroup& group); // only the mission itself can wake it
    // Both are false when the trigger woke nobody. The first leaves groups alone that would not come back.
    bool ActivateGroupsOnTrigger(int trigger);
    bool ForceActivateGroupsOnTrigger(int trigger);

    // --- MonsterRoutes
    // Sends a creature to a cell, where it takes up another action when there is no way.
    RouteAnswer RequestRoute(int record, const CellPoint& to, int action, int failureAction);
    bool FollowRoute(int record, int arrivalAction); // true when it has ended
    bool FaceNextRoutePoint(int record);             // false when there is none
    void SetFacing(int record, float heading);       // big creatures turn there by and by
    void FaceByFacingCode(int record);
    void SetHeight(int record) const; // of the sprite, by Level
    void StopMonster(int record, bool clears);
    void StandMonster(int record);
    void ClearRoute(int record, bool clearsQueue);
    CellPoint DestinationOf(int record) const; // its own cell when it stays there
    void HaltAtOnce(int record);               // even between two floors
    bool HasStandingRoom(int record) const;
    int FindCellOccupant(const CellPoint& cell, int record) const; // another unit's sprite, or -1
    static bool HeadingsDiverge(int sprite, int other);

    // --- MonsterStairs
    bool IsOnStairsOrLadder(int record) const; // or on the way to them
    // Finds the stairs that the route takes next. False, the route gone, when there are none.
    bool PlanStairTransition(int record);
    StairAnswer ClimbStairs(int record); // asked shortly before them
    void ClaimStairLink(int record, bool upward);
    void ReleaseStairLink(int record);

    // --- StandingCells
    // Moves the point to the corner of the nearest cell with room for such a body. False when there is none.
    bool FindStandingCellNear(WorldPoint& at, const Footprint& footprint) const;
    bool IsCellNearMonster(const CellPoint& cell, int radius) const;
    static bool CanStandOn(const CellPoint& cell); // whoever is there now
    // Whether the ground along a heading is open for somebody who is thrown that way.
    bool HasRoomToFlyBack(int record, float heading, int distance, int levels) const;
    // Some free cell in about that direction, or none.
    static CellPoint FindCellAlongHeading(int sprite, float heading, int distance);
    // Gives the creature a place of its own around its target.
    void Getattackingposition(MonsterGroup& group, int record, CellPoint target);

    // --- GroupMoves
    void SetMoveTarget(int record, const CellPoint& to); // without a route
    void FleeFromTarget(int record);                     // once from each
    // Those who follow a soldier get places around where he goes.
    void MoveOwnedCreatures(int soldier, const CellPoint& to);
    // The creature whose shape a soldier wears goes where he was sent.
    void MoveCarrierToOrder(int soldier);

    // --- Perception
    // By their sprites: 0 not at all, 1 behind cover, 2 clearly. Units in the way hide the target only when
    // asked for; the line may end up to that many cells beside it.
    int CanSeeCreature(
        int watcher, int target, bool occupants = false, int tolerance = 1, bool forced = false) const;
    // By their sprites: which of the soldier's NeighbourValues is on the side of the watcher.
    static int CoverSide(int watcher, int soldier);
    // Whether a bullet gets from one to the other; units in the way stop it only when asked for.
    bool HasLineOfFire(int shooter, int target, bool unitsStop = false) const;
    // The same to a point, or to something less than six cells beside it. Says where the line ends.
    bool TraceToTarget(const WorldPoint& target, int record, WorldPoint* end = nullptr) const;
    // Within so many degrees to each side of where the viewer looks.
    static bool PointInViewCone(int viewer, const WorldPoint& point, float halfAngle);
    static bool CreatureInViewCone(int viewer, int other, float halfAngle);
    void UpdateSquadContacts();                                  // who sees which soldier in this turn
    void UpdateCivilianContacts();                               // and which civilian
    static bool SoldierListHasCreature(int record, int soldier); // among those who see the soldier
    bool IsAlliedCreature(int record, bool attacking) const;
    static int CountSoldierTeam(int sprite); // of the selected soldier's party; 0 for everybody else
    // Whether a creature that could see the soldier overlooks it for now, and whether it looks up then.
    bool SoldierStaysHidden(int record, int soldier);
    bool SoldierIsNoticed(int record, int soldier);
    // Somebody hit the creature: it may turn on its attacker, with all its group.
    void AnswerAttacker(int record, int attacker, CreatureTargetKind kind, int damage = 0);

    // --- MonsterAttacks
    int HitChance(int record) const; // in per cent
    // Of somebody who shoots at a soldier behind cover. The cell is the one that the cover stands on, if any.
    int CoverHitChance(int record, CellPoint* cover = nullptr) const;
    void AttackTarget(int attacker);       // by its sprite: the shot leaves
    void ResolveCloseAttack(int attacker); // the blow lands
    // What the attacked one, a sprite, does at once. Civilians may have to see the attacker for it.
    void ReactToAttack(int attacked, int record, bool onlyIfSeen = false);
    void FireScriptedShot(int attacker); // the throw that was prepared
    void FireCreaturesShot(int record, const CreaturesShot& shot) const;
    void ThrowGrenade(int record, WorldPoint to) const; // about there, straight ahead
    static int SoldierThreat(int soldier);              // how far its shots are heard, in world units

    // --- MonsterVoices
    void PlayVoice(int record);
    void PlayHurtSound(int record); // of the kinds that have one
    // Something burst at that point or flew past it: whoever is that many cells near takes notice.
    void WarnCreaturesNear(const WorldPoint& at, int radius, int value, bool passingShot);

    // --- MonsterDeaths
    // Every machine lets it die on the same turn. Animation and killer may be -1.
    void SendDeathMessage(int record, int animation, float heading, int killer);
    void OnMonsterKilled(int record, int animation, int heading, int killer);
    void FreeSprite(int record);
    void AlarmGroupOnDeath(int record); // that nobody heard, if one of them sees it

    // --- AlertPoints
    static std::vector<CellPoint> ListAlertMarkers(); // where one would stand beside them
    void AlertFaithfulGroup(int record, const CellPoint& marker);
    std::optional<CellPoint> FindAlertMarker(int record); // of which it has been told, as long as it stands

    // --- MissionDeployment
    void DeployMissionMonsters();
    // Things that are guarded, though no rule marks them.
    void AddTrackedSprite(int sprite) { m_TrackedIds.push_back(sprite); }

    // --- MissionDeployment: what it is made of
    void DeployFaithfulGroups(int count);
    void DeployRandomGroups(int count);
    void DeployMultiplayerMonsters();
    void DeployCivilians();
    void DeployGuardsAtSprite(int count, int sprite); // in the first stages, as the next one
    // Those with a goal go there, all others wander.
    void DeployAssaultGroups(int count, int trigger, const CellPoint& goal = {},
        DeploymentMode mode = DEPLOY_FAR_AWAY, RespawnState respawnState = RESPAWN_ONCE);

    // --- GroupPlaces
    // A fresh group's members stand around a place and stay there.
    void PlaceGroupAtSprite(int group, int sprite);
    void PlaceGroupAtCell(int group, const CellPoint& cell);
    void SetGroupGoal(int group, const CellPoint& cell);
    // Where somebody of it is, if anybody is.
    std::optional<CellPoint> GetGroupLeaderCell(int group);
    void SpawnAmbushGroup(); // --- AmbushGroups: the next who waits comes out
    // Without those that are near the squad's first place, or near another one.
    static std::vector<int32_t> FilterSpriteList(std::span<const int32_t> sprites);

    // --- GroupMixes
    // Of the kinds that the campaign has come to. Some groups guard the sprites; or all wait for a trigger.
    void ComposeStageGroups(std::span<const int32_t> guarded = {}, int trigger = 0);
    void PickGroupComposition(DeploymentPlace place); // of the zones of a nest, or of a place far away

    std::array<MonsterRecord, MAX_MONSTERS> m_Records;
    std::list<MonsterGroup> m_Groups; // the newest first
    std::array<PendingSpawn, 10> m_PendingSpawns;
    int32_t m_nWeaponsDropped = 0; // by the dead, for the squad

    // Whoever deploys the objects of a mission enters their sprites here: what cultists set out to destroy,
    // -1 once it is gone, and what other groups gather at.
    std::vector<int32_t> m_TargetObjects;
    int32_t m_nMeetingObject = -1;
    std::vector<int32_t> m_TrackedIds;

private:
    // --- MonsterTurn
    void UpdateMonster(int record);
    void ActionGroup(MonsterGroup& group);
    void Pursue(MonsterGroup& group, int record);
    bool IsReadyForNextMove(const MonsterGroup& group);
    void DetonateQueuedExplosions(int record);
    void BringBackNextGroup();

    // --- MonsterCreation
    void EnterPlay(int record, int behaviourMode);

    // --- MonsterGroups
    void HideGroup(MonsterGroup& group);
    int ChooseStart(const NewGroup& group, const CreatureTable& table); // a deployment point, or -1
    void SetUpPatrol(MonsterGroup& group, bool staysNear);
    void QueueEmptyGroup(MonsterGroup& group);

    // --- MonsterRoutes
    bool TakeRouteSearch();
    bool SearchRoute(int record, const CellPoint& to, bool aroundUnits, Route& route);
    void TakeRoute(int record, const Route& route);
    RouteAnswer Reroute(int record); // to where it is going, round whoever is in the way
    void EndRoute(int record, int action);
    void MoveMonster(int record);
    void PassOccupant(int record, int occupant, const CellPoint& cell, bool isGoal);
    void WaitFor(int record, const CellPoint& cell);

    // --- MonsterStairs
    RouteAnswer RerouteAroundStairs(int record, const std::array<CellPoint, 2>& ends);

    // --- StandingCells
    bool IsTakenByMate(const MonsterGroup& group, int record, const CellPoint& cell) const;

    // --- GroupMoves
    void GroupNextMove(MonsterGroup& group);
    void Patrol(MonsterGroup& group);
    void GoToGoal(MonsterGroup& group);
    void WanderGroup(MonsterGroup& group);
    bool RoamAround(MonsterGroup& group, int record, const CellPoint& from, int steps);
    bool GoToTargetObject(MonsterGroup& group); // false: nothing is left to destroy
    // Who is there already may stay where it is.
    void MoveGroupTo(const MonsterGroup& group, const CellPoint& to, bool gathers = false);

    // --- Perception
    void LookAtSoldier(int soldier, int record);
    void LookAtOpponents(int soldier);
    void LetPeopleFollow(int soldier, int record, int body, int distance);
    void ConsiderSoldier(int record, const Sighting& sighting);
    static bool IsLostToAll(const SoldierRecord& soldier); // a power hides it, or somebody carries it
    bool CanDetect(int record, const Sighting& sighting) const;
    const CCreature& JudgeOf(int record) const;
    void LetPreyGo(MonsterGroup& group); // whom it has lost
    bool CanGroupTakeSoldier(int soldier, int record, int& replaced);
    void reassigngroupfromplayer(int soldier, int from, int to);
    static void RecordSighting(int soldier, int sighted, int distance);

    // --- DeploymentChoice
    static void MarkPointsNearSoldier(int soldier, int radius);
    int ChooseGroupPoint(int kind, int mode, bool comesBack); // its place in the table, or -1
    static int ChooseLairPoint(int kind);                     // of those who have a place of their own

    // --- MissionDeployment
    void DeployFixedCounts();
    void DeployTargetGroup(); // of the kind that the client wants

    // --- GroupMixes
    struct Mixes
    {
        std::span<const DeploymentGroup> mixes;
        const IntroductionRates* introduction; // null: all may come
        const GroupSizes& sizes;
    };
    void PickGroupComposition(const Mixes& mixes, std::span<const int32_t> guarded, int trigger);

    std::array<int32_t, SPRITE_SLOTS> m_CreatureIds; // by sprite
    std::array<bool, MAX_MONSTERS> m_DeathReported{};
    std::array<std::unique_ptr<CCreature>, MONSTER_TYPES> m_lpClassObjects;
    int32_t m_nNextFreeRecord = 0;
    int32_t m_nNextGroupId = 0;
    static constexpr int FRAME_PHASES = 4; // people look round in one of them
    int32_t m_nFramePhase = 0;
    int32_t m_nRouteRequests = 0; // routes searched in this turn
    // What the kinds called last, and when; every machine hears its own.
    struct Voice
    {
        int32_t last = -1;
        int32_t quietUntil = 0; // by the mission clock
    };
    std::array<Voice, MONSTER_TYPES> m_Voices;
    void CallOut(int record, std::span<const int> sounds);
};

extern CMonster* g_lpMonster;
