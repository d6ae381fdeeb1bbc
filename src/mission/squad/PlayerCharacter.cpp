#include "mission/squad/PlayerCharacter.h"

#include "mission/level/PlayfieldAnims.h"
#include "mission/location/Location.h"

CPlayerCharacter* g_lpPlayerCharacter = nullptr;

CPlayerCharacter::CPlayerCharacter(int size) : m_nSize(static_cast<size_t>(size)) {}

int32_t CPlayerCharacter::OnEvent(int32_t slot, int32_t damage, int32_t squaredDistance, float angle,
    int32_t damageKind, int32_t squadIndex)
{
    return g_lpPlayfieldAnims->OnEvent(slot, damage, squaredDistance, angle, damageKind, squadIndex);
}

void CPlayerCharacter::ApplyDamage(
    int /*soldier*/, float /*heading*/, int /*damage*/, int /*kind*/, int /*knock*/, int /*attacker*/)
{
}

void CPlayerCharacter::Update()
{
    if (!m_nActive)
        return;
    g_lpLocation->m_bJustEntered = false;
}

void CPlayerCharacter::ForgetEvasions() {}

void CPlayerCharacter::Hash(StateHash& hash) const
{
    hash.Add(m_nActive);
}
