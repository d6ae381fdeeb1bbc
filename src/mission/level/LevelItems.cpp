#include "mission/level/Level.h"

#include "campaign/CharacterDatabase.h"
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

constexpr ItemChance SUBMARINE[] = {
    {EQUIPMENT, 38, 10},
    {EQUIPMENT, 56, 30},
    {EQUIPMENT, 57, 15},
    {WEAPON, 11, 30},
    {WEAPON, 26, 15},
};
// Temples and hives. The last weapon is a little rarer than it says: these make 101.
constexpr ItemChance UNDERGROUND[] = {
    {EQUIPMENT, 36, 3},
    {EQUIPMENT, 37, 3},
    {EQUIPMENT, 39, 6},
    {EQUIPMENT, 40, 4},
    {EQUIPMENT, 41, 4},
    {EQUIPMENT, 42, 6},
    {EQUIPMENT, 56, 18},
    {EQUIPMENT, 57, 12},
    {WEAPON, 10, 8},
    {WEAPON, 19, 8},
    {WEAPON, 22, 4},
    {WEAPON, 23, 5},
    {WEAPON, 24, 3},
    {WEAPON, 25, 3},
    {WEAPON, 27, 3},
    {WEAPON, 32, 8},
    {WEAPON, 33, 3},
};
constexpr ItemChance SHIP[] = {
    {EQUIPMENT, 64, 15},
    {EQUIPMENT, 66, 15},
    {WEAPON, 28, 20},
    {WEAPON, 29, 15},
    {WEAPON, 30, 20},
    {WEAPON, 31, 15},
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
    for (int i = 0; i < DRAWS; i++)
    {
        int draw = GameRand() % 100;
        const ItemChance* item = chances.data();
        while (draw >= item->percent)
            draw -= item++->percent;
        if (const int32_t itemClass = ClassOf(*item); itemClass >= 0)
            *place++ = {itemClass, item->id};
    }
    *place = {-1, -1};
}
