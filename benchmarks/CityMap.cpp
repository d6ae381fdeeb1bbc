/*
 * Compares the drawing of CityPicture with a loop that looks up tile and texel for each pixel.
 * Both start from Streets, which sets up the tables and places the sites of a campaign before it
 * hands out the tiles; this happens outside the timed loops.
 */
#include <benchmark/benchmark.h>

#include <algorithm>

#include "SampleCity.h"
#include "campaign/CampaignStart.h"
#include "campaign/City.h"
#include "display/PixelFormat.h"
#include "display/blit/BlitterTable.h"
#include "strategic/CityPicture.h"
#include "strategic/CityView.h"
#include "strategic/HqGraphics.h"

// The picture of the whole city, drawn anew whenever something has grown or fallen. The other way asks for
// each pixel which tile it belongs to.

static const CityGrid<int32_t>& Streets()
{
    static CCampaign campaign;
    SharedCity(); // has the files
    // Skips the set-up on later calls as long as the global campaign is still this one.
    if (!g_lpCampaign || g_lpCampaign != &campaign)
    {
        g_nGammaLevel = 10;
        ReadPixelFormat();
        BuildGammaTable();
        BuildColourTables();
        FillBlitterTable();
        g_lpCampaign = &campaign;
        g_nCitySeed = 5;
        PlaceCitySites();
    }
    return campaign.m_Tiles;
}

static void DrawCity(benchmark::State& state)
{
    Streets();
    const HqGraphics graphics(0);
    CityPicture picture;
    for (auto _ : state)
        picture.DrawCityMap(graphics, 0);
}

static void DrawPixelByPixel(benchmark::State& state)
{
    const CityGrid<int32_t>& tiles = Streets();
    const HqGraphics graphics(0);
    std::vector<uint16_t> picture(size_t{CITY_PICTURE_WIDTH} * CITY_PICTURE_HEIGHT);
    std::vector<const SpriteFrame*> pictures;
    // Tile pictures are fetched beforehand, so the timed loop just indexes them; tile numbers have
    // to stay below 276.
    for (int tile = 0; tile < 276; tile++)
        pictures.push_back(graphics.CityTile(tile));
    const Rgb ground{35, 8, 8};
    for (auto _ : state)
    {
        for (int y = 0; y < CITY_PICTURE_HEIGHT; y++)
            for (int x = 0; x < CITY_PICTURE_WIDTH; x++)
            {
                const SpriteFrame* const tile = pictures[tiles[{x / CITY_CELL, y / CITY_CELL}]];
                // Texels lie row by row: the pixel three to the right and two down in its cell is
                // texel 2 * CITY_CELL + 3.
                const int offset = y % CITY_CELL * CITY_CELL + x % CITY_CELL;
                const Rgb colour = tile ? PixelToRgb16(tile->Pixels()[offset]) : Rgb();
                // No channel gets darker than the ground, which also shows where a tile has no
                // picture.
                picture[size_t{CITY_PICTURE_WIDTH} * y + x] = RgbToPixel16(std::max(colour.red, ground.red),
                    std::max(colour.green, ground.green), std::max(colour.blue, ground.blue));
            }
        benchmark::DoNotOptimize(picture.data());
    }
}

BENCHMARK(DrawCity)->Name("Picture of the whole city/ours");
BENCHMARK(DrawPixelByPixel)->Name("Picture of the whole city/textbook");
