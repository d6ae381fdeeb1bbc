#include "mission/level/Level.h"
#include "mission/objective/Objective.h"
#include "support/SquadHost.h"

#include <gmock/gmock.h>

class SwitchesTest : public SquadHost
{
protected:
    // In a lane: two columns behind each other are plates with these numbers.
    void Enter(int mission, int levelType, int tile, const std::vector<int>& links)
    {
        m_Furnish = [=](SmallMap& map)
        {
            for (size_t i = 0; i < links.size(); i++)
            {
                MapCell& plate = *map.map.grid.Edit(
                    SmallMap::LEFT + 4 + 4 * static_cast<int>(i), SmallMap::TOP + 1, SmallMap::GROUND - 1);
                plate.type = CELL_SWITCH_UP;
                plate.tile = static_cast<uint16_t>(tile);
                plate.link = static_cast<uint16_t>(links[i]);
            }
        };
        const MapRows lane = {"##################", "E.................", "##################"};
        StartOnZones(
            std::vector<MapRows>(6, lane), {.mission = mission, .levelType = levelType, .squad = {0, 1}});
    }
    int TypeAt(int column) const
    {
        return g_lpZoneMap->grid.GetCellType(
            SmallMap::LEFT + column, SmallMap::TOP + 1, SmallMap::GROUND - 1);
    }
};

TEST_F(SwitchesTest, TellTheMissionThatAsksForThem)
{
    struct Listener : CObjective
    {
        bool OnMissionEvent(int /*sprite*/, MissionEvent event, int /*extra*/) override
        {
            used += event == MissionEvent::SwitchUsed;
            return false;
        }
        int used = 0;
    };
    Enter(MISSION_TWO_SWITCHES, LEVEL_STEELWORKS, 287, {10, 9});
    Listener listener;
    g_lpObjective = &listener;
    Send(0, At(4, 1));
    ASSERT_TRUE(RunUntil([&] { return listener.used == 1; }));
    EXPECT_EQ(TypeAt(4), CELL_SWITCH_USED) << "for good";
    Send(0, At(8, 1));
    EXPECT_TRUE(RunUntil([&] { return TypeAt(8) == CELL_SWITCH_DOWN; }));
    Send(0, At(12, 1));
    EXPECT_TRUE(RunUntil([&] { return TypeAt(8) == CELL_SWITCH_UP; })) << "that one is for something else";
    EXPECT_EQ(listener.used, 1);
    g_lpObjective = m_pLocation->m_pObjective.get();
}

TEST_F(SwitchesTest, OfTwoTemplesOpenTheWay)
{
    Enter(MISSION_MAYA, LEVEL_MAYA, 489, {23, 34});
    const auto ways = [this]
    {
        std::vector<int> links;
        for (int temple = 1; temple <= 4; temple++)
            links.push_back(m_pLevel->m_Zones[temple].links[0]);
        return links;
    };
    Send(0, At(5, 1));
    ASSERT_TRUE(RunUntil([&] { return TypeAt(4) == CELL_SWITCH_USED; }));
    EXPECT_THAT(ways(), testing::ElementsAre(2, 3, 4, 5));
    Send(0, At(9, 1));
    ASSERT_TRUE(RunUntil([&] { return TypeAt(8) == CELL_SWITCH_USED; }));
    EXPECT_THAT(ways(), testing::Each(5));
}
