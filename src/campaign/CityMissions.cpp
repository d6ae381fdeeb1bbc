/*
 * Creates, draws and removes the jobs on the city map. CreateCityMission looks a given type up in
 * two tables, attacked bases first; GenerateCityMission draws place and mission by the stage
 * instead. Both fill a local mission and copy it into a free slot of m_Missions only when a cell
 * was found, so a failed attempt leaves the slots alone. Both also note an event, and
 * RemoveCityMission uses the length of that list to decide whether a miss costs a victory point.
 */
#include "campaign/CityMissions.h"

#include "campaign/Brood.h"
#include "campaign/City.h"
#include "campaign/CitySites.h"
#include "campaign/NewsEvents.h"
#include "campaign/SharedCampaign.h"
#include "campaign/Stages.h"
#include "services/Report.h"

#include <algorithm>
#include <span>
#include <utility>

namespace
{

constexpr int32_t HALF_A_DAY = DAY / 2;
constexpr size_t MAX_RECENT_EVENTS = 64;
constexpr size_t CALM_DAY = 3; // a busier one excuses the jobs that were missed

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
constexpr Placement DOCKS{LEVEL_DOCKS, 109, 128};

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
    {JOB_LAB_ATTACKED, SITE_LAB, LEVEL_LAB, MISSION_LAB, MISSION_LAST_LAB},
    {JOB_HQ_ATTACKED, SITE_HQ, LEVEL_HQ, MISSION_HQ, MISSION_LAST_HQ},
    {JOB_FCP_ATTACKED, SITE_FCP, LEVEL_FCP, MISSION_FCP, MISSION_LAST_FCP},
};

struct Job
{
    int32_t type; // CityMissionType
    int32_t mission;
    Placement (*draw)();
    // Ticks on top of the usual half day, so the supply jobs stay open for two halves and the
    // portal for a hundred days more.
    int32_t extraTime;
};
constexpr Job JOBS[] = {
    {JOB_SUPPLIES_ARRIVE, MISSION_SUPPLIES, DrawStreets, HALF_A_DAY},
    {JOB_SUPPLIES_DEPART, MISSION_SUPPLIES_OUT, DrawStreets, HALF_A_DAY},
    {JOB_SUPPLIES, MISSION_SUPPLIES_BOTH_WAYS, DrawStreets, HALF_A_DAY},
    {JOB_CONTACT, MISSION_CONTACT, DrawStreets, 0},
    {JOB_UPLINK_ATTACKED, MISSION_UPLINK, DrawStreets, 0},
    {JOB_SUPPLY_REPORT, MISSION_LOST_ITEMS, DrawWorks, 0},
    {JOB_CRASH, MISSION_CRASH_ITEM, DrawWorks, 0},
    {JOB_CONVOY, MISSION_CONVOY, DrawStreets, 0},
    {JOB_PORTAL, MISSION_PORTAL, DrawStreets, 100 * DAY},
};

// A cell given by the caller is taken as it is, whatever its tile; only without one are the
// streets drawn and a free tile searched. A failed search gives a cell outside the city, and so
// the result is false.
bool PlaceJob(const Job& job, CityCell cell, CityMission& mission)
{
    mission.m_nMission = job.mission;
    mission.m_nDeadline = job.extraTime;
    mission.m_bMoving = job.type == JOB_CONVOY;
    if (IsInCity(cell))
        mission.m_nLocationKind = StreetsAt(cell);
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
    // Sites of this kind count whether they are active or not; a count of 1 is the attacked site
    // itself.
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

// --- Everyday jobs

Placement DrawEverydayPlacement(int32_t stage)
{
    const int draw = RuntimeRand();
    // Places 0 and 1 are the slums, 2 the works, 3 to 6 the other streets and 7 the docks. Stage 0
    // keeps to 3 to 5, stage 1 adds the works, and stage 2 has all but the docks.
    const int place = stage == 0   ? 3 + draw % 3
                      : stage == 1 ? 2 + draw % 4
                      : stage == 2 ? draw % 7
                                   : draw % 8;
    if (place == 2)
        return DrawWorks();
    // The works take up number 2 without being in STREETS, so the places after them move down by
    // one: 3 gives STREETS[2] and 6 gives STREETS[5].
    return place == 7 ? DOCKS : STREETS[place < 2 ? place : place - 1];
}

int32_t DrawEverydayMission(int32_t stage, int32_t level)
{
    constexpr int32_t EARLY_WORKS[] = {MISSION_TWIN_GENERATORS, MISSION_TWO_SWITCHES};
    constexpr int32_t WORKS[] = {
        MISSION_CHARGED_CELLS, MISSION_INSTRUMENTS, MISSION_TWIN_GENERATORS, MISSION_TWO_SWITCHES};
    constexpr int32_t FIRST_STAGE[] = {MISSION_DEVICE, MISSION_CONTACT, MISSION_CARS, MISSION_CULTISTS};
    constexpr int32_t SECOND_STAGE[] = {MISSION_CULTISTS, MISSION_DEACON, MISSION_VAN, MISSION_GUARDED_DEVICE,
        MISSION_TOTEM, MISSION_PEOPLE_IN_NEED, MISSION_ARMOURED_CAR, MISSION_SEWER_PUMPS, MISSION_BINS};
    // The entry that stands here twice is drawn 2 times in 16.
    constexpr int32_t LATER[] = {MISSION_GUARDED_DEVICE, MISSION_ARTEFACT, MISSION_SHIELDED_EGGS,
        MISSION_CRATES, MISSION_STREET_EGGS, MISSION_DEVICE, MISSION_CONTACT, MISSION_WAIT_FOR_BROOD,
        MISSION_HUNTER, MISSION_STREET_CELLS, MISSION_STREET_CELLS, MISSION_PEOPLE_IN_NEED, MISSION_UNBORN,
        MISSION_BEACONS, MISSION_WALKING_MACHINES, MISSION_BROOD_MACHINES};

    const auto draw = [](std::span<const int32_t> missions)
    { return missions[RuntimeRand() % missions.size()]; };
    if (level == LEVEL_STEELWORKS || level == LEVEL_INDUSTRIAL)
        return stage <= 1 ? draw(EARLY_WORKS) : draw(WORKS);
    const int32_t mission = stage == 0 ? draw(FIRST_STAGE) : stage == 1 ? draw(SECOND_STAGE) : draw(LATER);
    // One soldier would go, and all friends but one look on.
    return mission == MISSION_HUNTER && IsShared() ? MISSION_WAIT_FOR_BROOD : mission;
}

// False when there is no room in the streets drawn.
bool DrawEverydayJob(int32_t stage, CityMission& mission)
{
    const Placement placement = DrawEverydayPlacement(stage);
    const CityCell cell = PickMissionTile(placement.firstTile, placement.lastTile);
    mission.m_nX = cell.x;
    mission.m_nY = cell.y;
    mission.m_nMission = DrawEverydayMission(stage, placement.level);
    mission.m_nLocationKind = mission.m_nMission == MISSION_SEWER_PUMPS ? LEVEL_SEWERS : placement.level;
    mission.m_nMinimumSquad = EffectiveMissionNumber(mission) == MISSION_HUNTER ? 1 : 4;
    return IsInCity(cell);
}

// The mission that closes the second stage may repeat: while every everyday job turns into it, the
// loop in GenerateCityMission would not end otherwise.
bool IsRepeat(int32_t number, int32_t stage)
{
    const std::span<const int32_t> recent(g_lpCampaign->m_RecentMissions);
    // Stage 0 draws from just four missions, so only the last three are barred and there is still
    // one left to draw.
    return number != MISSION_DISGUISED_INITIATES &&
           std::ranges::count(recent.first(stage == 0 ? 3 : 4), number) > 0;
}

} // namespace

// Slots from OWN_MISSION on are never handed out here.
int FindFreeCityMission()
{
    const auto& missions = g_lpCampaign->m_Missions;
    const auto end = missions.begin() + CCampaign::OWN_MISSION;
    const auto slot =
        std::find_if(missions.begin(), end, [](const CityMission& job) { return job.IsFree(); });
    return slot == end ? -1 : static_cast<int>(slot - missions.begin());
}

// Walks the whole map and lets PassingChoice pick among the cells that fit; the last one taken
// stands. A cell is ruled out by brood, by an active site, or by a job in any slot, even one that
// has not started.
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
            // Takes() stands last so that it is asked only about cells that passed the other
            // tests; asked sooner, it could spend its pick on a cell that is then refused.
            if (tile >= firstTile && tile <= lastTile && !IsBroodCell(cell) &&
                std::ranges::find(g_lpCampaign->m_Missions, cell, &CityMission::Cell) ==
                    g_lpCampaign->m_Missions.end() &&
                std::ranges::none_of(g_lpCampaign->m_Sites, isActiveSite) && choice.Takes())
                chosen = cell;
        }
    return chosen;
}

// Past 64 entries new events are dropped. RemoveCityMission does not mind, as it only asks whether
// there are more than three.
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
    // The slot is checked first because PlaceDefence also sets the campaign's preferred target,
    // which must not change without a mission.
    if (slot == -1 || !Place(type, cell, mission))
        return false;
    mission.m_nStart = g_lpGameState->m_nStrategicClock + delay;
    // Up to now m_nDeadline holds only the job's extra time. A contact that starts at tick 1000
    // has none, so it ends at 1000 plus half a day.
    mission.m_nDeadline += mission.m_nStart + HALF_A_DAY;
    g_lpCampaign->m_Missions[slot] = mission;
    NoteMissionEvent();
    if (delay == 0)
        g_lpCampaign->m_nClockSpeed = 1;
    return true;
}

void RaiseUplinkMission(CityCell cell)
{
    if (g_lpCampaign->FindMissionAt(cell) == -1 && CreateCityMission(JOB_UPLINK_ATTACKED, 0, cell))
        QueueNewsEvent(NEWS_UPLINK_ATTACKED, cell);
}

void GenerateCityMission()
{
    constexpr int32_t EXTRA_TIME = 600;

    CGameState& game = *g_lpGameState;
    const int32_t stage = game.m_nCampaignStage;
    const int slot = FindFreeCityMission();
    // A call with the flag off only turns it on and draws nothing. The exchange comes first, so
    // the flag is set in the late stages and with full slots too.
    if (!std::exchange(game.m_bGenerateCityMissions, true) || stage >= STAGE_OF_LAIRS || slot == -1)
        return;

    CityMission mission;
    do
    {
        if (!DrawEverydayJob(stage, mission))
            return;
    } while (IsRepeat(EffectiveMissionNumber(mission), stage));
    mission.m_nStart = game.m_nStrategicClock;
    // The missions per day must not be zero. At four a day the job stays open for a quarter of a
    // day and 600 ticks.
    mission.m_nDeadline = mission.m_nStart + DAY / game.m_nMissionsPerDay + EXTRA_TIME;
    g_lpCampaign->m_Missions[slot] = mission;

    auto& recent = g_lpCampaign->m_RecentMissions;
    std::shift_right(recent.begin(), recent.end(), 1);
    // The list keeps what will be played, not what was drawn, because IsRepeat is asked about the
    // same number.
    recent.front() = EffectiveMissionNumber(mission);
    NoteMissionEvent();
    g_lpCampaign->m_nClockSpeed = 1;
}

bool HasStarted(const CityMission& mission)
{
    return !mission.IsFree() && mission.m_nStart <= g_lpGameState->m_nStrategicClock;
}

// Worked out on each call and not written back: a waiting job gives another number as soon as the
// counter comes within one of the stage's end. If the stage ends at 10, that is from 9 on. A
// mission number of -1 stays -1.
int32_t EffectiveMissionNumber(const CityMission& mission)
{
    // Supplies, attacks on bases and their sources, and ambushes stay what they are.
    constexpr int32_t LASTING[] = {-1, MISSION_AMBUSH, MISSION_HQ, MISSION_FCP, MISSION_SUPPLIES_OUT,
        MISSION_SUPPLIES, MISSION_SUPPLIES_BOTH_WAYS, MISSION_CULT_STRONGHOLD, MISSION_BROOD_STRONGHOLD,
        MISSION_LAB, MISSION_LAST_LAB, MISSION_LAST_HQ, MISSION_LAST_FCP};
    const bool closesStage = g_lpCampaign->m_nStage == 1 && g_lpCampaign->m_nStageCounter >= StageEnd(1) - 1;
    return closesStage && std::ranges::count(LASTING, mission.m_nMission) == 0 ? MISSION_DISGUISED_INITIATES
                                                                               : mission.m_nMission;
}

LevelType StreetsAt(CityCell cell)
{
    const LevelType level = CityTileClass(cell);
    return level == LEVEL_SEWERS ? LEVEL_UPTOWN_RESIDENTIAL : level;
}

void RemoveCityMission(int slot, bool missed, bool keepSites)
{
    CityMission& mission = g_lpCampaign->m_Missions[slot];
    // Kept before the mission's coordinates are wiped; the mark of the miss and the search for the
    // site both need it.
    const CityCell cell = mission.Cell();
    // With three events noted a miss still costs the point, with four it is excused.
    const bool costsPoint = missed && g_lpGameState->m_RecentMissionEvents.size() <= CALM_DAY;
    mission.m_nX = mission.m_nY = -1;
    mission.m_bMoving = 0;
    if (costsPoint)
    {
        g_lpCampaign->m_LastMissed = cell;
        AddVictoryPoint();
        DebugPrint("Adding extra victory point for missing attendable mission\n");
    }

    // A convoy only passes by.
    if (keepSites || mission.m_nMission == MISSION_CONVOY)
        return;
    auto& sites = g_lpCampaign->m_Sites;
    const auto site = std::ranges::find(sites, cell, &CitySite::Cell);
    if (site != sites.end())
        LoseSite(*site);
    // Comes after the loss, so that a kind of base of which none is left is noticed. It runs even
    // when no site stood on the cell.
    CountSites();
}
