#include "mission/location/Location.h"

void CLocation::CreateMapObjects() {}
