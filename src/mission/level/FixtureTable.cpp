/*
 * Lookup tables that tell, for the type of the level and mostly the variant of its zone, which
 * files hold the animated parts of the map, where each animation is placed and what light it
 * gives. The three functions read g_lpLevel on each call and keep nothing, so the level must be
 * set up before them. Files and lights are found by the level's own type, while places first fold
 * related types into one. For files, places and lights the first row that fits wins, so the order
 * of rows matters.
 */
#include "mission/level/FixtureTable.h"

#include "mission/level/Level.h"

#include <algorithm>
#include <cstdint>
#include <initializer_list>

namespace
{

constexpr int ANY = -1;
constexpr int INSIDE = -2; // every variant but the first

// With INSIDE the variants 1 and 2 match and 0 does not; a plain number matches itself alone.
constexpr bool IsVariant(int wanted, int variant)
{
    return wanted == ANY || (wanted == INSIDE ? variant != 0 : wanted == variant);
}

// Numbers of animations.
class Numbers
{
public:
    // Each number sets one bit, so a repeated one changes nothing. All must lie in 0 to 31, as a
    // shift by 32 or more is undefined here.
    constexpr Numbers(std::initializer_list<int> numbers)
    {
        for (const int number : numbers)
            m_nBits |= 1U << number;
    }
    constexpr bool Has(int number) const
    {
        // The range is tested before the shift, so an animation below 0 or above 31 is in no set,
        // not even in ALL.
        return number >= 0 && number < 32 && (m_nBits >> number & 1) != 0;
    }

private:
    uint32_t m_nBits = 0;
};
constexpr Numbers ALL{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23,
    24, 25, 26, 27, 28, 29, 30, 31};

// Rows must use this constant itself: FindFixtureFiles compares the pointer, not the text, to
// learn whether a row has a folder of its own.
constexpr const char* OF_GRAPHICS = ""; // the folder of the zone's graphics

struct FileRow
{
    int levelType;
    int variant;
    const char* animations;
    const char* folder; // below that of all levels
};

// An animation without a row here is still placed, with the defaults of FixturePlace.
struct PlaceRow
{
    int levelType;
    int variant;
    Numbers animations;
    ScreenPoint offset;
    CellPoint cell{0, 0, 0};
};

// These rows know no variant. If two fit the same animation, the later one replaces the bias and
// the shine of the earlier, as the loop in FindFixturePlace runs to the end.
struct BiasRow
{
    int levelType;
    Numbers animations;
    float bias;
    bool shines = false;
};

// Asked before PLACES, so a row here wins over any place given there.
struct LeftOutRow
{
    int levelType;
    int variant;
    Numbers animations;
};

struct LightRow
{
    int levelType;
    Numbers animations;
    FixtureLight light;
};

// clang-format off
constexpr FileRow FILES[] = {
    {0, ANY, "Internal_Sub_Base", "Internal Submarine Base"},
    {3, ANY, "fcp", "fcp"},
    {4, ANY, "labs", "lab"},
    {5, ANY, "Uptown_Residential", "Uptown Residential"},
    {6, ANY, "Up Com", "Uptown Commercial"},
    {7, ANY, "Mid Res", "City Midtown Residential"},
    {8, ANY, "City_Midtown_Commercial", "City Midtown Commercial"},
    {9, ANY, "City_Slum_Commercial", "City Slum Commercial"},
    {10, ANY, "City_Slum_Residential", "City Slum Residential"},
    {11, ANY, "Industrial_Steelworks", "Industrial Steelworks"},
    {12, ANY, "Industrial_General", "Industrial General"},
    {13, ANY, "Docks", "Docks"},
    {14, 0, "Oriental_External", "Oriental External"},
    {14, INSIDE, "Oriental_Internal", "Oriental Internal"},
    {15, ANY, "Oriental_Internal", "Oriental Internal"},
    {16, ANY, "Sewers", "Sewers"},
    {17, 0, "External_Maya", "External Maya"},
    {18, ANY, "Lair", OF_GRAPHICS},
    {19, ANY, "Lair", OF_GRAPHICS},
    {20, 0, "Greenstuff", OF_GRAPHICS}, {20, 1, "fleshystuff", OF_GRAPHICS}, {20, 2, "Lair", OF_GRAPHICS},
    {21, 0, "Greenstuff", OF_GRAPHICS}, {21, 1, "fleshystuff", OF_GRAPHICS}, {21, 2, "Lair", OF_GRAPHICS},
    {22, 0, "Greenstuff", OF_GRAPHICS}, {22, 1, "fleshystuff", OF_GRAPHICS}, {22, 2, "Lair", OF_GRAPHICS},
    {25, 0, "Mind_Entry", "mindentry"},
    {25, INSIDE, "Brood_Mind", "mind"},
    {26, ANY, "UFO", "UFO"},
    {27, ANY, "UFO", "UFO"},
};

constexpr PlaceRow PLACES[] = {
    {0, ANY, {7}, {-11, 1}},
    {4, ANY, {17}, {-2, -10}}, {4, ANY, {5, 23}, {0, -16}}, {4, ANY, {9}, {0, -16}, {1, 0, 0}}, {4, ANY, {4, 22}, {0, 0}, {2, 0, 0}},
    {5, ANY, {16, 19, 21}, {32, 0}}, {5, ANY, {10}, {-16, 0}}, {5, ANY, {4}, {0, -2}},
    {6, ANY, {9, 10, 12}, {0, -16}}, {6, ANY, {7}, {0, 16}}, {6, ANY, {6}, {-30, 0}}, {6, ANY, {13, 14}, {-32, 0}},
        {6, ANY, {15, 16}, {32, 0}}, {6, ANY, {8}, {-78, -9}},
    {7, ANY, {14, 20}, {-32, 0}}, {7, ANY, {10}, {-16, 0}}, {7, ANY, {18}, {16, 0}}, {7, ANY, {1, 17, 19}, {32, 0}},
        {7, ANY, {21}, {-16, -16}}, {7, ANY, {12}, {0, -16}},
    {8, ANY, {8}, {0, -6}}, {8, ANY, {22}, {13, -9}}, {8, ANY, {23}, {-3, -14}},
    {9, ANY, {12}, {0, 10}},
    {11, ANY, {17, 18}, {-32, -16}}, {11, ANY, {16}, {0, 16}}, {11, ANY, {6}, {-32, 0}}, {11, ANY, {19}, {-2, -10}}, {11, ANY, {21}, {32, 0}},
    {12, ANY, {18}, {-2, -10}}, {12, ANY, {7}, {-32, 0}}, {12, ANY, {0}, {-32, -16}}, {12, ANY, {2}, {0, 16}}, {12, ANY, {12}, {-64, 0}, {-1, 0, 0}},
    {13, ANY, {1}, {0, -16}}, {13, ANY, {3}, {-32, 0}},
    {14, ANY, {4}, {0, 16}}, {14, ANY, {6, 7}, {-32, 2}}, {14, ANY, {8, 12}, {-64, 2}},
    {16, ANY, {6}, {-8, 0}},
    {18, ANY, {12}, {38, -5}}, {18, ANY, {0}, {-32, -16}}, {18, ANY, {1, 7}, {-32, 0}}, {18, ANY, {2, 3}, {32, 0}}, {18, ANY, {8}, {32, -16}}, {18, ANY, {13}, {9, -18}},
    {20, 0, {10, 21}, {32, 0}}, {20, 0, {17}, {-32, 0}}, {20, 0, {19}, {52, 0}}, {20, 0, {18}, {-32, 4}}, {20, 0, {9}, {0, 16}},
    {20, 1, {22}, {-2, 0}}, {20, 1, {9}, {2, 0}}, {20, 1, {21}, {0, 16}},
    {25, 0, {0}, {32, 0}}, {25, 0, {2}, {-32, -16}},
    {25, INSIDE, {7}, {0, 16}}, {25, INSIDE, {9, 13}, {32, 0}}, {25, INSIDE, {14}, {32, -16}}, {25, INSIDE, {4}, {32, 16}}, {25, INSIDE, {1, 12}, {0, -16}},
        {25, INSIDE, {3}, {-28, 0}}, {25, INSIDE, {8}, {32, -16}}, {25, INSIDE, {5}, {0, 12}}, {25, INSIDE, {0}, {20, 0}, {129, 129, 23}},
    {26, ANY, {12}, {0, 16}, {1, 1, 0}}, {26, ANY, {4}, {0, -32}}, {26, ANY, {3, 5}, {0, -16}}, {26, ANY, {1}, {-32, 0}},
};

// FindFixturePlace adds another -1e9 for all types but LEVEL_UFO_MAYA. So animation 9 of type 6
// ends at -2e9, while the 1e9 of animation 6 of type 14 is cancelled to 0.
constexpr BiasRow BIASES[] = {
    {6, {9, 10, 12}, -1e9F}, {7, {12}, -1e9F}, {8, {1, 2}, -1e9F}, {9, {2}, -1e9F}, {11, {17, 18}, -1e9F, true},
    {13, {4}, -1e9F}, {13, {1}, -16777216}, {14, {6, 7, 8, 12}, 1e9F},
};

constexpr LeftOutRow LEFT_OUT[] = {
    {2, ANY, ALL}, {23, ANY, ALL}, {24, ANY, ALL}, {5, ANY, {14}}, {9, ANY, {16}}, {17, INSIDE, ALL}, {17, ANY, {2, 4}},
    {20, 0, {4}}, {20, 2, ALL},
};

constexpr LightRow LIGHTS[] = {
    {5, {22, 23, 24}, {2, 15, 8, 8}},
    {6, {13, 16}, {4, 15, 15, 15}}, {6, {14, 15}, {4, 8, 8, 15}},
    {7, {17, 18}, {4, 8, 8, 15}}, {7, {19, 20}, {4, 15, 8, 8}}, {7, {21}, {4, 15, 15, 15}},
    {8, {19}, {4, 8, 8, 15}}, {8, {20}, {4, 15, 8, 8}}, {8, {21, 22}, {4, 15, 15, 15}},
    {9, {6, 12}, {5, 8, 8, 15}}, {9, {8}, {5, 15, 15, 8}}, {9, {13}, {3, 8, 8, 15}}, {9, {15}, {3, 15, 8, 8}},
    {10, {15}, {3, 15, 8, 8}},
    {11, {7, 8}, {4, 15, 8, 8}}, {11, {10, 11}, {3, 8, 15, 8}}, {11, {22}, {5, 15, 8, 8}},
    {12, {5, 6}, {4, 15, 8, 8}}, {12, {8, 9}, {3, 8, 15, 8}}, {12, {17}, {5, 15, 8, 8}},
    {15, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9}, {3, 15, 15, 8, true}},
};
// clang-format on

// Some types share their rows.
int FirstOfKind(int levelType)
{
    // Only FindFixturePlace folds types this way; FILES and LIGHTS need rows under each type's own
    // number.
    switch (levelType)
    {
    case LEVEL_OLD_LAIR:
        return LEVEL_LAIR;
    case LEVEL_PORTAL_HIVE:
    case LEVEL_LAST_HIVE:
        return LEVEL_FIRST_HIVE;
    case LEVEL_UFO_SUBMARINE_BASE:
        return LEVEL_UFO_MAYA;
    default:
        return levelType;
    }
}

} // namespace

std::optional<FixtureFiles> FindFixtureFiles()
{
    const int variant = g_lpLevel->Zone().variant;
    const auto* const row = std::ranges::find_if(FILES, [variant](const FileRow& file)
        { return file.levelType == g_lpLevel->m_nLevelType && IsVariant(file.variant, variant); });
    // A type may have rows for some variants only: type 17 has files in variant 0 and nothing in
    // the others.
    if (row == std::end(FILES))
        return std::nullopt;
    const bool hasOwn = row->folder != OF_GRAPHICS;
    // A row for ANY variant takes the first graphics folder, and a row bound to a variant takes
    // the one with that index: type 20 in variant 1 reads m_GraphicsFolders[1].
    const int graphics = row->variant == ANY ? 0 : variant;
    // The level's graphics folder must already end in a slash, because the name of the subfolder
    // is put straight after it.
    const std::string folder = hasOwn ? "Data/Graphics/16-Bit/Levels/" + std::string(row->folder) + "/"
                                      : g_lpLevel->m_GraphicsFolders[graphics];
    return FixtureFiles{
        "Data/Graphics/Animations/" + std::string(row->animations) + ".Dat", folder + "Animations/"};
}

std::optional<FixturePlace> FindFixturePlace(int animation)
{
    const int levelType = FirstOfKind(g_lpLevel->m_nLevelType);
    const int variant = g_lpLevel->Zone().variant;
    // Generic, since it serves both LEFT_OUT and PLACES; a row needs levelType, variant and
    // animations to be tested by it.
    const auto isAbout = [&](const auto& row) {
        return row.levelType == levelType && IsVariant(row.variant, variant) && row.animations.Has(animation);
    };
    if (std::ranges::any_of(LEFT_OUT, isAbout))
        return std::nullopt;
    FixturePlace place;
    if (const auto* const row = std::ranges::find_if(PLACES, isAbout); row != std::end(PLACES))
    {
        place.offset = row->offset;
        place.cell = row->cell;
    }
    for (const BiasRow& row : BIASES)
        if (row.levelType == levelType && row.animations.Has(animation))
        {
            place.depthBias = row.bias;
            place.shines = row.shines;
        }
    constexpr int OF_THE_MIND = 14;
    // False in one case alone: animation 14 of LEVEL_MIND in a variant other than 0.
    place.canBeHit = levelType != LEVEL_MIND || variant == 0 || animation != OF_THE_MIND;
    constexpr float BELOW_ALL = -1e9F;
    // This has to follow the loop, which assigns the bias and would wipe out anything added before
    // it.
    if (levelType != LEVEL_UFO_MAYA)
        place.depthBias += BELOW_ALL;
    return place;
}

// The pointer leads into a constant table, so it stays valid and is not to be freed. Null means
// that the animation gives no light.
const FixtureLight* FindFixtureLight(int animation)
{
    const auto* const row = std::ranges::find_if(LIGHTS, [animation](const LightRow& light)
        { return light.levelType == g_lpLevel->m_nLevelType && light.animations.Has(animation); });
    return row == std::end(LIGHTS) ? nullptr : &row->light;
}
