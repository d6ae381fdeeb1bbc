// What all kinds share when they attack. How each one does it is told by its class.

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "campaign/ItemNumber.h"
#include "mission/creatures/Faithful.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/ShotTable.h"
#include "mission/weapons/Shots.h"
#include "network/Network.h"
#include "services/Random.h"

#include <algorithm>

// The sign and the size are separate draws, so each call uses up two random numbers. A range of 10
// gives -9 to 9, with 0 twice as likely as any other value. The range must not be 0, because it is
// a divisor.
int RollJitter(int range)
{
    const bool adds = GameRand() % 2 == 1;
    const int jitter = GameRand() % range;
    return adds ? jitter : -jitter;
}

static float AccuracyOf(const MonsterRecord& creature)
{
    // A weapon without a row in the table counts as accuracy 0, and the percentage steps in the
    // callers then leave it at 0.
    const CreatureStatRecord* const row = g_lpCharacterDatabase->GetCreatureById(creature.Weapon);
    return row ? static_cast<float>(row->m_nAccuracy) : 0;
}

int CMonster::HitChance(int record) const
{
    constexpr int FAR = 10;  // cells
    constexpr int PARTY = 2; // more than that are easy to hit
    constexpr int NIGHT = 3;
    const MonsterRecord& creature = m_Records[record];
    const int cells = DistanceBetweenSprites(creature.hSprite, creature.TargetCreature) / CELL_SIZE;
    float chance = AccuracyOf(creature);
    if (CountSoldierTeam(creature.TargetCreature) > PARTY)
        chance = std::min(chance + 25, 80.0F);
    // Each cell closer than FAR adds a percentage of the chance reached so far, so the gain
    // compounds. With accuracy 50, 8 cells and surerByCell 5 it goes 50, 52.5, 55.125; at night 30
    // per cent of that is taken off, and 38 is returned.
    for (int cell = cells; cell < FAR; cell++)
        chance += chance / 100 * static_cast<float>(ClassOf(record).Table().surerByCell);
    if (g_lpGameState->m_nTimeOfDay == NIGHT)
        chance -= chance * 0.3F;
    return static_cast<int>(chance);
}

int CMonster::CoverHitChance(int record, CellPoint* cover) const
{
    constexpr int SHORT = 4, LONG = 8; // cells within which it gets easier
    constexpr int FULL_COVER = 1, HALF_COVER = 2;
    const MonsterRecord& creature = m_Records[record];
    const int cells = DistanceBetweenSprites(creature.hSprite, creature.TargetCreature) / CELL_SIZE;
    float chance = AccuracyOf(creature);
    // Outside 1 to 8 cells the bare accuracy counts and cover is not looked at. This return and
    // the one for a target that is no soldier leave the caller's cell unwritten, so it needs a
    // value beforehand.
    if (cells < 1 || cells > LONG)
        return static_cast<int>(chance);
    const bool isShort = creature.GunModelKind == GUN_SHOTGUN || creature.GunModelKind == GUN_FLAMES;
    // Only the distance below the weapon's own limit helps. At 5 cells a shotgun gains nothing,
    // while a longer gun takes three steps: 60 becomes 63, 66.15, then about 69.46.
    for (int cell = cells; cell < (isShort ? SHORT : LONG); cell++)
        chance += chance / 100 * 5;

    const int soldier = g_lpPlayerCharacter->FindBySprite(creature.TargetCreature);
    if (soldier == -1)
        return static_cast<int>(chance);
    // The side of the soldier that the shot comes from.
    struct Side
    {
        int cover; // its place among the soldier's
        int dx;
        int dy;
    };
    // The rows follow the quarter of the shot's heading, and each offset leads from the soldier
    // back towards the shooter. A heading of 90 picks row 1: the cell at x - 1 and neighbour value
    // 2. Exactly 45 still belongs to row 0, exactly 315 to row 3.
    constexpr std::array<Side, 4> BY_QUARTER = {{{3, 0, 1}, {2, -1, 0}, {0, 0, -1}, {1, 1, 0}}};
    const float way = AngleBetweenSprites(creature.hSprite, creature.TargetCreature);
    const Side& side = BY_QUARTER[way > 315 || way <= 45 ? 0 : way <= 135 ? 1 : way <= 225 ? 2 : 3];
    const CellPoint cell = g_lpPlayerCharacter->Cell(soldier);
    if (cover)
        *cover = {cell.x + side.dx, cell.y + side.dy, cell.z};
    switch (g_lpPlayerCharacter->Soldiers()[soldier].NeighbourValues[side.cover])
    {
    case 0:
        return static_cast<int>(chance);
    case HALF_COVER:
        // Halved after the fraction is dropped: 69.46 becomes 69, then 34.
        return static_cast<int>(chance) / 2;
    case FULL_COVER:
    // A neighbour value not named here blocks the shot like full cover.
    default:
        return 0;
    }
}

void CMonster::AttackTarget(int attacker)
{
    const int record = FindRecord(attacker);
    if (record == -1 || !IsMonsterAlive(record))
        return;
    const MonsterRecord& creature = m_Records[record];
    int stance = STANCE_STAND;
    // A creature as target takes precedence over an object and must still be in play; the same
    // call fetches its stance. For an object the stance stays at standing.
    if (creature.TargetCreature == -1 ? creature.TargetObject != -1
                                      : GetCreatureInfo(creature.TargetCreature, &stance))
        ClassOf(record).Attack(record, stance);
}

static int DamageOf(int equipment, int otherwise)
{
    // The fallback serves both for -1, meaning no equipment, and for a number that has no row.
    const EquipmentRecord* const row =
        equipment == -1 ? nullptr : g_lpCharacterDatabase->GetEquipmentById(equipment);
    return row ? row->m_nDamage : otherwise;
}

void CMonster::ResolveCloseAttack(int attacker)
{
    const int record = FindRecord(attacker);
    // Both sides are checked when the blow lands, since either may have died after it was begun.
    if (record == -1 || !IsMonsterAlive(record) || !IsCreatureAlive(m_Records[record].TargetCreature))
        return;
    const int target = m_Records[record].TargetCreature;
    const Blow& blow = ClassOf(record).Table().blow;
    // The reach itself is already too far: a target at exactly that distance is not hit.
    if (!ClassOf(record).Strikes(record) || DistanceBetweenSprites(attacker, target) >= blow.reach)
        return;
    const float heading = AngleBetweenSprites(attacker, target);
    // A living target that is no soldier must have a creature record, so the victim found below is
    // a valid index. Of the creatures, only kinds that flee are hurt.
    if (const int soldier = g_lpPlayerCharacter->FindBySprite(target); soldier != -1)
        g_lpPlayerCharacter->ApplyDamage(
            soldier, heading, DamageOf(blow.equipment, blow.fixedDamage), blow.kind, attacker, -1);
    else if (const int victim = FindRecord(target); ClassOf(victim).Table().flees)
    {
        // Stored before the damage is dealt, so that whatever the hit sets off already finds the
        // new angle.
        m_Records[victim].HitAngle = static_cast<int32_t>(heading);
        TakeDamage(victim, DamageOf(blow.equipmentToPeople, 0), DAMAGE_PLAIN, -1);
    }
}

void CMonster::ReactToAttack(int attacked, int record, bool onlyIfSeen)
{
    // Lives until the function returns and so covers whichever reaction is chosen; it has to stand
    // before both branches.
    const GameRandScope scope(g_nLastPostedSeed);
    if (const int victim = FindRecord(attacked); victim != -1)
        ClassOf(victim).ReactToAttack(victim, m_Records[record].hSprite, onlyIfSeen);
    else if (const int soldier = g_lpPlayerCharacter->FindBySprite(attacked); soldier != -1)
        g_lpPlayerCharacter->PlayEngagedCue(soldier);
}

void CMonster::FireCreaturesShot(int record, const CreaturesShot& shot) const
{
    const int sprite = m_Records[record].hSprite;
    WorldPoint middle = MiddleOfSprite(sprite);
    middle.z += static_cast<float>(BodyOf(m_Records[record]).raised);
    const EquipmentRecord* const ammunition = g_lpCharacterDatabase->GetEquipmentById(shot.ammunition);
    // The damage comes from the ammunition in either case; rangeOf replaces only the range, and 0
    // keeps the ammunition's own. If either row is missing, nothing is fired.
    const EquipmentRecord* const range =
        shot.rangeOf != 0 ? g_lpCharacterDatabase->GetEquipmentById(shot.rangeOf) : ammunition;
    // The start is an offset from the raised middle of the creature. A reachOfCell of 0 would make
    // the radius 0, so it is lifted to 1.
    if (ammunition && range)
        g_lpWeaponSystem->FireShot({.owner = sprite,
            .from = {middle.x + shot.from.x, middle.y + shot.from.y, middle.z + shot.from.z},
            .heading = shot.heading,
            .elevation = shot.elevation,
            .type = shot.type,
            .speed = shot.speed,
            .delay = shot.delay,
            .damage = ammunition->m_nDamage,
            .radius = std::max(range->m_nRange * shot.reachOfCell, 1),
            .kind = shot.damageKind});
}

void CMonster::ThrowGrenade(int record, WorldPoint to) const
{
    constexpr int SPREAD = 10;
    const int sprite = m_Records[record].hSprite;
    // Each axis shifts by at most 9 units. Both are rolled before the aim is solved, so the same
    // number of random draws is used up even when no throw comes of it.
    to.x += static_cast<float>(RollJitter(SPREAD));
    to.y += static_cast<float>(RollJitter(SPREAD));
    // The throw follows the way the sprite faces now, not the bearing of the target, so the
    // creature has to be turned beforehand. Without a solution for that heading it throws nothing.
    const float heading = g_lpSprite->Slot(sprite).heading;
    if (const auto aim =
            g_lpWeaponSystem->SolveBallisticAim(g_lpSprite->GetPosition(sprite), to, heading, SHOT_GRENADE))
        FireCreaturesShot(record, {SHOT_GRENADE, GEAR_LAUNCHER_DRUM, heading, aim->elevation, aim->speed});
}

void CMonster::FireScriptedShot(int attacker)
{
    const int record = FindRecord(attacker);
    if (record == -1)
        return;
    const MonsterRecord& creature = m_Records[record];
    // Takes the stored aim as it is, without solving it again. The values fill CreaturesShot in
    // the order of its fields; the last gives a whole cell of reach for each unit of range instead
    // of the default half.
    FireCreaturesShot(record, {SHOT_GRENADE, GEAR_LAUNCHER_DRUM, creature.AimHeading, creature.AimElevation,
                                  creature.AimSpeed, CELL_SIZE});
}

int CMonster::SoldierThreat(int soldier)
{
    constexpr int NEAR = 161;
    const std::span<const SoldierRecord> soldiers = std::as_const(*g_lpPlayerCharacter).Soldiers();
    const auto loudness = [](const SoldierRecord& record) { return std::max(record.HeldItemRadius, 0); };
    // The soldier's own item counts in full, whether or not it is firing; a negative radius counts
    // as 0.
    int threat = loudness(soldiers[soldier]);
    for (const SoldierRecord& other : soldiers)
        if (&other != &soldiers[soldier] && other.IsInPlay() && other.AnimFires &&
            DistanceBetweenSprites(other.hSprite, soldiers[soldier].hSprite) < NEAR)
            threat += loudness(other) / 10;
    return threat;
}
