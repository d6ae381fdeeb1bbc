/*
 * Shows the picture in an SDL window and turns SDL's events into the platform's own, which
 * Translate sorts by type and hands to QueueEvent. The functions share g_System and read the
 * current picture and pointer through LastPicture and LastPointer. PictureArea is the one mapping
 * between window and picture: drawing, mouse positions, the cursor's size and the pointer's
 * confinement derive from it, so a new window size has to redo them. OpenSystemWindow comes first,
 * then SystemPictureSizeChanged, which makes the texture; until then ShowPicture draws nothing.
 */
#include "platform/Clock.h"
#include "platform/Internal.h"
#include "platform/KeyTable.h"
#include "platform/Settings.h"

#include <SDL.h>
#include <algorithm>
#include <memory>
#include <string_view>
#include <utility>

namespace Platform
{
namespace
{

constexpr uint16_t TRANSPARENT_PIXEL = 0xF81F;
constexpr const char* FULL_SCREEN_SETTING = "FullScreen";

// Makes a deleter type out of one of the library's free functions. unique_ptr doesn't call it for
// null, so a member that was never filled needs no check.
template <auto Free> struct Release
{
    template <class T> void operator()(T* thing) const { Free(thing); }
};
using WindowPtr = std::unique_ptr<SDL_Window, Release<SDL_DestroyWindow>>;
using RendererPtr = std::unique_ptr<SDL_Renderer, Release<SDL_DestroyRenderer>>;
using TexturePtr = std::unique_ptr<SDL_Texture, Release<SDL_DestroyTexture>>;
using SurfacePtr = std::unique_ptr<SDL_Surface, Release<SDL_FreeSurface>>;
using CursorPtr = std::unique_ptr<SDL_Cursor, Release<SDL_FreeCursor>>;

// Destroyed from the last member to the first, as the library wants it.
struct SystemWindow
{
    WindowPtr window;
    RendererPtr renderer;
    TexturePtr texture;
    CursorPtr cursor;
    // In pixels of the picture, both ends included. Kept because Confine has to apply them again
    // after each move, resize or change of focus.
    PointerBounds bounds;
    // Starts true because OpenWindow queues the first Activated event itself; the system's report
    // of the same focus is then dropped in QueueActivation.
    bool active = true;
    bool altHeld = false;
};
SystemWindow g_System;

// The part of the window that the picture fills.
SDL_Rect PictureArea()
{
    // The picture must have a size by now, as both branches below divide by it.
    const PresentedPicture& picture = LastPicture();
    int width = 1, height = 1;
    SDL_GetWindowSize(g_System.window.get(), &width, &height);
    SDL_Rect area = {0, 0, width, height};
    // Compares the two shapes by cross-multiplying, without fractions. A window of 1000x600 with a
    // picture of 640x480 gives 480000 > 384000, so the window is too wide: the area becomes 600 *
    // 640 / 480 = 800 wide and starts at x = 100.
    if (width * picture.height > height * picture.width)
        area.w = std::max(1, height * picture.width / picture.height);
    else
        area.h = std::max(1, width * picture.height / picture.width);
    area.x = (width - area.w) / 2;
    area.y = (height - area.h) / 2;
    return area;
}

int ScaleDown(int position, int start, int shown, int size)
{
    // With start 100, 800 shown and a size of 640, position 500 becomes 400 * 640 / 800 = 320.
    // Positions beyond the far edge come out as size or more and are limited later by QueueEvent.
    return position < start ? 0 : static_cast<int>(int64_t{position - start} * size / shown);
}

// The middle of the pixel, so that the way back gives the same pixel.
int ScaleUp(int position, int start, int shown, int size)
{
    // Doubling and adding one adds half a pixel in whole numbers. At twice the size, pixel 5
    // covers window columns 10 and 11, and 11 * 2 / 2 gives 11.
    return start + static_cast<int>((int64_t{position} * 2 + 1) * shown / (2 * size));
}

// Redraws the pointer picture at the scale of the shown picture and makes it the system's cursor.
// It has to run again whenever the pointer, the window's size or the picture's size changes. If
// the library can't make the surface or the cursor, the previous cursor stays in use.
void MakeCursor()
{
    const PointerPicture& pointer = LastPointer();
    if (pointer.pixels.empty())
    {
        SDL_ShowCursor(SDL_DISABLE);
        return;
    }
    const SDL_Rect area = PictureArea();
    const int pictureWidth = LastPicture().width;
    const int width = std::max(1, pointer.width * area.w / pictureWidth);
    // Uses the width's factor as well, so that both sides and the hot spot are scaled alike. With
    // 640 pixels shown 800 wide, a pointer of 32x32 becomes 40x40.
    const int height = std::max(1, pointer.height * area.w / pictureWidth);
    const SurfacePtr surface(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888));
    if (!surface)
        return;
    for (int y = 0; y < height; ++y)
    {
        // The pitch is in bytes and may be more than width * 4, so rows are found through it.
        uint32_t* row =
            reinterpret_cast<uint32_t*>(static_cast<uint8_t*>(surface->pixels) + y * surface->pitch);
        // The order of the operations matters: the division first rounds down to a whole source
        // row, and only then comes the step to its start. With 32 rows drawn as 40, y = 5 gives
        // row 4. Regrouped, it could point into the middle of a row.
        const uint16_t* source = pointer.pixels.data() + y * pointer.height / height * pointer.width;
        for (int x = 0; x < width; ++x)
        {
            const uint32_t pixel = source[x * pointer.width / width];
            const uint32_t red = pixel >> 11, green = pixel >> 5 & 63, blue = pixel & 31;
            // Stretches 5 and 6 bits to the full 0 to 255, so that 31 and 63 both become 255;
            // 0xF800 turns into 0xFFFF0000. The shifts bind more loosely than * and / but tighter
            // than |, so each channel is finished before it is moved.
            row[x] = pixel == TRANSPARENT_PIXEL
                         ? 0
                         : 0xFF000000 | red * 255 / 31 << 16 | green * 255 / 63 << 8 | blue * 255 / 31;
        }
    }
    // The library refuses a cursor whose hot spot lies outside its surface.
    const int hotX = std::clamp(pointer.hotX * area.w / pictureWidth, 0, width - 1);
    const int hotY = std::clamp(pointer.hotY * area.w / pictureWidth, 0, height - 1);
    CursorPtr cursor(SDL_CreateColorCursor(surface.get(), hotX, hotY));
    if (!cursor)
        return;
    SDL_SetCursor(cursor.get());
    SDL_ShowCursor(SDL_ENABLE);
    // Frees the old cursor, and must come after SDL_SetCursor: freeing the one in use would make
    // the library fall back to its default cursor.
    g_System.cursor = std::move(cursor);
}

// All displays together, seen from the window's corner.
SDL_Rect ScreenArea()
{
    // Starts empty, and the union with an empty rectangle is just the other one, so the first
    // display sets the area. A display that can't be asked is left out.
    SDL_Rect screen = {};
    for (int display = 0; display < SDL_GetNumVideoDisplays(); ++display)
    {
        SDL_Rect bounds = {};
        if (SDL_GetDisplayBounds(display, &bounds) == 0)
            SDL_UnionRect(&screen, &bounds, &screen);
    }
    int left = 0;
    int top = 0;
    SDL_GetWindowPosition(g_System.window.get(), &left, &top);
    // Display bounds count from the desktop's origin, the mouse rectangle from the window's
    // corner. For a window at 300, 200 a single display begins at -300, -200.
    screen.x -= left;
    screen.y -= top;
    return screen;
}

// Brings the library's grab, capture and mouse rectangle in line with the stored bounds. It works
// everything out anew, so it must be called after any change to the bounds, the Alt key, the
// focus, the window's place or size, or full screen.
void Confine()
{
    const PointerBounds& bounds = g_System.bounds;
    const PresentedPicture& picture = LastPicture();
    const bool whole = bounds.left == 0 && bounds.top == 0 && bounds.right == picture.width - 1 &&
                       bounds.bottom == picture.height - 1;
    // Bounds that cover the whole picture leave the pointer free in a window, but still hold it in
    // full screen.
    const bool free = whole && !(SDL_GetWindowFlags(g_System.window.get()) & SDL_WINDOW_FULLSCREEN);
    // Some window managers take clicks with Alt held for themselves, unless the mouse is grabbed.
    SDL_SetWindowMouseGrab(g_System.window.get(), !free || g_System.altHeld ? SDL_TRUE : SDL_FALSE);
    // Not every system holds the pointer in narrower bounds. Only a captured one is reported beyond them, and
    // the library has clicks where it reported it last.
    SDL_CaptureMouse(whole ? SDL_FALSE : SDL_TRUE);
    if (free)
    {
        SDL_SetWindowMouseRect(g_System.window.get(), nullptr);
        return;
    }
    const SDL_Rect area = PictureArea();
    SDL_Rect rect = {};
    rect.x = area.x + bounds.left * area.w / picture.width;
    rect.y = area.y + bounds.top * area.h / picture.height;
    // The right edge is where the pixel after the last one would begin, because the bounds include
    // their last pixel. With 640 pixels shown 800 wide from x = 100, bounds of 0 to 319 give 100 +
    // 320 * 800 / 640 - 100 = 400. At least 1, since a single pixel can shrink to nothing in a
    // small window.
    rect.w = std::max(1, area.x + (bounds.right + 1) * area.w / picture.width - rect.x);
    rect.h = std::max(1, area.y + (bounds.bottom + 1) * area.h / picture.height - rect.y);
    // The window may hang over the screen's edge, and the X server ends whoever confines the pointer there.
    const SDL_Rect screen = ScreenArea();
    // If nothing of the rectangle is on a display, the pointer gets no rectangle at all.
    const bool isSeen = SDL_IntersectRect(&rect, &screen, &rect) == SDL_TRUE;
    SDL_SetWindowMouseRect(g_System.window.get(), isSeen ? &rect : nullptr);
}

// The texture needs no change here, because it has the picture's size and not the window's.
void SizeChanged()
{
    MakeCursor();
    Confine();
    PresentAgain();
}

void HoldAlt(bool held)
{
    // Called for each key event, so the library is only bothered when Alt really changed.
    if (std::exchange(g_System.altHeld, held) != held)
        Confine();
}

void QueueActivation(bool active, uint32_t time)
{
    // The system may report a state that is already known; callers get one event for each real
    // change.
    if (active == g_System.active)
        return;
    g_System.active = active;
    // Alt may be released while another window has the keyboard, and that release would not be
    // reported here.
    g_System.altHeld = false;
    Confine(); // the library captures the pointer only for whoever has the keyboard
    Event event;
    event.kind = active ? EventKind::Activated : EventKind::Deactivated;
    event.time = time;
    QueueEvent(event);
}

void QueueCharacter(uint8_t character, uint32_t time)
{
    Event event;
    event.kind = EventKind::Character;
    event.time = time;
    event.character = character;
    QueueEvent(event);
}

// The flag is read before the switch and SizeChanged runs after it, because Confine asks the
// window whether it is in full screen. The choice is stored under the name that OpenSystemWindow
// reads at the next start. SDL_WINDOW_FULLSCREEN is also part of the desktop variant's flags, so
// the test finds it.
void ToggleFullScreen()
{
    const bool fullScreen = !(SDL_GetWindowFlags(g_System.window.get()) & SDL_WINDOW_FULLSCREEN);
    SDL_SetWindowFullscreen(g_System.window.get(), fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    SizeChanged();
    RegWriteDword(FULL_SCREEN_SETTING, fullScreen);
}

void QueueKey(const SDL_KeyboardEvent& pressed, uint32_t time)
{
    HoldAlt(pressed.keysym.mod & KMOD_ALT);
    // Alt and Return are used up here, held-down repeats included, so that holding them doesn't
    // switch back and forth. The release of Return still goes on as a KeyUp.
    if (pressed.type == SDL_KEYDOWN && pressed.keysym.sym == SDLK_RETURN && pressed.keysym.mod & KMOD_ALT)
    {
        if (!pressed.repeat)
            ToggleFullScreen();
        return;
    }
    const KeyNumbers numbers =
        TranslateKey(pressed.keysym.scancode, pressed.keysym.sym, pressed.keysym.mod & KMOD_NUM);
    const bool down = pressed.type == SDL_KEYDOWN;
    // A key that has neither number in the table gives no event.
    if (numbers.scanCode || numbers.key)
    {
        Event event;
        event.kind = pressed.repeat ? EventKind::KeyRepeat : down ? EventKind::KeyDown : EventKind::KeyUp;
        event.time = time;
        event.key = numbers.key;
        event.scanCode = numbers.scanCode;
        QueueEvent(event);
    }
    // The library's text input leaves out control characters, so these four are made from the key
    // itself. A held key repeats them, since repeats arrive as SDL_KEYDOWN too.
    if (down && (numbers.key == KEY_BACKSPACE || numbers.key == KEY_TAB || numbers.key == KEY_RETURN ||
                    numbers.key == KEY_ESCAPE))
        QueueCharacter(numbers.key, time);
}

void QueueMouse(EventKind kind, int x, int y, uint32_t time, uint8_t button = 0, int wheel = 0)
{
    const SDL_Rect area = PictureArea();
    Event event;
    event.kind = kind;
    event.time = time;
    event.x = ScaleDown(x, area.x, area.w, LastPicture().width);
    event.y = ScaleDown(y, area.y, area.h, LastPicture().height);
    event.button = button;
    event.wheel = wheel;
    QueueEvent(event);
}

void QueueButton(const SDL_MouseButtonEvent& click, uint32_t time)
{
    // Keeps the index within the table below; buttons beyond the first extra one are dropped.
    if (click.button < SDL_BUTTON_LEFT || click.button > SDL_BUTTON_X1)
        return;
    // The library counts left, middle, right from 1, while Event has right as 1 and middle as 2. A
    // middle click, 2, reads entry 1 and becomes 2.
    constexpr uint8_t BUTTONS[] = {0, 2, 1, 3}; // left, middle, right, first extra one
    QueueMouse(click.type == SDL_MOUSEBUTTONDOWN ? EventKind::ButtonDown : EventKind::ButtonUp, click.x,
        click.y, time, BUTTONS[click.button - SDL_BUTTON_LEFT]);
}

void QueueWindowEvent(const SDL_WindowEvent& change, uint32_t time)
{
    switch (change.event)
    {
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        return QueueActivation(true, time);
    case SDL_WINDOWEVENT_FOCUS_LOST:
        return QueueActivation(false, time);
    // The part of the window that lies on a display may have changed.
    case SDL_WINDOWEVENT_MOVED:
        return Confine();
    // Comes for every change of size, also one made by the program itself.
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        return SizeChanged();
    case SDL_WINDOWEVENT_EXPOSED:
        return PresentAgain();
    default:
        return;
    }
}

void Translate(const SDL_Event& from)
{
    // The library stamps events on its own clock, so the event's age is taken off the platform's.
    // At 5000 ticks an event stamped 4990 is 10 old; if the platform's clock shows 12345, it gets
    // 12335.
    const uint32_t time = Milliseconds() - (SDL_GetTicks() - from.common.timestamp);
    switch (from.type)
    {
    case SDL_QUIT:
    {
        Event event;
        event.kind = EventKind::CloseRequest;
        event.time = time;
        return QueueEvent(event);
    }
    case SDL_WINDOWEVENT:
        return QueueWindowEvent(from.window, time);
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        return QueueKey(from.key, time);
    case SDL_TEXTINPUT:
        // Only text of exactly one character that Windows-1252 has gets through; longer input is
        // dropped as a whole.
        if (const std::optional<uint8_t> character = FromUtf8Character(from.text.text))
            QueueCharacter(*character, time);
        return;
    case SDL_MOUSEMOTION:
        return QueueMouse(EventKind::MouseMoved, from.motion.x, from.motion.y, time);
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        return QueueButton(from.button, time);
    case SDL_MOUSEWHEEL:
        // The position comes from mouseX and mouseY, as x and y hold the amount scrolled. A
        // flipped wheel reports the opposite sign, which is turned back here.
        return QueueMouse(EventKind::Wheel, from.wheel.mouseX, from.wheel.mouseY, time, 0,
            from.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -from.wheel.y : from.wheel.y);
    case SDL_AUDIODEVICEREMOVED:
        if (!from.adevice.iscapture)
            LoseAudioDevice(from.adevice.which);
        return;
    default:
        return;
    }
}

// A small picture on a big display starts as large as whole steps allow.
int FirstScale(int width, int height)
{
    SDL_Rect usable = {};
    if (SDL_GetDisplayUsableBounds(0, &usable) != 0)
        return 1;
    // Gives 0 when the picture doesn't fit even once, which OpenSystemWindow relies on for the
    // menus' size. For 640x480 on 1920x1040 usable pixels, 1728 / 640 = 2 and 936 / 480 = 1, so
    // the scale is 1.
    return std::min(usable.w * 9 / 10 / width, usable.h * 9 / 10 / height);
}

} // namespace

bool IsNumLockOn()
{
    return (SDL_GetModState() & KMOD_NUM) != 0;
}

std::string KeyName(uint8_t scanCode)
{
    const auto place = static_cast<SDL_Scancode>(FindKeyPlace(scanCode));
    // Without a keyboard there is no layout.
    const SDL_Keycode key = SDL_GetKeyFromScancode(place);
    const std::string name = key != SDLK_UNKNOWN ? SDL_GetKeyName(key) : SDL_GetScancodeName(place);
    // A name of one character becomes its Windows-1252 byte: the UTF-8 bytes C3 96 turn into D6.
    // Longer names stay as the library gives them.
    const std::optional<uint8_t> character = FromUtf8Character(name);
    return character ? std::string(1, static_cast<char>(*character)) : name;
}

bool OpenSystemWindow(const std::string& title, int width, int height)
{
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return false;
    // Where there is no display, the library would go on with a window that nobody sees.
    const char* driver = SDL_getenv("SDL_VIDEODRIVER");
    // Only refused when the library picked this driver by itself; whoever names a driver in the
    // environment gets it.
    if ((!driver || !*driver) && std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen")
        return false;
    // The menus' picture is larger than the first one and should not be squeezed.
    constexpr int MENU_WIDTH = 800;
    constexpr int MENU_HEIGHT = 600;
    const int scale = std::max(FirstScale(width, height), 1);
    // Only the window's first size changes here; the picture's own size is set later and scaled to
    // fit.
    if (scale == 1 && FirstScale(MENU_WIDTH, MENU_HEIGHT) >= 1)
    {
        width = MENU_WIDTH;
        height = MENU_HEIGHT;
    }
    uint32_t fullScreen = 0;
    RegReadDword(FULL_SCREEN_SETTING, fullScreen);
    // Built apart from g_System, so that a failure on the way frees what was made and leaves the
    // shared state untouched.
    SystemWindow fresh;
    fresh.window.reset(
        SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width * scale,
            height * scale, SDL_WINDOW_RESIZABLE | (fullScreen != 0 ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0)));
    if (fresh.window)
        fresh.renderer.reset(SDL_CreateRenderer(fresh.window.get(), -1, 0));
    // Second try without graphics hardware.
    if (fresh.window && !fresh.renderer)
        fresh.renderer.reset(SDL_CreateRenderer(fresh.window.get(), -1, SDL_RENDERER_SOFTWARE));
    if (!fresh.renderer)
        return false;
    // The members are assigned from first to last, window before renderer, so g_System must be
    // empty by now. OpenWindow sees to that by closing first.
    g_System = std::move(fresh);
    SDL_StartTextInput();
    return true;
}

void CloseSystemWindow()
{
    // Assigning {} alone would replace the window before the renderer and the texture that belong
    // to it, so these go first, by hand.
    g_System.cursor.reset();
    g_System.texture.reset();
    g_System.renderer.reset();
    g_System = {};
}

void SystemPictureSizeChanged()
{
    const PresentedPicture& picture = LastPicture();
    SDL_SetWindowMinimumSize(g_System.window.get(), picture.width / 2, picture.height / 2);
    // The format matches the picture's pixels, so ShowPicture can hand them over without
    // converting. The bounds aren't renewed here, as SetPictureSize calls ConfinePointer right
    // afterwards.
    g_System.texture.reset(SDL_CreateTexture(g_System.renderer.get(), SDL_PIXELFORMAT_RGB565,
        SDL_TEXTUREACCESS_STREAMING, picture.width, picture.height));
    if (!LastPointer().pixels.empty())
        MakeCursor();
}

void PumpSystemEvents()
{
    SDL_Event event;
    while (SDL_PollEvent(&event))
        Translate(event);
}

// Handles at most one event, which may queue nothing, so WaitForEvent calls it in a loop. The
// limit is capped because the library takes a signed number, and a negative one would not be a
// time to wait.
void WaitForSystemEvent(uint32_t limit)
{
    SDL_Event event;
    if (SDL_WaitEventTimeout(&event, static_cast<int>(std::min<uint32_t>(limit, INT32_MAX))))
        Translate(event);
}

void ShowPicture(const PresentedPicture& picture)
{
    if (!g_System.texture)
        return;
    const SDL_Rect area = PictureArea();
    // Whole steps stay crisp; anything between would give pixels of unequal size.
    SDL_SetTextureScaleMode(
        g_System.texture.get(), area.w % picture.width == 0 ? SDL_ScaleModeNearest : SDL_ScaleModeLinear);
    SDL_UpdateTexture(g_System.texture.get(), nullptr, picture.pixels.data(), picture.width * 2);
    SDL_SetRenderDrawColor(g_System.renderer.get(), 0, 0, 0, 255);
    // Paints the bars beside the picture black. The whole window is drawn each time, because what
    // the renderer held before the last SDL_RenderPresent can't be relied on.
    SDL_RenderClear(g_System.renderer.get());
    SDL_RenderCopy(g_System.renderer.get(), g_System.texture.get(), nullptr, &area);
    SDL_RenderPresent(g_System.renderer.get());
}

void SystemPointerChanged()
{
    MakeCursor();
}

void MoveSystemPointer(int x, int y)
{
    const SDL_Rect area = PictureArea();
    SDL_WarpMouseInWindow(g_System.window.get(), ScaleUp(x, area.x, area.w, LastPicture().width),
        ScaleUp(y, area.y, area.h, LastPicture().height));
}

void ConfineSystemPointer(const PointerBounds& bounds)
{
    g_System.bounds = bounds;
    Confine();
}

} // namespace Platform
