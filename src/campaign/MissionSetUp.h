#pragma once

#include <cstdint>

// The player who gives a soldier's orders.
struct Commander
{
    uint16_t player = 0;
    bool isLocal = true;
};

// Prepares the kit record of a member, 0 to 23, who goes along on a mission of the campaign.
void SendAlong(int member, Commander commander = {});
