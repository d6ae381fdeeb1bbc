#pragma once

#include <cstdint>

// A pass of the game lasts at least 50 ms.
constexpr uint32_t PASS_MILLISECONDS = 50;

// Pumps and sleeps until the pass has lasted its time; leaves at once on a quit request.
void WaitForNextPass();
// The same for a longer time, in which nothing changes.
void WaitPumping(uint32_t milliseconds);
// Advances the turn counter, except in the in-game menu and while a watched replay is paused.
void CountPass(bool replayPaused = false);
uint32_t GetPassRate();

// The event pump runs no game code. What must go on during every load and every wait (input queues, the
// loading bar, music, sockets) registers here and is called in order of registration.
using PumpStep = void (*)();
void AddPumpStep(PumpStep step);
void RemovePumpStep(PumpStep step);
void PumpEvents();
