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

} // namespace

uint32_t Milliseconds()
{
    if (IsHeadless())
        return g_HeadlessTime;
    using namespace std::chrono;
    return static_cast<uint32_t>(duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count());
}

void AdvanceHeadlessClock(uint32_t milliseconds)
{
    g_HeadlessTime += milliseconds;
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
