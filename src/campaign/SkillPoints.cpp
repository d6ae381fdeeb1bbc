/*
 * Spends the campaign's unspent experience on the skills of up to four members who came home from
 * a mission. The constructor copies each record twice, as it was and as it is to become; raising,
 * lowering and both automatic ways change the second copy and the points left. Raise and Lower
 * check nothing themselves, so a caller asks the matching Can method first. ApplyToRoster writes
 * the copies and the remaining points back. The table ROWS is indexed by Skill and must keep the
 * order of that enum.
 */
#include "campaign/SkillPoints.h"

#include <algorithm>
#include <iterator>

namespace
{

// Doubled for a night, this still fits into 32 bits.
constexpr int32_t MOST_POINTS = 1'000'000;

struct SkillRow
{
    int32_t MemberRecord::*value;
    int32_t most;  // that can be bought by hand
    int32_t limit; // for points that are spent all at once
    int32_t step;
    int32_t (*price)(int32_t value);
};
constexpr SkillRow ROWS[SKILLS] = {
    {&MemberRecord::m_nAccuracy, 100, 1000, 1, SkillStepCost},
    {&MemberRecord::m_nMaxHealth, 510, 510, 5, HealthStepCost},
    {&MemberRecord::m_nConcealment, 100, 1000, 1, SkillStepCost},
    {&MemberRecord::m_nThirdSkill, 100, 1000, 1, SkillStepCost},
    {&MemberRecord::m_nSkill, 100, 100, 1, SkillStepCost}, // above, it would count as little
};

// A saved game may hold anything. Nights teach twice as much.
int32_t PointsToSpend()
{
    constexpr int32_t NIGHT = 3;

    const float unspent = g_lpGameState->m_fUnspentExperience;
    // Written this way round, the test turns away NaN as well as zero and negative amounts.
    if (!(unspent > 0))
        return 0;
    // The cap comes before the conversion, which is undefined for a float too large for the
    // integer.
    const auto points = static_cast<int32_t>(std::min(unspent, static_cast<float>(MOST_POINTS)));
    return g_lpGameState->m_nTimeOfDay == NIGHT ? std::min(points * 2, MOST_POINTS) : points;
}

using Profile = std::array<int32_t, SKILLS>;

// Null for a character number that has no row.
Profile* ProfileOf(const MemberRecord& member)
{
    auto& profiles = g_lpGameState->m_ExperienceProfiles;
    const int64_t row = int64_t{member.m_nId} - 1;
    return row >= 0 && row < std::ssize(profiles) ? &profiles[row] : nullptr;
}

} // namespace

int32_t SkillStepCost(int32_t percentage)
{
    struct Price
    {
        int32_t upTo;
        int32_t points;
    };
    constexpr Price PRICES[] = {{30, 1}, {45, 2}, {60, 6}, {75, 12}, {90, 24}};
    constexpr int32_t HIGHEST = 32;

    // The first row whose bound isn't exceeded counts: at 30 the next step costs 1, at 31 it costs
    // 2, and above 90 no row fits and it costs 32.
    const auto* const price =
        std::ranges::find_if(PRICES, [percentage](const Price& row) { return percentage <= row.upTo; });
    return price == std::end(PRICES) ? HIGHEST : price->points;
}

int32_t HealthStepCost(int32_t maximumHealth)
{
    // Here 255 is a hundred per cent, rounded up and then one more: 70 gives 7509 / 255 = 29 and
    // costs 1, 75 gives 8009 / 255 = 31 and costs 2.
    return SkillStepCost(static_cast<int32_t>((int64_t{maximumHealth} * 100 + 509) / 255));
}

void LimitSkills(MemberRecord& member, const MemberRecord& before)
{
    for (const SkillRow& row : ROWS)
        member.*row.value = std::min(member.*row.value, std::max(before.*row.value, row.limit));
    // Must follow the loop, because it reads the maximum that has just been limited.
    member.m_nHealth = std::min(member.m_nHealth, std::max(before.m_nHealth, member.m_nMaxHealth));
}

SkillPoints::SkillPoints()
{
    for (int place = 0; place < CGameState::MEMBERS && m_Learners.size() < MOST_LEARNERS; place++)
        if (const MemberRecord* member = g_lpCharacterDatabase->GetMemberById(place + 1);
            member && IsLearner(g_lpGameState->m_Kits[place]))
            m_Learners.push_back({place, *member, *member});
    if (!m_Learners.empty())
        m_nPoints = m_nPointsBefore = PointsToSpend();
}

int32_t SkillPoints::CostOfStep(size_t learner, Skill skill) const
{
    const SkillRow& row = ROWS[skill];
    const int32_t value = m_Learners[learner].now.*row.value;
    return value < row.most ? row.price(value) : 0;
}

bool SkillPoints::CanRaise(size_t learner, Skill skill) const
{
    const int32_t cost = CostOfStep(learner, skill);
    return cost > 0 && cost <= m_nPoints;
}

bool SkillPoints::CanLower(size_t learner, Skill skill) const
{
    const auto& [place, before, now] = m_Learners[learner];
    return now.*ROWS[skill].value > before.*ROWS[skill].value;
}

void SkillPoints::Raise(size_t learner, Skill skill)
{
    const SkillRow& row = ROWS[skill];
    int32_t& value = m_Learners[learner].now.*row.value;
    // The price is that of the old value, so it has to be taken before the step. Health of 508
    // then becomes 510, not 513.
    m_nPoints -= row.price(value);
    value = std::min(value + row.step, row.limit);
}

// Compares with the limit instead of what can be bought by hand: for accuracy of 100 CostOfStep
// offers nothing more, yet here a step for 32 points is still open.
bool SkillPoints::CanRaiseAtOnce(size_t learner, Skill skill) const
{
    const SkillRow& row = ROWS[skill];
    const int32_t value = m_Learners[learner].now.*row.value;
    return value < row.limit && row.price(value) <= m_nPoints;
}

void SkillPoints::Lower(size_t learner, Skill skill)
{
    const SkillRow& row = ROWS[skill];
    auto& [place, before, now] = m_Learners[learner];
    int32_t& value = now.*row.value;
    // Lowering comes first, so that the price is that of the step taken back: from 31 to 30
    // returns 1, where the price at 31 would be 2.
    value = std::max(value - row.step, before.*row.value);
    m_nPoints += row.price(value);
}

void SkillPoints::Reset()
{
    m_nPoints = m_nPointsBefore;
    for (Learner& learner : m_Learners)
        learner.now = learner.before;
}

void SkillPoints::AllocatePointsAutomatically()
{
    constexpr Skill ORDER[] = {
        SKILL_HEALTH, SKILL_CONCEALMENT, SKILL_THIRD, SKILL_SPECIALITY, SKILL_ACCURACY};

    // Each round offers everybody one step of each skill. The loop ends because a step costs at
    // least 1 point and a round without a purchase is the last.
    for (bool bought = true; bought;)
    {
        bought = false;
        for (const Skill skill : ORDER)
            for (size_t learner = 0; learner < m_Learners.size(); learner++)
                if (CanRaiseAtOnce(learner, skill))
                {
                    Raise(learner, skill);
                    bought = true;
                }
    }
}

bool SkillPoints::HaveAllProfiles() const
{
    return std::ranges::all_of(m_Learners,
        [](const Learner& learner)
        {
            const Profile* const profile = ProfileOf(learner.now);
            // A negative first weight marks a profile that has not been saved yet.
            return profile && profile->front() >= 0;
        });
}

bool SkillPoints::AllocatePointsByProfile()
{
    if (!HaveAllProfiles())
        return false;
    int64_t total = 0;
    for (const Learner& learner : m_Learners)
        for (const int32_t weight : *ProfileOf(learner.now))
            total += std::max(weight, 0);
    if (total == 0)
        return true;

    for (int skill = 0; skill < SKILLS; skill++)
        for (size_t learner = 0; learner < m_Learners.size(); learner++)
        {
            const SkillRow& row = ROWS[skill];
            const int32_t& value = m_Learners[learner].now.*row.value;
            const int32_t weight = std::max((*ProfileOf(m_Learners[learner].now))[skill], 0);
            // The share is taken from the points left at this moment, so what earlier learners and
            // skills have bought makes it smaller.
            int64_t share = int64_t{weight} * m_nPoints / total;
            while (share > row.price(value) && CanRaiseAtOnce(learner, static_cast<Skill>(skill)))
            {
                share -= row.price(value);
                Raise(learner, static_cast<Skill>(skill));
            }
        }
    return true;
}

// The weights are what the steps have cost, with the next one, so that nothing is ever left out wholly.
void SkillPoints::SaveProfile(size_t learner) const
{
    const auto& [place, before, now] = m_Learners[learner];
    Profile* const profile = ProfileOf(now);
    if (!profile)
        return;
    for (int skill = 0; skill < SKILLS; skill++)
    {
        const SkillRow& row = ROWS[skill];
        (*profile)[skill] = 0;
        // Accuracy raised from 29 to 31 adds the prices at 29, 30 and 31, that is 1 + 1 + 2 = 4.
        for (int32_t value = before.*row.value; value <= now.*row.value; value += row.step)
            (*profile)[skill] += row.price(value);
    }
}

void SkillPoints::ApplyToRoster() const
{
    g_lpGameState->m_fUnspentExperience = static_cast<float>(m_nPoints);
    for (const auto& [place, before, now] : m_Learners)
        if (MemberRecord* const member = g_lpCharacterDatabase->GetMemberById(place + 1))
        {
            // Has to be asked before the record is overwritten. A member with 200 of 200 whose
            // maximum is now 215 gets 215; a wounded one keeps the health of the copy.
            const bool isUnhurt = member->m_nHealth == member->m_nMaxHealth;
            *member = now;
            if (isUnhurt)
                member->m_nHealth = now.m_nMaxHealth;
        }
}
