#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Data files by their relative path: a loose file on disk wins, then the archive mounted last that holds the
// name. Letter case and the direction of slashes do not matter.

// An open data file with bytes and a position of its own.
class CDataStream
{
public:
    explicit CDataStream(std::vector<uint8_t> bytes) : m_Bytes(std::move(bytes)) {}

    std::span<const uint8_t> Bytes() const { return m_Bytes; }
    std::string_view Text() const { return {reinterpret_cast<const char*>(m_Bytes.data()), m_Bytes.size()}; }
    size_t Size() const { return m_Bytes.size(); }
    size_t Tell() const { return m_nPosition; }
    // Copies what is left up to count and returns how much that was.
    size_t Read(void* destination, size_t count);

private:
    friend int ArchiveSeek(CDataStream& stream, int32_t handle, int32_t offset, int origin);

    std::vector<uint8_t> m_Bytes;
    size_t m_nPosition = 0;
};
using DataStreamPtr = std::unique_ptr<CDataStream>;

void ClearArchiveIndex();
// Only the kind "TXT" has an effect: its entries are read in text mode, CR LF as LF.
bool MountArchive(std::string_view path, std::string_view kind);
void UnmountArchives();

// Over the names and places of all that is in the archives except texts, which differ from language to
// language.
uint32_t ArchiveCheckSum();

// The archive's slot, or -1.
int ArchiveFind(std::string_view name, int& entry);
// Null when the name exists nowhere or its packed data are damaged. The handle names a stored entry; it is -1
// for a file on disk and for a packed entry. With reopen the whole archive changes to the mode.
DataStreamPtr ArchiveOpen(
    std::string_view name, const char* mode, int32_t* handle = nullptr, bool reopen = false);
int ArchiveSeek(CDataStream& stream, int32_t handle, int32_t offset, int origin);
int32_t ArchiveEntrySize(int32_t handle);
int32_t ArchiveFileSize(std::string_view name);
bool ArchiveEof(const CDataStream& stream, int32_t handle);
void ArchiveReopen(int32_t handle, const char* mode);
int ArchiveNameCompare(std::string_view a, std::string_view b);
