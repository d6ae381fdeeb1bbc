/*
 * Starts the program from its command line, runs the application pass by pass until it ends, and
 * turns the outcome into an exit code. The arguments are read before the platform starts, so wrong
 * usage ends with code 2 and nothing to shut down. The application lives inside Play and is
 * therefore destroyed before the platform stops.
 */
#include "platform/Platform.h"
#include "platform/Window.h"
#include "shell/Application.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <string_view>

namespace
{

constexpr const char* USAGE =
    "usage: drevanox [--data FOLDER] [--player FOLDER] [--headless] [FILE]\n"
    "  --data      the folder that holds the game's folder \"data\"; the current one if not given\n"
    "  --player    where settings and saved games are kept\n"
    "  --headless  without window and sound\n"
    "  FILE        a replay or a game received by e-mail\n";

struct CommandLine
{
    Platform::StartOptions options;
    std::string file;
};

bool ReadCommandLine(int count, char** arguments, CommandLine& line)
{
    line.options.dataFolder = ".";
    for (int i = 1; i < count; i++)
    {
        // An option that needs a folder takes the next argument, whatever it looks like; as the
        // last argument it has none and the line is refused. So are unknown options, empty
        // arguments and a second file.
        const std::string_view argument = arguments[i];
        if (argument == "--headless")
            line.options.headless = true;
        else if (argument == "--data" && i + 1 < count)
            line.options.dataFolder = arguments[++i];
        else if (argument == "--player" && i + 1 < count)
            line.options.playerFolder = arguments[++i];
        else if (!argument.empty() && !argument.starts_with('-') && line.file.empty())
            line.file = std::filesystem::absolute(argument).string();
        else
            return false;
    }
    return true;
}

int Play(const std::string& file)
{
    Application application;
    if (!application.Start(file))
        return EXIT_FAILURE;
    // Nobody could close a headless game: it ends once its first page has been up.
    int passesLeft = Platform::IsHeadless() ? 20 : -1;
    // Headless, the 20th pass that goes on requests the quit, and the loop still runs until
    // RunPass itself says no. At 0 the count stops, so the request is made once; with a window it
    // stays at -1 and never counts.
    while (application.RunPass())
        if (passesLeft > 0 && --passesLeft == 0)
            Platform::RequestQuit();
    return EXIT_SUCCESS;
}

} // namespace

int main(int count, char** arguments)
{
    CommandLine line;
    if (!ReadCommandLine(count, arguments, line))
    {
        std::fputs(USAGE, stderr);
        return 2;
    }
    switch (Platform::Start(line.options))
    {
    case Platform::StartResult::Ready:
        break;
    case Platform::StartResult::PlayerFolderInUse:
        Platform::ShowMessageBox("Sorry...", "A copy of the Drevanox game appears to be already running on "
                                             "your system.  I'm afraid you can only "
                                             "start one copy of the game on your system.");
        return EXIT_FAILURE;
    case Platform::StartResult::Failed:
        return EXIT_FAILURE;
    }
    const int result = Play(line.file);
    Platform::Stop();
    return result;
}
