/*
 * Turns the result of a finished mission into changes of the campaign. SettleMission either puts
 * back the checkpoint of a mission that has no result, or runs TakeConsequences, which closes the
 * job, reaps what a victory brings, and settles members, kits, specimen and files in that order.
 * What comes out is either a departure to another mission at once or four hours of driving home.
 * WillMissionEndWar runs the same steps on the live state with the same seed and then restores it,
 * so whatever the steps change must be covered by CampaignSnapshot.
 */
#include "campaign/Settlement.h"

#include "campaign/Brood.h"
#include "campaign/CampaignClock.h"
#include "campaign/Checkpoint.h"
#include "campaign/CityMissions.h"
#include "campaign/CitySites.h"
#include "campaign/Depot.h"
#include "campaign/Kits.h"
#include "campaign/NewsEvents.h"
#include "campaign/PersonnelFiles.h"
#include "campaign/RecordedMission.h"
#include "campaign/SharedCampaign.h"
#include "campaign/SharedHeadquarters.h"
#include "campaign/Specimens.h"
#include "campaign/Stages.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace
{

constexpr int32_t MISSION_TIME = 4 * HOUR;
constexpr int32_t PORTAL_HIVE = 1; // HiveObjective::m_nValue
constexpr int32_t OTHER_HIVE = 2;

// Clears the lair's own cell whatever it holds, and of the eight around it those whose brood lies
// between BROOD_SPREADING and BROOD_HELD. At the edge the block reaches beyond the city, so
// IsInCity has to be asked before the grid is read.
void ClearLair(CityCell lair)
{
    MarkClearedCell(lair);
    for (int x = lair.x - 1; x <= lair.x + 1; x++)
        for (int y = lair.y - 1; y <= lair.y + 1; y++)
        {
            const CityCell cell{x, y};
            if (IsInCity(cell) && g_lpCampaign->m_BroodGrid[cell] >= BROOD_SPREADING &&
                g_lpCampaign->m_BroodGrid[cell] <= BROOD_HELD)
                MarkClearedCell(cell);
        }
}

// Portals lead to three places, each to be seen once before any comes again.
void TakePlaceOffPortals(int32_t visited)
{
    struct Place
    {
        int32_t entry; // as in CGameState::m_FollowUps
        std::array<int32_t, 3> levels;
    };
    // The first level of a row need not be its entry: a visit to any level of a row uses up the
    // whole place. The -1 only fills a shorter row.
    constexpr Place PLACES[] = {
        {LEVEL_SOUTH_ICE, {LEVEL_SUBMARINE_BASE, LEVEL_SOUTH_ICE, LEVEL_UFO_SUBMARINE_BASE}},
        {LEVEL_MAYA, {LEVEL_MAYA, LEVEL_UFO_MAYA, -1}},
        {LEVEL_MONASTERY, {LEVEL_MONASTERY, LEVEL_MONASTERY_INSIDE, -1}}};

    auto& ahead = g_lpGameState->m_FollowUps;
    for (const Place& place : PLACES)
        if (std::ranges::find(place.levels, visited) != place.levels.end())
        {
            // Entries of the visited place take the value of the first entry that leads elsewhere.
            // With Maya, south ice and monastery ahead, a visit to LEVEL_UFO_MAYA leaves south
            // ice, south ice, monastery. When no other place is left ahead, nothing is replaced
            // and the places may come again.
            const auto other =
                std::ranges::find_if(ahead, [&](int32_t entry) { return entry != place.entry; });
            if (other != ahead.end())
                std::ranges::replace(ahead, place.entry, int32_t{*other});
        }
}

// What is particular to each kind of mission.
void ReapSuccess(int32_t number, CityCell cell)
{
    CCampaign& campaign = *g_lpCampaign;
    switch (number)
    {
    case MISSION_CRASH_ITEM:
        RevealPortalHive();
        break;
    case MISSION_UPLINK:
        MarkClearedCell(cell); // or the next growth would raise it again
        break;
    case MISSION_HEART:
        campaign.m_nSequence = -1; // the key opens all other lairs
        break;
    case MISSION_SUPPLIES:
        DeliverOrders();
        break;
    case MISSION_LAIR_ENTRANCE:
        ClearLair(cell);
        break;
    case MISSION_HIVE_ENTRANCE:
    case MISSION_PLAGUE_HIVE_ENTRANCE:
        ClearLair(cell);
        MeetObjectiveAt(cell, OTHER_HIVE);
        QueueNewsEvent(number == MISSION_HIVE_ENTRANCE ? NEWS_BREEDING_HIVE : NEWS_PLAGUE_HIVE, cell);
        RevealPortalHive();
        break;
    case MISSION_PORTAL_HIVE_ENTRANCE:
        ClearLair(cell);
        MeetObjectiveAt(cell, PORTAL_HIVE);
        TakePlaceOffPortals(g_lpGameState->m_nLocationKind);
        RevealPortalHive();
        break;
    case MISSION_CULT_STRONGHOLD:
    case MISSION_BROOD_STRONGHOLD:
        RemoveBroodAttackAt(cell);
        break;
    }
}

void CloseJob(int slot, bool won)
{
    // A copy, because the slot is emptied before the mission's number and cell are used for the
    // highlights.
    const CityMission mission = g_lpCampaign->m_Missions[slot];
    if (slot == CCampaign::OWN_MISSION)
        g_lpCampaign->m_Missions[slot] = {};
    else
        RemoveCityMission(slot, !won, won);
    if (won && mission.m_nMission != MISSION_AMBUSH) // that was only on the way there
        MarkHighlights(mission.Cell());
}

void LoseMember(int member, int32_t returnTime)
{
    // Members count from 0 here, while the database's ids begin at 1.
    MemberRecord* record = g_lpCharacterDatabase->GetMemberById(member + 1);
    if (!record)
        return;
    record->m_bHired = 0;
    record->m_nReturnTime = returnTime;
    // Whoever is at the Mind is restored to full health and keeps his kit for the last battle; for
    // the others the items are gone.
    if (returnTime == MemberRecord::AT_THE_MIND)
        record->m_nHealth = record->m_nMaxHealth;
    else
        g_lpGameState->m_Kits[member].m_Items = {};
}

void SettleMembers()
{
    for (int member = 0; member < CGameState::MEMBERS; member++)
    {
        KitRecord& kit = g_lpGameState->m_Kits[member];
        // The exchange comes first in the condition, so the mark is cleared for members on leave
        // too, while their status stays as it is.
        if (!std::exchange(kit.m_bOnMission, 0) || kit.m_nStatus == STATUS_ON_LEAVE)
            continue;
        const int32_t status = std::exchange(kit.m_nStatus, STATUS_AT_HOME);
        if (status == STATUS_DEAD)
            LoseMember(member, MemberRecord::NO_RETURN);
        if (status == STATUS_GONE_AHEAD)
            LoseMember(member, MemberRecord::AT_THE_MIND);
    }
}

void SettleKits(bool won)
{
    std::vector<KitItem> finds = RebuildKits();
    auto& salvage = g_lpGameState->m_MissionItems; // class and id of each
    // Pairs of class and id, ended by the first -1: {5, 12, -1, ...} gives one item of class 5
    // with id 12.
    for (size_t i = 0; i + 1 < salvage.size() && salvage[i] != -1; i += 2)
        finds.push_back({static_cast<uint8_t>(salvage[i]), static_cast<uint8_t>(salvage[i + 1])});
    // Emptied after a defeat as well, or the next victory would bring in what was lost here.
    salvage.fill(-1);
    if (won)
        StoreFinds(finds);
}

// Opens one file for each settled mission, the first still closed in the folder of the stage.
// Stage 3 is past the first row's 1 and falls into the second, files 34 to 41. Needs a stage of at
// most 7; a folder that is open throughout gives nothing, and earlier folders are not caught up.
void OpenNextFile(int32_t stage)
{
    struct Folder
    {
        int32_t lastStage;
        int first;
        int last;
    };
    constexpr Folder FOLDERS[] = {{1, 27, 33}, {4, 34, 41}, {7, 42, 51}};

    const Folder& folder =
        *std::ranges::find_if(FOLDERS, [=](const Folder& row) { return stage <= row.lastStage; });
    for (int entry = folder.first; entry <= folder.last; entry++)
        if (!g_lpCampaign->m_IntelligenceFiles[entry])
        {
            MakeFileAvailable(INTELLIGENCE_FILES, entry, true);
            return;
        }
}

// Must run before SettleMembers, which resets both marks that are asked here.
RosterAssignment ListSurvivors()
{
    RosterAssignment squad;
    for (int member = 0; member < CGameState::MEMBERS; member++)
    {
        const KitRecord& kit = g_lpGameState->m_Kits[member];
        if (kit.m_bOnMission && kit.m_nStatus == STATUS_ON_MISSION)
            squad.Assign(member, kit.m_nOwner, true);
    }
    return squad;
}

// To the next mission, at once.
struct Departure
{
    int slot;
    RosterAssignment squad;
};

// Several players follow their host.
void GoOn(const Departure& next)
{
    if (SharedHeadquarters* const shared = FindSharedHeadquarters())
        shared->SetOut(next.slot, next.squad, true);
    else
        RecordLaunch(GetGameRandState(), next.slot, next.squad, false);
}

// After an ambush the squad goes on to where it was sent. Should the player think better of it, nobody waits
// on that way until time has passed.
std::optional<Departure> ResumeInterrupted(bool won, const RosterAssignment& survivors)
{
    CCampaign& campaign = *g_lpCampaign;
    // Slot and mark are both taken out whatever follows, so a lost or refused way on is forgotten.
    const int slot = std::exchange(campaign.m_nInterruptedSlot, -1);
    if (!std::exchange(campaign.m_bInterrupted, 0) || !won || IsCampaignOver() || slot == -1)
        return {};
    const CityMission& mission = campaign.m_Missions[slot];
    if (mission.IsFree() || survivors.m_nTaken < RequiredSquad(mission))
        return {};
    // The slot is noted again but the mark stays cleared. The next settlement therefore drops it,
    // unless another ambush has set the mark by then.
    campaign.m_nInterruptedSlot = slot;
    return Departure{slot, survivors};
}

// All that the campaign makes of a mission. Without another one at once, the squad drives home.
std::optional<Departure> TakeConsequences()
{
    CCampaign& campaign = *g_lpCampaign;
    // Everything about the mission is read up to here, because CloseJob empties its slot and
    // SettleMembers the marks of the squad.
    const int slot = campaign.m_nMissionSlot;
    const CityCell cell = campaign.m_Missions[slot].Cell();
    const int32_t number = EffectiveMissionNumber(campaign.m_Missions[slot]);
    const bool won = g_lpGameState->m_bSuccess != 0;
    const RosterAssignment survivors = ListSurvivors();
    // From here on the mission counts as settled: another SettleMission finds no slot and returns
    // at once.
    campaign.m_nMissionSlot = -1;
    campaign.m_bCountsVictories = 1;

    CloseJob(slot, won);
    if (won)
        ReapSuccess(number, cell);
    SettleMembers();
    SettleKits(won);
    SettleSpecimen(won);
    OpenNextFile(campaign.m_nStage);
    CountSettledMission(number, won);
    // The last battle goes before an interrupted mission. Its squad is left empty, since DealOut
    // picks those who are at the Mind.
    if (!IsCampaignOver() && OfferLastBattle(cell))
        return Departure{CCampaign::OWN_MISSION, {}};
    std::optional<Departure> next = ResumeInterrupted(won, survivors);
    // The drive home costs time only when no other mission follows at once.
    if (!next)
        FastForwardClock(MISSION_TIME);
    return next;
}

} // namespace

bool SettleMission()
{
    if (g_lpCampaign->m_nMissionSlot == -1)
        return false;
    if (g_lpGameState->m_nMissionResult == 0)
    {
        g_Checkpoint.PutBack();
        return false;
    }

    // The same seed as in WillMissionEndWar, so that what was foretold in the debriefing also
    // happens here.
    const GameRandScope scope(MomentSeed(MOMENT_SETTLEMENT));
    g_Checkpoint.Drop();
    const std::optional<Departure> next = TakeConsequences();
    if (next)
        GoOn(*next);
    return next.has_value();
}

bool WillMissionEndWar()
{
    // Taken before the trial, since TakeConsequences changes the live campaign. The answer has to
    // be read before PutBack, which undoes it.
    const CampaignSnapshot now;
    const GameRandScope scope(MomentSeed(MOMENT_SETTLEMENT));
    TakeConsequences();
    const bool isOver = IsCampaignOver();
    now.PutBack();
    return isOver;
}

void EndWar(int32_t news)
{
    // Without a slot the next SettleMission does nothing, and without a checkpoint the campaign
    // cannot fall back to before the mission.
    g_lpCampaign->m_nMissionSlot = -1;
    g_Checkpoint.Drop();
    QueueNewsEvent(news);
}
