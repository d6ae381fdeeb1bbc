/*
 * Runs a train to and fro along one row of the map. The constructor makes the pictures and blocks
 * the cells under the train. Each Update moves its place, lets the cells at both ends follow,
 * crushes whoever is before the head, and turns the train round after a wait once it is out of
 * sight. The place is the lower end of the train in world units, and both pictures and cells are
 * derived from it.
 */
#include "mission/level/Trains.h"

#include "devices/SoundEffects.h"
#include "map/TileStore.h"
#include "map/ZoneMap.h"
#include "mission/level/DoorMotion.h"
#include "render/Sprite.h"

#include <algorithm>
#include <string>

static std::vector<std::string> PathsOf(CTrain::Track track)
{
    const std::string side = track == CTrain::ALONG_Y ? "left" : "rite";
    std::vector<std::string> paths;
    // The order matters: the constructor uses the number of a part as its frame.
    for (const char* const part : {"front_", "1_", "2_", "back_"})
        paths.push_back("Data/Graphics/16-Bit/Sprites/train/train_" + (part + side) + ".spr");
    return paths;
}

CTrain::CTrain(Track track, const CellPoint& cell)
    : m_Track(track), m_Cell(cell), m_Pictures(PathsOf(track)), m_nWay(track == ALONG_Y ? 1 : -1),
      m_nPlace((track == ALONG_Y ? cell.y : cell.x) * CELL_SIZE)
{
    constexpr int FIRST_RUMBLE = 6;
    for (int part = 0; part < PARTS; part++)
    {
        m_Parts[part] = g_lpSprite->CreateSpriteEx(
            {.position = CellCorner({cell.x, cell.y, cell.z + 1}), .frameNumber = part, .cell = cell},
            m_Pictures.Frames(), {});
        g_lpSprite->SetCoordinateSystem(m_Parts[part], WORLD_COORDINATES);
    }
    Move();
    // Where it was when the squad left the zone, the way is free again.
    for (int along = 0; along < MAP_WIDTH; along++)
        SetColumn(along, CELL_EMPTY);
    // These are the cells from the lower end upwards, whichever way the train runs.
    for (int along = m_nPlace / CELL_SIZE; along < m_nPlace / CELL_SIZE + LENGTH; along++)
        SetColumn(along, CELL_SOLID);
    if (const WorldPoint at = g_lpSprite->GetPosition(m_Parts[0]); g_pSoundEffects)
        g_pSoundEffects->PlayAmbientAt(
            FIRST_RUMBLE + (track == ALONG_Y), at.x, at.y, at.z, true, 0, m_Parts[0]);
}

CellPoint CTrain::CellAt(int along) const
{
    return m_Track == ALONG_Y ? CellPoint{m_Cell.x, along, m_Cell.z} : CellPoint{along, m_Cell.y, m_Cell.z};
}

// The pictures are upright strips of the whole train, each over the middle of its part.
void CTrain::Move()
{
    for (int part = 0; part < PARTS; part++)
    {
        SpriteSlot& shown = g_lpSprite->Slot(m_Parts[part]);
        constexpr float PART = static_cast<float>(LENGTH * CELL_SIZE) / PARTS;
        // Part 0 lies half a part beyond the lower end, part 1 one and a half.
        const float middle = static_cast<float>(m_nPlace) + PART * (static_cast<float>(part) + 0.5F);
        (m_Track == ALONG_Y ? shown.y : shown.x) = middle;
        // Beyond the lower edge of the map the cell is held at 1, while the picture itself moves
        // on.
        const CellPoint cell = CellAt(std::max(CellOf(middle), 1));
        shown.cell = shown.occlusionCell = {cell.x, cell.y, cell.z + 1};
        m_Pictures.Centre(shown, 0.5F, 0.75F);
    }
}

void CTrain::SetColumn(int along, int type) const
{
    // Only empty cells and those the train sets itself are changed, and only where no tile is
    // drawn, so scenery beside or over the track keeps its type.
    constexpr TypeSet OF_TRAIN{CELL_EMPTY, CELL_SOLID, CELL_CRUSHING};
    MapGrid& grid = g_lpZoneMap->grid;
    const CellPoint cell = CellAt(along);
    for (int z = cell.z + 1; z <= cell.z + HEIGHT; z++)
        if (const MapCell& there = grid.At(cell.x, cell.y, z);
            OF_TRAIN.Has(there.type) && there.tile < FIRST_DRAWN_TILE)
            grid.SetCellType(cell.x, cell.y, z, type);
}

// Covers the same heights as SetColumn, but the whole length of the track and not just where the
// train is now.
bool CTrain::IsOnTrack(const CellPoint& cell) const
{
    return (m_Track == ALONG_Y ? cell.x == m_Cell.x : cell.y == m_Cell.y) && cell.z > m_Cell.z &&
           cell.z <= m_Cell.z + HEIGHT;
}

bool CTrain::IsGone() const
{
    // A part without a sprite counts as gone, or the train would never turn round.
    return std::ranges::all_of(
        m_Parts, [](int part) { return part == -1 || g_lpSprite->Slot(part).outsidePlayfield; });
}

void CTrain::Update()
{
    constexpr int SPEED = 16, AWAY = 195, COMES = 5;
    if (m_bWaits && m_nWait == 0)
    {
        m_bWaits = false;
        m_nWay = -m_nWay;
        // After turning all parts are still out of sight. Without this delay the test below could
        // send the train back to waiting at once. It applies again from the fifth update on.
        m_nWait = COMES;
    }
    else if (!m_bWaits)
    {
        const int before = m_nPlace / CELL_SIZE;
        m_nPlace += m_nWay * SPEED;
        // The map changes only when the place enters another cell. In between only the pictures
        // move.
        if (const int now = m_nPlace / CELL_SIZE; now != before)
        {
            // Only the ends differ: all other columns keep their routes. Whoever is before it is run over.
            const int head = m_nWay > 0 ? now + LENGTH - 1 : now;
            // Going up from 10 to 11, column 10 is freed, the former head at 9 + LENGTH turns from
            // crushing to solid, and 10 + LENGTH becomes the new head. Going down, the ends change
            // roles.
            SetColumn(m_nWay > 0 ? before : before + LENGTH - 1, CELL_EMPTY);
            SetColumn(head - m_nWay, CELL_SOLID);
            const CellPoint entered = CellAt(head);
            CrushIn({entered.x, entered.y, entered.z + 1});
            SetColumn(head, CELL_CRUSHING);
        }
        Move();
        if (IsGone() && m_nWait == 0)
        {
            m_bWaits = true;
            // Already lowered at the end of this update, so the train turns round in the 195th
            // update from now.
            m_nWait = AWAY;
        }
    }
    m_nWait = std::max(m_nWait - 1, 0);
}

void CTrain::Hash(StateHash& hash) const
{
    // Only what decides the further run is added. The pictures follow from it.
    hash.Add(m_Track, m_nPlace, m_nWay, m_nWait, m_bWaits);
}
