#pragma once

#include "campaign/CampaignCode.h"
#include "campaign/GameState.h"
#include "frontend/CommonWidgets.h"
#include "frontend/FrontEnd.h"
#include "network/NetworkTexts.h"

class SinglePlayerPage final : public FrontEndPage
{
public:
    using FrontEndPage::FrontEndPage;
    void Run() override;

private:
    TextButton m_New{m_Widgets, "new campaign", {146, 134}, {166, 134, 431, 164}, FrameList::StartNewGame};
    TextButton m_Load{m_Widgets, "load game", {146, 165}, {166, 165, 351, 195}, FrameList::LoadGame};
    TextButton m_Training{m_Widgets, "training", {146, 196}, {166, 196, 316, 226}, FrameList::Training};
    TextButton m_Clone{m_Widgets, "clone game", {146, 227}, {166, 227, 451, 257}, FrameList::CloneGame};
    BackButton m_Back{m_Widgets};
};

// What the player chose last, as rows of the two lists; kept from one front end to the next.
struct CampaignChoices
{
    int length = 1;
    int difficulty = 1;
};
inline CampaignChoices g_CampaignChoices;
inline CampaignChoices g_EmailChoices = {0, 1};

// Leaves the menus for a campaign of that name and GameType, which gets its folders. False, with the player
// told, when they cannot be made.
bool StartCampaign(CFrontEnd& frontEnd, const std::string& name, int32_t gameType);

// Begins one of that length and difficulty in that city, in place of an older one of the player's game name.
void CreateCampaign(CFrontEnd& frontEnd, const CampaignCode& city, int32_t gameType);

class NewCampaignPage : public FrontEndPage
{
public:
    explicit NewCampaignPage(CFrontEnd& frontEnd, CampaignChoices& choices = g_CampaignChoices);
    void Run() override;

private:
    virtual int32_t GameType() const;

    CampaignChoices& m_LastChoices;

    Label m_LengthLabel{m_Widgets, {161, 130}, NetworkText(TEXT_CAMPAIGN_LENGTH)};
    Panel m_LengthPanel{m_Widgets, {158, 155}, FrameList::ListBox};
    TextList m_Length{m_Widgets, "length", {174, 165}, {169, 165, 569, 255}, 6};
    Label m_DifficultyLabel{m_Widgets, {161, 275}, NetworkText(TEXT_DIFFICULTY)};
    Panel m_DifficultyPanel{m_Widgets, {158, 295}, FrameList::ListBox};
    TextList m_Difficulty{m_Widgets, "difficulty", {175, 305}, {170, 305, 565, 395}, 6};
    TextField m_Name{m_Widgets, "game name", {159, 439}, {164, 444, 574, 472}, m_FrontEnd.m_szGameName, 18};
    Label m_NameLabel{m_Widgets, {161, 415}, NetworkText(TEXT_GAME_NAME)};
    BackButton m_Back{m_Widgets};

protected:
    StartButton m_Start{m_Widgets};
};

// One that friends play in turns, each on his own machine.
class PlayByMailPage final : public NewCampaignPage
{
public:
    explicit PlayByMailPage(CFrontEnd& frontEnd) : NewCampaignPage(frontEnd, g_EmailChoices) {}
    void Run() override;

private:
    int32_t GameType() const override { return GAME_BY_EMAIL; }

    TextField m_Address{
        m_Widgets, "address", {161, 505}, {161, 505, 577, 537}, m_FrontEnd.m_szEmailAddress, 254, true};
    Label m_AddressLabel{m_Widgets, {159, 480}, NetworkText(TEXT_EMAIL_ADDRESS)};
    Label m_Hint{m_Widgets, {163, 545}, "You have received a turn? Open its file with New game, Load game.",
        FrontEndFont::Small};
};
