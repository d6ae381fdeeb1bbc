#pragma once

#include "frontend/ScreenRect.h"

#include <string>
#include <string_view>

class CStrategicScreen;
struct DecisionAnswer;
enum class HqAction : int;
enum class HqPicture : int;
struct HqButton;

enum SubScreen : int
{
    MAP_SCREEN,
    EQUIPMENT_SCREEN,
    FILES_SCREEN,
    OPTIONS_SCREEN,
    SUB_SCREENS,
};

struct HqPoint
{
    int x = 0;
    int y = 0;
};

// What every page leaves free for its contents.
constexpr ScreenRect HQ_WINDOW{136, 631, 100, 499};
constexpr ScreenRect HQ_CHOICES{8, 127, 100, 499};
constexpr ScreenRect HQ_STATE{640, 708, 100, 499};
// Below: what lies under the pointer, and in its place what friends have said.
constexpr ScreenRect HQ_LINES{188, 596, 525, 569};
constexpr ScreenRect HQ_CHAT{142, 627, 527, 595};

// The mouse in this pass. What a button or a news flash has taken is not in it any more.
struct HqMouse
{
    bool IsOver(const ScreenRect& place) const { return place.Contains(x, y); }

    int x = 0;
    int y = 0;
    bool leftPressed = false;
    bool rightPressed = false;
    bool leftHeld = false;
    bool shift = false;
    int wheel = 0; // 1 down, -1 up
};

// One of the four sub-screens. It lives as long as the headquarters. Update may change the campaign and must
// not draw; Draw paints everything anew and changes nothing.
class HqPage
{
public:
    explicit HqPage(CStrategicScreen& hq) : m_Hq(hq) {}
    virtual ~HqPage() = default;
    HqPage(const HqPage&) = delete;
    HqPage& operator=(const HqPage&) = delete;

    virtual void Enter() {}
    virtual void Leave() {}
    virtual void Update(const HqMouse& mouse) = 0;
    virtual void Draw() const = 0;
    // What has come of a decision that this page has asked for.
    virtual void Hear(const DecisionAnswer& /*answer*/) {}

    // For the page's rows in HqButtons.h. A button that cannot be pressed is dark.
    virtual void Press(HqAction /*action*/, const HqMouse& /*mouse*/) {}
    virtual bool HasButton(HqAction /*action*/) const { return true; } // at this moment
    virtual bool CanPress(HqAction /*action*/) const { return true; }
    virtual std::string TipOf(const HqButton& button) const;      // as the row says
    virtual HqPicture LitPictureOf(const HqButton& button) const; // likewise
    // What else lies there and what a click does, in at most three lines with '\r' between them.
    virtual std::string Describe(int /*x*/, int /*y*/) const { return {}; }
    virtual bool StopsTime() const { return true; }
    // Something of the page is open that Escape closes.
    virtual bool TakesEscape() const { return false; }
    // Return answers what is open. Otherwise friends open the chat with it.
    virtual bool TakesReturn() const { return TakesEscape(); }
    // The page reads what is typed: no key presses a button.
    virtual bool TakesKeys() const { return false; }

protected:
    // A panel with a number or name, and above it what it is.
    void DrawFact(const ScreenRect& place, std::string_view words, std::string_view value) const;

    CStrategicScreen& m_Hq;
};
