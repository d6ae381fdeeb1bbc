/*
 * Links the sample data, loads the tweak file into g_Tweak and checks its deployment tables: no
 * place without groups, and for stages two and three a group that fits from the start and one for
 * each kind.
 */
#include "services/TweakFile.h"

#include "support/HeadlessPlatform.h"

#include <gtest/gtest.h>

#include <algorithm>

class Tuning : public HeadlessPlatform
{
protected:
    // g_Tweak is global, so it is emptied for the tests that follow.
    ~Tuning() override { g_Tweak = {}; }
};

TEST_F(Tuning, ThereIsAlwaysAGroupOfMonstersToDeploy)
{
    LinkSampleData();
    LoadTweakFile();

    for (const auto& groups : g_Tweak.deployments)
        EXPECT_FALSE(groups.empty());
    // Rows are drawn again until all their kinds have appeared: one must fit from the first day on.
    const auto fitsFromTheStart = [](DeploymentPlace place, const IntroductionRates& rates)
    {
        const auto& groups = g_Tweak.deployments[place];
        return std::any_of(groups.begin(), groups.end(),
            [&](const DeploymentGroup& group)
            {
                // A kind whose rate is not 0 weighs -100 a head and sinks its group: three of a
                // kind with rate 0 and one other give 3 - 100 = -97. An empty group gives 0 and
                // does not fit either.
                int count = 0;
                for (int kind = 0; kind < GROUP_KINDS; kind++)
                    count += rates[kind] == 0 ? group[kind] : -100 * group[kind];
                return count > 0;
            });
    };
    EXPECT_TRUE(fitsFromTheStart(STAGE_TWO_DEPLOYMENTS, g_Tweak.stageTwoIntroduction));
    EXPECT_TRUE(fitsFromTheStart(STAGE_3_DEPLOYMENTS, g_Tweak.stageThreeIntroduction));
}

TEST_F(Tuning, EveryKindComesOnceItHasAppeared)
{
    LinkSampleData();
    LoadTweakFile();
    for (const DeploymentPlace stage : {STAGE_TWO_DEPLOYMENTS, STAGE_3_DEPLOYMENTS})
        for (int kind = 0; kind < GROUP_KINDS; kind++)
            EXPECT_TRUE(std::ranges::any_of(
                g_Tweak.deployments[stage], [kind](const DeploymentGroup& group) { return group[kind] > 0; }))
                << "kind " << kind << " in section " << stage;
}
