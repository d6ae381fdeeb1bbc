/*
 * Draws what the windows of a soldier have in common and tells which part of the head a point
 * hits. Paint lays down the background, head, name and close sign, then calls PaintInside of the
 * derived class, whose content therefore lies on top. Everything is reckoned from m_Box, which the
 * owner may move at any time.
 */
#include "interface/UnitPanel.h"

#include "display/FrameBlits.h"
#include "mission/squad/PlayerCharacter.h"

// The width comes from the head's picture, the height from the derived class. The corner stays at
// 0, 0 until the owner places the window.
CUnitPanel::CUnitPanel(const CPanelStyle& style, PanelHead head, int soldier, int height)
    : m_Head(head),
      m_nSoldier(soldier), m_Box{0, 0, PANEL_HEAD_FILES[static_cast<size_t>(head)].width, height},
      m_Style(style)
{
}

static PanelBox CloseSignOf(const PanelBox& box)
{
    return {box.x + box.width - STRIP_SIGN_SIZE - 3, box.y + 2, STRIP_SIGN_SIZE, STRIP_SIGN_SIZE};
}

bool CUnitPanel::IsHead(const ScreenPoint& point) const
{
    return PanelBox{m_Box.x, m_Box.y, m_Box.width, PANEL_HEAD_HEIGHT}.Contains(point);
}

bool CUnitPanel::IsCloseSign(const ScreenPoint& point) const
{
    const PanelBox sign = CloseSignOf(m_Box);
    // Larger than the sign, to be hit easily: the full height of the head and 3 pixels on both
    // sides, which reaches the right edge. It lies within the head, so ask for it before IsHead.
    return PanelBox{sign.x - 3, m_Box.y, sign.width + 6, PANEL_HEAD_HEIGHT}.Contains(point);
}

ScreenPoint CUnitPanel::CloseSign() const
{
    const PanelBox sign = CloseSignOf(m_Box);
    return {sign.x + sign.width / 2, sign.y + sign.height / 2};
}

void CUnitPanel::Paint() const
{
    m_Style.Glass(m_Box);
    m_Style.Outline(m_Box, CPanelStyle::MIDDLE);
    BlitFrameToBackBuffer(m_Box.x, m_Box.y, m_Style.m_Pictures.Head(m_Head));
    const std::string& name = g_lpPlayerCharacter->Soldiers()[m_nSoldier].ShortName;
    m_Style.Text(m_Box.x + PANEL_TITLE_LEFT, m_Box.y + 1, name);

    const PanelBox close = CloseSignOf(m_Box);
    if (const SpriteFrame* const sign = m_Style.m_Pictures.Strip(StripSign::Close))
        BlitFrameToBackBuffer(close.x, close.y, sign);
    else
        m_Style.Text(close.x, close.y, "x");
    PaintInside();
}
