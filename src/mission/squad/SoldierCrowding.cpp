#include "mission/squad/PlayerCharacter.h"

void CPlayerCharacter::AvoidCollisions(int /*soldier*/) {}
