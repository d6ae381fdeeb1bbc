#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// A file that the player opens with the game. The front end takes it in and then sets the kind to none.
enum CommandLineFileKind : int32_t
{
    NO_FILE = 0,
    REPLAY_FILE = 1,
    EMAIL_GAME_FILE = 2,
};
extern int32_t g_nIntroSkip;                // a CommandLineFileKind; the films are left out for a file
extern std::string g_szCommandLineFile;     // its full path
extern std::string g_szCommandLineFileName; // its name without folders

void RecogniseCommandLineFile(std::string_view path);
