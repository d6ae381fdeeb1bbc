/*
 * Mounts archives into a fixed table of slots and enters their names in one index shared by all.
 * An index entry holds only a slot and an entry number, so the table and the index have to be
 * filled and cleared together. Opening a name reads its data whole, from disk or from the archive
 * that the index points to, unpacks them if need be and converts line ends in text mode. The
 * resulting stream owns its bytes and does not need the archive any more. A handle packs the same
 * two numbers into one integer, for later questions about a stored entry.
 */
#include "services/Archive.h"

#include "platform/Files.h"
#include "services/ByteReader.h"
#include "services/FilePart.h"
#include "services/Lzw.h"
#include "services/Report.h"
#include "services/StateHash.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstring>
#include <optional>
#include <unordered_map>

static constexpr size_t HEADER_SIZE = 8;
static constexpr size_t NAME_SIZE = 260;
// The name is followed by a signed size and an offset of four bytes each, 268 bytes in all.
static constexpr size_t ENTRY_SIZE = NAME_SIZE + 8;

namespace
{

struct AwadEntry
{
    // Counted from the start of the archive file, not from the end of the directory.
    uint32_t offset = 0;
    uint32_t size = 0; // as stored in the archive
    bool packed = false;
};

struct MountedArchive
{
    std::string path;
    Platform::FilePointer file; // null: the slot is free
    bool textMode = false;
    std::vector<AwadEntry> entries;
    uint32_t checkSum = 0;
};

struct EntryPlace
{
    int slot = -1;
    int entry = 0;
};

} // namespace

static std::array<MountedArchive, 16> g_Archives;
static std::unordered_map<std::string, EntryPlace> g_ArchiveIndex; // by IndexName

// What remains of a name in comparisons: neither slashes nor letter case count.
static std::string IndexName(std::string_view name)
{
    std::string key;
    key.reserve(name.size());
    for (const char c : name)
    {
        // "Data\Maps/a.txt" becomes "DATAMAPSA.TXT". Only the letters a to z are raised; other
        // bytes stay as they are.
        if (c != '/' && c != '\\')
            key.push_back(c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c);
    }
    return key;
}

static bool IsTextMode(const char* mode)
{
    return !std::strchr(mode, 'b');
}

size_t CDataStream::Read(void* destination, size_t count)
{
    // The position never passes the size, since ArchiveSeek limits it too, so this subtraction
    // cannot wrap.
    count = std::min(count, m_Bytes.size() - m_nPosition);
    if (count > 0)
        std::memcpy(destination, m_Bytes.data() + m_nPosition, count);
    m_nPosition += count;
    return count;
}

void ClearArchiveIndex()
{
    g_Archives = {};
    // An index entry left behind would lead into a slot that has no entries any more.
    g_ArchiveIndex.clear();
}

void UnmountArchives()
{
    ClearArchiveIndex();
}

bool MountArchive(std::string_view path, std::string_view kind)
{
    const auto slot =
        std::find_if(g_Archives.begin(), g_Archives.end(), [](const auto& archive) { return !archive.file; });
    if (slot == g_Archives.end())
    {
        ReportError("Error 0x0145\n");
        return false;
    }

    // Built up apart and moved into the slot at the very end, so a mount that fails leaves the
    // slot free.
    MountedArchive archive;
    archive.path = path;
    archive.textMode = kind.starts_with("TXT");
    archive.file = Platform::OpenFile(path, "rb");
    if (!archive.file)
        return false;

    const auto header = ReadFilePart(archive.file.get(), 0, HEADER_SIZE);
    if (!header || std::memcmp(header->data(), "AWAD", 4) != 0)
        return false;
    ByteReader headerReader(*header);
    headerReader.Skip(4);
    const uint32_t count = headerReader.U32();
    // The product is taken in 64 bits, because a damaged count times 268 could overflow 32.
    const auto directory = ReadFilePart(archive.file.get(), HEADER_SIZE, uint64_t{count} * ENTRY_SIZE);
    if (!directory)
    {
        ReportError("%s is damaged: its directory does not fit the file", archive.path.c_str());
        return false;
    }

    // Nothing returns false from here on, so a failed mount never leaves names in the index.
    const int slotNumber = static_cast<int>(slot - g_Archives.begin());
    ByteReader reader(*directory);
    archive.entries.reserve(count);
    StateHash directoryHash;
    for (uint32_t i = 0; i < count; i++)
    {
        const std::string name = reader.Text(NAME_SIZE);
        const int32_t size = reader.I32();
        AwadEntry entry;
        entry.packed = size < 0;
        // A negative size marks packed data: -500 means 500 stored bytes. Subtracting as unsigned
        // is also defined for the lowest int32_t, which has no positive counterpart.
        entry.size = entry.packed ? 0u - static_cast<uint32_t>(size) : static_cast<uint32_t>(size);
        entry.offset = reader.U32();
        archive.entries.push_back(entry);
        const std::string key = IndexName(name);
        // Hashing the key instead of the name keeps letter case and slashes out of the check sum.
        for (const char letter : key)
            directoryHash.Add(letter);
        directoryHash.Add(entry.size, entry.offset);
        // Assignment replaces an earlier entry of the same key, which is what lets the later
        // archive win.
        g_ArchiveIndex[key] = {slotNumber, static_cast<int>(i)};
    }
    archive.checkSum = directoryHash.Value();
    *slot = std::move(archive);
    return true;
}

uint32_t ArchiveCheckSum()
{
    StateHash hash;
    for (const MountedArchive& archive : g_Archives)
        if (archive.file && !archive.textMode)
            hash.Add(archive.checkSum);
    return hash.Value();
}

int ArchiveFind(std::string_view name, int& entry)
{
    const auto found = g_ArchiveIndex.find(IndexName(name));
    if (found == g_ArchiveIndex.end())
        return -1;
    entry = found->second.entry;
    return found->second.slot;
}

static std::optional<std::vector<uint8_t>> ReadEntry(const MountedArchive& archive, const AwadEntry& entry)
{
    auto bytes = ReadFilePart(archive.file.get(), entry.offset, entry.size);
    // A failed read passes through as an empty result, so the caller sees it just like data that
    // cannot be unpacked.
    return bytes && entry.packed ? LzwDecode(*bytes) : std::move(bytes);
}

DataStreamPtr ArchiveOpen(std::string_view name, const char* mode, int32_t* handle, bool reopen)
{
    // Set before anything can return, so that only a stored entry leaves another value.
    if (handle)
        *handle = -1;

    bool textMode = IsTextMode(mode);
    auto bytes = Platform::ReadFile(name);
    if (!bytes)
    {
        int number = 0;
        const int slot = ArchiveFind(name, number);
        if (slot < 0)
            return nullptr;

        MountedArchive& archive = g_Archives[static_cast<size_t>(slot)];
        const AwadEntry& entry = archive.entries[static_cast<size_t>(number)];
        bytes = ReadEntry(archive, entry);
        if (!bytes)
        {
            ReportError(
                "%.*s is damaged in %s", static_cast<int>(name.size()), name.data(), archive.path.c_str());
            return nullptr;
        }
        // Only stored entries follow the mode of their archive; packed ones and files on disk keep
        // the mode the caller asked for.
        if (!entry.packed)
        {
            // This changes the archive before its mode is read, so it holds for this stream and
            // for later ones.
            if (reopen)
                archive.textMode = textMode;
            textMode = archive.textMode;
            // Slot 2 and entry 5 give 0x02000005. ArchiveOfHandle and ArchiveEntrySize take the
            // number apart again.
            if (handle)
                *handle = slot << 24 | number;
        }
    }
    // Conversion can shorten the data, so the stream's size may be less than what ArchiveEntrySize
    // tells.
    if (textMode)
        Platform::ConvertLineEnds(*bytes);
    return std::make_unique<CDataStream>(std::move(*bytes));
}

int ArchiveSeek(CDataStream& stream, int32_t /*handle*/, int32_t offset, int origin)
{
    // 64 bits hold the sum of any offset and position. An origin that is neither SEEK_CUR nor
    // SEEK_END counts from the start.
    int64_t position = offset;
    if (origin == SEEK_CUR)
        position += static_cast<int64_t>(stream.m_nPosition);
    else if (origin == SEEK_END)
        position += static_cast<int64_t>(stream.m_Bytes.size());
    if (position < 0)
        return -1;
    // A target past the end stops at the end and still succeeds: in 100 bytes, 10 beyond SEEK_END
    // gives 100. One before the start fails and leaves the position alone.
    stream.m_nPosition = std::min(static_cast<size_t>(position), stream.m_Bytes.size());
    return 0;
}

static MountedArchive* ArchiveOfHandle(int32_t handle)
{
    // The handle -1 gives slot 255, which is beyond the table, and so null.
    const auto slot = static_cast<uint32_t>(handle) >> 24;
    return slot < g_Archives.size() && g_Archives[slot].file ? &g_Archives[slot] : nullptr;
}

int32_t ArchiveEntrySize(int32_t handle)
{
    const MountedArchive* archive = ArchiveOfHandle(handle);
    const auto entry = static_cast<size_t>(handle & 0xFFFFFF);
    return archive && entry < archive->entries.size() ? static_cast<int32_t>(archive->entries[entry].size)
                                                      : -1;
}

int32_t ArchiveFileSize(std::string_view name)
{
    if (const auto file = Platform::OpenFile(name, "rb"))
        return static_cast<int32_t>(FileLength(file.get()));

    int number = 0;
    const int slot = ArchiveFind(name, number);
    if (slot < 0)
        return -1;
    const MountedArchive& archive = g_Archives[static_cast<size_t>(slot)];
    const AwadEntry& entry = archive.entries[static_cast<size_t>(number)];
    if (!entry.packed)
        return static_cast<int32_t>(entry.size);
    // The directory knows only the packed size, so the whole entry is unpacked just to measure it.
    const auto bytes = ReadEntry(archive, entry);
    return bytes ? static_cast<int32_t>(bytes->size()) : -1;
}

bool ArchiveEof(const CDataStream& stream, int32_t /*handle*/)
{
    return stream.Tell() >= stream.Size();
}

void ArchiveReopen(int32_t handle, const char* mode)
{
    // Streams that are already open keep their bytes; the mode counts for stored entries opened
    // afterwards.
    if (MountedArchive* archive = ArchiveOfHandle(handle))
        archive->textMode = IsTextMode(mode);
}

int ArchiveNameCompare(std::string_view a, std::string_view b)
{
    // Tells equal from different only; the 1 gives no order to sort by.
    return IndexName(a) == IndexName(b) ? 0 : 1;
}
