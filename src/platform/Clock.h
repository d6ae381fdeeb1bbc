#pragma once

#include <cstdint>

namespace Platform
{

// One millisecond clock for the whole program. It wraps: compare differences, never two readings.
uint32_t Milliseconds();

// Waits; headless, the clock jumps forward instead.
void Sleep(uint32_t milliseconds);

// Waits until an event can be taken, a quit request is set or the time is over.
void WaitForEvent(uint32_t limit);

struct LocalDate
{
    int year = 0;  // 2026
    int month = 0; // 1 to 12
    int day = 0;
    int hour = 0;
    int minute = 0;
    int second = 0;
};
LocalDate Today();

} // namespace Platform
