/*
 * Checks what skills cost, how points are spent and taken back, and how many points a mission
 * brings. ComeHome marks kits as returning and stores the experience in the shared game state; a
 * SkillPoints built afterwards reads its learners and points from there. Raising and lowering work
 * on the learners' own copies until ApplyToRoster writes them to the members and the unspent rest
 * to the game. The last test goes the other way and lets ConcludeMission work out the experience.
 */
#include "campaign/SkillPoints.h"

#include "campaign/MissionResults.h"
#include "support/RunningCampaign.h"

#include <limits>

namespace
{

class SkillPointsTest : public RunningCampaign
{
protected:
    // That many members come home, by day and with that much to learn from.
    SkillPoints ComeHome(int members, float experience)
    {
        for (int place = 0; place < members; place++)
        {
            // A member comes home when the kit is on the mission, local and of status
            // STATUS_ON_MISSION. Tests that want someone dead change the status after this call,
            // which would otherwise overwrite it.
            KitRecord& kit = m_Game.m_Kits[place];
            kit.m_bOnMission = kit.m_bLocal = 1;
            kit.m_nStatus = STATUS_ON_MISSION;
        }
        m_Game.m_nTimeOfDay = 1;
        m_Game.m_fUnspentExperience = experience;
        // Builds the SkillPoints here, after kits, time and experience are set, because the
        // constructor reads them.
        return {};
    }
    // Places count from 0 and member ids from 1.
    MemberRecord& Member(int place) { return *m_lpPeople->GetMemberById(place + 1); }
    static void SetSkills(MemberRecord& member, int32_t percentage)
    {
        member.m_nAccuracy = member.m_nConcealment = member.m_nThirdSkill = member.m_nSkill = percentage;
        // A health of 255 stands for 100 percent, and the division rounds down: 20 percent give
        // 51, and 29 percent give 73.
        member.m_nHealth = member.m_nMaxHealth = percentage * 255 / 100;
    }
};

TEST_F(SkillPointsTest, StepsGetDearer)
{
    constexpr int32_t SKILL_PRICES[][2] = {
        {0, 1}, {30, 1}, {31, 2}, {45, 2}, {46, 6}, {61, 12}, {75, 12}, {76, 24}, {91, 32}, {250, 32}};
    for (const auto& [percentage, price] : SKILL_PRICES)
        EXPECT_EQ(SkillStepCost(percentage), price) << percentage;
    // Health gets dearer at a slightly lower percentage than a skill: 74 of 255 is 29 percent and
    // costs 2 already, while a skill at 30 still costs 1.
    constexpr int32_t HEALTH_PRICES[][2] = {
        {73, 1}, {74, 2}, {113, 6}, {151, 12}, {189, 24}, {226, 24}, {227, 32}, {510, 32}};
    for (const auto& [health, price] : HEALTH_PRICES)
        EXPECT_EQ(HealthStepCost(health), price) << health;
}

TEST_F(SkillPointsTest, WhatIsTakenBackGivesItsPriceBack)
{
    // From 29 the steps cross several price limits. The step from 30 to 31 costs 1, so taking it
    // back must return 1, and not the 2 that the next step from 31 would cost.
    SetSkills(Member(0), 29);
    // Health rises in steps of 5 and 510 is the most expected below. As 503 is no whole number of
    // steps away from that, lowering must still arrive at exactly 503.
    Member(0).m_nMaxHealth = 503;
    SkillPoints points = ComeHome(1, 1000);
    for (int skill = 0; skill < SKILLS; skill++)
    {
        const auto which = static_cast<Skill>(skill);
        int steps = 0;
        for (; points.CanRaise(0, which); steps++)
            points.Raise(0, which);
        // Without this check, a skill that could not be raised at all would pass the rest.
        EXPECT_GT(steps, 0) << skill;
        for (; points.CanLower(0, which); steps--)
            points.Lower(0, which);
        EXPECT_EQ(steps, 0) << skill;
        EXPECT_EQ(points.m_nPoints, 1000) << skill;
        EXPECT_EQ(points.m_Learners[0].now, points.m_Learners[0].before) << skill;
    }
}

TEST_F(SkillPointsTest, OnlySoundNumbersOfPointsCount)
{
    struct Case
    {
        float unspent;
        int32_t timeOfDay, points;
    };
    constexpr float INFINITE = std::numeric_limits<float>::infinity();
    // The fraction is dropped before the points are doubled: 15.9 at time 3 gives 30, where
    // doubling first would give 31. Negative numbers and NaN give 0. Infinity and 3e9, which no
    // int32_t can hold, give a million, and time 3 does not double that limit.
    constexpr Case CASES[] = {{15.9F, 1, 15}, {15.9F, 3, 30}, {-4, 1, 0},
        {std::numeric_limits<float>::quiet_NaN(), 1, 0}, {INFINITE, 3, 1'000'000}, {3e9F, 1, 1'000'000}};
    // The returned points are not needed, just the kits, which stay set for all cases. Six come
    // home, yet the list of learners must have MOST_LEARNERS entries.
    ComeHome(6, 0);
    for (const Case& test : CASES)
    {
        m_Game.m_fUnspentExperience = test.unspent;
        m_Game.m_nTimeOfDay = test.timeOfDay;
        const SkillPoints points;
        EXPECT_EQ(points.m_nPoints, test.points) << test.unspent;
        EXPECT_EQ(points.m_Learners.size(), SkillPoints::MOST_LEARNERS);
    }
}

TEST_F(SkillPointsTest, AutomaticSpendingIsFairAndPassesWhatCanBeBoughtByHand)
{
    SetSkills(Member(0), 20);
    SetSkills(Member(1), 20);
    // Two members with five skills each could take ten steps at a price of 1. Nine points leave
    // one step out, and it has to be the second member's accuracy.
    SkillPoints points = ComeHome(2, 9);
    points.AllocatePointsAutomatically();
    EXPECT_EQ(points.m_nPoints, 0);
    EXPECT_EQ(points.m_Learners[1].now.m_nMaxHealth, 56);
    EXPECT_EQ(points.m_Learners[0].now.m_nAccuracy, 21);
    EXPECT_EQ(points.m_Learners[1].now.m_nAccuracy, 20) << "there was one point too few";

    // Nothing was applied to the roster, so both members start from 20 again.
    points = ComeHome(2, 1e6);
    points.AllocatePointsAutomatically();
    const MemberRecord& best = points.m_Learners[1].now;
    for (const int32_t skill : {best.m_nAccuracy, best.m_nConcealment, best.m_nThirdSkill})
        EXPECT_GT(skill, 100);
    EXPECT_EQ(best.m_nSkill, 100);
    EXPECT_EQ(best.m_nMaxHealth, 510);
    EXPECT_FALSE(points.CanRaise(1, SKILL_ACCURACY));
}

TEST_F(SkillPointsTest, AProfileRepeatsWhatThePlayerLikes)
{
    SetSkills(Member(0), 20);
    SkillPoints points = ComeHome(1, 60);
    EXPECT_FALSE(points.AllocatePointsByProfile()) << "none was kept";
    EXPECT_EQ(points.m_nPoints, 60);

    for (int i = 0; i < 10; i++)
        points.Raise(0, SKILL_ACCURACY);
    points.SaveProfile(0);
    // Each entry is one more than the steps taken: ten in accuracy give 11, none give 1. A skill
    // that was left alone thus keeps a small share.
    EXPECT_EQ(m_Game.m_ExperienceProfiles[0], (std::array<int32_t, SKILLS>{11, 1, 1, 1, 1}));
    points.Reset();
    EXPECT_EQ(points.m_nPoints, 60);
    EXPECT_TRUE(points.AllocatePointsByProfile());
    EXPECT_GT(points.m_Learners[0].now.m_nAccuracy, 35);
    EXPECT_GE(points.m_nPoints, 0);

    // Nonsense of a damaged campaign spends nothing that is not there.
    m_Game.m_ExperienceProfiles[0] = {2'000'000'000, -5, 2'000'000'000, -2'000'000'000, 2'000'000'000};
    // Two of the entries of two billion already exceed an int32_t when added, and others are
    // negative. The points must still not fall below zero.
    SkillPoints rich = ComeHome(1, 1e6);
    EXPECT_TRUE(rich.AllocatePointsByProfile());
    EXPECT_GE(rich.m_nPoints, 0);
    // Profiles are kept in rows by member number, and 25 lies outside them.
    Member(0).m_nId = 25;
    EXPECT_FALSE(SkillPoints().AllocatePointsByProfile()) << "there is no row for such a number";
}

TEST_F(SkillPointsTest, WhatWasLearntReachesTheRoster)
{
    // The second member is wounded, to show that a higher maximum does not heal: the health must
    // stay the same after ApplyToRoster.
    Member(1).m_nHealth = Member(1).m_nMaxHealth - 10;
    const int32_t wounded = Member(1).m_nHealth;
    SkillPoints points = ComeHome(2, 100);
    points.Raise(0, SKILL_HEALTH);
    points.Raise(1, SKILL_HEALTH);
    // A copy, not a reference, so that the next check can show that raising has not touched the
    // roster yet.
    const MemberRecord before = Member(0);
    const int32_t left = points.m_nPoints;
    EXPECT_EQ(Member(0), before);
    points.ApplyToRoster();
    EXPECT_EQ(Member(0).m_nMaxHealth, before.m_nMaxHealth + 5);
    EXPECT_EQ(Member(0).m_nHealth, Member(0).m_nMaxHealth) << "he was well and still is";
    EXPECT_EQ(Member(1).m_nHealth, wounded);
    EXPECT_EQ(m_Game.m_fUnspentExperience, static_cast<float>(left));
}

TEST_F(SkillPointsTest, AMissionTeachesByWhatHappened)
{
    struct Case
    {
        const char* name;
        int32_t difficulty, length;
        int32_t squadKills, othersKills; // made by soldiers, and by whatever they set off
        int32_t dead;
        int32_t condition, met;
        float before, after;
    };
    const float mission = static_cast<float>(g_Tweak.values.mission);
    // What a mission with few kills brings on normal difficulty and medium length. The amounts
    // come from g_Tweak, so the cases follow when those values change.
    const float quiet = mission + static_cast<float>(g_Tweak.values.lowKill);
    const float kill = static_cast<float>(g_Tweak.values.teamKill);
    // In "many kills" 15 fell, 12 of them to soldiers, and just the other 3 add teamKill. The
    // factors for difficulty and length apply to older points too: on easy, 10 points become (10 +
    // quiet) * 1.3. One survivor is enough to keep the points, but with both members dead even the
    // 500 older ones are lost.
    const Case cases[] = {
        {"few kills", 1, 1, 0, 0, 0, 0, 0, 0, quiet},
        {"on top of older points", 1, 1, 0, 0, 1, 0, 0, 50, 50 + quiet},
        {"many kills", 1, 1, 12, 3, 0, 0, 0, 0, mission + 3 * kill},
        {"easy", 0, 1, 0, 0, 0, 0, 0, 10, (10 + quiet) * 1.3F},
        {"hard", 2, 1, 0, 0, 0, 0, 0, 10, (10 + quiet) * 0.8F},
        {"easy and short", 0, 0, 0, 0, 0, 0, 0, 0, quiet * 1.3F * 1.3F},
        {"nobody left", 1, 1, 20, 0, 2, 0, 0, 500, 0},
        {"condition met", 1, 1, 0, 0, 0, 3, 1, 100, 120 + quiet},
        {"condition missed", 1, 1, 0, 0, 0, 3, 0, 100, 80 + quiet},
    };
    for (const Case& test : cases)
    {
        // Each case needs this anew, since ConcludeMission changes the experience and an earlier
        // case may have left members dead.
        ComeHome(2, test.before);
        m_Game.m_nDifficulty = test.difficulty;
        m_Game.m_nCampaignLength = test.length;
        m_Game.m_Kits[0].m_nKills = test.squadKills;
        m_Game.m_nKills = test.squadKills + test.othersKills;
        for (int place = 0; place < test.dead; place++)
            m_Game.m_Kits[place].m_nStatus = STATUS_DEAD;
        m_Game.m_nSpecialOrder = test.condition;
        m_Game.m_bOrderMet = test.met;
        ConcludeMission();
        EXPECT_NEAR(m_Game.m_fUnspentExperience, test.after, 0.01) << test.name;
    }
}

} // namespace
