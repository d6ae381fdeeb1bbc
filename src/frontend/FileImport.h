#pragma once

#include <cstdint>
#include <string>

// The file that the player opened with the game (services/CommandLineFile.h), named "GAME-NUMBER-DATE".

struct ImportName
{
    std::string game;
    int32_t mission = 0;
};
ImportName ReadImportName(const std::string& file);
bool HasImportName(); // files without a '-' in their name are left alone
// Leaves the campaign's folders and g_szLoadPath ready for the HQ. False, the old files untouched, when it is
// damaged, misnamed or cannot be copied.
bool ImportReplay();

// Puts a turn into the folders of its campaign by e-mail and leaves g_szLoadPath ready. Answers what went
// wrong, in words for the player, or an empty text. Then nothing has changed.
std::string ImportEmailGame();
// Whether that turn would replace one that was sent, received or begun already.
bool IsEmailGameKnown();
