#include "campaign/SkillPoints.h"

int32_t SkillStepCost(int32_t /*percentage*/)
{
    return 1;
}

int32_t HealthStepCost(int32_t /*maximumHealth*/)
{
    return 1;
}

SkillPoints::SkillPoints() = default;

bool SkillPoints::CanRaise(size_t /*learner*/, Skill /*skill*/) const
{
    return false;
}

bool SkillPoints::CanLower(size_t /*learner*/, Skill /*skill*/) const
{
    return false;
}

void SkillPoints::Raise(size_t /*learner*/, Skill /*skill*/) {}
void SkillPoints::Lower(size_t /*learner*/, Skill /*skill*/) {}
void SkillPoints::Reset() {}
void SkillPoints::AllocatePointsAutomatically() {}

bool SkillPoints::AllocatePointsByProfile()
{
    return false;
}

void SkillPoints::SaveProfile(size_t /*learner*/) const {}
void SkillPoints::ApplyToRoster() const {}
