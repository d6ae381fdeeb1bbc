#include "mission/weapons/Explosions.h"

CExplosions* g_lpExplosions = nullptr;

void CExplosions::Update() {}

void CExplosions::Hash(StateHash& /*hash*/) const {}
