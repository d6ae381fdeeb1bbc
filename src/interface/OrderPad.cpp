/*
 * Paints and serves the buttons in the two lower corners and the box with the weapon in hand. The
 * constructor places the buttons once in a group; painting, mouse and tips are then passed on to
 * it with the mask of selected units, asked for anew each time. The weapon box is not in that
 * group, so the methods here treat it themselves as one large button for the deed of SCAN_Y.
 * During a replay the panel neither paints nor claims the mouse.
 */
#include "interface/OrderPad.h"

#include "campaign/CharacterDatabase.h"
#include "interface/ItemPanels.h"
#include "interface/OwnSoldiers.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/WorldItems.h"
#include "services/GameFlags.h"

#include <bit>

// Two pixels from the edge: the map doesn't scroll while a button is pressed.
constexpr PanelBox ORDERS{2, 403, 199, 75};
constexpr PanelBox MISSION{459, 428, 49, 49};
// Lies within ORDERS, since 127 + 74 = 2 + 199, so Contains needs no test of its own for it.
constexpr PanelBox WEAPON{127, 403, 74, 49};
constexpr int STEP = BUTTON_SIZE + 1;

COrderPad::COrderPad(CButtonDeeds& deeds, const CPanelStyle& style)
    : m_Deeds(deeds), m_Style(style), m_Buttons(deeds, style)
{
    using enum ButtonSign;
    const auto addRow = [this](int x, int y, std::initializer_list<ButtonSign> signs)
    {
        for (const ButtonSign sign : signs)
        {
            m_Buttons.Add(sign, {x, y});
            x += STEP;
        }
    };
    addRow(ORDERS.x, ORDERS.y, {NextGun, Throwable, Medikit, Reload, Gather});
    addRow(ORDERS.x, ORDERS.y + STEP, {Aggressive, Cautious, Sneak, FireAtPlace, Stop});
    addRow(ORDERS.x, ORDERS.y + 2 * STEP, {Stand, Crouch, Lie, Skill, Power});
    addRow(WEAPON.x, ORDERS.y + 2 * STEP, {Pack, Orders, UseItem});
    addRow(MISSION.x, MISSION.y, {Map, MissionText});
    addRow(MISSION.x, MISSION.y + STEP, {Pause, Menu});
}

bool COrderPad::Contains(const ScreenPoint& point) const
{
    return g_nReplayMode == 0 && (ORDERS.Contains(point) || MISSION.Contains(point));
}

void COrderPad::Paint()
{
    if (g_nReplayMode != 0)
        return; // nobody gives orders to a replay
    const uint16_t units = SelectedUnits();
    m_Buttons.Paint({}, units);
    PaintWeapon(units);
}

void COrderPad::PaintWeapon(uint16_t units) const
{
    m_Style.Glass(WEAPON);
    m_Style.Outline(WEAPON);
    if (units == 0)
        return;
    // The lowest set bit is the first selected soldier: mask 0b1100 gives 2. An empty mask would
    // give 16, which is no unit's bit, hence the return above.
    const SoldierRecord& soldier = Soldier(std::countr_zero(units));
    if (soldier.ItemInHand == -1)
        return;
    const GunState gun = LookAtGun(soldier);
    PaintItemIcon({WEAPON.x + WEAPON.width / 2, WEAPON.y + 17}, soldier.ItemInHand);
    // Greyed after the icon but before the counts, so that the numbers stay readable.
    if (!m_Deeds.WhyNot(ButtonOf(SCAN_Y), units).empty())
        m_Style.GreyOut(WEAPON);
    if (gun.capacity == 0)
        return;
    const int y = WEAPON.y + WEAPON.height - m_Style.m_Font.m_nHeight - 1;
    // Low means a quarter or less, without rounding: of 30 rounds, 7 are low (28 <= 30) and 8 are
    // not (32 > 30).
    const bool isLow = gun.rounds * 4 <= gun.capacity;
    m_Style.Text(
        WEAPON.x + 5, y, std::to_string(gun.rounds), isLow ? CPanelStyle::ALARM : CPanelStyle::WHITE);
    m_Style.TextEndingAt(WEAPON.x + WEAPON.width - 5, y, "+" + std::to_string(gun.magazines),
        gun.magazines == 0 ? CPanelStyle::ALARM : CPanelStyle::WHITE);
}

void COrderPad::HandleMouse(const MousePass& mouse)
{
    const uint16_t units = SelectedUnits();
    // The buttons are asked first; the weapon box acts only on a fresh press that none of them
    // took, not while the mouse button is held.
    if (!m_Buttons.HandleMouse(mouse, {}, units) && (mouse.pressed & LEFT_BUTTON) != 0 &&
        WEAPON.Contains(mouse.at))
        m_Deeds.Press(ButtonOf(SCAN_Y), units);
}

std::string COrderPad::Tip(const ScreenPoint& point) const
{
    const uint16_t units = SelectedUnits();
    if (!WEAPON.Contains(point))
        return m_Buttons.Tip(point, {}, units);
    std::string tip = m_Deeds.Tip(ButtonOf(SCAN_Y), units);
    const int item = units != 0 ? Soldier(std::countr_zero(units)).ItemInHand : -1;
    return item != -1 ? ItemName(g_lpWorldItems->m_Items[item]) + "\r" + tip : tip;
}

ScreenPoint COrderPad::TipPlace(const ScreenPoint& mouse) const
{
    return {mouse.x, ORDERS.Contains(mouse) ? ORDERS.y : MISSION.y};
}

std::optional<ScreenPoint> COrderPad::Find(std::string_view button) const
{
    if (button == ButtonOf(SCAN_Y).name)
        return ScreenPoint{WEAPON.x + WEAPON.width / 2, WEAPON.y + WEAPON.height / 2};
    return m_Buttons.Find(button, {});
}
