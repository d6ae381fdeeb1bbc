#include "mission/squad/GroupMove.h"
#include "support/MissionHost.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <random>
#include <set>

// On a small map: posts orders as a click would, and looks at who stands where.
class OrdersTest : public MissionHost
{
protected:
    static constexpr uint16_t FLOOR = SmallMap::GROUND - 1;

    std::span<SoldierRecord> Soldiers() const { return m_pLocation->m_pSquad->Soldiers(); }
    CellPoint CellOfUnit(int unit) const { return m_pLocation->m_pSquad->Cell(unit); }
    static CellPoint At(int column, int row)
    {
        return {SmallMap::LEFT + column, SmallMap::TOP + row, SmallMap::GROUND};
    }
    void Send(uint16_t units, const CellPoint& to)
    {
        Post(COMMAND_MOVE, {units, static_cast<uint16_t>(to.x), static_cast<uint16_t>(to.y), FLOOR});
    }
    bool Rests(int unit) const
    {
        const SoldierRecord& soldier = Soldiers()[unit];
        return soldier.CurrentAction == ACTION_IDLE && soldier.PendingOrder == -1;
    }
    // The turns until all of them rest, or the limit.
    int RunUntilRest(uint16_t units, int limit)
    {
        for (int turn = 1; turn <= limit; turn++)
        {
            Run(1);
            bool rest = turn > 2;
            for (int unit = 0; unit < 4; unit++)
                rest = rest && ((units >> unit & 1) == 0 || Rests(unit));
            if (rest)
                return turn;
        }
        return limit;
    }
};

static const MapRows HOUSE = {
    "....................",
    "....................",
    "..E.................",
    "....................",
    "....................",
    "..########..........",
    "..#......#..........",
    "..#......#..........",
    "..#......#..........",
    "..####.###..........",
    "....................",
    "....................",
};

TEST_F(OrdersTest, ASoldierStartsAtOnceAndArrives)
{
    StartOnMap(HOUSE);
    Run(20);
    const WorldPoint before = m_pLocation->m_pSquad->Position(0);
    Send(1, At(4, 7)); // into the house, round two corners
    Run(3);
    const WorldPoint after = m_pSprites->GetPosition(Soldiers()[0].hSprite);
    EXPECT_GT(std::hypot(after.x - before.x, after.y - before.y), 0.5F);
    EXPECT_LT(RunUntilRest(1, 400), 400);
    EXPECT_EQ(CellOfUnit(0), At(4, 7));
}

TEST_F(OrdersTest, TheLastClickCounts)
{
    StartOnMap(HOUSE);
    for (const CellPoint& to : {At(15, 2), At(4, 7), At(0, 0), At(18, 10), At(12, 4)})
    {
        Send(1, to);
        Run(13);
    }
    RunUntilRest(1, 400);
    EXPECT_EQ(CellOfUnit(0), At(12, 4));
}

TEST_F(OrdersTest, WhoLiesOrCrouchesGetsUpAndGoes)
{
    StartOnMap(HOUSE);
    for (const uint16_t stance : {STANCE_CROUCH, STANCE_PRONE})
    {
        Post(COMMAND_CHANGE_STANCE, {1, stance});
        Run(60);
        ASSERT_EQ(Soldiers()[0].Stance, stance);
        const CellPoint to = CellOfUnit(0) == At(12, 3) ? At(16, 3) : At(12, 3);
        Send(1, to);
        RunUntilRest(1, 400);
        Run(60);
        EXPECT_EQ(CellOfUnit(0), to);
        EXPECT_EQ(Soldiers()[0].Stance, stance) << "again when it has arrived";
    }
}

TEST_F(OrdersTest, AGroupStandsOnCellsOfItsOwn)
{
    StartOnMap(HOUSE);
    // In the corner of a room: the nearest cells lie in the walls and behind them.
    Send(15, At(3, 6));
    EXPECT_LT(RunUntilRest(15, 600), 600);
    std::set<std::pair<int, int>> cells;
    for (int unit = 0; unit < 4; unit++)
    {
        const CellPoint cell = CellOfUnit(unit);
        cells.insert({cell.x, cell.y});
        EXPECT_TRUE(cell.x > SmallMap::LEFT + 2 && cell.x < SmallMap::LEFT + 9 &&
                    cell.y > SmallMap::TOP + 5 && cell.y < SmallMap::TOP + 9)
            << unit << " is outside the room";
    }
    EXPECT_EQ(cells.size(), 4u);
    EXPECT_TRUE(cells.contains({At(3, 6).x, At(3, 6).y}));

    // The last place in it is taken: the next one stands beside.
    const SoldierPlace place = PlaceGroupMove(1, CellOfUnit(1)).front();
    EXPECT_NE(place.cell, CellOfUnit(1));
    EXPECT_NE(place.cell.x, -1);
}

// Through streets and houses, up and down, and some of them told otherwise on their way.
TEST_F(OrdersTest, EverybodyGetsWhereverTheGroupIsSent)
{
    constexpr int ORDERS = 300;
    constexpr int FARTHEST = 20;      // cells in each direction
    constexpr int TURNS_PER_CELL = 9; // of who runs, aslant too
    Start({.mission = 0, .levelType = 5});
    Run(5);
    const CellPoint home = CellOfUnit(0);
    CRouteFinder& finder = *m_pLocation->m_pRouteFinder;
    std::minstd_rand random(7);
    const auto draw = [&random](int count) { return static_cast<int>(random() % count); };

    for (int order = 0; order < ORDERS; order++)
    {
        CellPoint to;
        Route route;
        do
        {
            to = {home.x + draw(2 * FARTHEST + 1) - FARTHEST, home.y + draw(2 * FARTHEST + 1) - FARTHEST,
                1 + draw(20)};
        } while (!g_lpZoneMap->grid.IsCellFlagged(to.x, to.y, to.z - 1) ||
                 !finder.FindRoute({.start = home, .goal = to}, route));
        Post(COMMAND_MOVE,
            {15, static_cast<uint16_t>(to.x), static_cast<uint16_t>(to.y), static_cast<uint16_t>(to.z - 1)});
        if (draw(4) == 0)
        {
            Run(1 + draw(100));
            continue;
        }

        Run(2);
        const auto waits = [](const SoldierRecord& soldier) { return soldier.PendingOrder != -1; };
        for (int turn = 0; turn < 400 && std::ranges::any_of(Soldiers(), waits); turn++)
            Run(1); // for the end of a climb
        std::array<CellPoint, 4> goals;
        int limit = 0;
        for (int unit = 0; unit < 4; unit++)
        {
            const Route& way = Soldiers()[unit].route;
            goals[unit] =
                way.State == ROUTE_READY ? CellPoint{way.GoalX, way.GoalY, way.GoalZ} : CellOfUnit(unit);
            const bool climbs = std::any_of(std::begin(way.WaypointZ), std::end(way.WaypointZ),
                [&](int level) { return level != -1 && level != way.WaypointZ[0]; });
            // The length counts from the first waypoint on.
            const int cells = way.Length + std::max(std::abs(way.WaypointX[0] - CellOfUnit(unit).x),
                                               std::abs(way.WaypointY[0] - CellOfUnit(unit).y));
            limit = std::max(limit, TURNS_PER_CELL * cells + (climbs ? 300 : 100));
        }
        ASSERT_LT(RunUntilRest(15, limit), limit) << "order " << order;
        finder.m_bCheckOccupants = false;
        for (int unit = 0; unit < 4; unit++)
        {
            const CellPoint cell = CellOfUnit(unit);
            ASSERT_EQ(cell, goals[unit]) << "unit " << unit << ", order " << order;
            ASSERT_TRUE(finder.CanStand(cell.x, cell.y, cell.z, 1, 4));
        }
    }
}

TEST(GroupMoveTest, AllWaysTogetherAreTheShortest)
{
    std::minstd_rand random(1);
    for (int round = 0; round < 200; round++)
    {
        const size_t count = 1 + round % 6;
        std::vector<std::vector<int>> ways(count, std::vector<int>(count));
        for (std::vector<int>& row : ways)
            std::ranges::generate(row, [&random] { return static_cast<int>(random() % 50); });
        const auto lengthOf = [&ways](const std::vector<int>& places)
        {
            int length = 0;
            for (size_t i = 0; i < places.size(); i++)
                length += ways[i][places[i]];
            return length;
        };

        std::vector<int> order(count);
        std::iota(order.begin(), order.end(), 0);
        int shortest = lengthOf(order);
        while (std::ranges::next_permutation(order).found)
            shortest = std::min(shortest, lengthOf(order));

        std::vector<int> shares = ShareOutPlaces(ways);
        EXPECT_EQ(lengthOf(shares), shortest);
        std::ranges::sort(shares);
        EXPECT_EQ(shares, order) << "two share a place"; // sorted again after the last permutation
    }
}
