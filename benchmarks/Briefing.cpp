#include "frontend/Briefing.h"
#include "SampleCampaign.h"

// A whole pass with its text, the object that turns and what moves on the frame.
namespace
{

struct OpenBriefing : SampleCampaign
{
    OpenBriefing()
    {
        game.m_nMission = 8; // an egg, a model of its own
        game.m_nLocationKind = 7;
        briefing.BuildBriefingText("data/levels/city midtown residential/");
    }

    CBriefing briefing{0};
};

void Pass(benchmark::State& state)
{
    OpenBriefing open;
    for (auto _ : state)
        open.briefing.RunBriefing();
}

void Copy(benchmark::State& state)
{
    OpenBriefing open;
    open.briefing.RunBriefing();
    SampleCampaign::CopyPicture(state);
}

BENCHMARK(Pass)->Name("A pass of the briefing/ours");
BENCHMARK(Copy)->Name("A pass of the briefing/plain copy");

} // namespace
