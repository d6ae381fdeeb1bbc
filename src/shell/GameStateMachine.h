#pragma once

#include "shell/Screens.h"

#include <cstdint>

class SessionLink;
struct SessionPlayer;

// The flow of the whole program: the state word g_nGameState says which screen runs, and a screen's result
// which state comes next. A state's screen lives as long as the state; only a mission outlives its menu, and
// a debriefing the experience screen.
class CGameStateMachine
{
public:
    CGameStateMachine(const ScreenFactories& make, SessionLink& session);

    // One pass, at least 50 ms long. Nothing runs after the pass that ended in STATE_QUIT.
    void GameStateTick();
    bool HasEnded() const { return m_bEnded; }

private:
    void RunState();
    void RunStartUp();
    void RunFrontEnd();
    void BuildHq();
    void RunHq();
    void RunBriefing();
    void StartMission();
    void RunMission();
    void RunInGameMenu();
    void RunDebriefing();
    void RunExperience();
    void WaitForReadyPlayers();
    void WaitForLaunch();
    void WaitForSquads();
    void WaitForGameState();
    void Quit();

    void ChangeState(int32_t state); // and ends what does not belong to the new one
    void EnterFrontEnd();
    void EnterHq();
    bool ReturnToFrontEnd(int32_t result);
    void Launch();
    // The next place of the campaign's state; some have no briefing. False when the mission was refused.
    bool EnterLevel(bool briefing);
    void EnterWatchedLevel();
    void ResumeMission();
    void RefuseMission();
    void SkipMission();
    void LeaveInGameMenu();
    void EndMission(bool regularly);
    void EndCampaign(bool won);
    void EndWatchedReplay();
    void ReturnFromReplay();
    void OpenDebriefing(bool skinAdvanced);
    void GoHome();
    bool HaveAll(bool (*isAwaited)(const SessionPlayer&));

    const ScreenFactories m_Make;
    SessionLink& m_Session;

    ArenaPtr<Screen> m_pFrontEnd;
    ArenaPtr<Screen> m_pHq;
    ArenaPtr<MissionLevel> m_pLevel;
    ArenaPtr<MissionScreen> m_pMission;
    ArenaPtr<Screen> m_pInGameMenu;
    ArenaPtr<Screen> m_pBriefing; // or debriefing
    ArenaPtr<Screen> m_pExperience;

    bool m_bEnded = false;

    // Of the wait for the host's state after a mission.
    uint32_t m_nWaitStart = 0;
    uint32_t m_nRequests = 0;
    bool m_bSkinAdvances = false;
    bool m_bCampaignEnds = false; // with the mission that several players are through with
};
