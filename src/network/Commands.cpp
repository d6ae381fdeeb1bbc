#include "network/Commands.h"

#include "services/ByteReader.h"

#include <algorithm>

namespace
{

// The highest values that make sense; what only the game's state can judge is left to whoever carries the
// command out.
constexpr uint16_t ANY = 0xFFFF;
constexpr uint16_t UNIT = 8;
constexpr uint16_t SLOT = 767;
constexpr uint16_t HEADING = 360;
constexpr uint16_t COLUMN = 129;
constexpr uint16_t LEVEL = 26;
constexpr uint16_t SWITCH = 1;

struct CommandRule
{
    uint8_t operandCount = 0;
    std::array<uint16_t, COMMAND_OPERANDS> highest{};
};

// By type. The first two are never sent.
constexpr std::array<CommandRule, COMMAND_TYPES> COMMAND_RULES{{
    // clang-format off
    {}, // 0
    {}, // 1
    {2, {ANY, ANY}}, // 2
    {2, {ANY, ANY}}, // 3
    {0, {}}, // 4
    {1, {ANY}}, // 5
    {1, {ANY}}, // 6
    {4, {ANY, ANY, ANY, ANY}}, // 7: soldiers, cell: a group goes there
    {4, {ANY, ANY, ANY, ANY}}, // 8
    {4, {ANY, ANY, ANY, ANY}}, // 9
    {3, {ANY, ANY, ANY}}, // 10
    {3, {ANY, ANY, ANY}}, // 11
    {4, {ANY, ANY, ANY, ANY}}, // 12
    {4, {ANY, ANY, ANY, ANY}}, // 13
    {3, {ANY, ANY, ANY}}, // 14
    {4, {ANY, ANY, ANY, ANY}}, // 15
    {4, {ANY, ANY, ANY, ANY}}, // 16
    {4, {ANY, ANY, ANY, ANY}}, // 17
    {3, {ANY, ANY, ANY}}, // 18
    {4, {ANY, ANY, ANY, ANY}}, // 19
    {4, {ANY, ANY, ANY, ANY}}, // 20
    {4, {ANY, ANY, ANY, ANY}}, // 21
    {4, {ANY, ANY, ANY, ANY}}, // 22
    {4, {ANY, ANY, ANY, ANY}}, // 23
    {4, {ANY, ANY, ANY, ANY}}, // 24
    {4, {ANY, ANY, ANY, ANY}}, // 25
    {4, {ANY, ANY, ANY, ANY}}, // 26
    {1, {ANY}}, // 27
    {4, {ANY, ANY, ANY, ANY}}, // 28
    {4, {ANY, ANY, ANY, ANY}}, // 29
    {2, {ANY, ANY}}, // 30
    {4, {ANY, ANY, ANY, ANY}}, // 31
    {4, {ANY, ANY, ANY, ANY}}, // 32
    {4, {ANY, ANY, ANY, ANY}}, // 33
    {3, {ANY, ANY, ANY}}, // 34
    {3, {UNIT, HEADING, SLOT}}, // 35: a soldier turns
    {2, {SLOT, HEADING}}, // 36: a sprite turns
    {2, {ANY, ANY}}, // 37
    {3, {ANY, ANY, ANY}}, // 38
    {3, {ANY, ANY, ANY}}, // 39
    {4, {ANY, ANY, ANY, ANY}}, // 40
    {4, {ANY, ANY, ANY, ANY}}, // 41
    {1, {ANY}}, // 42
    {4, {ANY, ANY, ANY, ANY}}, // 43: soldiers, key
    {4, {ANY, ANY, ANY, ANY}}, // 44
    {1, {ANY}}, // 45
    {1, {ANY}}, // 46
    {1, {ANY}}, // 47
    {3, {ANY, ANY, ANY}}, // 48
    {3, {ANY, ANY, ANY}}, // 49
    {3, {ANY, ANY, ANY}}, // 50
    {3, {ANY, ANY, ANY}}, // 51
    {3, {ANY, ANY, ANY}}, // 52
    {1, {ANY}}, // 53
    {1, {ANY}}, // 54
    {1, {ANY}}, // 55
    {1, {ANY}}, // 56
    {0, {}}, // 57: pause
    {1, {ANY}}, // 58
    {2, {ANY, ANY}}, // 59
    {2, {ANY, ANY}}, // 60
    {2, {ANY, ANY}}, // 61
    {2, {ANY, ANY}}, // 62
    {3, {ANY, ANY, ANY}}, // 63
    {1, {ANY}}, // 64
    {1, {ANY}}, // 65
    {1, {ANY}}, // 66
    {2, {ANY, ANY}}, // 67
    {4, {ANY, ANY, ANY, ANY}}, // 68
    {2, {ANY, ANY}}, // 69
    {4, {ANY, ANY, ANY, ANY}}, // 70
    {4, {ANY, ANY, ANY, ANY}}, // 71
    {0, {}}, // 72: the view returns
    {1, {ANY}}, // 73
    {3, {ANY, ANY, ANY}}, // 74
    {1, {ANY}}, // 75
    {1, {ANY}}, // 76
    {1, {ANY}}, // 77
    {4, {ANY, ANY, ANY, ANY}}, // 78: a creature dies
    {1, {ANY}}, // 79: a soldier dies
    {4, {ANY, ANY, ANY, ANY}}, // 80: a creature drops its weapon
    {4, {ANY, ANY, ANY, ANY}}, // 81
    {1, {ANY}}, // 82: a waiting group comes
    {4, {ANY, ANY, ANY, ANY}}, // 83
    {4, {ANY, ANY, ANY, ANY}}, // 84
    {2, {ANY, ANY}}, // 85
    {2, {ANY, ANY}}, // 86: the game's random state
    {3, {ANY, ANY, ANY}}, // 87: a unit event counts
    {2, {ANY, ANY}}, // 88: a soldier comes back
    {4, {ANY, ANY, ANY, ANY}}, // 89: a flag reaches a base
    {4, {ANY, ANY, ANY, ANY}}, // 90: a soldier takes a flag
    {4, {ANY, ANY, ANY, ANY}}, // 91
    {4, {SWITCH, ANY, ANY, ANY}}, // 92: the mission ends
    {1, {UNIT}}, // 93: a soldier is home
    {2, {ANY, SWITCH}}, // 94: an object is gone
    {2, {UNIT, HEADING}}, // 95
    {1, {UNIT}}, // 96
    {2, {ANY, SWITCH}}, // 97: own soldiers, number lock
    {2, {ANY, ANY}}, // 98: a new random state
    {1, {ANY}}, // 99: an object is destroyed
    {1, {ANY}}, // 100: an aim is destroyed
    {3, {ANY, ANY, LEVEL}}, // 101: a point of the map is used
    {4, {HEADING, COLUMN, COLUMN, LEVEL}}, // 102: a switch is used
    {1, {ANY}}, // 103: the bonus is lost
    {0, {}}, // 104: a replay ends
    {1, {ANY}}, // 105
    // clang-format on
}};

constexpr size_t FIRST_RECORD = 1;
constexpr size_t RECORD_HEADER = 8;
constexpr size_t STAMP = 5;

constexpr size_t RecordSize(uint32_t type)
{
    return RECORD_HEADER + 2 * COMMAND_RULES[type].operandCount;
}

void WriteNumber(CommandFrame& frame, size_t place, uint32_t value, size_t size)
{
    for (size_t i = 0; i < size; i++)
        frame[place + i] = static_cast<uint8_t>(value >> (8 * i));
}

} // namespace

bool IsCommandValid(const CommandRecord& command)
{
    if (command.type <= COMMAND_NONE || command.type >= COMMAND_TYPES)
        return false;
    const CommandRule& rule = COMMAND_RULES[command.type];
    for (size_t i = 0; i < rule.operandCount; i++)
        if (command.operands[i] > rule.highest[i])
            return false;
    return true;
}

void StampFrame(CommandFrame& frame, uint32_t turn)
{
    WriteNumber(frame, STAMP, turn, 4);
}

uint32_t GetFrameTurn(const CommandFrame& frame)
{
    ByteReader reader(frame);
    reader.Seek(STAMP);
    return reader.U32();
}

std::vector<CommandRecord> ReadFrame(std::span<const uint8_t> frame)
{
    std::vector<CommandRecord> commands;
    if (frame.empty())
        return commands;
    ByteReader reader(frame.first(std::min<size_t>(frame.size(), frame[0])));
    reader.Skip(FIRST_RECORD);
    while (reader.Ok() && reader.Left() >= RECORD_HEADER)
    {
        CommandRecord command;
        command.type = reader.U32();
        reader.Skip(4);
        if (command.type <= COMMAND_NONE || command.type >= COMMAND_TYPES)
            break;
        for (size_t i = 0; i < COMMAND_RULES[command.type].operandCount; i++)
            command.operands[i] = reader.U16();
        if (reader.Ok() && IsCommandValid(command))
            commands.push_back(command);
    }
    return commands;
}

CommandRecord* CommandQueue::Alloc()
{
    // One that nobody filled is handed out again.
    const bool unused = m_nCount > 0 && m_Records[m_nCount - 1].type == COMMAND_NONE;
    if (!unused && m_nCount + m_Waiting.size() >= CAPACITY)
        return nullptr;
    CommandRecord& record = m_Records[unused ? m_nCount - 1 : m_nCount++];
    record = {};
    return &record;
}

CommandFrame CommandQueue::Close()
{
    CommandFrame frame{};
    size_t end = FIRST_RECORD;
    const auto append = [&](const CommandRecord& command)
    {
        if (end > COMMAND_FRAME_LIMIT)
            return false;
        WriteNumber(frame, end, command.type, 4);
        for (size_t i = 0; i < COMMAND_RULES[command.type].operandCount; i++)
            WriteNumber(frame, end + RECORD_HEADER + 2 * i, command.operands[i], 2);
        end += RecordSize(command.type);
        return true;
    };

    for (size_t i = 0; i < m_nCount; i++)
        if (!m_Records[i].provisional && IsCommandValid(m_Records[i]) && !append(m_Records[i]))
            m_Waiting.push_back(m_Records[i]);
    m_nCount = 0;
    const auto firstLeft = std::ranges::find_if_not(m_Waiting, append);
    m_Waiting.erase(m_Waiting.begin(), firstLeft);

    frame[0] = static_cast<uint8_t>(end);
    return frame;
}

void CommandQueue::Clear()
{
    m_nCount = 0;
    m_Waiting.clear();
}
