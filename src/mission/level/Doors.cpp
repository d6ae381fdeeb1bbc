/*
 * The global door pointer starts null, and the members do nothing.
 */
#include "mission/level/Doors.h"

CDoors* g_lpDoors = nullptr;

void CDoors::Update() {}

void CDoors::Save(ByteWriter& /*out*/) const {}

void CDoors::Restore(ByteReader& /*in*/) {}

void CDoors::Hash(StateHash& /*hash*/) const {}
