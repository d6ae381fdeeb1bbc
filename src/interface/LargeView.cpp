/*
 * Shows the surroundings of one soldier in a window that follows him, over a darkened still of the
 * whole map. Show must come first, as PaintMap needs a soldier to centre on. Close merely posts a
 * command, and the view stays open until End is called.
 */
#include "interface/LargeView.h"

#include "display/Drawing2D.h"
#include "interface/MapView.h"
#include "mission/squad/PlayerCharacter.h"
#include "network/Network.h"
#include "platform/Clock.h"
#include "render/Compositor.h"

#include <algorithm>

void CLargeView::Show(int soldier)
{
    m_nSoldier = soldier;
    m_nOpenedAt = Platform::Milliseconds();
    m_Still.clear();
}

void CLargeView::End()
{
    m_nSoldier = -1;
    m_Camera.m_Borrowed.reset();
}

void CLargeView::PaintMap(std::vector<HitRecord>& hits)
{
    const PixelView screen = BackBuffer();
    const size_t pixels = size_t(screen.width) * screen.height;
    if (m_Still.size() != pixels)
    {
        // The still needs the camera's own corner, so the window's borrowed one goes first. The
        // pixels are kept until Show clears them or the screen changes size.
        m_Camera.m_Borrowed.reset();
        DrawMapView({.camera = m_Camera.Corner(), .origin = {}}, hits);
        DarkenRect16(0, 0, screen.width, screen.height);
        m_Still.assign(screen.pixels, screen.pixels + pixels);
    }
    std::ranges::copy(m_Still, screen.pixels);

    const ScreenPoint soldier = m_Camera.PlaceOnPicture(m_nSoldier);
    const ScreenPoint corner = {std::clamp(soldier.x - PLACE.width / 2, 0, PLAYFIELD_WIDTH - PLACE.width),
        std::clamp(soldier.y - PLACE.height / 2, 0, PLAYFIELD_DEPTH - PLACE.height)};
    // Chosen so that screen and map agree inside the window: a corner at 400 borrows 400 - 152 =
    // 248, and screen x 152 then means map x 400.
    m_Camera.m_Borrowed = {corner.x - PLACE.x, corner.y - PLACE.y};
    DrawMapPart({.camera = corner, .origin = {PLACE.x, PLACE.y}}, PLACE.width, PLACE.height, hits);
    GreenTintBackBufferRect(PLACE.x, PLACE.y, PLACE.width, PLACE.height);
}

void CLargeView::Paint()
{
    if (!IsOpen())
        return;
    m_Style.Outline({PLACE.x - 1, PLACE.y - 1, PLACE.width + 2, PLACE.height + 2}, CPanelStyle::BRIGHT);
    m_Style.Text(PLACE.x + 5, PLACE.y + 3, g_lpPlayerCharacter->Soldiers()[m_nSoldier].ShortName);
}

void CLargeView::HandleMouse(const MousePass& mouse)
{
    if ((mouse.pressed & RIGHT_BUTTON) != 0)
        Close();
}

std::string CLargeView::Tip(const ScreenPoint& /*point*/) const
{
    return "Right click or Esc: back to the whole map";
}

bool CLargeView::Close()
{
    if (IsOpen())
        g_lpNetwork->PostCommand(COMMAND_RESTORE_VIEW);
    return IsOpen();
}
