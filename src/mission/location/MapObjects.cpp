// What a map shows by codes in its cells.

#include "campaign/LevelType.h"
#include "map/ZoneMap.h"
#include "mission/level/Cars.h"
#include "mission/level/DoorMotion.h"
#include "mission/level/Level.h"
#include "mission/level/LevelVariables.h"
#include "mission/level/PlayfieldAnims.h"
#include "mission/location/Location.h"
#include "mission/location/MapFixtures.h"
#include "mission/location/MapObjectTable.h"
#include "mission/objective/MissionObjects.h"
#include "mission/objective/MissionVehicles.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/Gore.h"
#include "services/Random.h"

#include <algorithm>

namespace
{

// The codes of objects that need more than a row of the tables.
enum MapObjectCode
{
    // These numbers stand in the maps themselves as the kind of a cell, so they cannot be
    // renumbered at will.
    CODE_DOOR = 0,
    CODE_TURRET = 1,
    CODE_FIELD = 2,
    CODE_LIFT = 3,
    CODE_MOVING_FLOOR = 4,
    CODE_FIRST_BOULDER = 21,
    CODE_LAST_BOULDER = 25,
    CODE_PLATFORM = 27,
    CODE_STATUE = 71,
    CODE_BLADE_X = 91,
    CODE_BLADE_Y = 92,
    CODE_VEHICLE = 109,
    CODE_TALL_FIELD = 111,
    // Has no case in Create: its parts come from the table, and CreatePart asks for this code to
    // make them flat.
    CODE_PLAGUE_GENERATOR = 113,
    CODE_POWER_DRIVER = 114,
    CODE_REMAINS = 116,
    CODE_TOTEM = 124,
};

// The most that an int8_t holds.
constexpr int8_t STRENGTH = 127;
constexpr TypeSet HIVES{LEVEL_FIRST_HIVE, LEVEL_PORTAL_HIVE, LEVEL_LAST_HIVE};
constexpr TypeSet LAIRS{LEVEL_LAIR, LEVEL_OLD_LAIR};

CellPoint operator+(const CellPoint& a, const CellPoint& b)
{
    return {a.x + b.x, a.y + b.y, a.z + b.z};
}

// Shifts a sprite from where Load has put it, in world units, not in cells.
void Move(int slot, const WorldPoint& by)
{
    SpriteSlot& moved = g_lpSprite->Slot(slot);
    moved.x += by.x;
    moved.y += by.y;
    moved.z += by.z;
}

// Makes the objects of one zone, cell by cell: the same ones in the same order on every visit.
class MapObjectFactory
{
public:
    // Keeps a reference to the grid and changes its cells, so the grid has to outlive the factory.
    explicit MapObjectFactory(MapGrid& grid) : m_Grid(grid), m_LevelType(g_lpLevel->m_nLevelType) {}

    void Create(const CellPoint& cell);
    // Gathered while the cells are gone through, and handed over together by CreateMapObjects.
    std::vector<TurretPlace> m_Turrets;

private:
    bool IsObject(const CellPoint& cell, int code) const
    {
        const MapCell& at = m_Grid.At(cell.x, cell.y, cell.z);
        // Cars fill their cells with the number of doors.
        return at.object && at.kind == code && at.type != CELL_OBJECT;
    }
    // A name is the cell's link and a phase, which is 0 unless the object needs one, as platforms
    // and boulders do.
    DoorName NameOf(const CellPoint& cell, int phase = 0) const
    {
        return {static_cast<uint16_t>(m_Grid.At(cell.x, cell.y, cell.z).link), static_cast<int16_t>(phase)};
    }
    static void SetBox(int slot, const CellPoint& cell, const BoxEdges& edges, int level);

    void CreateDoor(const CellPoint& cell);
    void CreateLeaf(const CellPoint& cell, const DoorShape& shape, int leaf);
    void CreateTurret(const CellPoint& cell);
    void CreateFloor(const CellPoint& cell, bool isLift);
    void CreateField(const CellPoint& cell, bool isTall);
    void CreatePlatform(const CellPoint& cell);
    void CreateBoulder(const CellPoint& cell, int phase);
    void CreateStatue(const CellPoint& cell);
    void CreateBlade(const CellPoint& cell, bool alongX);
    void CreatePart(const CellPoint& cell, const ObjectPart& part);

    MapGrid& m_Grid;
    int m_LevelType;
    // Counts over the whole scan, so the look of a statue hangs on how many came before it.
    int m_nStatues = 0;
    std::array<int, 2> m_Blades{}; // those that lie one way, and the other
};

// Edges that a row does not name stay open.
void MapObjectFactory::SetBox(int slot, const CellPoint& cell, const BoxEdges& edges, int level)
{
    // Edges are relative and the box is absolute: an edge of -2 for a corner in block column 10
    // becomes 8. Left and right go by columns, top and bottom by rows.
    const ScreenPoint corner = WorldToPlayfield(cell.x * CELL_SIZE, cell.y * CELL_SIZE, level * LEVEL_HEIGHT);
    auto& box = g_lpSprite->Slot(slot).clipOverride;
    for (size_t i = 0; i < edges.size(); i++)
        if (edges[i] != NO_EDGE)
            box.at(i) = edges[i] + (i < 2 ? corner.x / BLOCK_WIDTH : corner.y / BLOCK_DEPTH);
    // Set even where the row names no edge.
    box.back() = 1;
}

// --- Doors

// The first cell of a door makes all of it.
void MapObjectFactory::CreateDoor(const CellPoint& cell)
{
    // So many levels above the door's cell a wall makes the door a tall one.
    constexpr int HEIGHT = 4;
    const auto isDoor = [&](int dx, int dy) { return IsObject(cell + CellPoint{dx, dy, 0}, CODE_DOOR); };
    // A door is made once, from the cell with no door before it on x or y: of the cells 5 to 8
    // just 5 gets through. The cell itself is asked too, since IsObject also refuses cells of the
    // type CELL_OBJECT.
    if (!isDoor(0, 0) || isDoor(-1, 0) || isDoor(0, -1))
        return;
    // A lone cell counts as lying along y.
    const bool alongX = isDoor(1, 0);
    const bool isTall = m_Grid.GetCellType(cell.x, cell.y, cell.z + HEIGHT) == CELL_SOLID;
    // The fourth cell decides: a door from 5 to 8 has one at 5 + 3, a door of two cells has not.
    const bool isLong = alongX ? isDoor(3, 0) : isDoor(0, 3);
    const DoorShape* const shape = FindDoorShape(m_LevelType, alongX, isLong, isTall);
    // A gate along y needs a second cell; one along x has it already, or alongX would be false.
    if (!shape || (shape->isGate && !alongX && !isDoor(0, 1)))
        return;
    for (int leaf = 0; leaf < shape->leafCount; leaf++)
        CreateLeaf(cell, *shape, leaf);
}

// Takes the leaf from the tables and loads it, and only then moves and clips it, since that needs
// the slot. Both leaves are named after the door's first cell, wherever they hang, so they share
// one name.
void MapObjectFactory::CreateLeaf(const CellPoint& cell, const DoorShape& shape, int number)
{
    const DoorLeaf leaf = AdjustLeaf(shape, number, m_LevelType, g_lpLevel->Zone().variant);
    const int slot =
        g_lpDoors->Load(leaf.kind, NameOf(cell), CellCorner(cell + leaf.cell), shape.alongX ? 180.0F : 90.0F);
    // Without a slot this leaf is left out; CreateDoor still tries the other one.
    if (slot == -1)
        return;
    Move(slot, leaf.move);
    SpriteSlot& shown = g_lpSprite->Slot(slot);
    shown.occlusionCell = cell + leaf.wall;
    shown.depthBias = leaf.depthBias;
    // The box counts from the first cell of the door, not from the one in which the leaf hangs.
    SetBox(slot, cell, leaf.box, cell.z);
    g_lpDoors->Shut(slot);
}

// --- Bases

void MapObjectFactory::CreateTurret(const CellPoint& cell)
{
    WorldPoint at = CellCorner(cell);
    at.z -= 26;
    const int slot = g_lpDoors->Load(TURRET, {}, at, 90);
    if (slot == -1)
        return;
    // The turret takes up its own cell and the one above it.
    for (int level = cell.z; level <= cell.z + 1; level++)
        m_Grid.SetCellType(cell.x, cell.y, level, CELL_OBJECT);
    g_lpSprite->SetCell(slot, cell.x, cell.y, cell.z);
    MakeTarget(slot, EVENT_CLASS_MISSION_OBJECT);
    // Turrets carry their cell's link in LEVEL_SOUTH_ICE and 0 in the submarine base.
    m_Turrets.push_back({slot, m_LevelType == LEVEL_SOUTH_ICE ? NameOf(cell).id : 0});
}

void MapObjectFactory::CreateFloor(const CellPoint& cell, bool isLift)
{
    const DoorName name = NameOf(cell);
    const int slot = g_lpDoors->Load(isLift ? BASE_LIFT : BASE_FLOOR, name, CellCorner(cell), 0);
    if (slot == -1)
        return;
    g_lpSprite->Slot(slot).kind = SPRITE_MODEL;
    // The sprite is there in any case; the cells change just where the grid may be edited.
    if (m_Grid.editable)
        MakeFloor(cell, isLift ? CELL_LIFT : CELL_MOVING_FLOOR, name.id);
}

// --- Force fields: a panel on each side where the field ends.

void MapObjectFactory::CreateField(const CellPoint& cell, bool isTall)
{
    struct Side
    {
        // Where another field cell lies there, this side gets no panel.
        CellPoint neighbour;
        float heading;
        WorldPoint move;
        CellPoint wall;
        // A tall field has panels on these two sides only.
        bool ofTall;
    };
    constexpr std::array<Side, 4> SIDES = {{
        {{0, -1, 0}, 0, {16, 0, 32}, {-1, 0, 0}, false},
        {{0, 1, 0}, 0, {16, 32, 32}, {0, 0, 0}, true},
        {{-1, 0, 0}, -90, {0, 16, 32}, {-1, 0, 0}, false},
        {{1, 0, 0}, -90, {32, 16, 32}, {0, 0, 0}, true},
    }};
    constexpr TypeSet WITH_FIELDS{LEVEL_SOUTH_ICE, LEVEL_MONASTERY, LEVEL_MONASTERY_INSIDE, LEVEL_LAIR,
        LEVEL_OLD_LAIR, LEVEL_FIRST_HIVE, LEVEL_PORTAL_HIVE, LEVEL_LAST_HIVE, LEVEL_MIND, LEVEL_UFO_MAYA,
        LEVEL_UFO_SUBMARINE_BASE};
    if (!WITH_FIELDS.Has(m_LevelType))
        return;
    const int kind = m_LevelType == LEVEL_SOUTH_ICE || LAIRS.Has(m_LevelType) ? ICE_FIELD : FORCE_FIELD;
    // Shields that are down still get their panels, only unseen, so that the objects made after
    // them keep their order.
    const bool isDown = isTall && g_lpLevel->m_aLevelVars[HIVE_SHIELDS_DOWN] == 1;
    bool stands = false;
    for (const Side& side : SIDES)
    {
        // In a row of three cells along x the middle one gets its two panels across y, and the end
        // ones get three each.
        if (IsObject(cell + side.neighbour, CODE_FIELD) || (isTall && !side.ofTall))
            continue;
        const int slot = g_lpDoors->Load(kind, NameOf(cell), CellCorner(cell), side.heading);
        if (slot == -1)
            continue;
        Move(slot, side.move);
        SpriteSlot& shown = g_lpSprite->Slot(slot);
        // The wall cell is taken at level 0, whatever level the field is on.
        shown.occlusionCell = {cell.x + side.wall.x, cell.y + side.wall.y, 0};
        shown.wallMode = 1;
        g_lpDirect3D->SetScaleY(shown.instance, isTall ? 2.0F : 1.0F);
        g_lpSprite->SetVisible(slot, !isDown);
        shown.fadeLevel = 2;
        stands = true;
    }
    // One panel is enough to block the cell. A cell with fields on all four sides has none and
    // keeps its type, as does one whose shield is down.
    if (stands && !isDown)
        m_Grid.SetCellType(cell.x, cell.y, cell.z, CELL_SOLID);
}

// --- Temples and lairs

void MapObjectFactory::CreatePlatform(const CellPoint& cell)
{
    constexpr int BRIDGES = 8; // the zone where they cross an abyss
    // By the way in which it slides out: nothing shows of what is still inside the bank.
    constexpr std::array<BoxEdges, 5> EDGES = {{{NO_EDGE, 1, NO_EDGE, 5}, {-2, NO_EDGE, NO_EDGE, 5},
        {-2, NO_EDGE, 0, NO_EDGE}, {NO_EDGE, 1, 0, NO_EDGE}, {-2, NO_EDGE, 0, NO_EDGE}}};
    // The code says no more than that there is a platform; the link of the cell tells which one.
    const PlatformRow* const row = FindPlatform(m_LevelType, NameOf(cell).id);
    if (!row)
        return;
    const bool isInLair = LAIRS.Has(m_LevelType);
    const int slot = g_lpDoors->Load(isInLair ? LAIR_PLATFORM : MAYA_PLATFORM, NameOf(cell, row->phase),
        CellCorner(cell + row->cell), row->heading);
    if (slot == -1)
        return;
    Move(slot, row->move);
    SpriteSlot& shown = g_lpSprite->Slot(slot);
    shown.occlusionCell = cell + row->wall;
    // In that zone of the Maya temples one bias replaces those of the rows.
    shown.depthBias = !isInLair && g_lpLevel->m_nZone == BRIDGES ? -1e10F : row->depthBias;
    // With an axis of -1 the model keeps its size and the row's scale is not read.
    if (row->stretchedAxis == 0)
        g_lpDirect3D->SetScaleX(shown.instance, row->scale);
    else if (row->stretchedAxis == 2)
        g_lpDirect3D->SetScaleZ(shown.instance, row->scale);
    g_lpSprite->SetVisible(slot, !row->startsHidden);
    // Counts from the cell to which the row shifts the platform, and one level up.
    SetBox(slot, cell + row->cell, EDGES.at(row->phase), cell.z + 1);
}

// The phase runs from 0 to 4 for the codes 21 to 25: code 23 gives 2.
void MapObjectFactory::CreateBoulder(const CellPoint& cell, int phase)
{
    const int slot = g_lpDoors->Load(MAYA_BOULDER, NameOf(cell, phase), CellCorner(cell), 180);
    if (slot == -1)
        return;
    Move(slot, {-CELL_SIZE, -CELL_SIZE, 0});
    g_lpSprite->Slot(slot).wallMode = 1;
}

// Four kinds of statues take turns.
void MapObjectFactory::CreateStatue(const CellPoint& cell)
{
    struct Look
    {
        float scale;
        WorldPoint move;
    };
    constexpr std::array<Look, 4> LOOKS = {
        {{1.4F, {16, 16, 0}}, {3, {8, 16, 0}}, {1.4F, {16, 16, 0}}, {3, {-48, -48, 0}}}};
    // Counted before the load, so a statue that fails still uses up its turn. The fifth looks like
    // the first.
    const int number = m_nStatues++ % 4;
    const int slot = g_lpDoors->Load(MONASTERY_FIRST_STATUE + number, {}, CellCorner(cell), 180);
    if (slot == -1)
        return;
    Move(slot, LOOKS.at(number).move);
    SpriteSlot& shown = g_lpSprite->Slot(slot);
    // The statue says that it is two levels above its code, and the same cell is closed below, so
    // change both together. Its wall cell stays at the level of the code.
    g_lpSprite->SetCell(slot, cell.x, cell.y, cell.z + 2);
    shown.occlusionCell = cell;
    g_lpDirect3D->SetScale(shown.instance, LOOKS.at(number).scale);
    m_Grid.SetCellType(cell.x, cell.y, cell.z + 2, CELL_CLOSED);
    MakeTarget(slot, EVENT_CLASS_STATUE);
    g_lpDoors->SetFlagBySlot(slot, STRENGTH);
}

// --- Hives

// Neighbours strike one after the other.
void MapObjectFactory::CreateBlade(const CellPoint& cell, bool alongX)
{
    constexpr int KINDS = 6, STAGES = 8, FRAMES_APART = 5, HUM = 33;
    // The draw comes before the load, so a blade that fails still uses up a random number.
    const int slot = g_lpDoors->Load(HIVE_FIRST_BLADE + GameRand() % KINDS, NameOf(cell),
        CellCorner(cell + CellPoint{0, 0, 2}), alongX ? 180.0F : 270.0F);
    if (slot == -1)
        return;
    // One count for each direction, so blades that lie the other way do not break the sequence of
    // a row. A failed load does not count.
    int& blades = m_Blades.at(alongX);
    Move(slot, alongX ? WorldPoint{-CELL_SIZE, 0, 0} : WorldPoint{0, -CELL_SIZE, 0});
    g_lpSprite->SetCell(slot, cell.x, cell.y, cell.z);
    g_lpSprite->Slot(slot).occlusionCell = cell; // or rock would hide what kills
    g_lpDirect3D->SetScale(g_lpSprite->Slot(slot).instance, 10);
    // Blades start at frame 0, 5, 10 and so on up to 35, then at 0 again: the tenth of its
    // direction starts at 9 % 8 * 5 = 5.
    g_lpSprite->SetFrame(slot, blades++ % STAGES * FRAMES_APART);
    StartLoopAt(slot, HUM);
}

// The squad's first four gather around it whenever they go home.
void MakeHome(const CellPoint& cell)
{
    // A square of four cells with the given one as its last corner: for {10, 20, 1} the first
    // soldier gets {9, 19, 1}.
    constexpr std::array<CellPoint, 4> PLACES = {{{-1, -1, 0}, {-1, 0, 0}, {0, -1, 0}, {0, 0, 0}}};
    const std::span<SoldierRecord> soldiers = g_lpPlayerCharacter->Soldiers();
    // A squad of fewer than four fills just the first places.
    for (size_t i = 0; i < std::min(soldiers.size(), PLACES.size()); i++)
    {
        const CellPoint home = cell + PLACES.at(i);
        soldiers[i].HomeX = home.x;
        soldiers[i].HomeY = home.y;
        soldiers[i].HomeLevel = home.z;
    }
}

// Makes the object of one row. The row's cell says where it is loaded, its stands which cell it
// claims for itself: the core is loaded at MOUND, but says that it is at BEFORE_MOUND.
void MapObjectFactory::CreatePart(const CellPoint& cell, const ObjectPart& part)
{
    const int slot = g_lpDoors->Load(part.kind, NameOf(cell), CellCorner(cell + part.cell), part.heading);
    if (slot == -1)
        return;
    Move(slot, part.move);
    const CellPoint stands = cell + part.stands;
    g_lpSprite->SetCell(slot, stands.x, stands.y, stands.z);
    SpriteSlot& shown = g_lpSprite->Slot(slot);
    if (part.wall != NO_WALL)
        shown.occlusionCell = cell + part.wall;
    shown.depthBias = part.depthBias;
    // Has to come before the test of the kind below, which decides whether scale and roll are set.
    if (part.code == CODE_PLAGUE_GENERATOR)
        shown.kind = SPRITE_FLAT;
    if (IsModelKind(shown.kind))
    {
        g_lpDirect3D->SetScale(shown.instance, part.scale);
        // The row's scale of 10 still holds for x and y.
        if (HIVES.Has(m_LevelType) && part.kind == HIVE_RIGHT_BEAM)
            g_lpDirect3D->SetScaleZ(shown.instance, 7);
        g_lpDirect3D->SetAngleZ(shown.instance, part.roll);
    }
    constexpr TypeSet OF_LIGHT{HIVE_LEFT_BEAM, HIVE_BULBS, HIVE_RIGHT_BEAM};
    if (HIVES.Has(m_LevelType) && OF_LIGHT.Has(part.kind))
        shown.fadeLevel = 2;
    if (part.target != EVENT_CLASS_NONE)
        MakeTarget(slot, part.target);
    // The core has no target class in its row, so it is named here; the beams have a class but get
    // no strength.
    const bool hasStrength = part.target == EVENT_CLASS_DOOR_OBJECT || part.kind == HIVE_PLAGUE_CORE;
    if (hasStrength)
        g_lpDoors->SetFlagBySlot(slot, STRENGTH);
    if (part.loop != -1)
        StartLoopAt(slot, part.loop);
    constexpr int ZONE_OF_TURNED_STATUES = 6;
    // Replaces the heading of 0 or 90 that the row gave.
    if (m_LevelType == LEVEL_MAYA && part.kind == MAYA_STATUE && g_lpLevel->m_nZone == ZONE_OF_TURNED_STATUES)
        g_lpSprite->SetAngles(slot, 180, 0);
    if (m_LevelType == LEVEL_MAYA && part.kind == MAYA_SMALL_BOULDER)
        g_lpDoors->SetStateBySlot(slot, BOULDER_PLACED_ROLLING);
}

// Makes what the code of one cell asks for; the caller has checked that the cell has an object.
// Cases that return are done with the cell, while CODE_POWER_DRIVER and codes without a case go on
// to the table. So code 114 in a hive both sets the homes and makes its six parts.
void MapObjectFactory::Create(const CellPoint& cell)
{
    const int code = m_Grid.At(cell.x, cell.y, cell.z).kind;
    const bool isBase = m_LevelType == LEVEL_SUBMARINE_BASE;
    switch (code)
    {
    case CODE_DOOR:
        return CreateDoor(cell);
    case CODE_TURRET:
        if (isBase || m_LevelType == LEVEL_SOUTH_ICE)
            CreateTurret(cell);
        return;
    case CODE_FIELD:
    case CODE_TALL_FIELD:
        return CreateField(cell, code == CODE_TALL_FIELD);
    case CODE_LIFT:
    case CODE_MOVING_FLOOR:
        if (isBase)
            CreateFloor(cell, code == CODE_LIFT);
        return;
    case CODE_PLATFORM:
        return CreatePlatform(cell);
    case CODE_STATUE:
        if (m_LevelType == LEVEL_MONASTERY)
            CreateStatue(cell);
        return;
    case CODE_BLADE_X:
    case CODE_BLADE_Y:
        // Of the two codes CODE_BLADE_Y is the one that sets alongX.
        if (HIVES.Has(m_LevelType))
            CreateBlade(cell, code == CODE_BLADE_Y);
        return;
    case CODE_REMAINS:
        return SpawnGore(CellCorner(cell), 23, 0);
    case CODE_POWER_DRIVER:
        if (HIVES.Has(m_LevelType))
            MakeHome(cell);
        break;
    default:
        break;
    }
    // In other types of places these codes go on to the table like the rest.
    if (m_LevelType == LEVEL_MAYA && code >= CODE_FIRST_BOULDER && code <= CODE_LAST_BOULDER)
        return CreateBoulder(cell, code - CODE_FIRST_BOULDER);
    // Does not stop at the first match, since a code may have several rows.
    for (const ObjectPart& part : ObjectParts())
        if (part.code == code && part.levelTypes.Has(m_LevelType))
            CreatePart(cell, part);
}

// How many vehicles of a mission stand on the map from the beginning.
size_t CountVehicles(const CLevel& level)
{
    constexpr size_t GENERATORS = 4;
    constexpr size_t TOTEMS = 2;
    if (level.m_nLevelType == LEVEL_FCP)
        return GENERATORS;
    // Elsewhere no records are made, so cells with vehicle codes place nothing unless the mission
    // has records already.
    return level.m_nLevelType == LEVEL_MONASTERY_INSIDE && level.m_nZone == 0 ? TOTEMS : 0;
}

} // namespace

// Fills a zone in one pass over its cells: fixtures first, then switches, vehicles and objects as
// their cells come, and at the end the hazards and cars.
void CLocation::CreateMapObjects()
{
    std::vector<VehicleRecord>& vehicles = m_Progress.vehicles;
    // Records that are there already are kept, so vehicles do not start over when the zone is
    // built again.
    if (vehicles.empty())
        vehicles.resize(CountVehicles(*g_lpLevel));
    size_t placed = 0;
    const auto place = [&](int type, const CellPoint& cell)
    {
        // The first vehicle cell gets the first record, the second the next, so the order of the
        // scan must not change. Cells beyond the last record stay without a vehicle, such as a
        // fifth one with four records.
        if (placed < vehicles.size())
            PlaceVehicleOfMap(vehicles[placed++], type, cell);
    };

    // Comes before the factory, which changes the types of cells: the fixtures go by those types.
    PlaceMapFixtures(m_pZoneMap->grid);
    MapObjectFactory factory(m_pZoneMap->grid);
    const std::span<const MapCell> cells = m_pZoneMap->grid.Cells();
    constexpr TypeSet SWITCHES{CELL_SWITCH_UP, CELL_SWITCH_DOWN, CELL_SWITCH_USED};
    for (int i = 0; i < MAP_CELLS; i++)
    {
        // A switch is known by its type and may lack the object flag. A cell that has both gets a
        // switch and its object.
        const bool isSwitch = SWITCHES.Has(cells[i].type);
        if (!cells[i].object && !isSwitch)
            continue;
        const CellPoint cell = MapGrid::PointAt(i);
        if (isSwitch)
            m_pAnims->AddSwitch(cell);
        if (!cells[i].object)
            continue;
        // Vehicles bypass the factory, as their records belong to the mission's progress.
        if (cells[i].kind == CODE_VEHICLE)
            place(OBJECT_GENERATOR, cell);
        else if (cells[i].kind == CODE_TOTEM && g_lpLevel->m_nLevelType == LEVEL_MONASTERY_INSIDE)
            place(OBJECT_TOTEM, cell);
        else
            factory.Create(cell);
    }
    // Handed over once, after the scan, when the list is complete.
    if (!factory.m_Turrets.empty())
        m_pAnims->SetUpHazards(factory.m_Turrets);
    g_lpCars->CreateFromMap(m_pZoneMap->grid);
}
