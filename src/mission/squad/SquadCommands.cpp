#include "mission/squad/SquadCommands.h"

#include "mission/squad/PlayerCharacter.h"
#include "network/Network.h"
#include "services/GameFlags.h"

// While a blow is being taken, or the soldier dies of one, nobody's word about its health counts.
static bool IsHealthSettled(const SoldierRecord& soldier)
{
    return soldier.Present != 0 && soldier.Dead == 0 && soldier.hSprite != -1 &&
           soldier.CurrentAction != ACTION_DYING && soldier.HealthChangeTicks == 0;
}

void PostHealth()
{
    const std::span<const SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    const uint32_t unit = g_nTickCounter % 8;
    if (unit < soldiers.size() && IsHealthSettled(soldiers[unit]))
        g_lpNetwork->PostCommand(
            COMMAND_SYNC_HEALTH, {static_cast<uint16_t>(unit), static_cast<uint16_t>(soldiers[unit].Health)});
}

void SetSoldierHealth(const CommandRecord& command)
{
    const std::span<SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    const auto [unit, health, unused1, unused2] = command.operands;
    if (unit < soldiers.size() && IsHealthSettled(soldiers[unit]))
        soldiers[unit].Health = health;
}
