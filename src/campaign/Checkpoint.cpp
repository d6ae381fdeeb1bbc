/*
 * Copies a saved campaign back over the live one, marks the city map outdated and then discards
 * the copy.
 */
#include "campaign/Checkpoint.h"

CampaignCheckpoint g_Checkpoint;

void CampaignSnapshot::PutBack() const
{
    *g_lpCampaign = campaign;
    *g_lpGameState = game;
    g_lpCharacterDatabase->m_Members = members;
    g_lpCharacterDatabase->m_Creatures = creatures;
    g_bCityMapOutdated = true;
}

void CampaignCheckpoint::PutBack()
{
    if (!m_Snapshot)
        return;
    m_Snapshot->PutBack();
    m_Snapshot.reset();
}
