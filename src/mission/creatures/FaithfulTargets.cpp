// Whom cultists notice, and what their weapons do.

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "campaign/ItemNumber.h"
#include "devices/SoundEffects.h"
#include "mission/creatures/Faithful.h"
#include "mission/creatures/FaithfulAnimations.h"
#include "mission/level/Cars.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterGroup.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/ShotTable.h"
#include "mission/weapons/Shots.h"
#include "render/Sprite.h"
#include "services/Random.h"
#include "services/Trigonometry.h"

#include <algorithm>
#include <cstdlib>

bool CFaithful::IsAllied(int record, bool /*attacking*/) const
{
    return Record(record).Variant == FAITHFUL_ALLY;
}

// Keeps the led variant for groups of this type and turns any other request into 0.
int CFaithful::ChooseVariant(const NewGroup& group) const
{
    return group.type == MONSTER_FAITHFUL && group.variant == LED_VARIANT ? LED_VARIANT : 0;
}

// The totem is the first vehicle in the progress of the mission. The list is tested for being
// empty before its front is read.
bool CFaithful::IsTotemHit()
{
    const std::vector<VehicleRecord>& vehicles = Progress().vehicles;
    return g_lpGameState->m_nMission == MISSION_TOTEM && !vehicles.empty() &&
           vehicles.front().state != VehicleRecord::INTACT;
}

// Decides whether a creature becomes aware of somebody. Soldiers and other creatures follow
// different rules, and for both a shot can be noticed without being in view.
bool CFaithful::Notices(int record, const Sighting& sighting) const
{
    constexpr int CLEARLY = 2;
    constexpr float VIEW_HALF_ANGLE = 30;
    const MonsterRecord& creature = Record(record);
    const bool prays = creature.CurrentAction == FAITHFUL_PRAYS;
    // Prayer cuts the range to a quarter: 400 becomes 100.
    const int range = prays ? creature.AttackRange / 4 : creature.AttackRange;
    // Kept as a function so that the view is tested only when the cheaper conditions have not
    // settled the matter.
    const auto isInView = [&]
    { return CMonster::CreatureInViewCone(creature.hSprite, sighting.sprite, VIEW_HALF_ANGLE); };

    if (sighting.soldier == -1)
    {
        int moving = 0;
        int firing = 0;
        g_lpMonster->GetCreatureInfo(sighting.sprite, nullptr, &moving, &firing);
        // Another creature that fires is noticed at any distance. Within range a moving one is
        // noticed without being seen, while one standing still must be in view with a free line of
        // fire.
        return firing ||
               (sighting.distance <= range &&
                   (moving || (isInView() && g_lpMonster->HasLineOfFire(creature.hSprite, sighting.sprite))));
    }
    const SoldierRecord& soldier = g_lpPlayerCharacter->Soldiers()[sighting.soldier];
    // Comes before the range test, so a shot also reaches someone who prays, as far as the threat
    // of that soldier extends.
    if (soldier.AnimFires && !soldier.UnseenAttacker &&
        sighting.distance < CMonster::SoldierThreat(sighting.soldier))
        return true;
    // One in four of those praying looks up once the totem is hit, and then has the full range for
    // this sighting.
    const bool looksUp = prays && IsTotemHit() && GameRand() % 4 == 2;
    if (sighting.distance > (looksUp ? creature.AttackRange : range) || sighting.seen != CLEARLY)
        return false;
    // Outside the view a soldier is noticed only while moving, and only if he does not stay
    // hidden.
    return isInView() || (soldier.AnimMoves && !g_lpMonster->SoldierStaysHidden(record, sighting.soldier) &&
                             g_lpMonster->SoldierIsNoticed(record, sighting.soldier));
}

// Whether anybody of the group sees the soldier whom all of them are after.
static bool IsSeenByGroup(int sprite, const MonsterGroup& group)
{
    const int soldier = g_lpPlayerCharacter->FindBySprite(sprite);
    return std::ranges::any_of(group.Members,
        [&](const GroupMember& member)
        {
            // A member counts only if this sprite is its own target too. The creature that asks is
            // a member itself, so its own sight is enough.
            return member.Record != -1 && g_lpMonster->m_Records[member.Record].TargetCreature == sprite &&
                   CMonster::SoldierListHasCreature(member.Record, soldier);
        });
}

// A dead target, or one farther than 800, is given up at once. A living one nearer by is kept if
// it is no soldier, and also while the creature moves or has a route, so it is not forgotten on
// the way.
bool CFaithful::DropsTarget(int record) const
{
    constexpr int FARTHEST = 800;
    const MonsterRecord& creature = Record(record);
    const int target = creature.TargetCreature;
    if (!g_lpMonster->IsCreatureAlive(target) || DistanceBetweenSprites(creature.hSprite, target) > FARTHEST)
        return true;
    if (g_lpPlayerCharacter->FindBySprite(target) == -1 || creature.MovingAnimation ||
        creature.route.State != ROUTE_EMPTY)
        return false;
    const MonsterGroup* const group = g_lpMonster->FindGroupOfMonster(record);
    // Someone without a group keeps his target here.
    return group && !IsSeenByGroup(target, *group);
}

bool CFaithful::TakesPosition(int record, const MonsterGroup& group, int soldier, CellPoint& cell) const
{
    // Steps that must run to their end; sending him elsewhere would break off a throw, a change of
    // guns or a run to cover.
    constexpr std::array BUSY = {STEP_RUNS_TO_COVER, STEP_LOST_TARGET, STEP_FIRED_RUNNING, STEP_CROUCHES,
        STEP_FIRES_HEAVY_GUN, STEP_PUTS_HEAVY_GUN_AWAY, STEP_THROWS};
    const MonsterRecord& creature = Record(record);
    const int action = creature.CurrentAction;
    if (action == HUNTER_DIES || action == FAITHFUL_PRAYS || g_lpMonster->IsOnStairsOrLadder(record) ||
        (action == HUNTER_FIGHTS && std::ranges::find(BUSY, creature.Frame) != BUSY.end()))
        return false;
    const bool isSameArea = IsSameArea(creature, cell);
    if (soldier == -1)
        return !isSameArea;
    // A soldier moving about within the same area is no reason to change place, and nobody is sent
    // after one whom the whole group has lost from sight.
    return !(g_lpPlayerCharacter->Soldiers()[soldier].AnimMoves && isSameArea) &&
           IsSeenByGroup(creature.TargetCreature, group);
}

// --- The shot leaves.

static int BulletDamage(const MonsterRecord& creature)
{
    // Damage goes by the variant, not by the gun in hand. A round that is not found in the
    // database does none.
    int id = -1;
    switch (creature.Variant)
    {
    case FAITHFUL_RIFLEMAN:
        id = GEAR_RIFLE_MAGAZINE;
        break;
    case FAITHFUL_GUNNER:
        id = GEAR_SHELLS;
        break;
    case FAITHFUL_LEADER:
    case FAITHFUL_HEAVY_GUNNER:
        id = GEAR_BELT;
        break;
    default:
        break;
    }
    const EquipmentRecord* const round = g_lpCharacterDatabase->GetEquipmentById(id);
    return round ? round->m_nDamage : 0;
}

// Bullets hit or miss at once. One that strikes what covers the target leaves a streak.
static void FireBullet(int record)
{
    MonsterRecord& creature = g_lpMonster->m_Records[record];
    CellPoint cover;
    const int chance = g_lpMonster->CoverHitChance(record, &cover);
    // The chance is a percentage: with 30, the draws 0 to 29 hit and 30 to 99 miss.
    const bool hits = GameRand() % 100 < chance;
    if (hits)
    {
        TakeHit({.slot = creature.TargetCreature, .damage = BulletDamage(creature)});
        return;
    }
    if (cover.x != -1)
        CWeaponSystem::FireAlienWeapon(
            g_lpSprite->GetPosition(creature.hSprite), FloorCentre(cover), SHOT_BULLET);
    // Only misses are counted, since a hit has returned above.
    creature.ShotCount++;
}

// TargetObject is an index into the shared list, and the list holds the sprite. The answer is -1
// both for no object and for one that was destroyed.
int CFaithful::ObjectOf(const MonsterRecord& creature)
{
    return creature.TargetObject == -1 ? -1 : g_lpMonster->m_TargetObjects[creature.TargetObject];
}

// One round in four does harm, and what is destroyed concerns nobody any more.
static void ShootObject(MonsterRecord& creature, int object)
{
    if (GameRand() % 100 >= 25 ||
        !TakeHit(
            {.slot = object, .damage = BulletDamage(creature), .direction = 0, .kind = DAMAGE_FAITHFUL_GUN}))
        return;
    // Copied first, because the loop also reaches this creature and clears its own index. The
    // place in the list is marked and not removed, so the indices of the others stay right.
    const int destroyed = creature.TargetObject;
    g_lpMonster->m_TargetObjects[destroyed] = -1;
    for (MonsterRecord& other : g_lpMonster->m_Records)
        if (other.TargetObject == destroyed)
            other.TargetObject = -1;
}

// The one beside the soldier whom it is after, while it is whole. Null for none.
static CCar* FindCarAimedAt(const MonsterRecord& creature)
{
    const int soldier = g_lpPlayerCharacter->FindBySprite(creature.TargetCreature);
    if (soldier == -1)
        return nullptr;
    const CellPoint& cell = g_lpPlayerCharacter->Soldiers()[soldier].NearCar;
    const int car = cell.x == -1 ? -1 : g_lpCars->FindCarAt(cell);
    // The car still belongs to the list of cars; the pointer is just for use within the shot.
    return car != -1 && g_lpCars->m_Cars[car]->IsWhole() ? g_lpCars->m_Cars[car].get() : nullptr;
}

// Lets the shot leave. The step tells what is aimed at, an object, a car or the target creature,
// and the current animation tells what is fired. So both must still be as they were set when the
// shot was prepared.
void CFaithful::Attack(int record, int /*targetStance*/)
{
    constexpr int ROCKET = 5, FLAME = 40;
    constexpr int LAUNCH = 82; // a sound
    constexpr float TOO_HIGH = -15;
    MonsterRecord& creature = Record(record);
    const bool isAtObject =
        creature.CurrentAction == HUNTER_FIGHTS && creature.Frame == STEP_SHOOTS_AT_OBJECT;
    const bool isAtCar = creature.CurrentAction == HUNTER_FIGHTS && creature.Frame == STEP_SHOOTS_AT_CAR;
    CCar* const car = isAtCar ? FindCarAimedAt(creature) : nullptr;
    const int target = isAtObject ? ObjectOf(creature) : creature.TargetCreature;
    // The target or the car may have gone since the animation was queued. Then nothing is fired
    // and no voice is heard.
    if (target == -1 || (isAtCar && !car))
        return;
    g_lpPlayerCharacter->SetMonsterGunModel(record);
    const WorldPoint from = g_lpSprite->GetPosition(creature.hSprite);
    const WorldPoint to = car ? FloorCentre(car->Middle()) : g_lpSprite->GetPosition(target);
    const float heading = g_lpSprite->Slot(creature.hSprite).heading;
    // The angle up or down to the target in degrees, negative for upwards. A target 100 away and
    // 100 higher gives atan2(-100, 100), which is -45.
    const auto aim = [&]
    { return static_cast<float>(GameAtan2(from.z - to.z, DistanceBetweenPoints(from, to)) * 180 / GAME_PI); };

    switch (CurrentAnimation(record))
    {
    case FAITHFUL_THROW:
        // Where it aimed, so that one can run from it.
        g_lpMonster->ThrowGrenade(record, {creature.AimX, creature.AimY, creature.AimZ});
        break;
    case FAITHFUL_FIRE_FLAMES:
        g_lpMonster->FireCreaturesShot(record, {FLAME, GEAR_OIL_TANK, heading, aim()});
        break;
    case FAITHFUL_FIRE_ROCKET:
    {
        // Objects and cars are not missed, and no number is drawn for them. A miss still launches
        // a rocket, but 15 degrees higher: -45 becomes -60.
        const bool hits = isAtObject || isAtCar || GameRand() % 100 <= g_lpMonster->CoverHitChance(record);
        if (g_pSoundEffects)
            g_pSoundEffects->PlayAt(LAUNCH, from.x, from.y, from.z, CSoundEffects::Cached);
        g_lpMonster->FireCreaturesShot(
            record, {ROCKET, GEAR_PIKE_ROCKET, heading, aim() + (hits ? 0 : TOO_HIGH)});
        break;
    }
    default:
        // For the remaining guns no projectile carries the harm: the damage is handed over
        // directly. The car comes first, as it is set only for a shot at a car.
        if (car)
            car->OnEvent({.damage = BulletDamage(creature)});
        else if (isAtObject)
            ShootObject(creature, target);
        else
            FireBullet(record);
    }
    if (g_lpGameState->m_nMission != MISSION_TRAINING) // nobody there means it
        g_lpMonster->PlayVoice(record);
}
