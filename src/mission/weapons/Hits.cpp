/*
 * Settles what a hit does to the sprite it meets. TakeHit looks up the sprite's class in ROWS
 * through FindHitRow, breaks the special order named there and calls the row's function, whose
 * answer goes straight back to the caller. Those functions mostly find the record behind the
 * sprite and leave the damage to whoever owns it: monsters, squad, cars, doors, items or the
 * objective. DestroyObject and UseObject do not go through the table; they carry out commands by
 * reporting straight to the objective.
 */
#include "mission/weapons/Hits.h"

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "devices/SoundEffects.h"
#include "map/Playfield.h"
#include "mission/level/Cars.h"
#include "mission/level/DoorMotion.h"
#include "mission/level/DoorTable.h"
#include "mission/level/Level.h"
#include "mission/level/PlayfieldAnims.h"
#include "mission/level/SmokeEmitters.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterRecord.h"
#include "mission/objective/MissionObjects.h"
#include "mission/objective/MissionVehicles.h"
#include "mission/objective/Objective.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierAction.h"
#include "mission/squad/SoldierRecord.h"
#include "mission/weapons/Explosions.h"
#include "mission/weapons/Gore.h"
#include "mission/weapons/LaidThings.h"
#include "mission/weapons/Shots.h"
#include "mission/weapons/WorldItems.h"
#include "render/Sprite.h"
#include "services/Random.h"

#include <algorithm>

namespace
{

// It sprays until somebody shuts off the water.
bool HitHydrant(const MapEvent& event)
{
    constexpr int WATER = 4, PLAYS = 14; // ten seconds
    constexpr int HISS = 38;
    // The cell is read before the hydrant is removed; the fountain, the water and the map change
    // all work from this copy.
    const CellPoint cell = g_lpSprite->GetCell(event.slot);
    const WorldPoint at = CellCorner(cell);
    g_lpPlayfieldAnims->RemoveHydrant(event.slot);
    const int fountain = g_lpExplosions->Spawn({.at = at, .type = EXPLOSION_FOUNTAIN, .repeats = PLAYS});
    // The hiss is tied to the fountain's sprite, so without a sprite there is no sound either.
    if (fountain != -1)
        StartLoopAt(fountain, HISS);
    SpawnGore(at, WATER);
    // Edit can give null, and then there is no object to clear.
    if (MapCell* const place = g_lpZoneMap->grid.Edit(cell.x, cell.y, cell.z))
        place->object = 0;
    return false;
}

bool HitCar(const MapEvent& event)
{
    const int car = g_lpCars->FindBySprite(event.slot);
    // A sprite that belongs to no car counts as true, and no event is sent.
    return car == -1 || g_lpCars->m_Cars[car]->OnEvent(event);
}

// Somebody will miss it.
bool HitProperty(const MapEvent& /*event*/)
{
    return false;
}

bool HitCreature(const MapEvent& event)
{
    auto& creatures = g_lpMonster->m_Records;
    // Records without a monster are passed over, so that a sprite number left in an empty one is
    // not taken for a match.
    const auto creature = std::ranges::find_if(creatures, [&event](const MonsterRecord& record)
        { return record.MonsterType != MONSTER_NONE && record.hSprite == event.slot; });
    const bool isCredited = g_lpSprite->Slot(event.slot).spriteClass != EVENT_CLASS_CREATURE_UNCREDITED;
    if (creature != creatures.end())
    {
        // The kind is kept from before the blow, so the tests after a death do not depend on what
        // is left in the record.
        const int32_t type = creature->MonsterType;
        // The angle is set before the damage, so it is already in the record while TakeDamage
        // runs.
        creature->HitAngle = static_cast<int32_t>(event.direction);
        if (g_lpMonster->TakeDamage(static_cast<int>(creature - creatures.begin()), event.damage, event.kind,
                isCredited ? event.attacker : -1))
            return false;
        // Adds 1 for a credited kill and 0 for a civilian or an uncredited creature.
        g_lpGameState->m_nKills += isCredited && type != MONSTER_CIVILIAN;
        // Thrown off its feet, but whole.
        if (event.kind == DAMAGE_SHOVE && g_lpGameState->m_nSpecialOrder == ORDER_SPECIMEN &&
            type == g_lpGameState->m_nSpecimenKind)
            SetOrderMet(true);
    }
    else if (!isCredited)
        return true;
    // Reached by creatures that have just died, and also by credited sprites without a record: the
    // objective hears of both. An uncredited sprite without a record has already left above.
    g_lpObjective->OnMissionEvent(event.slot, MissionEvent::CreatureKilled, -1);
    return true;
}

bool HitSoldier(const MapEvent& event)
{
    constexpr int STRONG_BLOW = 20;
    CPlayerCharacter& squad = *g_lpPlayerCharacter;
    // Harmless kinds end here, before the soldier is even looked up, so they cause neither damage
    // nor a cry.
    if (IsHarmlessToPeople(event.kind))
        return false;
    const int index = squad.FindBySprite(event.slot);
    if (index == -1)
        return true;
    const SoldierRecord& soldier = squad.Soldiers()[index];
    // Whoever is already dying or out of play takes no second death.
    if (!soldier.IsInPlay() || soldier.CurrentAction == ACTION_DYING)
        return true;
    if (IsDouble(soldier.SoldierKind) || squad.IsSpared(index, event.attacker))
        return false;

    // Decided before the damage, because soldier refers to the live record and TakeDamage may
    // change its stance or action. A blow of 20 brings just a cry; 21 throws a standing soldier
    // back, if it has a direction and is not of the plain kind.
    const bool isThrownBack = soldier.Stance != STANCE_PRONE && !soldier.ActionLock &&
                              event.damage > STRONG_BLOW && soldier.CurrentAction != ACTION_KNOCKED_BACK &&
                              event.direction != -1 && event.kind != DAMAGE_PLAIN;
    // When this is true there is neither a throw nor a cry.
    if (squad.TakeDamage(index, event.damage, event.direction, event.attacker))
        return true;
    if (isThrownBack)
        squad.KnockBack(index, event.direction, -1);
    else
        squad.PlayPainCry(index);
    return false;
}

bool HitLitCharge(const MapEvent& event)
{
    // The charge itself takes no damage; the squared distance of the blast goes to the fuse
    // instead.
    g_lpWeaponSystem->ShortenFuse(event.slot, event.squaredDistance);
    return false;
}

bool LightThrowable(const MapEvent& event)
{
    const int item = g_lpWorldItems->FindBySprite(event.slot);
    if (item == -1)
        return true;
    // Position and equipment are fetched first, since the item's index is no good after
    // RemoveItem. The equipment record belongs to the database and outlives the item.
    const WorldPoint at = g_lpSprite->GetPosition(event.slot);
    const EquipmentRecord* const explosive =
        g_lpCharacterDatabase->GetEquipmentById(g_lpWorldItems->m_Items[item].ItemId);
    g_lpWorldItems->RemoveItem(item);
    // An item without an equipment record just disappears, with no fuse lit.
    if (explosive)
        g_lpWeaponSystem->StartFuse(at, explosive->m_nDamage, explosive->m_nRange, event.squaredDistance);
    return true;
}

// --- Fixtures of the map. What they do is told by the hit kind in their script.

enum FixtureKind
{
    // These values are compared with the detailClass of the sprite, so they have to match what the
    // scripts put there.
    FIXTURE_SPLINTERS = 0,
    FIXTURE_SPARKS = 1,
    FIXTURE_STAYS = 2,
    FIXTURE_BLOWS_UP = 3,
};

// Beside a wall the blast comes from before it.
CellPoint FindBlastCell(const CellPoint& cell)
{
    const MapGrid& grid = g_lpZoneMap->grid;
    // Both the cell and its neighbour at y + 1 must be filled. Then a blast at (10, 10, 0) moves
    // to (11, 11, 1); otherwise it stays where it is.
    const bool isInWall = grid.GetCellType(cell.x, cell.y, cell.z) != CELL_EMPTY &&
                          grid.GetCellType(cell.x, cell.y + 1, cell.z) != CELL_EMPTY;
    return isInWall ? CellPoint{cell.x + 1, cell.y + 1, cell.z + 1} : cell;
}

void BlowUpFixture(const CellPoint& cell, int kind, bool wasLamp)
{
    constexpr int RUBBLE = 22, CHIPS = 21;
    constexpr int WEAK = 50, STRONG = 100;
    constexpr SoundEffectId FIRST_CRASH = 207;
    constexpr int CRASHES = 8;
    const WorldPoint foot = CellCorner(cell);
    const WorldPoint above = CellCorner({cell.x, cell.y, cell.z + 2});
    // The order of the cases matters for lamps: one that would splinter falls through to the last
    // case and gives sparks, while one that blows up still does so. A kind that fits no case
    // leaves no effect.
    if (!wasLamp && kind == FIXTURE_SPLINTERS)
    {
        g_lpExplosions->Spawn({.at = foot,
            .type = EXPLOSION_BLAST,
            .scorch = true,
            .radius = STRONG,
            .damage = STRONG,
            .delay = 1});
        SpawnGore(above, CHIPS);
        // Picks one of the eight sounds from 207 to 214. The draw is cosmetic, since it changes
        // nothing but what is heard.
        if (g_pSoundEffects)
            g_pSoundEffects->PlayAt(FIRST_CRASH + CosmeticRand() % CRASHES, above.x, above.y, above.z, 0);
    }
    else if (kind == FIXTURE_BLOWS_UP)
        g_lpExplosions->Spawn({.at = above,
            .type = EXPLOSION_COLUMN,
            .scorch = true,
            .radius = WEAK,
            .damage = WEAK,
            .delay = 1});
    else if (wasLamp || kind == FIXTURE_SPARKS)
    {
        // Half the strength of the splintering case, at once and without a scorch mark, but with
        // smoke that rises two levels up.
        g_lpExplosions->Spawn({.at = foot, .type = EXPLOSION_BLAST, .radius = WEAK, .damage = WEAK});
        SpawnGore(above, RUBBLE);
        g_lpSmokeEmitters->AddSource(FloorCentre({cell.x, cell.y, cell.z + 2}), SMOKE_OF_WRECK);
    }
}

bool HitFixture(const MapEvent& event)
{
    const int kind = g_lpSprite->Slot(event.slot).detailClass;
    // Left before anything is touched: the fixture keeps its place, its picture and its standing
    // as a target.
    if (kind == FIXTURE_STAYS)
        return true;
    // The entry is overwritten and not erased, so the other targets keep their places in the list.
    std::ranges::replace(g_lpMonster->m_TargetObjects, event.slot, -1);
    const int levelType = g_lpLevel->m_nLevelType;
    // Asked while the fixture is still whole, since RuinFixture comes further down.
    if ((levelType == LEVEL_UFO_MAYA || levelType == LEVEL_UFO_SUBMARINE_BASE) &&
        g_lpPlayfieldAnims->IsFirstAnimation(event.slot))
        g_lpDoors->DropForceFields();
    const CellPoint cell = FindBlastCell(g_lpSprite->GetCell(event.slot));
    // RuinFixture runs first, as an argument, and its answer tells whether this was a lamp. Cell
    // and kind were read before it for that reason.
    BlowUpFixture(cell, kind, g_lpPlayfieldAnims->RuinFixture(event.slot));
    return true;
}

// --- Things that a mission is about: its rules know what becomes of them.

bool IsTurret(int sprite)
{
    return g_lpGameState->m_nMission == MISSION_SUBMARINE_BASE &&
           g_lpSprite->Slot(sprite).spriteClass == EVENT_CLASS_MISSION_OBJECT;
}

bool HitMissionObject(const MapEvent& event)
{
    // In the submarine base these are turrets, whose damage is kept by the playfield animations;
    // elsewhere the objective decides.
    if (IsTurret(event.slot))
        return g_lpPlayfieldAnims->DamageHazard(event.slot, event.damage);
    return g_lpObjective->OnMissionEvent(event.slot, MissionEvent::ObjectDamaged, event.damage);
}

// Eggs do not break because others beside them burst.
bool HitEgg(const MapEvent& event)
{
    return event.kind != DAMAGE_SLIME && HitMissionObject(event);
}

// The squad needs a charge for these. What the Faithful fire at them wears them down.
bool HitMachine(const MapEvent& event)
{
    // A charge reports at once, whatever its damage. No machine is looked up for it below, so the
    // function then gives false.
    if (event.kind == DAMAGE_CHARGE)
        g_lpObjective->OnMissionEvent(event.slot, MissionEvent::ObjectUsed, 0);
    VehicleRecord* const machine = event.kind == DAMAGE_FAITHFUL_GUN ? FindVehicle(event.slot) : nullptr;
    // The subtraction is part of the condition and needs the machine to be found first. With a
    // strength of 30 and hits of 10 it goes to 20, 10, 0 and -10, so the fourth hit is the one
    // that reports.
    return machine && (machine->strength -= event.damage) < 0 &&
           g_lpObjective->OnMissionEvent(event.slot, MissionEvent::ObjectUsed, 0);
}

bool HitLaidThing(const MapEvent& event)
{
    if (const int item = g_lpWorldItems->FindBySprite(event.slot); item != -1)
        BurstItem(item);
    return false;
}

bool HitPod(const MapEvent& event)
{
    return g_lpObjective->m_Targets.Damage(event.slot, event.damage);
}

bool HitWorm(const MapEvent& event)
{
    // Damage of another kind does not reach the worm at all.
    return event.kind == DAMAGE_TEARING && g_lpObjective->m_Worms.Damage(event.slot, event.damage);
}

bool HitWormsMine(const MapEvent& event)
{
    return g_lpObjective->m_Worms.TripMine(event.slot);
}

bool HitBomba(const MapEvent& event)
{
    g_lpObjective->m_Devices.BurstBomba(event.slot);
    return false;
}

// Whatever is left of them takes no more hits.
bool HitDoorObject(const MapEvent& event)
{
    const bool isStatue = g_lpSprite->Slot(event.slot).spriteClass == EVENT_CLASS_STATUE;
    // Statues and other door objects keep their damage apart, so the class has to be asked before
    // the hit is passed on.
    const bool isGone = isStatue ? g_lpDoors->DamageStatue(event.slot, event.damage)
                                 : g_lpDoors->TakeHit(event.slot, event.damage);
    if (isGone)
        MakeUntouchable(event.slot);
    return isGone;
}

bool HitFlipper(const MapEvent& event)
{
    g_lpObjective->m_Devices.BurstFlipper(event.slot);
    return false;
}

// Each class that more can be done with than to look at it: what a click orders, its tolerance, whether one
// can stay near it and miss it, the special order that a hit breaks, and what a hit does.
constexpr HitRow ROWS[] = {
    {EVENT_CLASS_HYDRANT, COMMAND_FIRE_AT_POINT, 1, true, true, ORDER_SPARE_PROPERTY, HitHydrant},
    {EVENT_CLASS_CAR, COMMAND_FIRE_AT_CAR, 4, true, false, ORDER_NONE, HitCar},
    {EVENT_CLASS_LORRY, COMMAND_FIRE_AT_CAR, 5, true, false, ORDER_NONE, HitCar},
    {EVENT_CLASS_POD, COMMAND_FIRE_AT_OBJECT, 1, true, true, ORDER_SPARE_PROPERTY, HitPod},
    {EVENT_CLASS_CREATURE, COMMAND_ATTACK_CREATURE, 0, false, true, ORDER_SPARE_CREATURES, HitCreature},
    {EVENT_CLASS_SOLDIER, COMMAND_ATTACK_UNIT, 0, false, true, ORDER_NONE, HitSoldier},
    {EVENT_CLASS_CREATURE_UNCREDITED, COMMAND_NONE, 0, false, true, ORDER_NONE, HitCreature},
    {EVENT_CLASS_GROUND, COMMAND_NONE, 0, false, true},
    {EVENT_CLASS_LIT_CHARGE, COMMAND_FIRE_AT_ITEM, 1, true, false, ORDER_NONE, HitLitCharge},
    {EVENT_CLASS_THROWABLE, COMMAND_FIRE_AT_ITEM, 1, true, false, ORDER_NONE, LightThrowable},
    {EVENT_CLASS_SPARE_11, COMMAND_NONE, 0, false, false, ORDER_SPARE_PROPERTY, HitProperty},
    {EVENT_CLASS_SPARE_12, COMMAND_NONE, 0, false, false, ORDER_SPARE_PROPERTY, HitProperty},
    {EVENT_CLASS_DOOR_OBJECT, COMMAND_FIRE_AT_OBJECT, 1, true, true, ORDER_SPARE_PROPERTY, HitDoorObject},
    {EVENT_CLASS_ENERGY_CELL, COMMAND_FIRE_AT_OBJECT, 1, true, true, ORDER_SPARE_PROPERTY, HitEgg},
    {EVENT_CLASS_TRUCK, COMMAND_FIRE_AT_OBJECT, 4, true, true, ORDER_SPARE_PROPERTY, HitMissionObject},
    {EVENT_CLASS_MISSION_OBJECT, COMMAND_FIRE_AT_OBJECT, 1, true, true, ORDER_SPARE_PROPERTY,
        HitMissionObject},
    {EVENT_CLASS_EGG, COMMAND_FIRE_AT_OBJECT, 1, true, true, ORDER_SPARE_PROPERTY, HitEgg},
    {EVENT_CLASS_WORM, COMMAND_FIRE_AT_OBJECT, 1, true, false, ORDER_NONE, HitWorm},
    {EVENT_CLASS_WORM_MINE, COMMAND_FIRE_AT_OBJECT, 1, true, true, ORDER_SPARE_PROPERTY, HitWormsMine},
    {EVENT_CLASS_FIXTURE, COMMAND_FIRE_AT_DEVICE, 1, true, false, ORDER_SPARE_PROPERTY, HitFixture},
    {EVENT_CLASS_WAY_HOME, COMMAND_NONE, 0, true, false},
    {EVENT_CLASS_CREATURE_SECTION, COMMAND_ATTACK_CREATURE, 0, false, false, ORDER_SPARE_CREATURES,
        HitCreature},
    {EVENT_CLASS_MOUNTED_GUN_1, COMMAND_NONE, 0, true, false, ORDER_NONE, HitLaidThing},
    {EVENT_CLASS_MOUNTED_GUN_2, COMMAND_NONE, 0, true, false, ORDER_NONE, HitLaidThing},
    {EVENT_CLASS_LAID_MINE, COMMAND_NONE, 0, false, false, ORDER_SPARE_PROPERTY, HitLaidThing},
    {EVENT_CLASS_TIMED_CHARGE, COMMAND_NONE, 0, false, false, ORDER_NONE, HitLaidThing},
    {EVENT_CLASS_CLINGING_CHARGE, COMMAND_NONE, 0, false, false, ORDER_SPARE_PROPERTY, HitLaidThing},
    {EVENT_CLASS_BOMBA, COMMAND_FIRE_AT_OBJECT, 1, false, true, ORDER_SPARE_PROPERTY, HitBomba},
    {EVENT_CLASS_VEHICLE, COMMAND_NONE, 0, false, false, ORDER_NONE, HitMachine},
    {EVENT_CLASS_SPARE_31, COMMAND_NONE, 0, true, false},
    {EVENT_CLASS_STATUE, COMMAND_FIRE_AT_OBJECT, 1, true, true, ORDER_NONE, HitDoorObject},
    {EVENT_CLASS_FLIPPER, COMMAND_NONE, 0, false, false, ORDER_NONE, HitFlipper},
};

} // namespace

const HitRow& FindHitRow(int spriteClass)
{
    // Static, because a reference to it is handed out. It has no hit function, which is what
    // TakeHit looks for.
    static constexpr HitRow NOTHING;
    // The first row of a class wins; a second one for the same class would never be reached.
    const auto* const row = std::ranges::find(ROWS, spriteClass, &HitRow::target);
    return row == std::end(ROWS) ? NOTHING : *row;
}

bool TakeHit(const MapEvent& event)
{
    const SpriteSlot& sprite = g_lpSprite->Slot(event.slot);
    // A slot out of use may still carry its last class, so it is looked up as none.
    const HitRow& row = FindHitRow(sprite.inUse ? sprite.spriteClass : EVENT_CLASS_NONE);
    // Classes such as the ground have a row but no function. They answer true, and no order is
    // broken.
    if (!row.hit)
        return true;
    // The tread of a heavy beast sets off what lies there, and does nothing else.
    if (event.damage == 0 && event.kind == DAMAGE_TEARING && sprite.spriteClass != EVENT_CLASS_LIT_CHARGE &&
        sprite.spriteClass != EVENT_CLASS_THROWABLE)
        return false;
    // The order is broken by the hit, not by its outcome: this comes before the function runs, so
    // an egg that withstands slime still counts. The turret test also has to come first, while the
    // slot is as it was when hit.
    if (!IsTurret(event.slot)) // nobody wants to keep those
        BreakOrder(row.sparedBy);
    return row.hit(event);
}

// A hundred times the strongest blast in this file, sent in place of a real damage by the two
// commands below.
constexpr int WHATEVER_IT_BEARS = 10000;

void DestroyObject(const CommandRecord& command)
{
    const int slot = command.operands[0];
    const int32_t object = g_lpSprite->Slot(slot).spriteClass;
    // Takes a whole range of classes, so it leans on their numbers: a class put between these two
    // would be destroyed by the command as well. For others nothing happens. No special order is
    // broken on this way.
    if (object >= EVENT_CLASS_ENERGY_CELL && object <= EVENT_CLASS_EGG)
        g_lpObjective->OnMissionEvent(slot, MissionEvent::ObjectDamaged, WHATEVER_IT_BEARS);
}

void UseObject(const CommandRecord& command)
{
    const int slot = command.operands[0];
    // Goes past HitMachine, so the command needs no charge and leaves the machine's strength
    // alone.
    if (g_lpSprite->Slot(slot).spriteClass == EVENT_CLASS_VEHICLE)
        g_lpObjective->OnMissionEvent(slot, MissionEvent::ObjectUsed, WHATEVER_IT_BEARS);
}
