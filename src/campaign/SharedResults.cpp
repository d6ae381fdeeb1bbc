/*
 * Brings the players of a shared mission back to one campaign. AskForResults marks this machine as
 * through and leaves the mission; the host then sends his game state to all, and the others ask
 * him for it. SendSquadHome later sends this player's roster and unspent experience round, and
 * from then on the squads of friends are merged, including those that came too early.
 * ComeHomeTogether ends the exchange and pays in the friends' experience. The state lives in
 * globals that ListenToResults clears through ForgetResults, so it has to run before the mission's
 * messages come in.
 */
#include "campaign/SharedResults.h"

#include "campaign/CampaignChecks.h"
#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "campaign/MissionResults.h"
#include "campaign/SavedCampaign.h"
#include "campaign/SharedCampaign.h"
#include "campaign/SharedHeadquarters.h"
#include "campaign/SkillPoints.h"
#include "campaign/TeamGame.h"
#include "network/Network.h"
#include "network/Session.h"
#include "services/ByteWriter.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <set>
#include <utility>
#include <vector>

namespace
{

constexpr float MOST_EXPERIENCE = 1e6F;

// As the host saw the end of the mission; empty before. He keeps it for whoever asks later: by then his own
// debriefing has changed the numbers.
std::vector<uint8_t> g_Results;
bool g_bThrough = false;                   // with the mission, and not back with the others yet
std::map<uint32_t, Message> g_EarlySquads; // by player: he has come home before this one
std::set<uint32_t> g_SquadsAtHome;         // by player
std::vector<uint8_t> g_OwnSquad;           // as the others were told of it
uint32_t g_nToldHost = 0;                  // who passed it on
float g_fFriendsExperience = 0;            // left over from what was theirs to spend

// --- The host's results

// One list serves both ways.
template <class Number> void ExchangeResults(CGameState& game, Number number)
{
    // The order of these calls is the order in the message. Writing passes values and reading
    // passes references, so a field added here is sent and read at once.
    number(game.m_nKills);
    number(game.m_bSuccess);
    number(game.m_bObjectivesLost);
    constexpr std::array COUNTS = {&KitRecord::m_nKills, &KitRecord::m_nShotsHit, &KitRecord::m_nShotsFired};
    constexpr size_t SCORES = 7;
    for (const auto count : COUNTS)
        for (KitRecord& kit : game.m_Kits)
            number(kit.*count);
    for (size_t score = 0; score < SCORES; score++)
        for (KitRecord& kit : game.m_Kits)
            number(kit.m_TeamScores[score]);
    for (size_t team = 1; team <= MAX_TEAMS; team++)
        number(game.m_TeamPoints[team]);
    for (KitRecord& kit : game.m_Kits)
        number(kit.m_bOnMission);
}

// ReadResults takes the fields in exactly this order and width; change both together.
std::vector<uint8_t> WriteResults()
{
    CGameState& game = *g_lpGameState;
    ByteWriter out;
    ExchangeResults(game, [&out](int32_t value) { out.I32(value); });
    for (const KitRecord& kit : game.m_Kits)
        for (const KitItem& item : kit.m_Items)
        {
            out.U8(item.m_nClass);
            out.U8(item.m_nId);
        }
    out.F32(game.m_fUnspentExperience);
    out.I32(game.m_bOrderMet);
    for (const auto& [itemClass, id] : game.m_LevelItems)
    {
        out.I32(itemClass);
        out.I32(id);
    }
    for (const KitRecord& kit : game.m_Kits)
        out.U8(static_cast<uint8_t>(kit.m_nStatus));
    return out.TakeData();
}

void ReadResults(const Message& message)
{
    if (HasResults() || !g_bThrough)
        return;
    // Reading goes into a copy, so a message that is cut short or holds an infinite number leaves
    // the real game state as it was.
    CGameState game = *g_lpGameState;
    ByteReader in = message.Payload();
    // Kept without the header, just as WriteResults makes it, so that this player can answer the
    // same question if he is host later.
    g_Results.assign(message.bytes.begin() + MESSAGE_HEADER, message.bytes.end());
    ExchangeResults(game, [&in](int32_t& value) { value = in.I32(); });
    for (KitRecord& kit : game.m_Kits)
    {
        for (KitItem& item : kit.m_Items)
        {
            item.m_nClass = in.U8();
            item.m_nId = in.U8();
        }
        kit.m_Items.back() = {};
    }
    game.m_fUnspentExperience = in.F32();
    game.m_bOrderMet = in.I32();
    for (auto& [itemClass, id] : game.m_LevelItems)
    {
        itemClass = in.I32();
        id = in.I32();
    }
    for (KitRecord& kit : game.m_Kits)
        kit.m_nStatus = in.U8();
    if (!in.Ok() || !std::isfinite(game.m_fUnspentExperience))
        return;
    std::vector<MemberRecord> members = g_lpCharacterDatabase->m_Members;
    MendSquad(members, game);
    *g_lpGameState = std::move(game);
}

// --- The squads

// Only the sender's own soldiers count.
void ReadSquad(const Message& message)
{
    const int player = g_lpNetwork->m_pSession->FindNumber(message.from);
    // One squad for each player: a second message from him ends here, even if the first could not
    // be read.
    if (!g_SquadsAtHome.insert(message.from).second)
        return;
    std::vector<MemberRecord> members = g_lpCharacterDatabase->m_Members;
    ByteReader payload = message.Payload();
    if (ReadRoster(payload, CGameState::BLOCK_VERSION, members) != SavedGameFault::None)
        return;
    // A NaN fails both comparisons. 250 is added; -5 and 1000000 are not, but the soldiers are
    // still read.
    if (const float left = payload.F32(); payload.Ok() && left > 0 && left < MOST_EXPERIENCE)
        g_fFriendsExperience += left;
    MendSquad(members, *g_lpGameState);
    for (int member = 0; member < CGameState::MEMBERS; member++)
    {
        const KitRecord& kit = g_lpGameState->m_Kits[member];
        // Ids start at 1 and kits at 0: kit 0 belongs to the member with id 1.
        const auto told = std::ranges::find(members, member + 1, &MemberRecord::m_nId);
        MemberRecord* const known = g_lpCharacterDatabase->GetMemberById(member + 1);
        if (!kit.m_bOnMission || kit.m_nOwner != player || !known || told == members.end())
            continue;
        // The limit is set against the old record, so it must come before the overwriting.
        LimitSkills(*told, *known);
        *known = *told;
    }
}

// Not before this player has seen how his own mission ended, or the fight would go on with other soldiers.
void ReadEarlySquads()
{
    if (!g_bThrough || g_OwnSquad.empty())
        return;
    for (const auto& [player, message] : std::exchange(g_EarlySquads, {}))
        ReadSquad(message);
}

} // namespace

void ListenToResults()
{
    ForgetResults();
    Session& session = *g_lpNetwork->m_pSession;
    session.SetHandler(MESSAGE_GAME_STATE, ReadResults);
    session.SetHandler(MESSAGE_GAME_STATE_WANTED,
        [&session](const Message& message)
        {
            if (HasResults())
                session.SendTo(message.from, MESSAGE_GAME_STATE, g_Results);
        });
    session.SetHandler(MESSAGE_SQUAD_RECORDS,
        [](const Message& message)
        {
            // Only the first message of a player is kept; it waits until ReadEarlySquads may read
            // it.
            if (IsShared())
                g_EarlySquads.try_emplace(message.from, message);
            ReadEarlySquads();
        });
}

void ForgetResults()
{
    g_Results.clear();
    g_bThrough = false;
    g_EarlySquads.clear();
    g_SquadsAtHome.clear();
    g_OwnSquad.clear();
    g_fFriendsExperience = 0;
}

void AskForResults()
{
    Session& session = *g_lpNetwork->m_pSession;
    // Must be set before the answer comes, because ReadResults ignores results until then.
    g_bThrough = true;
    session.LeaveMission();
    if (!session.IsHost())
        session.SendToHost(MESSAGE_GAME_STATE_WANTED);
    else if (!HasResults())
    {
        g_Results = WriteResults();
        session.SendToAll(MESSAGE_GAME_STATE, g_Results);
    }
}

bool HasResults()
{
    return !g_Results.empty();
}

void SendSquadHome()
{
    ByteWriter payload;
    WriteRoster(payload, g_lpCharacterDatabase->m_Members);
    payload.F32(g_lpGameState->m_fUnspentExperience);
    // ReadEarlySquads waits for this to be filled, so it can only work after this line.
    g_OwnSquad = payload.TakeData();
    g_nToldHost = 0;
    TellOfSquad();
    g_SquadsAtHome.insert(g_lpNetwork->m_pSession->GetLocalId());
    ReadEarlySquads();
    if (SharedHeadquarters* const shared = FindSharedHeadquarters())
        shared->ComeHome();
}

void TellOfSquad()
{
    Session& session = *g_lpNetwork->m_pSession;
    // The exchange stands last, so the host is noted only when the squad is really sent. With 0
    // noted and host 3 it sends; the next call finds 3 and stays silent; if the host becomes 5, it
    // sends again.
    if (!g_OwnSquad.empty() && !session.IsHostAwaited() &&
        std::exchange(g_nToldHost, session.GetHostId()) != session.GetHostId())
        session.SendToAll(MESSAGE_SQUAD_RECORDS, g_OwnSquad);
}

bool IsSquadAwaited(uint32_t player)
{
    return !g_SquadsAtHome.contains(player);
}

void ComeHomeTogether()
{
    g_bThrough = false;
    // Emptied as it is added, so a second call pays nothing twice.
    g_lpGameState->m_fUnspentExperience += std::exchange(g_fFriendsExperience, 0.0F);
    RaiseCampaignThreat();
}
