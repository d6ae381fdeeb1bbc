#include "mission/objective/Objective.h"

#include "mission/location/Location.h"

CObjective* g_lpObjective = nullptr;

void CObjective::Update() {}

void CObjective::Hash(StateHash& hash) const
{
    g_lpLocation->m_Progress.Hash(hash);
}
