#pragma once

#include "interface/Camera.h"
#include "interface/LargeView.h"
#include "interface/Overview.h"
#include "interface/Panel.h"
#include "interface/PanelStyle.h"

#include <cstdint>
#include <vector>

// The map in small, in the lower right corner or large in the middle: what the squad has walked past, and who
// is there now. A click shows that place.
class COverviewMap : public CPanel
{
public:
    COverviewMap(const CPanelStyle& style, CCamera& camera, COverview& overview, CLargeView& largeView);

    void EnterZone(); // sees where the squad stands
    void RevealAround(int soldier);
    void ToggleSize();
    bool IsLarge() const; // and to be seen so: a large view that was opened later is in front of it

    bool Contains(const ScreenPoint& point) const override { return Place().Contains(point); }
    void Paint() override;
    void HandleMouse(const MousePass& mouse) override;
    std::string Tip(const ScreenPoint& point) const override;
    ScreenPoint TipPlace(const ScreenPoint& mouse) const override;
    std::optional<ScreenPoint> Find(std::string_view button) const override;
    uint32_t OpenedAt() const override { return IsLarge() ? m_nOpenedAt : 0; }
    bool Close() override;

private:
    PanelBox Place() const;
    int PixelsToOne() const; // of the map's picture
    bool IsSeen(const ScreenPoint& at) const;
    void PaintGround();
    void Mark(const ScreenPoint& at, uint16_t pixel, int size) const;
    void PaintExits() const;
    void PaintFinds(int size) const;
    void PaintUnits() const;
    void PaintTeamGoals() const; // what teams fight for, with the colour of whoever has it

    const CPanelStyle& m_Style;
    CCamera& m_Camera;
    COverview& m_Overview;
    CLargeView& m_LargeView;
    std::vector<uint16_t> m_Picture; // what of the overview is shown
    std::vector<uint16_t> m_Small;   // at half its size
    std::vector<CellPoint> m_Caches; // where it is about what can be found
    bool m_bChanged = true;
    bool m_bLarge = false;
    uint32_t m_nOpenedAt = 0;
};
