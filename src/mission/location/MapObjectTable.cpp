#include "mission/location/MapObjectTable.h"

#include "campaign/LevelType.h"
#include "mission/level/DoorTable.h"

#include <algorithm>

namespace
{

constexpr TypeSet WORKS{LEVEL_STEELWORKS, LEVEL_INDUSTRIAL};
constexpr TypeSet LAIRS{LEVEL_LAIR, LEVEL_OLD_LAIR};
constexpr TypeSet HIVES{LEVEL_FIRST_HIVE, LEVEL_PORTAL_HIVE, LEVEL_LAST_HIVE};
constexpr TypeSet MAYA{LEVEL_MAYA};
constexpr TypeSet CLOISTERS{LEVEL_MONASTERY, LEVEL_MONASTERY_INSIDE};

constexpr int ___ = NO_EDGE;

// clang-format off
// A leaf stands in the middle of its wall and slides into the wall beside it: of two that lie along y the one
// that is listed first is the farther one. Gates rise behind the wall, which hides them by itself.
constexpr DoorShape DOORS[] = {
    {true, true, true, false, NO_BOX, {-2, -1, 0}, 1, {{{2, {0, 0, 0}, {64, -14, 0}}}}},
    {true, false, true, false, NO_BOX, {-1, -2, 0}, 1, {{{6, {0, 0, 0}, {-13, 64, 0}}}}},
    {false, true, true, false, {-1, 6, ___, ___}, {-1, 0, 0}, 2, {{{2, {0, 0, 0}, {32, 16, 0}}, {3, {2, 0, 0}, {32, 16, 0}}}}},
    {false, true, false, true, {-1, 2, ___, ___}, {-1, 0, 0}, 2, {{{0, {0, 0, 0}, {16, 16, 0}}, {1, {1, 0, 0}, {16, 16, 0}}}}},
    {false, true, false, false, {-1, 2, ___, ___}, {-1, 0, 0}, 1, {{{3, {0, 0, 0}, {32, 16, 0}}}}},
    {false, false, true, false, {-7, 0, ___, ___}, {-1, 0, 0}, 2, {{{6, {0, 0, 0}, {16, 96, 0}}, {7, {0, 2, 0}, {16, -32, 0}}}}},
    {false, false, false, true, {-3, 0, ___, ___}, {-1, 0, 0}, 2, {{{4, {0, 0, 0}, {16, 48, 0}}, {5, {0, 1, 0}, {16, -16, 0}}}}},
    {false, false, false, false, {-3, 0, ___, ___}, {-1, 0, 0}, 1, {{{6, {0, 0, 0}, {16, 32, 0}}}}},
};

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

constexpr MapEventClass TO_SHOOT = EVENT_CLASS_DOOR_OBJECT;
constexpr CellPoint HERE{0, 0, 0}, ABOVE{0, 0, 2};
constexpr WorldPoint MIDDLE{16, 16, 0}, ON_FLOOR{16, 16, -32}; // of its cell
constexpr CellPoint BEFORE_MOUND{1, 1, 0}; // where the squad can aim at it from
constexpr float BEFORE = 1e9F;
constexpr ObjectPart PARTS[] = {
    {85, CLOISTERS, GENERATOR, HERE, 30, {}, 1.5F, ABOVE, HERE, -1, TO_SHOOT},
    {85, {LEVEL_MIND}, GENERATOR, {2, 1, 0}, 30, {}, 1.5F, {2, 1, 2}, {2, 1, 0}, -1, TO_SHOOT},
    {18, MAYA, MAYA_STATUE, HERE, 0, {16, 16, 0}, 2.7F},
    {19, MAYA, MAYA_STATUE, HERE, 90, {16, 16, 0}, 2.7F},
    {20, MAYA, MAYA_STATUE, HERE, 0, {16, 16, 0}, 2.7F},
    {26, MAYA, MAYA_SMALL_BOULDER, HERE, 180, {0, 16, 14}, 1, HERE, NO_WALL, 305},

    {90, HIVES, HIVE_DRILL, ABOVE, 0, {-16, -16, -16}, 15, HERE, HERE, 35},
    {93, HIVES, HIVE_JAW, HERE, 180.1F, MIDDLE, 15, HERE, NO_WALL, 35},
    {129, HIVES, HIVE_JAW, HERE, 180, MIDDLE, 15, HERE, NO_WALL, 35},
    {94, HIVES, HIVE_JAW, HERE, 270.1F, MIDDLE, 15, HERE, NO_WALL, 35},
    {130, HIVES, HIVE_JAW, HERE, 270, MIDDLE, 15, HERE, NO_WALL, 35},
    {95, HIVES, HIVE_SQUEEZER, ABOVE, 270, ON_FLOOR, 10, HERE, NO_WALL, 35},
    {96, HIVES, HIVE_SQUEEZER, ABOVE, 180, ON_FLOOR, 10, HERE, NO_WALL, 35},
    {97, HIVES, HIVE_SAW, HERE, 180.1F, MIDDLE, 60, HERE, NO_WALL},
    {97, HIVES, HIVE_SAW, {0, 6, 0}, 180.3F, MIDDLE, 60, {0, 6, 0}, NO_WALL, 35},
    {98, HIVES, HIVE_SAW, HERE, 180, MIDDLE, 60, HERE, NO_WALL},
    {98, HIVES, HIVE_SAW, {6, 0, 0}, 180.2F, MIDDLE, 60, {6, 0, 0}, NO_WALL, 35},
    {99, HIVES, HIVE_STAMPER, ABOVE, 270, {0, 32, 98}, 6, HERE, NO_WALL, 35},
    {100, HIVES, HIVE_MAN_TRAP, ABOVE, 270, ON_FLOOR, 8, HERE, NO_WALL, 35},
    {101, HIVES, HIVE_MAN_TRAP, ABOVE, 180, ON_FLOOR, 8, HERE, NO_WALL, 35},
    {107, HIVES, HIVE_GRINDER, ABOVE, 270, ON_FLOOR, 8, HERE, NO_WALL, 35},
    {108, HIVES, HIVE_GRINDER, ABOVE, 180, ON_FLOOR, 8, HERE, NO_WALL, 35},
    {102, HIVES, HIVE_GENERATOR, HERE, 30, {}, 1.5F, ABOVE, HERE, -1, TO_SHOOT},
    {112, HIVES, HIVE_EGG, ABOVE, 0, {-104, -32, 0}, 1, HERE, HERE, -1, TO_SHOOT},

    // Around the corner of the cell.
    {113, HIVES, HIVE_PLAGUE_CORE, HERE, 0, {-68, 68, 248}, 1, BEFORE_MOUND},
    {113, HIVES, HIVE_PLAGUE_BASE, HERE, 0, {-170, -18, 0}, 1, HERE, HERE},
    {113, HIVES, HIVE_FIRST_CORNER, HERE, 0, {-78, 78, 268}, 1, BEFORE_MOUND, NO_WALL, -1, TO_SHOOT, BEFORE},
    {113, HIVES, HIVE_FIRST_CORNER + 1, HERE, 0, {-16, 16, 268}, 1, BEFORE_MOUND, NO_WALL, -1, TO_SHOOT, BEFORE},
    {113, HIVES, HIVE_FIRST_CORNER + 2, HERE, 0, {-78, 78, 164}, 1, BEFORE_MOUND, NO_WALL, -1, TO_SHOOT, BEFORE},
    {113, HIVES, HIVE_LAST_CORNER, HERE, 0, {-16, 16, 164}, 1, BEFORE_MOUND, NO_WALL, -1, TO_SHOOT, BEFORE},

    {114, HIVES, HIVE_ARM, HERE, 90, {}, 10},
    {114, HIVES, HIVE_ARM, HERE, 270, {}, 10, HERE, NO_WALL, -1, EVENT_CLASS_NONE, -2129920},
    {114, HIVES, HIVE_LEFT_BEAM, HERE, 90, {}, 10, HERE, NO_WALL, -1, EVENT_CLASS_WAY_HOME},
    {114, HIVES, HIVE_RIGHT_BEAM, HERE, 270, {}, 7, HERE, NO_WALL, -1, EVENT_CLASS_WAY_HOME},
    {114, HIVES, HIVE_BULBS, HERE, 180, {}, 10, HERE, NO_WALL, -1, EVENT_CLASS_NONE, -2113536},
    {114, HIVES, HIVE_BULBS, HERE, 0, {}, 10},
};
// clang-format on

} // namespace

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
