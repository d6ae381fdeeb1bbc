/*
 * Puts into words what the other players decide in the shared headquarters and sends it to this
 * player's chat. Follow first has TellOfJob look for a change of the open job, then goes through
 * the friends' decisions and lets Describe make a sentence of each. An empty sentence means that
 * there is nothing to tell. The last sentence told is kept with its pass, so that a run of equal
 * ones is not repeated.
 */
#include "strategic/FriendsNews.h"

#include "campaign/Campaign.h"
#include "campaign/CharacterDatabase.h"
#include "campaign/CityMissions.h"
#include "campaign/MissionParameters.h"
#include "campaign/SharedHeadquarters.h"
#include "network/Network.h"
#include "network/Session.h"
#include "strategic/StrategicScreen.h"

#include <algorithm>
#include <utility>

namespace
{

// Among what the friends say: it stays there to be read.
void TellPlayer(std::string_view text)
{
    g_lpNetwork->SendChatText(CHAT_SYSTEM_LOCAL, text);
}

} // namespace

void FriendsNews::Follow(SharedHeadquarters& shared)
{
    // Counted from the pass in which the sentence was told; a dropped repeat does not move it.
    // Told in pass 1000, it is dropped up to pass 1199 and told again from 1200. Another sentence
    // in between ends the wait.
    constexpr unsigned QUIET = 200; // passes: a friend who fits somebody out clicks many times

    TellOfJob(shared.Job());
    for (const auto& [player, decision] : shared.TakeFriendsDecisions())
    {
        const PlayerNode* const node = g_lpNetwork->m_pSession->GetPlayers().Find(player);
        const std::string text = node ? Describe(node->name, decision) : std::string();
        if (text.empty() || (text == m_szLast && m_Hq.Pass() - m_nLastPass < QUIET))
            continue;
        m_szLast = text;
        m_nLastPass = m_Hq.Pass();
        TellPlayer(text);
    }
}

// Whoever looks at something else should know that the others choose their squad.
void FriendsNews::TellOfJob(const SharedJob& job)
{
    // The new slot is stored before any return below, so a change is looked at once, even when
    // nothing is said about it.
    if (std::exchange(m_nJob, job.slot) == job.slot)
        return;
    const Session& session = *g_lpNetwork->m_pSession;
    const PlayerNode* const player = session.GetPlayers().Find(job.opener);
    if (!player || job.opener == session.GetLocalId())
        return;
    if (!job.IsOpen())
        return TellPlayer(player->name + " has called the job off.");
    // The slot is an index into the missions, so this has to stay below the test for an open job.
    const std::string_view name =
        LabelOfMission(EffectiveMissionNumber(g_lpCampaign->m_Missions[job.slot])).name;
    TellPlayer(player->name + " has opened \"" + std::string(name) + "\": choose your soldiers" +
               (m_Hq.Shown() == MAP_SCREEN ? "." : " on the map."));
}

std::string FriendsNews::Describe(const std::string& friendsName, const Decision& decision) const
{
    // The database counts from one here: member 0 has the id 1.
    const MemberRecord& member = *g_lpCharacterDatabase->GetMemberById(decision.member + 1);
    switch (decision.kind)
    {
    case DecisionKind::Hire:
    {
        const auto& members = g_lpCharacterDatabase->m_Members;
        // The recruit is found by his mark, not by his place. If nobody bears it, the sentence
        // stays empty and Follow drops it.
        const auto hired = std::ranges::find(members, decision.person, MarkOf);
        return hired == members.end() ? std::string()
                                      : friendsName + " has taken " + hired->m_szName + " into the squad.";
    }
    case DecisionKind::Rename:
        return friendsName + " has found a name for somebody: " + member.m_szName + '.';
    case DecisionKind::Refill:
        return friendsName + " has refilled the kits of those who go.";
    case DecisionKind::AnswerCache:
        return friendsName + (decision.accept ? " has taken the find home." : " has left the find there.");
    case DecisionKind::TakeOff:
        if (decision.many)
            return friendsName + " has taken off all kits.";
        break;
    case DecisionKind::GiveRemembered:
        if (decision.copy)
            return friendsName + " has given everybody the kit of " + member.m_szNickname + '.';
        if (decision.many)
            return friendsName + " has given everybody the remembered kits.";
        break;
    case DecisionKind::Give:
    case DecisionKind::HandBack:
        break;
    default:
        return {};
    }
    // Reached by changes to a single kit, which are told only when they touch a soldier in this
    // player's hands.
    return IsInHand(decision.member) ? friendsName + " is changing the kit of " + member.m_szNickname + '.'
                                     : std::string();
}

// This player leads him, or is equipping him.
bool FriendsNews::IsInHand(int member) const
{
    return m_Hq.LeaderOf(member) == g_lpNetwork->m_pSession->GetLocalPlayer() ||
           m_Hq.EquippedMember() == member;
}
