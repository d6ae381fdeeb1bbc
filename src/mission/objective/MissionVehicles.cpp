/*
 * Places the things that a mission wants wrecked, wears them down and lets them end. KINDS gives
 * each its strength, target class and closed cells; BURSTS and PIECES say how it goes up. Motor
 * vehicles go through DamageVehicle, in stages that UpdateVehicleDamage moves on. The others go
 * through DestroyVehicle, after which some are gone at once and the rest count turns until
 * EndFall. All work on VehicleRecord, and FindVehicle and IsVehicleLeft pass over a record whose
 * sprite is -1.
 */
#include "mission/objective/MissionVehicles.h"

#include "campaign/CharacterDatabase.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/MissionObjects.h"
#include "mission/objective/Objective.h"
#include "mission/units/Placement.h"
#include "mission/weapons/Explosions.h"
#include "mission/weapons/Gore.h"
#include "render/ScriptCommands.h"
#include "services/Random.h"

#include <algorithm>

namespace
{

struct VehicleKind
{
    int type;
    int strength; // eggs have theirs from the file
    MapEventClass target;
    int heading; // -1: any
    int width;   // of the closed cells
    int depth;
    int height;
    bool coversFloor; // nobody gets under it, either
    int seenThroughWalls;
};
// KindOf hands out the first row for a type that is not listed, so what stands first is also the
// fallback.
constexpr VehicleKind KINDS[] = {
    {OBJECT_EGG, 0, EVENT_CLASS_EGG, 10, 1, 1, 3, false, 0},
    {OBJECT_TRUCK, 50, EVENT_CLASS_TRUCK, 10, 3, 5, 4, true, 0},
    {OBJECT_TOTEM, 150, EVENT_CLASS_MISSION_OBJECT, 0, 1, 1, 4, false, 0},
    {OBJECT_CRATE, 25, EVENT_CLASS_MISSION_OBJECT, 0, 1, 1, 2, false, 2},
    {OBJECT_ARMOURED_CAR, 150, EVENT_CLASS_TRUCK, 10, 3, 5, 4, true, 0},
    {OBJECT_ENERGY_DRAIN, 150, EVENT_CLASS_MISSION_OBJECT, 10, 1, 1, 4, false, 0},
    {OBJECT_GENERATOR, 3, EVENT_CLASS_VEHICLE, 202, 2, 2, 6, true, 0},
    {OBJECT_PUMP, 50, EVENT_CLASS_MISSION_OBJECT, 180, 1, 1, 2, false, 2},
    {OBJECT_BROOD_MACHINE, 50, EVENT_CLASS_MISSION_OBJECT, -1, 1, 1, 2, false, 2},
};

const VehicleKind& KindOf(int type)
{
    const auto* const kind = std::ranges::find(KINDS, type, &VehicleKind::type);
    return kind == std::end(KINDS) ? KINDS[0] : *kind;
}

constexpr bool IsMotorVehicle(int type)
{
    return type == OBJECT_TRUCK || type == OBJECT_ARMOURED_CAR;
}

// Of a motor vehicle.
enum DamageStage
{
    // Odd stages are passed by time: UpdateVehicleDamage ends them after eight turns. Even ones
    // wait for DamageVehicle to bring the strength below zero.
    WHOLE = 0,
    BREAKS = 1, // it burns, and the damage is seen a little later
    DAMAGED = 2,
    BREAKS_AGAIN = 3,
    BADLY_DAMAGED = 4,
};

// Of the pictures of motor vehicles, and of totems.
constexpr int FIRST_DAMAGE = 1;
constexpr int SECOND_DAMAGE = 2;
constexpr int WRECK = 3;
constexpr int FALLEN_TOTEM = 4;

constexpr uint8_t DRAIN_ENDS[] = {SCRIPT_DELAY, 0, SCRIPT_MODE, 6, 6, 6, 6, 11, SCRIPT_CLOSE};
constexpr uint8_t MODEL_ENDS[] = {
    SCRIPT_DELAY, 0, SCRIPT_MODE, 0, 0, 0, 0, 0, 0, SCRIPT_REMOVE, SCRIPT_CLOSE};

WorldPoint Beside(const CellPoint& cell, int x, int y, int z)
{
    return {static_cast<float>(cell.x * CELL_SIZE + x), static_cast<float>(cell.y * CELL_SIZE + y),
        static_cast<float>(cell.z * LEVEL_HEIGHT + z)};
}

// Leaves the topmost level of the map alone, even if the column would reach it. Below that, a
// column of height 4 from level 1 covers levels 1 to 4.
void SetColumn(const CellPoint& cell, int height, int type)
{
    for (int level = cell.z; level < std::min(cell.z + height, MAP_LEVELS - 1); level++)
        g_lpZoneMap->grid.SetCellType(cell.x, cell.y, level, type);
}

// --- The end.

struct Burst
{
    int type; // of what bursts
    int dx, dy, dz;
    int explosion;
    int radius;
    int damage;
    bool heard;
    int delay;
    int slowness;
};
// Each row is one blast, and a type may have several: the generator gets four, with delays of 0,
// 10, 15 and 20. Motor vehicles have no rows, as BurstMotorVehicle sees to them.
constexpr Burst BURSTS[] = {
    {OBJECT_EGG, 16, 16, 8, 8, 0, 0, true, 0, 1},
    {OBJECT_TOTEM, 16, 16, 16, 10, 64, 50, true, 0, 0},
    {OBJECT_CRATE, 32, 32, 0, 10, 0, 0, true, 0, 0},
    {OBJECT_ENERGY_DRAIN, 16, 16, 0, 10, 64, 50, true, 0, 0},
    {OBJECT_ENERGY_DRAIN, 16, 16, 64, 6, 64, 50, true, 0, 0},
    {OBJECT_GENERATOR, 16, 48, 16, 10, 0, 0, true, 0, 0},
    {OBJECT_GENERATOR, 48, 48, 32, 10, 0, 0, true, 10, 0},
    {OBJECT_GENERATOR, 48, 16, 48, 10, 0, 0, true, 15, 0},
    {OBJECT_GENERATOR, 16, 16, 80, 10, 0, 0, true, 20, 0},
    {OBJECT_PUMP, 24, 24, 0, 10, 32, 25, true, 0, 0},
    {OBJECT_BROOD_MACHINE, 24, 24, 16, 10, 32, 25, true, 0, 0},
    {OBJECT_BROOD_MACHINE, 24, 24, 48, 6, 32, 25, false, 3, 0},
};

struct Pieces
{
    int type;
    int dx, dy, dz;
    int gore;
};
constexpr Pieces PIECES[] = {
    {OBJECT_EGG, 0, 0, 32, 21},
    {OBJECT_CRATE, 0, 0, 32, 22},
    {OBJECT_CRATE, 0, 0, 16, 21},
    {OBJECT_ENERGY_DRAIN, 0, 0, 80, 22},
    {OBJECT_GENERATOR, 0, 0, 128, 22},
    {OBJECT_GENERATOR, 32, 32, 128, 22},
    {OBJECT_PUMP, 16, 16, 48, 22},
    {OBJECT_BROOD_MACHINE, 0, 0, 16, 21},
};

void BurstVehicle(int type, const CellPoint& cell)
{
    for (const Burst& burst : BURSTS)
        if (burst.type == type)
            g_lpExplosions->Spawn({.at = Beside(cell, burst.dx, burst.dy, burst.dz),
                .type = burst.explosion,
                .scorch = true,
                .slowness = burst.slowness,
                .radius = burst.radius,
                .damage = burst.damage,
                .kind = type == OBJECT_EGG ? DAMAGE_SLIME : DAMAGE_TEARING,
                .heard = burst.heard,
                .delay = burst.delay});
    for (const Pieces& pieces : PIECES)
        if (pieces.type == type)
            SpawnGore(Beside(cell, pieces.dx, pieces.dy, pieces.dz), pieces.gore);
}

void BurstMotorVehicle(const CellPoint& cell)
{
    const int low = LEVEL_HEIGHT / 2;
    g_lpExplosions->Spawn({.at = Beside(cell, 80, 80, 2 * LEVEL_HEIGHT - low),
        .type = EXPLOSION_FIREBALL,
        .scorch = true,
        .slowness = 1,
        .kind = DAMAGE_TEARING});
    g_lpExplosions->Spawn({.at = Beside(cell, 80, 144, LEVEL_HEIGHT - low),
        .type = EXPLOSION_FIREBALL,
        .scorch = true,
        .slowness = 1,
        .kind = DAMAGE_TEARING,
        .heard = false,
        .delay = 4});
}

} // namespace

static int HealthOfEgg()
{
    constexpr int EGG = 4;
    const CreatureStatRecord* const row = g_lpCharacterDatabase->GetCreatureById(EGG);
    // With no record the egg has 0, and the first hit destroys it, since HurtVehicle ends whatever
    // is below 1.
    return row ? row->m_nHealth : 0;
}

static int CreateVehicle(const VehicleKind& kind, const CellPoint& cell)
{
    const int heading = kind.heading == -1 ? GameRand() % 360 : kind.heading;
    const int sprite = PlaceObject(kind.type, cell, static_cast<float>(heading));
    MakeTarget(sprite, kind.target);
    SpriteSlot& shown = g_lpSprite->Slot(sprite);
    shown.compositionMode = kind.seenThroughWalls;
    if (IsMotorVehicle(kind.type))
        shown.occlusionCell.z += 2;
    if (kind.type == OBJECT_TOTEM)
        shown.depthBias = 4 * 1048576.0F; // it towers above all that is near
    return sprite;
}

void PlaceVehicle(VehicleRecord& vehicle, int type, const CellPoint& cell)
{
    const VehicleKind& kind = KindOf(type);
    const int sprite = CreateVehicle(kind, cell);
    // Cleared before the sprite is checked: where there was no room the record stays NEVER_PLACED,
    // and WasAnyVehicle does not count it as a goal.
    vehicle = {};
    if (sprite == -1)
        return;
    vehicle = {.type = type,
        .strength = type == OBJECT_EGG ? HealthOfEgg() : kind.strength,
        .sprite = sprite,
        .state = VehicleRecord::INTACT,
        .stage = 0};
    MapGrid& grid = g_lpZoneMap->grid;
    // Only the empty cells of the box become CELL_OBJECT, so cells of another type inside it keep
    // theirs.
    ReplaceCellTypeInBox(grid, cell, kind.width, kind.depth, kind.height, CELL_EMPTY, CELL_OBJECT);
    if (kind.coversFloor)
        ClearCoverInBox(grid, cell, kind.width, kind.depth);
}

// What is left of it stays there and looks like that.
static void ShowRemains(int type, int sprite)
{
    if (type == OBJECT_GENERATOR)
        g_lpDirect3D->SetInstanceTexture(g_lpSprite->Slot(sprite).instance, "Objects/hq_genratord");
    else
        g_lpSprite->SetFrame(sprite, FALLEN_TOTEM);
    g_lpSprite->StopScript(sprite);
}

void PlaceVehicleOfMap(VehicleRecord& vehicle, int type, const CellPoint& cell)
{
    constexpr int STRENGTH = 150;
    // Kept because PlaceVehicle overwrites the record, while strength and state from an earlier
    // visit to the zone must outlast the new sprite.
    const VehicleRecord before = vehicle;
    if (type == OBJECT_GENERATOR)
    {
        // The map keeps the room for it closed.
        const VehicleKind& kind = KindOf(type);
        const CellPoint corner{cell.x - 2, cell.y - 2, cell.z};
        vehicle.sprite = CreateVehicle(kind, corner);
        SpriteSlot& shown = g_lpSprite->Slot(vehicle.sprite);
        shown.x += CELL_SIZE / 2;
        shown.y += CELL_SIZE / 2;
        shown.compositionMode = 2;
        ReplaceCellTypeInBox(
            g_lpZoneMap->grid, corner, kind.width, kind.depth, kind.height, CELL_OBJECT, CELL_EMPTY);
    }
    else
        PlaceVehicle(vehicle, type, cell);

    const int sprite = vehicle.sprite;
    vehicle = before;
    vehicle.sprite = sprite;
    // On the first visit the strength is 150 for whatever the map holds, not the one from KINDS,
    // where a generator has 3.
    if (before.state == VehicleRecord::NEVER_PLACED)
        vehicle = {
            .type = type, .strength = STRENGTH, .sprite = sprite, .state = VehicleRecord::INTACT, .stage = 0};
    // One that still stands is ready here. A wreck, or one that was still falling when the squad
    // left, is shown as remains at once, and the -1 keeps it out of FindVehicle and IsVehicleLeft.
    if (vehicle.state < VehicleRecord::FALLING)
        return;
    ShowRemains(type, sprite);
    MakeUntouchable(sprite);
    vehicle.sprite = -1;
}

// --- Damage.

bool DamageVehicle(VehicleRecord& vehicle, int damage, int sprite)
{
    constexpr int WRECKS_AT_ONCE = 10000;
    vehicle.strength -= damage;
    // A motor vehicle still stands at exactly zero: a truck with 50 survives 50 damage, and the
    // next hit breaks it. It has to be brought below zero three times, as each burning stage ends
    // with 50 again.
    if (vehicle.strength >= 0)
        return false;
    // Once the strength is used up, a hit of exactly this size skips the burning stages, and the
    // last case below makes a wreck of it at once.
    if (damage == WRECKS_AT_ONCE)
        vehicle.stage = BADLY_DAMAGED;

    const CellPoint cell = g_lpSprite->GetCell(sprite);
    const bool isMotor = IsMotorVehicle(vehicle.type);
    switch (vehicle.stage)
    {
    case WHOLE:
    case DAMAGED:
        if (isMotor)
        {
            vehicle.counter = 0;
            BurstMotorVehicle(cell);
        }
        // Only the first break wakes the groups with trigger 1; at the second the stage is
        // DAMAGED.
        if (vehicle.stage == WHOLE)
            g_lpMonster->ActivateGroupsOnTrigger(1);
        if (isMotor)
            vehicle.stage++;
        return false;
    case BADLY_DAMAGED:
        if (isMotor)
            g_lpSprite->SetFrame(sprite, WRECK);
        BurstMotorVehicle(cell);
        g_lpZoneMap->grid.SetCellType(cell.x, cell.y, cell.z, CELL_EMPTY);
        MakeUntouchable(sprite);
        return true;
    // While it burns, hits change nothing that lasts: the strength they take is replaced by 50
    // when the stage ends.
    default:
        return false;
    }
}

static void EndFall(VehicleRecord& vehicle)
{
    const CellPoint cell = g_lpSprite->GetCell(vehicle.sprite);
    const VehicleKind& kind = KindOf(vehicle.type);
    switch (vehicle.type)
    {
    case OBJECT_TOTEM:
        ShowRemains(vehicle.type, vehicle.sprite);
        SetColumn(cell, kind.height, CELL_EMPTY);
        break;
    case OBJECT_CRATE:
        SetColumn(cell, kind.height, CELL_EMPTY);
        g_lpSprite->RemoveSprite(vehicle.sprite);
        break;
    case OBJECT_GENERATOR:
        g_lpSprite->StopScript(vehicle.sprite);
        break;
    default:
        break;
    }
    vehicle.sprite = -1;
    vehicle.state = VehicleRecord::GONE;
}

// For falling things the stage serves as a clock: DestroyVehicle sets it to 0, a crate reaches its
// end on the fourth call and the others on the eighth.
void UpdateVehicleDamage(VehicleRecord& vehicle)
{
    constexpr int TURNS = 8;
    constexpr int TURNS_OF_CRATE = 4;
    if (vehicle.sprite == -1)
        return;
    if (IsMotorVehicle(vehicle.type))
    {
        constexpr int STRENGTH = 50;
        // The counter runs only in the burning stages, since && skips it otherwise. DamageVehicle
        // has set it to 0, so the picture changes on the eighth call.
        if ((vehicle.stage == BREAKS || vehicle.stage == BREAKS_AGAIN) && ++vehicle.counter == TURNS)
        {
            g_lpSprite->SetFrame(vehicle.sprite, vehicle.stage == BREAKS ? FIRST_DAMAGE : SECOND_DAMAGE);
            vehicle.stage++;
            vehicle.strength = STRENGTH;
        }
    }
    else if (vehicle.state == VehicleRecord::FALLING &&
             ++vehicle.stage == (vehicle.type == OBJECT_CRATE ? TURNS_OF_CRATE : TURNS))
        EndFall(vehicle);
}

void DestroyVehicle(VehicleRecord& vehicle)
{
    const int sprite = vehicle.sprite;
    if (sprite == -1 || IsMotorVehicle(vehicle.type))
        return;
    const CellPoint cell = g_lpSprite->GetCell(sprite);
    BurstVehicle(vehicle.type, cell);
    g_lpObjective->m_Worms.Wake(sprite, cell);
    MakeUntouchable(sprite);
    vehicle.stage = 0;
    vehicle.state = VehicleRecord::FALLING;
    const VehicleKind& kind = KindOf(vehicle.type);
    switch (vehicle.type)
    {
    // The way is free at once, while the record waits for EndFall, so the drain still counts as
    // left until its eighth update.
    case OBJECT_ENERGY_DRAIN:
        SetColumn(cell, kind.height, CELL_EMPTY);
        g_lpSprite->StartScript(sprite, DRAIN_ENDS, FramesOfObject(vehicle.type));
        break;
    case OBJECT_GENERATOR:
        ShowRemains(vehicle.type, sprite);
        break;
    // These three are gone at once for the mission. The sprite is left to its script, which ends
    // with its removal, so the record lets go of the number here and EndFall never sees it.
    case OBJECT_EGG:
    case OBJECT_PUMP:
    case OBJECT_BROOD_MACHINE:
        SetColumn(cell, kind.height, CELL_EMPTY);
        g_lpSprite->StartAnimationScript(sprite, MODEL_ENDS, g_lpSprite->Slot(sprite).animation);
        vehicle.sprite = -1;
        vehicle.state = VehicleRecord::GONE;
        break;
    // Totem and crate keep their cells closed until EndFall opens them.
    default:
        break;
    }
}

VehicleRecord* FindVehicle(int sprite)
{
    std::vector<VehicleRecord>& vehicles = Progress().vehicles;
    const auto vehicle = std::ranges::find(vehicles, sprite, &VehicleRecord::sprite);
    // A -1 is turned away because records of things that are gone hold it, and the first of them
    // would be found. The pointer leads into the vector and lasts only while no record is added.
    return sprite == -1 || vehicle == vehicles.end() ? nullptr : &*vehicle;
}

bool IsVehicleLeft()
{
    return std::ranges::any_of(
        Progress().vehicles, [](const VehicleRecord& vehicle) { return vehicle.sprite != -1; });
}
