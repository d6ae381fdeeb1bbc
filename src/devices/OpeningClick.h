#pragma once

#include "devices/DirectInput.h"
#include "platform/Clock.h"

#include <algorithm>
#include <cstdlib>

// The click after which something has opened under the mouse. A quick hand clicks twice, and must not answer
// what nobody can have read.
class OpeningClick
{
public:
    // The button's last press is the same hand's second one.
    bool IsRepeated() const
    {
        constexpr uint32_t QUICK = 400;
        constexpr int NEAR = 4; // pixels
        const int moved = std::max(
            std::abs(g_pDirectInput->GetPressX() - m_nX), std::abs(g_pDirectInput->GetPressY() - m_nY));
        return moved <= NEAR && Platform::Milliseconds() - m_nOpenedAt < QUICK;
    }

private:
    int m_nX = g_pDirectInput->GetPressX();
    int m_nY = g_pDirectInput->GetPressY();
    uint32_t m_nOpenedAt = Platform::Milliseconds();
};
