#pragma once

#include <algorithm>
#include <map>
#include <string_view>
#include <vector>

#include "map/RouteFinder.h"

// A small map in the middle of the playfield, drawn with letters, one text a row:
// '#' wall, ' ' nothing to stand on, any other letter a place to stand, found again by Find.
struct SmallMap : MapHost
{
    static constexpr int LEFT = 55;
    static constexpr int TOP = 55;
    static constexpr int GROUND = 2; // where units stand
    static constexpr int ROOM = 5;

    explicit SmallMap(const std::vector<std::string_view>& rows) { Draw(rows, GROUND); }

    WorldPoint GetSpritePosition(int slot) const override { return sprites.at(slot); }

    void Draw(const std::vector<std::string_view>& rows, int level)
    {
        for (size_t row = 0; row < rows.size(); ++row)
            for (size_t column = 0; column < rows[row].size(); ++column)
            {
                const char letter = rows[row][column];
                const CellPoint cell{LEFT + static_cast<int>(column), TOP + static_cast<int>(row), level};
                if (letter == ' ')
                    continue;
                Set(cell.x, cell.y, level - 1, CELL_SOLID);
                for (int z = level; z < std::min(level + ROOM, MAP_LEVELS) && letter == '#'; ++z)
                    Set(cell.x, cell.y, z, CELL_SOLID);
                letters[letter] = cell;
            }
    }
    void Set(int x, int y, int z, int type)
    {
        MapCell& cell = *map.grid.Edit(x, y, z);
        cell.type = type & 127;
        cell.passage = 1;
    }
    // Up to the level on which somebody stands there.
    void Raise(int x, int y, int level)
    {
        for (int z = 1; z < level; z++)
            Set(x, y, z, CELL_SOLID);
    }
    // From the ground towards +x.
    void AddStairs(int x, int y, int levels)
    {
        for (int z = GROUND; z < GROUND + levels; z += 2, x++)
        {
            Raise(x, y, z);
            Set(x, y, z, CELL_STAIRS_PLUS_X);
        }
    }
    // In the edge of a roof that faces +x.
    void AddLadder(int x, int y, int levels)
    {
        for (int z = GROUND; z < GROUND + levels - 1; z++)
            Set(x, y, z, CELL_LADDER);
        Set(x, y, GROUND + levels - 1, CELL_LADDER_EXIT);
    }
    // Makes the floors walkable that can be reached from a letter.
    void Prepare(char entry)
    {
        const CellPoint& cell = letters.at(entry);
        MapCell& point = *map.grid.Edit(cell.x, cell.y, cell.z);
        point.deployment = 1;
        point.kind = 6;
        BuildStairLists(map.grid, map.stairs);
        CRouteFinder(map).PreCalculateRoute();
    }
    void PutUnit(int slot, const CellPoint& cell)
    {
        sprites[slot] = FloorCentre(cell);
        map.occupancy.Enter(cell.x, cell.y, 1, {.slot = static_cast<uint16_t>(slot), .height = 48});
    }

    ZoneMap map{*this};
    std::map<char, CellPoint> letters;
    std::map<int, WorldPoint> sprites;
};

// The code of something that the mission puts there, and the number of what works it.
inline void Mark(SmallMap& map, const CellPoint& cell, int code, int link = 0)
{
    MapCell& marked = *map.map.grid.Edit(cell.x, cell.y, cell.z);
    marked.object = 1;
    marked.kind = static_cast<uint8_t>(code);
    marked.link = static_cast<uint16_t>(link);
}
inline void AddPlate(SmallMap& map, const CellPoint& cell, int link, int tile)
{
    MapCell& plate = *map.map.grid.Edit(cell.x, cell.y, cell.z - 1);
    plate.type = CELL_SWITCH_UP;
    plate.tile = static_cast<uint16_t>(tile);
    plate.link = static_cast<uint16_t>(link);
}
