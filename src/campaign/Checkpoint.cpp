#include "campaign/Checkpoint.h"

#include "services/ByteReader.h"
#include "services/ByteWriter.h"

CampaignCheckpoint g_Checkpoint;

void CampaignCheckpoint::Take()
{
    ByteWriter block;
    g_lpGameState->Save(block);
    m_State = State{*g_lpCampaign, g_lpCharacterDatabase->m_Members, block.TakeData(),
        g_lpGameState->m_RecentMissionEvents};
}

void CampaignCheckpoint::PutBack()
{
    if (!m_State)
        return;
    ByteReader block(m_State->gameState);
    g_lpGameState->Load(block, CGameState::BLOCK_VERSION);
    *g_lpCampaign = std::move(m_State->campaign);
    g_lpCharacterDatabase->m_Members = std::move(m_State->members);
    g_lpGameState->m_RecentMissionEvents = std::move(m_State->recentEvents);
    m_State.reset();
    g_OutdatedViews = {};
}
