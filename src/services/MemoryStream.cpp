/*
 * Keeps a growable sequence of bytes in chunks of 131072, with one cursor for both reading and
 * writing. The cursor never passes the size, and a read that comes up short sets a flag that the
 * next Seek, Write or Clear takes away. Sections nest as a linked stack of marks: writing goes
 * back to fill in each end position, and reading uses that position to skip what was left unread.
 * Single bits gather in a one-byte buffer that enters the sequence when eight are there.
 */
#include "services/MemoryStream.h"

#include "platform/Files.h"
#include "services/ByteReader.h"

#include <algorithm>
#include <cstring>
#include <new>

static constexpr uint8_t SECTION_TAG[] = {'S', 0};

// The weak pointer lets the pool live as long as some stream holds it; a stream made after that
// gets a new pool.
static std::shared_ptr<CSmallObjectPool> MarkPool()
{
    static std::weak_ptr<CSmallObjectPool> shared;
    auto pool = shared.lock();
    if (!pool)
        shared = pool = std::make_shared<CSmallObjectPool>();
    return pool;
}

CMemoryStream::CMemoryStream() : m_MarkPool(MarkPool()) {}

CMemoryStream::~CMemoryStream()
{
    // Gives marks still on the stack back to the pool, which other streams may keep alive long
    // after this one.
    Clear();
}

void CMemoryStream::Clear()
{
    while (m_pMarks)
        PopMark();
    m_bSectionLimit = false;
    m_Chunks.clear();
    m_nSize = 0;
    m_nPosition = 0;
    m_bOffEnd = false;
    m_nBits = 0;
    m_nBitMask = 0x80;
}

bool CMemoryStream::LoadFromFile(std::string_view path)
{
    Clear();
    if (const auto bytes = Platform::ReadFile(path))
        Write(bytes->data(), bytes->size());
    Seek(0);
    return true;
}

bool CMemoryStream::SaveToFile(std::string_view path)
{
    if (m_nBitMask != 0x80)
        Write(&m_nBits, 1);
    Seek(0);
    return Platform::WriteFile(path, Bytes());
}

bool CMemoryStream::Write(const void* source, size_t count)
{
    // A short read has left the cursor at the size, so this takes the flag away and the data are
    // appended.
    if (m_bOffEnd)
        SeekToEnd();
    const auto* bytes = static_cast<const uint8_t*>(source);
    while (count > 0)
    {
        const size_t chunk = m_nPosition / CHUNK_SIZE;
        const size_t offset = m_nPosition % CHUNK_SIZE;
        // Since the cursor is at most the size, the chunk can be missing only when the data end
        // exactly on a chunk boundary.
        if (chunk == m_Chunks.size())
            m_Chunks.push_back(MakeArenaArray<uint8_t>(CHUNK_SIZE));
        // At position 131070, 5 bytes go as 2 into the first chunk and 3 into the second.
        const size_t part = std::min(count, CHUNK_SIZE - offset);
        std::memcpy(&m_Chunks[chunk][offset], bytes, part);
        bytes += part;
        count -= part;
        m_nPosition += part;
        m_nSize = std::max(m_nSize, m_nPosition);
    }
    return true;
}

bool CMemoryStream::Read(void* destination, size_t count)
{
    if (m_bSectionLimit && !m_pMarks)
        return false;
    // Marks from BeginSection do not limit reads, because OpenSection alone sets the flag.
    if (m_bSectionLimit && IsSectionUsedUp())
        return true;
    if (m_bOffEnd || m_Chunks.empty())
        return false;

    auto* bytes = static_cast<uint8_t*>(destination);
    // With size 10 and position 8, a read of 4 copies 2 bytes, leaves the cursor at 10 and returns
    // false.
    size_t left = std::min(count, m_nSize - m_nPosition);
    m_bOffEnd = left < count;
    while (left > 0)
    {
        const size_t offset = m_nPosition % CHUNK_SIZE;
        const size_t part = std::min(left, CHUNK_SIZE - offset);
        std::memcpy(bytes, &m_Chunks[m_nPosition / CHUNK_SIZE][offset], part);
        bytes += part;
        left -= part;
        m_nPosition += part;
    }
    return !m_bOffEnd;
}

bool CMemoryStream::AppendStream(const CMemoryStream& other)
{
    const auto bytes = other.Bytes();
    return Write(bytes.data(), bytes.size());
}

bool CMemoryStream::CopyTo(CMemoryStream& other) const
{
    return other.CopyFrom(*this);
}

bool CMemoryStream::CopyFrom(const CMemoryStream& other)
{
    // Copied before Clear, so that a stream copied from itself keeps its contents.
    const auto bytes = other.Bytes();
    Clear();
    Write(bytes.data(), bytes.size());
    Seek(0);
    return true;
}

std::vector<uint8_t> CMemoryStream::Bytes() const
{
    std::vector<uint8_t> bytes;
    bytes.reserve(m_nSize);
    // The last chunk is usually part full: a size of 131080 takes 131072 bytes from the first and
    // 8 from the second.
    for (const auto& chunk : m_Chunks)
        bytes.insert(bytes.end(), chunk.get(), chunk.get() + std::min(CHUNK_SIZE, m_nSize - bytes.size()));
    return bytes;
}

void CMemoryStream::Seek(size_t position)
{
    m_nPosition = std::min(position, m_nSize);
    m_bOffEnd = false;
}

void CMemoryStream::SeekToEnd()
{
    Seek(m_nSize);
}

void CMemoryStream::Skip(int32_t count)
{
    // The sum is made in 64 bits so that a step back past the start becomes 0 instead of wrapping;
    // Seek limits the other side.
    if (!m_bOffEnd)
        Seek(static_cast<size_t>(std::max<int64_t>(0, static_cast<int64_t>(m_nPosition) + count)));
}

void CMemoryStream::PushMark(size_t position, bool active)
{
    m_pMarks = new (m_MarkPool->Alloc(sizeof(SectionMark)))
        SectionMark{static_cast<uint32_t>(position), active, m_pMarks};
}

void CMemoryStream::PopMark()
{
    SectionMark* const mark = m_pMarks;
    // The link must be read before Free, which puts its own link into the same memory. The stack
    // must not be empty here.
    m_pMarks = mark->next;
    m_MarkPool->Free(mark, sizeof(SectionMark));
}

bool CMemoryStream::IsSectionUsedUp() const
{
    return m_pMarks && (!m_pMarks->active || Tell() >= m_pMarks->position);
}

bool CMemoryStream::BeginSection()
{
    static constexpr uint8_t NO_END[4] = {};
    Write(SECTION_TAG, sizeof SECTION_TAG);
    // Remembers where the end field lies; the four zeros hold its place until EndSection.
    PushMark(Tell(), true);
    return Write(NO_END, sizeof NO_END);
}

bool CMemoryStream::EndSection()
{
    if (!m_pMarks)
        return false;
    // A section begun at 0 has its field at 2 and its contents from 6. With 10 bytes of contents
    // the end is 16, stored low byte first, and the cursor returns to 16 so that later writes do
    // not land on the contents.
    const size_t end = Tell();
    Seek(m_pMarks->position);
    PopMark();
    uint8_t field[4];
    for (size_t i = 0; i < sizeof field; i++)
        field[i] = static_cast<uint8_t>(end >> (8 * i));
    Write(field, sizeof field);
    Seek(end);
    return true;
}

bool CMemoryStream::OpenSection()
{
    if (IsSectionUsedUp())
    {
        // The enclosing section has no more data, so a mark without an end is pushed. Reads then
        // keep the defaults, and CloseSection still finds its partner.
        m_bSectionLimit = true;
        PushMark(0, false);
        return true;
    }
    uint8_t tag[sizeof SECTION_TAG] = {};
    // Stays zero if the enclosing section ends right after the tag, as Read then returns true
    // without filling it; the end of 0 is refused below.
    uint8_t field[4] = {};
    if (!Read(tag, sizeof tag) || std::memcmp(tag, SECTION_TAG, sizeof tag) != 0 ||
        !Read(field, sizeof field))
        return false;
    // An end before the contents would send the reader back over them for ever.
    const uint32_t end = ByteReader(field).U32();
    if (end < Tell() || end > m_nSize)
        return false;
    m_bSectionLimit = true;
    PushMark(end, true);
    return true;
}

bool CMemoryStream::CloseSection()
{
    if (!m_pMarks)
        return false;
    // Jumps over fields this reader did not ask for. A section that the data lacked leaves the
    // cursor alone.
    if (m_pMarks->active)
        Seek(m_pMarks->position);
    PopMark();
    if (!m_pMarks)
        m_bSectionLimit = false;
    return true;
}

void CMemoryStream::WriteBits(uint32_t value, int count)
{
    while (count-- > 0)
    {
        // Writing 5 in 3 bits sets 0x80 and 0x20, so the buffer holds 0xA0 and the mask stands at
        // 0x10.
        if (value >> count & 1)
            m_nBits |= m_nBitMask;
        m_nBitMask >>= 1;
        if (m_nBitMask == 0)
        {
            Write(&m_nBits, 1);
            m_nBits = 0;
            m_nBitMask = 0x80;
        }
    }
}

uint32_t CMemoryStream::ReadBits(int count)
{
    uint32_t value = 0;
    while (count-- > 0)
    {
        // The mask is back at the highest bit, so the buffered byte is used up and the next one is
        // due. Three bits from 0xA0 give 5 again.
        if (m_nBitMask == 0x80)
            Read(&m_nBits, 1);
        value = value << 1 | ((m_nBits & m_nBitMask) != 0 ? 1u : 0u);
        m_nBitMask = m_nBitMask == 1 ? 0x80 : static_cast<uint8_t>(m_nBitMask >> 1);
    }
    return value;
}
