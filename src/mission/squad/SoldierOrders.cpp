#include "mission/squad/PlayerCharacter.h"

void CPlayerCharacter::DispatchOrders() {}

void CPlayerCharacter::ProcessOrders() {}
