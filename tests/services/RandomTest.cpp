/*
 * Pins the game's random sequence to fixed numbers, and checks that scopes and cosmetic draws
 * leave it where it was.
 */
#include "services/Random.h"

#include <gtest/gtest.h>

TEST(Random, DrawsTheSameOnEveryMachine)
{
    SeedGameRand(0);
    EXPECT_EQ(GameRand(), 38);
    EXPECT_EQ(PeekGameRand(), 7719);
    EXPECT_EQ(GameRand(), 7719);
    // Taken after two draws, so seeding with it goes on at the third number, 21238.
    const uint32_t state = GetGameRandState();
    EXPECT_EQ(GameRand(), 21238);
    SeedGameRand(state);
    EXPECT_EQ(GameRand(), 21238);
}

TEST(Random, AScopeLeavesBothSequencesAsTheyWere)
{
    SeedGameRand(7);
    const int nextGame = PeekGameRand();
    const int nextRuntime = RuntimeRand();
    // Seeding rewinds the runtime sequence too, else the number drawn above would be gone.
    SeedGameRand(7);
    {
        GameRandScope scope(99);
        GameRand();
        RuntimeRand();
    }
    EXPECT_EQ(RuntimeRand(), nextRuntime);
    EXPECT_EQ(GameRand(), nextGame);
}

TEST(Random, CosmeticDrawsDoNotMoveTheGame)
{
    SeedGameRand(7);
    const int next = PeekGameRand();
    SeedCosmeticRand(1);
    CosmeticRand();
    EXPECT_EQ(GameRand(), next);
}
