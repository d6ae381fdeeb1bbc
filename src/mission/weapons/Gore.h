#pragma once

#include "map/Geometry.h"
#include "mission/weapons/PictureSeries.h"

#include <vector>

// What is left of whatever was hit: drops and pieces that fly, fall and lie there for a while. Only the
// player of this machine sees them, and nobody stumbles over them.
class CGore
{
public:
    CGore();

    // With a heading most fly that way, as the blow went; with -1 to all sides. The number -1 is the type's
    // own.
    void Spawn(const WorldPoint& at, int type, float heading, int number);
    void Burst(const WorldPoint& at, bool isTorn); // the cloud of blood in which somebody dies
    void DrawGore();                               // once a turn; the sprites paint themselves

private:
    struct Drop
    {
        int sprite = -1;
        WorldPoint way{}; // in a turn
        int turns = 0;    // in flight, then on the ground
        bool lies = false;
        bool stays = false;
    };
    static bool Fly(Drop& drop); // true when it has come down

    std::vector<Drop> m_Drops;
    std::vector<PictureSeries> m_Pictures; // by row of the GoreTable
    PictureSeries m_DeathBurst;
};

extern CGore* g_lpGore;

void SpawnGore(const WorldPoint& at, int type, float heading = -1, int number = -1);
void StartDeathBurst(const WorldPoint& at, bool isTorn);
