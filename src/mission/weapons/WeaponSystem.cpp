#include "mission/weapons/WeaponSystem.h"

CWeaponSystem* g_lpWeaponSystem = nullptr;

void CWeaponSystem::Update() {}

void CWeaponSystem::Hash(StateHash& /*hash*/) const {}
