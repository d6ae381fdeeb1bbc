#pragma once

#include "Contents.h"
#include "DataSet.h"
#include "display/DirectDraw.h"
#include "frontend/FrontEnd.h"
#include "mission/location/Location.h"
#include "platform/Clock.h"
#include "platform/Window.h"
#include "services/Random.h"
#include "shell/Application.h"
#include "support/HeadlessPlatform.h"

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// A trip through the real program: it runs as in a player's window, but the window is a picture in memory,
// the clock jumps and the player is the test.
class Journey : public HeadlessPlatform
{
protected:
    enum class Contents
    {
        Least, // that the program runs with: making all pictures and sounds would take longer than the trips
        SampleData,
    };
    explicit Journey(Contents contents = Contents::Least)
    {
        if (contents == Contents::SampleData)
        {
            LinkSampleData();
            HideFilms("player");
        }
        else
        {
            DataSet data;
            AddFonts(data);
            AddMessages(data);
            data.AddLooseFile("data/sfx/log.dat", std::vector<uint8_t>(2)); // silence
            std::string error;
            EXPECT_TRUE(data.WriteTo(Platform::DataFolder(), error)) << error;
        }
    }
    void SetUp() override { StartProgram(); }

    // They would take longer than the trips.
    void HideFilms(const std::string& playerFolder)
    {
        for (const char* film : {"logosinto", "mix_win", "mix_losegame"})
            PutFile(playerFolder + "/data/FMV/" + film + ".smk", "no film");
    }

    // Between the two the player's folder stays as it is.
    void End()
    {
        m_pProgram.reset();
        Platform::Stop();
    }
    void Start()
    {
        ASSERT_EQ(Platform::Start(Options()), Platform::StartResult::Ready);
        StartProgram();
    }

    // False once the program has ended.
    bool Pass(int count = 1)
    {
        while (count-- > 0)
            if (!m_pProgram->RunPass())
                return false;
        return true;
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

    // The buttons of a message box, by their distance from its middle.
    enum class Answer
    {
        Tick = -20,
        Alone = 0,
        Cross = 4,
    };
    // Where a box has its buttons depends on its text: these clicks go down their column.
    static constexpr int ANSWER_CLICKS = 15;
    static void PostAnswerClick(Answer answer, int click, uint32_t inMilliseconds = 0)
    {
        const int middleX = g_lpDirectDraw->GetWidth() / 2;
        const int middleY = g_lpDirectDraw->GetHeight() / 2;
        PostClick(middleX + static_cast<int>(answer), middleY + click * 8, inMilliseconds);
    }
    static void PostAnswer(Answer answer, uint32_t inMilliseconds)
    {
        for (int click = 0; click < ANSWER_CLICKS; click++)
            PostAnswerClick(answer, click, inMilliseconds + click * 100);
    }

    struct Stop
    {
        const char* name;
        std::function<void()> go; // from the title page
    };
    void CloseWindowAt(const std::vector<Stop>& stops)
    {
        for (const Stop& stop : stops)
        {
            SCOPED_TRACE(stop.name);
            stop.go();
            // Late enough to fall into a message box that opens meanwhile.
            Platform::PostEvent(
                {.kind = Platform::EventKind::CloseRequest, .time = Platform::Milliseconds() + 3000});
            EXPECT_FALSE(Pass(200));
            EXPECT_EQ(g_lpFrontEnd, nullptr);
            EXPECT_EQ(g_lpLocation, nullptr);
            End();
            Start();
        }
    }

    std::filesystem::path Player(std::string_view path) const { return m_Folder / "player" / path; }

    std::unique_ptr<Application> m_pProgram;

private:
    // Waits for the title page.
    void StartProgram()
    {
        m_pProgram = std::make_unique<Application>();
        ASSERT_TRUE(m_pProgram->Start({}));
        // The same trip in each run. --gtest_random_seed=N makes another one.
        SeedGameRand(GTEST_FLAG_GET(random_seed));
        SeedCosmeticRand(GTEST_FLAG_GET(random_seed));
        Pass(2);
    }
};
