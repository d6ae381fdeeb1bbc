/*
 * Maps the game's paths to places on disk and reads, writes, lists and deletes there. Split cuts a
 * path into components, Descend follows them down from a root, and FindEntry helps where the
 * letter case differs; FindPath, WritablePath and ListFolder build on these. WriteFiles prepares
 * new contents beside their targets and renames them at the end, while a stream from OpenFile
 * writes straight into its file. The only state is a cache of folder listings, one for each
 * thread, so it needs no lock.
 */
#include "platform/Files.h"

#include "platform/Platform.h"

#include <algorithm>
#include <cstring>
#include <dirent.h>
#include <fcntl.h>
#include <filesystem>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>
#include <unordered_map>

namespace Platform
{
namespace
{

// Folds ASCII letters only; other bytes stay as they are, whatever the locale.
char Fold(char c)
{
    return c >= 'A' && c <= 'Z' ? static_cast<char>(c + ('a' - 'A')) : c;
}

// Bytes count as unsigned, so those above 127 sort after ASCII even where char is signed. A name
// that begins another comes first: "map" before "Map1".
int CompareNames(std::string_view a, std::string_view b)
{
    for (size_t i = 0; i < a.size() && i < b.size(); ++i)
        if (int difference = static_cast<uint8_t>(Fold(a[i])) - static_cast<uint8_t>(Fold(b[i])))
            return difference;
    return a.size() == b.size() ? 0 : a.size() < b.size() ? -1 : 1;
}

// On a mismatch the latest star takes one more character and matching resumes behind it. "*ab" on
// "aab": the star first takes nothing, 'b' fails against the second 'a', then the star takes the
// first 'a' and the rest fits. Earlier stars need no second try, as the latest can take whatever
// they would.
bool MatchesPattern(std::string_view name, std::string_view pattern)
{
    size_t n = 0, p = 0;
    size_t star = std::string_view::npos, retry = 0;
    while (n < name.size())
    {
        if (p < pattern.size() && pattern[p] == '*')
        {
            star = p++;
            retry = n;
        }
        else if (p < pattern.size() && (pattern[p] == '?' || Fold(pattern[p]) == Fold(name[n])))
        {
            ++p;
            ++n;
        }
        else if (star != std::string_view::npos)
        {
            p = star + 1;
            n = ++retry;
        }
        else
            return false;
    }
    // The name is used up; what remains of the pattern may only be stars, which also match
    // nothing.
    return pattern.find_first_not_of('*', p) == std::string_view::npos;
}

struct SplitPath
{
    bool valid = false;
    bool absolute = false;
    std::string root; // of an absolute path
    std::vector<std::string> parts;
};

SplitPath Split(std::string_view path)
{
    SplitPath split;
    // A zero byte would cut the name short in system calls.
    if (path.empty() || path.find('\0') != std::string_view::npos)
        return split;
    split.valid = true;
    // Only '/' makes a path absolute; a leading backslash is a mere separator.
    split.absolute = path.front() == '/';
    // The game's own folders may have any name, even one with a backslash.
    for (const std::string& own : {PlayerFolder(), TemporaryFolder(), DataFolder()})
        if (split.root.empty() && own.size() > 1 && path.starts_with(own + '/'))
        {
            // The root is kept whole and is not cut up or matched by case; only what follows it
            // becomes parts.
            split.root = own;
            path.remove_prefix(own.size());
        }
    while (!path.empty())
    {
        const size_t end = std::min(path.find_first_of("/\\"), path.size());
        const std::string_view part = path.substr(0, end);
        // "a/../b" gives "b", "../b" is invalid. In an absolute path ".." stays a part for the
        // system to resolve, and OwnEntry refuses such places.
        if (part == ".." && !split.absolute)
        {
            // A relative path may go back, but must not leave the folder that it belongs to.
            if (split.parts.empty())
                return {};
            split.parts.pop_back();
        }
        else if (!part.empty() && part != ".")
            split.parts.emplace_back(part);
        path.remove_prefix(std::min(end + 1, path.size()));
    }
    return split;
}

// Names in the order of the disk; a folder that can't be opened gives none.
std::vector<std::string> EntryNames(const std::string& folder)
{
    std::vector<std::string> names;
    if (DIR* handle = opendir(folder.c_str()))
    {
        while (const dirent* entry = readdir(handle))
            if (std::strcmp(entry->d_name, ".") != 0 && std::strcmp(entry->d_name, "..") != 0)
                names.emplace_back(entry->d_name);
        closedir(handle);
    }
    return names;
}

std::string Folded(std::string_view name)
{
    std::string folded(name);
    std::ranges::transform(folded, folded.begin(), Fold);
    return folded;
}

// The entry of that name in any letter case, or an empty text. Most names that are looked for here do not
// exist, in folders that hardly ever change, so what a folder holds is read once and then kept.
std::string FindEntry(const std::string& folder, std::string_view name)
{
    struct Listing
    {
        timespec changed = {};
        ino_t folder = 0;
        std::unordered_map<std::string, std::string> names; // as on disk, by the name in small letters
    };
    thread_local std::unordered_map<std::string, Listing> listings; // films are read by threads of their own

    struct stat status = {};
    if (stat(folder.c_str(), &status) != 0 || !S_ISDIR(status.st_mode))
        return {};
    Listing& listing = listings[folder];
    // Adding, removing or renaming an entry changes the folder's time, and a replaced folder has
    // another inode. A new Listing holds 0 there and so is filled at its first use.
    if (listing.folder != status.st_ino || listing.changed.tv_sec != status.st_mtim.tv_sec ||
        listing.changed.tv_nsec != status.st_mtim.tv_nsec)
    {
        // The time stored is the one from before the reading, so that a change during the reading
        // shows up at the next look.
        listing = {status.st_mtim, status.st_ino, {}};
        for (std::string& entry : EntryNames(folder))
        {
            // Names that differ only in case share one key. The smaller in byte order wins, "Save"
            // before "save", so the choice doesn't depend on the order of the disk.
            std::string& best = listing.names[Folded(entry)];
            if (best.empty() || entry < best)
                best = std::move(entry);
        }
        // The clock of a disk is coarse: a folder that has just changed may change again unnoticed.
        timespec now = {};
        clock_gettime(CLOCK_REALTIME, &now);
        // In seconds. A folder changed at 100 and read at 101 gets inode 0 below and is read again
        // next time; one read at 102 is kept. The names just read still serve this call.
        constexpr time_t SETTLED = 2;
        if (now.tv_sec - status.st_mtim.tv_sec < SETTLED)
            listing.folder = 0;
    }
    const auto found = listing.names.find(Folded(name));
    return found == listing.names.end() ? std::string() : found->second;
}

// Goes down from the folder as far as the parts exist; returns how many did.
size_t Descend(std::string& folder, const std::vector<std::string>& parts)
{
    for (size_t i = 0; i < parts.size(); ++i)
    {
        struct stat status = {};
        std::string next = folder + '/' + parts[i];
        // The exact spelling goes first: it spares the listing and picks the right one of two
        // names that differ in case. lstat lets a link count even if its target is gone.
        if (lstat(next.c_str(), &status) != 0)
        {
            // The added slash turns an empty folder, the root of the disk, into "/".
            const std::string entry = FindEntry(folder + '/', parts[i]);
            if (entry.empty())
                return i;
            next = folder + '/' + entry;
        }
        folder = std::move(next);
    }
    return parts.size();
}

// Where the path exists, the player's own version first.
std::vector<std::string> Places(std::string_view path)
{
    std::vector<std::string> places;
    const SplitPath split = Split(path);
    if (!split.valid)
        return places;
    const std::string roots[] = {split.absolute ? split.root : PlayerFolder(), DataFolder()};
    for (const std::string& root : roots)
    {
        std::string place = root;
        // An empty root means the root of the disk for an absolute path, but for a relative one
        // that there is no such folder, which must not be searched as "/".
        if ((split.absolute || !root.empty()) && Descend(place, split.parts) == split.parts.size())
            places.push_back(place.empty() ? "/" : place);
        if (split.absolute)
            break;
    }
    return places;
}

bool IsRegularFile(const std::string& file)
{
    struct stat status = {};
    return stat(file.c_str(), &status) == 0 && S_ISREG(status.st_mode);
}

bool MakeFolderOf(const std::string& file)
{
    std::error_code error;
    // The returned value is false for a folder that already exists, so only the error counts.
    std::filesystem::create_directories(std::filesystem::path(file).parent_path(), error);
    return !error;
}

// The existing entry that may be deleted, or an empty text: only the game's own folders are open to that.
std::string OwnEntry(std::string_view path)
{
    std::string place = WritablePath(path);
    struct stat status = {};
    // lstat looks at the link itself, so a link without a target can be deleted too. A ".." inside
    // could lead out of the folder although the beginning matches.
    if (place.empty() || lstat(place.c_str(), &status) != 0 || place.find("/../") != std::string::npos)
        return {};
    // The place must lie inside; the player's and the temporary folder themselves don't qualify.
    for (const std::string& own : {PlayerFolder(), TemporaryFolder()})
        if (!own.empty() && place.size() > own.size() + 1 && place.starts_with(own + '/'))
            return place;
    return {};
}

FilePointer InMemory(std::span<const uint8_t> bytes)
{
    const int memory = memfd_create("text", MFD_CLOEXEC);
    FilePointer file(memory < 0 ? nullptr : fdopen(memory, "w+b"));
    // Back to the start, or the reader would begin at the end of the text.
    if (!file || std::fwrite(bytes.data(), 1, bytes.size(), file.get()) != bytes.size() ||
        std::fseek(file.get(), 0, SEEK_SET) != 0)
        return nullptr;
    return file;
}

} // namespace

std::string FindPath(std::string_view path)
{
    std::vector<std::string> places = Places(path);
    return places.empty() ? std::string() : std::move(places.front());
}

std::string WritablePath(std::string_view path)
{
    const SplitPath split = Split(path);
    if (!split.valid || (!split.absolute && PlayerFolder().empty()))
        return {};
    std::string place = split.absolute ? split.root : PlayerFolder();
    // Parts that exist take their spelling from the disk, the others keep the caller's: with
    // "saves" on disk, "Saves/New.dat" becomes "saves/New.dat".
    for (size_t i = Descend(place, split.parts); i < split.parts.size(); ++i)
        place += '/' + split.parts[i];
    return place;
}

bool PathExists(std::string_view path)
{
    return !FindPath(path).empty();
}

std::optional<std::vector<uint8_t>> ReadFile(std::string_view path)
{
    // The 'b' is needed: without it OpenFile calls ReadFile, and the two would call each other
    // without end.
    const FilePointer file = OpenFile(path, "rb");
    struct stat status = {};
    if (!file || fstat(fileno(file.get()), &status) != 0)
        return std::nullopt;
    std::vector<uint8_t> bytes(static_cast<size_t>(status.st_size));
    // Fewer bytes than the size promised count as a failure; an empty file gives an empty vector.
    if (std::fread(bytes.data(), 1, bytes.size(), file.get()) != bytes.size())
        return std::nullopt;
    return bytes;
}

// Nothing is left of it when it fails.
static bool WriteFreshFile(const std::string& path, std::span<const uint8_t> bytes)
{
    // O_EXCL below demands that nothing is there. This clears what an interrupted run left, and
    // removes a link instead of writing through it.
    unlink(path.c_str());
    const int handle = open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0666);
    if (handle < 0)
        return false;
    bool good = true;
    while (good && !bytes.empty())
    {
        // One call may take only part of the bytes; the rest goes round again. An interrupted call
        // is repeated with nothing consumed, and a count of 0 ends the loop as a failure.
        const ssize_t count = write(handle, bytes.data(), bytes.size());
        good = count > 0 || (count < 0 && errno == EINTR);
        bytes = bytes.subspan(count > 0 ? static_cast<size_t>(count) : 0);
    }
    // Contents must reach the disk before the rename, or a power cut could leave the new name on
    // an incomplete file.
    good = good && fsync(handle) == 0;
    // close stands first so that it also runs after a failure.
    good = close(handle) == 0 && good;
    if (!good)
        unlink(path.c_str());
    return good;
}

bool WriteFile(std::string_view path, std::span<const uint8_t> bytes)
{
    const NewFile file{std::string(path), bytes};
    return WriteFiles({&file, 1});
}

bool WriteFiles(std::span<const NewFile> files)
{
    // Holds only targets whose ".new" file is complete; the one that failed has removed its own.
    // No rename happens before all are written.
    std::vector<std::string> targets;
    bool good = true;
    for (const NewFile& file : files)
    {
        const std::string target = WritablePath(file.path);
        good = !target.empty() && MakeFolderOf(target) && WriteFreshFile(target + ".new", file.bytes);
        if (!good)
            break;
        targets.push_back(target);
    }
    for (const std::string& target : targets)
    {
        const std::string fresh = target + ".new";
        // After a failure the remaining ".new" files are only deleted. Renames already done stay.
        good = good && rename(fresh.c_str(), target.c_str()) == 0;
        if (!good)
            unlink(fresh.c_str());
    }
    return good;
}

FilePointer OpenFile(std::string_view path, const char* mode)
{
    const bool update = std::strchr(mode, '+') != nullptr;
    const bool onlyRead = mode[0] == 'r' && !update;
    // Text is converted as a whole in memory, so positions in the stream count converted bytes.
    // Modes that write convert nothing.
    if (onlyRead && !std::strchr(mode, 'b'))
    {
        std::optional<std::vector<uint8_t>> text = ReadFile(path);
        if (!text)
            return nullptr;
        ConvertLineEnds(*text);
        return InMemory(*text);
    }
    const std::string place = onlyRead ? FindPath(path) : WritablePath(path);
    // fopen would open even a folder for reading, hence the test. "r+" needs the file at its
    // writable place; modes that create get their folders made.
    if (place.empty() || (mode[0] == 'r' && !IsRegularFile(place)) ||
        (mode[0] != 'r' && !MakeFolderOf(place)))
        return nullptr;

    // 'e' closes the file when another program is started. "w+" becomes "wbe+"; without '+' the
    // first zero ends the text at "wbe".
    const char native[] = {mode[0], 'b', 'e', update ? '+' : '\0', '\0'};
    return FilePointer(std::fopen(place.c_str(), native));
}

void ConvertLineEnds(std::vector<uint8_t>& bytes)
{
    // Works in place, as size never passes i. A CR that is last or has no LF behind it stays.
    size_t size = 0;
    for (size_t i = 0; i < bytes.size(); ++i)
        if (bytes[i] != '\r' || i + 1 == bytes.size() || bytes[i + 1] != '\n')
            bytes[size++] = bytes[i];
    bytes.resize(size);
}

std::vector<FolderEntry> ListFolder(std::string_view folder, std::string_view pattern)
{
    // MatchesPattern takes the dot literally and would miss names without one.
    if (pattern == "*.*")
        pattern = "*";
    std::vector<FolderEntry> entries;
    for (const std::string& place : Places(folder))
        for (std::string& name : EntryNames(place))
        {
            struct stat status = {};
            const std::string file = place + '/' + name;
            if (!MatchesPattern(name, pattern) || lstat(file.c_str(), &status) != 0)
                continue;
            FolderEntry entry;
            entry.isLink = S_ISLNK(status.st_mode);
            // A link shows the kind, size and time of its target. If that is gone, the failed stat
            // is made good with the link's own data.
            if (entry.isLink && stat(file.c_str(), &status) != 0)
                lstat(file.c_str(), &status);
            entry.isFolder = S_ISDIR(status.st_mode);
            entry.size = static_cast<uint64_t>(status.st_size);
            entry.modified = status.st_mtime;
            entry.name = std::move(name);
            entries.push_back(std::move(entry));
        }

    // Stable, so that of two alike the player's own stays.
    std::ranges::stable_sort(
        entries, [](const FolderEntry& a, const FolderEntry& b) { return CompareNames(a.name, b.name) < 0; });
    const auto end = std::unique(entries.begin(), entries.end(),
        [](const FolderEntry& a, const FolderEntry& b) { return CompareNames(a.name, b.name) == 0; });
    entries.erase(end, entries.end());
    return entries;
}

bool MakeFolder(std::string_view path)
{
    const std::string place = WritablePath(path);
    std::error_code error;
    std::filesystem::create_directories(place, error);
    // Asks for the result, so a folder that was there before counts as success.
    return !place.empty() && !error && std::filesystem::is_directory(place, error);
}

bool DeleteFile(std::string_view path)
{
    const std::string place = OwnEntry(path);
    // unlink refuses folders.
    return !place.empty() && unlink(place.c_str()) == 0;
}

bool CopyFileOver(std::string_view from, std::string_view to)
{
    // The source is read completely before the target is touched, so both may be the same file.
    const std::optional<std::vector<uint8_t>> bytes = ReadFile(from);
    return bytes && WriteFile(to, *bytes);
}

bool IsSafeFileName(std::string_view name)
{
    if (name.empty() || name == "." || name == "..")
        return false;
    // Without the cast, bytes above 127 could be negative and pass for control characters.
    return std::ranges::none_of(name, [](char c)
        { return static_cast<uint8_t>(c) < 32 || c == 127 || std::strchr("/\\*?", c) != nullptr; });
}

} // namespace Platform
