#pragma once

#include "interface/ButtonGroup.h"

// The lower corners: the buttons of the left hand's keys with the weapon of the first selected soldier, and
// those of the mission.
class COrderPad : public CPanel
{
public:
    COrderPad(CButtonDeeds& deeds, const CPanelStyle& style);

    bool Contains(const ScreenPoint& point) const override;
    void Paint() override;
    void HandleMouse(const MousePass& mouse) override;
    std::string Tip(const ScreenPoint& point) const override;
    ScreenPoint TipPlace(const ScreenPoint& mouse) const override;
    std::optional<ScreenPoint> Find(std::string_view button) const override;

private:
    void PaintWeapon(uint16_t units) const;

    CButtonDeeds& m_Deeds;
    const CPanelStyle& m_Style;
    CButtonGroup m_Buttons;
};
