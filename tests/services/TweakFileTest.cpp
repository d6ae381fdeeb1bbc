/*
 * Loads tuning files into the global g_Tweak and checks which numbers are taken, which are bounded
 * and which leave the default in place. Load turns a text into the file's format, puts it where
 * the loader looks and reads it; the destructor resets g_Tweak, so that later tests find the usual
 * values.
 */
#include "services/TweakFile.h"

#include "Fuzz.h"
#include "IniWriter.h"
#include "support/HeadlessPlatform.h"

#include <gtest/gtest.h>

class TweakFileTest : public HeadlessPlatform
{
protected:
    ~TweakFileTest() override { g_Tweak = {}; }

    void Load(std::string_view text) const { Load(WriteIniFile(text)); }
    void Load(const std::vector<uint8_t>& bytes) const
    {
        PutFile("data/data/misc data/tweak.ini", bytes);
        // Starts from the defaults, so that what a test finds comes from this file and not from
        // the load before.
        g_Tweak = {};
        LoadTweakFile();
    }
};

TEST_F(TweakFileTest, ReadsEveryKindOfTable)
{
    Load(R"([EXPERIENCE]
MISSION = 40
BULLET_HIT = 0.25
[STAGE_TWO_INTRODUCTION_RATE]
F = 50
SA = 10
[STAGE_TWO_GROUP_SIZES]
SATYR = 2 to 4
SPAWN = 3
TITAN = many
[LAIR]
NUM_GROUPS = 2
ONE = F2 SA1 TG1
)");
    EXPECT_EQ(g_Tweak.values.mission, 40);
    EXPECT_EQ(g_Tweak.values.bulletHit, 0.25f);
    EXPECT_EQ(
        g_Tweak.stageTwoIntroduction, (IntroductionRates{0, 0, 10, -1, -1, -1, -1, -1, -1, -1, -1, -1}));

    const auto expectSize = [](GroupSizeKind kind, int32_t minimum, int32_t maximum)
    {
        EXPECT_EQ(g_Tweak.stageTwoSizes[kind].minimum, minimum) << kind;
        EXPECT_EQ(g_Tweak.stageTwoSizes[kind].maximum, maximum) << kind;
    };
    // A range gives both bounds and a single number stands for both. A word without a number
    // leaves -1, just as a missing key does.
    expectSize(SIZE_SATYR, 2, 4);
    expectSize(SIZE_SPAWN, 3, 3);
    expectSize(SIZE_TITAN, -1, -1);
    expectSize(SIZE_KINDRED, -1, -1);

    ASSERT_EQ(g_Tweak.deployments[LAIR].size(), 2u);
    // F2 fills place 0, SA1 place 2 and TG1 place 10. The second group is counted but not
    // described, so it stays empty instead of being dropped.
    EXPECT_EQ(g_Tweak.deployments[LAIR][0], (DeploymentGroup{2, 0, 1, 0, 0, 0, 0, 0, 0, 0, 1, 0}));
    EXPECT_EQ(g_Tweak.deployments[LAIR][1], DeploymentGroup{});
    EXPECT_TRUE(g_Tweak.deployments[MIND].empty());
}

TEST_F(TweakFileTest, RefusesNumbersThatWouldBreakTheCampaign)
{
    const TuningValues usual;
    Load(R"([STAGE_DURATION]
STAGE_ONE = 0
STAGE_TWO = 2000000000
STAGE_THREE_LONG = -4
LAIR_GROWTH_CYCLE = 48
[STAGE_TWO_GROUP_SIZES]
SATYR = 2 )" +
         std::string(900, 'x') + R"( 4
[UFO]
NUM_GROUPS = 2000000000
TWENTY = TR-3 F999999
[MIND]
NUM_GROUPS = -1
)");
    // Each duration is judged by itself: the three outside their range keep the default, while 48
    // is taken.
    EXPECT_EQ(g_Tweak.values.stageOne, usual.stageOne);
    EXPECT_EQ(g_Tweak.values.stageTwo, usual.stageTwo);
    EXPECT_EQ(g_Tweak.values.stageThreeLong, usual.stageThreeLong);
    EXPECT_EQ(g_Tweak.values.lairGrowthCycle, 48);
    // The 900 letters between the bounds do not cut the line short: the 4 behind them still
    // counts.
    EXPECT_EQ(g_Tweak.stageTwoSizes[SIZE_SATYR].maximum, 4);
    // Two billion groups are cut to 20, so TWENTY is the last, at index 19. Its numbers are
    // bounded as well: -3 becomes 0 and 999999 becomes 100.
    ASSERT_EQ(g_Tweak.deployments[UFO].size(), 20u);
    EXPECT_EQ(g_Tweak.deployments[UFO][19][TITAN_ROCKET], 0);
    EXPECT_EQ(g_Tweak.deployments[UFO][19][FAITHFUL], 100);
    EXPECT_TRUE(g_Tweak.deployments[MIND].empty());
}

TEST_F(TweakFileTest, DamagedFilesNeverGiveUselessDurations)
{
    const auto file =
        WriteIniFile("[STAGE_DURATION]\nSTAGE_ONE = 5\nSTAGE_TWO = 7 ; days\nLAIR_GROWTH_CYCLE = 9\n"
                     "[UFO]\nNUM_GROUPS = 2\nONE = F2 SA1\nTWO = TR3\n");
    FuzzReader(file, 800,
        [this](const std::vector<uint8_t>& damaged)
        {
            Load(damaged);
            // Damage may turn the 5, 7 and 9 of the file into other numbers, but none below these
            // limits may come through.
            ASSERT_GE(g_Tweak.values.stageOne, 3);
            ASSERT_GE(g_Tweak.values.stageTwo, 2);
            ASSERT_GE(g_Tweak.values.lairGrowthCycle, 1);
        });
}
