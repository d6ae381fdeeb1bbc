#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// What another campaign needs to begin in the same city, as ten letters and digits that a player can pass on.
struct CampaignCode
{
    bool operator==(const CampaignCode&) const = default;

    uint32_t citySeed = 0;
    int32_t difficulty = 0; // 0 to 2
    int32_t length = 0;     // 0 to 2
};

std::string WriteCampaignCode(const CampaignCode& code);
// In capital or small letters. Nothing for a text that no campaign has shown.
std::optional<CampaignCode> ReadCampaignCode(std::string_view text);
