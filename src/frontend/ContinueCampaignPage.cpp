#include "frontend/ContinueCampaignPage.h"

#include "campaign/CampaignCode.h"
#include "campaign/CampaignStart.h"
#include "frontend/CampaignPages.h"
#include "services/FileHelpers.h"

#include <algorithm>

void ContinueCampaignPage::Run()
{
    constexpr size_t LENGTH = 10;
    // Briefings show it behind a word, which may be typed, too.
    const size_t start = std::max(m_szCode.size(), LENGTH) - LENGTH;
    const std::optional<CampaignCode> code = ReadCampaignCode(std::string_view(m_szCode).substr(start));
    m_Start.m_bDisabled = !code || !IsGameName(m_FrontEnd.m_szGameName);
    m_FrontEnd.RunWidgets(m_Widgets);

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
