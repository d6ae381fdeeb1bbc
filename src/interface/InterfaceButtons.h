#pragma once

#include "devices/SoundEffectTable.h"
#include "interface/InterfacePictures.h"
#include "interface/PlayerHand.h"
#include "mission/squad/SoldierRecord.h"
#include "network/Commands.h"
#include "platform/Keys.h"

#include <algorithm>
#include <string_view>

// All buttons of a mission. One row serves click, key, tooltip, picture and spoken word.

// What a button does on this machine alone.
enum class LocalDeed
{
    None,
    ShowPack, // of the first selected soldier, as the orders
    ShowOrders,
    ShowMap,
    ShowMissionText,
    ShowNames, // in place of the bars, or the bars again
    ShowPanels,
    Pause,
    OpenMenu,
    Count
};

constexpr uint16_t TOGGLED = 0xFFFF; // in place of the value of a setting: the other one of 0 and 1

struct ButtonEffect
{
    constexpr ButtonEffect(CommandType type, uint16_t firstOperand = 0, uint16_t secondOperand = 0)
        : command(type), first(firstOperand), second(secondOperand)
    {
    }
    constexpr ButtonEffect(PendingAction waiting) : action(waiting) {}
    constexpr ButtonEffect(LocalDeed here) : deed(here) {}

    // One of these three.
    CommandType command = COMMAND_NONE; // to the selected soldiers, with two operands behind them
    PendingAction action = PendingAction::None;
    LocalDeed deed = LocalDeed::None;

    uint16_t first = 0;
    uint16_t second = 0;
};

struct InterfaceButton
{
    std::string_view name; // tests click it by this name
    ButtonSign sign;       // NO_SIGN: a key alone
    ScanCode key;
    SoundEffectId word; // 0: none
    ButtonEffect effect;
};
constexpr ButtonSign NO_SIGN = ButtonSign::Count;

constexpr InterfaceButton INTERFACE_BUTTONS[] = {
    // clang-format off
    // The order pad, row by row as the keys lie.
    {"Next gun", ButtonSign::NextGun, SCAN_Q, 179, COMMAND_NEXT_GUN},
    {"Throwable in hand, or the gun again", ButtonSign::Throwable, SCAN_W, 125, COMMAND_TAKE_THROWABLE},
    {"Treat own wounds", ButtonSign::Medikit, SCAN_E, 0, COMMAND_TAKE_MEDIKIT},
    {"Reload", ButtonSign::Reload, SCAN_R, 162, COMMAND_RELOAD},
    {"Everybody to a place", ButtonSign::Gather, SCAN_T, 130, PendingAction::CallEverybody},
    {"Aggressive: run, and fire from where you stand", ButtonSign::Aggressive, SCAN_A, 101, {COMMAND_CHANGE_SETTING, 0, PACE_RUN}},
    {"Cautious: cover first", ButtonSign::Cautious, SCAN_S, 115, {COMMAND_CHANGE_SETTING, 0, PACE_JOG}},
    {"Sneak: walk, and never fire unasked", ButtonSign::Sneak, SCAN_D, 0, {COMMAND_CHANGE_SETTING, 0, PACE_WALK}},
    {"Fire at a place", ButtonSign::FireAtPlace, SCAN_F, 0, PendingAction::FireAtPlace},
    {"Stop", ButtonSign::Stop, SCAN_G, 131, COMMAND_STOP},
    {"Stand", ButtonSign::Stand, SCAN_Z, 171, {COMMAND_CHANGE_STANCE, STANCE_STAND}},
    {"Crouch", ButtonSign::Crouch, SCAN_X, 140, {COMMAND_CHANGE_STANCE, STANCE_CROUCH}},
    {"Lie down, where the ground ahead is free", ButtonSign::Lie, SCAN_C, 160, {COMMAND_CHANGE_STANCE, STANCE_PRONE}},
    {"Special skill", ButtonSign::Skill, SCAN_V, 170, PendingAction::UseSkill},
    {"Power", ButtonSign::Power, SCAN_B, 148, COMMAND_USE_POWER},
    // Around the weapon card, which has a picture of its own.
    {"Best gun", NO_SIGN, SCAN_Y, 179, COMMAND_BEST_GUN},
    {"Pack", ButtonSign::Pack, SCAN_I, 138, LocalDeed::ShowPack},
    {"Orders", ButtonSign::Orders, SCAN_O, 154, LocalDeed::ShowOrders},
    {"Use what is in hand", ButtonSign::UseItem, SCAN_U, 122, PendingAction::UseItem},
    // Below the overview.
    {"Map", ButtonSign::Map, SCAN_N, 164, LocalDeed::ShowMap},
    {"Mission", ButtonSign::MissionText, SCAN_L, 146, LocalDeed::ShowMissionText},
    {"Pause", ButtonSign::Pause, SCAN_SPACE, 0, LocalDeed::Pause},
    {"Menu", ButtonSign::Menu, SCAN_NONE, 0, LocalDeed::OpenMenu},
    // Keys alone.
    {"Names or bars", NO_SIGN, SCAN_M, 0, LocalDeed::ShowNames},
    {"Clear the view", NO_SIGN, SCAN_TAB, 0, LocalDeed::ShowPanels},
    // The orders of a soldier.
    {"Fire at will", ButtonSign::FireAtWill, SCAN_NONE, 127, {COMMAND_CHANGE_SETTING, 1, 4}},
    {"Return fire", ButtonSign::ReturnFire, SCAN_NONE, 163, {COMMAND_CHANGE_SETTING, 1, 5}},
    {"No fire", ButtonSign::HoldFire, SCAN_NONE, 152, {COMMAND_CHANGE_SETTING, 1, 6}},
    {"Long range", ButtonSign::LongRange, SCAN_NONE, 144, {COMMAND_CHANGE_SETTING, 2, 8}},
    {"Medium range", ButtonSign::MediumRange, SCAN_NONE, 145, {COMMAND_CHANGE_SETTING, 2, 9}},
    {"Short range", ButtonSign::ShortRange, SCAN_NONE, 168, {COMMAND_CHANGE_SETTING, 2, 10}},
    {"Hold position", ButtonSign::HoldPosition, SCAN_NONE, 200, {COMMAND_CHANGE_SETTING, 3, TOGGLED}},
    {"Reload and treat wounds unasked", ButtonSign::AutoReload, SCAN_NONE, 110, {COMMAND_CHANGE_SETTING, 4, TOGGLED}},
    // clang-format on
};

constexpr const InterfaceButton& ButtonOf(ButtonSign sign)
{
    return *std::ranges::find(INTERFACE_BUTTONS, sign, &InterfaceButton::sign);
}
constexpr const InterfaceButton& ButtonOf(ScanCode key)
{
    return *std::ranges::find(INTERFACE_BUTTONS, key, &InterfaceButton::key);
}
