#pragma once

#include <cstdint>
#include <vector>

#include "display/blit/BlitterTable.h"
#include "services/ByteReader.h"
#include "services/ByteWriter.h"

// The light that changes nothing.
constexpr LightFactors UNCHANGED_LIGHT{8, 8, 8, 8, 8, 8, 8, 8, 8};

// The distinct lights of a zone. Strips name them by their index, counted from 1; 0 is no light.
class LightPalette
{
public:
    static constexpr int SIZE = 16384;
    static constexpr int STORED_SIZE = SIZE * 5;

    LightPalette();

    void Clear();
    // 0 when the palette is full.
    uint16_t FindOrAddLight(const LightFactors& light);
    const LightFactors& Get(uint16_t index) const { return m_lights[index - 1]; }
    int Count() const { return static_cast<int>(m_lights.size()); }

    // As zones keep it in their state files. Reading takes the part up to the first free entry.
    void Write(ByteWriter& file) const;
    void Read(ByteReader& file);

private:
    std::vector<LightFactors> m_lights;
    std::vector<uint16_t> m_hash; // indices, 0 for a free place
};
