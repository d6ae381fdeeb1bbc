#pragma once

#include <cstdint>
#include <string>

// The file that the player opened with the game (services/CommandLineFile.h), named "GAME-NUMBER-DATE".
// Taking one in leaves the campaign's folders and g_szLoadPath ready for the HQ. False, the old files
// untouched, when it is damaged, misnamed or cannot be copied.

struct ImportName
{
    std::string game;
    int32_t mission = 0;
};
ImportName ReadImportName(const std::string& file);
bool HasImportName(); // files without a '-' in their name are left alone
bool ImportReplay();
bool ImportEmailGame();
// Whether that turn would replace one that was played already.
bool IsEmailGameKnown();
