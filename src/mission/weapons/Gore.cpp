/*
 * Throws drops and pieces out of whatever is hit, lets them fly under gravity and lie on the
 * ground for a while, and plays the cloud over a death. SpawnGore and StartDeathBurst are the
 * gate: they pass the call on to g_lpGore while there is a view and drawing is not suppressed.
 * Spawn fills m_Drops, and DrawGore takes each drop through its flight in Fly, its time on the
 * ground and its removal. A death cloud is not kept in that list, since its sprite script takes it
 * away.
 */
#include "mission/weapons/Gore.h"

#include "devices/SoundEffects.h"
#include "mission/location/Location.h"
#include "mission/turn/TurnView.h"
#include "mission/weapons/GoreTable.h"
#include "render/ScriptCommands.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>
#include <array>
#include <string>

CGore* g_lpGore = nullptr;

static float Between(float low, float high)
{
    // A draw of 0 gives low and a draw of 32767 gives high, so Between(-6, 6) with 16384 comes out
    // close to 0.
    constexpr float MOST = 32767;
    return low + (high - low) * static_cast<float>(CosmeticRand()) / MOST;
}

void SpawnGore(const WorldPoint& at, int type, float heading, int number)
{
    if (g_lpGore && g_lpLocation->m_lpView && !g_bSuppressDrawing)
        g_lpGore->Spawn(at, type, heading, number);
}

void StartDeathBurst(const WorldPoint& at, bool isTorn)
{
    // The particles option is asked here because Burst does not ask. Spawn asks for itself, after
    // its sound, so a hit is heard even with particles turned off.
    if (g_lpGore && g_lpLocation->m_lpView && !g_bSuppressDrawing && g_DetailOptions.particles)
        g_lpGore->Burst(at, isTorn);
}

CGore::CGore() : m_DeathBurst("Explosions/deathburst", 16)
{
    // The series stand in the order of the table's rows, which Spawn counts on. Each holds eight
    // pictures: 0 to 3 for the flight, 4 to 7 for lying.
    for (const GoreKind& kind : GoreKinds())
        m_Pictures.emplace_back(std::string("Gore/") + kind.picture, 2 * GORE_PICTURES);
}

void CGore::Spawn(const WorldPoint& at, int type, float heading, int number)
{
    constexpr int SOUND_OF_HIT = 13;
    constexpr float SPREAD = 35; // degrees to each side
    const GoreKind& kind = FindGoreKind(type);
    if (kind.isHit && g_pSoundEffects)
        g_pSoundEffects->PlayAt(SOUND_OF_HIT, at.x, at.y, at.z, CSoundEffects::Cached);
    if (!g_DetailOptions.particles)
        return;

    // FindGoreKind returns a reference into the very array that GoreKinds spans, so the difference
    // of the pointers is the row. A copy of the row would break this.
    const PictureSeries& pictures = m_Pictures[&kind - GoreKinds().data()];
    for (int i = 0; i < (number == -1 ? kind.drops : number); i++)
    {
        const int sprite =
            g_lpSprite->CreateSpriteEx({.position = {at.x, at.y, at.z + kind.height + Between(-6, 6)},
                                           .frameNumber = CosmeticRand() % GORE_PICTURES,
                                           .pool = POOL_LOCAL},
                pictures.Frames(), {});
        // With no sprite left the remaining drops are given up; those already made fly on.
        if (sprite == -1)
            return;
        pictures.Centre(g_lpSprite->Slot(sprite));
        g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
        // One in four flies back at whoever fired.
        const bool goesOn = heading != -1 && CosmeticRand() % 4 != 0;
        // A heading of 90 gives a way between 55 and 125 degrees. Without a heading, and for the
        // quarter that does not go on, it is any direction.
        const float way = goesOn ? heading + Between(-SPREAD, SPREAD) : Between(0, 360);
        Drop& drop = m_Drops.emplace_back();
        drop.sprite = sprite;
        drop.stays = kind.stays;
        PolarOffset(0, 0, way, kind.speed * Between(0.1F, 1), drop.way.x, drop.way.y);
        drop.way.z = kind.rise * Between(-0.2F, 1);
    }
}

void CGore::Burst(const WorldPoint& at, bool isTorn)
{
    static constexpr auto WHOLE = std::to_array<uint8_t>({SCRIPT_DELAY, 0, SCRIPT_FADE, 1, 0, 1, 2, 3, 4, 5,
        6, 7, SCRIPT_FADE, 2, 8, 9, 10, 11, SCRIPT_FADE, 3, 12, 13, 14, 15, NO_FRAME, SCRIPT_REMOVE});
    static constexpr auto SHORT = std::to_array<uint8_t>({SCRIPT_DELAY, 0, 2, 3, 4, 5, 6, 7, SCRIPT_FADE, 2,
        8, 9, 10, 11, SCRIPT_FADE, 3, 12, 13, 14, 15, NO_FRAME, SCRIPT_REMOVE});
    const int sprite =
        g_lpSprite->CreateSpriteEx({.position = at, .pool = POOL_LOCAL}, m_DeathBurst.Frames(), {});
    if (sprite == -1)
        return;
    m_DeathBurst.Centre(g_lpSprite->Slot(sprite), 0.5F, 0.75F);
    g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
    // A torn body skips pictures 0 and 1, so its cloud starts at picture 2.
    if (isTorn)
        g_lpSprite->StartScript(sprite, SHORT, m_DeathBurst.Frames());
    else
        g_lpSprite->StartScript(sprite, WHOLE, m_DeathBurst.Frames());
}

bool CGore::Fly(Drop& drop)
{
    constexpr float GRAVITY = 1.2F;
    constexpr int LONGEST_FLIGHT = 60;
    const MapGrid& grid = g_lpZoneMap->grid;
    SpriteSlot& shown = g_lpSprite->Slot(drop.sprite);
    const auto isFree = [&grid](float x, float y, float z)
    { return grid.IsCellWalkable(CellOf(x), CellOf(y), TruncatedLevel(z)); };

    // The next column is tested at the present height, before the drop moves, so it never enters
    // the wall sideways.
    if (!isFree(shown.x + drop.way.x, shown.y + drop.way.y, shown.z))
        drop.way.x = drop.way.y = 0; // runs down the wall
    shown.x += drop.way.x;
    shown.y += drop.way.y;
    drop.way.z -= GRAVITY;
    const float next = shown.z + drop.way.z;
    const bool lands = next <= 0 || !isFree(shown.x, shown.y, next);
    // A falling drop is set on the floor of the level it was in. A rising one has met a ceiling:
    // it loses its upward speed, keeps its height and falls from the next turn on.
    if (!lands)
        shown.z = next;
    else if (drop.way.z < 0)
        shown.z = static_cast<float>(TruncatedLevel(shown.z) * LEVEL_HEIGHT);
    else
        drop.way.z = 0;
    // A drop that finds no ground is taken as landed on its 61st turn, so none flies for ever.
    return (lands && drop.way.z < 0) || ++drop.turns > LONGEST_FLIGHT;
}

void CGore::DrawGore()
{
    constexpr int TURNS_TO_LIE = 60;
    if (g_bPaused)
        return;
    for (Drop& drop : m_Drops)
    {
        if (drop.lies)
        {
            if (!drop.stays && --drop.turns == 0)
                g_lpSprite->RemoveSprite(drop.sprite);
        }
        else if (Fly(drop))
        {
            drop.lies = true;
            // From here turns counts down, from 60 to 69, so the drops of one hit do not all
            // vanish together.
            drop.turns = TURNS_TO_LIE + CosmeticRand() % 10;
            g_lpSprite->SetFrame(drop.sprite, GORE_PICTURES + CosmeticRand() % GORE_PICTURES);
        }
        else
            g_lpSprite->SetFrame(drop.sprite, drop.turns % GORE_PICTURES);
    }
    // Erasing waits until the loop is done, since it would upset the iteration. Drops that stay
    // are not counted down, so they keep their turns above 0 and remain.
    std::erase_if(m_Drops, [](const Drop& drop) { return drop.lies && drop.turns == 0; });
}
