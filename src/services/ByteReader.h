#pragma once

#include <cstdint>
#include <cstring>
#include <span>
#include <string>
#include <type_traits>

// Little-endian numbers out of bytes that came from outside. Reading past the end gives zeros and clears Ok
// for good, so a loader can read a whole record and ask once.
class ByteReader
{
public:
    explicit ByteReader(std::span<const uint8_t> bytes) : m_Bytes(bytes) {}

    bool Ok() const { return m_bOk; }
    size_t Position() const { return m_nPosition; }
    size_t Size() const { return m_Bytes.size(); }
    size_t Left() const { return m_Bytes.size() - m_nPosition; }

    void Seek(size_t position)
    {
        if (position > m_Bytes.size())
            m_bOk = false;
        else
            m_nPosition = position;
    }
    void Skip(size_t count) { Take(count); }

    uint8_t U8() { return Number<uint8_t>(); }
    uint16_t U16() { return Number<uint16_t>(); }
    uint32_t U32() { return Number<uint32_t>(); }
    uint64_t U64() { return Number<uint64_t>(); }
    int16_t I16() { return static_cast<int16_t>(U16()); }
    int32_t I32() { return static_cast<int32_t>(U32()); }
    float F32()
    {
        const uint32_t bits = U32();
        float value = 0;
        std::memcpy(&value, &bits, sizeof value);
        return value;
    }

    // The next bytes, or an empty span when fewer are left.
    std::span<const uint8_t> Take(size_t count)
    {
        if (!m_bOk || count > Left())
        {
            m_bOk = false;
            return {};
        }
        const auto bytes = m_Bytes.subspan(m_nPosition, count);
        m_nPosition += count;
        return bytes;
    }

    // A text field of fixed size; it ends at its first NUL or at the field's end.
    std::string Text(size_t size)
    {
        const auto bytes = Take(size);
        std::string text;
        for (const uint8_t byte : bytes)
        {
            if (byte == 0)
                break;
            text.push_back(static_cast<char>(byte));
        }
        return text;
    }

private:
    template <class T> T Number()
    {
        const auto bytes = Take(sizeof(T));
        T value = 0;
        for (size_t i = 0; i < bytes.size(); i++)
            value = static_cast<T>(value | static_cast<T>(static_cast<T>(bytes[i]) << (8 * i)));
        return value;
    }

    std::span<const uint8_t> m_Bytes;
    size_t m_nPosition = 0;
    bool m_bOk = true;
};
