// Where the groups of a mission stand when it begins.

#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/units/Placement.h"
#include "mission/units/UnitGeometry.h"

#include <algorithm>

// Puts existing groups at the place they are to hold, and finds and thins out such places. A
// sprite is turned into a cell, then PlaceGroupAtCell moves the members there and makes the first
// cell it could use the group's goal, which GoToGoal reads later.
void CMonster::PlaceGroupAtSprite(int id, int sprite)
{
    if (sprite == -1) // then it holds the place where it is
        return;
    // Pictures begin some cells beside what they show.
    CellPoint cell = g_lpSprite->GetCell(sprite);
    if (IsOpenFloor(g_lpZoneMap->grid, cell.x, cell.y, cell.z))
        cell.z++; // it lies on that floor
    PlaceGroupAtCell(id, cell);
}

void CMonster::PlaceGroupAtCell(int id, const CellPoint& cell)
{
    MonsterGroup* const group = FindGroup(id);
    if (!group)
        return;
    group->Goal = {};
    for (const GroupMember& member : group->Members)
    {
        WorldPoint at = CellCorner(cell);
        // The search moves the point to the cell it found, which is why each member starts again
        // from the corner of the wanted cell. A member without room keeps its old place.
        if (member.Record == -1 || !FindStandingCellNear(at, ClassOf(member.Record).Table().footprint))
            continue;
        const CellPoint place{CellOf(at.x), CellOf(at.y), cell.z};
        MonsterRecord& creature = m_Records[member.Record];
        SpriteSlot& sprite = g_lpSprite->Slot(creature.hSprite);
        const WorldPoint centre = FloorCentre(place);
        sprite.x = centre.x;
        sprite.y = centre.y;
        sprite.z = centre.z;
        creature.Level = place.z;
        if (group->Goal.x == -1)
            group->Goal = place;
    }
    // Nobody found room, so there is no goal. A holding group without one would never move, so it
    // wanders instead.
    if (group->Goal.x == -1)
        group->BaseBehaviour = group->CurrentBehaviour = BEHAVIOUR_WANDER;
}

void CMonster::SetGroupGoal(int id, const CellPoint& cell)
{
    MonsterGroup* const group = FindGroup(id);
    WorldPoint at = CellCorner(cell);
    // Without a standable cell nearby the goal is cleared, not left at its old value.
    if (group)
        group->Goal =
            FindStandingCellNear(at, {}) ? CellPoint{CellOf(at.x), CellOf(at.y), cell.z} : CellPoint{};
}

std::optional<CellPoint> CMonster::GetGroupLeaderCell(int id)
{
    const MonsterGroup* const group = FindGroup(id);
    if (!group || group->Leader() == -1)
        return {};
    return CellOfSprite(m_Records[group->Leader()].hSprite);
}

std::vector<int32_t> CMonster::FilterSpriteList(std::span<const int32_t> sprites)
{
    constexpr int NEAR = 640;
    std::vector<int32_t> kept;
    for (const int32_t sprite : sprites)
    {
        if (sprite == -1)
            continue;
        const auto isNear = [cell = g_lpSprite->GetCell(sprite)](const CellPoint& other)
        {
            const WorldPoint a = FloorCentre(cell);
            const WorldPoint b = FloorCentre(other);
            return DistanceBetweenPoints(a, b) <= NEAR;
        };
        // Sprites are compared with the squad's cell and with those already kept, so the order
        // matters. Of three in a row, 400 apart, the second is dropped, but the third stays
        // because it is 800 from the first.
        if (!isNear(g_lpLocation->m_Deployed) &&
            std::ranges::none_of(kept, [&](int32_t other) { return isNear(g_lpSprite->GetCell(other)); }))
            kept.push_back(sprite);
    }
    return kept;
}
