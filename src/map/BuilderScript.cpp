/*
 * Runs a script of bytes that fills the slots of a plan. RunBuilderScript has NextInstruction
 * decode one instruction and Execute carry it out, until the script ends, a step gives false or
 * the budget is used up. Loops and branches work by moving m_position. Variables and loop places
 * live in the object and carry over from one instruction to the next. Many errors only set
 * m_plan.failed and let the script go on, so after a result of true that flag still has to be
 * looked at.
 */
#include "map/BuilderScript.h"

#include "services/Random.h"

// The numbers stand in the script's bytes and also index OPERANDS, so they can't be changed alone.
// OP_END lies outside that table and is caught before the lookup.
enum Opcode
{
    OP_SET = 0,
    OP_CALCULATE = 1,
    OP_RANDOM = 2,
    OP_FOR = 3,
    OP_NEXT = 4,
    OP_DO = 5,
    OP_WHILE = 6,
    OP_IN_RANGE = 7,
    OP_GET_SLOT = 10,
    OP_SET_SLOT = 11,
    OP_FILL_BLOCK = 12,
    OP_LAY_ROAD = 13,
    OP_LAY_STREET = 14,
    OP_SKIP = 15,
    OP_FILL_CANDIDATES = 16,
    OP_FILL_FILLERS = 17,
    OP_IF = 18,
    OP_ELSE = 19,
    OP_END_IF = 20,
    OP_PICK_SLOT = 22,
    OP_ADD_POINT = 23,
    OP_COUNT = 24,
    OP_END = 255,
};

// r: a byte; b: a byte or a variable; w: a number or a variable; l: a number.
static constexpr const char* OPERANDS[OP_COUNT] = {"rl", "rwrw", "rww", "rwww", "rr", "", "rrw", "rbb",
    "rrrrrr", "rrrrrr", "rbb", "bbw", "bbbbrrrrrb", "bbbbbrrrb", "bbbbbbbrrb", "", "", "", "rrw", "", "", "",
    "bbbb", "bbbb"};

// A WHILE whose test keeps holding would run for ever; this many executed instructions end it.
// Those that SkipBlock passes over don't count.
static constexpr int INSTRUCTION_BUDGET = 200000;

int BuilderScript::GetVariable(int number) const
{
    // Numbers 1 to 26 become places 0 to 25. Another number reads as 0, while writing to it fails
    // the plan.
    return IsVariable(number) ? m_variables[number - 1] : 0;
}

void BuilderScript::SetVariable(int number, int value)
{
    if (IsVariable(number))
        m_variables[number - 1] = value;
    else
        m_plan.failed = true;
}

uint8_t BuilderScript::NextByte()
{
    // Behind the end it gives 0 and stays put, so a cut-off instruction is filled up with zeros.
    return m_position < m_code.size() ? m_code[m_position++] : 0;
}

int BuilderScript::ReadLiteral16()
{
    // The low byte is read in a statement of its own, as the operands of | have no fixed order. FE
    // FF gives -2.
    const int low = NextByte();
    return static_cast<int16_t>(low | NextByte() << 8);
}

int BuilderScript::ReadOperand8()
{
    const bool variable = NextByte() == 1;
    const int value = NextByte();
    return variable ? GetVariable(value) : value;
}

int BuilderScript::ReadOperand16()
{
    // Two bytes for a variable, three for a number: 1 5 is variable 5, 0 5 0 is the number 5.
    return NextByte() == 1 ? GetVariable(NextByte()) : ReadLiteral16();
}

bool BuilderScript::NextInstruction(Instruction& instruction)
{
    // OP_END is not consumed, so further calls give false too.
    if (m_position >= m_code.size() || m_code[m_position] == OP_END)
        return false;
    instruction.opcode = NextByte();
    if (instruction.opcode >= OP_COUNT)
        return true;
    size_t index = 0;
    // The longest of these strings has ten letters, as many as operands has places. A longer one
    // needs a larger array.
    for (const char* kind = OPERANDS[instruction.opcode]; *kind != 0; ++kind)
    {
        int& operand = instruction.operands[index++];
        if (*kind == 'r')
            operand = NextByte();
        else if (*kind == 'l')
            operand = ReadLiteral16();
        else
            operand = *kind == 'b' ? ReadOperand8() : ReadOperand16();
    }
    // Done here and not in Execute, so that SkipBlock jumps over the same bytes. The distance
    // counts from behind its own byte: with OP_SKIP at 10 and a 5 at 11, reading goes on at 17.
    if (instruction.opcode == OP_SKIP)
        m_position += NextByte();
    return true;
}

bool BuilderScript::RunBuilderScript()
{
    Instruction instruction;
    for (int left = INSTRUCTION_BUDGET; left > 0; --left)
    {
        if (!NextInstruction(instruction))
            return true;
        if (!Execute(instruction))
            return false;
    }
    return false;
}

static int Wrapped(int64_t value)
{
    return static_cast<int>(static_cast<uint32_t>(value));
}

void BuilderScript::Calculate(const Instruction& instruction)
{
    const int variable = instruction.operands[0];
    // In 64 bits no sum, difference or product of two ints overflows, nor does the lowest int
    // divided by -1. Wrapped then keeps the low 32 bits.
    const int64_t a = instruction.operands[1];
    const int64_t b = instruction.operands[3];
    switch (instruction.operands[2])
    {
    case 0:
        return SetVariable(variable, Wrapped(a + b));
    case 1:
        return SetVariable(variable, Wrapped(a - b));
    case 2:
        return SetVariable(variable, Wrapped(a * b));
    case 3:
        if (b == 0)
            m_plan.failed = true;
        else
            SetVariable(variable, Wrapped(a / b));
        return;
    default:
        return;
    }
}

static bool RepeatsWhile(int comparison, int a, int b)
{
    // Each number gives the opposite of what EntersIf makes of it, so a loop repeats until the
    // condition holds that the number means in an IF. Number 2 with 7 and 5 enters an IF, but ends
    // a loop.
    switch (comparison)
    {
    case 0:
        return a != b;
    case 1:
        return a == b;
    case 2:
        return a <= b;
    case 3:
        return a >= b;
    case 4:
        return a < b;
    case 5:
        return a > b;
    default:
        return false;
    }
}

static bool EntersIf(int comparison, int a, int b)
{
    switch (comparison)
    {
    case 0:
        return a == b;
    case 1:
        return a != b;
    case 2:
        return a > b;
    case 3:
        return a < b;
    case 4:
        return a >= b;
    case 5:
        return a <= b;
    default:
        return true;
    }
}

static bool IsInRange(int value, int range)
{
    static constexpr int RANGES[][2] = {
        {3, 4}, {2, 5}, {1, 6}, {1, 7}, {2, 8}, {3, 9}, {4, 10}, {5, 11}, {6, 10}, {7, 9}, {8, 9}};
    // Ranges count from 1 and include both ends: range 2 holds for 2 to 5.
    return range >= 1 && range <= static_cast<int>(std::size(RANGES)) && value >= RANGES[range - 1][0] &&
           value <= RANGES[range - 1][1];
}

static int RandomBetween(int low, int high)
{
    // Both ends can come up. The caller must keep high from lying below low, or count would not be
    // positive.
    const int64_t count = int64_t{high} - low + 1;
    return static_cast<int>(GameRand() % count + low);
}

void BuilderScript::RepeatCounted(int variable)
{
    if (!IsVariable(variable) || m_loops[variable - 1].resume == 0)
    {
        m_plan.failed = true;
        return;
    }
    Loop& loop = m_loops[variable - 1];
    const int value = Wrapped(int64_t{GetVariable(variable)} + loop.step);
    SetVariable(variable, value);
    // The direction follows from start and end, not from the sign of the step. The test comes
    // after the body: from 1 to 3 by 1 it runs with 1, 2 and 3, and leaves 4 in the variable.
    if (loop.start <= loop.end ? value <= loop.end : value >= loop.end)
        m_position = loop.resume;
    else
        loop = {};
}

void BuilderScript::SkipBlock(bool stopAtElse)
{
    Instruction instruction;
    int depth = 0;
    // Decodes each instruction on the way, so that an operand byte is not taken for an opcode.
    // Inner blocks are counted, so their ELSE and END_IF don't end the search.
    while (NextInstruction(instruction))
    {
        if (instruction.opcode == OP_IF)
            ++depth;
        else if (instruction.opcode == OP_ELSE && depth == 0 && stopAtElse)
            return;
        else if (instruction.opcode == OP_END_IF && depth-- == 0)
            return;
    }
    m_plan.failed = true;
}

// Gives -2 for a kind that does not exist.
int BuilderScript::PickOfKind(int kind, int set)
{
    // One numbering runs through three groups of lists: kind 15 is list 2 of a block set. A set
    // that does not exist gives -1, which Execute still hands to the plan; with -2 it leaves the
    // slot alone.
    const MapLayout& layout = m_plan.Layout();
    const auto pick = [set](const auto& sets, int list)
    { return set >= 0 && set < static_cast<int>(sets.size()) ? SlotPlan::PickAny(sets[set][list]) : -1; };
    if (kind >= 0 && kind <= 12)
        return pick(layout.streets, kind);
    if (kind >= 13 && kind <= 21)
        return pick(layout.blocks, kind - 13);
    if (kind >= 22 && kind <= 31)
        return pick(layout.roads, kind - 22);
    return -2;
}

// False stops the script and the build.
bool BuilderScript::Execute(const Instruction& instruction)
{
    const auto& at = instruction.operands;
    switch (instruction.opcode)
    {
    case OP_SET:
        SetVariable(at[0], at[1]);
        break;
    case OP_CALCULATE:
        Calculate(instruction);
        break;
    case OP_RANDOM:
        if (at[1] < 1)
            SetVariable(at[0], 0);
        else if (at[2] > at[1])
            SetVariable(at[0], RandomBetween(at[1], at[2]));
        break;
    case OP_FOR:
        SetVariable(at[0], at[1]);
        // The position is already behind the FOR, at the first instruction of the body.
        if (IsVariable(at[0]))
            m_loops[at[0] - 1] = {at[1], at[2], at[3], m_position};
        break;
    case OP_NEXT:
        RepeatCounted(at[1]);
        break;
    case OP_DO:
        // There is one such place, so a later DO replaces it.
        m_repeat = m_position;
        break;
    case OP_WHILE:
        // A loop stays open, so that one loop may serve several tests.
        if (m_repeat != 0 && RepeatsWhile(at[1], GetVariable(at[0]), at[2]))
            m_position = m_repeat;
        break;
    case OP_IN_RANGE:
        SetVariable(at[0], IsInRange(at[1], at[2]) ? 1 : 0);
        break;
    case OP_GET_SLOT:
        m_plan.failed |= !Slot{at[1], at[2]}.IsInside();
        SetVariable(at[0], m_plan.Get({at[1], at[2]}));
        break;
    case OP_SET_SLOT:
        m_plan.failed |= !m_plan.Set({at[0], at[1]}, at[2]);
        break;
    case OP_FILL_BLOCK:
        // False from here, LayRoad or LayStreet ends the run at once, while a failed Set only
        // marks the plan.
        return m_plan.FillBlock({.corner = {at[0], at[1]},
            .width = at[2],
            .depth = at[3],
            .interior = at[4] == 1,
            .firstRow = at[5] == 1,
            .lastRow = at[6] == 1,
            .lastColumn = at[7] == 1,
            .firstColumn = at[8] == 1,
            .set = at[9]});
    case OP_LAY_ROAD:
        return m_plan.LayRoad({.start = {at[0], at[1]},
            .target = {at[2], at[3]},
            .heading = at[4],
            .steer = at[5] != 0,
            .startPiece = at[6] != 0,
            .endPiece = at[7] != 0,
            .set = at[8]});
    case OP_LAY_STREET:
        return m_plan.LayStreet({.start = {at[0], at[1]},
            .turn = {at[2], at[3]},
            .sideCount = at[4],
            .heading = at[5],
            .newHeading = at[6],
            .fillSide = at[7] != 0,
            .exactSide = at[8] != 0,
            .set = at[9]});
    case OP_FILL_CANDIDATES:
        m_plan.FillFromCandidates();
        break;
    case OP_FILL_FILLERS:
        m_plan.FillFromFillers();
        break;
    case OP_IF:
        if (!EntersIf(at[1], GetVariable(at[0]), at[2]))
            SkipBlock(true);
        break;
    case OP_ELSE:
        // Reached when the first half has run, so the other half is passed over.
        SkipBlock(false);
        break;
    case OP_PICK_SLOT:
        if (const int building = PickOfKind(at[2], at[3]); building != -2)
            m_plan.failed |= !m_plan.Set({at[0], at[1]}, building);
        break;
    case OP_ADD_POINT:
        if (points.size() < MAX_BUILDER_POINTS)
            points.push_back({at[0], at[1], at[2], at[3]});
        else
            m_plan.failed = true;
        break;
    default:
        // OP_SKIP, OP_END_IF and the unnamed numbers below OP_COUNT do nothing here.
        m_plan.failed |= instruction.opcode >= OP_COUNT;
        break;
    }
    return true;
}
