#include "network/Commands.h"

#include "network/CommandLimits.h"
#include "network/CommandUnits.h"
#include "network/MonsterType.h"
#include "services/ByteReader.h"

#include <algorithm>

namespace
{

// Whether a value makes sense as this operand; what only the game's state can judge is left to whoever
// carries the command out.
using OperandTest = bool (*)(uint16_t value);

template <uint16_t highest> constexpr bool Highest(uint16_t value)
{
    return value <= highest;
}
template <OperandTest test> constexpr bool OrNone(uint16_t value)
{
    return value == 0xFFFF || test(value);
}
// Two values in one operand.
template <OperandTest high, OperandTest low> constexpr bool Bytes(uint16_t value)
{
    return high(value >> 8) && low(value & 0xFF);
}

constexpr OperandTest ANY = Highest<0xFFFF>;
constexpr OperandTest ZERO = Highest<0>;
constexpr OperandTest FLAG = Highest<1>;
constexpr OperandTest UNIT = Highest<COMMAND_UNITS - 1>;
constexpr OperandTest UNITS = Highest<(1 << COMMAND_UNITS) - 1>; // a bit each
constexpr OperandTest FRAMED = [](uint16_t value) { return UNITS(value & 0x7FFF); };
constexpr OperandTest UNIT_AND_STACK = Bytes<FLAG, UNIT>;
constexpr OperandTest STANCE = Highest<2>;
constexpr OperandTest CREATURE = Highest<COMMAND_CREATURES - 1>;
constexpr OperandTest CREATURE_AND_TYPE = Bytes<CREATURE, Highest<MONSTER_TYPES - 1>>;
constexpr OperandTest SPRITE = Highest<COMMAND_SPRITES - 1>;
constexpr OperandTest SPRITE_OR_NONE = OrNone<SPRITE>;
constexpr OperandTest ITEM = Highest<COMMAND_ITEMS - 1>;
constexpr OperandTest ITEM_OR_NONE = OrNone<ITEM>;
constexpr OperandTest HEADING = Highest<360>;
constexpr OperandTest KEY = [](uint16_t value) { return value >= 0x47 && value <= 0x51; };
constexpr OperandTest SWITCH_SIDE = [](uint16_t value) { return value == 1 || value == 2; };
constexpr OperandTest TARGET_KIND = Bytes<Highest<33>, ANY>;

constexpr OperandTest COLUMN = Highest<129>;
constexpr OperandTest CELL = Bytes<COLUMN, COLUMN>; // 256 * x + y
constexpr OperandTest LEVEL = Highest<26>;          // on which units stand
constexpr OperandTest FLOOR = Highest<25>;          // whoever carries the command out adds 1 to stand on it
constexpr OperandTest TARGET_FLOOR = Bytes<FLOOR, ANY>;
constexpr OperandTest GROUND_FLOOR = Bytes<[](uint16_t value) { return value == 8; }, FLOOR>;

struct CommandRule
{
    uint8_t operandCount = 0;
    std::array<OperandTest, COMMAND_OPERANDS> operands{};
    bool used = true;
};

// Nobody gives these commands, but they have a size.
constexpr CommandRule Unused(uint8_t operandCount)
{
    return {operandCount, {}, false};
}

// By type. Creatures, sprites, cars and items go by their index. What the mission itself gives, from 78 on,
// comes from every machine: the second of its kind does nothing.
constexpr std::array<CommandRule, COMMAND_TYPES> COMMAND_RULES{{
    // clang-format off
    Unused(0), // 0
    Unused(0), // 1
    {2, {ANY, FLAG}}, // 2 select group: own units to select + 256 * others, 1 = centre the view
    {2, {UNITS, FLAG}}, // 3 select unit: one bit, 1 = Shift
    Unused(0), // 4
    {1, {FRAMED}}, // 5 select framed: units; bit 15: Shift
    Unused(1), // 6
    {4, {UNITS, COLUMN, COLUMN, FLOOR}}, // 7 move
    Unused(4), // 8
    Unused(4), // 9
    Unused(3), // 10
    {3, {UNIT, CELL, FLOOR}}, // 11 search
    {4, {UNIT, CELL, FLOOR, Highest<7>}}, // 12 use held item: 1 a mission item, 4 on a mate, 7 lays it down
    {4, {UNITS, COLUMN, COLUMN, FLOOR}}, // 13 leave by floor: of type 11
    {3, {UNITS, ZERO, ZERO}}, // 14 go home: or into the vehicle
    {4, {UNITS, COLUMN, COLUMN, FLOOR}}, // 15 leave by exit: of the zone
    Unused(4), // 16
    {4, {UNITS, COLUMN, COLUMN, FLOOR}}, // 17 crawl: move as order 1; posted when all selected lie
    Unused(3), // 18
    {4, {UNITS, CREATURE, ZERO, FLAG}}, // 19 attack creature: last: 1 = stay where you are
    {4, {UNITS, CELL, TARGET_FLOOR, SPRITE}}, // 20 fire at point: third: 256 * floor + tolerance in cells
    {4, {UNITS, TARGET_KIND, SPRITE, ANY}}, // 21 fire at car: 256 * object kind + tolerance in cells, car
    {4, {UNITS, TARGET_KIND, SPRITE, ANY}}, // 22 fire at object: as 21, with the sprite
    {4, {UNITS, UNIT, ZERO, FLAG}}, // 23 attack unit: as 19
    {4, {UNITS, UNIT, ZERO, FLAG}}, // 24 attack unit again: as 19
    {4, {UNITS, TARGET_KIND, SPRITE, ANY}}, // 25 fire at item: as 22
    {4, {UNITS, TARGET_KIND, SPRITE, ANY}}, // 26 fire at device: as 22
    Unused(1), // 27
    {4, {UNITS, CELL, GROUND_FLOOR, ANY}}, // 28 fire at ground: third: 0x800 + floor
    Unused(4), // 29
    {2, {UNIT, SPRITE}}, // 30 use skill: special skill on a creature, or on itself
    {4, {UNIT, CELL, FLOOR, SWITCH_SIDE}}, // 31 go to switch: the cell beside it; it is towards 1 -y, 2 -x
    {4, {UNIT_AND_STACK, CELL, FLOOR, ITEM_OR_NONE}}, // 32 lay or take: + 256 whole stack; none: takes
    {4, {UNITS, Highest<4>, ANY, ZERO}}, // 33 change setting: its number in SOLDIER_SETTINGS; value
    {3, {UNIT, CELL, FLOOR}}, // 34 use skill at: explosives, a shield, or healing
    {3, {UNIT, HEADING, SPRITE}}, // 35 turn soldier
    {2, {SPRITE, HEADING}}, // 36 turn object
    {2, {UNITS, STANCE}}, // 37 change stance: EndStance, and change now
    {3, {UNIT, UNIT, ITEM}}, // 38 give item: giver, receiver
    {3, {UNIT, ITEM, Highest<6>}}, // 39 stow item: 0 into the pack, 1 hand, 2 onto the cell; + 4 whole stack
    Unused(4), // 40
    Unused(4), // 41
    {1, {UNITS}}, // 42 stop: also drops target and goal
    {4, {UNITS, KEY, ZERO, ANY}}, // 43 walk by key: the unit's bit, key of the keypad
    {4, {UNITS, CELL, FLOOR, ANY}}, // 44 call group
    {1, {UNITS}}, // 45 reload
    {1, {UNITS}}, // 46 best gun
    {1, {UNITS}}, // 47 next gun: of those remembered
    Unused(3), // 48
    Unused(3), // 49
    Unused(3), // 50
    Unused(3), // 51
    Unused(3), // 52
    {1, {UNITS}}, // 53 take throwable
    {1, {UNIT}}, // 54 close pack: rises from pack or ground items
    {1, {UNITS}}, // 55 take medikit
    {1, {UNIT}}, // 56 clear target
    {0, {}}, // 57 open menu
    {1, {FLAG}}, // 58 pause: 1 pause, 0 go on
    {2, {UNITS, SPRITE}}, // 59 goal object
    {2, {UNITS, SPRITE}}, // 60 goal car
    Unused(2), // 61
    {2, {UNITS, UNIT}}, // 62 goal unit
    {3, {UNITS, CELL, FLOOR}}, // 63 goal cell
    {1, {UNIT}}, // 64 end search: rises from a search
    Unused(1), // 65
    Unused(1), // 66
    {2, {UNIT, ITEM_OR_NONE}}, // 67 hold item: none: empties the hand
    {4, {UNIT, Highest<2>, SPRITE_OR_NONE, ZERO}}, // 68 use power: level, target; ends a running one
    {2, {UNIT, ITEM}}, // 69 use item: medicine on itself, a magazine into the gun
    Unused(4), // 70
    Unused(4), // 71
    {0, {}}, // 72 restore view
    {1, {UNIT}}, // 73 leave vehicle
    Unused(3), // 74
    Unused(1), // 75
    Unused(1), // 76
    Unused(1), // 77
    {4, {CREATURE_AND_TYPE, ANY, HEADING, ANY}}, // 78 creature dies: animation, heading, killer
    {1, {ANY}}, // 79 soldier dies: 256 * unit + killer; 125: none of the squad
    {4, {CELL, TARGET_FLOOR, Highest<3>, ANY}}, // 80 drop weapon: 256 * floor + kind of gun, magazines
    Unused(4), // 81
    {1, {ANY}}, // 82 new group: the waiting group
    Unused(4), // 83
    Unused(4), // 84
    {2, {UNIT, ANY}}, // 85 sync health
    {2, {ANY, ANY}}, // 86 random state: the low half first
    {3, {ANY, ANY, ANY}}, // 87 unit event: sprite or team, unit or none, kind of event
    {2, {ANY, ANY}}, // 88 respawn: 256 * unit + x, 256 * y + level
    {4, {UNIT, ANY, CELL, ANY}}, // 89 flag down: 4 * flag, cell, 256 * level + what became of it
    {4, {UNIT, ANY, ANY, ANY}}, // 90 flag taken
    {4, {UNIT, ANY, CELL, ANY}}, // 91 flag reached: 1 + 3 * flag, cell, level
    {4, {FLAG, ANY, ANY, ANY}}, // 92 end mission: 0 as it stands, 1 back to the headquarters
    {1, {UNIT}}, // 93 arrived home: it becomes idle
    {2, {ANY, FLAG}}, // 94 object gone: item, 1; sprite of a car that was hit, 0
    {2, {UNIT, HEADING}}, // 95 key walk turns
    {1, {UNIT}}, // 96 key walk ends
    {2, {UNITS, FLAG}}, // 97 number lock: own units, 1 = on
    {2, {ANY, ANY}}, // 98 new random seed: the low half first
    {1, {SPRITE}}, // 99 object destroyed: mission event 2 with 10000
    {1, {SPRITE}}, // 100 object used: mission event 8 with 10000
    {3, {ANY, CELL, LEVEL}}, // 101 use point: 1 + 3 * point
    {4, {HEADING, COLUMN, COLUMN, LEVEL}}, // 102 use switch
    {1, {FLAG}}, // 103 set bonus: the bonus flag itself
    {0, {}}, // 104 end replay
    Unused(1), // 105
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
    if (command.type >= COMMAND_TYPES || !COMMAND_RULES[command.type].used)
        return false;
    const CommandRule& rule = COMMAND_RULES[command.type];
    for (size_t i = 0; i < rule.operandCount; i++)
        if (!rule.operands[i](command.operands[i]))
            return false;
    return true;
}

bool KeepUnits(CommandRecord& command, uint32_t units)
{
    uint16_t& first = command.operands[0];
    const OperandTest kind = COMMAND_RULES[command.type].operands[0];
    if (command.type == COMMAND_SELECT_GROUP)
        first = static_cast<uint16_t>(first & (units << 8 | (units & 0xFF)));
    else if (kind == UNITS)
        first = static_cast<uint16_t>(first & units);
    else if (kind == FRAMED)
        first = static_cast<uint16_t>(first & (units | 0x8000));
    else if (kind == UNIT || kind == UNIT_AND_STACK)
        return (units >> (first & 0xFF) & 1) != 0;
    else
        return true;
    return first != 0;
}

bool MayPlayerGive(const CommandRecord& command, bool isHost)
{
    switch (command.type)
    {
    case COMMAND_END_MISSION:
    case COMMAND_NEW_RANDOM_SEED:
        return isHost;
    case COMMAND_KEY_WALK_TURNS:
    case COMMAND_KEY_WALK_ENDS:
    case COMMAND_NUMBER_LOCK:
        return true;
    default:
        return command.type < COMMAND_CREATURE_DIES;
    }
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

// Behind the end of the frame when it has only one record.
static size_t FindSecondFreeWord(const CommandFrame& frame)
{
    ByteReader reader(frame);
    reader.Seek(FIRST_RECORD);
    const uint32_t type = reader.U32();
    return type < COMMAND_TYPES ? FIRST_RECORD + RecordSize(type) + RECORD_HEADER / 2 : frame.size();
}

void NoteState(CommandFrame& frame, uint32_t state)
{
    if (const size_t place = FindSecondFreeWord(frame); place < frame[0])
        WriteNumber(frame, place, state, 4);
}

uint32_t GetNotedState(const CommandFrame& frame)
{
    const size_t place = FindSecondFreeWord(frame);
    ByteReader reader(frame);
    reader.Seek(place);
    return place < frame[0] ? reader.U32() : 0;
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

    if (IsCommandValid(m_First))
        append(m_First);
    m_First = {};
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
    m_First = {};
    m_nCount = 0;
    m_Waiting.clear();
}
