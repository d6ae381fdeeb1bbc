/*
 * Moves the campaign's time on, one tick at a time. ClockStepsThisPass says how many ticks are
 * due, UpdateClock runs them, and StepClock does the work of one: it advances the clock first and
 * then compares everything with the new time. Jobs are made before StartAndEndMissions looks at
 * the slots, so one that starts at once is noticed in the same tick.
 */
#include "campaign/CampaignClock.h"

#include "campaign/Brood.h"
#include "campaign/CityMissions.h"
#include "campaign/DailyEvents.h"
#include "campaign/NewsEvents.h"
#include "campaign/Roster.h"
#include "services/Report.h"
#include "services/TweakFile.h"

#include <algorithm>

namespace
{

constexpr int32_t HEALING_TIME = DAY / 10;
constexpr int32_t CONVOY_TIME = 540; // for a row of the city
constexpr int32_t CONVOY_EXIT = 26;
constexpr int32_t FIRST_JOB = 100;

void HealMembers()
{
    for (int id = 1; id <= CGameState::MEMBERS; id++)
    {
        MemberRecord* member = g_lpCharacterDatabase->GetMemberById(id);
        if (member && member->m_bHired && member->m_nHealth < member->m_nMaxHealth)
            member->m_nHealth += member->m_nMaxHealth / 25;
    }
}

void AdjustMissionsPerDay()
{
    // Moves by one a day towards a limit: up to 3 in stages 0 and 1, up to 4 from there until the
    // lairs, then down to 2. In later stages the number stays.
    int32_t& missions = g_lpGameState->m_nMissionsPerDay;
    const int32_t stage = g_lpGameState->m_nCampaignStage;
    if (stage < STAGE_OF_LAIRS)
        missions = std::min(missions + 1, stage <= 1 ? 3 : 4);
    else if (stage == STAGE_OF_LAIRS)
        missions = std::max(missions - 1, 2);
}

void MoveConvoys(bool quiet)
{
    for (int slot = 0; slot < CCampaign::MISSIONS; slot++)
    {
        CityMission& mission = g_lpCampaign->m_Missions[slot];
        if (!mission.m_bMoving || !HasStarted(mission))
            continue;
        // A convoy in row 25 would reach 26, so it is removed instead of moved.
        if (mission.m_nY + 1 >= CONVOY_EXIT)
        {
            RemoveCityMission(slot, !quiet, false);
            continue;
        }
        mission.m_nY++;
        // The kind of place depends on the cell, so it is read again after the move.
        mission.m_nLocationKind = StreetsAt(mission.Cell());
    }
}

void StartMission(const CityMission& mission)
{
    const int32_t number = EffectiveMissionNumber(mission);
    if (number == MISSION_SUPPLIES || number == MISSION_SUPPLIES_OUT)
    {
        QueueNewsEvent(
            number == MISSION_SUPPLIES ? NEWS_SUPPLIES_ARRIVE : NEWS_SUPPLIES_DEPART, mission.Cell());
        NoteMissionEvent();
    }
    g_lpCampaign->m_nClockSpeed = 1;
}

void StartAndEndMissions(bool quiet)
{
    const int32_t now = g_lpGameState->m_nStrategicClock;
    for (int slot = 0; slot < CCampaign::MISSIONS; slot++)
    {
        const CityMission& mission = g_lpCampaign->m_Missions[slot];
        if (!HasStarted(mission))
            continue;
        // Equality is enough because the clock passes through each tick singly; a start set in the
        // past would not be noticed.
        if (mission.m_nStart == now)
            StartMission(mission);
        // The job being attended cannot run out.
        if (mission.m_nDeadline <= now && slot != g_lpCampaign->m_nAttendedMission)
        {
            DebugPrint("Adding victory point for missing a mission\n");
            AddVictoryPoint();
            RemoveCityMission(slot, !quiet, false);
        }
    }
}

void StepClock(bool quiet)
{
    CGameState& game = *g_lpGameState;
    // Runs before the clock advances, so an event exactly one day older than the old time is still
    // kept.
    std::erase_if(game.m_RecentMissionEvents,
        [yesterday = game.m_nStrategicClock - DAY](int32_t tick) { return tick < yesterday; });
    const int32_t now = ++game.m_nStrategicClock;
    const GameRandScope scope(MomentSeed(MOMENT_CLOCK_STEP));
    g_lpCampaign->m_nInterruptedSlot = -1;

    if (now % HEALING_TIME == 0)
        HealMembers();
    ReturnAbsentMembers();
    if (game.m_nCampaignStage < STAGE_OF_LAIRS)
        ResolveBroodAttacks();
    if (now % DAY == 0)
    {
        AdjustMissionsPerDay();
        RunDailyEvents();
    }
    if (game.m_nCampaignStage == STAGE_OF_LAIRS && now % (HOUR * g_Tweak.values.lairGrowthCycle) == 0)
        GrowLairs();
    if (now % CONVOY_TIME == 0)
        MoveConvoys(quiet);
    // Counts from tick 100: with 3 missions a day, a job comes every third of a day after it. The
    // number of missions must not be 0 or greater than DAY, or this divides by zero.
    if ((now - FIRST_JOB) % (DAY / game.m_nMissionsPerDay) == 0)
        GenerateCityMission();
    StartAndEndMissions(quiet);
}

} // namespace

int ClockStepsThisPass()
{
    return g_lpCampaign->m_News.empty() ? g_lpCampaign->m_nClockSpeed : 0;
}

void UpdateClock(int steps, bool quiet)
{
    // Asked before each step, since a step may itself end the campaign.
    for (int i = 0; i < steps && !IsCampaignOver(); i++)
        StepClock(quiet);
}

void FastForwardClock(int steps)
{
    UpdateClock(steps, true);
}
