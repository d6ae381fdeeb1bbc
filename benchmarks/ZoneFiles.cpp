#include <benchmark/benchmark.h>

#include <cstring>

#include "SampleCity.h"
#include "mission/level/ZoneFile.h"
#include "platform/Platform.h"

// A zone is left and entered again: its file written and read. The other way writes and reads the same bytes
// with one call each and looks at none of them.

static void WriteAndRead(benchmark::State& state)
{
    const ZoneMap& map = SharedCity().map;
    ZoneMap entered(SharedCity());
    std::vector<ObjectivePoint> points(50, {.cell = {1, 2, 3}});
    bool good = true;
    for (auto _ : state)
        good = good && WriteZoneFile(0, map, points) && ReadZoneFile(0, entered, points);
    const auto cells = map.grid.Cells();
    if (!good || std::memcmp(cells.data(), entered.grid.Cells().data(), cells.size_bytes()) != 0)
        state.SkipWithError("the zone did not come back");
}

static void WriteAndReadPlain(benchmark::State& state)
{
    const auto cells = SharedCity().map.grid.Cells();
    std::vector<MapCell> entered(cells.size());
    const std::string path = Platform::TemporaryFolder() + "/Plain";
    for (auto _ : state)
    {
        std::FILE* file = std::fopen(path.c_str(), "wb");
        bool good = file && std::fwrite(cells.data(), sizeof(MapCell), cells.size(), file) == cells.size();
        good = file && std::fclose(file) == 0 && good;
        file = std::fopen(path.c_str(), "rb");
        good =
            file && std::fread(entered.data(), sizeof(MapCell), cells.size(), file) == cells.size() && good;
        if (file)
            std::fclose(file);
        if (!good)
            return state.SkipWithError("no file");
    }
}

BENCHMARK(WriteAndRead)->Name("ZoneFiles/ours");
BENCHMARK(WriteAndReadPlain)->Name("ZoneFiles/fwrite and fread");
