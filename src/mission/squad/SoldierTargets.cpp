#include "mission/squad/PlayerCharacter.h"

void CPlayerCharacter::UpdateThreats() {}

void CPlayerCharacter::CheckLiftPlatform() {}

void CPlayerCharacter::AutoTarget(int /*soldier*/) {}
