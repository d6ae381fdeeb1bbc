/*
 * Brings the campaign into the state in which the headquarters can open and reports in an HqEntry
 * what they should begin with. A game of teams takes a short way out. Otherwise EnterHeadquarters
 * loads a campaign, starts one or keeps the present one, has ReadLastMission note how the last
 * mission stood, and only then settles it. After that it may send the turn by email, resume a
 * saved mission or set up the testers' one. The steps share their state through globals, so their
 * order counts.
 */
#include "strategic/HqEntry.h"

#include "campaign/CampaignStart.h"
#include "campaign/EmailTurn.h"
#include "campaign/MissionResults.h"
#include "campaign/MissionSetUp.h"
#include "campaign/NewsEvents.h"
#include "campaign/RecordedMission.h"
#include "campaign/SavedGame.h"
#include "campaign/Settlement.h"
#include "campaign/StartingKits.h"
#include "campaign/TeamSquads.h"
#include "network/Network.h"
#include "services/GameFlags.h"
#include "strategic/MissionPanel.h"

#include <utility>

namespace
{

// Before the settlement puts the campaign back to where it was or sends everybody home.
HqEntry ReadLastMission()
{
    const CCampaign& campaign = *g_lpCampaign;
    HqEntry entry;
    if (campaign.m_nMissionSlot == -1)
        return entry;
    // A result of 0 stands for a mission that was left without an outcome; EnterHeadquarters
    // counts only other results as over.
    if (g_lpGameState->m_nMissionResult == 0)
        entry.leftMission = campaign.m_bInterrupted ? campaign.m_nInterruptedSlot : campaign.m_nMissionSlot;
    for (int member = 0; member < CGameState::MEMBERS; member++)
        if (const KitRecord& kit = g_lpGameState->m_Kits[member];
            kit.m_bOnMission && kit.m_nStatus != STATUS_DEAD) // a recruit may get that place
            entry.squad.Assign(member, 0, true);
    return entry;
}

bool LoadCampaign(const std::string& path)
{
    if (const std::string fault = LoadGame(path); !fault.empty())
    {
        g_lpNetwork->RunMessageBox("The campaign was not loaded.\r" + fault, BOX_TICK);
        return false;
    }
    // It was saved in a debriefing, and goes on as if the player had closed it.
    if (g_lpCampaign->m_nMissionSlot != -1)
        RaiseCampaignThreat();
    return true;
}

// The one in which the campaign was saved.
bool GoOnWithMission()
{
    // The fault and the result are judged apart: a message can appear although the mission is set
    // up, and false without a fault passes silently.
    std::string fault;
    const bool isSetUp = ResumeMidMissionGame(fault);
    if (isSetUp)
        ReleaseQuickSave();
    if (!fault.empty())
        g_lpNetwork->RunMessageBox(fault, BOX_TICK);
    return isSetUp;
}

// Whoever has chosen a mission on the testers' page wants no other.
void SetUpTestersMission(const RosterAssignment& last)
{
    const RosterAssignment squad = ChooseSquad(last);
    for (int member = 0; member < CGameState::MEMBERS; member++)
        if (squad.m_State[member] == RosterAssignment::TAKEN)
            GiveStartingKit(member);
    // The slot has to be filled before SetUpMission is called with its number.
    g_lpCampaign->m_Missions[CCampaign::OWN_MISSION] = {.m_nX = 0,
        .m_nY = 0,
        .m_nMission = g_DebugChoice.missionNumber,
        .m_nLocationKind = g_DebugChoice.locationKind,
        .m_nDeadline = NEVER};
    SetUpMission(CCampaign::OWN_MISSION, squad);
}

} // namespace

bool SendTurn()
{
    for (;;)
    {
        const std::string fault = WriteEmailTurn();
        if (fault.empty())
            break;
        if (g_lpNetwork->RunMessageBox(
                "Your turn was not written. Try again?\r" + fault, BOX_TICK_AND_CROSS) != ANSWER_TICK)
            return false;
    }
    QueueNewsEvent(NEWS_TURN_SENT); // the war that the friend receives goes on
    return true;
}

std::optional<HqEntry> EnterHeadquarters(ArenaPtr<CCharacterDatabase>& database)
{
    if (IsTeamGameType(g_lpNetwork->m_nGameType))
    {
        EnterTeamHeadquarters(database);
        return HqEntry();
    }
    // Emptied while it is read, so that the next entry does not load the same file again.
    const std::string loadPath = std::exchange(g_szLoadPath, {});
    if (!loadPath.empty() || !g_bStrategicScreenEntered)
    {
        database.reset(); // never two at a time
        database = MakeArena<CCharacterDatabase>();
    }
    if (!loadPath.empty() && !LoadCampaign(loadPath))
    {
        ResetStrategicScreenEntry();
        // An empty optional, which keeps the headquarters closed, unlike the HqEntry() for teams
        // above.
        return {};
    }
    if (loadPath.empty() && !g_bStrategicScreenEntered)
        StartNewCampaign();
    HqEntry entry = ReadLastMission();
    entry.isLoaded = !loadPath.empty();
    // Must come before the flag is set below, or a new campaign would no longer be recognised
    // here.
    if (entry.isLoaded || !g_bStrategicScreenEntered)
        g_bLastTurn = IsCampaignOver();
    g_bStrategicScreenEntered = true;
    if (entry.isLoaded && g_lpNetwork->m_nGameType == GAME_BY_EMAIL && IsReceivedTurn(loadPath))
        entry.friendsMission = FindReplay(g_lpGameState->m_nMissionCount);
    // Taken from the slot and the result as they are before SettleMission runs.
    entry.isMissionOver = g_lpCampaign->m_nMissionSlot != -1 && g_lpGameState->m_nMissionResult != 0;
    entry.isLaunchDue = SettleMission();
    const bool isTurnOver = entry.isMissionOver && !entry.isLaunchDue && !IsCampaignOver();
    if (isTurnOver && g_lpNetwork->m_nGameType == GAME_BY_EMAIL && !SendTurn())
        return {}; // the quick save of the debriefing leads back here
    if (entry.isLoaded && GoOnWithMission())
        entry.isLaunchDue = true;
    // Not after a briefing was left, or the player would be sent straight into a mission again.
    if (g_DebugChoice.mission && entry.leftMission == -1)
    {
        SetUpTestersMission(entry.squad);
        entry.isLaunchDue = true;
    }
    return entry;
}
