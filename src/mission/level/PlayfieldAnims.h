#pragma once

#include "mission/weapons/Hits.h"
#include "services/StateHash.h"

// The animated parts of the map, and the one place that decides what a blast or a hit does to whatever a
// sprite shows: all other receivers hand their events on to it.
class CPlayfieldAnims : public CHitReceiver
{
public:
    void UpdateHazards();
    void Hash(StateHash& hash) const;
};

extern CPlayfieldAnims* g_lpPlayfieldAnims;
