/*
 * Defines g_lpObjective, null at first, and plain hooks of CObjective that deploy, check, update
 * and hash nothing.
 */
#include "mission/location/Objective.h"

CObjective* g_lpObjective = nullptr;

bool CObjective::OnMissionEvent(int /*sprite*/, MissionEvent /*event*/, int /*extra*/)
{
    return false;
}

void CObjective::DeployMissionObjects() {}

void CObjective::CheckMissionRules() {}

void CObjective::Update() {}

void CObjective::Hash(StateHash& /*hash*/) const {}
