/*
 * Runs the parked vehicles of a zone, and whatever else bursts like them, from their codes on the
 * map to the burnt wreck. CreateFromMap chooses a look for each code and builds a car, which cuts
 * its picture into sprites and names itself as their owner. Damage comes in through OnEvent, or
 * the news of a burst through DestroyCarOf; both end in Destroy, which frees or blocks the cells
 * and starts the explosions. After that Update alone carries the car on, one step a call, through
 * burst, blast and fire to the wreck. The sprite slots tie it together: they are how a car is
 * found again.
 */
#include "mission/level/Cars.h"

#include "campaign/CharacterDatabase.h"
#include "map/MapGrid.h"
#include "map/TileStore.h"
#include "map/ZoneMap.h"
#include "mission/level/Level.h"
#include "mission/level/SmokeEmitters.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Objective.h"
#include "mission/objective/SpecialOrders.h"
#include "mission/turn/TurnView.h"
#include "mission/weapons/Gore.h"
#include "network/Network.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>
#include <string>

CCars* g_lpCars = nullptr;

namespace
{

constexpr int STRIP_WIDTH = 2; // in cells
// A depth bias that puts the wreck under everything while the whole car still stands on it.
constexpr float BELOW_ALL = -1e10F;

bool IsLorry(const CarShape& shape)
{
    return shape.type == LORRY_EAST || shape.type == LORRY_SOUTH;
}
bool IsCarOrLorry(const CarShape& shape)
{
    return shape.type < FIRST_CAR_LOOK;
}

// The stats are asked only for cars and lorries. The others, and a row that is not found, get 50.
int StrengthOf(const CarShape& shape)
{
    constexpr int CAR = 1, LORRY = 2; // in the stats file
    constexpr int OF_OTHERS = 50;
    const CreatureStatRecord* const row =
        IsCarOrLorry(shape) ? g_lpCharacterDatabase->GetCreatureById(IsLorry(shape) ? LORRY : CAR) : nullptr;
    return row ? row->m_nHealth : OF_OTHERS;
}

// Districts have cars of their own among those that are seen everywhere.
int ChooseLook(int type, int levelType)
{
    // Lorries have their second look everywhere, cars only between the two residential districts
    // named below.
    constexpr int LORRY_EAST_2 = 8, LORRY_SOUTH_2 = 9, NORTH_2 = 10, SOUTH_2 = 11, EAST_2 = 13, WEST_2 = 15;
    const bool hasOwn = levelType >= LEVEL_UPTOWN_RESIDENTIAL && levelType <= LEVEL_SLUM_RESIDENTIAL;
    const auto oneOfTwo = [&](int other) { return GameRand() % 2 == 1 ? other : type; };
    const auto oneOfThree = [&](int other)
    {
        // The two other looks must have neighbouring numbers. For CAR_SOUTH a draw of 0 gives 11,
        // 1 gives 12, and 2 keeps type 1.
        const int draw = GameRand() % 3;
        return draw == 2 ? type : other + draw;
    };
    switch (type)
    {
    case LORRY_EAST:
        return oneOfTwo(LORRY_EAST_2);
    case LORRY_SOUTH:
        return oneOfTwo(LORRY_SOUTH_2);
    case CAR_NORTH:
        return hasOwn ? oneOfTwo(NORTH_2) : type;
    case CAR_SOUTH:
        return hasOwn ? oneOfThree(SOUTH_2) : type;
    case CAR_EAST:
        return hasOwn ? oneOfThree(EAST_2) : type;
    case CAR_WEST:
        return hasOwn ? oneOfTwo(WEST_2) : type;
    default:
        return type;
    }
}

// Both corners belong to the box. Cells beyond the edge of the map are left out, so a visitor may
// look up whatever it is given.
template <class Visit> void VisitCells(const CellPoint& low, const CellPoint& high, Visit visit)
{
    for (int z = low.z; z <= high.z; z++)
        for (int y = low.y; y <= high.y; y++)
            for (int x = low.x; x <= high.x; x++)
                if (MapGrid::IsInside(x, y, z))
                    visit(CellPoint{x, y, z});
}

} // namespace

// The box is laid out from the cell with the code, which need not be its low corner. CAR_NORTH
// with its code at 10, 20, 5 fills x 10 to 11, y 20 to 23 and levels 3 to 5. m_State has to be set
// before the strips are made, since AddStrip reads it.
CCar::CCar(
    const CarShape& shape, int type, const CellPoint& cell, const PictureSeries& pictures, bool isWreck)
    : m_Shape(shape), m_nType(type), m_Low{cell.x + shape.box.firstX, cell.y + shape.box.firstY,
                                         cell.z + shape.box.firstLevel},
      m_High{cell.x + shape.box.lastX, cell.y + shape.box.lastY, cell.z + shape.box.lastLevel},
      m_State(isWreck ? BurntOut : Stands), m_nHealth(StrengthOf(shape))
{
    constexpr int WHOLE = 0, WRECK = 1;
    // Everywhere else -1 means a part without a sprite, so this comes before the first strip.
    m_Parts.fill(-1);
    // Width plus depth. A car of 2 by 4 cells has 6 columns and 3 strips; a lorry of 5 by 3 has 8
    // and 4, which just fills the parts below FIRST_LOWER.
    const int columns = m_High.x - m_Low.x + m_High.y - m_Low.y + 2;
    const int strips = IsCarOrLorry(shape) ? columns / STRIP_WIDTH : 1;
    if (!isWreck)
        for (int strip = 0; strip < strips; strip++)
            AddStrip(strip, pictures, WHOLE, strips, strip);
    if (IsCarOrLorry(shape))
    {
        // The halves of the wreck become parts 5 and 6. CatchFire clears parts 0 to 4, so they
        // outlast the fire.
        constexpr int FIRST = FIRST_LOWER + 1, HALVES = 2;
        for (int half = 0; half < HALVES; half++)
            AddStrip(FIRST + half, pictures, WRECK, HALVES, half);
    }
    // A wreck must not be marked: CreateFromMap knows it by a solid cell without an object.
    if (!isWreck && g_lpZoneMap->grid.editable && shape.type != BRASS_GENERATOR)
        FillCells();
}

// The strips of a picture are counted from the right. The corner of the car's box that lies farthest up on
// the screen is in the picture where its footprint leaves it.
void CCar::AddStrip(int part, const PictureSeries& pictures, int frame, int strips, int strip)
{
    const int width = m_High.x - m_Low.x + 1, depth = m_High.y - m_Low.y + 1;
    const SpriteFrame* const picture = pictures.Frames()[frame];
    // The part keeps its -1, and all later steps pass over it.
    if (!picture)
        return;
    // Three strips of a 2 by 4 car are 2 cells wide each; the two halves of its wreck are 3.
    const int pixels = (width + depth) * CELL_SIZE / strips;
    const int right = (width + depth) * CELL_SIZE - strip * pixels;
    // Where the middle of the strip crosses the car: those beyond have to be drawn before, all others later.
    const float column = static_cast<float>(right - pixels / 2) / CELL_SIZE - static_cast<float>(depth);
    // The column is x minus y in cells, so this is the y at which x reaches half the width, held
    // inside the box. For a car of 2 by 4 the strips 0, 1 and 2 have columns 1, -1 and -3, which
    // gives y 0, 2 and 4, each with x 1.
    const float y = std::clamp(static_cast<float>(width) / 2 - column, 0.0F, static_cast<float>(depth));
    const WorldPoint at{(static_cast<float>(m_Low.x) + column + y) * CELL_SIZE,
        (static_cast<float>(m_Low.y) + y) * CELL_SIZE, static_cast<float>(m_Low.z * LEVEL_HEIGHT)};

    const int slot = g_lpSprite->CreateSpriteEx({.position = at,
                                                    .frameNumber = frame,
                                                    .spriteClass = m_State == BurntOut ? EVENT_CLASS_WRECK
                                                                   : IsLorry(m_Shape)  ? EVENT_CLASS_LORRY
                                                                                       : EVENT_CLASS_CAR,
                                                    .clickable = part < FIRST_LOWER,
                                                    .cell = m_Low},
        pictures.Frames(), {right - pixels, 0, pixels, picture->Height()});
    m_Parts[part] = slot;
    if (slot == -1)
        return;
    SpriteSlot& shown = g_lpSprite->Slot(slot);
    // On the screen a cell step along x or y goes down by half a cell, so the footprint is half of
    // width plus depth high. The sprite's own point lies half of x plus y below the back corner,
    // and x is column plus y. For the middle strip of a 2 by 4 car that is 1.5 cells of 3.
    const int footprint = (width + depth) * CELL_SIZE / 2;
    const int above = static_cast<int>((column + 2 * y) * CELL_SIZE / 2);
    shown.worldOffsetX = -pixels / 2;
    // This brings the lower edge of the picture to the lower edge of the footprint, however tall
    // the picture is.
    shown.worldOffsetY = footprint - picture->Height() - above;
    // Blasts look for the ground that it stands on.
    shown.frameBox = {-pixels / 2, -above, pixels, footprint};
    // A plain pointer, so the car must keep its address. CCars holds its cars by unique_ptr, and a
    // growing list does not move them.
    shown.owner = this;
    // A car that is found as a wreck has nothing standing over it and keeps its normal depth.
    if (part >= FIRST_LOWER && m_State != BurntOut)
        shown.depthBias = BELOW_ALL;
    g_lpSprite->SetCoordinateSystem(slot, WORLD_COORDINATES);
}

void CCar::FillCells() const
{
    MapGrid& grid = g_lpZoneMap->grid;
    VisitCells(m_Low, m_High,
        [&](const CellPoint& at)
        {
            // Only solid cells are taken over. Empty ones in the box stay empty, and LeaveCells
            // will pass over them too.
            if (grid.GetCellType(at.x, at.y, at.z) != CELL_SOLID)
                return;
            MapCell& cell = *grid.Edit(at.x, at.y, at.z);
            cell.type = CELL_OBJECT;
            cell.object = 1;
        });
}

// A wreck stays in the way. Where nothing is left one can walk.
void CCar::LeaveCells() const
{
    MapGrid& grid = g_lpZoneMap->grid;
    const bool staysSolid = IsCarOrLorry(m_Shape);
    VisitCells(m_Low, m_High,
        [&](const CellPoint& at)
        {
            const MapCell& before = grid.At(at.x, at.y, at.z);
            // The constructor does not mark the cells of a BRASS_GENERATOR, so they may still be
            // solid. Those without a drawn tile are opened along with the object cells; a wall
            // that can be seen stays. For cars and lorries only object cells change.
            const bool isUnseenWall = before.type == CELL_SOLID && before.tile < FIRST_DRAWN_TILE;
            if (before.type != CELL_OBJECT && (staysSolid || !isUnseenWall))
                return;
            MapCell& cell = *grid.Edit(at.x, at.y, at.z);
            cell.type = staysSolid ? CELL_SOLID : CELL_EMPTY;
            // The kind is left as it is. With a solid type and no object it is what lets
            // CreateFromMap find the wreck later.
            cell.object = 0;
            if (!staysSolid && at.z == m_Low.z)
                grid.SetCellFlag(at.x, at.y, at.z - 1, true);
        });
}

bool CCar::OwnsSprite(int slot) const
{
    // Without the first test -1 would match every car that has an empty part.
    return slot != -1 && std::ranges::find(m_Parts, slot) != m_Parts.end();
}

int CCar::FirstSprite() const
{
    // Strip 0 while the car is whole. After the fire it is a half of the wreck, or -1 where
    // nothing is left.
    const auto* const part = std::ranges::find_if(m_Parts, [](int slot) { return slot != -1; });
    return part == m_Parts.end() ? -1 : *part;
}

CellPoint CCar::Middle() const
{
    // Halves are cut off: a box over x 10 to 11 and y 20 to 23 gives cell 10, 21 on its lowest
    // level.
    return {(m_Low.x + m_High.x) / 2, (m_Low.y + m_High.y) / 2, m_Low.z};
}

bool CCar::OnEvent(const MapEvent& event)
{
    constexpr int SHAKES = 3;
    // Whatever else hits before the next Update is lost as well, not just other strips of the same
    // blast.
    if (m_bHitThisTurn || !IsWhole())
        return false;
    m_bHitThisTurn = true;
    m_nHealth -= event.damage;
    if (m_nHealth > 0)
    {
        // A hit during the shaking costs health but does not start the count again.
        if (m_State == Stands)
        {
            m_State = Shakes;
            m_nShakes = SHAKES;
        }
        return false;
    }
    // The message names the car by a sprite slot, and DestroyCarOf takes such a slot to find it.
    if (const int part = FirstSprite(); part != -1)
        g_lpNetwork->PostOutcome(COMMAND_OBJECT_GONE, {static_cast<uint16_t>(part), 0});
    Destroy();
    return true;
}

void CCar::Destroy()
{
    constexpr int EARSHOT = 5, ALARM = 150;
    // Both ways into this may come for the same car; the second one finds it burning and changes
    // nothing.
    if (!IsWhole())
        return;
    m_State = Burns;
    m_nHealth = -1;
    m_nTurnsToFire = m_Shape.turnsToFire;
    // The state that would have brought a shaking car back into its place is no longer reached.
    Shake(0, 0);
    for (const int slot : m_Parts)
        if (slot != -1)
        {
            // This covers the halves below too, so they are wreck already when the strips above
            // them go.
            g_lpSprite->Slot(slot).spriteClass = EVENT_CLASS_WRECK;
            g_lpSprite->Slot(slot).clickable = false;
        }
    LeaveCells();
    for (int part = 0; part < FIRST_LOWER; part++)
        if (m_Parts[part] != -1)
            g_lpSprite->Slot(m_Parts[part]).depthBias = BELOW_ALL / 2; // but not below its wreck
    // Burn steps this without asking whether it is there, so the state Burns must not be entered
    // without it.
    m_Burst.emplace(m_Shape.burst, FindBurstCorner());
    g_lpMonster->WarnCreaturesNear(FloorCentre({m_High.x, m_High.y, m_Low.z}), EARSHOT, ALARM, false);
    g_lpObjective->OnMissionEvent(-1, MissionEvent::CarBlownUp, 0);
}

// The steps lie around the middle of the car.
WorldPoint CCar::FindBurstCorner() const
{
    // Half way between the smallest and the largest offset. Offsets from 39 to 89 give 64; with
    // the corner that far before the middle, they reach 25 to either side. The list must not be
    // empty.
    const auto middleOf = [this](int ExplosionStep::*offset)
    {
        const auto [first, last] = std::ranges::minmax(m_Shape.burst, {}, offset);
        return static_cast<float>(first.*offset + last.*offset) / 2;
    };
    const WorldPoint middle = ExactMiddle();
    return {middle.x - middleOf(&ExplosionStep::dx), middle.y - middleOf(&ExplosionStep::dy), middle.z};
}

WorldPoint CCar::ExactMiddle() const
{
    // The 1 is there because the last cell belongs to the box: x 10 to 11 has its middle at 11
    // cells, on the border between the two.
    return {static_cast<float>((m_Low.x + m_High.x + 1) * CELL_SIZE) / 2,
        static_cast<float>((m_Low.y + m_High.y + 1) * CELL_SIZE) / 2,
        static_cast<float>(m_Low.z * LEVEL_HEIGHT)};
}

void CCar::Update()
{
    // While the game is paused or frozen CCars::Update does not come here, so the flag stays set.
    m_bHitThisTurn = false;
    switch (m_State)
    {
    case Shakes:
    {
        // Each way -1, 0 or 1. A generator or canister goes through the same states without
        // moving, and without drawing random numbers.
        const int dx = IsCarOrLorry(m_Shape) ? GameRand() % 3 - 1 : 0;
        const int dy = IsCarOrLorry(m_Shape) ? GameRand() % 3 - 1 : 0;
        Shake(dx, dy);
        m_State = ShakesBack;
        break;
    }
    case ShakesBack:
        Shake(0, 0);
        // The count is tested before it is lowered, so 3 gives four shakes: 3, 2 and 1 lead to
        // another one, and 0 ends it. With the way back after each that takes eight updates.
        m_State = m_nShakes == 0 ? Stands : Shakes;
        m_nShakes = std::max(m_nShakes - 1, 0);
        break;
    case Burns:
        Burn();
        break;
    // The wreck comes up to its normal depth on the twentieth update in this state. The count then
    // stays at 0 and this is not done again.
    case BurntOut:
        // Until then the last explosions are seen before it.
        if (m_nTurnsToStand > 0 && --m_nTurnsToStand == 0)
            for (const int slot : m_Parts)
                if (slot != -1)
                    g_lpSprite->Slot(slot).depthBias = 0;
        break;
    default:
        break;
    }
}

void CCar::Shake(int dx, int dy) const
{
    // Only the strips of the whole car move; the wreck beneath them stays where it is.
    for (int part = 0; part < FIRST_LOWER; part++)
        if (m_Parts[part] != -1)
        {
            g_lpSprite->Slot(m_Parts[part]).jitterX = dx;
            g_lpSprite->Slot(m_Parts[part]).jitterY = dy;
        }
}

void CCar::Burn()
{
    BreakOrder(ORDER_SPARE_PROPERTY);
    const bool isBursting = m_Burst->Step();
    // Once, on the first update after Destroy, and not within the hit that destroyed the car.
    if (!m_bHasBlasted)
    {
        m_bHasBlasted = true;
        BlastAround();
    }
    // With 7 turns the first six updates count down to 1 and the seventh sets the fire. The car is
    // burnt out at the earliest one update later, and not before the burst has ended.
    if (m_nTurnsToFire > 1)
        m_nTurnsToFire--;
    else if (m_nTurnsToFire == 1)
    {
        m_nTurnsToFire = 0;
        CatchFire();
    }
    else if (!isBursting)
        m_State = BurntOut;
}

// Of the burst itself nobody would feel anything. It reaches everybody who sees a point high above the roof,
// or the car would be the best cover from itself.
void CCar::BlastAround() const
{
    constexpr int DAMAGE = 60, RADIUS = 128;
    constexpr float ABOVE_ROOF = 80;
    WorldPoint at = ExactMiddle();
    // The upper face of the highest level, and 80 more.
    at.z = static_cast<float>((m_High.z + 1) * LEVEL_HEIGHT) + ABOVE_ROOF;
    // ApplyBlast wants a sprite to start from, so one without a picture is made for this single
    // call. Its place is read after it has been given world coordinates, and it is removed only
    // when the blast is done.
    const int source =
        g_lpSprite->CreateSpriteEx({.position = at, .frameNumber = NO_FRAME, .pool = POOL_FORCED}, {}, {});
    g_lpSprite->SetCoordinateSystem(source, WORLD_COORDINATES);
    const SpriteSlot& middle = g_lpSprite->Slot(source);
    g_lpSprite->ApplyBlast(source, middle.playfieldX, middle.playfieldY, DAMAGE, RADIUS, DAMAGE_TEARING, -1);
    g_lpSprite->RemoveSprite(source);
}

void CCar::CatchFire()
{
    constexpr int FIRST_FIRE = 1, LAST_FIRE = 2; // the parts with one
    constexpr float BETWEEN_FIRES = 48;
    const auto top = static_cast<float>(m_High.z * LEVEL_HEIGHT);
    // The second fire lies further along the longer side, so the two do not burn in one spot.
    const bool isAlongX = m_High.x - m_Low.x > m_High.y - m_Low.y;
    for (int part = 0; part <= FIRST_LOWER; part++)
    {
        // The part forgets its slot before the sprite goes; otherwise OwnsSprite would still claim
        // that number.
        const int slot = std::exchange(m_Parts[part], -1);
        if (slot == -1)
            continue;
        g_lpSprite->RemoveSprite(slot);
        WorldPoint fire = CellCorner(m_Low);
        fire.x += static_cast<float>(m_Shape.fire.x);
        fire.y += static_cast<float>(m_Shape.fire.y);
        fire.z = top + static_cast<float>(m_Shape.fire.z);
        // A generator or canister has only strip 0, so its scrap flies once. A car or lorry throws
        // scrap from strip 1 and burns at strips 1 and 2; where a strip is lacking, its share is
        // lacking too.
        if (!IsCarOrLorry(m_Shape))
            SpawnGore(fire, m_Shape.scrap, 0);
        else if (part >= FIRST_FIRE && part <= LAST_FIRE)
        {
            if (part == FIRST_FIRE)
                SpawnGore({fire.x, fire.y, fire.z + static_cast<float>(m_Shape.scrapRise)}, m_Shape.scrap,
                    static_cast<float>(m_Shape.scrapHeading));
            else
                (isAlongX ? fire.x : fire.y) += BETWEEN_FIRES;
            g_lpSmokeEmitters->AddSource(fire, SMOKE_OF_WRECK);
            g_lpSmokeEmitters->AddSource(fire, SMOKE_FIRE);
        }
    }
    // The flash is only for show and is left out when there is no view.
    if (g_lpLocation->m_lpView)
        g_lpLocation->m_lpView->Flash(FloorCentre(Middle()));
}

void CCar::Hash(StateHash& hash) const
{
    // The slots below count as state as well, because a message about a burst car names it by
    // slot.
    hash.Add(m_nType, m_State, m_nHealth, m_nTurnsToFire, m_nTurnsToStand, m_nShakes, m_bHasBlasted);
    for (const int slot : m_Parts)
        hash.Add(slot);
}

// --- All of them.

const PictureSeries& CCars::PicturesOf(int type)
{
    // Loaded when a type is first asked for and then kept, so all cars of one type share the
    // series.
    if (!m_Pictures[type])
    {
        const CarPictures& pictures = PicturesOfCar(type);
        std::string folder = "Data/Graphics/16-Bit/Sprites/Cars/";
        // Type 10 takes northtop from poshcars, midcars or poorcars, depending on the level; type
        // 0 takes it from the common folder.
        if (pictures.isOfDistrict)
            folder += g_lpLevel->m_nLevelType <= LEVEL_UPTOWN_COMMERCIAL    ? "poshcars/"
                      : g_lpLevel->m_nLevelType <= LEVEL_MIDTOWN_COMMERCIAL ? "midcars/"
                                                                            : "poorcars/";
        // The order matters: the constructor asks for frame 0 as the whole car and frame 1 as the
        // wreck.
        std::vector<std::string> paths{folder + pictures.whole + ".spr"};
        if (pictures.wreck)
            paths.push_back(folder + pictures.wreck + ".spr");
        m_Pictures[type].emplace(paths);
    }
    return *m_Pictures[type];
}

// The first cell found with the code of a track places its train, and later ones are ignored. In
// an open network session there are no trains.
void CCars::AddTrain(CTrain::Track track, const CellPoint& cell)
{
    if (!g_lpNetwork->IsSessionOpen() &&
        std::ranges::find(m_Trains, track, &CTrain::m_Track) == m_Trains.end())
        m_Trains.emplace_back(track, cell);
}

void CCars::CreateFromMap(const MapGrid& grid)
{
    constexpr int TRAIN_ALONG_X = 81, TRAIN_ALONG_Y = 82;
    for (int i = 0; i < MAP_CELLS; i++)
    {
        const MapCell& cell = grid.Cells()[i];
        // The first cell of a wreck has kept its code, and nothing else.
        const bool isWreck = !grid.editable && !cell.object && !cell.deployment && cell.type == CELL_SOLID;
        const CellPoint at = MapGrid::PointAt(i);
        if (cell.object && (cell.kind == TRAIN_ALONG_X || cell.kind == TRAIN_ALONG_Y))
            AddTrain(cell.kind == TRAIN_ALONG_X ? CTrain::ALONG_X : CTrain::ALONG_Y, at);
        // Code 0 is none. Any other counts only on an object cell or a wreck, so a car code left
        // on some other cell builds nothing.
        const CarShape* const shape =
            cell.kind != 0 && (cell.object || isWreck) ? FindCarShapeByCode(cell.kind) : nullptr;
        if (!shape)
            continue;
        const int type = ChooseLook(shape->type, g_lpLevel->m_nLevelType);
        m_Cars.push_back(std::make_unique<CCar>(*shape, type, at, PicturesOf(type), isWreck));
    }
}

void CCars::Update()
{
    // Trains stop along with the cars, and no count of shakes or fire runs on.
    if (g_bPaused || g_bFrozen)
        return;
    for (const auto& car : m_Cars)
        car->Update();
    for (CTrain& train : m_Trains)
        train.Update();
}

int CCars::FindCarAt(const CellPoint& cell) const
{
    const auto car = std::ranges::find_if(m_Cars,
        [&cell](const auto& one)
        {
            // The box is widened by two cells below x, at both ends of y and by two levels above.
            // One over x 10 to 11, y 20 to 23 and levels 3 to 5 answers for x 8 to 11, y 18 to 25
            // and levels 3 to 7.
            return cell.x >= one->m_Low.x - 2 && cell.x <= one->m_High.x && cell.y >= one->m_Low.y - 2 &&
                   cell.y <= one->m_High.y + 2 && cell.z >= one->m_Low.z && cell.z <= one->m_High.z + 2;
        });
    return car == m_Cars.end() ? -1 : static_cast<int>(car - m_Cars.begin());
}

int CCars::FindBySprite(int slot) const
{
    // A burnt car is still found by the halves of its wreck.
    const auto car = std::ranges::find_if(m_Cars, [slot](const auto& one) { return one->OwnsSprite(slot); });
    return car == m_Cars.end() ? -1 : static_cast<int>(car - m_Cars.begin());
}

int CCars::FindCarBySprite(int slot) const
{
    const int car = FindBySprite(slot);
    // The shape and not the look: a car with look 12 answers CAR_SOUTH.
    return car == -1 ? -1 : m_Cars[car]->m_Shape.type;
}

bool CCars::IsOnRails(const CellPoint& cell) const
{
    return std::ranges::any_of(m_Trains, [&](const CTrain& train) { return train.IsOnTrack(cell); });
}

void CCars::Hash(StateHash& hash) const
{
    // The order of the list counts, and it is the order of the cells on the map.
    for (const auto& car : m_Cars)
        car->Hash(hash);
    for (const CTrain& train : m_Trains)
        train.Hash(hash);
}

void DestroyCarOf(int sprite)
{
    // Goes straight to Destroy, whatever health is left, and so posts no message of its own. A
    // slot that belongs to no car is ignored. g_lpCars has to be set by then.
    if (const int car = g_lpCars->FindBySprite(sprite); car != -1)
        g_lpCars->m_Cars[car]->Destroy();
}
