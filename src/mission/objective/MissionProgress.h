#pragma once

#include "map/Geometry.h"
#include "services/StateHash.h"

#include <array>
#include <cstdint>
#include <vector>

// Something that a mission is about and that can be wrecked: vans, totems, crates, eggs, machines.
struct VehicleRecord
{
    enum State : int32_t
    {
        NEVER_PLACED = -1,
        INTACT = 0,
        DAMAGED = 1,
        FALLING = 2, // its end is still shown
        GONE = 3,
    };
    int32_t type = -1;     // as in OBJECT_TYPES
    int32_t strength = -1; // in hit points
    int32_t sprite = -1;
    int32_t state = NEVER_PLACED;
    int32_t stage = -1; // of the damage that is seen, or of the end
    int32_t counter = -1;
};

// How far a mission has come. It stays while the squad goes from zone to zone; its sprites are -1 then.
struct MissionProgress
{
    // Flares, energy cells, nests and people that the mission has marked: their sprites, -1 once they are
    // done or if they found no place. Each may bear some hits.
    std::vector<int32_t> markers;
    std::vector<int32_t> markerHits;
    // The sides of a shield, if a mission has any: each shield is fed by the marker of its place, and covers
    // four of the vehicles, in their order, which nobody can hit meanwhile.
    using Shield = std::array<int32_t, 8>;
    std::vector<Shield> shields;

    // What has to be searched, and whether it was.
    struct UsePoint
    {
        CellPoint cell;
        int32_t isUsed = 0;
    };
    std::vector<UsePoint> usePoints;

    int32_t uses = 0;      // of switches or devices that belong together
    int32_t firstUse = -1; // by the mission clock

    // Somebody who is to be brought home, with something that belongs to him.
    bool isMet = false;
    bool isHandedOver = false;
    bool isItemFound = false;

    // The mouth of a nest: what lies over it, and whether somebody has opened it.
    int32_t nest = -1;
    int32_t lid = -1;
    bool isOpen = false;
    bool isEntered = false; // somebody has gone down there

    // Attackers who come in waves, one by one.
    bool areWavesPending = false;
    std::array<bool, 6> hasWaveCome{};

    // A device that is defended while it works, and how far its end is.
    int32_t siegeStage = 0;

    // Supplies from the air.
    enum Drop : int32_t
    {
        DROP_AWAITED = -1,
        DROP_FALLS = 0,
        DROP_LANDED = 1,
        DROP_OPEN = 2,
    };
    int32_t drop = DROP_AWAITED;
    int32_t crate = -1;

    // The flare of a special order, and what was laid down beside it.
    int32_t orderFlare = -1;
    int32_t laidAtFlare = 0;

    std::vector<VehicleRecord> vehicles;
    int32_t squadVehicle = -1; // the sprite of what the squad came in, if it did

    void ForgetSprites(); // with the zone that they belong to
    void Hash(StateHash& hash) const;
};

MissionProgress& Progress(); // of the mission that is played
