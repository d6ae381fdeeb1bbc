#pragma once

#include "map/Geometry.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

constexpr uint32_t LEFT_BUTTON = 1;
constexpr uint32_t RIGHT_BUTTON = 2;

// What the mouse did since the last pass. A short click is pressed and released in the same one.
struct MousePass
{
    ScreenPoint at;        // where it is, or where it clicked
    ScreenPoint pressedAt; // where the left button last went down
    uint32_t pressed = 0;  // a bit for each button
    uint32_t released = 0;
    uint32_t held = 0;
    int wheel = 0; // -1 up, 1 down
};

// A part of the screen that stands before the map. It changes nothing in the game: it posts commands.
class CPanel
{
public:
    virtual ~CPanel() = default;

    // Whether the mouse there is its own. A closed panel is nowhere.
    virtual bool Contains(const ScreenPoint& point) const = 0;
    virtual void Paint() = 0;
    // In each turn in which the mouse is over it, and until the button that was pressed in it is let go.
    virtual void HandleMouse(const MousePass& /*mouse*/) {}
    // Says in words what is there; empty: nothing to say.
    virtual std::string Tip(const ScreenPoint& /*point*/) const { return {}; }
    // Near which point that is shown, so that it does not cover the panel itself.
    virtual ScreenPoint TipPlace(const ScreenPoint& mouse) const { return mouse; }
    // Where to click the button of that name.
    virtual std::optional<ScreenPoint> Find(std::string_view /*button*/) const { return {}; }
    // Who gets an item that is let go there; -1: nobody.
    virtual int SoldierAt(const ScreenPoint& /*point*/) const { return -1; }
    // When it, or its foremost window, was opened; 0: nothing of it is open.
    virtual uint32_t OpenedAt() const { return 0; }
    // Escape. False when there was nothing to close.
    virtual bool Close() { return false; }
};
