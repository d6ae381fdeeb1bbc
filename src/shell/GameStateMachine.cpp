/*
 * Runs the program as a set of states, one step a pass. GameStateTick takes the input, lets
 * RunState call the handler for g_nGameState, then waits for the next pass, steps the strategic
 * clock and serves the session. A handler runs its screen once and acts on the number it returns.
 * ChangeState destroys the screens that the new state does not keep, and the Enter and Open
 * methods then make the new ones. As the screen just run may be destroyed this way, a handler
 * changes state after Run has returned and does not use that screen again.
 */
#include "shell/GameStateMachine.h"

#include "campaign/CampaignStart.h"
#include "campaign/GameState.h"
#include "campaign/NewsEvents.h"
#include "campaign/RecordedMission.h"
#include "campaign/Settlement.h"
#include "devices/DirectInput.h"
#include "devices/SmackerPlayer.h"
#include "display/DirectDraw.h"
#include "frontend/FrontEnd.h"
#include "network/Network.h"
#include "platform/Clock.h"
#include "platform/Platform.h"
#include "services/CommandLineFile.h"
#include "services/GameFlags.h"
#include "services/Pacing.h"
#include "services/Report.h"
#include "shell/PassInput.h"
#include "shell/ScreenChange.h"
#include "shell/SessionLink.h"

#include <algorithm>
#include <initializer_list>
#include <utility>

namespace
{

constexpr uint32_t BRIEFING_PAUSE = 500;

void ReleaseMouse()
{
    // The limits are inclusive: a screen 640 wide gives 0 to 639.
    g_pDirectInput->SetMouseLimits(0, 0, g_lpDirectDraw->GetWidth() - 1, g_lpDirectDraw->GetHeight() - 1);
}

// A click that comes meanwhile is one on the map already.
void WaitForMouseButtons()
{
    ReleaseMouse();
    // At least one pass goes by before the buttons are looked at, so their state is fresh. A
    // request to quit ends the wait even with a button held down.
    do
    {
        g_pDirectInput->ProcessMouseEvents();
        WaitForNextPass();
        CountPass();
    } while (g_pDirectInput->GetMouseButtons() != 0 && !Platform::QuitRequested());
}

void ReportResult(int32_t result)
{
    // 0 means that the screen is still at work. Anything else got here because its handler knows
    // no such result.
    if (result != 0)
        ReportError("Incorrect Result ( %d ) returned in STATE_VIEW_BRIEFING_TEXT ", result);
}

} // namespace

CGameStateMachine::CGameStateMachine(const ScreenFactories& make, SessionLink& session)
    : m_Make(make), m_Session(session)
{
    g_nGameState = STATE_START_UP;
}

static void SendTypedWords()
{
    ChatMessage message;
    // Sends all that was typed since the last pass. Request 1 goes to everyone and any other to
    // the team; a ready-made phrase travels as its number instead of its text.
    while (g_pDirectInput->TakeChatMessage(message))
    {
        const bool isForAll = message.request == 1;
        if (message.phrase != NO_PHRASE)
            g_lpNetwork->SayPhrase(isForAll ? CHAT_CODED_ALL : CHAT_CODED_TEAM, message.phrase);
        else
            g_lpNetwork->SendChatText(isForAll ? CHAT_ALL : CHAT_TEAM, message.text);
    }
}

void CGameStateMachine::GameStateTick()
{
    // A quit request waits for the border between two passes, so that no running code loses its objects.
    if (Platform::QuitRequested())
        g_nGameState = STATE_QUIT;
    // Nothing else of the pass runs here: Quit destroys the screens, and HasEnded then stops the
    // main loop.
    if (g_nGameState == STATE_QUIT)
    {
        Quit();
        return;
    }
    // Nobody waits for another player's film, and training has none.
    const int32_t gameType = m_Session.GetGameType();
    // Set anew on each pass and before the handler runs, because the player can join or leave a
    // session between two passes.
    g_bMoviesAllowed = !m_Session.IsOpen() && gameType != GAME_BY_EMAIL && gameType != GAME_TRAINING;
    g_pDirectInput->m_bInSession = m_Session.IsOpen(); // nobody else listens to a chat
    TakeInput();
    RunState();
    if (g_nGameState == STATE_QUIT || Platform::QuitRequested())
        return; // the next pass is the last

    // Handled after RunState, when the mission's own code has returned, because the change of
    // state destroys the mission. Its recording is ended while it still exists.
    if (g_bAbortToHQ)
    {
        g_bAbortToHQ = false;
        EndRecordedMission(false);
        ClearPlaylist();
        ChangeState(STATE_BUILD_HQ); // where the checkpoint is put back
    }
    g_bSuppressDrawing = false;
    WaitForNextPass();
    // The first switch of RunState decided this for the state in which the pass began, even if the
    // handler has changed it since.
    if (!g_bStrategicClockStopped && m_Make.stepStrategicClock)
        m_Make.stepStrategicClock();
    if (m_Session.IsOpen())
    {
        SendTypedWords();
        m_Session.ReceiveMessages();
    }
    // A paused replay still takes its passes, but CountPass is told of the pause.
    CountPass(m_pMission && m_pMission->IsReplayPaused());
}

void CGameStateMachine::RunState()
{
    // While players wait for each other, the clock goes on as it did before.
    switch (g_nGameState)
    {
    case STATE_HQ:
    case STATE_VIEW_BRIEFING_TEXT:
        g_bStrategicClockStopped = false;
        break;
    case STATE_MP_READY_WAIT:
    case STATE_MP_LAUNCH_WAIT:
    case STATE_MP_SQUAD_WAIT:
    case STATE_MP_END_WAIT:
        break;
    default:
        g_bStrategicClockStopped = true;
    }

    switch (g_nGameState)
    {
    case STATE_HQ:
        return RunHq();
    case STATE_START_UP:
        return RunStartUp();
    case STATE_BUILD_HQ:
        return BuildHq();
    case STATE_IDLE:
        return;
    case STATE_START_MISSION:
        return StartMission();
    case STATE_VIEW_BRIEFING_TEXT:
        return RunBriefing();
    case STATE_MISSION:
        return RunMission();
    case STATE_DEBRIEFING:
        return RunDebriefing();
    case STATE_INGAME_MENU:
        return RunInGameMenu();
    case STATE_EXPERIENCE:
        return RunExperience();
    case STATE_FRONT_END:
        return RunFrontEnd();
    case STATE_MP_READY_WAIT:
        return WaitForReadyPlayers();
    case STATE_MP_LAUNCH_WAIT:
        return WaitForLaunch();
    case STATE_MP_SQUAD_WAIT:
        return WaitForSquads();
    case STATE_MP_END_WAIT:
        return WaitForGameState();
    default:
        ReportError("Drevanox() tried to execute an illegal state (#%d)", g_nGameState);
    }
}

void CGameStateMachine::ChangeState(int32_t state)
{
    // Destroys an object unless the new state is in its list. From the mission to its menu, for
    // example, the mission and its level survive; from the mission to the debriefing both go.
    const auto keepOnlyIn = [state](auto& object, std::initializer_list<int32_t> states)
    {
        if (std::find(states.begin(), states.end(), state) == states.end())
            object.reset();
    };
    // The order matters where one object may use another: the menu goes before the mission, and
    // the mission before its level.
    keepOnlyIn(m_pInGameMenu, {STATE_INGAME_MENU});
    // One pointer serves both the briefing and the debriefing. It also lives through the
    // experience page, from which the player can go back to the debriefing.
    keepOnlyIn(m_pBriefing, {STATE_VIEW_BRIEFING_TEXT, STATE_DEBRIEFING, STATE_EXPERIENCE});
    keepOnlyIn(m_pExperience, {STATE_DEBRIEFING, STATE_EXPERIENCE});
    keepOnlyIn(m_pMission, {STATE_MISSION, STATE_INGAME_MENU});
    keepOnlyIn(m_pLevel, {STATE_VIEW_BRIEFING_TEXT, STATE_MP_READY_WAIT, STATE_START_MISSION, STATE_MISSION,
                             STATE_INGAME_MENU});
    keepOnlyIn(m_pHq, {STATE_HQ});
    keepOnlyIn(m_pFrontEnd, {STATE_FRONT_END});
    // Set after the old screens are gone, so their destructors still see the old state. Making the
    // new screen is left to the caller.
    g_nGameState = state;
}

void CGameStateMachine::EnterFrontEnd()
{
    if (Platform::QuitRequested())
        return; // it would load all its pictures for nothing
    ChangeState(STATE_FRONT_END);
    // ChangeState keeps a title page that is already there, so a rebuild has to drop the old one
    // here.
    m_pFrontEnd.reset(); // never two at a time
    m_pFrontEnd = m_Make.frontEnd();
    ResetInputFlags(true);
}

void CGameStateMachine::EnterHq()
{
    ChangeState(STATE_HQ);
    // As with the title page, HQ_REBUILD comes here with the state unchanged, and the old
    // headquarters must go before the new ones are made.
    m_pHq.reset();
    ResetInputFlags(m_Session.IsOpen());
    m_pHq = m_Make.hq(g_lpGameState->m_nMissionSkin);
}

// Back to the title page, when the screen asks for it or the session has ended under the player.
bool CGameStateMachine::ReturnToFrontEnd(int32_t result)
{
    // With a result of 0 this asks the session alone. When it returns true the caller's screen may
    // be gone, so the caller has to stop there.
    if (result != SCREEN_TO_TITLE && !m_Session.TakeReturnToFrontEnd())
        return false;
    // The recording is closed as unfinished before EnterFrontEnd destroys the mission.
    if (m_pMission)
        EndRecordedMission(false);
    ClearScreen();
    FadeMusic();
    ClearPlaylist();
    EnterFrontEnd();
    return true;
}

void CGameStateMachine::RunStartUp()
{
    SetScreenMode();
    // Whoever starts with a replay or a file wants to get to it, so the opening films are left
    // out. Quitting during the first also spares the second.
    if (g_nReplayMode == 0 && g_nIntroSkip == NO_FILE)
    {
        PlayFullScreenMovie("data/FMV/logosinto.smk");
        if (!Platform::QuitRequested())
            PlayFullScreenMovie("data/FMV/mix_final2.smk");
    }
    EnterFrontEnd();
}

void CGameStateMachine::RunFrontEnd()
{
    switch (m_pFrontEnd->Run())
    {
    case FRONT_END_QUIT:
        ChangeState(STATE_QUIT);
        break;
    case FRONT_END_CAMPAIGN:
        m_Session.TakeReturnToFrontEnd(); // whoever left one in the menus is not sent back to them
        // The headquarters are built on the next pass, not here.
        ChangeState(STATE_BUILD_HQ);
        ResetInputFlags(false);
        break;
    case FRONT_END_REBUILD:
        EnterFrontEnd();
        break;
    }
}

void CGameStateMachine::BuildHq()
{
    if (g_nReplayMode == 0)
        SetScreenMode();
    EnterHq();
}

void CGameStateMachine::RunHq()
{
    const int32_t result = m_pHq->Run();
    if (ReturnToFrontEnd(result))
        return;
    switch (result)
    {
    case HQ_TO_FRONT_END: // or the replay cannot be watched, and nothing has changed
        // Outside a replay the mode is 0, and ReturnFromReplay then goes to the title page.
        ReturnFromReplay();
        break;
    case HQ_LAUNCH:
        Launch();
        break;
    case HQ_REBUILD:
        EnterHq();
        break;
    case HQ_QUIT:
        ChangeState(STATE_QUIT);
        break;
    }
}

void CGameStateMachine::RunBriefing()
{
    const int32_t result = m_pBriefing->Run();
    if (ReturnToFrontEnd(result))
        return;
    switch (result)
    {
    case BRIEFING_TO_HQ:
        ClearScreen();
        WaitPumping(BRIEFING_PAUSE);
        FadeMusic();
        EnterHq();
        break;
    case BRIEFING_ACCEPTED:
        ClearScreen();
        WaitPumping(BRIEFING_PAUSE);
        FadeMusic();
        SetScreenMode();
        // Players of a session outside a campaign first wait for each other. A campaign, shared or
        // not, goes straight to the mission, unless the tester skips missions.
        if (m_Session.IsOpen() && !IsCampaignGame(m_Session.GetGameType()))
            ChangeState(STATE_MP_READY_WAIT);
        else if (g_DebugChoice.skipMissions)
            SkipMission();
        else
            ChangeState(STATE_START_MISSION);
        break;
    case BRIEFING_NEW_LEVEL:
        EnterLevel(true);
        break;
    default:
        ReportResult(result);
    }
}

void CGameStateMachine::RunMission()
{
    // A mission of several players has no further turn without its session.
    if (ReturnToFrontEnd(0))
        return;
    const int32_t result = m_pMission->Run();
    if (ReturnToFrontEnd(result))
        return;
    // Looked at before the replay branches, so a mission that is stuck is refused whether it is
    // played or watched.
    if (result == PLAY_STUCK)
    {
        RefuseMission();
        return;
    }
    if (g_nReplayMode != 0 && result == PLAY_NEXT_LOCATION)
    {
        EnterWatchedLevel();
        ClearPlaylist();
        return;
    }
    // Catches the ends of a watched mission before the switch below, whose EndMission would settle
    // it as if it had been played. 0 and the menu key pass through.
    if (g_nReplayMode != 0 && result != 0 && result != PLAY_TO_MENU)
    {
        EndWatchedReplay();
        return;
    }
    switch (result)
    {
    case 0:
        break;
    case PLAY_OVER:
        EndMission(true);
        break;
    case PLAY_OVER_AT_ONCE:
        EndMission(false);
        break;
    case PLAY_NEXT_LOCATION:
        EnterLevel(true);
        ClearPlaylist();
        break;
    case PLAY_TO_MENU:
        ResetInputFlags(g_nReplayMode != 0 || m_Session.IsOpen());
        if (g_nReplayMode != 0)
            break; // a replay cannot be stopped for it
        ChangeState(STATE_INGAME_MENU);
        // Keeps the mouse within the menu, from 186 to 460 across and 100 to 370 down, until
        // LeaveInGameMenu gives it the whole screen again.
        g_pDirectInput->SetMouseLimits(186, 100, 460, 370);
        m_pInGameMenu = m_Make.inGameMenu(g_lpGameState->m_nMissionSkin);
        break;
    case PLAY_ABANDONED:
        g_pDirectInput->SetCursorSprite(nullptr);
        ClearScreen();
        EndRecordedMission(false);
        ClearPlaylist();
        EnterFrontEnd();
        break;
    default:
        ReportError("Location Tried to Return an Illegal State ( %d )", result);
    }
}

void CGameStateMachine::EndMission(bool regularly)
{
    const CGameState& game = *g_lpGameState;
    // Recording and mission are finished first, since each way out below changes the state and so
    // destroys the mission.
    EndRecordedMission(true);
    if (m_pMission)
        m_pMission->FinishMission();
    ResetInputFlags(false);
    ClearPlaylist();
    m_bCampaignEnds = regularly && game.m_nMission == MISSION_MIND;
    // In a session the results are not settled yet: what is needed later is noted in members, and
    // the waiting state takes over. Otherwise the end of the campaign comes before training, and
    // training before the debriefing.
    if (m_Session.IsOpen())
    {
        ChangeState(STATE_MP_END_WAIT);
        m_nWaitStart = Platform::Milliseconds();
        m_nRequests = 0;
        m_bSkinAdvances = regularly && IsSkinDue(game);
    }
    else if (m_bCampaignEnds)
        EndCampaign(game.m_bObjectivesLost == 0);
    else if (regularly && m_Session.GetGameType() == GAME_TRAINING)
        EnterFrontEnd();
    else
        OpenDebriefing(regularly && AdvanceSkin());
}

void CGameStateMachine::EndCampaign(bool won)
{
    // Destroys the screens before the film starts; no screen is kept in this state.
    ChangeState(STATE_IDLE);
    if (m_Session.GetGameType() == GAME_BY_EMAIL)
    {
        // The headquarters tell how it ended, with the film, and write it to the friend.
        EndWar(won ? NEWS_CAMPAIGN_WON : NEWS_CAMPAIGN_LOST);
        return ChangeState(STATE_BUILD_HQ);
    }
    if (m_Session.IsOpen())
    {
        m_Session.Leave(); // nobody waits for this player's film any more
        // GameStateTick has forbidden films for this pass because the session was open, so they
        // must be allowed again before the last one.
        g_bMoviesAllowed = true;
    }
    PlayFullScreenMovie(FilmOfWar(won), FILM_MUST_BE_SEEN);
    EnterFrontEnd();
}

void CGameStateMachine::EndWatchedReplay()
{
    g_pDirectInput->SetCursorSprite(nullptr);
    ClearScreen();
    EndRecordedMission(false);
    ClearPlaylist();
    ResetInputFlags(false);
    ChangeState(STATE_IDLE); // the mission goes before its campaign does
    // The order is fixed: the mission is already gone, and ReturnFromReplay still needs the replay
    // mode, which it reads and clears itself.
    LeaveReplay();
    ReturnFromReplay();
}

// To where the player asked for it; without one to the title page.
void CGameStateMachine::ReturnFromReplay()
{
    // Cleared first, so that the title page and the headquarters start without a replay mode.
    const int32_t mode = std::exchange(g_nReplayMode, 0);
    switch (mode)
    {
    case REPLAY_TO_DEBRIEFING:
        // Put back just while the debriefing is being made, and cleared again once it stands.
        g_nReplayMode = mode; // a mission that was only watched is not settled once more
        OpenDebriefing(false);
        g_nReplayMode = 0;
        break;
    case REPLAY_TO_HQ:
        SetScreenMode();
        EnterHq();
        break;
    default:
        EnterFrontEnd();
    }
}

void CGameStateMachine::RunInGameMenu()
{
    if (ReturnToFrontEnd(0))
        return;
    // When the menus have been closed for the session, this one closes too, without waiting for a
    // choice.
    if (m_Session.IsOpen() && m_Session.HaveMenusClosed())
    {
        LeaveInGameMenu();
        return;
    }
    const int32_t result = m_pInGameMenu->Run();
    switch (result)
    {
    case MENU_RESUME:
    case MENU_ESCAPE:
        WaitForMouseButtons();
        LeaveInGameMenu();
        // Otherwise GameStateTick would act on an old request at the end of this pass and take the
        // resumed mission to the headquarters.
        g_bAbortToHQ = false;
        break;
    case MENU_END_MISSION:
    case MENU_END_MISSION_TOO:
        LeaveInGameMenu();
        // The mission is still there, because STATE_MISSION keeps it. The end is posted to it
        // after the menu has gone, and RunMission deals with what its Run then returns.
        m_pMission->PostEnd(0);
        break;
    case MENU_END_MISSION_OTHERWISE:
        WaitForMouseButtons();
        LeaveInGameMenu();
        m_pMission->PostEnd(1);
        break;
    case MENU_LEAVE_FRIENDS:
        LeaveInGameMenu();
        m_Session.Leave();
        break;
    case SCREEN_TO_TITLE:
        ReturnToFrontEnd(result);
        break;
    }
}

void CGameStateMachine::LeaveInGameMenu()
{
    ChangeState(STATE_MISSION);
    if (m_Session.IsOpen())
        m_Session.CloseMenus();
    ReleaseMouse();
    g_pDirectInput->m_bChatAllowed = true; // what the others said meanwhile is still to be read
}

void CGameStateMachine::OpenDebriefing(bool skinAdvanced)
{
    const int32_t skin = g_lpGameState->m_nMissionSkin;
    // Coming from a mission, this destroys the mission and its level before the debriefing is
    // made.
    ChangeState(STATE_DEBRIEFING);
    m_pBriefing = m_Make.debriefing(skin, skinAdvanced);
    // Team games have no squad that learns.
    if (!g_lpGameState->IsTeamGame())
        m_pExperience = m_Make.experience(skin);
}

void CGameStateMachine::RunDebriefing()
{
    const int32_t result = m_pBriefing->Run();
    if (ReturnToFrontEnd(result))
        return;
    const CGameState& game = *g_lpGameState;
    switch (result)
    {
    case DEBRIEFING_DONE:
        g_pDirectInput->SetCursorSprite(nullptr);
        ClearScreen();
        WaitPumping(BRIEFING_PAUSE);
        // Training and a tester's mission have no campaign to return to. A lost mission that
        // decides the war ends the campaign instead of going home.
        if (game.m_nMission == MISSION_TRAINING || g_DebugChoice.mission)
            EnterFrontEnd();
        else if (game.m_bDecidesWar && game.m_bObjectivesLost)
            EndCampaign(false);
        else
            GoHome();
        break;
    case DEBRIEFING_TO_EXPERIENCE:
        // A team game has made no experience page, so there the wish is ignored and the debriefing
        // stays.
        if (m_pExperience)
        {
            ClearScreen();
            ChangeState(STATE_EXPERIENCE);
        }
        break;
    case DEBRIEFING_TO_HQ:
        ClearScreen();
        ChangeState(STATE_BUILD_HQ);
        break;
    default:
        ReportResult(result);
    }
}

void CGameStateMachine::RunExperience()
{
    const int32_t result = m_pExperience->Run();
    switch (result)
    {
    case EXPERIENCE_BACK:
        ClearScreen();
        // The debriefing was kept alive meanwhile and goes on as the same object; it is not made
        // again, so nothing is saved twice.
        ChangeState(STATE_DEBRIEFING);
        break;
    case EXPERIENCE_DONE:
        g_pDirectInput->SetCursorSprite(nullptr);
        ClearScreen();
        GoHome();
        break;
    case SCREEN_TO_TITLE:
        ReturnToFrontEnd(result);
        break;
    default:
        ReportResult(result);
    }
}

void CGameStateMachine::Quit()
{
    // The headquarters hear of the end before ChangeState destroys them.
    if (m_pHq)
        m_pHq->Quit();
    ChangeState(STATE_QUIT);
    // The steps below are done once, however often Quit is called. They leave the player with an
    // empty screen while the program shuts down.
    if (m_bEnded)
        return;
    m_bEnded = true;
    g_bStrategicClockStopped = true;
    g_pDirectInput->SetCursorSprite(nullptr);
    g_lpDirectDraw->ClearSurface(BACK_BUFFER);
    g_lpDirectDraw->CopyBackToPrimary();
}
