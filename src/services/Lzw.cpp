/*
 * Packs and unpacks bytes with a string table that both sides build alike, so the table itself is
 * never stored. The encoder looks up ever longer strings in StringTable and sends the code of the
 * longest known one through BitWriter. The decoder reads codes through BitReader and keeps each
 * string as a place in its own output. It adds a string one code later than the encoder does, so
 * width changes and restarts are sent as codes and not worked out from the count.
 */
#include "services/Lzw.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <memory>

static constexpr uint32_t CODE_END = 259;
static constexpr uint32_t CODE_WIDEN = 260;
static constexpr uint32_t CODE_RESTART = 261;
static constexpr uint32_t FIRST_FREE_CODE = 262;
static constexpr uint32_t LAST_CODE = 32767;
static constexpr uint32_t FIRST_WIDTH = 9;
static constexpr uint32_t LAST_WIDTH = 15;
// Damaged data can grow a ten-thousandfold; no data file of the game comes near this.
static constexpr size_t MAX_UNPACKED = 64u << 20;
// The decoder keeps this much room behind each string, because its last copying step may
// overshoot.
static constexpr size_t COPY_STEP = 16;

namespace
{

class BitWriter
{
public:
    void Write(uint32_t value, uint32_t width)
    {
        // The value must fit the width. Bits already written stay above the count and fall out of
        // the cast: code 65 in 9 bits gives the byte 32 and leaves one bit, a 1, waiting.
        m_nBits = m_nBits << width | value;
        for (m_nCount += width; m_nCount >= 8; m_nCount -= 8)
            m_Bytes.push_back(static_cast<uint8_t>(m_nBits >> (m_nCount - 8)));
    }
    std::vector<uint8_t> Finish()
    {
        // Zeros fill up the last byte. They are fewer than 8, too few to be read as another code.
        if (m_nCount > 0)
            m_Bytes.push_back(static_cast<uint8_t>(m_nBits << (8 - m_nCount)));
        return std::move(m_Bytes);
    }

private:
    std::vector<uint8_t> m_Bytes;
    uint64_t m_nBits = 0;
    uint32_t m_nCount = 0;
};

class BitReader
{
public:
    explicit BitReader(std::span<const uint8_t> bytes) : m_Bytes(bytes) {}

    // The end code once fewer bits are left than the code needs.
    uint32_t Read(uint32_t width)
    {
        if (m_nCount < width)
            Refill();
        if (m_nCount < width)
            return CODE_END;
        m_nCount -= width;
        return static_cast<uint32_t>(m_nBits >> m_nCount) & ((1u << width) - 1);
    }

private:
    void Refill()
    {
        // Stops at 57 bits or more, since another byte would push unread bits out of the 64.
        for (; m_nCount <= 56 && m_nPosition < m_Bytes.size(); m_nCount += 8)
            m_nBits = m_nBits << 8 | m_Bytes[m_nPosition++];
    }

    std::span<const uint8_t> m_Bytes;
    size_t m_nPosition = 0;
    uint64_t m_nBits = 0;
    uint32_t m_nCount = 0;
};

// Finds the code of a string followed by one more byte, by open addressing.
class StringTable
{
public:
    struct Entry
    {
        uint16_t code = 0; // 0: free
        uint16_t prefix = 0;
        uint8_t byte = 0;
    };

    void Clear() { m_Entries.fill({}); }
    Entry& Find(uint32_t prefix, uint8_t byte)
    {
        // Both parts stay below 32768, so the index fits the table. Prefix 65 and byte 66 start at
        // 8513 with a step of 26510, and the second probe is 17026. The step is never 0, which
        // would probe one place for ever.
        uint32_t index = uint32_t{byte} << 7 ^ prefix;
        const uint32_t step = index == 0 ? 1 : SIZE - index;
        for (;;)
        {
            Entry& entry = m_Entries[index];
            if (entry.code == 0 || (entry.prefix == prefix && entry.byte == byte))
                return entry;
            index = index >= step ? index - step : index + SIZE - step;
        }
    }

private:
    static constexpr uint32_t SIZE = 35023; // a prime above the number of codes, so every probe ends
    std::array<Entry, SIZE> m_Entries{};
};

} // namespace

std::vector<uint8_t> LzwEncode(std::span<const uint8_t> bytes)
{
    BitWriter writer;
    const auto table = std::make_unique<StringTable>();
    uint32_t next = FIRST_FREE_CODE;
    uint32_t width = FIRST_WIDTH;
    // Empty input sends the end code twice; the decoder stops at the first.
    uint32_t current = bytes.empty() ? CODE_END : bytes[0];

    for (size_t i = 1; i < bytes.size(); i++)
    {
        const uint8_t byte = bytes[i];
        StringTable::Entry& entry = table->Find(current, byte);
        if (entry.code != 0)
        {
            current = entry.code;
            continue;
        }
        // The search ended at the free place where this string belongs, so it is filled without a
        // second search.
        entry = {static_cast<uint16_t>(next), static_cast<uint16_t>(current), byte};
        next++;
        writer.Write(current, width);
        current = byte;
        // Must be tested before the widening: at 32768 the width is 15, and codes of 16 bits do
        // not exist.
        if (next > LAST_CODE)
        {
            writer.Write(CODE_RESTART, width);
            table->Clear();
            next = FIRST_FREE_CODE;
            width = FIRST_WIDTH;
        }
        else if (next >= 1u << width)
        {
            // Still sent in the old width. At 512 strings need a tenth bit, and the reader learns
            // it from this code.
            writer.Write(CODE_WIDEN, width);
            width++;
        }
    }
    writer.Write(current, width);
    writer.Write(CODE_END, width);
    return writer.Finish();
}

std::optional<std::vector<uint8_t>> LzwDecode(std::span<const uint8_t> packed)
{
    // A new string is always the last one and the byte after it, and both lie side by side in the output.
    struct String
    {
        uint32_t start = 0;
        uint32_t length = 0;
    };
    std::array<String, LAST_CODE + 1> strings;

    BitReader reader(packed);
    std::vector<uint8_t> output(std::max<size_t>(packed.size() * 4, 256));
    size_t size = 0;

    String last; // empty at the start and after a restart
    uint32_t next = FIRST_FREE_CODE;
    uint32_t width = FIRST_WIDTH;
    for (;;)
    {
        const uint32_t code = reader.Read(width);
        if (code == CODE_END)
            break;
        // Straight after the start or a restart, this code and the widening one are damage: they
        // fall through to the range test below.
        if (code == CODE_RESTART && last.length > 0)
        {
            last.length = 0;
            next = FIRST_FREE_CODE;
            width = FIRST_WIDTH;
            continue;
        }
        if (code == CODE_WIDEN && last.length > 0)
        {
            if (++width > LAST_WIDTH)
                return std::nullopt;
            continue;
        }

        if (last.length > 0)
        {
            // The encoder restarts before this point, so a stream that goes on is damaged.
            if (next > LAST_CODE)
                return std::nullopt;
            // Its last byte is the first one of the string about to be written. For "AAA" the
            // codes are 65 and 262: 262 is entered here as start 0, length 2, before its second
            // byte exists.
            strings[next++] = {last.start, last.length + 1};
        }
        // Comes after the new string is entered, since the code may be that very string.
        if (code > 255 && (code < FIRST_FREE_CODE || code >= next))
            return std::nullopt;

        const uint32_t length = code > 255 ? strings[code].length : 1;
        // Growing may move the output, so the pointers below are taken only afterwards.
        if (size + length + COPY_STEP > output.size())
        {
            if (size + length > MAX_UNPACKED)
                return std::nullopt;
            output.resize(std::max(output.size() * 2, size + length + COPY_STEP));
        }
        uint8_t* const target = output.data() + size;
        if (code > 255)
        {
            const uint8_t* const source = output.data() + strings[code].start;
            // With a full step between them, each step reads only bytes that are already written.
            if (source + COPY_STEP <= target)
            {
                // Whole steps may run beyond the string: what follows is written over next.
                for (uint32_t i = 0; i < length; i += COPY_STEP)
                    std::memcpy(target + i, source + i, COPY_STEP);
            }
            else
            {
                // The newest string may end with the first byte that is written here.
                for (uint32_t i = 0; i < length; i++)
                    target[i] = source[i];
            }
        }
        else
        {
            *target = static_cast<uint8_t>(code);
        }
        // Strings are kept as offsets, which stay right when the output moves.
        last = {static_cast<uint32_t>(size), length};
        size += length;
    }
    output.resize(size);
    return output;
}
