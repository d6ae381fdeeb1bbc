#include "mission/level/Doors.h"

CDoors* g_lpDoors = nullptr;

void CDoors::Update() {}

void CDoors::Hash(StateHash& /*hash*/) const {}
