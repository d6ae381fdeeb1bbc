#include "campaign/CityMissions.h"

#include "campaign/Brood.h"
#include "campaign/City.h"
#include "campaign/CitySites.h"
#include "campaign/NewsEvents.h"
#include "services/Report.h"

#include <algorithm>

namespace
{

constexpr int32_t HALF_A_DAY = DAY / 2;
constexpr size_t MAX_RECENT_EVENTS = 64;
constexpr size_t CALM_DAY = 3; // a busier one excuses the jobs that were missed
constexpr int CONVOY = 35;

// Where a job may be: streets of one kind.
struct Placement
{
    LevelType level;
    int32_t firstTile;
    int32_t lastTile;
};
constexpr Placement STREETS[] = {
    {LEVEL_SLUM_COMMERCIAL, 17, 20},
    {LEVEL_SLUM_RESIDENTIAL, 21, 24},
    {LEVEL_MIDTOWN_COMMERCIAL, 9, 12},
    {LEVEL_MIDTOWN_RESIDENTIAL, 13, 16},
    {LEVEL_UPTOWN_RESIDENTIAL, 37, 40},
    {LEVEL_UPTOWN_COMMERCIAL, 173, 176},
};

Placement DrawStreets()
{
    const int draw = RuntimeRand();
    return g_lpGameState->m_nCampaignStage <= 1 ? STREETS[2 + draw % 2] : STREETS[draw % 6];
}
Placement DrawWorks()
{
    return {RuntimeRand() % 2 == 1 ? LEVEL_STEELWORKS : LEVEL_INDUSTRIAL, 1, 8};
}

// An attacked base is defended inside; losing the last of its kind is another mission.
struct Defence
{
    int32_t type; // CityMissionType
    CitySiteKind site;
    LevelType level;
    int32_t mission;
    int32_t lastMission;
};
constexpr Defence DEFENCES[] = {
    {JOB_LAB_ATTACKED, SITE_LAB, LEVEL_LAB, 60, 61},
    {JOB_HQ_ATTACKED, SITE_HQ, LEVEL_HQ, 41, 62},
    {JOB_FCP_ATTACKED, SITE_FCP, LEVEL_FCP, 42, 63},
};

struct Job
{
    int32_t type; // CityMissionType
    int32_t mission;
    Placement (*draw)();
    int32_t extraTime;
};
constexpr Job JOBS[] = {
    {JOB_SUPPLIES_ARRIVE, 44, DrawStreets, HALF_A_DAY},
    {JOB_SUPPLIES_DEPART, 43, DrawStreets, HALF_A_DAY},
    {JOB_SUPPLIES, 45, DrawStreets, HALF_A_DAY},
    {JOB_CONTACT, 15, DrawStreets, 0},
    {JOB_UPLINK_ATTACKED, 33, DrawStreets, 0},
    {JOB_SUPPLY_REPORT, 7, DrawWorks, 0},
    {JOB_CRASH, 22, DrawWorks, 0},
    {JOB_CONVOY, CONVOY, DrawStreets, 0},
    {JOB_PORTAL, 36, DrawStreets, 100 * DAY},
};

bool PlaceJob(const Job& job, CityCell cell, CityMission& mission)
{
    mission.m_nMission = job.mission;
    mission.m_nDeadline = job.extraTime;
    mission.m_bMoving = job.type == JOB_CONVOY;
    if (IsInCity(cell))
        mission.m_nLocationKind = CityTileClass(cell);
    else
    {
        const Placement placement = job.draw();
        mission.m_nLocationKind = placement.level;
        cell = PickMissionTile(placement.firstTile, placement.lastTile);
    }
    mission.m_nX = cell.x;
    mission.m_nY = cell.y;
    return IsInCity(cell);
}

bool PlaceDefence(const Defence& defence, CityCell cell, CityMission& mission)
{
    const auto& sites = g_lpCampaign->m_Sites;
    const auto site = std::ranges::find_if(sites, [&](const CitySite& candidate)
        { return candidate.m_nKind == defence.site && candidate.Cell() == cell; });
    if (site == sites.end())
        return false;
    const bool isLast = std::ranges::count(sites, defence.site, &CitySite::m_nKind) == 1;
    g_lpCampaign->m_nPreferredTarget = defence.site;
    mission.m_nX = cell.x;
    mission.m_nY = cell.y;
    mission.m_nLocationKind = defence.level;
    mission.m_nMission = isLast ? defence.lastMission : defence.mission;
    if (defence.site == SITE_HQ)
        mission.m_nSite = static_cast<int32_t>(site - sites.begin()) + 1;
    return true;
}

bool Place(int32_t type, CityCell cell, CityMission& mission)
{
    for (const Defence& defence : DEFENCES)
        if (defence.type == type)
            return PlaceDefence(defence, cell, mission);
    for (const Job& job : JOBS)
        if (job.type == type)
            return PlaceJob(job, cell, mission);
    return false;
}

} // namespace

int FindFreeCityMission()
{
    const auto& missions = g_lpCampaign->m_Missions;
    const auto end = missions.begin() + CCampaign::OWN_MISSION;
    const auto slot =
        std::find_if(missions.begin(), end, [](const CityMission& job) { return job.IsFree(); });
    return slot == end ? -1 : static_cast<int>(slot - missions.begin());
}

CityCell PickMissionTile(int32_t firstTile, int32_t lastTile)
{
    CityCell chosen;
    PassingChoice choice(RuntimeRand);
    for (int x = 0; x < CITY_WIDTH; x++)
        for (int y = 0; y < CITY_HEIGHT; y++)
        {
            const CityCell cell{x, y};
            const int32_t tile = g_lpCampaign->m_Tiles[cell];
            const auto isActiveSite = [cell](const CitySite& site)
            { return site.m_bActive && site.Cell() == cell; };
            if (tile >= firstTile && tile <= lastTile && !IsBroodCell(cell) &&
                std::ranges::find(g_lpCampaign->m_Missions, cell, &CityMission::Cell) ==
                    g_lpCampaign->m_Missions.end() &&
                std::ranges::none_of(g_lpCampaign->m_Sites, isActiveSite) && choice.Takes())
                chosen = cell;
        }
    return chosen;
}

void NoteMissionEvent()
{
    std::vector<int32_t>& events = g_lpGameState->m_RecentMissionEvents;
    if (events.size() < MAX_RECENT_EVENTS)
        events.push_back(g_lpGameState->m_nStrategicClock);
}

bool CreateCityMission(int32_t type, int32_t delay, CityCell cell)
{
    const int slot = FindFreeCityMission();
    CityMission mission;
    if (slot == -1 || !Place(type, cell, mission))
        return false;
    mission.m_nStart = g_lpGameState->m_nStrategicClock + delay;
    mission.m_nDeadline += mission.m_nStart + HALF_A_DAY;
    g_lpCampaign->m_Missions[slot] = mission;
    NoteMissionEvent();
    if (delay == 0)
        g_lpCampaign->m_nClockSpeed = 1;
    g_OutdatedViews.missions = true;
    return true;
}

void RemoveCityMission(int slot, bool missed, bool keepSites)
{
    CityMission& mission = g_lpCampaign->m_Missions[slot];
    const CityCell cell = mission.Cell();
    const bool costsPoint = missed && g_lpGameState->m_RecentMissionEvents.size() <= CALM_DAY;
    mission.m_nX = mission.m_nY = -1;
    mission.m_bMoving = 0;
    g_OutdatedViews.missions = true;
    if (costsPoint)
    {
        g_lpCampaign->m_LastMissed = cell;
        AddVictoryPoint();
        DebugPrint("Adding extra victory point for missing attendable mission\n");
    }

    // A convoy only passes by.
    if (keepSites || mission.m_nMission == CONVOY)
        return;
    auto& sites = g_lpCampaign->m_Sites;
    const auto site = std::ranges::find(sites, cell, &CitySite::Cell);
    if (site != sites.end())
        LoseSite(*site);
    CountSites();
}
