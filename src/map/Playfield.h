#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "display/PixelView.h"
#include "map/BlockIndex.h"
#include "map/Geometry.h"
#include "map/LightPalette.h"
#include "map/TileStore.h"
#include "map/ZoneMap.h"

// How a zone darkens from its ground, and from the surface of its water, downwards.
struct ZoneShading
{
    using Factors = std::array<uint8_t, 3>; // red, green and blue from 0 to 15; 8 changes nothing

    int16_t shadeLevel = -1; // the zone's ground, -1 for no shading
    int16_t waterLevel = -1; // water everywhere at this level; rivers and pools are marked in the map
    bool shadeIsWater = false;
    // At the surface, and the lowest that the levels below reach.
    Factors shadeHigh{8, 8, 8};
    Factors shadeLow{8, 8, 8};
    Factors waterHigh{8, 8, 8};
    Factors waterLow{8, 8, 8};
};

constexpr int OBJECT_LIGHTS = 768; // one for each sprite slot

// The map of the current zone as the screen sees it: every cell drawn and lit in one large picture, over
// which the view scrolls. Entering a zone calls, in this order, LoadTiles, BuildBlockIndex,
// BuildRegionShading (or ReadLights for a zone seen before) and RenderPlayfield.
class CPlayfield
{
public:
    explicit CPlayfield(ZoneMap& map);

    bool LoadTiles(std::string_view path) { return tiles.Load(path); }
    void BuildBlockIndex();
    // Must run before items lie in the zone: cells mark water with the bit that later marks items, and the
    // marks are cleared here. Also enters the depth of water in the occupancy grid.
    void BuildRegionShading(const ZoneShading& shading);
    void RenderPlayfield();

    // Prepares the light of a map object in the given cell, with each colour 15 (lit) or 8. Returns the
    // number of strips that it reaches; below 1 the object has no light.
    int BuildObjectLight(int slot, const CellPoint& cell, int size, int red, int green, int blue);
    // Switches it and redraws what it reaches. False when the slot has no light.
    bool SetObjectLight(int slot, bool on);

    // The lights of a zone that the squad leaves, with those of its objects switched off.
    std::vector<uint8_t> WriteLights() const;
    // False, with a report, when the file is too short; what it lacks stays dark or unlit.
    bool ReadLights(std::span<const uint8_t> file, const ZoneShading& shading);

    // Forgets blocks, strips and object lights when a zone is left.
    void FreeBlockLists();

    // The cell that is seen at a pixel of the picture; none on its uppermost rows.
    std::optional<CellPoint> PickPlayfieldPixel(int x, int y) const;

    // 2560 x 2240 pixels.
    PixelView Picture() const { return {m_bitmap.get(), PLAYFIELD_WIDTH, PLAYFIELD_DEPTH, PLAYFIELD_PITCH}; }
    // 640 x 480 pixels in which one frame at a time is composed; transparent between two frames. Whole blocks
    // are drawn around a frame, so SCRATCH_SPARE_ROWS rows before and after it may be written too.
    uint16_t* Scratch() const { return m_scratch.get() + SCRATCH_SPARE_ROWS * SCRATCH_WIDTH; }
    PixelView ScratchView() const { return {Scratch(), SCRATCH_WIDTH, SCRATCH_DEPTH, SCRATCH_PITCH}; }
    static constexpr int SCRATCH_SPARE_ROWS = 64;

    ZoneMap& map;
    TileStore tiles;
    BlockIndex blocks;
    LightPalette lights;
    std::array<uint16_t, MAP_LEVELS> levelLights{}; // what lights a frame at each level where no strip does
    bool hasWaterLevels = false;

    // Goes up whenever the picture is drawn anew: what had been left on it is gone.
    uint32_t redraws = 0;
    // Set for each block that was drawn anew alone; whoever leaves things on the picture clears them.
    std::vector<uint8_t> redrawnBlocks = std::vector<uint8_t>(BLOCK_COLUMNS * BLOCK_ROWS);

private:
    struct ObjectLightRecord
    {
        uint32_t strip = 0; // among all strips
        uint16_t lightOn = 0;
        uint16_t lightOff = 0;
    };

    void DrawBlock(int column, int row, bool secondLights);

    ArenaArray<uint16_t> m_bitmap;
    ArenaArray<uint16_t> m_scratch;
    std::array<std::vector<ObjectLightRecord>, OBJECT_LIGHTS> m_objectLights;
};

// Null between locations. The location sets it.
extern CPlayfield* g_lpPlayfield;
