/*
 * Moves the campaign through its eight stages. CountSettledMission drives it: it counts the
 * mission, asks IsStageOver, and lets EnterStage open the next stage from the table OPENINGS. A
 * counter in the campaign is compared with StageEnd; it runs on through several stages and starts
 * anew in those whose row says so. The last stage doesn't end here but keeps a portal on offer,
 * and OfferLastBattle prepares the final mission once enough members wait behind it.
 */
#include "campaign/Stages.h"

#include "campaign/Brood.h"
#include "campaign/CityMissions.h"
#include "campaign/CitySites.h"
#include "campaign/Depot.h"
#include "campaign/NewsEvents.h"
#include "services/TweakFile.h"

#include <algorithm>

namespace
{

constexpr int MEMBERS_FOR_THE_MIND = 4;
constexpr double A_THIRD = 33.333332F; // per cent; its last digit decides where results are cut off

struct Opening
{
    CitySiteKind attacked = SITE_NONE; // so that everybody has bases to defend
    int itemSet = -1;
    bool hasNews = false;
    bool countsAnew = false;
};
// Indexed by stage. The counter restarts in rows 0, 2 and 5, so stage 1 counts on from stage 0,
// and stages 3 and 4 from stage 2.
constexpr Opening OPENINGS[] = {
    {.itemSet = 0, .hasNews = true, .countsAnew = true},
    {.attacked = SITE_FCP},
    {.attacked = SITE_HQ, .itemSet = 1, .hasNews = true, .countsAnew = true},
    {.attacked = SITE_LAB},
    {.attacked = SITE_HQ},
    {.itemSet = 2, .hasNews = true, .countsAnew = true},
    {.hasNews = true},
    {.hasNews = true},
};

void BeginStageOfLairs()
{
    constexpr int LAIRS[] = {3, 4, 5}; // by difficulty

    g_lpCampaign->m_nSequence = 0;
    for (int i = 0; i < LAIRS[g_lpGameState->m_nDifficulty]; i++)
        PlantLair(3, 6);
}

bool IsStageOver(int32_t mission, bool won)
{
    const CCampaign& campaign = *g_lpCampaign;
    const bool isLongEnough = campaign.m_nStageCounter >= StageEnd(campaign.m_nStage);
    switch (campaign.m_nStage)
    {
    case 1:
        return won && mission == MISSION_DISGUISED_INITIATES;
    case STAGE_OF_LAIRS:
        // An uplink mission won too early doesn't end the stage; another has to be won once the
        // counter is far enough.
        return won && mission == MISSION_UPLINK && isLongEnough;
    case STAGE_OF_HIVES:
        return std::ranges::none_of(g_lpCampaign->PortalHives(),
            [](const HiveObjective& hive) { return hive.m_nActive != HIVE_NONE && !hive.m_bDone; });
    case STAGE_OF_THE_MIND:
        // Keeps EnterStage from being called with a stage past the end of its table.
        return false;
    default:
        return isLongEnough;
    }
}

} // namespace

int32_t StageEnd(int32_t stage)
{
    const TuningValues& tweak = g_Tweak.values;
    const int32_t length = g_lpGameState->m_nCampaignLength;
    // So many thirds of a phase; the lengths are as 2 to 3 to 4.
    const auto thirds = [length](int32_t count, int32_t duration)
    { return count * (length + 2) * duration / 2 - count; };
    switch (stage)
    {
    case 0:
        return 3;
    case 1:
        return thirds(3, tweak.stageOne);
    case 2:
    case 3:
    case 4:
        // With a campaign length of 1 and a duration of 10, stages 2, 3 and 4 end at 14, 28 and 42
        // of one running count.
        return thirds(stage - 1, tweak.stageTwo);
    case STAGE_OF_LAIRS:
        return length == 0   ? tweak.stageThreeShort
               : length == 1 ? tweak.stageThreeMedium
                             : tweak.stageThreeLong;
    default:
        return NEVER;
    }
}

int32_t MissionProgressPercent()
{
    const int32_t stage = g_lpGameState->m_nCampaignStage;
    const int32_t count = g_lpCampaign->m_nStageCounter;
    switch (stage)
    {
    case 0:
        // Cut off, not rounded: counts of 1, 2 and 3 give 33, 66 and 99.
        return static_cast<int32_t>(count * A_THIRD);
    case 1:
    {
        const int32_t first = StageEnd(0);
        // Nothing is told until four counts before the end. With an end of 42, a count of 38 gives
        // 35 * 100 / 39 = 89.
        const bool isNearEnd = g_lpCampaign->m_nStage == 1 && count >= StageEnd(1) - 4;
        return isNearEnd ? (count - first) * 100 / (StageEnd(1) - first) : -1;
    }
    case 2:
    case 3:
    case 4:
    {
        const int32_t start = stage == 2 ? 0 : StageEnd(stage - 1);
        // The division needs a double, or the fraction would be lost. In stage 2, a count of 7
        // with an end of 14 gives 0.5 and so 16 per cent; stages 3 and 4 start from 33 and 66.
        const double part = static_cast<double>(count - start) / StageEnd(stage);
        return 33 * (stage - 2) + static_cast<int32_t>(part * A_THIRD);
    }
    case STAGE_OF_LAIRS:
        return count * 100 / StageEnd(STAGE_OF_LAIRS);
    case STAGE_OF_HIVES:
        return static_cast<int32_t>(
            A_THIRD * static_cast<double>(std::ranges::count_if(g_lpCampaign->m_Hives,
                          [](const HiveObjective& hive) { return hive.m_bDone && hive.m_nValue == 1; })));
    case STAGE_OF_THE_MIND:
        return CountMembersAtMind() * 100 / MEMBERS_FOR_THE_MIND;
    default:
        return -1;
    }
}

void EnterStage(int32_t stage)
{
    CCampaign& campaign = *g_lpCampaign;
    const Opening& opening = OPENINGS[stage];
    // Both records hold the stage and have to agree: IsStageOver reads this one,
    // MissionProgressPercent chiefly the other.
    campaign.m_nStage = stage;
    g_lpGameState->m_nCampaignStage = stage;
    g_lpGameState->m_nMissionsWon = 0;
    if (opening.countsAnew)
        campaign.m_nStageCounter = 0;
    if (opening.itemSet != -1)
        OfferItemSet(opening.itemSet);
    if (opening.attacked != SITE_NONE)
        LaunchAttackOn(opening.attacked);
    if (stage == STAGE_OF_LAIRS)
        BeginStageOfLairs();
    if (stage == STAGE_OF_HIVES)
        PlaceStageSixObjectives(0);
    if (stage == STAGE_OF_THE_MIND)
        QueueNewsEvent(NEWS_ALL_PORTALS_FOUND);
    if (opening.hasNews)
        QueueNewsEvent(NEWS_STAGE);
}

void CountSettledMission(int32_t mission, bool won)
{
    CCampaign& campaign = *g_lpCampaign;
    if (IsCampaignOver())
        return;
    if (mission != MISSION_AMBUSH && campaign.m_nStage < STAGE_OF_LAIRS) // then days count
        campaign.m_nStageCounter++;
    // At most one stage is passed for each mission, and the new one is already in force for
    // OfferPortal below.
    if (IsStageOver(mission, won))
        EnterStage(campaign.m_nStage + 1);
    OfferPortal();
}

void OfferPortal()
{
    CCampaign& campaign = *g_lpCampaign;
    const auto isPortal = [](const CityMission& mission)
    { return !mission.IsFree() && mission.m_nMission == MISSION_PORTAL; };
    if (campaign.m_nStage != STAGE_OF_THE_MIND || std::ranges::any_of(campaign.m_Missions, isPortal))
        return;

    CityCell cell; // without a hive, anywhere
    PassingChoice choice;
    // Takes is asked last, so hives that are inactive or already have a mission don't enter the
    // choice. The last one taken stays.
    for (const HiveObjective& hive : campaign.m_Hives)
        if (hive.m_nActive != HIVE_NONE && campaign.FindMissionAt(hive.Cell()) == -1 && choice.Takes())
            cell = hive.Cell();
    CreateCityMission(JOB_PORTAL, 0, cell);
}

bool IsMemberAtMind(int member)
{
    const MemberRecord* record = g_lpCharacterDatabase->GetMemberById(member + 1);
    return record && !record->m_bHired && record->m_nReturnTime == MemberRecord::AT_THE_MIND;
}

int CountMembersAtMind()
{
    int count = 0;
    for (int member = 0; member < CGameState::MEMBERS; member++)
        count += IsMemberAtMind(member);
    return count;
}

bool OfferLastBattle(CityCell portal)
{
    if (CountMembersAtMind() < MEMBERS_FOR_THE_MIND)
        return false;
    // Up to here nothing has changed. Afterwards whatever mission the slot held is overwritten.
    CityMission battle;
    battle.m_nX = portal.x;
    battle.m_nY = portal.y;
    battle.m_nMission = MISSION_MIND;
    battle.m_nLocationKind = LEVEL_MIND;
    battle.m_nStart = g_lpGameState->m_nStrategicClock;
    battle.m_nDeadline = NEVER;
    g_lpCampaign->m_Missions[CCampaign::OWN_MISSION] = battle;
    return true;
}
