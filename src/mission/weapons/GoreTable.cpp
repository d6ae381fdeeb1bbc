/*
 * Tells for each type of hit, death or broken thing how many pieces fly, how fast and from what
 * height, and finds the row for a type.
 */
#include "mission/weapons/GoreTable.h"

#include <algorithm>

// The first row doubles as the answer for unknown types, so rubble has to stay on top.
static constexpr GoreKind GORE[] = {
    {22, "rubble", 12, 5, 7, 0},
    // Hits.
    {0, "ichor", 9, 5, 4, 20, true},
    {1, "blood", 9, 5, 4, 34, true},
    {2, "blood", 9, 5, 4, 34, true},
    {3, "ichor", 14, 6, 5, 24, true},
    {5, "ichor", 11, 6, 5, 24, true},
    {6, "ichor", 14, 6, 6, 32, true},
    {19, "blood", 10, 5, 4, 20, true},
    // Deaths.
    {7, "ichor", 24, 6, 7, 20},
    {9, "blood", 20, 5, 6, 30},
    {10, "blood", 20, 5, 6, 30},
    {12, "ichor", 30, 8, 8, 24},
    {13, "ichor", 34, 9, 9, 32},
    // Torn apart.
    {8, "offal", 18, 8, 9, 16},
    {11, "offal", 24, 8, 9, 16},
    {14, "offal", 24, 8, 9, 16},
    {20, "flesh", 18, 8, 9, 16},
    // Things.
    {4, "water", 14, 4, 8, 0},
    {15, "scrap", 14, 8, 9, 0},
    {16, "scrap", 10, 7, 7, 0},
    {21, "chips", 14, 5, 6, 0},
    {23, "flesh", 16, 4, 2, 6, false, true},
    {27, "ichor", 2, 1, 0, 0},
};

std::span<const GoreKind> GoreKinds()
{
    return GORE;
}

const GoreKind& FindGoreKind(int type)
{
    // Type 17, for example, has no row: the search runs to the end and gives GORE[0].
    const auto* const kind = std::ranges::find(GORE, type, &GoreKind::type);
    return kind == std::end(GORE) ? GORE[0] : *kind;
}
