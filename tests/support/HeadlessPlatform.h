#pragma once

#include "platform/Clock.h"
#include "platform/Platform.h"
#include "platform/Window.h"
#include "support/SampleDataFolder.h"

#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <span>
#include <string>
#include <string_view>

// A test on the headless platform with an empty data folder and an empty player's folder of its own.
class HeadlessPlatform : public testing::Test
{
protected:
    HeadlessPlatform()
    {
        std::string name = (std::filesystem::temp_directory_path() / "drevanox-test-XXXXXX").string();
        m_Folder = mkdtemp(name.data());
        std::filesystem::create_directory(m_Folder / "data");
        EXPECT_EQ(Platform::Start(Options()), Platform::StartResult::Ready);
    }

    ~HeadlessPlatform() override
    {
        Platform::Stop();
        std::filesystem::remove_all(m_Folder);
    }

    Platform::StartOptions Options() const
    {
        return {(m_Folder / "data").string(), (m_Folder / "player").string(), true, m_nClockSpeed};
    }

    // Puts a file straight on the disk, below the folder that holds "data" and "player".
    void PutFile(std::string_view path, std::string_view content) const
    {
        const std::filesystem::path file = m_Folder / path;
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file, std::ios::binary) << content;
    }
    void PutFile(std::string_view path, std::span<const uint8_t> bytes) const
    {
        PutFile(path, std::string_view(reinterpret_cast<const char*>(bytes.data()), bytes.size()));
    }

    // By the clock, for a message box may wait inside a pass.
    static void PostClick(int x, int y, uint32_t inMilliseconds = 0)
    {
        const uint32_t time = Platform::Milliseconds() + inMilliseconds;
        Platform::PostEvent({.kind = Platform::EventKind::MouseMoved, .time = time, .x = x, .y = y});
        Platform::PostEvent({.kind = Platform::EventKind::ButtonDown, .time = time, .x = x, .y = y});
        Platform::PostEvent({.kind = Platform::EventKind::ButtonUp, .time = time + 20, .x = x, .y = y});
    }

    // Fills the data folder with the whole sample data set.
    void LinkSampleData() const
    {
        const std::filesystem::path made = std::filesystem::path(SampleDataFolder()) / "data";
        ASSERT_TRUE(std::filesystem::exists(made)) << "ctest -R SampleData makes it";
        std::filesystem::create_directory_symlink(made, m_Folder / "data" / "data");
    }

    std::filesystem::path m_Folder;
    unsigned m_nClockSpeed = 0; // from the next start on
};
