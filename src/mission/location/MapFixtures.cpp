/*
 * Goes once through the cells of a map and sets up what their types and codes ask for: animations,
 * hydrants, sources of smoke and exit signs. PlaceMapFixtures picks the cells and hands those with
 * a code to PlaceByCode, which may give one code both an animation and smoke.
 */
#include "mission/location/MapFixtures.h"

#include "map/MapGrid.h"
#include "mission/level/Level.h"
#include "mission/level/PlayfieldAnims.h"
#include "mission/level/SmokeEmitters.h"
#include "mission/location/Exits.h"

#include <algorithm>

namespace
{

constexpr int VENT = 58; // a type of cells

struct SmokeRow
{
    int code;
    SmokeKind kind;
};
constexpr SmokeRow SMOKES[] = {{16, SMOKE_CHIMNEY}, {17, SMOKE_MANHOLE}, {78, SmokeKind{3}},
    {79, SmokeKind{4}}, {80, SmokeKind{5}}, {115, SmokeKind{9}}};

constexpr int HYDRANT = 6, FIRST_FIXTURE = 32, LAST_FIXTURE = 59;

void PlaceByCode(const CellPoint& cell, int code)
{
    constexpr int SMOKING_FIXTURE = 46;
    const int levelType = g_lpLevel->m_nLevelType;
    // Code 40 becomes animation 9 in LEVEL_UPTOWN_RESIDENTIAL (40 - 31) and 7 elsewhere (40 - 33).
    if (code == HYDRANT)
        g_lpPlayfieldAnims->PlaceHydrant(cell);
    else if (code >= FIRST_FIXTURE && code <= LAST_FIXTURE)
        // The file of one theme begins with two more.
        g_lpPlayfieldAnims->PlaceAnimation(cell, code - (levelType == LEVEL_UPTOWN_RESIDENTIAL ? 31 : 33));
    // Not an else: code 46 has got its animation above and smokes besides in this theme.
    if (code == SMOKING_FIXTURE && levelType == LEVEL_SLUM_RESIDENTIAL)
        g_lpSmokeEmitters->AddSource(CellCorner(cell), SmokeKind{6});
    const auto* const smoke = std::ranges::find(SMOKES, code, &SmokeRow::code);
    if (smoke != std::end(SMOKES))
        g_lpSmokeEmitters->AddSource(CellCorner(cell), smoke->kind);
}

} // namespace

void PlaceMapFixtures(const MapGrid& grid)
{
    g_lpPlayfieldAnims->Load();
    const bool showsExits = g_lpLevel->m_nLevelType < LEVEL_UFO_MAYA;
    const std::span<const MapCell> cells = grid.Cells();
    for (int i = 0; i < MAP_CELLS; i++)
    {
        const CellPoint cell = MapGrid::PointAt(i);
        // Goes by the type alone, whether or not the cell has an object.
        if (cells[i].type == VENT)
            g_lpSmokeEmitters->AddSource(CellCorner(cell), SMOKE_VENT);
        // One for each half of an exit that is two cells wide.
        if (cells[i].deployment && showsExits && FindExit(grid, cell) != NO_EXIT)
            g_lpPlayfieldAnims->AddExitMarker(cell);
        // In a CELL_OBJECT cell the kind is no code, so it must not reach PlaceByCode.
        if (cells[i].object && cells[i].type != CELL_OBJECT)
            PlaceByCode(cell, cells[i].kind);
    }
}
