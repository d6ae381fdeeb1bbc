#include "mission/squad/PlayerCharacter.h"

void CPlayerCharacter::PlayFiringCue(int /*soldier*/) {}

void CPlayerCharacter::PlayHurtCue(int /*soldier*/) {}

void CPlayerCharacter::PlayPainCry(int /*soldier*/) {}
