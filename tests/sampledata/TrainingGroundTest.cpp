/*
 * Starts a training mission with the in-game interface, saves two pictures, and then checks that
 * the squad can reach the brood deployment points and that enough of them lie far from it.
 */
#include "devices/DirectInput.h"
#include "interface/InGameInterface.h"
#include "map/Playfield.h"
#include "map/RouteFinder.h"
#include "mission/squad/PlayerCharacter.h"
#include "support/MissionHost.h"
#include "support/Showcase.h"

namespace
{

class TrainingGround : public MissionHost
{
protected:
    // End runs before the members are destroyed, so the interface handed to Start still exists
    // while End is at work.
    ~TrainingGround() override { End(); }

    CDirectInput m_Input;
    CInGameInterface m_Interface;
};

TEST_F(TrainingGround, HasRoomForThirtyOpponentsWhomTheSquadCanReach)
{
    Start({.mission = MISSION_TRAINING, .levelType = 2, .hour = 20}, &m_Interface);
    m_Interface.EnterLocation();
    Run(5);
    KeepPicture("trainingentry", BackBuffer());
    KeepPicture("trainingground", g_lpPlayfield->Picture());

    // In groups of two at least, and none of them in front of the squad.
    constexpr int MOST_GROUPS = 15;
    constexpr int FAR_AWAY = 500;
    const CellPoint squad = m_pLocation->m_Deployed;
    int places = 0;
    for (const DeploymentPoint& point : g_lpZoneMap->deployment.OfKind(POINT_BROOD))
    {
        Route route;
        EXPECT_TRUE(CRouteFinder(*g_lpZoneMap)
                        .FindRoute({.start = squad, .goal = {point.x, point.y, point.level}}, route))
            << point.x << ", " << point.y;
        // The comparison adds 1 or 0, so a point exactly 500 away does not count. Thirty opponents
        // in pairs need 15 places.
        places += DistanceBetweenPoints(CellCentre(squad.x), CellCentre(squad.y), CellCentre(point.x),
                      CellCentre(point.y)) > FAR_AWAY;
    }
    EXPECT_GE(places, MOST_GROUPS);
    m_Interface.LeaveLocation();
}

} // namespace
