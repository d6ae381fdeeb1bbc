/*
 * Keeps a fixed set of ripples playing at random spots on the water. Update goes through the set
 * each turn: an empty entry goes to Place, which looks for a free column of water and starts a
 * short animation there, and an entry whose animation has ended gives its sprite back. A sprite of
 * -1 marks an entry as empty, and the sprite numbers and columns also go into the state hash.
 */
#include "mission/level/Water.h"

#include "map/Playfield.h"
#include "render/ScriptCommands.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>

CWater* g_lpWater = nullptr;

CWater::CWater() : m_Pictures("Water/we", 4) {}

void CWater::Update()
{
    if (g_bPaused || g_bFrozen || !g_lpPlayfield->hasWaterLevels)
        return;
    for (Ripple& ripple : m_Ripples)
        if (ripple.sprite == -1)
            Place(ripple);
        else if (g_lpSprite->IsScriptFinished(ripple.sprite))
        {
            g_lpSprite->RemoveSprite(ripple.sprite);
            // The entry stays empty for the rest of this turn and is filled by the next Update at
            // the earliest.
            ripple.sprite = -1;
        }
}

void CWater::Place(Ripple& ripple)
{
    static constexpr uint8_t SCRIPT[] = {SCRIPT_DELAY, 0, NO_FRAME, SCRIPT_RANDOM_WAIT, 10, NO_FRAME, 0, 0, 1,
        1, 2, 2, 3, 3, 2, 2, 1, 1, 0, 0, SCRIPT_CLOSE};
    constexpr int ATTEMPTS = 15;
    constexpr int COLUMNS = 80, ROWS = 70; // of the map, from its corner on

    // When all 15 draws hit unsuitable columns, the entry stays empty and gets new draws next
    // turn.
    for (int attempt = 0; attempt < ATTEMPTS; attempt++)
    {
        const int x = GameRand() % COLUMNS;
        const int y = GameRand() % ROWS;
        const OccupancyCell& column = g_lpZoneMap->occupancy.At(x, y);
        const bool isTaken = std::ranges::any_of(m_Ripples,
            [x, y](const Ripple& other) { return other.sprite != -1 && other.x == x && other.y == y; });
        // Passes over columns that already have a ripple, lie at the water's edge or give a water
        // level outside the map.
        if (isTaken || column.waterEdge || column.waterLevel >= MAP_LEVELS)
            continue;
        const CellPoint cell{x, y, column.waterLevel};
        const int sprite =
            g_lpSprite->CreateSpriteEx({.position = CellCorner(cell), .cell = cell}, m_Pictures.Frames(), {});
        if (sprite == -1)
            return;
        m_Pictures.Centre(g_lpSprite->Slot(sprite));
        g_lpSprite->Slot(sprite).wallMode = 1;
        g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
        g_lpSprite->StartScript(sprite, SCRIPT, m_Pictures.Frames());
        // Filled in last, once the sprite exists, so that a failed creation leaves the entry
        // empty.
        ripple = {sprite, x, y};
        return;
    }
}

void CWater::Hash(StateHash& hash) const
{
    for (const Ripple& ripple : m_Ripples)
        hash.Add(ripple.sprite, ripple.x, ripple.y);
}
