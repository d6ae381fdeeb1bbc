#pragma once

#include "mission/weapons/PictureSeries.h"
#include "render/SpriteLooks.h"

#include <vector>

enum class GunTrace
{
    Bullet,
    Beam, // white
    Ring, // grows around its target
};

// The ways of beams, and of bullets that miss: a streak for two turns, and sparks and dust where it ends.
// Only the player of this machine sees them.
class CGunTraces
{
public:
    CGunTraces();

    void Add(const WorldPoint& from, const WorldPoint& to, GunTrace kind);
    void Update(); // once a turn
    void Draw(const SpriteView& view) const;

private:
    struct Streak
    {
        WorldPoint from{};
        WorldPoint to{};
        GunTrace kind = GunTrace::Bullet;
        int turns = 0;
    };
    std::vector<Streak> m_Streaks;
    PictureSeries m_Sparks;
    PictureSeries m_Rings;
};

extern CGunTraces* g_lpGunTraces;

// Nothing while nobody looks.
void ShowGunTrace(const WorldPoint& muzzle, const WorldPoint& end, GunTrace kind);
