/*
 * Answers the state machine's questions about a session by passing them on to the network and the
 * shared campaign. The one thing remembered here is whether the session was open at the last look,
 * from which its end is noticed. Several methods use the session pointer untested and so need an
 * existing session.
 */
#include "shell/SessionLink.h"

#include "campaign/SharedCampaign.h"
#include "campaign/SharedHeadquarters.h"
#include "campaign/SharedResults.h"
#include "campaign/TeamSquads.h"
#include "mission/location/Location.h"
#include "network/Network.h"
#include "network/Session.h"

#include <utility>

bool SessionLink::IsOpen() const
{
    return g_lpNetwork->IsSessionOpen();
}

int32_t SessionLink::GetGameType() const
{
    return g_lpNetwork->m_nGameType;
}

void SessionLink::ReceiveMessages()
{
    Session& session = *g_lpNetwork->m_pSession;
    const SharedHeadquarters* const shared = FindSharedHeadquarters();
    // Phase and readiness are brought up to date before the messages are handled.
    session.m_Phase = g_lpLocation ? PHASE_MISSION : PHASE_CITY;
    // Without a shared headquarters, the local player's own readiness is used instead.
    session.m_bSettingOut = shared ? shared->IsSettingOut() : IsPlayerReady(session.GetLocalId());
    session.ReceiveMessages();
    TellOfSquad();
    g_lpNetwork->TellWhoIsHere();
}

bool SessionLink::TakeReturnToFrontEnd()
{
    // The exchange stores the present state and yields the earlier one, and the right side then
    // reads the new value. Open before and closed now gives true; the next call finds false on the
    // left and gives false.
    const bool hasEnded = std::exchange(m_bWasOpen, IsOpen()) && !m_bWasOpen;
    // Only a dropped connection is told of; a player who left on purpose sees no message.
    if (hasEnded && g_lpNetwork->m_pSession && g_lpNetwork->m_pSession->GetFault() == SessionFault::Dropped)
        g_lpNetwork->RunMessageBox(NetworkText(TEXT_DROPPED), BOX_TICK);
    return hasEnded;
}

std::vector<SessionPlayer> SessionLink::GetPlayers() const
{
    const Session& session = *g_lpNetwork->m_pSession;
    std::vector<SessionPlayer> players;
    // The values follow the order of SessionPlayer's fields: id, name, local, ready, awaited.
    for (const PlayerNode& player : session.GetPlayers().m_Nodes)
        players.push_back({player.id, player.name, player.id == session.GetLocalId(),
            IsPlayerReady(player.id), IsSquadAwaited(player.id)});
    return players;
}

bool SessionLink::HasLaunched()
{
    FollowTeamLaunch();
    return TakeTeamLaunch();
}

// They were seated at the launch.
void SessionLink::TakeSquadSetups()
{
    ForgetSquads();
}

void SessionLink::CloseMenus()
{
    g_lpNetwork->m_pSession->CloseMenus();
}

bool SessionLink::HaveMenusClosed() const
{
    return g_lpNetwork->m_pSession->HaveMenusClosed();
}

void SessionLink::SendSquadRecords()
{
    SendSquadHome();
}

void SessionLink::BringSquadsHome()
{
    ComeHomeTogether();
}

void SessionLink::RequestGameState()
{
    AskForResults();
}

bool SessionLink::HasGameState() const
{
    return HasResults();
}

void SessionLink::AskToGoOnWithout(const std::vector<SessionPlayer>& awaited)
{
    // Only the ids are passed on.
    std::vector<uint32_t> ids;
    for (const SessionPlayer& player : awaited)
        ids.push_back(player.id);
    g_lpNetwork->AskToGoOnWithout(ids);
}

void SessionLink::Leave()
{
    g_lpNetwork->m_pSession->CloseSession();
}
