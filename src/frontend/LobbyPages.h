#pragma once

#include "campaign/TeamGame.h"
#include "frontend/CommonWidgets.h"
#include "frontend/FrontEnd.h"
#include "frontend/LobbyOptions.h"
#include "render/Direct3D.h"

// What everybody has said lately. A click opens the line for more.
class ChatBox : public Widget
{
public:
    explicit ChatBox(WidgetTable& page) : Widget(page, "chat", {164, 485, 574, 560}) {}
    void Run(CFrontEnd& frontEnd, const WidgetInput& input, bool over) override;
};

// What the three pages of the lobby share: the talk, and the way into the game once the host starts it.
class LobbyPage : public FrontEndPage
{
protected:
    explicit LobbyPage(CFrontEnd& frontEnd) : FrontEndPage(frontEnd) {}
    // Runs the page's widgets. False when the lobby is left in this pass.
    bool RunLobby();

private:
    Label m_ChatLabel{m_Widgets, {161, 456}, NetworkText(TEXT_CHAT)};
    Panel m_ChatPanel{m_Widgets, {159, 480}, FrameList::ChatBox};
    ChatBox m_Chat{m_Widgets};
};

// A soldier who runs in the team's colour.
class LobbyFigure
{
public:
    LobbyFigure();
    ~LobbyFigure();
    LobbyFigure(const LobbyFigure&) = delete;
    LobbyFigure& operator=(const LobbyFigure&) = delete;

    void Run(int colour); // -1: none yet

private:
    int m_nInstance = -1;
    int m_nColour = -1;
    SharedAnimation m_Animation;
    size_t m_nFrame = 0;
};

// Who plays, with whom, and in which colour.
class TeamsPage final : public LobbyPage
{
public:
    explicit TeamsPage(CFrontEnd& frontEnd) : LobbyPage(frontEnd) {}
    void Run() override;

private:
    struct Row
    {
        int team = -1;
        int player = -1; // in that team; -1: the row is the team's own
    };
    void ListTeams();
    void ClickRow(const Row& row);

    std::vector<Row> m_Rows;
    int m_nShownTeams = 0;
    LobbyFigure m_Figure;

    Label m_TeamsLabel{m_Widgets, {162, 126}, {}};
    Panel m_TeamsPanel{m_Widgets, {157, 150}, FrameList::TeamRoster};
    TextList m_Teams{m_Widgets, "teams", {168, 160}, {168, 160, 567, 318}, 10};
    SlotSelector m_Colour{m_Widgets, "colour", {443, 335}, {443, 340, 577, 458}, FrameList::CharacterBox};
    Panel m_OptionsPanel{m_Widgets, {159, 334}, FrameList::PlayerBox};
    LobbyOptions m_Options{m_Widgets, PlayerOptions(), {175, 346}, 16, 385, 425};
    TextButton m_Start{m_Widgets, "start", {146, 564}, {163, 568, 275, 595}, FrameList::Start};
    TextButton m_Maps{m_Widgets, "maps", {330, 564}, {283, 564, 362, 596}, FrameList::LeftArrow};
    Label m_MapsLabel{m_Widgets, {283, 570}, NetworkText(TEXT_MAPS)};
    TextButton m_Rules{m_Widgets, "rules", {368, 564}, {373, 564, 460, 596}, FrameList::RightArrow};
    Label m_RulesLabel{m_Widgets, {413, 570}, NetworkText(TEXT_RULES)};
    BackButton m_Back{m_Widgets};
};

// What brings points, and where the game is played.
class MapsPage final : public LobbyPage
{
public:
    explicit MapsPage(CFrontEnd& frontEnd);
    void Run() override;

private:
    Label m_ScoresLabel{m_Widgets, {170, 135}, NetworkText(TEXT_SCORING)};
    Panel m_ScoresPanel{m_Widgets, {161, 160}, FrameList::ChatBox};
    TextList m_Scores{m_Widgets, "scores", {175, 170}, {175, 170, 569, 235}, 4};
    Label m_MapsLabel{m_Widgets, {161, 248}, NetworkText(TEXT_MAPS)};
    Panel m_MapsPanel{m_Widgets, {159, 275}, FrameList::ChatBox};
    TextList m_Maps{m_Widgets, "maps", {170, 288}, {170, 288, 569, 351}, 4};
    Panel m_OptionsPanel{m_Widgets, {159, 370}, FrameList::ChatBox};
    LobbyOptions m_Options{m_Widgets, MapOptions(), {171, 385}, 20, 400, 564};
    TextButton m_Teams{m_Widgets, "teams", {368, 564}, {368, 564, 470, 596}, FrameList::RightArrow};
    Label m_TeamsLabel{m_Widgets, {413, 570}, NetworkText(TEXT_TEAM_COUNT)};
};

class RulesPage final : public LobbyPage
{
public:
    explicit RulesPage(CFrontEnd& frontEnd) : LobbyPage(frontEnd) {}
    void Run() override;

private:
    Panel m_Panel{m_Widgets, {158, 131}, FrameList::AdvancedBox};
    LobbyOptions m_Options{m_Widgets, RuleOptions(), {171, 140}, 20, 470, 570};
    TextButton m_Teams{m_Widgets, "teams", {330, 564}, {270, 564, 362, 596}, FrameList::LeftArrow};
    Label m_TeamsLabel{m_Widgets, {270, 570}, NetworkText(TEXT_TEAM_COUNT)};
};
