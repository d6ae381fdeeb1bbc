/*
 * Makes the level, the running mission and the in-game menu for the state machine. MakeMission has
 * a mission enter its place, and its Run then picks one of three ways: a single turn, several
 * turns to catch up in a session, or a watched replay. All three rest on RunTurn, which steps,
 * shows and closes a turn and settles what follows from it. Turns run without being seen set
 * g_bSuppressDrawing, which must be cleared again before the pass ends.
 */
#include "shell/MissionScreens.h"

#include "campaign/RecordedMission.h"
#include "campaign/SavedGame.h"
#include "campaign/SharedCampaign.h"
#include "devices/CDAudio.h"
#include "devices/DirectInput.h"
#include "devices/SoundEffects.h"
#include "display/DirectDraw.h"
#include "frontend/Briefing.h"
#include "interface/EndBanner.h"
#include "interface/InGameInterface.h"
#include "mission/level/Level.h"
#include "mission/location/LoadingPicture.h"
#include "mission/location/Location.h"
#include "mission/location/MissionSave.h"
#include "mission/location/SquadResults.h"
#include "mission/turn/Turn.h"
#include "network/Network.h"
#include "network/Session.h"
#include "services/GameFlags.h"
#include "services/Pacing.h"
#include "services/Random.h"

#include <utility>

namespace
{

// A saved mission goes on in the zone that the squad was about to enter.
bool IsZoneResumed()
{
    return g_bResumePending && ResumedMission().moment == MissionPart::Moment::NextZone;
}

class Level : public MissionLevel
{
public:
    bool Load(int32_t locationKind, bool briefing) override
    {
        // The recorded part alone decides what is rebuilt; the kind of place and the briefing are
        // ignored.
        if (IsZoneResumed())
            return MakeLevelAgain(ResumedMission());
        if (!m_Level.LoadLevel(locationKind, g_lpNetwork->m_nGameType))
            return false;
        if (briefing && g_lpBriefing)
            g_lpBriefing->BuildBriefingText(m_Level.m_DataFolders[0]);
        return true;
    }

private:
    CLevel m_Level;
};

void TellOfFailedSave()
{
    if (const std::string fault = TakeMissionSaveFault(); !fault.empty())
        g_lpNetwork->RunMessageBox(QUICK_SAVE_FAILED + fault, BOX_TICK);
}

// The playlist is filled in either case; only the immediate start is left to chance. As it is
// drawn at random, several silent missions may follow each other.
void StartMusic(uint8_t zoneTrack)
{
    if (!g_pCDAudio)
        return;
    g_pCDAudio->ClearPlaylist();
    for (const uint8_t track : {zoneTrack, uint8_t{10}, uint8_t{9}, uint8_t{11}})
        g_pCDAudio->AddToPlaylist(track);
    // Every other mission begins in silence.
    if (CosmeticRand() % 2 == 1)
        g_pCDAudio->PlayTrack(zoneTrack, true, true);
}

MissionResult ResultOf(TickResult turn)
{
    switch (turn)
    {
    case TICK_GOES_ON:
        return PLAY_GOES_ON;
    case TICK_OVER:
        return PLAY_OVER;
    case TICK_NEXT_LOCATION:
        return PLAY_NEXT_LOCATION;
    case TICK_TO_MENU:
        return PLAY_TO_MENU;
    case TICK_OVER_AT_ONCE:
        return PLAY_OVER_AT_ONCE;
    case TICK_STUCK:
        return PLAY_STUCK;
    }
    // Reached by a value that is not listed above, which then ends the mission as abandoned.
    return PLAY_ABANDONED;
}

class Mission : public MissionScreen
{
public:
    // The body runs before the members are destroyed, so the interface leaves while m_Location
    // still exists. A mission that never got in has nothing to leave.
    ~Mission() override
    {
        if (m_bEntered)
            g_lpInGameInterface->LeaveLocation();
    }

    bool Enter()
    {
        g_lpDirectDraw->SetMode(640, 480);
        // Asked before anything is set up, because g_bResumePending is cleared further down and
        // the answer is needed twice.
        const bool isResumed = IsZoneResumed();
        {
            // The block ends the loading picture before the interface enters or a failure is
            // returned.
            const CLoadingPicture loading(true);
            m_bEntered = isResumed ? m_Location.GoOn(ResumedMission()) : m_Location.SetUp();
        }
        if (!m_bEntered)
            return false;

        g_lpInGameInterface->EnterLocation();
        StartMusic(static_cast<uint8_t>(g_lpLevel->Zone().cdTrack));
        // The turn in which the squad left the last zone has yet to end.
        if (isResumed)
            CloseTurn(TICK_GOES_ON);
        else
            g_lpNetwork->ResetReplayClock();
        // Cleared only on success. After a failure RefuseMission still finds it set and can begin
        // the mission anew.
        g_bResumePending = false;
        return true;
    }

    int32_t Run() override
    {
        // A replay takes precedence over an open session.
        return g_nReplayMode != 0 ? Watch() : g_lpNetwork->IsSessionOpen() ? RunWithFriends() : RunTurn();
    }
    bool IsReplayPaused() const override { return m_bReplayStands; }
    void PostEnd(int32_t choice) override
    {
        g_lpNetwork->PostCommand(COMMAND_END_MISSION, {static_cast<uint16_t>(choice)});
    }
    void FinishMission() override
    {
        g_pDirectInput->SetCursorSprite(nullptr);
        ShowEndBanner();
        RecordSquadResults(false);
    }

private:
    // Plays one turn and translates its result. Only a turn after which play goes on is flipped to
    // the screen, so the picture before it stays when the mission ends or moves on. CloseTurn
    // follows for every result.
    MissionResult RunTurn()
    {
        const TickResult result = StepTurn();
        if (result == TICK_GOES_ON)
        {
            g_lpDirectDraw->FlipSurface();
            m_Sounds.Update();
        }
        CloseTurn(result);
        if (result == TICK_NEXT_LOCATION)
        {
            // The next place is read back from the save just written, so playing on and resuming
            // that save both go through GoOnToPlace. If the part cannot be read or the place
            // cannot be made, the mission is stuck.
            const auto part = ReadMissionPart(SaveMidMissionGame(0, 0, true));
            if (!part || !GoOnToPlace(*part))
                return PLAY_STUCK;
        }
        // Not over the loading picture.
        if (result == TICK_GOES_ON && !m_Location.m_bZoneEntered)
            TellOfFailedSave();
        return ResultOf(result);
    }

    // A machine that has fallen behind makes up for it unseen, or the others would have to wait for it.
    MissionResult RunWithFriends()
    {
        // Limits how long one pass may catch up: the first turn is drawn as usual, and up to 99
        // more run unseen.
        constexpr int MOST_TURNS = 100;
        MissionResult result = PLAY_GOES_ON;
        for (int turn = 0; turn < MOST_TURNS && result == PLAY_GOES_ON; turn++)
        {
            // Without frames no turn is run and the pass ends with play going on, unless the host
            // has already finished; then the mission is over here too.
            if (!g_lpNetwork->WaitForFrames())
            {
                if (g_lpNetwork->IsSessionOpen() && g_lpNetwork->m_pSession->HasHostFinished())
                    result = PLAY_OVER;
                break;
            }
            // Only the turns beyond the first are counted here.
            if (turn > 0)
                CountPass();
            result = RunTurn();
            g_bSuppressDrawing = g_lpNetwork->m_pSession->GetLockstep().IsBehind();
            if (!g_bSuppressDrawing)
                break;
        }
        // Every way out of the loop comes past here; a flag left set would keep the next pass from
        // being drawn.
        g_bSuppressDrawing = false;
        return result;
    }

    MissionResult Watch()
    {
        CReplayBar& bar = g_lpInGameInterface->m_ReplayBar;
        // The step request is looked at only while paused, and is used up at once. One request
        // thus lets a single turn through, and the next pass stands still again.
        m_bReplayStands = bar.IsPaused() && !std::exchange(bar.m_bSingleStep, false);
        if (m_bReplayStands)
        {
            // The mouse and the bar's buttons are still served while the replay stands, or nobody
            // could set it going again.
            g_pDirectInput->ProcessMouseEvents();
            g_lpInGameInterface->UpdateBarButtons(false);
            g_lpDirectDraw->FlipSurface();
            return bar.HasEnded() ? PLAY_ABANDONED : PLAY_GOES_ON;
        }

        // A fast replay runs one visible turn and up to ten unseen ones, at most eleven in a pass.
        constexpr int UNSEEN_TURNS = 10;
        MissionResult result = RunTurn();
        g_bSuppressDrawing = true;
        for (int turn = 0;
             bar.IsFast() && turn < UNSEEN_TURNS && result == PLAY_GOES_ON && !g_lpNetwork->IsReplayOver();
             turn++)
        {
            CountPass();
            result = RunTurn();
        }
        g_bSuppressDrawing = false;
        // If the recording runs out on the very turn that ends the mission, the mission's own
        // result counts. The bar's end overrides any result.
        const bool hasEnded = bar.HasEnded() || (g_lpNetwork->IsReplayOver() && result == PLAY_GOES_ON);
        return hasEnded ? PLAY_ABANDONED : result;
    }

    CSoundEffects m_Sounds;
    CLocation m_Location{g_lpInGameInterface};
    bool m_bEntered = false;
    // Set anew by each pass of Watch, and false for a mission that is played.
    bool m_bReplayStands = false;
};

class InGameMenu : public Screen
{
public:
    // The page asked for is used up, so the next menu opens on the main page again. The track is
    // noted among the initialisers because the body then changes what is playing.
    explicit InGameMenu(int32_t skin)
        : m_Menu(skin, std::exchange(g_lpInGameInterface->m_MenuPage, CInGameMenu::Page::Main)),
          m_nTrack(g_pCDAudio ? g_pCDAudio->CurrentTrack() : uint8_t{0})
    {
        if (g_pCDAudio)
            g_pCDAudio->PlayTrack(255, true, false);
    }
    ~InGameMenu() override
    {
        if (g_pCDAudio)
            g_pCDAudio->PlayTrack(m_nTrack, false, true);
    }
    int32_t Run() override { return m_Menu.Update(); }

private:
    CInGameMenu m_Menu;
    const uint8_t m_nTrack; // goes on when the menu closes
};

} // namespace

ArenaPtr<Screen> MakeInGameMenu(int32_t skin)
{
    return MakeArena<InGameMenu>(skin);
}

ArenaPtr<MissionLevel> MakeMissionLevel()
{
    return MakeArena<Level>();
}

ArenaPtr<MissionScreen> MakeMission()
{
    // A resumed zone skips this, as its place is already on record.
    if (!IsZoneResumed())
        EnterRecordedPlace();
    ArenaPtr<Mission> mission = MakeArena<Mission>();
    if (mission->Enter())
        return mission;
    // The failed mission is freed on return, and its destructor leaves the interface alone because
    // m_bEntered is false.
    EndRecordedMission(false);
    return nullptr;
}
