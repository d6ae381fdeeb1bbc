/*
 * Runs the lobby in which a team game is set up, and leads from it into the campaign. On every
 * pass a page copies the current TeamGame, fills its widgets from that copy and calls RunLobby;
 * only when that returns true does it read the widgets back and act on at most one request.
 * RunLobby does the shared work: it checks the session, runs the widgets, follows the lobby and,
 * once a start has come, enters headquarters. The settings live outside the pages, so each pass
 * shows them afresh.
 */
#include "frontend/LobbyPages.h"

#include "campaign/CampaignStart.h"
#include "campaign/GameState.h"
#include "campaign/Looks.h"
#include "campaign/TeamLobby.h"
#include "campaign/TeamSquads.h"
#include "devices/DirectInput.h"
#include "display/DirectDraw.h"
#include "network/Network.h"
#include "network/Session.h"
#include "render/FrontView.h"
#include "services/GameFlags.h"
#include "services/MultiplayerLocations.h"

#include <utility>

namespace
{

bool IsHost()
{
    return g_lpNetwork->m_pSession->IsHost();
}

// Called once the start has been taken. The names, folders and load path of an earlier game are
// emptied and the game type is handed to the network before the front end is asked to leave.
void EnterHeadquarters(CFrontEnd& frontEnd)
{
    CGameState& game = *g_lpGameState;
    game.m_szGameName.clear(); // nothing of it is kept
    game.m_szSaveFolder.clear();
    game.m_szReplayFolder.clear();
    g_lpNetwork->m_nGameType = GetTeamGame().m_nGameType;
    g_szLoadPath.clear();
    g_DebugChoice.mission = false;
    ResetStrategicScreenEntry();
    frontEnd.RequestLeave(FRONT_END_CAMPAIGN, 0);
}

struct ScoreLine
{
    int32_t gameType = GAME_TYPE_FLAG;
    int points = 0; // 0: a heading
    NetworkTextId text = TEXT_SCORING;
};
// MapsPage shows the rows of the current game type in the order they have here, so a heading must
// stand directly before its lines. A row of 5 points reads "5 " and its text; one of 0 shows the
// text alone.
constexpr ScoreLine SCORE_LINES[] = {
    {GAME_TYPE_FLAG, 10, TEXT_SCORE_FLAG_CAPTURED},
    {GAME_TYPE_FLAG, 1, TEXT_SCORE_FLAG_HELD},
    {GAME_TYPE_FLAG, 1, TEXT_SCORE_FLAG_KILL},
    {GAME_TYPE_FLAG, 5, TEXT_SCORE_FLAG_RETURNED},
    {GAME_TYPE_ARENA, 10, TEXT_SCORE_KILL},
    {GAME_TYPE_ARENA, -5, TEXT_SCORE_LOSS},
    {GAME_TYPE_HOLD, 1, TEXT_SCORE_KILL},
    {GAME_TYPE_HOLD, 10, TEXT_SCORE_POST_TAKEN},
    {GAME_TYPE_HOLD, 1, TEXT_SCORE_POST_HELD},
    {GAME_TYPE_SURVIVAL, 10, TEXT_SCORE_KILL},
    {GAME_TYPE_SURVIVAL, 1, TEXT_SCORE_SEARCH},
    {GAME_TYPE_RUNNER, 0, TEXT_SCORE_AS_HUNTER},
    {GAME_TYPE_RUNNER, 5, TEXT_SCORE_HUNTER_KILL},
    {GAME_TYPE_RUNNER, 0, TEXT_SCORE_AS_RUNNER},
    {GAME_TYPE_RUNNER, 1, TEXT_SCORE_RUNNER_TIME},
    {GAME_TYPE_RUNNER, 10, TEXT_SCORE_RUNNER_KILL},
    {GAME_TYPE_RUNNER, -10, TEXT_SCORE_LOSS},
    {GAME_TYPE_RUNNER, 50, TEXT_SCORE_RUNNER_SURVIVES},
};

} // namespace

// --- All pages

void ChatBox::Run(CFrontEnd& frontEnd, const WidgetInput& /*input*/, bool over)
{
    constexpr int RIGHT = 5;
    frontEnd.m_bCursorLit |= over;
    // A click counts only while no line is being typed; otherwise a second click would wipe what
    // has been written so far.
    if (m_bClicked && !g_pDirectInput->m_bTextEntry)
    {
        frontEnd.PlayClick();
        ClearChatLine();
        g_pDirectInput->m_bTextEntry = true;
        g_pDirectInput->m_nChatRequest = 1; // to all
    }
    // The lines are drawn inside the frame: with the hit area 164, 485 to 574, 560 this is a part
    // at 169, 487 that is 400 wide and 73 high.
    g_lpNetwork->DrawChatLines(BackBuffer().Part(m_Hit.x1 + RIGHT, m_Hit.y1 + 2,
                                   m_Hit.x2 - m_Hit.x1 - 2 * RIGHT, m_Hit.y2 - m_Hit.y1 - 2),
        true);
}

// After false the page must return at once, for another page or the campaign has already been
// asked for. A closed session is looked for first, before the widgets and the lobby are run.
bool LobbyPage::RunLobby()
{
    if (!g_lpNetwork->IsSessionOpen())
    {
        g_lpNetwork->RunMessageBox(NetworkText(TEXT_SESSION_ENDED), BOX_TICK);
        m_FrontEnd.GoTo(PageId::Multiplayer);
        return false;
    }
    g_pDirectInput->m_bChatAllowed = true;
    m_FrontEnd.RunWidgets(m_Widgets);
    FollowLobby();
    if (!TakeTeamGameStart())
        return true;
    ForgetSquads(); // those of the last game, for another one may have come in a leaver's place
    EnterHeadquarters(m_FrontEnd);
    return false;
}

// --- The soldier

LobbyFigure::LobbyFigure()
{
    constexpr float SCALE = 1.5f;
    CDirect3D* const direct3D = g_lpDirect3D;
    if (!direct3D)
        return;
    const SharedMesh mesh = direct3D->LoadMeshRecord("Data/Models/Male Human.why", 128, 64);
    m_Animation =
        direct3D->LoadAnimation("Data/Animations/Male Human/NoHands/_m_run_0.3da", {.noRootMotion = true});
    // The instance is made only when both mesh and animation are there. Until then m_nInstance
    // stays -1, and that one test in Run also covers a missing device or animation.
    if (!mesh || !m_Animation)
        return;
    m_nInstance = direct3D->CreateInstance(mesh);
    direct3D->SetScale(m_nInstance, SCALE);
}

LobbyFigure::~LobbyFigure()
{
    // The device may be gone before the page is, so it is tested again here.
    if (g_lpDirect3D)
        g_lpDirect3D->ReleaseInstance(m_nInstance);
}

void LobbyFigure::Run(int colour)
{
    constexpr ScreenPoint FEET{505, 440};
    constexpr float HEADING = 150;
    if (m_nInstance == -1 || colour == -1)
        return;
    // The exchange stores the new colour and yields the old one, so the texture is set only on a
    // change. As m_nColour begins at -1, the first real colour counts as a change.
    if (std::exchange(m_nColour, colour) != colour)
        g_lpDirect3D->SetInstanceTexture(
            m_nInstance, std::string("men/man").append(TEAM_COLOURS[colour]) + "b1");
    m_nFrame = (m_nFrame + 1) % m_Animation->frames.size();
    DrawModelFromFront(
        m_nInstance, HEADING, *m_Animation, static_cast<int>(m_nFrame), FEET, {.shadow = false});
}

// --- Teams

void TeamsPage::ListTeams()
{
    const TeamGame& game = GetTeamGame();
    const Players& players = g_lpNetwork->m_pSession->GetPlayers();
    const int local = g_lpNetwork->m_pSession->GetLocalPlayer();
    m_Rows.clear();
    m_Teams.m_Rows.clear();
    m_Teams.m_Marks.clear();
    // Adds to all three lists at once, to keep their indexes equal: TeamsPage::Run uses the
    // clicked row of the widget as an index into m_Rows.
    const auto add = [this](const Row& row, std::string text)
    {
        m_Rows.push_back(row);
        m_Teams.m_Rows.push_back(std::move(text));
        m_Teams.m_Marks.push_back(row.player == -1);
    };
    for (int team = 0; team < game.m_nNumTeams; team++)
    {
        if (game.HasTeams())
            add({team, -1}, GetTeamName(team) + (game.IsTeamFull(team) ? " (full)" : ""));
        // A player number that the session does not know gets no row.
        for (const int player : game.m_nTeamPlayers[team])
            if (players.FindIndex(player))
                add({team, player},
                    "  - " + players.GetPlayerName(player) + (player == local ? " (you)" : ""));
    }
    // Another number of teams makes another list, so it is shown from its top again; otherwise the
    // place scrolled to is kept.
    if (std::exchange(m_nShownTeams, game.m_nNumTeams) != game.m_nNumTeams)
        m_Teams.m_nTopRow = 0;
}

void TeamsPage::Run()
{
    // A copy, for TakeOver writes into it. It also stays as it was shown while RunLobby follows
    // the lobby, so the choices are read with the ranges they were filled with.
    TeamGame game = GetTeamGame();
    const int local = g_lpNetwork->m_pSession->GetLocalPlayer();
    ListTeams();
    m_TeamsLabel.m_Text = NetworkText(game.HasTeams() ? TEXT_JOIN_A_TEAM : TEXT_PLAYERS_AND_TEAMS);
    m_Options.Show(game, IsHost());
    m_Start.m_bDisabled = !IsHost() || !game.HasOpponents() || !game.HasMaps();
    m_Colour.m_bDisabled = !game.IsLeader(local);
    if (!RunLobby())
        return;
    m_Figure.Run(game.FindColour(GetLocalTeam()));

    // One action a pass. A changed option goes first and sends the whole game; the buttons and the
    // list are looked at only when no option has changed.
    if (m_Options.TakeOver(game))
        ChangeTeamGame(game);
    else if (m_Colour.m_nTurn != 0)
        SendSlotChoice(m_Colour.m_nTurn);
    else if (m_Teams.m_nClickedRow >= 0 && g_pDirectInput->WasDoubleClicked())
        ClickRow(m_Rows[m_Teams.m_nClickedRow]);
    else if (m_Start.m_bClicked)
        StartTeamGame();
    else if (m_Maps.m_bClicked)
        m_FrontEnd.GoTo(PageId::LobbyLeft);
    else if (m_Rules.m_bClicked)
        m_FrontEnd.GoTo(PageId::LobbyRight);
    else if (m_FrontEnd.BackAsked(m_Back))
        m_FrontEnd.GoBack(); // which leaves the session
}

// A team's own row asks to join it, and is refused for the team one is in or a full one. A
// player's row hands the leadership over, which works only for the leader and a teammate; other
// double clicks on players do nothing.
void TeamsPage::ClickRow(const Row& row)
{
    const TeamGame& game = GetTeamGame();
    const int local = g_lpNetwork->m_pSession->GetLocalPlayer();
    if (row.player == -1)
    {
        if (row.team == GetLocalTeam() || game.IsTeamFull(row.team))
            m_FrontEnd.PlayRefusal();
        else
            SendTeamChoice(row.team);
    }
    else if (row.player != local && row.team == GetLocalTeam() && game.IsLeader(local))
        HandOverTeam(row.player);
}

// --- Maps

MapsPage::MapsPage(CFrontEnd& frontEnd) : LobbyPage(frontEnd)
{
    m_Scores.m_bSelectable = false;
}

void MapsPage::Run()
{
    TeamGame game = GetTeamGame();
    m_Scores.m_Rows.clear();
    for (const ScoreLine& line : SCORE_LINES)
        if (line.gameType == game.m_nGameType)
            m_Scores.m_Rows.push_back(
                (line.points ? std::to_string(line.points) + ' ' : std::string()) + NetworkText(line.text));
    m_Maps.m_Rows.clear();
    if (game.HasRandomMaps())
        m_Maps.m_Rows.push_back(NetworkText(TEXT_RANDOM_MAP));
    for (const MpLocation& location : game.GetLocations())
        m_Maps.m_Rows.push_back(location.name);
    // Map choices count from 1 and rows from 0. Where random maps are allowed, choice 1 is the
    // random row and the first location is choice 2; without them choice 1 is the first location.
    m_Maps.m_nSelected = game.m_nMapChoice - 1;
    m_Maps.m_bDisabled = !IsHost();
    m_Options.Show(game, IsHost());
    if (!RunLobby())
        return;

    // The options are taken over before the click is looked at, so that a changed option and a
    // clicked map go out together in one ChangeTeamGame.
    const bool isChanged = m_Options.TakeOver(game);
    if (m_Maps.m_nClickedRow >= 0)
        game.m_nMapChoice = m_Maps.m_nClickedRow + 1;
    if (isChanged || m_Maps.m_nClickedRow >= 0)
        ChangeTeamGame(game);
    else if (m_FrontEnd.BackAsked(m_Teams))
        m_FrontEnd.GoBack();
}

// --- Rules

void RulesPage::Run()
{
    // The same round as on the other pages, with the rule options alone: show the copy, run the
    // lobby, then send the copy if a choice differs.
    TeamGame game = GetTeamGame();
    m_Options.Show(game, IsHost());
    if (!RunLobby())
        return;
    if (m_Options.TakeOver(game))
        ChangeTeamGame(game);
    else if (m_FrontEnd.BackAsked(m_Teams))
        m_FrontEnd.GoBack();
}
