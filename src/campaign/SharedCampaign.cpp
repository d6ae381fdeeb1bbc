#include "campaign/SharedCampaign.h"

#include "campaign/CampaignChecks.h"
#include "campaign/CampaignStart.h"
#include "campaign/CityMissions.h"
#include "campaign/RecordedMission.h"
#include "campaign/SavedCampaign.h"
#include "campaign/SavedGame.h"
#include "campaign/SharedResults.h"
#include "campaign/Stages.h"
#include "network/FileTransfer.h"
#include "network/Network.h"
#include "network/Session.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "services/ByteWriter.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <array>
#include <optional>
#include <utility>
#include <vector>

namespace
{

struct PreparedLaunch
{
    int slot = 0;
    RosterAssignment squad;
    bool isOnward = false; // from another mission, without a rest
};

std::optional<PreparedLaunch> g_Prepared;
std::optional<MissionStart> g_Start; // what the host has said, until the headquarters stand
RosterAssignment g_Squad;

std::string TransferPath()
{
    return Platform::TemporaryFolder() + "/tempsave.dat";
}

bool HasAllLeaders(const RosterAssignment& squad)
{
    return std::ranges::all_of(squad.m_Owner,
        [](int32_t owner) { return owner == -1 || g_lpNetwork->m_pSession->GetPlayers().FindIndex(owner); });
}

void SendPreparedLaunch(const PreparedLaunch& launch)
{
    const bool isLastBattle = EffectiveMissionNumber(g_lpCampaign->m_Missions[launch.slot]) == MISSION_MIND;
    const bool isKept = launch.isOnward && !isLastBattle && HasAllLeaders(launch.squad);
    g_Squad = isKept ? launch.squad : ShareSquad(launch.slot, launch.squad);
    ByteWriter owners;
    for (const int32_t owner : g_Squad.m_Owner)
        owners.U16(static_cast<uint16_t>(owner));
    Session& session = *g_lpNetwork->m_pSession;
    session.SendToAll(MESSAGE_ROSTER, owners.Data());
    session.SendMissionStart(
        MomentSeed(MOMENT_SET_UP), launch.slot, !launch.isOnward && !g_DebugChoice.mission);
}

void ReadOwners(const Message& message)
{
    ByteReader payload = message.Payload();
    std::array<uint16_t, CGameState::MEMBERS> owners{};
    for (uint16_t& owner : owners)
        owner = payload.U16();
    g_Squad.SetAll(owners);
}

} // namespace

void ListenToHost()
{
    g_Prepared.reset();
    g_Start.reset();
    Session& session = *g_lpNetwork->m_pSession;
    session.SetHandler(MESSAGE_ROSTER, ReadOwners);
    session.SetHandler(
        MESSAGE_MISSION_START, [](const Message& message) { g_Start = ReadMissionStart(message); });
    ListenToResults();
}

bool IsShared()
{
    return g_lpNetwork && g_lpNetwork->IsSessionOpen();
}

bool IsLedByHost()
{
    return IsShared() && !g_lpNetwork->m_pSession->IsHost();
}

RosterAssignment ShareSquad(int slot, const RosterAssignment& squad)
{
    const bool isLastBattle = EffectiveMissionNumber(g_lpCampaign->m_Missions[slot]) == MISSION_MIND;
    std::vector<int> players;
    for (int player = 0; player < MAX_PLAYERS; player++)
        if (g_lpNetwork->m_pSession->GetPlayers().FindIndex(player))
            players.push_back(player);
    std::array<uint16_t, CGameState::MEMBERS> owners{};
    owners.fill(0xFFFF);
    for (size_t member = 0, dealt = 0; member < owners.size(); member++)
        if (isLastBattle ? IsMemberAtMind(static_cast<int>(member))
                         : squad.m_State[member] != RosterAssignment::FREE)
            owners[member] = static_cast<uint16_t>(players[dealt++ % players.size()]);
    RosterAssignment shared;
    shared.SetAll(owners);
    return shared;
}

void SendCampaign()
{
    g_lpNetwork->m_pFileTransfer->SendSavedGame(ComposeGame(TransferPath()));
}

std::string KeepSentCampaign(const std::vector<uint8_t>& game)
{
    const std::string path = TransferPath();
    return Platform::WriteFile(path, game) && CheckSavedGame(path).empty() ? path : std::string();
}

void PrepareSharedLaunch(int slot, const RosterAssignment& squad, bool isOnward)
{
    SendCampaign();
    g_Prepared = PreparedLaunch{slot, squad, isOnward};
}

bool IsSharedLaunchPrepared()
{
    return g_Prepared.has_value();
}

SharedStep FollowSharedCampaign(bool isQuiet)
{
    Session& session = *g_lpNetwork->m_pSession;
    FileTransfer& transfer = *g_lpNetwork->m_pFileTransfer;
    session.SetSessionJoinable(!g_Prepared);
    if (std::vector<uint8_t> game; transfer.TakeSavedGame(game))
    {
        const std::string path = KeepSentCampaign(game);
        if (path.empty())
            return SharedStep::None;
        g_szLoadPath = path;
        return SharedStep::Reload;
    }
    if (g_Prepared && !transfer.IsTransferRunning())
        SendPreparedLaunch(*std::exchange(g_Prepared, std::nullopt));
    else if (session.IsHost() && !g_Prepared && isQuiet && transfer.IsSavedGameWanted())
        SendCampaign();

    if (!g_Start)
        return SharedStep::None;
    const MissionStart start = *std::exchange(g_Start, std::nullopt);
    if (start.mission < 0 || start.mission >= CCampaign::MISSIONS)
        return SharedStep::None;
    ForgetResults();
    g_lpNetwork->m_nLocalPlayer = session.GetLocalPlayer();
    RecordLaunch(start.seed, start.mission, g_Squad, start.value != 0);
    return SharedStep::Launch;
}
