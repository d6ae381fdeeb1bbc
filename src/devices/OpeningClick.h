#pragma once

#include "devices/DirectInput.h"
#include "platform/Clock.h"

#include <algorithm>
#include <cstdlib>

// The click after which something has opened under the mouse. A quick hand clicks twice or more often, and
// must not answer what nobody can have read.
class OpeningClick
{
public:
    // The button's last press is the same hand's next one. Asked once a click: each of them begins the time
    // anew.
    bool IsRepeated()
    {
        constexpr uint32_t QUICK = 400;
        constexpr int NEAR = 4; // pixels
        const int moved = std::max(
            std::abs(g_pDirectInput->GetPressX() - m_nX), std::abs(g_pDirectInput->GetPressY() - m_nY));
        const uint32_t now = Platform::Milliseconds();
        const bool isRepeated = moved <= NEAR && now - m_nLastClick < QUICK;
        if (isRepeated)
            m_nLastClick = now;
        return isRepeated;
    }

private:
    int m_nX = g_pDirectInput->GetPressX();
    int m_nY = g_pDirectInput->GetPressY();
    uint32_t m_nLastClick = Platform::Milliseconds();
};
