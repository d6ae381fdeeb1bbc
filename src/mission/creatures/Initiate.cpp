/*
 * Drives a hunter that shoots with one or two guns, or strikes by hand when it has none. Create
 * and Revive both pass through MakeBody and Dress; after that WorkOutNextActions acts in each turn
 * and ChooseNextActions when an animation has ended. The latter leads armed ones to EngageTarget
 * and FireAt, and unarmed ones to StrikeAdjacentTarget. These only queue animations; the shot
 * itself is made in Attack, which tells its kind from the animation then playing. Variant decides
 * arms and side, and Frame tells whether a fight is free for a new decision.
 */
#include "mission/creatures/Initiate.h"

#include "campaign/GameState.h"
#include "campaign/ItemNumber.h"
#include "campaign/LevelType.h"
#include "campaign/MissionNumber.h"
#include "mission/creatures/CreatureClasses.h"
#include "mission/creatures/InitiateAnimations.h"
#include "mission/level/Level.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterGroup.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/ShotTable.h"
#include "mission/weapons/Shots.h"
#include "render/Sprite.h"
#include "services/Random.h"

#include <algorithm>
#include <cstdlib>

namespace
{

constexpr int STAIRS_UP = 9, STAIRS_DOWN = 13; // actions
constexpr int CLIMBING[] = {STAIRS_UP, STAIRS_DOWN};
constexpr int BUSY[] = {HUNTER_TURNS, HUNTER_DIES};
constexpr ClimbTable CLIMB{.stairsUp = STAIRS_UP};

// Zero means free to choose. StartBlow and BecomeIdle in the base class write a plain 0 to Frame,
// so DECIDES must keep that value.
constexpr int DECIDES = 0, LOBS = 23; // values of Frame
constexpr int SEEN_RED = 1;           // through walls

const CreatureTable& InitiateTable()
{
    static constexpr std::array VOICES = {33, 34, 35, 46, 47, 48, 49};
    static constexpr std::array CRIES = {39, 40, 41, 54, 55, 56, 57};
    static const CreatureTable TABLE{.className = "CInitiate",
        .frameLists = "Data/Animations/Frame Lists/Initiates.dat",
        .animationPaths = {"Data/Animations/Initiates/_iniarms_", "Data/Animations/Initiates/_inigun1_",
            "Data/Animations/Initiates/_inigun2_"},
        .animations = InitiateAnimations(),
        .body = CREATURE_BODIES[MONSTER_INITIATE],
        .standingAnimation = INITIATE_STAND,
        .routeMode = WALKS_TO_LADDER,
        .climbingActions = CLIMBING,
        .busyActions = BUSY,
        .surerByCell = 10,
        .blow = {.reach = 50,
            .equipment = GEAR_INITIATES_CLAW,
            .kind = DAMAGE_INITIATE_BLOW,
            .equipmentToPeople = GEAR_INITIATES_BITE},
        .gore = {.hit = 0, .fall = 0, .tornApart = 8},
        .voices = VOICES,
        .hurtSounds = CRIES};
    return TABLE;
}

} // namespace

CInitiate::CInitiate() : CHunter(InitiateTable(), CLIMB) {}

int CInitiate::ArmsOf(int variant)
{
    // Allied variants repeat the arms of the others from FIRST_INITIATE_ALLY on: that number
    // itself gives 0, the next 1. The result picks from LOOKS and FALLS, which hold three entries
    // each, so it must stay below 3.
    return variant % FIRST_INITIATE_ALLY;
}

int CInitiate::BankOf(int record) const
{
    return ArmsOf(Record(record).Variant);
}

bool CInitiate::IsAllied(int record, bool /*attacking*/) const
{
    return Record(record).Variant >= FIRST_INITIATE_ALLY;
}

int CInitiate::ChooseVariant(const NewGroup& group) const
{
    if (g_lpGameState->m_nMission == MISSION_RIPE_EGGS && group.trigger == 0)
        return INITIATE_UNARMED;
    // Six in ten ask for two guns, but Create draws anew for either armed variant, so the final
    // shares are set there.
    return GameRand() % 10 < 6 ? INITIATE_TWO_GUNS : INITIATE_ONE_GUN;
}

// --- Creation.

bool CInitiate::Create(int record, const NewCreature& request)
{
    MonsterRecord& creature = Record(record);
    // IsAllied below reads the variant from the record, so it has to be stored first.
    creature.Variant = request.variant;
    // Armed ones are mixed: two of ten have come without a gun all the same, and three have two.
    if (request.variant == INITIATE_ONE_GUN || request.variant == INITIATE_TWO_GUNS)
    {
        // Allied variants don't pass this test and keep their arms. Of the draws, 0 to 19 give no
        // gun, 20 to 69 one and 70 to 99 two.
        const int draw = GameRand() % 100;
        creature.Variant = draw < 20 ? INITIATE_UNARMED : draw < 70 ? INITIATE_ONE_GUN : INITIATE_TWO_GUNS;
    }
    // Allies wait outside the map until they are called.
    constexpr WorldPoint PARKED{16, 16, 16};
    WorldPoint at = IsAllied(record, false) ? PARKED : request.at;
    // Only hostile ones need room. The search comes before anything is made, so false leaves no
    // body behind.
    if (!IsAllied(record, false) && !g_lpMonster->FindStandingCellNear(at, Table().footprint))
        return false;
    creature.AnimationVariant = GameRand() % 3;
    return MakeBody(record, at);
}

bool CInitiate::Revive(int record, const WorldPoint& at)
{
    // The variant stays, so it rises with the same arms, but MakeBody draws a new skin along with
    // the new gait.
    Record(record).AnimationVariant = GameRand() % 3;
    return MakeBody(record, at);
}

void CInitiate::Dress(int record) const
{
    struct Look
    {
        const char* mesh;
        const char* skins;
        int skinCount;
        int statistics;
    };
    // The order is that of ArmsOf: no gun, one gun, two guns.
    constexpr std::array<Look, 3> LOOKS = {{{"Data/Models/initiate no gun.why", "initiate no gun/a", 21, 62},
        {"Data/Models/initiate one gun.why", "initiate One gun/gun", 18, 19},
        {"Data/Models/initiate two gun.why", "initiate Two gun/ini", 19, 19}}};
    MonsterRecord& creature = Record(record);
    const Look& look = LOOKS[ArmsOf(creature.Variant)];
    // Skins are numbered from 1: with 21 of them a draw of 20 gives "initiate no gun/a21".
    creature.SkinName = look.skins + std::to_string(1 + GameRand() % look.skinCount);
    creature.ModelParts[0] = g_lpDirect3D->LoadMeshRecord(look.mesh, 128, 64);
    creature.Weapon = look.statistics;
    TakeStatistics(creature);
}

bool CInitiate::MakeBody(int record, const WorldPoint& at)
{
    MonsterRecord& creature = Record(record);
    Dress(record);
    creature.CurrentAction = HUNTER_CREATED;
    creature.NextActions = Animations(INITIATE_STAND);
    return MakeSprite(record, at, EVENT_CLASS_CREATURE, SEEN_RED);
}

// --- Whom it hunts.

bool CInitiate::Notices(int record, const Sighting& sighting) const
{
    constexpr int UNKNOWN_SCENT = 5; // a suit
    const MonsterRecord& creature = Record(record);
    if (creature.FixedPosition)
        return false;
    if (sighting.soldier == -1)
    {
        int moving = 0, firing = 0;
        g_lpMonster->GetCreatureInfo(sighting.sprite, nullptr, &moving, &firing);
        return sighting.distance <= creature.AttackRange && (moving || firing);
    }
    const SoldierRecord& soldier = g_lpPlayerCharacter->Soldiers()[sighting.soldier];
    if (soldier.ArmourVariant == UNKNOWN_SCENT && g_lpGameState->m_nMission != MISSION_TRAINING)
        return false;
    // Firing gives a soldier away before cover or AttackRange is asked; only the distance from
    // SoldierThreat counts here.
    if (soldier.AnimFires && sighting.distance < CMonster::SoldierThreat(sighting.soldier))
        return true;
    return sighting.distance <= creature.AttackRange &&
           !g_lpMonster->SoldierStaysHidden(record, sighting.soldier) &&
           (soldier.AnimMoves || soldier.AnimFires);
}

bool CInitiate::DropsTarget(int record) const
{
    constexpr int FARTHEST = 1200;
    constexpr int MEMORY = 200, GUARDS_MEMORY = 100; // turns without a movement
    MonsterRecord& creature = Record(record);
    int moving = 0, firing = 0;
    if (!g_lpMonster->GetCreatureInfo(creature.TargetCreature, nullptr, &moving, &firing) ||
        PursuitDistance(record) > FARTHEST)
        return true;
    if (moving || firing)
    {
        creature.AttackMoveTimer = creature.GroupBehaviour == BEHAVIOUR_HOLD ? GUARDS_MEMORY : MEMORY;
        return false;
    }
    // The timer runs only while the target keeps still. Set to 200, it reaches 0 and drops the
    // target at the 200th such call; a guard's 100 last half as long. Although the method is
    // const, it changes the record.
    return --creature.AttackMoveTimer <= 0;
}

bool CInitiate::TakesPosition(int record, const MonsterGroup& /*group*/, int soldier, CellPoint& cell) const
{
    const MonsterRecord& creature = Record(record);
    // It moves on when the target has left the area its place was chosen for, or when the soldier
    // stands still. Without a soldier only the area counts.
    return !IsSameArea(creature, cell) ||
           (soldier != -1 && !g_lpPlayerCharacter->Soldiers()[soldier].AnimMoves);
}

// --- Halts and wounds.

void CInitiate::Stop(int record, bool clears)
{
    MonsterRecord& creature = Record(record);
    g_lpSprite->StopScript(creature.hSprite);
    creature.Frame = DECIDES;
    if (CurrentAnimation(record) != INITIATE_STAND)
        PlayAnimation(record, INITIATE_STAND);
    if (!clears)
        return;
    creature.CurrentAction = HUNTER_IDLE;
    g_lpMonster->ClearRoute(record, true);
}

void CInitiate::Stand(int record)
{
    g_lpSprite->StopScript(Record(record).hSprite);
    PlayAnimation(record, INITIATE_READY);
}

// The cold water below thin ice kills it.
bool CInitiate::BeforeAnimation(int record)
{
    const WorldPoint at = g_lpSprite->GetPosition(Record(record).hSprite);
    if (g_lpLevel->m_nLevelType != LEVEL_SOUTH_ICE ||
        g_lpZoneMap->grid.GetCellType(CellOf(at.x), CellOf(at.y), TruncatedLevel(at.z)) != CELL_OPEN)
        return true;
    // The amount is 0 because this kind kills by itself: TakeDamage brings health to -1 whatever
    // it was.
    g_lpMonster->TakeDamage(record, 0, DAMAGE_ICY_WATER, -1);
    return false;
}

bool CInitiate::TakeDamage(int record, int damage, int kind, int attacker)
{
    constexpr int TORN_ANYWAY = 20; // per cent
    MonsterRecord& creature = Record(record);
    if (kind == DAMAGE_STUNNING_GAS)
        return true;
    constexpr std::array FALLS = {INITIATE_FALL, INITIATE_FALL_WITH_GUN, INITIATE_FALL_WITH_GUNS};
    const int fall = FALLS[ArmsOf(creature.Variant)];
    // A shove costs no health; ThrowOver alone decides the answer, which is turned round here.
    if (kind == DAMAGE_SHOVE)
        return !ThrowOver(record, fall, attacker);

    const bool isDeadly = kind == DAMAGE_INITIATE_GAS || kind == DAMAGE_ICY_WATER;
    // For a deadly kind the amount is health plus one: 40 - 41 = -1, just below the zero that is
    // still alive.
    creature.Health -= isDeadly ? creature.Health + 1 : damage;
    if (creature.Health < 0)
    {
        // The draw is made only if the kind hasn't settled it, and then one in five is torn apart.
        // Die gets -1 in place of a fall animation.
        const bool isTorn = isDeadly || TearsApart(kind) || GameRand() % 100 < TORN_ANYWAY;
        Die(record, isTorn ? -1 : fall, attacker);
        return false;
    }
    g_lpMonster->PlayHurtSound(record);
    creature.LastHitTick = g_lpLocation->m_nMissionClock;
    creature.WasHit = 1;
    Bleed(record, Table().gore.hit);
    return true;
}

// --- In every turn.

int CInitiate::WalkAnimation(int record) const
{
    // The gait drawn at creation is 0 to 2, so three walks must follow one another from
    // INITIATE_SHAMBLE.
    return INITIATE_SHAMBLE + Record(record).AnimationVariant;
}

Flight CInitiate::StairsAnimations(int /*record*/, bool upward) const
{
    const int start = upward ? INITIATE_TO_STAIRS_UP : INITIATE_TO_STAIRS_DOWN;
    return {start, start + 1, start + 2, 1};
}

int CInitiate::ReadyAnimation(int /*record*/) const
{
    return INITIATE_READY;
}

int CInitiate::RiseAnimation() const
{
    return INITIATE_RISE;
}

void CInitiate::WorkOutNextActions(int record)
{
    if (StepClimb(record))
        return;
    MonsterRecord& creature = Record(record);
    switch (creature.CurrentAction)
    {
    // Fights are caught here because GoOn would turn them to idle. It keeps facing the target only
    // while free to decide; during a lob this leaves the heading alone.
    case HUNTER_FIGHTS:
        if (creature.Frame == DECIDES && creature.TargetCreature != -1)
            FaceTarget(record);
        return;
    default:
        GoOn(record);
    }
}

// --- When an animation has ended.

bool CInitiate::ChooseNextActions(int record)
{
    if (!BeginChoice(record))
        return true;
    MonsterRecord& creature = Record(record);
    switch (creature.CurrentAction)
    {
    case HUNTER_WALKS:
    case HUNTER_WALKS_TO_PLACE:
    case HUNTER_WALKS_TO_TARGET:
        ChooseOnRoute(record);
        return true;
    case HUNTER_CREATED:
    case HUNTER_IDLE:
        // Walking always answers true; the standing and fighting choices can answer false, when
        // the creature has died.
        return ChooseStanding(record);
    case HUNTER_FIGHTS:
        return ChooseInFight(record);
    default:
        return true;
    }
}

void CInitiate::ChooseOnRoute(int record)
{
    MonsterRecord& creature = Record(record);
    creature.PreviousAction = -1;
    // The walk is queued before the attack is tried, so a refusal by EngageTarget can leave it on
    // its way. Only an attack that has begun empties the route.
    QueueWalk(record);
    if (ArmsOf(creature.Variant) != INITIATE_UNARMED && !creature.FixedPosition && EngageTarget(record))
        creature.route.State = ROUTE_EMPTY;
}

bool CInitiate::ChooseStanding(int record)
{
    MonsterRecord& creature = Record(record);
    creature.PreviousAction = -1;
    const bool isArmed = ArmsOf(creature.Variant) != INITIATE_UNARMED;
    if (isArmed ? EngageTarget(record) : StrikeAdjacentTarget(record))
        return true;
    // It may be on its way to the target now.
    if (creature.CurrentAction != HUNTER_CREATED && creature.CurrentAction != HUNTER_IDLE)
        return true;
    Queue(record, INITIATE_STAND);
    return !DiesInWall(record);
}

bool CInitiate::ChooseInFight(int record)
{
    MonsterRecord& creature = Record(record);
    // A lob leaves LOBS in Frame, so it first takes a moment in the ready pose before it chooses
    // again.
    if (creature.Frame != DECIDES)
    {
        Queue(record, INITIATE_READY);
        creature.Frame = DECIDES;
        return true;
    }
    const bool isArmed = ArmsOf(creature.Variant) != INITIATE_UNARMED;
    if (isArmed ? EngageTarget(record) : StrikeAdjacentTarget(record))
        return true;
    if (creature.TargetCreature == -1)
    {
        BecomeIdle(record);
        return true;
    }
    // The two actions differ on arrival: HUNTER_WALKS_TO_TARGET ends in a fight,
    // HUNTER_WALKS_TO_PLACE in idleness, where ChooseStanding tries a blow.
    return PlanAgain(record, isArmed ? HUNTER_WALKS_TO_TARGET : HUNTER_WALKS_TO_PLACE);
}

// --- Its attacks.

bool CInitiate::EngageTarget(int record)
{
    constexpr int REACH = 385;
    MonsterRecord& creature = Record(record);
    // One time in four it has not understood yet.
    if (!HasLiveTarget(record) || !g_lpMonster->HasStandingRoom(record) || GameRand() % 4 == 2)
        return false;
    if (creature.PreviousAction == -1 && creature.CurrentAction != HUNTER_FIGHTS)
        creature.PreviousAction = creature.CurrentAction;
    creature.CurrentAction = HUNTER_FIGHTS;
    creature.ClassValue = DistanceBetweenSprites(creature.hSprite, creature.TargetCreature);
    // At 384 it tries to fire; from 385 on, or when neither a straight nor a lobbed shot fits, it
    // goes closer.
    if (creature.ClassValue < REACH && FireAt(record))
        return true;
    // This replaces the HUNTER_FIGHTS set above with walking or idleness, which ChooseStanding
    // looks at after the false.
    ComeIntoRange(record);
    return false;
}

bool CInitiate::FireAt(int record)
{
    MonsterRecord& creature = Record(record);
    FaceTarget(record);
    creature.Frame = DECIDES;
    if (g_lpMonster->HasLineOfFire(creature.hSprite, creature.TargetCreature, true))
    {
        if (ArmsOf(creature.Variant) == INITIATE_TWO_GUNS)
            Queue(record, INITIATE_FIRE_LEFT, INITIATE_FIRE_RIGHT, INITIATE_STAND, INITIATE_STAND);
        else
            Queue(record, INITIATE_FIRE_LEFT, INITIATE_STAND, INITIATE_STAND);
        return true;
    }
    // Over what hides the target.
    if (!g_lpWeaponSystem->SolveBallisticAim(g_lpSprite->GetPosition(creature.hSprite),
            g_lpSprite->GetPosition(creature.TargetCreature), g_lpSprite->Slot(creature.hSprite).heading,
            SHOT_LOBBED))
        return false;
    // The aim above only showed that a lob is possible; Attack works it out again when the shot
    // leaves, since the target may have moved.
    Queue(record, INITIATE_RAISE_TO_LOB, INITIATE_LOB, INITIATE_END_LOB);
    creature.Frame = LOBS;
    return true;
}

bool CInitiate::StrikeAdjacentTarget(int record)
{
    if (!StartBlow(record))
        return false;
    Queue(record, GameRand() % 2 == 1 ? INITIATE_STRIKE_RIGHT : INITIATE_STRIKE_LEFT);
    return true;
}

void CInitiate::Attack(int record, int targetStance)
{
    const MonsterRecord& creature = Record(record);
    const int target = creature.TargetCreature;
    const int animation = CurrentAnimation(record);
    CreaturesShot shot{.ammunition = GEAR_SPIT, .reachOfCell = 0};
    shot.heading = NormaliseHeading(AngleBetweenSprites(creature.hSprite, target) + DrawMiss(record));
    // The miss is part of the heading before the body turns, so body and shot point the same way.
    g_lpSprite->SetAngles(creature.hSprite, shot.heading, 0);
    if (animation == INITIATE_LOB)
    {
        const auto aim = g_lpWeaponSystem->SolveBallisticAim(g_lpSprite->GetPosition(creature.hSprite),
            g_lpSprite->GetPosition(target), shot.heading, SHOT_LOBBED);
        // No arc leads to the target now: no shot leaves, and ReactToAttack isn't called either.
        if (!aim)
            return;
        shot.type = SHOT_LOBBED;
        shot.elevation = aim->elevation;
        shot.speed = aim->speed;
    }
    else
    {
        constexpr int TOO_LOW = 10; // degrees
        shot.type = animation == INITIATE_FIRE_RIGHT ? 1 : 0;
        shot.elevation = ElevationToTarget(creature.hSprite, target, targetStance, 0);
        // Adds 0 to 9 whole degrees, so a direct shot goes at the worked-out elevation or higher,
        // never lower.
        shot.elevation += static_cast<float>(GameRand() % TOO_LOW);
    }
    g_lpMonster->FireCreaturesShot(record, shot);
    g_lpMonster->ReactToAttack(target, record);
}
