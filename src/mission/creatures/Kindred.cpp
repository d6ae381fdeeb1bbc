/*
 * Describes a beast of three variants to its base class and decides whom it notices, when it gives
 * up and how it attacks. The variant drawn at the start picks the gait, the rules of sight and the
 * weapon. An attack has two halves: TryAttack checks reach, line of fire and facing, queues an
 * animation and aims; Attack then looks at the animation that is running and fires the shots that
 * belong to it. The two share the animation numbers and the aim stored in the creature's record.
 */
#include "mission/creatures/Kindred.h"

#include "campaign/ItemNumber.h"
#include "mission/creatures/Civilian.h"
#include "mission/creatures/CreatureClasses.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterGroup.h"
#include "mission/squad/AnimationLetters.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "render/Sprite.h"
#include "services/Random.h"

namespace
{

using namespace AnimationLetters;

// These are positions in ANIMATIONS below; an entry put in there would shift them.
enum KindredAnimation : int32_t
{
    RUN = 1,
    SCUTTLE = 10,
    FIRE_HIGH = 11,
    FIRE_LOW = 12,
    SLASH_LEFT = 15,
    SLASH_RIGHT = 16,
    STING = 17,
};

// The order is fixed from three sides: KindredAnimation, the turns in the table below (5, 6, 21
// and 22) and its tornAnimation, 4. The slashes queued by TryAttack are 15 and 16, not the entries
// of the same name at 13 and 14.
constexpr std::array<AnimationInfo, 23> ANIMATIONS = {{
    /*  0 */ {"static"},
    /*  1 */ {"run", M},
    /*  2 */ {"damhead", M},
    /*  3 */ {"deth", M},
    /*  4 */ {"deth", M},
    /*  5 */ {"turn+22", M},
    /*  6 */ {"turn-22", M | P},
    /*  7 */ {"static", M | P},
    /*  8 */ {"runjump", M},
    /*  9 */ {"jump", M},
    /* 10 */ {"scuttler", M},
    /* 11 */ {"firetop", F},
    /* 12 */ {"firebot", F},
    /* 13 */ {"attackl", F},
    /* 14 */ {"attackr", F},
    /* 15 */ {"attackl", F},
    /* 16 */ {"attackr", F},
    /* 17 */ {"fire", F},
    /* 18 */ {"jumpup", M},
    /* 19 */ {"hiphopr", M},
    /* 20 */ {"hiphopl", M},
    /* 21 */ {"turn+45", M},
    /* 22 */ {"turn-45", M},
}};

constexpr const char* CLAW_SKINS[] = {"kindred claw/claw1", "kindred claw/claw2", "kindred claw/claw3",
    "kindred claw/claw4", "kindred claw/claw5", "kindred claw/claw6"};
constexpr const char* GUN_SKINS[] = {"kindred gun/newkgun3", "kindred gun/newkgun2", "kindred gun/newkgun1",
    "kindred gun/gun_yelo", "kindred gun/gun_red", "kindred gun/gun_blu"};
constexpr const char* TAIL_SKINS[] = {"kindred tail/tail_yelo", "kindred tail/tail+40b", "kindred tail/tail4",
    "kindred tail/tailmech", "kindred tail/tailmech2", "kindred tail/tailmech3", "kindred tail/tailmech4"};

// The table and what it is built from are static because the constructor passes it on by
// reference, and it has to outlive the creature class.
const BeastTable& KindredTable()
{
    static constexpr Blow CLAW{.reach = 70,
        .equipment = GEAR_KINDREDS_CLAW,
        .kind = DAMAGE_KINDRED_BLOW,
        .equipmentToPeople = GEAR_KINDREDS_CLAW};
    static constexpr std::array VOICES = {232, 233, 234};
    static constexpr int BUSY[] = {HUNTER_DIES};
    // Animation paths and kinds both follow KindredVariant: claw, gun, tail. The first two numbers
    // of each turn are animations, so 5 and 6 turn by 22.5 degrees and 21 and 22 by 45.
    // DAMAGE_KINDRED_SHOT, listed as harmless, is the kind that Attack gives its own shots.
    static const BeastTable TABLE{.common = {.className = "CKindred",
                                      .frameLists = "Data/Animations/Frame Lists/Kindred.dat",
                                      .animationPaths = {"Data/Animations/Kindred/_kc_",
                                          "Data/Animations/Kindred/_kg_", "Data/Animations/Kindred/_kt_"},
                                      .animations = ANIMATIONS,
                                      .footprint = {2, 4, 2},
                                      .body = CREATURE_BODIES[MONSTER_KINDRED],
                                      .tornAnimation = 4,
                                      .choosesOnce = true,
                                      .deploymentKind = POINT_BEASTS,
                                      .routeMode = WALKS_ON_LEVEL,
                                      .climbs = false,
                                      .busyActions = BUSY,
                                      .blow = CLAW,
                                      .gore = {.hit = 5, .fall = 7, .tornApart = 14},
                                      .voices = VOICES},
        .kinds = {{{"Data/Models/Kindred Claw.why", CLAW_SKINS, 31},
            {"Data/Models/Kindred Gun.why", GUN_SKINS, 31},
            {"Data/Models/Kindred tail.why", TAIL_SKINS, 63}}},
        .textureWidth = 256,
        .textureHeight = 128,
        .pause = 7,
        .smallTurn = {5, 6, 22.5F},
        .largeTurn = {21, 22, 45},
        .aimTolerance = 21,
        .harmless{
            DAMAGE_INITIATE_GAS, DAMAGE_SPAWN_LUMP, DAMAGE_SPAWN_BOLT, DAMAGE_KINDRED_SHOT, DAMAGE_ICY_WATER},
        .isThrown = true};
    return TABLE;
}

} // namespace

CKindred::CKindred() : CBeast(KindredTable()) {}

int CKindred::ChooseVariant(const NewGroup& group) const
{
    // The order differs from the enum's, so the draw is a place in this list and not a variant: a
    // draw of 7 gives 7 % 3 = 1, a clawed one. A forced variant uses up no random number.
    constexpr std::array DRAWN = {ARMED_KINDRED, CLAWED_KINDRED, TAILED_KINDRED};
    return group.forcedVariant != -1 ? group.forcedVariant : DRAWN[GameRand() % DRAWN.size()];
}

int CKindred::WalkAnimation(int record) const
{
    const MonsterRecord& creature = Record(record);
    // Clawed ones always run; the other two scuttle until they have a target.
    return creature.TargetCreature != -1 || creature.Variant == CLAWED_KINDRED ? RUN : SCUTTLE;
}

// --- Whom it hunts.

bool CKindred::Notices(int record, const Sighting& sighting) const
{
    constexpr float IN_VIEW = 50;
    constexpr int CLEARLY = 2;
    const MonsterRecord& creature = Record(record);
    const auto isInView = [&]
    { return CMonster::CreatureInViewCone(creature.hSprite, sighting.sprite, IN_VIEW); };
    // No soldier, so the sprite is looked up among the creatures.
    if (sighting.soldier == -1)
    {
        int moving = 0, firing = 0;
        g_lpMonster->GetCreatureInfo(sighting.sprite, nullptr, &moving, &firing);
        const bool isUnarmed = g_lpMonster->FindCreature(sighting.sprite)->Variant == CIVILIAN_UNARMED;
        // Firing gives anyone away at any distance. Otherwise the unarmed are left alone, and the
        // rest must be within AttackRange and either move, which needs no view of them, or stand
        // in the cone of view with a clear line of fire.
        return firing ||
               (!isUnarmed && sighting.distance <= creature.AttackRange &&
                   (moving || (isInView() && g_lpMonster->HasLineOfFire(creature.hSprite, sighting.sprite))));
    }
    const SoldierRecord& soldier = g_lpPlayerCharacter->Soldiers()[sighting.soldier];
    // Comes before the test for firing, so a tailed one ignores even shots from another level.
    if (creature.Variant == TAILED_KINDRED && !IsOnLevelOf(record, sighting.sprite))
        return false;
    // Whoever fires is noticed within the range of his threat, even if he is hidden, out of view
    // or beyond AttackRange.
    if (soldier.AnimFires && sighting.distance < CMonster::SoldierThreat(sighting.soldier))
        return true;
    // A quiet soldier must hold something, be in range, not hidden and clearly seen; failing one
    // of these is enough to be overlooked.
    if (sighting.distance > creature.AttackRange || soldier.ItemInHand == -1 ||
        g_lpMonster->SoldierStaysHidden(record, sighting.soldier) || sighting.seen != CLEARLY)
        return false;
    // Behind its back it notices only those who run.
    return isInView() || (soldier.AnimMoves && soldier.MoveSpeed == PACE_RUN);
}

bool CKindred::DropsTarget(int record) const
{
    constexpr int FARTHEST = 1200;
    const MonsterRecord& creature = Record(record);
    // A target at exactly 1200 is still pursued.
    if (!g_lpMonster->IsCreatureAlive(creature.TargetCreature) || PursuitDistance(record) > FARTHEST)
        return true;
    const int soldier = g_lpPlayerCharacter->FindBySprite(creature.TargetCreature);
    // Targets that are no soldiers are kept until the test above drops them. Tailed ones let go of
    // a soldier who changes level, unless their group holds its place.
    return soldier != -1 &&
           (g_lpPlayerCharacter->Soldiers()[soldier].ItemInHand == -1 ||
               (creature.Variant == TAILED_KINDRED && creature.GroupBehaviour != BEHAVIOUR_HOLD &&
                   !IsOnLevelOf(record, creature.TargetCreature)));
}

// --- Its attacks.

bool CKindred::TryAttack(int record)
{
    constexpr int REACH = 256;
    constexpr float STING_BELOW = 5; // degrees
    MonsterRecord& creature = Record(record);
    // False means that no attack is possible from here, which leaves the caller to do something
    // else.
    if (DistanceBetweenSprites(creature.hSprite, creature.TargetCreature) > REACH ||
        !g_lpMonster->HasLineOfFire(creature.hSprite, creature.TargetCreature))
        return false;
    // Not facing the target yet also counts as handled: true comes back although no attack has
    // been queued here.
    if (!FacesTarget(record))
        return true;
    // Left or right, high or low is a toss-up. The tail has one attack and draws no number for it.
    const bool isOdd = creature.Variant != TAILED_KINDRED && GameRand() % 2 == 1;
    Queue(record,
        creature.Variant == TAILED_KINDRED   ? STING
        : creature.Variant == CLAWED_KINDRED ? (isOdd ? SLASH_LEFT : SLASH_RIGHT)
                                             : (isOdd ? FIRE_HIGH : FIRE_LOW),
        STANDS);
    // Attack fires along the aim kept in the record and does not aim afresh, so the aim has to be
    // taken here. The sting is given 5 degrees of its own, the others 0.
    Aim(record, creature.Variant == TAILED_KINDRED ? STING_BELOW : 0);
    creature.Frame = BEAST_ATTACKS;
    return true;
}

void CKindred::Attack(int record, int /*targetStance*/)
{
    constexpr int SPREAD = 10, LOW_SPREAD = 5; // degrees
    struct Shots
    {
        int animation;
        int first; // types
        int second;
        int ammunition;
    };
    // Found by animation; -1 as the second type means a single shot. An attack added to TryAttack
    // needs a row here, or its animation runs without firing.
    constexpr std::array<Shots, 5> SHOTS = {
        {{FIRE_HIGH, 24, 26, GEAR_BOLT}, {FIRE_LOW, 25, 27, GEAR_BOLT}, {SLASH_LEFT, 28, -1, GEAR_BOLT},
            {SLASH_RIGHT, 28, -1, GEAR_BOLT}, {STING, 29, -1, GEAR_KINDREDS_TAIL}}};
    const MonsterRecord& creature = Record(record);
    const int animation = CurrentAnimation(record);
    const auto* const shots = std::ranges::find(SHOTS, animation, &Shots::animation);
    if (shots == SHOTS.end())
        return;
    // With a hit chance of 60, rolls of 0 to 59 hit and 60 to 99 miss.
    const bool hits = GameRand() % 100 < g_lpMonster->HitChance(record);
    // The low shot strays a little whether it hits or not. The others fly straight on a hit and
    // are thrown off by the wider spread on a miss. Rolled once before the loop, so both shots of
    // a pair keep the same heading.
    const int spread = animation == FIRE_LOW ? RollJitter(LOW_SPREAD) : hits ? 0 : RollJitter(SPREAD);
    for (const int type : {shots->first, shots->second})
        if (type != -1)
            g_lpMonster->FireCreaturesShot(
                record, {.type = type,
                            .ammunition = shots->ammunition,
                            .heading = NormaliseHeading(creature.AimHeading + static_cast<float>(spread)),
                            .elevation = creature.AimElevation,
                            .speed = creature.AimSpeed,
                            .reachOfCell = CELL_SIZE,
                            .damageKind = DAMAGE_KINDRED_SHOT});
    g_lpMonster->ReactToAttack(creature.TargetCreature, record);
}
