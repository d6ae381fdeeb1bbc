/*
 * Plays missions over a network that loses, doubles and delays packets, and expects every player
 * to go through the same turns. Each toy player collects one hash for each turn, and equal lists
 * of hashes mean equal battles. The tests differ in what happens on the way: players or hosts
 * vanish, one is through before the others, or one's battle is changed on purpose so that the
 * session has to notice.
 */
#include "network/ToyGame.h"

#include <gtest/gtest.h>

namespace
{

// One packet in five is lost and one in ten comes twice. The way takes 10 to 90 milliseconds, so a
// later packet can overtake: one sent at 0 may arrive at 90, one sent at 20 already at 30.
constexpr MemoryHub::Weather STORM{20, 10, 10, 90};

void ExpectSameBattle(const ToyGame& game)
{
    // Null until the first player who is still there. From then on each is compared with the one
    // before him, which makes all of them equal.
    const std::vector<uint32_t>* turns = nullptr;
    for (const auto& player : game.m_Players)
    {
        // Those who left were reset and have no turns to compare.
        if (!player)
            continue;
        EXPECT_EQ(player->m_Hashes.size(), game.m_nLastTurn);
        EXPECT_FALSE(player->m_Session.GetLockstep().GetDrift());
        EXPECT_EQ(turns ? *turns : player->m_Hashes, player->m_Hashes);
        turns = &player->m_Hashes;
    }
}

} // namespace

TEST(Lockstep, PlaysTheSameTurnsInBadWeather)
{
    for (const int players : {2, 8})
    {
        ToyGame game(players, players, STORM);
        // Stops here if somebody has not joined, since the mission would then start without him
        // and the rest would prove nothing.
        ASSERT_EQ(game.GetSession(0).GetPlayers().m_Nodes.size(), static_cast<size_t>(players));
        game.GetSession(0).SendMissionStart(1, 2, 3);
        EXPECT_TRUE(game.PassUntil([&] { return game.HaveAllPlayed(); }, 20000));
        ExpectSameBattle(game);
    }
}

// Somebody, then the host, then the next host, at any moment. The host may go with the one before him, or
// while the others hear of that.
TEST(Lockstep, GoesOnWithoutWhoeverVanishes)
{
    // Twelve rounds go twice through the six pairs of how long the host stays, by round % 3, and
    // whether the leavers say goodbye, by round % 2.
    constexpr int ROUNDS = 12;
    for (int round = 0; round < ROUNDS; round++)
    {
        SCOPED_TRACE(round);
        ToyGame game(100 + round, 5, STORM);
        game.GetSession(0).SendMissionStart(1, 2, 3);
        std::mt19937 random(round);
        for (const int leaver : {3, 0, 1})
        {
            // For the host only. The remainder by 1 is 0, so he goes in the same moment as player
            // 3; by 30 he goes at most 29 passes later, while the news may still be on its way.
            constexpr uint32_t LONGEST[] = {600, 1, 30};
            for (uint32_t passes = random() % (leaver == 0 ? LONGEST[round % 3] : 600); passes > 0; passes--)
                game.Pass();
            // In odd rounds the leavers close nothing before they vanish.
            if (round % 2 == 0)
                game.GetSession(leaver).CloseSession();
            game.m_Players[leaver].reset();
        }
        EXPECT_TRUE(game.PassUntil([&] { return game.HaveAllPlayed(); }, 20000));
        // With 0, 1 and 3 gone, 2 is the next in line, and 4 is the other one left.
        EXPECT_TRUE(game.GetSession(2).IsHost());
        EXPECT_EQ(game.GetSession(4).GetPlayers().m_Nodes.size(), 2u);
        ExpectSameBattle(game);
    }
}

TEST(Lockstep, WaitsForNobodyWhoIsThroughEarlier)
{
    ToyGame game(7, 3, STORM);
    game.GetSession(0).SendMissionStart(1, 2, 3);
    game.m_nLastTurn = 100;
    EXPECT_TRUE(game.PassUntil([&] { return game.HaveAllPlayed(); }));
    // The list is now longer than any last turn in this test, so he counts as having played them
    // all.
    game.m_Players[1]->m_Hashes.resize(1000); // he plays no more
    // He leaves the mission but not the session. That is why the second start below can reach him
    // again.
    game.GetSession(1).LeaveMission();
    game.m_nLastTurn = 300;
    EXPECT_TRUE(game.PassUntil([&] { return game.m_Players[2]->m_Hashes.size() == 300; }));

    game.GetSession(0).SendMissionStart(1, 2, 3);
    // Taken from the host after the start, so that player 1 has to come to a turn of the new
    // mission, not merely keep the one he stopped at.
    const uint32_t start = game.GetSession(0).GetLockstep().GetTurn();
    EXPECT_TRUE(game.PassUntil([&] { return game.GetSession(1).GetLockstep().GetTurn() >= start; }));
}

TEST(Lockstep, TellsWhoseBattleHasPartedWays)
{
    ToyGame game(8, 3, STORM);
    game.GetSession(0).SendMissionStart(1, 2, 3);
    game.m_nLastTurn = 100;
    EXPECT_TRUE(game.PassUntil([&] { return game.HaveAllPlayed(); }));
    // Read before the hash is changed, since this is the first turn that will differ.
    const uint32_t turn = game.GetSession(2).GetLockstep().GetTurn();
    // One value too many in the running hash of player 2 makes his hashes differ from here on.
    game.m_Players[2]->m_Hash.Add(1);
    // A hundred more turns give the others time to hear his hashes and compare them.
    game.m_nLastTurn = 200;
    EXPECT_TRUE(game.PassUntil([&] { return game.HaveAllPlayed(); }));
    for (const int player : {0, 1})
    {
        const auto drift = game.GetSession(player).GetLockstep().GetDrift();
        // The drift is read below, which is not allowed if there is none.
        ASSERT_TRUE(drift);
        EXPECT_EQ(drift->player, 2);
        EXPECT_EQ(drift->turn, turn);
    }
}
