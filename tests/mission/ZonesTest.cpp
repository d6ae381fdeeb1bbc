#include "map/ZoneMap.h"
#include "platform/Files.h"
#include "support/MissionHost.h"

class ZonesTest : public MissionHost
{
protected:
    ZonesTest() : MissionHost(false) {}
};

TEST_F(ZonesTest, FindsAZoneAsItWasLeft)
{
    StartOnZones({{"......", ".E..a.", "......"}, {"####", "#E.#", "####"}});
    MapGrid& grid = m_pLocation->m_pZoneMap->grid;
    const CellPoint changed{SmallMap::LEFT + 4, SmallMap::TOP + 1, SmallMap::GROUND + 9};
    grid.SetCellType(changed.x, changed.y, changed.z, CELL_GLASS);
    Run(30);
    const auto bytes = [&grid]
    {
        const auto cells = std::as_bytes(grid.Cells());
        return std::vector(cells.begin(), cells.end());
    };
    const std::vector<std::byte> left = bytes();

    ASSERT_TRUE(m_pLocation->SaveZone());
    ASSERT_TRUE(m_pLocation->LoadZone(0, 6));
    EXPECT_EQ(m_pLevel->m_nZone, 1);
    EXPECT_EQ(m_pLocation->m_nMissionClock, 0);
    EXPECT_EQ(grid.GetCellType(SmallMap::LEFT, SmallMap::TOP, SmallMap::GROUND), CELL_SOLID);
    Run(30);

    ASSERT_TRUE(m_pLocation->SaveZone());
    ASSERT_TRUE(m_pLocation->LoadZone(0, 6));
    EXPECT_EQ(m_pLevel->m_nZone, 0);
    EXPECT_TRUE(bytes() == left);
    Run(30);
}

TEST_F(ZonesTest, DoesNotEnterWhatIsNotThere)
{
    StartOnZones({{".E."}, {".E."}});
    ASSERT_TRUE(m_pLocation->SaveZone());
    EXPECT_FALSE(m_pLocation->LoadZone(1, 6));
    EXPECT_FALSE(m_pLocation->LoadZone(99, 6));
    Platform::DeleteFile(ZoneFilePath(1));
    EXPECT_FALSE(m_pLocation->LoadZone(0, 6));
}
