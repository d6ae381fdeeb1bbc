/*
 * Times the unpacking of one made-up picture with the project's LZW decoder and with zlib. Packing
 * is done before the clock runs, and both rates count unpacked bytes, so they can be compared
 * directly.
 */
#include "services/Lzw.h"

#include <benchmark/benchmark.h>
#include <random>
#include <vector>
#include <zlib.h>

// Half a megabyte like the game's pictures: runs, repeated rows and some noise.
static std::vector<uint8_t> Picture()
{
    constexpr size_t WIDTH = 1024;
    std::mt19937 random(1);
    std::vector<uint8_t> bytes;
    while (bytes.size() < 512 * WIDTH)
    {
        // Three bytes in four repeat the one above. The first row has none above and is made of
        // runs alone. The last run may pass the end by up to 11 bytes.
        if (bytes.size() >= WIDTH && random() % 4 != 0)
            bytes.push_back(bytes[bytes.size() - WIDTH]);
        else
            bytes.insert(bytes.end(), 1 + random() % 12, static_cast<uint8_t>(random() % 64));
    }
    return bytes;
}

static void UnpackOurs(benchmark::State& state)
{
    const auto picture = Picture();
    const auto packed = LzwEncode(picture);
    for (auto _ : state)
        benchmark::DoNotOptimize(LzwDecode(packed));
    state.SetBytesProcessed(state.iterations() * static_cast<int64_t>(picture.size()));
}
BENCHMARK(UnpackOurs)->Name("Unpack/ours");

static void UnpackZlib(benchmark::State& state)
{
    const auto picture = Picture();
    std::vector<uint8_t> packed(compressBound(picture.size()));
    uLongf packedSize = packed.size();
    compress(packed.data(), &packedSize, picture.data(), picture.size());
    for (auto _ : state)
    {
        std::vector<uint8_t> bytes(picture.size());
        // Set anew in each round: uncompress reads the room from it and writes back the length.
        uLongf size = bytes.size();
        uncompress(bytes.data(), &size, packed.data(), packedSize);
        benchmark::DoNotOptimize(bytes);
    }
    state.SetBytesProcessed(state.iterations() * static_cast<int64_t>(picture.size()));
}
BENCHMARK(UnpackZlib)->Name("Unpack/zlib");
