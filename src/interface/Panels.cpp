/*
 * Keeps the panels in order from back to front and gives the mouse to one of them or to the map.
 * TakeMouse reads the input and settles the owner for the pass; HandleMouse, Tip and TipPlace then
 * rely on that choice, so it has to run first. A press binds the mouse to where it began until the
 * buttons are let go.
 */
#include "interface/Panels.h"

#include "devices/DirectInput.h"

#include <algorithm>
#include <functional>
#include <ranges>

void CPanels::TakeMouse()
{
    const CDirectInput& input = *g_pDirectInput;
    m_Mouse = {.at = {input.GetMouseX(), input.GetMouseY()},
        .pressedAt = {input.GetPressX(), input.GetPressY()},
        .pressed = input.GetMouseButtonsPressed(),
        .released = input.GetMouseButtonsReleased(),
        .held = input.GetMouseButtons(),
        .wheel = input.m_bWheelDown - input.m_bWheelUp};

    // While one button is held, the other one is pressed for the same panel.
    constexpr uint32_t EITHER = LEFT_BUTTON | RIGHT_BUTTON;
    // If left is held from before and right is pressed, pressed is 2 and held is 3, which leaves
    // bit 1: no new press, and the owner stays.
    const bool isNewPress =
        (m_Mouse.pressed & EITHER) != 0 && (m_Mouse.held & ~m_Mouse.pressed & EITHER) == 0;
    if (!isNewPress && (m_bHeld || m_bOnMap))
    {
        // The pass of the release still belongs to the old owner, or it would never learn that the
        // button was let go. The next pass frees the mouse.
        if (((m_Mouse.held | m_Mouse.released) & EITHER) != 0)
            return;
        m_bHeld = m_bOnMap = false;
    }
    SortByOpening();
    m_pOwner = At(m_Mouse.at);
    if (isNewPress)
    {
        m_bHeld = m_pOwner != nullptr;
        m_bOnMap = !m_bHeld;
    }
}

void CPanels::SortByOpening()
{
    // Panels with nothing open return 0 and move to the back, and equal times keep their order.
    // Without the test, begin() + 1 would be invalid for an empty list.
    if (!m_Panels.empty())
        std::ranges::stable_sort(m_Panels.begin() + 1, m_Panels.end(), {}, &CPanel::OpenedAt);
}

CPanel* CPanels::At(const ScreenPoint& point) const
{
    const auto fromFront = std::views::reverse(m_Panels);
    const auto panel = std::ranges::find_if(
        fromFront, [&](const CPanel* candidate) { return !m_bHidden && candidate->Contains(point); });
    return panel != fromFront.end() ? *panel : nullptr;
}

void CPanels::HandleMouse()
{
    if (m_pOwner)
        m_pOwner->HandleMouse(m_Mouse);
}

void CPanels::Paint()
{
    if (m_bHidden)
        return;
    SortByOpening();
    for (CPanel* const panel : m_Panels)
        panel->Paint();
}

std::string CPanels::Tip() const
{
    return m_pOwner ? m_pOwner->Tip(m_Mouse.at) : std::string{};
}

std::optional<ScreenPoint> CPanels::Find(std::string_view button) const
{
    for (const CPanel* const panel : m_Panels)
        if (const auto place = panel->Find(button))
            return place;
    return {};
}

bool CPanels::CloseLast()
{
    if (m_bHidden)
        return false;
    // A copy is sorted, so the painting order is left alone. The search ends at the first panel
    // that did close something.
    std::vector<CPanel*> latestFirst = m_Panels;
    std::ranges::stable_sort(latestFirst, std::greater{}, &CPanel::OpenedAt);
    return std::ranges::any_of(latestFirst, [](CPanel* panel) { return panel->Close(); });
}
