/*
 * Shows the way of a shot as a streak that jumps from the muzzle to the end within two turns, with
 * sparks or a ring where it stops. ShowGunTrace lets a trace through when there is a view and
 * drawing is not suppressed, and Add stores the streak and starts the sprite. Update ages the
 * streaks, and Draw picks the part to paint by that age. The sprite runs by its own script and
 * needs no care afterwards.
 */
#include "mission/weapons/GunTraces.h"

#include "display/DirectDraw.h"
#include "mission/location/Location.h"
#include "mission/turn/TurnView.h"
#include "render/Compositor.h"
#include "render/ScriptCommands.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <array>
#include <cmath>

CGunTraces* g_lpGunTraces = nullptr;

// PARTS in Draw has one pair for each turn of this, so a longer life needs more pairs there.
constexpr int LIFETIME = 2;

void ShowGunTrace(const WorldPoint& muzzle, const WorldPoint& end, GunTrace kind)
{
    if (g_lpGunTraces && g_lpLocation->m_lpView && !g_bSuppressDrawing)
        g_lpGunTraces->Add(muzzle, end, kind);
}

CGunTraces::CGunTraces() : m_Sparks("Gore/ricochet", 6), m_Rings("Gore/ring", 6) {}

void CGunTraces::Add(const WorldPoint& from, const WorldPoint& to, GunTrace kind)
{
    static constexpr auto ONCE =
        std::to_array<uint8_t>({SCRIPT_DELAY, 0, 0, 1, 2, 3, SCRIPT_FADE, 2, 4, 5, NO_FRAME, SCRIPT_REMOVE});
    constexpr float EYES_ABOVE_GUN = 18;
    m_Streaks.push_back({{from.x, from.y, from.z - EYES_ABOVE_GUN}, to, kind});
    const PictureSeries& pictures = kind == GunTrace::Ring ? m_Rings : m_Sparks;
    const int sprite =
        g_lpSprite->CreateSpriteEx({.position = to, .pool = POOL_LOCAL}, pictures.Frames(), {});
    // The streak is already stored, so it is drawn even when no sprite is left for the sparks.
    if (sprite == -1)
        return;
    SpriteSlot& shown = g_lpSprite->Slot(sprite);
    pictures.Centre(shown);
    shown.wallMode = 1;
    g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
    g_lpSprite->StartScript(sprite, ONCE, pictures.Frames());
}

void CGunTraces::Update()
{
    if (g_bPaused)
        return;
    for (Streak& streak : m_Streaks)
        streak.turns++;
    // Streaks are drawn at ages 0 and 1 and go at 2, which keeps the index into PARTS within its
    // bounds.
    std::erase_if(m_Streaks, [](const Streak& streak) { return streak.turns >= LIFETIME; });
}

void CGunTraces::Draw(const SpriteView& view) const
{
    // First near the muzzle, then on to the end.
    constexpr std::array<std::array<float, 2>, LIFETIME> PARTS = {{{0.04F, 0.62F}, {0.5F, 1}}};
    constexpr std::array<std::array<int, 3>, 3> COLOURS = {
        {{255, 226, 150}, {255, 255, 255}, {214, 170, 255}}};
    constexpr float PIECE = 6; // long enough to be quick, short enough for the edge of a wall
    for (const Streak& streak : m_Streaks)
    {
        const auto& [first, last] = PARTS.at(streak.turns);
        // The colours stand in the order of GunTrace; a new kind without a row here makes at()
        // throw.
        const auto& [red, green, blue] = COLOURS.at(static_cast<size_t>(streak.kind));
        const WorldPoint& from = streak.from;
        const WorldPoint way{streak.to.x - from.x, streak.to.y - from.y, streak.to.z - from.z};
        const auto at = [&](float share) -> WorldPoint {
            return {from.x + way.x * share, from.y + way.y * share, from.z + way.z * share};
        };
        const float length = std::hypot(way.x, way.y, way.z) * (last - first);
        // A shot 300 units long shows 150 of them in its second turn, which makes 25 pieces. One
        // under 6 units would give 0, and the division below needs at least one.
        const int pieces = std::max(static_cast<int>(length / PIECE), 1);
        const float step = (last - first) / static_cast<float>(pieces);
        for (int piece = 0; piece < pieces; piece++)
        {
            const float begin = first + step * static_cast<float>(piece);
            // The middle of a piece decides for the whole of it, so a streak can vanish behind a
            // wall and come out again.
            if (IsBehindWall(at(begin + step / 2)))
                continue;
            const ScreenPoint start = WorldToPlayfield(at(begin)), end = WorldToPlayfield(at(begin + step));
            g_lpDirectDraw->DrawLine(start.x, start.y, end.x, end.y, red, green, blue,
                {.clip = true,
                    .playfield = true,
                    .scrollX = view.camera.x - view.origin.x,
                    .scrollY = view.camera.y - view.origin.y});
        }
    }
}
