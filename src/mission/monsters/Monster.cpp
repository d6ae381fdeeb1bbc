#include "mission/monsters/Monster.h"

#include "mission/level/PlayfieldAnims.h"

CMonster* g_lpMonster = nullptr;

int32_t CMonster::OnEvent(int32_t slot, int32_t damage, int32_t squaredDistance, float angle,
    int32_t damageKind, int32_t squadIndex)
{
    return g_lpPlayfieldAnims->OnEvent(slot, damage, squaredDistance, angle, damageKind, squadIndex);
}

void CMonster::DeployMissionMonsters() {}

bool CMonster::TakeDamage(int /*creature*/, int /*damage*/, int /*kind*/, int /*attacker*/)
{
    return true;
}

void CMonster::Update() {}

void CMonster::Hash(StateHash& /*hash*/) const {}
