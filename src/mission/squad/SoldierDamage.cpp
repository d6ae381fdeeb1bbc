#include "mission/squad/PlayerCharacter.h"

void CPlayerCharacter::ApplyDamage(
    int /*soldier*/, float /*heading*/, int /*damage*/, int /*kind*/, int /*knock*/, int /*attacker*/)
{
}

void CPlayerCharacter::DetonatePendingBlasts(int /*soldier*/) {}
