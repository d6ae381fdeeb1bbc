#pragma once

#include <string>

// The thin layer between the game and the operating system. Nothing outside this folder includes a header of
// the window, sound or decoding libraries.
namespace Platform
{

struct StartOptions
{
    std::string dataFolder;   // where the game's data files are; only read
    std::string playerFolder; // where everything that the game writes lies; empty: the user's usual place
    bool headless = false;    // a picture in memory, scripted input, silent audio and a clock that jumps
    // Headless, the clock may run instead, so many times faster than the real one. Only then are there other
    // machines.
    unsigned clockSpeed = 0;
};

enum class StartResult
{
    Ready,
    PlayerFolderInUse, // another copy runs on the same player's folder; nothing was touched
    Failed,            // a folder cannot be written; the player has been told
};

// Takes the player's folder, makes the private temporary folder and loads the settings. Windows and sound
// are opened on request.
StartResult Start(const StartOptions& options);

// Closes window and sound, removes the temporary folder and gives the player's folder back.
void Stop();

bool IsHeadless();

// Absolute, without a separator at the end.
const std::string& DataFolder();
const std::string& PlayerFolder();
const std::string& TemporaryFolder(); // mode 0700, one for each running copy

// Shows a text that the player must see and waits until it is closed; a headless program logs it.
void ShowMessageBox(const std::string& title, const std::string& text);

// Physical memory in bytes and the rate of the processor's cycle counter, measured over a few milliseconds.
unsigned long long PhysicalMemory();
unsigned ProcessorMegahertz();

} // namespace Platform
