/*
 * Checks that the pictures of neighbouring map tiles fit together where water meets land. The
 * fixture draws all tiles once, and the test then lays out many cities and compares the touching
 * pixel rows and columns of neighbouring cells. Water is told by colour alone, so a change of the
 * tiles' palette can upset the counts.
 */
#include "MapTile.h"
#include "campaign/CampaignStart.h"
#include "campaign/City.h"
#include "support/CampaignHost.h"

namespace
{

class CityMap : public CampaignHost
{
protected:
    CityMap()
    {
        for (const Canvas& canvas : DrawMapTiles())
            m_Tiles.push_back(canvas.ToPicture());
    }
    bool IsWater(CityCell cell, int x, int y) const
    {
        const uint16_t pixel = m_Tiles[m_Campaign.m_Tiles[cell]].Get(x, y);
        // Blue is the low five bits and red the top five. With red at 5, blue must be above 12 to
        // count as water.
        return (pixel & 31) > 2 * (pixel >> 11) + 2;
    }

    std::vector<Picture> m_Tiles;
};

TEST_F(CityMap, ShoresJoinFromTileToTile)
{
    constexpr int CITIES = 50; // enough to see all of them mirrored
    constexpr int ROUNDED = 3; // pixels that a smooth shore may be off
    int shores = 0;
    int broken = 0;
    for (int seed = 0; seed < CITIES; seed++)
    {
        g_nCitySeed = seed;
        PlaceCitySites();
        for (int x = 0; x + 1 < CITY_WIDTH; x++)
            for (int y = 0; y + 1 < CITY_HEIGHT; y++)
            {
                int acrossWater = 0, across = 0, down = 0;
                for (int i = 0; i < MAP_TILE; i++)
                {
                    const bool east = IsWater({x, y}, MAP_TILE - 1, i);
                    acrossWater += east;
                    // Counts the pixels along the shared edge where one side is water and the
                    // other is not.
                    across += east != IsWater({x + 1, y}, 0, i);
                    down += IsWater({x, y}, i, MAP_TILE - 1) != IsWater({x, y + 1}, i, 0);
                }
                // A shore is an edge that is water in part. Counting them proves that the cities
                // have shores to compare, as an empty map would have no broken edges either.
                shores += acrossWater > 0 && acrossWater < MAP_TILE;
                broken += (across > ROUNDED) + (down > ROUNDED);
            }
    }
    EXPECT_GT(shores, CITIES * 30);
    // The highway may cut a bend of the river off.
    EXPECT_LT(broken, CITIES / 2);
}

} // namespace
