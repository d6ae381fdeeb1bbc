/*
 * Looks for files, checks names and deletes files, mostly by listing folders. The deleting
 * functions remove files only and leave the folders standing. EmptyFolderBelow checks a whole path
 * before it hands it to DeleteFilesInFolder.
 */
#include "services/FileHelpers.h"

#include "platform/Files.h"
#include "services/Archive.h"

#include <algorithm>
#include <string>

bool FileExists(std::string_view path)
{
    if (path.find_first_of("*?") == std::string_view::npos)
        return Platform::PathExists(path);
    const size_t separator = path.find_last_of("/\\");
    const bool isBare = separator == std::string_view::npos;
    // Wildcards count only in the last part of the path; folders before it are taken literally.
    return !Platform::ListFolder(
        isBare ? "." : path.substr(0, separator + 1), isBare ? path : path.substr(separator + 1))
                .empty();
}

void DeleteFilesInFolder(std::string_view folder, bool recurse)
{
    if (folder.empty())
        return;
    for (const auto& entry : Platform::ListFolder(folder))
    {
        const std::string path = std::string(folder) + '/' + entry.name;
        if (!entry.isFolder)
            Platform::DeleteFile(path);
        else if (recurse && !entry.isLink)
            DeleteFilesInFolder(path, true);
    }
}

void DeleteMatchingFiles(std::string_view folder, std::string_view pattern)
{
    if (folder.empty())
        return;
    for (const auto& entry : Platform::ListFolder(folder, pattern))
    {
        if (!entry.isFolder)
            Platform::DeleteFile(std::string(folder) + '/' + entry.name);
    }
}

bool IsGameName(std::string_view name)
{
    constexpr size_t LONGEST = 18;
    // The comparison ignores letter case and slashes, so "MULTIPLAYER" is refused too.
    return name.size() <= LONGEST && Platform::IsSafeFileName(name) &&
           name.find_first_of("\"<>|:-") == std::string_view::npos &&
           ArchiveNameCompare(name, "Multiplayer") != 0;
}

bool EmptyFolderBelow(std::string_view root, std::string_view folder)
{
    std::string path(root);
    while (!folder.empty())
    {
        // "a/b" gives the part "a" and leaves "b"; the last part ends at the end of the string.
        const size_t end = std::min(folder.find_first_of("/\\"), folder.size());
        const std::string_view part = folder.substr(0, end);
        folder.remove_prefix(std::min(end + 1, folder.size()));
        if (!Platform::IsSafeFileName(part))
            return false;
        // A link on the way could lead out of the root, so one is enough to refuse.
        for (const auto& entry : Platform::ListFolder(path, part))
            if (entry.isLink)
                return false;
        path.append("/").append(part);
    }
    // An empty folder name would otherwise empty the root itself.
    if (path == root)
        return false;
    DeleteFilesInFolder(path, true);
    return true;
}
