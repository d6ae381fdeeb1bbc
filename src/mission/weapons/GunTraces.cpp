#include "mission/weapons/GunTraces.h"

#include "display/DirectDraw.h"
#include "mission/location/Location.h"
#include "render/ScriptCommands.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"

#include <array>

CGunTraces* g_lpGunTraces = nullptr;

constexpr int LIFETIME = 2;

void ShowGunTrace(const WorldPoint& muzzle, const WorldPoint& end, GunTrace kind, bool hitsGround)
{
    if (g_lpGunTraces && g_lpLocation->m_lpView && !g_bSuppressDrawing)
        g_lpGunTraces->Add(muzzle, end, kind, hitsGround);
}

CGunTraces::CGunTraces() : m_Sparks("Gore/ricochet", 6), m_Rings("Gore/ring", 6) {}

void CGunTraces::Add(const WorldPoint& from, const WorldPoint& to, GunTrace kind, bool hitsGround)
{
    static constexpr auto ONCE =
        std::to_array<uint8_t>({SCRIPT_DELAY, 0, 0, 1, 2, 3, SCRIPT_FADE, 2, 4, 5, NO_FRAME, SCRIPT_REMOVE});
    constexpr float EYES_ABOVE_GUN = 18;
    m_Streaks.push_back({{from.x, from.y, from.z - EYES_ABOVE_GUN}, to, kind});
    if (!hitsGround && kind != GunTrace::Ring)
        return;
    const PictureSeries& pictures = kind == GunTrace::Ring ? m_Rings : m_Sparks;
    const int sprite =
        g_lpSprite->CreateSpriteEx({.position = to, .pool = POOL_LOCAL}, pictures.Frames(), {});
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
    std::erase_if(m_Streaks, [](const Streak& streak) { return streak.turns >= LIFETIME; });
}

void CGunTraces::Draw(const SpriteView& view) const
{
    // First near the muzzle, then on to the end.
    constexpr std::array<std::array<float, 2>, LIFETIME> PARTS = {{{0.04F, 0.62F}, {0.5F, 1}}};
    constexpr std::array<std::array<int, 3>, 3> COLOURS = {
        {{255, 226, 150}, {255, 255, 255}, {214, 170, 255}}};
    for (const Streak& streak : m_Streaks)
    {
        const ScreenPoint from = WorldToPlayfield(streak.from), to = WorldToPlayfield(streak.to);
        const auto& [first, last] = PARTS.at(streak.turns);
        const auto at = [&](float share)
        {
            return ScreenPoint{from.x + static_cast<int>(static_cast<float>(to.x - from.x) * share),
                from.y + static_cast<int>(static_cast<float>(to.y - from.y) * share)};
        };
        const ScreenPoint start = at(first), end = at(last);
        const auto& [red, green, blue] = COLOURS.at(static_cast<size_t>(streak.kind));
        g_lpDirectDraw->DrawLine(start.x, start.y, end.x, end.y, red, green, blue,
            {.clip = true,
                .playfield = true,
                .scrollX = view.camera.x - view.origin.x,
                .scrollY = view.camera.y - view.origin.y});
    }
}
