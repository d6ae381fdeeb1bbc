#include "display/DirectDraw.h"
#include "display/FrameBlits.h"
#include "display/ImageFile.h"
#include "display/PixelFormat.h"
#include "display/blit/BlitterTable.h"
#include "platform/Clock.h"
#include "platform/Platform.h"
#include "platform/Settings.h"
#include "platform/Window.h"
#include "services/Archive.h"
#include "services/Memory.h"
#include "services/Report.h"

#include <cstdio>
#include <cstdlib>
#include <string_view>

namespace
{

constexpr const char* USAGE =
    "usage: drevanox [--data FOLDER] [--player FOLDER] [--headless]\n"
    "  --data      the folder that holds the game's folder \"data\"; the current one if not given\n"
    "  --player    where settings and saved games are kept\n"
    "  --headless  without window and sound\n";

bool ReadCommandLine(int count, char** arguments, Platform::StartOptions& options)
{
    options.dataFolder = ".";
    for (int i = 1; i < count; i++)
    {
        const std::string_view argument = arguments[i];
        if (argument == "--headless")
            options.headless = true;
        else if (argument == "--data" && i + 1 < count)
            options.dataFolder = arguments[++i];
        else if (argument == "--player" && i + 1 < count)
            options.playerFolder = arguments[++i];
        else
            return false;
    }
    return true;
}

bool ShowTitle()
{
    const FramePtr title = LoadImageFile("Data/Graphics/16-bit/loading/loading16.spr");
    if (!title)
        return false;
    BlitFrameToBackBuffer(0, 0, title.get());
    g_lpDirectDraw->CopyBackToPrimary();
    return true;
}

int Run()
{
    if (!MemInit(MEMORY_ARENA_SIZE, MEMORY_ARENA_HEADERS))
    {
        Platform::ShowMessageBox("Error", "Unable To Allocate Memory - Check Swap File Space");
        return EXIT_FAILURE;
    }
    uint32_t reports = 0;
    ShowReports(RegReadDword("Reports", reports) && reports != 0);

    ClearArchiveIndex();
    MountArchive("data\\sprites.clt", "SPR");
    MountArchive("data\\anims.clt", "ANM");
    MountArchive("data\\text.clt", "TXT");
    MountArchive("data\\levels.clt", "MAP");

    if (!Platform::OpenWindow("Drevanox", 640, 480))
    {
        std::fputs("Drevanox cannot open a window: is there a display?\n", stderr);
        return EXIT_FAILURE;
    }
    ReadPixelFormat();
    BuildGammaTable();
    BuildColourTables();
    FillBlitterTable();
    CDirectDraw display;
    display.SetMode(640, 480);
    if (!ShowTitle())
    {
        const std::string text = "The game's data files are not in " + Platform::DataFolder() + ".";
        Platform::ShowMessageBox("Drevanox", text);
        return EXIT_FAILURE;
    }

    // Headless, nobody could close the window.
    if (Platform::IsHeadless())
        Platform::RequestQuit();
    while (!Platform::QuitRequested())
    {
        Platform::Event event;
        while (Platform::TakeEvent(event))
        {
        }
        Platform::WaitForEvent(1000);
    }
    return EXIT_SUCCESS;
}

} // namespace

int main(int count, char** arguments)
{
    Platform::StartOptions options;
    if (!ReadCommandLine(count, arguments, options))
    {
        std::fputs(USAGE, stderr);
        return 2;
    }
    switch (Platform::Start(options))
    {
    case Platform::StartResult::Ready:
        break;
    case Platform::StartResult::PlayerFolderInUse:
        Platform::ShowMessageBox("Sorry...", "A copy of the Drevanox game appears to be already running on "
                                             "your system.  I'm afraid you can only "
                                             "start one copy of the game on your system.");
        return EXIT_FAILURE;
    case Platform::StartResult::Failed:
        std::fputs("Drevanox cannot write to the player's folder.\n", stderr);
        return EXIT_FAILURE;
    }
    const int result = Run();
    UnmountArchives();
    Platform::Stop();
    return result;
}
