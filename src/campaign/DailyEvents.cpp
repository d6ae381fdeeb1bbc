/*
 * Runs what a new day brings in the campaign: stock and recruits first, then the events that fit
 * the stage, and the offer of a portal last. Most events end in a request for a job on the city
 * map. AskForSupplyReport and ReportCrash send their news only once that job exists.
 */
#include "campaign/DailyEvents.h"

#include "campaign/City.h"
#include "campaign/CityMissions.h"
#include "campaign/CitySites.h"
#include "campaign/Depot.h"
#include "campaign/NewsEvents.h"
#include "campaign/Recruits.h"
#include "campaign/SharedCampaign.h"
#include "campaign/Stages.h"

#include <algorithm>
#include <utility>

namespace
{

void AttackUplink()
{
    constexpr int32_t OVERDUE = 110; // per cent of the stage

    if (MissionProgressPercent() > OVERDUE)
        for (const CitySite& site : g_lpCampaign->m_Sites)
            if (site.m_bActive && site.m_nKind == SITE_UPLINK)
                RaiseUplinkMission(site.Cell());
}

// The more attacks are going on, the sooner the depot asks for help. At last it gives up.
void AskForSupplyReport()
{
    constexpr int CHANCE_PER_ATTACK = 5; // per cent
    constexpr int32_t PATIENCE = 3;

    // Four attacks make 20 per cent; twenty or more make it certain.
    const bool asks = GameRand() % 100 < CHANCE_PER_ATTACK * CountActiveTableEntries();
    if (!asks || !CreateCityMission(JOB_SUPPLY_REPORT))
        return;
    const bool isPatient = g_lpCampaign->m_nSupplyReports < PATIENCE;
    // The count stands at 0, 1 and 2 for the three requests, so the fourth report halts the
    // supplies.
    if (!isPatient)
        g_lpCampaign->m_bSuppliesHalted = 1;
    QueueNewsEvent(isPatient ? NEWS_SUPPLY_REQUEST : NEWS_SUPPLIES_HALTED);
    g_lpCampaign->m_nSupplyReports++;
}

void SendConvoy()
{
    constexpr int ODDS = 10; // one day in so many
    constexpr int32_t FIRST_ROW = 2;

    if (RuntimeRand() % ODDS != 0)
        return;
    CityCell start;
    PassingChoice choice(RuntimeRand);
    for (int x = 0; x < CITY_WIDTH; x++)
        if (CityTileClass(CityCell{x, FIRST_ROW}) != LEVEL_SEWERS && choice.Takes())
            start = {x, FIRST_ROW};
    // Without this check a convoy with no start would end up in some drawn street, as
    // CreateCityMission takes a cell outside the city for none given.
    if (IsInCity(start))
        CreateCityMission(JOB_CONVOY, RuntimeRand() % DAY, start);
}

// Somebody found out more about the hives, and was shot down.
void ReportCrash()
{
    const auto left =
        static_cast<int32_t>(std::ranges::count(g_lpCampaign->m_Hives, 0, &HiveObjective::m_bDone));
    // The new count is stored even if no job can be created, so a crash that finds no slot is not
    // made up for the next day.
    if (left == std::exchange(g_lpCampaign->m_nHivesLeft, left))
        return;
    const bool isHard = g_lpGameState->m_nDifficulty == 2;
    // Only the count reached matters: a fall from 8 to 6 in one day passes over 7 and brings no
    // crash.
    const bool hasCrashed = isHard ? left == 3 || left == 5 || left == 7 || left == 8 : left % 2 == 1;
    if (hasCrashed && CreateCityMission(JOB_CRASH))
        QueueNewsEvent(NEWS_CRASH);
}

} // namespace

void RunDailyEvents()
{
    const int32_t stage = g_lpGameState->m_nCampaignStage;
    g_lpCampaign->m_bFileOfTheDay = 0;
    DailyRestock();
    ReceiveRecruits();
    if (stage == STAGE_OF_LAIRS)
        AttackUplink();
    if (!IsShared())
        AskForSupplyReport();
    if (stage < STAGE_OF_THE_MIND)
        SendConvoy();
    if (stage == STAGE_OF_LAIRS)
        g_lpCampaign->m_nStageCounter++;
    if (stage == STAGE_OF_HIVES)
        ReportCrash();
    OfferPortal();
}
