#include "mission/monsters/Monster.h"

#include "mission/level/PlayfieldAnims.h"
#include "render/Sprite.h"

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

void CMonster::SetNextActions(int /*creature*/) {}

void CMonster::StandMonster(int /*creature*/) {}

bool CMonster::HeadingsDiverge(int sprite, int other)
{
    constexpr float RIGHT_ANGLE = 90;
    return HeadingDifference(g_lpSprite->Slot(sprite).heading, g_lpSprite->Slot(other).heading) >=
           RIGHT_ANGLE;
}

void CMonster::Hash(StateHash& /*hash*/) const {}
