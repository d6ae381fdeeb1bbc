/*
 * Keeps the event queue, the last picture and the pointer picture, and passes changes on to the
 * system window if there is one. Headless, events come instead from a list sorted by time, and
 * waiting moves the clock forward to the next of them. Both sources end in QueueEvent, from where
 * TakeEvent hands the events out in order. All of it shares g_Window, whose open flag decides
 * whether the system side may be called.
 */
#include "platform/Window.h"

#include "platform/Clock.h"
#include "platform/Internal.h"
#include "platform/Platform.h"

#include <algorithm>
#include <cstring>
#include <deque>

namespace Platform
{
namespace
{

struct WindowState
{
    bool open = false;
    // CloseWindow leaves it set; only ForgetEvents clears it.
    bool quit = false;
    std::deque<Event> waiting;
    std::deque<Event> scripted; // by time; they come when the clock gets there
    PresentedPicture picture;
    PointerPicture pointer;
};
WindowState g_Window;

int32_t TimeUntil(const Event& event)
{
    // The signed difference stays right when the clock wraps: for time 5 and a clock at 0xFFFFFFFB
    // it gives 10. This holds for times less than 2^31 milliseconds apart, about 24 days.
    return static_cast<int32_t>(event.time - Milliseconds());
}

void TakeScriptedEvents()
{
    // The list is sorted, so the first event that isn't due ends the search.
    while (!g_Window.scripted.empty() && TimeUntil(g_Window.scripted.front()) <= 0)
    {
        QueueEvent(g_Window.scripted.front());
        g_Window.scripted.pop_front();
    }
}

void ListenToSystem()
{
    if (IsHeadless())
        TakeScriptedEvents();
    else if (g_Window.open)
        PumpSystemEvents();
}

} // namespace

void QueueEvent(Event event)
{
    if (event.kind == EventKind::CloseRequest)
        g_Window.quit = true;
    // Relies on the order of EventKind, where MouseMoved and everything after it carry a position.
    // The inner max keeps the range valid while the picture has no size yet.
    if (event.kind >= EventKind::MouseMoved)
    {
        event.x = std::clamp(event.x, 0, std::max(0, g_Window.picture.width - 1));
        event.y = std::clamp(event.y, 0, std::max(0, g_Window.picture.height - 1));
    }
    g_Window.waiting.push_back(event);
}

void ForgetEvents()
{
    // Resets the whole state and not just the events: the open flag, the quit request, the picture
    // and the pointer go too.
    g_Window = {};
}

bool OpenWindow(const std::string& title, int pictureWidth, int pictureHeight)
{
    // The system side takes a new window only after the old one is gone.
    CloseWindow();
    if (!IsHeadless() && !OpenSystemWindow(ToUtf8(title), pictureWidth, pictureHeight))
        return false;
    // Must be set before SetPictureSize, which otherwise wouldn't tell the system window to make
    // its texture.
    g_Window.open = true;
    SetPictureSize(pictureWidth, pictureHeight);
    Event event;
    event.kind = EventKind::Activated;
    event.time = Milliseconds();
    QueueEvent(event);
    return true;
}

void CloseWindow()
{
    if (g_Window.open && !IsHeadless())
        CloseSystemWindow();
    // Waiting events, the quit request and the last picture survive.
    g_Window.open = false;
}

void SetPictureSize(int width, int height)
{
    PresentedPicture& picture = g_Window.picture;
    picture.width = width;
    picture.height = height;
    picture.pixels.assign(static_cast<size_t>(width) * static_cast<size_t>(height), 0);
    if (g_Window.open && !IsHeadless())
        SystemPictureSizeChanged();
    // Old bounds may lie outside the new picture, so the pointer gets all of it again.
    ConfinePointer(0, 0, width - 1, height - 1);
}

bool TakeEvent(Event& event)
{
    ServeSilentAudio();
    ListenToSystem();
    if (g_Window.waiting.empty())
        return false;
    event = g_Window.waiting.front();
    g_Window.waiting.pop_front();
    return true;
}

void WaitForEvent(uint32_t limit)
{
    ListenToSystem();
    if (g_Window.quit || !g_Window.waiting.empty())
        return;
    if (IsHeadless())
    {
        // ListenToSystem has just taken everything due, so the time left is above 0 and survives
        // the cast. With a limit of 100 and an event in 30, the clock moves by 30.
        if (!g_Window.scripted.empty())
            limit = std::min(limit, static_cast<uint32_t>(TimeUntil(g_Window.scripted.front())));
        AdvanceHeadlessClock(limit);
        TakeScriptedEvents();
    }
    else if (g_Window.open)
    {
        // Much of what the system reports is nothing that a caller could take.
        const uint32_t start = Milliseconds();
        // Each round waits only for what is left of the limit. A close request ends the loop too,
        // since it is queued like other events.
        for (uint32_t gone = 0; gone < limit && g_Window.waiting.empty(); gone = Milliseconds() - start)
            WaitForSystemEvent(limit - gone);
    }
    else
        Sleep(limit);
    ServeSilentAudio();
}

bool QuitRequested()
{
    return g_Window.quit;
}

void RequestQuit()
{
    g_Window.quit = true;
}

void Present(const uint16_t* pixels, int pitch)
{
    PresentedPicture& picture = g_Window.picture;
    // Copied row by row, because the caller's pitch may differ from the picture's own width in
    // bytes. The copy lets PresentAgain redraw without the caller.
    const size_t rowBytes = static_cast<size_t>(picture.width) * sizeof(uint16_t);
    for (int y = 0; y < picture.height; ++y)
        std::memcpy(reinterpret_cast<uint8_t*>(picture.pixels.data()) + static_cast<size_t>(y) * rowBytes,
            reinterpret_cast<const uint8_t*>(pixels) + static_cast<ptrdiff_t>(y) * pitch, rowBytes);
    ++picture.presented;
    PresentAgain();
}

void PresentAgain()
{
    if (g_Window.open && !IsHeadless())
        ShowPicture(g_Window.picture);
}

void SetPointerPicture(const uint16_t* pixels, int width, int height, int hotX, int hotY)
{
    PointerPicture pointer;
    // Without pixels the picture stays empty, which MakeCursor takes as hidden. Otherwise the
    // pixels are copied, so the caller needn't keep them.
    if (pixels)
        pointer = {width, height, hotX, hotY,
            {pixels, pixels + static_cast<size_t>(width) * static_cast<size_t>(height)}};
    g_Window.pointer = std::move(pointer);
    if (g_Window.open && !IsHeadless())
        SystemPointerChanged();
}

void MovePointer(int x, int y)
{
    if (!g_Window.open)
        return;
    if (!IsHeadless())
        return MoveSystemPointer(x, y);
    // Headless there is no system to report the move, so the event is posted here. Its time stays
    // 0, which PostEvent replaces with the present.
    Event event;
    event.kind = EventKind::MouseMoved;
    event.x = x;
    event.y = y;
    PostEvent(event);
}

void ConfinePointer(int left, int top, int right, int bottom)
{
    const PresentedPicture& picture = g_Window.picture;
    PointerBounds bounds;
    bounds.left = std::clamp(left, 0, std::max(0, picture.width - 1));
    bounds.top = std::clamp(top, 0, std::max(0, picture.height - 1));
    // Right and bottom never fall below left and top, so at least one pixel remains. In a picture
    // 640 wide, left 700 and right 100 both become 639.
    bounds.right = std::clamp(right, bounds.left, std::max(bounds.left, picture.width - 1));
    bounds.bottom = std::clamp(bottom, bounds.top, std::max(bounds.top, picture.height - 1));
    if (g_Window.open && !IsHeadless())
        ConfineSystemPointer(bounds);
}

void PostEvent(const Event& event)
{
    Event posted = event;
    if (posted.time == 0)
        posted.time = Milliseconds();
    // Looks for the first event that is strictly later, so events of the same time keep the order
    // in which they were posted.
    const auto later = std::ranges::find_if(g_Window.scripted,
        [&](const Event& other) { return static_cast<int32_t>(other.time - posted.time) > 0; });
    g_Window.scripted.insert(later, posted);
}

const PresentedPicture& LastPicture()
{
    return g_Window.picture;
}

const PointerPicture& LastPointer()
{
    return g_Window.pointer;
}

} // namespace Platform
