/*
 * Turns mouse events into a queue of coded presses, releases, holds, double clicks and wheel
 * turns, and once per ProcessMouseEvents call into the state that the game reads. ApplyMouseEvent
 * tracks the real buttons in m_Buttons and queues what happened together with the pointer's place.
 * ProcessMouseEvents replays that queue into m_nDown, m_nPressed, m_nReleased and the flags, then
 * empties it. The remaining methods limit or move the pointer and hand its picture to the
 * platform.
 */
#include "devices/DirectInput.h"

#include "display/PixelFormat.h"
#include "display/blit/BlitterTable.h"
#include "platform/Clock.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <cstdlib>

constexpr uint32_t HOLD_TIME = 160;
constexpr uint32_t DOUBLE_CLICK_TIME = 500;
constexpr uint32_t IDLE_TIME = 500;
constexpr int DRAG_DISTANCE = 2;
constexpr size_t MOUSE_QUEUE_SIZE = 49;
constexpr int CURSOR_SIZE = 40;

// Events may carry a time slightly after the clock reading that they are compared with.
static bool IsLaterBy(uint32_t now, uint32_t since, uint32_t milliseconds)
{
    // The unsigned difference survives the clock's wrap, and read as signed it may be negative:
    // now 1000 and since 1003 give -3, which is not later.
    return static_cast<int32_t>(now - since) > static_cast<int32_t>(milliseconds);
}

void CDirectInput::ApplyMouseEvent(const Platform::Event& event)
{
    // A hold that fell due before this event has to be queued ahead of it, and with the pointer's
    // old place.
    StartHoldWhenDue(event.time);

    // The unclamped place is kept for SetMouseLimits, which may widen the area again.
    m_nHandX = event.x;
    m_nHandY = event.y;
    const int x = std::clamp(event.x, m_nMinX, m_nMaxX);
    const int y = std::clamp(event.y, m_nMinY, m_nMaxY);
    // Pushing against the limits does not move the pointer and so does not end idleness.
    if (x != m_nPointerX || y != m_nPointerY)
        m_nIdleSince = event.time;
    m_nPointerX = x;
    m_nPointerY = y;

    if (event.kind == Platform::EventKind::Wheel)
    {
        if (event.wheel != 0)
            QueueMouseEvent(event.wheel > 0 ? MOUSE_WHEEL_UP : MOUSE_WHEEL_DOWN);
        return;
    }
    if (event.kind == Platform::EventKind::MouseMoved || event.button >= 4)
        return;
    if (event.kind == Platform::EventKind::ButtonDown)
    {
        const bool swapped = m_bSwapButtons && event.button < 2;
        // Remembers which button the press counted as, so that its release goes to the same one
        // even if the swap setting changes in between.
        m_PressedAs[event.button] = swapped ? 1 - event.button : event.button;
        PressButton(m_PressedAs[event.button], event.time);
    }
    else
        ReleaseButton(m_PressedAs[event.button], event.time);
}

void CDirectInput::PressButton(int button, uint32_t time)
{
    if (m_Buttons[button].down)
        return;
    m_Buttons[button] = {.down = true, .since = time};
    QueueMouseEvent(MOUSE_PRESS + button);
    if (button != 0)
        return;

    // With a first press at 1000 ms, one at 1400 is a double click and one at 1600 starts a new
    // pair. The ordinary press is queued in either case, ahead of the double click.
    if (m_bFirstClick && !IsLaterBy(time, m_nFirstClickTime, DOUBLE_CLICK_TIME))
    {
        m_bInDoubleClick = true;
        QueueMouseEvent(MOUSE_DOUBLE_CLICK);
    }
    else
    {
        m_bFirstClick = true;
        m_nFirstClickTime = time;
    }
}

void CDirectInput::ReleaseButton(int button, uint32_t time)
{
    if (!m_Buttons[button].down)
        return;
    // The hold ends before the release is queued, so a replay sees them in that order.
    if (m_Buttons[button].holding)
        QueueMouseEvent(MOUSE_HOLD_END + button);
    QueueMouseEvent(MOUSE_RELEASE + button);
    m_Buttons[button] = {};
    m_nIdleSince = time;
    if (button == 0)
        m_bInDoubleClick = false;
}

// Runs for events and once per ProcessMouseEvents, since a hand that keeps still may send no
// event. A hold starts once per press, after more than 160 ms, and not during a double click.
void CDirectInput::StartHoldWhenDue(uint32_t now)
{
    Button& left = m_Buttons[0];
    if (left.down && !left.holding && !m_bInDoubleClick && IsLaterBy(now, left.since, HOLD_TIME))
    {
        left.holding = true;
        QueueMouseEvent(MOUSE_HOLD_START);
    }
}

void CDirectInput::QueueMouseEvent(uint32_t code)
{
    if (m_MouseEvents.size() >= MOUSE_QUEUE_SIZE)
    {
        // A lost release would leave the button down for the game. One of each is enough, since no press
        // gets in between.
        const bool isEnd = (code & (MOUSE_RELEASE | MOUSE_HOLD_END)) != 0;
        const auto isSame = [code](const MouseEvent& event) { return event.code == code; };
        if (!isEnd || std::any_of(m_MouseEvents.begin() + MOUSE_QUEUE_SIZE, m_MouseEvents.end(), isSame))
            return;
    }
    // The place is stored with the code, so a click counts where it happened even if the pointer
    // has moved on before the queue is replayed.
    m_MouseEvents.push_back({code, m_nPointerX, m_nPointerY});
}

void CDirectInput::ProcessMouseEvents()
{
    // Returns before anything is reset, so queued events wait and the last state stays.
    if (g_bSuppressDrawing)
        return;
    TakeEvents();
    const uint32_t now = Platform::Milliseconds();
    StartHoldWhenDue(now);
    // Holding either of the first two buttons counts as activity, even without movement.
    if (m_Buttons[0].down || m_Buttons[1].down)
        m_nIdleSince = now;
    m_bIdle = IsLaterBy(now, m_nIdleSince, IDLE_TIME);

    m_nPressed = m_nReleased = 0;
    m_bDoubleClicked = m_bWheelUp = m_bWheelDown = false;
    // The place reported is that of the first press in the queue, without a press that of the last
    // release, and without either the pointer's own.
    MouseEvent place = {0, m_nPointerX, m_nPointerY};
    for (const MouseEvent& event : m_MouseEvents)
    {
        const uint32_t button = 1u << (event.code & 3);
        switch (event.code & 0x1F0000)
        {
        case MOUSE_PRESS:
            // The wheel codes share the press kind, so they must be picked out before the code is
            // read as a button.
            if (event.code == MOUSE_WHEEL_DOWN)
                m_bWheelDown = m_bIntelliMouse;
            else if (event.code == MOUSE_WHEEL_UP)
                m_bWheelUp = m_bIntelliMouse;
            else
            {
                if (m_nPressed == 0)
                    place = event;
                if (button == 1)
                {
                    m_nPressX = event.x;
                    m_nPressY = event.y;
                }
                // m_nDown lasts from call to call, m_nPressed covers this one only. A quick click
                // inside one call shows up in m_nPressed and m_nReleased though m_nDown is clear
                // again.
                m_nDown |= button;
                m_nPressed |= button;
            }
            break;
        case MOUSE_RELEASE:
            if (m_nPressed == 0)
                place = event;
            m_nDown &= ~button;
            m_nReleased |= button;
            break;
        case MOUSE_HOLD_START:
            m_bHeld = true;
            break;
        case MOUSE_HOLD_END:
            m_bHeld = false;
            break;
        case MOUSE_DOUBLE_CLICK:
            m_bDoubleClicked = true;
            break;
        }
    }
    m_MouseEvents.clear();
    m_nMouseX = place.x;
    m_nMouseY = place.y;
    // Counts calls that saw a press, not single presses, and goes from 99999 back to 0.
    if (m_nPressed != 0)
        m_nClickCounter = (m_nClickCounter + 1) % 100000;
}

bool CDirectInput::IsDragging() const
{
    const bool moved =
        std::abs(m_nMouseX - m_nPressX) > DRAG_DISTANCE || std::abs(m_nMouseY - m_nPressY) > DRAG_DISTANCE;
    // Three pixels on either axis are enough while the left button is down; a hold counts without
    // any movement.
    return m_bHeld || ((m_nDown & 1) != 0 && moved);
}

void CDirectInput::ClearMouseButtons()
{
    // Clears only what the game sees. m_Buttons still knows what is physically down, so the later
    // release is queued as usual.
    m_nDown = m_nPressed = m_nReleased = 0;
}

void CDirectInput::SetMouseX(int x)
{
    // The hand's place moves too, or the next SetMouseLimits would pull the pointer back to the
    // old one.
    m_nMouseX = m_nPointerX = m_nHandX = x;
    Platform::MovePointer(m_nPointerX, m_nPointerY);
}

void CDirectInput::SetMouseY(int y)
{
    m_nMouseY = m_nPointerY = m_nHandY = y;
    Platform::MovePointer(m_nPointerX, m_nPointerY);
}

void CDirectInput::SetMouseLimits(int x1, int y1, int x2, int y2)
{
    m_nMinX = std::min(x1, x2);
    m_nMaxX = std::max(x1, x2);
    m_nMinY = std::min(y1, y2);
    m_nMaxY = std::max(y1, y2);
    // Clamps the hand's place, not the pointer's: with the hand at 700, a limit of 639 gives 639,
    // and widening it to 799 brings the pointer back to 700.
    m_nMouseX = m_nPointerX = std::clamp(m_nHandX, m_nMinX, m_nMaxX);
    m_nMouseY = m_nPointerY = std::clamp(m_nHandY, m_nMinY, m_nMaxY);
    Platform::ConfinePointer(m_nMinX, m_nMinY, m_nMaxX, m_nMaxY);
}

void CDirectInput::SetCursorSprite(const SpriteFrame* image)
{
    const int width = image ? std::min(image->Width(), CURSOR_SIZE) : 0;
    const int height = image ? std::min(image->Height(), CURSOR_SIZE) : 0;
    // Starts out transparent, so whatever the drawing below leaves untouched stays see-through.
    // Without an image the list is empty and image is not used again.
    std::vector<uint16_t> pixels(size_t(width) * height, TRANSPARENT_PIXEL);
    if (!pixels.empty())
    {
        if (image->IsRunLength())
            g_BlitterTable.BlitCompressedSprite2BPP(image->Pixels(), 0, width, height, pixels.data(), 0);
        else
            for (int y = 0; y < height; ++y)
                std::copy_n(image->Pixels() + size_t(y) * image->Width(), width, &pixels[size_t(y) * width]);
    }

    // Screens set the pointer in every frame; the window system need only hear of changes.
    if (width == m_nCursorWidth && pixels == m_CursorPixels)
        return;
    // The height needs no comparison above: equal widths and equal pixel counts imply it.
    m_CursorPixels = std::move(pixels);
    m_nCursorWidth = width;
    m_nCursorHeight = height;
    ShowPointer();
}

void CDirectInput::SetCursorHotSpot(int x, int y)
{
    if (x == m_nHotSpotX && y == m_nHotSpotY)
        return;
    m_nHotSpotX = x;
    m_nHotSpotY = y;
    ShowPointer();
}

void CDirectInput::ShowPointer()
{
    const uint16_t* pixels = m_CursorPixels.empty() ? nullptr : m_CursorPixels.data();
    Platform::SetPointerPicture(pixels, m_nCursorWidth, m_nCursorHeight, m_nHotSpotX, m_nHotSpotY);
}
