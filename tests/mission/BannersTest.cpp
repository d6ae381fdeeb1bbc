/*
 * Plays banners and map markers forward by hand and checks what shows at chosen moments. The first
 * test feeds a CMessageBanners of its own; the second puts markers on a small started map and
 * moves the mission clock itself, so that UpdateMapMarkers acts at known times.
 */
#include "campaign/GameState.h"
#include "mission/location/Location.h"
#include "mission/location/MessageBanners.h"
#include "support/SquadHost.h"

TEST(BannersTest, TakeTurnsAndBlink)
{
    CMessageBanners banners;
    // Looks before it updates and returns without updating, so the next call starts from the
    // banner just found. The kinds below are therefore checked as one unbroken sequence.
    const auto runUntil = [&](int kind)
    {
        for (int turn = 0; turn < 200; turn++, banners.Update())
            if (banners.GetShownKind() == kind)
                return true;
        return false;
    };
    banners.Add(4, BANNER_EXIT_NOW, 40, 0);
    banners.Add(0, 11, 40, 0);
    banners.Show(0);
    EXPECT_EQ(banners.GetShownKind(), BANNER_NONE);

    banners.Reset();
    banners.Add(0, BANNER_OBJECTIVE_COMPLETE, 40, 1);
    banners.Add(2, BANNER_RETURN_TO_VEHICLE, 40, CMessageBanners::FOR_EVER);
    banners.Show(0);
    for (const int kind : {BANNER_OBJECTIVE_COMPLETE, BANNER_NONE, BANNER_RETURN_TO_VEHICLE,
             BANNER_OBJECTIVE_COMPLETE, BANNER_RETURN_TO_VEHICLE})
        EXPECT_TRUE(runUntil(kind)) << kind;
    EXPECT_FALSE(runUntil(BANNER_OBJECTIVE_COMPLETE)) << "shown twice";
    EXPECT_TRUE(runUntil(BANNER_RETURN_TO_VEHICLE));
}

class MapMarkersTest : public SquadHost
{
};

TEST_F(MapMarkersTest, CachesFillAgainInTeamGames)
{
    for (const int mission : {0, 68})
    {
        StartOnMap({"E.....", "......", "......"});
        m_pGame->m_nMission = mission;
        MapGrid& grid = m_pLocation->m_pZoneMap->grid;
        const CellPoint cache{At(4, 1).x, At(4, 1).y, At(4, 1).z - 1};
        const CellPoint changed{cache.x + 1, cache.y, cache.z};
        for (const CellPoint& cell : {cache, changed})
            m_pLocation->AddMapMarker(cell);
        grid.SetCellType(changed.x, changed.y, changed.z, CELL_SWITCH_UP);
        // After 59 nothing may change; at 60 the cache comes back, but only in mission 68. The
        // neighbour has a marker too, yet its cell has become a switch and stays one.
        m_pLocation->m_nMissionClock += 59;
        m_pLocation->UpdateMapMarkers();
        EXPECT_EQ(grid.GetCellType(cache.x, cache.y, cache.z), CELL_SOLID);
        m_pLocation->m_nMissionClock++;
        m_pLocation->UpdateMapMarkers();
        EXPECT_EQ(grid.GetCellType(cache.x, cache.y, cache.z), mission == 68 ? CELL_CACHE : CELL_SOLID);
        EXPECT_EQ(grid.GetCellType(changed.x, changed.y, changed.z), CELL_SWITCH_UP);
    }
}
