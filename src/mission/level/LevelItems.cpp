/*
 * Draws the loose items of the levels that have a table of chances. SetUpLevelItems picks the
 * table by the level's type, makes 60 weighted draws from it and puts the class and id of each
 * item that has a record into the game state's list, closed by -1. For other levels the list stays
 * as it was.
 */
#include "mission/level/Level.h"

#include "campaign/CharacterDatabase.h"
#include "campaign/ItemNumber.h"
#include "services/Random.h"

namespace
{

constexpr int DRAWS = 60;

enum ItemKind : uint8_t
{
    EQUIPMENT,
    WEAPON,
};
struct ItemChance
{
    ItemKind kind;
    int id;
    int percent;
};

// The percents of a table must reach at least 100, since nothing else stops the walk through it;
// these make exactly 100.
constexpr ItemChance SUBMARINE[] = {
    {EQUIPMENT, GEAR_PADDED_VEST, 10},
    {EQUIPMENT, GEAR_RED_AMPOULE, 30},
    {EQUIPMENT, GEAR_BLACK_AMPOULE, 15},
    {WEAPON, GUN_PSALM, 30},
    {WEAPON, GUN_HARROW, 15},
};
// Temples and hives. The last weapon is a little rarer than it says: these make 101.
constexpr ItemChance UNDERGROUND[] = {
    {EQUIPMENT, GEAR_GRENADE, 3},
    {EQUIPMENT, GEAR_HEAVY_GRENADE, 3},
    {EQUIPMENT, GEAR_PLATED_VEST, 6},
    {EQUIPMENT, GEAR_MIRROR_COAT, 4},
    {EQUIPMENT, GEAR_SHELL_SUIT, 4},
    {EQUIPMENT, GEAR_BASTION, 6},
    {EQUIPMENT, GEAR_RED_AMPOULE, 18},
    {EQUIPMENT, GEAR_BLACK_AMPOULE, 12},
    {WEAPON, GUN_OX, 8},
    {WEAPON, GUN_BULLFROG, 8},
    {WEAPON, GUN_SWARM, 4},
    {WEAPON, GUN_HERON, 5},
    {WEAPON, GUN_PIKE, 3},
    {WEAPON, GUN_HALBERD, 3},
    {WEAPON, GUN_GISARME, 3},
    {WEAPON, GUN_LAMPLIGHTER, 8},
    {WEAPON, GUN_THRESHER, 3},
};
constexpr ItemChance SHIP[] = {
    {EQUIPMENT, GEAR_BLISTER, 15},
    {EQUIPMENT, GEAR_SCREAMER, 15},
    {WEAPON, GUN_LODESTAR, 20},
    {WEAPON, GUN_CHOIR, 15},
    {WEAPON, GUN_HALO, 20},
    {WEAPON, GUN_CENSER, 15},
};

std::span<const ItemChance> ChancesIn(int32_t levelType)
{
    switch (levelType)
    {
    case LEVEL_SUBMARINE_BASE:
    case LEVEL_SOUTH_ICE:
        return SUBMARINE;
    case LEVEL_MONASTERY:
    case LEVEL_MONASTERY_INSIDE:
    case LEVEL_MAYA:
    case LEVEL_FIRST_HIVE:
    case LEVEL_FIRST_HIVE + 1:
    case LEVEL_LAST_HIVE:
        return UNDERGROUND;
    case LEVEL_UFO_MAYA:
    case LEVEL_UFO_SUBMARINE_BASE:
        return SHIP;
    default:
        return {};
    }
}

// The class of an item that has a record, else -1.
int32_t ClassOf(const ItemChance& item)
{
    if (item.kind == WEAPON)
    {
        const WeaponRecord* weapon = g_lpCharacterDatabase->GetWeaponById(item.id);
        return weapon ? weapon->m_nClass : -1;
    }
    const EquipmentRecord* equipment = g_lpCharacterDatabase->GetEquipmentById(item.id);
    return equipment ? equipment->m_nClass : -1;
}

} // namespace

void CLevel::SetUpLevelItems(int32_t levelType)
{
    const std::span<const ItemChance> chances = ChancesIn(levelType);
    if (chances.empty())
        return;
    auto place = g_lpGameState->m_LevelItems.begin();
    // Each draw uses up one random number, even if its item is left out, so the same seed leads to
    // the same numbers afterwards. With the end mark the list may need 61 places.
    for (int i = 0; i < DRAWS; i++)
    {
        int draw = GameRand() % 100;
        const ItemChance* item = chances.data();
        // A 45 in the submarine table loses 10, then 30, and the 5 that is left falls within the
        // 15 of the black ampoule.
        while (draw >= item->percent)
            draw -= item++->percent;
        if (const int32_t itemClass = ClassOf(*item); itemClass >= 0)
            *place++ = {itemClass, item->id};
    }
    *place = {-1, -1};
}
