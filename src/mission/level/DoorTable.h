#pragma once

#include "map/Geometry.h"
#include "services/StateHash.h"

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

class ByteReader;
class ByteWriter;

constexpr int MAX_DOORS = 256;

// What an object of the table is doing. Each theme has some of its own.
enum DoorState : int32_t
{
    DOOR_AT_REST = 0,
    MACHINE_OFF = 1,
    DOOR_OPENING = 4,
    DOOR_CLOSING = 5,
    PLATFORM_EXTENDING = 6,
    PLATFORM_RETRACTING = 7,
    BOULDER_ROLLING = 8, // after a switch
    BOULDER_PLACED_ROLLING = 9,
    BOULDER_RACING = 10, // set by a rule
    FLOOR_TO_MINUS_Y = 23,
    FLOOR_TO_PLUS_Y = 24,
    FLOOR_TO_MINUS_X = 25,
    FLOOR_TO_PLUS_X = 26,
    LIFT_RISING = 27,
    LIFT_SINKING = 28,
    STATUE_TIPPING = 29,
    STATUE_FALLEN = 30,
    FIELD_FADING = 31, // towards its flagA
    MACHINE_RETURNING = 40,
};

// Kinds of object: the rows of each theme's table. Of 0 to 7 in every theme they are also the way in which a
// door slides.
constexpr int LAST_DOOR_KIND = 7;
constexpr int HIGHEST_DOOR_KIND = 37;
enum DoorKind : int32_t
{
    TURRET = 8, // in bases and on the ice
    BASE_FLOOR = 10,
    BASE_LIFT = 11,
    ICE_FIELD = 9,
    FORCE_FIELD = 8, // elsewhere
    GENERATOR = 9,
    MONASTERY_FIRST_STATUE = 8,
    MAYA_STATUE = 8,
    MAYA_BOULDER = 9,
    MAYA_SMALL_BOULDER = 10,
    MAYA_PLATFORM = 11,
    LAIR_PLATFORM = 8,
    LAIR_FIELD = 9,
    HIVE_DRILL = 9,
    HIVE_FIRST_BLADE = 10,
    HIVE_LAST_BLADE = 15,
    HIVE_STAMPER = 16,
    HIVE_JAW = 17,
    HIVE_SAW = 18,
    HIVE_SQUEEZER = 19,
    HIVE_MAN_TRAP = 20,
    HIVE_GRINDER = 21,
    HIVE_GENERATOR = 22,
    HIVE_EGG = 23,
    HIVE_ARM = 25,
    HIVE_LEFT_BEAM = 26,
    HIVE_BULBS = 27,
    HIVE_RIGHT_BEAM = 29,
    HIVE_PLAGUE_BASE = 32,
    HIVE_PLAGUE_CORE = 33,
    HIVE_FIRST_CORNER = 34, // of four around the core
    HIVE_LAST_CORNER = 37,
};

// By this, switches and rules name all objects that they work together.
struct DoorName
{
    uint16_t id = 0;
    int16_t phase = 0; // a direction or another kind of the same object
};

constexpr int NO_RIDER = -1;

struct DoorRecord
{
    int32_t kind = 0;
    uint16_t id = 0;
    int16_t phase = 0;
    WorldPoint at{};          // where it was made
    int32_t slot = -1;        // its sprite
    bool openRequest = false; // to be open, or active
    bool requestPending = false;
    int32_t state = DOOR_AT_REST;
    int32_t counter = 0; // steps that are left of the motion
    std::array<int32_t, 4> param{NO_RIDER, NO_RIDER, NO_RIDER, NO_RIDER};
    int8_t flagA = 0; // strength, the goal of a fading field, or whether a machine stands still
    int8_t flagB = 0; // how far it has come
};

// Doors, and what opens, rides, hatches or kills like them: all that moves on its own in the zone. Switches
// and rules ask for something by the id, and Update does it.
class CDoors
{
public:
    // The sprite of the new object, or -1 when the level has no such object or the table is full.
    int Load(int kind, const DoorName& name, const WorldPoint& at, float heading);

    bool IsIdle(int id) const;
    void SetOpen(int id, bool open);
    void SetState(int id, int state);
    void SetStateBySlot(int slot, int state);
    void SetParamAt(int id, int index, int value); // of the first with that id
    void SetParam(int id, int value) { SetParamAt(id, 0, value); }
    void SetFlagBySlot(int slot, int value);
    void SetFlagById(int id, int value);
    // A moving floor; with the direction -1 it stays, as all does that is none.
    void SendFloor(int id, int direction);
    void DropForceFields();
    bool AreForceFieldsDropped() const;
    void Shut(int slot); // a new door: nobody gets through
    // For those who come to it, and for those who ride.
    bool IsOpening(const CellPoint& cell) const;
    bool IsRiding(int sprite) const;
    bool IsInReachOfMachine(const CellPoint& cell) const; // a plate may hold it back
    bool IsDeadly(const CellPoint& cell) const;           // it runs
    bool IsMachineHeldBack() const;                       // by somebody on its plate
    bool IsOnBouldersWay(const CellPoint& cell) const;    // as it rolls now, or back: nobody waits there
    // Where somebody would stand on the lift or moving floor that the sprite shows.
    std::optional<CellPoint> FindRide(int sprite) const;

    // Hits on what can be destroyed. True when it is gone.
    bool TakeHit(int slot, int damage);
    bool DamageStatue(int slot, int damage);

    void Update(); // once a turn
    // Of a zone that the squad leaves or comes back to. A damaged file leaves the rest as the map has it.
    void Save(ByteWriter& out);
    void Restore(ByteReader& in);
    void Hash(StateHash& hash) const;

    std::vector<DoorRecord> m_Records;

private:
    // --- DoorMotion
    void UpdateDoorsAlone();
    void UpdateDoor(DoorRecord& door);
    bool IsHeldOpen(int id) const; // by somebody who stands in it
    static void StartPlatform(DoorRecord& platform);
    static void MovePlatform(DoorRecord& platform);
    static void FadeField(DoorRecord& field);
    static void SetField(const DoorRecord& field, bool stands);

    // --- Each theme's objects, in files of their own.
    void UpdateSubBase();
    void UpdateExtSubBase();
    void UpdateOriental();
    void UpdateMaya();
    void ApplyTempleRules();
    static bool BoulderStep(DoorRecord& boulder, const WorldPoint& ahead);
    static void RollBoulder(DoorRecord& boulder);
    static void RollSmallBoulder(DoorRecord& boulder);
    void UpdateLair();
    void UpdateHive();
    void ApplyHiveRules();
    void BareGeneratorCore();
};

extern CDoors* g_lpDoors;
