#include "mission/squad/PlayerCharacter.h"

void CPlayerCharacter::ApplyDamage(
    int /*soldier*/, float /*heading*/, int /*damage*/, int /*kind*/, int /*knock*/, int /*attacker*/)
{
}

bool CPlayerCharacter::TakeDamage(int /*soldier*/, int /*damage*/, float /*heading*/, int /*killer*/)
{
    return false;
}

void CPlayerCharacter::KnockBack(int /*soldier*/, float /*heading*/, int /*ignoredSprite*/) {}

void CPlayerCharacter::DetonatePendingBlasts(int /*soldier*/) {}
