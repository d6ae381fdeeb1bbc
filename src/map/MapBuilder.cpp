/*
 * Builds the map of a zone in steps: the layout file is read, its script fills a plan with a
 * building for each slot, and the cells of these buildings are copied from the library into the
 * grid. BuildLevelMap runs the steps and has to number the linked slots before it stamps, because
 * stamping looks the numbers up. While cells are copied they get their final links, and cars,
 * switches and special cells are counted in the builder and its host. The library is kept between
 * builds.
 */
#include "map/MapBuilder.h"

#include <algorithm>

#include "services/Archive.h"
#include "services/Report.h"

// Codes of the map objects that are cars.
static constexpr int FIRST_CAR = 10;
static constexpr int LAST_CAR = 15;

// Counted one by one from 12, fifty links end at 61, which still fits the six bits of a cell's
// link.
static constexpr size_t MAX_LINKS = 50;

// Values of the host's levelType for which cells are renumbered or counted. On all others the
// cells keep the links they have in the library.
enum LinkedLevel
{
    LEVEL_SUBMARINE_INSIDE = 0,
    LEVEL_SUBMARINE_OUTSIDE = 1,
    LEVEL_STEELWORKS = 11,
    LEVEL_INDUSTRIAL = 12,
    LEVEL_MAYA = 17,
};
static constexpr int MISSION_LINKED_WORKS = 6;

bool CMapBuilder::LoadMegaTileData(std::string_view dir)
{
    const std::string path = std::string(dir) + "MegaTileData.til";
    m_library = {};
    // Stays -1 until BuildLevelMap notes the set after a full read, so a failed load is tried
    // again by the next build.
    m_nLoadedSet = -1;
    const DataStreamPtr file = ArchiveOpen(path, "rb");
    const LibraryResult result =
        file ? ReadBuildingLibrary(file->Bytes(), m_library) : LibraryResult::DAMAGED;
    if (result == LibraryResult::NOT_A_LIBRARY)
        ReportError("Incompatable Building File %s", path.c_str());
    else if (result == LibraryResult::DAMAGED)
        ReportError("Fatal Error - Reading Error : %s", path.c_str());
    return result == LibraryResult::OK;
}

bool CMapBuilder::BuildLevelMap(MapGrid& grid, std::string_view dir, std::string_view layoutName, int setId)
{
    grid.Clear();
    m_points.clear();
    m_links.clear();
    m_nCars = 0;
    // Holds for each early return below; a finished map takes the plan's own answer instead.
    m_bFailed = true;

    const std::string path = std::string(dir) + std::string(layoutName);
    const DataStreamPtr file = ArchiveOpen(path, "rb");
    if (!file)
    {
        ReportError(" Fatal Error - Opening File :  %s", path.c_str());
        return false;
    }
    MapLayout layout;
    if (!ReadMapLayout(file->Bytes(), layout))
    {
        ReportError("Fatal Error - Reading Error :  %s", path.c_str());
        return false;
    }
    if (setId != m_nLoadedSet)
    {
        if (!LoadMegaTileData(dir))
            return false;
        m_nLoadedSet = setId;
    }

    SlotPlan plan(layout);
    BuilderScript script(layout.script, plan);
    if (!script.RunBuilderScript())
    {
        ReportError("No map came out of %s", path.c_str());
        return false;
    }
    m_points = std::move(script.points);
    m_bFailed = plan.failed;
    LinkBuildings(plan);
    for (int y = 0; y < MAP_SLOTS; ++y)
        for (int x = 0; x < MAP_SLOTS; ++x)
            StampBuilding(grid, {x, y}, plan.Get({x, y}));
    return true;
}

// Walks the slots row by row and hands out rising numbers, so the same plan gives the same links.
// An id counts only together with its level type: 169 is linked in LEVEL_STEELWORKS and ignored in
// LEVEL_INDUSTRIAL.
void CMapBuilder::LinkBuildings(const SlotPlan& plan)
{
    struct IdRange
    {
        int first, last;
    };
    const auto isAny = [](int id, std::initializer_list<IdRange> ranges)
    {
        return std::ranges::any_of(
            ranges, [id](const IdRange& range) { return id >= range.first && id <= range.last; });
    };
    const auto link = [this](Slot slot, int value)
    {
        // A full list drops the link, though the caller has used up its number by then.
        if (m_links.size() < MAX_LINKS)
            m_links.push_back({slot, value});
    };

    const int level = m_host.levelType;
    int next = level == LEVEL_SUBMARINE_OUTSIDE ? 10 : level == LEVEL_SUBMARINE_INSIDE ? 13 : 12;
    // Except inside the submarine the last row and column are left out, so the second slot of a
    // gate, one step on, is at most number 12 and still on the map.
    const int slots = level == LEVEL_SUBMARINE_INSIDE ? MAP_SLOTS : MAP_SLOTS - 1;
    for (int y = 0; y < slots; ++y)
        for (int x = 0; x < slots; ++x)
        {
            const Slot slot{x, y};
            const int id = plan.Get(slot);
            if (level == LEVEL_INDUSTRIAL &&
                isAny(id, {{8, 8}, {187, 194}, {217, 222}, {259, 266}, {289, 294}, {356, 356}, {366, 366}}))
                link(slot, next++);
            else if (level == LEVEL_STEELWORKS && isAny(id, {{0, 0}, {169, 169}, {187, 187}}))
                link(slot, next++);
            else if (level == LEVEL_SUBMARINE_INSIDE && isAny(id, {{157, 161}}))
            {
                // Two doors each.
                link(slot, next);
                // A building linked as 13 keeps 14 for its second door, so the next one starts at
                // 15.
                next += 2;
            }
            else if (level == LEVEL_SUBMARINE_OUTSIDE && isAny(id, {{6, 6}, {22, 22}, {178, 191}}))
                link(slot, next++);
            else if (level == LEVEL_SUBMARINE_OUTSIDE && isAny(id, {{289, 289}, {292, 293}}))
            {
                // One gate over two slots.
                link(slot, next);
                // The number moves on only after the second slot has it too, which makes both
                // halves one gate.
                link(slot.Next(id == 289 ? HEADING_PLUS_X : HEADING_PLUS_Y), next++);
            }
        }
}

// 0 for a slot without a link.
int CMapBuilder::LinkOf(Slot slot) const
{
    // The first entry wins if a slot was entered twice, as a gate's second slot may be.
    const auto found = std::ranges::find(m_links, slot, &SlotLink::slot);
    return found == m_links.end() ? 0 : found->link;
}

// Library cells carry small marks in their link field. Depending on the level type, this swaps a
// mark for the number of the slot, or counts the cell in the host.
void CMapBuilder::LinkCell(MapCell& cell, int link)
{
    const auto take = [&cell](int number) { cell.link = number & 63; };
    const bool isSwitch = cell.type == CELL_SWITCH_UP || cell.type == CELL_SWITCH_DOWN;
    switch (m_host.levelType)
    {
    case LEVEL_SUBMARINE_OUTSIDE:
        // Marks 1 and 9 take the slot's number. Up switches marked 2 or 3 keep their mark and are
        // counted, whether the slot is linked or not.
        if ((cell.link == 1 || cell.link == 9) && link != 0)
            take(link);
        else if ((cell.link == 2 || cell.link == 3) && cell.type == CELL_SWITCH_UP)
            ++m_host.switchCells;
        break;
    case LEVEL_SUBMARINE_INSIDE:
        // In a slot linked as 13, cells marked 6 become 13 and cells marked 7 become 14.
        if ((cell.link == 6 || cell.link == 7) && link != 0)
            take(cell.link == 6 ? link : link + 1);
        break;
    case LEVEL_MAYA:
        if (cell.link == 8)
            ++m_host.specialCells;
        break;
    case LEVEL_STEELWORKS:
    case LEVEL_INDUSTRIAL:
        if (m_host.missionNumber != MISSION_LINKED_WORKS)
            break;
        // Switches that came with a link of their own vanish; those with link 0 stay and may take
        // the slot's number below.
        if (cell.link != 0 && isSwitch)
            cell.type = CELL_EMPTY;
        // These two tiles get 10 in any slot, a number below the 12 at which slots start here. The
        // type is then read afresh instead of using isSwitch, since the line above may have
        // emptied the cell.
        if (cell.tile == 511 || cell.tile == 287)
            take(10);
        else if (link != 0 && (cell.type == CELL_SWITCH_UP || cell.type == CELL_SWITCH_DOWN ||
                                  (cell.object && cell.kind == 0)))
            take(link);
        break;
    default:
        break;
    }
}

// Projects the centre of the cell at the height of its level. The upper bounds are exclusive: x
// 2554 is still on the picture, 2555 is not.
static bool IsOnPicture(int x, int y, int level)
{
    const ScreenPoint point = WorldToPlayfield(CellCentre(x), CellCentre(y), level * LEVEL_HEIGHT);
    return point.x >= 6 && point.x < 2555 && point.y >= 6 && point.y < 2220;
}

void CMapBuilder::StampBuilding(MapGrid& grid, Slot slot, int id)
{
    const Building* building = m_library.Find(id);
    if (!building)
        return;
    const int link = LinkOf(slot);
    // Columns lie row by row. With a width of 10, column 23 of a building in slot (2, 1) lands on
    // x 20 + 3 and y 10 + 2.
    for (size_t i = 0; i < building->columns.size(); ++i)
    {
        const BuildingColumn& column = building->columns[i];
        const int x = slot.x * SLOT_CELLS + static_cast<int>(i) % building->width;
        const int y = slot.y * SLOT_CELLS + static_cast<int>(i) / building->width;
        for (int z = column.lowest; z <= column.highest; ++z)
        {
            // Has to be a copy: one building can stand in several slots with different links, and
            // the library must keep its marks for the next. In a column with lowest 2 and
            // firstCell 40, level 4 reads cell 42.
            MapCell cell = m_library.cells[column.firstCell + z - column.lowest];
            LinkCell(cell, link);
            // Ladders and staircases of a new map start untraced, whatever the library holds.
            cell.work = 0;
            if (cell.type == CELL_REMOVED)
                cell.type = CELL_EMPTY;
            if (cell.object && cell.kind >= FIRST_CAR && cell.kind <= LAST_CAR)
            {
                // Cars that nobody could see would count for missions that need them.
                if (IsOnPicture(x, y, z))
                    ++m_nCars;
                else
                    cell.object = cell.kind = 0;
            }
            *grid.Edit(x, y, z) = cell;
        }
    }
}
