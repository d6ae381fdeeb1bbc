#pragma once

#include <array>
#include <cstdint>

// Program-wide words that many folders read. Each is set only where its comment says.

enum GameState : int32_t
{
    STATE_HQ = 0,
    STATE_START_UP = 1,
    STATE_BUILD_HQ = 3,
    STATE_IDLE = 4,
    STATE_START_MISSION = 5,
    STATE_VIEW_BRIEFING_TEXT = 6,
    STATE_MISSION = 7,
    STATE_DEBRIEFING = 8,
    STATE_INGAME_MENU = 9,
    STATE_EXPERIENCE = 10,
    STATE_QUIT = 12,
    STATE_FRONT_END = 13,
    STATE_MP_READY_WAIT = 14,
    STATE_MP_LAUNCH_WAIT = 15,
    STATE_MP_SQUAD_WAIT = 17,
    STATE_MP_END_WAIT = 18,
};

extern int32_t g_nGameState;    // the state machine
extern uint32_t g_nTickCounter; // the turn counter: CountPass, and 0 at every mission's start
extern bool g_bSuppressDrawing; // set while turns run that nobody is to see

enum ReplayMode : int32_t
{
    REPLAY_NONE = 0,
    // Where a watched replay leads back to.
    REPLAY_TO_DEBRIEFING = 1,
    REPLAY_TO_HQ = 2,
    REPLAY_TO_FRONT_END = 3,
};
extern int32_t g_nReplayMode; // not 0 while a replay is watched

extern bool g_bAbortToHQ;
extern bool g_bStrategicClockStopped;
extern bool g_bApplicationActive; // from the window events; false while another window has the keyboard
extern bool g_bTraining;          // the mission explains how it is played; the state machine
extern bool g_bPaused;
extern bool g_bFrozen;
extern bool g_bMonstersEnabled;
extern bool g_bDebugKeys; // from "DebugKeys" of the settings: keys and a page for testers

// How walls show what is behind them: 0 hides it, 1 and 2 let the colour of a sprite's own mode through,
// dithered or solid. Every mission starts with 2.
constexpr int32_t SEE_THROUGH_MODES = 3;
extern int32_t g_nSeeThroughMode;
extern bool g_bNamesShown; // beside the soldiers of a mission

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

// The player's other options. Those of keyboard, mouse and sound lie with their devices.
struct GameOptions
{
    bool keepReplays = true;
    bool interfaceSpeech = true;
    bool forceFeedback = true; // for mice that push back, of which none is supported yet
    bool pauseMode = true;     // a pause may last for ever; else it uses up an allowance
};
extern GameOptions g_GameOptions;

// What a tester asks for on the hidden page, for the missions from then on.
struct DebugChoice
{
    bool mission = false;     // the next launch plays the five choices below
    int32_t locationKind = 7; // midtown streets, which the sample city has
    int32_t map = 0;          // counted from 0; in a place of several zones the one to start in
    int32_t missionNumber = 0;
    int32_t specialCondition = 0;
    int32_t campaignStage = 0;

    bool creatures = false;                  // these counts take the place of the mission's own creatures
    std::array<int32_t, 6> creatureCounts{}; // Faithful, Initiate, Satyr, Titan, Spawn, Kindred

    // Whether creatures are deployed at all is g_bMonstersEnabled.
    bool freeCamera = false;
    bool squadUnhurt = false;
    bool endlessAmmunition = false;
    bool strongBlasts = false;
    bool skipMissions = false; // won at once, or lost with Shift held
};
extern DebugChoice g_DebugChoice;
