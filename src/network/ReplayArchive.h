#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

// A mission that can be watched again, as one file.
struct ReplayArchive
{
    std::vector<uint8_t> savedGame; // the campaign at the launch
    std::vector<uint8_t> header;    // how the mission was launched
    std::vector<uint8_t> frames;
    std::vector<uint8_t> views;
};

std::vector<uint8_t> PackReplay(const ReplayArchive& archive);
std::optional<ReplayArchive> UnpackReplay(std::span<const uint8_t> file);
