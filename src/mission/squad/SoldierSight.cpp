// Who stands where, who sees what, and whose shots would hit.

#include "map/Sight.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "render/Sprite.h"

#include <algorithm>
#include <cmath>

// Answers where units stand and what their lines of sight reach, from the shared zone map, the
// sprites and the monster records. Occupancy queries go through the occupants listed for one map
// column and pick those at the wanted height. Shots and views trace a line from the eye and
// succeed when it ends near enough to the point, except for thrown weapons, which need no line.
// The check for mates compares headings and distances instead. The queries change no unit;
// CheckFriendlyFire alone writes, to the soldier's list of attackers.
int CPlayerCharacter::IsCellOccupied(int x, int y, int level, int soldier) const
{
    const OccupancyCell& column = g_lpZoneMap->occupancy.At(x, y);
    for (int i = 0; i < column.count; i++)
    {
        const int sprite = column.occupants[i].slot;
        // With soldier -1 nobody is exempt, and the test short-circuits before -1 could be used as
        // an index.
        const bool isOther = soldier == -1 || sprite != m_Soldiers[soldier].hSprite;
        if (isOther && RoundedLevel(g_lpSprite->GetPosition(sprite).z) == level)
            return sprite;
    }
    return -1;
}

bool CPlayerCharacter::IsCellClearOfSprites(const CellPoint& cell, int soldier, int ignoredSprite) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const float ownHeight = g_lpSprite->GetPosition(record.hSprite).z;
    const auto isThere = [&](const Occupant& occupant)
    {
        const float height = g_lpSprite->GetPosition(occupant.slot).z;
        // On stairs the soldier's height lies between levels, so whatever is less than one level
        // height from him blocks the cell, and cell.z plays no part.
        return occupant.slot != record.hSprite && occupant.slot != ignoredSprite &&
               (record.StairPhase != 0 ? std::abs(height - ownHeight) < LEVEL_HEIGHT
                                       : RoundedLevel(height) == cell.z);
    };
    const OccupancyCell& column = g_lpZoneMap->occupancy.At(cell.x, cell.y);
    return std::none_of(column.occupants.begin(), column.occupants.begin() + column.count, isThere);
}

// Target numbers share one range: below SOLDIER_ID they index the monster records, from there on
// the soldiers, so SOLDIER_ID + 2 is m_Soldiers[2]. A number outside both gives -1.
int CPlayerCharacter::GetTargetSprite(int target) const
{
    if (target >= SOLDIER_ID)
        return target - SOLDIER_ID < std::ssize(Soldiers()) ? m_Soldiers[target - SOLDIER_ID].hSprite : -1;
    return target >= 0 && target < MAX_MONSTERS ? g_lpMonster->m_Records[target].hSprite : -1;
}

// --- Lines of fire.

static WorldPoint EyeOf(const SoldierRecord& soldier, int stance)
{
    // A carried soldier looks out from the sprite of his carrier, though with his own stance.
    const int carrier = soldier.CarrierCreature;
    WorldPoint eye = EyeOf(carrier == -1 ? soldier.hSprite : g_lpMonster->m_Records[carrier].hSprite, stance);
    eye.z -= 1; // just below the muzzle
    return eye;
}

bool CPlayerCharacter::CanHitPoint(const WorldPoint& point, int soldier, int tolerance, CellPoint* end) const
{
    constexpr int FARTHEST = 700;
    const SoldierRecord& record = m_Soldiers[soldier];
    if (record.Dead || record.HeldWeaponClass < 1 || RoundedDistance2D(Position(soldier), point) >= FARTHEST)
        return false;
    // A throw isn't traced, so walls in between don't stop it and only the distance limits it.
    const WorldPoint reached =
        record.HeldWeaponClass == HELD_THROWABLE
            ? point
            : TraceLine(*g_lpZoneMap, EyeOf(record, record.Stance), point, record.hSprite).end;
    // The early return above leaves end unwritten, so callers can't rely on it after a refusal for
    // death, weapon or distance.
    if (end)
        *end = TruncatedCell(reached);
    return IsWithinCells(reached, point, tolerance);
}

// Returns the first soldier in squad order with a free line, not the nearest, or -1.
int CPlayerCharacter::FindSoldierInView(const WorldPoint& point, int tolerance, int range) const
{
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
    {
        const SoldierRecord& record = m_Soldiers[soldier];
        if (record.IsInPlay() && RoundedDistance2D(Position(soldier), point) < range &&
            IsWithinCells(TraceLine(*g_lpZoneMap, EyeOf(record, record.Stance), point, record.hSprite).end,
                point, tolerance))
            return soldier;
    }
    return -1;
}

bool CPlayerCharacter::IsInFront(int soldier, const WorldPoint& point) const
{
    constexpr float TO_EACH_SIDE = 25;
    const SoldierRecord& record = m_Soldiers[soldier];
    const float heading = AngleBetweenPoints(Position(soldier), point);
    return !record.IsOnStairs() &&
           HeadingDifference(g_lpSprite->Slot(record.hSprite).heading, heading) <= TO_EACH_SIDE;
}

// Whoever lies behind a wall sees only those who aim at him.
bool CPlayerCharacter::WouldLoseTargetLying(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    if (!IsUnitTarget(record.FireTargetKind))
    {
        const WorldPoint aim = GetAimPoint(soldier), eye = EyeOf(record, STANCE_PRONE);
        return !IsWithinCells(
            TraceLine(*g_lpZoneMap, eye, aim, record.hSprite).end, aim, record.FireTolerance);
    }
    const int target = record.FireTarget;
    // Only a monster can count as aiming at him; a target from SOLDIER_ID on has no monster record
    // to ask.
    const bool isAimedAt =
        target < SOLDIER_ID && g_lpMonster->m_Records[target].TargetCreature == record.hSprite;
    const int side = CMonster::CoverSide(GetTargetSprite(target), record.hSprite);
    return !isAimedAt && FindCover(soldier, STANCE_PRONE)[side] != 0;
}

// --- Mates in the way.

// Only the eight main directions are looked at.
bool CPlayerCharacter::IsMateBefore(int soldier, const WorldPoint& target, int distance) const
{
    constexpr float BETWEEN_DIRECTIONS = 45;
    constexpr float TO_EACH_SIDE = 10;
    const SoldierRecord& record = m_Soldiers[soldier];
    const WorldPoint own = MiddleOfSprite(record.hSprite);
    const auto headingTo = [&own](const WorldPoint& to) { return std::trunc(AngleBetweenPoints(own, to)); };
    const float heading = headingTo(target);
    // Heading 50 rounds to direction 45 and is 5 off, so the search goes on; heading 60 also
    // rounds to 45 but is 15 off and ends it.
    const float direction = NormaliseHeading(std::round(heading / BETWEEN_DIRECTIONS) * BETWEEN_DIRECTIONS);
    if (HeadingDifference(heading, direction) > TO_EACH_SIDE)
        return false;
    return std::ranges::any_of(Soldiers(),
        [&](const SoldierRecord& mate)
        {
            if (&mate == &record || !mate.IsInPlay() || mate.Team != record.Team)
                return false;
            const WorldPoint at = MiddleOfSprite(mate.hSprite);
            // Mates are measured against the rounded direction, not the target: with the target at
            // 55 and a mate at 35, both lie within 10 of 45 and the mate counts.
            return HeadingDifference(headingTo(at), direction) <= TO_EACH_SIDE &&
                   DistanceBetweenPoints(own, at) < distance;
        });
}

// Nobody answers an attacker who has a mate before him.
void CPlayerCharacter::CheckFriendlyFire(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    for (int i = 0; i < record.AttackerCount; i++)
        if (IsMateBefore(
                soldier, MiddleOfSprite(GetTargetSprite(record.Attackers[i])), record.AttackerSpare[i]))
            record.AttackerFlags[i] = 0;
}
