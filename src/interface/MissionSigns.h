#pragma once

#include "interface/PanelStyle.h"

#include <map>

// What the mission itself tells the player: that it is paused, how much time is left, and its banners. The
// mouse passes through.
class CMissionSigns
{
public:
    explicit CMissionSigns(const CPanelStyle& style) : m_Style(style) {}

    void PaintBanner(int y); // this and the pause are seen even when the panels are cleared away
    void PaintPause() const;
    // What a click on the map would do: there, and not at the mouse, it hides nobody.
    void PaintMapTip(int y, std::string_view text) const;
    void PaintTimeLimit() const;
    void WarnOfTime(); // aloud, once a turn

private:
    void PaintWords(int y, std::string_view text) const;

    const CPanelStyle& m_Style;
    std::map<int, FramePtr> m_Banners; // by their kind, from the first time on that they are shown
    int m_nStepsBefore = 0;
};
