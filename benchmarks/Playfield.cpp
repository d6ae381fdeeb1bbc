/*
 * Times three stages of making a map visible, the blocks, the lights and the picture, for
 * CPlayfield and for TextbookPlayfield over one shared grid. Each benchmark makes a Town, whose
 * constructor takes both through all stages, and then repeats a single stage in its timed loop.
 * The rows of CPlayfield end by comparing the outcome with the textbook's, and a difference turns
 * the row into an error.
 */
#include "map/Playfield.h"
#include "support/NoUnits.h"
#include "support/SmallTown.h"
#include "support/TextbookPlayfield.h"

#include <benchmark/benchmark.h>

// A whole map made visible, beside the same work in its plainest form: all cells walked from back to front,
// lights found by looking through the palette. Each row ends with a comparison of the results.
namespace
{

struct Town
{
    Town()
    {
        g_nGammaLevel = 10;
        ReadPixelFormat();
        BuildGammaTable();
        BuildColourTables();
        FillBlitterTable();
        playfield = MakeArena<CPlayfield>(map);
        SmallTown::SetUp(*playfield, 1);
        textbook = std::make_unique<TextbookPlayfield>(map.grid, playfield->tiles);
        textbook->BuildBlocks();
        textbook->BuildLights(SmallTown::NIGHT);
        textbook->Draw();
        // The textbook's lights have just changed the grid that both read, so the marks must be
        // back before the playfield shades.
        RestoreWater();
        playfield->BuildBlockIndex();
        playfield->BuildRegionShading(SmallTown::NIGHT);
        playfield->RenderPlayfield();
    }

    // Shading uses up the marks of water.
    void RestoreWater() { SmallTown::Fill(map.grid, 1); }

    void Compare(benchmark::State& state) const
    {
        if (!textbook->Equals(*playfield) || !textbook->WaterEquals(map.occupancy) ||
            !textbook->PictureEquals(playfield->Picture()))
            state.SkipWithError("The two maps differ");
    }

    // Declared before the map that refers to it, and the map before both playfields, so each is
    // built after what it uses and destroyed before it.
    NoUnits host;
    ZoneMap map{host};
    ArenaPtr<CPlayfield> playfield;
    std::unique_ptr<TextbookPlayfield> textbook;
};

void BuildOurs(benchmark::State& state)
{
    Town town;
    for (auto _ : state)
        town.playfield->blocks.Build(town.map.grid, town.playfield->tiles);
    // The comparison covers lights and water too, so shading follows on the rebuilt blocks, from
    // fresh marks.
    town.RestoreWater();
    town.playfield->BuildRegionShading(SmallTown::NIGHT);
    town.Compare(state);
}

void BuildTextbook(benchmark::State& state)
{
    Town town;
    for (auto _ : state)
        town.textbook->BuildBlocks();
}

void LightOurs(benchmark::State& state)
{
    Town town;
    for (auto _ : state)
    {
        // Refilled for each pass, as the one before consumed the marks, but outside the time.
        state.PauseTiming();
        town.RestoreWater();
        state.ResumeTiming();
        town.playfield->BuildRegionShading(SmallTown::NIGHT);
    }
    town.Compare(state);
}

void LightTextbook(benchmark::State& state)
{
    Town town;
    town.RestoreWater();
    for (auto _ : state)
    {
        state.PauseTiming();
        // Only the lighting is timed; the blocks it works on are made anew.
        town.textbook->BuildBlocks();
        state.ResumeTiming();
        town.textbook->BuildLights(SmallTown::NIGHT);
    }
}

void DrawOurs(benchmark::State& state)
{
    Town town;
    for (auto _ : state)
        town.playfield->RenderPlayfield();
    town.Compare(state);
}

void DrawTextbook(benchmark::State& state)
{
    Town town;
    for (auto _ : state)
        town.textbook->Draw();
}

BENCHMARK(BuildOurs)->Name("MapBlocks/ours")->Unit(benchmark::kMillisecond);
BENCHMARK(BuildTextbook)->Name("MapBlocks/textbook")->Unit(benchmark::kMillisecond);
BENCHMARK(LightOurs)->Name("MapLights/ours")->Unit(benchmark::kMillisecond);
BENCHMARK(LightTextbook)->Name("MapLights/textbook")->Unit(benchmark::kMillisecond);
BENCHMARK(DrawOurs)->Name("MapPicture/ours")->Unit(benchmark::kMillisecond);
BENCHMARK(DrawTextbook)->Name("MapPicture/textbook")->Unit(benchmark::kMillisecond);

} // namespace
