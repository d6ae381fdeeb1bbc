/*
 * Checks the loading of levels from the sample data. City levels must load, offer enough usable
 * places in their zone file and come out the same when loaded again with the stored seed. Two
 * level types without maps must be refused, and the item list of one level must hold the expected
 * things. The database is built after the data has been mounted, and the level code works on the
 * fixture's game state.
 */
#include "mission/level/Level.h"
#include "campaign/CharacterDatabase.h"
#include "services/GameFlags.h"
#include "services/Random.h"
#include "support/DisplayFixture.h"
#include "support/NoUnits.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <memory>

class LevelLoading : public DisplayFixture
{
protected:
    LevelLoading()
    {
        MountSampleData();
        m_Database = std::make_unique<CCharacterDatabase>();
    }

    CGameState m_Game;
    std::unique_ptr<CCharacterDatabase> m_Database; // reads the data
    CLevel m_Level;
    NoUnits m_Host;
};

TEST_F(LevelLoading, TheStreetsOfTheCityWaitInTheirFiles)
{
    for (const int mission : {0, 27})
        for (const int levelType : {5, 7, 8})
        {
            m_Game.m_nMission = mission;
            SeedGameRand(levelType);
            ASSERT_TRUE(m_Level.LoadLevel(levelType)) << levelType;
            EXPECT_EQ(m_Display.GetWidth(), 800) << "the loading screen";

            ZoneMap map(m_Host);
            std::vector<ObjectivePoint> points;
            ASSERT_TRUE(ReadZoneFile(0, map, points));
            // Works on the grid, which the zone file has to fill first.
            map.deployment.Collect(map.grid);
            EXPECT_TRUE(std::ranges::any_of(map.deployment.points, [&map](const DeploymentPoint& point)
                { return point.kind == 6 && map.grid.IsCellFlagged(point.x, point.y, point.level - 1); }))
                << levelType;
            // Points on cells where nobody can walk do not count towards the six.
            const auto places = std::ranges::count_if(points, [&map](const ObjectivePoint& point)
                { return map.grid.IsCellWalkable(point.cell.x, point.cell.y, point.cell.z); });
            EXPECT_GE(places, 6) << levelType;

            // The same seed makes the same level: saved games count on it.
            const uint32_t seed = m_Level.m_nLevelSeed;
            // Taken after the zone was read. The second run loads the level alone, so equality
            // also shows that reading a zone draws no random numbers.
            const uint32_t after = GetGameRandState();
            // Marks left by the first load must not steer the choice of the second.
            std::ranges::fill(m_Game.UsedMaps(levelType), 0);
            SeedGameRand(seed);
            m_Level.LoadLevel(levelType);
            EXPECT_EQ(GetGameRandState(), after);
        }
}

TEST_F(LevelLoading, APlaceWithoutMapsIsNotEntered)
{
    m_Game.m_szMapFile = "nowhere.map"; // which a lobby has named
    EXPECT_FALSE(m_Level.LoadLevel(24));
    EXPECT_FALSE(m_Level.LoadLevel(28));
}

TEST_F(LevelLoading, TheSubmarineBaseHoldsItsOwnThings)
{
    CLevel::SetUpLevelItems(0);
    // The pair of -1 closes the list, and everything before it is an item.
    const auto end = std::ranges::find(m_Game.m_LevelItems, std::array<int32_t, 2>{-1, -1});
    EXPECT_EQ(end - m_Game.m_LevelItems.begin(), 60);
    for (auto item = m_Game.m_LevelItems.begin(); item != end; item++)
    {
        // 11 and 26 are looked up among the weapons, the other numbers among the equipment. The
        // stored class must agree with the record found there.
        const auto [itemClass, id] = *item;
        const bool isWeapon = id == 11 || id == 26;
        EXPECT_TRUE(isWeapon || id == 38 || id == 56 || id == 57) << id;
        EXPECT_EQ(itemClass,
            isWeapon ? m_Database->GetWeaponById(id)->m_nClass : m_Database->GetEquipmentById(id)->m_nClass);
    }

    // This is a copy, so it shows whether the call with 9 changed anything.
    const auto items = m_Game.m_LevelItems;
    CLevel::SetUpLevelItems(9);
    EXPECT_EQ(m_Game.m_LevelItems, items);
}
