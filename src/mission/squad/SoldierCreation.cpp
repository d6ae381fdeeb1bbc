#include "mission/squad/PlayerCharacter.h"

void CPlayerCharacter::CreateSoldier(
    int /*dx*/, int /*dy*/, const KitRecord& /*kit*/, int /*point*/, int /*slot*/, SoldierKind /*kind*/)
{
}

void CPlayerCharacter::DeploySquad(int /*kind*/) {}
