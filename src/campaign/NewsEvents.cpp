/*
 * Keeps the queue of news flashes and counts the brood's victories. The queue is a flat list of
 * numbers in which an event with a cell takes three words and others take one, so it can only be
 * read from the front. An event that ends the campaign stands alone and blocks later ones.
 */
#include "campaign/NewsEvents.h"

#include "campaign/Brood.h"
#include "services/Report.h"

#include <string>

bool IsNewsWaiting(const CCampaign& campaign, int32_t event)
{
    const std::vector<int32_t>& news = campaign.m_News;
    // Stepping over cells keeps coordinates from passing for events: in 4, 129, 7, 2 the 7 is
    // never compared.
    for (size_t i = 0; i < news.size(); i += news[i] >= FIRST_NEWS_WITH_CELL ? 3 : 1)
        if (news[i] == event)
            return true;
    return false;
}

bool IsCampaignOver()
{
    const std::vector<int32_t>& news = g_lpCampaign->m_News;
    // The last word can also be the y of a cell, so coordinates must stay below FIRST_LAST_NEWS.
    return !news.empty() && news.back() >= FIRST_LAST_NEWS;
}

void QueueNewsEvent(int32_t event, CityCell cell)
{
    std::vector<int32_t>& news = g_lpCampaign->m_News;
    if (event >= FIRST_LAST_NEWS)
    {
        news = {event};
        return;
    }
    const bool hasCell = event >= FIRST_NEWS_WITH_CELL;
    if (IsCampaignOver() || news.size() + (hasCell ? 3 : 1) > CCampaign::MAX_NEWS_WORDS)
        return;
    news.push_back(event);
    if (hasCell)
        news.insert(news.end(), {cell.x, cell.y});
}

void AddVictoryPoint()
{
    constexpr int POINTS_FOR_AN_ATTACK = 3;

    if (!g_lpCampaign->m_bCountsVictories || g_lpGameState->m_nCampaignStage >= STAGE_OF_LAIRS)
        return;
    g_lpCampaign->m_nVictoryPoints++;
    DebugPrint(("VPs now: " + std::to_string(g_lpCampaign->m_nVictoryPoints) + '\n').c_str());
    // Attacks come at 3, 6, 9 and so on. Zero would divide evenly too, hence the first test.
    if (g_lpCampaign->m_nVictoryPoints > 0 && g_lpCampaign->m_nVictoryPoints % POINTS_FOR_AN_ATTACK == 0)
        LaunchBroodAttack();
}
