/*
 * Turns the bytes of a RIFF wave file into 16-bit samples. Both readers let FindChunks pick out
 * the format and data chunks. ReadWave then goes by the format chunk, while ReadWaveAsEffect
 * ignores it and takes the data as 16-bit samples whatever the file says.
 */
#include "devices/WaveFile.h"

#include "services/ByteReader.h"

#include <algorithm>

namespace
{

// The first letter goes into the lowest byte, as in a little-endian read: "RIFF" gives 0x46464952.
constexpr uint32_t ChunkId(const char (&id)[5])
{
    uint32_t value = 0;
    for (int i = 3; i >= 0; i--)
        value = value << 8 | static_cast<uint8_t>(id[i]);
    return value;
}

// Both are views into the file's bytes, so the file must outlive them. A chunk that was not found
// stays empty.
struct WaveChunks
{
    std::span<const uint8_t> format;
    std::span<const uint8_t> data;
};

WaveChunks FindChunks(std::span<const uint8_t> file)
{
    WaveChunks chunks;
    ByteReader reader(file);
    if (reader.U32() != ChunkId("RIFF"))
        return chunks;
    reader.U32();
    if (reader.U32() != ChunkId("WAVE"))
        return chunks;
    while (reader.Left() >= 8)
    {
        const uint32_t id = reader.U32();
        const uint32_t size = reader.U32();
        // A file that was cut short still gives what it has.
        const auto bytes = reader.Take(std::min<size_t>(size, reader.Left()));
        if (id == ChunkId("fmt ") && chunks.format.empty())
            chunks.format = bytes;
        else if (id == ChunkId("data") && chunks.data.empty())
            chunks.data = bytes;
        // Chunks are padded to an even length that their size does not count. Without this step
        // the next id would be read one byte early.
        if (size % 2 != 0 && reader.Left() > 0)
            reader.Skip(1);
    }
    return chunks;
}

std::vector<int16_t> Samples16(std::span<const uint8_t> bytes)
{
    // An odd last byte is dropped.
    std::vector<int16_t> samples(bytes.size() / 2);
    ByteReader reader(bytes);
    for (int16_t& sample : samples)
        sample = reader.I16();
    return samples;
}

} // namespace

std::optional<SoundData> ReadWaveAsEffect(std::span<const uint8_t> file)
{
    SoundData sound;
    sound.samples = Samples16(FindChunks(file).data);
    if (sound.samples.empty())
        return std::nullopt;
    return sound;
}

std::optional<SoundData> ReadWave(std::span<const uint8_t> file)
{
    constexpr uint16_t PCM = 1;

    const WaveChunks chunks = FindChunks(file);
    ByteReader format(chunks.format);
    const uint16_t kind = format.U16();
    const uint16_t channels = format.U16();
    const uint32_t rate = format.U32();
    // Bytes per second and bytes per frame, which follow from the other fields.
    format.Skip(6);
    const uint16_t bits = format.U16();
    if (!format.Ok() || kind != PCM || channels < 1 || channels > 2 || rate == 0 || (bits != 8 && bits != 16))
        return std::nullopt;

    SoundData sound;
    sound.channels = channels;
    sound.rate = rate;
    // 8-bit samples are unsigned around 128: 0 becomes -32768, 128 becomes 0 and 255 becomes
    // 32512.
    if (bits == 16)
        sound.samples = Samples16(chunks.data);
    else
        for (const uint8_t byte : chunks.data)
            sound.samples.push_back(static_cast<int16_t>((byte - 128) * 256));
    if (sound.Frames() == 0)
        return std::nullopt;
    return sound;
}
