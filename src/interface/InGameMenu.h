#pragma once

#include "interface/PanelStyle.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// What the menu tells the state machine after a pass; 0 stays.
enum InGameMenuResult : int32_t
{
    MENU_RESUME = 1,
    MENU_ESCAPE = 2,
    MENU_END_MISSION = 3,
    MENU_END_MISSION_TOO = 4,
    MENU_END_MISSION_OTHERWISE = 5, // as if it had never begun
    MENU_LEAVE_FRIENDS = 6,
};

// The menu of a mission, over its last picture. While it is open the mission stands still.
class CInGameMenu
{
public:
    enum class Page
    {
        Main,
        MissionText,
        Picture,
        Sound,
        Controls,
        GiveUp, // asks first
        Leave,  // so does this
        LeaveFriends,
    };

    CInGameMenu(int skin, Page page);
    ~CInGameMenu();
    CInGameMenu(const CInGameMenu&) = delete;
    CInGameMenu& operator=(const CInGameMenu&) = delete;

    int32_t Update(); // one pass

    // The middle of the line with that text.
    std::optional<ScreenPoint> Find(std::string_view text) const;

private:
    struct Line
    {
        std::string text;
        std::function<void()> click = {}; // without one it cannot be chosen
        std::function<std::string()> value = {};
        // A slider's share of 255.
        std::function<uint8_t()> level = {};
        std::function<void(uint8_t)> setLevel = {};
    };

    void Open(Page page);
    void AddMainLines();
    void AddLink(std::string_view text, Page page);
    void AddSwitch(std::string_view text, bool& option);
    void AddSlider(std::string_view text, uint8_t (*get)(), void (*set)(uint8_t));
    void AddMute(std::string_view text, bool (*get)(), void (*set)(bool));
    void AddResult(std::string_view text, InGameMenuResult result);
    void ReadMissionText();

    PanelBox BoxOf(size_t line) const;
    PanelBox SliderOf(size_t line) const;
    int LastTextLine() const;
    void HandleMouse();
    void ScrollText();
    void Draw() const;
    void DrawLine(size_t line) const;
    void DrawMissionText() const;

    const CPanelStyle m_Style;
    std::vector<uint16_t> m_Background; // the mission's last picture, darkened
    const Page m_FirstPage;             // from which Escape leads back to the mission
    Page m_Page = Page::Main;
    std::vector<Line> m_Lines;
    std::vector<std::string> m_Text; // of the mission, as it is wrapped
    int m_nTopTextLine = 0;
    int m_nUnderMouse = -1;
    int m_nHeld = -1; // the slider that the mouse holds
    int32_t m_nResult = 0;
};

// The one that is open, set by its constructor.
extern CInGameMenu* g_lpInGameMenu;
