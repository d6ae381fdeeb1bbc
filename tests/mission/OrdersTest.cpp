/*
 * Gives orders to soldiers on a small map and in a generated level, lets turns pass and checks
 * where they end up and in which stance. Orders are posted as commands and take effect only as
 * turns run, so tests call Run or RunUntilRest before they look. A long random test compares each
 * soldier with the goal of its own route, and the last test checks the sharing out of places
 * against all possible orders, without any level.
 */
#include "map/RouteFinder.h"
#include "map/ZoneMap.h"
#include "mission/squad/GroupMove.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierAction.h"
#include "mission/squad/SoldierRecord.h"
#include "support/SquadHost.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <random>
#include <set>

class OrdersTest : public SquadHost
{
protected:
    // The units are bits, so 15 means all four soldiers and 1 only the first. The command takes
    // the level one lower than the cell has it: a cell with z = 1 is sent with 0.
    void SendGroup(uint16_t units, const CellPoint& to)
    {
        Post(COMMAND_MOVE, {units, static_cast<uint16_t>(to.x), static_cast<uint16_t>(to.y),
                               static_cast<uint16_t>(to.z - 1)});
    }
    // The turns until all four rest, or the limit.
    int RunUntilRest(int limit)
    {
        // A posted order has not reached the soldiers yet; without these turns they would all look
        // idle and the wait would end at once. They count towards the result.
        constexpr int BEFORE_ORDERS_START = 2;
        Run(BEFORE_ORDERS_START);
        int turn = BEFORE_ORDERS_START;
        // A soldier can be idle with an order still pending, so both are asked.
        const auto isBusy = [](const SoldierRecord& soldier)
        { return soldier.CurrentAction != ACTION_IDLE || soldier.PendingOrder != -1; };
        while (turn < limit && std::ranges::any_of(Squad().Soldiers().first(4), isBusy))
        {
            Run(1);
            turn++;
        }
        // Equal to the limit when somebody may still be busy, which is why callers expect less
        // than the limit.
        return turn;
    }
};

// The room spans columns 3 to 8 and rows 6 to 8. Its only opening is at column 6 of row 9, on the
// side away from the E, so a way in from there leads round the house.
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
    const WorldPoint before = Squad().Position(0);
    Send(0, At(4, 7)); // into the house, round two corners
    Run(3);
    const WorldPoint after = m_pSprites->GetPosition(Soldier(0).hSprite);
    EXPECT_GT(std::hypot(after.x - before.x, after.y - before.y), 0.5F);
    EXPECT_LT(RunUntilRest(400), 400);
    EXPECT_EQ(Squad().Cell(0), At(4, 7));
}

TEST_F(OrdersTest, TheLastClickCounts)
{
    StartOnMap(HOUSE);
    for (const CellPoint& to : {At(15, 2), At(4, 7), At(0, 0), At(18, 10), At(12, 4)})
    {
        Send(0, to);
        // Too short for the longer ways, so new clicks reach a soldier that is still walking.
        Run(13);
    }
    RunUntilRest(400);
    EXPECT_EQ(Squad().Cell(0), At(12, 4));
}

TEST_F(OrdersTest, AClickLeavesOtherPlayersSoldiersAlone)
{
    constexpr Commander MATE{.player = 1, .isLocal = false};
    // Soldiers 2 and 3 belong to the other player, 0 and 1 to the local one.
    StartOnMap(HOUSE, {.commanders = {{}, {}, MATE, MATE}});
    const auto selected = [this]
    {
        std::string places;
        for (int unit = 0; unit < 4; unit++)
            places += Soldier(unit).Selected ? static_cast<char>('0' + unit) : '-';
        return places;
    };
    Post(COMMAND_SELECT_UNIT, {1, 0});
    Run(2);
    // A digit is a selected soldier, a dash one that is not. Choosing soldier 0 drops soldier 1
    // but leaves the mate's 2 and 3 as they were.
    EXPECT_EQ(selected(), "0-23");
    // The frame holds bits: 2 is soldier 1, who takes over from soldier 0.
    Post(COMMAND_SELECT_FRAMED, {2});
    Run(2);
    EXPECT_EQ(selected(), "-123");
}

TEST_F(OrdersTest, WhoLiesOrCrouchesGetsUpAndGoes)
{
    StartOnMap(HOUSE);
    for (const uint16_t stance : {STANCE_CROUCH, STANCE_PRONE})
    {
        Post(COMMAND_CHANGE_STANCE, {1, stance});
        Run(60);
        ASSERT_EQ(Soldier(0).Stance, stance);
        // In the second round the soldier already stands at (12, 3) and gets the other goal,
        // otherwise it would not have to walk at all.
        const CellPoint to = Squad().Cell(0) == At(12, 3) ? At(16, 3) : At(12, 3);
        Send(0, to);
        RunUntilRest(400);
        // Leaves time to go down again after the arrival, before the stance is compared.
        Run(60);
        EXPECT_EQ(Squad().Cell(0), to);
        EXPECT_EQ(Soldier(0).Stance, stance) << "again when it has arrived";
    }
}

TEST_F(OrdersTest, AStraightWayIsCrawled)
{
    StartOnMap(HOUSE);
    Post(COMMAND_CHANGE_STANCE, {1, STANCE_PRONE});
    Run(60);
    const CellPoint own = Squad().Cell(0);
    const CellPoint to{own.x + 4, own.y, own.z};
    Post(COMMAND_CRAWL,
        {1, static_cast<uint16_t>(to.x), static_cast<uint16_t>(to.y), static_cast<uint16_t>(to.z - 1)});
    // Looks after every single turn, so that getting up even for a moment is noticed.
    for (int turn = 0; turn < 600; turn++)
    {
        Run(1);
        ASSERT_EQ(Soldier(0).Stance, STANCE_PRONE);
    }
    EXPECT_EQ(Squad().Cell(0), to);
    EXPECT_EQ(Soldier(0).CurrentAction, ACTION_IDLE);
}

TEST_F(OrdersTest, WhoLiesBelowSomethingLowCrawlsOutFirst)
{
    StartOnMap(HOUSE);
    Post(COMMAND_CHANGE_STANCE, {1, STANCE_PRONE});
    Run(60);
    const CellPoint own = Squad().Cell(0);
    // Puts a low ceiling over five by five cells with the soldier in the middle: in a straight
    // line the third cell is the first one free of it.
    for (int x = own.x - 2; x <= own.x + 2; x++)
        for (int y = own.y - 2; y <= own.y + 2; y++)
            m_pLocation->m_pZoneMap->grid.SetCellType(x, y, own.z + 1, CELL_SOLID);
    Send(0, At(12, 4));
    RunUntilRest(900);
    EXPECT_EQ(Squad().Cell(0), At(12, 4));
}

TEST_F(OrdersTest, WhoTurnsWhileLyingStillHearsOrders)
{
    StartOnMap(HOUSE);
    Post(COMMAND_CHANGE_STANCE, {1, STANCE_PRONE});
    Send(0, At(10, 2));
    Run(200);
    ASSERT_EQ(Soldier(0).Stance, STANCE_PRONE);
    const float heading = SpriteOf(0).heading;
    // Turns by 120 degrees whichever way keeps the number within 0 to 360: 90 becomes 210, and 270
    // becomes 150. A negative one would not fit the unsigned parameter.
    Post(COMMAND_TURN_SOLDIER, {0, static_cast<uint16_t>(heading < 180 ? heading + 120 : heading - 120),
                                   static_cast<uint16_t>(Soldier(0).hSprite)});
    Run(9);
    // Makes sure that the next order arrives in the middle of the turn; afterwards it would be an
    // ordinary one.
    ASSERT_TRUE(
        Soldier(0).CurrentAction == ACTION_TURN_LEFT || Soldier(0).CurrentAction == ACTION_TURN_RIGHT);
    Send(0, At(15, 3));
    RunUntilRest(400);
    EXPECT_EQ(Squad().Cell(0), At(15, 3));
}

TEST_F(OrdersTest, AGroupStandsOnCellsOfItsOwn)
{
    StartOnMap(HOUSE);
    // In the corner of a room: the nearest cells lie in the walls and behind them.
    SendGroup(15, At(3, 6));
    EXPECT_LT(RunUntilRest(600), 600);
    std::set<std::pair<int, int>> cells;
    for (int unit = 0; unit < 4; unit++)
    {
        const CellPoint cell = Squad().Cell(unit);
        cells.insert({cell.x, cell.y});
        // Strictly between the walls: columns 3 to 8 and rows 6 to 8 of the map.
        EXPECT_TRUE(cell.x > SmallMap::LEFT + 2 && cell.x < SmallMap::LEFT + 9 &&
                    cell.y > SmallMap::TOP + 5 && cell.y < SmallMap::TOP + 9)
            << unit << " is outside the room";
    }
    EXPECT_EQ(cells.size(), 4u);
    EXPECT_TRUE(cells.contains({At(3, 6).x, At(3, 6).y}));

    // The last place in it is taken: the next one stands beside.
    const SoldierPlace place = PlaceGroupMove(1, Squad().Cell(1)).front();
    // Soldier 0 is sent to where soldier 1 stands. It must get another cell, and -1, which stands
    // for none, will not do.
    EXPECT_NE(place.cell, Squad().Cell(1));
    EXPECT_NE(place.cell.x, -1);
}

// Through streets and houses, up and down, and some of them told otherwise on their way.
TEST_F(OrdersTest, EverybodyGetsWhereverTheGroupIsSent)
{
    constexpr int ORDERS = 300;
    constexpr int FARTHEST = 20;      // cells in each direction
    constexpr int TURNS_PER_CELL = 9; // of who runs, aslant too
    constexpr int DETOUR = 14;        // round mates who are there already
    Start({.mission = 0, .levelType = 5});
    Run(5);
    const CellPoint home = Squad().Cell(0);
    CRouteFinder& finder = *m_pLocation->m_pRouteFinder;
    std::minstd_rand random(7);
    const auto draw = [&random](int count) { return static_cast<int>(random() % count); };

    for (int order = 0; order < ORDERS; order++)
    {
        CellPoint to;
        Route route;
        do
        {
            // Draws 0 to 40 and takes away 20, so a goal lies up to 20 cells off either way, on
            // levels 1 to 20. Most draws may be no place to stand; the cheap flag is asked before
            // a route is searched.
            to = {home.x + draw(2 * FARTHEST + 1) - FARTHEST, home.y + draw(2 * FARTHEST + 1) - FARTHEST,
                1 + draw(20)};
        } while (!g_lpZoneMap->grid.IsCellFlagged(to.x, to.y, to.z - 1) ||
                 !finder.FindRoute({.start = home, .goal = to}, route));
        SendGroup(15, to);
        // One order in four is left unfinished after 1 to 100 turns, so the next one meets
        // soldiers on their way. Nothing is checked for it.
        if (draw(4) == 0)
        {
            Run(1 + draw(100));
            continue;
        }

        Run(2);
        const auto waits = [](const SoldierRecord& soldier) { return soldier.PendingOrder != -1; };
        // While an order is pending, the route may still be that of the order before, and the
        // goals below would be wrong.
        for (int turn = 0; turn < 400 && std::ranges::any_of(Squad().Soldiers(), waits); turn++)
            Run(1); // for the end of a climb
        std::array<CellPoint, 4> goals;
        int limit = 0;
        for (int unit = 0; unit < 4; unit++)
        {
            const Route& way = Soldier(unit).route;
            // Who has no ready route is expected to stay where it is.
            goals[unit] =
                way.State == ROUTE_READY ? CellPoint{way.GoalX, way.GoalY, way.GoalZ} : Squad().Cell(unit);
            // Entries of -1 are no waypoints. A level other than that of the first waypoint means
            // a climb, which gets more time.
            const bool climbs = std::any_of(std::begin(way.WaypointZ), std::end(way.WaypointZ),
                [&](int level) { return level != -1 && level != way.WaypointZ[0]; });
            // The length counts from the first waypoint on.
            const int cells = way.Length + std::max(std::abs(way.WaypointX[0] - Squad().Cell(unit).x),
                                               std::abs(way.WaypointY[0] - Squad().Cell(unit).y));
            // The slowest soldier sets the limit, as all walk at once. For 20 cells on one level
            // that is 9 * (20 + 14) + 100 = 406 turns, with a climb 606.
            limit = std::max(limit, TURNS_PER_CELL * (cells + DETOUR) + (climbs ? 300 : 100));
        }
        ASSERT_LT(RunUntilRest(limit), limit) << "order " << order;
        for (int unit = 0; unit < 4; unit++)
        {
            const CellPoint cell = Squad().Cell(unit);
            ASSERT_EQ(cell, goals[unit]) << "unit " << unit << ", order " << order;
            ASSERT_TRUE(finder.CanStand(cell.x, cell.y, cell.z, 1, 4));
        }
    }
}

// Compares ShareOutPlaces with the best of all permutations. There are at most six soldiers and
// places, hence no more than 720 orders to try in a round.
TEST(GroupMoveTest, AllWaysTogetherAreTheShortest)
{
    std::minstd_rand random(1);
    for (int round = 0; round < 200; round++)
    {
        const size_t count = 1 + round % 6;
        std::vector<std::vector<int>> ways(count, std::vector<int>(count));
        for (std::vector<int>& row : ways)
            std::ranges::generate(row, [&random] { return static_cast<int>(random() % 50); });
        // Row i holds the ways of one soldier, and places[i] is the column it takes.
        const auto lengthOf = [&ways](const std::vector<int>& places)
        {
            int length = 0;
            for (size_t i = 0; i < places.size(); i++)
                length += ways[i][places[i]];
            return length;
        };

        std::vector<int> order(count);
        // Has to start sorted: next_permutation reports the end when it wraps round to this order,
        // so each one has been tried by then.
        std::iota(order.begin(), order.end(), 0);
        int shortest = lengthOf(order);
        while (std::ranges::next_permutation(order).found)
            shortest = std::min(shortest, lengthOf(order));

        std::vector<int> shares = ShareOutPlaces(ways);
        // Lengths are compared, not the shares, because several shares can be equally short. It
        // must come before the sorting, which loses who goes where.
        EXPECT_EQ(lengthOf(shares), shortest);
        std::ranges::sort(shares);
        EXPECT_EQ(shares, order) << "two share a place"; // sorted again after the last permutation
    }
}
