#pragma once

#include <string_view>

// The last component may hold wildcards.
bool FileExists(std::string_view path);
// Deletes the files of the folder and, with recurse, those of its sub-folders. The folders stay, and links
// are never followed.
void DeleteFilesInFolder(std::string_view folder, bool recurse);
void DeleteMatchingFiles(std::string_view folder, std::string_view pattern);

// The player's name for a game becomes the name of folders and a part of file names, in which '-' separates
// it from the rest. "Multiplayer" is the folder that holds all games played together.
bool IsGameName(std::string_view name);
// Deletes the files below root/folder; sub-folders stay. False, with nothing touched, when the path would
// leave the root, is the root itself or leads over a link.
bool EmptyFolderBelow(std::string_view root, std::string_view folder);
