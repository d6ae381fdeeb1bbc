#include "mission/weapons/Gore.h"

CGore* g_lpGore = nullptr;

void CGore::Update() {}

void CGore::Hash(StateHash& /*hash*/) const {}
