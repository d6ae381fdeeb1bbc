#pragma once

#include "platform/Window.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// What the files of this folder share; nobody else includes it.
namespace Platform
{

// Settings
void LoadSettings();
void ForgetSettings();

// Events. Everything that arrives passes here: it keeps the pointer inside its bounds and notes a close
// request.
void QueueEvent(Event event);
void ForgetEvents();

// Without a device the mixer must still hear time pass.
void ServeSilentAudio();
void LoseAudioDevice(uint32_t device);

// The clock of a headless program moves only by this, unless it has a speed: then this waits.
void AdvanceHeadlessClock(uint32_t milliseconds);
void SetHeadlessClock(unsigned speed);
bool HasRunningClock();

// The window of the window system; none of this is called headless.
bool OpenSystemWindow(const std::string& title, int width, int height);
void CloseSystemWindow();
void SystemPictureSizeChanged();
void PumpSystemEvents();
void WaitForSystemEvent(uint32_t limit);
void ShowPicture(const PresentedPicture& picture);
void SystemPointerChanged();
void MoveSystemPointer(int x, int y);

struct PointerBounds
{
    int left = 0;
    int top = 0;
    int right = 0;
    int bottom = 0;
};
void ConfineSystemPointer(const PointerBounds& bounds);

// The game's texts are Windows-1252, the system's UTF-8.
std::string ToUtf8(std::string_view text);
// The one character that the text consists of, if Windows-1252 has it.
std::optional<uint8_t> FromUtf8Character(std::string_view text);

} // namespace Platform
