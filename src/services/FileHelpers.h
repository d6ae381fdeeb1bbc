#pragma once

#include <string_view>

// The last component may hold wildcards.
bool FileExists(std::string_view path);
// Deletes the files of the folder and, with recurse, those of its sub-folders. The folders stay, and links
// are never followed.
void DeleteFilesInFolder(std::string_view folder, bool recurse);
void DeleteMatchingFiles(std::string_view folder, std::string_view pattern);
