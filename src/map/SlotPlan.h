#pragma once

#include <array>

#include "map/MapLayout.h"

// Ways to go on the plan; +y is down.
enum SlotHeading
{
    HEADING_MINUS_Y = 1,
    HEADING_PLUS_X = 2,
    HEADING_PLUS_Y = 3,
    HEADING_MINUS_X = 4,
};

struct Slot
{
    int x = 0;
    int y = 0;

    bool operator==(const Slot&) const = default;
    constexpr bool IsInside() const { return x >= 0 && x < MAP_SLOTS && y >= 0 && y < MAP_SLOTS; }
    constexpr int Index() const { return x * MAP_SLOTS + y; }
    Slot Next(int heading) const;
};

struct BlockRequest
{
    Slot corner;
    int width = 0;
    int depth = 0;
    bool interior = false;
    bool firstRow = false;
    bool lastRow = false;
    bool lastColumn = false;
    bool firstColumn = false;
    int set = 0;
};

// A road that finds its own way to the target.
struct RoadRequest
{
    Slot start;
    Slot target;
    int heading = 0;
    bool steer = false;
    bool startPiece = false; // close this end
    bool endPiece = false;
    int set = 0;
};

// A street across the map with one bend and houses on its far side.
struct StreetRequest
{
    Slot start;
    Slot turn;
    int sideCount = 0;
    int heading = 0;
    int newHeading = 0; // 5: left or right by chance
    bool fillSide = false;
    bool exactSide = false; // just sideCount houses, whatever stands there
    int set = 0;
};

using RoadMask = std::array<int, MAP_SLOTS * MAP_SLOTS>;

// Which building goes where. It draws from the game's own random numbers, so that every machine builds the
// same map.
class SlotPlan
{
public:
    explicit SlotPlan(const MapLayout& layout);

    int Get(Slot slot) const { return slot.IsInside() ? m_buildings[slot.Index()] : -1; }
    // False outside the map.
    bool Set(Slot slot, int building);

    // -1 for an empty list, and when every building on it stands already and may stand only once.
    int Pick(const BuildingList& list);
    static int PickAny(const BuildingList& list);

    // These three answer false when they can't be done.
    bool FillBlock(const BlockRequest& request);
    bool LayRoad(const RoadRequest& request);
    bool LayStreet(const StreetRequest& request);
    void FillFromCandidates();
    void FillFromFillers();

    const MapLayout& Layout() const { return m_layout; }

    bool failed = false; // something ran out of buildings or made no sense

private:
    bool IsPlaced(int building) const;
    bool Take(int building);
    int PickOtherThan(const BuildingList& list, int previous);
    bool TryFillBlock(const BlockRequest& request);
    RoadMask TraceRoad(const RoadRequest& request, Slot& end) const;
    // These three lay the pieces: the road, what stands where it crosses another, and its ends.
    bool PaveRoad(int set, const RoadMask& marks, RoadMask& road);
    bool CrossRoads(int set, RoadMask& road) const;
    bool CloseRoad(int set, const RoadMask& marks, Slot slot, RoadMask& road) const;
    bool TryLayStreet(const StreetRequest& request);
    void FillSide(const StreetRequest& request, Slot slot, int heading);
    bool IsBesideItsLike(Slot slot, int building) const;

    const MapLayout& m_layout;
    std::array<int, MAP_SLOTS * MAP_SLOTS> m_buildings{};
    std::array<bool, MAX_BUILDING_ID + 1> m_placed{};
    int m_drawsLeft = 200000;
};
