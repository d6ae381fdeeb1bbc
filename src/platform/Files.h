#pragma once

#include <cstdint>
#include <cstdio>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Every path of the game goes through here. '/' and '\' are alike, doubled separators count once, and each
// component matches without regard to case. A relative path is looked for in the player's folder, then in the
// data folder; whatever is written lands in the player's folder. An absolute path is taken as it stands.
namespace Platform
{

// The file or folder on disk that the path names, or an empty text.
std::string FindPath(std::string_view path);
// Where a new file of that name is written; existing folders on the way are matched without regard to case.
std::string WritablePath(std::string_view path);

bool PathExists(std::string_view path);

std::optional<std::vector<uint8_t>> ReadFile(std::string_view path);
// Writes beside the target, checks, then renames: the old file survives every failure. Makes the folders.
bool WriteFile(std::string_view path, std::span<const uint8_t> bytes);
// Files that belong together: while one of them finds no room, all old ones stay.
struct NewFile
{
    std::string path;
    std::span<const uint8_t> bytes;
};
bool WriteFiles(std::span<const NewFile> files);

// For files that are read or written piece by piece. Mode as in the C library; without 'b', CR LF
// reads as LF.
struct CloseFile
{
    void operator()(std::FILE* file) const { std::fclose(file); }
};
using FilePointer = std::unique_ptr<std::FILE, CloseFile>;
FilePointer OpenFile(std::string_view path, const char* mode);
// What text mode does to a file: CR LF becomes LF.
void ConvertLineEnds(std::vector<uint8_t>& bytes);

struct FolderEntry
{
    std::string name;
    bool isFolder = false;
    bool isLink = false;
    uint64_t size = 0;
    int64_t modified = 0; // seconds since 1970
};
// Entries whose name matches, sorted by name, without "." and "..". '*' and '?' are the only wildcards and
// "*.*" means all.
std::vector<FolderEntry> ListFolder(std::string_view folder, std::string_view pattern = "*");

bool MakeFolder(std::string_view path); // with all folders on the way
bool DeleteFile(std::string_view path); // files and links only, and only where the game may write
bool CopyFileOver(std::string_view from, std::string_view to);

// True for a text that may become one component of a path: no separator, wildcard or control character, not
// empty, "." or "..".
bool IsSafeFileName(std::string_view name);

} // namespace Platform
