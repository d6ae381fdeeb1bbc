#pragma once

#include "interface/Panel.h"
#include "interface/PanelStyle.h"

#include <optional>
#include <string>
#include <string_view>

// A window that belongs to one soldier: its pack, what it kneels at, or its orders. Its head has the
// soldier's name, a sign that closes it, and is dragged to move it.
class CUnitPanel
{
public:
    CUnitPanel(const CPanelStyle& style, PanelHead head, int soldier, int height);
    virtual ~CUnitPanel() = default;

    void Paint() const;
    virtual void HandleMouse(const MousePass& /*mouse*/) {} // below the head
    virtual std::string Tip(const ScreenPoint& /*point*/) const { return {}; }
    virtual std::optional<ScreenPoint> Find(std::string_view /*button*/) const { return {}; }

    bool IsHead(const ScreenPoint& point) const;
    bool IsCloseSign(const ScreenPoint& point) const;
    ScreenPoint CloseSign() const; // its middle

    const PanelHead m_Head;
    const int m_nSoldier;
    PanelBox m_Box;

protected:
    virtual void PaintInside() const = 0;

    const CPanelStyle& m_Style;
};
