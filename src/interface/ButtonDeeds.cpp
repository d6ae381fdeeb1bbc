/*
 * Carries out interface buttons, whether clicked or struck as keys, for the soldiers given as a
 * bit mask. Press asks WhyNot first, then plays the sounds and calls Do, which runs a local
 * function, changes the pending action in m_Hand or posts a command to the network. WhyNot,
 * IsInForce and Tip change nothing themselves and tell whether a button can be used, whether it is
 * on and what to write beside it. A reason is a text, and an empty one means that the button may
 * be pressed.
 */
#include "interface/ButtonDeeds.h"

#include "devices/DirectInput.h"
#include "interface/GiftDeeds.h"
#include "interface/InterfaceSounds.h"
#include "interface/OwnSoldiers.h"
#include "mission/squad/CarriedItems.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SquadCommands.h"
#include "network/Network.h"
#include "platform/Window.h"
#include "services/GameFlags.h"

#include <algorithm>

namespace
{

template <class Test> bool HasInPack(const SoldierRecord& soldier, const Test& test)
{
    // Empty slots hold -1 and must be skipped before Item() looks the number up.
    return std::ranges::any_of(
        soldier.Inventory, [&](int32_t item) { return item != -1 && test(Item(item)); });
}
// Those that were marked at home. Whoever came without a gun takes any.
bool HasNextGun(const SoldierRecord& soldier)
{
    if (soldier.QuickItemClass[0] == -1)
        return HasInPack(soldier, IsGun);
    return HasInPack(soldier,
        [&](const ItemRecord& item)
        {
            for (size_t mark = 0; mark < soldier.QuickItemClass.size(); mark++)
                if (item.ItemClass == soldier.QuickItemClass[mark] &&
                    item.ItemId == soldier.QuickItemType[mark])
                    return true;
            return false;
        });
}
bool IsThrowable(const ItemRecord& item)
{
    return item.ItemClass == ITEM_GRENADE || item.ItemClass == ITEM_CANISTER;
}

// What somebody among the selected must have for a button, and what is said when nobody does.
struct Need
{
    ButtonSign sign;
    bool (*isMet)(const SoldierRecord& soldier);
    const char* lack;
};
// A sign may have several rows, and all must be met; the first that is not gives the words.
// Different soldiers may meet them: for Medikit one can carry the medicine while another is hurt.
constexpr Need NEEDS[] = {
    {ButtonSign::NextGun, HasNextGun, "no other gun that was marked at home. Y takes the best"},
    {ButtonSign::Throwable,
        [](const SoldierRecord& soldier)
        { return soldier.HeldWeaponClass == HELD_THROWABLE || HasInPack(soldier, IsThrowable); },
        "nothing to throw"},
    {ButtonSign::Medikit, HasMedicine, "no medicine"},
    {ButtonSign::Medikit, [](const SoldierRecord& soldier) { return soldier.Health < soldier.MaxHealth; },
        "nobody is hurt"},
    {ButtonSign::Reload, [](const SoldierRecord& soldier) { return IsArmed(soldier); }, "no gun in hand"},
    {ButtonSign::FireAtPlace, [](const SoldierRecord& soldier) { return soldier.HeldWeaponClass != 0; },
        "no weapon in hand"},
    {ButtonSign::UseItem,
        [](const SoldierRecord& soldier) { return soldier.ItemInHand != -1 || HasMedicine(soldier); },
        "nothing in hand"},
};

bool ChangesHand(CommandType command)
{
    return command == COMMAND_NEXT_GUN || command == COMMAND_BEST_GUN || command == COMMAND_TAKE_THROWABLE;
}

void Post(CommandType type, uint16_t units, uint16_t first = 0, uint16_t second = 0)
{
    g_lpNetwork->PostCommand(type, {units, first, second});
}

} // namespace

void CButtonDeeds::Press(const InterfaceButton& button, uint16_t units)
{
    if (!WhyNot(button, units).empty())
        return PlayRefusal();
    PlayClick();
    // The words for "off" lie beside those for "on".
    const bool switchesOff = button.effect.second == TOGGLED && IsInForce(button, units);
    // For HoldPosition the word for "off" follows the one for "on"; for the other toggles it comes
    // before it.
    const int toOff = button.sign == ButtonSign::HoldPosition ? 1 : -1;
    SpeakWord(switchesOff ? button.word + toOff : button.word);
    Do(button, units);
}

// The first case that fits wins, so a local deed goes before any command. Pressing a button whose
// action is already pending takes the action back. A toggle posts 0 only if all the units have the
// setting; a mixed group is first brought to 1 together.
void CButtonDeeds::Do(const InterfaceButton& button, uint16_t units)
{
    if (ChangesHand(button.effect.command))
        m_Hand.ForgetItemUse();
    // The entry may be empty; Press has ruled that out through WhyNot, so a new caller has to ask
    // it too.
    if (button.effect.deed != LocalDeed::None)
        m_Local.at(static_cast<size_t>(button.effect.deed))();
    else if (button.sign == ButtonSign::Power)
        PressPower(m_Hand, units);
    else if (button.sign == ButtonSign::Skill)
        PressSkill(m_Hand, units);
    else if (button.effect.action != PendingAction::None)
        m_Hand.action = m_Hand.action == button.effect.action ? PendingAction::None : button.effect.action;
    else if (button.effect.second == TOGGLED)
        Post(button.effect.command, units, button.effect.first, IsInForce(button, units) ? 0 : 1);
    else if (button.effect.command == COMMAND_NEXT_GUN)
    {
        // Whoever came without a gun has none to remember.
        const uint16_t remember =
            units & UnitsWhere([](const SoldierRecord& soldier) { return soldier.QuickItemClass[0] != -1; });
        // Splits the group by whether a gun was marked. Of units 0111, if 0101 have a mark, those
        // get COMMAND_NEXT_GUN and 0010 gets COMMAND_BEST_GUN. Either part may be empty and is
        // then not posted.
        if (remember != 0)
            Post(COMMAND_NEXT_GUN, remember);
        if (remember != units)
            Post(COMMAND_BEST_GUN, units & ~remember);
    }
    else
        Post(button.effect.command, units, button.effect.first, button.effect.second);
}

void CButtonDeeds::PressOrderKeys(uint16_t units)
{
    PressKeys(units, false);
}

void CButtonDeeds::PressLocalKeys(uint16_t units)
{
    PressKeys(units, true);
}

// Each button with a key falls to one of the two public calls, depending on whether it has a local
// deed, so calling both in a pass does not press it twice. Shift matters only for Power, where it
// chooses another power instead of using one.
void CButtonDeeds::PressKeys(uint16_t units, bool isLocal)
{
    const CDirectInput& input = *g_pDirectInput;
    // Combinations with Ctrl or Alt do not count as button keys.
    if (input.IsCtrlDown() || input.IsAltDown())
        return;
    // Its key calls everybody at once to where the mouse is.
    for (const InterfaceButton& button : INTERFACE_BUTTONS)
        if (button.key != SCAN_NONE && input.WasKeyStruck(button.key) &&
            (button.effect.deed != LocalDeed::None) == isLocal &&
            button.effect.action != PendingAction::CallEverybody)
            button.sign == ButtonSign::Power&& input.IsShiftDown() ? PressAside(button, units)
                                                                   : Press(button, units);
}

void CButtonDeeds::PressAside(const InterfaceButton& button, uint16_t units)
{
    if (button.sign != ButtonSign::Power || units == 0)
        return;
    PlayClick();
    ChooseNextPower(m_Hand, units);
}

// Goes from the general to the particular, so the checks further down can mostly rely on somebody
// being selected; CallEverybody alone passes without a selection.
std::string CButtonDeeds::WhyNot(const InterfaceButton& button, uint16_t units) const
{
    // Local deeds are optional, and one without a function is refused here before Do could call
    // it.
    if (button.effect.deed != LocalDeed::None && !m_Local.at(static_cast<size_t>(button.effect.deed)))
        return "not here";
    // Other local deeds concern the interface and not the soldiers, so they need no selection and
    // skip the remaining checks.
    const bool isForSoldiers = button.effect.deed == LocalDeed::None ||
                               button.effect.deed == LocalDeed::ShowPack ||
                               button.effect.deed == LocalDeed::ShowOrders;
    if (!isForSoldiers)
        return {};
    if (button.effect.action != PendingAction::CallEverybody && units == 0)
        return "nobody is selected";
    if (button.sign == ButtonSign::Power)
        return WhyNoPower(m_Hand, units);
    if (button.sign == ButtonSign::Skill)
        return WhyNoSkill(units);
    if (button.effect.action == PendingAction::FireAtPlace && g_bPaused)
        return "not in a pause";
    const auto canDraw = [](const SoldierRecord& soldier)
    { return soldier.HeldWeaponClass != HELD_THROWABLE; };
    // Refused only when every selected soldier holds a throwable; one who does not is enough.
    if (button.effect.command == COMMAND_BEST_GUN && (units & UnitsWhere(canDraw)) == 0)
        return Platform::KeyName(ButtonOf(ButtonSign::Throwable).key) + " puts the grenade away";
    // One soldier who meets a need is enough for the group, so the button fails only if the masks
    // share no bit.
    for (const Need& need : NEEDS)
        if (need.sign == button.sign && button.sign != NO_SIGN && (units & UnitsWhere(need.isMet)) == 0)
            return need.lack;
    return {};
}

bool CButtonDeeds::IsInForce(const InterfaceButton& button, uint16_t units) const
{
    // FindChosenPower needs somebody selected, hence the test of units. Power counts as on while a
    // target is awaited or the soldier found has a power pending.
    if (button.sign == ButtonSign::Power && units != 0)
        return m_Hand.action == PendingAction::UsePower ||
               Soldier(FindChosenPower(m_Hand, units).soldier).PendingPower != 0;
    if (button.effect.action != PendingAction::None)
        return m_Hand.action == button.effect.action;
    if (button.effect.deed == LocalDeed::Pause)
        return g_bPaused;
    const auto hasIt = [&effect = button.effect](const SoldierRecord& soldier)
    {
        if (effect.command == COMMAND_CHANGE_STANCE)
            return soldier.EndStance == effect.first;
        // The command is compared first, as effect.first is an index into SOLDIER_SETTINGS only
        // for this command. A toggle is on when its field is 1; other buttons compare with their
        // own value.
        return effect.command == COMMAND_CHANGE_SETTING && soldier.*SOLDIER_SETTINGS.at(effect.first).field ==
                                                               (effect.second == TOGGLED ? 1 : effect.second);
    };
    // True only if nobody lacks it: units 0110 with 0010 having it leave 0100, so the button is
    // off. Without the first test an empty selection would count as on.
    return units != 0 && (units & ~UnitsWhere(hasIt)) == 0;
}

std::string CButtonDeeds::Tip(const InterfaceButton& button, uint16_t units) const
{
    std::string tip(button.name);
    // The menu is shown with Escape, whatever key its button has in the table.
    const ScanCode key = button.effect.deed == LocalDeed::OpenMenu ? SCAN_ESCAPE : button.key;
    if (key != SCAN_NONE)
        tip += " (" + Platform::KeyName(key) + ")";
    const std::string gift = units == 0                         ? ""
                             : button.sign == ButtonSign::Power ? TellPower(m_Hand, units)
                             : button.sign == ButtonSign::Skill ? TellSkill(units)
                                                                : "";
    if (!gift.empty())
        tip += "\r" + gift;
    // The reason comes last and is the same text that makes Press refuse, so tip and button agree.
    if (const std::string reason = WhyNot(button, units); !reason.empty())
        tip += "\r" + reason;
    return tip;
}
