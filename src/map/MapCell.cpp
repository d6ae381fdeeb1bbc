/*
 * Looks a cell type up in a fixed list of solid floors.
 */
#include "map/MapCell.h"

#include <algorithm>
#include <array>

bool IsSolidFloorType(int type)
{
    // Must stay in ascending order, or the binary search misses entries.
    static constexpr std::array TYPES{
        1, 3, 6, 11, 22, 25, 27, 28, 49, 58, 102, 104, 105, 109, 110, 113, 114, 115, 116, 117, 118};
    return std::ranges::binary_search(TYPES, type);
}
