/*
 * Brings the program up and down around one locked player folder, and keeps the folder paths that
 * the rest reads. Start locks the folder first, then clears what a killed run left behind, makes a
 * new temporary folder and loads the settings. The lock file does two jobs: its lock marks the
 * folder as in use, and its content names the temporary folder. Stop undoes all this and also
 * serves Start when it fails halfway. Message boxes fall back to stderr, and two small functions
 * measure the machine.
 */
#include "platform/Platform.h"

#include "platform/Audio.h"
#include "platform/Internal.h"
#include "platform/Window.h"

#include <SDL.h>
#include <algorithm>
#include <cctype>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <pwd.h>
#include <string_view>
#include <sys/file.h>
#include <thread>
#include <unistd.h>
#include <x86intrin.h>

namespace Platform
{
namespace
{

namespace fs = std::filesystem;

// Until the start nothing reaches for the system.
bool g_Headless = true;
// Stays open from Start to Stop, since closing the descriptor gives up the lock; -1 means none is
// held.
int g_Lock = -1;
std::string g_DataFolder;
std::string g_PlayerFolder;
std::string g_TemporaryFolder;

std::string AbsoluteFolder(const fs::path& folder)
{
    std::error_code error;
    std::string text = fs::absolute(folder, error).lexically_normal().string();
    // lexically_normal keeps a closing separator, so "/home/a/" becomes "/home/a" here, while "/"
    // itself stays. DeleteForgottenFolder compares paths as text and relies on this form.
    while (text.size() > 1 && text.back() == '/')
        text.pop_back();
    return text;
}

fs::path UsualPlayerFolder()
{
    // A relative XDG_DATA_HOME is ignored; otherwise the place would depend on the working
    // directory.
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && data[0] == '/')
        return fs::path(data) / "drevanox";
    const char* home = std::getenv("HOME");
    if (!home || !*home)
    {
        const passwd* user = getpwuid(getuid());
        home = user ? user->pw_dir : "/";
    }
    return fs::path(home) / ".local/share/drevanox";
}

fs::path SharedTemporaryFolder()
{
    std::error_code error;
    const fs::path shared = fs::temp_directory_path(error);
    return AbsoluteFolder(error ? fs::path("/tmp") : shared);
}

constexpr std::string_view TEMPORARY_NAME = "drevanox-";

// The lock's file names the folder, so that somebody deletes it should this program be killed.
bool MakeTemporaryFolder(const fs::path& lock)
{
    // mkdtemp needs the six X at the end and replaces them in place, so afterwards the string
    // holds the real path.
    std::string name = (SharedTemporaryFolder() / TEMPORARY_NAME).string() + "XXXXXX";
    if (!mkdtemp(name.data()))
        return false;
    g_TemporaryFolder = name;
    // This opens the lock file a second time. An flock lock belongs to the descriptor that took
    // it, so closing the stream leaves it held.
    std::ofstream(lock) << name;
    return true;
}

// Removes the folder named in the lock file only if it looks like one from MakeTemporaryFolder:
// directly in the shared temporary folder, with the 9 characters of the prefix and 6 letters or
// digits, 15 in all. An empty or new lock file fails the first test.
void DeleteForgottenFolder(const fs::path& lock)
{
    constexpr size_t LETTERS = 6;
    std::string text;
    std::getline(std::ifstream(lock), text);
    const fs::path folder = text;
    const std::string name = folder.filename().string();
    const auto isLetter = [](char letter) { return std::isalnum(static_cast<unsigned char>(letter)) != 0; };
    // Anybody may have written there.
    if (folder.parent_path() != SharedTemporaryFolder() || !name.starts_with(TEMPORARY_NAME) ||
        name.size() != TEMPORARY_NAME.size() + LETTERS ||
        !std::all_of(name.begin() + TEMPORARY_NAME.size(), name.end(), isLetter))
        return;
    std::error_code error;
    fs::remove_all(folder, error);
}

// The system's message boxes are as wide as their longest line.
std::string WrapLines(std::string text)
{
    constexpr size_t LONGEST_LINE = 70;
    size_t lineStart = 0;
    size_t space = std::string::npos;
    for (size_t i = 0; i < text.size(); i++)
    {
        // Breaks at the last space before the limit. With spaces at 60 and 75, reaching 70 turns
        // the one at 60 into a line break, and the next line counts from 61. A longer word without
        // spaces stays whole. Lengths are bytes, so UTF-8 letters of several bytes make lines
        // shorter.
        if (i - lineStart >= LONGEST_LINE && space != std::string::npos)
        {
            text[space] = '\n';
            lineStart = space + 1;
            space = std::string::npos;
        }
        if (text[i] == '\n')
        {
            lineStart = i + 1;
            space = std::string::npos;
        }
        else if (text[i] == ' ')
            space = i;
    }
    return text;
}

} // namespace

StartResult Start(const StartOptions& options)
{
    // Must come first, because ShowMessageBox asks it when a later step fails.
    g_Headless = options.headless;
    SetHeadlessClock(options.clockSpeed);
    std::error_code error;
    const std::string player =
        AbsoluteFolder(options.playerFolder.empty() ? UsualPlayerFolder() : fs::path(options.playerFolder));
    fs::create_directories(player, error);

    // The system gives the lock back however the program ends.
    const std::string lockFile = player + "/.lock";
    // There is no O_TRUNC, since the old content is still needed by DeleteForgottenFolder.
    // O_CLOEXEC keeps a started program from inheriting the lock and holding it after this one
    // ends.
    const int lock = open(lockFile.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (lock < 0)
    {
        ShowMessageBox("Drevanox", "Drevanox cannot write to " + player +
                                       ".\nStart it with --player FOLDER to keep your games elsewhere.");
        return StartResult::Failed;
    }
    if (flock(lock, LOCK_EX | LOCK_NB) != 0)
    {
        close(lock);
        return StartResult::PlayerFolderInUse;
    }

    g_Lock = lock;
    g_PlayerFolder = player;
    g_DataFolder = options.dataFolder.empty() ? std::string() : AbsoluteFolder(options.dataFolder);
    ForgetEvents();
    // Needs the lock, or the named folder could belong to a running copy, and must precede
    // MakeTemporaryFolder, which overwrites the name.
    DeleteForgottenFolder(lockFile);
    if (!MakeTemporaryFolder(lockFile))
    {
        ShowMessageBox("Drevanox", "Drevanox cannot make a temporary folder.");
        Stop();
        return StartResult::Failed;
    }
    LoadSettings();
    return StartResult::Ready;
}

void Stop()
{
    CloseAudio();
    CloseWindow();
    // Has to be asked before g_Headless is set back to true below.
    if (!g_Headless)
        SDL_Quit();
    ForgetSettings();

    std::error_code error;
    if (!g_TemporaryFolder.empty())
        fs::remove_all(g_TemporaryFolder, error);
    // The lock goes after the temporary folder is removed, so another copy cannot take over in the
    // middle of it.
    if (g_Lock >= 0)
        close(g_Lock);
    g_Lock = -1;
    g_Headless = true;
    g_DataFolder.clear();
    g_PlayerFolder.clear();
    g_TemporaryFolder.clear();
}

bool IsHeadless()
{
    return g_Headless;
}

const std::string& DataFolder()
{
    return g_DataFolder;
}

const std::string& PlayerFolder()
{
    return g_PlayerFolder;
}

const std::string& TemporaryFolder()
{
    return g_TemporaryFolder;
}

void ShowMessageBox(const std::string& title, const std::string& text)
{
    const std::string shownTitle = ToUtf8(title);
    const std::string shownText = ToUtf8(text);
    if (g_Headless || SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, shownTitle.c_str(),
                          WrapLines(shownText).c_str(), nullptr) != 0)
        std::fprintf(stderr, "%s: %s\n", shownTitle.c_str(), shownText.c_str());
}

unsigned long long PhysicalMemory()
{
    return static_cast<unsigned long long>(sysconf(_SC_PHYS_PAGES)) *
           static_cast<unsigned long long>(sysconf(_SC_PAGE_SIZE));
}

unsigned ProcessorMegahertz()
{
    using namespace std::chrono;
    const auto start = steady_clock::now();
    const unsigned long long cycles = __rdtsc();
    std::this_thread::sleep_for(milliseconds(20));
    const unsigned long long passed = __rdtsc() - cycles;
    const auto time = duration_cast<nanoseconds>(steady_clock::now() - start).count();
    // Cycles per nanosecond times 1000 are megahertz: 60,000,000 cycles in 20,000,000 ns give
    // 3000. The measured time is used because a sleep may last longer than asked.
    return static_cast<unsigned>(passed * 1000 / static_cast<unsigned long long>(time));
}

} // namespace Platform
