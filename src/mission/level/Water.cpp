#include "mission/level/Water.h"

CWater* g_lpWater = nullptr;

void CWater::Update() {}

void CWater::Hash(StateHash& /*hash*/) const {}
