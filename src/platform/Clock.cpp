/*
 * Gives the program its millisecond time, from the system's boot clock or, headless without a
 * speed, from a counter that AdvanceHeadlessClock moves. Sleep waits by whichever is in force and
 * then lets the silent audio catch up.
 */
#include "platform/Clock.h"

#include "platform/Internal.h"
#include "platform/Platform.h"

#include <chrono>
#include <ctime>
#include <thread>

namespace Platform
{
namespace
{

uint32_t g_HeadlessTime = 0;
unsigned g_HeadlessSpeed = 0; // 0: it jumps

// It goes on while the computer sleeps, for friends in a session don't wait.
uint64_t RealMicroseconds()
{
    timespec now = {};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<uint64_t>(now.tv_sec) * 1'000'000 + static_cast<uint64_t>(now.tv_nsec) / 1000;
}

} // namespace

uint32_t Milliseconds()
{
    if (!HasRunningClock())
        return g_HeadlessTime;
    // Multiplied before it is divided, to keep fractions: at speed 10, 1500 real microseconds are
    // 15 ms. The cast makes it wrap at 2^32 ms.
    return static_cast<uint32_t>(RealMicroseconds() * (IsHeadless() ? g_HeadlessSpeed : 1) / 1000);
}

void AdvanceHeadlessClock(uint32_t milliseconds)
{
    // With a speed only real time moves the clock: 100 ms at speed 10 sleep for 10000
    // microseconds.
    if (g_HeadlessSpeed == 0)
        g_HeadlessTime += milliseconds;
    else
        std::this_thread::sleep_for(
            std::chrono::microseconds(uint64_t{milliseconds} * 1000 / g_HeadlessSpeed));
}

void SetHeadlessClock(unsigned speed)
{
    g_HeadlessSpeed = speed;
}

bool HasRunningClock()
{
    return !IsHeadless() || g_HeadlessSpeed > 0;
}

void Sleep(uint32_t milliseconds)
{
    if (IsHeadless())
        AdvanceHeadlessClock(milliseconds);
    else
        std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
    ServeSilentAudio();
}

LocalDate Today()
{
    const std::time_t now = std::time(nullptr);
    std::tm local = {};
    localtime_r(&now, &local);
    return {local.tm_year + 1900, local.tm_mon + 1, local.tm_mday, local.tm_hour, local.tm_min, local.tm_sec};
}

} // namespace Platform
