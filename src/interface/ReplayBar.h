#pragma once

#include "interface/InterfacePictures.h"
#include "interface/PanelStyle.h"

#include <cstdint>
#include <vector>

// Runs a watched replay. It stands where the orders are given otherwise.
class CReplayBar
{
public:
    enum Mode
    {
        PLAY = 0,
        FAST = 1,
        END = 3,
        PAUSED = 5,
    };

    bool IsPaused() const { return m_Mode == PAUSED; }
    bool IsFast() const { return m_Mode == FAST; }
    bool HasEnded() const { return m_Mode == END; }

    // Once a pass, over the complete picture. While the replay stands still it is the same one again.
    void Update(const CPanelStyle& style, bool isNewPicture);
    static ScreenPoint MiddleOf(ButtonSign sign);

    bool m_bSingleStep = false; // one turn, although it is paused

private:
    void Press(ButtonSign sign);
    void Paint(const CPanelStyle& style, const ScreenPoint& mouse);
    void KeepWhatLiesBehind();
    void ShowWhatLiesBehind() const;

    Mode m_Mode = PLAY;
    std::vector<uint16_t> m_Behind; // the map below the bar
};
