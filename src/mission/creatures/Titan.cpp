/*
 * Gives the shared beast code of CBeast the data of a creature armed with rockets, guns or fists,
 * and overrides its choice of targets, its answer to stunning gas and its attacks. TryAttack
 * checks distance, line of fire and facing, stores the aim in the MonsterRecord and queues an
 * animation; Attack later reads that animation and fires bolts or rockets along the stored aim.
 * Nearness overrules much else: within CLOSE a target is noticed even when still, and is not given
 * up for keeping still or changing level.
 */
#include "mission/creatures/Titan.h"

#include "campaign/GameState.h"
#include "campaign/ItemNumber.h"
#include "campaign/MissionNumber.h"
#include "mission/creatures/CreatureClasses.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterGroup.h"
#include "mission/squad/AnimationLetters.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "services/Random.h"

namespace
{

using namespace AnimationLetters;

// Positions in ANIMATIONS, by which TryAttack queues and Attack recognises what is playing. A
// change to one needs the same change in the other.
enum TitanAnimation : int32_t
{
    PUNCH_LEFT = 7,
    PUNCH_RIGHT = 8,
    KICK = 9,
    FIRE_HIGH = 11,
    FIRE_LOW = 12,
    FIRE_ROCKETS = 13,
};

// The turns in TitanTable refer to these entries by number, such as 16 and 17 for 45 degrees, so
// new entries belong at the end, with the size of the array raised to match.
constexpr std::array<AnimationInfo, 18> ANIMATIONS = {{
    /*  0 */ {"static", P},
    /*  1 */ {"stompa", M},
    /*  2 */ {"damhead", M},
    /*  3 */ {"deth", M},
    /*  4 */ {"turn+22", M | P},
    /*  5 */ {"turn-22", M | P},
    /*  6 */ {"static", M | P},
    /*  7 */ {"lpunch", F},
    /*  8 */ {"rpunch", F},
    /*  9 */ {"lkick", F},
    /* 10 */ {"rkick", F},
    /* 11 */ {"topfire", F},
    /* 12 */ {"botfire", F},
    /* 13 */ {"fire", F},
    /* 14 */ {"turn-90", M},
    /* 15 */ {"turn+90", M},
    /* 16 */ {"turn+45", M},
    /* 17 */ {"turn-45", M},
}};

constexpr const char* ROCKET_SKINS[] = {"titan rock/rocket1", "titan rock/rocket2", "titan rock/rocket3"};
constexpr const char* GUN_SKINS[] = {"titan guns/tgun1back", "titan guns/tgun2back", "titan guns/tgun3back"};
constexpr const char* FIST_SKINS[] = {"titan arms/titarm1", "titan arms/titarm2", "titan arms/titarm3"};

const BeastTable& TitanTable()
{
    static constexpr std::array VOICES = {276, 277, 278, 279};
    static constexpr int BUSY[] = {HUNTER_DIES};
    // Kept from the first call on, so that CBeast can hold on to the reference. The animation
    // paths and the kinds both run rockets, guns, fists, and an entry moved in one list has to
    // move in the other, or a model would get another's animations.
    static const BeastTable TABLE{
        .common = {.className = "CTitan",
            .frameLists = "Data/Animations/Frame Lists/Titan.dat",
            .animationPaths = {"Data/Animations/Titan/_titrock_", "Data/Animations/Titan/_titgunz_",
                "Data/Animations/Titan/_titarms_"},
            .animations = ANIMATIONS,
            .footprint = {2, 5, 2},
            .body = CREATURE_BODIES[MONSTER_TITAN],
            .choosesOnce = true,
            .deploymentKind = POINT_BEASTS,
            .routeMode = WALKS_ON_LEVEL,
            .climbs = false,
            .busyActions = BUSY,
            .blow = {.reach = 100,
                .fixedDamage = 1000,
                .kind = DAMAGE_GIANT_BLOW,
                .equipmentToPeople = GEAR_TITANS_FOOT},
            .gore = {.hit = 6, .fall = 6, .tornApart = 13},
            .voices = VOICES},
        .kinds = {{{"Data/Models/Titan Rock.why", ROCKET_SKINS, 35},
            {"Data/Models/Titan Guns.why", GUN_SKINS, 35}, {"Data/Models/Titan Arms.why", FIST_SKINS, 58}}},
        .textureWidth = 512,
        .textureHeight = 256,
        .pause = 6,
        .smallTurn = {4, 5, 22.5F},
        .largeTurn = {16, 17, 45},
        .aimTolerance = 21,
        .contactDistance = 50,
        .harmless{DAMAGE_INITIATE_GAS, DAMAGE_TITAN_ROCKET, DAMAGE_TITAN_BOLT}};
    return TABLE;
}

} // namespace

CTitan::CTitan() : CBeast(TitanTable()) {}

int CTitan::ChooseVariant(const NewGroup& group) const
{
    if (group.forcedVariant != -1)
        return group.forcedVariant;
    // Fists come only from here or from a forced variant, as the draw below does not include them.
    if (g_lpGameState->m_nMission == MISSION_RIPE_EGGS && group.trigger == 0)
        return FISTED_TITAN;
    // Rolls of 0 to 5 give guns and 6 to 9 rockets, so six in ten carry guns.
    return GameRand() % 10 < 6 ? ARMED_TITAN : ROCKET_TITAN;
}

// --- Whom it hunts.

constexpr int CLOSE = 320; // where nothing escapes it

bool CTitan::Notices(int record, const Sighting& sighting) const
{
    const MonsterRecord& creature = Record(record);
    if (sighting.distance > creature.AttackRange || creature.TargetCreature != -1)
        return false;
    int moving = 0, firing = 0;
    g_lpMonster->GetCreatureInfo(sighting.sprite, nullptr, &moving, &firing);
    // At 319 even a motionless, hidden soldier is noticed. From 320 on the target must move or
    // fire, and a soldier must also fail to stay hidden. An index of -1 is no soldier and has to
    // skip that test.
    return sighting.distance < CLOSE ||
           ((moving || firing) &&
               (sighting.soldier == -1 || !g_lpMonster->SoldierStaysHidden(record, sighting.soldier)));
}

bool CTitan::DropsTarget(int record) const
{
    constexpr int FARTHEST = 1200;
    const MonsterRecord& creature = Record(record);
    int moving = 0, firing = 0;
    const int distance = DistanceBetweenSprites(creature.hSprite, creature.TargetCreature);
    // A target that can no longer be looked up is dropped first, whatever distance was measured
    // for it.
    if (!g_lpMonster->GetCreatureInfo(creature.TargetCreature, nullptr, &moving, &firing) ||
        distance > FARTHEST)
        return true;
    // This must stand before the tests below: somebody who freezes or changes level at less than
    // 320 is still pursued.
    if (distance < CLOSE)
        return false;
    // Between 320 and 1200 stillness is enough to be forgotten. The variant with fists, which must
    // come within 100 to strike, also gives up targets on another level.
    return (!moving && !firing) ||
           (creature.Variant == FISTED_TITAN && !IsOnLevelOf(record, creature.TargetCreature));
}

// Stunning gas does not reach the base class, so its damage and its attacker are disregarded. It
// stops the creature and makes it forget its target instead; every other kind of damage is handled
// as for any beast.
bool CTitan::TakeDamage(int record, int damage, int kind, int attacker)
{
    constexpr int STUNNED = 300; // turns
    if (kind != DAMAGE_STUNNING_GAS)
        return CBeast::TakeDamage(record, damage, kind, attacker);
    MonsterRecord& creature = Record(record);
    g_lpMonster->StopMonster(record, true);
    // Set after the stop, so that this value stands. A second dose sets it to 300 again and does
    // not add to what is left.
    creature.Delay = STUNNED;
    creature.ForgetTarget();
    return true;
}

// --- Its attacks.

bool CTitan::TryAttack(int record)
{
    constexpr int REACH = 400, FIST_REACH = 100, KICK_REACH = 70;
    constexpr float BELOW = 5; // degrees
    MonsterRecord& creature = Record(record);
    const int target = creature.TargetCreature;
    const int distance = DistanceBetweenSprites(creature.hSprite, target);
    const bool hasFists = creature.Variant == FISTED_TITAN;
    // The extra 1 makes the same comparison fit both: guns and rockets still fire at exactly 400,
    // while fists need less than 100.
    if (distance >= (hasFists ? FIST_REACH : REACH + 1) ||
        !g_lpMonster->HasLineOfFire(creature.hSprite, target))
        return false;
    // True without an attack: the target is within reach, but the blow or shot waits until the
    // creature faces it.
    if (!FacesTarget(record))
        return true;
    creature.Frame = hasFists ? BEAST_GOES_ON : BEAST_ATTACKS;
    if (hasFists)
        Queue(record, GameRand() % 2 == 1 ? PUNCH_RIGHT : PUNCH_LEFT);
    else if (distance < KICK_REACH && IsOnLevelOf(record, target))
        Queue(record, KICK);
    else
    {
        // Attack takes heading, elevation and speed from the record, so they must be set before a
        // firing animation is queued. Kick and punches do without.
        Aim(record, BELOW);
        Queue(record,
            creature.Variant == ROCKET_TITAN ? FIRE_ROCKETS
            : GameRand() % 2 == 1            ? FIRE_HIGH
                                             : FIRE_LOW,
            STANDS);
    }
    return true;
}

void CTitan::Attack(int record, int /*targetStance*/)
{
    constexpr int TURN = 5, RISE = 5, HASTE = 3, APART = 16;
    constexpr float SHOULDERS = 70;
    const MonsterRecord& creature = Record(record);
    // Whatever elevation and speed a shot brings along are added to the stored aim, so they are
    // deviations and not absolute values. That is why the bolts state a speed of 0: they fly at
    // exactly AimSpeed.
    const auto fire = [&](CreaturesShot shot, float turn)
    {
        shot.heading = NormaliseHeading(creature.AimHeading + turn);
        shot.elevation += creature.AimElevation;
        shot.speed = creature.AimSpeed + shot.speed;
        shot.reachOfCell = CELL_SIZE;
        g_lpMonster->FireCreaturesShot(record, shot);
    };
    const int animation = CurrentAnimation(record);
    if (animation == FIRE_HIGH || animation == FIRE_LOW)
    {
        // Rolled once for both bolts, so they miss together and stay 4 degrees apart. An aim of 90
        // and a roll of 3 give 95 and 91.
        const auto turn = static_cast<float>(RollJitter(TURN));
        // High fire uses shot types 18 and 20, low fire 19 and 21; the second bolt is always the
        // first type plus 2.
        const int first = animation == FIRE_HIGH ? 18 : 19;
        fire({.type = first, .ammunition = GEAR_BOLT, .speed = 0, .damageKind = DAMAGE_TITAN_BOLT}, turn + 2);
        fire({.type = first + 2, .ammunition = GEAR_BOLT, .speed = 0, .damageKind = DAMAGE_TITAN_BOLT},
            turn - 2);
    }
    else if (animation == FIRE_ROCKETS)
        for (const int type : {16, 17})
        {
            // The two types are turned 3 degrees to either side before the deviation. A roll of 1
            // gives +4 for type 16, and the same roll would give -2 for type 17.
            const auto turn = static_cast<float>(RollJitter(TURN) + (type == 16 ? 3 : -3));
            const auto rise = static_cast<float>(RollJitter(RISE));
            const auto haste = static_cast<float>(RollJitter(HASTE));
            // Both rockets of a type share the rolls above and fly side by side; only their
            // starting points differ. Four rockets leave in all.
            for (int i = 0; i < 2; i++)
            {
                const auto x = static_cast<float>(RollJitter(APART));
                const auto y = static_cast<float>(RollJitter(APART));
                fire({.type = type,
                         .ammunition = GEAR_LUMP,
                         .elevation = rise,
                         .speed = haste,
                         .damageKind = DAMAGE_TITAN_ROCKET,
                         .from = {x, y, SHOULDERS}},
                    turn);
            }
        }
    else
        return;
    // Told once for the whole volley and not for each shot. Animations that fire nothing have
    // already returned.
    g_lpMonster->ReactToAttack(creature.TargetCreature, record);
}
