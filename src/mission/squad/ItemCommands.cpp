/*
 * Carries out the commands that deal with items, switches and skills. Each function unpacks the
 * operands of its command and lets ForAll act on the one soldier they name, as a mask with a
 * single bit. Whatever needs a walk first becomes an order through SendToWork, with the thing
 * stored beside it; stowing, holding and using go straight to the squad. ClosePack and EndSearch
 * bypass ForAll and check only that the number is in range.
 */
#include "mission/squad/ItemCommands.h"

#include "mission/squad/CommandedSoldiers.h"

#include <array>

constexpr int NO_ITEM = 0xFFFF;

// The thing goes with the order; what it means depends on what is ordered.
static void SendToWork(int unit, SoldierAction work, const CellPoint& place, int thing, int count = -1)
{
    // A double gets no such order, and whatever it was doing goes on.
    if (IsDouble(Soldiers()[unit].SoldierKind))
        return;
    g_lpPlayerCharacter->GiveOrder(unit, work, place);
    // Both are written after the order is given, so they are what its record holds in the end. The
    // second is a stack for LayOrTake, the receiver for GiveItem and -1 for the others.
    Soldiers()[unit].OrderParam1 = thing;
    Soldiers()[unit].OrderParam2 = count;
}

void SearchPlace(const CommandRecord& command)
{
    const auto [which, cell, floor, unused] = command.operands;
    ForAll(1U << which,
        [place = StandingCell(cell, floor)](int unit) { SendToWork(unit, ACTION_GO_SEARCH, place, -1); });
}

void UseItemInHand(const CommandRecord& command)
{
    const auto [which, cell, floor, use] = command.operands;
    // Any other use drops the whole command before a soldier is touched; both ends of the range
    // are allowed.
    if ((use < HANDLED_MISSION_ITEM || use > HANDLED_MATE) && use != HANDLED_ITEM_IN_HAND)
        return;
    ForAll(1U << which,
        [place = StandingCell(cell, floor), use = use](int unit)
        {
            if (Soldiers()[unit].ItemInHand != -1)
                SendToWork(unit, ACTION_GO_PICK_UP, place, use);
        });
}

void GoToSwitch(const CommandRecord& command)
{
    const auto [which, cell, floor, side] = command.operands;
    ForAll(1U << which, [place = StandingCell(cell, floor), side = side](int unit)
        { SendToWork(unit, ACTION_GO_SWITCH, place, side); });
}

void UseSkillAt(const CommandRecord& command)
{
    // The order must follow that of the specialities, counted from SPECIALITY_EXPLOSIVES. Another
    // speciality with a skill to use here needs its own entry, or at() throws.
    static constexpr std::array HANDLED = {HANDLED_BOMBA, HANDLED_PATIENT, HANDLED_SHIBA}; // by speciality
    const auto [which, cell, floor, unused] = command.operands;
    ForAll(1U << which,
        [place = StandingCell(cell, floor)](int unit)
        {
            if (const SoldierRecord& soldier = Soldiers()[unit]; IsSkillReady(soldier))
                SendToWork(unit, ACTION_GO_GROUND_SEARCH, place,
                    HANDLED.at(soldier.Speciality - SPECIALITY_EXPLOSIVES));
        });
}

void LayOrTake(const CommandRecord& command)
{
    // The first operand holds two numbers: 0x0302 means soldier 2, and 3 for the stack.
    const auto [unitAndStack, cell, floor, item] = command.operands;
    ForAll(1U << (unitAndStack & 0xFF),
        [&, place = StandingCell(cell, floor), item = item](int unit)
        {
            if (item == NO_ITEM)
                SendToWork(unit, ACTION_GO_COLLECT, place, -1);
            else if (g_lpPlayerCharacter->Carries(unit, item))
                SendToWork(unit, ACTION_GO_TAKE, place, item, unitAndStack >> 8);
        });
}

void GiveItem(const CommandRecord& command)
{
    const auto [giver, receiver, item, unused] = command.operands;
    // ForAll looks only after the giver, so the receiver is tested here. The giver is sent to the
    // cell where the receiver is at this moment; the receiver's number goes along with the order.
    if (receiver == giver || (ThoseWhoTakeOrders(1U << receiver)) == 0 ||
        IsDouble(Soldiers()[receiver].SoldierKind))
        return;
    ForAll(1U << giver,
        [receiver = receiver, item = item](int unit)
        {
            if (g_lpPlayerCharacter->Carries(unit, item))
                SendToWork(unit, ACTION_GO_GIVE, g_lpPlayerCharacter->Cell(receiver), item, receiver);
        });
}

void StowItem(const CommandRecord& command)
{
    constexpr int WHOLE_STACK = 4;
    const auto [which, item, way, unused] = command.operands;
    ForAll(1U << which,
        [item = item, way = way](int unit)
        {
            // The bit for the whole stack is taken off before the way is compared: 5 means way 1
            // with the whole stack. Ways beyond the last are ignored, and so never cast to the
            // enum.
            if (const int to = way & ~WHOLE_STACK; to <= static_cast<int>(StowWay::Down))
                g_lpPlayerCharacter->StowItem(unit, item, static_cast<StowWay>(to), (way & WHOLE_STACK) != 0);
        });
}

// Whoever has lost his will doesn't kneel for ever.
void ClosePack(const CommandRecord& command)
{
    // As an unsigned number a negative one would be huge and fail the same test.
    if (const size_t unit = command.operands[0]; unit < Soldiers().size())
        g_lpPlayerCharacter->EndInventoryAction(static_cast<int>(unit));
}

// Even who can't rise any more gives back what it found.
void EndSearch(const CommandRecord& command)
{
    if (const size_t unit = command.operands[0]; unit < Soldiers().size())
        g_lpPlayerCharacter->LeaveFinds(static_cast<int>(unit));
}

void HoldItem(const CommandRecord& command)
{
    const auto [which, item, unused1, unused2] = command.operands;
    // Commands write "no item" as 0xFFFF, the squad as -1.
    ForAll(1U << which,
        [item = item](int unit) { g_lpPlayerCharacter->HoldItem(unit, item == NO_ITEM ? -1 : item); });
}

void UseItem(const CommandRecord& command)
{
    ForAll(1U << command.operands[0],
        [&command](int unit) { g_lpPlayerCharacter->UseItem(unit, command.operands[1]); });
}
