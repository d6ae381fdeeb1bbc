/*
 * Keeps m_bOrderMet in the game state in step with the mission. SetOrderMet(bool) posts the new
 * value and writes it here at once, while the other overload writes what a command brings. The
 * rest look at m_nSpecialOrder first, so that an event which has nothing to do with the order in
 * force changes nothing.
 */
#include "mission/objective/SpecialOrders.h"

#include "campaign/GameState.h"
#include "campaign/ItemNumber.h"
#include "mission/location/Location.h"
#include "mission/objective/Verdict.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/WorldItems.h"
#include "network/Network.h"

void SetOrderMet(bool isMet)
{
    g_lpNetwork->PostOutcome(COMMAND_SET_BONUS, {static_cast<uint16_t>(isMet)});
    g_lpGameState->m_bOrderMet = isMet;
}

void SetOrderMet(const CommandRecord& command)
{
    g_lpGameState->m_bOrderMet = command.operands[0];
}

void BreakOrder(SpecialOrder order)
{
    if (g_lpGameState->m_nSpecialOrder == order && g_lpGameState->m_bOrderMet)
        SetOrderMet(false);
}

bool CountAtFlare(int sprite)
{
    constexpr int NEAR = 320;
    MissionProgress& progress = Progress();
    const int item = g_lpWorldItems->FindBySprite(sprite);
    if (g_lpGameState->m_nSpecialOrder != ORDER_LAY_AT_FLARE || progress.orderFlare == -1 || item == -1 ||
        g_lpWorldItems->m_Items[item].ItemId != GEAR_MINE)
        return false;
    // Only a mine nearer than 320 is counted, and the order is met by the one that makes the two
    // counts equal.
    if (DistanceBetweenSprites(sprite, progress.orderFlare) < NEAR &&
        ++progress.laidAtFlare == g_lpGameState->m_nConditionCount)
        SetOrderMet(true);
    return true;
}

void JudgeHaste()
{
    if (g_lpGameState->m_nSpecialOrder != ORDER_HASTE || !g_lpLocation->m_bTimeLimitArmed)
        return;
    const bool isWon = g_lpGameState->m_bSuccess && g_lpGameState->m_bObjectivesDone;
    if (!isWon && !IsTimeUp())
        return;
    // Disarmed, so that later calls stop at the first test.
    g_lpLocation->m_bTimeLimitArmed = false;
    if (!isWon)
        SetOrderMet(false);
}
