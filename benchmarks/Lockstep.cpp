/*
 * Runs a game of eight players, or of the host alone, over a MemoryHub whose clock the loop moves
 * on by 50 each round. The host's pass is timed by hand; the guests pass afterwards, outside the
 * measurement, so that the game goes on.
 */
#include "network/ToyGame.h"

#include <benchmark/benchmark.h>

#include <chrono>

// What a turn costs the host beside its battle: he takes in everybody's orders and passes them on.
namespace
{

void HostTurns(benchmark::State& state, int players)
{
    constexpr MemoryHub::Weather CALM{0, 0, 10, 40};
    ToyGame game(1, players, CALM);
    game.m_nLastTurn = UINT32_MAX;
    game.GetSession(0).SendMissionStart(1, 2, 3);
    for (auto _ : state)
    {
        game.m_Hub.m_nTime += 50;
        const auto start = std::chrono::steady_clock::now();
        game.m_Players[0]->Pass(game.m_Hub.m_nTime, game.m_nLastTurn);
        state.SetIterationTime(
            std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        for (size_t guest = 1; guest < game.m_Players.size(); guest++)
            game.m_Players[guest]->Pass(game.m_Hub.m_nTime, game.m_nLastTurn);
    }
    // With 4000 rounds the host needs at least 2000 hashes, or the run counts as failed.
    if (game.m_Players[0]->m_Hashes.size() < static_cast<size_t>(state.iterations()) / 2)
        state.SkipWithError("the turns stood still");
}

BENCHMARK_CAPTURE(HostTurns, ours, 8)->Name("Eight players' orders/ours")->UseManualTime()->Iterations(4000);
BENCHMARK_CAPTURE(HostTurns, alone, 1)
    ->Name("Eight players' orders/alone")
    ->UseManualTime()
    ->Iterations(4000);

} // namespace
