/*
 * Places the campaign's sites in a newly generated city and translates tile numbers into kinds of
 * level. PlaceCitySites draws everything from the city's seed: first the streets, retried until an
 * attempt succeeds, then a cell for each site in turn. FindSiteCell reads the tiles, the brood
 * grid and the sites placed so far, so the brood grid must be up to date before the call.
 */
#include "campaign/City.h"

#include "campaign/CampaignStart.h"

#include <algorithm>
#include <iterator>

namespace
{

struct TileRange
{
    int32_t first;
    int32_t last;
    bool Contains(int32_t tile) const { return tile >= first && tile <= last; }
};

struct ClassRow
{
    TileRange tiles;
    LevelType level;
};
// The first row that has the tile counts.
constexpr ClassRow TILE_CLASSES[] = {
    {{1, 4}, LEVEL_STEELWORKS},
    {{5, 8}, LEVEL_INDUSTRIAL},
    {{9, 12}, LEVEL_MIDTOWN_COMMERCIAL},
    {{13, 16}, LEVEL_MIDTOWN_RESIDENTIAL},
    {{210, 210}, LEVEL_MIDTOWN_RESIDENTIAL},
    {{243, 263}, LEVEL_MIDTOWN_RESIDENTIAL},
    {{17, 20}, LEVEL_SLUM_COMMERCIAL},
    {{217, 224}, LEVEL_SLUM_COMMERCIAL},
    {{21, 36}, LEVEL_SLUM_RESIDENTIAL},
    {{235, 242}, LEVEL_SLUM_RESIDENTIAL},
    {{264, 275}, LEVEL_SLUM_RESIDENTIAL},
    {{0, 0}, LEVEL_UPTOWN_RESIDENTIAL},
    {{37, 52}, LEVEL_UPTOWN_RESIDENTIAL},
    {{227, 230}, LEVEL_UPTOWN_RESIDENTIAL},
    {{173, 184}, LEVEL_UPTOWN_COMMERCIAL},
    {{211, 214}, LEVEL_UPTOWN_COMMERCIAL},
    {{109, 128}, LEVEL_DOCKS},
};

// Open ground, water, roads and the pieces that something else fills.
constexpr TileRange WITHOUT_SITES[] = {{0, 0}, {53, 172}, {175, 212}, {215, 243}};

constexpr int ACTIVE_SITES = 8; // at the start, the first ones

CityCell FindSiteCell(int earlierSites)
{
    // A site two cells away both across and down is at 8 and too close; three cells in one
    // direction give 9 and pass.
    constexpr int32_t CLOSEST = 9; // squared distance

    // Only sites placed in this run count; the later entries may still hold old cells.
    const std::span<const CitySite> earlier(g_lpCampaign->m_Sites.data(), earlierSites);
    for (;;)
    {
        CityCell cell;
        cell.x = GameRand() % CITY_WIDTH;
        cell.y = GameRand() % CITY_HEIGHT;
        const int32_t tile = g_lpCampaign->m_Tiles[cell];
        const auto hasTile = [tile](const TileRange& range) { return range.Contains(tile); };
        const auto isNear = [cell](const CitySite& site)
        { return SquaredDistance(site.Cell(), cell) < CLOSEST; };
        if (std::ranges::none_of(WITHOUT_SITES, hasTile) && g_lpCampaign->m_BroodGrid[cell] == BROOD_FREE &&
            std::ranges::none_of(earlier, isNear))
            return cell;
    }
}

} // namespace

void PlaceCitySites()
{
    const GameRandScope scope(g_nCitySeed);
    // The random sequence runs on after a failed attempt; starting it anew from the seed would
    // fail the same way each time.
    while (!GenerateCity())
        ;
    for (int i = 0; i < CCampaign::SITES; i++)
    {
        const CityCell cell = FindSiteCell(i);
        // The eight active sites reach up to the first SITE_FCP, at index 7.
        g_lpCampaign->m_Sites[i] = {cell.x, cell.y, SITE_KINDS[i], i < ACTIVE_SITES};
    }
    g_bCityMapOutdated = true;
}

LevelType CityTileClass(int32_t tile)
{
    const auto* row =
        std::ranges::find_if(TILE_CLASSES, [tile](const ClassRow& r) { return r.tiles.Contains(tile); });
    return row != std::end(TILE_CLASSES) ? row->level : LEVEL_SEWERS;
}
