#pragma once

#include <array>
#include <cstdint>

// Program-wide words that many folders read. Each is set only where its comment says.

enum GameState : int32_t
{
    GAME_STATE_HQ = 0,
    GAME_STATE_IN_GAME_MENU = 9,
};

extern int32_t g_nGameState;    // the state machine
extern uint32_t g_nTickCounter; // the turn counter: CountPass, and 0 at every mission's start
extern bool g_bSuppressDrawing; // set while turns run that nobody is to see
extern int32_t g_nReplayMode;   // not 0 while a replay is watched
extern bool g_bAbortToHQ;
extern bool g_bStrategicClockStopped;
extern int32_t g_nFramesToRedraw;
extern bool g_bApplicationActive; // window events: false while another window has the keyboard
extern bool g_bPaused;
extern bool g_bFrozen;
extern bool g_bFirstFrame;
extern bool g_bMonstersEnabled;

// The detail options, as the options page, the benchmark and the in-game menu set them.
struct DetailOptions
{
    bool translucent = true;
    bool dynamicLights = true;
    bool shadows = true;
    bool playfield = true;
    bool particles = true;
    bool explosionTrails = true;
    bool animatedLights = true;
    bool halfSizeSprites = false;
};
extern DetailOptions g_DetailOptions;
