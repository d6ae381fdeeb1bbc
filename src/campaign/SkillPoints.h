#pragma once

#include "campaign/CharacterDatabase.h"

#include <array>
#include <cstdint>
#include <vector>

// How a squad grows between missions: the campaign's unspent experience buys steps of its members' skills.

// In the order of the experience screen.
enum Skill : int
{
    SKILL_ACCURACY,
    SKILL_HEALTH,
    SKILL_CONCEALMENT,
    SKILL_THIRD,
    SKILL_SPECIALITY,
    SKILLS,
};

// The price of the next step, in points. Skills are per cents and rise by 1; health is on its own scale, up
// to 510, and rises by 5.
int32_t SkillStepCost(int32_t percentage);
int32_t HealthStepCost(int32_t maximumHealth);

// Came home from the mission under this player's command.
constexpr bool IsLearner(const KitRecord& kit)
{
    return kit.m_bOnMission && kit.m_bLocal &&
           (kit.m_nStatus == STATUS_AT_HOME || kit.m_nStatus == STATUS_ON_MISSION);
}

// What somebody has learnt elsewhere: nobody knows more than can be learnt, but whoever did before.
void LimitSkills(MemberRecord& member, const MemberRecord& before);

// The points of one mission and who may spend them. Nothing reaches the roster before ApplyToRoster.
class SkillPoints
{
public:
    static constexpr size_t MOST_LEARNERS = 4;

    struct Learner
    {
        int place = 0; // in the roster, 0 to 23
        MemberRecord before;
        MemberRecord now;
    };

    SkillPoints(); // as the campaign stands

    int32_t CostOfStep(size_t learner, Skill skill) const; // the next one; 0 when nothing more can be learnt
    bool CanRaise(size_t learner, Skill skill) const;
    bool CanLower(size_t learner, Skill skill) const; // not below what it was before
    void Raise(size_t learner, Skill skill);
    void Lower(size_t learner, Skill skill); // gives back what the step has cost
    void Reset();

    void AllocatePointsAutomatically();
    bool HaveAllProfiles() const;
    // As the player has spent them before. False, with nothing spent, when somebody has no profile yet.
    bool AllocatePointsByProfile();
    void SaveProfile(size_t learner) const;

    void ApplyToRoster() const;

    std::vector<Learner> m_Learners;
    int32_t m_nPoints = 0; // left
    int32_t m_nPointsBefore = 0;

private:
    // Whoever doesn't look at every step may get people past what can be bought by hand.
    bool CanRaiseAtOnce(size_t learner, Skill skill) const;
};
