/*
 * Checks on generated maps that goals are placed where a squad can get at them and that the
 * player's map shows them. FindGoals collects the cells of all goals from the mission's progress
 * record, and CanReach looks for a route from the squad's starting point to somewhere near each.
 * The other tests make sure that no part of the map is cut off in an ambush and that a destroyed
 * target loses its mark.
 */
#include "map/RouteFinder.h"
#include "map/SearchMarks.h"
#include "mission/objective/GoalsLeft.h"
#include "mission/objective/Nests.h"
#include "mission/objective/Objective.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/Placement.h"
#include "mission/weapons/WorldItems.h"
#include "support/MissionHost.h"

#include <algorithm>

namespace
{

// fewest and most are both allowed. Where they are equal the number of goals is fixed, otherwise
// it depends on the map.
struct GoalCase
{
    int mission;
    int quantity;
    int variant;
    int fewest; // goals
    int most;
};
// The quantity is not always the number of goals: mission 35 has 18 and must place 19, and mission
// 46 has 120 and places one.
constexpr GoalCase CASES[] = {{3, 24, 0, 24, 24}, {4, 12, 0, 12, 12}, {5, 0, 0, 2, 2}, {7, 0, 10, 2, 2},
    {7, 0, 12, 1, 1}, {8, 24, 0, 24, 30}, {9, 0, 0, 1, 1}, {10, 20, 0, 20, 20}, {11, 60, 0, 20, 39},
    {12, 12, 0, 12, 15}, {13, 4, 0, 1, 1}, {14, 0, 14, 1, 1}, {15, 0, 27, 1, 1}, {18, 0, 21, 1, 1},
    {21, 16, 0, 16, 16}, {22, 0, 26, 1, 1}, {23, 0, 0, 1, 1}, {25, 0, 0, 1, 1}, {26, 0, 0, 9, 15},
    {28, 16, 0, 5, 16}, {30, 9, 0, 9, 9}, {31, 0, 0, 2, 2}, {32, 60, 0, 5, 9}, {33, 0, 0, 1, 1},
    {34, 0, 0, 1, 1}, {35, 18, 0, 19, 19}, {36, 0, 0, 1, 1}, {40, 0, 0, 1, 1}, {44, 90, 0, 1, 1},
    {46, 120, 0, 1, 1}, {58, 0, 0, 2, 20}, {58, 0, 1, 1, 19}, {59, 0, 0, 13, 33}};

class MissionGoalsTest : public MissionHost
{
protected:
    // Markers come first, then vehicles, then use points. The test below relies on it when it
    // takes goals[0] for the nest.
    std::vector<CellPoint> FindGoals() const
    {
        const MissionProgress& progress = m_pLocation->m_Progress;
        std::vector<CellPoint> goals;
        // A nest is entered through its mouth, so the middle of that counts and not the cell of
        // its sprite.
        for (const int32_t marker : progress.markers)
            goals.push_back(marker == progress.nest ? FindMiddleOfMouth() : m_pSprites->GetCell(marker));
        for (const VehicleRecord& vehicle : progress.vehicles)
            goals.push_back(m_pSprites->GetCell(vehicle.sprite));
        for (const MissionProgress::UsePoint& point : progress.usePoints)
            goals.push_back(point.cell);
        return goals;
    }
    // Whether a soldier can come close enough to lay a hand on it.
    bool CanReach(const CellPoint& goal) const
    {
        constexpr int WIDEST = 5; // of all things
        Route route;
        // The box spans 7 by 11 cells on 4 levels, 308 cells in all. Routes are only sought to
        // cells that pass CanSquadReach, and the first one found ends the search.
        for (int x = goal.x - 1; x <= goal.x + WIDEST; x++)
            for (int y = goal.y - WIDEST; y <= goal.y + WIDEST; y++)
                for (int z = goal.z - 2; z <= goal.z + 1; z++)
                    if (m_pLocation->CanSquadReach({x, y, z}) &&
                        m_pLocation->m_pRouteFinder->FindRoute(
                            {.start = m_pLocation->m_Deployed, .goal = {x, y, z}}, route))
                        return true;
        return false;
    }
};

TEST_F(MissionGoalsTest, EveryJobOfTheStreetsHasItsGoalsWithinReach)
{
    for (const GoalCase& row : CASES)
        for (const int place : {LEVEL_UPTOWN_RESIDENTIAL, LEVEL_SLUM_COMMERCIAL})
        {
            SCOPED_TRACE(testing::Message() << "mission " << row.mission << " in " << place);
            constexpr int NO_GOAL = 45;
            // The map is built for a mission other than the one under test, so that the row's
            // values can be filled in before its objects are placed. Taking the seed from the
            // mission number makes each run repeat the same map.
            Start({.mission = NO_GOAL, .levelType = place, .seed = static_cast<uint32_t>(row.mission + 1)});
            m_pGame->m_nMission = row.mission;
            m_pGame->m_nMissionQuantity = row.quantity;
            m_pGame->m_nVariant = row.variant;
            m_pGame->m_nArtefactType = 198;
            m_pGame->m_nArtefactClass = ITEM_OF_MISSION;
            // It has to come after the fields above, which tell it what to place and how much.
            g_lpObjective->DeployMissionObjects();

            const std::vector<CellPoint> goals = FindGoals();
            EXPECT_GE(std::ssize(goals), row.fewest);
            EXPECT_LE(std::ssize(goals), row.most);
            EXPECT_EQ(std::ranges::count(goals, CellPoint{}), 0) << "without a place";
            for (const CellPoint& goal : goals)
                EXPECT_TRUE(CanReach(goal)) << goal.x << ", " << goal.y << ", " << goal.z;
            // The walking machines are the exception: they are goals, but no mark may give them
            // away.
            const bool hides = row.mission == MISSION_WALKING_MACHINES;
            const std::vector<WorldPoint> marks = FindGoalsLeft();
            EXPECT_EQ(std::ssize(marks), hides ? 0 : std::ssize(goals)) << "on the player's map";
            // A mark must share its column with some goal; the level is not compared.
            for (const WorldPoint& mark : marks)
                EXPECT_TRUE(std::ranges::any_of(goals, [&](const CellPoint& goal)
                    { return CellOf(mark.x) == goal.x && CellOf(mark.y) == goal.y; }));
            // Without a lid the first half is true and goals[0] is not touched.
            EXPECT_TRUE(m_pLocation->m_Progress.lid == -1 || IsShutMouth(goals[0])) << "beside the nest";
        }
}

// Not even their wrecks go away.
TEST_F(MissionGoalsTest, PodsBarNoWay)
{
    constexpr int LATE = 6;
    for (const int place : {LEVEL_SEWERS, LEVEL_MIDTOWN_COMMERCIAL, LEVEL_INDUSTRIAL})
        for (uint32_t seed = 1; seed <= 8; seed++)
        {
            Start({.mission = MISSION_AMBUSH, .levelType = place, .seed = seed, .stage = LATE});
            const std::vector<bool> reach =
                m_pLocation->m_pRouteFinder->FindReachable(m_pLocation->m_Deployed);
            int lost = 0;
            // The same index names a cell for CellOfPlace and in reach. A cell is counted as lost
            // when it could be walked on but no way leads there from the squad.
            for (int i = 0; i < MAP_CELLS; i++)
                lost += m_pLocation->CanSquadReach(CellOfPlace(i)) && !reach[i];
            EXPECT_EQ(lost, 0) << "place " << place << ", seed " << seed;
        }
}

TEST_F(MissionGoalsTest, TheMapForgetsEmbryosThatHaveBurst)
{
    Start({.mission = MISSION_UNBORN, .levelType = LEVEL_SLUM_RESIDENTIAL});
    const size_t marks = FindGoalsLeft().size();
    // More than one is needed, so that a mark is still left to be shown after the loss.
    ASSERT_GT(marks, 1u);
    EXPECT_TRUE(g_lpObjective->m_Targets.Damage(g_lpObjective->m_Targets.Sprites().front(), 1000));
    EXPECT_EQ(FindGoalsLeft().size(), marks - 1);
}

} // namespace
