/*
 * Converts text from Windows-1252 to UTF-8 and single characters back. Both ways share one table,
 * which ToUtf8 reads by index and FromUtf8Character searches for the index.
 */
#include "platform/Internal.h"

#include <algorithm>
#include <iterator>

namespace Platform
{
namespace
{

// The characters 128 to 159 of Windows-1252; all others are numbered alike in Unicode. 0 is unused.
constexpr uint16_t UPPER_CONTROLS[32] = {0x20AC, 0, 0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021, 0x02C6,
    0x2030, 0x0160, 0x2039, 0x0152, 0, 0x017D, 0, 0, 0x2018, 0x2019, 0x201C, 0x201D, 0x2022, 0x2013, 0x2014,
    0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0, 0x017E, 0x0178};

} // namespace

std::string ToUtf8(std::string_view text)
{
    std::string utf8;
    for (const char c : text)
    {
        uint32_t code = static_cast<uint8_t>(c);
        // The unused places become a question mark. The euro sign, 0x80, becomes 0x20AC and then
        // the three bytes E2 82 AC.
        if (code >= 128 && code < 160)
            code = UPPER_CONTROLS[code - 128] ? UPPER_CONTROLS[code - 128] : '?';
        if (code < 0x80)
            utf8 += static_cast<char>(code);
        else if (code < 0x800)
            utf8 += {static_cast<char>(0xC0 | code >> 6), static_cast<char>(0x80 | (code & 0x3F))};
        else
            utf8 += {static_cast<char>(0xE0 | code >> 12), static_cast<char>(0x80 | (code >> 6 & 0x3F)),
                static_cast<char>(0x80 | (code & 0x3F))};
    }
    return utf8;
}

std::optional<uint8_t> FromUtf8Character(std::string_view text)
{
    if (text.empty())
        return std::nullopt;
    const uint8_t first = static_cast<uint8_t>(text[0]);
    // The first byte's leading bits tell the length. Any other first byte gives 0, which never
    // equals the size here, so the comparison below also turns away broken starts and text of
    // several characters.
    const size_t length = first < 0x80 ? 1 : first >> 5 == 6 ? 2 : first >> 4 == 14 ? 3 : 0;
    if (text.size() != length)
        return std::nullopt;

    // Drops the length bits: 0x1F remains for two bytes, 0x0F for three.
    uint32_t code = length == 1 ? first : first & (0xFFu >> (length + 1));
    for (size_t i = 1; i < length; ++i)
        code = code << 6 | (static_cast<uint8_t>(text[i]) & 0x3F);

    if ((code >= 32 && code < 127) || (code >= 160 && code < 256))
        return static_cast<uint8_t>(code);
    const uint16_t* found = std::ranges::find(UPPER_CONTROLS, code);
    // Zero has to be excluded by hand, as the search would find it in an unused place.
    if (code == 0 || found == std::end(UPPER_CONTROLS))
        return std::nullopt;
    return static_cast<uint8_t>(128 + (found - UPPER_CONTROLS));
}

} // namespace Platform
