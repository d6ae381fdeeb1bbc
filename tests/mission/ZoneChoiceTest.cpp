/*
 * Lets the level choose its zones for a level type and compares the result, mostly as one line of
 * text per zone. The choice depends on the random generator and on the game state, so a test first
 * seeds the draw or sets the mission, the clock or the marks of used maps. Those marks live in
 * m_Game and carry over from one Choose to the next within a test, which the tests on repeated
 * choices rely on. The last test adds a settings file and checks light and surroundings.
 */
#include "mission/level/Level.h"

#include "IniWriter.h"
#include "services/GameFlags.h"
#include "services/Random.h"
#include "support/HeadlessPlatform.h"

#include <gmock/gmock.h>

#include <set>

namespace
{

class ZoneChoice : public HeadlessPlatform
{
protected:
    // The debug choice is global and outlives the fixture; left set, it would steer the tests that
    // follow.
    ~ZoneChoice() override { g_DebugChoice = {}; }

    // Each zone with its variant, its map and where its exits lead.
    std::string Choose(int levelType)
    {
        if (!m_Level.ChooseZones(levelType, GAME_SINGLE))
            return "";
        std::string text;
        for (const ZoneRecord& zone : m_Level.m_Zones)
        {
            // "0 SouthIce.map 1:19" reads as variant 0, the map, and an exit with code 19 to zone
            // 1. The first negative link ends the list of exits.
            text += std::to_string(zone.variant) + ' ' + zone.mapName;
            for (int exit = 0; exit < ZONE_LINKS && zone.links[exit] >= 0; exit++)
                text += ' ' + std::to_string(zone.links[exit]) + ':' + std::to_string(zone.exitCodes[exit]);
            text += '\n';
        }
        return text;
    }
    // The next draw has this rest when divided by the number.
    static void SeedWithRest(int rest, int number)
    {
        // Tries seeds from 1 upwards and only peeks, so the matching draw is still there for the
        // level to take. The rest must lie between 0 and number - 1, or the search finds no end.
        uint32_t seed = 0;
        do
            SeedGameRand(++seed);
        while (PeekGameRand() % number != rest);
    }

    CGameState m_Game;
    CLevel m_Level;
};

TEST_F(ZoneChoice, OneDrawTurnsTheWholeSubmarineBase)
{
    // Both sides of a passage carry the same code: 19 leads from zone 0 to 1 and from 1 back to 0.
    SeedWithRest(1, 2);
    EXPECT_EQ(Choose(1), "0 SouthIce.map 1:19\n0 OutposttwoNS.map 0:19 2:20\n0 NorthDoors.map 1:20\n");
    SeedWithRest(0, 2);
    EXPECT_EQ(Choose(1), "0 EastIce.map 1:19\n0 OutposttwoEW.map 0:19 2:20\n0 WestDoors.map 1:20\n");
}

TEST_F(ZoneChoice, TheTempleHasItsOldManInside)
{
    SeedWithRest(0, 2);
    const std::string text = Choose(14);
    EXPECT_THAT(text, testing::StartsWith("0 oriental1a.map 1:19 3:21\n0 oriental2.map 0:19 2:20\n"));
    EXPECT_THAT(text, testing::EndsWith(" 1:20\n1 oldman.map 0:21\n"));
    EXPECT_EQ(m_Level.m_Zones[3].cdTrack, 7);
    EXPECT_EQ(m_Level.m_DataFolders[1], "data/levels/oriental internal/");
}

TEST_F(ZoneChoice, TheForestsBeforeAndBehindTheCityBelongTogether)
{
    // Rest 2 selects number 3 for the first forest and for the one behind the city; the zones
    // between them are left open here.
    SeedWithRest(2, 4);
    const std::string text = Choose(17);
    EXPECT_THAT(text, testing::StartsWith("0 Maya3.map 1:19 2:20 3:21 4:22\n"));
    EXPECT_THAT(text, testing::HasSubstr("\n0 Mayaend3.map 1:19 2:20 3:21 4:22\n1 ballzlevel1.map 1:27\n"));
    EXPECT_EQ(m_Level.m_Zones[6].monsterGroup, -1);
}

TEST_F(ZoneChoice, NoHiveComesTwiceUntilAllWerePlayed)
{
    std::set<int> hives;
    for (int i = 0; i < 3; i++)
    {
        EXPECT_THAT(Choose(20), testing::HasSubstr("tetriarch"));
        hives.insert(m_Level.m_nHive);
    }
    EXPECT_EQ(hives.size(), 3u);
    EXPECT_EQ(std::ranges::count(m_Level.m_Zones, true, &ZoneRecord::hasTetrarch), 1);

    // All three hives are marked by now, so the fourth choice has to clear the marks and set just
    // its own.
    EXPECT_NE(Choose(20), "");
    EXPECT_EQ(std::ranges::count(m_Game.m_UsedHives[0], 1), 1);
}

TEST_F(ZoneChoice, AnExhaustedPoolOfMapsStartsAnew)
{
    const std::span<int32_t> played = m_Game.UsedMaps(7);
    ASSERT_EQ(played.size(), 30u);
    // The first two maps stay free. The 28 marks set here and the chosen map make 29; the next
    // choice clears the list and leaves one.
    std::ranges::fill(played.subspan(2), 1);
    EXPECT_THAT(Choose(7), testing::AnyOf("0 midres1.map\n", "0 midres2.map\n"));
    EXPECT_EQ(std::ranges::count(played, 1), 29);
    Choose(7);
    EXPECT_EQ(std::ranges::count(played, 1), 1);
}

TEST_F(ZoneChoice, MissionsAndTestersAskForMaps)
{
    m_Game.m_nLevelArgument = 2;
    EXPECT_EQ(Choose(2), "0 milhq2.map\n");
    m_Game.m_nMission = 27;
    EXPECT_THAT(Choose(5), testing::StartsWith("0 cposhres"));

    // The mission is taken back first, so that the debug choice alone decides. Its map counts from
    // 0, hence midcom5 for 4, and it marks no map as used.
    m_Game.m_nMission = 0;
    g_DebugChoice.mission = true;
    g_DebugChoice.map = 4;
    EXPECT_EQ(Choose(8), "0 midcom5.map\n");
    EXPECT_EQ(std::ranges::count(m_Game.UsedMaps(8), 1), 0);
    // For this level type the same number picks the zone to start in.
    Choose(0);
    EXPECT_EQ(m_Level.m_nZone, 4);
}

TEST_F(ZoneChoice, PlacesThatDoNotExistAreRefused)
{
    EXPECT_EQ(Choose(28), "");
    EXPECT_EQ(Choose(-1), "");
}

TEST_F(ZoneChoice, TheHourDecidesTheLightUnlessTheMapHasItsOwn)
{
    PutFile("data/data/misc data/leveldata.ini",
        WriteIniFile(
            "[docks]\nNUM SHADE LEVELS = 4\nSHADE LEVEL 1 = 11\nSHADE LEVEL 2 = 12\nSHADE LEVEL 3 = 13\n"
            "SHADE LEVEL 4 = 14\nSHADE HIGH 3 = 1,2,3\n\n"
            "[HQ]\nINDOORS = 1\nEAX ENVIRONMENT = 12\nMAP milhq1.map = 1\nNUM SHADE LEVELS = 1\n"
            "SHADE LEVEL 1 = 1\nSHADE LEVEL MAP milhq1.map = 5\n"));
    constexpr int HOUR = 34560 / 24;
    struct Case
    {
        int hour, time, level;
    };
    // Time t uses SHADE LEVEL t + 1, so time 3 gives 14. The hours lie at the changes: 4 is still
    // night and 5 is already the first time of day.
    for (const auto& [hour, time, level] :
        {Case{4, 3, 14}, {5, 0, 11}, {7, 1, 12}, {18, 1, 12}, {19, 2, 13}, {21, 3, 14}})
    {
        // Fifty whole days are added to show that only the hour within the day counts: hour 4 is
        // 1728000 + 5760.
        m_Game.m_nStrategicClock = 34560 * 50 + hour * HOUR;
        Choose(13);
        EXPECT_EQ(m_Game.m_nTimeOfDay, time) << hour;
        EXPECT_EQ(m_Level.Zone().shading.shadeLevel, level) << hour;
    }
    // Hour 20 falls into time 2 and so reads SHADE HIGH 3; the low factors are not in the file and
    // stay at 8.
    m_Game.m_nStrategicClock = 20 * HOUR;
    Choose(13);
    EXPECT_EQ(m_Level.Zone().shading.shadeHigh, (ZoneShading::Factors{1, 2, 3}));
    EXPECT_EQ(m_Level.Zone().shading.shadeLow, (ZoneShading::Factors{8, 8, 8}));

    Choose(2);
    // The map's own level 5 wins over the general 1 of its section, while the time of day is still
    // worked out.
    EXPECT_EQ(m_Level.Zone().shading.shadeLevel, 5);
    EXPECT_TRUE(m_Level.Zone().indoors);
    EXPECT_EQ(m_Level.Zone().eaxEnvironment, 12);
    EXPECT_EQ(m_Game.m_nTimeOfDay, 2);
}

} // namespace
