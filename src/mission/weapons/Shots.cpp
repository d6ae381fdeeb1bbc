/*
 * Moves shots from the muzzle to their blast. FireShot gets a place and a sprite from TakeShot,
 * and the shot waits out its delay until Leave sends it off. UpdateShots, meant for once a turn,
 * then lets Fly move it until it hits something and Burst deals the damage. Grenades go through
 * Drop and LieDown instead, and burst when their fuse has run out. The field turns serves all
 * three states: it counts the delay down, the flight up and the fuse down. FireAlienWeapon stands
 * apart and just shows a trace.
 */
#include "mission/weapons/Shots.h"

#include "campaign/GameState.h"
#include "devices/SoundEffects.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterRecord.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/turn/TurnView.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/Explosions.h"
#include "mission/weapons/GunTraces.h"
#include "mission/weapons/ShotTable.h"
#include "render/ScriptCommands.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "services/Random.h"
#include "services/Trigonometry.h"

#include <algorithm>
#include <cmath>
#include <string>

CWeaponSystem* g_lpWeaponSystem = nullptr;

namespace
{

// FireShot and SolveBallisticAim must add the same height, or a solved aim would miss.
constexpr float MUZZLE_HEIGHT = 48;
constexpr int SOUND_CLINK = 43;

// Things that were thrown lie that long before they burst.
constexpr int FUSE = 10;

float Length(const WorldPoint& from, const WorldPoint& to)
{
    const float x = to.x - from.x, y = to.y - from.y, z = to.z - from.z;
    return std::sqrt(x * x + y * y + z * z);
}

WorldPoint Between(const WorldPoint& from, const WorldPoint& to, float part)
{
    return {
        from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part, from.z + (to.z - from.z) * part};
}

// The end of a trace lies in the cell that blocks, from where no blast sees anybody.
WorldPoint StepBack(const WorldPoint& from, const WorldPoint& to)
{
    // Of a way of 10 it keeps 0.8. Within 2 it would go back past the start, so the start is
    // returned.
    constexpr float WAY = 2;
    const float length = Length(from, to);
    return length <= WAY ? from : Between(from, to, 1 - WAY / length);
}

// There is no upper limit for z, so a shot may rise high and come down again.
bool IsInWorld(const WorldPoint& at)
{
    return at.x >= 0 && at.y >= 0 && at.z >= 0 && MapGrid::IsColumn(CellOf(at.x), CellOf(at.y));
}

// Whoever fires minds the mates at his side.
bool IsMateBesideMuzzle(const NewShot& fired, int unit)
{
    // Two and a half cells, from the muzzle to the middle of the mate. A creature counts as the
    // soldier in its PowerSoldier. In team games, soldiers of another team are not spared.
    constexpr int BESIDE = 5 * CELL_SIZE / 2;
    const CPlayerCharacter& squad = *g_lpPlayerCharacter;
    const MonsterRecord* const form = g_lpMonster->FindCreature(unit);
    const int mate = form ? form->PowerSoldier : squad.FindBySprite(unit);
    if (fired.soldier == -1 || mate == -1)
        return false;
    const bool isOpponent =
        g_lpGameState->IsTeamGame() && squad.Soldiers()[mate].Team != squad.Soldiers()[fired.soldier].Team;
    return !isOpponent && DistanceBetweenPoints(fired.from, MiddleOfSprite(unit)) <= BESIDE;
}

int FindUnit(const WorldPoint& at, const NewShot& fired)
{
    // Guns aim at the heads of those who stand, and above.
    constexpr int OVERHEAD = 40;
    const OccupancyCell& column = g_lpZoneMap->occupancy.At(CellOf(at.x), CellOf(at.y));
    for (int i = 0; i < column.count; i++)
    {
        const Occupant& unit = column.occupants[i];
        const float feet = g_lpSprite->GetPosition(unit.slot).z;
        // The owner cannot hit himself. With feet at 0 and a height of 60, z from 0 to just below
        // 100 is a hit.
        if (unit.slot != fired.owner && at.z >= feet &&
            at.z < feet + static_cast<float>(unit.height + OVERHEAD) && !IsMateBesideMuzzle(fired, unit.slot))
            return unit.slot;
    }
    return -1;
}

// The first unit on a straight way, which then ends there.
int FindUnitOnWay(const WorldPoint& from, WorldPoint& to, const NewShot& fired)
{
    constexpr float STEP = 8;
    const float length = Length(from, to);
    // A way of 20 is tested at 8, 16 and 20. With a length of 0 the loop does not run, so nothing
    // is divided by it.
    for (float way = std::min(STEP, length); way > 0; way = std::min(way + STEP, length))
    {
        const WorldPoint at = Between(from, to, way / length);
        if (const int unit = FindUnit(at, fired); unit != -1)
        {
            to = at;
            return unit;
        }
        if (way == length)
            break;
    }
    return -1;
}

int SpriteOfSoldier(int soldier)
{
    const auto soldiers = std::as_const(*g_lpPlayerCharacter).Soldiers();
    return soldier >= 0 && soldier < std::ssize(soldiers) ? soldiers[soldier].hSprite : -1;
}

// Those farther away burst later: a squared distance of 90000 means 300 and gives 30 turns, while
// 2500 gives 5, which is raised to the shortest.
int FuseFor(int squaredDistance, int shortest)
{
    return std::max(static_cast<int>(std::sqrt(std::max(squaredDistance, 0))) / 10, shortest);
}

} // namespace

// Tables and callers may pass -1 for silence.
void PlaySoundAt(int sound, const WorldPoint& at)
{
    if (sound != -1 && g_pSoundEffects)
        g_pSoundEffects->PlayAt(sound, at.x, at.y, at.z, CSoundEffects::Cached);
}

CWeaponSystem::CWeaponSystem() : m_Puffs("Weapons/puff", 8)
{
    // The order must be that of ShotKinds, because TakeShot finds the series by the index of the
    // row.
    for (const ShotKind& kind : ShotKinds())
        m_Pictures.emplace_back(std::string("Weapons/") + kind.picture, kind.pictures);
}

// Null if the type has no row, no place is free or no sprite can be made. The state is left to the
// caller: FireShot and LieDown set it, and without that the place would not be marked as taken.
CWeaponSystem::Shot* CWeaponSystem::TakeShot(const NewShot& fired, const WorldPoint& at)
{
    const ShotKind* const kind = FindShotKind(fired.type);
    const auto shot = std::ranges::find(m_Shots, SHOT_FREE, &Shot::state);
    if (!kind || shot == m_Shots.end())
        return nullptr;
    const PictureSeries& pictures = m_Pictures[kind - ShotKinds().data()];
    const int sprite = g_lpSprite->CreateSpriteEx({.position = at}, pictures.Frames(), {});
    if (sprite == -1)
        return nullptr;
    SpriteSlot& shown = g_lpSprite->Slot(sprite);
    pictures.Centre(shown);
    shown.wallMode = kind->light != 0 ? 1 : 0;

    *shot = {.fired = fired, .kind = kind, .flight = {.at = at, .heading = fired.heading}, .sprite = sprite};
    return &*shot;
}

int CWeaponSystem::FireShot(const NewShot& fired)
{
    WorldPoint at = fired.from;
    if (fired.type != SHOT_FROM_POINT)
        at.z += MUZZLE_HEIGHT;
    Shot* const shot = TakeShot(fired, at);
    if (!shot)
        return -1;
    shot->flight = StartArc(at, fired.heading, fired.elevation, fired.speed);
    shot->state = SHOT_WAITING;
    // With a delay of 2 the shot stays hidden until the second UpdateShots. Without a delay it
    // leaves at once.
    shot->turns = fired.delay;
    g_lpSprite->SetVisible(shot->sprite, 0);
    if (fired.delay <= 0)
        Leave(*shot);
    return static_cast<int>(shot - m_Shots.data());
}

void CWeaponSystem::Leave(Shot& shot)
{
    shot.state = SHOT_FLYING;
    // From here on turns counts up: Show picks the picture by it, and Fly compares it with the
    // reach.
    shot.turns = 0;
    g_lpSprite->SetVisible(shot.sprite, 1);
    g_lpSprite->SetLight(shot.sprite, shot.kind->light);
    Show(shot);
    PlaySoundAt(shot.kind->leaving, shot.flight.at);
}

std::optional<BallisticAim> CWeaponSystem::SolveBallisticAim(
    const WorldPoint& from, const WorldPoint& to, float heading, int type) const
{
    constexpr float FASTEST = 48;
    // Under a low ceiling the flat ones help.
    constexpr std::array<float, 7> ELEVATIONS = {-35, -45, -55, -65, -75, -25, -15};
    const WorldPoint target = OntoFloor(to);
    WorldPoint start = from;
    if (type != SHOT_FROM_POINT)
        start.z += MUZZLE_HEIGHT;
    const float distance = std::hypot(target.x - from.x, target.y - from.y);
    float endX = 0, endY = 0;
    // Where the shot should come down if it follows the heading, which need not point exactly at
    // the target.
    PolarOffset(from.x, from.y, heading, distance, endX, endY);

    for (const float elevation : ELEVATIONS)
    {
        // The turns that it flies follow from how far it falls below the straight line.
        const double angle = -elevation * GAME_PI / 180;
        // After n turns an arc is n * (n - 1) below the straight line, so n solves a quadratic
        // equation. At -45, with the target 192 away and 48 lower than the muzzle, fall is 240,
        // which takes 16 turns at a speed of about 17.
        const double fall = start.z - target.z + distance * GameSin(angle) / GameCos(angle);
        const double turns = (1 + std::sqrt(1 + 4 * std::max(fall, 0.0))) / 2;
        const auto speed = static_cast<float>(distance / (turns * GameCos(angle)));
        // With a fall below 0 the straight line already passes under the target, and no speed
        // helps.
        if (fall < 0 || speed > FASTEST)
            continue;
        ArcFlight flight = StartArc(start, heading, elevation, speed);
        // The formula knows nothing of walls and ceilings, so the arc is flown to its end with the
        // same StepArc that Fly uses. It counts if it ends in the right column and within 1 of the
        // target's floor; otherwise the next elevation is tried.
        while (IsInWorld(flight.at) && !StepArc(*g_lpZoneMap, flight, false))
            ;
        if (CellOf(flight.at.x) == CellOf(endX) && CellOf(flight.at.y) == CellOf(endY) &&
            std::abs(flight.at.z - target.z) < 1)
            return BallisticAim{elevation, speed};
    }
    return std::nullopt;
}

// Takes no place in m_Shots and applies no blast: it shows the way to where the trace ends, with a
// sound for bullets and rings.
void CWeaponSystem::FireAlienWeapon(const WorldPoint& from, const WorldPoint& to, int type)
{
    constexpr int RING = 42;
    constexpr std::array RICOCHETS = {2, 3, 44, 45};
    const WorldPoint muzzle{from.x, from.y, from.z + MUZZLE_HEIGHT};
    const WorldPoint end = TraceLineNoTarget(*g_lpZoneMap, muzzle, to, false).end;
    // CosmeticRand will do, since the choice changes nothing but the sound.
    if (type == SHOT_BULLET)
        PlaySoundAt(RICOCHETS[CosmeticRand() % RICOCHETS.size()], end);
    else if (type == RING)
        PlaySoundAt(228, end);
    ShowGunTrace(muzzle, end,
        type == SHOT_BULLET ? GunTrace::Bullet
        : type == RING      ? GunTrace::Ring
                            : GunTrace::Beam);
}

// A grenade that skips its flight and lies there lit at once. If TakeShot finds no place, nothing
// happens.
void CWeaponSystem::StartFuse(const WorldPoint& at, int damage, int range, int squaredDistance)
{
    constexpr int SHORTEST = 20;
    if (Shot* const shot = TakeShot(
            {.type = SHOT_GRENADE, .damage = damage, .radius = range * CELL_SIZE, .kind = DAMAGE_TEARING},
            at))
        LieDown(*shot, FuseFor(squaredDistance, SHORTEST));
}

void CWeaponSystem::ShortenFuse(int sprite, int squaredDistance)
{
    constexpr int SHORTEST = 10;
    for (Shot& shot : m_Shots)
        // The blast that lit it may find it once more in its new shape.
        if (shot.state == SHOT_LIT && shot.sprite == sprite && shot.lit != g_nTickCounter)
            shot.turns = std::min(shot.turns, FuseFor(squaredDistance, SHORTEST));
}

// Counts from the throw on, even during the delay, until the grenade has burst or been removed.
bool CWeaponSystem::IsGrenadeOut(int owner) const
{
    return std::ranges::any_of(m_Shots, [owner](const Shot& shot)
        { return shot.state != SHOT_FREE && shot.fired.type == SHOT_GRENADE && shot.fired.owner == owner; });
}

void CWeaponSystem::UpdateShots()
{
    if (g_bPaused)
        return;
    for (Shot& shot : m_Shots)
        switch (shot.state)
        {
        case SHOT_FREE:
            break;
        case SHOT_WAITING:
            if (--shot.turns <= 0)
                Leave(shot);
            break;
        case SHOT_FLYING:
            Fly(shot);
            break;
        case SHOT_LIT:
            // The turn in which it was lit does not count, wherever its place in the loop is: lit
            // at tick 100 with 10 turns, it bursts at 110.
            if (shot.lit != g_nTickCounter && --shot.turns <= 0)
                Burst(shot);
            break;
        }
}

void CWeaponSystem::Fly(Shot& shot)
{
    const ShotKind& kind = *shot.kind;
    const WorldPoint from = shot.flight.at;
    g_lpMonster->WarnCreaturesNear(from, 3, 100, true);

    TraceResult hit;
    int unit = -1;
    // Arcs do not look for units, so they pass over them.
    if (kind.isArc)
        hit = StepArc(*g_lpZoneMap, shot.flight, false);
    else
    {
        hit = TraceLineFromNoTarget(
            *g_lpZoneMap, from, shot.fired.heading, shot.fired.elevation, shot.fired.speed, false);
        shot.flight.at = hit.end;
        // The trace has already ended the way at what blocks it, and units are sought just up to
        // there, so nobody behind a wall is hit. A unit that is found shortens the way once more.
        unit = FindUnitOnWay(from, shot.flight.at, shot.fired);
    }
    LeaveTrail(shot, from);
    shot.turns++;

    if (!IsInWorld(shot.flight.at))
        return Remove(shot);
    // Comes before the test of hit, because the unit is met before the wall.
    if (unit != -1)
        return Burst(shot, unit);
    if (hit)
    {
        shot.flight.at = StepBack(from, shot.flight.at);
        if (shot.fired.type != SHOT_GRENADE)
            return Burst(shot);
        Drop(shot, hit);
    }
    else if (!kind.isArc && shot.turns >= kind.reach)
        return Remove(shot);
    Show(shot);
}

void CWeaponSystem::Drop(Shot& shot, const TraceResult& hit)
{
    ArcFlight& flight = shot.flight;
    // On the floor the grenade comes to rest. At a wall or a ceiling it loses its speed and falls
    // straight down, and as forward is then 0, whatever it meets next ends the fall.
    const bool isFloor = hit.block == TRACE_Z && flight.rise <= 0;
    if (isFloor || flight.forward == 0)
        return LieDown(shot, FUSE);
    PlaySoundAt(SOUND_CLINK, flight.at);
    flight.forward = flight.rise = 0;
}

void CWeaponSystem::LieDown(Shot& shot, int turns)
{
    shot.state = SHOT_LIT;
    shot.turns = turns;
    shot.lit = g_nTickCounter;
    SpriteSlot& sprite = g_lpSprite->Slot(shot.sprite);
    // Class and owner let blasts find it as a lit charge, and ShortenFuse knows it by its sprite.
    sprite.spriteClass = EVENT_CLASS_LIT_CHARGE;
    sprite.owner = this;
    PlaySoundAt(SOUND_CLINK, shot.flight.at);
    Show(shot);
}

void CWeaponSystem::Burst(Shot& shot, int unit)
{
    const WorldPoint& at = shot.flight.at;
    // Has to come first, because the centre is read from the playfield place that it brings up to
    // date.
    Show(shot);
    SpriteSlot& sprite = g_lpSprite->Slot(shot.sprite);
    sprite.owner = nullptr; // it has gone off already
    ScreenPoint centre{sprite.playfieldX, sprite.playfieldY};
    if (unit != -1)
    {
        // A body rises above the ground that it stands on, and a blast of radius 1 has to reach it.
        const SpriteSlot& body = g_lpSprite->Slot(unit);
        // With the body at y 200 and a box that starts at -60 and is 60 high, the centre is at
        // 170.
        centre = {body.playfieldX + body.frameBox.x + body.frameBox.width / 2,
            body.playfieldY + body.frameBox.y + body.frameBox.height / 2};
    }
    PlaySoundAt(shot.kind->bursting, at);
    g_lpSprite->ApplyBlast(shot.sprite, centre.x, centre.y, shot.fired.damage, shot.fired.radius,
        shot.fired.kind, SpriteOfSoldier(shot.fired.soldier));
    // ApplyBlast has dealt the damage and the sound has been played, so the explosion is given no
    // damage and is not heard.
    if (shot.kind->explosion != -1)
        g_lpExplosions->Spawn(
            {.at = at, .type = shot.kind->explosion, .scorch = true, .shake = true, .heard = false});
    // Must be last, because the reference named at points into the shot that is emptied here.
    Remove(shot);
}

void CWeaponSystem::Show(const Shot& shot)
{
    SpriteSlot& sprite = g_lpSprite->Slot(shot.sprite);
    const WorldPoint& at = shot.flight.at;
    sprite.x = at.x;
    sprite.y = at.y;
    sprite.z = at.z;
    sprite.cell = TruncatedCell(at);

    // At least 1, or the remainders below would divide by 0.
    const int pictures = std::max(shot.kind->pictures, 1);
    // A shot that waits or lies there keeps the first picture.
    int picture = 0;
    if (shot.state == SHOT_FLYING)
        switch (shot.kind->look)
        {
        case ShotLook::Loop:
            picture = shot.turns % pictures;
            break;
        case ShotLook::Directions:
            // With 16 pictures, heading 90 gives 4. Heading 350 is rounded to 16, which the
            // remainder turns into 0, north again.
            picture =
                static_cast<int>(std::lround(shot.flight.heading * static_cast<float>(pictures) / 360)) %
                pictures;
            break;
        case ShotLook::Growth:
            picture = std::min(shot.turns, pictures - 1);
            break;
        }
    g_lpSprite->SetFrame(shot.sprite, picture);
    // Blasts of this turn find it where it is now.
    g_lpSprite->SetCoordinateSystem(shot.sprite, WORLD_COORDINATES);
}

void CWeaponSystem::LeaveTrail(const Shot& shot, const WorldPoint& from) const
{
    static constexpr auto THICK = std::to_array<uint8_t>({SCRIPT_DELAY, 1, 0, 1, 2, SCRIPT_FADE, 1, 3, 4,
        SCRIPT_FADE, 2, 5, 6, SCRIPT_FADE, 3, 7, NO_FRAME, SCRIPT_REMOVE});
    static constexpr auto THIN =
        std::to_array<uint8_t>({SCRIPT_DELAY, 0, SCRIPT_FADE, 2, 5, 6, 7, NO_FRAME, SCRIPT_REMOVE});
    constexpr int PUFFS = 3;
    const ShotTrail trail = shot.kind->trail;
    // This depends on the view and the options of one machine. Hence the local pool and
    // CosmeticRand: nothing here may change what the machines have in common.
    if (trail == ShotTrail::None || !g_lpLocation->m_lpView || !g_DetailOptions.explosionTrails)
        return;
    for (int puff = 0; puff < PUFFS; puff++)
    {
        // Puffs stand at 0, 1/3 and 2/3 of the way. The end is left out, as the next turn starts
        // there.
        WorldPoint at = Between(from, shot.flight.at, static_cast<float>(puff) / PUFFS);
        at.z += static_cast<float>(CosmeticRand() % 5 - 2);
        const int sprite =
            g_lpSprite->CreateSpriteEx({.position = at, .pool = POOL_LOCAL}, m_Puffs.Frames(), {});
        if (sprite == -1)
            return;
        SpriteSlot& shown = g_lpSprite->Slot(sprite);
        m_Puffs.Centre(shown);
        shown.wallMode = 1; // in the light of what flies there
        g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
        if (trail == ShotTrail::Thin)
            g_lpSprite->StartScript(sprite, THIN, m_Puffs.Frames());
        else
            g_lpSprite->StartScript(sprite, THICK, m_Puffs.Frames());
    }
}

void CWeaponSystem::Remove(Shot& shot)
{
    // The sprite goes first, while its number is still known. The empty shot then marks the place
    // as free for TakeShot.
    g_lpSprite->RemoveSprite(shot.sprite);
    shot = {};
}

void CWeaponSystem::ClearAllShots()
{
    for (Shot& shot : m_Shots)
        if (shot.state != SHOT_FREE)
            Remove(shot);
}

void CWeaponSystem::Hash(StateHash& hash) const
{
    for (const Shot& shot : m_Shots)
    {
        if (shot.state == SHOT_FREE)
            continue;
        // The row of the shot table is not added: it is a pointer, and follows from the type.
        const NewShot& fired = shot.fired;
        const ArcFlight& flight = shot.flight;
        hash.Add(shot.state, shot.turns, shot.sprite, fired.type, fired.owner, fired.heading, fired.elevation,
            fired.speed, fired.damage, fired.radius, fired.kind, fired.soldier);
        hash.Add(flight.at.x, flight.at.y, flight.at.z, flight.rise, flight.forward);
    }
}
