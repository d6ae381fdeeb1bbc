#pragma once

#include "devices/ChatLine.h"
#include "display/SpriteFrame.h"
#include "platform/Keys.h"
#include "platform/Window.h"

#include <array>
#include <cstdint>
#include <deque>
#include <string>
#include <string_view>
#include <vector>

// One thing that the mouse did, and where. Buttons: 0 left, 1 right, 2 and 3 the others.
struct MouseEvent
{
    uint32_t code = 0;
    int32_t x = 0;
    int32_t y = 0;
};
constexpr uint32_t MOUSE_PRESS = 0x10000; // + button
constexpr uint32_t MOUSE_WHEEL_DOWN = 0x10005;
constexpr uint32_t MOUSE_WHEEL_UP = 0x10006;
constexpr uint32_t MOUSE_RELEASE = 0x20000; // + button
constexpr uint32_t MOUSE_HOLD_START = 0x40000;
constexpr uint32_t MOUSE_HOLD_END = 0x80000;
constexpr uint32_t MOUSE_DOUBLE_CLICK = 0x100000;

struct ChatMessage
{
    std::string text;
    int request = 0;        // the key that opened the line: 1 Return, 2 Backspace
    int phrase = NO_PHRASE; // said in place of the text, which is empty only then
};

// While false, the game sees no key at all.
inline bool g_bKeyboardEnabled = true;

// Keyboard, mouse and pointer. The pump queues what the player does, with the time at which it was done; a
// pass takes it in by FlushKeyPresses and ProcessMouseEvents, so that the states hold still during the pass
// and even the shortest tap is seen.
class CDirectInput
{
public:
    CDirectInput(); // joins the event pump
    ~CDirectInput();
    CDirectInput(const CDirectInput&) = delete;
    CDirectInput& operator=(const CDirectInput&) = delete;

    // Empties the platform's event queue. Everything below that reads the devices calls it first.
    void TakeEvents();
    // The next Activated or Deactivated event, for whoever follows the window's activation.
    bool TakeWindowEvent(Platform::Event& event);

    // Keys are scan codes (platform/Keys.h).
    void FlushKeyPresses(); // once a pass, before anything asks for keys
    void ReadKeyboard();    // for loops of their own, which look at m_nLastKey or WasKeyPressed after it
    bool IsKeyDown(int key) const { return m_Keys[key & 255].down; }
    bool IsKeyHeld(int key) const { return m_Keys[key & 255].held; } // since before a message box, too
    // True in one pass for each press, and again for every held key when another key changes: Ctrl held, then
    // P, reports both in the same pass.
    bool WasKeyPressed(int key) const { return m_Keys[key & 255].pressed; }
    // True in one pass for each press, whatever else is held: for keys that switch something.
    bool WasKeyStruck(int key) const { return m_Keys[key & 255].struck; }
    // On either side of the keyboard.
    bool IsCtrlDown() const { return IsKeyDown(SCAN_LEFT_CTRL) || IsKeyDown(SCAN_RIGHT_CTRL); }
    bool IsShiftDown() const { return IsKeyDown(SCAN_LEFT_SHIFT) || IsKeyDown(SCAN_RIGHT_SHIFT); }
    bool IsAltDown() const { return IsKeyDown(SCAN_LEFT_ALT) || IsKeyDown(SCAN_RIGHT_ALT); }
    void ClearKeys();

    // Finished with Return. Escape leaves the line without a word.
    bool TakeChatMessage(ChatMessage& message);

    // What was typed while m_bTextField was set, oldest first: Windows-1252 characters, with Backspace, Tab,
    // Return and Escape as 8, 9, 13 and 27, and the editing keys as TextEditKey. 0 when nothing waits.
    uint8_t TakeTypedCharacter();
    void ClearTypedCharacters() { m_TypedCharacters.clear(); }

    void ProcessMouseEvents(); // once a pass; nothing changes while drawing is suppressed
    // Where the pointer is. In a pass that sees a click it is where the click was, since a quick hand has
    // moved on by then.
    int GetMouseX() const { return m_nMouseX; }
    int GetMouseY() const { return m_nMouseY; }
    void SetMouseX(int x);
    void SetMouseY(int y);
    void SetMouseLimits(int x1, int y1, int x2, int y2);
    int GetPressX() const { return m_nPressX; } // where the left button last went down
    int GetPressY() const { return m_nPressY; }
    uint32_t GetMouseButtons() const { return m_nDown; } // bit b: button b
    uint32_t GetMouseButtonsPressed() const { return m_nPressed; }
    uint32_t GetMouseButtonsReleased() const { return m_nReleased; }
    bool WasDoubleClicked() const { return m_bDoubleClicked; }
    bool IsMouseIdle() const { return m_bIdle; } // unmoved, no button down, for more than half a second
    bool IsLeftButtonHeld() const { return m_bHeld; }
    bool IsDragging() const;
    void ClearMouseButtons();

    // The pointer: at most 40 x 40 pixels, copied. Null hides it.
    void SetCursorSprite(const SpriteFrame* image);
    void SetCursorHotSpot(int x, int y);

    // Mice that push back are not supported: no effect ever starts.
    bool StartEffect(std::string_view /*name*/) { return false; }
    static constexpr bool m_bForceFeedback = false;

    int m_nLastKey = -1;          // what the last read found newly pressed
    uint32_t m_nClickCounter = 0; // changes with every pass that sees a press
    bool m_bWheelUp = false;      // in this pass
    bool m_bWheelDown = false;

    // Options
    bool m_bIntelliMouse = false; // the wheel is listened to
    bool m_bSwapButtons = false;

    // Text entry. The keys that type do not reach the game.
    bool m_bTextField = false;   // a page's text field takes the characters
    bool m_bTextEntry = false;   // the chat line is being typed (ChatLine.h)
    bool m_bChatAllowed = false; // Return or Backspace may open the chat line,
    bool m_bInSession = false;   // but only in a network session
    int m_nChatRequest = 0;      // 1 Return, 2 Backspace: the key that opened the chat line

    // The pointer's place in this pass and the one before, kept by the state machine.
    int m_nPassMouseX = 0;
    int m_nPassMouseY = 0;
    int m_nPrevPassMouseX = 0;
    int m_nPrevPassMouseY = 0;

private:
    struct Key
    {
        bool held = false; // the finger is on it
        bool down = false; // as the game sees it
        bool pressed = false;
        bool isNew = false;    // waits to be reported to a pass,
        bool isUp = false;     // and is up again already
        bool isStruck = false; // waits to be reported as struck
        bool struck = false;
    };
    struct Button
    {
        bool down = false;
        bool holding = false;
        uint32_t since = 0;
    };

    void ReadKeyEvents();
    void ApplyKeyEvent(const Platform::Event& event);
    bool OpenChatLine();
    void UpdateKeys(bool allUp);
    void Type(uint8_t character);
    void TypeEditKey(uint8_t key);

    void ApplyMouseEvent(const Platform::Event& event);
    void PressButton(int button, uint32_t time);
    void ReleaseButton(int button, uint32_t time);
    void StartHoldWhenDue(uint32_t now);
    void QueueMouseEvent(uint32_t code);

    void ShowPointer();

    std::deque<Platform::Event> m_WindowEvents;
    std::vector<Platform::Event> m_KeyEvents;
    std::array<Key, 256> m_Keys{};
    std::deque<uint8_t> m_TypedCharacters;
    std::deque<ChatMessage> m_ChatMessages;
    bool m_bReturnTyped = false; // in the chat line; its release finishes the line

    std::vector<MouseEvent> m_MouseEvents;
    std::array<Button, 4> m_Buttons{};
    std::array<int, 4> m_PressedAs{}; // by the mouse's own button: what its press counted as
    int m_nMouseX = 0;                // as the pass sees it
    int m_nMouseY = 0;
    int m_nPointerX = 0; // as the hand has moved it
    int m_nPointerY = 0;
    int m_nHandX = 0; // the same without limits: the window system doesn't always hold the pointer
    int m_nHandY = 0;
    int m_nMinX = 0;
    int m_nMinY = 0;
    int m_nMaxX = 639;
    int m_nMaxY = 479;
    int m_nPressX = 0;
    int m_nPressY = 0;
    uint32_t m_nIdleSince = 0;
    uint32_t m_nFirstClickTime = 0;
    bool m_bFirstClick = false;
    bool m_bInDoubleClick = false; // until the left button is up again
    uint32_t m_nDown = 0;
    uint32_t m_nPressed = 0;
    uint32_t m_nReleased = 0;
    bool m_bDoubleClicked = false;
    bool m_bHeld = false;
    bool m_bIdle = false;

    std::vector<uint16_t> m_CursorPixels;
    int m_nCursorWidth = 0;
    int m_nCursorHeight = 0;
    int m_nHotSpotX = 0;
    int m_nHotSpotY = 0;
};

// The one set of devices, set by its constructor.
inline CDirectInput* g_pDirectInput = nullptr;
