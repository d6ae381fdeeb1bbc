/*
 * Times passes of the strategic screen and, beside them, a plain copy of the picture, for which
 * one pass is run untimed beforehand.
 */
#include "SampleCampaign.h"
#include "strategic/StrategicScreen.h"

// A whole pass over the city.
namespace
{

void Pass(benchmark::State& state)
{
    const SampleCampaign campaign;
    CStrategicScreen screen{HqEntry()};
    for (auto _ : state)
        screen.Run();
}

void Copy(benchmark::State& state)
{
    const SampleCampaign campaign;
    CStrategicScreen screen{HqEntry()};
    screen.Run();
    SampleCampaign::CopyPicture(state);
}

BENCHMARK(Pass)->Name("A pass of the headquarters/ours");
BENCHMARK(Copy)->Name("A pass of the headquarters/plain copy");

} // namespace
