/*
 * Picks out the campaign's missions that count as jobs and measures the time they leave. IsJob is
 * the common test behind the list and the check of a site; the grades of urgency compare TimeLeft
 * with fixed limits.
 */
#include "strategic/CityJobs.h"

#include "campaign/CityMissions.h"
#include "campaign/GameState.h"
#include "campaign/Stages.h"

#include <algorithm>

// The last battle waits in the slot of the player's own missions.
bool IsJob(int slot)
{
    const CityMission& mission = g_lpCampaign->m_Missions[slot];
    return HasStarted(mission) && (slot != CCampaign::OWN_MISSION || mission.m_nMission == MISSION_MIND);
}

std::vector<int> ListJobs()
{
    std::vector<int> slots;
    for (int slot = 0; slot < CCampaign::MISSIONS; slot++)
        if (IsJob(slot))
            slots.push_back(slot);
    // Equal deadlines keep the order of their slots: deadlines 50, 20, 50 in slots 0, 1, 2 give 1,
    // 0, 2.
    std::ranges::stable_sort(slots, {}, [](int slot) { return g_lpCampaign->m_Missions[slot].m_nDeadline; });
    return slots;
}

bool IsAttacked(const CitySite& site)
{
    const int slot = g_lpCampaign->FindMissionAt(site.Cell());
    // The test for -1 comes first, as IsJob uses the slot as an index.
    return slot != -1 && IsJob(slot);
}

int32_t TimeLeft(const CityMission& mission)
{
    // Negative once the deadline has passed, which counts as both pressing and urgent.
    return mission.m_nDeadline - g_lpGameState->m_nStrategicClock;
}

bool IsPressing(const CityMission& mission)
{
    constexpr int32_t LONG = 10 * DAY;
    return TimeLeft(mission) < LONG;
}

bool IsUrgent(const CityMission& mission)
{
    constexpr int32_t SHORT = 3 * HOUR;
    return TimeLeft(mission) < SHORT;
}
