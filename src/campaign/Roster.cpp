/*
 * Answers who in the roster is present, fit and of what rank, keeps the players' choice for a
 * mission, and sends wounded members on leave. The questions go through Member, which works on a
 * copy of the database record, while the two leave functions change the records themselves.
 * CheckMissionSquad sets a time of return and ReturnAbsentMembers acts on it once the clock has
 * passed it; both keep the record and the status in the member's kit in step.
 */
#include "campaign/Roster.h"

#include "campaign/NewsEvents.h"

#include <algorithm>

namespace
{

constexpr int ON_LEAVE = 4; // MemberRecord::m_nStatus

MemberRecord Member(int member)
{
    // Ids start at 1, places at 0. A missing record becomes a default one, so callers need no test
    // for null.
    const MemberRecord* record = g_lpCharacterDatabase->GetMemberById(member + 1);
    return record ? *record : MemberRecord();
}

bool IsInRoster(int member)
{
    return member >= 0 && member < CGameState::MEMBERS;
}

} // namespace

void RosterAssignment::Reset()
{
    // The limit m_nMembersPerPlayer is left as it is.
    m_State.fill(FREE);
    m_Owner.fill(-1);
    m_Available.fill(1);
    m_nTaken = 0;
    m_PerPlayer = {};
}

bool RosterAssignment::Assign(int member, int player, bool take)
{
    if (!IsInRoster(member) || player < 0 || player >= std::ssize(m_PerPlayer))
        return false;
    if (take)
    {
        // Each successful take or release changes m_nTaken and one entry of m_PerPlayer together,
        // so the total stays the sum of the entries.
        if (m_PerPlayer[player] >= m_nMembersPerPlayer || !m_Available[member] || m_State[member] == TAKEN)
            return false;
        m_State[member] = TAKEN;
        m_Owner[member] = player;
        m_PerPlayer[player]++;
        m_nTaken++;
        return true;
    }
    // Only the player who took a member can release him.
    if (m_State[member] != TAKEN || m_Owner[member] != player)
        return false;
    m_State[member] = FREE;
    m_Owner[member] = -1;
    m_PerPlayer[player]--;
    m_nTaken--;
    return true;
}

void RosterAssignment::SetAll(std::span<const uint16_t, CGameState::MEMBERS> owners)
{
    m_nTaken = 0;
    m_PerPlayer = {};
    for (int member = 0; member < CGameState::MEMBERS; member++)
    {
        // Any number that is no player counts as none, 0xFFFF among them. Neither the limit per
        // player nor m_Available is asked here: the given list simply replaces the choice.
        const bool isTaken = owners[member] < m_PerPlayer.size();
        m_State[member] = isTaken ? TAKEN : FREE;
        m_Owner[member] = isTaken ? owners[member] : -1;
        if (!isTaken)
            continue;
        m_PerPlayer[owners[member]]++;
        m_nTaken++;
    }
}

bool IsMemberUnfit(int member)
{
    constexpr int32_t LEAST_HEALTH = 25; // per cent

    const MemberRecord record = Member(member);
    // The division rounds down: 12 of 50 is 24 per cent and unfit, 13 of 50 is 26 and fit.
    return !record.m_bHired || record.m_nMaxHealth < 1 || MemberHealth(member) < LEAST_HEALTH;
}

bool IsMemberGone(int member)
{
    return !Member(member).IsPresent();
}

int CountRosterMembers()
{
    int count = 0;
    for (int member = 0; member < CGameState::MEMBERS; member++)
        count += !IsMemberGone(member);
    return count;
}

int MemberHealth(int member)
{
    const MemberRecord record = Member(member);
    // The lower bound of 1 keeps a record without health from dividing by zero.
    return record.m_nHealth * 100 / std::max(record.m_nMaxHealth, 1);
}

int MemberRank(int member)
{
    constexpr int32_t SKILL_STEPS[] = {20, 40, 60, 80, 90};
    constexpr int32_t RANKS[] = {20, 40, 70, 110, 160, 220, 290};

    const MemberRecord record = Member(member);
    if (record.m_nRankBase == 0)
        return 0;
    // Each step that a skill exceeds adds 5, and health is first scaled so that 255 becomes 100.
    // Base 20 with skills 45, 30, 10 and 22 and health 130, scaled to 50, gives 20 + 10 + 5 + 0 +
    // 5 + 10 = 50, which reaches 20 and 40: rank 2. A skill must exceed its step, while a total
    // need only equal its limit.
    int32_t total = record.m_nRankBase;
    for (const int32_t skill : {record.m_nAccuracy, record.m_nConcealment, record.m_nThirdSkill,
             record.m_nSkill, record.m_nHealth * 100 / 255})
        total += 5 * static_cast<int32_t>(
                         std::ranges::count_if(SKILL_STEPS, [skill](int32_t step) { return skill > step; }));
    return static_cast<int>(std::ranges::count_if(RANKS, [total](int32_t least) { return total >= least; }));
}

int RequiredSquad(const CityMission& mission)
{
    int fit = 0;
    for (int member = 0; member < CGameState::MEMBERS; member++)
        fit += !IsMemberUnfit(member);
    // With a minimum of 4, two fit members make it 2, seven make it 4 and none makes it 1. The
    // inner max keeps the upper bound from falling below the lower, which clamp doesn't allow.
    return std::clamp(fit, 1, std::max(mission.m_nMinimumSquad, 1));
}

void CheckMissionSquad()
{
    constexpr int MOST_ON_LEAVE = 2;
    constexpr int32_t LEAVES[] = {2 * DAY / 3, DAY, 4 * DAY / 3}; // by difficulty

    // Those still away from earlier missions count towards the limit.
    int onLeave = 0;
    for (int member = 0; member < CCharacterDatabase::FILE_CHARACTERS; member++)
        onLeave += !Member(member).m_bHired && g_lpGameState->m_Kits[member].m_nStatus == STATUS_ON_LEAVE;
    for (int member = 0; member < CCharacterDatabase::FILE_CHARACTERS && onLeave < MOST_ON_LEAVE; member++)
    {
        MemberRecord* record = g_lpCharacterDatabase->GetMemberById(member + 1);
        int32_t& status = g_lpGameState->m_Kits[member].m_nStatus;
        const bool isLost = status == STATUS_DEAD || status == STATUS_GONE_AHEAD;
        // m_bLeaveTaken is set on the return, which is what limits a member to one leave. The test
        // of the greatest health also protects the division below.
        if (!record || !record->m_bHired || record->m_bLeaveTaken || record->m_bRecruit || isLost ||
            record->m_nMaxHealth < 1)
            continue;
        // The chance is the share of health that is lost: 40 of 100 gives 60, so draws 0 to 59
        // send him away. At full health it is 0 and no draw can.
        const int32_t chance = 100 - record->m_nHealth * 100 / record->m_nMaxHealth;
        if (GameRand() % 100 >= chance)
            continue;
        record->m_nReturnTime = g_lpGameState->m_nStrategicClock + LEAVES[g_lpGameState->m_nDifficulty];
        record->m_bHired = 0;
        record->m_nStatus = ON_LEAVE;
        status = STATUS_ON_LEAVE;
        QueueNewsEvent(NEWS_FIRST_INJURED + member);
        onLeave++;
    }
}

void ReturnAbsentMembers()
{
    for (int member = 0; member < CCharacterDatabase::FILE_CHARACTERS; member++)
    {
        MemberRecord* record = g_lpCharacterDatabase->GetMemberById(member + 1);
        // No separate test for NO_RETURN stands here; this comparison alone must pass over members
        // who await no return.
        if (!record || g_lpGameState->m_nStrategicClock <= record->m_nReturnTime)
            continue;
        record->m_bHired = 1;
        record->m_nReturnTime = MemberRecord::NO_RETURN;
        record->m_nStatus = 0;
        int32_t& status = g_lpGameState->m_Kits[member].m_nStatus;
        // Has to be asked before the status is overwritten below. Those who were absent for
        // another reason come back without news and without using up their leave.
        if (status == STATUS_ON_LEAVE)
        {
            record->m_bLeaveTaken = 1;
            QueueNewsEvent(NEWS_FIRST_RETURNED + member);
        }
        status = STATUS_AT_HOME;
    }
}
