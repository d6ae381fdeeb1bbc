#pragma once

#include "map/DeploymentPoints.h"
#include "map/Geometry.h"
#include "map/RouteFinder.h"
#include "mission/monsters/MonsterRecord.h"
#include "mission/squad/AnimationCache.h"
#include "mission/squad/AnimationTable.h"
#include "render/FrameLists.h"

#include <array>
#include <cstdint>
#include <span>
#include <vector>

struct MonsterGroup;
struct NewGroup;
enum class RouteAnswer;

// What all who hunt the squad do; their classes have other actions besides.
enum HunterAction : int32_t
{
    HUNTER_WALKS = 0,
    HUNTER_WALKS_TO_PLACE = 1, // the same
    HUNTER_WALKS_TO_TARGET = 2,
    HUNTER_CREATED = 3,
    HUNTER_IDLE = 4,
    HUNTER_TURNS = 5, // to the next point of its route
    HUNTER_DIES = 6,
    HUNTER_FIGHTS = 7, // its steps are in Frame
};

// The room that a body needs.
struct Footprint
{
    int width = 1;     // cells of a square
    int height = 4;    // levels
    int clearance = 1; // of the floor
};

// What lands when somebody strikes from near by. Its damage is that of a row of equipment.
struct Blow
{
    int reach = 0;       // world units
    int equipment = -1;  // -1: it does a fixed damage
    int fixedDamage = 0; // to soldiers
    DamageKind kind = DAMAGE_PLAIN;
    int equipmentToPeople = -1; // -1: they are not hurt
};

// Kinds of what spills.
struct GoreTypes
{
    int hit = 0;
    int fall = 0;
    int tornApart = 0;
};

// The room that a creature takes, and how it is aimed at.
struct CreatureBody
{
    int size = 1; // cells of a square that begins before its own
    int before = 0;
    uint8_t height = 0;         // of what is hit; 0: by its stance
    int aimHeight = 0;          // above its feet; 0: as for things
    int depth = 0;              // world units that it reaches towards whoever fires
    int offset = 0;             // world units in x and y from its sprite to its middle
    int pictureOffset = 0;      // the same to where it is drawn
    bool isAboveThings = false; // it steps over what is small
    int raised = 0;             // how much higher than a man's its eyes are
    bool isHuge = false;        // never missed, and in full view of nobody
};

// What every kind has, and what differs only by a word.
struct CreatureTable
{
    const char* className = "";
    const char* frameLists = "";
    std::array<const char*, 3> animationPaths{}; // by bank: what stands before an animation's name
    std::span<const AnimationInfo> animations{};
    bool isInSections = false; // their files are those of models with several parts
    Footprint footprint{};
    CreatureBody body{};
    int standingAnimation = 0;     // also in place of one whose file is missing
    int dyingAction = HUNTER_DIES; // the last one: nothing is played behind it
    int tornAnimation = -1;        // of those who leave a body even then
    bool choosesOnce = false;      // in a turn, and may then choose nothing
    int deploymentKind = POINT_BROOD;
    RouteMode routeMode = WALKS_EVERYWHERE;
    bool walks = true;
    bool climbs = true;
    bool flees = false;                     // from its target
    bool isHarmless = false;                // nobody fires at it
    std::span<const int> climbingActions{}; // on the way to stairs or a ladder
    std::span<const int> busyActions{};     // nobody sends it anywhere meanwhile
    int surerByCell = 0;                    // per cent, for each cell that the target is nearer than ten
    Blow blow{};
    GoreTypes gore{};
    std::span<const int> voices{}; // sounds
    bool callsOnItsWay = true;
    std::span<const int> hurtSounds{};
};

struct NewCreature
{
    int variant = 0;
    WorldPoint at{}; // a corner of a cell
    int behaviourMode = 0;
    bool isLeader = false; // of a group of cultists
};

// A soldier or another creature, as somebody who has just looked that way knows it.
struct Sighting
{
    int sprite = -1;
    int soldier = -1; // -1 for a creature
    int seen = 0;     // as CMonster::CanSeeCreature
    int distance = 0;
};

// A kind of creature: how its members look, what they do next and how they fight and die. There is one object
// of a kind, and it works on the records of all its members.
class CCreature
{
public:
    explicit CCreature(const CreatureTable& table);
    virtual ~CCreature() = default;
    CCreature(const CCreature&) = delete;
    CCreature& operator=(const CCreature&) = delete;

    bool HasFiles() const { return !m_FrameLists.empty(); }
    const CreatureTable& Table() const { return m_Table; }

    // Both fill in what their kind has and make the sprite. False when that cannot be.
    virtual bool Create(int record, const NewCreature& creature) = 0;
    virtual bool Revive(int record, const WorldPoint& at) = 0;

    // --- What others ask of it.
    virtual bool Notices(int record, const Sighting& sighting) const;
    virtual bool DropsTarget(int record) const;
    // Whether it goes to a place around its target's cell, which it may replace by a better one. The soldier
    // on that cell is -1 when somebody else is the target.
    virtual bool TakesPosition(int record, const MonsterGroup& group, int soldier, CellPoint& cell) const;
    virtual bool IsAllied(int record, bool attacking) const; // with the squad
    // What a new group's members are asked to be.
    virtual int ChooseVariant(const NewGroup& group) const;
    virtual void Attack(int record, int targetStance); // the shot leaves the barrel, or the claw arrives
    virtual bool Strikes(int record);                  // the blow lands; false beside whoever is in its reach
    // Somebody, a sprite, fires at it, perhaps behind its back.
    virtual void ReactToAttack(int record, int attacker, bool onlyIfSeen);
    virtual void TakeCoverFrom(int record, const CellPoint& threat, bool isBlast);
    virtual void GoToAlertPoint(int record); // AlertX has changed
    virtual void Alarm(int record);          // a mate has fallen, and nobody knows by whom
    // Whether it has to turn by an animation before it looks that way.
    virtual bool NeedsTurn(int record, int heading) const;

    // --- How it lives and dies.
    virtual void Wake(int record);
    void Update(int record); // its turn
    virtual bool IsAlive(int record) const;
    // Only while it is alive. False when it dies of it.
    virtual bool TakeDamage(int record, int damage, int kind, int attacker) = 0;
    // Out of play, with an animation of falling or in pieces with -1.
    virtual void Fall(int record, int animation, float heading);
    virtual void Stop(int record, bool clears) = 0;
    virtual void Stand(int record) = 0;

    // Null, with a report, for a number that the kind doesn't have.
    const AnimationSlot* SELECTANIMATION(int animation, int record);
    void PlayAnimation(int record, int animation); // at once

protected:
    static MonsterRecord& Record(int record);
    static int CurrentAnimation(int record);
    FrameScript FrameListOf(int animation) const;

    // Health and range of its kind, by the row of statistics in Weapon.
    static void TakeStatistics(MonsterRecord& creature);
    // The main sprite, in the middle of a cell, with the first model and the first of the next actions.
    bool MakeSprite(int record, const WorldPoint& corner, int spriteClass, int seenThroughWalls);
    static void FaceTarget(int record);
    // The middle of the target, and so many degrees below it.
    static void Aim(int record, float below = 0);
    // From its target, or from the place that its group guards.
    static int PursuitDistance(int record);
    static float DrawMiss(int record); // how many degrees a shot goes beside the target
    static void Queue(int record, int animation, int second = -1, int third = -1, int fourth = -1);
    static void FindNewPlace(int record); // around its target
    // To the place that it was given around its target. Later: no new way was needed, or found yet.
    static RouteAnswer SetOut(int record, int action);
    void Bleed(int record, int gore) const;
    static void Cry(int record, int sound);
    static void CryOfDeath(int record); // of people
    // The way that the last blow pushes it, or else the other one; -1 when there is room for neither, or it
    // climbs.
    int ChooseFall(int record, int ahead, int back) const;
    // By the last blow, which throws it over when there is room and the animation is not -1.
    void Die(int record, int fall, int attacker) const;
    // A shove kills whom it throws over, however strong he is. False without room ahead of him.
    bool ThrowOver(int record, int fall, int attacker) const;
    // It lies there for good: neither clicks nor shots find it.
    static void LeaveBody(int record);

    virtual int BankOf(int record) const;                  // of its animations
    virtual bool BeforeAnimation(int record);              // false ends the turn
    virtual FrameScript NextScriptOf(int animation) const; // when it follows another one
    virtual void Start(int record, int animation, FrameScript script);
    virtual int DefaultAnimation(int record) const;
    virtual bool ChooseNextActions(int record) = 0;  // false: it has still to choose
    virtual void WorkOutNextActions(int record) = 0; // in every turn

private:
    void WaitForCell(int record);
    bool PlayNext(int record); // false ends the turn

    const CreatureTable& m_Table;
    FrameLists m_FrameLists;                 // by animation
    std::vector<AnimationSlot> m_Animations; // by bank and animation
};
