#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Platform
{

enum class EventKind : uint8_t
{
    CloseRequest,
    Activated,
    Deactivated,
    KeyDown, // key, scanCode
    KeyUp,
    KeyRepeat, // key, scanCode: a held key, as often as the system repeats it
    Character, // one Windows-1252 byte; Backspace, Tab, Return and Escape come as 8, 9, 13 and 27
    MouseMoved,
    ButtonDown, // button 0 left, 1 right, 2 middle
    ButtonUp,
    Wheel, // wheel: notches, positive away from the hand
};

struct Event
{
    EventKind kind = EventKind::Activated;
    uint32_t time = 0; // of the platform's millisecond clock
    uint8_t key = 0;
    uint8_t scanCode = 0;
    uint8_t character = 0;
    uint8_t button = 0;
    int wheel = 0;
    int x = 0; // pointer position in pixels of the picture, for all mouse events
    int y = 0;
};

// The window shows a picture of the given size scaled to fit, its shape kept. An Activated event follows.
// Alt and Return change between window and full screen, which is remembered.
bool OpenWindow(const std::string& title, int pictureWidth, int pictureHeight);
void CloseWindow();
void SetPictureSize(int width, int height);

// Takes the oldest event if there is one; never waits. A close request also sets the quit request.
bool TakeEvent(Event& event);

// False headless.
bool IsNumLockOn();
// What the player's layout has printed on the key at that place (Keys.h); empty for none.
std::string KeyName(uint8_t scanCode);

// Sticky: once set it stays set until the program ends, and every loop that waits leaves on it.
bool QuitRequested();
void RequestQuit();

// 565 pixels of the picture size set above; pitch in bytes. The picture is kept for PresentAgain.
void Present(const uint16_t* pixels, int pitch);
void PresentAgain();

// The window system draws the pointer. A picture of 565 pixels in which 0xF81F is transparent; scaled with
// the window. Null hides the pointer.
void SetPointerPicture(const uint16_t* pixels, int width, int height, int hotX, int hotY);
void MovePointer(int x, int y);
// Keeps the pointer inside these bounds (inclusive) while the window is active, if the system can: events
// tell where it is. The whole picture holds it in full screen only: in a window it may leave for the title
// bar.
void ConfinePointer(int left, int top, int right, int bottom);

// Input for a headless program under test. An event whose time lies ahead arrives when the clock gets there;
// time 0 means now.
void PostEvent(const Event& event);

// What was shown last.
struct PresentedPicture
{
    int width = 0;
    int height = 0;
    unsigned presented = 0; // how many pictures were presented so far
    std::vector<uint16_t> pixels;
};
const PresentedPicture& LastPicture();

struct PointerPicture
{
    int width = 0;
    int height = 0;
    int hotX = 0;
    int hotY = 0;
    std::vector<uint16_t> pixels; // none while the pointer is hidden
};
const PointerPicture& LastPointer();

} // namespace Platform
