/*
 * Checks the city that grows from a seed, the mirroring of its tiles and the level type each tile
 * stands for. Build resets the shared campaign and makes one city, and the first test does this
 * for 200 seeds and looks at tiles and sites each time. Building must depend on the city seed
 * alone and leave the shared random generator as it was.
 */
#include "campaign/City.h"

#include "campaign/CampaignStart.h"
#include "support/CampaignHost.h"

#include <algorithm>

namespace
{

class CityTest : public CampaignHost
{
protected:
    // The seed has to be set before PlaceCitySites, which takes no argument, and the reset keeps
    // the previous city from showing through.
    void Build(uint32_t seed)
    {
        m_Campaign = {};
        g_nCitySeed = seed;
        PlaceCitySites();
    }
};

TEST_F(CityTest, EverySeedMakesACityToFightFor)
{
    SeedGameRand(5);
    for (uint32_t seed = 0; seed < 200; seed++)
    {
        SCOPED_TRACE(seed);
        Build(seed * 7919);
        // The grid of the brood lies behind that of the tiles: a city that is too wide runs into it.
        ASSERT_EQ(m_Campaign.m_BroodGrid, CityGrid<int32_t>());
        for (const int32_t tile : m_Campaign.m_Tiles.m_Cells)
            ASSERT_TRUE(tile >= 0 && tile <= 275);
        for (const CitySite& site : m_Campaign.m_Sites)
        {
            ASSERT_TRUE(IsInCity(site.Cell()));
            ASSERT_NE(CityTileClass(site.Cell()), LEVEL_SEWERS);
            // Nine is the square of three cells, the least distance between two sites.
            for (const CitySite& other : m_Campaign.m_Sites)
                ASSERT_TRUE(&other == &site || SquaredDistance(site.Cell(), other.Cell()) >= 9);
        }
        const std::span<const int32_t> tiles(m_Campaign.m_Tiles.m_Cells);
        ASSERT_GT(std::ranges::count_if(tiles, [](int32_t tile) { return tile >= 1 && tile <= 24; }), 100);
    }
    EXPECT_EQ(GetGameRandState(), 5u);

    const CCampaign last = m_Campaign;
    // Moving the shared generator on must not change the city. Building from g_nCitySeed again
    // also relies on the seed having stayed as it was set.
    GameRand();
    Build(g_nCitySeed);
    EXPECT_EQ(m_Campaign, last);
}

TEST_F(CityTest, MirroringTurnsDirectedTiles)
{
    // In a city of 48 by 32 cells, {0, 0} lands on {47, 0} or {0, 31}. A second flip need not undo
    // the first: 229 turns into 230, but 230 into 227.
    const struct
    {
        void (*flip)();
        CityCell to;
        int32_t tile;
        int32_t mirrored;
    } cases[] = {
        {FlipCityX, {47, 0}, 17, 17},
        {FlipCityX, {47, 0}, 58, 53},
        {FlipCityX, {47, 0}, 78, 66},
        {FlipCityX, {47, 0}, 85, 97},
        {FlipCityX, {47, 0}, 229, 230},
        {FlipCityX, {47, 0}, 230, 227},
        {FlipCityX, {47, 0}, 203, 209},
        {FlipCityY, {0, 31}, 203, 205},
        {FlipCityY, {0, 31}, 114, 126},
        {FlipCityY, {0, 31}, 195, 191},
        {FlipCityY, {0, 31}, 191, 191},
        {FlipCityY, {0, 31}, 187, 199},
    };
    for (const auto& [flip, to, tile, mirrored] : cases)
    {
        m_Campaign.m_Tiles.Fill(0);
        m_Campaign.m_Tiles[{0, 0}] = tile;
        flip();
        EXPECT_EQ((m_Campaign.m_Tiles[to]), mirrored) << tile;
        EXPECT_EQ((m_Campaign.m_Tiles[{0, 0}]), 0);
    }
}

TEST_F(CityTest, TilesTellWhatTheirMissionsLookLike)
{
    const std::pair<int32_t, LevelType> cases[] = {{0, LEVEL_UPTOWN_RESIDENTIAL}, {4, LEVEL_STEELWORKS},
        {5, LEVEL_INDUSTRIAL}, {12, LEVEL_MIDTOWN_COMMERCIAL}, {210, LEVEL_MIDTOWN_RESIDENTIAL},
        {243, LEVEL_MIDTOWN_RESIDENTIAL}, {242, LEVEL_SLUM_RESIDENTIAL}, {224, LEVEL_SLUM_COMMERCIAL},
        {225, LEVEL_SEWERS}, {53, LEVEL_SEWERS}, {128, LEVEL_DOCKS}, {129, LEVEL_SEWERS},
        {214, LEVEL_UPTOWN_COMMERCIAL}, {275, LEVEL_SLUM_RESIDENTIAL}};
    for (const auto& [tile, level] : cases)
        EXPECT_EQ(CityTileClass(tile), level) << tile;
}

} // namespace
