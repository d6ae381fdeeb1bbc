/*
 * Ties a laid item to its look and its blast. FindLaidKind names the object and the sprite class
 * for an item. BurstItem takes the class from the sprite to pick a row of BURSTS, removes the item
 * and spawns the blast. WaitsForSomebody is the common test behind WouldSetOffMine and
 * FindPlacesAtMines, which must agree on the cells around a mine. ClingToUnit moves charges from
 * the ground to a count and a time in the record of whoever stands there, and BurstClingingCharges
 * makes the blasts for such a count.
 */
#include "mission/weapons/LaidThings.h"

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "campaign/ItemNumber.h"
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
// The first row that fits counts, so one with ANY has to stand behind rows for single ids of its
// class. Rows without a sprite class keep EVENT_CLASS_NONE, for which BURSTS has nothing.
constexpr LaidKind KINDS[] = {
    {ITEM_GRENADE, GEAR_SATCHEL, 53, EVENT_CLASS_TIMED_CHARGE}, // bursts after ten seconds
    {ITEM_TOOL, GEAR_BREACHING_CHARGE, 53, EVENT_CLASS_TIMED_CHARGE},
    {ITEM_GRENADE, GEAR_MINE, 51, EVENT_CLASS_LAID_MINE}, // waits for somebody
    {ITEM_DEVICE, GEAR_BLISTER, 119, EVENT_CLASS_CLINGING_CHARGE},
    {ITEM_DEVICE, GEAR_SCREAMER, 120},
    {ITEM_BASE_1, ANY, 47, EVENT_CLASS_MOUNTED_GUN_1},
    {ITEM_BASE_2, ANY, 65, EVENT_CLASS_MOUNTED_GUN_2},
    {ITEM_TOOL, GEAR_CAMERA_BEACON, 55},
    {ITEM_TOOL, GEAR_SURVEY_BEACON, 57},
    {ITEM_CANISTER, GEAR_THUMPER, 121},
    {ITEM_CANISTER, GEAR_FLIPPER, 118, EVENT_CLASS_FLIPPER},
    {ITEM_CARGO, GEAR_RADIO_BEACON, 13},
    {ITEM_CARGO, GEAR_AIR_SAMPLER, 14},
    {ITEM_CARGO, GEAR_SEISMOGRAPH, 15},
    {ITEM_CARGO, GEAR_SPECTROSCOPE, 17},
    {ITEM_CARGO, GEAR_JAMMING_SET, 18},
    {ITEM_CARGO, GEAR_ULTRASONIC_HORN, 16},
    {ITEM_OF_MISSION, GEAR_SUPPLIES, 29},
    {ITEM_OF_MISSION, GEAR_BROOD_HEART, 20},
    {ITEM_OF_MISSION, GEAR_UPLINK, 7},
    {ITEM_OF_MISSION, GEAR_MEDICAL_REPORT, 26},
    {ITEM_OF_MISSION, GEAR_DISC, 27},
    {ITEM_OF_MISSION, GEAR_FOLDER_OF_PAPERS, 28},
    {ITEM_OF_MISSION, GEAR_STEEL_CASE, 29},
    {ITEM_OF_MISSION, GEAR_SEALED_VIAL, 30},
    {ITEM_OF_MISSION, GEAR_CLAY_TABLET, 21},
    {ITEM_OF_MISSION, GEAR_STONE_KNIFE, 22},
    {ITEM_OF_MISSION, GEAR_GOLDEN_ANKH, 23},
    {ITEM_OF_MISSION, GEAR_SCROLL, 24},
    {ITEM_OF_MISSION, GEAR_SMALL_STATUE, 25},
    {ITEM_OF_MISSION, GEAR_KEY, 10},
    {ITEM_OF_MISSION, GEAR_BOX_OF_SAMPLES, 11},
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
    // A copy, as the cell is still needed after RemoveItem.
    const ItemRecord record = g_lpWorldItems->m_Items[item];
    const auto* const burst =
        std::ranges::find(BURSTS, g_lpSprite->Slot(record.hSprite).spriteClass, &Burst::thing);
    if (burst == std::end(BURSTS))
        return;
    int radius = burst->radius, damage = burst->damage;
    // A radius of 0 in the row asks for the values of the equipment, with the skill applied to the
    // damage. If the id is unknown, both stay at 0 and the blast is spawned all the same.
    if (const EquipmentRecord* const charge = g_lpCharacterDatabase->GetEquipmentById(record.ItemId);
        radius == 0 && charge)
    {
        radius = charge->m_nRange * CELL_SIZE;
        damage = g_lpPlayerCharacter->ApplyExplosivesSkill(charge->m_nDamage, item);
    }
    if (IsMountedGun(burst->thing))
    {
        Topple(record.hSprite);
        // The 1 tells RemoveBurstItem that the number is an item; with 0 it would mean a car.
        g_lpNetwork->PostOutcome(COMMAND_OBJECT_GONE, {static_cast<uint16_t>(item), 1});
    }
    MakeUntouchable(record.hSprite);
    // The item leaves the ground before its blast starts.
    g_lpWorldItems->RemoveItem(item, !burst->stays);
    // The item's cell is the floor itself, one level below whoever stands on it. So 1 in levels is
    // the ground under his feet, and a mine in floor 0 bursts at 2 * LEVEL_HEIGHT, one level above
    // that.
    g_lpExplosions->Spawn({.at = {static_cast<float>(record.cell.x * CELL_SIZE + burst->aside),
                               static_cast<float>(record.cell.y * CELL_SIZE + burst->aside),
                               static_cast<float>((record.cell.z + burst->levels) * LEVEL_HEIGHT)},
        .type = EXPLOSION_BLAST,
        .scorch = true,
        .radius = radius,
        .damage = damage,
        .kind = burst->kind});
}

// The number is compared with MAX_ITEMS before it becomes an index. If the sprite is not, or no
// longer, a mounted gun, nothing happens.
void RemoveBurstItem(const CommandRecord& command)
{
    const auto [item, isItem, unused1, unused2] = command.operands;
    if (!isItem)
        DestroyCarOf(item);
    else if (item < MAX_ITEMS &&
             IsMountedGun(g_lpSprite->Slot(g_lpWorldItems->m_Items[item].hSprite).spriteClass))
        BurstItem(item);
}

// Timed charges and mounted guns are left out, as they do not wait for anyone. The cell in the
// record alone is no proof, so LiesAt has to confirm that the item is there.
static bool WaitsForSomebody(int item)
{
    const ItemRecord& record = g_lpWorldItems->m_Items[item];
    if (!record.IsArmed || !g_lpWorldItems->LiesAt(item, record.cell))
        return false;
    const int spriteClass = g_lpSprite->Slot(record.hSprite).spriteClass;
    return spriteClass == EVENT_CLASS_LAID_MINE || spriteClass == EVENT_CLASS_CLINGING_CHARGE;
}

static bool IsMineOn(const CellPoint& floor)
{
    for (int item = 0; item < MAX_ITEMS; item++)
        if (g_lpWorldItems->m_Items[item].cell == floor && WaitsForSomebody(item))
            return true;
    return false;
}

bool WouldSetOffMine(const CellPoint& cell)
{
    if (g_lpGameState->IsTeamGame())
        return false;
    // The cell is where somebody would stand, so mines are looked for one level lower: from (10,
    // 10, 1), at x and y from 9 to 11 on level 0. The grid is asked first, to spare a walk through
    // all items for empty cells.
    for (int y = cell.y - 1; y <= cell.y + 1; y++)
        for (int x = cell.x - 1; x <= cell.x + 1; x++)
            if (g_lpZoneMap->grid.At(x, y, cell.z - 1).item != 0 && IsMineOn({x, y, cell.z - 1}))
                return true;
    return false;
}

// The reverse of WouldSetOffMine, so both must change together: a mine at (10, 10, 0) gives the
// nine cells from (9, 9, 1) to (11, 11, 1). The edges of the map are not minded, so x or y can be
// -1. In a team game the list is empty.
std::vector<CellPoint> FindPlacesAtMines()
{
    std::vector<CellPoint> places;
    for (int item = 0; item < MAX_ITEMS && !g_lpGameState->IsTeamGame(); item++)
        if (WaitsForSomebody(item))
        {
            const CellPoint& floor = g_lpWorldItems->m_Items[item].cell;
            for (int y = floor.y - 1; y <= floor.y + 1; y++)
                for (int x = floor.x - 1; x <= floor.x + 1; x++)
                    places.push_back({x, y, floor.z + 1});
        }
    return places;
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
        // Only the first occupant of the column is compared.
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
    // Only the first charge sets the time, and later ones share it: at clock 100 the first sets
    // 103, and a second at 102 makes the count 2 but leaves 103.
    const auto cling = [](int32_t& charges, int32_t& time)
    {
        if (charges++ == 0)
            time = g_lpLocation->m_nMissionClock + STEPS;
        return true;
    };
    // Comes before the search for the victim, so the charges leave the ground even when the result
    // is false.
    ForgetChargesUnder(sprite);
    if (const int soldier = g_lpPlayerCharacter->FindBySprite(sprite); soldier != -1)
    {
        SoldierRecord& record = g_lpPlayerCharacter->Soldiers()[soldier];
        return cling(record.PendingBlasts, record.PendingBlastTime);
    }
    // In a creature, TimerActive is the count and TimerTick the time.
    MonsterRecord* const creature = g_lpMonster->FindCreature(sprite);
    return creature && cling(creature->TimerActive, creature->TimerTick);
}

void BurstClingingCharges(const WorldPoint& at, int count)
{
    constexpr float BESIDE = 24;
    constexpr int BODY = 48;
    const EquipmentRecord* const charge = g_lpCharacterDatabase->GetEquipmentById(GEAR_BLISTER);
    // One blast for each charge, at its own random height below 48. Without the equipment record
    // there are none.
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
