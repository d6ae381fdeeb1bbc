/*
 * Runs three linear congruential generators, each with its own 32-bit state that wraps on
 * overflow. The scope class saves and restores two of them and leaves the cosmetic one running.
 */
#include "services/Random.h"

namespace
{

uint32_t g_nGameRandState = 0;
uint32_t g_nRuntimeState = 0;
uint32_t g_nCosmeticState = 0;

uint32_t NextGameState()
{
    return g_nGameRandState * 214013 + 2531011;
}

int Result(uint32_t state)
{
    // Takes bits 16 to 30, as the low bits of such a generator repeat after few draws. Seed 0
    // gives state 2531011, hence 38.
    return static_cast<int>((state >> 16) & 0x7FFF);
}

// Other factors than the game's, or both generators would draw the same numbers after each seeding.
int Step(uint32_t& state)
{
    state = state * 1103515245 + 12345;
    return Result(state);
}

} // namespace

void SeedGameRand(uint32_t seed)
{
    g_nGameRandState = seed;
    g_nRuntimeState = seed;
}

uint32_t GetGameRandState()
{
    return g_nGameRandState;
}

int GameRand()
{
    g_nGameRandState = NextGameState();
    return Result(g_nGameRandState);
}

int PeekGameRand()
{
    return Result(NextGameState());
}

uint32_t GetRuntimeRandState()
{
    return g_nRuntimeState;
}

int RuntimeRand()
{
    return Step(g_nRuntimeState);
}

int CosmeticRand()
{
    return Step(g_nCosmeticState);
}

void SeedCosmeticRand(uint32_t seed)
{
    g_nCosmeticState = seed;
}

GameRandScope::GameRandScope() : m_nGameState(g_nGameRandState), m_nRuntimeState(g_nRuntimeState) {}

GameRandScope::GameRandScope(uint32_t seed) : GameRandScope()
{
    // The delegated constructor has already saved both states, so the new seed is undone at the
    // end of the scope.
    SeedGameRand(seed);
}

GameRandScope::~GameRandScope()
{
    g_nGameRandState = m_nGameState;
    g_nRuntimeState = m_nRuntimeState;
}
