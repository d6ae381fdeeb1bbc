#include "mission/level/DoorTable.h"

CDoors* g_lpDoors = nullptr;

void CDoors::Update() {}

void CDoors::Save(ByteWriter& /*out*/) {}

void CDoors::Restore(ByteReader& /*in*/) {}

void CDoors::Hash(StateHash& /*hash*/) const {}
