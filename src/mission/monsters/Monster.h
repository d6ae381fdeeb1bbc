#pragma once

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
    void Update();
    void SetNextActions(int creature); // nothing any more
    void StandMonster(int creature);
    static bool HeadingsDiverge(int sprite, int other);
    void Hash(StateHash& hash) const;

    std::array<MonsterRecord, MAX_MONSTERS> m_Records;
};

extern CMonster* g_lpMonster;
