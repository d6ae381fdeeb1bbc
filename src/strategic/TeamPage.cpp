/*
 * Shows the players of a team game above two lists of soldiers, and turns clicks into changes of
 * the local squad. Drawing, clicks and descriptions share ListPlayers, ListMembers and the place
 * functions, so a row means the same in all three. The squad lives in GetTeamChoice and
 * IsPlayerReady tells who is ready; the page keeps no copy of either. Being ready locks the squad
 * here, and lets the host drop a player who is not.
 */
#include "strategic/TeamPage.h"

#include "campaign/CharacterDatabase.h"
#include "campaign/TeamLobby.h"
#include "campaign/TeamSquads.h"
#include "interface/InterfaceSounds.h"
#include "network/Network.h"
#include "network/Session.h"
#include "strategic/StrategicScreen.h"

#include <algorithm>

namespace
{

constexpr int ROW = 16;
constexpr int PLAYERS_TOP = 146, MEMBERS_TOP = 303;
constexpr int MEMBER_ROWS = 11;
constexpr int COLUMNS[] = {172, 322, 422, 552}; // player, team, soldiers, how far away
constexpr int SQUAD_COLUMN = 172, OTHER_COLUMN = 414;
constexpr int LONGEST_PING = 800;

bool IsLocalPlayerReady()
{
    return IsPlayerReady(g_lpNetwork->m_pSession->GetLocalId());
}

bool ComesAlong(int member)
{
    return GetTeamChoice().m_State[member] == RosterAssignment::TAKEN;
}

// Team by team.
std::vector<const PlayerNode*> ListPlayers()
{
    std::vector<const PlayerNode*> players;
    // A player whose node is not found is skipped, so the rows close up without a gap.
    for (const std::vector<int>& team : GetTeamGame().m_nTeamPlayers)
        for (const int player : team)
            if (const PlayerNode* const node = g_lpNetwork->m_pSession->GetPlayers().FindIndex(player))
                players.push_back(node);
    return players;
}

// Whom the host can leave behind there: he must be ready himself.
const PlayerNode* FindLaggard(int x, int y)
{
    const Session& session = *g_lpNetwork->m_pSession;
    const std::vector<const PlayerNode*> players = ListPlayers();
    // The height follows the number of players, since the row found below indexes their list: y =
    // 180 gives 34 / 16 = 2, the third player.
    const ScreenRect list =
        ScreenRect::Sized(COLUMNS[0], PLAYERS_TOP, 440, ROW * static_cast<int>(players.size()));
    if (!session.IsHost() || !IsLocalPlayerReady() || !list.Contains(x, y))
        return nullptr;
    const PlayerNode* const player = players[static_cast<size_t>((y - PLAYERS_TOP) / ROW)];
    return IsPlayerReady(player->id) ? nullptr : player;
}

std::string NameOf(int member)
{
    // Members count from 0 here, records from 1. Without a record the name is empty, and
    // ListMembers leaves such a member out.
    const MemberRecord* const record = g_lpCharacterDatabase->GetMemberById(member + 1);
    return record ? record->m_szName : std::string();
}

} // namespace

ScreenRect TeamPage::SquadPlace(int row)
{
    return ScreenRect::Sized(SQUAD_COLUMN, MEMBERS_TOP + row * ROW, 200, ROW);
}

ScreenRect TeamPage::OtherPlace(int row)
{
    constexpr int WIDTH = 108; // in two columns: there are as many as in a campaign's roster
    // Row 13 is row 2 of the second column: 13 / 11 = 1 and 13 % 11 = 2, so left is 522 and top is
    // 335.
    return ScreenRect::Sized(
        OTHER_COLUMN + row / MEMBER_ROWS * WIDTH, MEMBERS_TOP + row % MEMBER_ROWS * ROW, WIDTH, ROW);
}

std::vector<int> TeamPage::ListMembers(bool comesAlong)
{
    std::vector<int> members;
    // Stops adding at 22 names, as many as two columns hold. Members after that are neither drawn
    // nor found by a click.
    for (int member = 0; member < CGameState::MEMBERS; member++)
        if (ComesAlong(member) == comesAlong && !NameOf(member).empty() &&
            std::ssize(members) < 2 * MEMBER_ROWS)
            members.push_back(member);
    return members;
}

int TeamPage::FindMember(int x, int y)
{
    for (const bool comesAlong : {true, false})
    {
        const std::vector<int> members = ListMembers(comesAlong);
        for (int row = 0; row < std::ssize(members); row++)
            if ((comesAlong ? SquadPlace(row) : OtherPlace(row)).Contains(x, y))
                return members[row];
    }
    return -1;
}

void TeamPage::Update(const HqMouse& mouse)
{
    if (!mouse.leftPressed)
        return;
    // Comes first, but finds somebody only while the local player is ready, so it never takes a
    // click that would change the squad.
    if (const PlayerNode* const laggard = FindLaggard(mouse.x, mouse.y))
        return GoOnWithout(*laggard);
    const int member = FindMember(mouse.x, mouse.y);
    if (member == -1)
        return;
    // A ready player has to take that back before his squad can change. Otherwise the click turns
    // the soldier's state round, and a false from Assign is reported as a lack of places.
    if (IsLocalPlayerReady())
        m_Hq.Refuse("You are ready. Take that back first.");
    else if (GetTeamChoice().Assign(member, 0, !ComesAlong(member)))
        PlayClick();
    else
        m_Hq.Refuse("No place is free. Leave somebody else here first.");
}

void TeamPage::GoOnWithout(const PlayerNode& player) const
{
    const uint32_t id = player.id; // he may leave by himself meanwhile
    // Readiness is looked up again after the answer, because he may have become ready while the
    // box was open.
    if (CStrategicScreen::Ask("Go on without " + player.name + "?", BOX_TICK_AND_CROSS) == ANSWER_TICK &&
        !IsPlayerReady(id))
        g_lpNetwork->m_pSession->DropPlayer(id);
}

bool TeamPage::CanPress(HqAction /*action*/) const
{
    // Nobody can be ready without a soldier. The squad cannot change here while ready, so the
    // button stays usable for taking that back.
    return GetTeamChoice().m_nTaken > 0;
}

void TeamPage::Press(HqAction /*action*/, const HqMouse& /*mouse*/)
{
    // One button works both ways: it sends the opposite of the present state.
    SendPlayerSetup(!IsLocalPlayerReady());
}

std::string TeamPage::TipOf(const HqButton& button) const
{
    return IsLocalPlayerReady() ? "Click again to change your squad" : HqPage::TipOf(button);
}

std::string TeamPage::Describe(int x, int y) const
{
    // The laggard goes first as in Update, so the text fits what a click would do.
    if (const PlayerNode* const laggard = FindLaggard(x, y))
        return laggard->name + " is not ready yet. A click: go on without this player.";
    const int member = FindMember(x, y);
    if (IsLocalPlayerReady())
        return "You are ready. The fight begins when the others are, too.";
    if (member == -1)
        return "Choose and arm your soldiers. The fight begins when all are ready.";
    return NameOf(member) +
           (ComesAlong(member) ? " comes along. A click: stays here." : ". A click: comes along.");
}

void TeamPage::Draw() const
{
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    if (IsLocalPlayerReady())
        drawing.Outline(PlaceOf(HqAction::Ready), drawing.Pixel());
    constexpr std::pair<HqPoint, NetworkTextId> CAPTIONS[] = {{{COLUMNS[0], 124}, TEXT_PLAYER},
        {{COLUMNS[1], 124}, TEXT_TEAM}, {{COLUMNS[2], 124}, TEXT_SOLDIERS},
        {{COLUMNS[3], 124}, TEXT_SYSTEM_LABEL}, {{SQUAD_COLUMN, 281}, TEXT_SQUAD},
        {{OTHER_COLUMN, 281}, TEXT_RECRUITS}};
    const TeamGame& game = GetTeamGame();
    for (const auto& [place, text] : CAPTIONS)
        if (text != TEXT_TEAM || game.HasTeams())
            drawing.Text(place.x, place.y, NetworkText(text), drawing.m_Plain);

    const Session& session = *g_lpNetwork->m_pSession;
    int y = PLAYERS_TOP;
    for (const PlayerNode* const node : ListPlayers())
    {
        const PlayerNode& player = *node;
        const int team = game.FindTeam(player.index);
        const int colour = game.FindColour(team);
        const bool isReady = IsPlayerReady(player.id);
        const auto shade = isReady ? SkinDrawing::BRIGHT : SkinDrawing::MIDDLE;
        drawing.Text(COLUMNS[0], y, player.name + (isReady ? " (ready)" : ""), drawing.m_Small, shade);
        // No name without teams, as with the caption above, and none when the colour is -1, which
        // would index before the start of PLAYER_COLOURS.
        if (colour != -1 && game.HasTeams())
        {
            drawing.Text(COLUMNS[1], y, GetTeamName(team), drawing.m_Small, PLAYER_COLOURS[colour]);
        }
        drawing.Text(COLUMNS[2], y, std::to_string(game.m_nSoldiersPerPlayer), drawing.m_Small, shade);
        // The local player has no figure. Long times are cut off: 1234 is shown as 800 ms.
        if (player.id != session.GetLocalId())
            drawing.Text(COLUMNS[3], y,
                std::to_string(std::min<uint32_t>(session.GetRoundTrip(player.id), LONGEST_PING)) + " ms",
                drawing.m_Small, shade);
        y += ROW;
    }
    for (const bool comesAlong : {true, false})
    {
        int row = 0;
        for (const int member : ListMembers(comesAlong))
        {
            const ScreenRect place = comesAlong ? SquadPlace(row++) : OtherPlace(row++);
            drawing.Text(place.left, place.top, NameOf(member), drawing.m_Small);
        }
    }
}
