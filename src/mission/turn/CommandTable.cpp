#include "mission/turn/CommandTable.h"

#include "mission/location/LocationCommands.h"
#include "mission/location/MissionEnd.h"
#include "mission/squad/SquadCommands.h"
#include "network/Network.h"

#include <algorithm>

namespace
{

// Who carries out a command, and when. What is not named here does nothing.
struct CommandRow
{
    CommandType type;
    CommandStep step;
    void (*run)(const CommandRecord& command);
};
constexpr CommandRow COMMANDS[] = {
    {COMMAND_TURN_OBJECT, CommandStep::Location, TurnMissionObject},
    {COMMAND_OPEN_MENU, CommandStep::Location, OpenMenu},
    {COMMAND_SYNC_HEALTH, CommandStep::Location, SetSoldierHealth},
    {COMMAND_PAUSE, CommandStep::Orders, SetPause},
    {COMMAND_END_MISSION, CommandStep::Orders, EndMissionByCommand},
};

} // namespace

void RunCommands(CommandStep step)
{
    for (int player = 0; player < MAX_PLAYERS; player++)
    {
        g_lpNetwork->m_nExecutingPlayer = player;
        for (int i = 0; const CommandRecord* const command = g_lpNetwork->GetCommand(player, i); i++)
        {
            const auto row = std::ranges::find(COMMANDS, command->type, &CommandRow::type);
            if (row != std::end(COMMANDS) && row->step == step)
                row->run(*command);
        }
    }
    g_lpNetwork->m_nExecutingPlayer = -1;
}
