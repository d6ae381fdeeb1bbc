/*
 * Draws the buttons of a panel and hands mouse presses on them to CButtonDeeds, which decides what
 * happens and why something is refused. HandleMouse notes which button is under the mouse and
 * whether a left press began on a button; Paint reads both later to choose the look. Places are
 * kept relative to the panel, so its corner is passed in whenever buttons are drawn or searched,
 * and PlaceOf turns them into screen boxes for drawing and hit tests alike.
 */
#include "interface/ButtonGroup.h"

#include "display/Drawing2D.h"
#include "display/FrameBlits.h"
#include "display/PixelFormat.h"
#include "interface/GiftDeeds.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/PowerTable.h"
#include "platform/Window.h"

#include <algorithm>

static PanelBox PlaceOf(const ScreenPoint& at, const ScreenPoint& panel)
{
    return {panel.x + at.x, panel.y + at.y, BUTTON_SIZE, BUTTON_SIZE};
}

// Where buttons overlap, the one added first wins. The pointer leads into m_Buttons, so it must
// not be kept across an Add, which may move the elements.
const CButtonGroup::PlacedButton* CButtonGroup::At(const ScreenPoint& point, const ScreenPoint& panel) const
{
    const auto found = std::ranges::find_if(
        m_Buttons, [&](const PlacedButton& placed) { return PlaceOf(placed.at, panel).Contains(point); });
    return found != m_Buttons.end() ? &*found : nullptr;
}

// That of its key. Data sets without pictures know the others by their names.
static std::string LetterOf(const InterfaceButton& button, bool hasPicture)
{
    // Signs from Pause on never show their key, so with a picture they carry no text at all.
    if (button.key != SCAN_NONE && button.sign < ButtonSign::Pause)
        return Platform::KeyName(button.key).substr(0, 1);
    return hasPicture ? std::string{} : std::string(button.name.substr(0, 1));
}

void CButtonGroup::PaintBars(
    const PanelBox& button, std::initializer_list<PanelBox> bars, CPanelStyle::Shade shade) const
{
    for (const PanelBox& bar : bars)
        m_Style.Fill({button.x + bar.x, button.y + bar.y, bar.width, bar.height}, shade);
}

// The energy of the chosen level rises behind the sign; a line shows how much it takes.
void CButtonGroup::PaintEnergy(const PanelBox& button, uint16_t units) const
{
    constexpr std::array<InterfaceColour, POWER_LEVELS> COLOURS = {
        {{30, 70, 190}, {130, 40, 170}, {180, 30, 30}}};
    constexpr std::array<InterfaceColour, POWER_LEVELS> PRICES = {
        {{120, 180, 255}, {230, 150, 255}, {255, 140, 110}}};
    // The soldier is looked up without a test for -1. Paint calls this only while units has a bit
    // set, and then FindChosenPower names somebody.
    const auto [unit, level] = FindChosenPower(m_Deeds.Hand(), units);
    const SoldierRecord& soldier = g_lpPlayerCharacter->Soldiers()[unit];
    // A soldier without any power is still named, with level 0, and has no energy to show.
    if (!FindPower(soldier.PowerKind, level))
        return;
    const PowerPrice& price = POWER_PRICES[level];
    // Multiplies before it divides, as whole numbers would otherwise give 0 for anything below
    // full. Half of FULL_ENERGY reaches half the button's height.
    const auto heightOf = [&](int energy)
    { return std::clamp(energy, 0, FULL_ENERGY) * button.height / FULL_ENERGY; };
    const int filled = heightOf(soldier.PowerEnergy[price.energy]);
    // Rows count downwards on the screen, so the filling starts its own height above the bottom
    // edge.
    FillRect16(
        button.x, button.y + button.height - filled, button.width, filled, RgbToPixel16(COLOURS[level]));
    FillRect16(button.x, button.y + button.height - heightOf(price.amount), button.width, 1,
        RgbToPixel16(PRICES[level]));
}

void CButtonGroup::Paint(const ScreenPoint& panel, uint16_t units) const
{
    for (const PlacedButton& placed : m_Buttons)
    {
        const InterfaceButton& button = *placed.button;
        const PanelBox place = PlaceOf(placed.at, panel);
        const bool isGrey = !m_Deeds.WhyNot(button, units).empty();
        // The order decides: a refused button stays grey even while it is pressed, and the pressed
        // look hides that an order is in force.
        const ButtonLook look = isGrey                                   ? ButtonLook::Grey
                                : m_pUnderMouse == &button && m_bPressed ? ButtonLook::Pressed
                                : m_Deeds.IsInForce(button, units)       ? ButtonLook::Lit
                                                                         : ButtonLook::Plain;
        // From here on it is painted from back to front: glass, energy, picture, outline, text.
        // Another order would cover the sign.
        m_Style.Glass(place);
        if (button.sign == ButtonSign::Power && units != 0)
            PaintEnergy(place, units);
        const SpriteFrame* const picture = m_Style.m_Pictures.Button(button.sign, look);
        if (picture)
            BlitFrameToBackBuffer(place.x, place.y, picture);
        const CPanelStyle::Shade ink = isGrey ? CPanelStyle::GREY : CPanelStyle::WHITE;
        // Only a usable button brightens under the mouse. Without a picture, the outline also has
        // to tell whether the order is in force.
        if (m_pUnderMouse == &button && !isGrey)
            m_Style.Outline(place, CPanelStyle::BRIGHT);
        else if (!picture)
            m_Style.Outline(place, look == ButtonLook::Lit ? CPanelStyle::WHITE : CPanelStyle::DARK);
        if (!picture && button.sign == ButtonSign::Pause)
            PaintBars(place, {{8, 6, 3, 12}, {14, 6, 3, 12}}, ink);
        else if (!picture && button.sign == ButtonSign::Menu)
            PaintBars(place, {{6, 6, 12, 2}, {6, 11, 12, 2}, {6, 16, 12, 2}}, ink);
        else if (const std::string letter = LetterOf(button, picture != nullptr); !letter.empty())
            m_Style.Text(place.x + 3, place.y + BUTTON_SIZE - m_Style.m_Font.m_nHeight, letter, ink);
    }
}

bool CButtonGroup::HandleMouse(const MousePass& mouse, const ScreenPoint& panel, uint16_t units)
{
    const PlacedButton* const placed = At(mouse.at, panel);
    // Set on every pass, also to null, so that the highlight goes when the mouse leaves the
    // buttons.
    m_pUnderMouse = placed ? placed->button : nullptr;
    // Tested wherever the mouse is, so that letting go beside the buttons ends the pressed look
    // too.
    if (((mouse.held | mouse.pressed) & LEFT_BUTTON) == 0)
        m_bPressed = false;
    // When both mouse buttons go down in one pass, the left one wins and the right one is dropped.
    if (placed && (mouse.pressed & LEFT_BUTTON) != 0)
    {
        m_bPressed = true;
        m_Deeds.Press(*placed->button, units);
    }
    else if (placed && (mouse.pressed & RIGHT_BUTTON) != 0)
        m_Deeds.PressAside(*placed->button, units);
    return placed != nullptr;
}

std::string CButtonGroup::Tip(const ScreenPoint& point, const ScreenPoint& panel, uint16_t units) const
{
    const PlacedButton* const placed = At(point, panel);
    return placed ? m_Deeds.Tip(*placed->button, units) : std::string{};
}

std::optional<ScreenPoint> CButtonGroup::Find(std::string_view name, const ScreenPoint& panel) const
{
    // The projection compares whole names; the first button added under that name is taken.
    const auto found =
        std::ranges::find(m_Buttons, name, [](const PlacedButton& placed) { return placed.button->name; });
    if (found == m_Buttons.end())
        return {};
    return ScreenPoint{panel.x + found->at.x + BUTTON_SIZE / 2, panel.y + found->at.y + BUTTON_SIZE / 2};
}
