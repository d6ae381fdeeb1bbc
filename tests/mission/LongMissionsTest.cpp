/*
 * Plays missions from start to end without a person and checks what must hold in all of them, such
 * as that they end within a turn limit and that creatures with a route do not stay in one cell.
 * One helper starts a mission, lets a simulated player act until it ends, and adds the fallen to a
 * total which the tests read. The wandering test instead passes turn after turn itself, so that it
 * can look at the creatures in between.
 */
#include "map/RouteFinder.h"
#include "map/Stairs.h"
#include "mission/monsters/Monster.h"
#include "support/PlayerHost.h"

#include <chrono>
#include <cstdlib>

// Whole missions. A few of them run every time; LONG_MISSIONS=1 asks for many, and tells how they went.
class LongMissionsTest : public PlayerHost
{
protected:
    // True when the squad wins.
    bool Play(int mission, uint32_t seed, int turnsBetween, std::optional<SoldierPace> pace = {})
    {
        // At 20 turns a second, 30000 turns are 25 minutes of play.
        constexpr int LONGEST = 30000;
        Start({.mission = mission, .levelType = 5, .seed = seed, .isFirst = true, .hasBrood = true});
        CarefulPlayer player(*m_pLocation, *m_pNetwork, turnsBetween);
        if (pace)
            player.LeaveThemAlone(*pace);
        // TICK_GOES_ON here means that the turns ran out first. EXPECT is used because ASSERT
        // returns without a value and cannot stand in a function that returns bool.
        EXPECT_NE(PlayOn(player, LONGEST), TICK_GOES_ON)
            << "mission " << mission << ", seed " << seed << " has no end";
        m_nFallen += CountFallen();
        if (m_bAll)
            std::printf("mission %d, seed %2u: %s after %3d s, %d fallen\n", mission, seed,
                m_pGame->m_bSuccess ? "won " : "lost", m_nTurns / 20, CountFallen());
        return m_pGame->m_bSuccess != 0;
    }

    // Picks one of the cells that a flood of 12 generations from the soldier reaches, stairs
    // included. If it reaches none, he gets no new order.
    void SendAnywhere(int soldier)
    {
        const CellPoint& from = Squad().Cell(soldier);
        const std::vector<ReachedCell> cells = m_pLocation->m_pRouteFinder->FloodReachable(
            {.start = from, .generations = 12, .allowStairs = true});
        if (!cells.empty())
            Send(soldier, cells[CosmeticRand() % cells.size()].cell);
    }

    bool HasRoomFor(const CellPoint& cell) const
    {
        return m_pLocation->m_pRouteFinder->CanStand(cell.x, cell.y, cell.z, 1, 4);
    }

    // Adds up the users noted at the lower ends of all stairs and compares them with those who
    // hold a link. Two creatures and one soldier on stairs must give 3; a climber who left without
    // giving up his place would make it 4.
    void ExpectStairsAreFreed() const
    {
        int users = 0;
        for (const StairList& level : g_lpZoneMap->stairs.bottoms)
            for (const StairEnd& end : level)
                users += end.users;
        int climbers = 0;
        for (const MonsterRecord& creature : Creatures().m_Records)
            climbers += creature.InUse && creature.HoldsStairLink;
        for (const SoldierRecord& soldier : Squad().Soldiers())
            climbers += soldier.Present && soldier.HoldsStairLink;
        EXPECT_EQ(users, climbers);
    }

    // Only its presence counts, so LONG_MISSIONS=0 asks for many as well.
    const bool m_bAll = std::getenv("LONG_MISSIONS") != nullptr;
    int m_nFallen = 0; // in all missions
};

TEST_F(LongMissionsTest, NobodyGetsStuckWhileTheSquadWanders)
{
    constexpr int CLEAR_THE_STREETS = 24;
    constexpr int TWENTY_SECONDS = 400;
    const int turns = m_bAll ? 6000 : 1500;
    std::chrono::duration<double, std::milli> longest{};
    for (uint32_t seed = 1; seed <= (m_bAll ? 10 : 2); seed++)
    {
        SCOPED_TRACE(testing::Message() << "seed " << seed);
        Start({.mission = CLEAR_THE_STREETS, .levelType = 5, .seed = seed, .hasBrood = true});
        g_DebugChoice.squadUnhurt = true;
        m_pGame->m_bMustLeave = 1; // it goes on when the brood is dead
        std::array<CellPoint, MAX_MONSTERS> last;
        std::array<int, MAX_MONSTERS> resting{};
        for (int turn = 0; turn < turns; turn++)
        {
            // New goals come every 200 turns, or ten seconds, beginning with turn 0.
            for (int soldier = 0; soldier < 4 && turn % 200 == 0; soldier++)
                SendAnywhere(soldier);
            // Only the turn itself is timed, not the checks after it.
            const auto start = std::chrono::steady_clock::now();
            ASSERT_EQ(Pass(), TICK_GOES_ON);
            longest = std::max<decltype(longest)>(longest, std::chrono::steady_clock::now() - start);
            for (int record = 0; record < MAX_MONSTERS; record++)
            {
                const MonsterRecord& creature = Creature(record);
                if (!creature.InUse || !creature.Activated)
                    continue;
                const CellPoint cell = CellOfCreature(record);
                // Waiting is staying in the same cell with a route still to walk. One step or an
                // empty route sets the count back to 0, so only 400 such turns in a row fail.
                const bool waits = cell == last[record] && creature.route.State != ROUTE_EMPTY;
                resting[record] = waits ? resting[record] + 1 : 0;
                last[record] = cell;
                ASSERT_LT(resting[record], TWENTY_SECONDS)
                    << "record " << record << " of type " << creature.MonsterType << " at " << cell.x << ", "
                    << cell.y << ", " << cell.z << ", action " << creature.CurrentAction << ", route "
                    << creature.route.State;
                // Whoever is in a moving animation or on a locked route is excused; the others
                // must have room where they stand.
                ASSERT_TRUE(creature.MovingAnimation || creature.RouteLocked || HasRoomFor(cell))
                    << "record " << record << " of type " << creature.MonsterType << " stands in a wall at "
                    << cell.x << ", " << cell.y << ", " << cell.z << ", action " << creature.CurrentAction
                    << " " << creature.Frame;
            }
        }
        // Somebody may still be climbing after the last turn, so the counts are compared with each
        // other and not with 0.
        ExpectStairsAreFreed();
    }
    if (m_bAll)
        std::printf("the longest turn took %.1f ms\n", longest.count());
}

// Half a second to react is much, two seconds are those of a beginner.
TEST_F(LongMissionsTest, ABeginnerWinsHisFirstMissionMoreOftenThanNot)
{
    constexpr int TWO_SECONDS = 40;
    const int missions = m_bAll ? 30 : 5;
    int won = 0;
    for (int seed = 1; seed <= missions; seed++)
        won += Play(0, seed, TWO_SECONDS);
    // More than half without a division: of 5 missions 3 must be won, as 6 > 5 but 4 is not; of 30
    // it takes 16.
    EXPECT_GT(2 * won, missions);
    EXPECT_TRUE(!m_bAll || m_nFallen > 0) << "there is nothing to fear";
}

// Nobody names them their targets.
TEST_F(LongMissionsTest, WhoIsCautiousLivesLonger)
{
    constexpr int TWO_SECONDS = 40;
    const auto countFallen = [&](SoldierPace pace)
    {
        // Each pace starts from 0, so the order in which the two calls below are evaluated does
        // not matter. Both play the same 30 seeds, which leaves the pace as the only difference.
        m_nFallen = 0;
        for (int seed = 1; seed <= 30; seed++)
            Play(0, seed, TWO_SECONDS, pace);
        return m_nFallen;
    };
    if (!m_bAll)
        GTEST_SKIP() << "few missions tell nothing";
    EXPECT_LT(countFallen(PACE_JOG), countFallen(PACE_RUN));
}
