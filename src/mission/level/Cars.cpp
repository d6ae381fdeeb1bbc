#include "mission/level/Cars.h"

CCars* g_lpCars = nullptr;

void CCars::Update() {}

void CCars::Hash(StateHash& /*hash*/) const {}
