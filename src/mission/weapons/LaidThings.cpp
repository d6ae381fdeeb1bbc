#include "mission/weapons/LaidThings.h"

#include "campaign/CharacterDatabase.h"
#include "mission/level/Cars.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/MissionObjects.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/Explosions.h"
#include "network/Network.h"
#include "services/Random.h"

#include <algorithm>

namespace
{

constexpr int ANY = -1;
constexpr int TOOL = 8, DEVICE = 11, CANISTER = 12, CARGO = 30;
constexpr int CLINGING_CHARGE = 64;
constexpr LaidKind KINDS[] = {
    {ITEM_GRENADE, 44, 53, EVENT_CLASS_TIMED_CHARGE}, // bursts after ten seconds
    {TOOL, 73, 53, EVENT_CLASS_TIMED_CHARGE},
    {ITEM_GRENADE, 45, 51, EVENT_CLASS_LAID_MINE}, // waits for somebody
    {DEVICE, CLINGING_CHARGE, 119, EVENT_CLASS_CLINGING_CHARGE},
    {DEVICE, 66, 120},
    {ITEM_BASE_1, ANY, 47, EVENT_CLASS_MOUNTED_GUN_1},
    {ITEM_BASE_2, ANY, 65, EVENT_CLASS_MOUNTED_GUN_2},
    {TOOL, 48, 55},
    {TOOL, 157, 57},
    {CANISTER, 154, 121},
    {CANISTER, 155, 118, EVENT_CLASS_FLIPPER},
    {CARGO, 170, 13},
    {CARGO, 171, 14},
    {CARGO, 172, 15},
    {CARGO, 173, 17},
    {CARGO, 174, 18},
    {CARGO, 175, 16},
    {ITEM_OF_MISSION, 51, 29},
    {ITEM_OF_MISSION, 178, 20},
    {ITEM_OF_MISSION, 188, 7},
    {ITEM_OF_MISSION, 193, 26},
    {ITEM_OF_MISSION, 194, 27},
    {ITEM_OF_MISSION, 195, 28},
    {ITEM_OF_MISSION, 196, 29},
    {ITEM_OF_MISSION, 197, 30},
    {ITEM_OF_MISSION, 198, 21},
    {ITEM_OF_MISSION, 199, 22},
    {ITEM_OF_MISSION, 200, 23},
    {ITEM_OF_MISSION, 201, 24},
    {ITEM_OF_MISSION, 202, 25},
    {ITEM_OF_MISSION, 208, 10},
    {ITEM_OF_MISSION, 211, 11},
};

struct Burst
{
    MapEventClass thing;
    int aside; // from the corner of its cell, in x and y
    int levels;
    DamageKind kind;
    bool stays;     // its sprite goes by itself, or shows the wreck
    int radius = 0; // both are those of the item if there are none here
    int damage = 0;
};
constexpr Burst BURSTS[] = {
    {EVENT_CLASS_LAID_MINE, 32, 2, DAMAGE_TEARING, false},
    {EVENT_CLASS_TIMED_CHARGE, 16, 1, DAMAGE_CHARGE, true},
    {EVENT_CLASS_CLINGING_CHARGE, 32, 2, DAMAGE_TEARING, false},
    {EVENT_CLASS_MOUNTED_GUN_1, 16, 1, DAMAGE_TEARING, true, 32, 20},
    {EVENT_CLASS_MOUNTED_GUN_2, 16, 1, DAMAGE_TEARING, true, 32, 20},
};

} // namespace

const LaidKind* FindLaidKind(const ItemRecord& item)
{
    const auto* const kind = std::ranges::find_if(KINDS, [&item](const LaidKind& row)
        { return row.itemClass == item.ItemClass && (row.id == item.ItemId || row.id == ANY); });
    return kind == std::end(KINDS) ? nullptr : kind;
}

void BurstItem(int item)
{
    const ItemRecord record = g_lpWorldItems->m_Items[item];
    const auto* const burst =
        std::ranges::find(BURSTS, g_lpSprite->Slot(record.hSprite).spriteClass, &Burst::thing);
    if (burst == std::end(BURSTS))
        return;
    int radius = burst->radius, damage = burst->damage;
    if (const EquipmentRecord* const charge = g_lpCharacterDatabase->GetEquipmentById(record.ItemId);
        radius == 0 && charge)
    {
        radius = charge->m_nRange * CELL_SIZE;
        damage = g_lpPlayerCharacter->ApplyExplosivesSkill(charge->m_nDamage, item);
    }
    if (IsMountedGun(burst->thing))
    {
        Topple(record.hSprite);
        g_lpNetwork->PostOutcome(COMMAND_OBJECT_GONE, {static_cast<uint16_t>(item), 1});
    }
    MakeUntouchable(record.hSprite);
    g_lpWorldItems->RemoveItem(item, !burst->stays);
    g_lpExplosions->Spawn({.at = {static_cast<float>(record.cell.x * CELL_SIZE + burst->aside),
                               static_cast<float>(record.cell.y * CELL_SIZE + burst->aside),
                               static_cast<float>((record.cell.z + burst->levels) * LEVEL_HEIGHT)},
        .type = EXPLOSION_BLAST,
        .scorch = true,
        .radius = radius,
        .damage = damage,
        .kind = burst->kind});
}

void RemoveBurstItem(const CommandRecord& command)
{
    const auto [item, isItem, unused1, unused2] = command.operands;
    if (!isItem)
        DestroyCarOf(item);
    else if (item < MAX_ITEMS &&
             IsMountedGun(g_lpSprite->Slot(g_lpWorldItems->m_Items[item].hSprite).spriteClass))
        BurstItem(item);
}

// Those that have just clung to somebody lie there no more. Their sprites go by themselves.
static void ForgetChargesUnder(int sprite)
{
    for (int item = 0; item < MAX_ITEMS; item++)
    {
        const ItemRecord& record = g_lpWorldItems->m_Items[item];
        if (g_lpSprite->Slot(record.hSprite).spriteClass != EVENT_CLASS_CLINGING_CHARGE ||
            !g_lpWorldItems->LiesAt(item, record.cell))
            continue;
        const OccupancyCell& column = g_lpZoneMap->occupancy.At(record.cell.x, record.cell.y);
        if (column.count > 0 && column.occupants[0].slot == sprite)
        {
            MakeUntouchable(record.hSprite);
            g_lpWorldItems->RemoveItem(item, false);
        }
    }
}

bool ClingToUnit(int sprite)
{
    constexpr int STEPS = 3; // of the clock
    const auto cling = [](int32_t& charges, int32_t& time)
    {
        if (charges++ == 0)
            time = g_lpLocation->m_nMissionClock + STEPS;
        return true;
    };
    ForgetChargesUnder(sprite);
    if (const int soldier = g_lpPlayerCharacter->FindBySprite(sprite); soldier != -1)
    {
        SoldierRecord& record = g_lpPlayerCharacter->Soldiers()[soldier];
        return cling(record.PendingBlasts, record.PendingBlastTime);
    }
    MonsterRecord* const creature = g_lpMonster->FindCreature(sprite);
    return creature && cling(creature->TimerActive, creature->TimerTick);
}

void BurstClingingCharges(const WorldPoint& at, int count)
{
    constexpr float BESIDE = 24;
    constexpr int BODY = 48;
    const EquipmentRecord* const charge = g_lpCharacterDatabase->GetEquipmentById(CLINGING_CHARGE);
    for (int i = 0; charge && i < count; i++)
    {
        const auto height = static_cast<float>(GameRand() % BODY);
        g_lpExplosions->Spawn({.at = {at.x + BESIDE, at.y + BESIDE, at.z + height},
            .type = EXPLOSION_BLAST,
            .scorch = true,
            .radius = charge->m_nRange * CELL_SIZE,
            .damage = charge->m_nDamage,
            .kind = DAMAGE_TEARING});
    }
}
