#include "services/Memory.h"

#include <algorithm>
#include <benchmark/benchmark.h>
#include <cstdlib>
#include <random>
#include <vector>

// What loading and leaving levels looks like to an allocator: thousands of live blocks, mostly small records,
// some pictures and meshes, freed in no order.
template <void* (*Allocate)(size_t), void (*Release)(void*)> static void Churn(benchmark::State& state)
{
    std::mt19937 random(1);
    std::vector<void*> live(4096, nullptr);
    std::vector<std::pair<size_t, size_t>> steps(1 << 16); // which block is replaced by one of what size
    for (auto& [slot, size] : steps)
    {
        slot = random() % live.size();
        const uint32_t kind = random() % 100;
        size = 16 + random() % (kind < 80 ? 240 : kind < 98 ? 4000 : 60000);
    }
    for (auto _ : state)
    {
        for (const auto& [slot, size] : steps)
        {
            Release(live[slot]);
            live[slot] = Allocate(size);
            benchmark::DoNotOptimize(live[slot]);
        }
    }
    std::for_each(live.begin(), live.end(), Release);
    state.SetItemsProcessed(state.iterations() * static_cast<int64_t>(steps.size()));
}

// Blocks of the arena are zeroed, so the C library has to hand out zeroed ones too.
static void* AllocateZeroed(size_t size)
{
    return std::calloc(1, size);
}

BENCHMARK(Churn<MemAlloc, MemFree>)->Name("Arena/ours");
BENCHMARK(Churn<AllocateZeroed, std::free>)->Name("Arena/malloc");
