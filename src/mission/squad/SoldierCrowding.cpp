#include "mission/squad/PlayerCharacter.h"

void CPlayerCharacter::AvoidCollisions(int /*soldier*/) {}

void CPlayerCharacter::StepAside(int /*soldier*/) {}
