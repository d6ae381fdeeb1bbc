#pragma once

#include "map/Geometry.h"
#include "mission/monsters/MonsterRecord.h"
#include "services/StateHash.h"

#include <array>
#include <cstdint>
#include <vector>

// What soldiers lay down to trick the brood, and the devices that two of them can conjure up.
class PlacedDevices
{
public:
    PlacedDevices() { m_Callers.fill(-1); }

    // An item that was laid down. Nothing happens unless it is a thumper, a flipper or a screamer.
    void Add(int item);
    bool TriggerScreamer(int sprite); // true when it has stunned somebody, and is used up
    void BurstFlipper(int sprite);

    // Charges that burst when they are hit, and shields that stand for a while. False when there are too
    // many.
    bool PlaceBomba(const CellPoint& cell, int power);
    bool PlaceShiba(const CellPoint& cell, int power);
    void BurstBomba(int sprite);

    void Update();
    void FreeCells() const; // under what is gone when the squad comes back
    void Hash(StateHash& hash) const;

private:
    enum Kind : int32_t
    {
        THUMPER,  // calls Spawns, and bursts when one has come
        FLIPPER,  // wanders about, with Initiates behind it
        SCREAMER, // stuns whoever is near
    };
    struct Device
    {
        Kind kind = THUMPER;
        int32_t item = -1;
        int32_t sprite = -1;
        int32_t age = 0; // turns
        int32_t heading = 0;
        bool turnsLeft = false;
    };
    struct Conjured
    {
        int32_t sprite = -1;
        CellPoint cell;
        int32_t power = 0; // the damage that it does, or the turns that are left
    };

    bool CallSpawns(const Device& thumper); // false when it has burst
    void CallInitiates(const Device& flipper);
    void Follow(int record, const Device& device);
    static void Move(Device& flipper);
    void Free(int sprite);
    void Forget(int sprite);
    void Burst(const Device& device, bool scorches = true);
    void UpdateShibas();

    std::vector<Device> m_Devices;
    std::vector<Conjured> m_Bombas;
    std::vector<Conjured> m_Shibas;
    std::array<int32_t, MAX_MONSTERS> m_Callers; // by creature: the sprite of the device that it follows
};
