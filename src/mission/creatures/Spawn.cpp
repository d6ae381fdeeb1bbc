/*
 * Gives the shared beast code of CBeast a table of data for one creature in three variants, and
 * overrides its choices of whom to hunt and how to attack. An attack takes two steps: TryAttack
 * picks one by variant, distance and level and queues its animations, then Attack reads which
 * animation is playing and lets the matching shots go. In between, the aim is kept in the
 * creature's MonsterRecord, so guns and mortar must aim before Attack is reached. The level of the
 * target matters throughout, and the clawed variant heeds it most strictly.
 */
#include "mission/creatures/Spawn.h"

#include "campaign/GameState.h"
#include "campaign/ItemNumber.h"
#include "campaign/MissionNumber.h"
#include "mission/creatures/CreatureClasses.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterGroup.h"
#include "mission/squad/AnimationLetters.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/Shots.h"
#include "render/Sprite.h"
#include "services/Random.h"

namespace
{

using namespace AnimationLetters;

// The values are positions in ANIMATIONS below. Attack tells one attack from another by them
// alone, so enum and array must change together.
enum SpawnAnimation : int32_t
{
    CLAW_LEFT = 8,
    CLAW_RIGHT = 9,
    LASH = 10, // with its tail
    FIRE_LEFT = 13,
    FIRE_RIGHT = 14,
    RAISE_MORTAR = 15,
    LOWER_MORTAR = 16,
    FIRE_MORTAR = 17,
};

// An entry's position is its number. The turns and tornAnimation in SpawnTable use these numbers
// directly, so an entry put in or moved shifts them without any compile error. One list serves all
// three variants.
constexpr std::array<AnimationInfo, 22> ANIMATIONS = {{
    /*  0 */ {"static"},
    /*  1 */ {"scut", M},
    /*  2 */ {"damhead", M},
    /*  3 */ {"deth", M},
    /*  4 */ {"deth", M},
    /*  5 */ {"turn+22", M | P},
    /*  6 */ {"turn-22", M | P},
    /*  7 */ {"static", M | P},
    /*  8 */ {"lclaw", F},
    /*  9 */ {"rclaw", F},
    /* 10 */ {"tailattack", F},
    /* 11 */ {"static"},
    /* 12 */ {"static"},
    /* 13 */ {"blastleft", F},
    /* 14 */ {"blastright", F},
    /* 15 */ {"mortaup"},
    /* 16 */ {"mortadown", E},
    /* 17 */ {"mortafire", F},
    /* 18 */ {"hiphop_r", M},
    /* 19 */ {"hiphop_l", M},
    /* 20 */ {"turn+45", M},
    /* 21 */ {"turn-45", M},
}};

constexpr const char* MORTAR_SKINS[] = {"Spawn mort/spmort1", "Spawn mort/spmort2", "Spawn mort/spmort3",
    "Spawn mort/spmort4", "Spawn mort/spmort5"};
constexpr const char* GUN_SKINS[] = {"Spawn Gun/spawgbig1", "Spawn Gun/spawgbig2", "Spawn Gun/spawgbig3",
    "Spawn Gun/spawgbig4", "Spawn Gun/spawgbig5", "Spawn Gun/spawgbig6"};
constexpr const char* CLAW_SKINS[] = {
    "Spawn Claw/spcbig1", "Spawn Claw/spcbig2", "Spawn Claw/spcbig3", "Spawn Claw/spcbig4"};

// For guns and mortar, and still within reach at exactly 400. The clawed variant never gets as far
// as this test and has its own limits in TryClaws.
constexpr int REACH = 400;
constexpr int AT_HAND = 100;  // for its tail, and for its claws when they lunge
constexpr int HALTS_AT = 129; // or nearer to its target

// The table is built at the first call and kept from then on, so the reference handed to CBeast
// stays valid for every creature made later.
const BeastTable& SpawnTable()
{
    static constexpr Blow JAW{.reach = AT_HAND,
        .equipment = GEAR_SPAWNS_JAW,
        .kind = DAMAGE_SPAWN_BLOW,
        .equipmentToPeople = GEAR_SPAWNS_JAW};
    static constexpr std::array VOICES = {203, 204};
    static constexpr int BUSY[] = {HUNTER_DIES};
    // The animation paths and the kinds both stand in the order of SpawnVariant: mortar 0, guns 1,
    // claws 2. The turns pair two animation numbers with their angle, as 5 and 6 are turn+22 and
    // turn-22 and go with 22.5 degrees.
    static const BeastTable TABLE{.common = {.className = "CSpawn",
                                      .frameLists = "Data/Animations/Frame Lists/Spawn.dat",
                                      .animationPaths = {"Data/Animations/Spawn/_spmort_",
                                          "Data/Animations/Spawn/_spgun_", "Data/Animations/Spawn/_spclaw_"},
                                      .animations = ANIMATIONS,
                                      .footprint = {2, 5, 2},
                                      .body = CREATURE_BODIES[MONSTER_SPAWN],
                                      .tornAnimation = 4,
                                      .choosesOnce = true,
                                      .deploymentKind = POINT_BEASTS,
                                      .routeMode = WALKS_ON_LEVEL,
                                      .climbs = false,
                                      .busyActions = BUSY,
                                      .blow = JAW,
                                      .gore = {.hit = 5, .fall = 5, .tornApart = 12},
                                      .voices = VOICES},
        .kinds = {{{"Data/Models/Spawn mort.why", MORTAR_SKINS, 27},
            {"Data/Models/Spawn Gun.why", GUN_SKINS, 57, 1.2F},
            {"Data/Models/Spawn Claw.why", CLAW_SKINS, 57, 1.2F}}},
        .textureWidth = 512,
        .textureHeight = 256,
        .pause = 7,
        .smallTurn = {5, 6, 22.5F},
        .largeTurn = {20, 21, 45},
        .aimTolerance = 11,
        .contactDistance = HALTS_AT,
        .harmless{DAMAGE_INITIATE_GAS, DAMAGE_SPAWN_LUMP, DAMAGE_SPAWN_BOLT, DAMAGE_STUNNING_GAS,
            DAMAGE_ICY_WATER}};
    return TABLE;
}

} // namespace

CSpawn::CSpawn() : CBeast(SpawnTable()) {}

// A forced variant of -1 stands for none, and then each of the three is equally likely. A draw of
// 7 gives 7 % 3 = 1 and so CLAWED_SPAWN; the order of DRAWN therefore decides what a given random
// number yields.
int CSpawn::ChooseVariant(const NewGroup& group) const
{
    constexpr std::array DRAWN = {ARMED_SPAWN, CLAWED_SPAWN, MORTAR_SPAWN};
    return group.forcedVariant != -1 ? group.forcedVariant : DRAWN[GameRand() % DRAWN.size()];
}

// --- Whom it hunts.

bool CSpawn::Notices(int record, const Sighting& sighting) const
{
    constexpr int UNKNOWN_SCENT = 5; // a suit
    const MonsterRecord& creature = Record(record);
    // One that has a target does not change it for another here, and one with a fixed position
    // takes no notice of anybody.
    if (sighting.distance > creature.AttackRange || creature.TargetCreature != -1 || creature.FixedPosition)
        return false;
    const bool isOnLevel = IsOnLevelOf(record, sighting.sprite);
    int moving = 0, firing = 0;
    g_lpMonster->GetCreatureInfo(sighting.sprite, nullptr, &moving, &firing);
    // A soldier index of -1 is a creature that is no soldier. Being on the same level is enough to
    // notice it, even if it stands still; the checks of armour and hiding below need a valid index
    // and must come after this.
    if (sighting.soldier == -1)
        return isOnLevel || moving || firing;
    const bool isTraining = g_lpGameState->m_nMission == MISSION_TRAINING;
    if (g_lpPlayerCharacter->Soldiers()[sighting.soldier].ArmourVariant == UNKNOWN_SCENT)
        return false;
    // Across levels a soldier has to move or fire to be noticed, and outside the training mission
    // the clawed variant ignores even that. On its own level a soldier who keeps still gets this
    // far too, and only the hiding test below can save him.
    if (!isOnLevel && ((!moving && !firing) || (creature.Variant == CLAWED_SPAWN && !isTraining)))
        return false;
    return !g_lpMonster->SoldierStaysHidden(record, sighting.soldier);
}

// A target about which GetCreatureInfo fails is dropped before its level or its stillness is
// looked at. At a pursuit distance of 700 a creature that holds its ground gives up, as its limit
// is 640, while others go on up to 900.
bool CSpawn::DropsTarget(int record) const
{
    constexpr int FARTHEST = 900, FARTHEST_FROM_GOAL = 640;
    const MonsterRecord& creature = Record(record);
    const bool guards = creature.GroupBehaviour == BEHAVIOUR_HOLD;
    int moving = 0, firing = 0;
    if (!g_lpMonster->GetCreatureInfo(creature.TargetCreature, nullptr, &moving, &firing) ||
        PursuitDistance(record) > (guards ? FARTHEST_FROM_GOAL : FARTHEST))
        return true;
    const bool isOnLevel = IsOnLevelOf(record, creature.TargetCreature);
    const bool isStill = !moving && !firing;
    // The clawed variant gives up whoever leaves its level, and when holding its ground also
    // whoever keeps still. The other two need both at once: a target on another level that neither
    // moves nor fires.
    return creature.Variant == CLAWED_SPAWN ? !isOnLevel || (guards && isStill) : !isOnLevel && isStill;
}

// --- Its attacks.

bool CSpawn::ChooseNextActions(int record)
{
    constexpr int TREAD = 50;
    const SpriteSlot& sprite = g_lpSprite->Slot(Record(record).hSprite);
    // The blast goes off at the creature's own place before the base class decides anything, so it
    // happens whether an attack, a step or nothing at all follows.
    g_lpSprite->ApplyBlast(
        Record(record).hSprite, sprite.playfieldX, sprite.playfieldY, 0, TREAD, DAMAGE_TEARING, -1);
    return CBeast::ChooseNextActions(record);
}

// True is also returned while the creature does not yet face its target, though no attack is
// queued then. False means that no attack is possible from here: too far, no line of fire, or no
// path for the shell.
bool CSpawn::TryAttack(int record)
{
    const MonsterRecord& creature = Record(record);
    const int target = creature.TargetCreature;
    const int distance = DistanceBetweenSprites(creature.hSprite, target);
    // Its mortar alone reaches whom it cannot see.
    if (creature.Variant != MORTAR_SPAWN && !g_lpMonster->HasLineOfFire(creature.hSprite, target))
        return false;
    // This has to come before the test of REACH, since its lash goes farther than 400, and before
    // the test of facing, which the lash does without.
    if (creature.Variant == CLAWED_SPAWN)
        return TryClaws(record, distance);
    if (distance > REACH)
        return false;
    if (!FacesTarget(record))
        return true;
    // Both conditions count: a target 80 away on another level is not lashed at but fired upon.
    if (distance < AT_HAND && IsOnLevelOf(record, target))
    {
        QueueAttack(record, LASH);
        return true;
    }
    return creature.Variant == ARMED_SPAWN ? TryGuns(record) : TryMortar(record);
}

// Frame is written after the queueing. A caller that wants another value, as TryClaws does for its
// far lash, has to write it after this call or it is lost.
void CSpawn::QueueAttack(int record, int animation, int second, int third) const
{
    Queue(record, animation, second, third);
    Record(record).Frame = BEAST_ATTACKS;
}

// Whoever is out of their reach is lashed at from where it stands, as long as nobody is in between.
bool CSpawn::TryClaws(int record, int distance)
{
    constexpr int FARTHEST = 700;
    const MonsterRecord& creature = Record(record);
    // At 127 it uses its claws, at 128 already the lash. If it does not face the target yet, it
    // still reports true, so that it does not lash at somebody this near.
    if (distance < HALTS_AT - 1)
    {
        if (FacesTarget(record))
            QueueAttack(record, GameRand() % 2 == 1 ? CLAW_LEFT : CLAW_RIGHT);
        return true;
    }
    // TryAttack has already found a plain line of fire; the extra argument asks for the stricter
    // one. From 700 on there is no lash at all.
    if (distance >= FARTHEST || !g_lpMonster->HasLineOfFire(creature.hSprite, creature.TargetCreature, true))
        return false;
    // It need not face the target, because LashOut takes the heading from where the two stand and
    // not from how the creature is turned.
    QueueAttack(record, LASH, STANDS);
    Record(record).Frame = BEAST_GOES_ON;
    return true;
}

// Both blisters fire to one side: the bolts of one of them cross the way to the target, and meet it.
bool CSpawn::TryGuns(int record)
{
    constexpr float BESIDE = 10, BELOW = 5; // degrees
    const bool isOdd = GameRand() % 2 == 1;
    Aim(record, BELOW);
    MonsterRecord& creature = Record(record);
    // Aim sets the heading, so the shift must follow it. Both blisters later read this one value.
    // With an aim of 90 it becomes 100 when the left one fires first, and 80 when the right one
    // does. A blister sits 32 to the side, so at 10 degrees the first bolt crosses the line to the
    // target after about 32 / tan 10 = 181.
    creature.AimHeading = NormaliseHeading(creature.AimHeading + (isOdd ? BESIDE : -BESIDE));
    if (isOdd)
        QueueAttack(record, FIRE_LEFT, FIRE_RIGHT);
    else
        QueueAttack(record, FIRE_RIGHT, FIRE_LEFT);
    return true;
}

bool CSpawn::TryMortar(int record)
{
    constexpr int SHELL = 12;
    // The heading has to be there first, as the solver takes it. Elevation and speed are then
    // replaced by what the solver found.
    Aim(record);
    MonsterRecord& creature = Record(record);
    const auto aim = g_lpWeaponSystem->SolveBallisticAim(MiddleOfSprite(creature.hSprite),
        g_lpSprite->GetPosition(creature.TargetCreature), creature.AimHeading, SHELL);
    // Without a solution nothing is queued, and the mortar stays down.
    if (!aim)
        return false;
    creature.AimElevation = aim->elevation;
    creature.AimSpeed = aim->speed;
    QueueAttack(record, RAISE_MORTAR, FIRE_MORTAR, LOWER_MORTAR);
    return true;
}

void CSpawn::Attack(int record, int /*targetStance*/)
{
    const MonsterRecord& creature = Record(record);
    const int animation = CurrentAnimation(record);
    switch (animation)
    {
    case LASH:
        // The distance is measured anew when the blow falls. Whoever was at hand when the lash was
        // queued but has since got 100 or more away is met by the shot along the ground instead of
        // the close attack.
        if (DistanceBetweenSprites(creature.hSprite, creature.TargetCreature) < AT_HAND)
            return g_lpMonster->ResolveCloseAttack(creature.hSprite);
        LashOut(record);
        break;
    case FIRE_MORTAR:
        FireMortar(record);
        break;
    case FIRE_LEFT:
    case FIRE_RIGHT:
        FireBlister(record, animation == FIRE_LEFT);
        break;
    default:
        return;
    }
    g_lpMonster->ReactToAttack(creature.TargetCreature, record);
}

void CSpawn::FireBlister(int record, bool isLeft)
{
    constexpr float APART = 32, QUARTER = 90;
    const MonsterRecord& creature = Record(record);
    const float heading = g_lpSprite->Slot(creature.hSprite).heading;
    WorldPoint blister;
    // The blister's place depends on how the body is turned now, the bolt's flight on the aim
    // stored by TryGuns. Facing 90, the left one lies towards 0 and the right one towards 180,
    // each 32 from the middle.
    PolarOffset(0, 0, heading + (isLeft ? -QUARTER : QUARTER), APART, blister.x, blister.y);
    g_lpMonster->FireCreaturesShot(record, {.type = isLeft ? 14 : 15,
                                               .ammunition = GEAR_BOLT,
                                               .heading = creature.AimHeading,
                                               .elevation = creature.AimElevation,
                                               .speed = creature.AimSpeed,
                                               .reachOfCell = CELL_SIZE,
                                               .damageKind = DAMAGE_SPAWN_BOLT,
                                               .from = blister});
}

// Something runs along the ground.
void CSpawn::LashOut(int record)
{
    constexpr int CREEPER = 10;
    const MonsterRecord& creature = Record(record);
    // Measured at this moment, since TryClaws queues the lash without aiming and AimHeading may
    // still be that of an earlier attack.
    const float heading = AngleBetweenSprites(creature.hSprite, creature.TargetCreature);
    g_lpMonster->FireCreaturesShot(record, {.type = CREEPER,
                                               .ammunition = GEAR_BOLT,
                                               .heading = NormaliseHeading(heading + DrawMiss(record)),
                                               .reachOfCell = CELL_SIZE,
                                               .damageKind = DAMAGE_SPAWN_BOLT,
                                               .from = {0, 0, -40}});
}

void CSpawn::FireMortar(int record)
{
    constexpr int TURN = 5, RISE = 5, HASTE = 3;
    struct Lump
    {
        int type;
        WorldPoint from;
        int delay;
    };
    // Three lumps of each of two types. Delays of 0, 2 and 4 let them go in pairs, one of each
    // type, and the small offsets keep the later ones from starting at the same point.
    constexpr std::array<Lump, 6> SALVO = {{{12, {}, 0}, {12, {4, 6, 0}, 2}, {12, {-4, -6, 0}, 4},
        {13, {}, 0}, {13, {6, -4, 0}, 2}, {13, {4, -6, 0}, 4}}};
    const MonsterRecord& creature = Record(record);
    // Each lump rolls its own deviations, which spreads the salvo around the target. With an aim
    // of 90, a roll of 3 sends one lump to 93 and leaves the next unaffected. The stored aim
    // itself is not changed.
    for (const Lump& lump : SALVO)
    {
        const auto turn = static_cast<float>(RollJitter(TURN));
        const auto rise = static_cast<float>(RollJitter(RISE));
        const auto haste = static_cast<float>(RollJitter(HASTE));
        g_lpMonster->FireCreaturesShot(record, {.type = lump.type,
                                                   .ammunition = GEAR_LUMP,
                                                   .heading = NormaliseHeading(creature.AimHeading + turn),
                                                   .elevation = creature.AimElevation + rise,
                                                   .speed = creature.AimSpeed + haste,
                                                   .reachOfCell = CELL_SIZE,
                                                   .damageKind = DAMAGE_SPAWN_LUMP,
                                                   .from = lump.from,
                                                   .delay = lump.delay});
    }
}
