/*
 * Appends each value to one growing vector, lowest byte first, without padding or type marks, so a
 * reader has to take the fields in the same order and widths. The finished bytes are looked at
 * with Data or moved out with TakeData.
 */
#pragma once

#include <cstdint>
#include <cstring>
#include <span>
#include <string_view>
#include <vector>

// Little-endian records for files and messages, field by field.
class ByteWriter
{
public:
    void U8(uint8_t value) { m_Bytes.push_back(value); }
    void U16(uint16_t value) { Number(value, 2); }
    void U32(uint32_t value) { Number(value, 4); }
    void U64(uint64_t value) { Number(value, 8); }
    void I16(int16_t value) { U16(static_cast<uint16_t>(value)); }
    void I32(int32_t value) { U32(static_cast<uint32_t>(value)); }
    void F32(float value)
    {
        uint32_t bits = 0;
        // Copies the bit pattern, so the value is kept exactly.
        std::memcpy(&bits, &value, sizeof bits);
        U32(bits);
    }
    void Bytes(std::span<const uint8_t> bytes) { m_Bytes.insert(m_Bytes.end(), bytes.begin(), bytes.end()); }
    void SizedBytes(std::span<const uint8_t> bytes)
    {
        U32(static_cast<uint32_t>(bytes.size()));
        Bytes(bytes);
    }
    void Fill(size_t count, uint8_t value = 0) { m_Bytes.insert(m_Bytes.end(), count, value); }
    void Text(std::string_view text) { m_Bytes.insert(m_Bytes.end(), text.begin(), text.end()); }
    // A field of fixed size, cut if need be, always closed by a NUL and filled with zeros.
    void Text(std::string_view text, size_t size)
    {
        // The size must be at least 1. In a field of 8, "ABC" gets five zeros, and twelve letters
        // are cut to seven and a NUL.
        const auto kept = text.substr(0, size - 1);
        Text(kept);
        Fill(size - kept.size());
    }

    size_t Size() const { return m_Bytes.size(); }
    void PatchU32(size_t position, uint32_t value)
    {
        // Overwrites bytes that must already be there; position + 4 may not exceed Size.
        for (int i = 0; i < 4; i++)
            m_Bytes[position + i] = static_cast<uint8_t>(value >> (8 * i));
    }
    const std::vector<uint8_t>& Data() const { return m_Bytes; }
    std::vector<uint8_t> TakeData() { return std::move(m_Bytes); }

private:
    void Number(uint64_t value, int size)
    {
        // As two bytes, 0x1234 is stored as 34 12.
        for (int i = 0; i < size; i++)
            m_Bytes.push_back(static_cast<uint8_t>(value >> (8 * i)));
    }

    std::vector<uint8_t> m_Bytes;
};
