#pragma once

#include <cstdint>

// Three generators, never the C library's.

// The game's own: whatever changes a mission draws from it, so that every machine and every replay draws the
// same. 0 to 32767.
void SeedGameRand(uint32_t seed); // seeds the runtime generator too
uint32_t GetGameRandState();
int GameRand();
int PeekGameRand();

// For rules that need not agree with the game's sequence, city missions for example. 0 to 32767.
uint32_t GetRuntimeRandState();
int RuntimeRand();

// For sounds and looks: may differ between machines and between two showings of one replay. 0 to 32767.
int CosmeticRand();
void SeedCosmeticRand(uint32_t seed);

// Draws inside its life leave the game's sequence as it was.
class GameRandScope
{
public:
    GameRandScope();
    explicit GameRandScope(uint32_t seed);
    ~GameRandScope();
    GameRandScope(const GameRandScope&) = delete;
    GameRandScope& operator=(const GameRandScope&) = delete;

private:
    uint32_t m_nGameState;
    uint32_t m_nRuntimeState;
};

// Chooses one of many candidates, each as likely as the others, while they go by: the last one that Takes()
// accepted is the choice.
class PassingChoice
{
public:
    explicit PassingChoice(int (*draw)() = GameRand) : m_lpDraw(draw) {}
    bool Takes() { return m_lpDraw() % ++m_nSeen == 0; }

private:
    int (*m_lpDraw)();
    int m_nSeen = 0;
};
