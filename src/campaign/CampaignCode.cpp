#include "campaign/CampaignCode.h"

#include <charconv>
#include <cstdio>

namespace
{

constexpr uint32_t DigitSum(uint32_t number)
{
    uint32_t sum = 0;
    for (; number != 0; number >>= 4)
        sum += number & 15;
    return sum & 15;
}

} // namespace

std::string WriteCampaignCode(const CampaignCode& code)
{
    const uint32_t check = DigitSum(code.citySeed);
    const auto settings = static_cast<uint32_t>(code.difficulty * 4 + code.length);
    char text[11];
    std::snprintf(text, sizeof text, "%X%X%08X", check ^ settings, check, code.citySeed);
    return text;
}

std::optional<CampaignCode> ReadCampaignCode(std::string_view text)
{
    constexpr size_t LENGTH = 10;
    constexpr int32_t CHOICES = 3;

    uint64_t number = 0;
    const char* const end = text.data() + text.size();
    if (text.size() != LENGTH || std::from_chars(text.data(), end, number, 16).ptr != end)
        return {};
    const auto seed = static_cast<uint32_t>(number);
    const uint32_t check = number >> 32 & 15;
    const auto settings = static_cast<int32_t>(number >> 36 ^ check);
    if (check != DigitSum(seed) || settings / 4 >= CHOICES || settings % 4 >= CHOICES)
        return {};
    return CampaignCode{seed, settings / 4, settings % 4};
}
