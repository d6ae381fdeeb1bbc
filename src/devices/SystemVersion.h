#pragma once

#include <cstdint>

// The game asks for version 6 of the system's multimedia services at least; those it brings along are that.
constexpr uint32_t GetDXVersion()
{
    return 0x600;
}
