/*
 * Holds one building number for each slot of the map, -1 where nothing stands, and fills slots
 * with random draws from the layout's lists. Pick, FillFromCandidates and FillFromFillers claim a
 * building with Take before it is set, so one that may stand only once isn't drawn again.
 * FillBlock covers a rectangle. The two whole-map fills pass over slots that are taken, so they
 * come after whatever has to lie at a fixed place, with the fillers last.
 */
#include "map/SlotPlan.h"

#include <algorithm>

#include "services/Random.h"

static constexpr int ATTEMPTS = 20;

Slot Slot::Next(int heading) const
{
    switch (heading)
    {
    case HEADING_MINUS_Y:
        return {x, y - 1};
    case HEADING_PLUS_X:
        return {x + 1, y};
    case HEADING_PLUS_Y:
        return {x, y + 1};
    case HEADING_MINUS_X:
        return {x - 1, y};
    // An unknown heading stays on the spot, and a walk along it would never end. LayRoad and
    // LayStreet therefore check theirs first.
    default:
        return *this;
    }
}

SlotPlan::SlotPlan(const MapLayout& layout) : m_layout(layout)
{
    m_buildings.fill(-1);
}

// Replaces whatever stands there and leaves m_placed alone; claiming the building is up to Take.
bool SlotPlan::Set(Slot slot, int building)
{
    if (!slot.IsInside())
        return false;
    m_buildings[slot.Index()] = building;
    return true;
}

// Whether the building may stand only once and does.
bool SlotPlan::IsPlaced(int building) const
{
    return building >= 0 && m_layout.unique[building] && m_placed[building];
}

// Marks every real building, though IsPlaced heeds the mark only for unique ones. -1 claims
// nothing and passes.
bool SlotPlan::Take(int building)
{
    if (IsPlaced(building))
        return false;
    if (building >= 0)
        m_placed[building] = true;
    return true;
}

int SlotPlan::PickAny(const BuildingList& list)
{
    return list.empty() ? -1 : list[GameRand() % list.size()];
}

// Draws again while it hits unique buildings that stand already. All calls on a plan share
// m_drawsLeft, so -1 also comes back once that budget is spent.
int SlotPlan::Pick(const BuildingList& list)
{
    while (!list.empty() && m_drawsLeft > 0)
    {
        --m_drawsLeft;
        const int building = PickAny(list);
        if (Take(building))
            return building;
        if (std::ranges::all_of(list, [this](int id) { return IsPlaced(id); }))
            break;
    }
    return -1;
}

bool SlotPlan::FillBlock(const BlockRequest& request)
{
    const Slot corner = request.corner;
    // The sum may not reach MAP_SLOTS, so the last column and row of the map stay out of a block.
    if (!corner.IsInside() || request.width < 1 || request.depth < 1 ||
        corner.x + request.width >= MAP_SLOTS || corner.y + request.depth >= MAP_SLOTS || request.set < 0 ||
        request.set >= static_cast<int>(m_layout.blocks.size()))
        return false;
    for (int attempt = 0; attempt < ATTEMPTS; ++attempt)
        if (TryFillBlock(request))
            return true;
    return false;
}

bool SlotPlan::TryFillBlock(const BlockRequest& request)
{
    const auto& lists = m_layout.blocks[request.set];
    const int left = request.corner.x;
    const int top = request.corner.y;
    const int right = left + request.width - 1;
    const int bottom = top + request.depth - 1;
    // What an attempt that fails has filled stays.
    const auto fill = [&](bool wanted, int x1, int y1, int x2, int y2, MapLayout::BlockList list)
    {
        // Skipping filled slots lets the next attempt go on where the last one ran out.
        for (int y = y1; wanted && y <= y2; ++y)
            for (int x = x1; x <= x2; ++x)
                if (Get({x, y}) == -1)
                {
                    const int building = Pick(lists[list]);
                    if (building == -1)
                        return false;
                    Set({x, y}, building);
                }
        return true;
    };
    // Rows go first, so a slot shared by a row and a column gets its building from the row's list.
    // In a block two slots wide the interior runs from left + 1 to right - 1 = left, which is no
    // slot at all.
    if (!fill(request.firstRow, left, top, right, top, MapLayout::BLOCK_FIRST_ROW) ||
        !fill(request.lastRow, left, bottom, right, bottom, MapLayout::BLOCK_LAST_ROW) ||
        !fill(request.lastColumn, right, top, right, bottom, MapLayout::BLOCK_LAST_COLUMN) ||
        !fill(request.firstColumn, left, top, left, bottom, MapLayout::BLOCK_FIRST_COLUMN) ||
        !fill(request.interior, left + 1, top + 1, right - 1, bottom - 1, MapLayout::BLOCK_INTERIOR))
        return false;

    // Corners replace what the edges put there, but an empty list leaves the edge's building. In a
    // block one slot wide, left and right coincide and the later entry wins.
    const std::pair<Slot, int> corners[] = {
        {{right, bottom}, 2}, {{left, bottom}, 3}, {{right, top}, 0}, {{left, top}, 1}};
    for (const auto& [slot, list] : corners)
        if (const int building = Pick(lists[MapLayout::BLOCK_CORNERS + list]); building != -1)
            Set(slot, building);
    return true;
}

void SlotPlan::FillFromCandidates()
{
    for (int y = 0; y < MAP_SLOTS; ++y)
        for (int x = 0; x < MAP_SLOTS; ++x)
        {
            const Slot slot{x, y};
            const BuildingList& list = m_layout.candidates[slot.Index()];
            if (Get(slot) != -1 || list.empty())
                continue;
            int building = -1;
            int draws = 0;
            do
            {
                building = PickAny(list);
                // This limit is apart from m_drawsLeft: the 257th draw for one slot gives up the
                // whole fill, as when only placed unique buildings are listed.
                if (building == -1 || ++draws > 256)
                {
                    failed = true;
                    return;
                }
            } while (!Take(building));
            Set(slot, building);
        }
}

// Looks at the eight neighbours, diagonals too. Those outside the map read as -1 and match no real
// building.
bool SlotPlan::IsBesideItsLike(Slot slot, int building) const
{
    for (int y = slot.y - 1; y <= slot.y + 1; ++y)
        for (int x = slot.x - 1; x <= slot.x + 1; ++x)
            if (!(Slot{x, y} == slot) && Get({x, y}) == building)
                return true;
    return false;
}

void SlotPlan::FillFromFillers()
{
    const BuildingList& list = m_layout.fillers;
    if (list.empty())
        return;
    for (int y = 0; y < MAP_SLOTS; ++y)
        for (int x = 0; x < MAP_SLOTS; ++x)
        {
            const Slot slot{x, y};
            for (int i = 0; i < ATTEMPTS && Get(slot) == -1; ++i)
                if (const int building = PickAny(list); Take(building) && !IsBesideItsLike(slot, building))
                    Set(slot, building);
            if (Get(slot) != -1)
                continue;
            // When chance found nothing, the first filler still free goes in, even beside its
            // like.
            if (const auto free = std::ranges::find_if(list, [this](int id) { return !IsPlaced(id); });
                free != list.end())
            {
                Take(*free);
                Set(slot, *free);
            }
            else if (list.size() == MapLayout::MOST_FILLERS)
            {
                // Only a full list has no end that could stand for an empty slot.
                failed = true;
                return;
            }
        }
}
