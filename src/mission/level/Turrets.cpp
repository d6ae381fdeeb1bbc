// Sentry turrets: they sweep to and fro until a soldier comes near, turn towards him and fire.

#include "campaign/CharacterDatabase.h"
#include "campaign/ItemNumber.h"
#include "devices/SoundEffects.h"
#include "mission/level/PlayfieldAnims.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/Explosions.h"
#include "mission/weapons/Gore.h"
#include "mission/weapons/Shots.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "services/Random.h"
#include "services/Trigonometry.h"

#include <algorithm>
#include <cmath>

namespace
{

// Measured in world units and used with strict comparisons. A soldier at 349 is seen, one at
// exactly 350 is not, and a turret lets its target go again at the same 350.
constexpr int REACH = 350;
constexpr float SPEED = 1.5F; // in degrees a turn

// Gives 45 to 89. Sweep turns once more than this number before it reverses, so a sweep covers 46
// to 90 turns, or 69 to 135 degrees at 1.5 degrees a turn.
int ChooseSweep()
{
    constexpr int SHORTEST = 45;
    return GameRand() % SHORTEST + SHORTEST;
}

int DistanceTo(int soldier, const WorldPoint& turret)
{
    const WorldPoint at = g_lpSprite->GetPosition(g_lpPlayerCharacter->Soldiers()[soldier].hSprite);
    return DistanceBetweenPoints(turret, at);
}

// The sprite must be checked before DistanceTo is called, as that looks up the soldier's position
// by his sprite without a test of its own.
bool IsTarget(const SoldierRecord& soldier)
{
    return soldier.IsInPlay() && soldier.hSprite != -1;
}

} // namespace

void CPlayfieldAnims::SetUpHazards(std::span<const TurretPlace> turrets)
{
    constexpr int FIRST_SWEEP = 25, HEALTH = 75;
    for (const TurretPlace& place : turrets)
    {
        Turret turret{.slot = place.slot, .switchNumber = place.switchNumber, .health = HEALTH};
        g_lpSprite->Slot(turret.slot).owner = this;
        turret.state = GameRand() % 2;
        // From 25 to 49 turns, mostly shorter than the later sweeps from ChooseSweep. With the
        // random heading and state this keeps turrets that were set up together from moving in
        // step.
        turret.sweep = GameRand() % FIRST_SWEEP + FIRST_SWEEP;
        g_lpSprite->SetAngles(turret.slot, static_cast<float>(GameRand() % 360), 0);
        m_Turrets.push_back(turret);
    }
}

void CPlayfieldAnims::UpdateHazards()
{
    if (g_bPaused || g_bFrozen)
        return;
    for (Turret& turret : m_Turrets)
    {
        // A ruined turret stays in the list with slot -1, so each loop over the turrets has to
        // pass it over.
        if (turret.slot == -1)
            continue;
        // The pause runs down in each state, even while the turret is off or sweeping. One that
        // finds a new target after a long search can fire as soon as it points at him.
        turret.pause = std::max(turret.pause - 1, 0);
        if (turret.state == Turret::Tracks)
            Track(turret);
        else if (turret.state != Turret::Off)
        {
            Sweep(turret);
            // A soldier found here changes the state to Tracks, but the turret first turns towards
            // him on the next update.
            LookForTarget(turret);
        }
    }
}

static void Turn(int slot, float degrees)
{
    g_lpSprite->SetAngles(slot, NormaliseHeading(g_lpSprite->Slot(slot).heading + degrees), 0);
}

void CPlayfieldAnims::Sweep(Turret& turret)
{
    Turn(turret.slot, turret.state == Turret::TurnsLeft ? -SPEED : SPEED);
    // The count goes up before the comparison. With a sweep of 45 the first 45 calls return here
    // and the 46th reverses the direction and draws a new sweep.
    if (++turret.turns <= turret.sweep)
        return;
    turret.state = turret.state == Turret::TurnsLeft ? Turret::TurnsRight : Turret::TurnsLeft;
    turret.turns = 0;
    turret.sweep = ChooseSweep();
}

// Distance alone decides: neither the turret's heading nor walls are looked at. Ineligible
// soldiers count as REACH away and so can't win, and of two equally near the one with the lower
// index is kept. If nobody is near enough, state and target stay as they were.
void CPlayfieldAnims::LookForTarget(Turret& turret)
{
    const WorldPoint at = g_lpSprite->GetPosition(turret.slot);
    const std::span<const SoldierRecord> soldiers = std::as_const(*g_lpPlayerCharacter).Soldiers();
    int nearest = REACH;
    for (int soldier = 0; soldier < std::ssize(soldiers); soldier++)
        if (const int distance = IsTarget(soldiers[soldier]) ? DistanceTo(soldier, at) : REACH;
            distance < nearest)
        {
            nearest = distance;
            turret.target = soldier;
            turret.state = Turret::Tracks;
        }
}

void CPlayfieldAnims::Track(Turret& turret)
{
    constexpr float STRAIGHT = 2;
    const WorldPoint at = g_lpSprite->GetPosition(turret.slot);
    const SoldierRecord& soldier = g_lpPlayerCharacter->Soldiers()[turret.target];
    // The turret holds on to its first target even if another soldier comes nearer, until this one
    // is out of play, loses his sprite or gets out of reach. Then it goes back to sweeping with a
    // fresh count.
    if (!IsTarget(soldier) || DistanceTo(turret.target, at) >= REACH)
    {
        turret.target = -1;
        turret.state = GameRand() % 2;
        turret.turns = 0;
        turret.sweep = ChooseSweep();
        return;
    }
    const WorldPoint target = g_lpSprite->GetPosition(soldier.hSprite);
    const float heading = g_lpSprite->Slot(turret.slot).heading;
    // Its model looks away from its heading.
    const float way = std::remainder(AngleBetweenPoints(target, at) - heading, 360.0F);
    // The remainder lies between -180 and 180, so the turret takes the shorter way round. At
    // heading 350 with 10 wanted, way is 20 and not -340, and the turret needs 14 turns of at most
    // 1.5 degrees.
    Turn(turret.slot, std::clamp(way, -SPEED, SPEED));
    // The angle is the one from before this turn's movement. STRAIGHT is larger than SPEED, so a
    // turret that steps past its target still counts as pointing at him.
    if (std::abs(way) < STRAIGHT && turret.pause == 0)
        Fire(turret);
}

void CPlayfieldAnims::Fire(Turret& turret)
{
    constexpr int PAUSE = 100, ROCKET = 5;
    constexpr SoundEffectId LAUNCH = 82;
    constexpr float MIDDLE = 56, BARREL = 25, CHEST = 48, LIFT = 10, SHOT_SPEED = 24;
    const EquipmentRecord* const round = g_lpCharacterDatabase->GetEquipmentById(GEAR_TURRETS_ROCKET);
    // Without the rocket's record there is neither sound nor pause, so the turret tries again on
    // its next update.
    if (!round)
        return;
    WorldPoint muzzle = CellCorner(g_lpSprite->GetCell(turret.slot));
    muzzle.x += MIDDLE;
    muzzle.y += MIDDLE;
    const WorldPoint target = g_lpPlayerCharacter->Position(turret.target);
    const float heading = AngleBetweenPoints(muzzle, target);
    const double rise =
        GameAtan2(target.z + CHEST - muzzle.z, std::max(DistanceBetweenPoints(muzzle, target), 1));
    if (g_pSoundEffects)
        g_pSoundEffects->PlayAt(LAUNCH, muzzle.x, muzzle.y, muzzle.z, CSoundEffects::Cached);
    // Heading and rise were taken from the middle of the turret. Only now does the start of the
    // shot move 25 units out along that heading, so that it leaves from the barrel.
    PolarOffset(muzzle.x, muzzle.y, heading, BARREL, muzzle.x, muzzle.y);
    g_lpWeaponSystem->FireShot({.owner = turret.slot,
        .from = muzzle,
        .heading = heading,
        .elevation = static_cast<float>(-rise * 180 / GAME_PI) + LIFT,
        .type = ROCKET,
        .speed = SHOT_SPEED,
        .damage = round->m_nDamage,
        .radius = round->m_nRange * CELL_SIZE / 2,
        .kind = DAMAGE_TEARING});
    // UpdateHazards counts down before it calls Track, so the next shot can come exactly 100
    // updates after this one.
    turret.pause = PAUSE;
}

bool CPlayfieldAnims::DamageHazard(int slot, int damage)
{
    constexpr int RUBBLE = 22;
    const auto turret = std::ranges::find(m_Turrets, slot, &Turret::slot);
    // Ruined turrets all have slot -1, so a search for -1 could find one of them and must be
    // refused. The damage is taken off within the condition. A turret of 75 health still stands
    // after 75 damage and falls at 76, and the answer is true just for the hit that destroys it.
    if (slot == -1 || turret == m_Turrets.end() || (turret->health -= damage) >= 0)
        return false;
    const CellPoint cell = g_lpSprite->GetCell(slot);
    WorldPoint at = CellCorner(cell);
    g_lpExplosions->Spawn({.at = at, .type = EXPLOSION_BLAST, .scorch = true});
    at.z += 2 * LEVEL_HEIGHT;
    SpawnGore(at, RUBBLE, 0);
    RuinTurret(*turret);
    return true;
}

// Its model stays where it stood.
void CPlayfieldAnims::RuinTurret(Turret& turret)
{
    SpriteSlot& sprite = g_lpSprite->Slot(turret.slot);
    sprite.clickable = sprite.clickableToo = false;
    sprite.spriteClass = EVENT_CLASS_NONE;
    // From here on updates, switches and damage pass this turret over, though its entry stays in
    // the list.
    turret.slot = -1;
}

bool CPlayfieldAnims::SwitchHazards(int switchNumber, bool on)
{
    bool isNew = false;
    // Only a change between off and on counts. A turret that is tracking stays undisturbed when it
    // is switched on again, and one that comes back on resumes with its old sweep count and pause.
    // The answer tells whether at least one turret changed, so repeating the call gives false.
    for (Turret& turret : m_Turrets)
        if (turret.slot != -1 && turret.switchNumber == switchNumber && (turret.state != Turret::Off) != on)
        {
            turret.state = on ? Turret::TurnsLeft : Turret::Off;
            isNew = true;
        }
    return isNew;
}
