#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

// Every action that changes a mission is a command. It waits in the frame of the turn in which it was given;
// the closed frame goes to every machine and into the replay, and all carry it out on the same later turn.

constexpr uint32_t COMMAND_TYPES = 106;

enum CommandType : uint32_t
{
    COMMAND_NONE = 1, // a record that nobody filled: it is never sent
    COMMAND_USE_SWITCH = 102,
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

// A closed frame as it is sent and recorded: byte 0 is where the records end, they follow back to back, each
// u32 type, a free u32 and its u16 operands. The turn on which it is due lies in the free word of the first.
constexpr size_t COMMAND_FRAME_SIZE = 512;
constexpr size_t COMMAND_FRAME_LIMIT = 239; // no record starts behind it, so that the end fits a byte
using CommandFrame = std::array<uint8_t, COMMAND_FRAME_SIZE>;

void StampFrame(CommandFrame& frame, uint32_t turn);
uint32_t GetFrameTurn(const CommandFrame& frame);
// The valid records of a frame from anywhere, up to the first place where it makes no sense.
std::vector<CommandRecord> ReadFrame(std::span<const uint8_t> frame);

// The commands that this machine has given and not sent yet.
class CommandQueue
{
public:
    static constexpr size_t CAPACITY = 512;

    // A new record to fill until the turn ends; null when too many wait.
    CommandRecord* Alloc();
    // Takes as many as one frame holds; the others wait for the next turn and follow that turn's own.
    CommandFrame Close();
    void Clear();

private:
    std::array<CommandRecord, CAPACITY> m_Records;
    size_t m_nCount = 0;
    std::vector<CommandRecord> m_Waiting;
};
