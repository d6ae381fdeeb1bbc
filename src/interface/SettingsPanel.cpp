/*
 * Lets the player set how a soldier behaves, with rows of buttons, words beside them and a choice
 * between this soldier and all selected ones. That choice is kept in m_bForAll and turned by Units
 * into the mask that clicks, tips and painting share. The order buttons are left to m_Buttons,
 * while the two for the scope are handled here. Places are kept relative to the panel, and m_Box
 * is added on use.
 */
#include "interface/SettingsPanel.h"

#include "display/FrameBlits.h"
#include "interface/InterfaceSounds.h"
#include "interface/OwnSoldiers.h"

#include <algorithm>
#include <array>
#include <string_view>
#include <vector>

namespace
{

constexpr int HEIGHT = 176;
constexpr int LEFT = 8;
constexpr int TOP = 22;
constexpr int ROW = 30;
// Leaves room for three buttons, the longest row, so that the words of all rows start at the same
// place.
constexpr int WORDS_LEFT = LEFT + 3 * (BUTTON_SIZE + 2) + 6;

// WordsFor knows the last row by its first sign, HoldPosition, and shows just one sign of each
// other row. A new row also moves the scope buttons down, for which HEIGHT must have room.
const std::array<std::vector<ButtonSign>, 4> ROWS = {{
    {ButtonSign::Aggressive, ButtonSign::Cautious, ButtonSign::Sneak},
    {ButtonSign::FireAtWill, ButtonSign::ReturnFire, ButtonSign::HoldFire},
    {ButtonSign::LongRange, ButtonSign::MediumRange, ButtonSign::ShortRange},
    {ButtonSign::HoldPosition, ButtonSign::AutoReload}, // either may be on, or both
}};

struct Scope
{
    ButtonSign sign;
    const char* words;
};
// The order matters: index 1 is what sets m_bForAll.
constexpr std::array<Scope, 2> SCOPES = {
    {{ButtonSign::OneSoldier, "This soldier alone"}, {ButtonSign::AllSelected, "All selected"}}};

} // namespace

CSettingsPanel::CSettingsPanel(const CPanelStyle& style, CButtonDeeds& deeds, int soldier)
    : CUnitPanel(style, PanelHead::Orders, soldier, HEIGHT), m_Deeds(deeds), m_Buttons(deeds, style)
{
    for (int row = 0; row < std::ssize(ROWS); row++)
        for (int column = 0; column < std::ssize(ROWS[row]); column++)
            m_Buttons.Add(ROWS[row][column], {LEFT + column * (BUTTON_SIZE + 2), TOP + row * ROW});
}

uint16_t CSettingsPanel::Units() const
{
    // The panel's soldier is included even when it is not selected: with 0 and 1 selected and the
    // panel of soldier 2, the mask is 3 | 4 = 7.
    return m_bForAll ? SelectedUnits() | 1 << m_nSoldier : 1 << m_nSoldier;
}

PanelBox CSettingsPanel::ScopeBox(int scope) const
{
    // Directly below the rows, at 22 + 4 * 30 = 142 from the panel's top.
    return {m_Box.x + LEFT + scope * (BUTTON_SIZE + 2), m_Box.y + TOP + static_cast<int>(ROWS.size()) * ROW,
        BUTTON_SIZE, BUTTON_SIZE};
}

void CSettingsPanel::HandleMouse(const MousePass& mouse)
{
    // Units is asked before a click can change the scope, so this pass still works with the old
    // one.
    m_Buttons.HandleMouse(mouse, {m_Box.x, m_Box.y}, Units());
    for (int scope = 0; scope < std::ssize(SCOPES); scope++)
        if ((mouse.pressed & LEFT_BUTTON) != 0 && ScopeBox(scope).Contains(mouse.pressedAt))
        {
            PlayClick();
            m_bForAll = scope == 1;
        }
}

std::string CSettingsPanel::Tip(const ScreenPoint& point) const
{
    for (int scope = 0; scope < std::ssize(SCOPES); scope++)
        if (ScopeBox(scope).Contains(point))
            return SCOPES[scope].words;
    return m_Buttons.Tip(point, {m_Box.x, m_Box.y}, Units());
}

std::optional<ScreenPoint> CSettingsPanel::Find(std::string_view button) const
{
    // The scope's words serve as its button's name, so a change to them also changes what callers
    // must look for.
    for (int scope = 0; scope < std::ssize(SCOPES); scope++)
        if (SCOPES[scope].words == button)
            return ScreenPoint{ScopeBox(scope).x + BUTTON_SIZE / 2, ScopeBox(scope).y + BUTTON_SIZE / 2};
    return m_Buttons.Find(button, {m_Box.x, m_Box.y});
}

// What is in force for all of them.
std::string CSettingsPanel::WordsFor(int row) const
{
    const auto isOn = [this](ButtonSign sign) { return m_Deeds.IsInForce(ButtonOf(sign), Units()); };
    if (ROWS[row].front() == ButtonSign::HoldPosition)
    {
        const auto stays = [](const SoldierRecord& soldier) { return soldier.HoldsPlace != 0; };
        // Three cases: the order is in force, nobody among the units holds its place, or they
        // differ. With units 6 and only soldier 1 holding, 6 & 2 is not 0, so "May move" is ruled
        // out; if the order is not in force either, nothing is said of the place.
        const std::string place = isOn(ButtonSign::HoldPosition)       ? "Stays"
                                  : (Units() & UnitsWhere(stays)) == 0 ? "May move"
                                                                       : "";
        if (!isOn(ButtonSign::AutoReload))
            return place;
        return place.empty() ? "Reloads" : place + ", reloads";
    }
    const auto sign = std::ranges::find_if(ROWS[row], isOn);
    if (sign == ROWS[row].end())
        return {};
    const std::string_view name = ButtonOf(*sign).name;
    // What follows a colon in the name is left to the tip. Without a colon, find returns npos and
    // substr keeps the whole name.
    return std::string(name.substr(0, name.find(':')));
}

void CSettingsPanel::PaintInside() const
{
    m_Buttons.Paint({m_Box.x, m_Box.y}, Units());
    const int middle = (BUTTON_SIZE - m_Style.m_Font.m_nHeight) / 2;
    for (int row = 0; row < std::ssize(ROWS); row++)
        m_Style.Text(m_Box.x + WORDS_LEFT, m_Box.y + TOP + row * ROW + middle, WordsFor(row));
    for (int scope = 0; scope < std::ssize(SCOPES); scope++)
    {
        const PanelBox box = ScopeBox(scope);
        // True for exactly one of the two, as m_bForAll is compared with whether this is the
        // second scope.
        const bool isChosen = m_bForAll == (scope == 1);
        if (const SpriteFrame* const picture =
                m_Style.m_Pictures.Button(SCOPES[scope].sign, isChosen ? ButtonLook::Lit : ButtonLook::Plain))
            BlitFrameToBackBuffer(box.x, box.y, picture);
        else
        {
            m_Style.Outline(box, isChosen ? CPanelStyle::WHITE : CPanelStyle::DARK);
            m_Style.Text(box.x + 8, box.y + middle, {SCOPES[scope].words, 1});
        }
    }
    m_Style.Text(m_Box.x + WORDS_LEFT, ScopeBox(0).y + middle, SCOPES[m_bForAll ? 1 : 0].words);
}
