/*
 * Hands out zeroed blocks of one reserved region and takes them back. Headers chain the blocks in
 * address order, m_pIds leads from a block's first unit to its header, and the bins hold the free
 * blocks sorted by size and place. Alloc takes the best block through TakeFree and splits it; Free
 * merges a block with its free neighbours and files it again through AddFree. Init must succeed
 * before either is used. A free block's key is computed from its header, so it must leave its bin
 * before its size or place changes.
 */
#include "services/MemoryArena.h"

#include "services/Report.h"

#include <algorithm>
#include <bit>
#include <cstring>

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/asan_interface.h>
#include <sanitizer/lsan_interface.h>
#else
// In other builds these calls vanish, and Touch only moves its mark.
#define ASAN_POISON_MEMORY_REGION(address, size)
#define ASAN_UNPOISON_MEMORY_REGION(address, size)
#define __lsan_register_root_region(address, size)
#define __lsan_unregister_root_region(address, size)
#endif

// The sanitizers watch the arena piece by piece as it grows: all of it would cost every test a second.
static constexpr size_t WATCHED_PIECE = 1 << 20;

MemoryArena::~MemoryArena()
{
    // Goes over the same pieces that Touch registered, while the region still exists.
    for (size_t start = 0; start < m_nTouched; start += WATCHED_PIECE)
    {
        __lsan_unregister_root_region(m_pBase + start, WATCHED_PIECE);
        ASAN_UNPOISON_MEMORY_REGION(m_pBase + start, WATCHED_PIECE);
    }
}

void MemoryArena::Touch(size_t end)
{
    if (end <= m_nTouched)
        return;
    // Rounds up to the first piece not yet registered: from a mark of 16 bytes it goes on at 1
    // MiB, as piece 0 is already done.
    for (size_t start = (m_nTouched + WATCHED_PIECE - 1) / WATCHED_PIECE * WATCHED_PIECE; start < end;
         start += WATCHED_PIECE)
    {
        ASAN_POISON_MEMORY_REGION(m_pBase + start, WATCHED_PIECE);
        __lsan_register_root_region(m_pBase + start, WATCHED_PIECE);
    }
    m_nTouched = end;
}

bool MemoryArena::Init(size_t size, int headers)
{
    const size_t units = size / UNIT;
    if (units == 0 || units > UINT32_MAX || headers < 1 || headers > MAX_HEADERS)
        return false;

    // Room for the sanitizers' last piece, which may reach beyond the end.
    m_Region = Platform::ReservePages((size / WATCHED_PIECE + 1) * WATCHED_PIECE);
    m_IdPages = Platform::ReservePages(units * sizeof(Id));
    if (!m_Region || !m_IdPages)
        return false;
    m_pBase = static_cast<uint8_t*>(m_Region.get());
    m_pIds = static_cast<Id*>(m_IdPages.get());
    m_nUnits = static_cast<uint32_t>(units);

    m_Headers.assign(static_cast<size_t>(headers) + 1, {});
    // Counting down puts header 2 on top of the spare list. Header 1 is left out, as it describes
    // the whole arena as one free block.
    for (int id = headers; id > 1; id--)
        ReturnHeader(static_cast<Id>(id));
    m_Headers[0].used = true; // stands beyond both ends, where nothing can be merged
    m_Headers[1].units = m_nUnits;
    m_pIds[0] = 1;
    AddFree(1);
    return true;
}

void* MemoryArena::Alloc(size_t size)
{
    // An empty request gets an address of its own too.
    const size_t units = std::max<size_t>(1, size / UNIT + (size % UNIT != 0));
    Id id = units <= m_nUnits ? TakeFree(static_cast<uint32_t>(units)) : Id{0};
    if (id == 0)
        FatalStop("Didnt find a block that could contain that block\n");

    if (m_Headers[id].units != units)
    {
        // The remainder keeps the old header and the front gets a spare one. Taking 3 units from 8
        // at unit 10 leaves 5 at unit 13.
        const Id rest = id;
        id = m_nSpare;
        if (id == 0)
            FatalStop("No more headers free\nPlease increase number of segments on initialisation\n");
        Header& front = m_Headers[id];
        Header& back = m_Headers[rest];
        // The link to the next spare header must be read before the header is overwritten.
        m_nSpare = front.after;
        front = {back.first, static_cast<uint32_t>(units), back.before, rest, true};
        m_Headers[front.before].after = id;
        back.before = id;
        back.first += front.units;
        back.units -= front.units;
        m_pIds[front.first] = id;
        m_pIds[back.first] = rest;
        // TakeFree has already removed the old key, so the remainder is filed under its new size
        // and place.
        AddFree(rest);
    }
    m_Headers[id].used = true;

    uint8_t* const address = AddressOf(m_Headers[id]);
    const size_t start = m_Headers[id].first * UNIT;
    // Only bytes below the mark can hold old data: with the mark at 4096, a block of 200 bytes at
    // 4000 needs 96 cleared. This must be worked out before Touch moves the mark.
    const size_t dirty = start < m_nTouched ? std::min(size, m_nTouched - start) : 0;
    Touch(start + units * UNIT);
    ASAN_UNPOISON_MEMORY_REGION(address, size);
    std::memset(address, 0, dirty);
    return address;
}

void MemoryArena::Free(void* address)
{
    if (!address)
        return;

    // An address below the arena wraps to a huge offset and fails the range test.
    const size_t offset = reinterpret_cast<uintptr_t>(address) - reinterpret_cast<uintptr_t>(m_pBase);
    const size_t unit = offset / UNIT;
    // The entry may be out of date, so the header must also be in use and start at this very unit.
    const Id id = offset % UNIT == 0 && unit < m_nUnits ? m_pIds[unit] : Id{0};
    if (id == 0 || !m_Headers[id].used || m_Headers[id].first != unit)
        FatalStop("Unable to locate the memory block\n");

    Header& block = m_Headers[id];
    block.used = false;
    ASAN_POISON_MEMORY_REGION(address, block.units * UNIT);

    // One look to each side is enough, since two free blocks never stay side by side. Header 0
    // counts as used, which ends the merging at both ends of the arena.
    if (!m_Headers[block.before].used)
    {
        const Id before = block.before;
        RemoveFree(before);
        block.first = m_Headers[before].first;
        block.units += m_Headers[before].units;
        block.before = m_Headers[before].before;
        m_Headers[block.before].after = id;
        // The merged block starts earlier, so its new first unit must lead to the surviving
        // header. Merging with the block behind leaves the start alone and needs no such step.
        m_pIds[block.first] = id;
        ReturnHeader(before);
    }
    if (!m_Headers[block.after].used)
    {
        const Id after = block.after;
        RemoveFree(after);
        block.units += m_Headers[after].units;
        block.after = m_Headers[after].after;
        m_Headers[block.after].before = id;
        ReturnHeader(after);
    }
    AddFree(id);
}

void MemoryArena::ReturnHeader(Id id)
{
    // Clearing the header also makes an outdated entry of m_pIds that leads here fail the test in
    // Free.
    m_Headers[id] = {};
    m_Headers[id].after = m_nSpare;
    m_nSpare = id;
}

size_t MemoryArena::BinOf(uint32_t units)
{
    if (units < 64)
        return units;
    // Each doubling of size is shared by 32 bins. 1000 units give shift 4 and 62, so bin 190,
    // which holds 992 to 1007.
    const auto shift = static_cast<uint32_t>(std::bit_width(units)) - 6; // leaves 32 to 63
    return 64 + (shift - 1) * 32 + (units >> shift) - 32;
}

// Where the key stands or belongs in a bin. Without a branch on the keys, whose outcome nobody could
// foretell.
static size_t PlaceOf(const std::vector<uint64_t>& keys, uint64_t key)
{
    // Keys run from large to small, and the result is the number of keys above the given one: 7 in
    // 9, 7, 4 gives 1.
    size_t place = 0;
    size_t count = keys.size();
    while (count > 0)
    {
        const size_t half = (count + 1) / 2;
        place += keys[place + half - 1] > key ? half : 0;
        count -= half;
    }
    return place;
}

void MemoryArena::AddFree(Id id)
{
    const size_t bin = BinOf(m_Headers[id].units);
    const Key key = KeyOf(m_Headers[id]);
    std::vector<Key>& keys = m_Bins[bin];
    keys.insert(keys.begin() + static_cast<std::ptrdiff_t>(PlaceOf(keys, key)), key);
    // TakeFree relies on a set bit meaning that the bin is not empty; RemoveKey clears it with the
    // last key.
    m_FilledBins[bin / 64] |= uint64_t{1} << (bin % 64);
}

void MemoryArena::RemoveFree(Id id)
{
    const size_t bin = BinOf(m_Headers[id].units);
    RemoveKey(bin, PlaceOf(m_Bins[bin], KeyOf(m_Headers[id])));
}

MemoryArena::Key MemoryArena::RemoveKey(size_t bin, size_t place)
{
    std::vector<Key>& keys = m_Bins[bin];
    const Key key = keys[place];
    keys.erase(keys.begin() + static_cast<std::ptrdiff_t>(place));
    if (keys.empty())
        m_FilledBins[bin / 64] &= ~(uint64_t{1} << (bin % 64));
    return key;
}

MemoryArena::Id MemoryArena::TakeFree(uint32_t units)
{
    // The bin of the size itself may also hold blocks that are a little too small.
    size_t bin = BinOf(units);
    // Despite its name, this counts the blocks that are large enough, and the last of them is the
    // best fit. Among sizes 101, 100, 100 a request for 101 gives 1 and takes the first.
    const size_t tooSmall = PlaceOf(m_Bins[bin], (Key{units} << 32) - 1);
    // The low half of a key is the block's first unit, where m_pIds holds its header.
    if (tooSmall > 0)
        return m_pIds[static_cast<uint32_t>(RemoveKey(bin, tooSmall - 1))];

    // Blocks in higher bins are larger than asked for, so the last key of the lowest filled one
    // fits best.
    bin++;
    for (size_t word = bin / 64; word < m_FilledBins.size(); word++)
    {
        // In the first word the bins below the wanted one are masked out.
        const uint64_t wanted = word == bin / 64 ? ~uint64_t{0} << (bin % 64) : ~uint64_t{0};
        if (const uint64_t filled = m_FilledBins[word] & wanted)
        {
            bin = word * 64 + static_cast<size_t>(std::countr_zero(filled));
            return m_pIds[static_cast<uint32_t>(RemoveKey(bin, m_Bins[bin].size() - 1))];
        }
    }
    return 0;
}
