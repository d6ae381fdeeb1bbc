/*
 * Runs the two ways into a network game: one page opens a session for others, the other lists
 * found sessions and joins one. Hosting ends in the campaign page or the lobby, depending on the
 * game type. Joining is spread over many runs: Join sends the wish and puts up a message, then
 * FollowJoining watches the session until it fails, a team is given or the host's campaign has
 * arrived. m_SessionMessage is shared with the front end, and its absence means that the player
 * gave up. The chosen game is remembered by id, since rows change with the list.
 */
#include "frontend/SessionPages.h"

#include "campaign/CampaignStart.h"
#include "campaign/GameState.h"
#include "campaign/SharedCampaign.h"
#include "campaign/TeamLobby.h"
#include "devices/DirectInput.h"
#include "frontend/CampaignPages.h"
#include "network/FileTransfer.h"
#include "network/Network.h"
#include "network/Session.h"
#include "platform/Clock.h"
#include "platform/Settings.h"
#include "platform/Sockets.h"
#include "services/FileHelpers.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <utility>

namespace
{

// The game types count from 1 here. Only an incompatible game shows its version, taken from the
// last three digits: 123 becomes (1.2.3).
std::string NameOf(const FoundSession& session)
{
    std::string name = NetworkText(TEXT_SESSION_COOPERATIVE + session.gameType - 1) + session.name + " (" +
                       session.host + ')';
    if (!session.isCompatible)
        name += " (" + std::to_string(session.version / 100 % 10) + '.' +
                std::to_string(session.version / 10 % 10) + '.' + std::to_string(session.version % 10) + ')';
    return name;
}

std::string_view WordsFor(SessionFault fault)
{
    // None shares the words of NoAnswer, so a session that closed without a fault still gets a
    // message. As there is no default case, a compiler can warn about a new fault that has no
    // words.
    switch (fault)
    {
    case SessionFault::None:
    case SessionFault::NoAnswer:
        return NetworkText(TEXT_SESSION_FAILED);
    case SessionFault::Full:
        return "This game is full. Its host can let in more players.";
    case SessionFault::NotNow:
        return "The others are away or getting ready. Try again soon.";
    case SessionFault::OtherProgram:
        return "The host plays another version of Drevanox.";
    case SessionFault::OtherData:
        return "The host plays with other game data.";
    case SessionFault::Dropped:
        return NetworkText(TEXT_DROPPED);
    }
    return {};
}

std::vector<std::string> WordsForSearch(bool isNearby)
{
    if (isNearby)
        return {"Looking for games in this network.", "A friend has to host one."};
    // Each text becomes a row of the list, so the sentence is broken by hand.
    return {"Asking at this address. A friend has to", "host a game there, and his router must",
        "pass UDP port " + std::to_string(Platform::FIRST_PORT) + " on to his computer."};
}

} // namespace

// --- The host

HostSetupPage::HostSetupPage(CFrontEnd& frontEnd) : FrontEndPage(frontEnd)
{
    for (int type = 0; type < GAME_TYPES; type++)
        m_Type.m_Rows.push_back(NetworkText(TEXT_GAME_COOPERATIVE + type));
    m_Type.m_nSelected = 0;
}

void HostSetupPage::Run()
{
    m_Create.m_bDisabled = !IsGameName(m_FrontEnd.m_szGameName);
    // Running the widgets can take the selection away, and the game type is computed from it.
    const int chosen = m_Type.m_nSelected;
    m_FrontEnd.RunWidgets(m_Widgets);
    if (m_Type.m_nSelected == -1) // one is always chosen
        m_Type.m_nSelected = chosen;
    m_Voice.TakeOver();
    if (m_Create.m_bClicked)
    {
        // The rows were added in the order of the game types, so the row is the distance from
        // GAME_COOPERATIVE.
        const int32_t gameType = GAME_COOPERATIVE + m_Type.m_nSelected;
        RegWriteString("GameName", m_FrontEnd.m_szGameName);
        OpenSession(m_FrontEnd, gameType);
        if (gameType != GAME_COOPERATIVE)
            OpenLobby(gameType);
        m_FrontEnd.GoTo(gameType == GAME_COOPERATIVE ? PageId::MultiplayerCampaign : PageId::Lobby);
    }
    else if (m_FrontEnd.BackAsked(m_Back))
        m_FrontEnd.GoBack();
}

// Stores the player's name for later, but leaves storing the game name to the caller.
void OpenSession(const CFrontEnd& frontEnd, int32_t gameType)
{
    Session& session = *g_lpNetwork->m_pSession;
    RegWriteString("PlayerName", frontEnd.m_szPlayerName);
    g_lpNetwork->m_nGameType = gameType;
    g_lpNetwork->m_szPlayerName = frontEnd.m_szPlayerName;
    session.HostSession(frontEnd.m_szGameName, frontEnd.m_szPlayerName, gameType);
    session.m_szGameName = frontEnd.m_szGameName;
    session.SetSessionJoinable(gameType != GAME_COOPERATIVE); // until there is a campaign
}

// --- The guests

SessionListPage::SessionListPage(CFrontEnd& frontEnd) : FrontEndPage(frontEnd)
{
    for (int filter = 0; filter <= GAME_TYPES; filter++)
        m_Filter.m_Rows.push_back(NetworkText(TEXT_FILTER_ALL + filter));
    m_Filter.m_nSelected = 0;
}

void SessionListPage::Open()
{
    m_nChosen = 0;
    m_bJoining = m_bGameAsked = false;
}

// Builds the rows and m_Ids together before the widgets run, so that a clicked row finds its id.
// The marked row is searched anew by id, because a game may have moved in the list.
void SessionListPage::ListSessions()
{
    m_List.m_Rows.clear();
    m_List.m_nSelected = -1;
    m_Ids.clear();
    const Session& search = *g_lpNetwork->m_pSession;
    // The help lines have no ids in m_Ids, so they must not be selectable.
    m_List.m_bSelectable = !search.GetSessions().empty();
    if (!m_List.m_bSelectable)
        m_List.m_Rows = WordsForSearch(search.IsSearchNearby());
    for (const FoundSession& session : search.GetSessions())
    {
        // Row 0 lets all types through; the other rows equal the game type.
        if (m_Filter.m_nSelected > 0 && session.gameType != m_Filter.m_nSelected)
            continue;
        if (session.id == m_nChosen)
            m_List.m_nSelected = static_cast<int>(m_Ids.size());
        m_Ids.push_back(session.id);
        m_List.m_Rows.push_back(NameOf(session));
    }
}

// Null when no session has the chosen id, as after the game has gone. The pointer leads into the
// session's own list, so Run looks it up again after the widgets and doesn't keep it.
const FoundSession* SessionListPage::FindChosen() const
{
    const std::vector<FoundSession>& sessions = g_lpNetwork->m_pSession->GetSessions();
    const auto chosen = std::ranges::find(sessions, m_nChosen, &FoundSession::id);
    return chosen == sessions.end() ? nullptr : &*chosen;
}

void SessionListPage::Run()
{
    ListSessions();
    m_Join.m_bDisabled = !FindChosen();
    m_FrontEnd.RunWidgets(m_Widgets);
    m_Voice.TakeOver();
    const uint32_t clicked = m_List.m_nClickedRow >= 0 ? m_Ids[m_List.m_nClickedRow] : 0;
    // This needs m_nChosen from before the click: the first click chooses, the second on the same
    // game joins. Two quick clicks on different games only choose.
    const bool isGameMeant = clicked != 0 && clicked == m_nChosen && g_pDirectInput->WasDoubleClicked();
    if (clicked != 0)
        m_nChosen = clicked;
    const FoundSession* const chosen = FindChosen();
    // An incompatible game can be clicked but not kept: the choice is dropped before Join can see
    // it.
    if (chosen && !chosen->isCompatible)
    {
        m_FrontEnd.PlayRefusal();
        m_nChosen = 0;
        return;
    }

    if (m_bJoining)
        FollowJoining();
    else if ((m_Join.m_bClicked || isGameMeant) && chosen)
        Join(*chosen);
    else if (m_FrontEnd.BackAsked(m_Back))
        m_FrontEnd.GoBack();
}

void SessionListPage::Join(const FoundSession& session)
{
    RegWriteString("PlayerName", m_FrontEnd.m_szPlayerName);
    g_lpNetwork->m_szPlayerName = m_FrontEnd.m_szPlayerName;
    g_lpNetwork->m_pSession->JoinSession(session, m_FrontEnd.m_szPlayerName);
    // From the next run on FollowJoining has control, and the Join and Back buttons are not looked
    // at until it ends.
    m_bJoining = true;
    m_bGameAsked = false;
    m_FrontEnd.m_SessionMessage = {NetworkText(TEXT_JOINING), BOX_CROSS, PageId::SessionList, {}};
}

// Takes one step a run, and the order of the tests matters: giving up and a closed session come
// first, and nothing is asked for before the local player has a number. An open team game then
// goes to FollowTeams; for a campaign the saved game is requested and then awaited.
void SessionListPage::FollowJoining()
{
    const Session& session = *g_lpNetwork->m_pSession;
    FileTransfer& transfer = *g_lpNetwork->m_pFileTransfer;
    if (!m_FrontEnd.m_SessionMessage) // the player has given up
        m_bJoining = false;
    else if (session.GetState() == SessionState::Closed)
    {
        m_bJoining = false;
        m_FrontEnd.m_SessionMessage.reset();
        m_FrontEnd.PlayRefusal();
        g_lpNetwork->RunMessageBox(WordsFor(session.GetFault()), BOX_TICK);
    }
    else if (session.GetLocalPlayer() == -1)
        return; // who plays what is still to come
    else if (session.GetState() == SessionState::Open && session.m_nGameType != GAME_COOPERATIVE)
        FollowTeams();
    else if (session.IsHost())
        g_lpNetwork->m_pSession->CloseSession(); // everybody who had the campaign has gone
    else if (session.GetState() == SessionState::Open && !std::exchange(m_bGameAsked, true))
    {
        // The exchange hands back the old flag, so this branch is taken once and later runs pass
        // on to the transfer below.
        transfer.RequestSavedGame();
        m_FrontEnd.m_SessionMessage->text = NetworkText(TEXT_FETCHING_SAVED_GAME);
        m_FrontEnd.m_SessionMessage->since = Platform::Milliseconds();
    }
    else if (std::vector<uint8_t> game; transfer.TakeSavedGame(game))
        EnterCampaign(game);
    else if (m_nReceived != transfer.CountReceived())
    {
        // New bytes restart the message's time, which so counts from the last progress and not
        // from the request.
        m_nReceived = transfer.CountReceived();
        m_FrontEnd.m_SessionMessage->since = Platform::Milliseconds();
    }
}

// m_bGameAsked serves a second purpose here: the first call sends the slot release, and later ones
// wait until the local team is no longer -1.
void SessionListPage::FollowTeams()
{
    if (!std::exchange(m_bGameAsked, true))
        SendSlotRelease();
    else if (GetLocalTeam() != -1)
    {
        m_bJoining = false;
        m_FrontEnd.m_SessionMessage.reset();
        m_FrontEnd.GoTo(PageId::Lobby);
    }
}

void SessionListPage::EnterCampaign(const std::vector<uint8_t>& game)
{
    m_bJoining = false;
    m_FrontEnd.m_SessionMessage.reset();
    g_lpNetwork->m_nGameType = GAME_COOPERATIVE;
    // An empty path skips StartCampaign. After either failure the session is closed, so the player
    // isn't left in a game without its campaign.
    const std::string path = KeepSentCampaign(game);
    if (path.empty() ||
        !StartCampaign(m_FrontEnd, NameAtHome(g_lpNetwork->m_pSession->m_szGameName, path), GAME_COOPERATIVE))
    {
        g_lpNetwork->m_pSession->CloseSession();
        g_lpNetwork->RunMessageBox(NetworkText(TEXT_SESSION_FAILED), BOX_TICK);
        return;
    }
    // Set after the start has succeeded, so a failed one doesn't leave this campaign to be loaded.
    g_szLoadPath = path;
    // A mission picked for testing would otherwise stay set in the host's campaign.
    g_DebugChoice.mission = false;
}
