#pragma once

#include "map/Geometry.h"
#include "mission/weapons/ExplosionTable.h"
#include "mission/weapons/PictureSeries.h"
#include "services/EventReceiver.h"
#include "services/StateHash.h"

#include <cstdint>
#include <span>
#include <vector>

struct NewExplosion
{
    WorldPoint at{};
    int type = EXPLOSION_FOUNTAIN;
    bool scorch = false; // leaves a mark on the floor
    bool shake = false;  // the view
    int repeats = 0;     // of the pictures
    int slowness = 0;    // further turns for each picture
    int radius = 0;      // both up to 255
    int damage = 0;
    int kind = DAMAGE_PLAIN;
    bool heard = true;
    int delay = 0; // turns until it starts
    int soldier = -1;
};

// Explosions, from the first flash to the last smoke.
class CExplosions
{
public:
    CExplosions();

    // The sprite, or -1 when there is none left.
    int Spawn(const NewExplosion& explosion);
    void Update();
    void Clear();
    void Hash(StateHash& hash) const;

private:
    struct Explosion
    {
        const ExplosionKind* kind = nullptr;
        int sprite = -1;
        std::vector<uint8_t> script; // of its own, since the blast is a part of it
        bool shakes = false;         // the view, when it begins
    };
    static bool IsOver(const Explosion& explosion);

    std::vector<Explosion> m_Explosions;
    std::vector<PictureSeries> m_Pictures; // by row of the ExplosionTable
};

extern CExplosions* g_lpExplosions;

// One of several explosions around a place.
struct ExplosionStep
{
    int dx = 0;
    int dy = 0;
    int dz = 0;
    int type = 0;
    int turns = 0; // to the next step, -1 for the last
    bool scorch = false;
    bool heard = false;
};

// Several explosions in a row, when something large goes up. They only look like it: they hurt nobody.
class ExplosionSequence
{
public:
    ExplosionSequence(std::span<const ExplosionStep> steps, const WorldPoint& at, int firstStep = 0)
        : m_Steps(steps), m_At(at), m_nStep(firstStep)
    {
    }
    // Once a turn; false when it is over.
    bool Step();

private:
    std::span<const ExplosionStep> m_Steps;
    WorldPoint m_At;
    int m_nStep;
    int m_nTurns = 0;
};
