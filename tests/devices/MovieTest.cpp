/*
 * Builds small films in memory, stores them where the game looks for its data and plays them on
 * the headless platform. Some tests drive the player frame by frame and look at the back buffer or
 * the mixer's output; others call the full-screen function, which blocks, and judge it by how much
 * time the platform clock says has passed. Since that call does not return until the film is over,
 * input meant to interrupt it is posted beforehand with a later time stamp. The display mode
 * afterwards tells whether the screen was touched.
 */
#include "AviFilm.h"
#include "devices/DirectInput.h"
#include "devices/SmackerPlayer.h"
#include "display/DirectDraw.h"
#include "platform/Clock.h"
#include "support/HeadlessPlatform.h"

#include <algorithm>
#include <string>
#include <vector>

using Platform::EventKind;

namespace
{

// One second at 10 frames a second: a red picture, whose right half is blue from the sixth frame on.
std::string MakeFilm(int width, int height, size_t soundFrames = 22050)
{
    AviFilm::Palette palette{};
    palette[1] = 0xFF0000;
    palette[2] = 0x0000FF;
    AviFilm film(width, height, 10, palette);
    std::vector<uint8_t> pixels(static_cast<size_t>(width) * height, 1);
    for (int frame = 0; frame < 10; ++frame)
    {
        // The picture is changed once and then kept, so frames 5 to 9 all show the blue half.
        // Frame 5 is due 500 milliseconds into the film.
        if (frame == 5)
            for (size_t i = 0; i < pixels.size(); ++i)
                pixels[i] = static_cast<int>(i % width) < width / 2 ? 1 : 2;
        film.AddFrame(pixels);
    }
    const std::vector<uint8_t> bytes = film.Finish({std::vector<int16_t>(soundFrames, 1000)});
    return {bytes.begin(), bytes.end()};
}

class MovieTest : public HeadlessPlatform
{
protected:
    MovieTest()
    {
        m_Display.SetMode(800, 600);
        PutFile("data/data/FMV/film.smk", MakeFilm(64, 48));
    }

    // How long it took, in milliseconds.
    static uint32_t Play(std::string_view path, uint32_t mustBeSeen = 0)
    {
        const uint32_t start = Platform::Milliseconds();
        PlayFullScreenMovie(path, mustBeSeen);
        return Platform::Milliseconds() - start;
    }
    static void PostIn(uint32_t milliseconds, Platform::Event event)
    {
        // The stamp lies in the future, so the event falls due while Play is still running.
        event.time = Platform::Milliseconds() + milliseconds;
        Platform::PostEvent(event);
    }

    CDirectDraw m_Display;
    CDirectInput m_Input;
};

} // namespace

TEST_F(MovieTest, ShowsEachFrameInItsTimeAndLeavesABlackScreen)
{
    CSmackerPlayer player;
    // From here the 64 by 48 picture would reach to 824 by 638, so it is cut at the right and
    // lower edges. Screen column 799 shows film column 39, in the half that turns blue; column 760
    // shows film column 0, which stays red.
    player.SetPosition(760, 590);
    ASSERT_TRUE(player.Open("data/FMV/film.smk"));
    const uint32_t start = Platform::Milliseconds();
    // At 450 milliseconds the fifth frame is still showing, the last one that is red all over.
    while (Platform::Milliseconds() - start < 450)
        ASSERT_TRUE(player.PlayFrame());
    EXPECT_EQ(*BackBuffer().At(799, 599), 0xF800);
    EXPECT_EQ(*BackBuffer().At(759, 599), 0);
    while (player.PlayFrame())
    {
    }
    EXPECT_EQ(*BackBuffer().At(799, 599), 0x001F);
    EXPECT_EQ(*BackBuffer().At(760, 599), 0xF800);
    EXPECT_EQ(Platform::Milliseconds() - start, 1000u);

    EXPECT_EQ(Play("data/FMV/film.smk"), 1000u);
    EXPECT_EQ(m_Display.GetWidth(), 800);
    EXPECT_EQ(*BackBuffer().At(0, 0), 0);
}

TEST_F(MovieTest, IsHeardUntilItIsClosed)
{
    CMixer mixer;
    // The player is not handed a mixer, so this has to be set before Open, and cleared before the
    // local mixer goes out of scope.
    g_pMixer = &mixer;
    const auto loudest = [&mixer]
    {
        std::vector<int16_t> sound(2 * 1000);
        mixer.Render(sound.data(), 1000);
        return *std::max_element(sound.begin(), sound.end());
    };
    CSmackerPlayer player;
    ASSERT_TRUE(player.Open("data/FMV/film.smk"));
    EXPECT_GT(loudest(), 500);
    player.Close();
    loudest(); // lets the mixer round off the end
    EXPECT_EQ(loudest(), 0);
    g_pMixer = nullptr;
}

TEST_F(MovieTest, SoundThatEndsEarlyLeavesThePictures)
{
    CMixer mixer;
    g_pMixer = &mixer;
    // 2205 samples fill a tenth of the second, so the pictures must keep their pace for the other
    // 900 milliseconds without sound.
    PutFile("data/data/FMV/short.smk", MakeFilm(64, 48, 2205));
    PutFile("data/data/FMV/cut.smk", MakeFilm(64, 48).substr(0, 20000));
    EXPECT_EQ(Play("data/FMV/short.smk"), 1000u);
    EXPECT_GT(Play("data/FMV/cut.smk"), 100u);
    g_pMixer = nullptr;
}

TEST_F(MovieTest, AKeyOrTheLeftButtonEndsIt)
{
    struct Case
    {
        const char* what;
        Platform::Event event;
        bool ends;
        // Milliseconds before which a key or click is ignored. The event comes at 320: a limit of
        // 400 swallows it, a limit of 300 lets it end the film, and closing the window ends it
        // whatever the limit.
        uint32_t mustBeSeen = 0;
    };
    const Case cases[] = {
        {"key", {.kind = EventKind::KeyDown, .scanCode = SCAN_SPACE}, true},
        {"Alt, before Return", {.kind = EventKind::KeyDown, .scanCode = SCAN_LEFT_ALT}, false},
        {"left button", {.kind = EventKind::ButtonDown, .button = 0}, true},
        {"right button", {.kind = EventKind::ButtonDown, .button = 1}, false},
        {"release of the click that started it", {.kind = EventKind::ButtonUp, .button = 0}, false},
        {"key, before enough was seen", {.kind = EventKind::KeyDown, .scanCode = SCAN_SPACE}, false, 400},
        {"left button, before enough was seen", {.kind = EventKind::ButtonDown, .button = 0}, false, 400},
        {"left button, after that", {.kind = EventKind::ButtonDown, .button = 0}, true, 300},
        {"window closed", {.kind = EventKind::CloseRequest}, true, 400},
    };
    for (const Case& test : cases)
    {
        SCOPED_TRACE(test.what);
        // The press is already due when the film starts and its release follows 320 milliseconds
        // later. Neither may end the film.
        if (test.event.kind == EventKind::ButtonUp)
            PostIn(0, {.kind = EventKind::ButtonDown});
        PostIn(320, test.event);
        EXPECT_EQ(Play("data/FMV/film.smk", test.mustBeSeen), test.ends ? 320u : 1000u);

        // The next screen must not take the same key or click for its own.
        m_Input.FlushKeyPresses();
        EXPECT_FALSE(m_Input.WasKeyPressed(SCAN_SPACE));
        EXPECT_EQ(m_Input.GetMouseButtonsPressed(), 0u);
        // Releases whatever this case pressed, so that the next one does not begin with a key or
        // button held down.
        PostIn(0, {.kind = EventKind::ButtonUp});
        PostIn(0, {.kind = EventKind::KeyUp, .scanCode = test.event.scanCode});
        m_Input.ProcessMouseEvents();
    }
}

TEST_F(MovieTest, SkipsWhatCannotBePlayed)
{
    PutFile("data/data/FMV/cut.smk", MakeFilm(64, 48).substr(0, 300));
    PutFile("data/data/FMV/text.smk", "This is no film.");
    // One column more than the largest size, 1024 by 768, which must open at the end of this test.
    PutFile("data/data/FMV/wide.smk", MakeFilm(1025, 2));
    for (const std::string name : {"missing", "cut", "text", "wide"})
    {
        SCOPED_TRACE(name);
        m_Display.SetMode(640, 480);
        EXPECT_EQ(Play("data/FMV/" + name + ".smk"), 0u);
        // A film that cannot be played takes no time, yet the display mode has still changed from
        // 640 to 800 columns.
        EXPECT_EQ(m_Display.GetWidth(), 800);
    }
    CSmackerPlayer player;
    PutFile("data/data/FMV/largest.smk", MakeFilm(1024, 768));
    EXPECT_TRUE(player.Open("data/FMV/largest.smk"));
}

TEST_F(MovieTest, NothingIsShownWhileTheGameMustNotBeInterrupted)
{
    m_Display.SetMode(640, 480);
    g_bMoviesAllowed = false;
    EXPECT_EQ(Play("data/FMV/film.smk"), 0u);
    // Unlike with an unplayable film, the mode is left alone too.
    EXPECT_EQ(m_Display.GetWidth(), 640);
    g_bMoviesAllowed = true;
}
