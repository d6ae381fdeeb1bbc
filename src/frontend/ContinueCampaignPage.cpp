/*
 * Offers a code and a name, and creates a single player campaign from them through CreateCampaign
 * once the front end reports it due.
 */
#include "frontend/ContinueCampaignPage.h"

#include "campaign/CampaignCode.h"
#include "campaign/CampaignStart.h"
#include "frontend/CampaignPages.h"
#include "services/FileHelpers.h"

void ContinueCampaignPage::Run()
{
    const std::optional<CampaignCode> code = ReadCampaignCode(m_szCode);
    m_Start.m_bDisabled = !code || !IsGameName(m_FrontEnd.m_szGameName);
    m_FrontEnd.RunWidgets(m_Widgets);

    // The code is read afresh in each pass, so it is tested again before use.
    if (m_FrontEnd.IsCampaignDue() && code)
        CreateCampaign(m_FrontEnd, *code, GAME_SINGLE);
    if (m_Start.m_bClicked)
    {
        m_FrontEnd.PlayClick();
        m_FrontEnd.AskForCampaign(FoldersOf(m_FrontEnd.m_szGameName, GAME_SINGLE).saves);
    }
    else if (m_FrontEnd.BackAsked(m_Back))
        m_FrontEnd.GoBack();
}
