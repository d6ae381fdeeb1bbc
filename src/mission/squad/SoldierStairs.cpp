#include "mission/squad/PlayerCharacter.h"

void CPlayerCharacter::StepClimb(int) {}
void CPlayerCharacter::FinishClimb(int) {}
