// Every search for a place.

#include "map/RouteFinder.h"
#include "mission/location/Location.h"
#include "mission/location/PlayfieldCells.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/Placement.h"

#include <algorithm>

// Any record in use counts, without a look at whether the creature is alive. The level has to
// match exactly, and the distance must stay below the larger of radius and the creature's own
// width on both axes. With a radius of 2 and a narrow creature at x 10, the cells 9 to 11 are near
// and 12 is not.
bool CMonster::IsCellNearMonster(const CellPoint& cell, int radius) const
{
    return std::ranges::any_of(m_Records,
        [&](const MonsterRecord& creature)
        {
            if (!creature.InUse)
                return false;
            const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
            const int reach = std::max(radius, creature.FootprintWidth);
            return RoundedLevel(at.z) == cell.z && std::abs(CellOf(at.x) - cell.x) < reach &&
                   std::abs(CellOf(at.y) - cell.y) < reach;
        });
}

// Tries the cell at hand first and then squares around it that grow by one cell, so a near place
// wins over a far one. On success x and y are replaced by the corner of the cell found, while z
// stays as it was. On failure the position is left untouched.
bool CMonster::FindStandingCellNear(WorldPoint& at, const Footprint& footprint) const
{
    constexpr int FARTHEST = 23;
    const CellPoint middle = TruncatedCell(at);
    // A position of all zeros is accepted as it is, without a search.
    if (at.x == 0 && at.y == 0 && at.z == 0)
        return true;
    CRouteFinder& finder = *g_lpLocation->m_pRouteFinder;
    const auto take = [&](int x, int y)
    {
        // Near the edge of the map a ring reaches beyond it. Such cells are pulled back to the
        // border, so the grid is never asked for a column outside.
        x = std::clamp(x, 0, MAP_WIDTH - 1);
        y = std::clamp(y, 0, MAP_DEPTH - 1);
        const MapGrid& grid = g_lpZoneMap->grid;
        // The floor is the cell one level below the one stood in, hence z - 1 for the ground and z
        // for the body.
        if (!grid.IsCellFlagged(x, y, middle.z - 1) ||
            !grid.CellFitsSize(x, y, middle.z - 1, footprint.clearance) ||
            !finder.CanStand(x, y, middle.z, footprint.width, footprint.height) ||
            IsCellNearMonster({x, y, middle.z}, footprint.width))
            return false;
        at.x = static_cast<float>(x * CELL_SIZE);
        at.y = static_cast<float>(y * CELL_SIZE);
        return true;
    };

    if (take(middle.x, middle.y))
        return true;
    for (int ring = 1; ring <= FARTHEST; ring++)
    {
        for (int x = middle.x - ring; x < middle.x + ring; x++)
            if (take(x, middle.y - ring) || take(x, middle.y + ring))
                return true;
        for (int y = middle.y - ring; y < middle.y + ring; y++)
            if (take(middle.x - ring, y) || take(middle.x + ring, y))
                return true;
    }
    return false;
}

// Follows the line of flight on the level the creature stands on and tests each new cell it
// enters. There must be floor below, nobody else in the cell, and as many empty levels as asked
// for, cut off at the top of the map.
bool CMonster::HasRoomToFlyBack(int record, float heading, int distance, int levels) const
{
    constexpr int STEP = 2;
    const MapGrid& grid = g_lpZoneMap->grid;
    const WorldPoint at = g_lpSprite->GetPosition(m_Records[record].hSprite);
    const CellPoint own = RoundedCell(at);
    CellPoint cell = own;
    // The line is sampled every two units and turned into cells. Samples that stay in the same
    // cell are skipped, as is the creature's own cell, which it fills itself.
    for (int way = 0; way <= distance; way += STEP)
    {
        float x = 0;
        float y = 0;
        PolarOffset(at.x, at.y, NormaliseHeading(heading), static_cast<float>(way), x, y);
        const CellPoint next{CellOf(x), CellOf(y), own.z};
        if (next == cell)
            continue;
        cell = next;
        if (cell == own)
            continue;
        if (!grid.IsCellBlocking(cell.x, cell.y, cell.z - 1) ||
            !IsOpenFloor(grid, cell.x, cell.y, cell.z - 1) || FindCellOccupant(cell, record) != -1)
            return false;
        for (int level = cell.z; level < std::min(cell.z + levels, MAP_LEVELS); level++)
            if (grid.GetCellType(cell.x, cell.y, level) != CELL_EMPTY)
                return false;
    }
    // The playfield is asked about the last cell entered, where the creature would come to rest.
    return IsCellOnPlayfield(cell.x, cell.y, cell.z);
}

// --- Cells to walk to.

bool CMonster::CanStandOn(const CellPoint& cell)
{
    const MapGrid& grid = g_lpZoneMap->grid;
    // Asks for a body one cell wide and four high. Broader creatures need HasRoomFor as well.
    // Stairs are refused even where one could stand on them.
    return g_lpLocation->m_pRouteFinder->CanStand(cell.x, cell.y, cell.z, 1, 4) &&
           IsCellOnPlayfield(cell.x, cell.y, cell.z - 1) && IsOnPlayfield(FloorCentre(cell)) &&
           IsOpenFloor(grid, cell.x, cell.y, cell.z - 1) &&
           !IsStairType(grid.GetCellType(cell.x, cell.y, cell.z - 1));
}

static bool IsFreeFloor(int x, int y, int level)
{
    const MapGrid& grid = g_lpZoneMap->grid;
    // Occupancy is counted for the whole column, so somebody on another level also makes this
    // floor count as taken.
    return IsOpenFloor(grid, x, y, level - 1) && !IsStairType(grid.GetCellType(x, y, level - 1)) &&
           IsOnPlayfieldBelowTop(CellCorner({x, y, level})) && g_lpZoneMap->occupancy.At(x, y).count == 0;
}

// On that level, or else on any other of the column.
static int FindFreeLevel(int x, int y, int level)
{
    if (g_lpZoneMap->occupancy.At(x, y).count != 0)
        return -1;
    for (int i = 0; i < MAP_LEVELS; i++)
    {
        // Starts at the wanted level and wraps from MAP_LEVELS back to 1. From level 3 it tries 3,
        // 4 and so on to the top, then 1 and 2. Level 0 must not be passed in, since its floor
        // would lie below the map.
        const int tried = (level + i - 1) % MAP_LEVELS + 1;
        if (IsFreeFloor(x, y, tried))
            return tried;
    }
    return -1;
}

// Looks at a block of cells around the point at the given distance, and turns the heading if
// nothing there is free. The first free cell in scanning order is taken, not the one closest to
// the point. If every heading fails, the result is an empty CellPoint, whose x is -1.
CellPoint CMonster::FindCellAlongHeading(int sprite, float heading, int distance)
{
    constexpr int MOST_HEADINGS = 26, STEP = 15;
    constexpr int AROUND = 5;
    const WorldPoint from = g_lpSprite->GetPosition(sprite);
    for (int i = 0, turn = STEP; i < MOST_HEADINGS; i++)
    {
        WorldPoint probe = from;
        PolarOffset(from.x, from.y, heading, static_cast<float>(distance), probe.x, probe.y);
        const CellPoint middle{CellOf(probe.x), CellOf(probe.y), std::max(RoundedLevel(probe.z), 1)};
        if (IsOnPlayfieldBelowTop(probe))
            for (int y = std::max(middle.y - AROUND, 2); y < std::min(middle.y + AROUND, MAP_DEPTH - 2); y++)
                for (int x = std::max(middle.x - AROUND, 2); x < std::min(middle.x + AROUND, MAP_WIDTH - 2);
                     x++)
                    if (const int level = FindFreeLevel(x, y, middle.z); level != -1)
                        return {x, y, level};
        // To one side and the other, ever farther.
        heading = NormaliseHeading(heading + static_cast<float>(turn));
        // The turn changes sign and grows by 15 each time: +15, -30, +45. Seen from the first
        // heading that gives +15, -15, +30, -30, and 26 headings are enough to go round the full
        // circle.
        turn = turn > 0 ? -turn - STEP : -turn + STEP;
    }
    return {};
}

// --- Around a target.

static bool HasRoomFor(const CellPoint& cell, const Footprint& footprint)
{
    // Creatures one cell wide pass at once, because CanStandOn has already been asked about the
    // same cell.
    return footprint.width == 1 ||
           (g_lpZoneMap->grid.CellFitsSize(cell.x, cell.y, cell.z - 1, footprint.clearance) &&
               g_lpLocation->m_pRouteFinder->CanStand(
                   cell.x, cell.y, cell.z, footprint.width, footprint.height));
}

static bool FindTargetsFoot(const SoldierRecord& soldier, CellPoint& cell)
{
    // For a soldier on stairs the cell is replaced by the foot of his climb. False means that no
    // such foot was found.
    if (!soldier.IsOnStairs())
        return true;
    cell = FindFootOfClimb(g_lpZoneMap->grid, soldier.route, soldier.WaypointIndex);
    return cell.x != -1;
}

bool CMonster::IsTakenByMate(const MonsterGroup& group, int record, const CellPoint& cell) const
{
    return std::ranges::any_of(group.Members,
        [&](const GroupMember& member)
        {
            if (member.Record == -1 || member.Record == record)
                return false;
            const MonsterRecord& mate = m_Records[member.Record];
            // Both the cell a mate means to attack from and the one he is walking to are reserved,
            // so two of a group don't head for the same place.
            return cell == mate.AttackCell() || cell == mate.route.Goal();
        });
}

// Takes the target's cell and picks a free cell beside it to attack from. The group is set to
// attack before the later tests, so that holds even when this creature gets no new place.
void CMonster::Getattackingposition(MonsterGroup& group, int record, CellPoint cell)
{
    MonsterRecord& creature = m_Records[record];
    if (cell.x == -1 || creature.RouteLocked || creature.Stunned || creature.FixedPosition ||
        creature.Delay || creature.TargetCreature == -1)
        return;
    const int soldier = g_lpPlayerCharacter->FindBySprite(creature.TargetCreature);
    if (soldier != -1 && !FindTargetsFoot(g_lpPlayerCharacter->Soldiers()[soldier], cell))
        return;
    group.CurrentBehaviour = BEHAVIOUR_ATTACK;
    const bool isOnItsWay = creature.route.State != ROUTE_EMPTY && cell == creature.route.Goal();
    if (IsAlliedCreature(record, true) || isOnItsWay ||
        !ClassOf(record).TakesPosition(record, group, soldier, cell))
        return;
    if (soldier != -1)
    {
        const SoldierRecord& target = g_lpPlayerCharacter->Soldiers()[soldier];
        // A target on stairs ends the search here. The foot of the climb found above serves just
        // the test for the present route and TakesPosition.
        if (!target.IsInPlay() || target.IsOnStairs())
            return;
    }
    else if (const int target = FindRecord(creature.TargetCreature);
             target == -1 || !m_Records[target].Alive || IsOnStairsOrLadder(target))
        return;
    // While the target stays in its cell, the earlier choice stands and no new search is made.
    if (cell == CellPoint{creature.TargetCellX, creature.TargetCellY, creature.TargetCellZ})
        return;

    creature.Frame = 0;
    creature.TargetCellX = cell.x;
    creature.TargetCellY = cell.y;
    creature.TargetCellZ = cell.z;

    // From its own side of the target to the other.
    constexpr std::array<StepOffset, 8> SIDES{
        {{0, -1}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}, {-1, -1}}};
    const WorldPoint middle = FloorCentre(cell);
    const WorldPoint at = g_lpSprite->GetPosition(creature.hSprite);
    // Eight sides of 45 degrees each: an angle of 100 gives 100 / 45 = 2, which is {1, 0}.
    int side = static_cast<int>(AngleBetweenPoints(middle, at)) / 45;
    CellPoint found;
    // Steps of 1, -2, 3, -4 swing to both sides of the start. From side 2 the order is 2, 3, 1, 4,
    // 0, 5, 7, 6, so each side is tried once. The 16 added to the index keeps it from going
    // negative.
    for (int step = 1; std::abs(step) <= std::ssize(SIDES) && found.x == -1;
         step = step > 0 ? -step - 1 : 1 - step)
    {
        const StepOffset& offset = SIDES[(side + 16) % 8];
        // A broad body reaches from its own cell towards the target.
        const int dx = offset.dx < 0 ? -creature.FootprintWidth : offset.dx;
        // A body two cells wide on the side {-1, 0} starts two cells away and ends next to the
        // target instead of on it.
        const int dy = offset.dy < 0 ? -creature.FootprintWidth : offset.dy;
        const CellPoint tried{cell.x + dx, cell.y + dy, cell.z};
        if (CanStandOn(tried) && HasRoomFor(tried, ClassOf(record).Table().footprint) &&
            FindCellOccupant(tried, record) == -1 && !IsTakenByMate(group, record, tried))
            found = tried;
        side += step;
    }
    // If no side was free, this stores an x of -1 and the old attack cell is given up. The
    // target's cell is already noted, so the search waits until the target moves.
    creature.SetAttackCell(found);
}
