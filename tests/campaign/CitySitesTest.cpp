/*
 * Checks the rules that depend on places in the city: travel distances, highlights, moving sites,
 * placing hives and scrolling to lairs. The fixture makes every cell a slum tile, so that streets
 * are everywhere and a test limits the room itself by refilling the tiles. The functions work on
 * the shared campaign, so sites, brood cells and attacks must be set before the call that reads
 * them.
 */
#include "campaign/CitySites.h"

#include "support/CampaignHost.h"

#include <algorithm>
#include <set>

namespace
{

constexpr int32_t SLUM = 17;

class CitySitesTest : public CampaignHost
{
protected:
    CitySitesTest() { m_Campaign.m_Tiles.Fill(SLUM); }

    // Collects the marked cells in a fixed order, so that two results can be compared directly.
    std::vector<CityCell> Highlights() const
    {
        std::vector<CityCell> cells;
        for (int x = 0; x < CITY_WIDTH; x++)
            for (int y = 0; y < CITY_HEIGHT; y++)
                if (m_Campaign.m_Highlights[{x, y}])
                    cells.push_back({x, y});
        return cells;
    }
};

TEST_F(CitySitesTest, TravelDistancesAreThoseOfTheCheapestWays)
{
    ComputeTravelDistances();
    EXPECT_EQ((m_Campaign.m_TravelDistances[{13, 12}]), NEVER);

    m_Campaign.m_Sites[7] = {40, 30, SITE_FCP, 1};
    m_Campaign.m_Sites[8] = {10, 10, SITE_FCP, 1};
    m_Campaign.m_Sites[9] = {20, 10, SITE_FCP, 0};
    ComputeTravelDistances();
    // The cell is three columns and two rows from {10, 10}. Diagonal steps cost no more than
    // straight ones, so three steps of cost 1 are enough.
    EXPECT_EQ((m_Campaign.m_TravelDistances[{13, 12}]), 3);

    // Two rows of brood cells from border to border.
    for (int x = 0; x < CITY_WIDTH; x++)
        m_Campaign.m_BroodGrid[{x, 13}] = m_Campaign.m_BroodGrid[{x, 14}] = BROOD_HELD;
    m_Campaign.m_BroodGrid[{10, 12}] = CLEARED_FIRST;
    ComputeTravelDistances();
    // Seven steps down from {10, 10}: five cost 1 each and the two held rows 2048 together. The
    // cleared cell at {10, 12} adds nothing to the cheapest way.
    EXPECT_EQ((m_Campaign.m_TravelDistances[{10, 17}]), 2053);

    // On any map no cell may be reached cheaper through one of its neighbours.
    for (int32_t& state : m_Campaign.m_BroodGrid.m_Cells)
        state = GameRand() % 3 == 0 ? BROOD_FREE : LAIR_NEW;
    ComputeTravelDistances();
    for (int x = 0; x < CITY_WIDTH; x++)
        for (int y = 0; y < CITY_HEIGHT; y++)
        {
            int32_t cheapest = NEVER;
            for (int nextX = std::max(x - 1, 0); nextX <= std::min(x + 1, CITY_WIDTH - 1); nextX++)
                for (int nextY = std::max(y - 1, 0); nextY <= std::min(y + 1, CITY_HEIGHT - 1); nextY++)
                    if (nextX != x || nextY != y)
                        cheapest = std::min(cheapest, m_Campaign.m_TravelDistances[{nextX, nextY}]);
            // A distance includes the cost of entering the cell itself, so it must equal that of
            // the cheapest neighbour plus this step. Only {10, 10} is a start with distance 0,
            // although slot 7 holds an active post too.
            const int32_t expected = x == 10 && y == 10 ? 0 : cheapest + CityStepCost({x, y});
            ASSERT_EQ((m_Campaign.m_TravelDistances[{x, y}]), expected) << x << ' ' << y;
        }
}

TEST_F(CitySitesTest, HighlightsStayAroundTheirCell)
{
    size_t most = 0;
    for (const CityCell cell : {CityCell{0, 0}, {47, 31}, {47, 0}, {0, 31}, {20, 20}})
        for (uint32_t seed = 0; seed < 50; seed++)
        {
            m_Campaign.m_nCampaignSeed = seed;
            m_Campaign.m_Highlights.Fill(0);
            MarkHighlights(cell);
            const std::vector<CityCell> marked = Highlights();
            // A squared distance of 2 admits the cell and its eight neighbours, the diagonal ones
            // included.
            for (const CityCell other : marked)
                EXPECT_LE(SquaredDistance(cell, other), 2);
            most = std::max(most, marked.size());
            // The highlights are not cleared in between, so a second call that chose other cells
            // would lengthen the list.
            MarkHighlights(cell);
            EXPECT_EQ(Highlights(), marked);
        }
    EXPECT_GT(most, 5u);
}

TEST_F(CitySitesTest, SitesMoveToFreeStreetsFarFromOthers)
{
    // This is a reference into the campaign's table, and RelocateSite changes the site in place.
    CitySite& site = m_Campaign.m_Sites[9] = {5, 5, SITE_FCP, 0};
    m_Campaign.m_Sites[0] = {20, 20, SITE_HQ, 1};
    EXPECT_TRUE(RelocateSite(site));
    // Sixteen is the square of four cells, demanded from the old place as well as from the other
    // site.
    EXPECT_GE(SquaredDistance(site.Cell(), {5, 5}), 16);
    EXPECT_GE(SquaredDistance(site.Cell(), {20, 20}), 16);
    const CityCell first = site.Cell();
    EXPECT_TRUE(RelocateSite(site));
    EXPECT_NE(site.Cell(), first);

    const CityCell besieged = site.Cell();
    // An attack two rows away holds the site where it is. It is removed again below, so that the
    // next refusal is due to the tiles alone.
    m_Campaign.m_Attacks = {{.m_nX = besieged.x, .m_nY = besieged.y - 2}};
    EXPECT_FALSE(RelocateSite(site));
    m_Campaign.m_Attacks.clear();
    m_Campaign.m_Tiles.Fill(0);
    EXPECT_FALSE(RelocateSite(site));
    EXPECT_EQ(site.Cell(), besieged);
}

TEST_F(CitySitesTest, HivesFindLairsOfTheirOwnWhileThereIsRoom)
{
    m_Campaign.m_Sites[0] = {20, 20, SITE_HQ, 1};
    m_Campaign.m_Sites[3] = {22, 20, SITE_LAB, 1};
    m_Campaign.m_Sites[6] = {20, 22, SITE_UPLINK, 1};
    m_Campaign.m_Sites[7] = {22, 22, SITE_FCP, 1};
    m_Campaign.m_BroodGrid[{4, 4}] = LAIR_MATURE;
    PlaceStageSixObjectives(0);
    std::set<std::pair<int, int>> cells;
    for (const HiveObjective& hive : m_Campaign.m_Hives)
    {
        EXPECT_EQ(hive.m_nActive, 1);
        EXPECT_EQ(m_Campaign.m_BroodGrid[hive.Cell()] >= LAIR_NEW, true);
        cells.emplace(hive.m_nX, hive.m_nY);
    }
    // One lair was there beforehand, so the other hives need new ones, and no two hives may share
    // a cell.
    EXPECT_EQ(cells.size(), 8u);
    MeetObjectiveAt(m_Campaign.m_Hives[2].Cell(), 1);
    MeetObjectiveAt({0, 0}, 1);
    EXPECT_EQ(CountMetObjectives(), 1);

    // Streets for three lairs only.
    m_Campaign.m_Tiles.Fill(0);
    // Lairs and hives of the first part have to go, or they would be counted with the new ones.
    m_Campaign.m_BroodGrid.Fill(BROOD_FREE);
    m_Campaign.m_Hives = {};
    for (const CityCell cell : {CityCell{1, 1}, {46, 31}, {4, 28}})
        m_Campaign.m_Tiles[cell] = SLUM;
    PlaceStageSixObjectives(0);
    EXPECT_EQ(std::ranges::count(m_Campaign.m_Hives, 1, &HiveObjective::m_nActive), 3);
}

TEST_F(CitySitesTest, TheMapScrollsToGrownLairs)
{
    m_Campaign.m_BroodGrid[{2, 2}] = LAIR_NEW;
    m_Campaign.m_BroodGrid[{10, 5}] = LAIR_GROWN;
    m_Campaign.m_BroodGrid[{10, 9}] = LAIR_MATURE;
    // The new lair at {2, 2} does not count as grown.
    EXPECT_EQ(CountGrownLairs(), 2);
    ScrollToGrownLair(1);
    ScrollToGrownLair(3);
    EXPECT_EQ(m_Campaign.m_nScrollX, 88);
    EXPECT_EQ(m_Campaign.m_nScrollY, -24);
}

} // namespace
