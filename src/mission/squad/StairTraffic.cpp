/*
 * Stairs hold nobody up here: the check says true, the rest change nothing.
 */
#include "mission/squad/PlayerCharacter.h"

void CPlayerCharacter::FindStairLink(int) {}
bool CPlayerCharacter::CheckStairTraffic(int)
{
    return true;
}
void CPlayerCharacter::OccupyStairLink(int, bool) {}
void CPlayerCharacter::ReleaseStairLink(int) {}
