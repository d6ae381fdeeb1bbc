#pragma once

#include "map/Geometry.h"
#include "mission/weapons/PictureSeries.h"
#include "services/StateHash.h"

#include <array>
#include <vector>

enum SmokeKind : int32_t
{
    SMOKE_VENT = 0,
    SMOKE_MANHOLE = 1,
    SMOKE_CHIMNEY = 2,
    SMOKE_FIRE = 7, // burns down; all others go on for ever
    SMOKE_OF_WRECK = 8,
    SMOKE_KINDS = 10, // the others smoke like vents
};

// Smoke from chimneys, manholes and wrecks, and fires that burn down. Of all places that smoke only a few do
// so at a time.
class CSmokeEmitters
{
public:
    CSmokeEmitters();

    void AddSource(const WorldPoint& at, SmokeKind kind);
    void Update();
    void Hash(StateHash& hash) const;

private:
    static constexpr size_t MOST_PUFFS = 10;

    struct Source
    {
        WorldPoint at{};
        SmokeKind kind = SMOKE_VENT;
        bool isSmoking = false;
    };
    struct Puff
    {
        int source = -1;
        int sprite = -1;
        int wait = -1; // turns until the next one
    };
    struct Fire
    {
        int sprite = -1;
        int stage = 0;
        int turns = 0; // in this stage
    };
    int Show(const WorldPoint& at, SmokeKind kind, FrameScript script) const;
    void UpdatePuff(Puff& puff);
    void StartPuff(Puff& puff);
    void StartFire(const WorldPoint& at);
    bool BurnsOn(Fire& fire) const;

    static constexpr int STAGES = 3; // of fires

    std::array<PictureSeries, SMOKE_KINDS> m_Pictures;
    std::array<std::vector<uint8_t>, SMOKE_KINDS> m_PuffScripts;
    std::array<std::vector<uint8_t>, STAGES> m_FireScripts;
    std::vector<Source> m_Sources;
    std::vector<Puff> m_Puffs;
    std::vector<Fire> m_Fires;
};

extern CSmokeEmitters* g_lpSmokeEmitters;
