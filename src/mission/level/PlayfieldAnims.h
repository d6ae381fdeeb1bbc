#pragma once

#include "services/EventReceiver.h"
#include "services/StateHash.h"

// The animated parts of the map, and the one place that decides what a blast or a hit does to whatever a
// sprite shows: all other receivers hand their events on to it.
class CPlayfieldAnims : public CEventReceiver
{
public:
    // By the sprite's class, MapEventClass. 1 when there was nothing to act on or the target is finished.
    int32_t OnEvent(int32_t slot, int32_t damage, int32_t squaredDistance, float angle, int32_t damageKind,
        int32_t squadIndex) override;

    void UpdateHazards();
    void Hash(StateHash& hash) const;
};

extern CPlayfieldAnims* g_lpPlayfieldAnims;
