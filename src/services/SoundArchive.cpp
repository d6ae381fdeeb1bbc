/*
 * Reads the directory of a sound archive once, in the constructor, and finds samples by name
 * afterwards. The file starts with a count of 4 bytes, followed by entries of an offset and a name
 * of fixed length. Sizes are not stored but come from the offset of the next entry, or from the
 * file length for the last one.
 */
#include "services/SoundArchive.h"

#include "services/ByteReader.h"
#include "services/FilePart.h"
#include "services/Report.h"

#include <algorithm>

static constexpr size_t NAME_SIZE = 260;
static constexpr size_t ENTRY_SIZE = 4 + NAME_SIZE;

static std::string NormaliseName(std::string_view name)
{
    std::string result(name);
    std::replace(result.begin(), result.end(), '/', '\\');
    // For a\b\..\c the match is at 3 and the backslash before the parent at 1, so 5 characters
    // from 2 on go and a\c is left. Each turn removes at least 4 characters, so the loop ends.
    for (size_t up = result.find("\\..\\"); up != std::string::npos; up = result.find("\\..\\"))
    {
        const size_t parent = up == 0 ? std::string::npos : result.rfind('\\', up - 1);
        const size_t start = parent == std::string::npos ? 0 : parent + 1;
        result.erase(start, up + 4 - start);
    }
    return result;
}

CAwfArchive::CAwfArchive(std::string_view path) : m_sPath(path), m_File(Platform::OpenFile(path, "rb"))
{
    if (!m_File)
    {
        ReportError("Failed to Open File %s", m_sPath.c_str());
        return;
    }
    const auto header = ReadFilePart(m_File.get(), 0, 4);
    const uint32_t count = header ? ByteReader(*header).U32() : 0;
    // The product is made in 64 bits, so a huge count cannot wrap to a small directory that seems
    // to fit.
    const auto directory = ReadFilePart(m_File.get(), 4, uint64_t{count} * ENTRY_SIZE);
    if (!header || !directory)
    {
        ReportError("%s is damaged: its directory does not fit the file", m_sPath.c_str());
        return;
    }

    // Offsets and sizes are returned as int32_t with -1 for a missing name, so nothing beyond that
    // range is accepted.
    const size_t length = std::min<size_t>(FileLength(m_File.get()), INT32_MAX);
    ByteReader reader(*directory);
    for (uint32_t i = 0; i < count; i++)
    {
        const uint32_t offset = reader.U32();
        std::string name = reader.Text(NAME_SIZE);
        // An entry ends where the next one starts.
        const size_t end = i + 1 < count ? ByteReader(reader).U32() : length;
        // Offsets must not fall from one entry to the next, or the size would wrap. A refused
        // entry is reported and the rest are still read; of two equal names the first stays.
        if (offset > end || end > length)
            ReportError("%s is damaged: %s lies outside", m_sPath.c_str(), name.c_str());
        else
            m_Entries.try_emplace(std::move(name), Entry{offset, static_cast<uint32_t>(end - offset)});
    }
}

// The pointer stays valid as long as the archive, because the map does not change after the
// constructor.
const CAwfArchive::Entry* CAwfArchive::Find(std::string_view name) const
{
    const std::string stored = NormaliseName(name);
    const auto found = m_Entries.find(stored);
    if (found != m_Entries.end())
        return &found->second;
    DebugPrint(("File not found in AWF: " + stored + '\n').c_str());
    return nullptr;
}

int32_t CAwfArchive::GetEntrySize(std::string_view name) const
{
    const Entry* entry = Find(name);
    return entry ? static_cast<int32_t>(entry->size) : -1;
}

int32_t CAwfArchive::GetEntryOffset(std::string_view name) const
{
    const Entry* entry = Find(name);
    return entry ? static_cast<int32_t>(entry->offset) : -1;
}

DataStreamPtr CAwfArchive::OpenEntryStream(std::string_view name) const
{
    const Entry* entry = Find(name);
    if (!entry)
        return nullptr;
    // A failed read gives null, just as an unknown name does.
    auto bytes = ReadFilePart(m_File.get(), entry->offset, entry->size);
    return bytes ? std::make_unique<CDataStream>(std::move(*bytes)) : nullptr;
}
