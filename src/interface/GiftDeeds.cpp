/*
 * Turns presses of the power and speciality buttons into network commands, and words their tips
 * and refusals. Selections come as one bit per soldier, and FindFirst picks the lowest who passes
 * a test. Gifts that need a target only set hand.action; the command is then made from a click on
 * the map, for powers by PreparePower. The others are posted at once. Nothing here changes a
 * soldier directly.
 */
#include "interface/GiftDeeds.h"

#include "interface/MapOrders.h"
#include "interface/OwnSoldiers.h"
#include "interface/PlayerHand.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Objective.h"
#include "mission/squad/PowerTable.h"
#include "mission/squad/Powers.h"
#include "network/Network.h"

#include <bit>

namespace
{

constexpr int NO_SPRITE = 0xFFFF;

// A double stands for whoever sent it.
int GiftedBehind(int unit)
{
    // A double's place lies PLACES_TO_DOUBLE above that of its sender, whose record holds the
    // gift.
    return IsDouble(Soldier(unit).SoldierKind) ? unit - PLACES_TO_DOUBLE : unit;
}
template <class Test> int FindFirst(uint16_t units, const Test& test)
{
    // Clearing the lowest bit each time visits the units in rising order: 0b0110 gives 1, then 2.
    // The test gets the sender's record when the bit is a double's.
    for (uint16_t left = units; left != 0; left &= left - 1)
        if (const int soldier = GiftedBehind(std::countr_zero(left)); test(Soldier(soldier)))
            return soldier;
    return -1;
}
bool HasPower(const SoldierRecord& soldier)
{
    return FindPower(soldier.PowerKind, 0) != nullptr;
}

void PostPower(const ChosenPower& power)
{
    g_lpNetwork->PostCommand(COMMAND_USE_POWER,
        {static_cast<uint16_t>(power.soldier), static_cast<uint16_t>(power.level), NO_SPRITE, 0});
}
bool NeedsCreature(const ChosenPower& power)
{
    // Only the first level of this power is aimed at a creature; the other levels go off without a
    // click on the map.
    return Soldier(power.soldier).PowerKind == POWER_ASSAULT && power.level == 0;
}

} // namespace

// --- Powers.

ChosenPower FindChosenPower(const PlayerHand& hand, uint16_t units)
{
    ChosenPower power{FindFirst(units, HasPower)};
    // Nobody has a power, so the first selected is named all the same and WhyNoPower can say whose
    // it is that lacks. The soldier is -1 only when nothing is selected.
    if (power.soldier == -1)
        power.soldier = FindFirst(units, [](const SoldierRecord&) { return true; });
    // The level in the hand may have been chosen for somebody else. If this soldier lacks it,
    // level 0 stays.
    if (power.soldier != -1 && FindPower(Soldier(power.soldier).PowerKind, hand.powerLevel))
        power.level = hand.powerLevel;
    return power;
}

void ChooseNextPower(PlayerHand& hand, uint16_t units)
{
    const auto [soldier, level] = FindChosenPower(hand, units);
    if (soldier == -1)
        return;
    // Goes round: with two levels, 0 leads to 1 and 1 back to 0.
    hand.powerLevel = FindPower(Soldier(soldier).PowerKind, level + 1) ? level + 1 : 0;
    // A pending click was meant for the old level, which may need a creature where the new one
    // doesn't.
    if (hand.action == PendingAction::UsePower)
        hand.action = PendingAction::None;
}

std::string WhyNoPower(const PlayerHand& hand, uint16_t units)
{
    const ChosenPower power = FindChosenPower(hand, units);
    const SoldierRecord& soldier = Soldier(power.soldier);
    // Comes before all other tests: a power at work can be ended even when its owner could not pay
    // for a new one. At least one unit must be selected, as the soldier is not tested for -1.
    if (soldier.PendingPower)
        return {};
    if (!HasPower(soldier))
        return soldier.ShortName + " has none that can be woken";
    if (!CanPay(soldier, power.level))
    {
        const std::string pod = std::string(POWER_PRICES[power.level].colour) + " spore pod";
        // Which advice is given depends on whether a target is left on the map.
        return g_lpObjective->m_Targets.IsAnyLeft() ? "For more, stand beside a " + pod
                                                    : "Too little energy, and here grows no " + pod;
    }
    return IsFreeForPower(power.soldier) ? "" : soldier.ShortName + " is busy";
}

void PressPower(PlayerHand& hand, uint16_t units)
{
    const ChosenPower power = FindChosenPower(hand, units);
    // A second press takes the aiming back. While a power is pending the command goes out at once,
    // so that the press ends it.
    if (!Soldier(power.soldier).PendingPower && NeedsCreature(power))
        hand.action = hand.action == PendingAction::UsePower ? PendingAction::None : PendingAction::UsePower;
    else
        PostPower(power);
}

std::string TellPower(const PlayerHand& hand, uint16_t units)
{
    const ChosenPower power = FindChosenPower(hand, units);
    if (power.soldier == -1 || !HasPower(Soldier(power.soldier)))
        return {};
    const SoldierRecord& soldier = Soldier(power.soldier);
    const PowerPrice& price = POWER_PRICES[power.level];
    // Can't be null here: HasPower has found level 0, and FindChosenPower gives another level only
    // if it exists.
    const PowerRow& row = *FindPower(soldier.PowerKind, power.level);
    if (soldier.PendingPower)
        return soldier.ShortName + ": press again to end it";
    std::string text = soldier.ShortName + ": ";
    text.append(row.name).append(", ").append(row.effect).append("\rTakes ");
    text += std::to_string(price.amount) + " ";
    text.append(price.colour).append(" energy (");
    text += std::to_string(soldier.PowerEnergy[price.energy]) + " left)";
    // Adds the price to the present panic, as the warning has to come before the power is used.
    if (soldier.PowerKind == POWER_ASSAULT && soldier.Panic + price.amount > BEARABLE_PANIC)
        text += "\rToo much for the nerves: obeys nobody for a while";
    if (FindPower(soldier.PowerKind, 1))
        text += "\rShift and B, or right click: another";
    return text;
}

std::string TellPod(int sprite)
{
    const int level = g_lpObjective->m_Targets.LevelFedBy(sprite);
    if (level == -1)
        return {};
    return " at the spore pod (beside it: " + std::string(POWER_PRICES[level].colour) + " energy)";
}

MapOrder PreparePower(const MapTarget& target, uint16_t units)
{
    // Takes the first who has this power and can pay, who need not be the one the button stands
    // for.
    const int soldier = FindFirst(units,
        [](const SoldierRecord& record) { return record.PowerKind == POWER_ASSAULT && CanPay(record, 0); });
    // A click beside any creature, or on an allied one, is refused in the same words as a lack of
    // energy.
    if (soldier == -1 || !CanBeStunned(target.object.slot) ||
        g_lpMonster->IsAlliedCreature(g_lpMonster->FindRecord(target.object.slot), false))
        return {POINTER_NO_WAY, {}, "Choose a creature to stun"};
    return {POINTER_ORDER, MakeCommand(COMMAND_USE_POWER, soldier, 0, target.object.slot), "Stun it"};
}

// --- Specialities.

static bool IsRestedHider(const SoldierRecord& soldier)
{
    return soldier.Speciality == SPECIALITY_HIDER && soldier.Skill >= soldier.PowerBase;
}

void PressSkill(PlayerHand& hand, uint16_t units)
{
    const auto needsClick = [](const SoldierRecord& soldier)
    { return IsSkillReady(soldier) || IsShapeReady(soldier); };
    // Whoever has a gift at work comes first, so that the press ends it before anything new is
    // started.
    int soldier = FindFirst(units, [](const SoldierRecord& record) { return record.ActivePower != 0; });
    if (soldier == -1 && FindFirst(units, needsClick) != -1)
    {
        // These need a place or a target, so the press only switches the aiming on or off.
        hand.action = hand.action == PendingAction::UseSkill ? PendingAction::None : PendingAction::UseSkill;
        return;
    }
    // Hiding needs no target and is posted directly, but only if nobody selected has a gift that
    // needs a click.
    if (soldier == -1)
        soldier = FindFirst(units, IsRestedHider);
    if (soldier != -1)
        g_lpNetwork->PostCommand(COMMAND_USE_SKILL,
            {static_cast<uint16_t>(soldier), static_cast<uint16_t>(Soldier(soldier).hSprite)});
}

std::string WhyNoSkill(uint16_t units)
{
    // The same cases that PressSkill acts on. Both have to change together, or the button would be
    // lit for nothing or grey for something that works.
    const auto canUseIt = [](const SoldierRecord& soldier) {
        return soldier.ActivePower || IsSkillReady(soldier) || IsShapeReady(soldier) ||
               IsRestedHider(soldier);
    };
    return FindFirst(units, canUseIt) != -1 ? "" : "nobody has one, or they have to rest";
}

std::string TellSkill(uint16_t units)
{
    struct Row
    {
        SoldierSpeciality speciality;
        std::string_view effect;
    };
    constexpr Row ROWS[] = {{SPECIALITY_EXPLOSIVES, "makes a charge"}, {SPECIALITY_HEALER, "heals a mate"},
        {SPECIALITY_SHIELD, "puts up a shield"}, {SPECIALITY_HIDER, "hides, until the first shot"},
        {SPECIALITY_SHAPES, "takes the shape of whom you click"}};
    const auto rowOf = [&](const SoldierRecord& soldier)
    { return std::ranges::find(ROWS, soldier.Speciality, &Row::speciality); };
    // Looks only for a listed speciality, not for whether it is ready, so the tip also appears on
    // a grey button.
    const int soldier =
        FindFirst(units, [&](const SoldierRecord& record) { return rowOf(record) != std::end(ROWS); });
    if (soldier == -1)
        return {};
    const SoldierRecord& gifted = Soldier(soldier);
    // The row exists, since the search above took only soldiers whose speciality is listed.
    return gifted.ShortName +
           (gifted.ActivePower ? ": press again to end it" : " " + std::string(rowOf(gifted)->effect));
}
