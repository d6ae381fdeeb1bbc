/*
 * Turns sprite numbers into places, headings, distances and lines of sight. Nearly all of it rests
 * on MiddleOfSprite, which corrects the position of big creatures; EyeOf raises that point to the
 * eye, from which ElevationToTarget and CanHit measure. The functions read the global sprite,
 * monster, squad and map objects, and EyeOf needs the monsters to be there, while MiddleOfSprite
 * does without them.
 */
#include "mission/units/UnitGeometry.h"

#include "map/Sight.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "render/Sprite.h"
#include "services/Trigonometry.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

CellPoint CellOfSprite(int sprite)
{
    return RoundedCell(g_lpSprite->GetPosition(sprite));
}

WorldPoint MiddleOfSprite(int sprite)
{
    WorldPoint at = g_lpSprite->GetPosition(sprite);
    if (const MonsterRecord* const creature = g_lpMonster ? g_lpMonster->FindCreature(sprite) : nullptr)
    {
        const CreatureBody& body = g_lpMonster->BodyOf(*creature);
        at.x += static_cast<float>(body.offset);
        at.y += static_cast<float>(body.offset);
        // Huge ones take their height from the record, not from the sprite.
        if (body.isHuge)
            at.z = static_cast<float>(creature->SpawnHeight);
    }
    return at;
}

float AngleBetweenSprites(int from, int to)
{
    return AngleBetweenPoints(MiddleOfSprite(from), MiddleOfSprite(to));
}

int DistanceBetweenSprites(int from, int to)
{
    return DistanceBetweenPoints(MiddleOfSprite(from), MiddleOfSprite(to));
}

void TakeOverTurn(int sprite)
{
    float heading = 0;
    float turned = 0;
    g_lpSprite->GetAngles(sprite, &heading, &turned);
    // A heading of 80 with 90 beside it becomes 170 with 0. The second angle has to be cleared, or
    // the next call would add it again.
    if (turned != 0)
        g_lpSprite->SetAngles(sprite, NormaliseHeading(heading + turned), 0);
}

LevelDistance DistanceAndLevelsBetweenSprites(int sprite, int other)
{
    const float z = MiddleOfSprite(sprite).z;
    const float otherZ = MiddleOfSprite(other).z;
    // A difference of less than a level gives 0 levels, though isHigher can still be true.
    return {DistanceBetweenSprites(sprite, other), TruncatedLevel(std::abs(z - otherZ)), z > otherZ};
}

WorldPoint EyeOf(int sprite, int stance)
{
    WorldPoint eye = MiddleOfSprite(sprite);
    if (const MonsterRecord* const creature = g_lpMonster->FindCreature(sprite))
        eye.z += static_cast<float>(g_lpMonster->BodyOf(*creature).raised);
    // Crouching units look from the same height as standing ones.
    if (stance != STANCE_PRONE)
    {
        eye.z += 48;
        return eye;
    }
    float heading = 0;
    g_lpSprite->GetAngles(sprite, &heading, nullptr);
    PolarOffset(eye.x, eye.y, heading, CELL_SIZE, eye.x, eye.y);
    eye.z += 16;
    return eye;
}

static float AimHeight(int target, float otherHeight)
{
    if (target == -1)
        return otherHeight;
    for (const MonsterRecord& creature : g_lpMonster->m_Records)
    {
        if (creature.hSprite != target)
            continue;
        // A creature without an aim height of its own is treated like a target that is no unit.
        const int height = g_lpMonster->BodyOf(creature).aimHeight;
        return height != 0 ? static_cast<float>(height) : otherHeight;
    }
    const bool isSoldier = std::ranges::any_of(std::as_const(*g_lpPlayerCharacter).Soldiers(),
        [target](const SoldierRecord& soldier) { return soldier.Present && soldier.hSprite == target; });
    return isSoldier ? 64 : otherHeight;
}

float ElevationToTarget(int target, int shooter, int stance, float otherHeight)
{
    const WorldPoint eye = EyeOf(shooter, stance);
    const WorldPoint at = MiddleOfSprite(target);
    // A standing shooter's eye is 48 up and a soldier is aimed at 64 up, so on the same floor the
    // rise is 16; at a distance of 160 that makes about 5.7 degrees.
    const double rise = at.z + AimHeight(target, otherHeight) - eye.z;
    const int distance = DistanceBetweenPoints(eye, at);
    return static_cast<float>(GameAtan2(rise, distance) * 57.2957763671875);
}

bool IsChestInView(WorldPoint from, WorldPoint to)
{
    constexpr float CHEST = 48;
    from.z += CHEST;
    to.z += CHEST;
    return !TraceLineNoTarget(*g_lpZoneMap, from, to, false);
}

WorldPoint OntoFloor(const WorldPoint& at)
{
    // A line from the point to itself tests just the cell that it lies in. A point in a solid cell
    // of level 2 goes to the bottom of level 3, so it rises by one level at most.
    if (!TraceLineNoTarget(*g_lpZoneMap, at, at, false))
        return at;
    return {at.x, at.y, static_cast<float>((TruncatedLevel(at.z) + 1) * LEVEL_HEIGHT)};
}

static bool CanHit(const SoldierRecord& soldier, const WorldPoint& point)
{
    constexpr int RANGE = 700;
    constexpr int TOLERANCE = 5; // cells
    if (soldier.Dead || !soldier.Selected || soldier.HeldWeaponClass < 1 || soldier.hSprite == -1)
        return false;
    const WorldPoint at = g_lpSprite->GetPosition(soldier.hSprite);
    if (DistanceBetweenPoints(at, point) >= RANGE)
        return false;
    // Throwables need no free line, only the range.
    if (soldier.HeldWeaponClass == HELD_THROWABLE)
        return true;
    // The line may stop short: an end four cells before the point still counts, one six cells
    // before it doesn't.
    const WorldPoint end =
        TraceLine(*g_lpZoneMap, EyeOf(soldier.hSprite, soldier.Stance), point, soldier.hSprite).end;
    return IsWithinCells(end, point, TOLERANCE);
}

bool IsPointSeenBySquad(const WorldPoint& point, int soldier)
{
    const std::span<const SoldierRecord> soldiers = std::as_const(*g_lpPlayerCharacter).Soldiers();
    // A number outside the squad gives false, and so does a soldier who isn't selected, even when
    // asked for by number.
    if (soldier != -1)
        return soldier >= 0 && soldier < std::ssize(soldiers) && CanHit(soldiers[soldier], point);
    return std::ranges::any_of(
        soldiers, [&point](const SoldierRecord& record) { return CanHit(record, point); });
}
