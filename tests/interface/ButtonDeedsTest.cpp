/*
 * Presses the buttons of the interface for selected soldiers and checks what follows: a command in
 * the network frame, an action that waits in the player's hand for a click, or a refusal with its
 * reason. Commands are only read from the frame and never carried out, so the soldiers change only
 * where a test changes them. Units are passed as a mask with one bit for each soldier, and 1
 * stands for the first. Press and WhyNot have to agree, which is why the tests ask both about the
 * same button.
 */
#include "interface/ButtonDeeds.h"
#include "campaign/ItemNumber.h"

#include "devices/DirectInput.h"
#include "interface/OwnSoldiers.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/WorldItems.h"
#include "support/MissionHost.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace
{

// Two soldiers who have one of everything, the first of them selected.
class ButtonDeedsTest : public MissionHost
{
protected:
    ButtonDeedsTest()
    {
        StartOnMap({"....", ".E..", "...."}, {.squad = {0, 1}});
        for (SoldierRecord& soldier : m_pLocation->m_pSquad->Soldiers().first(2))
        {
            // The places fill up in the order of the list: medicine, grenade, gun. Each soldier
            // gets items of his own.
            int place = 0;
            for (const auto& [id, itemClass] : {std::pair{int{GEAR_MEDIKIT}, int{ITEM_MEDICINE}},
                     {GEAR_SPLINTER_GRENADE, int{ITEM_GRENADE}}, {GUN_STEAMER, 2}})
                soldier.Inventory[place++] =
                    g_lpWorldItems->AddItem({.id = id, .itemClass = itemClass, .state = ITEM_CARRIED});
            soldier.QuickItemClass[1] = 2;
            soldier.QuickItemType[1] = GUN_STEAMER;
            // Half the health makes the medikit of use. With full health the button refuses.
            soldier.Health = soldier.MaxHealth / 2;
            soldier.Selected = 0;
        }
        First().Selected = 1;
    }
    SoldierRecord& First() { return m_pLocation->m_pSquad->Soldiers()[0]; }

    // Closing the frame hands over what was posted since the last call, so each call sees only the
    // newest commands.
    std::vector<CommandRecord> Posted() { return ReadFrame(m_pNetwork->m_LocalFrame.Close()); }

    CDirectInput m_Input;
    // Has to stand before m_Deeds, which is built on it: members are made in the order of their
    // declaration. The tests look here for actions that wait for a click.
    PlayerHand m_Hand;
    CButtonDeeds m_Deeds{m_Hand};
};

// Operands that are not given count as 0, so a stance of 0 and no stance look the same here.
constexpr CommandRecord Sent(CommandType type, int first, int second = 0, int third = 0)
{
    return {type, {uint16_t(first), uint16_t(second), uint16_t(third)}};
}

TEST_F(ButtonDeedsTest, ButtonsAndTheirKeysGiveTheSameCommand)
{
    struct Row
    {
        ButtonSign sign;
        CommandRecord posted;
    };
    // The first operand is the mask of the selected soldiers. A change of setting adds which
    // setting it is and then its new value: the fire settings, for example, are setting 1 with the
    // values 4 to 6. The automatic reload has a single button that switches it over, so the value
    // sent depends on the current one.
    const Row rows[] = {
        {ButtonSign::NextGun, Sent(COMMAND_NEXT_GUN, 1)},
        {ButtonSign::Throwable, Sent(COMMAND_TAKE_THROWABLE, 1)},
        {ButtonSign::Medikit, Sent(COMMAND_TAKE_MEDIKIT, 1)}, {ButtonSign::Reload, Sent(COMMAND_RELOAD, 1)},
        {ButtonSign::Aggressive, Sent(COMMAND_CHANGE_SETTING, 1, 0, 2)},
        {ButtonSign::Cautious, Sent(COMMAND_CHANGE_SETTING, 1, 0, 1)},
        {ButtonSign::Sneak, Sent(COMMAND_CHANGE_SETTING, 1, 0, 3)}, {ButtonSign::Stop, Sent(COMMAND_STOP, 1)},
        {ButtonSign::Stand, Sent(COMMAND_CHANGE_STANCE, 1, 0)},
        {ButtonSign::Crouch, Sent(COMMAND_CHANGE_STANCE, 1, 1)},
        {ButtonSign::Lie, Sent(COMMAND_CHANGE_STANCE, 1, 2)},
        {ButtonSign::FireAtWill, Sent(COMMAND_CHANGE_SETTING, 1, 1, 4)},
        {ButtonSign::ReturnFire, Sent(COMMAND_CHANGE_SETTING, 1, 1, 5)},
        {ButtonSign::HoldFire, Sent(COMMAND_CHANGE_SETTING, 1, 1, 6)},
        {ButtonSign::LongRange, Sent(COMMAND_CHANGE_SETTING, 1, 2, 8)},
        {ButtonSign::MediumRange, Sent(COMMAND_CHANGE_SETTING, 1, 2, 9)},
        {ButtonSign::ShortRange, Sent(COMMAND_CHANGE_SETTING, 1, 2, 10)},
        {ButtonSign::HoldPosition, Sent(COMMAND_CHANGE_SETTING, 1, 3, 1)},
        {ButtonSign::AutoReload, Sent(COMMAND_CHANGE_SETTING, 1, 4, 0)}, // it was on
    };
    for (const Row& row : rows)
    {
        const InterfaceButton& button = ButtonOf(row.sign);
        SCOPED_TRACE(button.name);
        // An empty reason means that the button may be pressed.
        EXPECT_EQ(m_Deeds.WhyNot(button, SelectedUnits()), "");
        m_Deeds.Press(button, SelectedUnits());
        EXPECT_THAT(Posted(), ElementsAre(row.posted));
        if (button.key == SCAN_NONE)
            continue;
        Platform::PostEvent({.kind = Platform::EventKind::KeyDown, .scanCode = button.key});
        Platform::PostEvent({.kind = Platform::EventKind::KeyUp, .scanCode = button.key});
        // The first flush takes in the posted key for PressOrderKeys. The second one clears it, so
        // that it does not count again in the next row.
        m_Input.FlushKeyPresses();
        m_Deeds.PressOrderKeys(SelectedUnits());
        EXPECT_THAT(Posted(), ElementsAre(row.posted));
        m_Input.FlushKeyPresses();
    }
}

TEST_F(ButtonDeedsTest, APowerHasLevelsWithAPriceEach)
{
    constexpr int ASSAULT = 4, NO_TARGET = 0xFFFF;
    const InterfaceButton& power = ButtonOf(ButtonSign::Power);
    First().PowerKind = ASSAULT;
    // The third energy is the purple one, and it is missing.
    First().PowerEnergy = {100, 100, 0};
    m_Deeds.Press(power, 1);
    EXPECT_EQ(m_Hand.action, PendingAction::UsePower) << "it needs somebody to be stunned";
    // Pressing aside goes on to the next level. It also drops the action that was waiting, since
    // that was meant for the level before.
    m_Deeds.PressAside(power, 1);
    EXPECT_TRUE(m_Hand.IsEmpty());
    EXPECT_NE(m_Deeds.WhyNot(power, 1), "") << "no purple energy";
    m_Deeds.PressAside(power, 1);
    m_Deeds.Press(power, 1);
    // This level needs no target and is paid with the energy at hand, so the command goes out at
    // once. Its first operand is 0, the number of the soldier, and not the mask 1.
    EXPECT_THAT(Posted(), ElementsAre(Sent(COMMAND_USE_POWER, 0, 2, NO_TARGET)));
}

TEST_F(ButtonDeedsTest, WhatCannotBeDoneIsRefusedAndSaysWhy)
{
    const auto refuses = [this](ButtonSign sign)
    {
        // The button is pressed although it should refuse, to show that Press itself sends nothing
        // and leaves the hand empty. The reason is asked for afterwards.
        m_Deeds.Press(ButtonOf(sign), SelectedUnits());
        EXPECT_THAT(Posted(), IsEmpty());
        EXPECT_TRUE(m_Hand.IsEmpty());
        return m_Deeds.WhyNot(ButtonOf(sign), SelectedUnits());
    };
    First().Speciality = 0;
    EXPECT_EQ(refuses(ButtonSign::Skill), "nobody has one, or they have to rest");
    First().PowerKind = 0;
    // Only the second energy is short, so the reason has to name that colour. The map has no pod
    // from which it could be filled up.
    First().PowerEnergy = {100, 24, 100};
    EXPECT_EQ(refuses(ButtonSign::Power), "Too little energy, and here grows no blue spore pod");
    First().PowerKind = 1;
    EXPECT_EQ(refuses(ButtonSign::Power), First().ShortName + " has none that can be woken");
    EXPECT_EQ(refuses(ButtonSign::Pack), "not here") << "nobody has set it";
    g_bPaused = true;
    EXPECT_EQ(refuses(ButtonSign::FireAtPlace), "not in a pause");
    // Has to be switched off again, or the pause could be the reason given for the next buttons
    // too.
    g_bPaused = false;
    First().Health = First().MaxHealth;
    EXPECT_EQ(refuses(ButtonSign::Medikit), "nobody is hurt");
    First().HeldWeaponClass = HELD_THROWABLE;
    EXPECT_EQ(m_Deeds.WhyNot(ButtonOf(SCAN_Y), SelectedUnits()), "W puts the grenade away");
    // Now the mask is empty, and this reason comes before anything about the gun.
    First().Selected = 0;
    EXPECT_EQ(refuses(ButtonSign::Reload), "nobody is selected");

    // These wait for a click, or no longer when they are pressed again.
    m_Deeds.Press(ButtonOf(ButtonSign::Gather), SelectedUnits());
    // Calling everybody works although nobody is selected any more.
    EXPECT_EQ(m_Hand.action, PendingAction::CallEverybody);
    m_Deeds.Press(ButtonOf(ButtonSign::Gather), SelectedUnits());
    EXPECT_TRUE(m_Hand.IsEmpty());
}

TEST_F(ButtonDeedsTest, WhatIsTakenInHandLaterIsNotLaidDown)
{
    for (const ScanCode key : {SCAN_Y, SCAN_Q, SCAN_W})
    {
        // Leaves the use of an item waiting for a click. Each of the three keys then puts
        // something else in hand, so the waiting use has to go, or the click would still be spent
        // on it.
        m_Deeds.Press(ButtonOf(SCAN_U), SelectedUnits());
        ASSERT_EQ(m_Hand.action, PendingAction::UseItem);
        m_Deeds.Press(ButtonOf(key), SelectedUnits());
        EXPECT_TRUE(m_Hand.IsEmpty()) << ButtonOf(key).name;
    }
}

} // namespace
