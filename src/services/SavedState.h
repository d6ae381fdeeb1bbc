#pragma once

#include "services/ByteReader.h"
#include "services/ByteWriter.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// Each block of a saved mission begins with its name and a zero.
inline void WriteTag(ByteWriter& out, std::string_view tag)
{
    out.Text(tag);
    out.U8(0);
}
inline bool ReadTag(ByteReader& in, std::string_view tag)
{
    const auto isSame = [](uint8_t a, char b) { return a == static_cast<uint8_t>(b); };
    return std::ranges::equal(in.Take(tag.size()), tag, isSame) && in.U8() == 0 && in.Ok();
}

// The state of a running mission as bytes. One list of values serves both ways: a function template passes
// them to one of these two, the writer getting const ones. Structs of numbers go whole, with their size, so
// that none of their fields can be forgotten.

template <class T>
constexpr bool IsStructOfNumbers = std::is_class_v<T>&& std::is_trivially_copyable_v<T> &&
                                   alignof(T) == sizeof(uint32_t);
template <class T> using WordsOf = std::array<uint32_t, sizeof(T) / sizeof(uint32_t)>;

struct StateWriter
{
    ByteWriter& out;
    template <class... Values> void operator()(const Values&... values) const { (Pass(values), ...); }

private:
    template <class T> void Pass(const T& value) const
    {
        if constexpr (std::is_same_v<T, float>)
            out.F32(value);
        else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>)
            out.U32(static_cast<uint32_t>(value));
        else
        {
            static_assert(IsStructOfNumbers<T>);
            out.U32(sizeof(T));
            for (const uint32_t word : std::bit_cast<WordsOf<T>>(value))
                out.U32(word);
        }
    }
    template <class T, size_t SIZE> void Pass(const std::array<T, SIZE>& values) const
    {
        for (const T& value : values)
            Pass(value);
    }
    template <class T> void Pass(const std::vector<T>& values) const
    {
        out.U32(static_cast<uint32_t>(values.size()));
        for (const T& value : values)
            Pass(value);
    }
    void Pass(const std::string& text) const
    {
        out.U32(static_cast<uint32_t>(text.size()));
        out.Text(text);
    }
};

// Bytes of another version of the game, or damaged ones, leave the ByteReader not Ok.
struct StateReader
{
    ByteReader& in;
    template <class... Values> void operator()(Values&... values) const { (Pass(values), ...); }

private:
    static constexpr uint32_t MOST_VALUES = 4096; // of a list

    void Refuse() const { in.Seek(in.Size() + 1); }
    template <class T> void Pass(T& value) const
    {
        if constexpr (std::is_same_v<T, float>)
            value = in.F32();
        else if constexpr (std::is_same_v<T, bool>)
            value = in.U32() != 0;
        else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>)
            value = static_cast<T>(in.U32());
        else
        {
            static_assert(IsStructOfNumbers<T>);
            if (in.U32() != sizeof(T))
                return Refuse();
            WordsOf<T> words;
            for (uint32_t& word : words)
                word = in.U32();
            value = std::bit_cast<T>(words);
        }
    }
    template <class T, size_t SIZE> void Pass(std::array<T, SIZE>& values) const
    {
        for (T& value : values)
            Pass(value);
    }
    template <class T> void Pass(std::vector<T>& values) const
    {
        const uint32_t count = in.U32();
        if (count > MOST_VALUES)
            return Refuse();
        values.resize(count);
        for (T& value : values)
            Pass(value);
    }
    void Pass(std::string& text) const
    {
        const uint32_t size = in.U32();
        const auto bytes = in.Take(size);
        text.assign(bytes.begin(), bytes.end());
    }
};
