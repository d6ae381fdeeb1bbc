#pragma once

#include <cstdint>
#include <string>

// Machines can only play together when they would play alike.
struct GameStamp
{
    std::string program; // the commit that it was built from
    uint32_t data = 0;   // a check sum of all that the simulation reads
};
