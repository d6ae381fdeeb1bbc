#pragma once

#include "frontend/CommonWidgets.h"
#include "frontend/FrontEnd.h"
#include "network/NetworkTexts.h"

#include <string>

// Begins a campaign in the city of another one, whose code a briefing has shown.
class ContinueCampaignPage final : public FrontEndPage
{
public:
    using FrontEndPage::FrontEndPage;
    void Run() override;

private:
    std::string m_szCode;

    TextField m_Code{m_Widgets, "campaign code", {157, 160}, {162, 165, 572, 193}, m_szCode, 10};
    Label m_CodeLabel{m_Widgets, {159, 135}, NetworkText(TEXT_CAMPAIGN_CODE)};
    TextField m_Name{m_Widgets, "game name", {157, 234}, {162, 239, 572, 267}, m_FrontEnd.m_szGameName, 18};
    Label m_NameLabel{m_Widgets, {159, 210}, NetworkText(TEXT_GAME_NAME)};
    StartButton m_Start{m_Widgets};
    BackButton m_Back{m_Widgets};
};
