#pragma once

#include <cstdint>
#include <initializer_list>

constexpr int MAP_WIDTH = 130;
constexpr int MAP_DEPTH = 130;
constexpr int MAP_LEVELS = 26;
constexpr int LEVEL_CELLS = MAP_WIDTH * MAP_DEPTH;
constexpr int MAP_CELLS = LEVEL_CELLS * MAP_LEVELS;

// Types that the rules of walking and seeing name. All others are plain data of the building library.
enum CellType : uint8_t
{
    CELL_EMPTY = 0,
    CELL_SOLID = 1,
    CELL_OPEN = 2,     // free for a body, like CELL_EMPTY, but a route that ends on it ends one level lower
    CELL_CACHE = 6,    // to be searched
    CELL_WAY_OUT = 11, // whoever is sent there leaves the map
    CELL_GLASS = 25,
    CELL_SWITCH_UP = 27,
    CELL_SWITCH_DOWN = 28,
    CELL_LADDER = 29,
    CELL_LADDER_EXIT = 31,
    // Staircases are named by the way they rise; the odd types between them are their sides.
    CELL_STAIRS_PLUS_Y = 40,
    CELL_STAIRS_MINUS_X = 42,
    CELL_STAIRS_MINUS_Y = 44,
    CELL_STAIRS_PLUS_X = 46,
    CELL_STAIRS_LAST = 47,
    CELL_REMOVED = 74, // becomes CELL_EMPTY when a building is stamped
    CELL_SWITCH_USED = 102,
    CELL_MOVING_FLOOR = 104, // at rest
    CELL_LIFT = 105,
    CELL_CRUSHING = 106, // a boulder rolls here, or a train
    CELL_OBJECT = 107,   // a car, or something that a mission has put there
    CELL_CLOSED = 108,   // by a door: ways and looks lead through it, bodies don't get through
    CELL_TRIGGER = 109,  // a mission waits for somebody on it
    CELL_NEST_RIM = 110,
    CELL_OPENING_X = 111, // a narrow gap between two solid cells of one row
    CELL_OPENING_Y = 112,
};

class TypeSet
{
public:
    constexpr TypeSet(std::initializer_list<int> types)
    {
        for (const int type : types)
            m_bits[type >> 6] |= uint64_t{1} << (type & 63);
    }
    constexpr bool Has(int type) const { return (m_bits[type >> 6] >> (type & 63) & 1) != 0; }

private:
    uint64_t m_bits[2]{};
};

// The floors that a route may step on.
constexpr TypeSet SOLID_FLOORS{
    1, 3, 6, 11, 22, 25, 27, 28, 49, 58, 102, 104, 105, 109, 110, 113, 114, 115, 116, 117, 118};

// One cell as it lies in building libraries and in the files of a zone. The compilers we build with fill
// bit fields from the lowest bit up, so the record in memory is the record on disk.
struct MapCell
{
    uint16_t tile : 10 = 0;
    uint16_t link : 6 = 0; // ties the cell to the switch, door or other object of the same number
    uint16_t work = 0;     // 1 once the cell has been traced as part of a ladder or staircase

    uint8_t passage : 2 = 0; // of a floor: 0 closed, 1 open, 2 a creature is using the stairs here
    uint8_t item : 1 = 0;    // an item lies here; in a fresh map, the surface of water
    uint8_t object : 1 = 0;  // a map object with the code `kind`
    uint8_t deployment : 1 = 0;
    uint8_t carried : 1 = 0;
    uint8_t clearance : 2 = 0; // side of the largest walkable square from here towards +x and +y, less one

    uint8_t type : 7 = 0;
    uint8_t walkable : 1 = 0; // a unit can reach and stand on this floor
    uint8_t kind = 0;         // of the deployment point, or the code of the map object
    uint8_t light = 0;        // size, colours and glow of a light cell
};
static_assert(sizeof(MapCell) == 8);

// Nothing stands here that would stop a body.
constexpr bool IsFreeType(int type)
{
    return type == CELL_EMPTY || type == CELL_OPEN || type == CELL_CLOSED;
}
constexpr bool IsStairType(int type)
{
    return type >= CELL_STAIRS_PLUS_Y && type <= CELL_STAIRS_LAST;
}
// Nothing that a unit could stand on: air, a ladder's exit, the sides of stairs.
constexpr bool IsNoFloorType(int type)
{
    return type == CELL_EMPTY || type == CELL_LADDER_EXIT || (IsStairType(type) && type % 2 == 1);
}
