/*
 * Shows the buttons of a replay and turns clicks on them, or Escape, into a mode that the caller
 * asks for. Update does it all in one pass: it takes the input first, then saves or restores the
 * picture below the bar, and paints last, so that a click lights its button at once. The first
 * call needs isNewPicture set, because there is nothing to restore before a picture was kept.
 */
#include "interface/ReplayBar.h"

#include "devices/DirectInput.h"
#include "display/DirectDraw.h"
#include "display/FrameBlits.h"
#include "interface/InterfaceSounds.h"
#include "interface/Panel.h"
#include "network/Network.h"

#include <algorithm>

namespace
{

struct BarButton
{
    ButtonSign sign;
    const char* name;
};
constexpr BarButton BUTTONS[] = {
    {ButtonSign::ReplayPlay, "Play"},
    {ButtonSign::ReplayFast, "Fast"},
    {ButtonSign::ReplayPause, "Pause"},
    {ButtonSign::ReplayStep, "One turn"},
    {ButtonSign::ReplayEnd, "End (Escape)"},
};
constexpr int PITCH = BUTTON_SIZE + 1;
constexpr PanelBox BAR{2, 437, PITCH* static_cast<int>(std::size(BUTTONS)), 41};
constexpr int BUTTON_TOP = BAR.y + BAR.height - BUTTON_SIZE;

// The place follows from the address, so button has to be an element of BUTTONS itself and not a
// copy. The third one has index 2 and starts 2 * PITCH to the right of BAR.x.
PanelBox BoxOf(const BarButton& button)
{
    return {BAR.x + PITCH * static_cast<int>(&button - BUTTONS), BUTTON_TOP, BUTTON_SIZE, BUTTON_SIZE};
}

} // namespace

ScreenPoint CReplayBar::MiddleOf(ButtonSign sign)
{
    // The entry found is used at once, so sign must be one of those in BUTTONS.
    const PanelBox box = BoxOf(*std::ranges::find(BUTTONS, sign, &BarButton::sign));
    return {box.x + BUTTON_SIZE / 2, box.y + BUTTON_SIZE / 2};
}

void CReplayBar::Update(const CPanelStyle& style, bool isNewPicture)
{
    const CDirectInput& input = *g_pDirectInput;
    const ScreenPoint mouse{input.GetMouseX(), input.GetMouseY()};
    if ((input.GetMouseButtonsPressed() & LEFT_BUTTON) != 0)
        for (const BarButton& button : BUTTONS)
            if (BoxOf(button).Contains(mouse))
                Press(button.sign);
    if (input.WasKeyStruck(SCAN_ESCAPE))
        Press(ButtonSign::ReplayEnd);
    if (isNewPicture)
        KeepWhatLiesBehind();
    else
        ShowWhatLiesBehind();
    Paint(style, mouse);
}

void CReplayBar::Press(ButtonSign sign)
{
    PlayClick();
    // Set anew with each press, so any other button takes back a step that still waits.
    m_bSingleStep = sign == ButtonSign::ReplayStep;
    switch (sign)
    {
    case ButtonSign::ReplayPlay:
        m_Mode = PLAY;
        break;
    case ButtonSign::ReplayFast:
        m_Mode = FAST;
        break;
    case ButtonSign::ReplayEnd:
        m_Mode = END;
        break;
    // Pause and the single step both end here: a step is a pause in which one turn may run.
    default:
        m_Mode = PAUSED;
    }
}

void CReplayBar::Paint(const CPanelStyle& style, const ScreenPoint& mouse)
{
    style.Glass(BAR);
    const char* text = g_lpNetwork->IsReplayAstray() ? "Of another version" : "Replay";
    for (const BarButton& button : BUTTONS)
    {
        const PanelBox box = BoxOf(button);
        // The step and the end never light up, as they are no lasting state of the bar.
        const bool isInForce = (button.sign == ButtonSign::ReplayPlay && m_Mode == PLAY) ||
                               (button.sign == ButtonSign::ReplayFast && m_Mode == FAST) ||
                               (button.sign == ButtonSign::ReplayPause && m_Mode == PAUSED);
        const SpriteFrame* const picture =
            style.m_Pictures.Button(button.sign, isInForce ? ButtonLook::Lit : ButtonLook::Plain);
        // Without a picture the first letter of the name stands in for it, such as F for Fast, and
        // the outline below is then drawn even when the mouse is elsewhere.
        if (picture)
            BlitFrameToBackBuffer(box.x, box.y, picture);
        else
            style.Text(box.x + 8, box.y + 6, {button.name, 1});
        if (!picture || box.Contains(mouse))
            style.Outline(box, CPanelStyle::BRIGHT);
        if (box.Contains(mouse))
            text = button.name;
    }
    style.Text(BAR.x + 4, BAR.y + 2, text);
}

void CReplayBar::KeepWhatLiesBehind()
{
    const SurfaceLock screen;
    m_Behind.clear();
    // The rows are stored without gaps, whatever lies between them on the surface, so row y starts
    // at BAR.width * y. ShowWhatLiesBehind counts on that.
    for (int y = BAR.y; y < BAR.y + BAR.height; y++)
        m_Behind.insert(m_Behind.end(), screen.At(BAR.x, y), screen.At(BAR.x + BAR.width, y));
}

// Or the glass would grow darker with each pass.
void CReplayBar::ShowWhatLiesBehind() const
{
    const SurfaceLock screen;
    for (int y = 0; y < BAR.height; y++)
        std::copy_n(m_Behind.begin() + ptrdiff_t{BAR.width} * y, BAR.width, screen.At(BAR.x, BAR.y + y));
}
