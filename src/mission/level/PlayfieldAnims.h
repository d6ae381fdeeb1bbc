#pragma once

#include "map/Geometry.h"
#include "mission/weapons/Hits.h"
#include "services/StateHash.h"

#include <span>
#include <vector>

// A sentry turret as the map places it.
struct TurretPlace
{
    int slot = -1;
    int switchNumber = 0; // of the plate that switches it off; 0 for none
};

// The animated parts of the map, and the one place that decides what a blast or a hit does to whatever a
// sprite shows: all other receivers hand their events on to it.
class CPlayfieldAnims : public CHitReceiver
{
public:
    void Hash(StateHash& hash) const;

    // --- Fixtures, hydrants and exit markers. Load is called once for each zone, before anything is placed.
    void Load();
    void PlaceAnimation(const CellPoint& cell, int animation);
    void PlaceHydrant(const CellPoint& cell);
    void RemoveHydrant(int slot);
    void AddExitMarker(const CellPoint& cell);

    // --- Turrets: Turrets.cpp.
    void SetUpHazards(std::span<const TurretPlace> turrets);
    void UpdateHazards();
    bool DamageHazard(int slot, int damage); // true when that destroys it
    // Whether any of those with that number was not so before.
    bool SwitchHazards(int switchNumber, bool on);

    // --- Switches: plates in the floor, in Switches.cpp.
    void AddSwitch(const CellPoint& cell);
    // A soldier has stepped onto it; and nobody is on it any more.
    void UseSwitch(const CellPoint& cell, int soldier);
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
