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
