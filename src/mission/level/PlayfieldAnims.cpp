#include "mission/level/PlayfieldAnims.h"

CPlayfieldAnims* g_lpPlayfieldAnims = nullptr;

void CPlayfieldAnims::UpdateHazards() {}

void CPlayfieldAnims::Hash(StateHash& /*hash*/) const {}

void CPlayfieldAnims::SetUpHazards(std::span<const TurretPlace> /*turrets*/) {}

bool CPlayfieldAnims::SwitchHazards(int /*switchNumber*/, bool /*on*/)
{
    return false;
}
