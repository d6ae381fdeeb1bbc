// Generators, eggs and statues can be shot to pieces, and ways open when the last of them is gone.

#include "campaign/LevelType.h"
#include "map/ZoneMap.h"
#include "mission/level/DoorMotion.h"
#include "mission/level/Level.h"
#include "mission/level/LevelVariables.h"
#include "mission/objective/Verdict.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/Explosions.h"
#include "mission/weapons/Gore.h"
#include "render/Sprite.h"

#include <algorithm>

namespace
{

constexpr TypeSet HIVES{LEVEL_FIRST_HIVE, LEVEL_PORTAL_HIVE, LEVEL_LAST_HIVE};
constexpr int EGG_CHAMBERS = 1, MACHINE_ROOMS = 2; // variants of hive zones

bool IsHive()
{
    return HIVES.Has(g_lpLevel->m_nLevelType);
}

// TakeHit asks this about the records still shown, to learn whether the last target is gone. The
// level type has to be read along with the kind, since the same number stands for different
// objects in different themes.
bool CanBeDestroyed(int kind)
{
    return IsHive() ? kind == HIVE_GENERATOR || kind == HIVE_EGG ||
                          (kind >= HIVE_PLAGUE_CORE && kind <= HIVE_LAST_CORNER)
                    : kind == GENERATOR;
}

// False while it still stands.
bool WearDown(DoorRecord& door, int damage)
{
    // The subtraction is done in int and clamped before the cast, so a heavy hit cannot wrap round
    // in int8_t: with 20 left and a damage of 50, -30 becomes 0 and the object breaks. A record
    // whose flagA is already 0 breaks even at a damage of 0.
    door.flagA = static_cast<int8_t>(std::clamp(door.flagA - damage, 0, 127));
    return door.flagA == 0;
}

// --- How they burst.

struct Burst
{
    // ANY fits whatever is hit; another value keeps the row for records of that kind. The offsets
    // are added to the position of the sprite.
    int kind;
    float dx, dy, dz;
    int explosion;  // 0: pieces alone
    int pieces;     // 0: none
    int blast = 10; // its radius and its damage
    bool shakes = false;
};
constexpr int ANY = -1;
constexpr Burst OF_EGGS[] = {
    {ANY, 104, 32, 0, EXPLOSION_FLESH, 0}, {ANY, 0, 0, 64, EXPLOSION_COLUMN, 0}, {ANY, 0, 0, 32, 0, 13}};
// The rows of the core reach down to 230 below its sprite's point, and the lowest is the one that
// shakes. Each corner has one explosion and one row of pieces.
constexpr Burst OF_PLAGUE[] = {
    {HIVE_PLAGUE_CORE, 168, 32, -16, EXPLOSION_FLESH, 0},
    {HIVE_PLAGUE_CORE, 104, 64, -16, EXPLOSION_FLESH, 0},
    {HIVE_PLAGUE_CORE, 104, 32, 0, EXPLOSION_FLESH, 0},
    {HIVE_PLAGUE_CORE, 104, 64, -64, EXPLOSION_COLUMN, 0},
    {HIVE_PLAGUE_CORE, 168, 32, -112, 0, 13},
    {HIVE_PLAGUE_CORE, 104, 84, -112, 0, 13},
    {HIVE_PLAGUE_CORE, 104, 32, -180, EXPLOSION_COLUMN, 0},
    {HIVE_PLAGUE_CORE, 104, 32, -230, EXPLOSION_COLUMN, 0, 10, true},
    {HIVE_FIRST_CORNER, 104, 64, 0, EXPLOSION_FLESH, 0},
    {HIVE_FIRST_CORNER, 104, 64, 32, 0, 8},
    {HIVE_FIRST_CORNER + 1, 104, 32, 0, EXPLOSION_FLESH, 0},
    {HIVE_FIRST_CORNER + 1, 104, 32, 32, 0, 8},
    {HIVE_FIRST_CORNER + 2, 104, 64, 0, EXPLOSION_FLESH, 0},
    {HIVE_FIRST_CORNER + 2, 104, 64, 32, 0, 8},
    {HIVE_LAST_CORNER, 104, 32, 0, EXPLOSION_FLESH, 0},
    {HIVE_LAST_CORNER, 104, 32, 32, 0, 8},
};
// The column has a blast of 0 here, so its radius and damage are both 0, while the flesh explosion
// keeps the default of 10.
constexpr Burst OF_OTHERS[] = {
    {ANY, 0, 0, 0, EXPLOSION_FLESH, 0}, {ANY, 0, 0, 64, EXPLOSION_COLUMN, 22, 0}, {ANY, 0, 0, 32, 0, 22}};

// Plays every row that fits the kind, not just the first: a plague core sets off eight rows, a
// corner two.
void BurstAt(const DoorRecord& door, std::span<const Burst> bursts)
{
    constexpr float BEFORE_ALL = 1e10F;
    const WorldPoint at = g_lpSprite->GetPosition(door.slot);
    for (const Burst& burst : bursts)
    {
        if (burst.kind != ANY && burst.kind != door.kind)
            continue;
        const WorldPoint place{at.x + burst.dx, at.y + burst.dy, at.z + burst.dz};
        if (burst.pieces != 0)
            SpawnGore(place, burst.pieces);
        if (burst.explosion == 0)
            continue;
        const int sprite = g_lpExplosions->Spawn({.at = place,
            .type = burst.explosion,
            .scorch = burst.explosion == EXPLOSION_FLESH,
            .shake = burst.shakes,
            .radius = burst.blast,
            .damage = burst.blast,
            .delay = 1});
        // Spawn can answer -1, which must not be used as a slot. IsHive is asked too, because
        // other themes may use the same kind numbers.
        if (door.kind >= HIVE_PLAGUE_CORE && IsHive() && sprite != -1)
            g_lpSprite->Slot(sprite).depthBias = BEFORE_ALL;
    }
}

void BurstDoorObject(const DoorRecord& door)
{
    // Eggs come first, so that one in the last hive still bursts by its own table: OF_PLAGUE has
    // rows for the core and the corners alone.
    if (IsHive() && door.kind == HIVE_EGG)
        BurstAt(door, OF_EGGS);
    else if (g_lpLevel->m_nLevelType == LEVEL_LAST_HIVE)
        BurstAt(door, OF_PLAGUE);
    else
        BurstAt(door, OF_OTHERS);
}

// --- What opens when the last one is gone.

void MeetCompanion()
{
    for (SoldierRecord& soldier : g_lpPlayerCharacter->Soldiers())
        if (soldier.SoldierKind == SOLDIER_COMPANION && !soldier.Dead)
            soldier.Present = 1;
}

// Called for levels outside the hives once the last target is gone; a level or zone not named here
// changes nothing.
void EndMonasteryGenerators()
{
    constexpr int YARD = 3, FIRST_ROOM = 2, LAST_ROOM = 3;
    CLevel& level = *g_lpLevel;
    if (level.m_nLevelType == LEVEL_MONASTERY && level.m_nZone == YARD)
    {
        level.m_aLevelVars[MONASTERY_YARD_GENERATORS_GONE] = level.m_aLevelVars[MONASTERY_COMPANION_MET] = 1;
        MeetCompanion();
    }
    else if (level.m_nLevelType == LEVEL_MONASTERY_INSIDE && level.m_nZone == FIRST_ROOM)
        level.m_aLevelVars[MONASTERY_FIRST_GENERATORS_GONE] = 1;
    else if (level.m_nLevelType == LEVEL_MONASTERY_INSIDE && level.m_nZone == LAST_ROOM)
        level.m_aLevelVars[MONASTERY_LAST_GENERATORS_GONE] = 1;
}

void EndPartOfHive(int kind)
{
    CLevel& level = *g_lpLevel;
    auto& variables = level.m_aLevelVars;
    const int variant = level.Zone().variant;
    // The kind is that of the object broken last. The core is tested before the variant, so its
    // end counts as the plague's in whichever zone it stood.
    if (kind == HIVE_PLAGUE_CORE)
        variables[HIVE_PLAGUE_GONE] = 1;
    else if (variant == EGG_CHAMBERS)
        variables[HIVE_EGGS_GONE] = 1;
    else if (variant == MACHINE_ROOMS)
        variables[HIVE_GENERATORS_GONE]++;
    else
        return;
    ShowNotice(BANNER_OBJECTIVE_COMPLETE, NOTICE_TIMES);
    // The last hive asks for the plague alone; in the others either the eggs or one set of
    // generators is enough. There, HIVE_GENERATORS_GONE going from 0 to 1 already opens the way.
    const bool isDone = level.m_nLevelType == LEVEL_LAST_HIVE
                            ? variables[HIVE_PLAGUE_GONE] != 0
                            : variables[HIVE_EGGS_GONE] != 0 || variables[HIVE_GENERATORS_GONE] != 0;
    if (isDone)
        variables[HIVE_TETRARCH_DOOR] = 1;
}

} // namespace

// True means that the object is broken, now or earlier; false means that the slot has no record
// here, or that the object still stands.
bool CDoors::TakeHit(int slot, int damage)
{
    const auto hit = std::ranges::find(m_Records, slot, &DoorRecord::slot);
    if (hit == m_Records.end())
        return false;
    // A broken object stays in the records with its sprite hidden. Without this return a further
    // hit would burst it again and count its end twice.
    if (!IsDoorShown(*hit))
        return true;
    const bool isShielded = IsHive() && g_lpLevel->Zone().variant == EGG_CHAMBERS &&
                            g_lpLevel->m_aLevelVars[HIVE_SHIELDS_DOWN] == 0;
    // The shield is tested first, so a shielded object loses none of its strength.
    if (isShielded || !WearDown(*hit, damage))
        return false;

    BurstDoorObject(*hit);
    // This has to come before the search for survivors below, which goes by visibility: the object
    // just broken would otherwise count as standing, and nothing would open.
    g_lpSprite->SetVisible(slot, 0);
    if (hit->kind == HIVE_PLAGUE_CORE && IsHive())
        for (const DoorRecord& base : m_Records)
            if (base.kind == HIVE_PLAGUE_BASE)
                g_lpSprite->SetFrame(base.slot, 1);
    if (std::ranges::any_of(
            m_Records, [](const DoorRecord& door) { return CanBeDestroyed(door.kind) && IsDoorShown(door); }))
        return true;
    if (IsHive())
    {
        EndPartOfHive(hit->kind);
        return true;
    }
    // This just starts the fading; the cells of the fields stay solid until FadeField has counted
    // to the end.
    DropForceFields();
    ShowNotice(BANNER_OBJECTIVE_COMPLETE, NOTICE_TIMES);
    EndMonasteryGenerators();
    return true;
}

// Answers as TakeHit does, but a statue has no part in objectives: its end frees a cell and opens
// nothing else.
bool CDoors::DamageStatue(int slot, int damage)
{
    constexpr int LARGE = 11, TALL = 9, PIECES = 22;
    const auto statue = std::ranges::find(m_Records, slot, &DoorRecord::slot);
    if (statue == m_Records.end())
        return false;
    if (!IsDoorShown(*statue))
        return true;
    if (!WearDown(*statue, damage))
        return false;
    const CellPoint cell = g_lpSprite->GetCell(slot);
    g_lpZoneMap->grid.SetCellType(cell.x, cell.y, cell.z, CELL_EMPTY);
    WorldPoint at = g_lpSprite->GetPosition(slot);
    // The point of the large one is moved by 48 in x and y before the bursts are placed.
    if (statue->kind == LARGE)
        at = {at.x + 48, at.y + 48, at.z};
    // Bursts are stacked 64 apart. The tall one gets three, at z, z + 64 and z + 128, and the
    // third is a column; the others get two, both of flesh.
    const int stages = statue->kind == TALL ? 3 : 2;
    for (int i = 0; i < stages; i++, at.z += 64)
    {
        g_lpExplosions->Spawn(
            {.at = at, .type = i == 2 ? EXPLOSION_COLUMN : EXPLOSION_FLESH, .scorch = true, .delay = 1});
        SpawnGore(at, PIECES);
    }
    g_lpSprite->SetVisible(slot, 0);
    return true;
}
