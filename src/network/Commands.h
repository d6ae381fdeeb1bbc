#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

// Every action that changes a mission is a command. It waits in the frame of the turn in which it was given;
// the closed frame goes to every machine and into the replay, and all carry it out on the same later turn.

constexpr uint32_t COMMAND_TYPES = 106;

// What the operands of each mean stands beside their ranges, in Commands.cpp.
enum CommandType : uint32_t
{
    COMMAND_NONE = 1, // a record that nobody filled: it is never sent
    COMMAND_SELECT_GROUP = 2,
    COMMAND_SELECT_UNIT = 3,
    COMMAND_SELECT_FRAMED = 5,
    COMMAND_MOVE = 7,
    COMMAND_SEARCH = 11,
    COMMAND_USE_HELD_ITEM = 12,
    COMMAND_LEAVE_BY_FLOOR = 13,
    COMMAND_GO_HOME = 14,
    COMMAND_LEAVE_BY_EXIT = 15,
    COMMAND_CRAWL = 17,
    COMMAND_ATTACK_CREATURE = 19,
    COMMAND_FIRE_AT_POINT = 20,
    COMMAND_FIRE_AT_CAR = 21,
    COMMAND_FIRE_AT_OBJECT = 22,
    COMMAND_ATTACK_UNIT = 23,
    COMMAND_ATTACK_UNIT_AGAIN = 24,
    COMMAND_FIRE_AT_ITEM = 25,
    COMMAND_FIRE_AT_DEVICE = 26,
    COMMAND_FIRE_AT_GROUND = 28,
    COMMAND_USE_SKILL = 30,
    COMMAND_GO_TO_SWITCH = 31,
    COMMAND_LAY_OR_TAKE = 32,
    COMMAND_CHANGE_SETTING = 33,
    COMMAND_USE_SKILL_AT = 34,
    COMMAND_TURN_SOLDIER = 35,
    COMMAND_TURN_OBJECT = 36,
    COMMAND_CHANGE_STANCE = 37,
    COMMAND_GIVE_ITEM = 38,
    COMMAND_STOW_ITEM = 39,
    COMMAND_STOP = 42,
    COMMAND_WALK_BY_KEY = 43,
    COMMAND_CALL_GROUP = 44,
    COMMAND_RELOAD = 45,
    COMMAND_BEST_GUN = 46,
    COMMAND_NEXT_GUN = 47,
    COMMAND_TAKE_THROWABLE = 53,
    COMMAND_CLOSE_PACK = 54,
    COMMAND_TAKE_MEDIKIT = 55,
    COMMAND_CLEAR_TARGET = 56,
    COMMAND_OPEN_MENU = 57,
    COMMAND_PAUSE = 58,
    COMMAND_GOAL_OBJECT = 59,
    COMMAND_GOAL_CAR = 60,
    COMMAND_GOAL_UNIT = 62,
    COMMAND_GOAL_CELL = 63,
    COMMAND_END_SEARCH = 64,
    COMMAND_HOLD_ITEM = 67,
    COMMAND_USE_POWER = 68,
    COMMAND_USE_ITEM = 69,
    COMMAND_RESTORE_VIEW = 72,
    COMMAND_LEAVE_VEHICLE = 73,
    COMMAND_CREATURE_DIES = 78,
    COMMAND_SOLDIER_DIES = 79,
    COMMAND_DROP_WEAPON = 80,
    COMMAND_NEW_GROUP = 82,
    COMMAND_SYNC_HEALTH = 85,
    COMMAND_RANDOM_STATE = 86,
    COMMAND_UNIT_EVENT = 87,
    COMMAND_RESPAWN = 88,
    COMMAND_FLAG_DOWN = 89,
    COMMAND_FLAG_TAKEN = 90,
    COMMAND_FLAG_REACHED = 91,
    COMMAND_END_MISSION = 92,
    COMMAND_ARRIVED_HOME = 93,
    COMMAND_OBJECT_GONE = 94,
    COMMAND_KEY_WALK_TURNS = 95,
    COMMAND_KEY_WALK_ENDS = 96,
    COMMAND_NUMBER_LOCK = 97,
    COMMAND_NEW_RANDOM_SEED = 98,
    COMMAND_OBJECT_DESTROYED = 99,
    COMMAND_OBJECT_USED = 100,
    COMMAND_USE_POINT = 101,
    COMMAND_USE_SWITCH = 102,
    COMMAND_SET_BONUS = 103,
    COMMAND_END_REPLAY = 104,
};
constexpr size_t COMMAND_OPERANDS = 4;

// A value wider than an operand takes two, the low half first.
struct CommandRecord
{
    uint32_t type = COMMAND_NONE; // CommandType
    std::array<uint16_t, COMMAND_OPERANDS> operands{};
    bool provisional = false; // the player is still choosing; dropped unless completed in the same turn

    bool operator==(const CommandRecord&) const = default;
};

// Everybody drops the same wrong records, wherever they come from.
bool IsCommandValid(const CommandRecord& command);

// Whom a command is taken from when several play: what follows from the battle itself comes from no player,
// and some things only the host decides.
bool MayPlayerGive(const CommandRecord& command, bool isHost);

// A closed frame as it is sent and recorded: byte 0 is where the records end, they follow back to back, each
// u32 type, a free u32 and its u16 operands. The turn on which it is due lies in the free word of the first.
constexpr size_t COMMAND_FRAME_SIZE = 512;
constexpr size_t COMMAND_FRAME_LIMIT = 239; // no record starts behind it, so that the end fits a byte
using CommandFrame = std::array<uint8_t, COMMAND_FRAME_SIZE>;
constexpr CommandFrame EMPTY_FRAME{1};

void StampFrame(CommandFrame& frame, uint32_t turn);
uint32_t GetFrameTurn(const CommandFrame& frame);
// That of the second one may hold a number for the state of the battle, by which a replay is judged. A frame
// of one record has no room for it; 0 means that there is none.
void NoteState(CommandFrame& frame, uint32_t state);
uint32_t GetNotedState(const CommandFrame& frame);
// The valid records of a frame from anywhere, up to the first place where it makes no sense.
std::vector<CommandRecord> ReadFrame(std::span<const uint8_t> frame);

// The commands that this machine has given and not sent yet.
class CommandQueue
{
public:
    static constexpr size_t CAPACITY = 512;

    // A new record to fill until the turn ends; null when too many wait.
    CommandRecord* Alloc();
    // For what makes sense in this turn's frame only: it goes ahead of all others and never waits.
    void PutFirst(const CommandRecord& command) { m_First = command; }
    // Takes as many as one frame holds; the others wait for the next turn and follow that turn's own.
    CommandFrame Close();
    void Clear();

private:
    CommandRecord m_First;
    std::array<CommandRecord, CAPACITY> m_Records;
    size_t m_nCount = 0;
    std::vector<CommandRecord> m_Waiting;
};
