/*
 * Tells the kind of a file by its first four bytes, whatever its name, and leaves the result in
 * globals.
 */
#include "services/CommandLineFile.h"

#include "platform/Files.h"

#include <array>
#include <strings.h>

int32_t g_nIntroSkip = NO_FILE;
std::string g_szCommandLineFile;
std::string g_szCommandLineFileName;

void RecogniseCommandLineFile(std::string_view path)
{
    g_nIntroSkip = NO_FILE;
    g_szCommandLineFile = path;
    g_szCommandLineFileName.clear();

    std::array<char, 4> mark{};
    const auto file = Platform::OpenFile(path, "rb");
    // A file that cannot be opened or is shorter than the mark stays NO_FILE.
    if (!file || std::fread(mark.data(), 1, mark.size(), file.get()) != mark.size())
        return;
    if (strncasecmp(mark.data(), "ARF0", mark.size()) == 0)
        g_nIntroSkip = REPLAY_FILE;
    else if (strncasecmp(mark.data(), "APE0", mark.size()) == 0)
        g_nIntroSkip = EMAIL_GAME_FILE;
    // Without a separator, npos + 1 wraps to 0 and the whole path is the name.
    if (g_nIntroSkip != NO_FILE)
        g_szCommandLineFileName = path.substr(path.find_last_of("/\\") + 1);
}
