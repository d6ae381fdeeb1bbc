// What a mission finds in its place, what the squad is given for it, and the time that it has.

#include "campaign/GameState.h"
#include "campaign/ItemNumber.h"
#include "map/MapCell.h"
#include "map/ZoneMap.h"
#include "mission/level/Level.h"
#include "mission/level/PlayfieldAnims.h"
#include "mission/location/Location.h"
#include "mission/location/PlayfieldCells.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/MissionObjects.h"
#include "mission/objective/MissionVehicles.h"
#include "mission/objective/Objective.h"
#include "mission/objective/SpecialOrders.h"
#include "mission/objective/Verdict.h"
#include "mission/objective/WantedItems.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/Placement.h"
#include "mission/weapons/WorldItems.h"
#include "render/ScriptCommands.h"
#include "services/Random.h"
#include "services/Report.h"

#include <algorithm>
#include <array>
#include <optional>

namespace
{

using Spot = std::optional<CellPoint>;

// At least one, since a quantity of zero or less would leave the loops that count with it nothing
// to place.
int Quantity()
{
    return std::max(g_lpGameState->m_nMissionQuantity, 1);
}
// The arguments stand in another order here than in FindDeploySpot, which takes the level before
// the radius. The result is empty when no spot is found, and the caller has to allow for that.
Spot FindSpot(int distance, int radius, int size, ObjectLevel level = ObjectLevel::Any)
{
    return g_lpLocation->FindDeploySpot(distance, level, radius, size);
}
// Nobody drives onto a roof, nor digs there.
Spot FindGround(int distance)
{
    return FindSpot(distance, 25, 5, ObjectLevel::Main);
}

// The field that Quantity reads as a count is a time here, and it is passed on without the lower
// bound of one. A row of GOALS that uses LimitTime therefore has to take its numbers from
// elsewhere, as the ripe eggs do with GameRand.
void LimitTime()
{
    ArmTimeLimit(g_lpGameState->m_nMissionQuantity);
}

// --- Things to carry.

constexpr MissionItem MINE{GEAR_MINE, ITEM_GRENADE};
constexpr MissionItem SHOVE_GRENADE{GEAR_SHOVE_GRENADE, ITEM_GRENADE};
constexpr MissionItem BREACHING_CHARGE{GEAR_BREACHING_CHARGE, ITEM_TOOL};

// The sprite, or -1.
int LayItem(const MissionItem& item, const CellPoint& at, bool inHeap = false)
{
    // The item lies one level below the given cell: a spot at level 5 gives a floor at level 4.
    const int laid = g_lpWorldItems->AddItem(
        {.floor = {at.x, at.y, at.z - 1}, .id = item.id, .itemClass = item.itemClass, .inHeap = inHeap});
    // AddItem answers with an index into m_Items, not with a sprite, so -1 must be caught before
    // the lookup.
    return laid == -1 ? -1 : g_lpWorldItems->m_Items[laid].hSprite;
}

// All on one heap, in front of the squad, where nobody stands and hides it.
void Supply(const MissionItem& item, int count)
{
    constexpr int ROOM = 2;
    const auto suits = [](const CellPoint& spot)
    {
        return g_lpLocation->HasRoomFor(ROOM, spot) &&
               IsAreaClear(*g_lpZoneMap, ROOM, spot.x, spot.y, spot.z, true);
    };
    const CellPoint& entry = g_lpLocation->m_Deployed;
    const CellPoint front{
        entry.x + g_lpPlayerCharacter->m_nDeployDX, entry.y + g_lpPlayerCharacter->m_nDeployDY, entry.z};
    // The search starts one deploy step ahead of the squad's entry cell. If no cell suits, the
    // heap lies on the entry cell itself, so the squad still gets its supplies.
    const CellPoint at = FindClearSpot(*g_lpZoneMap, front, 15, ROOM, suits).value_or(entry);
    for (int i = 0; i < count; i++)
        LayItem(item, at, true);
}
void SupplyExplosives()
{
    Supply(BREACHING_CHARGE, 2);
    Supply(SATCHEL, 2);
}

void MarkItem(const MissionItem& item, const Spot& spot)
{
    // A missing spot and an item that could not be laid both come down to -1 and leave no marker,
    // so there may be fewer markers than items asked for.
    if (const int sprite = spot ? LayItem(item, *spot) : -1; sprite != -1)
        Progress().markers.push_back(sprite);
}

// --- Marked places.

// Nothing else may come there before all are placed.
void MarkPlaces(int count, int distance, int radius, int size)
{
    std::vector<CellPoint> taken;
    for (int i = 0; i < count; i++)
        if (const Spot spot = FindSpot(distance, radius, size))
        {
            // A flare that could not be made is entered as -1 all the same; FindFlares drops such
            // entries.
            Progress().markers.push_back(PlaceFlare(*spot));
            g_lpZoneMap->grid.SetCellType(spot->x, spot->y, spot->z, CELL_SOLID);
            taken.push_back(*spot);
        }
    // The block was only meant to keep the later searches of this loop away. The cells become
    // CELL_EMPTY and do not get back a remembered type, so this counts on FindSpot having given
    // empty ones.
    for (const CellPoint& cell : taken)
        g_lpZoneMap->grid.SetCellType(cell.x, cell.y, cell.z, CELL_EMPTY);
}

// --- Energy cells, and the eggs that they shield.

int PlaceEnergyCell(const CellPoint& cell, int seenThroughWalls)
{
    constexpr int STRENGTH = 20;
    const int sprite = PlaceObject(OBJECT_ENERGY_CELL, cell, static_cast<float>(GameRand() % 360));
    MakeTarget(sprite, EVENT_CLASS_ENERGY_CELL);
    g_lpSprite->Slot(sprite).compositionMode = seenThroughWalls;
    g_lpZoneMap->grid.SetCellType(cell.x, cell.y, cell.z, CELL_OBJECT);
    // The marker and its hits are pushed together, so that the same index leads to both. Whoever
    // adds a marker in a mission with energy cells must add an entry to markerHits too.
    Progress().markers.push_back(sprite);
    Progress().markerHits.push_back(STRENGTH);
    return sprite;
}

// They lie in groups of three to five.
void PlaceEnergyCells()
{
    constexpr int MOST_TRIES = 101;
    constexpr int SPREAD = 5;
    // Each round places at least the middle cell or returns, so the loop ends. Cells for which a
    // group found no room stay in left and go to the next group.
    for (int left = Quantity(); left > 0;)
    {
        const Spot middle = FindSpot(500, SPREAD, 1);
        if (!middle)
            return;
        // The last group may be smaller than three. With 7 cells and a draw of 5, the groups are 5
        // and 2; with 4 cells and a draw of 3, they are 3 and 1.
        const int group = left < 4 ? left : std::min(GameRand() % 3 + 3, left);
        const int32_t first = PlaceEnergyCell(*middle, 1);
        // Only the first cell of each group is handed over, and only in this one of the two
        // missions with energy cells.
        if (g_lpGameState->m_nMission == MISSION_CHARGED_CELLS)
            g_lpObjective->m_Worms.Hide({&first, 1});
        left--;
        // The middle one counts as placed already. Failed tries are counted too, so a cramped
        // place cannot hold the loop up for ever.
        for (int tries = 0, placed = 1; placed < group && tries < MOST_TRIES; tries++)
        {
            // The offset runs from -5 to 4, as GameRand() % 10 gives 0 to 9.
            const int x = middle->x - SPREAD + GameRand() % (2 * SPREAD);
            const int y = middle->y - SPREAD + GameRand() % (2 * SPREAD);
            if (!g_lpLocation->HasRoomFor(1, {x, y, middle->z}))
                continue;
            PlaceEnergyCell({x, y, middle->z}, 1);
            placed++;
            left--;
        }
    }
}

// Two on each side of the four eggs, beside their corner.
MissionProgress::Shield RaiseShield(const CellPoint& corner)
{
    struct Side
    {
        int cellX, cellY;
        int heading;
        int moveX, moveY;
        int behindX, behindY; // the cell whose walls hide it
    };
    // The first four pieces have heading 0 and are moved 16 along x, the last four have heading
    // -90 and are moved 16 along y. A further move of 32 takes a piece to the far side of the
    // second row or column, so that the eight together enclose the two by two cells.
    constexpr std::array<Side, 8> SIDES = {{{0, 0, 0, 16, 0, -1, 0}, {1, 0, 0, 16, 0, 0, 0},
        {0, 1, 0, 16, 32, 0, 1}, {1, 1, 0, 16, 32, 1, 1}, {0, 0, -90, 0, 16, -1, 0},
        {0, 1, -90, 0, 16, -1, 1}, {1, 0, -90, 32, 16, 1, 0}, {1, 1, -90, 32, 16, 1, 1}}};
    constexpr int HIGHER = 32;
    MissionProgress::Shield shield{};
    for (size_t i = 0; i < SIDES.size(); i++)
    {
        const Side& side = SIDES.at(i);
        shield.at(i) = PlaceObject(OBJECT_SHIELD, {corner.x + side.cellX, corner.y + side.cellY, corner.z},
            static_cast<float>(side.heading));
        SpriteSlot& shown = g_lpSprite->Slot(shield.at(i));
        shown.x += static_cast<float>(side.moveX);
        shown.y += static_cast<float>(side.moveY);
        shown.z += HIGHER;
        shown.fadeLevel = 2;
        // The piece is hidden by the walls of a neighbour, not of its own cell. With the corner at
        // 40, 50 the first piece uses cell 39, 50 at level 0.
        shown.occlusionCell = {corner.x + side.behindX, corner.y + side.behindY, 0};
    }
    return shield;
}

// The quantity counts eggs, and only full groups of four are placed: 10 gives 2 groups with 8
// eggs, and 3 still gives one group. If no corner is found, the remaining groups are given up.
void PlaceShieldedEggs()
{
    constexpr int EGGS = 4;
    const int groups = std::max(Quantity() / EGGS, 1);
    for (int group = 0; group < groups; group++)
    {
        const Spot corner = FindSpot(0, 25, 2);
        if (!corner)
            return;
        std::vector<VehicleRecord>& eggs = Progress().vehicles;
        // Eggs 0 to 3 take the offsets 0,0, 1,0, 0,1 and 1,1 from the corner. Unlike AddVehicle,
        // this keeps a record even when its sprite is -1, so that each group adds exactly four and
        // the code below can count back from the end.
        for (int egg = 0; egg < EGGS; egg++)
            PlaceVehicle(
                eggs.emplace_back(), OBJECT_EGG, {corner->x + egg % 2, corner->y + egg / 2, corner->z});

        if (GameRand() % 2 == 0)
        {
            std::array<int32_t, EGGS> sprites{};
            for (int egg = 0; egg < EGGS; egg++)
                sprites.at(egg) = eggs[eggs.size() - EGGS + egg].sprite;
            g_lpObjective->m_Worms.Hide(sprites);
        }
        // The energy cell is sought 3 to 17 cells from the corner on both axes, which keeps it off
        // the eggs themselves.
        const CellPoint beside{corner->x + 3 + GameRand() % 15, corner->y + 3 + GameRand() % 15, corner->z};
        const Spot source = g_lpLocation->FindClearSpot(beside, 25, 2);
        if (!source)
        {
            // Without an energy cell the group gets empty entries, so that markers, markerHits and
            // shields still grow by one for each group and their indices stay in step. Its eggs
            // are not made untouchable, as there would be nothing to shoot to free them.
            Progress().markers.push_back(-1);
            Progress().markerHits.push_back(0);
            Progress().shields.emplace_back().fill(-1);
            continue;
        }
        // PlaceEnergyCell adds the marker and its hits itself, so only the shield is left to be
        // pushed here.
        g_lpMonster->AddTrackedSprite(PlaceEnergyCell(*source, 0));
        Progress().shields.push_back(RaiseShield(*corner));
        // The last four records are the eggs of this group. They cannot be clicked or hit as
        // targets while the shield is up.
        for (size_t egg = eggs.size() - EGGS; egg < eggs.size(); egg++)
            MakeUntouchable(eggs[egg].sprite);
    }
}

// --- What has to be wrecked.

bool AddVehicle(int type, const Spot& spot)
{
    // Only a missing spot counts as failure. If the sprite cannot be made, the record is taken out
    // again but the answer is still true, so PlaceEggs and PlaceCrates count it as placed and come
    // to an end.
    if (!spot)
        return false;
    std::vector<VehicleRecord>& vehicles = Progress().vehicles;
    PlaceVehicle(vehicles.emplace_back(), type, *spot);
    if (vehicles.back().sprite == -1)
        vehicles.pop_back();
    return true;
}
// Each one gets a search of its own, and those without a spot are left out, so fewer than count
// may stand there.
void AddVehicles(int type, int count, int radius = 25)
{
    for (int i = 0; i < count; i++)
        AddVehicle(type, FindSpot(1000, radius, 2));
}
// This takes the record added last, so it has to be called right after the vehicle that is meant.
void Track()
{
    if (!Progress().vehicles.empty())
        g_lpMonster->AddTrackedSprite(Progress().vehicles.back().sprite);
}

void PlaceVan()
{
    if (!AddVehicle(OBJECT_TRUCK, FindGround(1500)))
        ReportError("Could Not Deploy Truck on map %s", g_lpLevel->Zone().mapName.c_str());
}
void PlaceArmouredCar()
{
    AddVehicle(OBJECT_ARMOURED_CAR, FindGround(1000));
}
// Unlike the van and the armoured car, it may stand on any level.
void PlaceTotem()
{
    AddVehicle(OBJECT_TOTEM, FindSpot(1000, 25, 2));
}

// As many as there is room for; whoever guards them stands beside the last one.
void PlaceEggs(int count, int clusterSize, bool isGuarded)
{
    while (count > 0)
    {
        // A cluster size of 0 means a fresh draw of 2 to 6 for each cluster. The count caps it:
        // with 3 eggs left, a draw of 6 gives 3.
        const int cluster = std::min(clusterSize > 0 ? clusterSize : GameRand() % 5 + 2, count);
        const Spot middle = FindSpot(500, 15, 2);
        int placed = 0;
        while (
            middle && placed < cluster && AddVehicle(OBJECT_EGG, g_lpLocation->FindClearSpot(*middle, 15, 2)))
            placed++;
        // Without this the loop would never end on a full map, since count would no longer go
        // down. Eggs missing from a cluster that was partly placed are tried again with the next
        // one.
        if (placed == 0)
            return;
        if (isGuarded)
            Track();
        count -= placed;
    }
}

void PlaceCrates(int count)
{
    while (count > 0)
    {
        const Spot middle = FindSpot(0, 10, 1);
        // Five or more left give a batch of 3 to 5, which cannot exceed the count; fewer go down
        // together. 7 crates with a draw of 3 make batches of 3 and 4.
        const int batch = count < 5 ? count : GameRand() % 3 + 3;
        int placed = 0;
        while (middle && placed < batch &&
               AddVehicle(OBJECT_CRATE, g_lpLocation->FindDropSpot(middle->x, middle->y, 2)))
            placed++;
        if (placed == 0)
            return;
        count -= placed;
    }
}

void PlaceCrateStore()
{
    // 10 to 19 crates, the first one included, which is why the loop below starts at 1. The others
    // are dropped around the cell of the first, and those that find no place are left out.
    const int crates = GameRand() % 10 + 10;
    if (!AddVehicle(OBJECT_CRATE, FindSpot(750, 15, 2)))
        return;
    const CellPoint first = g_lpSprite->GetCell(Progress().vehicles.back().sprite);
    for (int i = 1; i < crates; i++)
        AddVehicle(OBJECT_CRATE, g_lpLocation->FindDropSpot(first.x, first.y, 2));
}

// Of a stronghold: one kind of thing, or two of them.
void PlaceCultProperty()
{
    constexpr std::array KINDS = {PlaceVan, PlaceArmouredCar, PlaceTotem, PlaceCrateStore};
    const size_t first = GameRand() % KINDS.size();
    KINDS.at(first)();
    // A variant other than 0 has one kind; variant 0 gets a second.
    if (g_lpGameState->m_nVariant != 0)
        return;
    size_t second = first;
    // Drawn again until it differs, so that the same kind is not placed twice.
    while (second == first)
        second = GameRand() % KINDS.size();
    KINDS.at(second)();
}

void PlaceBroodProperty()
{
    // 10 to 29 eggs, in clusters of random size because of the 0.
    PlaceEggs(GameRand() % 20 + 10, 0, true);
    const int machines = 3 + (GameRand() & 1);
    for (int i = 0; i < machines; i++)
    {
        // One at a time and not all in one call, because Track only sees the record added last.
        AddVehicles(OBJECT_BROOD_MACHINE, 1, 15);
        Track();
    }
}

// --- Nests.

FrameTable NestFrames(const std::string& name, int count)
{
    return g_lpObjective->m_Looks.FramesOf("16-bit/sprites/misc/worms/" + name, 0, count, 2);
}

// It hangs from the left corner of the cells that it covers. It is found by the other cell.
int PlaceNestPicture(FrameTable frames, const CellPoint& corner, const CellPoint& cell, float depth)
{
    const CellPoint at{corner.x - 2, corner.y + 2, corner.z};
    const int sprite = g_lpSprite->CreateSpriteEx(
        {.position = CellCorner(at), .pool = POOL_FORCED, .cell = {corner.x + 4, corner.y + 4, corner.z}},
        frames, {});
    SpriteSlot& shown = g_lpSprite->Slot(sprite);
    // This replaces the cell given at creation, which lies 4 further on both axes.
    shown.cell = cell;
    shown.depthBias = -depth; // below everybody
    g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
    return sprite;
}
// A larger depth lies further down, as PlaceNestPicture negates it. Just below this value a float
// moves in steps of 64, so a small difference between two pictures would be lost; the 512 for the
// lid is kept.
constexpr float GROUND_DEPTH = 1073741824;

void PlaceNest()
{
    // After the label come the frames 1, 2, 2, 1, 0, 0, then the jump back to it. Only the first
    // three frames are used, also for the lid, which has 16.
    static constexpr uint8_t BREATHES[] = {SCRIPT_DELAY, 0, SCRIPT_MODE, 0, SCRIPT_LABEL, 1, 2, 2, 1, 0, 0,
        SCRIPT_GO_TOO, SCRIPT_LABEL, SCRIPT_CLOSE};
    constexpr int WIDTH = 4;
    const Spot spot = FindGround(1500);
    if (!spot)
        return;
    const CellPoint corner{spot->x, spot->y, spot->z - 1};
    const CellPoint cell{corner.x - 2, corner.y + 2, corner.z};
    const FrameTable frames = NestFrames("wfour", 3);
    const FrameTable lidFrames = NestFrames("w4lid", 16);
    MissionProgress& progress = Progress();
    progress.nest = PlaceNestPicture(frames, corner, cell, GROUND_DEPTH);
    // 512 less depth puts the lid above the nest.
    progress.lid = PlaceNestPicture(lidFrames, corner, cell, GROUND_DEPTH - 512);
    // The markers are replaced, not extended, and the lid is not among them.
    progress.markers = {progress.nest};
    g_lpSprite->StartScript(progress.nest, BREATHES, frames);
    g_lpSprite->StartScript(progress.lid, BREATHES, lidFrames);
    // Each step sets one cell on all four sides. The corners are set twice, which leaves 12 rim
    // cells around an inner square of two by two that keeps its types.
    for (int i = 0; i < WIDTH; i++)
        for (const CellPoint& rim : {CellPoint{i, 0}, {i, WIDTH - 1}, {0, i}, {WIDTH - 1, i}})
            g_lpZoneMap->grid.SetCellType(corner.x + rim.x, corner.y + rim.y, corner.z, CELL_NEST_RIM);
}

void PlaceSmallNest()
{
    const Spot spot = FindGround(1500);
    if (!spot)
        return;
    // This nest has no lid, no script and no rim, and it is found by its corner cell rather than
    // by the shifted one.
    const CellPoint corner{spot->x + 1, spot->y + 1, spot->z - 1};
    Progress().nest = PlaceNestPicture(NestFrames("mworm", 4), corner, corner, GROUND_DEPTH);
    Progress().markers = {Progress().nest};
}

// --- Bins.

// The player must see it, and somebody stand beside it.
bool CanBeSearched(const MapGrid& grid, const CellPoint& bin)
{
    // This climbs to the top of the solid cells stacked on the bin. For a bin at level 3 with
    // solid cells at 4 and 5, top is 5; then level 6 above it and level 5 of the next cell
    // diagonally must be open to the sky.
    int top = bin.z;
    while (grid.GetCellType(bin.x, bin.y, top + 1) == CELL_SOLID && top < MAP_LEVELS)
        top++;
    CellPoint beside{bin.x, bin.y, bin.z + 1};
    return IsCellInPlayfieldInterior(bin.x, bin.y, bin.z) && IsCellOpenToSky(grid, bin.x, bin.y, top + 1) &&
           IsCellOpenToSky(grid, bin.x + 1, bin.y + 1, top) &&
           g_lpPlayerCharacter->FindFreeNeighbourCell(beside, -1) != -1 &&
           g_lpLocation->CanSquadReach(beside);
}

void MarkBins()
{
    constexpr int APART = 4;
    const MapGrid& grid = g_lpZoneMap->grid;
    std::vector<MissionProgress::UsePoint> bins;
    const auto isNear = [](const CellPoint& a, const CellPoint& b)
    { return std::abs(a.x - b.x) <= APART && std::abs(a.y - b.y) <= APART; };
    // All bins that suit are gathered first, and the choice among them is made afterwards. Of bins
    // that are near each other the first in cell order stays; 10 and 14 on an axis count as near,
    // 10 and 15 do not. Levels are not compared.
    for (int i = 0; i < MAP_CELLS; i++)
        if (const CellPoint cell = MapGrid::PointAt(i);
            grid.Cells()[i].type == CELL_CACHE && CanBeSearched(grid, cell) &&
            std::ranges::none_of(bins, [&](const auto& bin) { return isNear(bin.cell, cell); }))
            bins.push_back({cell});

    // A reference, so the mission itself asks for fewer when the map has too few: a quantity of 5
    // with 3 bins becomes 3. This also keeps the draw below from dividing by zero, since a bin is
    // left as long as one is wanted.
    int32_t& wanted = g_lpGameState->m_nMissionQuantity;
    wanted = std::min(wanted, static_cast<int32_t>(bins.size()));
    std::vector<MissionProgress::UsePoint>& chosen = Progress().usePoints;
    while (std::ssize(chosen) < wanted)
    {
        const auto bin = bins.begin() + GameRand() % std::ssize(bins);
        // Copied before the erase, which makes the iterator invalid. Erasing it keeps a bin from
        // being chosen twice.
        chosen.push_back(*bin);
        bins.erase(bin);
    }
}

// --- Others.

template <int DISTANCE, int SIZE> void PlaceWantedItems()
{
    // Distance and size are template parameters so that each use is a plain function without
    // arguments, as the steps of a Goal must be. If nothing is wanted, nothing is laid.
    const std::optional<MissionItem> wanted = FindWantedItem();
    for (int i = 0; wanted && i < wanted->count; i++)
        MarkItem(*wanted, FindSpot(DISTANCE, 15, SIZE));
}

void PlaceDevice()
{
    constexpr int HEIGHT = 3;
    const Spot spot = FindSpot(1300, 15, 1);
    if (!spot)
        return;
    const int sprite = PlaceObject(OBJECT_DEVICE, *spot, 0);
    g_lpSprite->Slot(sprite).compositionMode = 0;
    // The device fills a column one cell wide and three levels high.
    ReplaceCellTypeInBox(g_lpZoneMap->grid, *spot, 1, 1, HEIGHT, CELL_EMPTY, CELL_OBJECT);
    Progress().markers = {sprite};
    g_lpMonster->m_nMeetingObject = sprite;
}

void SupplyDevice()
{
    if (const std::optional<MissionItem> device = FindClientsDevice())
        Supply(*device, 1);
}

void SupplyBeacons()
{
    // One draw decides for the whole heap. There are as many beacons as MarkPlaces was asked to
    // mark, both counts coming from Quantity.
    const int id = GameRand() % 2 == 1 ? 48 : 157;
    Supply({id, 8}, Quantity());
}

void PlaceFalseNeighbours()
{
    for (int i = 0; i < 2; i++)
        if (const Spot spot = FindSpot(1500, 15, 2))
        {
            const int sprite = PlaceObject(OBJECT_FALSE_NEIGHBOUR, *spot, 0);
            // It is hit like a vehicle but is kept among the markers, not in vehicles.
            MakeTarget(sprite, EVENT_CLASS_VEHICLE);
            g_lpSprite->Slot(sprite).compositionMode = 0;
            g_lpMonster->AddTrackedSprite(sprite);
            Progress().markers.push_back(sprite);
        }
}

void PlaceUplink()
{
    // The other levels come first, and any level will do if they have no spot. When that fails
    // too, it is reported and MarkItem lays nothing.
    Spot spot = FindSpot(750, 15, 2, ObjectLevel::Other);
    if (!spot)
        spot = FindSpot(750, 15, 2);
    if (!spot)
        ReportError("Couldn't deploy the satelite uplink! %s", g_lpLevel->Zone().mapName.c_str());
    MarkItem(UPLINK, spot);
}

void PlaceStones()
{
    // The cells below are fixed ones of this level, so they would make no sense in another.
    if (g_lpLevel->m_nLevelType != LEVEL_MONASTERY_INSIDE)
        return;
    for (const CellPoint& floor : {CellPoint{47, 20, 15}, {48, 20, 15}, {50, 20, 15}, {51, 20, 15},
             {47, 21, 9}, {48, 21, 9}, {50, 21, 9}, {51, 21, 9}, {49, 23, 9}})
        g_lpWorldItems->AddWorldWeapon(PRAYER_STONE.id, PRAYER_STONE.itemClass, floor, ITEM_LYING);
}

// The attackers break whatever there is to be broken.
void DefendPlace()
{
    Progress().areWavesPending = true;
    constexpr TypeSet WITH_FIXTURES{MISSION_FCP, MISSION_LAB, MISSION_LAST_LAB, MISSION_LAST_FCP};
    // The assignment drops what was in the list, so it has to come before the vehicles are
    // appended.
    if (WITH_FIXTURES.Has(g_lpGameState->m_nMission))
        g_lpMonster->m_TargetObjects = g_lpPlayfieldAnims->FixtureSprites();
    // This reads what other steps have placed. A row of GOALS that adds vehicles to a defended
    // mission must therefore stand above the one for DEFENCES.
    for (const VehicleRecord& generator : Progress().vehicles)
        g_lpMonster->m_TargetObjects.push_back(generator.sprite);
}

void LimitTraining()
{
    ArmTimeLimit(g_lpGameState->m_TrainingOptions[TRAINING_TIME]);
}

// --- The goals.

struct Goal
{
    TypeSet missions;
    // Unused places are null and are skipped when the steps are run.
    std::array<void (*)(), 3> steps;
};
// Rows are tried from top to bottom and steps run from left to right; a mission found in several
// rows gets the steps of them all. The pumps come in threes: difficulty 0 gives 9, difficulty 2
// gives 9, 12 or 15. The convoy rounds its eggs down to threes, so 10 become 9 and fewer than 3
// become none.
constexpr Goal GOALS[] = {
    {{MISSION_CHARGED_CELLS, MISSION_STREET_CELLS}, {PlaceEnergyCells}},
    {{MISSION_INSTRUMENTS},
        {[] { MarkPlaces(Quantity(), 1300, 5, 1); }, [] { Supply(SATCHEL, Quantity()); }}},
    {{MISSION_TWIN_GENERATORS}, {[] { AddVehicles(OBJECT_GENERATOR, 2); }, SupplyExplosives}},
    {{MISSION_LOST_ITEMS}, {PlaceWantedItems<1300, 1>}},
    {{MISSION_SHIELDED_EGGS, MISSION_STREET_EGGS}, {PlaceShieldedEggs}},
    {{MISSION_VAN}, {PlaceVan}},
    {{MISSION_CRATES}, {[] { PlaceCrates(Quantity()); }}},
    {{MISSION_RIPE_EGGS}, {[] { PlaceEggs(GameRand() % 20 + 20, 0, false); }, LimitTime}},
    {{MISSION_GUARDED_DEVICE}, {PlaceDevice}},
    {{MISSION_DEVICE}, {SupplyDevice, [] { MarkPlaces(1, 1300, 25, 2); }}},
    {{MISSION_CONTACT}, {PlaceWantedItems<1300, 2>}},
    {{MISSION_WAIT_FOR_BROOD, MISSION_CARS, GAME_ONE_FLAG, GAME_FLAGS, GAME_ARENA, GAME_POST, GAME_POSTS,
         GAME_SURVIVAL},
        {LimitTime}},
    {{MISSION_ARTEFACT, MISSION_CRASH_ITEM, MISSION_HEART}, {PlaceWantedItems<1500, 2>}},
    {{MISSION_TOTEM}, {PlaceTotem}},
    {{MISSION_ARMOURED_CAR}, {PlaceArmouredCar}},
    {{MISSION_SEWER_PUMPS},
        {[] { AddVehicles(OBJECT_PUMP, 3 * (GameRand() % (g_lpGameState->m_nDifficulty + 1) + 3)); }}},
    {{MISSION_BINS}, {MarkBins}},
    {{MISSION_BEACONS}, {[] { MarkPlaces(Quantity(), 500, 15, 2); }, SupplyBeacons}},
    {{MISSION_WALKING_MACHINES}, {PlaceFalseNeighbours, SupplyExplosives}},
    {{MISSION_BROOD_MACHINES},
        {[] { AddVehicles(OBJECT_BROOD_MACHINE, GameRand() % 5 + 5, 15); }, LimitTime}},
    {{MISSION_UPLINK}, {PlaceUplink}},
    {{MISSION_CONVOY}, {PlaceVan, [] { PlaceEggs(Quantity() / 3 * 3, 3, true); }}},
    {{MISSION_PORTAL}, {PlaceSmallNest}},
    {{MISSION_MONASTERY}, {PlaceStones}},
    {{MISSION_AMBUSH}, {[] { AddVehicle(OBJECT_ENERGY_DRAIN, FindSpot(1500, 25, 2)); }}},
    {DEFENCES, {DefendPlace}},
    {{MISSION_SUPPLIES}, {[] { MarkPlaces(1, 1500, 15, 2); }, LimitTime}},
    {NEST_ENTRANCES, {[] { Supply(HEART, 1); }, PlaceNest}},
    {{MISSION_TRAINING}, {LimitTraining}},
    {{MISSION_CULT_STRONGHOLD}, {PlaceCultProperty}},
    {{MISSION_BROOD_STRONGHOLD}, {PlaceBroodProperty}},
};

// What the client asks for besides.
void PrepareOrder()
{
    CGameState& game = *g_lpGameState;
    switch (game.m_nSpecialOrder)
    {
    case ORDER_SPECIMEN:
        if (!game.m_bOrderMet)
            Supply(SHOVE_GRENADE, 4);
        return;
    case ORDER_HASTE:
        return ArmTimeLimit(game.m_nConditionCount);
    case ORDER_LAY_AT_FLARE:
        if (const Spot spot = FindSpot(500, 15, 2))
        {
            // The order starts anew as unmet. Its flare is kept apart from the markers, so it is
            // not taken for a goal of the mission. Without a spot the order is dropped, since it
            // could not be carried out.
            game.m_bOrderMet = 0;
            Progress().orderFlare = PlaceFlare(*spot);
            Supply(MINE, game.m_nConditionCount);
        }
        else
            game.m_nSpecialOrder = ORDER_NONE;
        return;
    default:
        return;
    }
}

} // namespace

void CObjective::DeployMissionObjects()
{
    for (ObjectivePoint& point : g_lpLocation->m_ObjectivePoints)
        point.used = false;
    m_Targets.Create();
    const int32_t mission = g_lpGameState->m_nMission;
    // There is no break, as several rows may apply. A mission number outside 0 to 127 is kept away
    // from the set and gets no goal, but its special order is still prepared.
    for (const Goal& goal : GOALS)
        if (mission >= 0 && mission < 128 && goal.missions.Has(mission))
            for (void (*const step)() : goal.steps)
                if (step)
                    step();
    PrepareOrder();
}
