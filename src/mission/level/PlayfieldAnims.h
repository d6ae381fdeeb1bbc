#pragma once

#include "map/Geometry.h"
#include "mission/weapons/Hits.h"
#include "services/StateHash.h"

#include <vector>

// The animated parts of the map, and the one place that decides what a blast or a hit does to whatever a
// sprite shows: all other receivers hand their events on to it.
class CPlayfieldAnims : public CHitReceiver
{
public:
    void UpdateHazards();
    void Hash(StateHash& hash) const;

    // --- Switches: plates in the floor.
    void AddSwitch(const CellPoint& cell);
    // A soldier has stepped onto it; and nobody is on it any more.
    void UseSwitch(const CellPoint& cell);
    void TriggerSwitchAt(const CellPoint& cell);

private:
    struct Switch
    {
        CellPoint cell;
        int32_t sprite = -1; // seen while it is down
    };
    const Switch* FindSwitch(const CellPoint& cell) const;

    std::vector<Switch> m_Switches;
};

extern CPlayfieldAnims* g_lpPlayfieldAnims;
