/*
 * Packs floating-point stereo into an IMA ADPCM wave file, header first and then blocks of equal
 * size. Each block starts with one plain sample for each side, and everything after it is a 4-bit
 * step from the value before. A Channel for each side plays the decoder's part while packing: it
 * works out what the player will have reached, and the next step is measured from there. Samples
 * therefore have to go through Pack in playing order, one by one.
 */
#include "PackedWave.h"

#include "services/ByteWriter.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>

namespace
{

constexpr size_t CHANNELS = 2;
constexpr size_t BLOCK_SIZE = 1024;
constexpr size_t BLOCK_FRAMES = PACKED_FRAMES;
// Of 1024 bytes 8 go to the two channel headers. The other 1016 hold two samples each, which makes
// 1016 stereo frames, and the header's own makes 1017.
static_assert(BLOCK_FRAMES == BLOCK_SIZE - 4 * CHANNELS + 1); // the first lies in the block's header

// The format fixes this table. The decoder has the same one, so no number may change.
constexpr std::array STEPS{7, 8, 9, 10, 11, 12, 13, 14, 16, 17, 19, 21, 23, 25, 28, 31, 34, 37, 41, 45, 50,
    55, 60, 66, 73, 80, 88, 97, 107, 118, 130, 143, 157, 173, 190, 209, 230, 253, 279, 307, 337, 371, 408,
    449, 494, 544, 598, 658, 724, 796, 876, 963, 1060, 1166, 1282, 1411, 1552, 1707, 1878, 2066, 2272, 2499,
    2749, 3024, 3327, 3660, 4026, 4428, 4871, 5358, 5894, 6484, 7132, 7845, 8630, 9493, 10442, 11487, 12635,
    13899, 15289, 16818, 18500, 20350, 22385, 24623, 27086, 29794, 32767};

// Keeps to what the player will hear, so that errors don't add up.
struct Channel
{
    // Returns the 4-bit code for one sample: three bits of size and the 8 for downwards. From
    // heard 0 and index 0, a sample of 20 meets steps of 7, 3 and 1, takes them all and gives code
    // 7. Heard is then 11 and index 8, so the next step is 16 and catches up faster.
    uint8_t Pack(int sample)
    {
        int step = STEPS[static_cast<size_t>(index)];
        int rest = std::abs(sample - heard);
        // The decoder adds this eighth of a step whatever the code is, so it counts here even for
        // code 0.
        int change = step >> 3;
        uint8_t code = 0;
        for (const uint8_t bit : {4, 2, 1})
        {
            if (rest >= step)
            {
                code |= bit;
                rest -= step;
                change += step;
            }
            step >>= 1;
        }
        const bool falls = sample < heard;
        heard = std::clamp(heard + (falls ? -change : change), -32768, 32767);
        // Small codes 0 to 3 make the next step one finer, 4 to 7 make it 2, 4, 6 or 8 coarser.
        // The sign must not be in code yet, or every fall would look like a big change.
        index = std::clamp(index + (code < 4 ? -1 : 2 * (code - 3)), 0, static_cast<int>(STEPS.size()) - 1);
        return falls ? code | 8 : code;
    }

    // The decoder's value after the last code, not the true sample.
    int heard = 0;
    int index = 0; // of the step
};

} // namespace

std::vector<uint8_t> ToPackedWaveFile(std::span<const float> samples)
{
    constexpr uint32_t RATE = 22050;
    const size_t frames = samples.size() / CHANNELS;
    // Rounds up: 1018 frames need two blocks. No samples give no blocks, and a file of headers
    // alone.
    const size_t blocks = (frames + BLOCK_FRAMES - 1) / BLOCK_FRAMES;
    const auto size = static_cast<uint32_t>(blocks * BLOCK_SIZE);
    ByteWriter file;
    file.Text("RIFF");
    // Counts all that follows this number: 4 for WAVE, 28 for the format chunk, 12 for fact and 8
    // for the head of data make 52.
    file.U32(52 + size);
    file.Text("WAVEfmt ");
    file.U32(20);
    // The tag of IMA ADPCM.
    file.U16(0x11);
    file.U16(CHANNELS);
    file.U32(RATE);
    // Bytes a second. Multiplying first matters with whole numbers: this gives 22201, while 1024 /
    // 1017 alone would be cut to 1.
    file.U32(RATE * BLOCK_SIZE / BLOCK_FRAMES);
    file.U16(BLOCK_SIZE);
    file.U16(4);
    // Two more bytes of format follow: the frames in a block.
    file.U16(2);
    file.U16(BLOCK_FRAMES);
    file.Text("fact");
    file.U32(4);
    // The true length, without the silence at the end.
    file.U32(static_cast<uint32_t>(frames));
    file.Text("data");
    file.U32(size);

    // The last block is filled up with silence.
    const auto sample = [&](size_t frame, size_t channel)
    {
        const size_t i = frame * CHANNELS + channel;
        // Clamped before scaling, so that too loud a sample is cut off and doesn't wrap round to
        // the other sign.
        return i < samples.size() ? static_cast<int>(std::lrintf(std::clamp(samples[i], -1.0f, 1.0f) * 32767))
                                  : 0;
    };
    // Lives outside the loop, so that index goes on from block to block and the step still suits
    // the music.
    std::array<Channel, CHANNELS> channels;
    for (size_t first = 0; first < frames; first += BLOCK_FRAMES)
    {
        for (size_t i = 0; i < CHANNELS; i++)
        {
            // Stored whole, so each block starts without any error from the one before.
            channels[i].heard = sample(first, i);
            file.I16(static_cast<int16_t>(channels[i].heard));
            file.U8(static_cast<uint8_t>(channels[i].index));
            file.U8(0);
        }
        // Eight samples of one side, eight of the other.
        for (size_t frame = first + 1; frame < first + BLOCK_FRAMES; frame += 8)
            for (size_t i = 0; i < CHANNELS; i++)
                for (size_t pair = 0; pair < 8; pair += 2)
                {
                    // The earlier sample goes into the low half of the byte. Pack changes its
                    // channel, so these two calls must stay in this order.
                    const uint8_t low = channels[i].Pack(sample(frame + pair, i));
                    file.U8(static_cast<uint8_t>(low | channels[i].Pack(sample(frame + pair + 1, i)) << 4));
                }
    }
    return file.TakeData();
}
