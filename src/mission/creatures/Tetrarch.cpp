/*
 * Describes to the shared giant code of CGiant a creature that does not walk, and overrides whom
 * it hunts and how it fires. StartAttack aims, stores the aim in the creature's MonsterRecord and
 * queues three animations; Attack fires one shot when the middle one of them is playing. The
 * current level decides both the skin chosen in Create and the type of shot, by way of TypeOfHive.
 */
#include "mission/creatures/Tetrarch.h"

#include "campaign/ItemNumber.h"
#include "campaign/LevelType.h"
#include "mission/creatures/CreatureClasses.h"
#include "mission/level/Level.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/AnimationLetters.h"
#include "mission/units/UnitGeometry.h"
#include "services/Random.h"

namespace
{

using namespace AnimationLetters;

// Stalk, body and arms of each.
constexpr auto ANIMATIONS = std::to_array<AnimationInfo>({
    /*  0 */ {"tetstalk_static", P},
    {"tetbody_static", P},
    {"tetlarm_static", P},
    {"tetrarm_static", P},
    /*  4 */ {"tetstalk_fireball", F | P},
    {"tetbody_fireball", F | P},
    {"tetlarm_fireball", F | P},
    {"tetrarm_fireball", F | P},
    /*  8 */ {"tetstalk_toattack", P},
    {"tetbody_toattack", P},
    {"tetlarm_toattack", P},
    {"tetrarm_toattack", P},
    /* 12 */ {"tetstalk_fromattack", P},
    {"tetbody_fromattack", P},
    {"tetlarm_fromattack", P},
    {"tetrarm_fromattack", P},
    /* 16 */ {"tetstalk_swipel", F | P},
    {"tetbody_swipel", F | P},
    {"tetlarm_swipel", F | P},
    {"tetrarm_swipel", F | P},
    /* 20 */ {"tetstalk_swiper", F | P},
    {"tetbody_swiper", F | P},
    {"tetlarm_swiper", F | P},
    {"tetrarm_swiper", F | P},
    /* 24 */ {"tetstalk_deth", P},
    {"tetbody_deth", P},
    {"tetlarm_deth", P},
    {"tetrarm_deth", P},
    /* 28 */ {"tetstalk_tostatic", P},
    {"tetbody_tostatic", P},
    {"tetlarm_tostatic", P},
    {"tetrarm_tostatic", P},
    /* 32 */ {"tetstalk_tostatic", P},
    {"tetbody_tostatic", P},
    {"tetlarm_tostatic", P},
    {"tetrarm_tostatic", P},
    /* 36 */ {"tetstalk_teleport", F | P},
    {"tetbody_teleport", F | P},
    {"tetlarm_teleport", F | P},
    {"tetrarm_teleport", F | P},
});

// The first animations of their groups.
constexpr int HURL = 4, THREATEN = 8, RELAX = 12, DIE = 24, PAUSE = 28, LAST_PAUSE = 32, CALL = 36;

constexpr GiantBlast BLASTS[] = {{{32, 32, 224}, 10, 0, false, true}, {{32, 32, 194}, 6, 0, false, true},
    {{48, 0, 194}, 10, 0, false, true}, {{0, 48, 194}, 8, 5, false, true}, {{32, 32, 220}, 6, 5, false, true},
    {{32, 32, 150}, 10, 7, false, true}, {{32, 32, 50}, 10, 7, true, true},
    {{32, 32, 100}, 6, 9, false, true}, {{32, 32, 0}, 8, 9, true, true}};

constexpr GiantGore DEATH_GORE[] = {{194, 13}, {156, 12}};

// The body is animated in sections, so each action takes four entries of ANIMATIONS in a row: HURL
// is 4 and covers 4 to 7. Code here names only the first entry of a group, and the groups must
// stay complete and in the same order.
const GiantTable& TetrarchTable()
{
    static constexpr std::array VOICES = {264, 265, 266, 267};
    static constexpr std::array CRIES = {268, 269, 270, 271};
    static const GiantTable TABLE{.common = {.className = "CTetrarch",
                                      .frameLists = "Data/Animations/Frame Lists/Tetrarch.dat",
                                      .animationPaths = {"Data/Animations/multisection/tetrarch/_"},
                                      .animations = ANIMATIONS,
                                      .isInSections = true,
                                      .body = CREATURE_BODIES[MONSTER_TETRARCH],
                                      .dyingAction = GIANT_DIES,
                                      .deploymentKind = POINT_TETRARCH,
                                      .walks = false,
                                      .climbs = false,
                                      .gore = {.hit = 3},
                                      .voices = VOICES},
        .statistics = 41,
        .turn = 12,
        .deathAnimation = DIE,
        .deathCries = CRIES,
        .blasts = BLASTS,
        .deathGore = DEATH_GORE};
    return TABLE;
}

// Each of the nine hives has its own; those of one kind of hive hurl the same fire.
int TypeOfHive()
{
    // The second hive level with m_nHive 2 gives kind 1 and 3 * 1 + 2 = 5. Levels that are no
    // hives give 0 and so share the looks and fire of the first. Attack divides by 3 to get the
    // kind back, which holds only while m_nHive is from 0 to 2.
    const int kind = g_lpLevel->m_nLevelType - LEVEL_FIRST_HIVE;
    return kind >= 0 && kind < 3 ? 3 * kind + g_lpLevel->m_nHive : 0;
}

} // namespace

CTetrarch::CTetrarch() : CGiant(TetrarchTable()) {}

bool CTetrarch::Create(int record, const NewCreature& request)
{
    // The skin folders count from 1, so type 5 is found under type6.
    const std::string skins = "multisection/tetrarch/type" + std::to_string(TypeOfHive() + 1) + '/';
    // Nothing may be played before the body exists. If it cannot be made, the failure goes back to
    // the caller with no animation begun.
    if (!MakeBody(record, TETRARCH_MODEL, skins, "", request.at, Table().standingAnimation))
        return false;
    PlayAnimation(record, Table().standingAnimation);
    return true;
}

// --- Whom it hunts: only those whom it sees from head to foot.

bool CTetrarch::Notices(int record, const Sighting& sighting) const
{
    constexpr int CLEARLY = 2;
    // Only the full value of 2 will do; a partial sight counts as none. Unlike the distance, which
    // may equal AttackRange, there is no leeway, and whether the target moves, fires or hides is
    // not asked.
    return sighting.distance <= Record(record).AttackRange && sighting.seen == CLEARLY;
}

// Sight is tested afresh, so a target that gets partly behind cover is lost at once. The distance
// limit is a fixed 700, still kept at exactly 700, and does not depend on the AttackRange that
// governs noticing.
bool CTetrarch::DropsTarget(int record) const
{
    constexpr int CLEARLY = 2, FARTHEST = 700;
    const MonsterRecord& giant = Record(record);
    return g_lpMonster->CanSeeCreature(giant.hSprite, giant.TargetCreature) != CLEARLY ||
           DistanceBetweenSprites(giant.hSprite, giant.TargetCreature) > FARTHEST;
}

// --- Its attacks.

int CTetrarch::ChooseView(int /*heading*/) const
{
    // The heading passed in plays no part: the view is drawn from 0 to 359 each time.
    return GameRand() % 360;
}

void CTetrarch::StartAttack(int record)
{
    constexpr int SELDOM = 20; // per cent
    // Needed for both sequences below, because Attack fires on CALL as well as on HURL and reads
    // the stored aim for either.
    Aim(record);
    // Rolls of 0 to 19 take the rarer sequence, one in five. In each the first and last animations
    // only lead in and out, and the shot belongs to the middle one.
    if (GameRand() % 100 < SELDOM)
        Queue(record, PAUSE, CALL, LAST_PAUSE);
    else
        Queue(record, THREATEN, HURL, RELAX);
}

void CTetrarch::Attack(int record, int /*targetStance*/)
{
    constexpr std::array SHOTS = {47, 54, 45}; // by kind of hive
    const int animation = CurrentAnimation(record);
    // The animations that lead in and out end here, so a queued sequence does not fire during
    // them.
    if (animation != HURL && animation != CALL)
        return;
    const MonsterRecord& giant = Record(record);
    // Type 5 gives 5 / 3 = 1 and so shot 54; the three hives of a kind differ in skin but not in
    // fire. The aim is the one stored by StartAttack and is not taken again here, so a target that
    // has moved since is not followed.
    g_lpMonster->FireCreaturesShot(record, {.type = SHOTS[TypeOfHive() / 3],
                                               .ammunition = GEAR_TETRARCHS_FIRE,
                                               .heading = giant.AimHeading,
                                               .elevation = giant.AimElevation,
                                               .speed = giant.AimSpeed,
                                               .reachOfCell = CELL_SIZE,
                                               .damageKind = DAMAGE_TETRARCH_FIRE});
    g_lpMonster->ReactToAttack(giant.TargetCreature, record);
}
