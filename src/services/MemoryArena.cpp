#include "services/MemoryArena.h"

#include "services/Report.h"

#include <algorithm>
#include <bit>
#include <cstring>

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/asan_interface.h>
#include <sanitizer/lsan_interface.h>
#else
#define ASAN_POISON_MEMORY_REGION(address, size)
#define ASAN_UNPOISON_MEMORY_REGION(address, size)
#define __lsan_register_root_region(address, size)
#define __lsan_unregister_root_region(address, size)
#endif

// The sanitizers watch the arena piece by piece as it grows: all of it would cost every test a second.
static constexpr size_t WATCHED_PIECE = 1 << 20;

MemoryArena::~MemoryArena()
{
    for (size_t start = 0; start < m_nTouched; start += WATCHED_PIECE)
        __lsan_unregister_root_region(m_pBase + start, WATCHED_PIECE);
    ASAN_UNPOISON_MEMORY_REGION(m_pBase, m_nUnits * UNIT);
}

void MemoryArena::Touch(size_t end)
{
    if (end <= m_nTouched)
        return;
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
    m_EdgePages = Platform::ReservePages(units * sizeof(Id));
    if (!m_Region || !m_EdgePages)
        return false;
    m_pBase = static_cast<uint8_t*>(m_Region.get());
    m_pEdges = static_cast<Id*>(m_EdgePages.get());
    m_nUnits = static_cast<uint32_t>(units);

    m_Headers.assign(static_cast<size_t>(headers) + 1, {});
    for (int id = headers; id > 1; id--)
        ReturnHeader(static_cast<Id>(id));
    m_Headers[1].units = m_nUnits;
    MarkEdges(1);
    AddFree(1);
    return true;
}

void* MemoryArena::Alloc(size_t size)
{
    // An empty request gets an address of its own too.
    const size_t units = std::max<size_t>(1, size / UNIT + (size % UNIT != 0));
    Id id = units <= m_nUnits ? FindFree(static_cast<uint32_t>(units)) : Id{0};
    if (id == 0)
        FatalStop("Didnt find a block that could contain that block\n");

    if (m_Headers[id].units != units)
    {
        const Id rest = id;
        id = m_nSpare;
        if (id == 0)
            FatalStop("No more headers free\nPlease increase number of segments on initialisation\n");
        m_nSpare = m_Headers[id].lower;

        RemoveFree(rest);
        m_Headers[id].first = m_Headers[rest].first;
        m_Headers[id].units = static_cast<uint32_t>(units);
        m_Headers[rest].first += static_cast<uint32_t>(units);
        m_Headers[rest].units -= static_cast<uint32_t>(units);
        MarkEdges(rest);
        AddFree(rest);
        MarkEdges(id);
    }
    else
    {
        RemoveFree(id);
    }
    m_Headers[id].used = true;

    uint8_t* const address = AddressOf(m_Headers[id]);
    const size_t start = m_Headers[id].first * UNIT;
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

    const size_t offset = reinterpret_cast<uintptr_t>(address) - reinterpret_cast<uintptr_t>(m_pBase);
    const size_t unit = offset / UNIT;
    const Id id = offset % UNIT == 0 && unit < m_nUnits ? m_pEdges[unit] : Id{0};
    if (id == 0 || !m_Headers[id].used || m_Headers[id].first != unit)
        FatalStop("Unable to locate the memory block\n");

    Header& block = m_Headers[id];
    block.used = false;
    ASAN_POISON_MEMORY_REGION(address, block.units * UNIT);

    if (block.first > 0)
    {
        const Id before = m_pEdges[block.first - 1];
        if (!m_Headers[before].used)
        {
            RemoveFree(before);
            block.first = m_Headers[before].first;
            block.units += m_Headers[before].units;
            ReturnHeader(before);
        }
    }
    if (block.first + block.units < m_nUnits)
    {
        const Id after = m_pEdges[block.first + block.units];
        if (!m_Headers[after].used)
        {
            RemoveFree(after);
            block.units += m_Headers[after].units;
            ReturnHeader(after);
        }
    }
    MarkEdges(id);
    AddFree(id);
}

void MemoryArena::MarkEdges(Id id)
{
    const Header& header = m_Headers[id];
    m_pEdges[header.first] = id;
    m_pEdges[header.first + header.units - 1] = id;
}

void MemoryArena::ReturnHeader(Id id)
{
    m_Headers[id] = {};
    m_Headers[id].lower = m_nSpare;
    m_nSpare = id;
}

size_t MemoryArena::BinOf(uint32_t units)
{
    if (units < 64)
        return units;
    const auto shift = static_cast<uint32_t>(std::bit_width(units)) - 6; // leaves 32 to 63
    return 64 + (shift - 1) * 32 + (units >> shift) - 32;
}

bool MemoryArena::Before(Id a, Id b) const
{
    const Header& x = m_Headers[a];
    const Header& y = m_Headers[b];
    return x.units != y.units ? x.units < y.units : x.first < y.first;
}

// Heap order of a treap: any fixed, well scattered number for each header.
static uint32_t Priority(uint16_t id)
{
    return id * 0x9E3779B1u;
}

void MemoryArena::AddFree(Id id)
{
    const size_t bin = BinOf(m_Headers[id].units);
    m_FilledBins[bin / 64] |= uint64_t{1} << (bin % 64);

    Id* link = &m_Bins[bin];
    while (*link != 0 && Priority(*link) > Priority(id))
        link = Before(id, *link) ? &m_Headers[*link].lower : &m_Headers[*link].higher;

    // What lay here is parted into the new node's two sides.
    Id below = *link;
    *link = id;
    Id* lower = &m_Headers[id].lower;
    Id* higher = &m_Headers[id].higher;
    while (below != 0)
    {
        if (Before(below, id))
        {
            *lower = below;
            lower = &m_Headers[below].higher;
            below = *lower;
        }
        else
        {
            *higher = below;
            higher = &m_Headers[below].lower;
            below = *higher;
        }
    }
    *lower = 0;
    *higher = 0;
}

void MemoryArena::RemoveFree(Id id)
{
    const size_t bin = BinOf(m_Headers[id].units);
    Id* link = &m_Bins[bin];
    while (*link != id)
        link = Before(id, *link) ? &m_Headers[*link].lower : &m_Headers[*link].higher;

    Id lower = m_Headers[id].lower;
    Id higher = m_Headers[id].higher;
    while (lower != 0 && higher != 0)
    {
        if (Priority(lower) > Priority(higher))
        {
            *link = lower;
            link = &m_Headers[lower].higher;
            lower = *link;
        }
        else
        {
            *link = higher;
            link = &m_Headers[higher].lower;
            higher = *link;
        }
    }
    *link = lower != 0 ? lower : higher;
    if (m_Bins[bin] == 0)
        m_FilledBins[bin / 64] &= ~(uint64_t{1} << (bin % 64));
}

MemoryArena::Id MemoryArena::FindFree(uint32_t units) const
{
    size_t bin = BinOf(units);
    Id best = 0;
    for (Id id = m_Bins[bin]; id != 0;)
    {
        if (m_Headers[id].units >= units)
        {
            best = id;
            id = m_Headers[id].lower;
        }
        else
        {
            id = m_Headers[id].higher;
        }
    }
    if (best != 0)
        return best;

    bin++;
    for (size_t word = bin / 64; word < m_FilledBins.size(); word++)
    {
        const uint64_t filled =
            word == bin / 64 ? m_FilledBins[word] >> (bin % 64) << (bin % 64) : m_FilledBins[word];
        if (filled == 0)
            continue;
        best = m_Bins[word * 64 + static_cast<size_t>(std::countr_zero(filled))];
        while (m_Headers[best].lower != 0)
            best = m_Headers[best].lower;
        return best;
    }
    return 0;
}
