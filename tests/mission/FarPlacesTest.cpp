#include "campaign/MissionNumber.h"
#include "mission/location/Exits.h"
#include "mission/squad/PlayerCharacter.h"
#include "support/MissionHost.h"

namespace
{

// A place of the sample data far from home: by which exits the squad goes, and where it is in the end.
struct Journey
{
    int mission;
    int levelType;
    uint32_t seed;
    std::vector<int> exits;
    TickResult result;
    int nextType;
};
const Journey JOURNEYS[] = {
    {MISSION_SUBMARINE_BASE, 1, 1, {19, 19, 19, 20, EXIT_OF_PLACE}, TICK_NEXT_LOCATION, 27},
    {MISSION_SUBMARINE_BASE, 1, 2, {19, 20, 20, 20, EXIT_OF_PLACE}, TICK_NEXT_LOCATION, 27},
    {MISSION_SHIP, 26, 1, {EXIT_OF_PLACE}, TICK_OVER, 26},
    {MISSION_SHIP, 27, 2, {EXIT_OF_PLACE}, TICK_OVER, 27},
};

class FarPlacesTest : public MissionHost, public testing::WithParamInterface<Journey>
{
protected:
    // One click, and another now and then.
    TickResult LeaveBy(int kind)
    {
        constexpr int MOST_TURNS = 6000, PATIENCE = 300;
        const std::span<const DeploymentPoint> points = m_pLocation->m_pZoneMap->deployment.OfKind(kind);
        EXPECT_FALSE(points.empty()) << "no way " << kind << " on " << m_pLevel->Zone().mapName;
        if (points.empty())
            return TICK_OVER;
        const int zone = m_pLevel->m_nZone;
        TickResult result = TICK_GOES_ON;
        for (int turn = 0; turn < MOST_TURNS && result == TICK_GOES_ON && m_pLevel->m_nZone == zone; turn++)
        {
            if (turn % PATIENCE == 0)
                Post(COMMAND_LEAVE_BY_EXIT,
                    {15, static_cast<uint16_t>(points[0].x), static_cast<uint16_t>(points[0].y),
                        static_cast<uint16_t>(points[0].level - 1)});
            result = Run(1);
        }
        EXPECT_TRUE(result != TICK_GOES_ON || m_pLevel->m_nZone != zone)
            << "nobody gets out by " << kind << " of " << m_pLevel->Zone().mapName;
        return result;
    }
};

TEST_P(FarPlacesTest, TheSquadFindsItsWayThrough)
{
    const Journey& journey = GetParam();
    Start({.mission = journey.mission, .levelType = journey.levelType, .seed = journey.seed});
    TickResult result = TICK_GOES_ON;
    for (const int exit : journey.exits)
    {
        ASSERT_EQ(result, TICK_GOES_ON);
        result = LeaveBy(exit);
        for (int i = 0; i < 4 && result == TICK_GOES_ON; i++)
            ASSERT_TRUE(m_pLocation->m_pSquad->Soldiers()[i].Present) << "left behind before " << exit;
    }
    EXPECT_EQ(result, journey.result);
    EXPECT_EQ(m_pGame->m_nLocationKind, journey.nextType);
}

INSTANTIATE_TEST_SUITE_P(Places, FarPlacesTest, testing::ValuesIn(JOURNEYS));

} // namespace
