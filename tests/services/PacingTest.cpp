/*
 * Measures how long WaitForNextPass waits, and checks the pass rate, the turn counter and the way
 * out on a quit request.
 */
#include "services/Pacing.h"

#include "platform/Clock.h"
#include "platform/Window.h"
#include "services/GameFlags.h"
#include "support/HeadlessPlatform.h"

#include <gtest/gtest.h>

class PacingTest : public HeadlessPlatform
{
protected:
    // Starts a pass, so that the first measurement begins at its edge.
    PacingTest() { WaitForNextPass(); }
    ~PacingTest() override
    {
        g_nGameState = STATE_START_UP;
        g_nTickCounter = 0;
    }

    static uint32_t TimeOfNextPass()
    {
        const uint32_t before = Platform::Milliseconds();
        WaitForNextPass();
        return Platform::Milliseconds() - before;
    }
};

TEST_F(PacingTest, APassLastsFiftyMilliseconds)
{
    EXPECT_EQ(TimeOfNextPass(), 50u);
    // Of the 50 milliseconds 20 are used up, so 30 remain; after 80 the next pass is due at once.
    Platform::Sleep(20);
    EXPECT_EQ(TimeOfNextPass(), 30u);
    Platform::Sleep(80);
    EXPECT_EQ(TimeOfNextPass(), 0u);

    for (int i = 0; i < 17; i++)
    {
        CountPass();
        WaitForNextPass();
    }
    EXPECT_EQ(GetPassRate(), 20u);
}

TEST_F(PacingTest, TurnsStandStillInTheMenuAndInAPausedReplay)
{
    // Of the three passes below only the first counts, which takes 5 to 6.
    g_nTickCounter = 5;
    CountPass();
    CountPass(true);
    g_nGameState = STATE_INGAME_MENU;
    CountPass();
    EXPECT_EQ(g_nTickCounter, 6u);
}

TEST_F(PacingTest, WaitsPumpAndLeaveOnAQuitRequest)
{
    // Static, so that the lambda can reach it without a capture.
    static int pumped = 0;
    const PumpStep step = []
    {
        if (++pumped == 3)
            Platform::RequestQuit();
    };
    AddPumpStep(step);
    EXPECT_LT(TimeOfNextPass(), 50u);
    EXPECT_EQ(pumped, 3);
    RemovePumpStep(step);
    PumpEvents();
    EXPECT_EQ(pumped, 3);
}
