#pragma once

#include <array>
#include <vector>

#include "map/SlotPlan.h"

// A place that the script marks for the rules of the mission: a slot, a third value and a level.
struct BuilderPoint
{
    int x = 0;
    int y = 0;
    int value = 0;
    int level = 0;
};
constexpr size_t MAX_BUILDER_POINTS = 50;

// The small language in which a layout says how its slots are filled.
class BuilderScript
{
public:
    BuilderScript(const std::vector<uint8_t>& code, SlotPlan& plan) : m_code(code), m_plan(plan) {}

    // False when the plan can't be used: a street or block found no room, or the script never ends.
    bool RunBuilderScript();

    std::vector<BuilderPoint> points;

private:
    struct Loop
    {
        int start = 0;
        int end = 0;
        int step = 0;
        size_t resume = 0; // 0 for no loop
    };
    struct Instruction
    {
        int opcode = 0;
        std::array<int, 10> operands{};
    };

    uint8_t NextByte();
    int ReadOperand8();
    int ReadOperand16();
    int ReadLiteral16();
    // The instruction at the position, which moves behind it. False at the end.
    bool NextInstruction(Instruction& instruction);
    bool Execute(const Instruction& instruction);
    void Calculate(const Instruction& instruction);
    void RepeatCounted(int variable);
    // To behind the end of the block, or into its other half.
    void SkipBlock(bool stopAtElse);
    int PickOfKind(int kind, int set);

    int GetVariable(int number) const;
    void SetVariable(int number, int value);
    static bool IsVariable(int number) { return number >= 1 && number <= 26; }

    const std::vector<uint8_t>& m_code;
    SlotPlan& m_plan;
    size_t m_position = 0;
    size_t m_repeat = 0; // where the last open loop begins
    std::array<int, 26> m_variables{};
    std::array<Loop, 26> m_loops;
};
