// Where the groups of a mission stand when it begins.

#include "campaign/GameState.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/units/Placement.h"
#include "mission/units/UnitGeometry.h"

#include <algorithm>

void CMonster::PlaceGroupAtSprite(int id, int sprite)
{
    MonsterGroup* const group = FindGroup(id);
    if (!group || sprite == -1) // then it holds the place where it is
        return;
    const MapGrid& grid = g_lpZoneMap->grid;
    CellPoint cell = CellOfSprite(sprite);
    if (IsOpenFloor(grid, cell.x, cell.y, cell.z))
        cell.z++; // the sprite is drawn in the floor
    if (IsOpenFloor(grid, cell.x, cell.y, cell.z - 1))
        return PlaceGroupAtCell(id, cell);
    group->BaseBehaviour = group->CurrentBehaviour = BEHAVIOUR_WANDER;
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
        if (g_lpGameState->m_nMission == MISSION_TOTEM && !Progress().vehicles.empty()) // they pray to it
            g_lpSprite->SetAngles(creature.hSprite,
                AngleBetweenSprites(creature.hSprite, Progress().vehicles.front().sprite), 0);
        if (group->Goal.x == -1)
            group->Goal = place;
    }
    if (group->Goal.x == -1)
        group->BaseBehaviour = group->CurrentBehaviour = BEHAVIOUR_WANDER;
}

void CMonster::SetGroupGoal(int id, const CellPoint& cell)
{
    MonsterGroup* const group = FindGroup(id);
    WorldPoint at = CellCorner(cell);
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
        const auto isNear = [cell = CellOfSprite(sprite)](const CellPoint& other)
        {
            const WorldPoint a = FloorCentre(cell);
            const WorldPoint b = FloorCentre(other);
            return DistanceBetweenPoints(a, b) <= NEAR;
        };
        if (!isNear(g_lpLocation->m_Deployed) &&
            std::ranges::none_of(kept, [&](int32_t other) { return isNear(CellOfSprite(other)); }))
            kept.push_back(sprite);
    }
    return kept;
}
