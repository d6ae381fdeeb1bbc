/*
 * Runs the whole front end for tests, one pass at a time, with mouse and keyboard events posted to
 * the platform. Each pass clears old key presses, runs the front end once and lets 50 ms go by.
 * Open() has to come before anything else, since the other helpers use the front end it creates.
 */
#pragma once

#include "campaign/GameState.h"
#include "devices/DirectInput.h"
#include "frontend/FrontEnd.h"
#include "network/Network.h"
#include "platform/Clock.h"
#include "services/GameFlags.h"
#include "support/DisplayFixture.h"

#include <optional>
#include <string_view>

// A front end with a player who clicks and types. Without data files it has no pictures, which changes
// nothing about what it does.
class FrontEndFixture : public DisplayFixture
{
protected:
    void Open()
    {
        m_FrontEnd.reset();
        m_FrontEnd.emplace();
    }

    FrontEndResult Pass()
    {
        m_Input.FlushKeyPresses();
        const FrontEndResult result = m_FrontEnd->Run();
        Platform::Sleep(50);
        return result;
    }
    // The result is that of the press. The release is only taken in, without another pass, so a
    // front end that has just asked to leave is not run again.
    FrontEndResult Click(int x, int y, uint8_t button = 0)
    {
        Platform::PostEvent({.kind = Platform::EventKind::ButtonDown, .button = button, .x = x, .y = y});
        const FrontEndResult result = Pass();
        Platform::PostEvent({.kind = Platform::EventKind::ButtonUp, .button = button, .x = x, .y = y});
        m_Input.TakeEvents();
        return result;
    }
    FrontEndResult Click(std::string_view name)
    {
        const Widget* widget = m_FrontEnd->FindWidget(name);
        if (!widget)
        {
            // The test fails but goes on, so a missing widget does not end in a null pointer.
            ADD_FAILURE() << "no widget " << name;
            return FRONT_END_STAY;
        }
        const Place middle = widget->m_Hit.Middle();
        return Click(middle.x, middle.y);
    }
    void Tap(uint8_t scanCode, uint8_t key)
    {
        Platform::PostEvent({.kind = Platform::EventKind::KeyDown, .key = key, .scanCode = scanCode});
        Pass();
        Platform::PostEvent({.kind = Platform::EventKind::KeyUp, .key = key, .scanCode = scanCode});
        Pass();
    }
    void Type(std::string_view text)
    {
        for (const char character : text)
            Platform::PostEvent(
                {.kind = Platform::EventKind::Character, .character = static_cast<uint8_t>(character)});
        Pass();
    }

    CDirectInput m_Input;
    CNetwork m_Network;
    CGameState m_GameState;
    // Declared last and so destroyed first, while input, network and game state still exist.
    std::optional<CFrontEnd> m_FrontEnd;
};
