#pragma once

#include <algorithm>
#include <cstdint>
#include <random>
#include <span>
#include <vector>

// Damages a copy of a valid file in one to four places: flipped bits, strange bytes, extreme numbers,
// missing, doubled and moved parts, an early end.
inline std::vector<uint8_t> Mutate(std::vector<uint8_t> bytes, std::mt19937& random)
{
    static constexpr uint32_t EXTREMES[] = {0, 1, 0x7F, 0x80, 0xFF, 0x7FFF, 0x8000, 0xFFFF, 0x10000,
        0x7FFFFFFF, 0x80000000, 0xFFFFFFFE, 0xFFFFFFFF};
    const auto upTo = [&](size_t limit) { return static_cast<size_t>(random()) % (limit + 1); };

    for (size_t change = 1 + upTo(3); change > 0 && !bytes.empty(); change--)
    {
        // Headers and directories decide most, so every other change is made near the start.
        const size_t place = upTo((upTo(1) == 0 ? bytes.size() : std::min<size_t>(bytes.size(), 64)) - 1);
        const size_t length = std::min(bytes.size() - place, 1 + upTo(upTo(7) == 0 ? bytes.size() : 16));
        const auto part = bytes.begin() + static_cast<std::ptrdiff_t>(place);
        const auto partEnd = part + static_cast<std::ptrdiff_t>(length);
        switch (upTo(7))
        {
        case 0:
        case 1:
            *part = static_cast<uint8_t>(*part ^ 1u << upTo(7));
            break;
        case 2:
            *part = static_cast<uint8_t>(random());
            break;
        case 3:
        case 4:
        {
            const uint32_t number = EXTREMES[upTo(std::size(EXTREMES) - 1)];
            const size_t width = size_t{1} << upTo(2);
            for (size_t i = 0; i < width && place + i < bytes.size(); i++)
                bytes[place + i] = static_cast<uint8_t>(number >> (8 * i));
            break;
        }
        case 5:
            bytes.erase(part, partEnd);
            break;
        case 6:
        {
            const std::vector<uint8_t> copy(part, partEnd);
            const auto target = bytes.begin() + static_cast<std::ptrdiff_t>(upTo(bytes.size()));
            bytes.insert(target, copy.begin(), copy.end());
            break;
        }
        default:
            bytes.resize(place);
        }
    }
    return bytes;
}

// Hands damaged copies of a valid file to a reader, the same ones in every run. The reader only has to
// return: the sanitizers judge how it got there.
template <class Reader> void FuzzReader(std::span<const uint8_t> valid, int rounds, Reader read)
{
    std::mt19937 random(1);
    for (int i = 0; i < rounds; i++)
        read(Mutate({valid.begin(), valid.end()}, random));
}
