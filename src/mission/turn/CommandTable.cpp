/*
 * Brings queued commands to the functions that carry them out. RunCommands is called with one step
 * at a time and goes through all queues, from NO_PLAYER upward; the table tells which function a
 * command type belongs to and in which step it runs. In an open session a player's command is
 * first held against the units he leads. The queues are only read, so the same command is met
 * again in the call for each step and runs in the one that its row names.
 */
#include "mission/turn/CommandTable.h"

#include "mission/level/SwitchRules.h"
#include "mission/location/LocationCommands.h"
#include "mission/monsters/MonsterCommands.h"
#include "mission/objective/MissionEnd.h"
#include "mission/objective/Objective.h"
#include "mission/objective/SpecialOrders.h"
#include "mission/objective/UsePoints.h"
#include "mission/squad/CommandedSoldiers.h"
#include "mission/squad/ItemCommands.h"
#include "mission/squad/SquadCommands.h"
#include "mission/weapons/Hits.h"
#include "mission/weapons/LaidThings.h"
#include "network/CommandLimits.h"
#include "network/CommandUnits.h"
#include "network/Network.h"
#include "render/Sprite.h"

#include <algorithm>

// The network code has its own names for these limits. The build stops when one of them is changed
// alone, so a number within the limit for commands is also within the squad, creature, sprite or
// item limit of the game.
static_assert(COMMAND_UNITS == MAX_SQUAD && COMMAND_CREATURES == MAX_MONSTERS &&
              COMMAND_SPRITES == SPRITE_SLOTS && COMMAND_ITEMS == MAX_ITEMS);

namespace
{

// Who carries out a command, and when. What is not named here does nothing.
struct CommandRow
{
    // The search takes the first row with this type, so a second row for the same type would not
    // be reached.
    CommandType type;
    // A type has one step. Moving it to another changes what has already happened when it runs,
    // even though its place in the queue stays the same.
    CommandStep step;
    // A plain function pointer: free functions fit directly, and a method needs a small lambda
    // without captures, as the flag commands have.
    void (*run)(const CommandRecord& command);
};
// The order of rows does not decide what runs first; the step does, then the player, then the
// place in his queue. Several types may share one function, which still finds the type in the
// record it receives.
constexpr CommandRow COMMANDS[] = {
    {COMMAND_SELECT_GROUP, CommandStep::Selection, SelectGroup},
    {COMMAND_SELECT_UNIT, CommandStep::Selection, SelectUnit},
    {COMMAND_SELECT_FRAMED, CommandStep::Selection, SelectFramed},
    {COMMAND_TURN_SOLDIER, CommandStep::Location, TurnUnit},
    {COMMAND_CALL_GROUP, CommandStep::Location, CallGroup},
    {COMMAND_TURN_OBJECT, CommandStep::Location, TurnMissionObject},
    {COMMAND_RESTORE_VIEW, CommandStep::Location, RestoreView},
    {COMMAND_OPEN_MENU, CommandStep::Location, OpenMenu},
    {COMMAND_NEW_RANDOM_SEED, CommandStep::Location, SetRandomSeed},
    {COMMAND_SYNC_HEALTH, CommandStep::Location, SetSoldierHealth},
    {COMMAND_ARRIVED_HOME, CommandStep::Location, ArriveHome}, // before deaths: he may have to get out again
    {COMMAND_MOVE, CommandStep::Orders, MoveGroup},
    {COMMAND_CRAWL, CommandStep::Orders, CrawlGroup},
    {COMMAND_ATTACK_CREATURE, CommandStep::Orders, AttackCreature},
    {COMMAND_ATTACK_UNIT, CommandStep::Orders, AttackUnit},
    {COMMAND_ATTACK_UNIT_AGAIN, CommandStep::Orders, AttackUnit},
    {COMMAND_FIRE_AT_POINT, CommandStep::Orders, FireAtPoint},
    {COMMAND_FIRE_AT_CAR, CommandStep::Orders, FireAtCar},
    {COMMAND_FIRE_AT_OBJECT, CommandStep::Orders, FireAtObject},
    {COMMAND_FIRE_AT_ITEM, CommandStep::Orders, FireAtObject},
    {COMMAND_FIRE_AT_DEVICE, CommandStep::Orders, FireAtObject},
    {COMMAND_FIRE_AT_GROUND, CommandStep::Orders, FireAtGround},
    {COMMAND_CLEAR_TARGET, CommandStep::Orders, CeaseFire},
    {COMMAND_RELOAD, CommandStep::Orders, ReloadGroup},
    {COMMAND_BEST_GUN, CommandStep::Orders, TakeBestGun},
    {COMMAND_SOLDIER_DIES, CommandStep::Orders, KillUnit},
    {COMMAND_LEAVE_BY_FLOOR, CommandStep::Orders, LeaveByFloor},
    {COMMAND_LEAVE_BY_EXIT, CommandStep::Orders, LeaveByExit},
    {COMMAND_GO_HOME, CommandStep::Orders, GoHome},
    {COMMAND_LEAVE_VEHICLE, CommandStep::Orders, LeaveVehicle},
    {COMMAND_STOP, CommandStep::Orders, StopGroup},
    {COMMAND_SEARCH, CommandStep::Orders, SearchPlace},
    {COMMAND_USE_HELD_ITEM, CommandStep::Orders, UseItemInHand},
    {COMMAND_GO_TO_SWITCH, CommandStep::Orders, GoToSwitch},
    {COMMAND_USE_SKILL_AT, CommandStep::Orders, UseSkillAt},
    {COMMAND_LAY_OR_TAKE, CommandStep::Orders, LayOrTake},
    {COMMAND_USE_POWER, CommandStep::Orders, UsePower},
    {COMMAND_USE_SKILL, CommandStep::Orders, UseSpeciality},
    {COMMAND_GIVE_ITEM, CommandStep::Orders, GiveItem},
    {COMMAND_STOW_ITEM, CommandStep::Orders, StowItem},
    {COMMAND_CLOSE_PACK, CommandStep::Orders, ClosePack},
    {COMMAND_END_SEARCH, CommandStep::Orders, EndSearch},
    {COMMAND_HOLD_ITEM, CommandStep::Orders, HoldItem},
    {COMMAND_USE_ITEM, CommandStep::Orders, UseItem},
    {COMMAND_NEXT_GUN, CommandStep::Orders, TakeNextGun},
    {COMMAND_TAKE_THROWABLE, CommandStep::Orders, TakeThrowable},
    {COMMAND_TAKE_MEDIKIT, CommandStep::Orders, TakeMedikit},
    {COMMAND_CHANGE_SETTING, CommandStep::Orders, ChangeSetting},
    {COMMAND_CHANGE_STANCE, CommandStep::Orders, ChangeGroupStance},
    {COMMAND_WALK_BY_KEY, CommandStep::Orders, StepByKey},
    {COMMAND_KEY_WALK_TURNS, CommandStep::Orders, TurnKeyWalk},
    {COMMAND_KEY_WALK_ENDS, CommandStep::Orders, EndKeyWalk},
    {COMMAND_NUMBER_LOCK, CommandStep::Orders, SetNumberLock},
    {COMMAND_GOAL_OBJECT, CommandStep::Orders, SetGoalAtObject},
    {COMMAND_GOAL_CAR, CommandStep::Orders, SetGoalAtCar},
    {COMMAND_GOAL_UNIT, CommandStep::Orders, SetGoalAtUnit},
    {COMMAND_GOAL_CELL, CommandStep::Orders, SetGoalAtCell},
    {COMMAND_PAUSE, CommandStep::Orders, SetPause},
    {COMMAND_CREATURE_DIES, CommandStep::Orders, LetCreatureDie},
    {COMMAND_DROP_WEAPON, CommandStep::Orders, DropWeapon},
    {COMMAND_NEW_GROUP, CommandStep::Orders, BringBackGroup},
    {COMMAND_OBJECT_DESTROYED, CommandStep::Orders, DestroyObject},
    {COMMAND_OBJECT_USED, CommandStep::Orders, UseObject},
    {COMMAND_OBJECT_GONE, CommandStep::Orders, RemoveBurstItem},
    {COMMAND_USE_SWITCH, CommandStep::Orders, ThrowSwitch},
    {COMMAND_USE_POINT, CommandStep::Orders, ClearUsePoint},
    {COMMAND_UNIT_EVENT, CommandStep::Orders, ScoreEvent},
    {COMMAND_RESPAWN, CommandStep::Orders, BringBackUnit},
    {COMMAND_FLAG_TAKEN, CommandStep::Orders,
        [](const CommandRecord& command) { g_lpObjective->m_Teams.TakeFlag(command); }},
    {COMMAND_FLAG_DOWN, CommandStep::Orders,
        [](const CommandRecord& command) { g_lpObjective->m_Teams.LayDownFlag(command); }},
    {COMMAND_FLAG_REACHED, CommandStep::Orders,
        [](const CommandRecord& command) { g_lpObjective->m_Teams.TakePost(command); }},
    {COMMAND_SET_BONUS, CommandStep::Orders, SetOrderMet},
    {COMMAND_END_MISSION, CommandStep::Orders, EndMissionByCommand},
};

} // namespace

// With COMMAND_MOVE queued before COMMAND_SELECT_UNIT, a call for Selection passes over the move
// and runs SelectUnit; a call for Orders then runs MoveGroup and passes over the selection. So the
// order of the calls outweighs the order of the queue.
void RunCommands(CommandStep step)
{
    for (int player = NO_PLAYER; player < MAX_PLAYERS; player++)
    {
        // Tells the functions called below whose command they are carrying out, so it must be set
        // before the first of them runs.
        g_lpNetwork->m_nExecutingPlayer = player;
        // Commands of NO_PLAYER, and all commands outside an open session, skip the check of
        // units; the 0 in the next line is then not looked at.
        const bool isShared = player != NO_PLAYER && g_lpNetwork->IsSessionOpen();
        // Taken once per player and call. If one of his commands changes who leads whom, the rest
        // of his queue in this step is still measured by the old units.
        const uint32_t units = isShared ? UnitsLedBy(player) : 0;
        // The queue has no count here: the first null ends it.
        for (int i = 0; const CommandRecord* const command = g_lpNetwork->GetCommand(player, i); i++)
        {
            const auto row = std::ranges::find(COMMANDS, command->type, &CommandRow::type);
            // KeepUnits and the function work on this copy, so the queued record stays as it came
            // for the calls with other steps.
            CommandRecord order = *command;
            // The order of the tests matters. A type without a row gives the end of the table,
            // which must not be read for its step, and KeepUnits is asked only when the command is
            // due now. If it answers false, the command is dropped.
            if (row != std::end(COMMANDS) && row->step == step && (!isShared || KeepUnits(order, units)))
                row->run(order);
        }
    }
    // Outside this function no player counts as the one giving commands, so the last one must not
    // remain set.
    g_lpNetwork->m_nExecutingPlayer = NO_PLAYER;
}
