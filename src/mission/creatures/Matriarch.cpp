/*
 * Runs a giant that stays in one place, rises from the ground, and fights with claws and, in two
 * of its three variants, by spitting. Create builds the body sunk in the ground and Wake raises
 * it. StartAttack queues a slash or a spit, and Attack then tells from the running animation
 * whether to burst the floor or fire a shot, while Strikes decides whether the claw meets its
 * target. The variant chooses model, skin and motions; the mission decides whether she is ancient,
 * which changes her looks and her blasts.
 */
#include "mission/creatures/Matriarch.h"

#include "campaign/GameState.h"
#include "campaign/ItemNumber.h"
#include "campaign/LevelType.h"
#include "mission/creatures/CreatureClasses.h"
#include "mission/level/Level.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/AnimationLetters.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/Explosions.h"
#include "render/ScriptCommands.h"
#include "render/Sprite.h"
#include "services/Random.h"

namespace
{

using namespace AnimationLetters;

// Head, body and arms of each.
constexpr auto ANIMATIONS = std::to_array<AnimationInfo>({
    /*  0 */ {"h_static", P},
    {"b_static", P},
    {"l_static", P},
    {"r_static", P},
    /*  4 */ {"h_static", P},
    {"b_static", P},
    {"l_static", P},
    {"r_static", P},
    /*  8 */ {"h_bite", F | P},
    {"b_bite", F | P},
    {"l_bite", F | P},
    {"r_bite", F | P},
    /* 12 */ {"h_slashl", F | P},
    {"b_slashl", F | P},
    {"l_slashl", F | P},
    {"r_slashl", F | P},
    /* 16 */ {"h_slashl", F | P},
    {"b_slashl", F | P},
    {"l_slashl", F | P},
    {"r_slashl", F | P},
    /* 20 */ {"h_slashr", F | P},
    {"b_slashr", F | P},
    {"l_slashr", F | P},
    {"r_slashr", F | P},
    /* 24 */ {"h_slashr", F | P},
    {"b_slashr", F | P},
    {"l_slashr", F | P},
    {"r_slashr", F | P},
    /* 28 */ {"h_deth", P},
    {"b_deth", P},
    {"l_deth", P},
    {"r_deth", P},
    /* 32 */ {"h_deth", P},
    {"b_deth", P},
    {"l_deth", P},
    {"r_deth", P},
    /* 36 */ {"h_deth", P},
    {"b_deth", P},
    {"l_deth", P},
    {"r_deth", P},
    /* 40 */ {"h_pitrise", P},
    {"b_pitrise", P},
    {"l_pitrise", P},
    {"r_pitrise", P},
    /* 44 */ {"h_pitrise", P},
    {"b_pitrise", P},
    {"l_pitrise", P},
    {"r_pitrise", P},
    /* 48 */ {"h_jumpturn", F | P},
    {"b_jumpturn", F | P},
    {"l_jumpturn", F | P},
    {"r_jumpturn", F | P},
});

// The first animations of their groups.
constexpr int RISE = 40, SINK = 44, SPIT = 48;
// Each number is the first of a group of four sections in ANIMATIONS.
struct Motions
{
    int rest;
    int slashLeft;
    int slashRight;
};
// The third variant rests like the first but slashes like the second.
constexpr std::array<Motions, 3> MOTIONS = {{{0, 12, 20}, {4, 16, 24}, {0, 16, 24}}}; // by variant

// The same way down and up.
constexpr auto RISING = std::to_array<uint8_t>({SCRIPT_DELAY, 0, SCRIPT_MODE + 1, SCRIPT_LOCK_ANGLE, 17, 16,
    15, 14, 13, 12, 11, 10, 9, 8, 7, 6, 5, 4, 3, 2, 1, 0, SCRIPT_CLOSE});
constexpr auto SINKING = std::to_array<uint8_t>({SCRIPT_DELAY, 0, SCRIPT_MODE, SCRIPT_LOCK_ANGLE, 0, 1, 2, 3,
    4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, SCRIPT_CLOSE});

// One more than the last frame of the scripts above, which run between 0 and 17.
constexpr int DEEP = 18; // a frame

constexpr GiantBlast BLASTS[] = {{{14, 16, 32}, 10, 10}, {{26, 24, 32}, 6, 10}, {{38, 28, 16}, 10, 16},
    {{38, 0, 48}, 6, 16, true, true}, {{0, 28, 48}, 10, 16}, {{40, 40, 48}, 6, 16, true, true},
    {{64, 64, 48}, 6, 16, true, true}};

const GiantTable& MatriarchTable()
{
    static constexpr Blow ARM{.reach = 225, .equipment = GEAR_MATRIARCHS_ARM, .kind = DAMAGE_GIANT_BLOW};
    static constexpr std::array CRIES = {251, 252};
    // The paths are in the order of the variants, since BankOf returns the variant. Her death
    // plays SINK, so she goes back into the ground.
    static const GiantTable TABLE{.common = {.className = "CMatriarch",
                                      .frameLists = "Data/Animations/Frame Lists/Matriarch.dat",
                                      .animationPaths = {"Data/Animations/multisection/matriarch/_mclaw",
                                          "Data/Animations/multisection/matriarch2/_mbet",
                                          "Data/Animations/multisection/matriarch3/_mtri"},
                                      .animations = ANIMATIONS,
                                      .isInSections = true,
                                      .body = CREATURE_BODIES[MONSTER_MATRIARCH],
                                      .dyingAction = GIANT_DIES,
                                      .deploymentKind = POINT_MATRIARCH,
                                      .walks = false,
                                      .climbs = false,
                                      .blow = ARM,
                                      .gore = {.hit = 3}},
        .statistics = 39,
        .turn = 4,
        .deathAnimation = SINK,
        .deathCries = CRIES,
        .blasts = BLASTS};
    return TABLE;
}

// In the temple and in the monastery she is as old as the stones.
bool IsAncient()
{
    return g_lpGameState->m_nMission == MISSION_MAYA || g_lpGameState->m_nMission == MISSION_MONASTERY;
}

} // namespace

CMatriarch::CMatriarch() : CGiant(MatriarchTable()) {}

int CMatriarch::ChooseVariant(const NewGroup& group) const
{
    if (group.forcedVariant != -1)
        return group.forcedVariant;
    // Ancient ones have a single form, variant 0. Elsewhere the draw follows the number of models,
    // and FOLDERS and MOTIONS need an entry for each.
    return IsAncient() ? 0 : GameRand() % static_cast<int>(MATRIARCH_MODELS.size());
}

bool CMatriarch::Create(int record, const NewCreature& request)
{
    constexpr float BEFORE_ALL = 6553600;
    MonsterRecord& giant = Record(record);
    // Stored first, because the skin, the model and the folder below are chosen by it.
    giant.Variant = request.variant;
    WorldPoint at = request.at;
    if (g_lpLevel->m_nLevelType == LEVEL_MONASTERY_INSIDE)
    {
        at.x -= 2 * CELL_SIZE;
        at.y -= 2 * CELL_SIZE;
    }
    // The temple's pit is deeper than others, and lies behind its point.
    const float floor = at.z;
    // The floor was noted before this shift: with a point at height 100 the body stands at 50, but
    // SpawnHeight stays 100, and the blasts of her claws burst at floor level.
    if (g_lpGameState->m_nMission == MISSION_MAYA)
        at = {at.x - 32, at.y - 100, at.z - 50};
    const char* skinEnd = "";
    // Only the first variant has two skins to draw from; the ancient skin replaces either of them.
    if (giant.Variant == 0)
        skinEnd = GameRand() % 2 == 1 ? "" : "2";
    if (IsAncient())
        skinEnd = "old";
    constexpr std::array FOLDERS = {
        "multisection/matriarch/", "multisection/matriarch2/", "multisection/matriarch3/"};
    // On failure nothing more is set, and the caller learns of it by the false.
    if (!MakeBody(record, MATRIARCH_MODELS[giant.Variant], FOLDERS[giant.Variant], skinEnd, at, RISE, DEEP))
        return false;
    giant.SpawnHeight = static_cast<int32_t>(floor);
    if (IsAncient())
        g_lpSprite->Slot(giant.hSprite).depthBias = BEFORE_ALL;
    return true;
}

int CMatriarch::BankOf(int record) const
{
    return Record(record).Variant;
}

// Head, body and both arms, 40 to 43 rising and 44 to 47 sinking, get the same script and so move
// together. The other groups are left to the base class.
FrameScript CMatriarch::NextScriptOf(int animation) const
{
    if (animation >= RISE && animation < SINK)
        return RISING;
    if (animation >= SINK && animation < SPIT)
        return SINKING;
    return CGiant::NextScriptOf(animation);
}

void CMatriarch::Wake(int record)
{
    Record(record).CurrentAction = GIANT_RISES;
    // Takes the model of the variant, so the variant has to be set by Create before she is woken.
    TakeStep(record, MATRIARCH_MODELS[Record(record).Variant]);
    PlayAnimation(record, RISE);
}

// --- Whom she hunts: those who move or fire.

bool CMatriarch::Notices(int record, const Sighting& sighting) const
{
    int moving = 0, firing = 0;
    // Soldiers only. GetCreatureInfo fills in moving and firing, so it has to stand before the
    // test of the two; a soldier who does neither goes unnoticed even close by.
    return sighting.soldier != -1 && sighting.distance <= Record(record).AttackRange &&
           g_lpMonster->GetCreatureInfo(sighting.sprite, nullptr, &moving, &firing) && (moving || firing) &&
           !g_lpMonster->SoldierStaysHidden(record, sighting.soldier);
}

bool CMatriarch::DropsTarget(int record) const
{
    constexpr int FARTHEST = 700;
    const MonsterRecord& giant = Record(record);
    // At exactly 700 she still holds on to the target.
    return !g_lpMonster->IsCreatureAlive(giant.TargetCreature) ||
           DistanceBetweenSprites(giant.hSprite, giant.TargetCreature) > FARTHEST;
}

bool CMatriarch::TakeDamage(int record, int damage, int kind, int attacker)
{
    // Her own shots and the bursts of her claws carry this kind. They are answered with true and
    // never reach the base class, so they cost her nothing.
    return kind == DAMAGE_MATRIARCH_BLAST || CGiant::TakeDamage(record, damage, kind, attacker);
}

// --- Her attacks.

int CMatriarch::RestingAnimation(int record) const
{
    return MOTIONS[Record(record).Variant].rest;
}

int CMatriarch::ChooseView(int heading) const
{
    constexpr int SWAY = 25;
    // Looks 25 degrees to either side. Adding 335 instead of taking away 25 keeps the sum from
    // going below zero: a heading of 10 gives 35 or 345.
    return (heading + (GameRand() % 2 == 1 ? SWAY : 360 - SWAY)) % 360;
}

void CMatriarch::StartAttack(int record)
{
    constexpr int ARMS_LENGTH = 192;
    const MonsterRecord& giant = Record(record);
    const Motions& motions = MOTIONS[giant.Variant];
    // The first variant never spits. The others do so half the time, and only at targets farther
    // than 192; nearer ones are always slashed at.
    if (giant.Variant != 0 && DistanceBetweenSprites(giant.hSprite, giant.TargetCreature) > ARMS_LENGTH &&
        GameRand() % 2 == 0)
    {
        // Only the spit needs an aim, as Attack takes the heading, elevation and speed of its shot
        // from the record. Slashes burst at a fixed distance before her.
        Aim(record);
        Queue(record, SPIT);
    }
    else
        Queue(record, GameRand() % 2 == 1 ? motions.slashLeft : motions.slashRight);
}

// What the claws leave of the floor.
struct GroundBlast
{
    int type;
    int damage;
    int delay = 0;
    int beside = 0; // in x and y
    bool scorches = true;
};
// Used twice: as the first blast of an ancient's claw and alone in Attack.
constexpr GroundBlast FLASH{.type = 10, .damage = 160, .scorches = false};
static void TearFloor(const MonsterRecord& giant, std::span<const GroundBlast> blasts)
{
    constexpr int RADIUS = 50;
    const bool isAncient = IsAncient();
    WorldPoint at = g_lpSprite->GetPosition(giant.hSprite);
    // The spot lies straight ahead of her body, 200 away or 240 for the ancients, wherever the
    // target is.
    PolarOffset(at.x, at.y, g_lpSprite->Slot(giant.hSprite).heading, isAncient ? 240.0F : 200.0F, at.x, at.y);
    at.z = static_cast<float>(giant.SpawnHeight + (isAncient ? 48 : 0));
    // Each blast may be moved by the same amount in x and y. A scorch mark is left by about half
    // of those that can leave one.
    for (const GroundBlast& blast : blasts)
        g_lpExplosions->Spawn(
            {.at = {at.x + static_cast<float>(blast.beside), at.y + static_cast<float>(blast.beside), at.z},
                .type = blast.type,
                .scorch = blast.scorches && GameRand() % 2 == 1,
                .shake = true,
                .radius = RADIUS,
                .damage = blast.damage,
                .kind = DAMAGE_MATRIARCH_BLAST,
                .delay = blast.delay});
}

bool CMatriarch::Strikes(int record)
{
    constexpr float BESIDE = 30; // degrees
    // The flash must stay first, because the call below drops the first entry for all but the
    // ancients. The second bursts a cell aside at once, the third on the spot with a delay of 3.
    constexpr std::array<GroundBlast, 3> BLASTS_OF_CLAW = {{FLASH, {7, 128, 0, CELL_SIZE}, {10, 128, 3}}};
    const MonsterRecord& giant = Record(record);
    const float heading = g_lpSprite->Slot(giant.hSprite).heading;
    const float way = AngleBetweenSprites(giant.hSprite, giant.TargetCreature);
    // Those of the ancients burst with a flash.
    TearFloor(giant, std::span(BLASTS_OF_CLAW).subspan(IsAncient() ? 0 : 1));
    // The floor has burst by now in either case; this only tells whether the arm itself hits,
    // which takes a target less than 30 degrees off her heading.
    return HeadingDifference(way, heading) < BESIDE;
}

void CMatriarch::Attack(int record, int /*targetStance*/)
{
    constexpr int FIRE = 45;
    constexpr float HASTE = 10, BEFORE_MOUTH = 60;
    const MonsterRecord& giant = Record(record);
    // All animations but the spit end here with a single flash on the floor and no shot.
    if (CurrentAnimation(record) != SPIT)
    {
        return TearFloor(giant, {&FLASH, 1});
    }
    // Flies along the stored aim, a little faster than that aim reckons with.
    CreaturesShot shot{.type = FIRE,
        .ammunition = GEAR_BOLT,
        .heading = giant.AimHeading,
        .elevation = giant.AimElevation,
        .speed = giant.AimSpeed + HASTE,
        .reachOfCell = CELL_SIZE,
        .damageKind = DAMAGE_MATRIARCH_BLAST,
        .rangeOf = GEAR_MATRIARCHS_ARM};
    // Reckoned from 0, 0, so this is an offset and not a place on the map. It follows the heading
    // of her body, while the shot follows the aim, and the two may differ.
    PolarOffset(0, 0, g_lpSprite->Slot(giant.hSprite).heading, BEFORE_MOUTH, shot.from.x, shot.from.y);
    g_lpMonster->FireCreaturesShot(record, shot);
    g_lpMonster->ReactToAttack(giant.TargetCreature, record);
}
