/*
 * Runs the devices that lie on the floor, which call or stun monsters, and the bombas and shibas
 * that are conjured up. Update first ages the shibas, then drops devices whose item is gone, and
 * only then lets the others move, call and burst. m_Callers holds for each monster record the
 * sprite of the device that it follows, or -1. Sprite numbers are the keys throughout, so a device
 * that goes must pass through Free or Forget before its number serves something else.
 */
#include "mission/objective/PlacedDevices.h"

#include "campaign/ItemNumber.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/MissionObjects.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/Placement.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/Explosions.h"
#include "mission/weapons/WorldItems.h"
#include "render/ScriptCommands.h"
#include "services/Random.h"

#include <algorithm>

namespace
{

constexpr int AWAKE = 10;     // turns after it was laid down
constexpr int EARSHOT = 768;  // world units
constexpr size_t MOST = 10;   // of each kind that is conjured up
constexpr int SHIBA = 102;    // of OBJECT_TYPES
constexpr int BOMBA = 122;    // the same
constexpr int SHIBA_HIGH = 4; // levels

constexpr uint8_t SHIBA_RISES[] = {
    SCRIPT_DELAY, 0, SCRIPT_MODE, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, SCRIPT_CLOSE};
// Has no label, so it runs out after frame 23; UpdateShibas then starts it again.
constexpr uint8_t SHIBA_STANDS[] = {
    SCRIPT_DELAY, 0, SCRIPT_MODE, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, SCRIPT_CLOSE};
// Begins at 14, where the rise ends. The script removes the sprite itself, which lets UpdateShibas
// drop the record as soon as the sinking starts.
constexpr uint8_t SHIBA_SINKS[] = {SCRIPT_DELAY, 0, SCRIPT_MODE, 14, 13, 12, 11, 10, 9, 8, 7, 6, 5, 4, 3, 2,
    1, 0, SCRIPT_REMOVE, SCRIPT_CLOSE};

CellPoint CellOfDevice(int sprite)
{
    return TruncatedCell(g_lpSprite->GetPosition(sprite));
}

// Measured from the centre of the cell, so it does not matter where in its cell the device lies.
int DistanceTo(const CellPoint& cell, int sprite)
{
    const WorldPoint centre = FloorCentre(cell);
    const WorldPoint at = g_lpSprite->GetPosition(sprite);
    return DistanceBetweenPoints(centre, at);
}

// Where a shield stood.
void OpenWay(const CellPoint& cell)
{
    // Undoes what PlaceShiba did to the grid; both must use the same box.
    ReplaceCellTypeInBox(g_lpZoneMap->grid, cell, 1, 1, SHIBA_HIGH, CELL_SOLID, CELL_EMPTY);
}

// Callers go on to ask for the position of the sprite, so a record without one must not pass.
bool IsInPlay(const MonsterRecord& creature)
{
    return creature.InUse && creature.GroupId != -1 && creature.hSprite != -1;
}

} // namespace

// Takes an index into m_Items. Items that are in none of the rows, or have no sprite, are ignored.
void PlacedDevices::Add(int item)
{
    struct Row
    {
        int itemClass, id;
        Kind kind;
    };
    constexpr std::array<Row, 3> ROWS = {{{ITEM_CANISTER, GEAR_THUMPER, THUMPER},
        {ITEM_CANISTER, GEAR_FLIPPER, FLIPPER}, {ITEM_DEVICE, GEAR_SCREAMER, SCREAMER}}};
    const ItemRecord& record = g_lpWorldItems->m_Items[item];
    const auto row = std::ranges::find_if(ROWS,
        [&record](const Row& one) { return one.itemClass == record.ItemClass && one.id == record.ItemId; });
    if (row == ROWS.end() || record.hSprite == -1)
        return;
    Forget(record.hSprite); // it may have been that of one taken up in this turn
    m_Devices.push_back({.kind = row->kind, .item = item, .sprite = record.hSprite});
}

void PlacedDevices::Update()
{
    constexpr int LONGEST = 600;
    UpdateShibas();
    // Somebody may have taken it up again.
    std::erase_if(m_Devices,
        [this](const Device& device)
        {
            // Comparing the item, and not just whether one is found, also catches a sprite number
            // that now belongs to another item.
            const bool isGone = g_lpWorldItems->FindBySprite(device.sprite) != device.item;
            if (isGone)
                Free(device.sprite);
            return isGone;
        });
    // Otherwise the next creature in this record would count as a follower already, and CallSpawns
    // would pass it over.
    for (int record = 0; record < MAX_MONSTERS; record++)
        if (!IsInPlay(g_lpMonster->m_Records[record]))
            m_Callers[record] = -1; // it may come back
    // The index moves on only at the end of the body: a burst erases the current device, and the
    // next one slides into its place.
    for (size_t i = 0; i < m_Devices.size();)
    {
        Device& device = m_Devices[i];
        if (device.kind == FLIPPER)
            Move(device);
        // A burst erases the element that the reference stands for, so what follows works with
        // this copy.
        const Device now = device;
        // The age is counted first in the condition, so it rises for every kind. A thumper starts
        // to call when its age reaches 10.
        if (++device.age >= AWAKE && now.kind == THUMPER && !CallSpawns(now))
            continue; // another one has its place now
        if (now.kind == FLIPPER && device.age > LONGEST)
        {
            BurstFlipper(now.sprite);
            continue;
        }
        if (now.kind == FLIPPER && device.age >= AWAKE)
            CallInitiates(now);
        i++;
    }
}

// Notes the caller and drops the target in any case, but gives a new goal only if the creature is
// neither near the device nor on its way to a place near it.
void PlacedDevices::Follow(int record, const Device& device)
{
    MonsterRecord& creature = g_lpMonster->m_Records[record];
    const CellPoint cell = CellOfDevice(device.sprite);
    m_Callers[record] = device.sprite;
    creature.ForgetTarget();
    // Or it would turn round at every step of who moves.
    const auto isNear = [&cell](const CellPoint& place)
    {
        constexpr int NEAR = 4;
        // Up to 3 cells off in x and y on the same level: for a device at x 20, goals from 17 to
        // 23 will do.
        return std::abs(place.x - cell.x) < NEAR && std::abs(place.y - cell.y) < NEAR && place.z == cell.z;
    };
    // An AttackX of -1 means no goal for an attack, so the end of its route is compared instead.
    const bool isAboutToGo = creature.AttackX != -1;
    if (isNear(CellOfDevice(creature.hSprite)) ||
        isNear(isAboutToGo ? creature.AttackCell() : creature.RouteCell()))
        return;
    creature.SetAttackCell(cell);
    // The old route led to somewhere else, so it goes together with its goal.
    g_lpMonster->ClearRoute(record, true);
    creature.SetRouteCell({});
}

// False when the thumper has burst; its record is gone then, and Update must not step on to the
// next index.
bool PlacedDevices::CallSpawns(const Device& thumper)
{
    constexpr int ARRIVED = 96;
    const CellPoint cell = CellOfDevice(thumper.sprite);
    for (int record = 0; record < MAX_MONSTERS; record++)
    {
        const MonsterRecord& creature = g_lpMonster->m_Records[record];
        if (!IsInPlay(creature) || creature.MonsterType != MONSTER_SPAWN ||
            CellOfDevice(creature.hSprite).z != cell.z || DistanceTo(cell, creature.hSprite) > EARSHOT)
            continue;
        // Any spawn this close sets it off, even one that follows another device.
        if (DistanceTo(cell, creature.hSprite) < ARRIVED)
        {
            Burst(thumper);
            return false;
        }
        // A spawn stays with its first caller until Free or Update clears the entry, so two
        // thumpers don't pull it to and fro.
        if (m_Callers[record] == -1)
            Follow(record, thumper);
    }
    return true;
}

// Unlike CallSpawns it takes over creatures that follow another device, so with two flippers in
// earshot the later one in the list wins. Levels are not compared. Those out of earshot are let go
// only if they followed this one.
void PlacedDevices::CallInitiates(const Device& flipper)
{
    const CellPoint cell = CellOfDevice(flipper.sprite);
    for (int record = 0; record < MAX_MONSTERS; record++)
    {
        const MonsterRecord& creature = g_lpMonster->m_Records[record];
        if (!IsInPlay(creature) || creature.MonsterType != MONSTER_INITIATE)
            continue;
        if (DistanceTo(cell, creature.hSprite) <= EARSHOT)
            Follow(record, flipper);
        else if (m_Callers[record] == flipper.sprite)
            m_Callers[record] = -1;
    }
}

// Straight on, until something is in its way.
void PlacedDevices::Move(Device& flipper)
{
    // It looks 30 units ahead but moves only 2 in a call, so it turns before it touches what is in
    // its way.
    constexpr float AHEAD = 30, STEP = 2;
    constexpr int TURN = 20;
    constexpr TypeSet FREE{CELL_EMPTY, CELL_OPEN};
    const MapGrid& grid = g_lpZoneMap->grid;
    SpriteSlot& sprite = g_lpSprite->Slot(flipper.sprite);
    const CellPoint cell = CellOfDevice(flipper.sprite);
    WorldPoint next = g_lpSprite->GetPosition(flipper.sprite);
    WorldPoint ahead = next;
    PolarOffset(next.x, next.y, static_cast<float>(flipper.heading), AHEAD, ahead.x, ahead.y);
    const CellPoint there{CellOf(ahead.x), CellOf(ahead.y), cell.z};
    // Its own cell always counts as free. For another one the playfield is tested first, because
    // the grid is read right after.
    const bool isFree =
        there == cell || (IsOnPlayfield(ahead) && FREE.Has(grid.GetCellType(there.x, there.y, there.z)) &&
                             IsOpenFloor(grid, there.x, there.y, there.z - 1) &&
                             !g_lpZoneMap->IsOccupied(there.x, there.y, there.z));
    if (isFree)
    {
        PolarOffset(next.x, next.y, static_cast<float>(flipper.heading), STEP, next.x, next.y);
        sprite.x = next.x;
        sprite.y = next.y;
        const CellPoint now{CellOf(next.x), CellOf(next.y), cell.z};
        sprite.cell = sprite.occlusionCell = now;
        // The item has to move along with its picture; its cell is the floor, one level below that
        // of the sprite.
        g_lpWorldItems->m_Items[flipper.item].cell = {now.x, now.y, now.z - 1};
        return;
    }
    // When blocked it only turns, and tries the new heading in the next call.
    const int turn = GameRand() % 360 + TURN;
    flipper.heading += flipper.turnsLeft ? -turn : turn;
    if (flipper.heading < 0 || flipper.heading >= 360)
    {
        flipper.heading = (flipper.heading + 360) % 360;
        flipper.turnsLeft = !flipper.turnsLeft;
    }
}

// Whoever followed it has nothing left to follow.
void PlacedDevices::Free(int sprite)
{
    std::ranges::replace(m_Callers, sprite, -1);
}

// Does no harm for a sprite that no device has; Add relies on this.
void PlacedDevices::Forget(int sprite)
{
    Free(sprite);
    std::erase_if(m_Devices, [sprite](const Device& device) { return device.sprite == sprite; });
}

void PlacedDevices::Burst(const Device& device, bool scorches)
{
    // Copied before Forget, which may erase the very record that was passed in.
    const int item = device.item;
    const int sprite = device.sprite;
    const bool removesItself = device.kind == SCREAMER;
    // Has to come before the item is removed, as the position is read from its sprite.
    g_lpExplosions->Spawn(
        {.at = g_lpSprite->GetPosition(sprite), .type = EXPLOSION_BLAST, .scorch = scorches});
    Forget(sprite);
    g_lpWorldItems->RemoveItem(item, !removesItself);
}

// Any sprite that is not a flipper's is ignored.
void PlacedDevices::BurstFlipper(int sprite)
{
    const auto device = std::ranges::find(m_Devices, sprite, &Device::sprite);
    if (device != m_Devices.end() && device->kind == FLIPPER)
        Burst(Device(*device));
}

// Stuns creatures of every type within 160 units for 300 turns. If none is there, nothing happens
// and false comes back, so the screamer stays and can be tried again.
bool PlacedDevices::TriggerScreamer(int sprite)
{
    constexpr int NEAR = 160;
    constexpr int32_t TURNS = 300;
    const auto device = std::ranges::find(m_Devices, sprite, &Device::sprite);
    if (device == m_Devices.end() || device->kind != SCREAMER)
        return false;
    const CellPoint cell = CellOfDevice(sprite);
    bool wasHeard = false;
    for (int record = 0; record < MAX_MONSTERS; record++)
    {
        MonsterRecord& creature = g_lpMonster->m_Records[record];
        if (!IsInPlay(creature) || DistanceTo(cell, creature.hSprite) > NEAR)
            continue;
        wasHeard = true;
        g_lpMonster->StopMonster(record, true);
        creature.Delay = TURNS;
        creature.ForgetTarget();
    }
    // After the loop, so that one burst serves all who heard it. It gets a copy, since Forget
    // erases the element.
    if (wasHeard)
        Burst(Device(*device), false);
    return wasHeard;
}

// --- What is conjured up.

bool PlacedDevices::PlaceBomba(const CellPoint& cell, int power)
{
    // Nothing is recorded when there are ten already or no sprite could be had; false tells the
    // caller.
    if (m_Bombas.size() >= MOST)
        return false;
    const int sprite = LoadObject(BOMBA, CellCorner(cell), 0);
    if (sprite == -1)
        return false;
    MakeTarget(sprite, EVENT_CLASS_BOMBA);
    // Half the power, rounded down, is the damage of the later blast: 7 gives 3.
    m_Bombas.push_back({sprite, cell, power / 2});
    return true;
}

// The record is copied and erased before the blast, so a second call for the same sprite finds
// nothing and returns.
void PlacedDevices::BurstBomba(int sprite)
{
    constexpr int RADIUS = 96;
    const auto bomba = std::ranges::find(m_Bombas, sprite, &Conjured::sprite);
    if (bomba == m_Bombas.end())
        return;
    const Conjured burst = *bomba;
    m_Bombas.erase(bomba);
    g_lpSprite->RemoveSprite(sprite);
    // The corner shared with the next cells in x and y, one level up, and not the corner of its
    // own cell.
    g_lpExplosions->Spawn({.at = CellCorner({burst.cell.x + 1, burst.cell.y + 1, burst.cell.z + 1}),
        .type = EXPLOSION_BLAST,
        .scorch = true,
        .radius = RADIUS,
        .damage = burst.power,
        .kind = DAMAGE_TEARING});
}

bool PlacedDevices::PlaceShiba(const CellPoint& cell, int power)
{
    constexpr int TURNS = 20; // for each point of power
    if (m_Shibas.size() >= MOST)
        return false;
    const int sprite = LoadObject(SHIBA, CellCorner(cell), 0);
    if (sprite == -1)
        return false;
    MakeUntouchable(sprite);
    g_lpSprite->StartScript(sprite, SHIBA_RISES, FramesOfObject(SHIBA));
    // Closes the cell and the three levels above it; the way stays shut until OpenWay is called
    // for the same cell.
    ReplaceCellTypeInBox(g_lpZoneMap->grid, cell, 1, 1, SHIBA_HIGH, CELL_EMPTY, CELL_SOLID);
    // Here power holds the turns that are left, not damage: 3 points give 60.
    m_Shibas.push_back({sprite, cell, power * TURNS});
    return true;
}

// Changes the grid alone. Records and sprites of the shibas stay as they are.
void PlacedDevices::FreeCells() const
{
    for (const Conjured& shiba : m_Shibas)
        OpenWay(shiba.cell);
}

// On the turn when the count reaches 0 the way opens at once, while the picture is still sinking.
// Until then a finished script, of rising or of standing, is followed by another round of
// standing.
void PlacedDevices::UpdateShibas()
{
    for (Conjured& shiba : m_Shibas)
        if (--shiba.power <= 0)
        {
            g_lpSprite->StartScript(shiba.sprite, SHIBA_SINKS, FramesOfObject(SHIBA));
            OpenWay(shiba.cell);
        }
        else if (g_lpSprite->IsScriptFinished(shiba.sprite))
            g_lpSprite->StartScript(shiba.sprite, SHIBA_STANDS, FramesOfObject(SHIBA));
    // Only after the loop, which would lose its place if records were erased inside it.
    std::erase_if(m_Shibas, [](const Conjured& shiba) { return shiba.power <= 0; });
}

// The result depends on the order of the lists, so equal states must have been built up in the
// same order. Callers are added for every record, including the -1 of those that follow nothing.
void PlacedDevices::Hash(StateHash& hash) const
{
    for (const Device& device : m_Devices)
        hash.Add(device.sprite, device.age, device.heading, device.turnsLeft);
    for (const std::vector<Conjured>* const list : {&m_Bombas, &m_Shibas})
        for (const Conjured& one : *list)
            hash.Add(one.sprite, one.power);
    for (const int32_t caller : m_Callers)
        hash.Add(caller);
}
