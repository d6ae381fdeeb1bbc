#pragma once

#include "platform/Pages.h"

#include <array>
#include <cstddef>
#include <cstdint>
#include <vector>

// The allocator behind Memory.h: best fit, the lowest address among equals, a block cut from the front of a
// larger one, and freed blocks merged with free neighbours. The number of blocks, free ones included, is
// limited by the number of headers.
class MemoryArena
{
public:
    static constexpr size_t UNIT = 16; // every block starts and ends at a multiple
    static constexpr int MAX_HEADERS = 65535;

    MemoryArena() = default;
    ~MemoryArena();
    MemoryArena(const MemoryArena&) = delete;
    MemoryArena& operator=(const MemoryArena&) = delete;

    bool Init(size_t size, int headers);
    void* Alloc(size_t size);
    void Free(void* address);

private:
    using Id = uint16_t; // of a header; 0 is none

    struct Header
    {
        uint32_t first = 0; // in units from the arena's start
        uint32_t units = 0;
        Id before = 0; // neighbours in the arena
        Id after = 0;  // of a spare header: the next spare one
        bool used = false;
    };

    // Free blocks lie in bins by size, small sizes in a bin of their own. A key is size and place in one
    // number, so that the order of keys is the order of preference; each bin ends with its smallest key.
    using Key = uint64_t;
    static constexpr size_t BINS = 64 + 26 * 32;
    static size_t BinOf(uint32_t units);
    static Key KeyOf(const Header& header) { return Key{header.units} << 32 | header.first; }
    void AddFree(Id id);
    void RemoveFree(Id id);
    Key RemoveKey(size_t bin, size_t place);
    Id TakeFree(uint32_t units); // 0 when no block is large enough

    void ReturnHeader(Id id);
    uint8_t* AddressOf(const Header& header) const { return m_pBase + header.first * UNIT; }

    void Touch(size_t end);

    Platform::Pages m_Region;
    uint8_t* m_pBase = nullptr;
    // The header of a block stands at its first unit. What other units hold is out of date.
    Platform::Pages m_IdPages;
    Id* m_pIds = nullptr;
    uint32_t m_nUnits = 0;
    size_t m_nTouched = 0; // bytes from here on were never handed out and are still zero
    std::vector<Header> m_Headers;
    Id m_nSpare = 0;
    std::array<std::vector<Key>, BINS> m_Bins;
    std::array<uint64_t, (BINS + 63) / 64> m_FilledBins{};
};
