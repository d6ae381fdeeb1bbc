// What leaves the weapon in hand, and what it does.

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "campaign/ItemNumber.h"
#include "devices/DirectInput.h"
#include "devices/SoundEffects.h"
#include "map/Sight.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterRecord.h"
#include "mission/objective/SpecialOrders.h"
#include "mission/squad/CarriedItems.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/Powers.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/ShotTable.h"
#include "mission/weapons/Shots.h"
#include "mission/weapons/WorldItems.h"
#include "network/Network.h"
#include "platform/Keys.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "services/Random.h"
#include "services/Trigonometry.h"
#include "services/TweakFile.h"

#include <algorithm>
#include <utility>

namespace
{

constexpr int SOUND_NO_WAY = 187;
constexpr int SOUND_BOLT = 17;

const ItemRecord& ItemInHand(const SoldierRecord& soldier)
{
    static constexpr ItemRecord NOTHING;
    return soldier.ItemInHand == -1 ? NOTHING : g_lpWorldItems->m_Items[soldier.ItemInHand];
}

// Thrown away with the only rocket that it holds. What that is has a number of its own.
int RocketOf(const ItemRecord& launcher)
{
    if (launcher.ItemClass != ITEM_LAUNCHER)
        return -1;
    switch (launcher.ItemId)
    {
    case GUN_PIKE:
        return GEAR_PIKE_ROCKET;
    case GUN_GISARME:
        return GEAR_GISARME_ROCKET;
    default:
        return -1;
    }
}

// What flies: the thing itself, or what it is loaded with.
const EquipmentRecord* FindAmmunition(const SoldierRecord& soldier)
{
    const ItemRecord& item = ItemInHand(soldier);
    if (soldier.HeldWeaponClass == HELD_THROWABLE)
        return g_lpCharacterDatabase->GetEquipmentById(item.ItemId);
    if (const int rocket = RocketOf(item); rocket != -1)
        return g_lpCharacterDatabase->GetEquipmentById(rocket);
    if (item.Magazine != -1)
        return g_lpCharacterDatabase->GetEquipmentById(g_lpWorldItems->m_Items[item.Magazine].ItemId);
    const WeaponRecord* const weapon = g_lpCharacterDatabase->GetWeaponById(item.ItemId);
    return weapon ? g_lpCharacterDatabase->GetEquipmentById(weapon->m_AmmoIds[0]) : nullptr;
}

const WeaponRecord* FindWeapon(const SoldierRecord& soldier)
{
    const ItemRecord& item = ItemInHand(soldier);
    const WeaponRecord* const weapon = g_lpCharacterDatabase->GetWeaponById(item.ItemId);
    return weapon && weapon->m_nClass == item.ItemClass ? weapon : nullptr;
}

// The companion has no place in the roster, and nobody counts for it.
KitRecord* FindKit(const SoldierRecord& soldier)
{
    return soldier.RosterSlot == -1 ? nullptr : &g_lpGameState->m_Kits.at(soldier.RosterSlot - 1);
}

// Specialities 9 to 13 are those in weapons from pistols to grenades.
bool IsSkilledWith(const SoldierRecord& soldier, int itemClass)
{
    constexpr int IN_PISTOLS = 9;
    return soldier.ItemInHand != -1 && itemClass >= ITEM_PISTOL && itemClass <= ITEM_GRENADE &&
           soldier.Speciality == IN_PISTOLS + itemClass - ITEM_PISTOL;
}
int AddSkill(int value, const SoldierRecord& soldier)
{
    return value + soldier.Skill * 20 / 100;
}

} // namespace

// --- What the weapon in hand does.

static int GetShotDamage(const SoldierRecord& soldier)
{
    const EquipmentRecord* const ammunition = FindAmmunition(soldier);
    const WeaponRecord* const weapon = FindWeapon(soldier);
    return ammunition ? ammunition->m_nDamage + (weapon ? std::max(weapon->m_nExtraDamage, 0) : 0) : 0;
}

static int GetBlastRadius(const SoldierRecord& soldier)
{
    const EquipmentRecord* const ammunition = FindAmmunition(soldier);
    if (!ammunition || ammunition->m_nRange <= 0)
        return 0;
    const int held = soldier.HeldWeaponClass;
    if (held == HELD_THROWABLE)
        return ammunition->m_nRange * CELL_SIZE;
    const bool bursts = held == HELD_ROCKET || held == HELD_GRENADE_LAUNCHER ||
                        (held >= HELD_BEAM && held != HELD_PLASMA_GUN);
    return bursts ? ammunition->m_nRange * CELL_SIZE / 2 : 0;
}

static DamageKind GetThrownDamage(const ItemRecord& item)
{
    switch (item.ItemId)
    {
    case GEAR_SHOVE_GRENADE:
        return DAMAGE_SHOVE;
    case GEAR_GRENADE:
    case GEAR_HEAVY_GRENADE:
        return DAMAGE_TEARING;
    case GEAR_WHITE_CANISTER:
        return DAMAGE_INITIATE_GAS;
    case GEAR_GREY_CANISTER:
        return DAMAGE_STUNNING_GAS;
    case GEAR_AMBER_CANISTER:
        return DAMAGE_KINDRED_GAS;
    default:
        return DAMAGE_PLAIN;
    }
}

int CPlayerCharacter::ApplyExplosivesSkill(int value, int item) const
{
    const int owner = g_lpWorldItems->m_Items[item].OwnerSoldier;
    if (owner < 0 || owner >= std::ssize(Soldiers()) || !IsSkilledWith(m_Soldiers[owner], ITEM_GRENADE))
        return value;
    return AddSkill(value, m_Soldiers[owner]);
}

// --- Rounds.

bool CPlayerCharacter::CanFire(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const ItemRecord& item = ItemInHand(record);
    return record.HeldWeaponClass != 0 &&
           (record.HeldWeaponClass == HELD_THROWABLE || HasEndlessAmmunition() ||
               item.ItemId == GUN_CRICKET || RocketOf(item) != -1 ||
               (item.Magazine != -1 && g_lpWorldItems->m_Items[item.Magazine].Rounds > 0));
}

// Takes a round for a shot that can be made.
bool CPlayerCharacter::UseRound(int soldier)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    if (!CanFire(soldier) || record.FireTarget == -1 ||
        (IsUnitTarget(record.FireTargetKind) && GetTargetSprite(record.FireTarget) == -1))
        return false;
    if (record.Hides())
        EndPower(soldier);
    const ItemRecord& item = ItemInHand(record);
    if (item.Magazine != -1 && item.ItemId != GUN_CRICKET && !HasEndlessAmmunition())
        g_lpWorldItems->m_Items[item.Magazine].Rounds--;
    return true;
}

// True when the soldier is busy with that now.
bool CPlayerCharacter::ReloadOrChange(int soldier)
{
    if (!m_Soldiers[soldier].AutoUse)
        return false;
    const bool reloads = AutoReload(soldier);
    if (!reloads)
        SelectPreferredWeapon(soldier);
    RegroupInventory(soldier);
    return reloads;
}

// --- Shots.

bool CPlayerCharacter::OnShotFired(int sprite)
{
    const int soldier = FindBySprite(sprite);
    if (soldier == -1 || !m_Soldiers[soldier].Present)
        return false;
    if (m_Soldiers[soldier].HeldWeaponClass == HELD_THROWABLE)
        LetGo(soldier);
    else
        FireOneShot(soldier);
    return true;
}

void CPlayerCharacter::FireOneShot(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (!UseRound(soldier))
    {
        EndAimedAction(soldier);
        ClearTarget(soldier);
        return;
    }
    // The player of this machine alone decides whether to go on firing at the ground.
    if (record.FireTargetKind == EVENT_CLASS_GROUND && record.FireTolerance != -1 &&
        record.SoldierKind == SOLDIER_OWN && !(g_pDirectInput && g_pDirectInput->IsAltDown()))
        g_lpNetwork->PostCommand(COMMAND_CLEAR_TARGET, {static_cast<uint16_t>(soldier)});

    const bool hits = RollHit(soldier);
    if (KitRecord* const kit = FindKit(record))
    {
        kit->m_nShotsFired++;
        kit->m_nShotsHit += hits;
    }
    // Its muffled shot alone sounds like that of a silenced pistol.
    if (record.HeldWeaponClass == HELD_LONG_RIFLE)
        PlaySoundAt(SOUND_BOLT, Position(soldier));
    switch (record.HeldWeaponClass)
    {
    case HELD_PLASMA_GUN:
        FireProjectile(soldier, 43, 229);
        break;
    case HELD_FLAMES:
        FireProjectile(soldier, 40, -1);
        break;
    case HELD_EMBER_GUN:
        FireProjectile(soldier, 41, -1);
        break;
    default:
        if (IsUnitTarget(record.FireTargetKind))
            ShootUnit(soldier, hits);
        else
            ShootPlace(soldier, hits);
    }
}

bool CPlayerCharacter::RollHit(int soldier) const
{
    constexpr int NIGHT = 3;
    const SoldierRecord& record = m_Soldiers[soldier];
    const WeaponRecord* const weapon = FindWeapon(record);
    const MemberRecord* const member = g_lpCharacterDatabase->GetMemberById(record.RosterSlot);
    int chance = (weapon ? weapon->m_nAccuracy : 0) + (member ? member->m_nAccuracy : 0);
    const auto add = [&chance](int percent) { chance += chance * percent / 100; };
    if (record.Stance != STANCE_STAND)
        add(record.Stance == STANCE_CROUCH ? 15 : 25);

    int distance = CELL_SIZE;
    if (record.FireTargetKind == EVENT_CLASS_CREATURE)
    {
        if (record.FireTarget == -1)
            return false;
        const MonsterRecord& creature = g_lpMonster->m_Records[record.FireTarget];
        const WorldPoint at = MiddleOfSprite(creature.hSprite);
        distance = DistanceBetweenPoints(Position(soldier), at);
        if (g_lpMonster->BodyOf(creature).isHuge)
            chance = 200;
        if (at.z < m_fPosZ[soldier])
            add(5 * (static_cast<int>(m_fPosZ[soldier] - at.z) / (6 * LEVEL_HEIGHT)));
        if (distance < WeaponReach(record.WeaponRange) / 2)
            add(20);
    }
    else if (!FindHitRow(record.FireTargetKind).canBeMissed ||
             (g_lpNetwork->IsSessionOpen() && IsThing(record.FireTargetKind)))
        return true;
    if (const int itemClass = ItemInHand(record).ItemClass;
        itemClass != ITEM_GRENADE && IsSkilledWith(record, itemClass))
        chance += record.Skill / 2;

    constexpr int CLOSE = 4 * CELL_SIZE;
    constexpr int SURE = 90;
    if (record.Selected && distance < CLOSE)
        chance = SURE;
    else if (!record.Selected &&
             (record.FireTargetKind != EVENT_CLASS_CREATURE || record.FireTarget != record.TargetMonster))
        chance /= 2;
    if (g_lpGameState->m_nTimeOfDay == NIGHT)
        add(-30);
    if (record.HeldWeaponClass == HELD_LONG_RIFLE)
        chance += 50;
    return GameRand() % 100 <= chance;
}

int CPlayerCharacter::GetBulletDamage(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const int damage = GetShotDamage(record);
    return IsSkilledWith(record, ItemInHand(record).ItemClass) ? AddSkill(damage, record) : damage;
}

void CPlayerCharacter::ShootUnit(int soldier, bool hits)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const int target = record.FireTarget;
    if (!IsTargetInPlay(target))
    {
        ReleaseAttackersOf(-1, target);
        return;
    }
    const int sprite = GetTargetSprite(target);
    const float heading = AngleBetweenSprites(record.hSprite, sprite);
    g_lpSprite->SetAngles(record.hSprite, heading, 0);
    if (!hits)
    {
        ShowMiss(soldier, MiddleOfSprite(sprite));
        if (target < SOLDIER_ID)
            g_lpMonster->AnswerAttacker(target, record.hSprite, CREATURE_TARGET_ATTACKER);
        return;
    }
    const int damage = GetBulletDamage(soldier);
    const bool isStillThere = !TakeHit({.slot = sprite,
        .damage = damage,
        .direction = heading,
        .kind = GetAmmoFlag(soldier),
        .attacker = soldier});
    if (!isStillThere || target >= SOLDIER_ID)
        return;
    g_lpMonster->AnswerAttacker(target, record.hSprite, CREATURE_TARGET_ATTACKER, damage);
    g_lpGameState->m_fUnspentExperience +=
        g_Tweak.values.bulletHit / static_cast<float>(std::max(record.BurstShots, 1));
}

void CPlayerCharacter::ShootPlace(int soldier, bool hits)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const int object = record.FireTargetId;
    if (record.FireTargetKind == EVENT_CLASS_GROUND || !hits)
    {
        ShowMiss(soldier, GetAimPoint(soldier));
        return;
    }
    const bool isThere = g_lpSprite->Slot(object).spriteClass == record.FireTargetKind;
    if (isThere && !TakeHit({.slot = object, .damage = GetBulletDamage(soldier)}))
        return;
    EndAimedAction(soldier);
    ClearTarget(soldier);
}

void CPlayerCharacter::ShowMiss(int soldier, const WorldPoint& near) const
{
    const auto scatter = [](int width)
    { return static_cast<float>(CosmeticRand() % width - CosmeticRand() % width); };
    WorldPoint aim = near;
    aim.x += scatter(24);
    aim.y += scatter(24);
    aim.z += scatter(5);
    CWeaponSystem::FireAlienWeapon(Position(soldier), aim, SHOT_BULLET);
}

// --- What flies: rockets, beams, grenades and the like.

constexpr float STANDING_HEIGHT = 64, LOW_HEIGHT = 48; // at which somebody of that stance is aimed at
constexpr float MUZZLE = 48;

// Every mate who fires the same weapon of the brood at that moment makes it stronger.
int CPlayerCharacter::GetProjectileDamage(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const int damage = GetShotDamage(record);
    if (record.HeldWeaponClass < HELD_RING_GUN || record.HeldWeaponClass > HELD_BORER)
        return damage;
    const auto mates = std::ranges::count_if(Soldiers(),
        [&](const SoldierRecord& mate)
        {
            return &mate != &record && mate.IsInPlay() && mate.AnimFires &&
                   mate.HeldWeaponClass == record.HeldWeaponClass;
        });
    return mates == 0 ? damage : damage * static_cast<int>(mates + 2);
}

// Straight at the target.
NewShot CPlayerCharacter::MakeShot(int soldier, int type) const
{
    constexpr float SPEED = 24;
    constexpr double DEGREES = 180 / GAME_PI;
    const SoldierRecord& record = m_Soldiers[soldier];
    const int held = record.HeldWeaponClass;
    const bool isSprayed = held == HELD_PLASMA_GUN || held == HELD_FLAMES || held == HELD_EMBER_GUN;
    WorldPoint target = GetAimPoint(soldier);
    if (IsUnitTarget(record.FireTargetKind))
    {
        const float height = GetTargetHeight(record.FireTarget);
        target.z += isSprayed && height == STANDING_HEIGHT ? LOW_HEIGHT : height;
    }
    const WorldPoint from = Position(soldier);
    const int distance = RoundedDistance2D(from, target);
    return {.owner = record.hSprite,
        .from = from,
        .heading = AngleBetweenPoints(from, target),
        .elevation = static_cast<float>(-GameAtan2(target.z - from.z - MUZZLE, distance) * DEGREES),
        .type = type,
        .speed = SPEED,
        .damage = GetProjectileDamage(soldier),
        .radius = std::max(GetBlastRadius(record), 1), // whom it hits is hurt in any case
        .kind = DAMAGE_TEARING,
        .soldier = soldier};
}

// Of what is aimed at, above its feet or the floor around it.
float CPlayerCharacter::GetTargetHeight(int target) const
{
    int stance = STANCE_STAND;
    if (target >= SOLDIER_ID)
        stance = m_Soldiers[target - SOLDIER_ID].Stance;
    else if (const MonsterRecord& creature = g_lpMonster->m_Records[target];
             g_lpMonster->BodyOf(creature).isHuge)
        return creature.MonsterType == MONSTER_TETRARCH ? 240 : 96;
    else
        stance = creature.Stance;
    return stance == STANCE_STAND ? STANDING_HEIGHT : LOW_HEIGHT;
}

// The blast would hurt whoever fires, and nobody else: he goes round the wall first.
bool CPlayerCharacter::WouldBurstOnWall(int soldier, int target) const
{
    const int held = m_Soldiers[soldier].HeldWeaponClass;
    WorldPoint from = Position(soldier), aim = MiddleOfSprite(GetTargetSprite(target));
    from.z += MUZZLE;
    aim.z += GetTargetHeight(target);
    return (held == HELD_ROCKET || held == HELD_BORER) && TraceLineNoTarget(*g_lpZoneMap, from, aim, false);
}

void CPlayerCharacter::FireProjectile(int soldier, int type, int sound)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    if (record.Stance == STANCE_PRONE)
        return;
    const NewShot shot = MakeShot(soldier, type);
    g_lpSprite->SetAngles(record.hSprite, shot.heading, 0);
    PlaySoundAt(sound, shot.from);
    BreakOrder(ORDER_NO_EXPLOSIVES);
    g_lpWeaponSystem->FireShot(shot);
}

void CPlayerCharacter::FireLauncher(int soldier, int type, int sound)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    if (!IsReadyToLaunch(soldier) || !UseRound(soldier))
        return;
    const NewShot shot = MakeShot(soldier, type);
    PlaySoundAt(sound, shot.from);
    BreakOrder(ORDER_NO_EXPLOSIVES);
    const bool isBeam = record.HeldWeaponClass == HELD_BEAM || record.HeldWeaponClass == HELD_RING_GUN;
    if (isBeam && IsUnitTarget(record.FireTargetKind))
    {
        const int sprite = GetTargetSprite(record.FireTarget);
        CWeaponSystem::FireAlienWeapon(shot.from, g_lpSprite->GetPosition(sprite), type);
        if (RollHit(soldier))
            TakeHit({.slot = sprite,
                .damage = shot.damage,
                .direction = shot.heading,
                .kind = DAMAGE_TEARING,
                .attacker = soldier});
    }
    else
        g_lpWeaponSystem->FireShot(shot);

    if (RocketOf(ItemInHand(record)) != -1 && !HasEndlessAmmunition())
    {
        // The empty tube stays on the shoulder until the soldier has lowered it.
        DisposeOfItem(std::exchange(m_Soldiers[soldier].ItemInHand, -1));
    }
    EndLaunch(soldier, shot.heading);
    m_Soldiers[soldier].TargetMonster = m_Soldiers[soldier].LastTarget = -1; // one order, one rocket
}

void CPlayerCharacter::FireGrenadeLauncher(int soldier, int type)
{
    if (!IsReadyToLaunch(soldier))
        return;
    NewShot shot = MakeShot(soldier, type);
    const auto aim =
        g_lpWeaponSystem->SolveBallisticAim(shot.from, GetThrowPoint(soldier), shot.heading, type);
    if (!aim)
    {
        RefuseThrow(soldier);
        return;
    }
    if (!UseRound(soldier))
        return;
    shot.elevation = aim->elevation;
    shot.speed = aim->speed;
    BreakOrder(ORDER_NO_EXPLOSIVES);
    g_lpWeaponSystem->FireShot(shot);
    EndLaunch(soldier, shot.heading);
}

void CPlayerCharacter::DropSpentTube(int soldier)
{
    EquipHeldItem(soldier);
    if (m_Soldiers[soldier].AutoUse)
        SelectPreferredWeapon(soldier);
}

bool CPlayerCharacter::IsReadyToLaunch(int soldier)
{
    if (m_Soldiers[soldier].Stance == STANCE_PRONE)
        return false;
    if (CanFire(soldier))
        return true;
    ReloadOrChange(soldier);
    return false;
}

void CPlayerCharacter::EndLaunch(int soldier, float heading)
{
    constexpr int STANDING = 133;
    constexpr int CROUCHING = 139;
    SoldierRecord& record = m_Soldiers[soldier];
    Halt(soldier);
    ClearTarget(soldier);
    g_lpSprite->SetAngles(record.hSprite, heading, 0);
    SetAnimation(soldier, record.Stance == STANCE_CROUCH ? CROUCHING : STANDING);
    record.ActionLock = 1;
}

// No arc leads there.
void CPlayerCharacter::RefuseThrow(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    ClearTarget(soldier);
    record.TargetMonster = record.LastTarget = -1;
    if (record.Selected && record.SoldierKind == SOLDIER_OWN && g_pSoundEffects)
        g_pSoundEffects->Play(SOUND_NO_WAY);
}

// --- Throws.

// As far that way as the soldier's arm allows.
WorldPoint CPlayerCharacter::ClampThrow(int soldier, const WorldPoint& target) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const WorldPoint from = Position(soldier);
    const int farthest = WeaponReach(record.WeaponRange) * (record.Speciality == SPECIALITY_CARRIER ? 2 : 1);
    if (DistanceBetweenPoints(from, target) < farthest)
        return target;
    WorldPoint clamped = target;
    PolarOffset(
        from.x, from.y, AngleBetweenPoints(from, target), static_cast<float>(farthest), clamped.x, clamped.y);
    return clamped;
}

// Gets ready for it; the thing leaves the hand in the middle of the animation. One order is one throw.
void CPlayerCharacter::Throw(int soldier, const WorldPoint& target)
{
    constexpr int THROW = 100;
    constexpr int THROW_CROUCHING = 101;
    SoldierRecord& record = m_Soldiers[soldier];
    const WorldPoint from = Position(soldier);
    const float heading = AngleBetweenPoints(from, target);
    const auto aim = g_lpWeaponSystem->SolveBallisticAim(from, target, heading, SHOT_GRENADE);
    if (!aim)
    {
        RefuseThrow(soldier);
        return;
    }
    Halt(soldier);
    if (record.Stance == STANCE_PRONE)
    {
        const int before = static_cast<int>(g_lpSprite->Slot(record.hSprite).heading);
        SetAnimation(soldier, ANIMATION_RISE_TO_CROUCH);
        SetActions(soldier, Animations(THROW_CROUCHING, ANIMATION_LIE_DOWN),
            Animations(static_cast<int>(heading), before));
    }
    else
    {
        g_lpSprite->SetAngles(record.hSprite, heading, 0);
        SetAnimation(soldier, record.Stance == STANCE_CROUCH ? THROW_CROUCHING : THROW);
    }
    record.ThrowHeading = heading;
    record.ThrowElevation = aim->elevation;
    record.ThrowSpeed = aim->speed;
    record.ActionLock = 1;
    ClearTarget(soldier);
    record.TargetMonster = record.LastTarget = -1;
}

void CPlayerCharacter::LetGo(int soldier)
{
    constexpr int CANISTER = 7;
    const SoldierRecord& record = m_Soldiers[soldier];
    const ItemRecord& item = ItemInHand(record);
    if (record.Hides())
        EndPower(soldier);
    BreakOrder(ORDER_NO_EXPLOSIVES);
    g_lpWeaponSystem->FireShot({.owner = record.hSprite,
        .from = Position(soldier),
        .heading = record.ThrowHeading,
        .elevation = record.ThrowElevation,
        .type = item.ItemId == GEAR_WHITE_CANISTER ? CANISTER : SHOT_GRENADE,
        .speed = record.ThrowSpeed,
        .damage = GetShotDamage(record),
        .radius = GetBlastRadius(record),
        .kind = GetThrownDamage(item),
        .soldier = soldier});
    ClearTarget(soldier); // who has pointed somewhere once more meant this one
    UseUpThrownItem(soldier);
}

// --- Another gun.

// Into the hand, for a target that the present one doesn't reach.
void CPlayerCharacter::SwitchToLongerRangeWeapon(int soldier, int distance)
{
    constexpr std::array NOT_THESE = {GUN_TOAD, GUN_BULLFROG, GUN_STOKER};
    constexpr int LONGEST_CLASS = 11;
    const SoldierRecord& record = m_Soldiers[soldier];
    const int reach = std::max(distance, WeaponReach(record.WeaponRange));
    for (const int32_t carried : std::array(record.Inventory))
    {
        if (carried == -1)
            return;
        const ItemRecord& item = g_lpWorldItems->m_Items[carried];
        const WeaponRecord* const weapon = g_lpCharacterDatabase->GetWeaponById(item.ItemId);
        if (!weapon || weapon->m_nClass != item.ItemClass || item.Magazine == -1 ||
            item.ItemClass == ITEM_LAUNCHER || std::ranges::count(NOT_THESE, item.ItemId) != 0 ||
            weapon->m_nRangeClass < 1 || weapon->m_nRangeClass > 3 ||
            WeaponReach(LONGEST_CLASS - weapon->m_nRangeClass) <= reach)
            continue;
        TakeInHand(soldier, carried);
        return;
    }
}
