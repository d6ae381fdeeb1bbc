#pragma once

#include <array>
#include <bit>
#include <cstdint>
#include <cstring>
#include <type_traits>

// One number for the state of a turn. Two machines that play the same mission compare it to find the first
// turn on which they part ways, so only what later turns depend on may go in: no pointers, nothing of a view.
class StateHash
{
public:
    template <class... Values> void Add(const Values&... values) { (AddOne(values), ...); }
    // A struct of numbers, each as wide as the next: padding would differ from run to run.
    template <class T> void AddWhole(const T& value)
    {
        static_assert(std::is_trivially_copyable_v<T> && alignof(T) == sizeof(uint32_t));
        for (const uint32_t word : std::bit_cast<std::array<uint32_t, sizeof(T) / sizeof(uint32_t)>>(value))
            AddOne(word);
    }
    uint32_t Value() const { return static_cast<uint32_t>(m_nValue >> 32); }

private:
    template <class T> void AddOne(const T& value)
    {
        static_assert(std::is_arithmetic_v<T> || std::is_enum_v<T>);
        uint64_t bits = 0;
        if constexpr (std::is_floating_point_v<T>)
            std::memcpy(&bits, &value, sizeof value);
        else
            bits = static_cast<uint64_t>(value);
        m_nValue = (m_nValue ^ bits) * 0x9E3779B97F4A7C15;
        m_nValue ^= m_nValue >> 29;
    }

    uint64_t m_nValue = 1;
};
