/*
 * Keeps an idle title page busy: after a minute without input it shows a series of full-screen
 * pictures and then sets up a recorded game for replay. Run notes the last touch on each pass;
 * once the minute is over, ShowAdsAndDemo holds that pass until the pictures end or the player
 * breaks off. The next show is a global and outlives the object, while the demonstration is fixed
 * for the object's life.
 */
#include "frontend/AttractMode.h"

#include "campaign/CampaignStart.h"
#include "campaign/GameState.h"
#include "devices/DirectInput.h"
#include "display/FrameBlits.h"
#include "display/ImageFile.h"
#include "platform/Clock.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "services/GameFlags.h"
#include "services/Pacing.h"

#include <array>
#include <span>
#include <string>
#include <utility>

namespace
{

struct Picture
{
    int number;
    uint32_t milliseconds;
};
constexpr std::array FIRST_SHOW = {Picture{1, 3000}, Picture{2, 3000}, Picture{3, 1000}};
constexpr std::array SECOND_SHOW = {Picture{4, 3000}, Picture{5, 3000}, Picture{6, 1000}};
constexpr std::array THIRD_SHOW = {Picture{7, 3000}, Picture{1, 3000}, Picture{2, 3000}, Picture{3, 1000}};

struct Show
{
    std::span<const Picture> pictures;
    int next;
};
// By their next fields the shows run 0, 1, 2, 1, 2 and so on: the first is seen once, then the
// other two alternate.
constexpr Show SHOWS[] = {{FIRST_SHOW, 1}, {SECOND_SHOW, 2}, {THIRD_SHOW, 1}};
int g_nAttractStep = 0; // the next show

struct Demonstration
{
    const char* folder;
    const char* replay;
};
constexpr Demonstration DEMONSTRATIONS[] = {
    {"save data/Demo 1/", "Replay11-5.RPL"},
    {"save data/Demo 2/", "Replay6-2.RPL"},
    {"save data/Demo 1/", "Replay11-5.RPL"},
    {"save data/Demo 3/", "Replay4-0.RPL"},
    {"save data/Demo 2/", "Replay6-2.RPL"},
    {"save data/Demo 4/", "Replay6-15.RPL"},
};

bool ShowFullScreenSprite(const std::string& name, int x, int y)
{
    const FramePtr picture = LoadImageFile("data/ads/" + name + ".spr");
    // Reported before anything is drawn, so that the caller can skip the wait for a missing
    // picture.
    if (!picture)
        return false;
    BlitFrameToBackBuffer(x, y, picture.get());
    g_lpDirectDraw->FlipSurface();
    return true;
}

// Space goes on early. False when the player, or the end of the program, breaks off.
bool WaitForNextPicture(uint32_t milliseconds)
{
    constexpr uint32_t STEP = 10;

    const uint32_t start = Platform::Milliseconds();
    // The unsigned difference stays right even when the clock wraps round to 0.
    while (Platform::Milliseconds() - start < milliseconds)
    {
        Platform::Sleep(STEP);
        PumpEvents();
        g_pDirectInput->ReadKeyboard();
        g_pDirectInput->ProcessMouseEvents();
        const int key = g_pDirectInput->m_nLastKey;
        // A key of -1 means none. This test comes before the one for space, so a click wins over
        // it.
        if (Platform::QuitRequested() || g_pDirectInput->GetMouseButtonsPressed() != 0 ||
            (key != -1 && key != SCAN_SPACE))
            return false;
        if (key == SCAN_SPACE)
            return true;
    }
    return true;
}

} // namespace

bool AttractMode::Run(bool onTitlePage)
{
    constexpr uint32_t PATIENCE = 60000;
    constexpr uint32_t LONGEST_PASS = 2000; // after a longer one the player comes back from elsewhere

    const uint32_t now = Platform::Milliseconds();
    const bool wasAway = now - std::exchange(m_nLastPass, now) > LONGEST_PASS;
    // IsTouched is asked first so that it runs on every pass and keeps the stored mouse position
    // current.
    if (IsTouched() || wasAway || !onTitlePage)
        m_nTouched = now;
    if (now - m_nTouched < PATIENCE)
        return false;
    const bool plays = ShowAdsAndDemo();
    g_pDirectInput->ClearMouseButtons(); // the click that ended it was not meant for a button
    // The clock is read afresh because the pictures can take longer than LONGEST_PASS; the next
    // show is a full minute away again.
    m_nTouched = m_nLastPass = Platform::Milliseconds();
    return plays;
}

bool AttractMode::IsTouched()
{
    const CDirectInput& input = *g_pDirectInput;
    // The stored position starts at -1, so a mouse anywhere on the screen counts as moved on the
    // first pass.
    const bool moved = std::exchange(m_nMouseX, input.GetMouseX()) != input.GetMouseX() ||
                       std::exchange(m_nMouseY, input.GetMouseY()) != input.GetMouseY();
    bool isTouched = moved || input.GetMouseButtons() != 0 || input.GetMouseButtonsPressed() != 0 ||
                     input.m_bWheelUp || input.m_bWheelDown;
    for (int key = 0; key < 256 && !isTouched; key++)
        isTouched = input.IsKeyDown(key);
    return isTouched;
}

bool AttractMode::ShowAdsAndDemo() const
{
    g_pDirectInput->SetCursorSprite(nullptr);
    const Show& show = SHOWS[g_nAttractStep];
    // Moved on before the pictures, so a show that is broken off is not the next one again.
    g_nAttractStep = show.next;
    for (const auto& [number, milliseconds] : show.pictures)
        if (ShowFullScreenSprite("screen" + std::to_string(number), 0, 0) &&
            !WaitForNextPicture(milliseconds))
            return false;

    const auto& [folder, replay] = DEMONSTRATIONS[m_nDemonstration];
    const std::string path = std::string(folder) + replay;
    // The game state is set only once the replay is known to exist; a false return leaves it as it
    // was.
    if (!Platform::PathExists(path))
        return false;
    ShowFullScreenSprite("loading", 248, 446);
    g_lpGameState->m_szSaveFolder = folder;
    g_szLoadPath = path;
    g_nReplayMode = REPLAY_TO_FRONT_END;
    ResetStrategicScreenEntry();
    return true;
}
