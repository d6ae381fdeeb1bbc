#pragma once

#include "frontend/CommonWidgets.h"
#include "frontend/FrontEnd.h"
#include "frontend/VoiceField.h"
#include "network/NetworkTexts.h"

#include <cstdint>
#include <vector>

struct FoundSession;

// A session of this machine. Into a campaign others come once it has begun, into a lobby at once.
void OpenSession(const CFrontEnd& frontEnd, int32_t gameType);

// What a player opens to others.
class HostSetupPage final : public FrontEndPage
{
public:
    explicit HostSetupPage(CFrontEnd& frontEnd);
    void Run() override;

private:
    Label m_TypeLabel{m_Widgets, {161, 133}, NetworkText(TEXT_GAME)};
    Panel m_TypePanel{m_Widgets, {159, 155}, FrameList::ListBox};
    TextList m_Type{m_Widgets, "kind", {174, 165}, {169, 165, 569, 257}, 6};
    TextField m_Name{
        m_Widgets, "player name", {161, 362}, {166, 367, 577, 394}, m_FrontEnd.m_szPlayerName, 19};
    Label m_NameLabel{m_Widgets, {160, 337}, NetworkText(TEXT_PLAYER_NAME)};
    TextField m_Game{m_Widgets, "game name", {161, 295}, {166, 300, 577, 327}, m_FrontEnd.m_szGameName, 18};
    Label m_GameLabel{m_Widgets, {161, 273}, NetworkText(TEXT_GAME_NAME)};
    VoiceField m_Voice{m_Widgets, 410};
    TextButton m_Create{m_Widgets, "create", {146, 564}, {166, 569, 281, 595}, FrameList::Create};
    BackButton m_Back{m_Widgets};
};

// The games that were found, and the way into one: the host lets the player in and sends his campaign.
class SessionListPage final : public FrontEndPage
{
public:
    explicit SessionListPage(CFrontEnd& frontEnd);
    void Open() override;
    void Run() override;

private:
    void ListSessions();
    const FoundSession* FindChosen() const;
    void Join(const FoundSession& session);
    void FollowJoining();
    void FollowTeams();
    void EnterCampaign(const std::vector<uint8_t>& game);

    std::vector<uint32_t> m_Ids; // of the sessions, as the rows of the list
    uint32_t m_nChosen = 0;
    bool m_bJoining = false;
    bool m_bGameAsked = false;
    size_t m_nReceived = 0; // bytes of the host's campaign

    Label m_GameLabel{m_Widgets, {163, 123}, NetworkText(TEXT_GAME)};
    Panel m_SessionPanel{m_Widgets, {159, 145}, FrameList::ListBox};
    TextList m_List{m_Widgets, "sessions", {174, 155}, {174, 155, 568, 245}, 6};
    Label m_FilterLabel{m_Widgets, {162, 258}, NetworkText(TEXT_FILTER)};
    Panel m_FilterPanel{m_Widgets, {159, 283}, FrameList::ListBox};
    TextList m_Filter{m_Widgets, "filter", {173, 293}, {173, 293, 568, 383}, 6};
    Label m_NameLabel{m_Widgets, {160, 396}, NetworkText(TEXT_PLAYER_NAME)};
    TextField m_Name{
        m_Widgets, "player name", {160, 420}, {160, 420, 606, 467}, m_FrontEnd.m_szPlayerName, 19};
    VoiceField m_Voice{m_Widgets, 465};
    TextButton m_Join{m_Widgets, "join", {146, 564}, {146, 564, 286, 600}, FrameList::JoinBottom};
    BackButton m_Back{m_Widgets};
};
