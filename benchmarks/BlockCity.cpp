/*
 * Builds one map of houses on plots of 10 x 10 cells, runs the route pass over it and then gathers
 * the cells where somebody can stand. The hundred units are put on cells drawn from these places,
 * so they have to come last. A fixed seed gives the same city in each run, and SharedCity builds
 * it on its first call.
 */
#include "BlockCity.h"

#include <random>

#include "map/RouteFinder.h"

static void Fill(MapGrid& grid, int x, int y, int z, int width, int depth, int height, int type)
{
    for (int level = z; level < z + height; ++level)
        for (int row = y; row < y + depth; ++row)
            for (int column = x; column < x + width; ++column)
                if (MapCell* cell = grid.Edit(column, row, level))
                {
                    cell->type = type & 127;
                    cell->passage = 1;
                }
}

static void BuildHouse(MapGrid& grid, int x, int y, std::minstd_rand& random)
{
    Fill(grid, x + 1, y + 1, 2, 8, 8, 10, CELL_SOLID);
    // Level 7 stays solid between the two rooms, 2 to 6 and 8 to 11, as the upper floor.
    Fill(grid, x + 2, y + 2, 2, 6, 6, 5, CELL_EMPTY);
    Fill(grid, x + 2, y + 2, 8, 6, 6, 4, CELL_EMPTY);
    Fill(grid, x + 3 + static_cast<int>(random() % 4), y + 8, 2, 1, 1, 5, CELL_EMPTY);
    if (random() % 2 == 0)
        Fill(grid, x + 8, y + 4 + static_cast<int>(random() % 4), 2, 1, 1, 5, CELL_EMPTY);
    for (int step = 0; step < 3; ++step)
    {
        // Each step rests on solid cells and is cleared up to level 9, through the upper floor:
        // the last one has solid at 2 to 5, stairs at 6 and space at 7 to 9.
        Fill(grid, x + 3 + step, y + 3, 2, 1, 1, 2 * step, CELL_SOLID);
        Fill(grid, x + 3 + step, y + 3, 2 + 2 * step, 1, 1, 1, CELL_STAIRS_PLUS_X);
        Fill(grid, x + 3 + step, y + 3, 3 + 2 * step, 1, 1, 7 - 2 * step, CELL_EMPTY);
    }
}

BlockCity::BlockCity()
{
    std::minstd_rand random(7);
    MapGrid& grid = map.grid;
    Fill(grid, 0, 0, 0, MAP_WIDTH, MAP_DEPTH, 2, CELL_SOLID);
    for (int y = 0; y < MAP_DEPTH; y += 10)
        for (int x = 0; x < MAP_WIDTH; x += 10)
            if (random() % 5 != 0)
                BuildHouse(grid, x, y, random);
    // Houses leave the outer cells of their plot free, so this one is in a street.
    MapCell* entry = grid.Edit(60, 60, 2);
    entry->deployment = 1;
    entry->kind = 6;

    BuildStairLists(grid, map.stairs);
    MarkOpenings(grid);
    CRouteFinder finder(map);
    finder.PreCalculateRoute();

    for (int z = 1; z < MAP_LEVELS; ++z)
        for (int y = 1; y < MAP_DEPTH; ++y)
            for (int x = 1; x < MAP_WIDTH; ++x)
                if (grid.IsCellFlagged(x, y, z - 1) && finder.CanStand(x, y, z, 1, 4))
                    places.push_back({x, y, z});
    for (int slot = 0; slot < 100; ++slot)
    {
        const CellPoint& place = places[random() % places.size()];
        units.push_back({static_cast<float>(CellCentre(place.x)), static_cast<float>(CellCentre(place.y)),
            static_cast<float>(place.z * LEVEL_HEIGHT)});
        map.occupancy.Enter(place.x, place.y, 1,
            {.slot = static_cast<uint16_t>(slot), .kind = OCCUPANT_CREATURE, .height = 48});
    }
}

BlockCity& SharedCity()
{
    static BlockCity city;
    return city;
}
