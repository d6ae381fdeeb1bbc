#include "map/Sight.h"
#include "mission/location/UnitGeometry.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "render/Sprite.h"
#include "services/Random.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <utility>

namespace
{

constexpr int NOT_SEEN = 0, COVERED = 1, SEEN = 2;

const SoldierRecord* FindSoldier(int sprite)
{
    const int soldier = g_lpPlayerCharacter->FindBySprite(sprite);
    return soldier == -1 ? nullptr : &std::as_const(*g_lpPlayerCharacter).Soldiers()[soldier];
}

bool IsInPlay(const SoldierRecord& soldier)
{
    return soldier.Present && !soldier.Dead && soldier.SoldierKind != SOLDIER_NOBODY;
}

void MoveAhead(int sprite, WorldPoint& at)
{
    PolarOffset(at.x, at.y, g_lpSprite->Slot(sprite).heading, CELL_SIZE, at.x, at.y);
}

// How well the wall on the side of the watcher hides a soldier: 0 not at all, 1 whoever stands, 2 half.
int CoverAgainst(int watcher, int target, const SoldierRecord& soldier)
{
    const WorldPoint from = g_lpSprite->GetPosition(watcher);
    const WorldPoint at = g_lpSprite->GetPosition(target);
    const float angle = AngleBetweenPoints(from.x, from.y, at.x, at.y);
    const int side = angle < 45 || angle >= 316 ? 3 : angle < 136 ? 2 : angle < 226 ? 0 : 1;
    return soldier.NeighbourValues[side];
}

int SeeSoldier(const SoldierRecord& soldier, int cover, bool forced)
{
    // The chances in per cent that a stance gives one away, in the open and behind half a wall.
    struct Chances
    {
        int open;
        int behindWall; // a full one: what is seen of the soldier at all
        int behindHalf;
    };
    constexpr std::array<Chances, 3> BY_STANCE = {{{100, COVERED, 10}, {80, COVERED, 40}, {10, NOT_SEEN, 2}}};
    // Drawn whatever comes of it, so that the game's sequence is the same for every stance.
    const int draw = GameRand() % 100;
    if (soldier.Stance < 0 || soldier.Stance >= std::ssize(BY_STANCE))
        return NOT_SEEN;
    if (forced)
        return SEEN;
    const Chances& chances = BY_STANCE[soldier.Stance];
    switch (cover)
    {
    case 0:
        return draw < chances.open ? SEEN : COVERED;
    case 1:
        return chances.behindWall;
    case 2:
        return draw < chances.behindHalf ? SEEN : COVERED;
    default:
        return NOT_SEEN;
    }
}

} // namespace

int CMonster::CanSeeCreature(int watcher, int target, bool occupants, int tolerance, bool forced) const
{
    constexpr float EYES = 47, CHEST = 48, OVER_EDGE = 96;
    if (target == -1)
        return NOT_SEEN;
    WorldPoint eye = g_lpSprite->GetPosition(watcher);
    WorldPoint aim = g_lpSprite->GetPosition(target);

    const MonsterRecord* const creature = FindCreature(target);
    const SoldierRecord* const soldier = creature ? nullptr : FindSoldier(target);
    if (creature)
    {
        if (creature->MonsterType == MONSTER_MATRIARCH || creature->MonsterType == MONSTER_TETRARCH)
            return COVERED;
        if (creature->Stance == STANCE_PRONE)
            MoveAhead(target, aim);
    }
    else if (soldier)
    {
        if (!IsInPlay(*soldier))
            return NOT_SEEN;
        // From below one sees whoever stands at the edge of a roof.
        if (eye.z < aim.z)
        {
            MoveAhead(target, aim);
            aim.z += OVER_EDGE;
        }
    }
    if (creature || soldier)
        aim.z += CHEST;

    if (const MonsterRecord* const beast = FindCreature(watcher))
    {
        const bool lies = beast->Stance == STANCE_PRONE;
        if (lies)
            MoveAhead(watcher, eye);
        eye.z += lies ? 15 : EYES;
    }
    else if (const SoldierRecord* const mate = FindSoldier(watcher))
    {
        if (!IsInPlay(*mate))
            return NOT_SEEN;
        eye.z += EYES;
    }

    const WorldPoint end = TraceLineToTarget(*g_lpZoneMap, eye, aim, occupants, NO_SLOT).end;
    if (std::abs(CellOf(end.x) - CellOf(aim.x)) >= tolerance ||
        std::abs(CellOf(end.y) - CellOf(aim.y)) >= tolerance)
        return NOT_SEEN;
    return soldier ? SeeSoldier(*soldier, CoverAgainst(watcher, target, *soldier), forced) : SEEN;
}

// --- Who sees whom.

bool CMonster::IsAlliedCreature(int record, bool attacking) const
{
    return ClassOf(record).IsAllied(record, attacking);
}

// The nearest come first, and the farthest are left out when there are too many.
void CMonster::RecordSighting(int soldier, int sighted, int distance, bool seen)
{
    constexpr int FARTHEST = 768;
    SoldierRecord& record = g_lpPlayerCharacter->Soldiers()[soldier];
    if (distance > FARTHEST)
        return;
    if (!seen)
    {
        if (record.NearbyCount < std::ssize(record.NearbyCreatures))
            record.NearbyCreatures[record.NearbyCount++] = sighted;
        return;
    }
    const auto end = record.AttackerSpare.begin() + record.AttackerCount;
    const auto place =
        std::upper_bound(record.AttackerSpare.begin(), end, distance) - record.AttackerSpare.begin();
    if (place == MAX_ATTACKERS)
        return;
    const auto insert = [place](auto& list, int value)
    {
        std::shift_right(list.begin() + place, list.end(), 1);
        list[place] = value;
    };
    insert(record.AttackerSpare, distance);
    insert(record.Attackers, sighted);
    insert(record.AttackerFlags, 1);
    record.AttackerCount = std::min(record.AttackerCount + 1, MAX_ATTACKERS);
}

void CMonster::LookAtSoldier(int soldier, int record)
{
    constexpr int WAKING = 900, NEAR = 800, CIVILIAN_NEAR = 640, LEVELS = 13;
    constexpr int BEAST_FORM = 3;
    const SoldierRecord& target = g_lpPlayerCharacter->Soldiers()[soldier];
    const int body =
        target.CarrierCreature == -1 ? target.hSprite : m_Records[target.CarrierCreature].hSprite;
    const MonsterRecord& creature = m_Records[record];
    const LevelDistance way = DistanceAndLevelsBetweenSprites(body, creature.hSprite);
    if (!creature.Activated && way.distance < WAKING)
        if (MonsterGroup* const group = FindGroupOfMonster(record))
            ActivateGroup(*group);

    const bool isCivilian = creature.MonsterType == MONSTER_CIVILIAN;
    if (!creature.Activated || way.distance >= (isCivilian ? CIVILIAN_NEAR : NEAR) || way.levels >= LEVELS)
        return;
    const bool isDisguised = creature.MonsterType == MONSTER_SATYR && creature.SatyrState != BEAST_FORM;
    const bool seen =
        !isCivilian && !isDisguised &&
        CanSeeCreature(creature.hSprite, body, false, 1, creature.TargetCreature == body) != NOT_SEEN;
    RecordSighting(soldier, record, way.distance, seen);
}

void CMonster::UpdateSquadContacts()
{
    const std::span<SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    for (int soldier = 0; soldier < std::ssize(soldiers); soldier++)
    {
        SoldierRecord& record = soldiers[soldier];
        if (!record.Present || record.Dead)
            continue;
        constexpr int NEAR = 400;
        MarkPointsNearSoldier(soldier, NEAR);
        record.AttackerCount = record.NearbyCount = 0;
        record.AttackerFlags.fill(0);
        record.Attackers.fill(-1);
        record.AttackerSpare.fill(-1);
        for (int creature = 0; creature < m_nNextFreeRecord && !m_Groups.empty(); creature++)
            if (m_Records[creature].InUse && !IsAlliedCreature(creature, false))
                LookAtSoldier(soldier, creature);
    }
    for (const MonsterRecord& creature : m_Records)
        if (creature.InUse && (creature.Activated || creature.PowerSoldier != -1))
            g_lpSprite->SetVisible(creature.hSprite, 1);
}

void CMonster::WarnCreaturesNear(const WorldPoint& at, int radius, int value, bool /*passingShot*/)
{
    const CellPoint cell{CellOf(at.x), CellOf(at.y), RoundedLevel(at.z)};
    if (cell.z >= MAP_LEVELS)
        return;
    for (int y = std::max(cell.y - radius, 0); y <= std::min(cell.y + radius, MAP_DEPTH - 1); y++)
        for (int x = std::max(cell.x - radius, 0); x <= std::min(cell.x + radius, MAP_WIDTH - 1); x++)
        {
            const OccupancyCell& column = g_lpZoneMap->occupancy.At(x, y);
            for (int i = 0; i < column.count; i++)
                if (!FindCreature(column.occupants[i].slot))
                    g_lpPlayerCharacter->ReactToCreature(column.occupants[i].slot, cell, value);
        }
}
