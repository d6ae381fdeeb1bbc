/*
 * Takes the state machine from a chosen mission into the running one. Launch and WaitForLaunch
 * prepare input, screen and random numbers, then EnterLevel makes the level, opens a briefing
 * where there is one and loads the place. StartMission makes the mission itself later. Failures of
 * both steps end in RefuseMission, which begins a resumed mission anew or leads back out.
 * g_bResumePending decides between the two, so the moment at which it is cleared matters.
 */
#include "shell/GameStateMachine.h"

#include "campaign/GameState.h"
#include "campaign/MissionSetUp.h"
#include "campaign/RecordedMission.h"
#include "devices/DirectInput.h"
#include "frontend/BriefingText.h"
#include "mission/level/ZoneFile.h"
#include "mission/location/MissionSave.h"
#include "network/Network.h"
#include "platform/Keys.h"
#include "platform/Platform.h"
#include "services/GameFlags.h"
#include "services/Random.h"
#include "shell/DebugMission.h"
#include "shell/ScreenChange.h"
#include "shell/SessionLink.h"

#include <algorithm>
#include <array>
#include <string>

// From the headquarters into a mission: every way leads through EnterLevel.

void CGameStateMachine::Launch()
{
    const int32_t gameType = m_Session.GetGameType();
    g_bTraining = gameType == GAME_TRAINING;
    // Such a game does not enter a level here: WaitForLaunch does so once the session has
    // launched.
    if (!IsSquadGame(gameType))
    {
        ChangeState(STATE_MP_LAUNCH_WAIT);
        ResetInputFlags(false);
        return;
    }
    CGameState& game = *g_lpGameState;
    if (game.m_nLocationKind == -1)
        return; // nothing was chosen: the HQ goes on

    const bool watched = g_nReplayMode != 0;
    ResetInputFlags(false);
    if (!watched)
        ClearScreen();
    // A debug choice takes precedence, and the game's random sequence is then not seeded here.
    if (g_DebugChoice.mission)
        ApplyDebugMissionChoice();
    else if (IsCampaignGame(gameType))
        SeedGameRand(g_LaunchRecord.seed); // a replay finds the same maps
    // A resumed mission turns off before the ship's texts are cleared below.
    if (g_bResumePending)
    {
        ResumeMission();
        return;
    }
    if (game.m_nMission == MISSION_SHIP)
    {
        // Whoever gets there by the mission before still has its texts for the report.
        game.m_szTextA = "\r";
        game.m_szTextB.clear();
    }
    if (watched && gameType != GAME_TRAINING)
        EnterWatchedLevel();
    else
        EnterLevel(true);
}

// Nobody reads a briefing twice.
void CGameStateMachine::ResumeMission()
{
    const MissionPart& part = ResumedMission();
    // On the way to the next place, the place must be set before EnterLevel reads its kind. From
    // there it is an ordinary entry that may have a briefing.
    const bool isOnItsWay = part.moment == MissionPart::Moment::NextPlace;
    if (isOnItsWay && !GoOnToPlace(part))
    {
        RefuseMission();
        return;
    }
    // Cleared only after GoOnToPlace has succeeded. A failure above still finds the flag set and
    // can begin the mission anew, while a failure in EnterLevel below is reported and leads out.
    if (isOnItsWay)
        g_bResumePending = false;
    // EnterLevel has already called RefuseMission, which may even have launched again, so nothing
    // more may be done here.
    if (!EnterLevel(isOnItsWay))
        return;
    // This way opened no briefing, so the reset that goes with one is made up for before the part
    // is put back.
    if (part.moment == MissionPart::Moment::Start)
    {
        ClearMissionOutcome();
        part.PutBack();
    }
    if (!isOnItsWay)
        WriteReadBriefing();
}

void CGameStateMachine::WaitForLaunch()
{
    if (ReturnToFrontEnd(0))
        return;
    if (!m_Session.HasLaunched())
    {
        // The answer is ignored, since only the session's launch ends the wait.
        HaveAll([](const SessionPlayer& player) { return !player.isReady; }); // names them
        return;
    }
    const bool watched = g_nReplayMode != 0;
    if (!watched)
        ClearScreen();
    if (g_DebugChoice.mission)
        ApplyDebugMissionChoice();
    EnterLevel(!watched);
}

// Several players go down into a nest together and don't stop to read.
static bool HasBriefing(int32_t mission, bool isSession)
{
    // A hive has a briefing for a single player but none in a session; the ship has none for
    // anybody.
    constexpr std::array TOGETHER = {MISSION_HIVE, MISSION_PORTAL_HIVE, MISSION_PLAGUE_HIVE, MISSION_MIND};
    return mission != MISSION_SHIP && !(isSession && std::ranges::find(TOGETHER, mission) != TOGETHER.end());
}

// On false, RefuseMission has already run and may have changed the state, so callers must stop
// there.
bool CGameStateMachine::EnterLevel(bool briefing)
{
    ChangeState(STATE_START_MISSION);
    // Freed first, because a plain assignment would build the new level while the old one still
    // exists.
    m_pLevel.reset();
    m_pLevel = m_Make.level();
    const CGameState& game = *g_lpGameState;
    briefing = briefing && HasBriefing(game.m_nMission, m_Session.IsOpen());
    if (briefing)
    {
        ChangeState(STATE_VIEW_BRIEFING_TEXT);
        m_pBriefing.reset();
        // Lasts to the end of this block, so it covers only the making of the briefing.
        const GameRandScope keepSequence;
        m_pBriefing = m_Make.briefing(game.m_nMissionSkin);
    }
    if (m_Session.IsOpen())
        SeedSharedPlace();
    // The briefing has to be open by now, as Load writes its text into it. The flag is already
    // narrowed to places that have one.
    const bool isThere = m_pLevel->Load(game.m_nLocationKind, briefing);
    if (!isThere)
        RefuseMission();
    return isThere;
}

// Without the briefing, but with what it does where there is one.
void CGameStateMachine::EnterWatchedLevel()
{
    if (EnterLevel(false) && HasBriefing(g_lpGameState->m_nMission, false))
        ClearMissionOutcome();
}

// It cannot start or go on, through no fault of the squad. Whoever has closed the window meanwhile is not
// told why.
void CGameStateMachine::RefuseMission()
{
    ClearPlaylist();
    const bool isDiskFull = TakeZoneWriteFailure();
    // Beginning anew would not help against a full disk, so that case goes on to the message.
    if (g_bResumePending && !isDiskFull && !Platform::QuitRequested())
    {
        g_lpNetwork->RunMessageBox(MISSION_BEGINS_ANEW, BOX_TICK);
        RestartMission();
        Launch();
        return;
    }
    g_bResumePending = false;
    const std::string reason =
        isDiskFull ? "Drevanox cannot write to " + Platform::TemporaryFolder() + "\rIs the disk full?"
        : g_lpGameState->IsTeamGame()
            ? "The map " + g_lpGameState->m_szMapFile + " is missing or damaged, or lacks a start for a team."
            : "A map of the place is missing or damaged.";
    // StartMission has already replaced m_pMission with null when entering failed, so the text
    // then speaks of a mission that cannot start. A mission still held means that the squad was
    // under way.
    const std::string effect = m_pMission ? "The squad cannot go on. What was saved last is unchanged.\r"
                                          : "This mission cannot start.\r";
    if (!Platform::QuitRequested())
        g_lpNetwork->RunMessageBox(effect + reason, BOX_TICK);
    if (g_nReplayMode != 0)
        EndWatchedReplay();
    else
        ReturnToFrontEnd(SCREEN_TO_TITLE);
}

// For testers who are after what follows.
void CGameStateMachine::SkipMission()
{
    const CDirectInput& input = *g_pDirectInput;
    // Either shift key turns the skipped mission into a lost one.
    const bool lost = input.IsKeyHeld(SCAN_LEFT_SHIFT) || input.IsKeyHeld(SCAN_RIGHT_SHIFT);
    SkipToOutcome(!lost);
    EndMission(true);
}

void CGameStateMachine::StartMission()
{
    m_pMission = m_Make.mission();
    if (!m_pMission)
    {
        RefuseMission();
        return;
    }
    ChangeState(STATE_MISSION);
    g_bAbortToHQ = false;
    ResetInputFlags(true);
    g_pDirectInput->ClearMouseButtons();
}
