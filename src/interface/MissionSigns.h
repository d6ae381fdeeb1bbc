#pragma once

#include "interface/PanelStyle.h"

#include <map>
#include <string>

// What the ship wants now. Nobody can tell before the squad is there.
std::string TellShipTask();

// How many plates of the temples or silos are left, and where. Empty where there are none.
std::string TellPlatesLeft();

// Who and what is still missing before the squad can drive home with the contact, or that he has fallen.
std::string TellWhoIsMissing();

constexpr PanelBox TIME_LIMIT_BOX{509, 349, 128, 15}; // above the small map

// What the mission itself tells the player: that it is paused, how much time is left, and its banners. The
// mouse passes through.
class CMissionSigns
{
public:
    explicit CMissionSigns(const CPanelStyle& style) : m_Style(style) {}

    void PaintBanner(int y); // this and the pause are seen even when the panels are cleared away
    void PaintPause() const;
    // In the middle, and not at the mouse, it hides nobody.
    void PaintLine(int y, std::string_view text) const;
    // For the first mission, before anybody shoots: whoever stays selected waits for orders.
    void TellWhoFights();
    // Once a turn: whoever is selected and has no order does nothing while enemies see him.
    void WatchForIdlers();
    void WatchForLastFew(); // once a turn
    void WatchForPlates();  // once a turn
    std::string Hint() const;
    void PaintTimeLimit() const;
    void WarnOfTime(); // aloud, once a turn

private:
    void PaintWords(int y, std::string_view text) const;

    const CPanelStyle& m_Style;
    std::map<int, FramePtr> m_Banners; // by their kind, from the first time on that they are shown
    int m_nStepsBefore = 0;
    int m_nHint = 0; // turns that it is still shown
    int m_nMapHint = 0;
    bool m_bLastFewTold = false;
    int m_nPlateHint = 0;
    int m_nPlatesDown = -1; // not counted yet
};
