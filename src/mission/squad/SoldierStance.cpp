#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "render/Sprite.h"

#include <algorithm>

void CPlayerCharacter::SetStanceBySprite(int sprite, int stance)
{
    if (const int soldier = FindBySprite(sprite); soldier != -1)
    {
        m_Soldiers[soldier].Stance = stance;
        return;
    }
    const auto creature = std::ranges::find(g_lpMonster->m_Records, sprite, &MonsterRecord::hSprite);
    if (sprite != -1 && creature != g_lpMonster->m_Records.end())
        creature->Stance = stance;
}

void CPlayerCharacter::ClearTarget(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    record.FireTargetX = record.FireTargetY = record.FireTargetLevel = -1;
    record.FireTolerance = -1;
    record.AimState = -1;
    record.FireTargetKind = record.FireTargetId = record.FireTarget = -1;
    record.TargetSpare = -1;
    record.TargetKind = record.TargetId = -1;
    g_lpSprite->SetMuzzleFlash(record.hSprite, false);
}

bool CPlayerCharacter::HasStandingRoom(int /*soldier*/) const
{
    return true;
}

bool CPlayerCharacter::HasRoomAlongHeading(
    int /*soldier*/, float /*heading*/, int /*distance*/, int /*levels*/) const
{
    return true;
}

bool CPlayerCharacter::ChangeStance(int /*soldier*/, int /*stance*/, bool /*later*/)
{
    return false;
}

void CPlayerCharacter::StandUp(int /*soldier*/, bool /*later*/) {}

void CPlayerCharacter::CheckStanceChangeRoom(int /*soldier*/) {}

void CPlayerCharacter::TurnSoldier(int /*soldier*/, int /*heading*/) {}

float CPlayerCharacter::GetTurnAboutHeading(int soldier, bool /*right*/) const
{
    return g_lpSprite->Slot(m_Soldiers[soldier].hSprite).heading;
}

void CPlayerCharacter::TurnByKeys(int /*soldier*/) {}
