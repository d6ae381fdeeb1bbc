#pragma once

#include "frontend/BriefingResults.h"
#include "interface/InGameMenu.h"
#include "services/Memory.h"
#include "strategic/HqResult.h"

#include <cstdint>
#include <functional>

// What the state machine asks of the game's screens. Each runs one pass at a time and answers with one of its
// results; 0 stays.

enum MissionResult : int32_t
{
    PLAY_GOES_ON = 0,
    PLAY_OVER = 1,
    PLAY_NEXT_LOCATION = 2, // its kind is in the campaign's state
    PLAY_TO_MENU = 3,
    PLAY_OVER_AT_ONCE = 4, // without the looks advancing or a film
    PLAY_ABANDONED = 5,    // or the end of a watched replay
    PLAY_STUCK = 6,        // its next zone or place cannot be made
};
// Any screen: the title page, at once.
constexpr int32_t SCREEN_TO_TITLE = -1;

class Screen
{
public:
    virtual ~Screen() = default;
    virtual int32_t Run() = 0;
    // The program ends while this screen shows.
    virtual void Quit() {}
};

// The location with all that lives in it, and its sounds.
class MissionScreen : public Screen
{
public:
    // From the in-game menu: the mission ends by a command, on the same turn on every machine.
    virtual void PostEnd(int32_t choice) = 0;
    // What the campaign keeps of the mission. Called before it is freed, but not for an abandoned one.
    virtual void FinishMission() = 0;
    // True when a watched replay stood still in this pass: there is no turn to count.
    virtual bool IsReplayPaused() const { return false; }
};

class MissionLevel
{
public:
    virtual ~MissionLevel() = default;
    // With a briefing, the level also writes the text of the briefing screen that is open. False when there
    // is no such place.
    virtual bool Load(int32_t locationKind, bool briefing) = 0;
};

// How each part of the game is made. Skins are the interface's looks: 0 normal, 1 trans, 2 brood.
struct ScreenFactories
{
    std::function<ArenaPtr<Screen>()> frontEnd;
    std::function<ArenaPtr<Screen>(int32_t skin)> hq;
    std::function<ArenaPtr<Screen>(int32_t skin)> briefing;
    std::function<ArenaPtr<Screen>(int32_t skin, bool skinAdvanced)> debriefing;
    std::function<ArenaPtr<Screen>(int32_t skin)> experience;
    std::function<ArenaPtr<Screen>(int32_t skin)> inGameMenu;
    std::function<ArenaPtr<MissionLevel>()> level;
    std::function<ArenaPtr<MissionScreen>()> mission; // null when the place cannot be entered
    std::function<void()> stepStrategicClock;
};
