/*
 * Runs creatures that sleep until a thing they are tied to wakes them, then rise close by and spit
 * mines at soldiers. Hide fills a free slot, Wake raises the sleepers, and from then on Update
 * moves worms and mines from state to state, often by waiting for the script started with the last
 * state to end. Damage and TripMine find their target by its sprite number. Mines are kept in the
 * slot of their worm but outlive it, since Update steps them whatever state the worm is in.
 */
#include "mission/objective/Worms.h"

#include "campaign/CharacterDatabase.h"
#include "campaign/ItemNumber.h"
#include "mission/location/Location.h"
#include "mission/objective/MissionObjects.h"
#include "mission/objective/Objective.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/Placement.h"
#include "mission/weapons/Explosions.h"
#include "mission/weapons/Shots.h"
#include "render/ScriptCommands.h"
#include "services/Random.h"

#include <algorithm>

namespace
{

constexpr int MINE = 36; // of OBJECT_TYPES

constexpr auto RISES = []
{
    constexpr int FRAMES = 27;
    std::array<uint8_t, FRAMES + 4> script{SCRIPT_DELAY, 0, SCRIPT_MODE};
    for (int frame = 0; frame < FRAMES; frame++)
        script[3 + frame] = static_cast<uint8_t>(frame);
    script.back() = SCRIPT_CLOSE;
    return script;
}();
constexpr uint8_t WAITS[] = {SCRIPT_DELAY, 0, SCRIPT_MODE, 26, SCRIPT_ALWAYS, 26, 26, SCRIPT_LABEL, 28,
    SCRIPT_GO_TOO, SCRIPT_LABEL, SCRIPT_CLOSE};
constexpr uint8_t DIES[] = {
    SCRIPT_DELAY, 0, SCRIPT_MODE, 27, SCRIPT_ALWAYS, 27, 27, SCRIPT_REMOVE, SCRIPT_CLOSE};

constexpr uint8_t MINE_TURNS[] = {SCRIPT_DELAY, 0, SCRIPT_MODE, 10, SCRIPT_LABEL, 11, 12, 13, 14, 15, 16, 17,
    10, SCRIPT_GO_TOO, SCRIPT_LABEL, SCRIPT_CLOSE};
constexpr uint8_t MINE_OPENS[] = {SCRIPT_DELAY, 0, SCRIPT_MODE, 0, 1, 2, 3, 4, 5, 6, SCRIPT_CLOSE};
constexpr uint8_t MINE_PULSES[] = {
    SCRIPT_DELAY, 0, SCRIPT_MODE, 7, SCRIPT_LABEL, 7, 8, 9, SCRIPT_GO_TOO, SCRIPT_LABEL, SCRIPT_CLOSE};
// StepMine waits for the end of this script before the mine bursts, so its length is the time a
// soldier has to get away.
constexpr uint8_t MINE_CLOSES[] = {SCRIPT_DELAY, 0, SCRIPT_MODE, 6, 5, 4, 3, 2, 1, 0, SCRIPT_CLOSE};

FrameTable WormFrames()
{
    return g_lpObjective->m_Looks.FramesOf("16-bit/sprites/misc/worms/worm", 0, 29, 0);
}

// The range shrinks to each nearer soldier found, so the last one kept is the nearest. Of two
// equally far the one with the lower index stays, and a distance equal to the range does not
// count. The result is -1 when nobody is near enough.
int FindNearestSoldier(const WorldPoint& at, int range)
{
    const std::span<const SoldierRecord> soldiers = std::as_const(*g_lpPlayerCharacter).Soldiers();
    int nearest = -1;
    for (int soldier = 0; soldier < std::ssize(soldiers); soldier++)
    {
        const SoldierRecord& record = soldiers[soldier];
        if (!IsPlayersSoldier(record.SoldierKind) || !record.IsInPlay() || record.hSprite == -1)
            continue;
        const WorldPoint there = g_lpPlayerCharacter->Position(soldier);
        if (const int distance = DistanceBetweenPoints(at, there); distance < range)
        {
            range = distance;
            nearest = soldier;
        }
    }
    return nearest;
}
bool IsSomebodyAt(const WorldPoint& at)
{
    constexpr int NEAR = 96;
    return FindNearestSoldier(at, NEAR) != -1;
}

// Above its cell, where the picture of the worm has its middle.
int PlaceWorm(const CellPoint& cell)
{
    WorldPoint at = FloorCentre(cell);
    at.x -= 70;
    at.y -= 5;
    const int sprite =
        g_lpSprite->CreateSpriteEx({.position = at, .pool = POOL_FORCED, .cell = cell}, WormFrames(), {});
    g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
    g_lpSprite->SetCell(sprite, cell.x, cell.y, cell.z);
    return sprite;
}

} // namespace

void Worms::Hide(std::span<const int32_t> things)
{
    // With no free slot the things simply get no worm. Dead worms do not count as free.
    const auto worm = std::ranges::find(m_Worms, WORM_FREE, &Worm::state);
    if (worm == m_Worms.end())
        return;
    worm->state = WORM_SLEEPS;
    worm->things.assign(things.begin(), things.end());
}

void Worms::Wake(int thing, const CellPoint& cell)
{
    constexpr int RADIUS = 10, SIZE = 2;
    for (Worm& worm : m_Worms)
    {
        if (worm.state != WORM_SLEEPS || std::ranges::find(worm.things, thing) == worm.things.end())
            continue;
        // For a thing at x 20 the search starts at 22, 23 or 24. Both numbers are drawn before a
        // spot is known, so the random sequence moves on even when none is found.
        const int x = cell.x + 2 + GameRand() % 3;
        const int y = cell.y + 2 + GameRand() % 3;
        // Without a clear spot, or if Rise gets no sprite, the worm sleeps on and a later call can
        // try again.
        if (const auto spot =
                FindClearSpot(*g_lpLocation->m_pZoneMap, {x, y, g_lpLocation->m_nMainLevel}, RADIUS, SIZE))
            Rise(worm, *spot);
    }
}

void Worms::Rise(Worm& worm, const CellPoint& cell)
{
    constexpr int WORM = 5; // in the table of creatures
    worm.sprite = PlaceWorm(cell);
    if (worm.sprite == -1)
        return;
    const CreatureStatRecord* const row = g_lpCharacterDatabase->GetCreatureById(WORM);
    worm.state = WORM_RISES;
    worm.health = row ? row->m_nHealth : 1;
    worm.cell = cell;
    MakeTarget(worm.sprite, EVENT_CLASS_WORM);
    g_lpSprite->SetHitRect(worm.sprite, 0, 30, 64, 100);
    g_lpSprite->StartScript(worm.sprite, RISES, WormFrames());
}

bool Worms::Damage(int sprite, int damage)
{
    const auto worm = std::ranges::find(m_Worms, sprite, &Worm::sprite);
    // A dead worm holds -1 as its sprite, so -1 must be refused or it would match that one. Health
    // has to fall below zero: 10 points of damage leave a worm of 10 alive at 0, and one more
    // point kills it.
    if (sprite == -1 || worm == m_Worms.end() || (worm->health -= damage) >= 0)
        return false;
    g_lpSprite->RemoveSprite(sprite);
    worm->sprite = -1;
    worm->state = WORM_DEAD;
    g_lpSprite->StartScript(PlaceWorm(worm->cell), DIES, WormFrames());
    return true;
}

bool Worms::TripMine(int sprite)
{
    for (Worm& worm : m_Worms)
        for (Mine& mine : worm.mines)
        {
            if (mine.state == MINE_FREE || mine.sprite != sprite)
                continue;
            // A mine that flies, opens or is already tripped stays as it is; the answer true only
            // says that the sprite is a mine.
            if (mine.state == MINE_WAITS)
            {
                mine.state = MINE_TRIPPED;
                g_lpSprite->StartScript(sprite, MINE_CLOSES, FramesOfObject(MINE));
            }
            return true;
        }
    return false;
}

void Worms::Update()
{
    constexpr int TURNS_BETWEEN = 102;
    for (Worm& worm : m_Worms)
    {
        if (worm.state == WORM_RISES && g_lpSprite->IsScriptFinished(worm.sprite))
        {
            g_lpSprite->StartScript(worm.sprite, WAITS, WormFrames());
            worm.state = WORM_SPITS;
            // The timer starts full, so the first try to spit comes on the next turn and not 102
            // turns later.
            worm.timer = TURNS_BETWEEN;
        }
        else if (worm.state == WORM_SPITS && ++worm.timer >= TURNS_BETWEEN)
        {
            // Reset even if Spit finds no target: the next try is again 102 turns away.
            worm.timer = 0;
            Spit(worm);
        }
        for (Mine& mine : worm.mines)
            StepMine(mine);
    }
}

void Worms::Spit(Worm& worm)
{
    constexpr int RANGE = 192, AS_GRENADE = 4, APART = 3;
    constexpr float MOUTH = 48; // above the floor
    WorldPoint from = FloorCentre(worm.cell);
    const int soldier = FindNearestSoldier(from, RANGE);
    const auto mine = std::ranges::find(worm.mines, MINE_FREE, &Mine::state);
    if (soldier == -1 || mine == worm.mines.end())
        return;
    const WorldPoint to = g_lpPlayerCharacter->Position(soldier);
    const CellPoint cell = g_lpPlayerCharacter->Cell(soldier);
    const auto isMined = [&cell](const Mine& other)
    {
        // For a soldier at 20, 20 a mine meant for 23, 17 prevents another, and one for 24, 20
        // does not. Mines in the air count too, by the cell they were aimed at.
        return other.state != MINE_FREE && std::abs(other.target.x - cell.x) <= APART &&
               std::abs(other.target.y - cell.y) <= APART;
    };
    const float heading = AngleBetweenPoints(from, to);
    const auto aim = g_lpWeaponSystem->SolveBallisticAim(from, to, heading, AS_GRENADE);
    if (!aim || std::ranges::any_of(worm.mines, isMined))
        return;
    from.z += MOUTH;
    mine->sprite = LoadObject(MINE, from, 0);
    // The state is set only after this, so a failure leaves the slot free for the next try.
    if (mine->sprite == -1)
        return;
    mine->state = MINE_FLIES;
    mine->target = cell;
    mine->flight = StartArc(from, heading, aim->elevation, aim->speed);
    MakeTarget(mine->sprite, EVENT_CLASS_WORM_MINE);
    g_lpSprite->StartScript(mine->sprite, MINE_TURNS, FramesOfObject(MINE));
}

// Every state but MINE_BURSTS returns from within the switch, so only that one reaches the
// explosion below it. A mine set to burst, here or in Fly, therefore goes off on its next step and
// not at once.
void Worms::StepMine(Mine& mine)
{
    constexpr int RADIUS = 64;
    const auto go = [&mine](MineState state, FrameScript script)
    {
        mine.state = state;
        g_lpSprite->StartScript(mine.sprite, script, FramesOfObject(MINE));
    };
    switch (mine.state)
    {
    case MINE_FREE:
        return;
    case MINE_FLIES:
        return Fly(mine);
    case MINE_LANDS:
        if (g_lpSprite->IsScriptFinished(mine.sprite))
            go(MINE_WAITS, MINE_PULSES);
        return;
    case MINE_WAITS:
        if (IsSomebodyAt(mine.flight.at))
            go(MINE_TRIPPED, MINE_CLOSES);
        return;
    case MINE_TRIPPED:
        if (g_lpSprite->IsScriptFinished(mine.sprite))
            mine.state = MINE_BURSTS;
        return;
    case MINE_BURSTS:
        break;
    }
    const EquipmentRecord* const equipment = g_lpCharacterDatabase->GetEquipmentById(GEAR_WORMS_MINE);
    WorldPoint at = mine.flight.at;
    at.z += 8;
    g_lpExplosions->Spawn({.at = at,
        .type = EXPLOSION_FLESH,
        .scorch = true,
        .radius = RADIUS,
        .damage = equipment ? equipment->m_nDamage : 0,
        .kind = DAMAGE_SLIME,
        .delay = 1});
    // The sprite has to go first, because the reset wipes its number.
    g_lpSprite->RemoveSprite(mine.sprite);
    mine = {};
}

void Worms::Fly(Mine& mine)
{
    // StepArc moves the flight itself, so the old point is copied beforehand. The sprite is
    // shifted in x and y by the difference only, which keeps whatever offset its picture was
    // placed with; its height is taken over directly.
    const WorldPoint before = mine.flight.at;
    const TraceResult stopped = StepArc(*g_lpLocation->m_pZoneMap, mine.flight, false);
    const WorldPoint& at = mine.flight.at;
    SpriteSlot& sprite = g_lpSprite->Slot(mine.sprite);
    sprite.x += at.x - before.x;
    sprite.y += at.y - before.y;
    sprite.z = at.z;
    sprite.cell = sprite.occlusionCell = TruncatedCell(at);
    if (!stopped)
        return;
    // On the ground it waits; what hits a wall bursts there.
    const auto ground = static_cast<float>(g_lpLocation->m_nMainLevel * LEVEL_HEIGHT);
    // Stopped at the height of the ground or above it, the mine has hit something other than the
    // floor. Below that it would open, unless somebody is within 96 units already.
    if (at.z >= ground || IsSomebodyAt(at))
    {
        mine.state = MINE_BURSTS;
        return;
    }
    sprite.z = mine.flight.at.z = ground;
    // The cell it was aimed at gives way to the one it reached, and Spit keeps its distance from
    // that.
    mine.target = {CellOf(at.x), CellOf(at.y), g_lpLocation->m_nMainLevel};
    mine.state = MINE_LANDS;
    g_lpSprite->StartScript(mine.sprite, MINE_OPENS, FramesOfObject(MINE));
}

void Worms::Hash(StateHash& hash) const
{
    // Free slots are added as well, so it matters which slot a worm or mine is in.
    for (const Worm& worm : m_Worms)
    {
        hash.Add(worm.state, worm.sprite, worm.health, worm.timer);
        for (const Mine& mine : worm.mines)
            hash.Add(mine.state, mine.sprite, mine.flight.at.x, mine.flight.at.y, mine.flight.at.z);
    }
}
