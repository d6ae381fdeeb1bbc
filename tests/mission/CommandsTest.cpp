/*
 * Posts commands to a running mission and checks in which turn they act and which result Run hands
 * back.
 */
#include "support/MissionHost.h"

class MissionCommandsTest : public MissionHost
{
protected:
    MissionCommandsTest() : MissionHost(false) {}
};

TEST_F(MissionCommandsTest, TheMenuOpensForOneTurnAndEndsTheMission)
{
    StartOnMap({".E."});
    Run(1);
    Post(COMMAND_OPEN_MENU);
    EXPECT_EQ(Run(1), TICK_GOES_ON) << "a command runs in the turn after it was given";
    EXPECT_EQ(Run(5), TICK_TO_MENU);
    // Run stopped at the first result other than TICK_GOES_ON, so only one of those five turns was
    // played: 1 + 1 + 1 = 3.
    EXPECT_EQ(g_nTickCounter, 3u);
    EXPECT_EQ(Run(5), TICK_GOES_ON);

    Post(COMMAND_PAUSE, {1});
    Post(COMMAND_END_MISSION, {0});
    EXPECT_EQ(Run(5), TICK_OVER);
    EXPECT_TRUE(g_bPaused);

    Post(COMMAND_END_MISSION, {0}); // and what was due is left over as well
    StartOnMap({".E."});
    EXPECT_EQ(Run(5), TICK_GOES_ON) << "the next mission knows nothing of the last one";
    EXPECT_FALSE(g_bPaused);
}
