/*
 * Turns a city's seed and two settings into ten characters and back. The second is a check digit,
 * the sum of the seed's hexadecimal digits modulo 16, and the first hides the settings by XOR with
 * it.
 */
#include "campaign/CampaignCode.h"

#include "services/LetterCase.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <span>

namespace
{

constexpr uint32_t DigitSum(uint32_t number)
{
    uint32_t sum = 0;
    for (; number != 0; number >>= 4)
        sum += number & 15;
    return sum & 15;
}

// Letters beyond F count on: a city can also be named by a word, if its digits happen to add up.
int DigitOf(char letter)
{
    return letter - (letter >= 'A' ? 'A' - 10 : '0');
}

} // namespace

std::string WriteCampaignCode(const CampaignCode& code)
{
    const uint32_t check = DigitSum(code.citySeed);
    // At most 2 * 4 + 2 = 10, so it fits one digit. Seed 0x12 with difficulty 1 and length 2 has
    // check 3 and settings 6, and gives 5300000012.
    const auto settings = static_cast<uint32_t>(code.difficulty * 4 + code.length);
    char text[11];
    std::snprintf(text, sizeof text, "%X%X%08X", check ^ settings, check, code.citySeed);
    return text;
}

std::optional<CampaignCode> ReadCampaignCode(std::string_view text)
{
    constexpr size_t LENGTH = 10;
    constexpr int CHOICES = 3;

    if (text.size() != LENGTH)
        return {};
    std::array<int, LENGTH> digits;
    std::ranges::transform(InCapitals(text), digits.begin(), DigitOf);
    uint32_t seed = 0;
    int sum = 0;
    for (const int digit : std::span(digits).subspan(2))
    {
        seed = seed << 4 | static_cast<uint32_t>(digit);
        sum += digit;
    }
    const int settings = digits[0] ^ digits[1];
    const int difficulty = settings >> 2 & 3;
    const int length = settings & 3;
    // Only the low four bits are compared, as a letter beyond F counts more than 15. Two bits can
    // also hold 3, which is no choice.
    if (((digits[1] ^ sum) & 15) != 0 || difficulty >= CHOICES || length >= CHOICES)
        return {};
    return CampaignCode{seed, difficulty, length};
}
