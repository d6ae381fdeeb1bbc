#pragma once

#include "map/Geometry.h"
#include "mission/monsters/MonsterRecord.h"
#include "services/EventReceiver.h"
#include "services/StateHash.h"

#include <array>
#include <cstdint>

// The creatures of a location, and the civilians with them.
class CMonster : public CEventReceiver
{
public:
    int32_t OnEvent(int32_t slot, int32_t damage, int32_t squaredDistance, float angle, int32_t damageKind,
        int32_t squadIndex) override;

    void DeployMissionMonsters();
    // False when the creature dies of it.
    bool TakeDamage(int creature, int damage, int kind, int attacker);
    // --- Perception
    // By their sprites: 0 not at all, 1 behind cover, 2 clearly. Units in the way hide the target only when
    // asked for; the line may end up to that many cells beside it.
    int CanSeeCreature(
        int watcher, int target, bool occupants = false, int tolerance = 1, bool forced = false) const;
    // Something burst at that point or flew past it: whoever is that many cells near takes notice.
    void WarnCreaturesNear(const WorldPoint& at, int radius, int value, bool passingShot);

    void Update();
    void SetNextActions(int creature); // nothing any more
    void StandMonster(int creature);
    static bool HeadingsDiverge(int sprite, int other);
    void Hash(StateHash& hash) const;

    std::array<MonsterRecord, MAX_MONSTERS> m_Records;
};

extern CMonster* g_lpMonster;
