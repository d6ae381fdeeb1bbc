/*
 * Drives a real window with xdotool to check that a click reports the pointer's true place after
 * its bounds were widened. It runs only if REAL_WINDOW is set.
 */
#include "platform/Window.h"

#include "support/HeadlessPlatform.h"

#include <cstdlib>
#include <string>

using namespace Platform;

// A hand that is not held back by the window's bounds, as on a remote desktop.
TEST_F(HeadlessPlatform, AClickBeyondFormerBoundsIsWhereThePointerIs)
{
    if (!std::getenv("REAL_WINDOW"))
        GTEST_SKIP() << "scripts/check-window has a display for it";
    Stop();
    StartOptions options = Options();
    options.headless = false;
    ASSERT_EQ(Start(options), StartResult::Ready);
    ASSERT_TRUE(OpenWindow("Pointer", 640, 480));
    int x = 0;
    // Runs one xdotool command on the window, then takes events until 200 ms bring no more, and
    // keeps the x of the last button press.
    const auto deed = [&](const std::string& words)
    {
        EXPECT_EQ(std::system(("xdotool search --sync --name '^Pointer$' " + words).c_str()), 0);
        Event event;
        for (WaitForEvent(1000); TakeEvent(event); WaitForEvent(200))
            if (event.kind == EventKind::ButtonDown)
                x = event.x;
    };
    deed("windowactivate --sync mousemove --window %1 150 150");
    ConfinePointer(100, 100, 200, 200);
    deed("windowminimize --sync");
    deed("windowactivate --sync");
    deed("mousemove --window %1 400 300");
    ConfinePointer(0, 0, 639, 479);
    deed("click 1");
    // The pointer was moved to 400 while the bounds ended at 200; a greater x shows that the old
    // bound no longer counts.
    EXPECT_GT(x, 200);
}
