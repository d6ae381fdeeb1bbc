#pragma once

#include "BlockModel.h"
#include "TilePainter.h"

#include <array>
#include <map>
#include <string>
#include <vector>

// Cuts buildings into cells and draws a tile for every cell that looks different from all before it. One
// mason serves all buildings that share a tile set.
class TileMason
{
public:
    TileMason();

    void AddBuilding(int id, const BlockModel& model);

    // As the map builder reads it.
    std::vector<uint8_t> WriteLibrary() const;
    std::vector<Picture> Tiles() const;

private:
    struct Record
    {
        int id = 0;
        std::vector<uint32_t> first, lowest, highest; // of each column
    };

    // Enough to tell most tiles apart at once.
    struct TileLook
    {
        std::array<int, 12> light{}; // of each part
    };

    static TileLook Summarise(const Picture& tile);
    uint16_t AddTile(PaintedTile painted);
    uint16_t FindTile(const std::vector<Shape>& nearby, int variant);

    std::vector<Record> m_Buildings;
    std::vector<MapCell> m_Cells;
    std::vector<PaintedTile> m_Tiles;
    std::vector<TileLook> m_Looks;
    std::map<std::string, uint16_t> m_Known;
};
