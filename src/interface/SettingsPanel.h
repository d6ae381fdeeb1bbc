#pragma once

#include "interface/ButtonGroup.h"
#include "interface/UnitPanel.h"

// How a soldier, or all who are selected, behave when nobody leads them.
class CSettingsPanel final : public CUnitPanel
{
public:
    CSettingsPanel(const CPanelStyle& style, CButtonDeeds& deeds, int soldier);

    void HandleMouse(const MousePass& mouse) override;
    std::string Tip(const ScreenPoint& point) const override;
    std::optional<ScreenPoint> Find(std::string_view button) const override;

private:
    void PaintInside() const override;
    uint16_t Units() const;
    PanelBox ScopeBox(int scope) const;
    std::string WordsFor(int row) const;

    const CButtonDeeds& m_Deeds;
    CButtonGroup m_Buttons;
    bool m_bForAll = false;
};
