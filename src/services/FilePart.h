#pragma once

#include <cstdint>
#include <cstdio>
#include <optional>
#include <vector>

size_t FileLength(std::FILE* file);
// Nothing when the part does not lie within the file: sizes out of a file are believed only after this test.
std::optional<std::vector<uint8_t>> ReadFilePart(std::FILE* file, uint64_t offset, uint64_t size);
