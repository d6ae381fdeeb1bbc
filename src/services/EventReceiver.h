#pragma once

#include <cstdint>

// A game object that can be told of an event at a place on the map, above all of a blast that reaches one of
// its sprites.
class CEventReceiver
{
public:
    virtual ~CEventReceiver() = default;

    virtual int32_t OnEvent(int32_t /*slot*/, int32_t /*damage*/, int32_t /*squaredDistance*/,
        float /*angle*/, int32_t /*damageKind*/, int32_t /*squadIndex*/)
    {
        return 0;
    }
};
