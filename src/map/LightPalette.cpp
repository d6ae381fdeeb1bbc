/*
 * Gives equal lights the same index, found through a hash table with linear probing, and stores
 * the palette as a block of fixed size. The list and the hash must change together, since the hash
 * holds positions in the list.
 */
#include "map/LightPalette.h"

#include <algorithm>
#include <array>
#include <cstring>

// Twice the palette's size, so a free place is there to end each search.
constexpr size_t PLACES = 2 * LightPalette::SIZE;
constexpr uint8_t FREE_ENTRY = 0x20;

// All nine factors in one number: they take half a byte each, which leaves room for the ninth.
static uint64_t KeyOf(const LightFactors& light)
{
    uint64_t key = 0;
    std::memcpy(&key, light.data(), sizeof key);
    // The ninth goes into the unused high half of the lowest byte. A factor above 15 would run
    // into its neighbour.
    return key | uint64_t{light[8]} << 4;
}

LightPalette::LightPalette() : m_hash(PLACES) {}

void LightPalette::Clear()
{
    m_lights.clear();
    std::ranges::fill(m_hash, uint16_t{0});
}

uint16_t LightPalette::FindOrAddLight(const LightFactors& light)
{
    const uint64_t key = KeyOf(light);
    // The shift keeps 15 bits, places 0 to 32767, and so depends on PLACES.
    for (size_t place = key * 0x9E3779B97F4A7C15 >> 49;; place = (place + 1) % PLACES)
    {
        const uint16_t index = m_hash[place];
        if (index != 0 && KeyOf(m_lights[index - 1]) != key)
            continue;
        // At a free place with the palette full, index is 0.
        if (index != 0 || m_lights.size() == SIZE)
            return index;
        m_lights.push_back(light);
        return m_hash[place] = static_cast<uint16_t>(m_lights.size());
    }
}

void LightPalette::Write(ByteWriter& file) const
{
    for (const LightFactors& light : m_lights)
    {
        // Factors 3 and 8 become 0x83.
        for (int i = 0; i < 8; i += 2)
            file.U8(static_cast<uint8_t>(light[i] | light[i + 1] << 4));
        file.U8(light[8]);
    }
    for (size_t i = m_lights.size(); i < SIZE; i++)
    {
        file.Fill(4);
        file.U8(FREE_ENTRY);
    }
}

void LightPalette::Read(ByteReader& file)
{
    Clear();
    // Taken as a whole, so that file stands behind the palette even when the loop ends early.
    ByteReader entries(file.Take(STORED_SIZE));
    for (int entry = 0; entry < SIZE; entry++)
    {
        std::array<uint8_t, 5> bytes{};
        for (uint8_t& byte : bytes)
            byte = entries.U8();
        if (!entries.Ok() || bytes[4] & FREE_ENTRY)
            return;
        LightFactors light{};
        for (int i = 0; i < 9; i++)
            light[i] = bytes[i / 2] >> i % 2 * 4 & 15;
        // Strips name entries by place, so a light that a damaged file holds twice must keep both places.
        FindOrAddLight(light);
        if (Count() == entry)
            m_lights.push_back(light);
    }
}
