#pragma once

#include "services/Memory.h"
#include "services/SmallObjectPool.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

// A growable stream of bytes in memory with a cursor, single bits, and nested sections that let a reader
// skip what it does not know.
class CMemoryStream
{
public:
    static constexpr size_t CHUNK_SIZE = 131072;

    CMemoryStream();
    ~CMemoryStream();
    CMemoryStream(const CMemoryStream&) = delete;
    CMemoryStream& operator=(const CMemoryStream&) = delete;

    bool LoadFromFile(std::string_view path); // true for a missing file too: the stream is then empty
    bool SaveToFile(std::string_view path);

    // False when the data end first; the cursor is then off the end, where Tell gives 0. Inside a section
    // that is used up it is true and leaves the destination as it was, so that newer fields keep their
    // defaults.
    bool Read(void* destination, size_t count);
    bool Write(const void* source, size_t count);
    bool AppendStream(const CMemoryStream& other);
    bool CopyTo(CMemoryStream& other) const;
    bool CopyFrom(const CMemoryStream& other);
    void Clear();

    size_t GetSize() const { return m_nSize; }
    size_t Tell() const { return m_bOffEnd ? 0 : m_nPosition; }
    void Seek(size_t position);
    void SeekToEnd();
    void Skip(int32_t count);

    // Writing: "S", NUL, the position after the section in 4 bytes, then the contents. A section can only be
    // read where it was written, that is, from a stream that was saved whole.
    bool BeginSection();
    bool EndSection();
    // Reading.
    bool OpenSection();
    bool CloseSection();

    // The highest bit first. SaveToFile fills up the last byte with zeros.
    void WriteBits(uint32_t value, int count);
    uint32_t ReadBits(int count);

    std::vector<uint8_t> Bytes() const;

private:
    struct SectionMark
    {
        uint32_t position; // writing: of the field for the end; reading: the end
        bool active;       // false for a section that the data do not have
        SectionMark* next;
    };
    void PushMark(size_t position, bool active);
    void PopMark();
    bool IsSectionUsedUp() const;

    std::vector<ArenaArray<uint8_t>> m_Chunks;
    size_t m_nSize = 0;
    size_t m_nPosition = 0;
    bool m_bOffEnd = false;
    uint8_t m_nBits = 0;
    uint8_t m_nBitMask = 0x80;                    // 0x80: no bits pending
    std::shared_ptr<CSmallObjectPool> m_MarkPool; // one for all streams
    SectionMark* m_pMarks = nullptr;
    bool m_bSectionLimit = false;
};
