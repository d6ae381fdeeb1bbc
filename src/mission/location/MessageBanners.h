#pragma once

#include "services/StateHash.h"

// The large words across the view: done, failed, time is up.
class CMessageBanners
{
public:
    void Update();
    void Hash(StateHash& hash) const;
};

extern CMessageBanners* g_lpMessageBanners;
