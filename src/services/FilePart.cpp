/*
 * Measures an open file and reads a byte range from it; both move the stream's position.
 */
#include "services/FilePart.h"

size_t FileLength(std::FILE* file)
{
    if (std::fseek(file, 0, SEEK_END) != 0)
        return 0;
    const long length = std::ftell(file);
    return length > 0 ? static_cast<size_t>(length) : 0;
}

std::optional<std::vector<uint8_t>> ReadFilePart(std::FILE* file, uint64_t offset, uint64_t size)
{
    const uint64_t length = FileLength(file);
    // Testing the offset first keeps length - offset from wrapping; an empty part at the very end
    // passes.
    if (offset > length || size > length - offset ||
        std::fseek(file, static_cast<long>(offset), SEEK_SET) != 0)
        return std::nullopt;
    std::vector<uint8_t> bytes(size);
    if (std::fread(bytes.data(), 1, bytes.size(), file) != bytes.size())
        return std::nullopt;
    return bytes;
}
