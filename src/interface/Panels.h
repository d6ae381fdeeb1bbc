#pragma once

#include "interface/Panel.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// All panels of the screen, one over the other, and who of them gets the mouse.
class CPanels
{
public:
    // What is opened last lies in front. The first panel stands for the map, and stays behind all others.
    void Add(CPanel& panel) { m_Panels.push_back(&panel); }

    // Decides it once, right after the mouse's events were taken in, so that no click is lost however short
    // it was.
    void TakeMouse();
    bool HaveMouse() const { return m_pOwner != nullptr; } // otherwise it is the map's
    bool HoldMouse() const { return m_bHeld; }             // pressed in one, and not yet let go

    void HandleMouse();
    void Paint();
    std::string Tip() const;
    ScreenPoint TipPlace() const { return m_pOwner ? m_pOwner->TipPlace(m_Mouse.at) : m_Mouse.at; }
    std::optional<ScreenPoint> Find(std::string_view button) const;
    CPanel* At(const ScreenPoint& point) const; // null: the map
    bool CloseLast();                           // false when none was to be seen

    bool m_bHidden = false; // all of them, so that the map is seen

private:
    void SortByOpening();

    std::vector<CPanel*> m_Panels;
    CPanel* m_pOwner = nullptr;
    bool m_bHeld = false;
    bool m_bOnMap = false; // what was pressed on the map stays with it until it is let go
    MousePass m_Mouse;
};
