// The moves with which cultists fight.

#include "campaign/GameState.h"
#include "mission/creatures/Faithful.h"
#include "mission/creatures/FaithfulAnimations.h"
#include "mission/location/Location.h"
#include "mission/location/WallPoints.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterGroup.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/Placement.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/Shots.h"
#include "network/Network.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>
#include <utility>

namespace
{

// ReactUnderFire also uses this as the distance below which he may back off, and CrouchFire gives
// up below it.
constexpr int CLOSE = 120; // nobody crouches so near to the enemy
constexpr int FEW = 3;     // fewer soldiers are not worth a grenade

// What a gun in hand means for its bearer. The range is compared with distances between sprites
// and decides whether he shoots or has to come nearer.
struct GunUse
{
    int gun;
    int firing; // an animation
    int range;
};
constexpr std::array GUNS = {GunUse{GUN_RIFLE, FAITHFUL_FIRE, 384},
    GunUse{GUN_MACHINE_GUN, FAITHFUL_FIRE_MACHINE_GUN, 384}, GunUse{GUN_ROCKETS, FAITHFUL_FIRE_ROCKET, 384},
    GunUse{GUN_SHOTGUN, FAITHFUL_FIRE_SHOTGUN, 256}, GunUse{GUN_FLAMES, FAITHFUL_FIRE_FLAMES, 128}};

// A gun without a row gets a range of 256 and -1 for the firing animation, so the lookup itself
// cannot fail.
GunUse UseOf(int gun)
{
    const auto row = std::ranges::find(GUNS, gun, &GunUse::gun);
    return row == GUNS.end() ? GunUse{gun, -1, 256} : *row;
}

// Tells whether another member of his group is fighting and has a step from first to last, both
// included. Frame is compared only for those who fight, because the step numbers are read together
// with HUNTER_FIGHTS. Someone without a group has no mates.
bool HasMateInStep(int record, int first, int last)
{
    const MonsterGroup* const group = g_lpMonster->FindGroupOfMonster(record);
    return group && std::ranges::any_of(group->Members,
                        [&](const GroupMember& member)
                        {
                            // Empty places in the group hold -1 and must be skipped before the
                            // number is used as an index.
                            if (member.Record == -1 || member.Record == record)
                                return false;
                            const MonsterRecord& mate = g_lpMonster->m_Records[member.Record];
                            return mate.CurrentAction == HUNTER_FIGHTS && mate.Frame >= first &&
                                   mate.Frame <= last;
                        });
}

bool IsMoving(int sprite)
{
    // Starts at 0, so a sprite for which nothing is filled in counts as standing still.
    int moving = 0;
    g_lpMonster->GetCreatureInfo(sprite, nullptr, &moving);
    return moving != 0;
}

} // namespace

// Goes by the gun in hand, so the range changes as soon as he swaps guns: with flames it is 128,
// with a rifle 384.
int CFaithful::GunRange(const MonsterRecord& creature)
{
    return UseOf(creature.GunModelKind).range;
}

int CFaithful::FiringAnimation(const MonsterRecord& creature)
{
    return creature.Variant == FAITHFUL_LEADER && creature.GunModelKind == GUN_MACHINE_GUN
               ? FAITHFUL_FIRE_LEADERS_GUN
               : UseOf(creature.GunModelKind).firing;
}

// One decision of a cultist who has a target. It returns true when he has begun something against
// the target or runs from a weapon, and false when he cannot act now or still has to come into
// range. The order is avoiding weapons, then attacking, then shooting at a car, then moving
// nearer.
bool CFaithful::EngageTarget(int record)
{
    MonsterRecord& creature = Record(record);
    if (!HasLiveTarget(record))
        return false;
    // A change of guns has to run to its end; a new decision here would overwrite the step that
    // goes with it.
    if (!g_lpMonster->HasStandingRoom(record) || CurrentAnimation(record) == FAITHFUL_CHANGE_GUN ||
        creature.Frame == STEP_PUTS_HEAVY_GUN_AWAY)
        return false;
    if (creature.CurrentAction != HUNTER_FIGHTS)
    {
        // Only an empty place is filled, so an action remembered earlier is not replaced by a
        // later one.
        if (creature.PreviousAction == -1)
            creature.PreviousAction = creature.CurrentAction;
        creature.Frame = STEP_DECIDES; // whatever it was looking for
    }
    creature.CurrentAction = HUNTER_FIGHTS;
    if (HasToAvoidWeapon(record))
        return true;
    // From here on ClassValue is the distance to the target. AttackInReach and ReactUnderFire read
    // it instead of measuring again, so it has to be set before they are called.
    creature.ClassValue = DistanceBetweenSprites(creature.hSprite, creature.TargetCreature);
    const bool isLeader = creature.AltGunModelKind != GUN_NONE;
    if (creature.ClassValue <= GunRange(creature) &&
        g_lpMonster->HasLineOfFire(creature.hSprite, creature.TargetCreature, isLeader))
        return AttackInReach(record);
    // Reached without a line of fire to the soldier himself: the car beside him may still be in
    // sight.
    if (creature.ClassValue <= GunRange(creature) && ShootNearSoldier(record))
        return true;
    ComeIntoRange(record);
    return false;
}

// True when he runs from one that he has just seen.
bool CFaithful::HasToAvoidWeapon(int record)
{
    // A reference, so the comparison at the end sees what the alert has changed in this record.
    const MonsterRecord& creature = Record(record);
    const WorldPoint from = g_lpSprite->GetPosition(creature.hSprite);
    // The alert gives no answer that is used here. Whether he ran is read from his step, before
    // against after, so someone who was already running yields false and EngageTarget goes on with
    // him.
    const bool ranBefore = creature.Frame == STEP_RUNS_TO_COVER;
    for (const CellPoint& marker : CMonster::ListAlertMarkers())
        if (const WorldPoint at = FloorCentre(marker);
            DistanceBetweenPoints(from, at) <= GunRange(creature) && g_lpMonster->TraceToTarget(at, record))
            g_lpMonster->AlertFaithfulGroup(record, marker);
    return !ranBefore && creature.Frame == STEP_RUNS_TO_COVER;
}

// A NearCar.x of -1 means that there is no car. In that case the trace is skipped and end stays as
// it was, so read end only after true.
bool CFaithful::SeesCarOf(int record, const SoldierRecord& soldier, WorldPoint* end)
{
    return soldier.NearCar.x != -1 && g_lpMonster->TraceToTarget(CellCorner(soldier.NearCar), record, end);
}

// When it bursts, whoever takes cover behind it is hurt.
bool CFaithful::ShootNearSoldier(int record)
{
    constexpr int TOO_CLOSE = 51;
    MonsterRecord& creature = Record(record);
    const int soldier = g_lpPlayerCharacter->FindBySprite(creature.TargetCreature);
    // The index is checked before the soldier's record is fetched. Up to the last of these tests
    // nothing about the creature changes, so after false the caller can try something else.
    if (g_lpGameState->m_nMission == MISSION_CARS || creature.TargetKind != CREATURE_TARGET_SOLDIER ||
        soldier == -1)
        return false;
    const SoldierRecord& target = g_lpPlayerCharacter->Soldiers()[soldier];
    const WorldPoint from = g_lpSprite->GetPosition(creature.hSprite);
    WorldPoint end;
    // The distance is measured to the point where the line of sight ended, not to the corner of
    // the car's cell.
    if (!SeesCarOf(record, target, &end) || DistanceBetweenPoints(from, end) < TOO_CLOSE)
        return false;
    if (creature.MovingAnimation)
        Stand(record);
    Queue(record, ReadyAnimation(record));
    // Attack recognises the shot at the car by this step and then looks for the car again itself.
    creature.Frame = STEP_SHOOTS_AT_CAR;
    const WorldPoint car = CellCorner(target.NearCar);
    // AttackInReach has turned him to the soldier, so he must be turned to the car here.
    g_lpSprite->SetAngles(creature.hSprite, AngleBetweenPoints(from, car), 0);
    return true;
}

// Tries the choices in a fixed order and leaves at the first that works: the car beside the
// soldier, a grenade at the alert point, cover or a crouch, a grenade at the target, the heavy
// gun, and last the gun in hand. As the last one is not refused, the answer is true in every case.
bool CFaithful::AttackInReach(int record)
{
    constexpr int HEAVY_PAUSE = 200; // turns
    MonsterRecord& creature = Record(record);
    FaceTarget(record);
    if (ShootNearSoldier(record))
        return true;

    constexpr int NEAREST = 97, FARTHEST = 320;
    const WorldPoint alert = FloorCentre({creature.AlertX, creature.AlertY, creature.AlertZ});
    const int distance = DistanceBetweenPoints(g_lpSprite->GetPosition(creature.hSprite), alert);
    // The draw stands first, so a random number is used up on every pass, whatever the other tests
    // say. The distance may be 97 but not 320.
    if (GameRand() % 2 == 1 && creature.AlertFlag && distance >= NEAREST && distance < FARTHEST &&
        ThrowAt(record, alert))
        return true;
    FaceTarget(record);
    if (ReactUnderFire(record))
        return true;

    const bool isParty = CMonster::CountSoldierTeam(creature.TargetCreature) >= FEW;
    // Against three or more soldiers he throws in one case of three, otherwise in one of fifty. A
    // draw of 5 leaves 2 when divided by 3 and means a throw against a team, but leaves 5 when
    // divided by 50 and means none against a single soldier.
    if (GameRand() % (isParty ? 3 : 50) == 2 && creature.Stance == STANCE_STAND &&
        ThrowAt(record, g_lpSprite->GetPosition(creature.TargetCreature)))
        return true;

    const int now = static_cast<int>(g_nTickCounter);
    const int heavy = creature.AltGunModelKind;
    // The odds are one in two against a team and one in fifty otherwise. The range tested is that
    // of the heavy gun, not of the one in hand: with flames a target at 200 is too far. A timer of
    // -1 means no use so far; after one at tick 1000 the next can come at 1200.
    if (GameRand() % (isParty ? 2 : 50) == 1 && heavy != GUN_NONE && creature.GunModelKind != heavy &&
        creature.ClassValue <= UseOf(heavy).range &&
        (creature.AttackMoveTimer == -1 || now - creature.AttackMoveTimer >= HEAVY_PAUSE))
    {
        creature.AttackMoveTimer = now;
        // The gun changes before the animation plays, so GunRange answers for the heavy gun at
        // once.
        creature.GunModelKind = heavy;
        creature.Frame = STEP_FIRES_HEAVY_GUN;
        Queue(record, FAITHFUL_CHANGE_GUN, UseOf(heavy).firing);
        return true;
    }
    FireAtTarget(record);
    return true;
}

// Prepares a throw; the grenade itself leaves later, in Attack. False means that he has none, that
// the mission rules it out or that no flight path reaches the point. Nothing has been changed
// then, and the caller goes on to its next choice.
bool CFaithful::ThrowAt(int record, const WorldPoint& to)
{
    constexpr int GRENADE = 6;
    MonsterRecord& creature = Record(record);
    if (!creature.CarriesGrenades || g_lpGameState->m_nMission == MISSION_CARS)
        return false;
    const WorldPoint from = g_lpSprite->GetPosition(creature.hSprite);
    const float heading = AngleBetweenPoints(from, to);
    const auto aim = g_lpWeaponSystem->SolveBallisticAim(from, to, heading, GRENADE);
    if (!aim)
        return false;
    // Attack reads this point back when the throwing animation is current, so the aim must be kept
    // in the record until then.
    creature.AimX = to.x;
    creature.AimY = to.y;
    creature.AimZ = to.z;
    creature.AimElevation = aim->elevation;
    creature.AimSpeed = aim->speed;
    creature.AimHeading = heading;
    creature.Frame = STEP_THROWS;
    g_lpSprite->SetAngles(creature.hSprite, heading, 0);
    Queue(record, FAITHFUL_SLING, FAITHFUL_THROW, FAITHFUL_UNSLING);
    return true;
}

void CFaithful::FireAtTarget(int record)
{
    MonsterRecord& creature = Record(record);
    // With rockets in hand no further shot is queued. He goes back to his base gun, and the step
    // keeps EngageTarget from interfering meanwhile.
    if (creature.GunModelKind == GUN_ROCKETS)
    {
        creature.GunModelKind = creature.BaseGunModelKind;
        creature.Frame = STEP_PUTS_HEAVY_GUN_AWAY;
        Queue(record, FAITHFUL_CHANGE_GUN);
    }
    else
        Queue(record, FiringAnimation(creature));
    g_lpMonster->ReactToAttack(creature.TargetCreature, record);
}

bool CFaithful::StrikeAdjacentTarget(int record)
{
    constexpr int LEFT_HAND = 1;
    const MonsterRecord& creature = Record(record);
    // StartBlow decides whether a blow is possible at all; without its consent nothing is queued.
    if (!StartBlow(record))
        return false;
    // A fighter punches with either hand by chance, while the others swing with the hand that
    // holds the gun.
    if (creature.Variant == FAITHFUL_FIGHTER)
        Queue(record, GameRand() % 2 == 1 ? FAITHFUL_PUNCH_RIGHT : FAITHFUL_PUNCH_LEFT);
    else
        Queue(record, creature.GunAttachment == LEFT_HAND ? FAITHFUL_SWING_LEFT : FAITHFUL_SWING_RIGHT);
    return true;
}

// --- Under fire.

bool CFaithful::ReactUnderFire(int record)
{
    constexpr int CROUCHING_PAUSE = 10; // steps of the clock
    MonsterRecord& creature = Record(record);
    // Both answers, cover and crouching, are meant for a target that stands still.
    if (IsMoving(creature.TargetCreature))
        return false;
    bool isCovered = HasMateInStep(record, STEP_RUNS_TO_COVER, STEP_FIRED_RUNNING + 1);
    bool seeksCover = false;
    if (creature.WasHit)
    {
        // A hit is used up here, so it prompts one search for cover and not one on every pass. A
        // leader seeks cover after each hit, the others after every second one on average.
        creature.WasHit = 0;
        seeksCover = GameRand() % 2 == 1 || creature.Variant == FAITHFUL_LEADER;
        isCovered = false;
    }
    const bool isClose = creature.ClassValue < CLOSE;
    // Near the enemy he backs off in three cases of five, even when he was not hit. The number is
    // drawn only when he is near.
    const bool backsOff = isClose && GameRand() % 5 < 3;
    // SeekCover comes last because it already sets him going; the cheaper tests must have passed
    // before.
    if ((backsOff || (seeksCover && !isCovered)) && SeekCover(record, CellOfSprite(creature.TargetCreature)))
    {
        HurryToCover(record);
        Queue(record, ChooseRunAnimation(record));
        return true;
    }
    const int clock = g_lpLocation->m_nMissionClock;
    // Crouching needs some distance, ten steps of the clock since the last time and no mate who is
    // down already, so a group does not crouch all at once. Leaders, heavy gunners and whoever
    // owns a second gun stay on their feet.
    if (isClose || clock - creature.ActionTick < CROUCHING_PAUSE || creature.Variant == FAITHFUL_LEADER ||
        creature.Variant == FAITHFUL_HEAVY_GUNNER || creature.AltGunModelKind != GUN_NONE ||
        HasMateInStep(record, STEP_CROUCHES, STEP_CROUCHES))
        return false;
    Queue(record, FAITHFUL_CROUCH);
    // CrouchFire measures his patience from this moment.
    creature.ActionTick = clock;
    creature.Frame = STEP_CROUCHES;
    return true;
}

// Fires once more from the crouch. False means that the position no longer suits: the target is
// dead, moves, has come near or stands more than five degrees off his heading, or he has lost
// patience.
bool CFaithful::CrouchFire(int record)
{
    constexpr int PATIENCE = 4; // steps of the clock
    constexpr float STRAIGHT = 5;
    MonsterRecord& creature = Record(record);
    const int target = creature.TargetCreature;
    if (!g_lpMonster->IsCreatureAlive(target) || IsMoving(target))
        return false;
    creature.ClassValue = DistanceBetweenSprites(creature.hSprite, target);
    const float heading = g_lpSprite->Slot(creature.hSprite).heading;
    if (creature.ClassValue < CLOSE ||
        HeadingDifference(AngleBetweenSprites(creature.hSprite, target), heading) > STRAIGHT)
        return false;
    // If he went down at 100, this can end it from 105 on, in two cases of five at each call.
    // Before that no number is drawn.
    if (g_lpLocation->m_nMissionClock - creature.ActionTick > PATIENCE && GameRand() % 5 < 2)
        return false;
    // The two variants with a firing animation for the crouch.
    if (creature.Variant != FAITHFUL_RIFLEMAN && creature.Variant != FAITHFUL_GUNNER)
        return false;
    Queue(record,
        creature.Variant == FAITHFUL_RIFLEMAN ? FAITHFUL_FIRE_CROUCHING : FAITHFUL_FIRE_SHOTGUN_CROUCHING);
    g_lpMonster->ReactToAttack(target, record);
    return true;
}

bool CFaithful::Evade(int record)
{
    constexpr int TOO_CLOSE = 96;
    constexpr std::array STEPS = {FAITHFUL_STEP_AHEAD, FAITHFUL_STEP_LEFT, FAITHFUL_STEP_RIGHT};
    const MonsterRecord& creature = Record(record);
    FaceTarget(record);
    // Near the enemy the step back is the single choice. If there is no room for it, he does not
    // try another direction.
    if (DistanceBetweenSprites(creature.hSprite, creature.TargetCreature) < TOO_CLOSE)
        return Dodge(record, FAITHFUL_STEP_BACK);
    return Dodge(record, STEPS[GameRand() % STEPS.size()]);
}

// Makes one evasive step, given as its unarmed animation. It needs a standing creature and free
// floor for the whole length, which is a little shorter for the step back.
bool CFaithful::Dodge(int record, int step)
{
    const MonsterRecord& creature = Record(record);
    const int length = step == FAITHFUL_STEP_BACK ? 24 : 28;
    if (creature.Stance != STANCE_STAND || !HasRoomToStep(record, step, length))
        return false;
    // An armed creature adds one, since the table has the armed form of a step in the next row, as
    // 44 and 45 for the step to the left.
    Queue(record, step + IsArmed(creature));
    return true;
}

bool CFaithful::HasRoomToStep(int record, int step, int length) const
{
    // The direction follows from the order of the animation numbers: left, right, ahead, back.
    // Renumbering the steps would make him test the floor on the wrong side. The armed form of a
    // step falls into the same span as the unarmed one.
    const float turn = step < FAITHFUL_STEP_RIGHT   ? -90.0F
                       : step < FAITHFUL_STEP_AHEAD ? 90.0F
                       : step < FAITHFUL_STEP_BACK  ? 0.0F
                                                    : 180.0F;
    const float heading = NormaliseHeading(g_lpSprite->Slot(Record(record).hSprite).heading + turn);
    return g_lpMonster->HasRoomToFlyBack(record, heading, length, Table().footprint.height);
}

// --- To other places.

bool CFaithful::SeekCover(int record, const CellPoint& threat)
{
    constexpr int MOST = 10;
    constexpr int FARTHEST = 544;
    MonsterRecord& creature = Record(record);
    if (creature.Frame == STEP_RUNS_TO_COVER)
        return false;
    // Stays in force until the method returns, so it covers the search for points as well as the
    // setting out.
    const GameRandScope scope(g_nLastPostedSeed);
    const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
    // The place he chose last time is passed over, so he does not pick the same one twice running.
    const CellPoint last{creature.RecentX[0], creature.RecentY[0], creature.RecentZ[0]};
    const std::vector<CellPoint> places =
        g_lpLocation->m_WallPoints.FindPointsTowards(CellOfSprite(creature.hSprite), threat, MOST);
    // Takes the first place that fits, so the order in which the points are found decides, not a
    // comparison of distances.
    const auto place = std::ranges::find_if(places,
        [&](const CellPoint& cell)
        {
            const WorldPoint centre = FloorCentre(cell);
            return cell != last && DistanceBetweenPoints(at, centre) < FARTHEST &&
                   g_lpMonster->FindCellOccupant(cell, record) == -1;
        });
    if (place == places.end())
        return false;

    // The place is noted before the way to it is known. If the way fails, the next search passes
    // over it.
    creature.AttackX = creature.RecentX[0] = place->x;
    creature.AttackY = creature.RecentY[0] = place->y;
    creature.AttackZ = creature.RecentZ[0] = place->z;
    // GoToAttackPosition also answers true without a route, so an empty route with a cleared goal
    // has to be caught here.
    if (!GoToAttackPosition(record, HUNTER_FIGHTS) ||
        (creature.route.State == ROUTE_EMPTY && creature.AttackX == -1))
        return false;
    // Set only now, because this step blocks further searches and tells HasToAvoidWeapon that he
    // ran.
    creature.Frame = STEP_RUNS_TO_COVER;
    creature.TargetCellX = threat.x;
    creature.TargetCellY = threat.y;
    creature.TargetCellZ = threat.z;
    creature.ShotCount = 0;
    Queue(record, ReadyAnimation(record));
    return true;
}

void CFaithful::HurryToCover(int record)
{
    const MonsterRecord& creature = Record(record);
    // Without a finished route he would run on the spot, and an animation of rising is left to
    // end.
    if (creature.route.State != ROUTE_READY || CurrentAnimation(record) == FAITHFUL_RISE)
        return;
    if (creature.Stance == STANCE_CROUCH)
        RiseAtOnce(record);
    else
        PlayAnimation(record, ChooseRunAnimation(record));
}

void CFaithful::TakeCoverFrom(int record, const CellPoint& threat, bool isBlast)
{
    MonsterRecord& creature = Record(record);
    // A blast does not drive away someone who is shooting at a car or an object.
    if (!IsAlive(record) || !g_lpMonster->HasStandingRoom(record) ||
        (isBlast && (creature.Frame == STEP_SHOOTS_AT_CAR || creature.Frame == STEP_SHOOTS_AT_OBJECT)))
        return;
    if (SeekCover(record, threat))
    {
        creature.CurrentAction = HUNTER_FIGHTS;
        HurryToCover(record);
        creature.NextActions = NO_ACTIONS;
    }
}

// The alert point is what he hides from, not where he goes: it is handed to SeekCover as the
// threat. Creatures that neither fight nor walk to a target are left alone.
void CFaithful::GoToAlertPoint(int record)
{
    MonsterRecord& creature = Record(record);
    if (g_lpMonster->HasStandingRoom(record) && creature.TargetCreature != -1 &&
        (creature.CurrentAction == HUNTER_WALKS_TO_TARGET || creature.CurrentAction == HUNTER_FIGHTS) &&
        SeekCover(record, {creature.AlertX, creature.AlertY, creature.AlertZ}))
        creature.CurrentAction = HUNTER_FIGHTS;
}

// It hurries from now on; whoever walks looks around first.
void CFaithful::Alarm(int record)
{
    constexpr int HURRIES = 2;
    MonsterRecord& creature = Record(record);
    creature.LookAroundChance = 100;
    creature.BehaviourMode = HURRIES;
    // The new mode applies to everybody, but only those on a walk are stopped.
    if (creature.CurrentAction != HUNTER_WALKS && creature.CurrentAction != HUNTER_WALKS_TO_PLACE)
        return;
    g_lpMonster->StandMonster(record);
    creature.Frame = STEP_LOOKS_AROUND;
}

// Sets him on his way for the given action and starts a fitting animation. True does not promise a
// route: it is also the answer while he prays or handles a grenade, and when no way was found but
// he is not dying.
bool CFaithful::GoToAttackPosition(int record, int action)
{
    constexpr std::array UNINTERRUPTED = {
        FAITHFUL_END_PRAYER, FAITHFUL_UNSLING, FAITHFUL_SLING, FAITHFUL_THROW};
    // In these animations the new route is enough; starting another would make him jerk.
    constexpr std::array UNDER_WAY = {FAITHFUL_JOG, FAITHFUL_JOG_ARMED, FAITHFUL_RUN, FAITHFUL_RUN_ARMED,
        FAITHFUL_CHANGE_GUN, FAITHFUL_READY, FAITHFUL_READY_ARMED, FAITHFUL_SLOW_DOWN,
        FAITHFUL_SLOW_DOWN_ARMED, FAITHFUL_WALK, FAITHFUL_WALK_ARMED, FAITHFUL_RISE};
    MonsterRecord& creature = Record(record);
    const int animation = CurrentAnimation(record);
    if (creature.CurrentAction == FAITHFUL_PRAYS ||
        std::ranges::find(UNINTERRUPTED, animation) != UNINTERRUPTED.end())
        return true;
    const RouteAnswer answer = SetOut(record, action);
    if (answer == RouteAnswer::None)
        return creature.CurrentAction != HUNTER_DIES;
    // With Later no animation starts yet, since there is no route to follow.
    if (answer == RouteAnswer::Later || std::ranges::find(UNDER_WAY, animation) != UNDER_WAY.end())
        return true;
    const bool runs = action != HUNTER_WALKS_TO_PLACE;
    // Nobody runs with rockets in hand. Changing back to the base gun is played in place of the
    // run.
    if (runs && creature.GunModelKind == GUN_ROCKETS)
    {
        creature.GunModelKind = creature.BaseGunModelKind;
        PlayAnimation(record, FAITHFUL_CHANGE_GUN);
    }
    else if (creature.Stance == STANCE_CROUCH)
        RiseAtOnce(record);
    else
        PlayAnimation(record, runs ? ChooseRunAnimation(record) : WalkAnimation(record));
    creature.NextActions = NO_ACTIONS;
    return true;
}

void CFaithful::ApproachTargetObject(int record)
{
    MonsterRecord& creature = Record(record);
    const int object = ObjectOf(creature);
    // The object is gone, so the reference to it is given up before the other tests can return.
    if (object == -1)
        creature.TargetObject = -1;
    if (object == -1 || !g_lpMonster->HasStandingRoom(record) ||
        DistanceBetweenSprites(creature.hSprite, object) > GunRange(creature))
        return;
    const WorldPoint aim = g_lpSprite->GetPosition(object);
    const TraceResult line =
        TraceLine(*g_lpZoneMap, EyeOf(creature.hSprite, creature.Stance), aim, creature.hSprite);
    // The line may end up to one cell from the object and still counts as sight of it. If it ends
    // farther off, something is in the way and he keeps his route.
    if (!IsWithinCells(line.end, aim, 1))
        return;
    g_lpMonster->ClearRoute(record, true);
    Stand(record);
    creature.CurrentAction = HUNTER_FIGHTS;
    // Attack chooses the object over TargetCreature by this step, which counts only together with
    // HUNTER_FIGHTS.
    creature.Frame = STEP_SHOOTS_AT_OBJECT;
}

// One in four looks up when a shot falls near by, and every second one once their totem is hit.
bool CFaithful::InterruptPrayer(int record)
{
    constexpr int EARSHOT = 320;
    MonsterRecord& creature = Record(record);
    if (g_lpGameState->m_nMission != MISSION_TOTEM)
        return false;
    // A shot counts when the soldier is in play, fires within 320 and is not marked as an unseen
    // attacker.
    const auto isHeard = [&](const SoldierRecord& soldier)
    {
        return soldier.IsInPlay() && soldier.hSprite != -1 && soldier.AnimFires && !soldier.UnseenAttacker &&
               DistanceBetweenSprites(soldier.hSprite, creature.hSprite) < EARSHOT;
    };
    // Drawn from 0 to 99 before the state of the totem is looked at. With the totem hit, 51 to 99
    // end the prayer and no shot need be heard; otherwise 0 to 24 do, and only if a shot is heard.
    const int draw = GameRand() % 100;
    if (IsTotemHit()
            ? draw <= 50
            : draw >= 25 || std::ranges::none_of(std::as_const(*g_lpPlayerCharacter).Soldiers(), isHeard))
        return false;
    Queue(record, FAITHFUL_END_PRAYER, FAITHFUL_UNSLING);
    creature.Frame = STEP_ENDS_PRAYER;
    return true;
}
