#include "mission/objective/Objective.h"

CObjective* g_lpObjective = nullptr;

void CObjective::Update() {}

void CObjective::Hash(StateHash& /*hash*/) const {}
