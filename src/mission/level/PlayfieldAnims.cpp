#include "mission/level/PlayfieldAnims.h"

CPlayfieldAnims* g_lpPlayfieldAnims = nullptr;

void CPlayfieldAnims::UpdateHazards() {}

void CPlayfieldAnims::Hash(StateHash& /*hash*/) const {}
