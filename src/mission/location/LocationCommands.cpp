#include "mission/location/LocationCommands.h"

#include "mission/location/Location.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"

void OpenMenu(const CommandRecord& /*command*/)
{
    g_lpLocation->m_bMenuAsked = true;
}

void SetPause(const CommandRecord& command)
{
    g_bPaused = command.operands[0] != 0;
}

void TurnMissionObject(const CommandRecord& command)
{
    const auto [slot, heading, unused1, unused2] = command.operands;
    g_lpSprite->SetAngles(slot, heading, 0);
}
