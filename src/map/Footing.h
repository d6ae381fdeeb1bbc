#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "map/MapGrid.h"

// What the route finder asks of a standing place again and again, worked out once and kept up to date as the
// map changes.
struct Foothold
{
    uint8_t body : 1 = 0;   // a body of one cell and four levels has floor and room; units don't count
    uint8_t floor : 1 = 0;  // the floor is solid
    uint8_t open : 1 = 0;   // the floor's passage is not closed
    uint8_t stairs : 1 = 0; // stairs, a ladder or its exit: the step needs a closer look
    uint8_t clearance : 2 = 0;
    uint8_t headroom = 0; // free cells from here up
};

// The eight steps in the order in which searches try them.
struct StepOffset
{
    int dx = 0;
    int dy = 0;

    constexpr int Places() const { return dx + dy * MAP_WIDTH; }
};
constexpr std::array<StepOffset, 8> STEP_OFFSETS{
    {{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {1, 1}, {-1, -1}, {1, -1}, {-1, 1}}};

// The steps that a plain body can take from a standing place over open floors, a bit each.
constexpr unsigned STEPS_MASK = 0xff;
// The straight steps that need a closer look at the stairs there, a bit each.
constexpr unsigned STEPS_STAIRS_SHIFT = 8;
constexpr unsigned STEPS_STAIRS_MASK = 0xf;
// Units stand next to the place. Set by a search for as long as it lasts.
constexpr unsigned STEPS_NEAR_UNIT = 0x1000;

struct Footing
{
    Footing() : holds(MAP_CELLS), steps(MAP_CELLS), m_goals(LEVEL_CELLS) {}

    // Takes in what changed on the map since the last call.
    void Refresh(MapGrid& grid);
    // Leaves out the steps, for a caller who then changes the whole map.
    void RefreshForMarking(MapGrid& grid);

    // Both by standing place: the index of the floor cell.
    std::vector<Foothold> holds;
    std::vector<uint16_t> steps; // none on the map's border: searches end there

private:
    void RefreshHolds(const MapGrid& grid, const std::vector<uint16_t>& columns);
    void RefreshSteps(const std::vector<uint16_t>& columns);

    std::vector<uint32_t> m_goals; // by column, the levels that a step may lead to
};
