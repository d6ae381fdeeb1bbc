#pragma once

#include "interface/ButtonDeeds.h"
#include "interface/Panel.h"
#include "interface/PanelStyle.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The buttons of a panel, which move with it. They act when they are pressed, not when they are let go.
class CButtonGroup
{
public:
    CButtonGroup(CButtonDeeds& deeds, const CPanelStyle& style) : m_Deeds(deeds), m_Style(style) {}

    void Add(ButtonSign sign, const ScreenPoint& at) { m_Buttons.push_back({&ButtonOf(sign), at}); }

    void Paint(const ScreenPoint& panel, uint16_t units) const;
    // False when the mouse is beside them all.
    bool HandleMouse(const MousePass& mouse, const ScreenPoint& panel, uint16_t units);
    std::string Tip(const ScreenPoint& point, const ScreenPoint& panel, uint16_t units) const;
    std::optional<ScreenPoint> Find(std::string_view name, const ScreenPoint& panel) const; // its middle

private:
    struct PlacedButton
    {
        const InterfaceButton* button = nullptr;
        ScreenPoint at; // in the panel
    };
    void PaintBars(
        const PanelBox& button, std::initializer_list<PanelBox> bars, CPanelStyle::Shade shade) const;
    void PaintEnergy(const PanelBox& button, uint16_t units) const;
    const PlacedButton* At(const ScreenPoint& point, const ScreenPoint& panel) const;

    CButtonDeeds& m_Deeds;
    const CPanelStyle& m_Style;
    std::vector<PlacedButton> m_Buttons;
    const InterfaceButton* m_pUnderMouse = nullptr;
    bool m_bPressed = false;
};
