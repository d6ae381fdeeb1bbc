#include <benchmark/benchmark.h>

#include <algorithm>
#include <vector>

#include "SampleCity.h"
#include "campaign/CampaignStart.h"
#include "devices/DirectInput.h"
#include "display/DirectDraw.h"
#include "display/PixelFormat.h"
#include "display/blit/BlitterTable.h"
#include "network/Network.h"
#include "strategic/StrategicScreen.h"

// A whole pass of the headquarters over the city, which paints everything anew, beside a copy of the picture
// that comes of it.
namespace
{

constexpr int WIDTH = 800;
constexpr int HEIGHT = 600;

struct Headquarters
{
    Headquarters()
    {
        g_nGammaLevel = 10;
        ReadPixelFormat();
        BuildGammaTable();
        BuildColourTables();
        FillBlitterTable();
        display.SetMode(WIDTH, HEIGHT);
        g_lpCampaign = &campaign;
        g_nCitySeed = 5;
        StartNewCampaign();
        campaign.m_News.clear();
        screen = std::make_unique<CStrategicScreen>(HqEntry());
    }
    ~Headquarters()
    {
        screen.reset();
        g_lpCampaign = nullptr;
    }
    Headquarters(const Headquarters&) = delete;
    Headquarters& operator=(const Headquarters&) = delete;

    const SampleCity& files = SharedCity();
    CDirectDraw display;
    CDirectInput input;
    CNetwork network;
    CGameState game;
    CCharacterDatabase people;
    CCampaign campaign;
    std::unique_ptr<CStrategicScreen> screen;
};

void Pass(benchmark::State& state)
{
    Headquarters headquarters;
    for (auto _ : state)
        headquarters.screen->Run();
}

void Copy(benchmark::State& state)
{
    Headquarters headquarters;
    headquarters.screen->Run();
    if (!headquarters.screen->m_Graphics.Get(HqPicture::MapBackground))
        state.SkipWithError("the pictures are missing");
    std::vector<uint16_t> copy(WIDTH * HEIGHT);
    for (auto _ : state)
    {
        for (int y = 0; y < HEIGHT; y++)
            std::copy_n(BackBuffer().At(0, y), WIDTH, &copy[size_t{WIDTH} * y]);
        benchmark::DoNotOptimize(copy.data());
    }
}

BENCHMARK(Pass)->Name("A pass of the headquarters/ours");
BENCHMARK(Copy)->Name("A pass of the headquarters/plain copy");

} // namespace
