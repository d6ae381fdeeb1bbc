/*
 * Shows explosions as sprites that run byte scripts. Spawn finds the kind, settles the place,
 * creates the sprite and starts a script that waits, sounds, does the damage, plays the pictures
 * and removes the sprite. The list m_Explosions owns the script bytes while the sprite uses them;
 * Update drops finished entries, adjusts the others and shakes the view once. ExplosionSequence
 * spawns several explosions one after another through the same Spawn.
 */
#include "mission/weapons/Explosions.h"

#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/turn/TurnView.h"
#include "mission/units/UnitGeometry.h"
#include "render/ScriptCommands.h"
#include "render/Sprite.h"

#include <algorithm>
#include <string>
#include <utility>

CExplosions* g_lpExplosions = nullptr;

namespace
{

using Script = std::vector<uint8_t>;

uint8_t Byte(int value)
{
    // Values beyond a byte are cut off, not wrapped: 300 becomes 255 and -5 becomes 0.
    return static_cast<uint8_t>(std::clamp(value, 0, 255));
}

void Append(Script& script, std::initializer_list<int> bytes)
{
    for (const int byte : bytes)
        script.push_back(Byte(byte));
}

// Nobody: the number of no soldier.
constexpr int NO_SOLDIER = 88;

Script MakeScript(const NewExplosion& explosion, const ExplosionKind& kind, bool leavesMark)
{
    Script script;
    // The wait stands first, so that sound and damage are held back with the pictures.
    if (explosion.delay > 0)
        Append(script, {SCRIPT_WAIT, explosion.delay});
    Append(script, {SCRIPT_DELAY, explosion.slowness});
    if (explosion.heard && kind.sound != -1)
        Append(script, {SCRIPT_SOUND, kind.sound});
    // A soldier of -1 would be clamped to 0 and name the first one, hence the special number.
    if (explosion.radius > 0)
        Append(script, {SCRIPT_BLAST, explosion.radius, explosion.damage, explosion.kind,
                           explosion.soldier == -1 ? NO_SOLDIER : explosion.soldier});

    // Loops come back to this label, so each round starts unfaded and glowing again, while sound
    // and blast before it happen once.
    Append(script, {SCRIPT_LABEL, SCRIPT_FADE, 0, SCRIPT_GLOW, kind.light, 0});
    const bool isSteady = explosion.repeats > 0 && kind.smoke == 0; // as water from a pipe
    for (int picture = 0; picture < kind.pictures; picture++)
    {
        // The smoke thins out.
        if (picture == kind.smoke)
            Append(script, {SCRIPT_GLOW, 0, 0});
        const int smoke = std::max(kind.smoke, kind.pictures / 2);
        // With 16 pictures and smoke from 10, the fade is 1 at picture 10, 2 at 12 and 3 from 14
        // on. Kinds with no smoke number start to fade halfway.
        if (picture >= smoke && !isSteady)
            Append(script, {SCRIPT_FADE, 1 + 3 * (picture - smoke) / (kind.pictures - smoke)});
        Append(script, {picture});
    }
    if (explosion.repeats > 0)
        Append(script, {SCRIPT_LOOP, SCRIPT_LABEL, explosion.repeats + 1});
    // Pictures count from 0, so this number is the one behind the last: the mark.
    if (leavesMark)
        Append(script, {SCRIPT_DELAY, 0, SCRIPT_FADE, 1, SCRIPT_ALWAYS, kind.pictures});
    Append(script, {SCRIPT_REMOVE});
    return script;
}

// Puts the point down onto a floor right below it.
bool FindFloor(WorldPoint& at)
{
    const int level = TruncatedLevel(at.z);
    const MapGrid& grid = g_lpZoneMap->grid;
    // Without a solid cell below, the point stays as it is and no mark is left.
    if (!grid.IsCellBlocking(CellOf(at.x), CellOf(at.y), level - 1))
        return false;
    at.z = static_cast<float>(level * LEVEL_HEIGHT);
    return true;
}

} // namespace

CExplosions::CExplosions()
{
    // The order must stay that of the table, as Spawn uses the same index for both.
    for (const ExplosionKind& kind : ExplosionKinds())
        m_Pictures.emplace_back(
            std::string("Explosions/") + kind.picture, kind.pictures + (kind.burns ? 1 : 0));
}

int CExplosions::Spawn(const NewExplosion& explosion)
{
    const auto kinds = ExplosionKinds();
    const auto kind = std::ranges::find(kinds, explosion.type, &ExplosionKind::type);
    if (kind == kinds.end())
        return -1;
    // From inside a floor it would see nobody.
    WorldPoint at = OntoFloor(explosion.at);
    // FindFloor comes last, so only an explosion that is to leave a mark gets moved down.
    const bool leavesMark = explosion.scorch && kind->burns && FindFloor(at);
    const PictureSeries& pictures = m_Pictures[kind - kinds.begin()];
    const bool hurts = explosion.radius > 0 && explosion.damage > 0;
    const int sprite = g_lpSprite->CreateSpriteEx(
        {.position = at, .frameNumber = NO_FRAME, .pool = hurts ? POOL_FORCED : POOL_ORDINARY},
        pictures.Frames(), {});
    if (sprite == -1)
        return -1;

    constexpr float GROUND = 0.75F; // how far down the pictures it lies
    SpriteSlot& shown = g_lpSprite->Slot(sprite);
    pictures.Centre(shown, 0.5F, GROUND);
    shown.cell = TruncatedCell(at);
    shown.wallMode = kind->smoke > 0 ? 1 : 0;
    g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
    m_Explosions.push_back({&*kind, sprite, MakeScript(explosion, *kind, leavesMark), explosion.shake});
    // The sprite gets the bytes of the stored entry, not of a temporary, because IsOver recognises
    // them by their address.
    g_lpSprite->StartScript(sprite, m_Explosions.back().script, pictures.Frames());
    // Creatures are warned at once, even if the blast itself is still waiting.
    if (hurts)
        g_lpMonster->WarnCreaturesNear(at, 4, 100, false);
    return sprite;
}

bool CExplosions::IsOver(const Explosion& explosion)
{
    // The slot may already serve another sprite, so its number proves nothing; only a slot that
    // still runs these very bytes is ours.
    return g_lpSprite->Slot(explosion.sprite).script.script.data() != explosion.script.data();
}

void CExplosions::Update()
{
    // This has to come first, or the loop would change slots that have passed to others.
    std::erase_if(m_Explosions, IsOver);
    for (Explosion& explosion : m_Explosions)
    {
        SpriteSlot& shown = g_lpSprite->Slot(explosion.sprite);
        // No picture shows yet, as during the wait, so the shake is kept for later.
        if (shown.frameNumber == NO_FRAME)
            continue;
        shown.wallMode = shown.frameNumber < explosion.kind->smoke ? 1 : 0;
        // The flag is cleared even when there is no view, so a shake is never made up for
        // afterwards.
        if (std::exchange(explosion.shakes, false) && g_lpLocation->m_lpView)
            g_lpLocation->m_lpView->Shake(g_lpSprite->GetPosition(explosion.sprite));
    }
}

void CExplosions::Clear()
{
    for (const Explosion& explosion : m_Explosions)
        if (!IsOver(explosion))
            g_lpSprite->RemoveSprite(explosion.sprite);
    m_Explosions.clear();
}

void CExplosions::Hash(StateHash& hash) const
{
    for (const Explosion& explosion : m_Explosions)
    {
        hash.Add(explosion.sprite);
        for (const uint8_t byte : explosion.script)
            hash.Add(byte);
    }
}

bool ExplosionSequence::Step()
{
    // A step with 3 turns spawns on one call, lets two calls pass and makes way for the next step
    // on the fourth.
    if (m_nTurns > 1)
    {
        m_nTurns--;
        return true;
    }
    if (m_nStep < 0 || m_nStep >= std::ssize(m_Steps))
        return false;
    const ExplosionStep& step = m_Steps[m_nStep++];
    g_lpExplosions->Spawn({.at = {m_At.x + static_cast<float>(step.dx), m_At.y + static_cast<float>(step.dy),
                               m_At.z + static_cast<float>(step.dz)},
        .type = step.type,
        .scorch = step.scorch,
        .heard = step.heard});
    m_nTurns = step.turns;
    // A step with -1 turns is the last: the negative index makes later calls return false without
    // spawning.
    if (step.turns == -1)
        m_nStep = -1;
    return step.turns != -1;
}
