/*
 * Writes all units in play into the occupancy grid of the map and deals damage to whoever is noted
 * in a cell. BuildOccupancyGrid empties the grid, then enters soldiers and after them creatures,
 * each by sprite slot, kind and height. DamageOccupantAt goes the other way, from the cell to the
 * slot and from there to the owner's record, so it finds units where the last build saw them.
 */
#include "mission/location/Location.h"

#include "map/ZoneMap.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/AnimationCache.h"
#include "mission/squad/PlayerCharacter.h"
#include "render/Sprite.h"

// Who stands where: taken anew every turn, so that shots, blasts and routes find the units in their way.

namespace
{

constexpr uint8_t HEIGHT_STANDING = 48; // crouching units are hit as easily
constexpr uint8_t HEIGHT_LYING = 16;

uint8_t HeightOf(int stance)
{
    return stance == STANCE_PRONE ? HEIGHT_LYING : HEIGHT_STANDING;
}

bool IsThrownDown(const SoldierRecord& soldier)
{
    // Somebody without a current animation slot counts as not thrown down.
    return soldier.CurrentSlot && (soldier.CurrentSlot->Number == ANIMATION_KNOCKED_OVER ||
                                      soldier.CurrentSlot->Number == ANIMATION_FLIP_UP);
}

} // namespace

void CLocation::BuildOccupancyGrid()
{
    OccupancyGrid& occupancy = m_pZoneMap->occupancy;
    occupancy.ClearOccupants();
    const auto enter = [&occupancy](int slot, OccupantKind kind, const CreatureBody& body)
    {
        // The sprite's cell less body.before is the first one covered: with before at 1, a sprite
        // in cell 20 starts at 19. Slots are stored in 16 bits without a sign, so callers must
        // leave out -1, which would turn into 65535.
        const WorldPoint at = g_lpSprite->GetPosition(slot);
        occupancy.Enter(CellOf(at.x) - body.before, CellOf(at.y) - body.before, body.size,
            {static_cast<uint16_t>(slot), kind, body.height});
    };

    for (const SoldierRecord& soldier : m_pSquad->Soldiers())
        if (soldier.IsInPlay() && soldier.hSprite != -1)
            enter(soldier.hSprite, OCCUPANT_SOLDIER,
                {.height = IsThrownDown(soldier) ? HEIGHT_LYING : HeightOf(soldier.Stance)});

    for (const MonsterRecord& creature : m_pMonsters->m_Records)
    {
        if (!creature.InUse || creature.hSprite == -1)
            continue;
        CreatureBody body = m_pMonsters->BodyOf(creature);
        // No height of its own means that it depends on the stance; the body is a copy, so this
        // changes nothing for others of its kind.
        if (body.height == 0)
            body.height = HeightOf(creature.Stance);
        enter(creature.hSprite,
            creature.MonsterType == MONSTER_CIVILIAN ? OCCUPANT_CIVILIAN : OCCUPANT_CREATURE, body);
    }
}

bool CLocation::DamageOccupantAt(float x, float y, float heading, int damage, int kind, int attacker)
{
    const OccupancyCell& cell = m_pZoneMap->occupancy.At(CellOf(x), CellOf(y));
    if (cell.count == 0)
        return false;
    // Just the first occupant is hit, even if several share the cell.
    const int slot = cell.occupants[0].slot;

    const std::span<const SoldierRecord> soldiers = std::as_const(*m_pSquad).Soldiers();
    for (size_t i = 0; i < soldiers.size(); ++i)
        if (soldiers[i].Present && soldiers[i].hSprite == slot)
        {
            m_pSquad->ApplyDamage(static_cast<int>(i), heading, damage, kind, -1, attacker);
            return true;
        }
    for (size_t i = 0; i < m_pMonsters->m_Records.size(); ++i)
        if (m_pMonsters->m_Records[i].hSprite == slot)
        {
            m_pMonsters->TakeDamage(static_cast<int>(i), damage, kind, attacker);
            return true;
        }
    // The slot belongs to nobody in either list, so nothing was hit.
    return false;
}
