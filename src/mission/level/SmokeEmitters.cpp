#include "mission/level/SmokeEmitters.h"

CSmokeEmitters* g_lpSmokeEmitters = nullptr;

void CSmokeEmitters::Update() {}

void CSmokeEmitters::Hash(StateHash& /*hash*/) const {}
