#pragma once

#include "interface/Camera.h"
#include "interface/Panel.h"
#include "interface/PanelStyle.h"
#include "render/SpriteLooks.h"

#include <cstdint>
#include <vector>

// What surrounds one soldier, full size in the middle of the screen. Orders are given in it as on the map;
// around it the map stands still and dark, and takes none.
class CLargeView : public CPanel
{
public:
    CLargeView(const CPanelStyle& style, CCamera& camera) : m_Style(style), m_Camera(camera) {}

    void Show(int soldier);
    void End();
    bool IsOpen() const { return m_nSoldier != -1; }
    void PaintMap(std::vector<HitRecord>& hits); // in place of the whole screen's

    bool Contains(const ScreenPoint& point) const override { return IsOpen() && !PLACE.Contains(point); }
    void Paint() override;
    void HandleMouse(const MousePass& mouse) override;
    std::string Tip(const ScreenPoint& point) const override;
    uint32_t OpenedAt() const override { return IsOpen() ? m_nOpenedAt : 0; }
    bool Close() override; // as everything that ends it: by a command

private:
    static constexpr PanelBox PLACE{152, 78, 336, 324};

    const CPanelStyle& m_Style;
    CCamera& m_Camera;
    int m_nSoldier = -1;
    uint32_t m_nOpenedAt = 0;
    std::vector<uint16_t> m_Still; // the dark picture around it
};
