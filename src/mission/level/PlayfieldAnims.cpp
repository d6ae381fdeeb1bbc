#include "mission/level/PlayfieldAnims.h"

CPlayfieldAnims* g_lpPlayfieldAnims = nullptr;

int32_t CPlayfieldAnims::OnEvent(int32_t /*slot*/, int32_t /*damage*/, int32_t /*squaredDistance*/,
    float /*angle*/, int32_t /*damageKind*/, int32_t /*squadIndex*/)
{
    return 1;
}

void CPlayfieldAnims::UpdateHazards() {}

void CPlayfieldAnims::Hash(StateHash& /*hash*/) const {}
