#pragma once

#include "BlockModel.h"
#include "TilePainter.h"

#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

// Cuts buildings into cells and draws a tile for every cell that looks different from all before it. One
// mason serves all buildings that share a tile set.
class TileMason
{
public:
    // Tiles whose pixels differ by less count as one.
    static constexpr int LIKENESS = 9;
    explicit TileMason(int likeness = LIKENESS);

    static constexpr int MOST_TILES = 1024;

    void AddBuilding(int id, BlockModel model);
    // When there are more tiles than a set holds, those that look most alike become one. Answers how much two
    // of them differ at worst; above some 25 edges begin to break off.
    int FitTiles();

    // As the map builder reads it.
    std::vector<uint8_t> WriteLibrary() const;
    std::vector<Picture> Tiles() const;
    int CountTiles() const { return static_cast<int>(m_Tiles.size()); }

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
    // How much two tiles differ in the part where they do so most, or nothing above the limit. Lines
    // may count more than soft shades.
    std::optional<int> Compare(
        const PaintedTile& tile, const TileLook& look, size_t other, int limit, int lines = 1) const;
    uint16_t AddTile(PaintedTile painted);
    uint16_t FindTile(const std::vector<Shape>& nearby, int variant);
    // Gives a cell's tile a number of its own.
    uint16_t FixTile(const std::vector<Shape>& nearby, int number);
    // The final number of each tile: those that were fixed have theirs, the others fill the gaps.
    std::vector<uint16_t> NumberTiles() const;

    int m_nLikeness;
    std::vector<Record> m_Buildings;
    std::vector<MapCell> m_Cells;
    std::vector<uint16_t> m_CellTiles; // of each; there may be more for a while than a cell can name
    std::vector<PaintedTile> m_Tiles;
    std::vector<TileLook> m_Looks;
    std::map<std::string, uint16_t> m_Known;
    std::map<int, uint16_t> m_Fixed; // by the number that it must have
};
