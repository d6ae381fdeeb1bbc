#pragma once

#include "Contents.h"
#include "DataSet.h"
#include "frontend/FrontEnd.h"
#include "platform/Clock.h"
#include "platform/Platform.h"
#include "platform/Window.h"
#include "shell/Application.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// A trip through the real program: it runs as in a player's window, but the window is a picture in memory,
// the clock jumps and the player is the test.
class Journey : public testing::Test
{
protected:
    Journey()
    {
        std::string name = (std::filesystem::temp_directory_path() / "drevanox-journey-XXXXXX").string();
        m_Folder = mkdtemp(name.data());
        DataSet data;
        AddTestContents(data);
        std::string error;
        EXPECT_TRUE(data.WriteTo(m_Folder / "data", error)) << error;
        Start();
    }

    ~Journey() override
    {
        End();
        std::filesystem::remove_all(m_Folder);
    }

    // Starts the program and waits for the title page.
    void Start()
    {
        ASSERT_EQ(
            Platform::Start({m_Folder / "data", m_Folder / "player", true}), Platform::StartResult::Ready);
        m_pProgram = std::make_unique<Application>();
        ASSERT_TRUE(m_pProgram->Start({}));
        Pass(2);
    }

    void End()
    {
        if (!m_pProgram)
            return;
        m_pProgram.reset();
        Platform::Stop();
    }

    // False once the program has ended.
    bool Pass(int count = 1)
    {
        while (count-- > 0)
            if (!m_pProgram->RunPass())
                return false;
        return true;
    }

    // What is clicked while a message box waits must be there before the pass that opens it.
    static void PostClick(int x, int y, uint32_t inMilliseconds = 0)
    {
        const uint32_t time = inMilliseconds == 0 ? 0 : Platform::Milliseconds() + inMilliseconds;
        const uint32_t later = time == 0 ? 0 : time + 20;
        Platform::PostEvent({.kind = Platform::EventKind::MouseMoved, .time = time, .x = x, .y = y});
        Platform::PostEvent({.kind = Platform::EventKind::ButtonDown, .time = time, .x = x, .y = y});
        Platform::PostEvent({.kind = Platform::EventKind::ButtonUp, .time = later, .x = x, .y = y});
    }

    // The middle of a widget of the page that shows.
    void Click(std::string_view name)
    {
        ASSERT_NE(g_lpFrontEnd, nullptr) << "no front end to click " << name;
        const Widget* widget = g_lpFrontEnd->FindWidget(name);
        ASSERT_NE(widget, nullptr) << "no " << name << " on this page";
        const Place middle = widget->m_Hit.Middle();
        PostClick(middle.x, middle.y);
        Pass(2);
    }

    void Type(std::string_view text)
    {
        for (const char character : text)
        {
            Platform::PostEvent(
                {.kind = Platform::EventKind::Character, .character = static_cast<uint8_t>(character)});
            Pass();
        }
    }

    std::filesystem::path Player(std::string_view path) const { return m_Folder / "player" / path; }

    std::filesystem::path m_Folder;
    std::unique_ptr<Application> m_pProgram;

private:
    // The least that the program runs with: making all pictures and sounds would take longer than the trips.
    static void AddTestContents(DataSet& data)
    {
        AddFonts(data);
        data.AddLooseFile("data/sfx/log.dat", std::vector<uint8_t>(2)); // silence
    }
};
