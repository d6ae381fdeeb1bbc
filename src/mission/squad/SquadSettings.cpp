#include "campaign/GameState.h"
#include "mission/squad/PlayerCharacter.h"

void CPlayerCharacter::StoreSquadResults() const
{
    auto& settings = g_lpGameState->m_SquadSettings;
    settings = {};
    for (size_t place = 0; place < m_nSize; place++)
    {
        const SoldierRecord& soldier = m_Soldiers[place];
        if (IsPlayersSoldier(soldier.SoldierKind))
            settings[place] = {.EndStance = soldier.EndStance,
                .MoveSpeed = soldier.MoveSpeed,
                .EngageRange = soldier.EngageRange,
                .AnswersWhom = soldier.AnswersWhom,
                .HoldsPlace = soldier.HoldsPlace};
    }
}

void CPlayerCharacter::RestoreSquadSettings(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const SquadSettings& kept = g_lpGameState->m_SquadSettings[soldier];
    const auto restore = [](int32_t& setting, int32_t value) { setting = value == -1 ? setting : value; };
    restore(record.EndStance, kept.EndStance);
    restore(record.MoveSpeed, kept.MoveSpeed);
    restore(record.EngageRange, kept.EngageRange);
    restore(record.AnswersWhom, kept.AnswersWhom);
    restore(record.HoldsPlace, kept.HoldsPlace);
}
