/*
 * Carries the way soldiers were set to behave from one mission to the next through the game state.
 * StoreSquadResults fills one entry per squad place, and RestoreSquadSettings reads the entry with
 * the same place number, so a soldier gets back his settings only if he stands in the same place
 * again.
 */
#include "campaign/GameState.h"
#include "campaign/LevelType.h"
#include "mission/level/Level.h"
#include "mission/squad/PlayerCharacter.h"

void CPlayerCharacter::StoreSquadResults() const
{
    auto& settings = g_lpGameState->m_SquadSettings;
    // Clears every entry first, so places without a player's soldier keep nothing from an earlier
    // mission.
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

// In the far places, where one mission leads into the next. In the city everybody begins anew.
void CPlayerCharacter::RestoreSquadSettings(int soldier)
{
    constexpr TypeSet FAR_PLACES{LEVEL_SUBMARINE_BASE, LEVEL_SOUTH_ICE, LEVEL_MONASTERY, LEVEL_MAYA};
    SoldierRecord& record = m_Soldiers[soldier];
    if (!FAR_PLACES.Has(g_lpLevel->m_nLevelType) || !IsPlayersSoldier(record.SoldierKind))
        return;
    const SquadSettings& kept = g_lpGameState->m_SquadSettings[soldier];
    // A kept -1 means nothing was stored: with EngageRange 8, a kept 10 gives 10, a kept -1 leaves
    // 8.
    const auto restore = [](int32_t& setting, int32_t value) { setting = value == -1 ? setting : value; };
    restore(record.EndStance, kept.EndStance);
    restore(record.MoveSpeed, kept.MoveSpeed);
    restore(record.EngageRange, kept.EngageRange);
    restore(record.AnswersWhom, kept.AnswersWhom);
    restore(record.HoldsPlace, kept.HoldsPlace);
}
