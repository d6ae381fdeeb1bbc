/*
 * Holds the look of doors, platforms and other map objects as constant tables, with the functions
 * that search them. A door takes two steps: FindDoorShape picks a row by the lie and size of the
 * door, then AdjustLeaf copies one of its leaves and adds what the type of place changes.
 * FindPlatform gives the first row that fits, while ObjectParts hands out its table whole and
 * leaves the choice to the caller. Nothing here changes at run time, so pointers and spans into
 * the tables stay valid.
 */
#include "mission/location/MapObjectTable.h"

#include "campaign/LevelType.h"
#include "mission/level/DoorTable.h"

#include <algorithm>

namespace
{

// In these places FindDoorShape takes the gate rows.
constexpr TypeSet WORKS{LEVEL_STEELWORKS, LEVEL_INDUSTRIAL};
constexpr TypeSet LAIRS{LEVEL_LAIR, LEVEL_OLD_LAIR};
constexpr TypeSet HIVES{LEVEL_FIRST_HIVE, LEVEL_PORTAL_HIVE, LEVEL_LAST_HIVE};
constexpr TypeSet MAYA{LEVEL_MAYA};
constexpr TypeSet CLOISTERS{LEVEL_MONASTERY, LEVEL_MONASTERY_INSIDE};

// Keeps the columns of the rows narrow; an edge so marked stays open.
constexpr int ___ = NO_EDGE;

// clang-format off
// Of two leaves that lie along y the one that is listed first is the nearer one.
constexpr DoorShape DOORS[] = {
    {true, true, true, false, 1, {{{2, {0, 0, 0}, {40, -14, -38}, {-1, 0, 0}}}}},
    {true, false, true, false, 1, {{{6, {0, 0, 0}, {-13, 41, -40}, {-1, 0, 0}}}}},
    {false, true, true, false, 2, {{{2, {0, 0, 0}, {40, -14, -27}, {-1, 0, 0}, {-2, ___, -5, ___}},
                                    {3, {2, 0, 0}, {-24, -14, -27}, {1, 0, 0}, {___, 6, ___, ___}}}}},
    {false, true, false, true, 2, {{{0, {0, 0, 0}, {8, -14, -27}, {-1, 0, 0}, {-2, ___, -5, ___}},
                                    {1, {1, 0, 0}, {-24, -14, -27}, {0, -1, 0}, {___, 2, ___, ___}}}}},
    {false, true, false, false, 1, {{{3, {0, 0, 0}, {-28, -14, -27}, {0, -1, 0}, {___, 3, ___, ___}}}}},
    {false, false, true, false, 2, {{{6, {0, 0, 0}, {-13, 41, -31}, {-1, 0, 0}, {-7, 0, ___, ___}},
                                     {7, {0, 2, 0}, {-14, -24, -32}, {-1, 0, 0}, {-7, 0, ___, ___}}}}},
    {false, false, false, true, 2, {{{4, {0, 0, 0}, {-13, 9, -31}, {-1, -1, 0}, {-3, 0, ___, ___}},
                                     {5, {0, 1, 0}, {-14, -24, -32}, {-1, 0, 0}, {-3, 0, ___, ___}}}}},
    {false, false, false, false, 1, {{{6, {0, 0, 0}, {-13, -28, -27}, {-1, 0, 0}, {-3, 0, ___, ___}}}}},
};

// What the leaves of some places have besides. All rows that fit hold.
struct LeafChange
{
    // A row holds when its three sets have the type of place, the kind of the leaf and the number
    // of leaves. What follows them is added to the leaf, so a row gives differences, not final
    // values.
    TypeSet levelTypes;
    TypeSet kinds;
    TypeSet leafCounts; // of the door
    WorldPoint move;
    CellPoint wall{0, 0, 0};
    float depthBias = 0;
};
// For the column leafCounts: whether a change concerns doors of one leaf, of two, or both.
constexpr TypeSet EITHER{1, 2}, SINGLE{1}, DOUBLE{2};
// Where one model serves both leaves of a wide door, it stands aside by half its width.
constexpr TypeSet ONE_MODEL{LEVEL_MONASTERY, LEVEL_MONASTERY_INSIDE, LEVEL_LAIR, LEVEL_OLD_LAIR, LEVEL_FIRST_HIVE,
    LEVEL_PORTAL_HIVE, LEVEL_LAST_HIVE, LEVEL_MIND, LEVEL_UFO_MAYA, LEVEL_UFO_SUBMARINE_BASE};
// Rows add up. In LEVEL_MONASTERY the leaf of kind 3 in a long door starts with the move {-24,
// -14, -27}; the ONE_MODEL row adds 32 to x and the row for kinds 2 and 3 takes 4 from y, which
// makes {8, -18, -27}. The SINGLE row is passed over, as that door has two leaves.
constexpr LeafChange CHANGES[] = {
    {ONE_MODEL, {2}, DOUBLE, {-32, 0, 0}},
    {ONE_MODEL, {3}, DOUBLE, {32, 0, 0}},
    {ONE_MODEL, {6}, DOUBLE, {0, 32, 0}},
    {ONE_MODEL, {7}, DOUBLE, {0, -32, 0}},
    {{LEVEL_MONASTERY}, {2, 3}, EITHER, {0, -4, 0}},
    {{LEVEL_MONASTERY}, {3}, SINGLE, {32, 0, 0}},
    {HIVES, {3}, SINGLE, {32, 0, 0}},
    {HIVES, {6}, SINGLE, {-4, 32, 0}},
    {{LEVEL_SUBMARINE_BASE}, {1}, DOUBLE, {1, 0, 0}},
    {{LEVEL_LAB}, {0}, DOUBLE, {-30, -12, -12}, {1, -1, 0}, -1},
    {{LEVEL_LAB}, {1}, DOUBLE, {-30, -12, -12}},
    {{LEVEL_LAB}, {4}, DOUBLE, {-20, -30, -12}, {0, 1, 0}},
    {{LEVEL_LAB}, {5}, DOUBLE, {-20, -30, -12}},
    {MAYA, {0, 1, 2, 3, 4, 5, 6, 7}, EITHER, {0, 0, 4}},
    {MAYA, {0, 2, 4, 6}, DOUBLE, {2, 0, 0}},
    {MAYA, {1, 3, 5, 7}, DOUBLE, {3, 0, 0}},
};

// The phase does two jobs: it becomes part of the platform's name and picks its clipping edges in
// CreatePlatform, so it has to stay between 0 and 4. A link belongs in one row per type of place,
// since the first match is taken.
constexpr PlatformRow PLATFORMS[] = {
    {LAIRS, {2}, 0, 90, {0, 0, 0}, {96, 7, 0}, {0, -1, 0}, true, -524352, 0, 1.26F},
    {LAIRS, {3}, 4, 270, {1, 0, 0}, {-86, 7, 0}, {-2, 0, 0}, false, -524352, 0, 1.27F},
    {LAIRS, {4}, 1, 0, {0, 0, 0}, {4, 96, -3}, {0, -1, 0}, false, -4194304, 2, 1.26F},
    {LAIRS, {5}, 3, 180, {0, 1, 0}, {0, -92, -6}, {0, -2, 0}, false, -1048576, 2, 1.27F},
    {MAYA, {9, 13, 21}, 0, 90, {0, 0, 0}, {96, 6, 0}, {0, -1, 0}, true, 0, -1, 1},
    {MAYA, {11, 19}, 1, 0, {0, 0, 0}, {2, 96, -3}, {-1, 0, 0}, false, 131136, -1, 1},
    {MAYA, {15, 20}, 3, 0, {0, 0, 0}, {0, -92, -6}, {0, -3, 0}, false, -32832, -1, 1},
    {MAYA, {22}, 2, 270, {0, 0, 0}, {-86, 6, 0}, {-1, -1, 0}, false, 0, -1, 1},
};

// CreatePart also gives strength to parts of this class.
constexpr MapEventClass TO_SHOOT = EVENT_CLASS_DOOR_OBJECT;
// Offsets in cells: ABOVE is two levels up.
constexpr CellPoint HERE{0, 0, 0}, ABOVE{0, 0, 2};
constexpr WorldPoint MIDDLE{16, 16, 0}; // of its cell
constexpr CellPoint MOUND{-6, -3, 0}, BEFORE_MOUND{-3, -4, 0}; // where the squad can aim at it from
constexpr float BEFORE = 1e9F;
// Rows with the same code belong together, and each that fits makes an object: code 97 sets up two
// saws, the second six cells further along y and alone with the loop 35. Columns left out at the
// end take the defaults of ObjectPart, so a row that needs a late one, like roll, has to spell out
// those before it. Codes that Create finishes by itself have no use here, as it returns before it
// comes to this table.
constexpr ObjectPart PARTS[] = {
    {85, CLOISTERS, GENERATOR, HERE, 30, {}, 1.5F, ABOVE, HERE, -1, TO_SHOOT},
    {85, {LEVEL_MIND}, GENERATOR, {2, 1, 0}, 30, {}, 1.5F, {2, 1, 2}, {2, 1, 0}, -1, TO_SHOOT},
    {18, MAYA, MAYA_STATUE, HERE, 0, {16, 16, 0}, 2.7F},
    {19, MAYA, MAYA_STATUE, HERE, 90, {16, 16, 0}, 2.7F},
    {20, MAYA, MAYA_STATUE, HERE, 0, {16, 16, 0}, 2.7F},
    {26, MAYA, MAYA_SMALL_BOULDER, HERE, 180, {}, 1, HERE, NO_WALL, 305},

    {90, HIVES, HIVE_DRILL, ABOVE, 0, {-16, -16, -16}, 15, HERE, HERE, 35},
    {93, HIVES, HIVE_JAW, HERE, 180.1F, {}, 15, HERE, {0, 1, 0}, 35},
    {129, HIVES, HIVE_JAW, HERE, 180, {}, 15, HERE, {0, -1, 0}, 35},
    {94, HIVES, HIVE_JAW, HERE, 270.1F, {}, 15, HERE, {1, 0, 0}, 35},
    {130, HIVES, HIVE_JAW, HERE, 270, {}, 15, HERE, {-1, 0, 0}, 35},
    {95, HIVES, HIVE_SQUEEZER, ABOVE, 270, {}, 10, HERE, NO_WALL, 35},
    {96, HIVES, HIVE_SQUEEZER, ABOVE, 180, {}, 10, HERE, NO_WALL, 35},
    {97, HIVES, HIVE_SAW, HERE, 180.1F, MIDDLE, 60, HERE, NO_WALL},
    {97, HIVES, HIVE_SAW, {0, 6, 0}, 180.3F, MIDDLE, 60, {0, 6, 0}, NO_WALL, 35},
    {98, HIVES, HIVE_SAW, HERE, 180, MIDDLE, 60, HERE, NO_WALL},
    {98, HIVES, HIVE_SAW, {6, 0, 0}, 180.2F, MIDDLE, 60, {6, 0, 0}, NO_WALL, 35},
    {99, HIVES, HIVE_STAMPER, ABOVE, 270, {20, 0, -32}, 6, HERE, NO_WALL, 35},
    {100, HIVES, HIVE_MAN_TRAP, ABOVE, 270, {}, 8, HERE, NO_WALL, 35},
    {101, HIVES, HIVE_MAN_TRAP, ABOVE, 180, {}, 8, HERE, NO_WALL, 35},
    {107, HIVES, HIVE_GRINDER, ABOVE, 270, {}, 8, HERE, NO_WALL, 35},
    {108, HIVES, HIVE_GRINDER, ABOVE, 180, {}, 8, HERE, NO_WALL, 35},
    {102, HIVES, HIVE_GENERATOR, HERE, 30, {}, 1.5F, ABOVE, HERE, -1, TO_SHOOT},
    {112, HIVES, HIVE_EGG, ABOVE, 0, {-104, -32, 0}, 1, HERE, HERE, -1, TO_SHOOT},

    {113, HIVES, HIVE_PLAGUE_CORE, MOUND, 0, {-96, -96, 259}, 1, BEFORE_MOUND},
    {113, HIVES, HIVE_PLAGUE_BASE, MOUND, 0, {-86.5F, -105.5F, 0}, 1, MOUND, MOUND},
    {113, HIVES, HIVE_FIRST_CORNER, MOUND, 0, {-97, -95, 230}, 1, BEFORE_MOUND, NO_WALL, -1, TO_SHOOT, BEFORE},
    {113, HIVES, HIVE_FIRST_CORNER + 1, MOUND, 0, {-17.5F, -174.5F, 216}, 1, BEFORE_MOUND, NO_WALL, -1, TO_SHOOT, BEFORE},
    {113, HIVES, HIVE_FIRST_CORNER + 2, MOUND, 0, {-97.5F, -94.5F, 136}, 1, BEFORE_MOUND, NO_WALL, -1, TO_SHOOT, BEFORE},
    {113, HIVES, HIVE_LAST_CORNER, MOUND, 0, {-23, -169, 144}, 1, BEFORE_MOUND, NO_WALL, -1, TO_SHOOT, BEFORE},

    {114, HIVES, HIVE_ARM, HERE, 90, {}, 10},
    {114, HIVES, HIVE_ARM, HERE, 270, {}, 10, HERE, NO_WALL, -1, EVENT_CLASS_NONE, -2129920},
    {114, HIVES, HIVE_LEFT_BEAM, HERE, 90, {-16, -64, 64}, 10, HERE, NO_WALL, -1, EVENT_CLASS_WAY_HOME, 0, 90},
    {114, HIVES, HIVE_RIGHT_BEAM, HERE, 90, {-16, -64, 16}, 10, HERE, NO_WALL, -1, EVENT_CLASS_WAY_HOME, 0, 90},
    {114, HIVES, HIVE_BULBS, HERE, 180, {}, 10, HERE, NO_WALL, -1, EVENT_CLASS_NONE, -2113536, 90},
    {114, HIVES, HIVE_BULBS, HERE, 0, {}, 10, HERE, NO_WALL, -1, EVENT_CLASS_NONE, 0, 90},
};
// clang-format on

} // namespace

// The way the cells lie always counts, the rest only as far as it matters: a gate ignores length
// and height, a long door ignores height. A short, low door along y matches the last row. Each
// combination has its row now; with one taken away the answer would be null, which CreateDoor
// takes as no door.
const DoorShape* FindDoorShape(int levelType, bool alongX, bool isLong, bool isTall)
{
    const bool isGate = WORKS.Has(levelType);
    const auto* const shape = std::ranges::find_if(DOORS,
        [&](const DoorShape& row)
        {
            return row.isGate == isGate && row.alongX == alongX &&
                   (isGate || (row.isLong == isLong && (isLong || row.isTall == isTall)));
        });
    return shape == std::end(DOORS) ? nullptr : shape;
}

// Works on a copy, so the table keeps its values. The number of the leaf has to be below
// leafCount: the array has two places, and the second is a mere default where a door has one leaf.
DoorLeaf AdjustLeaf(const DoorShape& shape, int leaf, int levelType, int variant)
{
    DoorLeaf adjusted = shape.leaves.at(leaf);
    for (const LeafChange& change : CHANGES)
    {
        // The kind does not change on the way, so the order of the rows makes no difference.
        if (!change.levelTypes.Has(levelType) || !change.kinds.Has(adjusted.kind) ||
            !change.leafCounts.Has(shape.leafCount))
            continue;
        adjusted.move.x += change.move.x;
        adjusted.move.y += change.move.y;
        adjusted.move.z += change.move.z;
        adjusted.wall.x += change.wall.x;
        adjusted.wall.y += change.wall.y;
        adjusted.depthBias += change.depthBias;
    }
    // What follows is for long doors along x that are no gates, and it replaces values instead of
    // adding to them.
    if (shape.isGate || !shape.alongX || !shape.isLong)
        return adjusted;
    // In LEVEL_MAYA both leaves change, but just in zones of variant 0. In LEVEL_MONASTERY the
    // first leaf's box goes from left -2 and top -5 to left -1 with an open top. Elsewhere the
    // second leaf gets a bias.
    if (levelType == LEVEL_MAYA && variant == 0)
        adjusted.depthBias = -1e8F;
    else if (levelType == LEVEL_MONASTERY && leaf == 0)
        adjusted.box = {-1, ___, ___, ___};
    else if (levelType != LEVEL_MAYA && levelType != LEVEL_MONASTERY && leaf == 1)
        adjusted.depthBias = 2;
    return adjusted;
}

// Link 20 in LEVEL_MAYA gives the row of phase 3; a link that is in no row gives null.
const PlatformRow* FindPlatform(int levelType, int link)
{
    const auto* const row = std::ranges::find_if(PLATFORMS,
        [&](const PlatformRow& each) { return each.levelTypes.Has(levelType) && each.links.Has(link); });
    return row == std::end(PLATFORMS) ? nullptr : row;
}

std::span<const ObjectPart> ObjectParts()
{
    return PARTS;
}
