#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

// The packing of archive entries: LZW with codes of 9 to 15 bits, most significant bit first.
std::vector<uint8_t> LzwEncode(std::span<const uint8_t> bytes);
// Nothing when the data are damaged. Data that merely end early give what they hold.
std::optional<std::vector<uint8_t>> LzwDecode(std::span<const uint8_t> packed);
