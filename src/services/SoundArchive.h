#pragma once

#include "platform/Files.h"
#include "services/Archive.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>

// The directory of the archive that holds the sound effects and speech samples. Names match exactly, letter
// case included, but "/" is as good as "\" and "folder/../" drops out.
class CAwfArchive
{
public:
    // A missing or damaged archive leaves the directory empty.
    explicit CAwfArchive(std::string_view path);

    const std::string& GetPath() const { return m_sPath; }
    int32_t GetEntrySize(std::string_view name) const;   // -1 when there is none
    int32_t GetEntryOffset(std::string_view name) const; // -1 when there is none
    // The sample with a position of its own, or null. It may be read on another thread.
    DataStreamPtr OpenEntryStream(std::string_view name) const;

private:
    struct Entry
    {
        uint32_t offset = 0;
        uint32_t size = 0;
    };
    const Entry* Find(std::string_view name) const;

    std::string m_sPath;
    Platform::FilePointer m_File;
    std::unordered_map<std::string, Entry> m_Entries;
};
